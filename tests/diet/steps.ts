/*
 * Shared steps for the diet tests: prepare a person whose clock stands at `下午`, open the diet
 * page, press a meal and read it back from the server.
 */
import type { BrowserContext, Page } from 'playwright';
import type { 页面选项 } from '../browser.ts';
import { 下午 } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';
import type { 站点 } from '../site.ts';

export const 格 = (页: Page, 餐次: string) => 页.locator(`.meal-card[data-focus="${餐次}"]`);
/** 按得慢也是点一下：只有按住相机才是“没吃”。 */
export const 开面板 = (页: Page, 餐次: string) => 格(页, 餐次).locator('.meal-open').click({ delay: 350 });

export async function 来一个人(
  旅程: ReturnType<typeof 准备旅程>,
  令牌: string,
  选项: 页面选项 = {},
): Promise<BrowserContext> {
  // A phone carries its clock as an offset from now, while a browser has its clock set directly
  // below. One or the other is used, so the time is not shifted twice.
  const 手机 = 选项.手机 && { ...选项.手机, 时钟偏移: Date.parse(下午) - Date.now() };
  const 人 = await 旅程.新的人({ 令牌, ...选项, ...(手机 && { 手机 }) });
  if (!手机) await 人.clock.setSystemTime(下午);
  return 人;
}

export async function 打开饮食页(...谁: Parameters<typeof 来一个人>): Promise<Page> {
  const 页 = await (await 来一个人(...谁)).newPage();
  await 页.goto('/#diet');
  // Once the dinner card is there, callers can press meals straight away.
  await 格(页, 'dinner').waitFor();
  return 页;
}

export async function 读一餐(站: 站点, 令牌: string, collection: string, meal: string, date = 下午.slice(0, 10)) {
  type 文档 = { meal: string; foodName: string; amount: number; photos: string[] };
  const 查询 = { operation: 'get', collection, filters: { date }, limit: 100, skip: 0 };
  // The query narrows by date alone, so the meal is picked here from at most 100 records.
  return (await 站.请求<{ data: 文档[] }>('database', 查询, 令牌)).data.data.filter((文档) => 文档.meal === meal);
}
