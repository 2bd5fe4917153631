import * as z from 'zod';
import { 接口 } from '../../../service/framework/interface';
import { Log } from '../../../service/framework/logger';
import { 接口逻辑 } from '../../../service/framework/logic';
import { JSON参数解析插件, WebSocket插件 } from '../../../service/framework/plugins';
import type { 推送通道 } from '../../../service/framework/plugins/web-socket';
import type { Either } from '../../../service/framework/result';
import { type 带详情错误, 常用接口返回器, 自定义接口返回器 } from '../../../service/framework/returner';
import { 检查管理员登录 } from '../../../service/interface-logic/check/check-login-jwt-admin';

type 形式<正文, 失败, 成功> = { 正文: 正文; 失败?: readonly 失败[]; 成功: 成功 };

/** 回答里是别人的记录，或者就是日志：都不再抄进日志。 */
const 不进日志 = new Log('管理接口');

/** 管理页面用的接口：先查管理员，再做一件事。推送通道只有页面打开了才有。 */
export function 造管理接口<正文 extends z.ZodType, 失败 extends string, 成功 extends z.ZodType>(
  路径: string,
  { 正文, 失败 = [], 成功 }: 形式<正文, 失败, 成功>,
  执行: (
    正文: z.output<正文>,
    推送通道: 推送通道 | undefined,
  ) => Promise<Either<带详情错误<NoInfer<失败>>, z.input<NoInfer<成功>>>>,
): 接口 {
  const 插件们 = [new JSON参数解析插件(正文), new WebSocket插件({ 安静: true })] as const;
  const 步骤 = 接口逻辑.构造(插件们, ({ json, 推送通道 }, _管理员: object) => 执行(json, 推送通道));
  const 常用 = new 常用接口返回器(z.literal(['未登录', '非管理员', ...失败]), 成功);
  const 返回器 = new 自定义接口返回器<带详情错误<'未登录' | '非管理员' | 失败>, z.input<成功>>(
    z.any(),
    z.any(),
    常用.获得接口错误形式(),
    常用.获得接口正确形式(),
    (请求, 响应, 结局, 附加参数) => 常用.实现(请求, 响应, 结局, { ...附加参数, log: 不进日志 }),
  );
  return new 接口(路径, 'post', 检查管理员登录.绑定(步骤), 返回器);
}
