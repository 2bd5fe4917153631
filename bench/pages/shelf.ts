/*
 * Measures two costs of the shelf: the script time of opening it from the diet page, and the time
 * of looking up pairing reminders for 100 products. Opening is divided by the script time of
 * opening the plan page in the same round, while the lookup is set against the yardstick. Plan and
 * shelf take turns, and each context is closed before the next trace starts, because a trace
 * covers the whole browser.
 */
import type { Browser } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 添到架上 } from '../../tests/shelf/steps.ts';
import type { 站点 } from '../../tests/site.ts';
import { 查找搭配提醒 } from '../../web/app/diet/shelf/pairing.ts';
import { 按标尺, type 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';
import { 量标尺, 量用时 } from '../yardstick.ts';
import { 打开计划 } from './plan.ts';

const 基底 = [
  'Butylene Glycol',
  '辛酸/癸酸甘油三酯',
  'Cetearyl Alcohol',
  '积雪草（CENTELLA ASIATICA）提取物',
  '乳酸钠',
];
const 活性 = ['Retinol', '水杨酸', 'Glycolic Acid', '抗坏血酸', '烟酰胺', 'Zinc Oxide', '泛醇', 'Squalane'];
/**
 * 59 fillers plus one active make 60 ingredients. Product 7 starts with 'Cetearyl Alcohol-0' (7 %
 * 5 = 2) and ends with 'Squalane' (7 % 8 = 7).
 */
const 一百件 = () =>
  Array.from({ length: 100 }, (_, 序) => ({
    ...{ id: `p${序}`, type: 'skincare' as const, name: `产品 ${序}` },
    ingredients: [...Array.from({ length: 59 }, (_, 位) => `${基底[(序 + 位) % 5]}-${位}`), 活性[序 % 8] ?? ''],
  }));

/** 每回都是新的成分表，没有缓存可用。 */
function 找遍提醒(): number {
  // Built before the clock starts, so only the 100 lookups are timed.
  const 架子 = 一百件();
  const 起 = performance.now();
  for (const 一件 of 架子) 查找搭配提醒(一件, 架子);
  return performance.now() - 起;
}

/** 刚启动，从饮食页点过去，页面的代码也算在里面。 */
async function 打开架子(浏览器: Browser, 站: 站点): Promise<number> {
  const { token } = await 站.账号('mid-plan');
  await 添到架上(站, token, 一百件().slice(0, 2));
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌: token, 手机: {} })).newPage();
  await Promise.all([页.waitForResponse('**/sounds/**'), 页.goto('/#diet', { waitUntil: 'networkidle' })]);
  // Looked up before the trace, because searching for a button also spends the page's processor
  // time.
  const 入口 = await 页.getByRole('button', { name: /^护肤架/ }).elementHandle();
  await 页.waitForTimeout(500);
  const { 脚本 } = await 量用时(页, async () => {
    // Registered before the click, so a quick answer can't be missed.
    const 读完 = 页.waitForResponse((回答) => 回答.request().postData()?.includes('includeUsedUp') ?? false);
    await 入口?.evaluate((按钮: HTMLElement) => 按钮.click());
    await 读完;
    await 页.waitForTimeout(300);
  });
  await 页.context().close();
  return 脚本;
}

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const 标尺 = await 量标尺(浏览器, 多少);
  const [计划, 架子]: [number[], number[]] = [[], []];
  for (let 回 = 0; 回 < 多少(3); 回 += 1) {
    const 对照 = await 打开计划(浏览器, 站);
    计划.push(对照.用时.脚本);
    await 对照.页.context().close();
    架子.push(await 打开架子(浏览器, 站));
  }
  return [
    {
      名称: 'shelf: script to open it with 12 products',
      数值: 中位数(架子) / 中位数(计划),
      单位: 'plan pages',
      上限: 1.5,
    },
    按标尺(
      'shelf: pairing reminders of 100 products, 60 ingredients each',
      中位数(Array.from({ length: 多少(9) }, 找遍提醒)),
      标尺,
      1,
    ),
  ];
};

export default 测量;
