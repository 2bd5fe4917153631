/*
 * Implements a simulated voice call: issuing a token, starting and stopping. Start and stop share
 * two per-user stores, the ongoing call and the last room stopped without a task id.
 */
import { v4 as 新编号 } from 'uuid';
import { 停止通话契约, 开始通话契约, 通话令牌契约 } from '../../../web/toolkit/contracts/api/voice-call';
import { 每用户内存 } from '../model/per-user';
import { 模拟通话, 进行中的通话, type 通话脾气 } from '../model/simulated-call';
import { 实现函数 } from './function';

const 停过的房间 = 每用户内存<string>();

/** 没有房间可进，令牌也就没有人验；页面看见 simulated 就不去连。 */
export const 签发通话令牌 = (simulated: boolean) =>
  实现函数(通话令牌契约, async (userId) => ({
    ...{ success: true, simulated, userId },
    ...{ appId: 'simulated', roomId: 新编号(), token: 'simulated' },
  }));

export const 开始通话 = (脾气?: 通话脾气) =>
  实现函数(开始通话契约, async (用户id, 设定) => {
    // 开始的请求在路上耽搁了，房间已经没有人了。
    if (停过的房间.get(用户id) === 设定.roomId) return { success: false, error: '通话已经结束' };
    const 在说的 = 进行中的通话.get(用户id);
    // 同一个请求又来一遍，屋里还是一个智能体。
    const 通话 = 在说的?.roomId === 设定.roomId ? 在说的 : new 模拟通话(用户id, 设定, 脾气);
    进行中的通话.set(用户id, 通话);
    return { success: true, simulated: true, taskId: 通话.taskId, botUserId: 通话.botUserId, roomId: 通话.roomId };
  });

/** 已经停了的再停一次也算成功；迟到的挂断不会挂掉新的一通。 */
export const 停止通话 = 实现函数(停止通话契约, async (用户id, { taskId, roomId = '' }) => {
  const 通话 = 进行中的通话.get(用户id);
  // An empty taskId means the caller names only the room. Remembering it lets a start that arrives
  // later for the same room be refused.
  if (taskId === '') 停过的房间.set(用户id, roomId);
  // The call is removed only if the given task, or failing that the room, matches it.
  if (通话 && (taskId ? 通话.taskId === taskId : 通话.roomId === roomId)) 进行中的通话.delete(用户id);
  return { success: true };
});
