import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../../service/app/cross-origin';
import { 接口 } from '../../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../../service/framework/plugins';
import { Right } from '../../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../../service/framework/returner';
import { jwt插件 } from '../../../../../../service/global/plugin';
import { IANA时区Schema } from '../../../../../../web/toolkit/contracts/business-date';
import { 登录应用账号 } from '../../../../model/accounts';
import { 手机号模式, 设备模式 } from '../../../../model/sign-in-schemas';
import { 核对验证码, 验证码错误 } from '../../../../model/sms-codes';

const 参数 = new JSON参数解析插件(
  z.object({
    phone: 手机号模式,
    code: z.string().regex(/^\d{6}$/),
    verificationId: z.string(),
    timeZone: IANA时区Schema,
    device: 设备模式.optional(),
  }),
);

const 用验证码登录 = 接口逻辑.构造([参数, jwt插件.签名器], async ({ json, signJwt }) => {
  const 核对 = await 核对验证码(json.verificationId, json.phone, json.code);
  if (核对.isLeft()) return 核对.assertLeft();
  const userId = await 登录应用账号({ 手机号: json.phone }, json.timeZone);
  return new Right({ token: await signJwt({ userId }) });
});

export default new 接口(
  '/api/project/vorbel/auth/sms/verify',
  'post',
  用验证码登录,
  new 常用接口返回器(z.enum(验证码错误), z.object({ token: z.string() }), Vorbel跨域头),
);
