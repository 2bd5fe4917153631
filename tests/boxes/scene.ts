/*
 * Sets up a signed-in person for the blind-box tests and acts out the unwrapping drag on the page.
 * 一个人 sets the site's clock before it makes the account, then opens the browser at the same noon,
 * so both sides agree on the day.
 */
import type { Page } from 'playwright';
import type { 种子名 } from '../../dev/remote/seeds/index.ts';
import type { 盲盒状态 } from '../../web/toolkit/contracts/api/collection.ts';
import { 关掉WebGL } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';
import { 中午 } from './days.ts';

const 许可们 = { 通知: 'granted', 定位: 'denied', 麦克风: 'denied', 健康: 'denied', 跟踪: 'denied' } as const;

export async function 一个人(旅程: ReturnType<typeof 准备旅程>, 种子: 种子名, { 三维 = false, 手机 = false } = {}) {
  await 旅程.站点.控制('clock', { at: 中午(0) });
  const { token: 令牌 } = await 旅程.站点.账号(种子);
  // The phone is given a distance from the real time, the plain browser a time of its own; both
  // land on 中午(0).
  const 人 = await 旅程.新的人({ 令牌, ...(手机 && { 手机: { 许可们, 时钟偏移: Date.parse(中午(0)) - Date.now() } }) });
  if (!手机) await 人.clock.setSystemTime(中午(0));
  if (!三维) await 关掉WebGL(人);
  const 问 = async (路径: string, 正文: object) => (await 旅程.站点.请求(路径, 正文, 令牌)).data;
  const 状态 = async () => (await 问('collection/status', { supportedSeriesIds: ['flower-1'] })) as 盲盒状态;
  return { 页: await 人.newPage(), 问, 状态 };
}

export const 场景 = (页: Page) => 页.locator('vorbel-collection-unbox');
export const 点首页的盒子 = (页: Page) => 页.locator('.home-box-hit').click();

export const 等开场 = (页: Page) => 页.locator('.撕环.显示').waitFor();

/** 在光圈处按下去，拖开。 */
export async function 拖开一层(页: Page): Promise<void> {
  await 等开场(页);
  const 框 = await 页.locator('.撕环.显示').boundingBox();
  if (!框) throw new Error('光圈不见了');
  const [x, y] = [框.x + 框.width / 2, 框.y + 框.height / 2];
  await 页.mouse.move(x, y);
  await 页.mouse.down();
  // Six small moves, so the page sees a drag and not a jump.
  await 页.mouse.move(x + 240, y - 60, { steps: 6 });
  await 页.mouse.up();
}
