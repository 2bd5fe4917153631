/*
 * Saves a typed meal shared in half while the answer to the save is lost on the way back. The
 * server must then hold one set of records, the day's total must rise by the same amount, and a
 * second browser must show the same figures.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 下午, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 开面板, 打开饮食页, 读一餐 } from './steps.ts';

const 旅程 = 准备旅程();

const 页面上的数 = (页: Page) => 页.locator('.diet-summary, .meal-card').allInnerTexts();

test('一句话、分一半、丢一个回答：存一次就各处一致，别的浏览器也一样', async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  const 页 = await 打开饮食页(旅程, 令牌);
  const 原来的 = await 页面上的数(页);
  await 开面板(页, 'dinner');
  await 页.getByLabel('吃了什么').fill('两个鸡蛋和半碗米饭，200g豆腐');
  await 页.keyboard.press('Enter');
  await 按(页, '同意并继续');
  await 按(页, '不分食');
  await 按(页, '1/2');
  // 页面还会问文档库别的事，所以按内容挑出第二行。
  let 丢过了 = false;
  await 页.route('**/database*', async (路由) => {
    if (丢过了 || !路由.request().postData()?.includes('米饭')) return 路由.fallback();
    // Set before the first await, so a matching request that comes in meanwhile passes and just
    // one answer is lost.
    丢过了 = true;
    // The server carries out the save, then the abort hides its answer; a retry that added a
    // second copy would fail the list below.
    await 路由.fetch();
    await 路由.abort();
  });
  await 按(页, '保存所选食物');
  await 按钮(页, '正在保存…').or(按钮(页, '保存所选食物')).waitFor({ state: 'hidden' });
  await 说了(页, '200 kcal');
  const 存下的 = (await 读一餐(旅程.站点, 令牌, 'diet_records', 'dinner')).map(
    ({ foodName, amount }) => `${foodName} ${amount}`,
  );
  expect(存下的.sort()).toEqual(['米饭 37.5', '豆腐 100', '鸡蛋 50']);
  const 现在的 = await 页面上的数(页);
  // The comma has to go first, because `parseInt` would read 1,200 as 1.
  const 吃了 = (数们: string[]) => Number.parseInt(数们[0]?.replace(',', '') ?? '', 10);
  expect(吃了(现在的) - 吃了(原来的)).toBe(200);
  const 另一个 = await 打开饮食页(旅程, 令牌);
  await expect.poll(() => 页面上的数(另一个)).toEqual(现在的);
});
