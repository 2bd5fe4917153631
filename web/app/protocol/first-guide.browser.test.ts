/*
 * Checks that a user's stage never moves back when an earlier stage is reported again, and that a
 * user without a stage mark stays at null.
 */
import { afterEach, expect, test } from 'vitest';
import { 设置教程标记 } from '../shell/session/mark-sync';
import { 更新首次引导阶段, 读取首次引导阶段 } from './first-guide';

afterEach(() => localStorage.clear());

test('首次引导只往前走；没开始过的人不受影响', () => {
  设置教程标记('甲', 'first-guide-stage-active');
  const 走到 = (['active', 'draft-seen', 'active', 'done', 'draft-seen'] as const).map((阶段) => {
    for (const 谁 of ['甲', '乙']) 更新首次引导阶段(谁, 阶段);
    return 读取首次引导阶段('甲');
  });
  expect([走到, 读取首次引导阶段('乙')]).toEqual([['active', 'draft-seen', 'draft-seen', 'done', 'done'], null]);
});
