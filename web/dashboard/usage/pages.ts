/*
 * Builds the usage section of the dashboard: one view per tab, each asking the same endpoint for
 * the chosen dates and drawing a different part of the answer. Range totals feed the cards,
 * per-day values feed the charts, and totals split by kind feed the distributions. Totals and
 * daily values also carry split figures under dotted names such as page_visits.nest, which the
 * renderers read through 取数. The view group at the end ties each tab key to its renderer.
 */
import type { 子内容 } from '../../toolkit/base';
import { 使用详情契约, type 使用详情答复 } from '../../toolkit/contracts/api/dashboard';
import { 双语 } from '../../toolkit/texts/pair';
import {
  创建使用入口卡,
  创建卡片行,
  创建待定提示,
  创建指标卡组,
  创建数据面板,
  创建横条轨道,
  创建表格,
  创建说明行,
  创建面板网格,
  type 跳转,
  靠右,
} from '../kit/blocks';
import { 人数文案, 人次文案, 占比文案, 合计, type 日期范围, 格式化时长, 计数文案, 请求区间 } from '../kit/formats';
import { 打开来源文案, 页面键文案 } from '../kit/labels';
import { 后台数据视图, type 读取日期 } from '../kit/view';
import { 后台导航表, 后台页面表 } from '../shell/navigation';
import { 取文字, 后台文案 } from '../texts';
import { 后台调用 } from '../token';
import { 穿着文案 } from '../users/daily-state';
import { 业务日口径, 从多到少, 创建分布, 创建按天面板, 取数, 整百分数, 百分之 } from './parts';
import { 渲染桌面组件页, 渲染毒舌模式页, 渲染系统通知页 } from './settings-pages';

/**
 * A dash replaces the average when there is nothing to divide by, so an empty range never shows
 * NaN or Infinity.
 */
const 平均时长 = (毫秒: number, 份数: number) => (份数 > 0 ? 格式化时长(毫秒 / 份数) : '—');

/**
 * 跳转 is passed on to the entry cards, which is why this renderer needs more than the answer.
 */
function 渲染使用概况页(回答: 使用详情答复, 跳转: 跳转): 子内容 {
  const 总 = 取数(回答.totals);
  // 人天 counts one person once for each day they opened the app, so it serves as the base for the
  // per-person daily time and is not a number of distinct people.
  const [次数, 人天, 毫秒] = [总('opens'), 总('open_users'), 总('foreground_ms')];
  // Skips the first tab of the usage group and makes entry cards for the rest. If the navigation
  // has no such group, the row is simply empty.
  const 别的页们 = 后台导航表.find(({ 键 }) => 键 === 'usage')?.标签.slice(1) ?? [];
  // The daily average divides by the days in the answer, at least 1: 12 user-days over 5 days give
  // 2.4, and an answer without days gives 0.0. The two time cards share the same milliseconds but
  // divide by user-days and by opens.
  return [
    创建指标卡组([
      { 标题: 双语('打开次数', 'Opens'), 值: 计数文案(次数), 说明: 双语('区间合计', 'Range total') },
      {
        标题: 双语('平均每天打开的人', 'Users per day'),
        值: (人天 / Math.max(1, 回答.days.length)).toFixed(1),
        说明: 人次文案(人天),
      },
      {
        标题: 双语('人均每天', 'Per user-day'),
        值: 平均时长(毫秒, 人天),
        说明: 双语('App 在前台的时间', 'Time in the foreground'),
      },
      {
        标题: 双语('平均每次', 'Per open'),
        值: 平均时长(毫秒, 次数),
        说明: 双语('从打开到切走', 'From opening to backgrounding'),
      },
    ]),
    创建面板网格('g12', [
      创建按天面板({ 标题: 双语('每天打开的人数', 'Active users per day'), 来源: ['event'] }, 回答, (取) =>
        取('open_users'),
      ),
      创建数据面板(
        { 标题: 双语('从哪里打开', 'Opened from'), 来源: ['event'] },
        创建分布(回答.kindTotals.open_source, 打开来源文案),
      ),
    ]),
    创建卡片行(
      别的页们.map(({ 键, 名称, 页面 }) =>
        创建使用入口卡(`${取文字(名称)} ›`, 取文字(后台页面表[页面][1] ?? 名称), 键, 跳转),
      ),
      3,
    ),
    创建说明行(
      双语(
        '口径：一次使用在切到后台时记下；关掉可选分析的人不计入。',
        'Basis: a use is logged when the app goes to the background; people who turned optional analytics off are left out.',
      ),
    ),
  ];
}

