/*
 * Answers the dashboard's questions about analytics events. The views of one person go through
 * 查看行为, which checks the person's switches, records the look and returns a piece of SQL that the
 * handlers extend with their own conditions. The event query can read either one person's events
 * or the daily sums of everybody, and runs the same statements over both. The reporting overview
 * uses the sums and crowd headcounts alone.
 */
import { sql } from 'kysely';
import { type 埋点事件, 埋点事件种类组 } from '../../../web/toolkit/contracts/analytics-events';
import {
  上报情况契约,
  事件查询契约,
  每日状态契约,
  用户时长契约,
  行为时间线契约,
} from '../../../web/toolkit/contracts/api/dashboard';
import { 可用事件, 昵称, 记下查看, 读用户开关 } from './people';
import { 日期在, 时间文本, 查, 查一行, type 片段, type 范围, 造区间接口, 造统计接口 } from './query';
import { 区间人数, 最近时刻 } from './sums';

const 最多分组数 = 8;
const 时间线上限 = 500;
const 最近条数 = 10;

type 事件行 = { date: string; event_json: string };
const 读事件 = ({ event_json }: 事件行) => JSON.parse(event_json) as 埋点事件;

/** 设备和会话的编号不往外给。 */
function 取字段(事件: 埋点事件): Record<string, string | number | boolean> {
  if (事件.kind !== 'daily_state') return { page: 事件.page, ...事件.data };
  // widgets is an object and does not fit the flat result, so it is taken out here and comes back
  // below as a comma-separated list of the names that are on: { a: true, b: false } becomes "a".
  const { widgets, optionalAnalytics, ...其余 } = 事件.data;
  const 装了的 = Object.entries(widgets).flatMap(([名, 装了]) => (装了 ? 名 : []));
  // optionalAnalytics is added only when the event carries it, so the result holds no undefined
  // value.
  return {
    page: 事件.page,
    ...其余,
    widgets: 装了的.join(),
    ...(optionalAnalytics !== undefined && { optionalAnalytics }),
  };
}

/** 一个人的事件；他关了可选分析，就一条也没有，也不算看过。 */
async function 查看行为(管理员id: string, 用户id: string, 范围: 范围, 哪一页: string) {
  // An undefined result means there are no switches for this id, and the single-person handlers
  // turn it into their "no such user" answer.
  const 开关 = await 读用户开关(用户id);
  if (!开关) return undefined;
  if (开关.可分析) await 记下查看(管理员id, 用户id, 'behavior', 哪一页);
  // 事件们 holds table, index and where together, so callers can append "and …" or a group by. With
  // the switch off the condition starts with 0: the same queries still run and return no rows.
  // "indexed by" makes SQLite refuse the query if that index cannot serve it, so the person and
  // day conditions have to stay usable for it.
  return {
    答: { analyticsEnabled: 开关.可分析, timeZone: 开关.timeZone },
    事件们: sql`remote_analytics_event indexed by analytics_by_user_day
      where ${Number(开关.可分析)} and user_id = ${用户id} and ${日期在('business_date', 范围)}`,
  };
}

type 条数和人数 = { count: number; users: number };
type 格子 = { date: string; value: string | null; n: number };
const 合计 = (行们: { n: number }[]) => 行们.reduce((和, { n }) => 和 + n, 0);

