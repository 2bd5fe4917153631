import { 写迁移, 属于用户 } from '../subjects/subject';
import { 触发 } from './day-rows';

/*
 * 每个应用用户一行：什么时候来的，第一趟走到过哪些地方，最近什么时候在。
 * `remote_newcomer_now` 从头算一个人的，触发器在他有变化时用它换掉他那一行。
 */

/** 各占一位。新的事件接在后面，再加一条迁移写进表里。 */
const 漏斗事件们 = [
  ...['plan_step_submitted:skin', 'plan_step_submitted:basic', 'plan_step_submitted:safety'],
  ...['plan_step_submitted:categories', 'plan_step_submitted:gear', 'plan_step_viewed:gear', 'plan_step_skipped:gear'],
  ...['plan_prereq_done', 'prescription_generate_started', 'prescription_generate_succeeded'],
  ...['prescription_generate_failed', 'verdict_opened', 'verdict_confirm_tapped', 'home_intro_started'],
  ...['home_intro_step_next:avatar', 'home_intro_step_next:cards', 'home_intro_card_tapped'],
];

/** 别人写进来的 JSON 可能套得太深，读它不能让写入失败。 */
const 步骤 = (行: string) => `iif(json_valid(${行}data_json), ${行}data_json ->> 'step', null)`;
const 第一条事件的 = (字段: string) =>
  `(select event_json ->> '${字段}' from remote_analytics_event where user_id = u.id order by occurred_at limit 1)`;
/** 注册以后，北京时间的第二天从哪一毫秒开始。 */
const 次日零点 = (注册于: string) => `(unixepoch(${注册于}, '+8 hours', 'start of day', '+16 hours') * 1000)`;
const 一天 = 86_400_000;

const 现在算 = `create view remote_newcomer_now as select
  u.id as user_id, p.created_at as signed_up_at,
  coalesce(${第一条事件的('platform')}, s.platform, '') as platform,
  coalesce(${第一条事件的('appVersion')}, s.app_version) as app_version,
  u.has_onboarded as onboarded, u.optional_analytics_enabled is not 0 as counted,
  exists (select 1 from vorbel_asset a where a.user_id = u.id and a.kind = 'skincare'
    and not exists (select 1 from vorbel_event e
      where e.user_id = u.id and e.kind = 'prescription_generate_started' and e.created_at < a.created_at)) as geared,
  u.optional_analytics_enabled is not 0 and exists (select 1 from remote_analytics_event where user_id = u.id
    and occurred_at between ${次日零点('p.created_at')} and ${次日零点('p.created_at')} + ${一天 - 1}) as returned,
  iif(u.optional_analytics_enabled is 0, 0, (select total(bit) from remote_funnel_event f where case f.step
    when '' then exists (select 1 from vorbel_event where user_id = u.id and kind = f.kind)
    else exists (select 1 from vorbel_event where user_id = u.id and kind = f.kind and ${步骤('')} = f.step) end)) as done,
  nullif(max(
    coalesce((select max(occurred_at) from remote_analytics_event
      where user_id = u.id and u.optional_analytics_enabled is not 0), 0),
    coalesce((select max(started_at) from remote_ai_turn where user_id = u.id), 0),
    coalesce((select unixepoch(max(created_at)) * 1000 from vorbel_diet_record where user_id = u.id), 0)), 0) as active_at
from user u join vorbel_profile p on p.user_id = u.id and u.is_admin = 0 left join remote_sign_up s on s.user_id = u.id`;

const 换掉 = (谁: string) => [
  `delete from remote_newcomer where user_id = ${谁}`,
  `insert into remote_newcomer select * from remote_newcomer_now where user_id = ${谁}`,
];

/** 说明他在的那些行，各在哪一刻。 */
const 活跃时刻 = {
  remote_analytics_event: (行: string) => `${行}.occurred_at`,
  remote_ai_turn: (行: string) => `${行}.started_at`,
  vorbel_diet_record: (行: string) => `unixepoch(${行}.created_at) * 1000`,
};

const 各处变化: [表: string, 动作: string, 谁: string, 条件?: string][] = [
  ['vorbel_profile', 'insert', 'new.user_id'],
  ['user', 'update of is_admin, has_onboarded, optional_analytics_enabled', 'new.id'],
  ['remote_sign_up', 'insert', 'new.user_id'],
  ...(['insert', 'update', 'delete'] as const).flatMap((动作): [string, string, string, string][] => {
    const 行 = 动作 === 'delete' ? 'old' : 'new';
    return [
      ['vorbel_event', 动作, `${行}.user_id`, `${行}.kind in (select kind from remote_funnel_event)`],
      ['vorbel_asset', 动作, `${行}.user_id`, `'skincare' in (${动作 === 'update' ? 'old.kind, ' : ''}${行}.kind)`],
    ];
  }),
  // 第一条事件说他用什么平台；头几天的事件说他次日来没来。
  [
    'remote_analytics_event',
    'insert',
    'new.user_id',
    `not exists (select 1 from remote_analytics_event where user_id = new.user_id and occurred_at < new.occurred_at)
      or exists (select 1 from remote_newcomer where user_id = new.user_id and not returned
        and new.occurred_at between ${次日零点('signed_up_at')} and ${次日零点('signed_up_at')} + ${一天 - 1})`,
  ],
];

export const 新人的行迁移 = 写迁移(
  'remote-dashboard-0003',
  'create table remote_funnel_event (kind text not null, step text not null, bit integer not null, primary key (kind, step)) strict, without rowid',
  `insert into remote_funnel_event values ${漏斗事件们
    .map((名, 位) => `('${名.split(':')[0]}', '${名.split(':')[1] ?? ''}', ${2 ** 位})`)
    .join()}`,
  `create index event_by_kind on vorbel_event (user_id, kind, ${步骤('')})`,
  `create table remote_newcomer (
    ${属于用户}, signed_up_at text not null, platform text not null, app_version text, onboarded integer not null,
    counted integer not null, geared integer not null, returned integer not null, done integer not null,
    active_at integer, primary key (user_id)
  ) strict, without rowid`,
  现在算,
  'create index newcomer_by_sign_up on remote_newcomer (signed_up_at, platform, app_version, onboarded, counted, geared, returned, done)',
  ...各处变化.map(([表, 动作, 谁, 条件 = 'true'], 序) =>
    触发(`renew_newcomer_${序}`, `after ${动作} on ${表} when ${条件}`, ...换掉(谁)),
  ),
  ...Object.entries(活跃时刻).flatMap(([表, 时刻]) => [
    触发(
      `note_active_${表}`,
      `after insert on ${表}`,
      `update remote_newcomer set active_at = ${时刻('new')} where user_id = new.user_id
        and ${时刻('new')} > coalesce(active_at, 0) ${表 === 'remote_analytics_event' ? 'and counted' : ''}`,
    ),
    // 删的正是最近的那一条，才要往前找。
    触发(
      `forget_active_${表}`,
      `after delete on ${表} when ${时刻('old')} >= (select active_at from remote_newcomer where user_id = old.user_id)`,
      ...换掉('old.user_id'),
    ),
  ]),
  'insert into remote_newcomer select * from remote_newcomer_now',
);
