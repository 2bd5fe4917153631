import { sql } from 'kysely';
import { type 埋点事件, 埋点事件种类组 } from '../../../web/toolkit/contracts/analytics-events';
import {
  上报情况契约,
  事件查询契约,
  type 分组字段,
  每日状态契约,
  用户时长契约,
  行为时间线契约,
} from '../../../web/toolkit/contracts/api/dashboard';
import { 可用事件, 应用用户, 昵称, 记下查看, 读用户开关 } from './people';
import { 数行数, 日期在, 时间文本, 查, 查一行, type 片段, type 范围, 造区间接口 } from './query';

const 最多分组数 = 8;
const 时间线上限 = 500;

type 事件行 = { date: string; event_json: string };
const 读事件 = ({ event_json }: 事件行) => JSON.parse(event_json) as 埋点事件;

/** 设备和会话的编号不往外给。 */
function 取字段(事件: 埋点事件): Record<string, string | number | boolean> {
  if (事件.kind !== 'daily_state') return { page: 事件.page, ...事件.data };
  const { widgets, optionalAnalytics, ...其余 } = 事件.data;
  const 装了的 = Object.entries(widgets).flatMap(([名, 装了]) => (装了 ? 名 : []));
  return {
    page: 事件.page,
    ...其余,
    widgets: 装了的.join(),
    ...(optionalAnalytics !== undefined && { optionalAnalytics }),
  };
}

function 字段值(字段: 分组字段): 片段 {
  const 路径 = ['page', 'platform', 'appVersion'].includes(字段) ? `$.${字段}` : `$.data.${字段}`;
  return sql`trim(event_json -> ${路径}, '"')`;
}

/** 一个人的事件；他关了可选分析，就一条也没有，也不算看过。 */
async function 查看行为(管理员id: string, 用户id: string, 范围: 范围, 哪一页: string) {
  const 开关 = await 读用户开关(用户id);
  if (!开关) return undefined;
  if (开关.可分析) await 记下查看(管理员id, 用户id, 'behavior', 哪一页);
  return {
    答: { analyticsEnabled: 开关.可分析, timeZone: 开关.timeZone },
    事件们: sql`remote_analytics_event indexed by analytics_by_user_day
      where ${Number(开关.可分析)} and user_id = ${用户id} and ${日期在('business_date', 范围)}`,
  };
}

const 各种类 = sql`kind in (${sql.join(埋点事件种类组)})`;
const 条数和人数 = sql`count(*) as count, count(distinct user_id) as users`;
type 条数和人数 = { count: number; users: number };

