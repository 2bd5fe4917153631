/*
 * Draws the week card: a headline with a status line, and a strip with a progress bar for every
 * day of the plan. The day index decides the wording and which day is highlighted, while the
 * counts come from the shared completion helper. With a callback the card acts as one button for
 * mouse and keyboard; without one it is marked disabled. The day elements are returned too, so a
 * caller can reach them directly.
 */
import { css, 创建元素, 块 } from '../../../toolkit/base';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 翻译协议完成说明 } from '../../../toolkit/texts';
import { type 交代, 数完成 } from '../../protocol/check-in/day-complete';
import { 计划星期标签 } from '../../protocol/preview/texts';
import type { 如实标记集 } from '../../shell/data/honest-marks';
import { 轻触再 } from '../../shell/native/haptics';
import { 翻译项目数量, 翻译项目词条 } from '../texts';

export type 首页周卡 = { 页面: HTMLElement; 日期按钮: HTMLElement[] };

const 周卡样式 = css`
  /* 正按着时里面的字换了，松手也还是点在卡上。 */
  .home-week[role="button"] > * {
    pointer-events: none;
  }
  .home-week {
    display: grid;
    gap: 14px;
    padding: 16px;
    border: 1px solid var(--首页卡片边框);
    border-radius: 24px;
    background: var(--首页协议卡片);
    box-shadow: var(--首页卡片阴影);
  }
  .home-week-open {
    display: grid;
    gap: 2px;
    color: var(--首页标题);
  }
  .home-week[data-pressable] {
    cursor: pointer;
  }
  .home-week-open span {
    color: var(--首页次要文字);
    font-size: var(--字号-说明);
  }
  .home-week-days {
    display: grid;
    grid-template-columns: repeat(7, 1fr);
    gap: 4px;
  }
  .home-day {
    display: grid;
    gap: 6px;
    justify-items: center;
    padding: 8px 0;
    border-radius: 14px;
    color: var(--首页次要文字);
    font-size: var(--字号-小);
  }
  .home-day[aria-current] {
    background: var(--首页打卡背景);
    color: var(--首页打卡文字);
    font-weight: 700;
  }
  .home-day span {
    width: 22px;
    height: 4px;
    border-radius: 999px;
    background: linear-gradient(to right, var(--首页强调) var(--今日完成进度), var(--轨道颜色) var(--今日完成进度));
  }
`;

/**
 * The cases run from the outside in: no plan, before day 0, after day 6, and then 0 to 6, shown as
 * 1 to 7.
 */
function 写周卡(协议: 协议文档 | null, 日序号: number, 标记?: 如实标记集): [标题: string, 说明: string] {
  if (!协议) return [翻译项目词条('本周协议'), 翻译项目词条('周计划为空')];
  if (日序号 < 0) return [翻译项目词条('本周即将开始'), 翻译项目词条('点击查看协议')];
  if (日序号 > 6) return [翻译项目词条('上组协议结束'), 翻译项目词条('查看完成情况')];
  return [翻译项目数量('本周第几天', 日序号 + 1), 今日状态(数完成({ 协议, 日序号, 标记 }))];
}

function 今日状态({ 完成, 待交代, 总数 }: 交代): string {
  // Zero tasks has to be caught first, or 0 === 0 would count as a perfect day. Two tasks both
  // marked as not done leave 待交代 at 0 with 完成 below 总数, which gives 都有交代了.
  if (总数 === 0) return 翻译项目词条('今天未安排');
  if (待交代 > 0) return 翻译项目数量('未完成项目', 待交代);
  return 翻译项目词条(完成 === 总数 ? '今天很完美' : '都有交代了');
}

function 创建一天(协议: 协议文档, 开始日期: string, 序号: number, 今天: boolean): HTMLElement {
  const { 完成, 总数 } = 数完成({ 协议, 日序号: 序号 });
  const 星期 = 计划星期标签(业务日期偏移(开始日期, 序号));
  const 一天 = 创建元素('div', {
    className: 'home-day',
    role: 'img',
    ariaLabel: 翻译协议完成说明(星期, 完成, 总数),
    ariaCurrent: 今天 ? 'date' : null,
    children: [星期, 创建元素('span'), `${完成}/${总数}`],
  });
  // 1 of 2 gives 50%, where the bar's gradient changes colour; an empty day is set to 0% because 0
  // / 0 would be NaN.
  一天.style.setProperty('--今日完成进度', `${总数 === 0 ? 0 : (完成 / 总数) * 100}%`);
  return 一天;
}

/** 这一周走到哪里；点它打开今天。日序号小于 0 是还没开始，大于 6 是已经过完。没有计划就是一张空卡。 */
export function 创建首页周卡(
  协议: 协议文档 | null,
  日序号: number,
  打开回调?: (日序号: number) => void,
  标记?: 如实标记集,
): 首页周卡 {
  const 周 = 协议?.weeklyProtocol;
  const [标题, 说明] = 写周卡(周 ? 协议 : null, 日序号, 标记);
  const 日期按钮 =
    协议 && 周 ? 周.days.map((_任务们, 序号) => 创建一天(协议, 周.startDate, 序号, 序号 === 日序号)) : [];
  // Index -2 opens day 0 and 9 opens day 6, so the callback gets a day inside the week; with no
  // plan it gets 0.
  const 能按 = 打开回调 && {
    tabIndex: 0,
    'data-pressable': 'true',
    onclick: 轻触再(() => 打开回调(周 ? Math.min(6, Math.max(0, 日序号)) : 0)),
    onkeydown: (事件: KeyboardEvent) => {
      if (事件.key !== 'Enter' && 事件.key !== ' ') return;
      // Stops Space from scrolling the page; the click below then follows the same path as a tap.
      事件.preventDefault();
      页面.click();
    },
  };
  const 页面: HTMLElement = 创建元素('section', {
    className: 'home-week',
    role: 'button',
    ariaLabel: 翻译项目词条(周 ? '查看今天的协议' : '查看本周协议'),
    ...(能按 ?? { ariaDisabled: 'true' }),
    children: [
      创建元素('style', { textContent: 周卡样式 }),
      块('home-week-open', [创建元素('b', { children: `${标题} ›` }), 创建元素('span', { children: 说明 })]),
      创建元素('div', { className: 'home-week-days', children: 日期按钮 }),
    ],
  });
  return { 页面, 日期按钮 };
}
