/*
 * Turns pre-summed tables into per-day usage metrics and range totals. The readers produce flat
 * lists of date, metric name and number, and 算使用详情 adds them into one record per day and one for
 * the range, with dimensions written as name.value. The summary endpoint runs the same calculation
 * and picks metrics from its result by name, so a name changed in a reader must also change where
 * it is picked.
 */
import { sql } from 'kysely';
import {
  type 埋点事件种类,
  埋点页面模式,
  组件种类模式,
  通知权限模式,
} from '../../../web/toolkit/contracts/analytics-events';
import { 使用摘要契约, 使用详情契约, type 使用详情答复 } from '../../../web/toolkit/contracts/api/dashboard';
import { 业务日期偏移, 计算用户业务日期 } from '../../../web/toolkit/contracts/business-date';
import { 可用事件, 昵称 } from './people';
import { 日期在, 时间文本, 查, 查一行, type 范围, 造统计接口 } from './query';
import { 区间人数 } from './sums';

/**
 * sql.lit writes the JSON path into the SQL text instead of binding it, so pass only fixed field
 * names.
 */
const 数据 = (字段: string) => sql`(event_json ->> ${sql.lit(`$.data.${字段}`)})`;

type 各天的数 = { date: string; 名: string; 数: number }[];

/** 哪一种事件、按哪个字段，数出哪些指标：条数和毫秒数。 */
const 事件指标们: [种类: 埋点事件种类, 字段: string, 条数: string, 毫秒数?: string][] = [
  ['app_session', 'all', 'opens', 'foreground_ms'],
  ['app_session', 'source', 'open_source'],
  ['app_session', 'widgetKind', 'widget_open_kind'],
  ['app_session', 'notificationKind', 'notify_open_kind'],
  ['page_leave', 'all', '', 'page_total_ms'],
  ['page_leave', 'page', 'page_visits', 'page_ms'],
  ['page_leave', 'exit', 'page_exits'],
  ['costume_change', 'all', 'costume_changes'],
  ['costume_change', 'itemCount', 'costume_items'],
];
const 开关指标 = { true: 'toxic_on', false: 'toxic_off' };

async function 读事件指标(范围: 范围): Promise<各天的数> {
  const 读 = (种类: string, 字段: string) =>
    查<{ date: string; value: string; n: number; ms: number }>(sql`
      select business_date as date, value, sum(n) as n, sum(ms) as ms from remote_event_sum
      where kind = ${种类} and field = ${字段} and ${日期在('business_date', 范围)} group by 1, 2`);
  const 结果: 各天的数 = [];
  for (const [种类, 字段, 条数, 毫秒数] of 事件指标们) {
    for (const { date, value, n, ms } of await 读(种类, 字段)) {
      // A value becomes a suffix: value x under page_ms gives page_ms.x, which 按维度 later splits at
      // the dot. Entries without a milliseconds name, such as costume_change, add counts only.
      const 维度 = value && `.${value}`;
      if (条数) 结果.push({ date, 名: 条数 + 维度, 数: n });
      if (毫秒数) 结果.push({ date, 名: 毫秒数 + 维度, 数: ms });
    }
  }
  for (const { date, value, n } of await 读('toxic_mode_change', 'enabled')) {
    // The value must be the text true or false, matching the two keys of 开关指标.
    结果.push({ date, 名: 开关指标[value as keyof typeof 开关指标], 数: n });
  }
  return 结果;
}

/**
 * The keys also form the SQL filter in 读人头指标, so an entry added here is queried without further
 * change.
 */
const 人头指标们 = new Map([
  ['app_session', 'open_users'],
  ['page_leave', 'page_users'],
  ['costume_change', 'costume_users'],
  ['toxic:1', 'toxic_on_users'],
  ['toxic:0', 'toxic_off_users'],
  ...埋点页面模式.options.map((页) => [`page:${页}`, `page_visitors.${页}`] as const),
]);

/**
 * These are daily headcounts, so range totals built from them are person-days: one person counted
 * on three days adds 3.
 */
