/*
 * Sends confirm, undo and cancel requests for chat actions and reduces the replies to outcomes the
 * interface can word. A refusal and an unheard reply are kept apart where it matters, because
 * after the latter the work may have been done. So confirm and undo refresh local data on anything
 * but a plain refusal.
 */
import * as z from 'zod';
import { 账号契约 } from '../../../toolkit/contracts/api/account';
import { 取消动作契约, 撤销动作契约, 确认动作契约 } from '../../../toolkit/contracts/api/chat-actions';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 安静调用 } from '../../../toolkit/request/call';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 保存当前用户, 获得当前用户 } from '../../shell/session/current-user';
import { 标记饮食数据已更新, 通知别处改动 } from '../../shell/session/signals';
import type { 取消结果, 确认结果 } from './rules';

/**
 * Compared character for character with the reply's data, so it has to match the service's wording
 * exactly; with other wording, an expired action would be reported as 失败.
 */
const 没有了 = '操作不存在或已过期';

export async function 确认聊天动作(pendingId: string): Promise<确认结果> {
  const 回答 = await 安静调用(确认动作契约, { pendingId });
  // 没听到的也许办了。
  if (回答.status !== 'fail') 伙伴改了数据();
  if (回答.status === 'unexpected') return { 类型: '没听到' };
  if (回答.status === 'fail') return { 类型: 回答.data === 没有了 ? '已过期' : '失败' };
  return { 类型: '完成', 项组: 回答.data.items };
}

/** 来不及了就答 false。没听到回答就抛出：再拿同一个编号来问，服务会照实说。 */
export async function 撤销聊天动作(operationId: string): Promise<boolean> {
  const { status, data } = await 安静调用(撤销动作契约, { operationId });
  if (status !== 'fail') 伙伴改了数据();
  if (status === 'unexpected') throw new 网络请求错误('没听到撤销的回答', data);
  return status === 'success';
}

/**
 * False covers both a refusal and an unheard reply; use 取消或问明 where the difference matters.
 */
export async function 取消聊天动作(pendingId: string): Promise<boolean> {
  return (await 安静调用(取消动作契约, { pendingId })).status === 'success';
}

/**
 * 确认过、却没听到回答的，取消之前先问明白：取消得掉，就是还没办；取消不掉，再问一次确认，
 * 答的是那一次的结局，不会再办。
 */
export async function 取消或问明(pendingId: string): Promise<取消结果> {
  const { status, data } = await 安静调用(取消动作契约, { pendingId });
  if (status === 'success') return { 类型: '已取消' };
  // Any other failure leaves the outcome open, so only this exact reply leads on to asking through
  // confirm.
  if (data !== 没有了) return { 类型: '没听到' };
  const 结果 = await 确认聊天动作(pendingId);
  // 结局也只留一阵子：这时说不出办没办。
  return 结果.类型 === '完成' ? 结果 : { 类型: '没听到' };
}

/** 办的也许是记一餐，也许是改昵称。人可能已经走开，或者把通话收了起来：眼前的那一页也要跟上。 */
export function 伙伴改了数据(): void {
  标记饮食数据已更新();
  通知别处改动();
  同步会话昵称().catch(记下失败('同步昵称失败'));
}

async function 同步会话昵称(): Promise<void> {
  const 回答 = await 安静调用(宽读(账号契约, z.object({ nickname: z.string().nullable() })), {});
  const 用户 = 获得当前用户();
  if (回答.status !== 'success' || !用户) return;
  // 各页拿着的是同一份记录。
  用户.nickname = 回答.data.nickname;
  保存当前用户(用户);
}
