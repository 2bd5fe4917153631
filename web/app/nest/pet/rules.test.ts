/*
 * Checks two rules with fixed dates: how eaten calories follow later edits of the records, and
 * when yesterday can still be made up inside the plan.
 */
import { expect, test } from 'vitest';
import { 今日摄入, 能补的昨天 } from './rules';
import type { 宠物状态 } from './types';

test('喂过以后改小了、删了的菜，照现在的算；还没读到那天的记录，照喂的时候', () => {
  const 喂 = (饮食记录id: string) => ({ 饮食记录id, 业务日: '2026-12-26', 动作: '喂' as const, 热量: 2000 });
  const 名单 = [喂('改小了'), 喂('删了'), { ...喂('昨天的'), 业务日: '2026-12-25' }];
  const 算 = (记录们?: { id: string; 热量: number }[]) => 今日摄入(名单, '2026-12-26', 记录们);
  // No records gives 2000 + 2000; an edited dish counts 200 and the deleted one 0; an empty list
  // counts as read, so 0.
  expect([算(), 算([{ id: '改小了', 热量: 200 }]), 算([])]).toEqual([4000, 200, 0]);
});

test.each([
  ['计划的第二天', '2026-12-25', true, 0],
  ['昨天做完了', '2026-12-25', false, null],
  ['新计划今天才开始', '2026-12-26', true, null],
  ['计划昨天刚过完', '2026-12-19', true, 6],
  ['计划早过完了', '2026-12-18', true, null],
  ['没有计划', null, true, null],
])('昨天能不能在计划里补上：%s', (_, 计划开始, yesterdayNeedsMakeup, 第几天) => {
  const 状态 = { 业务日: '2026-12-26', 计划开始, 打卡: { yesterdayNeedsMakeup } };
  expect(能补的昨天(状态 as 宠物状态)).toBe(第几天);
});