async function 读人头指标(范围: 范围): Promise<各天的数> {
  const 行们 = await 查<{ crowd: string; date: string; 数: number }>(sql`
    select crowd, business_date as date, sum(users) as 数 from remote_crowd_sum
    where crowd in (${sql.join([...人头指标们.keys()])}) and ${日期在('business_date', 范围)} group by 1, 2`);
  // The cast holds because the query returns only crowds that are keys of the map.
  return 行们.map(({ crowd, date, 数 }) => ({ date, 数, 名: 人头指标们.get(crowd) as string }));
}

/** 有人报了状态的日子，没有人的那几项是零，不是不知道。 */
const 状态指标们 = [
  ...['state_toxic_users', 'state_widget_users', 'notify_gained', 'notify_lost'],
  ...组件种类模式.options.map((种类) => `state_widget.${种类}`),
  ...通知权限模式.options.map((权限) => `state_notify.${权限}`),
];

async function 读状态指标(范围: 范围): Promise<各天的数> {
  const 行们 = await 查<各天的数[number]>(sql`
    select business_date as date, name as 名, users as 数 from remote_state_sum
    where ${日期在('business_date', 范围)} and users > 0`);
  const 有状态的 = 行们.filter(({ 名 }) => 名 === 'state_users');
  // 记上 adds the real numbers on top of these zeros, so 0 and 4 give 4. Days without a state_users
  // row get no zeros.
  return [...有状态的.flatMap(({ date }) => 状态指标们.map((名) => ({ date, 名, 数: 0 }))), ...行们];
}

/** 各地的今天不是同一天；断没断，要等他那里过完了那一天。 */
async function 读火花指标(范围: 范围): Promise<{ 各天: 各天的数; 断过的人: number }> {
  type 行 = { date: string; time_zone: string } & Record<'lit' | 'yesterday' | 'users', number>;
  const 行们 = await 查<行>(sql`
    select business_date as date, time_zone, lit, yesterday, users from remote_plan_sum
    where ${日期在('business_date', 范围)} and users > 0`);
  const 各地的今天 = new Map(行们.map(({ time_zone }) => [time_zone, 计算用户业务日期(Date.now(), time_zone)]));
  const 各天 = 行们.flatMap(({ date, time_zone, lit, yesterday, users }) => {
    const 今天 = 各地的今天.get(time_zone) as string;
    if (date > 今天) return [];
    // Dates are year-month-day text, so < follows time order. Requiring a finished day keeps
    // people who may still act today from counting as broken.
    const 断了 = yesterday === 1 && lit === 0 && date < 今天;
    // lit acts as a 0 or 1 factor: with 7 users, 1 adds 7 to streak_checked and 0 adds nothing.
    return [
      { date, 名: 'plan_users', 数: users },
      { date, 名: 'streak_checked', 数: lit * users },
      { date, 名: 'streak_broke', 数: 断了 ? users : 0 },
    ];
  });
  let 断过的人 = 0;
  for (const [时区, 今天] of 各地的今天) {
    // Each zone stops at its own yesterday or at the range end, whichever is earlier: if the end
    // and the zone's today are both 2026-03-10, it stops at 2026-03-09.
    const 过完了的 = { start: 范围.start, end: [范围.end, 业务日期偏移(今天, -1)].sort()[0] as string };
    断过的人 += (await 查一行<{ n: number }>(sql`select ${区间人数(sql`${`broke:${时区}`}`, 过完了的)} as n`)).n;
  }
  return { 各天, 断过的人 };
}

/** 把“名字.维度值”收成两层。 */
function 按维度(值们: Record<string, number>): Record<string, Record<string, number>> {
  const 结果: Record<string, Record<string, number>> = {};
  for (const [键, 数] of Object.entries(值们)) {
    const [名 = '', 维度] = 键.split('.');
    // Names without a dot are left out: page_ms.x = 5 becomes x = 5 under page_ms, while
    // page_users = 3 is skipped.
    if (维度 !== undefined) 结果[名] = { ...结果[名], [维度]: 数 };
  }
  return 结果;
}