export const 事件接口们 = [
  造区间接口(每日状态契约, async (范围, { userId }, 管理员id) => {
    const 他 = await 查看行为(管理员id, userId, 范围, 'state');
    if (!他) return '用户不存在';
    // 和 max 同一行的列：每天每种事件的最后一条。
    const 行们 = await 查<事件行 & { kind: string; n: number }>(sql`
      select business_date as date, kind, count(*) as n, event_json, max(occurred_at) from ${他.事件们} group by 1, 2`);
    // Adds n over the days, so every event counts and not just the last one kept for each day.
    // Three costume changes on one day and two on the next give 5.
    const 次数 = (种类: string) => 行们.reduce((和, { kind, n }) => 和 + (kind === 种类 ? n : 0), 0);
    // With analytics off the list is empty and activeDays is 0. With it on, each date of the range
    // gets an entry, even one without events.
    const days = (他.答.analyticsEnabled ? 范围.日期们 : []).map((date) => {
      // The query groups by date and kind, so a day has at most one event of a kind here and find
      // returns the last one of that day.
      const 当天 = 行们.filter((行) => 行.date === date).map(读事件);
      const 状态 = 当天.find((事件) => 事件.kind === 'daily_state');
      return {
        date,
        hasActivity: 当天.length > 0,
        state: 状态
          ? {
              ...状态.data,
              recordedAt: 时间文本(状态.occurredAt),
              appVersion: 状态.appVersion,
              platform: 状态.platform,
            }
          : null,
        costumeItemCount: 当天.find((事件) => 事件.kind === 'costume_change')?.data.itemCount ?? null,
      };
    });
    const activeDays = days.filter(({ hasActivity }) => hasActivity).length;
    const summary = { activeDays, costumeChanges: 次数('costume_change'), toxicChanges: 次数('toxic_mode_change') };
    return { ...他.答, summary, days };
  }),

  造区间接口(行为时间线契约, async (范围, { userId, kinds = 埋点事件种类组 }, 管理员id) => {
    const 他 = await 查看行为(管理员id, userId, 范围, 'timeline');
    if (!他) return '用户不存在';
    // Counted without the kinds filter and without the limit, so the numbers stay the same
    // whichever kinds the timeline shows.
    const 计数 = await 查<{ kind: string; n: number }>(sql`select kind, count(*) as n from ${他.事件们} group by 1`);
    // Fetches one row more than is shown. 501 rows back means the list was cut and 500 are sent;
    // exactly 500 means it is complete.
    const 行们 = await 查<事件行>(sql`
      select business_date as date, event_json from ${他.事件们} and kind in (${sql.join(kinds)})
      order by occurred_at desc limit ${时间线上限 + 1}`);
    return {
      ...他.答,
      kindCounts: Object.fromEntries(计数.map(({ kind, n }) => [kind, n])),
      truncated: 行们.length > 时间线上限,
      events: 行们.slice(0, 时间线上限).map((行) => {
        const 事件 = 读事件(行);
        const { eventId, kind, occurredAt } = 事件;
        return { eventId, kind, occurredAt: 时间文本(occurredAt), businessDate: 行.date, fields: 取字段(事件) };
      }),
    };
  }),

  造区间接口(用户时长契约, async (范围, { userId }, 管理员id) => {
    const 他 = await 查看行为(管理员id, userId, 范围, 'duration');
    if (!他) return '用户不存在';
    const 各天 = await 查<{ date: string; opens: number; foregroundMs: number }>(sql`
      select business_date as date, count(*) as opens, sum(event_json ->> '$.data.foregroundMs') as foregroundMs
      from ${他.事件们} and kind = 'app_session' group by 1`);
    // Days without a session are filled in with zeros, so the list has one entry for each date.
    // Pages come longest total stay first.
    return {
      analyticsEnabled: 他.答.analyticsEnabled,
      days: 范围.日期们.map((date) => 各天.find((行) => 行.date === date) ?? { date, opens: 0, foregroundMs: 0 }),
      pages: await 查<{ page: string; visits: number; durationMs: number }>(sql`
        select event_json ->> 'page' as page, count(*) as visits, sum(event_json ->> '$.data.durationMs') as durationMs
        from ${他.事件们} and kind = 'page_leave' group by 1 order by 3 desc`),
    };
  }),

  造统计接口(事件查询契约, async (范围, { kind, groupBy, platform, userId }, 管理员id) => {
    // If the id is unknown, 他 stays undefined and the "?? false" below yields an empty set, not
    // everybody's numbers.
    const 他 = userId ? await 查看行为(管理员id, userId, 范围, 'events') : undefined;
    // 一个人的从他的事件里数，大家的加各天的行；两处的列一样。
    const 各份 = userId
      ? sql`(select *, 1 as n from remote_event_share where user_id = ${userId} and ${Number(他?.答.analyticsEnabled ?? false)})`
      : sql`remote_event_sum`;
    // "true" keeps the "and" in the queries below valid when no platform is chosen.
    const 平台 = platform === 'all' ? sql`true` : sql`platform = ${platform}`;
    // Under field 'all' an event has exactly one share, so those rows give plain event counts.
    // Under any other field it has at most one, and none when the field is missing.
    const 读格子 = (字段: string, 值: 片段) =>
      查<格子>(sql`
        select business_date as date, ${值} as value, sum(n) as n from ${各份}
        where kind = ${kind} and field = ${字段} and ${日期在('business_date', 范围)} and ${平台} group by 1, 2`);
    const 各天 = await 读格子('all', sql`null`);
    // Platform is a column of its own and not a field, so that grouping reads the 'all' rows and
    // splits them by the column.
    const 格子们 = !groupBy
      ? []
      : await (groupBy === 'platform' ? 读格子('all', sql`platform`) : 读格子(groupBy, sql`value`));
    const 各值 = new Map<string, number>();
    for (const { value, n } of 格子们) if (value !== null) 各值.set(value, (各值.get(value) ?? 0) + n);
    // Equal counts are ordered by value, so the cut after eight groups does not depend on the
    // order of the rows.
    const groups = [...各值]
      .map(([value, count]) => ({ value, count }))
      .sort((甲, 乙) => 乙.count - 甲.count || 甲.value.localeCompare(乙.value))
      .slice(0, 最多分组数);
    const 列出的 = 格子们.filter((格) => groups.some(({ value }) => value === 格.value));
    // Builds the crowd name in the form the event view writes it, such as page_leave:ios. For one
    // person the headcount is simply 1, because only kinds with events reach the outer select.
    const 人数 = userId ? sql`1` : 区间人数(platform === 'all' ? sql`kind` : sql`kind || ${`:${platform}`}`, 范围);
    const catalog = await 查<条数和人数 & { kind: string }>(sql`
      select kind, count, ${人数} as users from (
        select kind, sum(n) as count from ${各份}
        where field = 'all' and kind in (${sql.join(埋点事件种类组)}) and ${日期在('business_date', 范围)} and ${平台}
        group by 1)`);
    // Kinds without events have no row in the catalog, hence the zeros. The remainder sent as
    // groupsOther covers values past the eighth as well as events that lack the field: 100 events
    // with 85 in the listed groups leave 15.
    const { count = 0, users = 0 } = catalog.find((行) => 行.kind === kind) ?? {};
    return {
      userAnalyticsOff: 他?.答.analyticsEnabled === false,
      kind,
      groupBy: groupBy ?? null,
      groups,
      groupsOther: groupBy ? count - 合计(列出的) : 0,
      total: { count, users },
      days: (count > 0 ? 范围.日期们 : []).map((date) => {
        const [总数, 当天] = [合计(各天.filter((行) => 行.date === date)), 列出的.filter((行) => 行.date === date)];
        const 各组 = Object.fromEntries(当天.map(({ value, n }) => [value, n]));
        return { date, count: 总数, groups: 各组, other: groupBy ? 总数 - 合计(当天) : 0 };
      }),
      recent: await 读最近的(kind, 平台, userId, 各天),
      catalog,
    };
  }),

  造统计接口(上报情况契约, async (范围) => {
    const 选中的 = sql`remote_event_sum where kind in (${sql.join(埋点事件种类组)}) and ${日期在('business_date', 范围)}`;
    // The inner select sums and cuts to 50 rows first; headcount and last time are then looked up
    // for the rows that are left. 群 is evaluated on the inner columns, so it may use just the
    // names that 列们 gives out.
    const 分组 = async <列>(列们: 片段, 字段: string, 按: 片段, 群: 片段) =>
      (
        await 查<列 & 条数和人数 & { lastAt: number }>(sql`
          select *, ${区间人数(群, 范围)} as users, ${最近时刻(群, 范围)} as lastAt
          from (select ${列们}, sum(n) as count from ${选中的} and field = ${字段} group by ${按} order by count desc limit 50)`)
      ).map((行) => ({ ...行, lastAt: 时间文本(行.lastAt) }));
    const 各格 = await 查<格子>(
      sql`select business_date as date, sum(n) as n from ${选中的} and field = 'all' group by 1`,
    );
    // total() returns 0 on an empty table where sum() would return null.
    return {
      users: {
        ...(await 查一行<{ total: number; analyticsOff: number }>(
          sql`select count(*) as total, total(not counted) as analyticsOff from remote_newcomer`,
        )),
        reporting: (await 查一行<{ n: number }>(sql`select ${区间人数(sql`'all'`, 范围)} as n`)).n,
      },
      days: 范围.日期们.map((date) => ({ date, count: 合计(各格.filter((行) => 行.date === date)) })),
      kinds: await 分组<{ kind: string }>(sql`kind`, 'all', sql`1`, sql`kind`),
      versions: await 分组<{ platform: string; appVersion: string }>(
        sql`platform, value as appVersion`,
        'appVersion',
        sql`1, 2`,
        sql`'version:' || platform || ':' || appVersion`,
      ),
    };
  }),
];

