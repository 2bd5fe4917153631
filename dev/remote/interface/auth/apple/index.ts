import { UnsecuredJWT } from 'jose';
import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../service/app/cross-origin';
import { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../service/framework/plugins';
import { Left, Right } from '../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../service/framework/returner';
import { jwt插件 } from '../../../../../service/global/plugin';
import { IANA时区Schema } from '../../../../../web/toolkit/contracts/business-date';
import { 登录应用账号 } from '../../../model/accounts';
import { 设备模式 } from '../../../model/sign-in-schemas';

const 参数 = new JSON参数解析插件(
  z.object({
    authorizationCode: z.string().min(1),
    identityToken: z.string(),
    nonce: z.string().min(1),
    timeZone: IANA时区Schema,
    device: 设备模式.optional(),
  }),
);

/**
 * 开发时的样子：只认模拟手机造的、没有签名的令牌，里面是 `{sub, nonce}`。
 * 真手机的令牌要向签发方核对，替身做不到，所以不收。
 */
function 读出账号(令牌: string, nonce: string): string | undefined {
  try {
    const { payload } = UnsecuredJWT.decode<{ nonce?: unknown }>(令牌);
    return payload.nonce === nonce ? payload.sub : undefined;
  } catch {
    return undefined;
  }
}

const 苹果登录 = 接口逻辑.构造([参数, jwt插件.签名器], async ({ json, signJwt }) => {
  const 苹果账号 = 读出账号(json.identityToken, json.nonce);
  if (!苹果账号) return new Left('Apple 登录验证失败，请重试');
  const userId = await 登录应用账号({ 苹果账号 }, json.timeZone);
  return new Right({ token: await signJwt({ userId }) });
});

export default new 接口(
  '/api/project/vorbel/auth/apple',
  'post',
  苹果登录,
  new 常用接口返回器(z.enum(['Apple 登录验证失败，请重试']), z.object({ token: z.string() }), Vorbel跨域头),
);
