/*
 * Follows one decoration through the shop and the room, comparing what the screen shows with what
 * the service stores. The steps build on each other: a refused purchase, a real one, two
 * placements, a reload and a removal.
 */
import { expect, test } from 'vitest';
import { 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 点家具 } from '../nest/room.ts';
import { 挑一件, 选卡 } from './screens.ts';
import { 带着动画进小窝 } from './steps.ts';

const 旅程 = 准备旅程();

test('买一件、摆上、挪走，重开还在，再收回；没买成的团币退回来', async () => {
  const { 页, 令牌, 服务里 } = await 带着动画进小窝(旅程);
  const { id, price, 序, 位们 } = await 挑一件(旅程.站点, 令牌);
  const 余额 = async () => Number(await 页.locator('.金币药丸').innerText());
  const 原有 = await 余额();
  const 点位置 = (位?: string) => 页.locator(`.装饰位标记[data-位="${位}"]`).click();
  // An item that is missing and an item without a slot both become null, which the last check
  // relies on.
  const 摆在 = async () => (await 服务里()).decorations.find((件) => 件.id === id)?.slotId || null;

  await 点家具(页, '商店');
  // Answers only the first purchase, so the second click on the same card reaches the service.
  await 页.route('**/pet/shop/buy*', (路) => 路.fulfill({ json: { status: 'fail', data: '今天没有这件商品' } }), {
    times: 1,
  });
  await 选卡(页, 序);
  await 按(页, '买下');
  await 说了(页, /今天没有这件了/);
  await expect.poll(async () => [await 余额(), await 页.locator('[data-已买]').count()]).toEqual([原有, 0]);
  await 选卡(页, 序);
  await 按(页, '买下');
  await 说了(页, /买下啦/);
  await expect.poll(() => 余额()).toBe(原有 - price);
  await 页.locator('.面板遮罩').click({ position: { x: 20, y: 250 } });
  await 页.locator('.面板').waitFor({ state: 'detached' });

  await 点家具(页, '收纳箱');
  // Placing the same item in a second slot moves it, so after the reload it is looked for at
  // 位们[1].
  for (const 位 of 位们.slice(0, 2)) {
    await 点位置(位);
    await 选卡(页, 0);
    await expect.poll(摆在).toBe(位);
  }
  await 页.reload();
  await 页.locator(`.摆放项[data-位="${位们[1]}"]`).waitFor();
  await 点家具(页, '收纳箱');
  await 点位置(位们[1]);
  await 按(页, '收回这件');
  await expect.poll(摆在).toBe(null);
  await expect.poll(() => 页.locator('.摆放项').count()).toBe(0);
});
