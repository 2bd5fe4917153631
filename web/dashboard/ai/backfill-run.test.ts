/*
 * Tests the resumable backfill with scripted answers and fake timers: why a run ends, which cursor
 * the next run starts from, and whether users missed earlier are still reported.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { 补算一批结果 } from '../../toolkit/contracts/api/dashboard-ai';
import { type 一批的回答, 向量全补运行, type 结束原因 } from './backfill-run';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const 一批 = (下一个起始用户id: string | null, 其余: Partial<补算一批结果> = {}): 一批的回答 => ({
  成功: true,
  数据: {
    下一个起始用户id,
    已处理用户数: 20,
    已补算向量数: 5,
    失败数: 0,
    仍有缺失的用户数: 0,
    向量是否已配置: true,
    ...其余,
  },
});
const 失败: 一批的回答 = { 成功: false, 原因: { 类型: '请求失败', 说明: '' } };
const 全失败 = { 已补算向量数: 0, 失败数: 3, 仍有缺失的用户数: 1 };

function 准备(回答们: 一批的回答[]) {
  const [游标们, 原因们] = [[] as (string | null)[], [] as 结束原因[]];
  // push returns the new length, so minus 1 picks the answer for this call; once the script runs
  // out, a finishing batch is returned.
  const 任务 = new 向量全补运行(async (游标) => 回答们[游标们.push(游标) - 1] ?? 一批(null));
  const 开始 = () => 任务.运行({ 进度: () => undefined, 结束: (原因) => 原因们.push(原因) });
  // Timers must advance alongside the run, or it could hang in the pause between batches.
  return { 任务, 游标们, 原因们, 开始, 跑完: () => Promise.all([开始(), vi.runAllTimersAsync()]) };
}

test.each([
  ['完成', [一批('b'), 一批(null)], null],
  ['请求失败', [失败], null],
  ['请求失败', [一批('b'), 失败], 'b'],
  ['方舟可能不可用', [一批('b', 全失败)], 'b'],
  ['未配置向量模型', [一批('b', { 向量是否已配置: false })], 'b'],
  ['没有进展', [一批('b'), 一批('b', { 已处理用户数: 0, 已补算向量数: 0 })], 'b'],
])('%s，下一次从该续的地方开始', async (类型, 回答们, 下次的游标) => {
  const { 任务, 游标们, 原因们, 跑完 } = 准备(回答们);
  await 跑完();
  expect([原因们[0]?.类型, 任务.可续跑()]).toEqual([类型, 类型 !== '完成']);
  await 跑完();
  // The first run used one cursor per answer, so this index is the first cursor of the second run.
  expect(游标们[回答们.length]).toBe(下次的游标);
});

test('在间歇里停下，马上结束，不再送下一批', async () => {
  const { 任务, 游标们, 原因们, 开始 } = 准备([一批('b')]);
  const 运行 = 开始();
  await vi.advanceTimersByTimeAsync(500);
  任务.停止();
  await 运行;
  expect([游标们, 原因们]).toEqual([[null], [{ 类型: '已停止' }]]);
});

test('续跑之前漏下的，走完时不说成没有遗留；新的一轮重新算', async () => {
  const { 原因们, 跑完 } = 准备([一批('b', 全失败)]);
  // Run 1 stops on failures, run 2 resumes and finishes with users still missing, and run 3 starts
  // afresh and has none.
  for (let 次 = 0; 次 < 3; 次 += 1) await 跑完();
  expect(原因们.slice(1)).toEqual([
    { 类型: '完成', 仍有缺失: true },
    { 类型: '完成', 仍有缺失: false },
  ]);
});
