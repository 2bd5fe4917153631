/*
 * Exercises the guess limiter and the address grouping on a faked `performance` clock. 开始 returns
 * null while a guess must wait, otherwise a function to call when the guess was right, which takes
 * that attempt back.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 哪一处 } from '../../framework/request';
import { 猜测限制 } from './guess-limit';

afterEach(() => void vi.useRealTimers());

test('猜错得越多停得越久；用自己的账号登录一次，换不来重新猜', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  // The name allowance is far above the address one, so the pauses seen here come from the
  // address.
  const 限制 = new 猜测限制({ 名字: 100, 地址: 3, 最长停顿: 60_000 });
  const 猜 = (名字: string) => 限制.开始(名字, '2001:db8:1:2::9');
  // Counts the seconds until a guess is let through; that guess is never confirmed, so it adds one
  // more wrong one.
  const 停了几秒 = () => {
    let 秒 = 0;
    for (; 猜('别人') === null; 秒 += 1) vi.advanceTimersByTime(1000);
    return 秒;
  };
  expect([1, 2, 3, 4, 5, 6].map(停了几秒)).toEqual([0, 0, 0, 1, 2, 4]);
  // The next pause would be 8 seconds and is waited out here. The confirmed login does not reset
  // the series: it goes on with 16 and 32, then 60 where doubling would give 64.
  vi.advanceTimersByTime(8000);
  猜('自己')?.();
  expect([1, 2, 3, 4, 5].map(停了几秒)).toEqual([0, 16, 32, 60, 60]);
  // 换一个邻近的地址也没有用。
  expect(限制.开始('别人', '2001:db8:1:2:ffff::1')).toBeNull();
  vi.advanceTimersByTime(24 * 3600_000);
  expect([1, 2, 3].map(停了几秒)).toEqual([0, 0, 0]);
});

// IPv6 addresses group by their first 56 bits, so 2ff and 200 in the fourth group belong together
// and 300 does not.
test.each([
  ['2001:db8:1:2ff::9', '2001:db8:1:200:ffff::1', true],
  ['2001:db8:1:2ff::9', '2001:db8:1:300::9', false],
  ['2001:db8::1:0:0:0:1', '2001:db8:0:1::7', true],
  ['2001:db8::9', '2001:db8:0:ff::1', true],
  ['2001:db8::9', '2001:db8:1::9', false],
  ['198.51.100.7', '198.51.100.8', false],
])('一条家里的线算一处：%s 和 %s，%s', (甲, 乙, 一处) => {
  expect(哪一处(甲) === 哪一处(乙)).toBe(一处);
});

test('同时猜对的，各退各的：一个忙地方的人天天一起登录，不用等', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const 限制 = new 猜测限制({ 名字: 5, 地址: 30, 最长停顿: 60_000 });
  for (let 回 = 0; 回 < 10; 回 += 1) {
    // Ten rounds of 20 make 200 attempts against an allowance of 30, which works only if each
    // success is taken back.
    const 一起 = Array.from({ length: 20 }, (_, 第) => 限制.开始(`${回} ${第}`, '100.64.0.1'));
    expect(一起).not.toContain(null);
    for (const 猜对了 of 一起) 猜对了?.();
  }
});

test('一个外人猜上一整天，挡不住主人在新地方登录；许多地方一起猜，名字才停', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const 限制 = new 猜测限制({ 名字: 5, 地址: 30, 最长停顿: 60_000 });
  let 猜了 = 0;
  // Two days in steps of ten seconds make 17,280 tries.
  for (let 秒 = 0; 秒 < 2 * 86_400; 秒 += 10) {
    if (限制.开始('主人', '203.0.113.9')) 猜了 += 1;
    vi.advanceTimersByTime(10_000);
  }
  expect(猜了).toBeLessThan(100);
  expect(限制.开始('主人', '198.51.100.7')).not.toBeNull();
  const 各处 = Array.from({ length: 1000 }, (_, 第) => 限制.开始('主人', `192.0.${第}.1`));
  expect(各处.filter((猜) => 猜).length).toBeLessThan(101);
});

test('人多的地址天天有人输错，也不会越积越多', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const 限制 = new 猜测限制({ 名字: 5, 地址: 30, 最长停顿: 60_000 });
  // 720 hours bring 720 wrong guesses, so old ones have to fade for the right ones to get through.
  const 让猜的 = Array.from({ length: 24 * 30 }, (_, 第) => {
    vi.advanceTimersByTime(3600_000);
    限制.开始(`甲${第}`, '100.64.0.1');
    const 猜对了 = 限制.开始(`乙${第}`, '100.64.0.1');
    猜对了?.();
    return 猜对了 !== null;
  });
  expect(让猜的).not.toContain(false);
});
