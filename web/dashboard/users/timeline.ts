/*
 * Shows one user's analytics events over the chosen dates in a table that can be narrowed to one
 * kind of event. The first request covers all kinds and supplies the table, the totals and the
 * count on each filter option. A later choice fetches its own kind and replaces the table alone.
 * The filter strip is redrawn on each change, because the current choice lives in the closure that
 * drew it and not in a shared variable.
 */
import type { 子内容 } from '../../toolkit/base';
import { type 埋点事件种类, 埋点事件种类组 } from '../../toolkit/contracts/analytics-events';
import { 行为时间线契约, type 行为时间线答复 } from '../../toolkit/contracts/api/dashboard';
import { 加说明, 双语 } from '../../toolkit/texts/pair';
import {
  创建待定提示,
  创建指标卡组,
  创建数据面板,
  创建状态标签,
  创建表格,
  创建说明行,
  创建读取失败块,
  type 色调,
} from '../kit/blocks';
import { 创建分段选择, 块, 换内容, 粗体 } from '../kit/controls';
import { 合计, 星期, 格式化时区时间, 格式化时长, 计数文案 } from '../kit/formats';
import { 事件种类文案, 埋点字段值名称, 埋点字段名称, 组件种类文案 } from '../kit/labels';
import { 最新加载 } from '../kit/view';
import { 后台文案, 翻译固定文案 } from '../texts';
import { 后台调用 } from '../token';
import { 创建可选分析关闭占位, 创建已记录提示, 显示档案页, type 档案页上下文, 此人区间 } from './profile';

type 筛选 = 埋点事件种类 | 'all';

const 各种类色调: Record<埋点事件种类, 色调> = {
  app_session: 'on',
  page_leave: 'mute',
  costume_change: 'block',
  toxic_mode_change: 'warn',
  daily_state: 'info',
};

/**
 * Spreading false adds nothing, so for 'all' the request carries no kinds field; choosing
 * page_leave sends a list with that one kind.
 */
const 读取行为时间线 = (上下文: 档案页上下文, 种类: 筛选) =>
  后台调用(行为时间线契约, { ...此人区间(上下文), ...(种类 !== 'all' && { kinds: [种类] }) }, 上下文.信号);

/**
 * Returns a list so that flatMap can drop a field: startedAt and empty strings give no text, the
 * rest give one. Durations and widgets must be caught before the general case, as they need their
 * own formatting; a widgets value is split at its commas and joined again with slashes.
 */
function 字段文案([名, 值]: [string, string | number | boolean]): string[] {
  if (名 === 'startedAt' || 值 === '') return [];
  if (名 === 'durationMs') return [加说明(双语('停留', 'Stayed'), 格式化时长(Number(值)))];
  if (名 === 'foregroundMs') return [加说明(双语('用了', 'Used for'), 格式化时长(Number(值)))];
  if (名 === 'widgets')
    return [加说明(双语('桌面组件', 'Widgets'), String(值).split(',').map(组件种类文案).join(' / '))];
  return [加说明(埋点字段名称(名), 埋点字段值名称(名, String(值)))];
}

function 创建事件列表({ events, truncated }: 行为时间线答复, { timeZone }: 档案页上下文['用户']): 子内容 {
  // A missing list and an empty one differ: missing shows a dash, empty says there is no data yet.
  if (!events?.length) return 创建待定提示(events ? 后台文案('还没有数据') : '—');
  // The day is printed only where it differs from the row above, so days 5, 5, 4 print it on the
  // first and third rows. This relies on the events of one day being next to each other.
  const 行们 = events.map(({ businessDate: 日期, occurredAt, kind, fields }, 序) => [
    日期 !== events[序 - 1]?.businessDate && 粗体(`${日期} ${星期(日期)}`),
    格式化时区时间(occurredAt, timeZone, '时间'),
    创建状态标签(事件种类文案(kind), 各种类色调[kind]),
    块('ds-wrap', Object.entries(fields).flatMap(字段文案).join(' · ')),
  ]);
  return [
    创建表格(
      [双语('业务日', 'Business day'), 双语('时间', 'Time'), 双语('事件', 'Event'), 双语('字段', 'Fields')],
      行们,
    ),
    truncated &&
      创建说明行(
        双语(
          `只显示最新的 ${events.length} 条；缩短日期可以看到更早的。`,
          `Only the latest ${events.length} are shown; narrow the dates to see earlier ones.`,
        ),
      ),
  ];
}

