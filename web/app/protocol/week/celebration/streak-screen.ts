/*
 * Builds the streak screen and the script that animates it on a timeline. The elements are created
 * once and kept in variables, because the returned 播放 later animates the same nodes that were
 * placed in the tree. Everything is timed around one moment, 600 ms in, when the spark lights: the
 * sound, the number swap, today's tick and the rings all follow from it.
 */
import { 创建元素 } from '../../../../toolkit/base';
import { 翻译固定文案 } from '../../../../toolkit/texts';
import { 双语, 格式化数字 } from '../../../../toolkit/texts/pair';
import { 创建图形 } from '../../../shell/kit/svg';
import { 播放音效 } from '../../../shell/sound/effects';
import { 连续打卡文案 } from '../../preview/texts';
import {
  依次浮现,
  创建光晕,
  创建半圆光环,
  创建圆勾,
  创建屏,
  创建庆祝底部按钮,
  创建标题,
  块,
  type 庆祝屏,
  弹出,
  来回,
  跳进来,
} from './pieces';
import type { 连续打卡周格 } from './streak';
import { 到时候, 庆祝动画, 最迟到 } from './timeline';

const 点亮毫秒 = 600;

/** 和绒豆一样的小脸。 */
const 画火花 = (): SVGSVGElement =>
  创建图形(
    'svg',
    { viewBox: '0 0 100 100', 'aria-hidden': 'true' },
    创建图形(
      'radialGradient',
      { id: 'cheer-fire', cx: 0.5, cy: 0.8, r: 0.8 },
      ...['#FFD47A', '#FF9A4D', '#F7717A'].map((色, 序) => 创建图形('stop', { offset: 序 / 2, 'stop-color': 色 })),
    ),
    创建图形('path', {
      d: 'M53 4C58 22 86 36 86 65 86 85 70 97 50 97S14 85 14 65C14 52 19 42 26 35 28 33 30 34 31 36L35 43C35 27 40 12 49 3 50 2 52 2 53 4Z',
      fill: 'url(#cheer-fire)',
    }),
    创建图形('path', {
      d: 'M50 46C56 54 73 61 73 75 73 86 63 92 50 92S27 86 27 75C27 61 44 54 50 46Z',
      fill: '#FFF1D0',
    }),
    ...[35, 65].map((cx) => 创建图形('ellipse', { cx, cy: 79, rx: 4, ry: 2.6, fill: '#FFB3B8' })),
    创建图形('path', {
      ...{ d: 'M37 74q3.5-5 7 0M56 74q3.5-5 7 0M46.5 79q3.5 4 7 0', fill: 'none' },
      ...{ stroke: '#5A3345', 'stroke-width': 2, 'stroke-linecap': 'round' },
    }),
  );

/**
 * 首日 has to be tested first, since a first day also has 重新开始 set. Otherwise the count picks the
 * second line: 14 % 7 is 0 and gets the full-week text, while 15 gets the one about tomorrow.
 */
function 写标题({ 首日, 重新开始, 新天数 }: 连续打卡周格): [标题: string, 说明: string] {
  const 明天 = 双语('明天也来，火花就不会灭', 'Come back tomorrow to keep it lit');
  if (首日) return [双语('第一朵火花点亮啦', 'Your first spark is lit'), 明天];
  // 断了再来的，和头几天没做完、今天才点亮的，都是它。
  if (重新开始)
    return [双语('火花亮起来啦', 'Your spark is lit'), 双语('从今天起，一天天接着来', 'Keep it going from here')];
  const 满一周 = 双语('这七格都点亮了', 'All seven days are lit');
  return [连续打卡文案(新天数), 新天数 % 7 === 0 ? 满一周 : 明天];
}

export function 创建火花屏(连续: 连续打卡周格, 继续: () => void): 庆祝屏 {
  const 火花 = 画火花();
  // The entrance runs on the SVG and the endless sway on this wrapper, so the two do not compete
  // for one element's transform.
  const 摇着的 = 块('', 火花);
  const 光环们 = [创建半圆光环(4), 创建半圆光环(2)];
  const 旧数 = 创建元素('b', { children: 格式化数字(连续.旧天数) });
  const 新数 = 创建元素('b', { children: 格式化数字(连续.新天数) });
  // Old and new number overlap in one grid cell. They are hidden from screen readers, which would
  // otherwise read out both.
  const 天数 = 创建元素('div', { className: 'cheer-days', ariaHidden: 'true', children: [旧数, 新数] });
  const 标题 = 创建标题(...写标题(连续));
  const 今天的勾 = 创建圆勾(true, 20);
  const 周条 = 创建元素('ol', {
    className: 'cheer-strip',
    children: 连续.周格.map(({ 周几, 是今天, 已打卡 }) =>
      创建元素('li', {
        ...(是今天 && { 'aria-current': 'date' }),
        children: [周几, 块('cheer-cell', 是今天 ? 今天的勾 : 已打卡 && 创建圆勾(true, 20))],
      }),
    ),
  });
  const { 区, 启用 } = 创建庆祝底部按钮(翻译固定文案('继续'), 继续);
  return {
    根: 创建屏([块('cheer-figure cheer-flame', 创建光晕(), 光环们, 摇着的), 天数, 标题, 周条], 区),
    播放(线) {
      跳进来(线, 火花);
      来回(线, 摇着的, 'scale(0.97, 1.05)', 1400, 点亮毫秒);
      依次浮现(线, [天数, 标题, 周条]);
      到时候(线, 点亮毫秒, () => 播放音效('连续打卡'));
      // Starts at 540 ms and ends at 640 ms, so the old number is fading just as the new one pops
      // in at 600.
      庆祝动画(线, 旧数, [{ opacity: 1 }, { opacity: 0 }], { duration: 100, delay: 点亮毫秒 - 60 });
      弹出(线, 新数, 点亮毫秒);
      弹出(线, 今天的勾, 点亮毫秒 + 150);
      const 荡开 = [
        { opacity: 0, transform: 'scale(0.8)' },
        { opacity: 1, offset: 0.25 },
        { opacity: 0, transform: 'scale(1.9)' },
      ];
      // The rings start 160 ms apart, at 600 and 760 ms, and the last one is gone by 1560 ms.
      for (const [序, 环] of 光环们.entries())
        庆祝动画(线, 环, 荡开, { duration: 800, delay: 点亮毫秒 + 序 * 160, easing: 'ease-out' });
      // The button is enabled when the spark lights, or at once if the screen is skipped; 启用 may
      // therefore run twice.
      最迟到(线, 点亮毫秒, 启用);
    },
  };
}
