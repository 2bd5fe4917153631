/*
 * Builds the dashboard's overview page from four reports covering the same dates. 读取总览数据 fetches
 * them side by side and wraps each result with its own status, and 创建总览页 passes the set to one
 * builder per section. Each builder checks the status of the reports it uses before touching 值, so
 * a failed report costs only the parts that depend on it. Links in the panels call 跳转 with a page
 * and a tab.
 */
import { css, type 子内容 } from '../toolkit/base';
import type { 契约 } from '../toolkit/contracts/api/contract';
import { 使用摘要契约, 区间统计契约, 新手漏斗契约 } from '../toolkit/contracts/api/dashboard';
import { AI每日契约 } from '../toolkit/contracts/api/dashboard-ai';
import { 双语 } from '../toolkit/texts/pair';
import {
  创建失败面板,
  创建待定提示,
  创建指标卡组,
  创建数字面板,
  创建数据面板,
  创建状态标签,
  创建面板网格,
  type 跳转,
} from './kit/blocks';
import { 创建链接按钮, 块, 字 } from './kit/controls';
import { 人数单位, 占比文案, 秒数时长文案, 英文几个, 计数文案, 金额文案 } from './kit/formats';
import { 页面键文案 } from './kit/labels';
import { 包装读取结果, 后台数据视图, type 读取日期 } from './kit/view';
import { 后台调用 } from './token';

export const 总览样式 = css`
  /* 页头和日期栏跟着收窄，才和下面对得齐。 */
  .main:has(.overview) {
    max-width: calc(1120px + 2 * var(--间距-5));
  }
  .overview {
    width: 100%;
    max-width: 1120px;
    margin: 0 auto;
  }
  /* 四个数字放不进一行时，两个两个地排。 */
  @media (max-width: 1199px) {
    .overview .ds-kv {
      grid-template-columns: repeat(2, minmax(0, 1fr));
    }
  }
`;

/** 各读各的：一个失败，只坏它那一块。 */
async function 读取总览数据(start: string, end: string, 信号: AbortSignal) {
  // The cast switches off the type check on the body, so each contract passed here must accept
  // start and end.
  const 读 = <约 extends 契约>(约: 约) => 包装读取结果(() => 后台调用(约, { start, end } as never, 信号));
  // Results come back in the order of the array, whatever finishes first, so names and contracts
  // must stay lined up. Waiting for the group is fine because the wrapper records a failure as a
  // status.
  const [统计, AI, 漏斗, 使用] = await Promise.all([
    读(区间统计契约),
    读(AI每日契约),
    读(新手漏斗契约),
    读(使用摘要契约),
  ]);
  return { 统计, AI, 漏斗, 使用 };
}
type 总览数据 = Awaited<ReturnType<typeof 读取总览数据>>;

const 详情 = () => 双语('详情 ›', 'Details ›');
function 标出(面板: HTMLElement): HTMLElement {
  // Changes the panel it is given and returns that same element, so it can wrap a builder call.
  面板.classList.add('ds-alert');
  return 面板;
}
const 一行 = (左: 子内容, 右: 子内容) => 块('ds-lrow', 字('', 左), 字('', 右));

function 概数({ 统计 }: 总览数据): 子内容 {
  if (统计.状态 === 'error') return 创建失败面板(双语('用户', 'Users'), 统计.错误);
  const { users, newUsers, activeUsers, opens } = 统计.值.totals;
  // With no users there is nothing to show, and the active share below would divide by zero.
  if (users === 0) return [];
  return 创建指标卡组([
    { 标题: 双语('全部用户', 'All users'), 值: 计数文案(users), 说明: 双语('到现在为止', 'To date') },
    {
      标题: 双语('新用户', 'New users'),
      值: 计数文案(newUsers),
      说明: 双语('所选日期内注册', 'Signed up in the range'),
    },
    {
      标题: 双语('打开过的人', 'Active users'),
      值: 计数文案(activeUsers),
      说明: 双语(`占全部用户 ${占比文案(activeUsers, users)}`, `${占比文案(activeUsers, users)} of all users`),
    },
    {
      标题: 双语('打开次数', 'Opens'),
      值: 计数文案(opens),
      说明: 双语('按业务日，凌晨 3 点分界', 'By business day, 3 AM cut-off'),
    },
  ]);
}

