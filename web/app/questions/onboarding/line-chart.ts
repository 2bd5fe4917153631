/*
 * Draws a small animated chart in SVG: a dashed line wanders along the bottom, then a solid line
 * climbs from left to right behind a star that bursts when it arrives. The nodes are built once,
 * and a frame function then sets their attributes from the elapsed milliseconds alone, keeping
 * nothing between frames. The player feeds it running time, or draws the resting picture at once
 * when motion is reduced.
 */
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建图形 } from '../../shell/kit/svg';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 夹, 缓入缓出, 缓出, 逐帧 } from '../skin/frames';

type 点 = readonly [x: number, y: number];
const [画布宽, 画布高, 起点x, 终点x, 底线] = [320, 150, 14, 296, 126];
/**
 * The last timed phase ends at 2700 + 750 = 3450 ms, so this time lies past all of them and gives
 * the resting picture.
 */
const 末帧 = 4600;

/**
 * Each control point sits a sixth of the way along the line between a point's two neighbours,
 * which makes the joints smooth. At either end the missing neighbour is replaced by the end point
 * itself. For (0,0), (6,6), (12,0) the first segment is "C1.0 1.0 4.0 6.0 6.0 6.0".
 */
export function 平滑路径(点们: readonly 点[]): string {
  const 写 = (...数们: number[]) => 数们.map((数) => 数.toFixed(1)).join(' ');
  return 点们
    .map((到, 序) => {
      const 从 = 点们[序 - 1];
      if (!从) return `M${写(...到)}`;
      const [前, 后] = [点们[序 - 2] ?? 从, 点们[序 + 1] ?? 到];
      return ` C${写(从[0] + (到[0] - 前[0]) / 6, 从[1] + (到[1] - 前[1]) / 6, 到[0] - (后[0] - 从[0]) / 6, 到[1] - (后[1] - 从[1]) / 6, ...到)}`;
    })
    .join('');
}

/**
 * Spreads the heights evenly over the width, so six of them lie 282 / 5 = 56.4 apart; at least two
 * are needed, or the division is 0 / 0. SVG y grows downwards, so height 100 becomes y = 26.
 */
const 曲线 = (高度们: number[]) =>
  平滑路径(高度们.map((高, 序) => [起点x + ((终点x - 起点x) * 序) / (高度们.length - 1), 底线 - 高]));
const 设 = (图形: Element, 属性: Record<string, string | number>) => {
  for (const [键, 值] of Object.entries(属性)) 图形.setAttribute(键, String(值));
};

function 创建部件() {
  const 线 = { d: 曲线([22, 28, 46, 52, 80, 100]), fill: 'none', stroke: 'currentColor', 'stroke-linecap': 'round' };
  const 圆 = (r: number, fill = 'currentColor') => 创建图形('circle', { r, fill });
  return {
    虚线裁剪: 创建图形('rect', { height: 画布高 }),
    虚线: 创建图形('path', {
      ...线,
      d: 曲线([22, 32, 14, 30, 16, 26]),
      'stroke-width': 2,
      'stroke-dasharray': '3 7',
      'clip-path': 'url(#chart-clip)',
    }),
    实线: 创建图形('path', { ...线, 'stroke-width': 3.5 }),
    光晕线: 创建图形('path', { ...线, 'stroke-width': 11 }),
    面积: 创建图形('path', {
      d: `${线.d} V${底线} H${起点x}z`,
      fill: 'currentColor',
      opacity: 0.12,
      mask: 'url(#chart-mask)',
    }),
    遮罩实心: 创建图形('rect', { height: 画布高, fill: '#fff' }),
    遮罩渐变: 创建图形('rect', { height: 画布高, fill: 'url(#chart-fade)' }),
    笔头: 圆(5),
    拖尾: [3.5, 3, 2.5].map((r) => 圆(r)),
    星组: 创建图形('g'),
    星体: 创建图形('path', {
      d: 'M0-11L3.4-4L11-3.4L5.4 2L7 9.6L0 6L-7 9.6L-5.4 2L-11-3.4L-3.4-4z',
      fill: '#f6c863',
      stroke: '#f6c863',
      'stroke-width': 2,
      'stroke-linejoin': 'round',
    }),
    星光晕: 圆(17, '#f6c86344'),
    爆发环: 创建图形('circle', { fill: 'none', stroke: '#f6c863', 'stroke-width': 2 }),
    火花: Array.from({ length: 6 }, () => 圆(1.8, '#f6c863')),
  };
}
type 连线动画部件 = ReturnType<typeof 创建部件>;

