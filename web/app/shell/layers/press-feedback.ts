/*
 * Shrinks a large pill button while it is pressed and springs it back on release, and filters
 * repeated keydown events. The pressed button is remembered between the two pointer calls, and its
 * running animation is kept in a weak map so it can be cancelled.
 */
import { 减弱动效中 } from './motion';

const 按下动画 = new WeakMap<HTMLElement, Animation>();
let 按着的: HTMLElement | undefined;

/** 只有看得出边界的大药丸按钮才有按下去的感觉。 */
function 合格(按钮: HTMLButtonElement): boolean {
  if (按钮.disabled || 按钮.ariaDisabled === 'true') return false;
  const { width, height } = 按钮.getBoundingClientRect();
  if (width < 96 || height < 40) return false;
  const 样式 = getComputedStyle(按钮);
  // A 50 px high button needs a radius of at least 20 px. The negated form also rejects NaN.
  if (!(Number.parseFloat(样式.borderTopLeftRadius) >= height * 0.4)) return false;
  const 有底色 = !['rgba(0, 0, 0, 0)', 'transparent'].includes(样式.backgroundColor);
  return 有底色 || (Number.parseFloat(样式.borderTopWidth) > 0 && 样式.borderTopStyle !== 'none');
}

export function 按钮按压反馈(事件: PointerEvent): void {
  if (减弱动效中()) return;
  const 按钮 = 事件.composedPath().find((项) => 项 instanceof HTMLButtonElement);
  if (!按钮 || !合格(按钮)) return;
  // The held animation fills forwards, so an earlier one is cancelled before a new press starts.
  按下动画.get(按钮)?.cancel();
  按着的 = 按钮;
  按钮.setAttribute('data-按压反馈', 'true');
  const 动画 = 按钮.animate([{ transform: 'none' }, { transform: 'translateY(1px) scale(0.96)' }], {
    duration: 90,
    easing: 'ease-out',
    fill: 'forwards',
  });
  按下动画.set(按钮, 动画);
}

/** 按住回车，会一连点下去几十次；按住空格，会点到刚接过焦点的按钮：只有第一次算数。写字的地方照样连着来。 */
export function 按住只点一次(事件: KeyboardEvent): void {
  const 处 = 事件.composedPath()[0];
  if (!事件.repeat || !(处 instanceof Element)) return;
  const 会点 = { Enter: ':not(textarea)', ' ': 'button, [role="button"]' }[事件.key];
  if (!会点 || !处.matches(会点)) return;
  事件.preventDefault();
  事件.stopPropagation();
}

/** 手指抬起或被取消。 */
export function 结束按压反馈(): void {
  const 按钮 = 按着的;
  // Cleared first, so a second release does nothing.
  按着的 = undefined;
  if (!按钮) return;
  按下动画.get(按钮)?.cancel();
  按下动画.delete(按钮);
  const 弹回 = 按钮.animate([{ transform: 'translateY(1px) scale(0.96)' }, { transform: 'none' }], {
    duration: 120,
    easing: 'ease-out',
  });
  const 收尾 = () => {
    // The same button may be pressed again within the 120 ms rebound; its mark then has to stay.
    if (按着的 !== 按钮) 按钮.removeAttribute('data-按压反馈');
  };
  弹回.finished.then(收尾, 收尾);
}
