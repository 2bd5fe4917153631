/*
 * Answers the dashboard's questions about people: range totals, a searchable list, one person's
 * days and a phone number. The list works in two passes: the first finds the ids on the requested
 * page, computing only the sort metric, and the second, 读用户行, computes all metrics for those ids.
 * The profile reuses that second pass with a single id. Region names are worked out in JavaScript,
 * so a region filter is translated back to stored values before the SQL runs.
 */
import { sql } from 'kysely';
import {
  区间统计契约,
  后台会话契约,
  手机号契约,
  用户列表契约,
  用户概况契约,
  type 用户行,
} from '../../../web/toolkit/contracts/api/dashboard';
import { 地区码对照表 } from '../../../web/toolkit/contracts/regions';
import { 应用用户, 搜到, 昵称, 脱敏手机号, 记下查看, 读用户开关 } from './people';
import {
  一页,
  数行数,
  文本时刻在,
  方向,
  日期在,
  时刻在,
  时间文本,
  查,
  查一行,
  type 片段,
  type 范围,
  造后台接口,
  造统计接口,
} from './query';
import { 区间人数 } from './sums';

const 地区名 = new Intl.DisplayNames('zh-CN', { type: 'region' });
type 带时区的地区 = { timeZones?: string[]; getTimeZones?: () => string[] | undefined };
const 时区所在地 = new Map(
  Object.values(地区码对照表).flatMap((码) => {
    const 地区 = new Intl.Locale(`und-${码}`) as 带时区的地区;
    // Engines differ in offering a method or a property, so both are tried. A zone listed under
    // several regions keeps the last one, because Map overwrites earlier keys.
    return (地区.getTimeZones?.() ?? 地区.timeZones ?? []).map((时区) => [时区, 码] as const);
  }),
);

/** 有店面国家就用它，没有就看时区。 */
const 地区依据 = sql`coalesce((select store_country from vorbel_signup_source where user_id = u.id), u.time_zone)`;
function 地区文字(依据: string): string {
  // hasOwn stops inherited names such as constructor from passing as table entries. When neither
  // lookup gives a region code, the raw text is shown.
  const 码 = Object.hasOwn(地区码对照表, 依据) ? 地区码对照表[依据] : 时区所在地.get(依据);
  return (码 && 地区名.of(码)) ?? 依据;
}

/**
 * Other meals become null, which count ignores: two lunches and a snack give 1, and 3 is the
 * maximum.
 */
const 三餐数 = sql`count(distinct case when meal in ('breakfast', 'lunch', 'dinner') then meal end)`;

/** 数过的应用用户，何时来的、最近何时在都有索引。 */
const 用户们 = sql`remote_newcomer n join user u on u.id = n.user_id`;

/** 每个指标是一个只看这一个人的子查询：排序只算排序用的那一个，其余的只给这一页的人算。 */
function 指标们(范围: 范围) {
  // is not 0 also accepts null, so only an explicit 0 excludes a person.
  const 可分析 = sql`u.optional_analytics_enabled is not 0`;
  // indexed by makes SQLite reject the query if analytics_by_user_day is missing or unusable, so
  // change that index and this fragment together. The text ends inside a where clause, which
  // callers continue with and.
  const 他的事件 = sql`remote_analytics_event indexed by analytics_by_user_day where user_id = u.id and ${可分析}`;
  const 使用 = sql`${他的事件} and kind = 'app_session' and ${日期在('business_date', 范围)}`;
  const 饮食 = sql`vorbel_diet_record where user_id = u.id and ${日期在('business_date', 范围)}`;
  const 任务 = sql`remote_plan_day where user_id = u.id and ${日期在('business_date', 范围)}`;
  const 产品 = sql`vorbel_asset where user_id = u.id`;
  // total gives 0 rather than null when there are no rows. With analytics off, openCount is 0 but
  // voiceSeconds is null. assetCount follows the range, while assetTotal and brands ignore it.
  return {
    lastActive: sql`n.active_at`,
    createdAt: sql`n.signed_up_at`,
    appTracked: sql`exists (select 1 from ${他的事件})`,
    openCount: sql`(select count(*) from ${使用})`,
    appSeconds: sql`(select total(event_json ->> '$.data.foregroundMs') / 1000 from ${使用})`,
    completeDietDays: sql`(select count(*) from (select 1 from ${饮食} group by business_date having ${三餐数} = 3))`,
    dietDays: sql`(select count(distinct business_date) from ${饮食})`,
    completedTasks: sql`(select total(done) from ${任务})`,
    taskCount: sql`(select total(due) from ${任务})`,
    voiceSeconds: sql`case when ${可分析} then (select total(record_json ->> 'seconds') from remote_usage_record
      where user_id = u.id and record_json ->> 'date' between ${范围.start} and ${范围.end}) end`,
    chatCount: sql`(select count(*) from remote_ai_turn where user_id = u.id and ${时刻在('started_at', 范围)})`,
    assetCount: sql`(select count(*) from ${产品} and ${文本时刻在('created_at', 范围)})`,
    assetTotal: sql`(select count(*) from ${产品} and status = 'active')`,
    // 牌子由手机自己报：报来一万个，也只列几个。
    brands: sql`(select json_group_array(brand) from (select distinct record_json ->> 'brand' as brand
      from remote_usage_record where user_id = u.id and ${可分析} and brand <> '' limit 10))`,
  } satisfies Record<string, 片段>;
}

