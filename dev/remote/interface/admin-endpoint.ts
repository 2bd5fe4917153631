import * as z from 'zod';
import { 接口 } from '../../../service/framework/interface';
import { Log } from '../../../service/framework/logger';
import { 接口逻辑 } from '../../../service/framework/logic';
import { JSON参数解析插件, WebSocket插件 } from '../../../service/framework/plugins';
import type { 推送通道 } from '../../../service/framework/plugins/web-socket';
import { 自定义接口返回器 } from '../../../service/framework/returner';
import { 检查管理员登录 } from '../../../service/interface-logic/check/check-login-jwt-admin';
import { type 契约结局, 契约返回器, type 收到的正文 } from '../../../service/interface-logic/project/app-interface';
import type { 契约 } from '../../../web/toolkit/contracts/api/contract';

/** 回答里是别人的记录，或者就是日志：都不再抄进日志。 */
const 不进日志 = new Log('管理接口');

/** 管理页面用的接口：先查管理员，再做一件事。推送通道只有页面打开了才有。 */
export function 造管理接口<约 extends 契约 & { 身份: '管理员' }>(
  约: 约,
  执行: NoInfer<(正文: 收到的正文<约>, 推送通道: 推送通道 | undefined, 管理员id: string) => 契约结局<约>>,
): 接口 {
  const 插件们 = [new JSON参数解析插件<约['正文']>(约.正文), new WebSocket插件({ 安静: true })] as const;
  const 步骤 = 接口逻辑.构造(插件们, ({ json, 推送通道 }, { userId }: { userId: string }) =>
    执行(json, 推送通道, userId),
  );
  const 常用 = 契约返回器(约);
  const 返回器 = new 自定义接口返回器<unknown, unknown>(
    z.any(),
    z.any(),
    常用.获得接口错误形式(),
    常用.获得接口正确形式(),
    (请求, 响应, 结局, 附加参数) => 常用.实现(请求, 响应, 结局, { ...附加参数, log: 不进日志 }),
  );
  return new 接口<unknown, unknown>(约.路径, 'post', 检查管理员登录.绑定(步骤), 返回器);
}
