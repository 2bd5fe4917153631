/*
 * Answers a logged-in user's request for the events of their simulated call. Consent is looked at
 * before the call is, so a user who has withdrawn it loses the call and gets '通话尚未开始' in the same
 * request.
 */
import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../service/app/cross-origin';
import { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { Query参数解析插件 } from '../../../../../service/framework/plugins';
import { Left, Right } from '../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../service/framework/returner';
import { 检查系统用户登录 } from '../../../../../service/interface-logic/check/check-login-jwt';
import { 收回了AI同意 } from '../../../../../service/interface-logic/project/account/preferences';
import { 模拟通话事件契约 } from '../../../../../web/toolkit/contracts/api/voice-call';
import { 远端句柄 } from '../../../model/schema';
import { 进行中的通话 } from '../../../model/simulated-call';

/**
 * This is a GET endpoint, so the contract's body schema is applied to the query string.
 */
const 参数 = new Query参数解析插件(模拟通话事件契约.正文);

const 读取事件 = 接口逻辑.构造([参数], async ({ query }, { userId }: { userId: string }) => {
  // 在别处收回了同意：智能体当场离开。
  if (await 收回了AI同意(远端句柄(), userId)) 进行中的通话.delete(userId);
  const 通话 = 进行中的通话.get(userId);
  return 通话 ? new Right({ events: 通话.读取(query.after) }) : new Left('通话尚未开始' as const);
});

/**
 * The reply schema must list both failures, although 读取事件 itself returns only '通话尚未开始'.
 */
export default new 接口(
  模拟通话事件契约.路径,
  'get',
  检查系统用户登录.绑定(读取事件),
  new 常用接口返回器(z.enum(['未登录', '通话尚未开始']), 模拟通话事件契约.成功, Vorbel跨域头),
);
