/*
 * Checks that the notice outlives its display time while the page is hidden: 60 seconds pass
 * against a limit of 10, yet the button still answers true.
 */
import { expect, test, vi } from 'vitest';
import { 要再存一次 } from './left-behind';

test('没存上的时候手机锁着：回来看见了再按，照样作数', async () => {
  vi.useFakeTimers();
  const 藏着 = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  const 要 = 要再存一次('“面霜”没存上');
  await vi.advanceTimersByTimeAsync(60_000);
  藏着.mockReturnValue(false);
  document.dispatchEvent(new Event('visibilitychange'));
  document.querySelector<HTMLElement>('[data-notice] button')?.click();
  expect(await 要).toBe(true);
  vi.useRealTimers();
});
