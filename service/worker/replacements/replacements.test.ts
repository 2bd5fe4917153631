/*
 * Checks the crypto and util replacements with predictable random draws in place of the browser's
 * generator.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { randomBytes, randomInt, randomUUID } from './crypto';
import { promisify } from './util';

/**
 * Each call takes one value and fills the whole array with it. The stub has no randomUUID, so the
 * hand-built version runs.
 */
const 依次抽到 = (...值们: number[]) =>
  vi.stubGlobal('crypto', { getRandomValues: (数组: Uint8Array) => 数组.fill(值们.shift() ?? 0) });

afterEach(() => void vi.unstubAllGlobals());

test('随机整数丢掉会造成偏差的那一截', () => {
  // The first draw is rejected; 5 % 3 is 2, giving 12.
  依次抽到(2 ** 32 - 1, 5);
  expect(randomInt(10, 13)).toBe(12);
  expect(() => randomInt(3, 3)).toThrow('参数不合法');
  expect(() => randomInt(2 ** 32 + 1)).toThrow('超出支持上限');
});

test('自己拼的 UUID 是第 4 版；字节只写成十六进制', () => {
  依次抽到(255, 10);
  expect(randomUUID()).toBe('ffffffff-ffff-4fff-bfff-ffffffffffff');
  expect(randomBytes(2).toString('hex')).toBe('0a0a');
  expect(() => randomBytes(2).toString('base64')).toThrow('encoding: base64');
});

test('回调里的错误成为拒绝', async () => {
  const 开方 = promisify<[number], number>((数, 回调) => 回调(数 < 0 ? new Error('负数') : null, Math.sqrt(数)));
  await expect(开方(9)).resolves.toBe(3);
  await expect(开方(-1)).rejects.toThrow('负数');
});
