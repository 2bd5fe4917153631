/*
 * Checks that Escape cannot close the advertising question and that a second click cannot change
 * the first answer.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 询问广告效果统计 } from './ad-effect';

test('广告效果的问题不选就不走；先按的算数', async () => {
  const 答了 = vi.fn();
  const 回答 = 询问广告效果统计(document.body);
  void 回答.then(答了);
  for (let 次 = 0; 次 < 3; 次 += 1) await userEvent.keyboard('{Escape}');
  await expect.poll(() => document.querySelector('dialog')?.open).toBe(true);
  expect(答了).not.toHaveBeenCalled();
  const [不允许, 允许] = document.querySelectorAll('button');
  // Both clicks happen in the same turn, refusal first.
  不允许?.click();
  允许?.click();
  expect(await 回答).toBe(false);
});
