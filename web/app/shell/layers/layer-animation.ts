/*
 * Holds the movement for each form of layer and plays it on the content, while separate helpers
 * fade the surrounding layer and hold back its blur. Entering leaves no fill behind; leaving fills
 * forwards, so the end state stays until the caller removes the layer and cancels the animations.
 */
import type { 交互层形式 } from './layer-records';
import { 减弱动效中 } from './motion';

const 弹起 = 'cubic-bezier(0.2, 0.8, 0.2, 1)';
const 滑动 = 'cubic-bezier(0.22, 0.8, 0.24, 1)';

/**
 * These are both the end of leaving and the start of entering. Fade has no entry because it
 * changes opacity alone.
 */
const 离开位置: Record<Exclude<交互层形式, 'fade'>, string> = {
  sheet: 'translateY(100%)',
  detail: 'translateX(100%)',
  confirm: 'scale(0.94)',
};

const 进入动画: Record<Exclude<交互层形式, 'fade'>, { 帧: Keyframe[]; 毫秒: number; 缓动: string }> = {
  sheet: {
    帧: [
      { transform: 离开位置.sheet },
      { transform: 'translateY(-2.5%)', offset: 0.7 },
      { transform: 'translateY(0)' },
    ],
    毫秒: 360,
    缓动: 弹起,
  },
  confirm: {
    帧: [
      { transform: 离开位置.confirm, opacity: 0 },
      { transform: 'scale(1.03)', opacity: 1, offset: 0.6 },
      { transform: 'scale(1)', opacity: 1 },
    ],
    毫秒: 300,
    缓动: 弹起,
  },
  detail: {
    帧: [{ transform: 离开位置.detail }, { transform: 'translateX(0)' }],
    毫秒: 360,
    缓动: 滑动,
  },
};

export function 淡化(元素: Element, 离开: boolean): Animation {
  return 元素.animate([{ opacity: 离开 ? 1 : 0 }, { opacity: 离开 ? 0 : 1 }], {
    duration: 240,
    easing: 离开 ? 'ease-in' : 'ease-out',
    fill: 离开 ? 'forwards' : 'none',
  });
}

const 不模糊 = { backdropFilter: 'none', webkitBackdropFilter: 'none' };

/** 动着的时候，模糊每一帧都要重画，慢的手机就跟不上：升起立稳了再模糊，离开前先清楚。 */
export function 暂不模糊(元素: Element, 离开: boolean): Animation {
  // On entering, 0.75 of 480 ms is 360 ms, the length of the sheet and detail entry; the last 120
  // ms lead to the element's own blur.
  return 离开
    ? 元素.animate([不模糊, 不模糊], { duration: 240, fill: 'forwards' })
    : 元素.animate([不模糊, { ...不模糊, offset: 0.75 }], 480);
}

/** 没有什么可等时答 null。 */
export function 播放交互层动画(内容: HTMLElement, 形式: 交互层形式, 离开: boolean): Animation | null {
  // Read before cancelling: a layer closed halfway in leaves from where it is, instead of jumping
  // to its resting place first.
  const 现在的位置 = getComputedStyle(内容).transform;
  for (const 动画 of 内容.getAnimations()) 动画.cancel();
  const 减弱 = 减弱动效中();
  if (形式 === 'fade') {
    return 内容.animate([{ opacity: 离开 ? 1 : 0 }, { opacity: 离开 ? 0 : 1 }], {
      duration: 减弱 ? 150 : 离开 ? 180 : 280,
      easing: 离开 ? 'cubic-bezier(0.4, 0, 1, 1)' : 'cubic-bezier(0, 0, 0.2, 1)',
      fill: 离开 ? 'forwards' : 'none',
    });
  }
  // Comes after the fade branch, so fade still plays under reduced motion, shortened to 150 ms.
  if (减弱) return null;
  if (离开) {
    return 内容.animate(
      [
        { transform: 现在的位置, opacity: 1 },
        { transform: 离开位置[形式], opacity: 形式 === 'confirm' ? 0 : 1 },
      ],
      { duration: 240, easing: 滑动, fill: 'forwards' },
    );
  }
  const { 帧, 毫秒, 缓动 } = 进入动画[形式];
  return 内容.animate(帧, { duration: 毫秒, easing: 缓动 });
}
