/*
 * Measures the plan page in two ways: the script time to open it from home, as a share of the
 * app's own start, and the frame in which a task is ticked. 打开计划 is exported so that other
 * benchmarks can begin with an open plan; it returns the page still open, and the caller closes
 * its context.
 */
import type { Browser, Page } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import type { 站点 } from '../../tests/site.ts';
import { 按标尺, type 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';
import { type 用时, 量标尺, 量用时 } from '../yardstick.ts';

/** 在一帧的开头点下去，量到这一帧连勾一起画完：脚本、样式、布局和绘制都在里面。 */
async function 点一下(页: Page, 任务id: string): Promise<number> {
  const 按钮 = 页.locator(`[data-task-id="${任务id}"] button`).first();
  await 按钮.scrollIntoViewIfNeeded();
  const { 点击那一帧 } = await 量用时(页, () =>
    按钮.evaluate(async (元素: HTMLElement) => {
      await new Promise(requestAnimationFrame);
      元素.click();
      // The tick must be there as soon as click returns, so the task has to start out unticked.
      if (元素.ariaPressed !== 'true') throw new Error('勾没有马上出现');
      await new Promise(requestAnimationFrame);
    }),
  );
  // Waits until neither class is left on the task, so the next tap doesn't run into this one's
  // work.
  await 页.locator(`[data-task-id="${任务id}"]:not(.saving):not(.kit-pop)`).waitFor();
  return 点击那一帧;
}

/** 刚启动的应用从首页打开计划：计划页的代码也算在打开里。`启动` 是到首页为止。 */
export async function 打开计划(浏览器: Browser, 站: 站点): Promise<{ 页: Page; 启动: 用时; 用时: 用时 }> {
  // 下午：三餐还没齐，打开时没有自动的打卡。
  await 站.控制('clock', { at: '2026-12-26T15:00:00+08:00' });
  const { token } = await 站.账号('mid-plan');
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌: token, 手机: {} })).newPage();
  // 音效在启动后的空闲里下载，不该算到计划页头上。
  const 启动 = await 量用时(页, () =>
    Promise.all([页.waitForResponse('**/sounds/**'), 页.goto('/', { waitUntil: 'networkidle' })]),
  );
  // Found before timing starts, so the search isn't charged to the opening.
  const 周卡 = await 页.getByRole('button', { name: '查看今天的协议' }).elementHandle();
  await 页.waitForTimeout(500);
  // 等的是最后一个请求：在页面里找元素，自己就要花脚本时间。
  const 用时 = await 量用时(页, async () => {
    // Set up before the click so that the answer can't slip by; a request without a body doesn't
    // match.
    const 读完 = 页.waitForResponse((回答) => 回答.request().postData()?.includes('meal_photos') ?? false);
    await 周卡?.evaluate((卡: HTMLElement) => 卡.click());
    await 读完;
    await 页.waitForTimeout(300);
  });
  return { 页, 启动, 用时 };
}

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const 标尺 = await 量标尺(浏览器, 多少);
  const 打开们: number[] = [];
  const 点击们: number[] = [];
  for (let 回 = 0; 回 < 多少(3); 回 += 1) {
    const { 页, 启动, 用时 } = await 打开计划(浏览器, 站);
    打开们.push(用时.脚本 / 启动.脚本);
    for (const 名 of ['pm-cleanse', 'pm-cream', 'hands-off', 'vitamin-d', 'fish-oil'])
      点击们.push(await 点一下(页, `d4-${名}`));
    await 页.context().close();
  }
  return [
    按标尺('plan page: from tap to tick', 中位数(点击们), 标尺, 0.3),
    // 和启动应用比：两边都要下载代码、读服务、画页面，换一台机器一起快慢。只画卡片的标尺跟不上。
    { 名称: 'plan page: script to open it from home', 数值: 中位数(打开们), 单位: 'app starts', 上限: 0.4 },
  ];
};

export default 测量;
