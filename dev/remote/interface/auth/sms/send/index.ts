import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../../service/app/cross-origin';
import { 接口 } from '../../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../../service/framework/plugins';
import { Right } from '../../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../../service/framework/returner';
import { 手机号模式, 验证信息模式 } from '../../../../model/sign-in-schemas';
import { 发送验证码 } from '../../../../model/sms-codes';

const 参数 = new JSON参数解析插件(z.object({ phone: 手机号模式 }));

const 重发验证码 = 接口逻辑.构造([参数], async ({ json: { phone } }) => new Right(await 发送验证码(phone)));

export default new 接口(
  '/api/project/vorbel/auth/sms/send',
  'post',
  重发验证码,
  new 常用接口返回器(z.never(), 验证信息模式, Vorbel跨域头),
);
