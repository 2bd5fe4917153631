import type { Page } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 放慢处理器, type 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';

const 一帧 = 1000 / 60;

/** 在一帧的开头点下去，量到这一帧连勾一起画完：脚本、样式、布局和绘制都在里面。 */
async function 点一下(页: Page, 任务id: string): Promise<number> {
  const 按钮 = 页.locator(`[data-task-id="${任务id}"] button`).first();
  await 按钮.scrollIntoViewIfNeeded();
  const 用时 = await 按钮.evaluate(async (元素: HTMLElement) => {
    await new Promise(requestAnimationFrame);
    const 开始 = performance.now();
    元素.click();
    if (元素.ariaPressed !== 'true') throw new Error('勾没有马上出现');
    await scheduler.postTask(() => undefined, { priority: 'user-blocking' });
    return performance.now() - 开始;
  });
  await 页.locator(`[data-task-id="${任务id}"]:not(.saving):not(.protocol-task-pop)`).waitFor();
  return 用时;
}

/** 采样到的脚本时间；浏览器自己的计数不算 await 之后的代码。 */
async function 量脚本(页: Page, 做: () => Promise<unknown>): Promise<number> {
  const 会话 = await 页.context().newCDPSession(页);
  await 会话.send('Profiler.enable');
  await 会话.send('Profiler.start');
  await 做();
  const { nodes, samples = [], timeDeltas = [] } = (await 会话.send('Profiler.stop')).profile;
  const 不是脚本 = new Set(
    nodes.filter(({ callFrame }) => ['(idle)', '(program)'].includes(callFrame.functionName)).map(({ id }) => id),
  );
  return samples.reduce((和, id, 位置) => (不是脚本.has(id) ? 和 : 和 + (timeDeltas[位置] ?? 0) / 1000), 0);
}

const 测量: 页面测量 = async ({ 浏览器, 站点 }) => {
  const 站 = await 站点();
  // 下午：三餐还没齐，打开时没有自动的打卡。
  await 站.控制('clock', { at: '2026-12-26T15:00:00+08:00' });
  const 打开们: number[] = [];
  const 点击们: number[] = [];
  // 每一回都是刚启动的应用：计划页的代码也算在打开里。
  for (let 回 = 0; 回 < 3; 回 += 1) {
    const { token } = await 站.账号('mid-plan');
    const 人 = await 新的人(浏览器, { 地址: 站.地址, 令牌: token, 手机: {} });
    const 页 = await 人.newPage();
    await 页.goto('/', { waitUntil: 'networkidle' });
    const 周卡 = await 页.getByRole('button', { name: '查看今天的协议' }).elementHandle();
    await 放慢处理器(页);
    // 等的是最后一个请求：在页面里找元素，自己就要花脚本时间。
    const 打开 = async () => {
      const 读完 = 页.waitForResponse((回答) => 回答.request().postData()?.includes('meal_photos') ?? false);
      await 周卡?.evaluate((卡: HTMLElement) => 卡.click());
      await 读完;
      await 页.waitForTimeout(300);
    };
    打开们.push(await 量脚本(页, 打开));
    for (const 名 of ['pm-cleanse', 'pm-cream', 'hands-off', 'vitamin-d', 'fish-oil'])
      点击们.push(await 点一下(页, `d4-${名}`));
    await 人.close();
  }
  await 站.复原();
  return [
    {
      名称: '计划页：从点下去到勾出现（处理器慢四倍）',
      数值: 中位数(点击们),
      单位: 'ms',
      上限: Number(一帧.toFixed(1)),
    },
    { 名称: '计划页：从首页打开用的脚本时间（处理器慢四倍）', 数值: 中位数(打开们), 单位: 'ms', 上限: 300 },
  ];
};

export default 测量;
