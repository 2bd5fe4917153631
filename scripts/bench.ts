import { chromium } from 'playwright';
import { build, preview } from 'vite';
import type { 对比结果 } from '../bench/run-in-page';
import { 准备浏览器, 启动参数 } from './browser.ts';
import { 固定名脚本 } from './vite/fixed-scripts.ts';

declare const 全部比较: (筛选: string) => Promise<对比结果[]>;

const 输出 = 'node_modules/.cache/bench';
const 公共 = { configFile: false, root: 'bench', logLevel: 'error' } as const;
const 筛选 = process.argv[2] ?? '';

await build({
  ...公共,
  publicDir: false,
  plugins: [固定名脚本({ __BUILD_SETTINGS__: '{}' })],
  build: {
    outDir: `../${输出}`,
    emptyOutDir: true,
    rolldownOptions: { input: 'bench/index.html' },
  },
});
const 服务器 = await preview({ ...公共, build: { outDir: `../${输出}` }, preview: { port: 0, host: '127.0.0.1' } });
const 浏览器 = await chromium.launch({ executablePath: 准备浏览器(), args: 启动参数 });
try {
  const 页 = await 浏览器.newPage();
  await 页.goto(服务器.resolvedUrls?.local[0] ?? '');
  await 页.waitForFunction('globalThis.全部比较');
  const 结果们 = await 页.evaluate((词) => 全部比较(词), 筛选);
  console.table(
    结果们.map(({ 名称, 上限, 我们毫秒, 对照毫秒, 比值 }) => ({
      名称,
      我们: `${我们毫秒.toFixed(1)} ms`,
      对照: `${对照毫秒.toFixed(1)} ms`,
      比值: 比值.toFixed(2),
      上限,
      达到: 比值 <= 上限 ? '是' : '否',
    })),
  );
} finally {
  await 浏览器.close();
  await 服务器.close();
}
