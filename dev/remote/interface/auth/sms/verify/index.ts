import { 接口逻辑 } from '../../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../../service/framework/plugins';
import { Right } from '../../../../../../service/framework/result';
import { jwt插件 } from '../../../../../../service/global/plugin';
import { 实现契约 } from '../../../../../../service/interface-logic/project/app-interface';
import { 来处插件 } from '../../../../../../service/interface-logic/user/sign-in';
import { 核对验证码契约 } from '../../../../../../web/toolkit/contracts/api/sign-in';
import { 登录应用账号, 读登录声明 } from '../../../../model/accounts';
import { 核对验证码 } from '../../../../model/sms-codes';
import { 客户端插件, 认出设备 } from '../../client';

const 参数 = new JSON参数解析插件(核对验证码契约.正文);

const 用验证码登录 = 接口逻辑.构造([参数, 来处插件, 客户端插件, jwt插件.签名器], async (请求) => {
  const { json, 来处 = '', 客户端, signJwt } = 请求;
  const 核对 = await 核对验证码(json, 来处);
  if (核对.isLeft()) return 核对.assertLeft();
  const userId = await 登录应用账号({ 手机号: json.phone }, json.timeZone, 认出设备(客户端, json.device));
  return new Right({ token: await signJwt(await 读登录声明(userId)) });
});

export default 实现契约(核对验证码契约, 用验证码登录);
