import { sql } from 'kysely';
import { 组件种类模式 } from '../../../web/toolkit/contracts/analytics-events';
import { 使用摘要契约, 使用详情契约, type 使用详情答复 } from '../../../web/toolkit/contracts/api/dashboard';
import { 业务日期偏移, 计算用户业务日期 } from '../../../web/toolkit/contracts/business-date';
import { 可用事件, 昵称 } from './people';
import { 每人每天的任务 } from './plans';
import { 日期在, 时间文本, 查, 查一行, type 片段, type 范围, 造区间接口 } from './query';

const 数据 = (字段: string) => sql`(event_json ->> ${sql.lit(`$.data.${字段}`)})`;
const 人数 = (条件: 片段 = sql`true`) => sql`count(distinct user_id) filter (where ${条件})`;
const 条数 = (条件: 片段 = sql`true`) => sql`count(*) filter (where ${条件})`;

/** 从哪些行里，按天（有维度时再按维度）数出哪些指标；只数条数的几个维度写在一起，一趟数完。 */
type 算法 = { 从: 片段 } & (
  | { 指标: Record<string, 片段>; 维度?: 片段; 不分天?: true }
  | { 各维度的条数: Record<string, 片段> }
);

function 算法们(范围: 范围): 算法[] {
  const 事件 = (种类: string, 区间: Pick<范围, 'start' | 'end'> = 范围) =>
    sql`(select business_date as date, * from ${可用事件} where kind = ${种类} and ${日期在('business_date', 区间)})`;
  // 多读前一天，第一天才有得比。
  const 连前一天 = { start: 业务日期偏移(范围.start, -1), end: 范围.end };
  const 前一天的 = (值: 片段) =>
    sql`case when lag(date) over 各天 = date(date, '-1 day') then lag(${值}) over 各天 end`;
  const 带上前一天 = (表: 片段, 值: 片段) =>
    sql`(select *, ${值} as 今, ${前一天的(值)} as 昨 from ${表} window 各天 as (partition by user_id order by date))`;
  const 状态 = 带上前一天(
    sql`(select user_id, date, event_json, max(occurred_at) from ${事件('daily_state', 连前一天)} group by 1, 2)`,
    数据('notificationPermission'),
  );
  const 装了 = 组件种类模式.options.map((种类) => [`state_widget.${种类}`, 数据(`widgets.${种类}`)] as const);
  const 今天 = 计算用户业务日期(Date.now(), 'Asia/Shanghai');
  const 打开 = 事件('app_session');
  const 离开 = 事件('page_leave');
  const 开了 = 数据('enabled');
  const 火花 = 带上前一天(每人每天的任务(连前一天), sql`settled = due`);
  // 今天还没过完，不算断。
  const 断了 = sql`昨 and not 今 and date < ${今天}`;
  return [
    { 从: 打开, 指标: { opens: 条数(), open_users: 人数(), foreground_ms: sql`sum(${数据('foregroundMs')})` } },
    {
      从: 打开,
      各维度的条数: {
        open_source: 数据('source'),
        widget_open_kind: 数据('widgetKind'),
        notify_open_kind: 数据('notificationKind'),
      },
    },
    { 从: 离开, 指标: { page_users: 人数(), page_total_ms: sql`sum(${数据('durationMs')})` } },
    {
      从: 离开,
      维度: sql`event_json ->> 'page'`,
      指标: {
        page_ms: sql`sum(${数据('durationMs')})`,
        page_visits: 条数(),
        page_visitors: 人数(),
        page_exits: 条数(sql`${数据('to')} = 'background'`),
      },
    },
    { 从: 事件('costume_change'), 指标: { costume_changes: 条数(), costume_users: 人数() } },
    { 从: 事件('costume_change'), 各维度的条数: { costume_items: 数据('itemCount') } },
    {
      从: 事件('toxic_mode_change'),
      指标: {
        toxic_on: 条数(开了),
        toxic_off: 条数(sql`not ${开了}`),
        toxic_on_users: 人数(开了),
        toxic_off_users: 人数(sql`not ${开了}`),
      },
    },
    {
      从: 状态,
      指标: {
        state_users: 条数(),
        state_toxic_users: 条数(数据('toxicMode')),
        state_widget_users: 条数(
          sql.join(
            装了.map(([, 值]) => 值),
            sql` or `,
          ),
        ),
        notify_gained: 条数(sql`今 = 'granted' and 昨 <> 'granted'`),
        notify_lost: 条数(sql`今 <> 'granted' and 昨 = 'granted'`),
        ...Object.fromEntries(装了.map(([名, 值]) => [名, 条数(值)])),
        ...Object.fromEntries(
          ['granted', 'denied', 'not_asked'].map((权限) => [`state_notify.${权限}`, 条数(sql`今 = ${权限}`)]),
        ),
      },
    },
    {
      从: 火花,
      指标: { plan_users: 条数(sql`date <= ${今天}`), streak_checked: 条数(sql`今`), streak_broke: 条数(断了) },
    },
    { 从: 火花, 指标: { streak_broke_users: 人数(断了) }, 不分天: true },
  ];
}

