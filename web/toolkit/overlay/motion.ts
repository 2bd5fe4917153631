/**
 * Fades elements in and out with the Web Animations API. The exit holds its last frame, so the
 * entrance first cancels it by its id.
 */
const 静止 = { opacity: 1, transform: 'none' };
const 入场毫秒 = 220;
const 离场毫秒 = 140;
const 离场标识 = '离场';

/** 不喜欢动效的人只看到淡入淡出。 */
function 按偏好(隐藏: Keyframe): Keyframe {
  return matchMedia('(prefers-reduced-motion: reduce)').matches ? { opacity: 0 } : 隐藏;
}

export function 播放入场(元素: HTMLElement, 隐藏: Keyframe): void {
  // 再次用到的元素还停在上次离场的最后一帧。
  for (const 动画 of 元素.getAnimations()) if (动画.id === 离场标识) 动画.cancel();
  // Without a fill, the element returns to its own styles after 220 ms.
  元素.animate([{ opacity: 0, ...按偏好(隐藏) }, 静止], {
    duration: 入场毫秒,
    easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)',
  });
}

/** 用计时器而不是动画事件收尾：页面在后台时动画停着，等的人不能跟着停。 */
export function 播放离场(元素: HTMLElement, 隐藏: Keyframe): Promise<void> {
  元素.animate([静止, { opacity: 0, ...按偏好(隐藏) }], {
    id: 离场标识,
    duration: 离场毫秒,
    easing: 'ease-in',
    fill: 'forwards',
  });
  return new Promise((完成) => setTimeout(完成, 离场毫秒));
}