/**
 * Pages are ranked by time spent, and that order serves both the "Longest" card and the table
 * rows.
 */
function 渲染页面时长页(回答: 使用详情答复): 子内容 {
  const 总 = 取数(回答.totals);
  const [各页, 毫秒] = [从多到少(回答.kindTotals.page_ms), 总('page_total_ms')];
  // Takes the first page after sorting. With no pages the name is undefined and the time 0, so the
  // card shows a dash.
  const [最久的, 最久毫秒 = 0] = 各页[0] ?? [];
  // Two scales are in use. The card divides the longest page by the time on all pages, while each
  // bar in the table is measured against the longest page. With pages of 60 and 30 minutes, the
  // card shows 60 out of 90 and the second bar is drawn as 30 out of 60. In the daily chart,
  // 600,000 ms shared by 4 users gives 2.5 minutes; a day without users is null, not 0.
  return [
    创建指标卡组([
      {
        标题: 双语('停得最久', 'Longest'),
        值: 最久的 ? 页面键文案(最久的) : '—',
        说明: 双语(`占全部时间的 ${占比文案(最久毫秒, 毫秒)}`, `${占比文案(最久毫秒, 毫秒)} of all time`),
      },
      {
        标题: 双语('人均每天', 'Per user-day'),
        值: 平均时长(毫秒, 总('page_users')),
        说明: 人次文案(总('page_users')),
      },
      {
        标题: 双语('页面访问', 'Page visits'),
        值: 计数文案(合计(Object.values(回答.kindTotals.page_visits ?? {}))),
        说明: 双语('区间合计', 'Range total'),
      },
    ]),
    创建数据面板(
      { 标题: 双语('各页面', 'By page'), 来源: ['event'], 口径: 业务日口径() },
      各页.length === 0
        ? 创建待定提示(后台文案('还没有数据'))
        : 创建表格(
            [
              双语('页面', 'Page'),
              双语('时间占比', 'Share of time'),
              ...[
                双语('总时长', 'Total'),
                双语('访问', 'Visits'),
                双语('平均每次', 'Per visit'),
                双语('从这里切走', 'Left the app here'),
              ].map(靠右),
            ],
            各页.map(([页, 时长]) => {
              // Visits are the base for both the average stay and the share of visits that ended
              // by leaving the app from this page.
              const 次 = 总(`page_visits.${页}`);
              return [
                页面键文案(页),
                创建横条轨道(时长, 最久毫秒),
                格式化时长(时长),
                计数文案(次),
                平均时长(时长, 次),
                占比文案(总(`page_exits.${页}`), 次),
              ];
            }),
          ),
    ),
    创建按天面板(
      {
        标题: 双语('人均每天的时长', 'Time per user per day'),
        来源: ['event'],
        口径: 双语('柱顶单位：分钟', 'Bar labels in minutes'),
      },
      回答,
      (取) => (取('page_users') > 0 ? 取('page_total_ms') / 取('page_users') / 60_000 : null),
      (分) => 分.toFixed(1),
    ),
    创建说明行(
      双语(
        '口径：停留时长在离开页面或切到后台时记下。',
        'Basis: a stay is logged on leaving the page or going to the background.',
      ),
    ),
  ];
}

/**
 * Mixes two time spans: the first two cards describe one day, the others the whole range.
 */
