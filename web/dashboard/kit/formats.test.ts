/*
 * Pins down rounding in durations, the month-day order of short times, and Beijing's notion of
 * today, with Chinese texts selected first.
 */
import { expect, test, vi } from 'vitest';
import { 记住当前语言 } from '../../toolkit/contracts/language';
import { 北京日期, 格式化时区时间, 格式化时长, 秒数时长文案 } from './formats';

记住当前语言('zh-CN');

test('时长先取整再进位', () => {
  expect([59, 59.6, 3599.5].map(秒数时长文案)).toEqual(['0 分 59 秒', '1 分 0 秒', '1 小时 0 分']);
  expect([45_000, 59_500, 3_599_500].map(格式化时长)).toEqual(['45 秒', '1 分 00 秒', '1 小时 0 分']);
});

test('月写在日前面', () => {
  expect(格式化时区时间('2026-05-03T06:07:00Z', 'Asia/Shanghai', '日期时间')).toBe('05-03 14:07');
  // New York is at UTC-4 in May, so this also checks that midnight reads 00 and not 24.
  expect(格式化时区时间('2026-05-03T04:07:00Z', 'America/New_York', '时间')).toBe('00:07');
});

test('别处还是深夜，今天也是北京的今天', () => {
  // 23:30 at +02:00 is 05:30 the next morning in Beijing.
  vi.useFakeTimers({ now: Date.parse('2026-05-03T23:30:00+02:00') });
  expect([北京日期(), 北京日期(-6)]).toEqual(['2026-05-04', '2026-04-28']);
  vi.useRealTimers();
});
