/*
 * Brings a person to the point where a wardrobe test can begin, with the service and the browser
 * at the same moment. The caller still has to open an address.
 */
import type { Page } from 'playwright';
import { 下午 } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';
import { 跳过讲解, 问宠物 } from '../nest/room.ts';

export async function 来人(旅程: ReturnType<typeof 准备旅程>, 种子: 'all-figures' | 'three-months') {
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token: 令牌 } = await 旅程.站点.账号(种子);
  const 人 = await 旅程.新的人({ 令牌 });
  await 人.clock.setSystemTime(下午);
  const 页 = await 人.newPage();
  await 跳过讲解(页);
  return { 页, 穿着: async () => (await 问宠物(旅程.站点, 令牌)).costumeId };
}

export const 进衣柜 = (页: Page) => 页.locator('[data-家具="衣柜"]').press('Enter');