export const 事件接口们 = [
  造区间接口(每日状态契约, async (范围, { userId }, 管理员id) => {
    const 他 = await 查看行为(管理员id, userId, 范围, 'state');
    if (!他) return '用户不存在';
    // 和 max 同一行的列：每天每种事件的最后一条。
    const 行们 = await 查<事件行 & { kind: string; n: number }>(sql`
      select business_date as date, kind, count(*) as n, event_json, max(occurred_at) from ${他.事件们} group by 1, 2`);
    const 次数 = (种类: string) => 行们.reduce((和, { kind, n }) => 和 + (kind === 种类 ? n : 0), 0);
    const days = (他.答.analyticsEnabled ? 范围.日期们 : []).map((date) => {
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
    const 计数 = await 查<{ kind: string; n: number }>(sql`select kind, count(*) as n from ${他.事件们} group by 1`);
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
    return {
      analyticsEnabled: 他.答.analyticsEnabled,
      days: 范围.日期们.map((date) => 各天.find((行) => 行.date === date) ?? { date, opens: 0, foregroundMs: 0 }),
      pages: await 查<{ page: string; visits: number; durationMs: number }>(sql`
        select event_json ->> 'page' as page, count(*) as visits, sum(event_json ->> '$.data.durationMs') as durationMs
        from ${他.事件们} and kind = 'page_leave' group by 1 order by 3 desc`),
    };
  }),

  造区间接口(事件查询契约, async (范围, { kind, groupBy, platform, userId }, 管理员id) => {
    const 他 = userId ? await 查看行为(管理员id, userId, 范围, 'events') : undefined;
    const 选中的 = sql`${可用事件} e where ${日期在('business_date', 范围)}
      ${userId ? sql`and user_id = ${userId}` : sql``}
      ${platform === 'all' ? sql`` : sql`and event_json ->> 'platform' = ${platform}`}`;
    const 格子们 = await 查<{ date: string; value: string | null; n: number }>(sql`
      select business_date as date, ${groupBy ? 字段值(groupBy) : sql`null`} as value, count(*) as n
      from ${选中的} and kind = ${kind} group by 1 ${groupBy ? sql`, 2` : sql``}`);
    const 各值 = new Map<string, number>();
    for (const { value, n } of 格子们) if (value !== null) 各值.set(value, (各值.get(value) ?? 0) + n);
    const groups = [...各值]
      .map(([value, count]) => ({ value, count }))
      .sort((甲, 乙) => 乙.count - 甲.count || 甲.value.localeCompare(乙.value))
      .slice(0, 最多分组数);
    const 列出了 = (值: string | null) => groups.some(({ value }) => value === 值);
    const 合计 = (行们: { n: number }[]) => 行们.reduce((和, { n }) => 和 + n, 0);
    const 其余 = (行们: typeof 格子们) => (groupBy ? 合计(行们.filter(({ value }) => !列出了(value))) : 0);
    const catalog = await 查<条数和人数 & { kind: string }>(
      sql`select kind, ${条数和人数} from ${选中的} and ${各种类} group by 1`,
    );
    const { count = 0, users = 0 } = catalog.find((行) => 行.kind === kind) ?? {};
    const 最近的 = await 查<事件行 & { userId: string; nickname: string }>(sql`
      select user_id as userId, (select ${昵称} from user u where u.id = e.user_id) as nickname, event_json
      from ${选中的} and kind = ${kind} order by business_date desc, occurred_at desc limit 10`);
    return {
      userAnalyticsOff: 他?.答.analyticsEnabled === false,
      kind,
      groupBy: groupBy ?? null,
      groups,
      groupsOther: 其余(格子们),
      total: { count, users },
      days: (count > 0 ? 范围.日期们 : []).map((date) => {
        const 当天 = 格子们.filter((行) => 行.date === date);
        const 各组 = 当天.filter(({ value }) => 列出了(value)).map(({ value, n }) => [value, n]);
        return { date, count: 合计(当天), groups: Object.fromEntries(各组), other: 其余(当天) };
      }),
      recent: 最近的
        .map((行) => {
          const 事件 = 读事件(行);
          const { appVersion, platform, occurredAt } = 事件;
          const { userId, nickname } = 行;
          return { occurredAt: 时间文本(occurredAt), userId, nickname, fields: 取字段(事件), appVersion, platform };
        })
        .sort((甲, 乙) => 乙.occurredAt.localeCompare(甲.occurredAt)),
      catalog,
    };
  }),

  造区间接口(上报情况契约, async (范围) => {
    const 选中的 = sql`${可用事件} where ${各种类} and ${日期在('business_date', 范围)}`;
    const 分组 = async <列>(列们: 片段, 按: 片段) =>
      (
        await 查<列 & 条数和人数 & { lastAt: number }>(
          sql`select ${列们}, ${条数和人数}, max(occurred_at) as lastAt from ${选中的} group by ${按} order by count desc limit 50`,
        )
      ).map((行) => ({ ...行, lastAt: 时间文本(行.lastAt) }));
    // 索引先按种类、再按日期排：照着它分组，就不用把每一行重新排过。
    const 各格 = await 查<{ date: string; count: number }>(
      sql`select business_date as date, count(*) as count from ${选中的} group by kind, business_date`,
    );
    const 各天 = new Map(范围.日期们.map((date) => [date, 0]));
    for (const { date, count } of 各格) 各天.set(date, Number(各天.get(date)) + count);
    return {
      users: {
        total: await 数行数(应用用户),
        reporting: (await 查一行<条数和人数>(sql`select ${条数和人数} from ${选中的}`)).users,
        analyticsOff: await 数行数(sql`${应用用户} where u.optional_analytics_enabled = 0`),
      },
      days: [...各天].map(([date, count]) => ({ date, count })),
      kinds: await 分组<{ kind: string }>(sql`kind`, sql`1`),
      versions: await 分组<{ platform: string; appVersion: string }>(
        sql`event_json ->> 'platform' as platform, event_json ->> 'appVersion' as appVersion`,
        sql`1, 2`,
      ),
    };
  }),
];