/** 把“名字.维度值”收成两层。 */
function 按维度(值们: Record<string, number>): Record<string, Record<string, number>> {
  const 结果: Record<string, Record<string, number>> = {};
  for (const [键, 数] of Object.entries(值们)) {
    const [名 = '', 维度] = 键.split('.');
    if (维度 !== undefined) 结果[名] = { ...结果[名], [维度]: 数 };
  }
  return 结果;
}

async function 算使用详情(范围: 范围): Promise<使用详情答复> {
  const 各天 = new Map(范围.日期们.map((date) => [date, {} as Record<string, number>]));
  const totals: Record<string, number> = {};
  const 记上 = (date: string, 键: string, 数: number) => {
    const 当天 = 各天.get(date);
    if (!当天) return;
    当天[键] = (当天[键] ?? 0) + 数;
    totals[键] = (totals[键] ?? 0) + 数;
  };
  for (const 算法 of 算法们(范围)) {
    const 要的列 = Object.entries('指标' in 算法 ? 算法.指标 : 算法.各维度的条数);
    const 各列 = sql.join(要的列.map(([名, 算式]) => sql`${算式} as ${sql.id(名)}`));
    if (!('指标' in 算法)) {
      const 按 = sql.join(['date', ...Object.keys(算法.各维度的条数)].map((名) => sql.id(名)));
      const 行们 = await 查<{ date: string; n: number } & Record<string, string | null>>(
        sql`select date, count(*) as n, ${各列} from ${算法.从} group by ${按}`,
      );
      for (const { date, n, ...各维 } of 行们) {
        for (const [名, 维] of Object.entries(各维)) if (维 !== null) 记上(date, `${名}.${维}`, n);
      }
    } else if (算法.不分天) {
      Object.assign(totals, await 查一行(sql`select ${各列} from ${算法.从}`));
    } else {
      // 只按天分的时候，索引已经排好了；多分一列，每一行都要重新排。
      const 行们 = await 查<{ date: string; 维?: string | null } & Record<string, number>>(
        算法.维度
          ? sql`select date, ${算法.维度} as 维, ${各列} from ${算法.从} group by date, 维`
          : sql`select date, ${各列} from ${算法.从} group by date`,
      );
      for (const { date, 维, ...值们 } of 行们) {
        if (维 === null) continue;
        for (const [名, 数] of Object.entries(值们)) 记上(date, 维 === undefined ? 名 : `${名}.${维}`, 数);
      }
    }
  }
  const days = [...各天].map(([date, values]) => ({ date, values }));
  const { date = null, values = {} } = days.filter(({ values }) => values.state_users).at(-1) ?? {};
  const 最近的 = await 查<{ userId: string; nickname: string; enabled: number; at: number }>(sql`
    select u.id as userId, ${昵称} as nickname, ${数据('enabled')} as enabled, occurred_at as at
    from ${可用事件} e join user u on u.id = e.user_id
    where kind = 'toxic_mode_change' and ${日期在('business_date', 范围)} order by occurred_at desc limit 20`);
  return {
    days,
    latest: { date, values, dims: 按维度(values) },
    recentChanges: 最近的.map(({ enabled, at, ...user }) => ({ user, enabled: enabled === 1, at: 时间文本(at) })),
    totals,
    kindTotals: 按维度(totals),
  };
}

export const 使用接口们 = [
  造区间接口(使用详情契约, 算使用详情),

  // 从详情里取，两处的数字就不会不一样。
  造区间接口(使用摘要契约, async (范围) => {
    const { days, latest, totals, kindTotals } = await 算使用详情(范围);
    const [总, 现] = [(名: string) => totals[名] ?? 0, (名: string) => latest.values[名] ?? 0];
    const 有计划的一天 = days.filter(({ values }) => values.plan_users).at(-1);
    const stateUsers = 现('state_users');
    return {
      pages: {
        topPage: Object.entries(kindTotals.page_ms ?? {}).sort((甲, 乙) => 乙[1] - 甲[1])[0]?.[0] ?? null,
        perUserDayMs: 总('page_users') ? 总('page_total_ms') / 总('page_users') : null,
      },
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
