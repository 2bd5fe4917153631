import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../service/app/cross-origin';
import { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { JSON参数解析插件, WebSocket插件 } from '../../../../../service/framework/plugins';
import { Right } from '../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../service/framework/returner';
import { 检查系统用户登录 } from '../../../../../service/interface-logic/check/check-login-jwt';
import { JSON对象模式 } from '../../../../../web/toolkit/contracts/envelope';
import { 获得说明书进度 } from '../../../model/guide-runs';

/** 回答的是此刻的状态；之后的变化从推送通道送去，字段一样。 */
const 跟随 = 接口逻辑.构造(
  [new JSON参数解析插件(z.object({})), new WebSocket插件()],
  async ({ 推送通道 }, { userId }: { userId: string }) =>
    new Right({ 生成: await 获得说明书进度(userId).跟随(推送通道) }),
);

export default new 接口(
  '/api/project/vorbel/prescription/watch',
  'post',
  检查系统用户登录.绑定(跟随),
  new 常用接口返回器(z.literal('未登录'), z.object({ 生成: JSON对象模式 }), Vorbel跨域头),
);
