/*
 * Clicks through the dashboard's groups and tabs as an operations account, requiring a visible
 * value, no error state and no collected errors. The same page then switches tabs while an earlier
 * answer is still delayed, which is why the delay rule is set only after the error list has been
 * checked.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 打开后台 } from './steps.ts';

const 旅程 = 准备旅程();

async function 打开常客(页: Page): Promise<void> {
  await 页.getByLabel('搜索用户').fill('13700100000');
  await 页.keyboard.press('Enter');
  await 说了(页, '共 1 位用户 · 第 1 页');
  await 按(页, '阿棠');
}

test('每一页都读得出数字；连点两页，只显示后一页', async () => {
  const { token: 令牌 } = await 旅程.站点.账号('operations');
  const 页 = await 打开后台(旅程, 令牌, '总览');
  const 错误们 = 收集错误(页);
  for (const 组 of await 页.locator('.groups button').all()) {
    await 组.click();
    if ((await 组.textContent()) === '用户') await 打开常客(页);
    const 标签们 = await 页.locator('.tabs button').all();
    // A group without tabs stands in as its own single tab, so it is clicked again and checked the
    // same way.
    for (const 标签 of 标签们.length > 0 ? 标签们 : [组]) {
      await 标签.click();
      await 页.locator('.results :is(td, .ds-card-value, .ai-steps)').filter({ visible: true }).first().waitFor();
      expect(await 页.locator('.status.error, .ds-failed').count()).toBe(0);
    }
  }
  expect(错误们).toEqual([]);

  await 旅程.站点.控制('rules', { path: 'dashboard/user-summary', fault: 'delay', delay: 400 });
  await 按(页.locator('.groups'), '用户');
  await 打开常客(页);
  await 按(页, '每日状态');
  await 说了(页, '有记录天数');
  // The summary is held back 400 ms, so by 600 ms it has had time to arrive and overwrite the
  // later tab if it still could.
  await 页.waitForTimeout(600);
  expect(await 页.getByText('每天完成的任务').count()).toBe(0);
});