async function 算使用详情(范围: 范围): Promise<使用详情答复> {
  // Every date of the range gets a record up front, so quiet days still appear, in the order of
  // 范围.日期们.
  const 各天 = new Map(范围.日期们.map((date) => [date, {} as Record<string, number>]));
  const totals: Record<string, number> = {};
  const 记上 = (date: string, 键: string, 数: number) => {
    const 当天 = 各天.get(date);
    // A row outside the range's dates is skipped before either sum, so the totals agree with the
    // days.
    if (!当天) return;
    当天[键] = (当天[键] ?? 0) + 数;
    totals[键] = (totals[键] ?? 0) + 数;
  };
  const 火花 = await 读火花指标(范围);
  const 读出的 = [await 读事件指标(范围), await 读人头指标(范围), await 读状态指标(范围), 火花.各天];
  for (const { date, 名, 数 } of 读出的.flat()) 记上(date, 名, 数);
  // Assigned rather than added, since it is counted over the whole range and has no daily entry
  // under this name.
  totals.streak_broke_users = 火花.断过的人;
  const days = [...各天].map(([date, values]) => ({ date, values }));
  // Takes the last day with a nonzero state_users, which can be earlier than the range end. With
  // no such day, date is null and values is empty.
  const { date = null, values = {} } = days.filter(({ values }) => values.state_users).at(-1) ?? {};
  const 最近的 = await 查<{ userId: string; nickname: string; enabled: number; at: number }>(sql`
    select u.id as userId, ${昵称} as nickname, ${数据('enabled')} as enabled, occurred_at as at
    from ${可用事件} e join user u on u.id = e.user_id
    where kind = 'toxic_mode_change' and ${日期在('business_date', 范围)} order by occurred_at desc limit 20`);
  // SQLite's ->> reads JSON true as 1, hence the comparison for enabled.
  return {
    days,
    latest: { date, values, dims: 按维度(values) },
    recentChanges: 最近的.map(({ enabled, at, ...user }) => ({ user, enabled: enabled === 1, at: 时间文本(at) })),
    totals,
    kindTotals: 按维度(totals),
  };
}

export const 使用接口们 = [
  造统计接口(使用详情契约, 算使用详情),

  // 从详情里取，两处的数字就不会不一样。
  造统计接口(使用摘要契约, async (范围) => {
    const { days, latest, totals, kindTotals } = await 算使用详情(范围);
    const [总, 现] = [(名: string) => totals[名] ?? 0, (名: string) => latest.values[名] ?? 0];
    // Chosen separately from latest, so the streak figures and the state figures can belong to
    // different days.
    const 有计划的一天 = days.filter(({ values }) => values.plan_users).at(-1);
    const stateUsers = 现('state_users');
    // With no page times the sort yields nothing, and the defaults null and 0 apply.
    const [topPage = null, 停了 = 0] =
      Object.entries(kindTotals.page_ms ?? {}).sort((甲, 乙) => 乙[1] - 甲[1])[0] ?? [];
    // page_users totals person-days, so 600000 ms on the top page over 3 person-days gives 200000.
    // Zero person-days gives null instead of a division by zero.
    return {
      pages: { topPage, perUserDayMs: 总('page_users') ? 停了 / 总('page_users') : null },
      streak: {
        date: 有计划的一天?.date ?? null,
        checked: 有计划的一天?.values.streak_checked ?? 0,
        planUsers: 有计划的一天?.values.plan_users ?? 0,
        broke: 总('streak_broke_users'),
      },
      widget: { installed: 现('state_widget_users'), stateUsers },
      notify: { granted: 现('state_notify.granted'), stateUsers, opens: 总('open_source.notification') },
      toxic: { on: 现('state_toxic_users'), stateUsers, turnedOn: 总('toxic_on'), turnedOff: 总('toxic_off') },
    };
  }),
];
