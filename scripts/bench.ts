/*
 * Runs the benchmarks: first the side-by-side comparisons, then each page measurement whose file
 * name contains the filter, all in one browser and one temporary folder. Results are printed as
 * they come, and failures are collected for the end.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { 准备站点们, type 测量环境, type 读数, 逐件量, type 页面测量 } from '../bench/measure.ts';
import { 并排比较 } from '../bench/side-by-side.ts';
import { 打开浏览器 } from '../tests/browser.ts';
import { 构建页面 } from '../tests/site.ts';

/**
 * The first argument is the filter, and an empty one matches everything; the rest are passed on as
 * names.
 */
const [筛选 = '', ...名字们] = process.argv.slice(2);
const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-bench-'));
const 浏览器 = await 打开浏览器({ 完整: true });
const 没量成的: string[] = [];

/** 整个要跑半小时：量好一行说一行，也说接下来是什么。 */
const 接着量 = (什么: string) => console.log(`\n→ ${什么}`);
function 量好了({ 名称, 数值, 单位, 上限 }: 读数): void {
  // A limit of 10 with a value of 12.5 prints EXCEEDED, but only unmeasured items change the exit
  // code.
  const 判定 = 上限 === undefined ? '' : `limit ${上限}${数值 <= 上限 ? '' : '  EXCEEDED'}`;
  console.log(`  ${名称.padEnd(72)} ${`${数值.toFixed(2)} ${单位}`.padStart(18)}  ${判定}`.trimEnd());
}
function 没量成(什么: string, 错误: unknown): void {
  console.log('  NOT MEASURED:', 错误);
  没量成的.push(什么);
}

const 站点们 = 准备站点们((种类) => {
  接着量(`building the pages (${种类})`);
  return 构建页面(种类, join(目录, 种类));
});
const 环境: 测量环境 = { 浏览器, 站点: 站点们.取, 名字们, 多少: (平时) => 平时 };

try {
  const 说 = { 接着量, 量好了, 没量成 };
  await 逐件量(浏览器, 并排比较(环境, join(目录, 'bench'), 筛选), 说);
  // 构建好的页面，照人用它的样子量；筛选词认的是文件名。
  for (const 文件 of readdirSync('bench/pages').filter((名) => 名.includes(筛选))) {
    // The module is imported only when 量 is called, not while the list is being walked.
    const 量 = async () => ((await import(`../bench/pages/${文件}`)) as { default: 页面测量 }).default(环境);
    await 逐件量(浏览器, { 什么: 文件.replace('.ts', ''), 量 }, 说);
  }
} finally {
  // Browser and sites are closed before the folder holding the built pages is deleted.
  await Promise.all([浏览器.close(), 站点们.关闭()]);
  rmSync(目录, { recursive: true, force: true });
}
if (没量成的.length > 0) {
  console.log(`\nNot measured:\n  ${没量成的.join('\n  ')}`);
  process.exitCode = 1;
}
