import { expect, test } from 'vitest';
import { 下午, 关掉WebGL, 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 点家具, 等小窝, 跳过讲解, 问宠物 } from '../nest/room.ts';
import { 开喝水抽屉, 挑一件, 选卡 } from './screens.ts';

const 旅程 = 准备旅程();

/** 带着动画：面板升降、房间抬起都是真的。 */
async function 进小窝() {
  await 旅程.站点.控制('clock', { at: 下午 });
  const 令牌 = (await 旅程.站点.账号('mid-plan')).token;
  const 人 = await 旅程.新的人({ 令牌, 少动: false, 宽: 360, 高: 640 });
  await 人.clock.setSystemTime(下午);
  const 页 = await 人.newPage();
  await Promise.all([跳过讲解(页), 关掉WebGL(页)]);
  await 页.goto('/#memory');
  await 等小窝(页);
  return { 页, 令牌, 服务里: () => 问宠物(旅程.站点, 令牌) };
}

test('买一件、摆上、挪走，重开还在，再收回；没买成的团币退回来', async () => {
  const { 页, 令牌, 服务里 } = await 进小窝();
  const { id, price, 序, 位们 } = await 挑一件(旅程.站点, 令牌);
  const 余额 = async () => Number(await 页.locator('.金币药丸').innerText());
  const 原有 = await 余额();
  const 点位置 = (位?: string) => 页.locator(`.装饰位标记[data-位="${位}"]`).click();
  const 摆在 = async () => (await 服务里()).decorations.find((件) => 件.id === id)?.slotId ?? null;

  await 点家具(页, '商店');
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

test('抽屉里补记一杯再滑掉；从餐桌选一餐，到了饮食页的相机', async () => {
  const { 页, 服务里 } = await 进小窝();
  const 喝过的 = async () => (await 服务里()).water.map(({ amountMl, drankAt }) => [amountMl, drankAt.slice(11, 16)]);
  await 开喝水抽屉(页);
  await 页.getByRole('option', { name: '300' }).click();
  await 页.locator('.水时间钮').click();
  await 页
    .locator('.时间列滚动')
    .first()
    .evaluate((列) => 列.scrollTo(0, 36 * 9));
  await 说了(页, '今天 09:00');
  await 按(页, '记 300 ml');
  await expect.poll(喝过的).toEqual([[300, '01:00']]);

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
  const { 页 } = await 进小窝();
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
  await 返回后没了('.面板');
  await 返回后没了('.布置完成钮');
  expect(new URL(页.url()).hash).toBe('#memory');
});
