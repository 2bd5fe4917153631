/*
 * Picks up rounds whose answer the page missed, from two sources: the queue of records kept on
 * this device and the progress state the service reports. The first two functions correct the
 * conversation's messages and return at most one round to keep waiting for. The third looks up
 * rounds already stored and hands their results to the action flow.
 */
import type { 聊天进度状态 } from '../../../toolkit/contracts/api/chat';
import type { 聊天动作流程 } from './action-flow';
import type { 打开的对话 } from './conversation';
import { 写成问题, 哪一份, 走完一半, 轮次箱, 还能接着等, 页面接手的 } from './pending-round';
import type { 轮次找回器, 问过的 } from './retrieval';
import { type 一问, 答过了, 补进一轮 } from './round';
import { 没有答完 } from './store';

/** 要接着等的一轮：只等结果，不再发问。 */
export type 要接续的 = 一问 & 问过的 & { 初始进度?: 聊天进度状态 };

/** 上次没等到回答就关了页面：这一段里没存上的问题都放回来，答的是最后一问；其余的在背后存好。 */
export function 找回本机待发轮次(对话: 打开的对话, 用户id: string): 要接续的 | undefined {
  const 没答的 = 轮次箱.排着的(用户id).filter((记录) => {
    if (哪一份(记录) !== 对话.文档id || !还能接着等(记录)) return false;
    // An answer is already in the messages, so the record is only marked as stored and leaves the
    // list.
    if (!答过了(对话.消息组, 记录.requestId)) return true;
    走完一半(用户id, 记录.requestId, '存好了');
    return false;
  });
  for (const 记录 of 没答的) 对话.消息组 = 补进一轮(对话.消息组, 写成问题(记录));
  return 没答的.at(-1);
}

/** 服务说有一轮还在做，或者页面以为没成的那一轮其实成了。 */
export function 接续进行中轮次({ 消息组 }: 打开的对话, 状态: 聊天进度状态): 要接续的 | undefined {
  const 最后 = 消息组.at(-1);
  // 也许是在别的设备上、别的一段里问的。
  if (状态.状态 === 'idle' || 最后?.requestId !== 状态.轮次id) return undefined;
  const 有失败气泡 = 没有答完(最后);
  // A finished round matters only when the page shows a failure bubble and the service says
  // success.
  if (状态.状态 === 'done' && !(有失败气泡 && 状态.结局 === 'success')) return undefined;
  const 问题 = 有失败气泡 ? 消息组.findLast(({ role }) => role === 'user') : 最后;
  if (问题?.role !== 'user') return undefined;
  // Removed after the last check, so returning undefined leaves the messages untouched.
  if (有失败气泡) 消息组.pop();
  const { content: 内容, imageId: 图片id, timestamp: 发送时间 } = 问题;
  return { requestId: 状态.轮次id, 内容, 图片id, 发送时间, 初始进度: 状态 };
}

/** 页面不在的时候做完的事，也要给人看；来得及的，还能反悔。 */
export async function 补看动作(动作流程: 聊天动作流程, 找回器: 轮次找回器, 用户id: string): Promise<void> {
  const 没看的 = 轮次箱
    .排着的(用户id)
    .filter(({ requestId, 做完的一半 }) => 做完的一半 === '存好了' && !页面接手的.has(requestId));
  if (没看的.length === 0) return;
  // 问得慢的时候又来看一遍的，不再给人看一遍。
  for (const { requestId } of 没看的) 页面接手的.add(requestId);
  const 看到的 = await Promise.all(没看的.map(async (记录) => ({ 记录, 结果: await 找回器.看一眼(记录) })));
  for (const { requestId } of 没看的) 页面接手的.delete(requestId);
  const 各轮 = 看到的.flatMap(({ 记录, 结果 }) => (typeof 结果 === 'object' ? { ...结果, 对话id: 哪一份(记录) } : []));
  if (!动作流程.处理(各轮)) return;
  // An undefined result means the lookup failed, so that record stays for another look.
  for (const { 记录, 结果 } of 看到的) if (结果) 走完一半(用户id, 记录.requestId, '看过了');
}
