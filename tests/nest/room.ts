/*
 * Holds the ways into the nest and the questions put to its service. Opening a page means
 * preparing the browser first, then loading, then waiting for data and character. Accounts with
 * missed days are made by moving the service clock around account creation.
 */
import type { Page } from 'playwright';
import type { 服务端宠物 } from '../../web/toolkit/contracts/api/pet.ts';
import { 计算用户业务日期 } from '../../web/toolkit/contracts/business-date.ts';
import type { 页面选项 } from '../browser.ts';
import { 下午, 关掉WebGL } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';
import type { 站点 } from '../site.ts';

/** 用手指点：落在点击图上，不是光环那个按钮上。 */
export async function 点屋里(页: Page, 选择器: string): Promise<void> {
  const 框 = await 页.locator(选择器).boundingBox();
  if (!框) throw new Error(`看不见 ${选择器}`);
  // Aims a little above the middle: a box at y 100 with height 200 is clicked at y 170.
  await 页.mouse.click(框.x + 框.width / 2, 框.y + 框.height * 0.35);
}
export const 点家具 = (页: Page, 名: string): Promise<void> => 点屋里(页, `[data-家具="${名}"]`);

/** 数据到了，绒豆也上场了。 */
export async function 等小窝(页: Page): Promise<void> {
  await 页.locator('.连续行').waitFor();
  await 页.locator('.舞台画布, .主角替身').first().waitFor();
}

/** 来过的人：讲解、卡片和提示都看过了。在打开页面之前调用。 */
export const 跳过讲解 = (页: Page) =>
  页.context().addInitScript(() => {
    const 已说 = ['进页', '喂食', '变质', '团币', '三句话', '家具衣柜', '家具展柜', '家具商店'];
    const 原来的 = Storage.prototype.getItem;
    // Replaces reading only for keys with this prefix; other keys still go to the real storage. It
    // applies to each page of the context loaded afterwards.
    Storage.prototype.getItem = function (键) {
      return 键.startsWith('vorbel_nest_first_hints:') ? JSON.stringify({ 已说 }) : 原来的.call(this, 键);
    };
  });

/** 来过的人，下午走进来。没有显卡的机器上三维很慢，所以不带着它。 */
export async function 进小窝(旅程: ReturnType<typeof 准备旅程>, 令牌: string, 选项?: 页面选项): Promise<Page> {
  const 人 = await 旅程.新的人({ 令牌, ...选项 });
  await 人.clock.setSystemTime(下午);
  const 页 = await 人.newPage();
  await Promise.all([跳过讲解(页), 关掉WebGL(页)]);
  await 页.goto('/#memory');
  await 等小窝(页);
  return 页;
}

export const 问宠物 = async (站: 站点, 令牌: string) => (await 站.请求<服务端宠物>('pet/state', {}, 令牌)).data;

export async function 当天的菜(站: 站点, 令牌: string, 时刻 = 下午) {
  // Uses the business date, which need not equal the calendar date shortly after midnight.
  const filters = { date: 计算用户业务日期(Date.parse(时刻), 'Asia/Shanghai') };
  const 回答 = await 站.请求<{ data: { _id: string; meal: string; foodName: string }[] }>(
    'database',
    { operation: 'get', collection: 'diet_records', filters },
    令牌,
  );
  return 回答.data.data;
}

/** 示例账号停在几天前做了一半的那一天，之后再没来过。 */
export async function 断签几天(站: 站点, 天数: number, 英文 = false): Promise<string> {
  // The account must be created while the clock is back: for 天数 2 that is 48 hours earlier.
  // Restoring the clock afterwards is what turns those days into missed ones.
  await 站.控制('clock', { at: new Date(Date.parse(下午) - 天数 * 86_400_000).toISOString() });
  const { token } = await 站.账号('mid-plan', { language: 英文 ? 'en-US' : 'zh-CN' });
  await 站.控制('clock', { at: new Date(下午).toISOString() });
  return token;
}