export function 绘制连线动画帧(部件: 连线动画部件, t: number): void {
  const 过了 = (起: number, 历时: number) => 夹((t - 起) / 历时);
  // The dash pattern already uses stroke-dasharray, so this line is revealed by widening a clip
  // from 6 to 304, a little past its end at 296.
  设(部件.虚线裁剪, { width: 起点x - 8 + (终点x - 起点x + 16) * 缓入缓出(过了(0, 1200)) });
  设(部件.虚线, { opacity: 1 - 0.42 * 过了(1200, 300) });
  const [进度, 全长] = [缓入缓出(过了(1200, 1500)), 部件.实线.getTotalLength()];
  const 落笔 = 进度 > 0.002 ? 1 : 0;
  // One dash as long as the path is shifted back by the part not yet drawn: at progress 0.25 the
  // offset is three quarters of the length, and the first quarter shows.
  const 画到 = { 'stroke-dasharray': 全长, 'stroke-dashoffset': 全长 * (1 - 进度) };
  设(部件.实线, { ...画到, opacity: 落笔 });
  设(部件.光晕线, { ...画到, opacity: 0.14 * 落笔 });
  // Trailing dots ask for distances before the start while progress is below their lag, hence the
  // floor at 0.
  const 线上 = (多远: number) => 部件.实线.getPointAtLength(全长 * Math.max(0, 多远));
  const 笔 = 线上(进度);
  // The filled area is solid up to 40 units behind the pen and fades over those 40: with the pen
  // at x = 155, solid to 115. Once finished, the solid part covers the whole canvas.
  const 实心宽 = 进度 >= 1 ? 画布宽 : Math.max(0, 笔.x - 40);
  设(部件.遮罩实心, { width: 实心宽 });
  设(部件.遮罩渐变, { x: 实心宽, width: 进度 >= 1 ? 0 : 40 });
  const 笔浓 = 落笔 * (1 - 过了(2700, 250));
  设(部件.笔头, { cx: 笔.x.toFixed(2), cy: 笔.y.toFixed(2), opacity: 笔浓 });
  for (const [序, 尾] of 部件.拖尾.entries()) {
    const { x, y } = 线上(进度 - (序 + 1) * 0.022);
    设(尾, { cx: x, cy: y, opacity: 笔浓 * (0.5 - 0.14 * 序) });
  }
  设(部件.星组, { transform: `translate(${笔.x} ${笔.y - 1})`, opacity: 过了(1200, 220) });
  const 弹 = 过了(2700, 620);
  // Grows to 1.35 in the first 40% of the pop, then settles back to 1; both halves meet at 1.35,
  // so the size doesn't jump.
  const 大小 = 弹 < 0.4 ? 1 + 0.35 * 缓出(弹 / 0.4) : 1.35 - 0.35 * 缓入缓出((弹 - 0.4) / 0.6);
  设(部件.星体, { transform: `scale(${大小}) rotate(${(-(1 - 进度) * 24).toFixed(1)})` });
  // Before 2700 ms the fade formula alone would give 1 and show the ring and sparks too early, so
  // it is forced to 0 until then.
  const [散开, 余光] = [缓出(过了(2700, 750)), t > 2700 ? 1 - 过了(2700, 750) : 0];
  设(部件.爆发环, { r: 5 + 17 * 散开, opacity: 0.55 * 余光 });
  for (const [序, 火花] of 部件.火花.entries())
    设(火花, { transform: `rotate(${60 * 序 + 18})`, cx: 7 + 19 * 散开, opacity: 余光 });
}

function 播放连线动画(部件: 连线动画部件): void {
  绘制连线动画帧(部件, 减弱动效中() ? 末帧 : 0);
  if (减弱动效中()) return;
  void 逐帧(部件.实线, (t) => {
    绘制连线动画帧(部件, t < 3600 ? t : 末帧);
    if (t >= 3600)
      部件.星光晕.animate(
        { opacity: [0.55, 1] },
        { duration: 2200, direction: 'alternate', easing: 'ease-in-out', iterations: Infinity },
      );
    return t < 3600;
  });
}

/** 只是示意，不是数据：所以没有刻度，也不许诺多久见效。 */
export function 创建连线图(): SVGSVGElement {
  const 部件 = 创建部件();
  const 字 = (x: number, y: number, 对齐: string, 文字: string) =>
    创建图形('text', { x, y, 'text-anchor': 对齐 }, 文字);
  // Append order is paint order: the glow goes underneath and the star body on top.
  部件.星组.append(部件.星光晕, 部件.爆发环, ...部件.火花, 部件.星体);
  播放连线动画(部件);
  return 创建图形(
    'svg',
    { class: 'meet-chart', viewBox: `0 0 ${画布宽} ${画布高}`, 'aria-hidden': 'true' },
    创建图形('clipPath', { id: 'chart-clip' }, 部件.虚线裁剪),
    创建图形(
      'linearGradient',
      { id: 'chart-fade' },
      创建图形('stop', { 'stop-color': '#fff' }),
      创建图形('stop', { offset: 1, 'stop-color': '#000' }),
    ),
    创建图形('mask', { id: 'chart-mask' }, 部件.遮罩实心, 部件.遮罩渐变),
    部件.面积,
    部件.虚线,
    部件.光晕线,
    部件.实线,
    ...部件.拖尾,
    部件.笔头,
    部件.星组,
    字(起点x, 144, 'start', 翻译项目词条('今天')),
    字(终点x, 144, 'end', 双语('坚持一阵子', 'With time')),
    字(终点x - 34, 22, 'end', 双语('照着计划来', 'With a plan')),
    字(终点x, 88, 'end', 双语('东试西试', 'Trial and error')),
  );
}