function 注意面板({ AI }: 总览数据, 跳转: 跳转): HTMLElement {
  const 标题 = 双语('需要注意', 'Needs attention');
  // 没看到，不等于没有事。
  if (AI.状态 === 'error') {
    const 没看成 = 双语(`没能查看 AI 有没有超时：${AI.错误}`, `Could not check for AI timeouts: ${AI.错误}`);
    return 标出(创建失败面板(标题, 没看成));
  }
  // The heading counts kinds of problem, not timeouts: 7 timeouts give 1 件 in the heading and 7 次
  // in the row. With 0 timeouts the heading says 0 and a plain message replaces the row.
  const 超时 = AI.值.total.turnTimeouts;
  const 口径 = 双语(
    `所选日期，共 ${超时 > 0 ? 1 : 0} 件，点右边直接去看`,
    'Selected range, click the link on the right',
  );
  const 面板 = 创建数据面板(
    { 标题, 口径 },
    超时 > 0
      ? 一行(
          [创建状态标签('AI', 'warn'), ' ', 双语(`整轮超时 ${超时} 次`, 英文几个(超时, 'whole-turn timeout'))],
          创建链接按钮(双语('看用量和费用 ›', 'Usage and cost ›'), () => 跳转('ai', 'usage')),
        )
      : 创建待定提示(
          双语('所选日期内没有需要特别注意的事。', 'Nothing needs special attention in the selected range.'),
        ),
  );
  return 标出(面板);
}

function 增长面板({ 统计, 漏斗 }: 总览数据, 跳转: 跳转): HTMLElement {
  const 标题 = 双语('增长', 'Growth');
  // The funnel carries this panel, so its failure replaces the whole panel. If only 统计 failed, the
  // sign-up figure turns into a dash and the rest still shows.
  if (漏斗.状态 === 'error') return 创建失败面板(标题, 漏斗.错误);
  // cohort is the base for both shares below. With a cohort of 40 and 30 generated plans, the unit
  // reads / 40 followed by the share of 30 in 40.
  const { cohort, gen, nextDayAll } = 漏斗.值.platforms.all;
  const 注册 = 双语('所选日期注册', 'Sign-ups in range');
  return 创建数字面板(
    {
      标题,
      来源: ['event'],
      口径: 双语('所选日期注册的新用户，按北京时间', 'New sign-ups in range, Beijing time'),
      详情: { 文字: 详情(), 打开: () => 跳转('growth', 'funnel') },
    },
    [
      统计.状态 === 'ok'
        ? { 标签: 注册, 值: 统计.值.totals.newUsers, 单位: 人数单位(统计.值.totals.newUsers) }
        : { 标签: 注册, 值: '—' },
      { 标签: 双语('进入新手漏斗', 'Entered the funnel'), 值: cohort, 单位: 人数单位(cohort) },
      {
        标签: 双语('生成计划', 'Plan generated'),
        值: gen.success,
        单位: `/ ${cohort} · ${占比文案(gen.success, cohort)}`,
      },
      {
        标签: 双语('次日回来', 'Back next day'),
        值: nextDayAll,
        单位: `${人数单位(nextDayAll)} · ${占比文案(nextDayAll, cohort)}`,
      },
    ],
    双语(
      '新手漏斗只统计带埋点的新版本，所以进入漏斗的人数可能少于注册人数。',
      'The funnel only counts versions with tracking, so it may be smaller than the sign-up count.',
    ),
  );
}

function AI面板({ AI }: 总览数据, 跳转: 跳转): HTMLElement {
  if (AI.状态 === 'error') return 创建失败面板('AI', AI.错误);
  const { turns, estimatedCostCny, turnTimeouts, activeUsers, cacheHitRate, outputBlocked } = AI.值.total;
  // The rate is a fraction, so 0.873 becomes 87%. Null gets a dash, while a real 0 still shows as
  // 0%.
  const 命中 = cacheHitRate === null ? '—' : `${Math.round(cacheHitRate * 100)}%`;
  return 创建数字面板(
    {
      标题: 'AI',
      来源: ['biz'],
      口径: 双语('所选日期，按运营时区自然日', 'Selected range, by operations-timezone day'),
      详情: { 文字: 详情(), 打开: () => 跳转('ai', 'usage') },
    },
    [
      { 标签: 双语('聊天轮数', 'Chat turns'), 值: turns },
      { 标签: 双语('估算费用', 'Estimated cost'), 值: 金额文案(estimatedCostCny) },
      { 标签: 双语('整轮超时', 'Whole-turn timeouts'), 值: turnTimeouts },
      { 标签: 双语('聊天用户', 'Chat users'), 值: activeUsers, 单位: 人数单位(activeUsers) },
    ],
    双语(
      `缓存命中 ${命中}，输出被拦截 ${outputBlocked} 次。`,
      `Cache hit ${命中}, ${英文几个(outputBlocked, 'blocked output')}.`,
    ),
  );
}

