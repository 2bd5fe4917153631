/*
 * Builds the SQL that keeps one stored row of sign-up, funnel and activity facts per app user.
 * `新人的行` lists the setup: tables, the view that works a row out, indexes, and triggers that put a
 * changed user's id into `remote_person_change`. `换掉新人` then takes a set of ids, copies their rows
 * afresh from the view and clears their marks, so a stored row is current only once its mark is
 * gone.
 */
import { 属于用户 } from '../subjects/subject';
import { 触发 } from './day-rows';

/*
 * 每个应用用户一行：什么时候来的，第一趟走到过哪些地方，最近什么时候在。
 * `remote_newcomer_now` 从头算一个人的。写的时候只记下谁变了，有人来看时才换掉他那一行。
 */

/** 各占一位。 */
const 漏斗事件们 = [
  ...['plan_step_submitted:skin', 'plan_step_submitted:basic', 'plan_step_submitted:safety'],
  ...['plan_step_submitted:categories', 'plan_step_submitted:gear', 'plan_step_viewed:gear', 'plan_step_skipped:gear'],
  ...['plan_prereq_done', 'prescription_generate_started', 'prescription_generate_succeeded'],
  ...['prescription_generate_failed', 'verdict_opened', 'verdict_confirm_tapped', 'home_intro_started'],
  ...['home_intro_step_next:avatar', 'home_intro_step_next:cards', 'home_intro_card_tapped'],
];

/** 别人写进来的 JSON 可能套得太深，读它不能让写入失败。 */
export const 事件的步骤 = "iif(json_valid(data_json), data_json ->> 'step', null)";
const 第一条事件的 = (字段: string) =>
  `(select event_json ->> '${字段}' from remote_analytics_event where user_id = u.id order by occurred_at limit 1)`;
/** 注册以后，北京时间的第二天从哪一毫秒开始。 */
const 次日零点 = (注册于: string) => `(unixepoch(${注册于}, '+8 hours', 'start of day', '+16 hours') * 1000)`;
/**
 * `between` takes in both ends, so the window for `returned` stops at `一天 - 1`. A sign-up at
 * 18:00Z on the 24th is already the 25th in Beijing, so the window opens at 16:00Z on the 25th and
 * lasts 24 hours.
 */
const 一天 = 86_400_000;

/**
 * Columns must stay in the order of `remote_newcomer`, which is filled by position. A null
 * analytics switch counts as on. In `geared`, '9' sorts after the date texts, so without a
 * prescription start any skincare asset is enough; without an asset the result is 0. `done` adds
 * up the bits of the funnel events found: 1 and 32 give 33.
 */
const 现在算 = `create view remote_newcomer_now as select
  u.id as user_id, p.created_at as signed_up_at,
  coalesce(${第一条事件的('platform')}, s.platform, '') as platform,
  coalesce(${第一条事件的('appVersion')}, s.app_version) as app_version,
  u.has_onboarded as onboarded, u.optional_analytics_enabled is not 0 as counted,
  coalesce((select min(created_at) from vorbel_asset where user_id = u.id and kind = 'skincare') <= coalesce((
    select min(created_at) from vorbel_event where user_id = u.id and kind = 'prescription_generate_started'), '9'), 0) as geared,
  u.optional_analytics_enabled is not 0 and exists (select 1 from remote_analytics_event where user_id = u.id
    and occurred_at between ${次日零点('p.created_at')} and ${次日零点('p.created_at')} + ${一天 - 1}) as returned,
  iif(u.optional_analytics_enabled is 0, 0, (select total(bit) from remote_funnel_event f where case f.step
    when '' then exists (select 1 from vorbel_event where user_id = u.id and kind = f.kind)
    else exists (select 1 from vorbel_event where user_id = u.id and kind = f.kind and ${事件的步骤} = f.step) end)) as done,
  nullif(max(
    coalesce((select max(occurred_at) from remote_analytics_event
      where user_id = u.id and u.optional_analytics_enabled is not 0), 0),
    coalesce((select max(started_at) from remote_ai_turn where user_id = u.id), 0),
    coalesce((select unixepoch(max(created_at)) * 1000 from vorbel_diet_record where user_id = u.id), 0)), 0) as active_at
from user u join vorbel_profile p on p.user_id = u.id and u.is_admin = 0 left join remote_sign_up s on s.user_id = u.id`;

const 说到他的表 = [
  ...['vorbel_profile', 'vorbel_event', 'vorbel_asset', 'vorbel_diet_record'],
  ...['remote_sign_up', 'remote_analytics_event', 'remote_ai_turn'],
];
const 各处变化: [何时: string, 谁: string][] = [
  ['update of is_admin, has_onboarded, optional_analytics_enabled on user', 'new.id'],
  ...说到他的表.flatMap((表): [string, string][] => [
    [`insert on ${表}`, 'new.user_id'],
    [`update on ${表}`, 'new.user_id'],
    [`delete on ${表}`, 'old.user_id'],
  ]),
];

/**
 * Old rows go first, or the insert would hit the primary key. Marks go last, because the set
 * passed in may itself be a subquery on them.
 */
export const 换掉新人 = (哪些人: string): string[] => [
  `delete from remote_newcomer where user_id in ${哪些人}`,
  `insert into remote_newcomer select * from remote_newcomer_now where user_id in ${哪些人}`,
  `delete from remote_person_change where user_id in ${哪些人}`,
];

/**
 * A funnel event's bit is 2 to the power of its index: `plan_step_viewed:gear` has index 5, so 32.
 * Reordering the list would change what `done` means in rows already stored. The last insert marks
 * every existing user, so their rows get built too.
 */
export const 新人的行 = [
  'create table remote_funnel_event (kind text not null, step text not null, bit integer not null, primary key (kind, step)) strict, without rowid',
  `insert into remote_funnel_event values ${漏斗事件们
    .map((名, 位) => `('${名.split(':')[0]}', '${名.split(':')[1] ?? ''}', ${2 ** 位})`)
    .join()}`,
  `create table remote_newcomer (
    ${属于用户}, signed_up_at text not null, platform text not null, app_version text, onboarded integer not null,
    counted integer not null, geared integer not null, returned integer not null, done integer not null,
    active_at integer, primary key (user_id)
  ) strict, without rowid`,
  现在算,
  'create index newcomer_by_sign_up on remote_newcomer (signed_up_at, platform, app_version, onboarded, counted, geared, returned, done)',
  'create index newcomer_by_active on remote_newcomer (active_at)',
  `create table remote_person_change (${属于用户}, primary key (user_id)) strict, without rowid`,
  // 账号正在删掉时不记：那时已经没有他了。
  ...各处变化.map(([何时, 谁], 序) =>
    触发(
      `note_person_${序}`,
      `after ${何时}`,
      `insert into remote_person_change select id from user where id = ${谁} on conflict do nothing`,
    ),
  ),
  'insert into remote_person_change select id from user',
];
