/*
 * Builds the SQL text for the dashboard's daily totals: tables, views, indexes, triggers and the
 * statements that count events or take them back. A new event first leaves a mark in the uncounted
 * table. 数上事件 turns marked events into three sets of rows: sums per field value, one row per
 * person and day in each crowd, and one state row per person and day. Triggers on the last two
 * keep the headcount tables in step. 数上事件 deletes the marks last, so a condition that selects by
 * those marks still matches during the three inserts before it.
 */
import { 属于用户 } from '../subjects/subject';

/*
 * 运营后台的汇总不去数每一条事件，只加各天的行。写事件的人不必等着数：触发器只记下哪一条还没数，
 * 有人来看时才数（counting.ts）。所以谁来写都一样：应用上报、示例数据、数据库控制台。
 * 关了可选分析的人和管理员，事件一直留在“没数”里。
 */

/** 一条事件在每个字段上各算一份；`all` 是不分字段，`exit` 是从哪一页切走的。 */
const 事件各份 = `create view remote_event_share as
  select e.user_id, e.id, e.kind, e.business_date, e.event_json ->> 'platform' as platform, f.key as field,
    iif(f.type in ('true', 'false'), f.type, cast(f.atom as text)) as value,
    coalesce(e.event_json ->> '$.data.foregroundMs', e.event_json ->> '$.data.durationMs', 0) as ms
  from remote_analytics_event e, json_each(json_set(
    json_remove(e.event_json -> 'data', '$.startedAt', '$.foregroundMs', '$.durationMs', '$.widgets'),
    '$.all', '', '$.page', e.event_json ->> 'page', '$.appVersion', e.event_json ->> 'appVersion',
    '$.exit', iif(e.event_json ->> '$.data.to' = 'background', e.event_json ->> 'page', null))) f
  where f.type <> 'null'`;

/**
 * The five grouping columns are the primary key of the sum table, so each key gets one insert per
 * run and the upsert adds to what is there. With '-' the same statement subtracts: three shares
 * totalling 500 ms arrive as n = -3 and ms = -500, and a stored n of 10 becomes 7. 哪些 can use
 * user_id, id and business_date, since the view exposes them.
 */
const 加上各份 = (哪些: string, 符号: '' | '-' = '') => `
  insert into remote_event_sum (kind, field, business_date, platform, value, n, ms)
    select kind, field, business_date, platform, value, ${符号}count(*), ${符号}sum(ms)
    from remote_event_share where ${哪些} group by 1, 2, 3, 4, 5
    on conflict do update set n = n + excluded.n, ms = ms + excluded.ms`;

/** 一条事件让它的人进哪几群；每群都要数人头，人头不能相加。 */
const 事件进的群 = `create view remote_event_crowd as
  select e.user_id, e.id, e.business_date, g.value as crowd,
    iif(g.value = e.kind or g.value like 'version:%', e.occurred_at, null) as last_at
  from remote_analytics_event e, json_each(json_array(
    'all', e.kind, e.kind || ':' || (e.event_json ->> 'platform'),
    'version:' || (e.event_json ->> 'platform') || ':' || (e.event_json ->> 'appVersion'),
    case e.kind when 'page_leave' then 'page:' || (e.event_json ->> 'page')
      when 'toxic_mode_change' then 'toxic:' || (e.event_json ->> '$.data.enabled') end)) g
  where g.value is not null`;

/** 上一次来，可能在这一批里，也可能早就数过。 */
const 进群 = (哪些: string) => `
  insert into remote_crowd_day (crowd, user_id, business_date, previous_date, last_at)
    select crowd, user_id, business_date, max(
      lag(business_date, 1, '') over (partition by crowd, user_id order by business_date),
      coalesce((select max(business_date) from remote_crowd_day d
        where d.crowd = g.crowd and d.user_id = g.user_id and d.business_date < g.business_date), '')), last_at
    from (select crowd, user_id, business_date, max(last_at) as last_at
      from remote_event_crowd where ${哪些} group by 1, 2, 3) g where true order by business_date
    on conflict do update set last_at = excluded.last_at where excluded.last_at > last_at`;

/**
 * Used inside triggers, where 行 is new or old. A person's row weighs 1 under its pair of day and
 * previous day, so a range can be counted without counting anyone twice. Someone who came on the
 * 3rd and the 5th has previous days '' and the 3rd: a range from the 3rd to the 5th takes the
 * first row only, and a range from the 4th takes the second, because the 3rd lies before its
 * start.
 */
