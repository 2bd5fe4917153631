/*
 * Builds POST endpoints for admin pages out of a contract and a handler. Plugins supply the parsed
 * body and the push channel, and the login check bound around the handler supplies the admin's id.
 * The handler's answer loses its malformed list rows before the usual contract returner writes it
 * out, using a log of its own.
 */
import * as z from 'zod';
import { 接口 } from '../../../service/framework/interface';
import { Log } from '../../../service/framework/logger';
import { 接口逻辑 } from '../../../service/framework/logic';
import { JSON参数解析插件, WebSocket插件 } from '../../../service/framework/plugins';
import type { 推送通道 } from '../../../service/framework/plugins/web-socket';
import { 自定义接口返回器 } from '../../../service/framework/returner';
import { globalLog } from '../../../service/global/global';
import { 检查管理员登录 } from '../../../service/interface-logic/check/check-login-jwt-admin';
import { type 契约结局, 契约返回器, type 收到的正文 } from '../../../service/interface-logic/project/app-interface';
import type { 契约 } from '../../../web/toolkit/contracts/api/contract';

/** 回答里是别人的记录，或者就是日志：都不再抄进日志。 */
const 不进日志 = new Log('管理接口');

/** 列表里有一行不合契约，就少答这一行：一个人存坏了东西，不该让整页都看不成。 */
function 去掉坏行<答>(模式: z.ZodType, 答案: 答): 答 {
  const 错处们 = 模式.safeParse(答案).error?.issues;
  if (!错处们) return 答案;
  const 坏行们 = new Map<string, PropertyKey[]>();
  for (const { path } of 错处们) {
    // ['users', 3, 'name'] gives the row ['users', 3]. Without a number in the path findIndex
    // returns -1, the slice is empty and nothing is removed for that error.
    const 行 = path.slice(0, path.findIndex((键) => typeof 键 === 'number') + 1);
    // Several errors in one row share a key; removing it once per error would delete its
    // neighbours.
    if (行.length > 0) 坏行们.set(行.join('.'), 行);
  }
  void globalLog.warn('后台少答了不合契约的几行: %o', [...坏行们.keys()].slice(0, 10));
  // Cloned so the handler's own answer keeps its rows.
  const 好的 = structuredClone(答案);
  // 从后往前删，前面的序号才不会变。
  for (const 行 of [...坏行们.values()].sort((甲, 乙) => Number(乙.at(-1)) - Number(甲.at(-1)))) {
    const 列表 = 行.slice(0, -1).reduce<unknown>((值, 键) => (值 as Record<PropertyKey, unknown>)[键], 好的);
    (列表 as unknown[]).splice(Number(行.at(-1)), 1);
  }
  return 好的;
}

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
    (请求, 响应, 结局, 附加参数) =>
      常用.实现(
        请求,
        响应,
        结局.map((答案) => 去掉坏行(约.成功, 答案)),
        { ...附加参数, log: 不进日志 },
      ),
  );
  return new 接口<unknown, unknown>(约.路径, 'post', 检查管理员登录.绑定(步骤), 返回器);
}
