/*
 * Draws column charts from plain HTML elements, with no canvas or SVG. The general builder stacks
 * coloured segments per column and scales them to the tallest stack; the daily one turns a list of
 * days into such columns, choosing labels and highlights. The finished chart is placed in the
 * horizontal scroller also used for tables.
 */
import { 创建元素 } from '../../toolkit/base';
import { 创建横向滚动表 } from './blocks';
import { 块, 字 } from './controls';
import { 合计, 月日, 计数文案 } from './formats';

/**
 * 段 runs from bottom to top. 颜色 is set as an inline style, so it wins over the colours that 备选色
 * and 高亮 bring in through classes.
 */
export type 图表列 = {
  标签: string;
  顶部文字: string;
  段: { 数值: number; 备选色?: boolean; 颜色?: string }[];
  高亮?: boolean;
};

export const 主色 = 'var(--进度环起色)';
export const 备选色 = 'var(--进度环终色)';
/**
 * Pixels of the chart height that bars may not use, which leaves room for the text above the
 * tallest one.
 */
const 顶部留白 = 40;

export function 创建柱状图(列们: 图表列[], 高度 = 170): HTMLElement {
  // The tallest stack sets the scale, with negative values counted as 0. The floor of 1 prevents
  // division by zero when there is no data. With stacks of 30 + 10 and 20 the scale is 40, so at
  // height 170 the 30 segment becomes 30 / 40 × 130 = 97.5, rounded to 98px.
  const 尺度 = Math.max(1, ...列们.map(({ 段 }) => 合计(段.map(({ 数值 }) => Math.max(0, 数值)))));
  const 柱们 = 列们.map(({ 标签, 顶部文字, 段, 高亮 }) => {
    // Segments are drawn in reverse, so the last positive one ends up highest and gets the rounded
    // corners. Zero segments above it are skipped, as they have no height.
    const 最上面的 = 段.findLast(({ 数值 }) => 数值 > 0);
    // 读屏一列念一句，底下那行日子就不用再念。
    return 创建元素('div', {
      role: 'img',
      title: `${标签}: ${顶部文字}`,
      children: [
        字('ds-chart-v', 顶部文字),
        [...段].reverse().map((这段) =>
          创建元素('div', {
            className: ['ds-chart-bar', 这段 === 最上面的 && 'top', 这段.备选色 && 'alt', 高亮 && 'hi']
              .filter(Boolean)
              .join(' '),
            style: {
              height: `${Math.round((Math.max(0, 这段.数值) / 尺度) * (高度 - 顶部留白))}px`,
              backgroundColor: 这段.颜色,
            },
          }),
        ),
      ],
    });
  });
  // The dense style hides all but every third axis label, counted from the right so that the last
  // one stays visible. Two-character labels fit without it, which is why the daily chart does not
  // trigger it.
  const 挤 = 列们.length > 14 && 列们.some(({ 标签 }) => 标签.length > 2);
  const 图 = 块(
    挤 ? 'ds-chart dense' : 'ds-chart',
    创建元素('div', { className: 'ds-chart-plot', style: { height: `${高度}px` }, children: 柱们 }),
    创建元素('div', {
      className: 'ds-chart-axis',
      ariaHidden: 'true',
      children: 列们.map(({ 标签 }) => 字('', 标签)),
    }),
  );
  // A right-to-left scroller starts at its right end. The chart sets direction: ltr in the
  // stylesheet, so the columns themselves keep their order.
  const 容器 = 创建横向滚动表(图);
  // 放不下时，先露出最近的几天。
  容器.dir = 'rtl';
  return 容器;
}

/** 一天一根；没有值的日子写一道横线，最高的都点亮。 */
export function 创建按天柱图<天 extends { date: string }>(
  { days }: { days: 天[] },
  取值: (这天: 天) => number | null,
  格式: (值: number) => string = 计数文案,
): HTMLElement {
  const 最大 = Math.max(0, ...days.map((这天) => 取值(这天) ?? 0));
  return 创建柱状图(
    days.map((这天) => {
      const 值 = 取值(这天);
      // Beyond 14 days only the day of the month fits: '2026-05-03' becomes '03', while shorter
      // ranges show '05-03'.
      const 标签 = days.length > 14 ? 这天.date.slice(-2) : 月日(这天.date);
      // A null day draws no bar and is never highlighted, since null does not equal the numeric
      // maximum. The check for 最大 > 0 keeps a range of zeros from lighting up everywhere.
      return { 标签, 顶部文字: 值 === null ? '—' : 格式(值), 段: [{ 数值: 值 ?? 0 }], 高亮: 值 === 最大 && 最大 > 0 };
    }),
  );
}

export const 创建色点 = (颜色: string) => 创建元素('i', { className: 'ds-dot', style: { background: 颜色 } });
export const 创建图例 = (项们: [颜色: string, 名称: string][]) =>
  块(
    'ds-legend',
    项们.map(([颜色, 名称]) => 字('', 创建色点(颜色), 名称)),
  );
