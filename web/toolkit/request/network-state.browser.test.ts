/*
 * Reports failures and successes by hand in a browser page and expects recovery and success
 * notices to be rationed, a throwing listener not to stop the others, and the offline bar to
 * outlast the online event until a request succeeds.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 当前网络不可用, 监听网络恢复, 监听请求成功, 记录网络请求失败, 记录网络请求成功 } from './network-state';

afterEach(() => vi.useRealTimers());

test('恢复三秒内只通知一次，成功五秒内只通知一次，出错的监听器不碍事', () => {
  vi.useFakeTimers({ now: 1_000_000, toFake: ['Date'] });
  const 报错 = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const 通知们: string[] = [];
  监听网络恢复(() => {
    throw new Error('坏监听器');
  });
  监听网络恢复(() => 通知们.push('恢复'));
  监听请求成功(() => 通知们.push('成功'));
  const 断一次 = (时刻: number) => {
    vi.setSystemTime(1_000_000 + 时刻);
    记录网络请求失败();
    expect(当前网络不可用()).toBe(true);
    记录网络请求成功();
    expect(当前网络不可用()).toBe(false);
    // Emptying the list here lets each round show only its own notices.
    return 通知们.splice(0);
  };
  expect(断一次(0)).toEqual(['恢复', '成功']);
  expect(断一次(2000)).toEqual([]);
  expect(断一次(3000)).toEqual(['恢复']);
  expect(断一次(5000)).toEqual(['成功']);
  expect(报错).toHaveBeenCalledTimes(2);
});

test('浏览器说联网了就先通知恢复，离线条等请求成功才收', async () => {
  const { 安装离线提示 } = await import('./network-state');
  const 卸下 = 安装离线提示('没有网络');
  const 恢复 = vi.fn();
  监听网络恢复(恢复);
  记录网络请求失败();
  // Only Date is replaced, so timers still run for real.
  vi.useFakeTimers({ now: Date.now() + 10_000, toFake: ['Date'] });
  window.dispatchEvent(new Event('online'));
  expect(恢复).toHaveBeenCalledTimes(1);
  expect(document.body.textContent).toContain('没有网络');
  记录网络请求成功();
  await expect.poll(() => document.body.textContent).not.toContain('没有网络');
  卸下();
});
