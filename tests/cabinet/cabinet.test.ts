/*
 * Two walks through the cabinet: one meets a figure that has not been revealed, the other has no
 * plan yet. Both sign in through 一个人, which asks for reduced motion unless told otherwise.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { 种子名 } from '../../dev/remote/seeds/index.ts';
import { 关掉WebGL, 按 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 停稳了, 柜子, 等玩偶, 问展柜 } from './cabinet.ts';

const 旅程 = 准备旅程();

async function 一个人(种子: 种子名, 少动 = true): Promise<Page> {
  const { token: 令牌 } = await 旅程.站点.账号(种子);
  return (await 旅程.新的人({ 令牌, 少动 })).newPage();
}

test('没揭晓的那只一进来就补播，收下后眼前就是它的柜子', async () => {
  const 页 = await 一个人('unrevealed');
  // Switched off before the first visit, so the reveal runs without WebGL from the start.
  await 关掉WebGL(页);
  await 页.goto('/#cabinet');
  await 按(页, '点一下翻开');
  await 按(页, /^(收进展柜|先放进展柜)$/);
  await 页.locator('vorbel-collection-unbox').waitFor({ state: 'detached' });
  await 柜子(页, 'weather-1').getByRole('img', { name: /绒豆$/ }).waitFor();
});

test('没有计划：柜子都盖着，白绒豆拖着行李箱跟过来，点气泡去做计划', async () => {
  const 页 = await 一个人('no-plan', false);
  await 页.goto('/#cabinet');
  await 按(页, '知道了');
  await 等玩偶(页, 0);
  // Read together, so five covers and a hidden bar must be found in the same round.
  await expect
    .poll(async () => [await 页.locator('.盖布:not([hidden])').count(), await 页.locator('.盲盒栏').isVisible()])
    .toEqual([5, false]);
  await 按(页, '下一个系列');
  await 按(页, '下一个系列');
  await 柜子(页, 'weather-1').locator('canvas').waitFor();
  await 停稳了(页);
  // One entry means the white figure stands alone, and true that it pulls the suitcase.
  await expect.poll(() => 问展柜(页, (柜) => 柜.三维.场景?.演员表.map(({ 拖行李 }) => 拖行李))).toEqual([true]);
  await 页.locator('.提示气泡:enabled').click();
  await 页.waitForURL('**/#protocol');
});