async function 读用户行(编号们: string[], 范围: 范围): Promise<用户行[]> {
  type 行 = Omit<用户行, 'brands'> & { brands: string; lastActive: number | null; 依据: string };
  const 各列 = Object.entries(指标们(范围)).map(([名, 算法]) => sql`${算法} as ${sql.id(名)}`);
  // The ids travel as one JSON parameter, and 名单.key is their array position, so rows come back in
  // the order given. SQLite's cross join keeps the list as the outer loop. An id without a
  // matching row is left out.
  const 行们 = await 查<行>(sql`
    select u.id, ${昵称} as nickname, ${脱敏手机号} as phone, u.time_zone as timeZone,
      u.has_onboarded as hasOnboarded, ${地区依据} as 依据, ${sql.join(各列)}
    from json_each(${JSON.stringify(编号们)}) 名单 cross join ${用户们} where n.user_id = 名单.value order by 名单.key`);
  return 行们.map(({ lastActive, 依据, brands, ...行 }) => ({
    ...行,
    lastActiveAt: lastActive === null ? null : 时间文本(lastActive),
    regionLabel: 地区文字(依据),
    regionSource: 依据 === 行.timeZone ? 'timeZone' : 'store',
    hasOnboarded: Boolean(行.hasOnboarded),
    appTracked: Boolean(行.appTracked),
    brands: JSON.parse(brands) as string[],
  }));
}

export const 用户接口们 = [
  造后台接口(后台会话契约, async () => ({})),

  造统计接口(区间统计契约, async (范围) => ({
    totals: {
      newUsers: await 数行数(sql`remote_newcomer where ${文本时刻在('signed_up_at', 范围)}`),
      users: await 数行数(sql`remote_newcomer`),
      ...(await 查一行<{ activeUsers: number; opens: number }>(sql`
        select ${区间人数(sql`'app_session'`, 范围)} as activeUsers, coalesce(sum(n), 0) as opens from remote_event_sum
        where kind = 'app_session' and field = 'all' and ${日期在('business_date', 范围)}`)),
    },
  })),

  造统计接口(用户列表契约, async (范围, 正文) => {
    // Several stored values can share one region name, such as a country and its time zones, so
    // the filter below collects all that match.
    const 依据们 = (await 查<{ 依据: string }>(sql`select distinct ${地区依据} as 依据 from ${应用用户}`)).map(
      ({ 依据 }) => 依据,
    );
    // A name that matches nothing leaves an empty in (), which SQLite accepts as false, so nobody
    // is listed.
    const 在地区 = 正文.region
      ? sql`${地区依据} in (${sql.join(依据们.filter((依据) => 地区文字(依据) === 正文.region))})`
      : sql`true`;
    const 合条件的 = sql`${用户们} where ${搜到(正文.search)} and ${在地区}`;
    // 同一刻的人也顺着索引排：翻到这一页就停。
    const 次序 = 方向(正文.sortOrder);
    // sortBy selects one of the fixed fragments. user_id breaks ties, so people with equal values
    // don't shift between pages.
    const 这一页 = await 查<{ id: string }>(sql`
      select n.user_id as id from ${合条件的}
      order by ${指标们(范围)[正文.sortBy]} ${次序}, n.user_id ${次序} ${一页(正文)}`);
    // Without a search or region, the count skips the join to user. regions comes from all app
    // users, whatever filter is applied.
    return {
      users: await 读用户行(
        这一页.map(({ id }) => id),
        范围,
      ),
      total: await 数行数(正文.search || 正文.region ? 合条件的 : sql`remote_newcomer`),
      regions: [...new Set(依据们.map(地区文字))].sort(),
    };
  }),

  造统计接口(用户概况契约, async (范围, { userId }) => {
    const [[user], 开关] = [await 读用户行([userId], 范围), await 读用户开关(userId)];
    if (!user || !开关) return '用户不存在';
    const 餐 = await 查<{ date: string; meals: number }>(sql`
      select business_date as date, ${三餐数} as meals from vorbel_diet_record
      where user_id = ${userId} and ${日期在('business_date', 范围)} group by 1`);
    const 任务 = await 查<{ date: string; done: number; due: number }>(sql`
      select business_date as date, done, due from remote_plan_day
      where user_id = ${userId} and ${日期在('business_date', 范围)}`);
    // Walks the range's dates rather than the rows, so days without meals or tasks appear as 0.
    const days = 范围.日期们.map((date) => {
      const 当天 = 任务.find((行) => 行.date === date);
      const meals = 餐.find((行) => 行.date === date)?.meals ?? 0;
      return { date, meals, completedTasks: 当天?.done ?? 0, taskCount: 当天?.due ?? 0 };
    });
    return { user, days, analyticsEnabled: 开关.可分析, experienceImprovementEnabled: 开关.可看原文 };
  }),

  造后台接口(手机号契约, async ({ 用户id }, 管理员id) => {
    const 用户 = await 读用户开关(用户id);
    if (!用户) return '用户不存在';
    // Awaited before the number is returned, so a failed write means no number is handed out. An
    // unknown id has already returned and leaves no record.
    await 记下查看(管理员id, 用户id, 'phone');
    // Only a leading +86 is removed, and a missing phone becomes null.
    return { 手机号: 用户.phone?.replace(/^\+86/, '') ?? null };
  }),
];
