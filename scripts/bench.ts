import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build, preview } from 'vite';
import type { 读数, 页面测量 } from '../bench/measure.ts';
import type { 对比结果 } from '../bench/run-in-page';
import { 打开浏览器 } from '../tests/browser.ts';
import { type 构建种类, 构建页面, 站点 } from '../tests/site.ts';
import { 固定名脚本 } from './vite/fixed-scripts.ts';

declare const 全部比较: (筛选: string) => Promise<对比结果[]>;

const [筛选 = '', ...名字们] = process.argv.slice(2);
const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-bench-'));
const 浏览器 = await 打开浏览器();
const 判定 = (数值: number, 上限?: number) => (上限 === undefined ? {} : { limit: 上限, met: 数值 <= 上限 });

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
    await 页.waitForFunction('globalThis.全部比较');
    const 结果们 = await 页.evaluate((词) => 全部比较(词), 筛选);
    await 页.close();
    if (结果们.length === 0) return;
    console.table(
      结果们.map(({ 名称, 上限, 我们毫秒, 对照毫秒, 比值 }) => ({
        what: 名称,
        ours: `${我们毫秒.toFixed(1)} ms`,
        other: `${对照毫秒.toFixed(1)} ms`,
        ratio: 比值.toFixed(2),
        ...判定(比值, 上限),
      })),
    );
  } finally {
    await 服务器.close();
  }
}

/** 构建好的页面，照人用它的样子量；筛选词认的是文件名。 */
async function 量页面(): Promise<void> {
  const 站点们 = new Map<构建种类, 站点>();
  const 取站点 = async (种类: 构建种类 = 'web') => {
    const 站 = 站点们.get(种类) ?? (await 站点.打开(await 构建页面(种类, join(目录, 种类)), 种类));
    站点们.set(种类, 站);
    return 站;
  };
  const 读数们: 读数[] = [];
  try {
    for (const 文件 of readdirSync('bench/pages').filter((名) => 名.includes(筛选))) {
      const { default: 测量 } = (await import(`../bench/pages/${文件}`)) as { default: 页面测量 };
      读数们.push(...(await 测量({ 浏览器, 站点: 取站点, 名字们 })));
      await Promise.all(浏览器.contexts().map((人) => 人.close()));
    }
  } finally {
    await Promise.all([...站点们.values()].map((站) => 站.关闭()));
  }
  if (读数们.length === 0) return;
  console.table(
    读数们.map(({ 名称, 数值, 单位, 上限 }) => ({
      what: 名称,
      measured: `${数值.toFixed(2)} ${单位}`,
      ...判定(数值, 上限),
    })),
  );
}

try {
  await 并排比较();
  await 量页面();
} finally {
  await 浏览器.close();
  rmSync(目录, { recursive: true, force: true });
}
