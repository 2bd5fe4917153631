import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { 准备浏览器, 启动参数 } from './scripts/browser.ts';
import { 固定名脚本 } from './scripts/vite/fixed-scripts.ts';
import { 页面样式 } from './scripts/vite/page-style.ts';

const define = { __BUILD_SETTINGS__: JSON.stringify({ NODE_ENV: 'test' }) };
/** 浏览器里的测试和机器抢时间：CI 上给第二次机会，报告里标着 retry，看到了就去修。 */
const retry = process.env.CI ? 1 : 0;
const 排除 = ['node_modules/**', 'dist/**'];

/** 三种测试：x.test.ts 在 Node 里，x.browser.test.ts 在真浏览器里，tests/ 走遍构建好的页面。一种跑完再跑下一种，免得互相拖慢。 */
export default defineConfig({
  test: {
    projects: [
      {
        define,
        test: {
          name: 'node',
          sequence: { groupOrder: 0 },
          include: ['**/*.test.ts'],
          exclude: [...排除, '**/*.browser.test.ts', 'tests/**'],
        },
      },
      {
        define,
        plugins: [页面样式(), 固定名脚本(define)],
        test: {
          name: 'browser',
          retry,
          sequence: { groupOrder: 1 },
          maxWorkers: 4,
          include: ['**/*.browser.test.ts'],
          exclude: 排除,
          setupFiles: ['./tests/browser-setup.ts'],
          expect: { poll: { timeout: 10_000 } },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 390, height: 844 },
            provider: playwright({ launchOptions: { executablePath: 准备浏览器(), args: 启动参数 } }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        define,
        test: {
          name: 'journeys',
          retry,
          sequence: { groupOrder: 2 },
          include: ['tests/**/*.test.ts'],
          maxWorkers: 5,
          globalSetup: ['./tests/built-pages.ts'],
          expect: { poll: { timeout: 15_000 } },
          testTimeout: 90_000,
          hookTimeout: 60_000,
        },
      },
    ],
  },
});
