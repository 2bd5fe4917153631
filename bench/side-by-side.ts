/*
 * Builds the bench page with Vite, serves it locally and runs the comparisons inside it. The outer
 * 量 prepares the page and asks it for the names that match 筛选; each name becomes an item whose own
 * 量 runs that comparison later, in the same page.
 */
import { build, preview } from 'vite';
import { 固定名脚本 } from '../scripts/vite/fixed-scripts.ts';
import type { 一件, 测量环境 } from './measure.ts';
import type { 对比结果 } from './run-in-page.ts';

/**
 * These two exist only inside the bench page, where the functions given to evaluate run.
 */
declare const 列出对比: (筛选: string) => string[];
declare const 跑对比: (名: string, 最多几轮: number) => Promise<对比结果[]>;

/** 我们的做法和对照的做法，在同一个页面里轮流跑。 */
export const 并排比较 = ({ 浏览器, 多少 }: 测量环境, outDir: string, 筛选 = ''): 一件 => ({
  什么: 'side by side',
  async 量() {
    const 公共 = { configFile: false, root: 'bench', logLevel: 'error' } as const;
    await build({
      ...公共,
      publicDir: '../public',
      plugins: [固定名脚本({ __BUILD_SETTINGS__: '{}' })],
      build: { outDir, emptyOutDir: true, rolldownOptions: { input: 'bench/index.html' } },
    });
    const 服务器 = await preview({ ...公共, build: { outDir }, preview: { port: 0, host: '127.0.0.1' } });
    const 页 = await 浏览器.newPage();
    // The returned items still need the page after the outer 量 ends, so the server lives as long
    // as the page does.
    页.once('close', () => 服务器.close());
    await 页.goto(服务器.resolvedUrls?.local[0] ?? '');
    await 页.waitForFunction('globalThis.跑对比');
    const 名们 = await 页.evaluate((词) => 列出对比(词), 筛选);
    return 名们.map((名) => ({
      什么: 名,
      async 量() {
        const 结果们 = await 页.evaluate(([名, 最多几轮]) => 跑对比(名, 最多几轮), [名, 多少(1000)] as const);
        return 结果们.map(({ 名称, 上限, 我们毫秒, 对照毫秒, 比值 }) => ({
          ...{ 名称: `${名称} (${我们毫秒.toFixed(1)} / ${对照毫秒.toFixed(1)} ms)`, 数值: 比值 },
          ...{ 单位: 'times', 上限 },
        }));
      },
    }));
  },
});
