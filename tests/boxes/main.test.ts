/*
 * Follows one opened layer from the plan page to the count the service reports.
 */
import { expect, test } from 'vitest';
import { 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 做完 } from './days.ts';
import { 一个人, 拖开一层 } from './scene.ts';

const 旅程 = 准备旅程();

test('从计划页去拆今天的一层：场景这时才下载，拖开的层报给服务', async () => {
  const { 页, 问, 状态 } = await 一个人(旅程, 'five-day-box', { 三维: true });
  await 做完(问, 0);
  await 页.goto('/#protocol');
  await 说了(页, '去拆一层');
  // The element is still unregistered here, showing that its code is not loaded before the click.
  expect(await 页.evaluate(() => customElements.get('vorbel-collection-unbox') === undefined)).toBe(true);
  await 按(页, '去拆一层');
  await 拖开一层(页);
  await expect.poll(状态).toMatchObject({ openedLayers: 1 });
  await 按(页, '关闭拆盒');
  await 说了(页, '再 4 天');
});
