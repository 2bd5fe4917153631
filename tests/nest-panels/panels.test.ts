/*
 * Exercises the water drawer, the meal picker and the back button on an animated nest. Each test
 * gets its own page, and water changes are confirmed by asking the service as well as by looking
 * at the screen.
 */
import { expect, test } from 'vitest';
import { 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 点家具 } from '../nest/room.ts';
import { 开喝水抽屉 } from './screens.ts';
import { 带着动画进小窝 } from './steps.ts';

const 旅程 = 准备旅程();

test('抽屉里补记一杯再滑掉；从餐桌选一餐，到了饮食页的相机', async () => {
  const { 页, 服务里 } = await 带着动画进小窝(旅程);
  // drankAt is in UTC, so 09:00 on the page is expected here as 01:00, eight hours earlier.
  const 喝过的 = async () => (await 服务里()).water.map(({ amountMl, drankAt }) => [amountMl, drankAt.slice(11, 16)]);
  await 开喝水抽屉(页);
  await 页.getByRole('option', { name: '300' }).click();
  await 页.locator('.水时间钮').click();
  // Rows are 36 pixels high, so scrolling 324 pixels brings the tenth hour, 09, into place.
  await 页
    .locator('.时间列滚动')
    .first()
    .evaluate((列) => 列.scrollTo(0, 36 * 9));
  await 说了(页, '今天 09:00');
  await 按(页, '记 300 ml');
  await expect.poll(喝过的).toEqual([[300, '01:00']]);

  // The offsets count from the element's centre. Moving in four steps gives the page intermediate
  // move events, as a real drag would.
  const 拖 = async (选择器: string, dx: number, dy: number) => {
    await 页.locator(选择器).hover();
    const { x = 0, y = 0, width = 0, height = 0 } = (await 页.locator(选择器).boundingBox()) ?? {};
    await 页.mouse.down();
    await 页.mouse.move(x + width / 2 + dx, y + height / 2 + dy, { steps: 4 });
    await 页.mouse.up();
  };
  await 拖('.果冻', 0, -220);
  await 拖('.记录内容', -70, 0);
  await 按(页, '删除');
  await expect.poll(喝过的).toEqual([]);
  await 页.keyboard.press('Escape');
  await 页.locator('.水抽屉').waitFor({ state: 'hidden' });

  await 点家具(页, '餐桌');
  await 页.locator('[data-占位]').dispatchEvent('click');
  await 按(页, '晚餐');
  await 页.waitForURL('**/#diet');
  await 页.locator('vorbel-food-camera').getByText('晚餐').first().waitFor();
});

test('返回先收起开着的东西，一次一样，人还在小窝', async () => {
  const { 页 } = await 带着动画进小窝(旅程);
  // Waits for the element to show before going back; otherwise a layer that never opened would
  // pass as closed.
  const 返回后没了 = async (选择器: string) => {
    await 页.locator(选择器).waitFor();
    await 页.goBack();
    await 页.locator(选择器).waitFor({ state: 'hidden' });
  };
  await 开喝水抽屉(页);
  await 返回后没了('.水抽屉');
  await 页.locator('.金币药丸').click();
  await 按(页, '去逛商店');
  await 返回后没了('.面板');
  await 点家具(页, '餐桌');
  await 页.locator('[data-占位]').dispatchEvent('click');
  await 返回后没了('.选餐抽屉');
  await 点家具(页, '收纳箱');
  await 页.locator('.装饰位标记').first().click();
  // Two layers are open here, so the first back closes the panel and the second ends decorating.
  await 返回后没了('.面板');
  await 返回后没了('.布置完成钮');
  expect(new URL(页.url()).hash).toBe('#memory');
});
