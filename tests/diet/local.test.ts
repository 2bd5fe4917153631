/*
 * Records a hand-entered meal without a server, changes its weight and reloads, expecting the new
 * figure to remain and no errors to be collected.
 */
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 在本地建好档 } from '../local-tab.ts';

const 旅程 = 准备旅程('local');

test('没有服务器：手填的一餐能记、能改，重开还在', async () => {
  const 人 = await 旅程.新的人();
  await 在本地建好档(人);

  const 页 = await 人.newPage();
  const 错误们 = 收集错误(页);
  const 晚餐 = 页.locator('[data-focus="dinner"] .meal-open');
  await 页.goto('/#diet');
  await 按(页, '同意并继续');
  await 按(页, '退出教学');
  await 晚餐.click();
  await 按(页, '手动录入');
  await 页.getByLabel('食物名称').fill('饼');
  await 页.getByRole('textbox', { name: '热量', exact: true }).fill('20');
  await 按(页, '添加');
  await 按(页, '保存所选食物');
  await 按(页, '编辑 饼');
  await 页.getByLabel('编辑 饼 克数').fill('150');
  await 按(页, '保存 饼 修改');
  // The 20 kcal typed in counts for 100 g, so 150 g gives 20 × 150 / 100 = 30.
  await 说了(页, '150g · 30 kcal');
  await 页.reload();
  await 晚餐.getByText('30 kcal').waitFor();
  expect(错误们).toEqual([]);
});
