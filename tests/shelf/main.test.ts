/*
 * Follows one product from a failed shelf read through a two-photo save to its deletion. Page
 * text, the stored shelf and the file count are checked together, so a screen that looks right
 * over wrong data still fails.
 */
import { expect, test } from 'vitest';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 卡, 打开, 给一张, 读架子 } from './steps.ts';

const 旅程 = 准备旅程();

test('头一次没读到，重试以后拍两面入库：什么也没丢，两件互相提醒；删掉时照片也走', async () => {
  const { 页, 令牌, 架上的, 文件数 } = await 打开(旅程, '/#diet');
  const 原有的 = (await 读架子(旅程.站点, 令牌)).length;
  let 正面请求 = 0;
  页.on('request', (请求) => {
    if (请求.url().includes('asset/analyze?')) 正面请求 += 1;
  });
  // Aborts just the shelf reads, recognised by `includeUsedUp` in the body; other database calls
  // fall through.
  await 页.route('**/database*', (路由) =>
    路由.request().postData()?.includes('includeUsedUp') ? 路由.abort() : 路由.fallback(),
  );
  await 按(页, /^护肤架/);
  await 按钮(页, '重新加载').waitFor();
  expect(await 按钮(页, '拍照添加装备').count()).toBe(0);
  await 页.unroute('**/database*');
  // 页面自己也会再读：也许抢在了前面。
  await 按钮(页, '重新加载')
    .click({ timeout: 3000 })
    .catch(() => undefined);
  await 按(页, '拍照添加装备');
  await 给一张(页);
  await 按(页, '同意并继续');
  await 给一张(页);
  await 按(页, '这件你是：刚开始用');
  await 按(页, '确认入库');
  await 说了(页, '装备已收好');
  // One front analysis, one more item and two files: a repeated upload or a double save would
  // break one of the three.
  await expect
    .poll(async () => [正面请求, (await 读架子(旅程.站点, 令牌)).length, await 文件数()])
    .toEqual([1, 原有的 + 1, 2]);
  expect(await 架上的('0.3% A 醇精华')).toMatchObject({ version: 1, usage: 'new', role: '功效', usedToday: false });
  await 说了(卡(页, '水杨酸凝胶'), '搭配提醒 · 2 项');
  await 按(页, '查看护肤品 0.3% A 醇精华');
  await 说了(页, '注意：A 醇 × 水杨酸');
  await 按(页, '管理');
  await 页.getByRole('menuitem', { name: '删除装备' }).click();
  await 按(页, '删除');
  await 说了(卡(页, '水杨酸凝胶'), '搭配提醒 · 1 项');
  // Deleting the product takes the file count from 2 to 1.
  await expect.poll(文件数).toBe(1);
});
