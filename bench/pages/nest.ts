/*
 * Compares the nest's script time per frame with that of the mascot stage in the gallery, measured
 * the same way, then checks that the nest stops drawing once another tab is open. The gallery's
 * context is closed before the nest is set up, so the two don't run side by side.
 */
import type { Page } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 画面们 } from '../../tests/nest/screens.ts';
import { 布置状态 } from '../../tests/screens/state.ts';
import type { 测量环境, 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';
import { 量脚本 } from './mascot.ts';

const 等几帧 = (页: Page, 几帧: number) =>
  页.evaluate(async (总数) => {
    for (let 帧 = 0; 帧 < 总数; 帧 += 1) await new Promise(requestAnimationFrame);
  }, 几帧);

/** 取几段的中位数：头一回眨眼要画一张脸，不能算在每一帧头上。 */
export async function 每帧脚本(页: Page, 多少: 测量环境['多少']): Promise<number> {
  const 帧数 = 多少(25);
  // Two stretches, 50 frames when a stretch is 25, pass unmeasured first.
  await 等几帧(页, 2 * 帧数);
  const 各段: number[] = [];
  for (let 段 = 0; 段 < 多少(7); 段 += 1) 各段.push((await 量脚本(页, () => 等几帧(页, 帧数))) / 帧数);
  return 中位数(各段);
}

const 数绘制 = (页: Page) =>
  页.evaluate(async () => {
    let 次数 = 0;
    // Drawing is seen through calls to clear, so the result counts calls, not frames. The patch
    // stays on the page; a second call wraps the first one but starts its own count at 0.
    const 原来的 = WebGL2RenderingContext.prototype.clear;
    WebGL2RenderingContext.prototype.clear = function (位) {
      次数 += 1;
      原来的.call(this, 位);
    };
    for (let 帧 = 0; 帧 < 20; 帧 += 1) await new Promise(requestAnimationFrame);
    return 次数;
  });

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const { token } = await 站.账号('administrator');
  const 展台 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌: token })).newPage();
  await 展台.goto('/demo/index.html?tab=extended');
  await 展台.getByRole('button', { name: '绒豆舞台' }).click();
  await 展台.getByText('每帧脚本').waitFor({ timeout: 120_000 });
  const 展台上 = await 每帧脚本(展台, 多少);
  await 展台.context().close();

  // 手机自己的钟只改日期；测试工具的假钟连动画帧也接管，它的用时会算在小窝头上。
  const 状态 = { ...画面们.content, 手机: {} };
  const { 页, 走到 } = await 布置状态(浏览器, 站, 状态, undefined, { 少动: false });
  await 走到();
  const 小窝 = await 每帧脚本(页, 多少);
  // Unless drawing is seen here, a zero after leaving would prove nothing.
  if ((await 数绘制(页)) === 0) throw new Error('小窝开着也没有在画');
  await 页.getByRole('button', { name: '饮食', exact: true }).click();
  await 页.locator('vorbel-nest').waitFor({ state: 'hidden' });
  const 走开后 = await 数绘制(页);
  await 页.context().close();
  return [
    {
      名称: `script a frame: nest (${小窝.toFixed(2)} ms) / mascot in the gallery`,
      数值: 小窝 / 展台上,
      单位: 'times',
      上限: 1.5,
    },
    { 名称: 'nest still drawn from another tab', 数值: 走开后, 单位: 'frames', 上限: 0 },
  ];
};

export default 测量;
