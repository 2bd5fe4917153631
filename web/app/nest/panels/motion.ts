/*
 * Shared helpers for panel movement: easing, release speed, element centres and taps on a mask.
 */
import { 翻译固定文案 } from '../texts';
import { 刚打开 } from './back';

export const 夹在 = (值: number, 最小: number, 最大: number): number => Math.max(最小, Math.min(最大, 值));
/**
 * Cubic ease-out: 0.5 gives 1 − 0.125 = 0.875.
 */
export const 缓出 = (进度: number): number => 1 - (1 - 夹在(进度, 0, 1)) ** 3;

export type 样本 = { 时间: number; 值: number };
export const 停住毫秒 = 90;

/** 每毫秒多少像素。手指停住以后才松开的，不算甩。 */
export function 松手速度(样本们: readonly 样本[], 松手时: number): number {
  const [头, 尾] = [样本们[0], 样本们.at(-1)];
  // Equal times, including a lone sample, would divide by zero. Otherwise −40 px over 40 ms gives
  // −1.
  if (!头 || !尾 || 尾.时间 === 头.时间 || 松手时 - 尾.时间 > 停住毫秒) return 0;
  return (尾.值 - 头.值) / (尾.时间 - 头.时间);
}

export function 中心(元素: Element): { x: number; y: number } {
  const { left, top, width, height } = 元素.getBoundingClientRect();
  return { x: left + width / 2, y: top + height / 2 };
}

/** 从面板里拖出来、落在遮罩上的那一下不算点遮罩。手机上的读屏没有 Escape：对它来说遮罩是一个关闭钮。 */
export function 点遮罩时(遮罩: HTMLElement, 关闭: () => void): void {
  遮罩.setAttribute('role', 'button');
  遮罩.ariaLabel = 翻译固定文案('小窝选餐关闭');
  let 按在遮罩上 = false;
  遮罩.addEventListener('pointerdown', (事件) => {
    事件.preventDefault();
    按在遮罩上 = true;
  });
  遮罩.addEventListener('click', (事件) => {
    事件.stopPropagation();
    // A click from the keyboard or a screen reader has detail 0 and no pointerdown before it, so
    // it skips both pointer checks.
    if (事件.detail === 0 || (按在遮罩上 && !刚打开())) 关闭();
    按在遮罩上 = false;
  });
}
