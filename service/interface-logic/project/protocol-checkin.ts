/*
 * Marks one protocol task as done or not done, after checking that the protocol is the user's, the
 * task exists and its day has come. Those three refusals come back as a status, before anything is
 * written.
 */
import type { 记录值 } from '../../../web/toolkit/contracts/plan-document';
import { 编码记录值列, 解析记录值列 } from '../../model/project/vorbel-protocol-record';
import type { 查询者 } from './normalized/own-rows';
import { 换修订 } from './normalized/revisions';
import { 读取用户日历 } from './vorbel-user-calendar-service';

export type 打卡请求 = {
  用户id: string;
  协议id: string;
  项目id: string;
  completed: boolean;
  value?: 记录值 | undefined;
  /** 不给就是用户的今天。 */
  最晚哪天?: string;
};
export type 打卡结果 =
  | { 状态: '成功'; completed: boolean; value: 记录值 | null }
  | { 状态: '协议不存在' | '协议项目不存在' | '未来日期不可打卡' };

/** 完成时没带记录，就留着原来的；取消完成，记录跟着没有。 */
export async function 设置协议任务完成状态(
  db: 查询者,
  { 用户id, 协议id, 项目id, completed, value, 最晚哪天 }: 打卡请求,
): Promise<打卡结果> {
  const 协议 = await db
    .selectFrom('vorbel_protocol')
    .select('id')
    .where('id', '=', 协议id)
    .where('user_id', '=', 用户id)
    .executeTakeFirst();
  if (!协议) return { 状态: '协议不存在' };
  // Ownership was settled above, so filtering by protocol is enough. The left join keeps tasks
  // that have no check-in yet, with a null value_json.
  const 任务 = await db
    .selectFrom('vorbel_protocol_task as 任务')
    .leftJoin('vorbel_protocol_checkin as 打卡', '打卡.task_id', '任务.id')
    .select(['任务.id', '任务.business_date', '打卡.value_json'])
    .where('任务.protocol_id', '=', 协议id)
    .where('任务.source_task_id', '=', 项目id)
    .where('任务.voided_at', 'is', null)
    .executeTakeFirst();
  if (!任务) return { 状态: '协议项目不存在' };
  // The calendar is read just when no latest day was given. The last allowed day itself passes.
  if (任务.business_date > (最晚哪天 ?? (await 读取用户日历(db, 用户id)).businessDate))
    return { 状态: '未来日期不可打卡' };

  // Done with a value stores the new one, done without keeps the old one, and not done stores
  // null.
  const value_json = completed ? (value ? 编码记录值列(value) : 任务.value_json) : null;
  const 打卡 = { completed: completed ? 1 : 0, value_json } as const;
  await db
    .insertInto('vorbel_protocol_checkin')
    .values({ task_id: 任务.id, ...打卡 })
    .onConflict((冲突) => 冲突.column('task_id').doUpdateSet(打卡))
    .execute();
  await 换修订(db, 用户id, 'user_protocols', 协议id);
  return { 状态: '成功', completed, value: 解析记录值列(value_json) };
}
