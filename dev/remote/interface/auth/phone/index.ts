import { 接口逻辑 } from '../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../service/framework/plugins';
import { Right } from '../../../../../service/framework/result';
import { 实现契约 } from '../../../../../service/interface-logic/project/app-interface';
import { 手机登录契约 } from '../../../../../web/toolkit/contracts/api/sign-in';
import { 发送验证码 } from '../../../model/sms-codes';

const 参数 = new JSON参数解析插件(手机登录契约.正文);

/** 只凭号码不放人进来，认得的号码也要验证码。 */
const 开始手机登录 = 接口逻辑.构造([参数], async ({ json: { phone } }) => {
  return new Right({ action: 'verify' as const, ...(await 发送验证码(phone)) });
});

export default 实现契约(手机登录契约, 开始手机登录);
