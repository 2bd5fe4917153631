/*
 * Keeps daily streak rows and their totals up to date through triggers. A change to tasks,
 * check-ins, marks, make-ups, plans or the user's settings only notes a person and date in
 * `remote_plan_change`. `重算计划` later replaces those days in `remote_plan_day`, and the triggers on
 * that table carry each difference into `remote_plan_sum`, the 'broke:' crowds and the next day's
 * `yesterday`.
 */
import { 各天做完没有 } from '../model/daily-results';
import { 属于用户 } from '../subjects/subject';
import { 触发 } from './day-rows';

/*
 * 火花每人每天一行（管理员的不算），再按天、按时区合成几行。
 * 一份计划一写就是几十项任务，所以写的时候只记下谁的哪一天变了，有人来看时才一起重算。
 */

const 记上 = (行: string, 数: 1 | -1) => `
  insert into remote_plan_sum
    values (${行}.business_date, ${行}.time_zone, ${行}.lit, coalesce(${行}.yesterday, -1), ${数})
    on conflict do update set users = users + excluded.users`;
/** 昨天亮着、今天没亮的人是一群：区间里断过的人要数人头。 */
const 断了 = (行: string) => `${行}.yesterday = 1 and ${行}.lit = 0`;
/**
 * The looked-up date is the person's previous break in the same time zone, or '' when there is
 * none. It lets a range count heads: breaks on the 14th and 20th, counted from the 12th, give one
 * person, because the second one's previous date lies inside the range.
 */
const 进断了的 = `
  insert into remote_crowd_day
    select 'broke:' || new.time_zone, new.user_id, new.business_date, coalesce((
      select max(business_date) from remote_crowd_day
      where user_id = new.user_id and crowd = 'broke:' || new.time_zone and business_date < new.business_date), ''), null
    where ${断了('new')}`;
const 出断了的 = `
  delete from remote_crowd_day
  where ${断了('old')} and user_id = old.user_id and crowd = 'broke:' || old.time_zone and business_date = old.business_date`;
/**
 * Setting `yesterday` fires `recount_plan_day` on the next row, and it stops there because `lit`
 * stays as it was. That trigger doesn't tell the day after, so a new `lit` has to arrive as a
 * delete and an insert.
 */
const 告诉第二天 = (行: string, 昨天: string) => `
  update remote_plan_day set yesterday = ${昨天}
  where user_id = ${行}.user_id and business_date = date(${行}.business_date, '+1 day')`;

const 任务的 = (行: string) => `user_id, ${行}.business_date as date from vorbel_protocol where id = ${行}.protocol_id`;
const 打卡的 = (行: string) => `user_id, business_date as date
  from vorbel_protocol_task t join vorbel_protocol p on p.id = protocol_id where t.id = ${行}.task_id`;
const 标记的 = (行: string) => `${行}.user_id as user_id, ${行}.business_date as date`;
/**
 * Covers all the plan's days at once. For a deletion it runs before the plan goes, while its tasks
 * can still be reached by `protocol_id`.
 */
const 计划的 = (行: string) => `distinct ${行}.user_id as user_id, business_date as date
  from vorbel_protocol_task where protocol_id = ${行}.id`;

/** 哪张表怎样变了，说的是谁的哪一天。 */
const 各处变化: [何时: string, 谁的哪天: string][] = [
  ['after insert on vorbel_protocol_task', 任务的('new')],
  ['after update on vorbel_protocol_task', 任务的('new')],
  ['after update of business_date on vorbel_protocol_task', 任务的('old')],
  ['after delete on vorbel_protocol_task', 任务的('old')],
  ['after insert on vorbel_protocol_checkin', 打卡的('new')],
  ['after update on vorbel_protocol_checkin', 打卡的('new')],
  ['after delete on vorbel_protocol_checkin', 打卡的('old')],
  ['after insert on remote_collection_mark', 标记的('new')],
  ['after delete on remote_collection_mark', 标记的('old')],
  ['after insert on remote_pet_makeup', 标记的('new')],
  ['after delete on remote_pet_makeup', 标记的('old')],
  ['after update of generated_at on vorbel_protocol', 计划的('new')],
  ['before delete on vorbel_protocol', 计划的('old')],
  [
    'after update of time_zone, is_admin on user when (new.time_zone, new.is_admin) <> (old.time_zone, old.is_admin)',
    `distinct user_id, business_date as date
      from vorbel_protocol p join vorbel_protocol_task on protocol_id = p.id where user_id = new.id`,
  ],
];

/**
 * A new day is first counted with `yesterday` unknown, stored as -1. Filling in `yesterday` then
 * fires the recount: with yesterday lit and today not, the total for (0, -1) goes up by one and
 * back down, (0, 1) goes up by one, and a break is recorded. Recounting takes the old values out
 * before adding the new ones, so an unchanged row nets to zero.
 */
export const 计划的行 = [
  `create table remote_plan_change (
    ${属于用户}, business_date text not null, primary key (user_id, business_date)
  ) strict, without rowid`,
  `create table remote_plan_day (
    ${属于用户}, business_date text not null, time_zone text not null, due integer not null,
    done integer not null, lit integer not null, yesterday integer,
    primary key (user_id, business_date)
  ) strict, without rowid`,
  `create table remote_plan_sum (
    business_date text not null, time_zone text not null, lit integer not null, yesterday integer not null,
    users integer not null, primary key (business_date, time_zone, lit, yesterday)
  ) strict, without rowid`,
  触发(
    'count_plan_day',
    'after insert on remote_plan_day',
    记上('new', 1),
    进断了的,
    `update remote_plan_day set yesterday = (
      select lit from remote_plan_day where user_id = new.user_id and business_date = date(new.business_date, '-1 day'))
      where user_id = new.user_id and business_date = new.business_date`,
    告诉第二天('new', 'new.lit'),
  ),
  触发(
    'recount_plan_day',
    'after update of time_zone, lit, yesterday on remote_plan_day',
    记上('old', -1),
    出断了的,
    记上('new', 1),
    进断了的,
  ),
  触发('uncount_plan_day', 'after delete on remote_plan_day', 记上('old', -1), 出断了的, 告诉第二天('old', 'null')),
  // 账号正在删掉时不记：那时已经没有他了。不写 or ignore：引起它的那一句自有冲突办法，会盖过它。
  ...各处变化.map(([何时, 谁的哪天], 序) =>
    触发(
      `note_plan_change_${序}`,
      何时,
      `insert into remote_plan_change
        select user_id, date from (select ${谁的哪天}) where exists (select 1 from user where id = user_id)
        on conflict do nothing`,
    ),
  ),
  `insert into remote_plan_change
    select distinct user_id, business_date from vorbel_protocol p join vorbel_protocol_task on protocol_id = p.id`,
];

/**
 * Deleting first lets the triggers take the old figures out, and days that no longer have a
 * result, or belong to an admin, stay gone. Inserting by date puts earlier breaks in place before
 * later ones look for them. Marks are cleared last, as the set of days may be read from them.
 */
export const 重算计划 = (哪几天: string): string[] => [
  `delete from remote_plan_day where (user_id, business_date) in ${哪几天}`,
  `insert into remote_plan_day (user_id, business_date, time_zone, due, done, lit)
    select user_id, date, time_zone, due, done, coalesce(lit, 0) from (${各天做完没有(`(select user_id, business_date as 从, business_date as 到 from ${哪几天})`)})
      join user on id = user_id and is_admin = 0
    order by user_id, date`,
  `delete from remote_plan_change where (user_id, business_date) in ${哪几天}`,
];
