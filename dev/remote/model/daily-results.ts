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
 * 谁的哪一天做完了没有（lit），有计划的才有一行。`哪几段` 有 user_id、从、到三列，头尾两天都算。
 * 同一天有几份计划时，做完了的那份算数，都没做完就看最新的；做了，或如实标了没做，都算交代过。补签过的一天也算完成。
 * 计划是当天才排的，排好以前的事来不及做：没做完时 lit 是空的，不算漏。
 */
export const 各天做完没有 = (哪几段: string): string => `
  select user_id, date, due, done,
    case when settled = due or ${补签过('(user_id, date)')} then 1 when date > week_start_date then 0 end as lit
  from (
    select *, max((settled = due) || (done = due) || generated_at) from (
      select 计划.user_id, 任务.business_date as date, 计划.generated_at, 计划.week_start_date, count(*) as due,
        sum(打卡.completed is 1) as done,
        sum(打卡.completed is 1 or exists (
          select 1 from remote_collection_mark 标记
          where 标记.user_id = 计划.user_id and 标记.kind = '协议任务' and 标记.business_date = 任务.business_date
            and 标记.target_id = 任务.source_task_id and 标记.protocol_id = 计划.id)) as settled
      from ${哪几段} 段
        cross join vorbel_protocol 计划 on 计划.user_id = 段.user_id
        cross join vorbel_protocol_task 任务 indexed by task_by_protocol_day
          on 任务.protocol_id = 计划.id and 任务.business_date between 段.从 and 段.到
        left join vorbel_protocol_checkin 打卡 on 打卡.task_id = 任务.id
      where 任务.voided_at is null group by 计划.id, date)
    group by user_id, date)`;

/** 最早的计划从哪天开始；没有比 `最晚` 更早的，就是它。 */
export async function 读取第一天(用户id: string, 最晚: string, 库 = 远端句柄()): Promise<string> {
  const 最早 = await 库
    .selectFrom('vorbel_protocol')
    .select(({ fn }) => fn.min<string | null>('week_start_date').as('日期'))
    .where('user_id', '=', 用户id)
    .where('week_start_date', '<', 最晚)
    .executeTakeFirst();
  return 最早?.日期 ?? 最晚;
}

/** `到` 是还没过完的一天。 */
export async function 读取每日结果(用户id: string, 从: string, 到: string, 库 = 远端句柄()): Promise<每日结果[]> {
  const 日期们: string[] = [];
  for (let 日期 = 从; 日期 <= 到; 日期 = 业务日期偏移(日期, 1)) 日期们.push(日期);
  // 三餐都说了没吃，后来也没有记、没有拍的日子。
  const { rows } = await sql<{
    日期: string;
    due: number | null;
    done: number;
    lit: number | null;
    补签: number;
    没吃: number;
  }>`
    with 那段 (user_id, 从, 到) as (select ${用户id}, ${从}, ${到}),
      吃过的 as (select business_date, meal from vorbel_diet_record
          where user_id = ${用户id} and meal is not null
        union select business_date, meal from vorbel_meal_photo where user_id = ${用户id}),
      没吃的日子 as (select business_date from remote_collection_mark
        where user_id = ${用户id} and kind = '餐次' and target_id in ('breakfast', 'lunch', 'dinner')
          and (business_date, target_id) not in 吃过的
        group by business_date having count(*) = 3)
    select value as 日期, due, done, lit, ${sql.raw(补签过('(那段.user_id, value)'))} as 补签,
      value in 没吃的日子 as 没吃
    from 那段 join json_each(${JSON.stringify(日期们)})
      left join (${sql.raw(各天做完没有('那段'))}) on date = value order by 1`.execute(库);
  return rows.map(({ 日期, due, done, lit, 补签, 没吃 }) => ({
    日期,
    结果: lit ? '完成' : due === null || (lit === null && 日期 < 到) ? '没计划' : '未完成',
    全做了: due !== null && done === due && !没吃,
    补签: 补签 === 1,
  }));
}
