import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../service/app/cross-origin';
import { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { Query参数解析插件 } from '../../../../../service/framework/plugins';
import { Right } from '../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../service/framework/returner';
import { 检查系统用户登录 } from '../../../../../service/interface-logic/check/check-login-jwt';
import { 模拟通话事件契约 } from '../../../../../web/toolkit/contracts/api/voice-call';
import { 进行中的通话 } from '../../../model/simulated-call';

const 参数 = new Query参数解析插件(模拟通话事件契约.正文);

const 读取事件 = 接口逻辑.构造([参数], async ({ query }, { userId }: { userId: string }) => {
  return new Right({ events: 进行中的通话.get(userId)?.读取(query.after) ?? [] });
});

export default new 接口(
  模拟通话事件契约.路径,
  'get',
  检查系统用户登录.绑定(读取事件),
  new 常用接口返回器(z.literal('未登录'), 模拟通话事件契约.成功, Vorbel跨域头),
);
