import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build, preview } from 'vite';
import type { 页面测量 } from '../bench/measure.ts';
import type { 对比结果 } from '../bench/run-in-page';
import { 打开浏览器 } from '../tests/browser.ts';
import { type 构建种类, 构建页面, 站点 } from '../tests/site.ts';
import { 固定名脚本 } from './vite/fixed-scripts.ts';

declare const 列出对比: (筛选: string) => string[];
declare const 跑对比: (名: string) => Promise<对比结果[]>;

const [筛选 = '', ...名字们] = process.argv.slice(2);
const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-bench-'));
const 浏览器 = await 打开浏览器();

/** 整个要跑半小时：量好一行说一行，也说接下来是什么。 */
const 说接着量 = (什么: string) => console.log(`\n→ ${什么}`);
function 说量好了(名称: string, 量到的: string, 数值: number, 上限?: number): void {
  const 判定 = 上限 === undefined ? '' : `limit ${上限}${数值 <= 上限 ? '' : '  EXCEEDED'}`;
  console.log(`  ${名称.padEnd(72)} ${量到的.padStart(18)}  ${判定}`.trimEnd());
}

/** 我们的做法和对照的做法，在同一个页面里轮流跑。 */
async function 并排比较(): Promise<void> {
  const 公共 = { configFile: false, root: 'bench', logLevel: 'error' } as const;
  const outDir = join(目录, 'bench');
  await build({
    ...公共,
    publicDir: '../public',
    plugins: [固定名脚本({ __BUILD_SETTINGS__: '{}' })],
    build: { outDir, emptyOutDir: true, rolldownOptions: { input: 'bench/index.html' } },
  });
  const 服务器 = await preview({ ...公共, build: { outDir }, preview: { port: 0, host: '127.0.0.1' } });
  try {
    const 页 = await 浏览器.newPage();
    await 页.goto(服务器.resolvedUrls?.local[0] ?? '');
    await 页.waitForFunction('globalThis.跑对比');
    for (const 名 of await 页.evaluate((词) => 列出对比(词), 筛选)) {
      说接着量(名);
      for (const { 名称, 上限, 我们毫秒, 对照毫秒, 比值 } of await 页.evaluate((名) => 跑对比(名), 名)) {
        const 两边 = `${我们毫秒.toFixed(1)} / ${对照毫秒.toFixed(1)} ms`;
        说量好了(`${名称} (${两边})`, `${比值.toFixed(2)} times`, 比值, 上限);
      }
    }
    await 页.close();
  } finally {
    await 服务器.close();
  }
}

/** 构建好的页面，照人用它的样子量；筛选词认的是文件名。 */
async function 量页面(): Promise<void> {
  const 站点们 = new Map<构建种类, 站点>();
  const 取站点 = async (种类: 构建种类 = 'web') => {
    const 已有 = 站点们.get(种类);
    if (已有) return 已有;
    说接着量(`building the pages (${种类})`);
    const 站 = await 站点.打开(await 构建页面(种类, join(目录, 种类)), 种类);
    站点们.set(种类, 站);
    return 站;
  };
  try {
    for (const 文件 of readdirSync('bench/pages').filter((名) => 名.includes(筛选))) {
      const { default: 测量 } = (await import(`../bench/pages/${文件}`)) as { default: 页面测量 };
      说接着量(文件.replace('.ts', ''));
      const 量着的 = 测量({ 浏览器, 站点: 取站点, 名字们 });
      for await (const 一条 of 量着的 instanceof Promise ? await 量着的 : 量着的) {
        if (typeof 一条 === 'string') 说接着量(一条);
        else 说量好了(一条.名称, `${一条.数值.toFixed(2)} ${一条.单位}`, 一条.数值, 一条.上限);
      }
      await Promise.all(浏览器.contexts().map((人) => 人.close()));
    }
  } finally {
    await Promise.all([...站点们.values()].map((站) => 站.关闭()));
  }
}

try {
  await 并排比较();
  await 量页面();
} finally {
  await 浏览器.close();
  rmSync(目录, { recursive: true, force: true });
}
