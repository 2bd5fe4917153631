/*
 * Holds each user's latest chat progress, starting idle at revision 0, and gives every update the
 * next revision.
 */
import { v4 as 新编号 } from 'uuid';
import type { 聊天进度状态, 跟随聊天进度契约, 轮次状态 } from '../../../web/toolkit/contracts/api/chat';
import { 每人的进度 } from '../model/progress';

type 不带版本<状态> = 状态 extends unknown ? Omit<状态, '服务id' | 'revision'> : never;

/** 每次启动换一个：页面靠它知道序号从头数了。 */
const 服务id = 新编号();

/** 一个人最近的一轮做到哪儿了。 */
export const 获得聊天进度 = 每人的进度<typeof 跟随聊天进度契约>(() => ({
  进度: { 状态: 'idle', 服务id, revision: 0 },
}));

export function 更新聊天进度(用户id: string, 状态: 不带版本<轮次状态>): Promise<void> {
  const 他的 = 获得聊天进度(用户id);
  // The round goes on changing its step objects, so a copy is needed to keep this state as it was.
  const 进度: 聊天进度状态 = { ...structuredClone(状态), 服务id, revision: 他的.现状.进度.revision + 1 };
  return 他的.更新({ 进度 });
}