export async function 用户行为时间线页(上下文: 档案页上下文): Promise<void> {
  const 全部 = await 读取行为时间线(上下文, 'all');
  // The placeholder function itself serves as the drawing callback, and returning here means no
  // counts are read when analytics are off.
  if (!全部.analyticsEnabled) return 显示档案页(上下文, 创建可选分析关闭占位);
  // Comes from the unfiltered answer, so the totals stay the same while the filter changes.
  const 总数 = 合计(Object.values(全部.kindCounts));
  const 选项们 = [
    { 值: 'all' as 筛选, 名称: `${双语('全部', 'All')} ${计数文案(总数)}` },
    ...埋点事件种类组.map((值) => ({ 值, 名称: `${事件种类文案(值)} ${计数文案(全部.kindCounts[值] ?? 0)}` })),
  ];
  // The list starts with the answer already at hand, so the initial 'all' view needs no second
  // request.
  const [筛选区, 列表区, 加载] = [块(''), 块('ds-stack', 创建事件列表(全部, 上下文.用户)), new 最新加载()];
  // The loading hint goes in before the request starts, so rows of the previous kind don't stand
  // under the new choice. A retry after a failure reads the same kind again.
  const 读 = (种类: 筛选): Promise<void> => {
    换内容(列表区, 创建待定提示(翻译固定文案('加载中…')));
    return 加载.运行(
      () => 读取行为时间线(上下文, 种类),
      (回答) => 上下文.仍有效() && 换内容(列表区, 创建事件列表(回答, 上下文.用户)),
      (错误) =>
        换内容(
          列表区,
          创建读取失败块(错误, () => 读(种类)),
        ),
    );
  };
  // Redrawing before reading gives the next click handler the new 当前, so a second click on the
  // same kind is ignored even while it is loading.
  const 画筛选 = (当前: 筛选): void =>
    换内容(
      筛选区,
      创建分段选择(选项们, 当前, (种类) => {
        if (种类 === 当前) return;
        画筛选(种类);
        return 读(种类);
      }),
    );
  画筛选('all');
  显示档案页(上下文, () => [
    创建指标卡组(
      [
        {
          标题: 双语('范围内事件总数', 'Events in range'),
          值: 计数文案(总数),
          说明: 双语('所选日期范围内全部事件种类合计', 'All event kinds combined'),
        },
        {
          标题: 双语('打开次数', 'Opens'),
          值: 计数文案(全部.kindCounts.app_session ?? 0),
          说明: 双语('一次使用记一条', 'One record per session'),
        },
      ],
      3,
    ),
    创建数据面板(
      {
        标题: 双语('行为时间线', 'Behavior timeline'),
        来源: ['event'],
        口径: 双语(
          '按用户业务日（凌晨 3 点分界）分天，时间按用户所在时区，新的在前',
          "Grouped by business day (3 AM cut-off), user's time zone, newest first",
        ),
      },
      [筛选区, 列表区],
    ),
    创建已记录提示(),
    创建说明行(
      双语(
        '口径：只显示事件名和枚举字段（页面、打开来源等），从不显示聊天原文；页面停留在离开时记下，到了下一页就算结束；一次使用在切到后台时记下；每日状态以一个业务日的最后一条为准。',
        'Basis: only event names and enum fields (page, open source and the like) are shown, never chat text. A stay is logged on leaving the page, and reaching the next page ends it. A use is logged when the app goes to the background. Only the latest daily state of a business day counts.',
      ),
    ),
  ]);
}