function 渲染火花页(回答: 使用详情答复): 子内容 {
  // Takes the last day that has anyone with a plan, so trailing days with 0 or no figure are
  // passed over. This relies on the days arriving oldest first. The filter makes a new array, so
  // pop leaves the answer untouched.
  const 最近 = 回答.days.filter(({ values }) => values.plan_users).pop();
  // Without such a day, 取数 gets undefined and every lookup in 现 gives 0; the cards test 最近
  // themselves and show dashes.
  const [总, 现] = [取数(回答.totals), 取数(最近?.values)];
  // Both charts leave days without a plan empty. A 0 would wrongly say that people had plans and
  // nobody kept, or nobody broke, a streak.
  return [
    创建指标卡组([
      {
        标题: 双语('火花亮着', 'Streak lit'),
        值: 最近 ? 人数文案(现('streak_checked')) : '—',
        说明: 最近 ? `${占比文案(现('streak_checked'), 现('plan_users'))} · ${最近.date}` : [],
      },
      { 标题: 双语('有计划的人', 'With a plan'), 值: 最近 ? 人数文案(现('plan_users')) : '—', 说明: 最近?.date ?? [] },
      {
        标题: 双语('区间打卡率', 'Days finished'),
        值: 占比文案(总('streak_checked'), 总('plan_users')),
        说明: `${计数文案(总('streak_checked'))} / ${人次文案(总('plan_users'))}`,
      },
      {
        标题: 双语('区间断掉', 'Broken in range'),
        值: 人数文案(总('streak_broke_users')),
        说明: 双语('前一天亮着，这一天没做完', 'Lit the day before, then not finished'),
      },
    ]),
    创建按天面板(
      { 标题: 双语('每天亮着的占比', 'Share lit per day'), 来源: ['biz'] },
      回答,
      百分之('streak_checked', 'plan_users'),
      整百分数,
    ),
    创建按天面板({ 标题: 双语('每天断掉的人数', 'Streaks broken per day'), 来源: ['biz'] }, 回答, (取) =>
      取('plan_users') > 0 ? 取('streak_broke') : null,
    ),
    创建说明行(
      双语(
        '口径：当天的任务都做了，或如实标了没做，或者后来补签了，就算亮着；没有计划的日子不算断；今天还没过完，也不算断。',
        'Basis: a day is lit when every task is done or honestly marked as not done, or when it was made up for later. A day without a plan breaks nothing, and neither does today.',
      ),
    ),
  ];
}

function 渲染小宠物页(回答: 使用详情答复): 子内容 {
  const 总 = 取数(回答.totals);
  // The share on the first card compares these visitors with the visitors of all pages, not with
  // everyone who opened the app.
  const 来的人 = 总('page_visitors.nest');
  // The keys of costume_items are item counts held as strings, so they are turned into numbers
  // before naming: "0" becomes the plain look, "2" two items.
  return [
    创建指标卡组([
      {
        标题: 双语('来小窝', 'Nest visits'),
        值: 计数文案(总('page_visits.nest')),
        说明: 人次文案(来的人) + 双语('，占 ', ', ') + 占比文案(来的人, 总('page_users')),
      },
      {
        标题: 双语('平均每次', 'Per visit'),
        值: 平均时长(总('page_ms.nest'), 总('page_visits.nest')),
        说明: 双语('在小窝停留的时间', 'Time spent in the nest'),
      },
      {
        标题: 双语('换装', 'Costume changes'),
        值: 计数文案(总('costume_changes')),
        说明: 人次文案(总('costume_users')),
      },
    ]),
    创建面板网格('g12', [
      创建按天面板({ 标题: 双语('每天来小窝的人数', 'Nest visitors per day'), 来源: ['event'] }, 回答, (取) =>
        取('page_visitors.nest'),
      ),
      创建数据面板(
        { 标题: 双语('换完穿着几件', 'Items worn after a change'), 来源: ['event'] },
        创建分布(回答.kindTotals.costume_items, (件) => 穿着文案(Number(件))),
      ),
    ]),
    创建按天面板({ 标题: 双语('每天换装的次数', 'Costume changes per day'), 来源: ['event'] }, 回答, (取) =>
      取('costume_changes'),
    ),
    创建说明行(
      双语(
        '口径：只记换完以后的件数，不记穿的是什么。',
        'Basis: only the number of items after a change is logged, not which ones.',
      ),
    ),
  ];
}

/**
 * Creates a separate view for each tab, all reading the same date function. The keys have to match
 * the tab keys used by the navigation.
 */
export function 创建使用视图组(读取日期: 读取日期, 跳转: 跳转) {
  // Passes the renderer straight to the view, which calls it with the answer and the date range.
  // Renderers that need only the answer ignore the second argument.
  const 页 = (渲染: (回答: 使用详情答复, 范围: 日期范围) => 子内容) =>
    new 后台数据视图(读取日期, (范围, 信号) => 后台调用(使用详情契约, 请求区间(范围), 信号), 渲染);
  return {
    'usage-overview': 页((回答) => 渲染使用概况页(回答, 跳转)),
    'usage-pages': 页(渲染页面时长页),
    'usage-streak': 页(渲染火花页),
    'usage-pet': 页(渲染小宠物页),
    'usage-widget': 页(渲染桌面组件页),
    'usage-notify': 页(渲染系统通知页),
    'usage-toxic': 页(渲染毒舌模式页),
  };
}
