import { sql } from 'kysely';
import { 日期在, type 片段 } from './query';

/**
 * 一人一天一行：user_id、date、due、done，和交代过的（做了，或如实标了没做）settled。
 * 同一天有几份计划时，最新的那份算数。
 */
export const 每人每天的任务 = (范围: { start: string; end: string }, 用户id?: 片段): 片段 => sql`(
  select user_id, date, due, done, settled, max(generated_at) from (
    select 计划.user_id, 任务.business_date as date, 计划.generated_at, count(*) as due,
      sum(打卡.completed is 1) as done,
      sum(打卡.completed is 1 or exists (
        select 1 from remote_collection_mark 标记
        where 标记.user_id = 计划.user_id and 标记.kind = '协议任务' and 标记.business_date = 任务.business_date
          and 标记.target_id = 任务.source_task_id and 标记.protocol_id = 计划.id)) as settled
    from vorbel_protocol 计划
    ${用户id ? sql`cross join` : sql`join`} vorbel_protocol_task 任务 ${用户id ? sql`indexed by task_by_protocol` : sql``}
      on 任务.protocol_id = 计划.id
    left join vorbel_protocol_checkin 打卡 on 打卡.task_id = 任务.id
    where 任务.voided_at is null and ${日期在('任务.business_date', 范围)}
      ${用户id ? sql`and 计划.user_id = ${用户id}` : sql``}
    group by 计划.id, date)
  group by user_id, date)`;
