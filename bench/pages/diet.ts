/*
 * Measures opening the diet page and the time from shutter press to frozen picture. Script time
 * for an ordinary account is set against opening the plan page, and an account with three years of
 * records against the ordinary one. The camera figure is divided by a yardstick taken at the
 * start. Each round opens a fresh page for every case and closes it before the next, so pages do
 * not compete for time.
 */
import type { Browser } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import type { 站点 } from '../../tests/site.ts';
import { 按标尺, type 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';
import { 量标尺, 量用时 } from '../yardstick.ts';
import { 打开计划 } from './plan.ts';

async function 记过三年(站: 站点): Promise<string> {
  const { token, userId } = await 站.账号('mid-plan', { phone: '13800000117' });
  // Days 7 to 1095 before the fixed date, three meals each, make 3,267 rows. The date is the one
  // the site's clock is set to, so the two have to change together.
  const sql = `insert into vorbel_diet_record
    (id, user_id, business_date, meal, food_name, amount_grams, calories, created_at, updated_at)
    with recursive 天(n) as (select 7 union all select n + 1 from 天 where n < 3 * 365)
    select lower(hex(randomblob(16))), ?, date('2026-12-26', -n || ' days'), value, '面', 300, 330, datetime(), datetime()
    from 天, json_each('["breakfast", "lunch", "dinner"]')`;
  const 管理员 = await 站.账号('administrator');
  const 回答 = await 站.请求('/api/admin-sqlite/execute-query', { sql, parameters: [userId] }, 管理员.token);
  if (回答.status !== 'success') throw new Error(`三年的记录没有放好：${JSON.stringify(回答)}`);
  return token;
}

/** 和打开计划一样地量：刚启动，从首页点过去，页面的代码也算在里面。 */
async function 打开饮食(浏览器: Browser, 站: 站点, 令牌: string) {
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌, 手机: {}, 摄像头: true })).newPage();
  // Waiting for the sounds as well as the quiet network keeps start-up loading out of the measured
  // stretch. The wait is registered together with the navigation so the response cannot slip past.
  await Promise.all([页.waitForResponse('**/sounds/**'), 页.goto('/', { waitUntil: 'networkidle' })]);
  const 栏 = await 页.getByRole('button', { name: '饮食', exact: true }).elementHandle();
  await 页.waitForTimeout(500);
  const { 脚本 } = await 量用时(页, async () => {
    // Set up before the click, because a quick response could arrive before a later wait begins.
    const 读完 = 页.waitForResponse((回答) => 回答.request().postData()?.includes('meal_photos') ?? false);
    await 栏?.evaluate((按钮: HTMLElement) => 按钮.click());
    await 读完;
    // The extra 300 ms lets the scripts that handle the response count too.
    await 页.waitForTimeout(300);
  });
  return { 页, 脚本 };
}

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const 标尺 = await 量标尺(浏览器, 多少);
  // The clock is set before any records or pages are made, so they all live on the same day.
  await 站.控制('clock', { at: '2026-12-26T15:00:00+08:00' });
  const 三年的令牌 = await 记过三年(站);
  const [计划, 一周, 三年, 快门]: [number[], number[], number[], number[]] = [[], [], [], []];
  for (let 回 = 0; 回 < 多少(3); 回 += 1) {
    const 对照 = await 打开计划(浏览器, 站);
    计划.push(对照.用时.脚本);
    await 对照.页.context().close();
    const 长的 = await 打开饮食(浏览器, 站, 三年的令牌);
    三年.push(长的.脚本);
    await 长的.页.context().close();
    const { 页, 脚本 } = await 打开饮食(浏览器, 站, (await 站.账号('mid-plan')).token);
    一周.push(脚本);
    await 页.getByRole('button', { name: '拍晚餐' }).click();
    const 按钮 = await 页.waitForSelector('[data-preview-ready] .camera-shutter');
    // Waiting for an animation frame first puts the click at a known point in a frame, and the
    // second wait lets that frame finish inside the timing.
    const { 点击那一帧 } = await 量用时(页, () =>
      按钮.evaluate(async (元素: HTMLElement) => {
        await new Promise(requestAnimationFrame);
        元素.click();
        // There is no await between the click and this check, so the video must be paused by the
        // click handler itself; pausing a moment later counts as a failure.
        if (!元素.closest('.food-camera')?.querySelector('video')?.paused) throw new Error('画面没有马上定住');
        await new Promise(requestAnimationFrame);
      }),
    );
    快门.push(点击那一帧);
    await 页.context().close();
  }
  // The first ratio is diet page over plan page: 90 ms against 60 ms gives 1.5, exactly the limit.
  return [
    { 名称: 'diet page: script to open it', 数值: 中位数(一周) / 中位数(计划), 单位: 'plan pages', 上限: 1.5 },
    {
      名称: 'diet page: three years of records / one week',
      数值: 中位数(三年) / 中位数(一周),
      单位: 'times',
      上限: 1.2,
    },
    按标尺('camera: from shutter to frozen picture', 中位数(快门), 标尺, 0.5),
  ];
};

export default 测量;
