/*
 * Holds keyframes, durations and easing for replacing one page with another.
 */
import { 标准缓动 } from '../layers/motion';

/** 做计划的流程里，一页换一页：轻轻淡入淡出，不整页滑动。 */
export const 页面过渡参数 = {
  进入帧: [
    { opacity: 0, transform: 'translateX(24px)' },
    { opacity: 1, transform: 'translateX(0)' },
  ],
  // Going forward the old page leaves 24 px to the left, going back 24 px to the right.
  离开帧: (方向: '前进' | '返回'): Keyframe[] => [
    { opacity: 1, transform: 'translateX(0)' },
    { opacity: 0, transform: `translateX(${方向 === '返回' ? 24 : -24}px)` },
  ],
  进入: { 毫秒: 280, 曲线: 标准缓动 },
  离开: { 毫秒: 180, 曲线: 'cubic-bezier(.4, 0, 1, 1)' },
};
