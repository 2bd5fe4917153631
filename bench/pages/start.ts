/*
 * Measures a start with three months of records: the time until the home page shows a day, the API
 * requests made by then, and how many answers are waited for one after another. The first two come
 * from a single load on a slowed processor. The third is worked out by 数趟数, which compares loads
 * with and without added latency, in a browser context and in the phone context.
 */
import type { BrowserContext } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 放慢处理器, type 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';

const 多等 = 200;

/** 不是第一次打开，文件都存着。每个回答多等 200 毫秒，总共就多等几个 200 毫秒：一个接一个地等了几趟。 */
async function 数趟数(人: BrowserContext, 地址: string, 等到: string, 几回: number): Promise<number> {
  const 页 = await 人.newPage();
  const 会话 = await 人.newCDPSession(页);
  await 会话.send('Network.enable');
  const 打开 = async (latency: number) => {
    // Without the blank page in between, going to the same address with a hash would not load the
    // document again, and performance.now() would go on counting from the earlier load.
    await 页.goto('about:blank');
    const 不限速 = { offline: false, downloadThroughput: -1, uploadThroughput: -1 };
    await 会话.send('Network.emulateNetworkConditions', { ...不限速, latency });
    await 页.goto(地址, { waitUntil: 'commit' });
    await 页.locator(等到).first().waitFor({ timeout: 120_000 });
    return 页.evaluate(() => performance.now());
  };
  // Fills the cache; the time of this load is dropped.
  await 打开(0);
  await 页.waitForLoadState('networkidle');
  const [快的, 慢的]: [number[], number[]] = [[], []];
  for (let 回 = 0; 回 < 几回; 回 += 1) {
    快的.push(await 打开(0));
    慢的.push(await 打开(多等));
  }
  await 页.close();
  // With medians of 2,100 and 900 ms this gives 1,200 / 200 = 6 answers in a row.
  return (中位数(慢的) - 中位数(快的)) / 多等;
}

/** 用了三个月的人打开应用：到首页画出这一周要多久，之前问了服务几次，又有几次是等了一个再问下一个。 */
const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const { token } = await 站.账号('three-months');
  const 人 = await 新的人(浏览器, { 地址: 站.地址, 令牌: token, 手机: { 平台: 'android' } });
  const 页 = await 人.newPage();
  await 放慢处理器(页);
  await 页.goto('/');
  await 页.locator('.home-day').first().waitFor({ timeout: 120_000 });
  const { 毫秒, 请求数 } = await 页.evaluate(() => ({
    毫秒: performance.now(),
    请求数: performance.getEntriesByType('resource').filter(({ name }) => name.includes('/api/')).length,
  }));
  await 页.close();
  const 在浏览器里 = await 新的人(浏览器, { 地址: 站.地址, 令牌: token });
  return [
    { 名称: 'start to home (4× slower)', 数值: 毫秒, 单位: 'ms' },
    { 名称: 'requests from start to home', 数值: 请求数, 单位: '', 上限: 14 },
    {
      名称: 'answers in a row until home',
      数值: await 数趟数(在浏览器里, '/', '.home-day', 多少(5)),
      单位: '',
      上限: 7,
    },
    { 名称: '… on a phone', 数值: await 数趟数(人, '/', '.home-day', 多少(5)), 单位: '', 上限: 7 },
    {
      名称: '… until the plan that a notification opens',
      数值: await 数趟数(人, '/#protocol', '[data-task-id]', 多少(5)),
      单位: '',
      上限: 7,
    },
  ];
};

export default 测量;
