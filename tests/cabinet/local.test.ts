/*
 * Opens the cabinet and the wardrobe in a build that has no server, and checks that both explain
 * what is missing without raising errors.
 */
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 在本地建好档 } from '../local-tab.ts';

const 旅程 = 准备旅程('local');

test('没有服务器：展柜和衣柜都打得开，各说一次缺什么，不报错也不劝人做计划', async () => {
  const 人 = await 旅程.新的人();
  await 在本地建好档(人);

  const 页 = await 人.newPage();
  const 错误们 = 收集错误(页);
  await 页.goto('/#cabinet');
  await 按(页, '同意并继续');
  await 说了(页, /盲盒在这个版本里还用不了/);
  await 按(页, '下一个系列');
  expect(await 页.locator('.提示气泡:visible').count()).toBe(0);

  await 页.goto('/#wardrobe');
  await 说了(页, '别的造型在这个版本里还用不了');
  // 错误们 is the live list, so errors from both pages count.
  await expect.poll(async () => [await 按钮(页, '正在穿').isDisabled(), 错误们]).toEqual([true, []]);
});
