/*
 * Opens the mascot stage in the demo gallery and reports script time per frame for three
 * programmes, measured against the yardstick. They share one page and come back as closures that
 * use it later. The exported 量脚本 does the timing, reading the page's script counter before and
 * after a piece of work.
 */
import type { Page } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 按标尺, type 页面测量 } from '../measure.ts';
import { 量标尺 } from '../yardstick.ts';

/** 最省的、最费的（每帧都要找贴地处）、每 0.2 秒换一次脸的。 */
const 节目们: [名称: string, 按钮: string, 每几帧再按?: number][] = [
  ['standing', '正常'],
  ['stuffed, lying down', '撑'],
  ['eating', 'holdEat', 30],
];

/** 量的是页面线程真正用掉的处理器时间：没有显卡的机器上，等显卡的时间不算脚本。 */
export async function 量脚本(页: Page, 做: () => Promise<unknown>): Promise<number> {
  const 会话 = await 页.context().newCDPSession(页);
  await 会话.send('Performance.enable', { timeDomain: 'threadTicks' });
  // A missing metric becomes NaN, so it can't pass for a cost of zero.
  const 读 = async () =>
    (await 会话.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'ScriptDuration')?.value ??
    Number.NaN;
  const 开始 = await 读();
  await 做();
  const 毫秒 = ((await 读()) - 开始) * 1000;
  await 会话.detach();
  return 毫秒;
}

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 帧数 = 多少(150);
  const 站 = await 站点();
  const 标尺 = await 量标尺(浏览器, 多少);
  const { token } = await 站.账号('administrator');
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌: token })).newPage();
  await 页.goto('/demo/index.html?tab=extended');
  await 页.getByRole('button', { name: '绒豆舞台' }).click();
  await 页.getByText('每帧脚本').waitFor({ timeout: 120_000 });
  const 按钮 = (name: string) => 页.locator('vorbel-mascot-stage').getByRole('button', { name, exact: true });
  // Without an interval the button is pressed at frame 0 alone; with 30 and 150 frames it is
  // pressed five times, at 0, 30, 60, 90 and 120.
  return 节目们.map(([什么, 名, 间隔 = 帧数]) => ({
    什么,
    async 量() {
      const 把手 = await 按钮(名).elementHandle();
      const 毫秒 = await 量脚本(页, async () =>
        把手?.evaluate(
          async (元素, [总数, 每隔]) => {
            for (let 帧 = 0; 帧 < 总数; 帧 += 1) {
              if (帧 % 每隔 === 0) (元素 as HTMLElement).click();
              await new Promise(requestAnimationFrame);
            }
          },
          [帧数, 间隔] as const,
        ),
      );
      // Puts the standing pose back for the next programme.
      await 按钮('正常').click();
      return [按标尺(`mascot, script a frame: ${什么}`, 毫秒 / 帧数, 标尺, 0.15)];
    },
  }));
};

export default 测量;
