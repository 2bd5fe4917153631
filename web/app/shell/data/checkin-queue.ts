/*
 * Keeps check-in changes made offline in a stored list per user and later merges them with the
 * service, one plan at a time. 排入离线打卡 folds a new change into the list; 合并离线打卡 marks a plan's
 * entries as sent, posts them in one request and removes those the answer accounts for. The list
 * is read from storage again around each step rather than held across a request, so a change
 * queued while an answer is awaited is not overwritten.
 */
import { Capacitor } from '@capacitor/core';
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 合并打卡契约 } from '../../../toolkit/contracts/api/check-ins';
import { 业务日期Schema } from '../../../toolkit/contracts/business-date';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静调用 } from '../../../toolkit/request/call';
import { 接口请求错误, 是网络错误码, 获得接口错误提示 } from '../../../toolkit/request/failure-texts';
import { 服务认得重复 } from '../../../toolkit/request/safe-repeats';
import { 获得当前用户id } from '../session/current-user';
import { 通知有排着的 } from '../session/signals';
import { 创建独跑任务 } from '../session/user-tasks';
import { 存进设备, 每用户存储键, 用户键, 读取存储列表 } from '../storage-keys';
import { 试着记 } from './outbox';
import { 留离线数据 } from './read-cache';

const 排队打卡模式 = z.object({
  operationId: z.string(),
  protocolId: z.string(),
  baseVersion: z.number(),
  itemId: z.string(),
  businessDate: 业务日期Schema,
  baseCompleted: z.boolean(),
  completed: z.boolean(),
  /** 这一项送出过，服务现在是哪种状态说不准：改回原样也要告诉它。 */
  送出过: z.literal(true).exactOptional(),
});
/** 内容就是一次 `协议离线变更`。 */
export type 排队打卡 = z.infer<typeof 排队打卡模式>;

const 队列键 = (用户id: string) => 用户键(每用户存储键.打卡队列, 用户id);

export const 读取离线打卡队列 = (用户id: string): 排队打卡[] => 读取存储列表(队列键(用户id), 排队打卡模式);

export const 写入离线打卡队列 = (用户id: string, 队列: readonly 排队打卡[]): void =>
  存进设备(队列键(用户id), 队列.length === 0 ? null : JSON.stringify(队列));

/** 只有手机上有队列。 */
export const 读取计划的离线打卡 = (用户id: string, 计划id: string): 排队打卡[] =>
  Capacitor.isNativePlatform() ? 读取离线打卡队列(用户id).filter(({ protocolId }) => protocolId === 计划id) : [];

/** 服务已经有了这一项新的状态：早先排着的再送去，会把旧的带回来。 */
export function 撤下离线打卡(用户id: string, 计划id: string, 任务id: string): void {
  移出队列(用户id, ({ protocolId, itemId }) => protocolId === 计划id && itemId === 任务id);
}

function 移出队列(用户id: string, 不要了: (项: 排队打卡) => boolean): void {
  const 队列 = 读取离线打卡队列(用户id);
  const 其余 = 队列.filter((项) => !不要了(项));
  // Storage is written only when something was really taken out.
  if (其余.length < 队列.length) 写入离线打卡队列(用户id, 其余);
}

/** 每份计划的每一项最多留一条；勾上又取消就都不留，除非已经送出过。 */
export function 排入离线打卡(用户id: string, 变更: Omit<排队打卡, 'operationId'>): void {
  const 队列 = 读取离线打卡队列(用户id);
  const 旧的 = 队列.find(({ protocolId, itemId }) => protocolId === 变更.protocolId && itemId === 变更.itemId);
  // The item already stands at the queued value, or at the base value when nothing is queued. With
  // base false and an empty queue, true goes on; a second true stops here.
  if ((旧的?.completed ?? 变更.baseCompleted) === 变更.completed) return;
  const 其余 = 队列.filter((项) => 项 !== 旧的);
  // An unsent entry differs from its base, so the opposite value is the base again. Base false,
  // queued true, now false: dropping the entry is enough and nothing needs sending.
  if (旧的 && !旧的.送出过) return 写入离线打卡队列(用户id, 其余);
  // Once sent, the old value becomes the new base: sent true, now false gives baseCompleted true
  // and completed false. The fresh number keeps the answer to the earlier request from removing
  // this entry.
  const 沿用 = 旧的 ? { baseVersion: 旧的.baseVersion, baseCompleted: 旧的.completed, 送出过: true as const } : {};
  写入离线打卡队列(用户id, [...其余, { ...变更, ...沿用, operationId: 新编号() }]);
  通知有排着的();
}

