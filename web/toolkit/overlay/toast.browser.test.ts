/*
 * Browser tests for toasts: leaving on time, closing by handle or button, and running an action
 * once.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 成功提示, 显示吐司 } from './toast';

const 吐司们 = () => [...document.querySelectorAll('[data-notice]')];
const 话们 = () => 吐司们().map(({ textContent }) => textContent);

test('到时间自己离开；句柄关闭几次都可以', async () => {
  vi.useFakeTimers();
  显示吐司('短', { 持续时间: 2000 });
  成功提示('默认');
  // 2500 ms outlasts the 2000 ms toast and its fade, but not the default of 3000.
  await vi.advanceTimersByTimeAsync(2500);
  expect(话们()).toEqual(['默认']);
  const 久 = 显示吐司('久', { 持续时间: 0, 可关闭: false });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(话们()).toEqual(['久']);
  久.关闭();
  // The second call finds the toast already fading and must do nothing.
  久.关闭();
  await vi.runAllTimersAsync();
  expect(话们()).toEqual([]);
  vi.useRealTimers();
});

test('按了操作就收起，连点也只算一次；留得久的能自己关', async () => {
  const 点击 = vi.fn();
  显示吐司('没成', { 操作: { 文字: '重试', 点击 } });
  // The first click starts the exit; the second lands on a toast that is leaving and is swallowed.
  await userEvent.dblClick(吐司们()[0]?.querySelector('button') as HTMLElement);
  await expect.poll(话们).toEqual([]);
  显示吐司('没成', { 持续时间: 0 });
  // A duration of 0 brings the close button, found by its label.
  await userEvent.click(吐司们()[0]?.querySelector('[aria-label]') as HTMLElement);
  await expect.poll(话们).toEqual([]);
  expect(点击).toHaveBeenCalledTimes(1);
});

test('话一样，要撤销的不是一件事：两条都留着', async () => {
  const 点击 = [vi.fn(), vi.fn()];
  for (const 做 of 点击) 显示吐司('放好了', { 操作: { 文字: '撤销', 点击: 做 } });
  // Leaves out the close buttons, which also appear because there is an action.
  for (const 按钮 of document.querySelectorAll<HTMLElement>('[data-notice] button:not([aria-label])')) 按钮.click();
  expect(点击.map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  await expect.poll(话们).toEqual([]);
});
