/*
 * Supplies the panel scenes and the helpers shared with the panel tests. A scene names the
 * selector to wait for, the clicks that lead there and, where needed, a preparation that fills the
 * account through the service first. Choosing an item and choosing its card are linked by 序, the
 * item's position in the shop.
 */
import type { Page } from 'playwright';
import { 装饰位, 装饰放得下 } from '../../web/toolkit/contracts/decorations.ts';
import { 点家具, 问宠物 } from '../nest/room.ts';
import { 在小窝 } from '../nest/screens.ts';
import type { 布景, 画面表 } from '../screens/state.ts';
import type { 站点 } from '../site.ts';

/** 卡片念作“喂某某”或者商品名，热量和价格另作说明。 */
const 免检 = { 'label-content-name-mismatch': '.转盘项' };

export const 开喝水抽屉 = (页: Page): Promise<void> => 页.locator('[data-指标="水分"] .状态名').click();

/** 把第几张卡转到中间，再点它。 */
export async function 选卡(页: Page, 序: number): Promise<void> {
  await 页.locator('.面板[data-开]').waitFor();
  const 卡 = `.面板[data-开] [data-序="${序}"]`;
  // Clicking a side card only brings it to the centre; the next click acts on it. A card already
  // in the centre skips the first step, and dispatchEvent reaches cards that are covered or off
  // screen.
  if (!(await 页.locator(`${卡}[data-中]`).count())) await 页.locator(卡).dispatchEvent('click');
  await 页.locator(`${卡}[data-中]`).click();
}

/** 今天的货里最便宜、又不止一个地方可摆的一件。 */
export async function 挑一件(站: 站点, 令牌: string) {
  // 序 is stored before filtering and sorting, so it still matches the card's data-序 in the shop.
  const 货 = (await 问宠物(站, 令牌)).shop.map((件, 序) => ({
    ...件,
    序,
    位们: 装饰位.map(({ id }) => id).filter((位) => 装饰放得下(件.id, 位)),
  }));
  const [件] = 货.filter(({ 位们 }) => 位们.length > 1).sort((甲, 乙) => 甲.price - 乙.price);
  if (!件) throw new Error('今天的商店里只有地毯');
  return 件;
}

/**
 * Buys before placing, and goes straight to the service so that the scene opens with the item
 * already in its first allowed slot.
 */
async function 摆了一件({ 站点, 令牌 }: 布景): Promise<void> {
  const { id, 位们 } = await 挑一件(站点, 令牌);
  await 站点.请求('pet/shop/buy', { itemId: id }, 令牌);
  await 站点.请求('pet/decoration/place', { slotId: 位们[0], decorationId: id }, 令牌);
}

async function 喝过几杯({ 站点, 令牌 }: 布景): Promise<void> {
  for (const [钟点, amountMl] of Object.entries({ '07:40': 250, '10:15': 500, '12:30': 150, '14:20': 250 })) {
    // The times are Shanghai time: 07:40 is sent as 23:40 UTC on the previous day.
    const drankAt = new Date(`2026-12-26T${钟点}:00+08:00`).toISOString();
    await 站点.请求('pet/water/add', { amountMl, drankAt }, 令牌);
  }
}

export const 画面们 = {
  feed: 在小窝('.面板[data-开]', ({ 页 }) => 点家具(页, '餐桌'), { 免检 }),
  spoiled: 在小窝(
    '[data-中][data-变质]',
    async ({ 页 }) => {
      await 点家具(页, '餐桌');
      await 页.locator('[data-变质]').last().dispatchEvent('click');
    },
    { 免检 },
  ),
  shop: 在小窝('.面板[data-开]', ({ 页 }) => 点家具(页, '商店'), { 免检, 准备: 摆了一件 }),
  buy: 在小窝(
    'dialog[open]',
    async ({ 页, 站点, 令牌 }) => {
      await 点家具(页, '商店');
      await 选卡(页, (await 挑一件(站点, 令牌)).序);
    },
    { 免检 },
  ),
  decorate: 在小窝(
    '.面板[data-开] .收回钮',
    async ({ 页 }) => {
      await 点家具(页, '收纳箱');
      await 页.locator('.装饰位标记[data-有="true"]').click();
    },
    { 准备: 摆了一件 },
  ),
  'meal-picker': 在小窝('.选餐日期项', async ({ 页 }) => {
    await 点家具(页, '餐桌');
    await 页.locator('[data-占位]').dispatchEvent('click');
    await 页.locator('.选餐日期').click();
  }),
  'water-time': 在小窝(
    '.时间弹层',
    async ({ 页 }) => {
      await 开喝水抽屉(页);
      await 页.locator('.水时间钮').click();
    },
    { 免检 },
  ),
  'water-list': 在小窝(
    '.记录内容[data-位移="-76"]',
    async ({ 页 }) => {
      await 开喝水抽屉(页);
      await 页.locator('.水把手区').click();
      // The scene waits for a row shifted by -76, and focusing the second delete button is what
      // brings that about.
      await 页.locator('.记录删除').nth(1).focus();
    },
    { 免检, 准备: 喝过几杯 },
  ),
} satisfies 画面表;
