/*
 * Drives the back key handler with the real router, a faked Capacitor app plugin and a controlled
 * clock. Each simulated press sets the time, fires the captured callback, waits until home is
 * current, and returns the counts of exits and hints so far.
 */
import { Capacitor } from '@capacitor/core';
import { afterEach, expect, test, vi } from 'vitest';
import { 显示短提示 } from '../kit/toasts/short-toast';
import { 安装返回键处理 } from './back-key';
import type { 页面名 } from './page-ids';
import { 安装路由, 打开页面, 获得当前记录 } from './router';

/**
 * Hoisted because `vi.mock` factories run before ordinary top-level constants exist.
 */
const 手机 = vi.hoisted(() => ({ 按返回键: null as (() => void) | null, 退出: 0 }));
vi.mock('@capacitor/app', () => ({
  App: {
    addListener: async (_事件: string, 回调: () => void) => {
      手机.按返回键 = 回调;
      return { remove: async () => undefined };
    },
    exitApp: async () => {
      手机.退出 += 1;
    },
  },
}));

vi.mock('../kit/toasts/short-toast', () => ({ 显示短提示: vi.fn() }));

afterEach(() => vi.restoreAllMocks());

test('在主页上两秒内按两次才退出；去过别的页面就重新算', async () => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
  const 时钟 = vi.spyOn(performance, 'now');
  history.replaceState(null, '', '#home');
  const 宿主 = document.createElement('div');
  const 影子 = 宿主.attachShadow({ mode: 'open' });
  document.body.append(宿主);
  const 卸下 = 安装路由(影子, () => undefined);
  const 数提示 = vi.mocked(显示短提示);
  const 返回键 = 安装返回键处理((): 页面名 => 获得当前记录().页面);
  // The listener is added only after a dynamic import, so the callback is not there at once.
  await vi.waitFor(() => expect(手机.按返回键).not.toBeNull(), 30_000);
  const 按 = async (时刻: number) => {
    时钟.mockReturnValue(时刻);
    手机.按返回键?.();
    // 主页上的按下只等微任务；别处的还要等历史退回去。
    await new Promise((完成) => setTimeout(完成));
    await vi.waitUntil(() => 获得当前记录().页面 === 'home', 30_000);
    return [手机.退出, 数提示.mock.calls.length];
  };
  expect(await 按(1000)).toEqual([0, 1]);
  // 2100 ms after the first press is too late, so this one hints again.
  expect(await 按(3100)).toEqual([0, 2]);
  打开页面('protocol');
  expect(await 按(3200)).toEqual([0, 2]);
  expect(获得当前记录().页面).toBe('home');
  // Only 200 ms have passed since 3100, but visiting another page reset the timer, so this counts
  // as a first press. The press at 3400 then exits.
  expect(await 按(3300)).toEqual([0, 3]);
  await 按(3400);
  await expect.poll(() => [手机.退出, 数提示.mock.calls.length]).toEqual([1, 3]);
  await 返回键?.清理();
  卸下();
});
