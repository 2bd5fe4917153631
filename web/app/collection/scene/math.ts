/*
 * Clamping, easing, Bézier and repeatable-noise helpers shared by the scene's animations, with no
 * module-level state.
 */
import type { 平面点 } from './types';

export const 夹 = (x: number, 最小 = 0, 最大 = 1): number => Math.min(最大, Math.max(最小, x));
export const 插值 = (起: number, 止: number, k: number): number => 起 + (止 - 起) * k;

/** 到“起”为止是 0，从“止”开始是 1，中间平滑地升上去。 */
export function 斜坡(起: number, 止: number, x: number): number {
  // 起 and 止 must differ, or x equal to both gives NaN. With 0.3, 0.7 and x = 0.4, k is 0.25 and
  // the result about 0.156.
  const k = 夹((x - 起) / (止 - 起));
  return k * k * (3 - 2 * k);
}

export const 平滑缓动 = (k: number): number => 1 - (1 - k) ** 3;
export const 镜头缓动 = (k: number): number => (k < 0.5 ? 4 * k ** 3 : 1 - (2 - 2 * k) ** 3 / 2);
export const 路径缓动 = (k: number): number => 斜坡(0, 1, 1 - (1 - k) ** 1.5);

export type 路径 = readonly [平面点, 平面点, 平面点, 平面点];

/** 三次贝塞尔曲线：经过首尾两点，中间两点只管方向。 */
export function 路径取点([a, b, c, d]: 路径, k: number): 平面点 {
  const 余 = 1 - k;
  const 取 = (轴: 'x' | 'y') => 余 ** 3 * a[轴] + 3 * 余 * 余 * k * b[轴] + 3 * 余 * k * k * c[轴] + k ** 3 * d[轴];
  return { x: 取('x'), y: 取('y') };
}

/** 同一个数总是得到 [0, 1) 里的同一个值。 */
export function 哈希噪声(n: number): number {
  const 值 = Math.sin(n * 127.1 + 311.7) * 43758.5453;
  return 值 - Math.floor(值);
}

/**
 * Each returned function keeps its own 32-bit state, so two generators with the same seed yield
 * the same sequence independently.
 */
export function 种子随机(种子: number): () => number {
  let 状态 = 种子 | 0;
  return () => {
    状态 = (状态 + 0x6d2b79f5) | 0;
    let t = Math.imul(状态 ^ (状态 >>> 15), 状态 | 1);
    t ^= t + Math.imul(t ^ (t >>> 7), t | 61);
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  };
}
