/*
 * Compares how long the plan takes to draw the day's tasks when the tracker's /watch requests are
 * answered and when they are left hanging. Both kinds of round alternate, and the result divides
 * the fastest silent round by the fastest answered one: 520 ms against 400 ms gives 1.3, just at
 * the limit.
 */
import type { Browser } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import type { 站点 } from '../../tests/site.ts';
import type { 页面测量 } from '../measure.ts';

/** 从点周卡到当天的任务出现。`不答`：跟踪器跟着看的，服务一件也不回。 */
async function 到当天(浏览器: Browser, 站: 站点, 令牌: string, 不答: boolean): Promise<number> {
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌, 少动: true })).newPage();
  await 页.goto('/', { waitUntil: 'networkidle' });
  await 页.route('**/api/**', (路) => {
    const 跟踪器的 = /\/watch$/.test(路.request().url());
    // A route that is neither continued nor aborted stays pending, so the page meets a silent
    // service and not a failed request.
    return 不答 && 跟踪器的 ? undefined : 路.continue();
  });
  const 毫秒 = await 页.getByRole('button', { name: '查看今天的协议' }).evaluate(async (卡: HTMLElement) => {
    const 开始 = performance.now();
    卡.click();
    for (;;) {
      const 根们: ParentNode[] = [document];
      // The list grows while it is walked: for...of also reaches shadow roots pushed during the
      // loop, so nested ones are searched too.
      for (const 根 of 根们) {
        if (根.querySelector('[data-task-id]')) return performance.now() - 开始;
        for (const { shadowRoot } of 根.querySelectorAll('*')) if (shadowRoot) 根们.push(shadowRoot);
      }
      await new Promise(requestAnimationFrame);
    }
  });
  await 页.context().close();
  return 毫秒;
}

/** 计划先画：跟踪器等不等得到回答，都是一样快。比的是各自最快的一回，别的进程只会让它变慢。 */
const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const { token } = await 站.账号('mid-plan');
  const [答, 不答]: [number[], number[]] = [[], []];
  for (let 回 = 0; 回 < 多少(4); 回 += 1) {
    答.push(await 到当天(浏览器, 站, token, false));
    不答.push(await 到当天(浏览器, 站, token, true));
  }
  const 名称 = `tracker: plan page draws the day, silent service / answering one (${Math.min(...答).toFixed(0)} ms)`;
  return [{ 名称, 数值: Math.min(...不答) / Math.min(...答), 单位: 'times', 上限: 1.3 }];
};

export default 测量;
