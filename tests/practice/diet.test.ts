/*
 * Walks a new account through the diet practice, by mouse and by keyboard, then once more with the
 * practice broken off partway. The shared step list gives a card heading to wait for, a selector
 * to act on and whether to hold, and the two drivers turn each entry into input. Both tests end by
 * checking that the ordinary page is usable again and that no page errors were collected.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 按 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { type 一步, 饮食练习的各步 } from './diet-steps.ts';
import { 按住到 } from './follow.ts';

const 旅程 = 准备旅程();
const 卡片 = (页: Page, name: string, state: 'visible' | 'detached' = 'visible') =>
  页.locator('vorbel-diet-teaching').getByRole('heading', { name }).waitFor({ state });

async function 新人进饮食页(少动 = true) {
  const { token: 令牌 } = await 旅程.站点.账号('no-plan');
  const 页 = await 旅程.打开('/#diet', { 令牌, 少动 });
  const 错误们 = 收集错误(页);
  await 卡片(页, '第一次记饮食？');
  return { 页, 令牌, 错误们 };
}

async function 用鼠标(页: Page, 各步: 一步[]): Promise<void> {
  for (const { 标题, 目标, 长按 } of 各步) {
    await 卡片(页, 标题[0]);
    const 要按的 = 页.locator(目标).last();
    await (长按 ? 按住到(页, 要按的, () => 卡片(页, 标题[0], 'detached')) : 要按的.click());
  }
}

async function 用键盘(页: Page, 各步: 一步[]): Promise<void> {
  for (const { 标题, 目标, 长按 } of 各步) {
    await 卡片(页, 标题[0]);
    // Tab is pressed only when the target is not focused yet, and only once, so the target has to
    // be the next stop in the focus order.
    if ((await 页.locator(`${目标}:focus`).count()) === 0) await 页.keyboard.press('Tab');
    await 页.keyboard.press(长按 ? 'ContextMenu' : 'Enter');
  }
}

/** 练习没了，真的页面又能用，早餐还空着。 */
async function 回到了真页面(页: Page): Promise<void> {
  await 页.locator('dialog').first().waitFor({ state: 'detached' });
  expect(await 页.locator('vorbel-diet-teaching, [aria-disabled="true"]').count()).toBe(0);
  await 页.locator('[data-focus="breakfast"] .meal-open', { hasText: '还没记' }).click();
  await 页.getByLabel('吃了什么').waitFor();
}

test.each([
  ['鼠标', 用鼠标, false],
  ['键盘', 用键盘, true],
])('用%s走完：服务只收到标记和统计，换一台设备也不再邀请', async (_, 走, 少动) => {
  const { 页, 令牌, 错误们 } = await 新人进饮食页(少动);
  const 写入们: string[] = [];
  页.on('request', (请求) => {
    const [路径, 正文] = [new URL(请求.url()).pathname, 请求.postData() ?? ''];
    const 无妨 =
      /\/(me|me\/tutorials|memory\/count|pet\/state|collection\/status)$/.test(路径) ||
      /"operation":"get"|analytics/.test(正文 + 路径);
    // Path and body are kept together, so a failed comparison with the empty list shows which
    // write went out.
    if (路径.startsWith('/api/') && !无妨) 写入们.push(`${路径} ${正文}`);
  });
  await 走(页, 饮食练习的各步);
  await 回到了真页面(页);
  expect([写入们, 错误们]).toEqual([[], []]);
  const 另一台 = await 旅程.打开('/#diet', { 令牌 });
  await 另一台.locator('.meal-card').first().waitFor();
  const 标记们 = await 另一台.evaluate(() => JSON.stringify({ ...localStorage }));
  expect(标记们).toMatch(/first-practice:[^"]+:diet"/);
  expect(标记们).toContain('已完成');
});

test('半路关掉面板或相机，教学从那里接上；在相机里退出，几层一起收掉', async () => {
  const { 页, 错误们 } = await 新人进饮食页();
  await 用鼠标(页, 饮食练习的各步.slice(0, 4));
  await 卡片(页, '粥和蛋，都找到了。');
  await 页.goBack();
  // Indexes 0 to 3 are done, and going back from the next card returns to index 2. The slice
  // therefore repeats 2 and 3 before going on to 7.
  await 用鼠标(页, 饮食练习的各步.slice(2, 8));
  await 卡片(页, '把这一餐放进框里');
  await 页.goBack();
  await 卡片(页, '再拍一次也可以。');
  await 页.locator('.meal-photo-add').click();
  await 卡片(页, '把这一餐放进框里');
  await 按(页, '退出教学');
  await 回到了真页面(页);
  expect([new URL(页.url()).hash, 错误们]).toEqual(['#diet', []]);
});
