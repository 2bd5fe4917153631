/*
 * Checks how log arguments become text and how redirect and pipe callbacks behave when one of them
 * rejects. The debug library's own log function is mocked, so printed lines can be compared.
 */
import debug from 'debug';
import { afterEach, expect, test, vi } from 'vitest';
import { format, Log } from './log';

afterEach(() => {
  debug.disable();
  vi.restoreAllMocks();
});

test('对象写成 JSON，写不成的也不抛错；错误在哪一层都留着文字', () => {
  const 绕圈的: Record<string, unknown> = {};
  绕圈的.自己 = 绕圈的;
  expect(format('a %o', 1, { b: 2 }, null, 绕圈的)).toBe('a %o 1 {"b":2} null [object Object]');
  expect(format(new TypeError('坏了'))).toMatch(/^TypeError: 坏了\n.*log\.test/);
  expect(format({ 原因: new RangeError('太大') })).toContain('RangeError: 太大');
});

test.each([
  { 方式: 'redirect', 打印: ['Callback error in warn:'] },
  { 方式: 'pipe', 打印: ['当心', 'Callback error in warn pipe:'] },
] as const)('$方式：失败的回调自己占一行，后面的回调照常收到', async ({ 方式, 打印 }) => {
  const 输出 = vi.spyOn(debug, 'log').mockImplementation(() => undefined);
  debug.enable('页:*');
  const 收到 = vi.fn();
  const 日志 = new Log('页')[方式](() => Promise.reject(new Error('坏了')))[方式](收到);
  await 日志.warn('当心', { a: 1 });
  await 日志.log('fatal', '没有这一级');
  expect(收到.mock.calls).toEqual([['warn', '页', '当心 {"a":1}']]);
  // Redirect replaces normal output, so only the failure notice prints; with pipe, the message
  // itself prints first. The unknown level 'fatal' adds nothing in either case.
  expect(输出.mock.calls.map(([行]) => 行)).toEqual(打印.map((文字) => expect.stringContaining(文字)));
});
