/*
 * Measures opening the skin test from the profile page, and the longest main-thread task while a
 * large photo is handed in. Each round opens the plan as a reference, then opens the test and
 * passes that same page on to 交照片, so its context is closed only after the photo has been sent.
 * One generated JPEG serves all rounds. Opening is reported as a ratio to the plan page, the pause
 * against the yardstick.
 */
import type { Browser, Page } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 按 } from '../../tests/helpers.ts';
import type { 站点 } from '../../tests/site.ts';
import { 按标尺, type 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';
import { 量标尺, 量用时 } from '../yardstick.ts';
import { 打开计划 } from './plan.ts';

/** 4000 × 3000，满是噪点：和真照片一样难解码。 */
async function 造大照片(浏览器: Browser): Promise<Buffer> {
  const 页 = await 浏览器.newPage();
  const 地址 = await 页.evaluate(() => {
    const 画布 = Object.assign(document.createElement('canvas'), { width: 4000, height: 3000 });
    const 图 = new ImageData(4000, 3000);
    // Bytes 3, 7, 11 and so on are alpha and fully opaque; the colour bytes fall between 160 and
    // 200 at random.
    for (let 位 = 0; 位 < 图.data.length; 位 += 1) 图.data[位] = 位 % 4 === 3 ? 255 : 160 + Math.random() * 40;
    画布.getContext('2d')?.putImageData(图, 0, 0);
    return 画布.toDataURL('image/jpeg', 0.9);
  });
  await 页.close();
  // Only the part after the comma is base64; the prefix of the data URL must go first.
  return Buffer.from(地址.slice(地址.indexOf(',') + 1), 'base64');
}

/** 刚启动，从“我的”页过去，页面的代码也算在里面。 */
async function 打开测肤(浏览器: Browser, 站: 站点): Promise<{ 页: Page; 脚本: number }> {
  const { token } = await 站.账号('mid-plan');
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌: token, 手机: {} })).newPage();
  await Promise.all([页.waitForResponse('**/sounds/**'), 页.goto('/#profile', { waitUntil: 'networkidle' })]);
  await 页.waitForTimeout(500);
  const { 脚本 } = await 量用时(页, async () => {
    const 下一题的图 = 页.waitForResponse('**/skin-tzone-very-oily*');
    await 页.evaluate(() => location.assign('#skin-test'));
    await 下一题的图;
    await 页.waitForTimeout(300);
  });
  return { 页, 脚本 };
}

/** 从选好照片到发出去，主线程一口气最久被占了多少：动画就停这么久。 */
async function 交照片(页: Page, buffer: Buffer): Promise<number> {
  await 按(页, /^拍照智能分析/);
  await 按(页, '同意并继续');
  const 选文件 = 页.waitForEvent('filechooser');
  await 按(页, '相册');
  const 输入 = (await 选文件).element();
  // 先把文件放好再开始量：送进页面这件事本身很慢。
  await 输入.evaluate((元素) =>
    元素.getRootNode().addEventListener('change', (事件) => 事件.stopPropagation(), { capture: true, once: true }),
  );
  // Setting the files fires a change event, which the one-time capturing listener stops at the
  // root before the input's handlers see it. The change dispatched below finds that listener gone
  // and the file already in place, so only the page's own work is traced.
  await 输入.setInputFiles({ name: 'face.jpg', mimeType: 'image/jpeg', buffer });
  const { 最久的任务 } = await 量用时(页, () =>
    Promise.all([页.waitForRequest('**/skin/analyze'), 输入.dispatchEvent('change')]),
  );
  return 最久的任务;
}

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const [标尺, 照片] = [await 量标尺(浏览器, 多少), await 造大照片(浏览器)];
  const [计划, 测肤, 停顿]: [number[], number[], number[]] = [[], [], []];
  for (let 回 = 0; 回 < 多少(3); 回 += 1) {
    const 对照 = await 打开计划(浏览器, 站);
    计划.push(对照.用时.脚本);
    await 对照.页.context().close();
    const { 页, 脚本 } = await 打开测肤(浏览器, 站);
    测肤.push(脚本);
    停顿.push(await 交照片(页, 照片));
    await 页.context().close();
  }
  return [
    { 名称: 'skin test: script to open it', 数值: 中位数(测肤) / 中位数(计划), 单位: 'plan pages', 上限: 1.5 },
    按标尺('skin test: longest pause while shrinking a 12-megapixel photo', 中位数(停顿), 标尺, 2),
  ];
};

export default 测量;
