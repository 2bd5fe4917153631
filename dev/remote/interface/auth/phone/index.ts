import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../service/app/cross-origin';
import { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../service/framework/plugins';
import { Right } from '../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../service/framework/returner';
import { 手机号模式, 设备模式, 验证信息模式 } from '../../../model/sign-in-schemas';
import { 发送验证码 } from '../../../model/sms-codes';

const 参数 = new JSON参数解析插件(z.object({ phone: 手机号模式, device: 设备模式.optional() }));

/** 只凭号码不放人进来，认得的号码也要验证码。 */
const 开始手机登录 = 接口逻辑.构造([参数], async ({ json: { phone } }) => {
  return new Right({ action: 'verify' as const, ...(await 发送验证码(phone)) });
});

export default new 接口(
  '/api/project/vorbel/auth/phone',
  'post',
  开始手机登录,
  new 常用接口返回器(z.never(), 验证信息模式.extend({ action: z.literal('verify') }), Vorbel跨域头),
);
