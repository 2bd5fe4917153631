/*
 * Takes pictures of app screens in the chosen variants and lays them out on contact sheets saved
 * as PNG files. The names and switches decide the cells, the cells are grouped into sheets, and
 * for each sheet the states are set up and shot one after another. The shots are then placed in a
 * small HTML page, which is itself photographed.
 */
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import type { Browser } from 'playwright';
import { 打开浏览器 } from '../tests/browser.ts';
import { 查画面, 等画面落定 } from '../tests/screens/inspect.ts';
import { 找画面 } from '../tests/screens/list.ts';
import { 两个对角, 全部变体, type 变体, 尺寸, 布置状态, type 画面状态 } from '../tests/screens/state.ts';
import { 构建页面, 站点 } from '../tests/site.ts';

/**
 * npm run screens -- plan home/new     每种状态一张图：两种大小、主题和语言
 * npm run screens -- plan --two        只看两个对角，四种状态一张图
 * --zh --en --light --dark --large --small 只留这一面；--check 也说出旅程会查到的毛病；--list 只列名字
 */
const 开关 = { type: 'boolean' } as const;
const { values: 选了, positionals: 名字们 } = parseArgs({
  allowPositionals: true,
  options: {
    ...{ two: 开关, check: 开关, list: 开关, out: { type: 'string', default: '.data/screens' } as const },
    ...{ zh: 开关, en: 开关, light: 开关, dark: 开关, large: 开关, small: 开关 },
  },
});
const 各面 = ({ 小, 深色, 英文 }: 变体) =>
  [小 ? 'small' : 'large', 深色 ? 'dark' : 'light', 英文 ? 'en' : 'zh'] as const;
const 反面 = { small: 'large', large: 'small', dark: 'light', light: 'dark', en: 'zh', zh: 'en' } as const;
/**
 * A face is dropped only when its opposite was chosen and it was not: --zh drops the English
 * variants, while --zh --en or neither keeps both.
 */
const 变体们 = (选了.two ? 两个对角 : 全部变体).filter((变体) => 各面(变体).every((面) => 选了[面] || !选了[反面[面]]));
if (变体们.length === 0) throw new Error('These switches together leave nothing');

type 格子 = { 名: string; 状态: 画面状态; 变体: 变体 };
const 标题 = ({ 名, 变体 }: 格子) => `${名} · ${各面(变体).join(' ')}`;

/** 一张图要一眼看得清：手机八格，桌面四格，不同的区域不同图。 */
function 分成几张(格子们: 格子[]): 格子[][] {
  const 张们: 格子[][] = [];
  const 类 = (格?: 格子) => `${格?.名.split('/')[0]} ${格?.状态.桌面 ?? false}`;
  for (const 格 of 格子们) {
    const 上一张 = 张们.at(-1);
    // Only neighbouring cells share a sheet: nine phone cells of one area make sheets of 8 and 1,
    // and a change of area or between phone and desktop starts a new one.
    if (上一张 && 类(上一张[0]) === 类(格) && 上一张.length < (格.状态.桌面 ? 4 : 8)) 上一张.push(格);
    else 张们.push([格]);
  }
  return 张们;
}

/** 走不到的状态也拍下来：停在哪里，一看就知道。 */
async function 拍(浏览器: Browser, 站: 站点, 格: 格子): Promise<string> {
  const 台 = await 布置状态(浏览器, 站, 格.状态, 格.变体);
  const 毛病们: string[] = [];
  // A failure to arrive is kept as a trouble instead of being thrown, so the picture is still
  // taken.
  await 台.走到().catch((错误: Error) => 毛病们.push(`not reached: ${错误.message}`, ...台.错误们));
  await 等画面落定(台.页);
  const 图 = await 台.页.screenshot();
  // The further inspection runs only on a state that was reached.
  if (选了.check && 毛病们.length === 0) 毛病们.push(...(await 查画面(台, 格.状态)));
  await 台.页.context().close();
  for (const 毛病 of 毛病们) console.error(`✗ ${标题(格)}  ${毛病}`);
  // Setting exitCode instead of exiting lets the remaining sheets be made and the browser and site
  // be closed.
  if (毛病们.length > 0) process.exitCode = 1;
  else if (选了.check) console.log(`✓ ${标题(格)}`);
  const 宽 = 尺寸(格.状态, 格.变体).宽 * (格.状态.桌面 ? 0.75 : 1);
  return `<div>${毛病们.length > 0 ? '✗ ' : ''}${标题(格)}<br><img width="${宽}" src="data:image/png;base64,${图.toString('base64')}"></div>`;
}

async function 出一张(浏览器: Browser, 站: 站点, 张: 格子[]): Promise<void> {
  const 图们: string[] = [];
  for (const 格 of 张) 图们.push(await 拍(浏览器, 站, 格));
  const [头] = 张 as [格子];
  // Only faces shared by the whole sheet go into its name: large Chinese cells of home/new and one
  // other screen, in both themes, give home-new+1.large.zh.png.
  const 都有的面 = 各面(头.变体).filter((面) => 张.every(({ 变体 }) => 各面(变体).includes(面)));
  const 其余 = new Set(张.map(({ 名 }) => 名)).size - 1;
  const path = join(选了.out, `${[头.名.replace('/', '-') + (其余 ? `+${其余}` : ''), ...都有的面].join('.')}.png`);
  const 列数 = Math.min(张.length, 头.状态.桌面 ? 2 : 4);
  const 页 = await 浏览器.newPage();
  await 页.setContent(
    `<body style="display: inline-grid; grid-template-columns: repeat(${列数}, max-content); gap: 8px; margin: 0;
      padding: 8px; background: #666; color: #fff; font: 14px/20px sans-serif">${图们.join('')}`,
  );
  await 页.locator('body').screenshot({ path });
  await 页.close();
  console.log(path);
}

const 画面们 = await 找画面(...名字们);
if (选了.list) {
  for (const [名] of 画面们) console.log(名);
} else {
  const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-screens-'));
  // The site serves from this folder until the end, so it is removed on exit, where only
  // synchronous work still runs.
  process.once('exit', () => rmSync(目录, { recursive: true, force: true }));
  mkdirSync(选了.out, { recursive: true });
  // The site opens on a folder that is still being filled; waiting for all three ensures the pages
  // are built before the first shot.
  const [站, 浏览器] = await Promise.all([站点.打开(目录), 打开浏览器({ 完整: true }), 构建页面('web', 目录)]);
  try {
    const 格子们 = 画面们.flatMap(([名, 状态]) => 变体们.map((变体) => ({ 名, 状态, 变体 })));
    for (const 张 of 分成几张(格子们)) await 出一张(浏览器, 站, 张);
  } finally {
    await Promise.all([浏览器.close(), 站.关闭()]);
  }
}
