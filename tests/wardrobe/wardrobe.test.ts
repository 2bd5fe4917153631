import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 下午, 关掉WebGL, 回到前台, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 等小窝, 跳过讲解, 问宠物 } from '../nest/room.ts';

const 旅程 = 准备旅程();

async function 来人(种子: 'all-figures' | 'three-months') {
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token: 令牌 } = await 旅程.站点.账号(种子);
  const 人 = await 旅程.新的人({ 令牌 });
  await 人.clock.setSystemTime(下午);
  const 页 = await 人.newPage();
  await 跳过讲解(页);
  return { 页, 穿着: async () => (await 问宠物(旅程.站点, 令牌)).costumeId };
}

async function 滑(页: Page, 距离: number): Promise<void> {
  await 页.mouse.move(200, 300);
  await 页.mouse.down();
  await 页.mouse.move(200 + 距离, 300);
  await 页.mouse.up();
}
const 进衣柜 = (页: Page) => 页.locator('[data-家具="衣柜"]').press('Enter');
const 第几件 = (页: Page) => 页.locator('.第几件').textContent();

test('滑到一身换上：小窝、重开和衣柜都是它；显存被收走也还能看', async () => {
  const { 页, 穿着 } = await 来人('all-figures');
  const 埋点们: { kind: string }[] = [];
  页.on('request', (请求) => 请求.url().includes('analytics/track') && 埋点们.push(...请求.postDataJSON().events));
  await 页.goto('/#memory');
  await 等小窝(页);
  await 进衣柜(页);
  await 按钮(页, '正在穿').waitFor();
  for (const 距离 of [80, -36, -37, -80, 37]) await 滑(页, 距离);
  await expect.poll(() => 第几件(页)).toBe('2 / 55');
  await 按(页, '换上');
  await 页.waitForURL('**/#memory');
  await expect.poll(穿着).toBe('costume/identity-1/little-monarch');

  await Promise.all([页.waitForResponse('**/little-monarch-cut.glb'), 页.reload()]);
  await 进衣柜(页);
  await 按钮(页, '正在穿').waitFor();
  await 说了(页, '坚持之王');
  await expect
    .poll(() => 埋点们.find(({ kind }) => kind === 'costume_change'))
    .toMatchObject({ page: 'wardrobe', data: { itemCount: 1 } });

  await 页.locator('.试衣画布').evaluate((画布: HTMLCanvasElement) => {
    画布.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
  });
  await 页.locator('.替身[src*="little-monarch"]').waitFor();
  await 回到前台(页);
  await 页.locator('.试衣画布').waitFor();
  await expect.poll(() => 页.locator('.替身').isVisible()).toBe(false);
});

test('读不到不等于空：衣柜照样进得去，重试以后造型都在', async () => {
  const { 页 } = await 来人('three-months');
  await 关掉WebGL(页);
  // 页面过一会儿会自己再读：按了“重试”才读得到，不然它抢在前面。
  await 页.route('**/collection/status', async (路) =>
    (await 按钮(页, '读取中').count()) > 0 ? 路.continue() : 路.abort(),
  );
  await Promise.all([页.waitForEvent('requestfailed'), 页.goto('/#memory')]);
  await 等小窝(页);
  await 进衣柜(页);
  await 页.locator('.没读到').waitFor();
  await 按(页, '重试');
  await 按钮(页, '下一件').waitFor();
  await expect.poll(() => 页.locator('.没读到').isVisible()).toBe(false);
});
