/*
 * Walks one account without a plan from a finished skin guide to a signed plan. The product name
 * and agreement text read off the guide early on are what the later checks look for in the preview
 * and in the stored plan.
 */
import { expect, test } from 'vitest';
import { 依次按, 按, 按钮 } from '../helpers.ts';
import { 写完说明书 } from '../home/set-up.ts';
import { 准备旅程 } from '../journey.ts';
import { 回到首次引导 } from './drafts.ts';

const 旅程 = 准备旅程();

test('第一份说明书：暂停一件、删一条约定，卡片长成预览页，排出的计划里两样都没有', async () => {
  const { 站点 } = 旅程;
  const { token: 令牌 } = await 站点.账号('no-plan');
  await 写完说明书(站点, 令牌);
  const 页 = await 旅程.打开('/', { 令牌, 少动: false });
  await 回到首次引导({ 页, 站点, 令牌 }, 'flow');
  await 页.locator('.sign-frame .deck-dots button').nth(3).click();

  const 产品 = 页.locator('.guide-product').filter({ hasText: '主力' }).first();
  const 名字 = await 产品.locator('p').innerText();
  await 产品.getByRole('button').click();
  await 页.locator('.guide-choice', { hasText: '暂停' }).click();
  await 按钮(页, `${名字}：暂停，调整`).waitFor();
  await 页.locator('[data-focus="fold-约定"]').click();
  const 删 = 页.getByRole('button', { name: /^不要这条约定/ }).first();
  // Keeps only the agreement's own text from the label. If the label were missing this would be
  // '', which every string includes, so the last check would fail rather than pass for nothing.
  const 约定 = (await 删.getAttribute('aria-label'))?.replace('不要这条约定：', '') ?? '';
  await 删.click();

  // 这个账号没有同意过 AI：不同意就不排，人留在说明书上。
  const 发出的: (string | null)[] = [];
  // Listening starts after the guide edits, so only what the confirmations send is collected.
  页.on('request', (请求) => 发出的.push(请求.postData()));
  await 依次按(页, '就按这份说明书来，去生成计划', '先不用', '就按这份说明书来，去生成计划');
  await 按钮(页, '同意并继续').waitFor();
  expect(发出的.join()).not.toContain('acceptPrescription');
  await 按(页, '同意并继续');
  await 页.locator('.preview-week button').nth(2).click();
  await expect.poll(() => 页.locator('.preview-today h2').innerText()).toMatch(/^周.的安排$/);
  expect(await 页.locator('.preview-slot').innerText()).not.toContain(名字);
  const 计划 = JSON.stringify(await 站点.请求('database', { operation: 'get', collection: 'user_protocols' }, 令牌));
  // Finding the cleansing step shows that the JSON really holds a plan; without it, the missing
  // agreement would prove little.
  expect([计划.includes('d1-am-cleanse'), 计划.includes(约定)]).toEqual([true, false]);

  await 按(页, '签下这份计划');
  await 页.locator('.hold').waitFor();
  await 页.locator('.preview').waitFor({ state: 'detached' });
});
