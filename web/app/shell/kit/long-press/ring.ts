/*
 * Draws an SVG outline around a pressed element and animates its stroke until it closes. The
 * element's box and corner radius are measured once, and the outline is placed with fixed
 * positioning in the element's shadow root, so it does not follow later movement. The caller
 * receives two ways to end it: removal at once, or a short retreat that starts from the progress
 * reached and then removes the canvas.
 */
import { 应用样式, type 样式 } from '../../../../toolkit/base';
import { 减弱动效中 } from '../../layers/motion';

export const 长按毫秒 = 450;

const 命名空间 = 'http://www.w3.org/2000/svg';
const 外扩 = 4;
const 收回毫秒 = 160;

const 画布外观 = {
  position: 'fixed',
  zIndex: '250',
  overflow: 'visible',
  pointerEvents: 'none',
} satisfies 样式;

export type 长按环 = { 画满前移除(): void; 立即移除(): void };

/** 圆角可能写成百分比，也可能两个方向不一样：取看得见的较小者。 */
function 读圆角(元素: Element, 宽: number, 高: number): number {
  // A percentage is taken from its own axis, so 50% of an 80 px side gives 40; text that does not
  // parse counts as 0.
  const 换算 = (值: string, 边: number) => (Number.parseFloat(值) || 0) * (值.endsWith('%') ? 边 / 100 : 1);
  const [横 = '0', 纵 = 横] = getComputedStyle(元素).borderTopLeftRadius.split(' ');
  return Math.min(换算(横, 宽), 换算(纵, 高));
}

/** 手指按住时，绕着元素慢慢画满的一圈。不在影子根里的元素没有环。 */
export function 画长按环(元素: HTMLElement): 长按环 | null {
  const 根 = 元素.getRootNode();
  if (!(根 instanceof ShadowRoot)) return null;
  const { left, top, width, height } = 元素.getBoundingClientRect();
  const [宽, 高] = [width + 2 * 外扩, height + 2 * 外扩];
  const 本身 = 读圆角(元素, width, height);
  const 圆角 = 本身 || (元素.firstElementChild ? 读圆角(元素.firstElementChild, width, height) : 0);
  // For a 100×40 element with a 999px radius, the inner cap gives 20, and adding 4 gives 24,
  // exactly half of the 48 px outer height.
  const 半径 = Math.min(Math.min(圆角, Math.min(width, height) / 2) + 外扩, Math.min(宽, 高) / 2);

  const 画布 = document.createElementNS(命名空间, 'svg');
  const 线 = document.createElementNS(命名空间, 'rect');
  画布.setAttribute('aria-hidden', 'true');
  应用样式(画布, {
    ...画布外观,
    left: `${left - 外扩}px`,
    top: `${top - 外扩}px`,
    width: `${宽}px`,
    height: `${高}px`,
  });
  // With pathLength set to 100, the dash values below work as percentages whatever the real
  // perimeter is.
  for (const [键, 值] of Object.entries({ width: 宽, height: 高, rx: 半径, ry: 半径, pathLength: 100 })) {
    线.setAttribute(键, String(值));
  }
  应用样式(线, {
    fill: 'none',
    stroke: 'var(--主色调)',
    strokeWidth: '2.5',
    strokeLinecap: 'round',
    strokeDasharray: '100',
    strokeDashoffset: '100',
  });
  画布.append(线);
  根.append(画布);

  // 减弱动效时不绕圈，整圈淡淡地显出来。
  const 起点 = 减弱动效中() ? 0 : 100;
  const 画 = 线.animate(
    [
      { strokeDashoffset: 起点, opacity: 0 },
      { strokeDashoffset: 起点 * 0.8, opacity: 1, offset: 0.2 },
      { strokeDashoffset: 0, opacity: 1 },
    ],
    { duration: 长按毫秒, fill: 'both' },
  );
  const 立即移除 = () => {
    画.cancel();
    画布.remove();
  };
  return {
    立即移除,
    画满前移除() {
      // Read before the cancel, because a cancelled animation has no current time.
      const 进度 = Math.min(1, Math.max(0, Number(画.currentTime ?? 0) / 长按毫秒));
      画.cancel();
      // Matches the forward keyframes: released at 225 ms, progress is 0.5 and the offset 50.
      // Under a fifth it starts transparent, so a brief tap shows no retreat.
      const 现在 =
        进度 < 0.2 ? { strokeDashoffset: 起点, opacity: 0 } : { strokeDashoffset: 起点 * (1 - 进度), opacity: 1 };
      const 收回 = 线.animate([现在, { strokeDashoffset: 起点, opacity: 0 }], {
        duration: 收回毫秒,
        easing: 'ease-out',
        fill: 'forwards',
      });
      收回.finished.then(立即移除, 立即移除);
    },
  };
}