const 记人头 = (行: string, 数: 1 | -1) => `
  insert into remote_crowd_sum (crowd, business_date, previous_date, users)
    values (${行}.crowd, ${行}.business_date, ${行}.previous_date, ${数})
    on conflict do update set users = users + excluded.users`;

/**
 * Finds the same person's next row in the same crowd, which makes the rows a chain linked by
 * previous_date. With days 1 and 5 stored, inserting day 3 points day 5 back to 3, and deleting
 * day 3 hands its own previous day, 1, on to day 5. When no later day exists, min gives null, the
 * comparison matches nothing and the update does nothing.
 */
const 群里下一天 = (行: string) => `crowd = ${行}.crowd and user_id = ${行}.user_id and business_date = (
  select min(business_date) from remote_crowd_day
  where crowd = ${行}.crowd and user_id = ${行}.user_id and business_date > ${行}.business_date)`;

/** 每天只认最后一次上报的状态。 */
const 认状态 = (哪些: string) => `
  insert into remote_state_day (user_id, business_date, recorded_at, permission, toxic, widgets_json)
    select user_id, business_date, occurred_at, event_json ->> '$.data.notificationPermission',
      event_json ->> '$.data.toxicMode',
      (select json_group_array(key) from json_each(event_json, '$.data.widgets') where value)
    from remote_analytics_event where kind = 'daily_state' and ${哪些} order by occurred_at
    on conflict do update set recorded_at = excluded.recorded_at, permission = excluded.permission,
      toxic = excluded.toxic, widgets_json = excluded.widgets_json where excluded.recorded_at >= recorded_at`;

/**
 * Spreads one state row into counter names, and the null ones drop out. A row with permission
 * granted, yesterday denied, toxic on and one widget a adds to state_users, state_notify.granted,
 * state_toxic_users, state_widget_users, state_widget.a and notify_gained. If yesterday is null,
 * both comparisons are null, so the row is neither gained nor lost. Running it with old and -1
 * before new and 1 replaces a row's share exactly.
 */
const 记状态 = (行: string, 数: 1 | -1) => `
  insert into remote_state_sum (business_date, name, users)
    select ${行}.business_date, value, ${数} from (
      select value from json_each(json_array('state_users', 'state_notify.' || ${行}.permission,
        iif(${行}.toxic, 'state_toxic_users', null), iif(${行}.widgets_json <> '[]', 'state_widget_users', null),
        iif(${行}.permission = 'granted' and ${行}.yesterday <> 'granted', 'notify_gained', null),
        iif(${行}.permission <> 'granted' and ${行}.yesterday = 'granted', 'notify_lost', null)))
      union all select 'state_widget.' || value from json_each(${行}.widgets_json))
    where value is not null
    on conflict do update set users = users + excluded.users`;

/**
 * Touches the row of the next calendar day, if there is one. Writing yesterday there fires
 * recount_state, which corrects that day's gained and lost counts. It goes no further down the
 * days, because tell_next_day listens to permission and not to yesterday. Passing null on delete
 * takes the comparison away again.
 */
const 告诉第二天 = (行: string, 昨天: string) => `
  update remote_state_day set yesterday = ${昨天}
  where user_id = ${行}.user_id and business_date = date(${行}.business_date, '+1 day')`;

/** 没数过的这些事件，算进各天的行里。 */
export const 数上事件 = (哪些: string): string[] => [
  加上各份(哪些),
  进群(哪些),
  认状态(哪些),
  `delete from remote_event_uncounted where ${哪些}`,
];

/** 整天整天地退回“没数”：一天里少了一条，人头和最后的状态就都要重来。 */
export const 退回没数 = (哪几天: string): string[] => [
  加上各份(`${哪几天} and (user_id, id) not in remote_event_uncounted`, '-'),
  'delete from remote_event_sum where n = 0',
  // 火花不是分析来的，他仍然算在里面。
  `delete from remote_crowd_day where ${哪几天} and crowd not like 'broke:%'`,
  `delete from remote_state_day where ${哪几天}`,
  `insert into remote_event_uncounted
    select user_id, id from remote_analytics_event where ${哪几天} on conflict do nothing`,
];

/**
 * 何时 carries the timing, the table and an optional when clause. The statements run in the order
 * given, each closed here with its own semicolon, so they are passed without one.
 */
