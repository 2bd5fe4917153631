/*
 * Ticks the last open task of the day and follows the celebration to its end, then checks that it
 * doesn't return that day.
 */
import { expect, test } from 'vitest';
import { 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 提示了 } from '../notices.ts';
import { 任务, 只差一项, 庆祝层, 打开 } from './steps.ts';

const 旅程 = 准备旅程('web', { 完整: true });

test('勾上最后一项：三屏，然后才说团币；同一天不再庆祝', async () => {
  const 令牌 = await 只差一项(旅程.站点);
  const 页 = await 打开(旅程, '/#protocol', 令牌);
  await 任务(页, 'd4-pm-cream').click();
  await 说了(页, '今天都有交代啦');
  await expect.poll(() => 页.locator('.cheer-card').nth(1).textContent()).toBe('饮食2/3 顿');
  expect(await 页.locator('.cheer-bit').count()).toBe(0);
  await 按(页, '继续');
  await 页.locator('.cheer-strip [aria-current]').waitFor();
  await 按(页, '继续');
  // Still empty while the screens are up: the notice about coins may come only after they are
  // closed.
  expect(await 页.evaluate(() => window.说过的)).toEqual([]);
  await 按(页, '稍后再说');
  await 提示了(页, /^团币 \+1，去小窝收/);

  await 页.reload();
  // Unticks the task and ticks it again, each time waiting until saving is over.
  for (const 勾着 of ['false', 'true']) {
    await 任务(页, 'd4-pm-cream').click();
    await 页
      .locator(`[data-task-id="d4-pm-cream"]:not(.saving) [aria-pressed="${勾着}"]`)
      .waitFor({ state: 'attached' });
  }
  // Something that should not appear gives no event to wait for, so it gets a fixed time to show
  // up.
  await 页.waitForTimeout(800);
  expect(await 庆祝层(页).count()).toBe(0);
});
