import { 接口逻辑 } from '../../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../../service/framework/plugins';
import { Right } from '../../../../../../service/framework/result';
import { 实现契约 } from '../../../../../../service/interface-logic/project/app-interface';
import { 发送验证码契约 } from '../../../../../../web/toolkit/contracts/api/sign-in';
import { 发送验证码 } from '../../../../model/sms-codes';

const 参数 = new JSON参数解析插件(发送验证码契约.正文);

const 重发验证码 = 接口逻辑.构造([参数], async ({ json: { phone } }) => new Right(await 发送验证码(phone)));

export default 实现契约(发送验证码契约, 重发验证码);
