/*
 * Follows one costume from swiping to wearing it, then checks it in the room, after a reload and
 * in the wardrobe. It ends by taking the WebGL context away and bringing it back.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 回到前台, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 等小窝 } from '../nest/room.ts';
import { 来人, 进衣柜 } from './steps.ts';

const 旅程 = 准备旅程();

async function 滑(页: Page, 距离: number): Promise<void> {
  await 页.mouse.move(200, 300);
  await 页.mouse.down();
  await 页.mouse.move(200 + 距离, 300);
  await 页.mouse.up();
}
const 第几件 = (页: Page) => 页.locator('.第几件').textContent();

test('滑到一身换上：小窝、重开和衣柜都是它；显存被收走也还能看', async () => {
  const { 页, 穿着 } = await 来人(旅程, 'all-figures');
  const 埋点们: { kind: string }[] = [];
  // Attached before the first navigation, so events sent while loading are collected too.
  页.on('request', (请求) => 请求.url().includes('analytics/track') && 埋点们.push(...请求.postDataJSON().events));
  await 页.goto('/#memory');
  await 等小窝(页);
  await 进衣柜(页);
  await 按钮(页, '正在穿').waitFor();
  // Only the place after all five swipes is checked. -36 and -37 differ by a single pixel, so keep
  // the exact distances.
  for (const 距离 of [80, -36, -37, -80, 37]) await 滑(页, 距离);
  await expect.poll(() => 第几件(页)).toBe('2 / 55');
  await 按(页, '换上');
  await 页.waitForURL('**/#memory');
  // 穿着 asks the service, so this proves the change was saved and not just drawn.
  await expect.poll(穿着).toBe('costume/identity-1/little-monarch');

  await Promise.all([页.waitForResponse('**/little-monarch-cut.glb'), 页.reload()]);
  await 进衣柜(页);
  await 按钮(页, '正在穿').waitFor();
  await 说了(页, '坚持之王');
  await expect
    .poll(() => 埋点们.find(({ kind }) => kind === 'costume_change'))
    .toMatchObject({ page: 'wardrobe', data: { itemCount: 1 } });

  // Forces the browser to report a lost context; a still image must then stand in until the page
  // returns to the foreground.
  await 页.locator('.试衣画布').evaluate((画布: HTMLCanvasElement) => {
    画布.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
  });
  await 页.locator('.替身[src*="little-monarch"]').waitFor();
  await 回到前台(页);
  await 页.locator('.试衣画布').waitFor();
  await expect.poll(() => 页.locator('.替身').isVisible()).toBe(false);
});
