import { UnsecuredJWT } from 'jose';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../service/framework/plugins';
import { Left, Right } from '../../../../../service/framework/result';
import { jwt插件 } from '../../../../../service/global/plugin';
import { 实现契约 } from '../../../../../service/interface-logic/project/app-interface';
import { 苹果登录契约 } from '../../../../../web/toolkit/contracts/api/sign-in';
import { 登录应用账号, 读登录声明 } from '../../../model/accounts';
import { 客户端插件, 认出设备 } from '../client';

const 参数 = new JSON参数解析插件(苹果登录契约.正文);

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

const 苹果登录 = 接口逻辑.构造([参数, 客户端插件, jwt插件.签名器], async ({ json, 客户端, signJwt }) => {
  const 苹果账号 = 读出账号(json.identityToken, json.nonce);
  if (!苹果账号) return new Left('Apple 登录验证失败，请重试');
  const userId = await 登录应用账号({ 苹果账号 }, json.timeZone, 认出设备(客户端, json.device));
  return new Right({ token: await signJwt(await 读登录声明(userId)) });
});

export default 实现契约(苹果登录契约, 苹果登录);
