/*
 * Records how far a user has come in the first guide as one mark per stage. Reading returns the
 * furthest mark set, so older marks can stay and repeated updates do no harm.
 */
import { 设置教程标记 } from '../shell/session/mark-sync';
import { 教程标记已设置 } from '../shell/session/tutorial-marks';

/** 从后往前：走到了后面的，前面的也算走过。 */
const 阶段们 = ['done', 'draft-seen', 'active'] as const;
export type 首次引导阶段 = (typeof 阶段们)[number];

export const 首次引导已看 = (用户id: string): boolean => 教程标记已设置(用户id, 'first-guide');
export const 标记首次引导已看 = (用户id: string): void => 设置教程标记(用户id, 'first-guide');

export const 读取首次引导阶段 = (用户id: string): 首次引导阶段 | null =>
  阶段们.find((阶段) => 教程标记已设置(用户id, `first-guide-stage-${阶段}`)) ?? null;

/** 只往前走；没有开始过引导的人不会因此被拉进来。 */
export function 更新首次引导阶段(用户id: string, 阶段: 首次引导阶段): void {
  if (阶段 === 'active' || 读取首次引导阶段(用户id) === null) return;
  设置教程标记(用户id, 'first-guide-stage-draft-seen');
  if (阶段 === 'done') 设置教程标记(用户id, 'first-guide-stage-done');
}
