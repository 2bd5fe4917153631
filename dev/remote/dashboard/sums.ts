import { sql } from 'kysely';
import { 日期在, type 片段, type 范围 } from './query';

/** 区间里有多少人：来过，而上一次来在区间之前。 */
export const 区间人数 = (群: 片段, 范围: Pick<范围, 'start' | 'end'>): 片段 => sql`(
  select coalesce(sum(users), 0) from remote_crowd_sum
  where crowd = ${群} and ${日期在('business_date', 范围)} and previous_date < ${范围.start})`;

/**
 * 区间里最近的一条是什么时候。
 * 各人的一天起得有早有晚，所以最后有人来的那一天，和它前两天，都可能有最晚的。
 */
export const 最近时刻 = (群: 片段, 范围: Pick<范围, 'start' | 'end'>): 片段 => sql`(
  select max((select max(last_at) from remote_crowd_day where crowd = ${群} and business_date = 那天.date and last_at is not null))
  from (select distinct business_date as date from remote_crowd_sum
    where crowd = ${群} and ${日期在('business_date', 范围)} and users > 0 order by 1 desc limit 3) 那天)`;
