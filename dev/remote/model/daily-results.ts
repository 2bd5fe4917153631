import { 业务日期偏移 } from '../../../web/toolkit/contracts/business-date';
import { 远端句柄 } from './schema';

export type 每日结果 = {
  日期: string;
  结果: '完成' | '未完成' | '没计划';
  /** 每一项都真的做了，没有标“没做”的。 */
  全做了: boolean;
  补签: boolean;
};

/** 每一天当时那份计划做完了没有；如实标了“今天没做”的任务也算交代过，补签过的一天算完成。 */
export async function 读取每日结果(用户id: string, 从: string, 到: string, 库 = 远端句柄()): Promise<每日结果[]> {
  const 任务们 = await 库
    .selectFrom('vorbel_protocol_task as 任务')
    .innerJoin('vorbel_protocol as 计划', '计划.id', '任务.protocol_id')
    .leftJoin('vorbel_protocol_checkin as 打卡', '打卡.task_id', '任务.id')
    .leftJoin('remote_collection_mark as 标记', (连接) =>
      连接
        .onRef('标记.user_id', '=', '计划.user_id')
        .onRef('标记.protocol_id', '=', '计划.id')
        .onRef('标记.target_id', '=', '任务.source_task_id')
        .onRef('标记.business_date', '=', '任务.business_date')
        .on('标记.kind', '=', '协议任务'),
    )
    .select(['计划.id', '任务.business_date', '打卡.completed', '标记.kind as 没做'])
    .where('计划.user_id', '=', 用户id)
    .where('任务.voided_at', 'is', null)
    .where('任务.business_date', '>=', 从)
    .where('任务.business_date', '<=', 到)
    .orderBy('计划.generated_at', 'desc')
    .orderBy('计划.id')
    .execute();

  const 补签们 = await 库
    .selectFrom('remote_pet_makeup')
    .select('business_date')
    .where('user_id', '=', 用户id)
    .execute();

  const 各天 = new Map<string, typeof 任务们>();
  for (const 任务 of 任务们) 各天.set(任务.business_date, [...(各天.get(任务.business_date) ?? []), 任务]);
  const 结果们: 每日结果[] = [];
  for (let 日期 = 从; 日期 <= 到; 日期 = 业务日期偏移(日期, 1)) {
    const 当天 = 各天.get(日期) ?? [];
    // 同一天有几份计划时，最新的那份算数。
    const 算数的 = 当天.filter(({ id }) => id === 当天[0]?.id);
    const 都交代了 = 算数的.every(({ completed, 没做 }) => completed === 1 || 没做 !== null);
    const 补签 = 补签们.some(({ business_date }) => business_date === 日期);
    const 全做了 = 算数的.length > 0 && 算数的.every(({ completed }) => completed === 1);
    结果们.push({ 日期, 结果: 算数的.length === 0 ? '没计划' : 都交代了 || 补签 ? '完成' : '未完成', 全做了, 补签 });
  }
  return 结果们;
}