function 使用各行({ 使用 }: 总览数据, 跳转: 跳转): 子内容 {
  if (使用.状态 === 'error') {
    // Returns only a message, because 创建总览页 places these rows inside the 使用 panel, whose heading
    // stays.
    return 创建待定提示(双语(`使用详情读取失败：${使用.错误}`, `Failed to load usage details: ${使用.错误}`));
  }
  const { pages, streak, widget, notify, toxic } = 使用.值;
  const 页 = pages.topPage ? 页面键文案(pages.topPage) : '—';
  // The report gives milliseconds and the formatter takes seconds: 90000 is passed as 90. Null
  // means no average and shows a dash.
  const 时长 = pages.perUserDayMs === null ? '—' : 秒数时长文案(pages.perUserDayMs / 1000);
  const 日期 = streak.date ?? '—';
  const 之 = (部分: number, 全部: number) => `${计数文案(部分)} / ${计数文案(全部)}`;
  // Each entry pairs a count with its own base, so 120 of 300 reads 120 / 300. Streaks use
  // planUsers and the other three stateUsers; the names on the left follow the array order.
  const [亮, 装, 允许, 毒舌] = [
    之(streak.checked, streak.planUsers),
    之(widget.installed, widget.stateUsers),
    之(notify.granted, notify.stateUsers),
    之(toxic.on, toxic.stateUsers),
  ];
  // 标签键 is also the tab that the row's link opens on the usage page, so it must match a tab there.
  const 行 = (标签键: string, 名称: string, 中文: string, 英文: string) =>
    一行(名称, [双语(中文, 英文), ' ', 创建链接按钮(详情(), () => 跳转('usage', 标签键))]);
  return [
    行(
      'pages',
      双语('页面时长', 'Page time'),
      `停得最久：${页}，人均每天 ${时长}`,
      `Longest: ${页}, ${时长} per user-day`,
    ),
    行(
      'spark',
      双语('火花', 'Streaks'),
      `${日期} 亮着 ${亮} 人，区间断掉 ${计数文案(streak.broke)} 人`,
      `Lit ${亮} on ${日期}, ${计数文案(streak.broke)} broken in range`,
    ),
    行('widget', 双语('桌面组件', 'Widgets'), `装了 ${装} 人`, `Installed by ${装}`),
    行(
      'notify',
      双语('系统通知', 'Notifications'),
      `开着 ${允许} 人，区间点开 ${计数文案(notify.opens)} 次`,
      `On for ${允许}, ${英文几个(notify.opens, 'open')} in range`,
    ),
    行(
      'toxic',
      双语('毒舌模式', 'Toxic mode'),
      `开着 ${毒舌} 人，新开 ${计数文案(toxic.turnedOn)}、关掉 ${计数文案(toxic.turnedOff)}`,
      `On for ${毒舌}, ${计数文案(toxic.turnedOn)} on, ${计数文案(toxic.turnedOff)} off`,
    ),
  ];
}

/**
 * The view gets three functions: one to read, one to draw, and one that reports whether the four
 * reads came back ok. Drawing does not need that last answer, since the builders handle failed
 * reports themselves.
 */
export const 创建总览页 = (读取日期: 读取日期, 跳转: 跳转) =>
  new 后台数据视图(
    读取日期,
    ({ 开始, 结束 }, 信号) => 读取总览数据(开始, 结束, 信号),
    (数据) =>
      块(
        'overview ds-stack',
        概数(数据),
        注意面板(数据, 跳转),
        创建面板网格('', [增长面板(数据, 跳转), AI面板(数据, 跳转)]),
        创建数据面板({ 标题: 双语('使用', 'Usage'), 来源: ['event', 'snap'] }, 块('', 使用各行(数据, 跳转))),
      ),
    (数据) => Object.values(数据).every(({ 状态 }) => 状态 === 'ok'),
  );
