/*
 * Maps each nest scene to an expression and a pose; satisfies checks both names while keeping the
 * literal keys for 小窝场景.
 */
import type { 表情名 } from './pictures';
import type { 动作名 } from './poses';

/** 小窝的每种场景里，绒豆平时的表情和动作。 */
export const 场景表情动作 = {
  正常: ['happy', 'idle'],
  饿: ['hungry', 'hungryBelly'],
  干: ['dry', 'dryPose'],
  撑: ['blink', 'full'],
  断签1: ['sulk', 'sulkPose'],
  断签3: ['hungry', 'sadDeep'],
} as const satisfies Record<string, readonly [表情名, 动作名]>;

export type 小窝场景 = keyof typeof 场景表情动作;