/** 只翻凑得满十条的那几天：某个平台的事件少，也不用翻遍整个区间。 */
async function 读最近的(种类: string, 平台: 片段, userId: string | undefined, 各天: 格子[]) {
  let 还要 = 最近条数;
  const 哪几天 = [...各天]
    .sort((甲, 乙) => 乙.date.localeCompare(甲.date))
    .filter(({ n }) => {
      // Checked before subtracting, so the day that passes ten is still taken. Newest first with
      // 4, 3, 5 and 9 events, the need goes 10, 6, 3, -2: three days are read and the fourth is
      // not. This relies on the sort just before.
      const 要 = 还要 > 0;
      还要 -= n;
      return 要;
    });
  if (哪几天.length === 0) return [];
  const 行们 = await 查<事件行 & { userId: string; nickname: string }>(sql`
    select user_id as userId, (select ${昵称} from user u where u.id = e.user_id) as nickname, event_json
    from (select *, event_json ->> 'platform' as platform from ${可用事件}) e
    where kind = ${种类} and business_date in (${sql.join(哪几天.map(({ date }) => date))}) and ${平台}
      ${userId ? sql`and user_id = ${userId}` : sql``}
    order by business_date desc, occurred_at desc limit ${最近条数}`);
  // The query orders by business date first, so the rows are sorted once more by the time of the
  // event alone.
  return 行们
    .map((行) => {
      const 事件 = 读事件(行);
      const { appVersion, platform, occurredAt } = 事件;
      const { userId, nickname } = 行;
      return { occurredAt: 时间文本(occurredAt), userId, nickname, fields: 取字段(事件), appVersion, platform };
    })
    .sort((甲, 乙) => 乙.occurredAt.localeCompare(甲.occurredAt));
}
