/*
 * Replays check-ins that a phone queued while offline against one plan, inside the caller's
 * transaction. For each operation an earlier answer in remote_checkin_operation wins; otherwise
 * 合并一次 compares the task's current state with the state the phone last saw, and applies or refuses
 * the change. The outcome is stored under user and operation id, so a resend gets the same answer.
 * Operations run one after another, because a later one may build on the state left by an earlier
 * one.
 */
import type { Transaction } from 'kysely';
import { Right } from '../../../service/framework/result';
import { 记下办过 } from '../../../service/interface-logic/project/once';
import { 设置协议任务完成状态 } from '../../../service/interface-logic/project/protocol-checkin';
import { 打卡契约 } from '../../../web/toolkit/contracts/api/check-ins';
import { 计算用户业务日期 } from '../../../web/toolkit/contracts/business-date';
import type { 全部表 } from './schema';

export type 离线打卡 = {
  operationId: string;
  itemId: string;
  businessDate: string;
  baseCompleted: boolean;
  completed: boolean;
};

/** 手机断网时攒下的打卡。每个操作都有交代：要么并进去，要么作废。`编号` 是这次请求的。 */
export async function 合并打卡(
  事务: Transaction<全部表>,
  用户id: string,
  计划id: string,
  打卡们: readonly 离线打卡[],
  编号?: string,
) {
  const 计划 = await 事务
    .selectFrom('vorbel_protocol')
    .select('id')
    .where('id', '=', 计划id)
    .where('user_id', '=', 用户id)
    .executeTakeFirst();
  // A plan that is missing or belongs to another user ends here, before anything is written.
  if (!计划) return undefined;
  const appliedOperationIds: string[] = [];
  const discardedOperations: { operationId: string }[] = [];
  for (const 打卡 of 打卡们) {
    const { operationId, itemId, completed } = 打卡;
    const 旧结果 = await 读取旧结果(事务, 用户id, operationId);
    // An earlier refusal comes back as false and must stand, so `??` lets only undefined reach a
    // new merge.
    const 并进去了 = 旧结果 ?? (await 合并一次(事务, 用户id, 计划id, 打卡));
    await 事务
      .insertInto('remote_checkin_operation')
      .values({ id: operationId, user_id: 用户id, applied: 并进去了 ? 1 : 0 })
      .onConflict((冲突) => 冲突.doNothing())
      .execute();
    if (并进去了) appliedOperationIds.push(operationId);
    else discardedOperations.push({ operationId });
    // 断网以前直接送的打卡也许还在路上：它来了，也算旧的。
    const 这一勾 = { 约: 打卡契约, 用户id, 编号, 正文: { documentId: 计划id, itemId } };
    if (并进去了 && 旧结果 === undefined) await 记下办过(事务 as never, 这一勾, new Right({ completed }));
  }
  return { appliedOperationIds, discardedOperations };
}

/** 上次的回答可能丢在路上，手机会再送一次。 */
async function 读取旧结果(事务: Transaction<全部表>, 用户id: string, 操作id: string): Promise<boolean | undefined> {
  const 旧的 = await 事务
    .selectFrom('remote_checkin_operation')
    .select('applied')
    .where('user_id', '=', 用户id)
    .where('id', '=', 操作id)
    .executeTakeFirst();
  // No row gives undefined, applied 0 gives false and applied 1 gives true; the caller treats the
  // three differently.
  return 旧的 && 旧的.applied === 1;
}

async function 合并一次(事务: Transaction<全部表>, 用户id: string, 计划id: string, 修改: 离线打卡): Promise<boolean> {
  // The left join keeps a task that has no check-in row yet; its completed is then null and counts
  // as not done.
  const 任务 = await 事务
    .selectFrom('vorbel_protocol_task as 任务')
    .leftJoin('vorbel_protocol_checkin as 打卡', '打卡.task_id', '任务.id')
    .select('打卡.completed')
    .where('任务.protocol_id', '=', 计划id)
    .where('任务.source_task_id', '=', 修改.itemId)
    .where('任务.business_date', '=', 修改.businessDate)
    .where('任务.voided_at', 'is', null)
    .executeTakeFirst();
  if (!任务) return false;
  const 现状 = 任务.completed === 1;
  // This has to come before the baseCompleted test: with base false, target true and current true
  // the wish is already met, so it counts as applied without a write.
  if (现状 === 修改.completed) return true;
  // 别的设备已经改过，这次修改的前提不在了。
  if (现状 !== 修改.baseCompleted) return false;
  const { completed, itemId } = 修改;
  // 打完卡再往西飞，账号的今天会退回去：别处已经开始的日子都不算未来。
  const 最晚哪天 = 计算用户业务日期(Date.now(), 'Etc/GMT-14');
  const 这一勾 = { 用户id, 协议id: 计划id, 项目id: itemId, completed, 最晚哪天 };
  const { 状态 } = await 设置协议任务完成状态(事务, 这一勾);
  return 状态 === '成功';
}
