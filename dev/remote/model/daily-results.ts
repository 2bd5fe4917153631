import { sql } from 'kysely';
import { 业务日期偏移 } from '../../../web/toolkit/contracts/business-date';
import { 远端句柄 } from './schema';

export type 每日结果 = {
  日期: string;
  结果: '完成' | '未完成' | '没计划';
  /** 每一项都真的做了，没有标“没做”的；三餐都没吃的一天不算。 */
  全做了: boolean;
  补签: boolean;
};

const 补签过 = (谁的哪天: string): string => `${谁的哪天} in (select user_id, business_date from remote_pet_makeup)`;

/**
 * 谁的哪一天做完了没有（lit），有计划的才有一行。`哪几天` 有 user_id 和 business_date 两列。
 * 同一天有几份计划时，最新的那份算数；做了，或如实标了没做，都算交代过。补签过的一天也算完成。
 */
export const 各天做完没有 = (哪几天: string): string => `
  select user_id, date, due, done, settled = due or ${补签过('(user_id, date)')} as lit
  from (
    select user_id, date, due, done, settled, max(generated_at) from (
      select 计划.user_id, 任务.business_date as date, 计划.generated_at, count(*) as due,
        sum(打卡.completed is 1) as done,
        sum(打卡.completed is 1 or exists (
          select 1 from remote_collection_mark 标记
          where 标记.user_id = 计划.user_id and 标记.kind = '协议任务' and 标记.business_date = 任务.business_date
            and 标记.target_id = 任务.source_task_id and 标记.protocol_id = 计划.id)) as settled
      from ${哪几天} 变的
        cross join vorbel_protocol 计划 on 计划.user_id = 变的.user_id
        cross join vorbel_protocol_task 任务 indexed by task_by_protocol_day
          on 任务.protocol_id = 计划.id and 任务.business_date = 变的.business_date
        left join vorbel_protocol_checkin 打卡 on 打卡.task_id = 任务.id
      where 任务.voided_at is null group by 计划.id, date)
    group by user_id, date)`;

/** `那几天` 里的这一天，三餐都说了没吃，后来也没有记、没有拍。 */
const 三餐都没吃 = `3 = (
  select count(*) from remote_collection_mark 标记
  where 标记.user_id = 那几天.user_id and kind = '餐次' and 标记.business_date = 那几天.business_date
    and target_id in ('breakfast', 'lunch', 'dinner')
    and not exists (
      select 1 from (
        select user_id, business_date, meal from vorbel_diet_record
        union all select user_id, business_date, meal from vorbel_meal_photo) 吃的
      where 吃的.user_id = 标记.user_id and 吃的.business_date = 标记.business_date and meal = target_id))`;

export async function 读取每日结果(用户id: string, 从: string, 到: string, 库 = 远端句柄()): Promise<每日结果[]> {
  const 日期们: string[] = [];
  for (let 日期 = 从; 日期 <= 到; 日期 = 业务日期偏移(日期, 1)) 日期们.push(日期);
  const { rows } = await sql<{
    日期: string;
    due: number | null;
    done: number;
    lit: number;
    补签: number;
    没吃: number;
  }>`
    with 那几天 (user_id, business_date) as (select ${用户id}, value from json_each(${JSON.stringify(日期们)}))
    select business_date as 日期, due, done, lit, ${sql.raw(补签过('(那几天.user_id, business_date)'))} as 补签,
      ${sql.raw(三餐都没吃)} as 没吃
    from 那几天 left join (${sql.raw(各天做完没有('那几天'))}) on date = business_date order by 1`.execute(库);
  return rows.map(({ 日期, due, done, lit, 补签, 没吃 }) => ({
    日期,
    结果: due === null ? '没计划' : lit ? '完成' : '未完成',
    全做了: due !== null && done === due && !没吃,
    补签: 补签 === 1,
  }));
}