export type 打卡合并结果 = { 已同步数量: number; 已失效数量: number; 网络不可用: boolean };

/** 计划已经没有了的算作失效。别的拒绝抛出原因，修改留在队列里；一份计划被拒绝，不耽误别的计划。 */
export async function 合并离线打卡(用户id: string): Promise<打卡合并结果> {
  if (!留离线数据(用户id)) return { 已同步数量: 0, 已失效数量: 0, 网络不可用: false };
  return 合并全部计划(用户id);
}

const 合并全部计划 = 创建独跑任务(async (用户id, token): Promise<打卡合并结果> => {
  const 结果 = { 已同步数量: 0, 已失效数量: 0, 网络不可用: false };
  let 拒绝: 接口请求错误 | undefined;
  // Taken before 记下送出 marks anything, so 送出过 in this copy means an earlier run sent the entry.
  const 原来排着的 = 读取离线打卡队列(用户id);
  // 上次送出没等到回答，这次却说作废：不认得重复的服务，多半那次已经记上了。重读就看得到，不说没留住。
  const 送到过 = (编号: string) => !服务认得重复() && 原来排着的.some((项) => 项.operationId === 编号 && 项.送出过);
  for (const 计划id of new Set(原来排着的.map(({ protocolId }) => protocolId))) {
    // Checked for each plan, because the account may have changed during the previous await.
    if (API管理器.获得token() !== token || 获得当前用户id() !== 用户id) return 结果;
    // Read afresh instead of taken from the copy above: entries may have been changed or withdrawn
    // since, and a plan with none left is skipped.
    const 变更们 = 记下送出(用户id, 计划id);
    const [首个] = 变更们;
    if (!首个) continue;
    const 响应 = await 安静调用(
      合并打卡契约,
      {
        documentId: 计划id,
        baseVersion: 首个.baseVersion,
        changes: 变更们.map(({ operationId, itemId, businessDate, baseCompleted, completed }) => ({
          operationId,
          itemId,
          businessDate,
          baseCompleted,
          completed,
        })),
      },
      { 授权token: token },
    );
    if (响应.status === 'unexpected') {
      结果.网络不可用 = true;
      // 服务答了话却说不清的一份，不挡着别的。
      if (是网络错误码(响应.data)) return 结果;
      continue;
    }
    // 登录过期不是对这些修改的拒绝：留着，等这个人再登录。
    if (响应.status === 'fail' && 响应.data === '未登录') return { ...结果, 网络不可用: true };
    if (响应.status === 'fail' && 响应.data === '协议不存在') {
      结果.已失效数量 += 变更们.length;
      移出队列(用户id, ({ protocolId }) => protocolId === 计划id);
      continue;
    }
    if (响应.status === 'fail') {
      // Only the first refusal is kept, and it is thrown after the loop so the remaining plans
      // still get their turn.
      拒绝 ??= new 接口请求错误(获得接口错误提示(响应), 响应.data);
      continue;
    }
    const { appliedOperationIds: 并入的, discardedOperations: 作废的 } = 响应.data;
    const 失效的 = 作废的.filter(({ operationId }) => !送到过(operationId));
    // With 3 applied and 2 discarded, one of them counted as delivered earlier, 失效的 holds 1 and
    // the synced count grows by 3 + 2 - 1 = 4.
    结果.已同步数量 += 并入的.length + 作废的.length - 失效的.length;
    结果.已失效数量 += 失效的.length;
    // 路上又改过的换了编号，会留下来等下一次。
    const 有交代的 = new Set([...并入的, ...作废的.map(({ operationId }) => operationId)]);
    移出队列(用户id, ({ operationId }) => 有交代的.has(operationId));
  }
  if (拒绝) throw 拒绝;
  return 结果;
});

function 记下送出(用户id: string, 计划id: string): 排队打卡[] {
  const 队列 = 读取离线打卡队列(用户id).map(
    (项): 排队打卡 => (项.protocolId === 计划id ? { ...项, 送出过: true } : 项),
  );
  const 这份的 = 队列.filter(({ protocolId }) => protocolId === 计划id);
  // The mark is stored before the request goes out, so it is there even if the page goes away
  // before an answer comes.
  if (这份的.length > 0) 试着记(() => 写入离线打卡队列(用户id, 队列));
  return 这份的;
}