export const 触发 = (名: string, 何时: string, ...做: string[]) =>
  `create trigger ${名} ${何时}\nbegin ${做.map((句) => `${句};`).join('')}\nend`;

/**
 * Order matters: tables stand before the indexes and triggers that use them, and the last
 * statement marks the events that were there before note_event existed. The delete and update
 * triggers run before the change because the shares to subtract are read from the event itself.
 * They skip an event that is still marked, as nothing was added for it. A counted one sends its
 * whole day back, itself included; the cascade then removes the mark of a deleted event and keeps
 * the mark of an updated one in line with its key.
 */
export const 各天的行 = [
  `create table remote_event_uncounted (
    user_id text not null, id text not null, primary key (user_id, id),
    foreign key (user_id, id) references remote_analytics_event on delete cascade on update cascade
  ) strict, without rowid`,
  事件各份,
  事件进的群,
  `create table remote_event_sum (
    kind text not null, field text not null, business_date text not null, platform text not null, value text not null,
    n integer not null, ms integer not null, primary key (kind, field, business_date, platform, value)
  ) strict, without rowid`,
  'create index empty_event_sum on remote_event_sum (n) where n = 0',
  // 上一次是哪天来的，随行记着：区间里的人头，就是来过、而上一次在区间之前的那些行。
  `create table remote_crowd_day (
    crowd text not null, ${属于用户}, business_date text not null, previous_date text not null, last_at integer,
    primary key (user_id, crowd, business_date)
  ) strict, without rowid`,
  'create index crowd_day_by_time on remote_crowd_day (crowd, business_date, last_at) where last_at is not null',
  `create table remote_crowd_sum (
    crowd text not null, business_date text not null, previous_date text not null, users integer not null,
    primary key (crowd, business_date, previous_date)
  ) strict, without rowid`,
  `create table remote_state_day (
    ${属于用户}, business_date text not null, recorded_at integer not null, permission text not null, yesterday text,
    toxic integer not null, widgets_json text not null, primary key (user_id, business_date)
  ) strict, without rowid`,
  `create table remote_state_sum (
    business_date text not null, name text not null, users integer not null, primary key (business_date, name)
  ) strict, without rowid`,

  触发(
    'count_crowd_day',
    'after insert on remote_crowd_day',
    记人头('new', 1),
    // 离线时记下的事件晚到，后面的日子就要改口。
    `update remote_crowd_day set previous_date = new.business_date
      where previous_date < new.business_date and ${群里下一天('new')}`,
  ),
  触发('recount_crowd_day', 'after update of previous_date on remote_crowd_day', 记人头('old', -1), 记人头('new', 1)),
  触发(
    'uncount_crowd_day',
    'after delete on remote_crowd_day',
    记人头('old', -1),
    `update remote_crowd_day set previous_date = old.previous_date where ${群里下一天('old')}`,
  ),
  触发(
    'count_state',
    'after insert on remote_state_day',
    记状态('new', 1),
    `update remote_state_day set yesterday = (
      select permission from remote_state_day
      where user_id = new.user_id and business_date = date(new.business_date, '-1 day'))
      where user_id = new.user_id and business_date = new.business_date`,
    告诉第二天('new', 'new.permission'),
  ),
  触发(
    'recount_state',
    'after update of permission, yesterday, toxic, widgets_json on remote_state_day',
    记状态('old', -1),
    记状态('new', 1),
  ),
  // 单独一个：触发器叫不醒它自己。
  触发('tell_next_day', 'after update of permission on remote_state_day', 告诉第二天('new', 'new.permission')),
  触发('uncount_state', 'after delete on remote_state_day', 记状态('old', -1), 告诉第二天('old', 'null')),

  触发(
    'note_event',
    'after insert on remote_analytics_event',
    'insert into remote_event_uncounted values (new.user_id, new.id) on conflict do nothing',
  ),
  // 改了、删了的只能趁它还在时减掉。
  ...['delete', 'update'].map((动作) =>
    触发(
      `uncount_event_before_${动作}`,
      `before ${动作} on remote_analytics_event
        when not exists (select 1 from remote_event_uncounted where user_id = old.user_id and id = old.id)`,
      ...退回没数('user_id = old.user_id and business_date = old.business_date'),
    ),
  ),
  'insert into remote_event_uncounted select user_id, id from remote_analytics_event',
];
