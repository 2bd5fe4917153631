/*
 * Gives Vitest four projects and shares the machine's cores among them. Projects with the same
 * groupOrder run together: node comes first, browser second, then journeys and plain side by side.
 * The last two take retries, workers and global setup from one object and differ in the files they
 * pick and in REMOTE_PLAIN. An unhandled error counts unless its message says that something has
 * been closed or disposed.
 */
import { availableParallelism } from 'node:os';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { 准备省事的浏览器, 启动参数 } from './scripts/browser.ts';
import { 固定名脚本 } from './scripts/vite/fixed-scripts.ts';
import { 页面样式 } from './scripts/vite/page-style.ts';
import { 久的先跑 } from './tests/order.ts';

/**
 * The tests get this one fixed setting, so variables in the shell that starts them do not reach
 * the code by this way.
 */
const define = { __BUILD_SETTINGS__: JSON.stringify({ NODE_ENV: 'test' }) };
/** 浏览器里的测试和机器抢时间，有第二次机会；用上了的，小结里写着，看到了就去修。 */
const retry = 1;
/** 时限只为停住死等的测试：忙着的机器慢上几倍，不算错。 */
const 时限 = { testTimeout: 600_000, hookTimeout: 600_000, expect: { poll: { timeout: 60_000 } } };
/** 假的钟都从这个中午走起：不论几点跑，都不会走着走着过了凌晨三点。 */
const fakeTimers = { now: new Date(2026, 2, 4, 12).getTime() };
/** 几个一起跑，随机器有几个核：浏览器挤在一起，谁都走不动。 */
const 核 = availableParallelism();
/**
 * A project's exclude replaces Vitest's default list, so node_modules has to be named again.
 */
const 排除 = ['node_modules/**', 'dist/**'];
/**
 * Leaves one core free but keeps two workers at least: 8 cores give 7, and 1 or 2 cores give 2.
 * Both projects in group 2 spread this object, and must, because Vitest refuses different
 * maxWorkers within one groupOrder.
 */
const 旅程 = { retry, maxWorkers: Math.max(2, 核 - 1), globalSetup: ['./tests/built-pages.ts'], ...时限 };

/** 三种测试：x.test.ts 在 Node 里，x.browser.test.ts 在真浏览器里，tests/ 走遍构建好的页面。一种跑完再跑下一种，免得互相拖慢。 */
export default defineConfig({
  test: {
    reporters: ['default', './scripts/test-summary.ts'],
    sequence: { sequencer: 久的先跑 },
    // 旅程走完、页面关了，替它转手的请求还在路上：那不是错。
    onUnhandledError: ({ message }) => !/has been (closed|disposed)/.test(message),
    projects: [
      {
        define,
        test: {
          name: 'node',
          fakeTimers,
          ...时限,
          sequence: { groupOrder: 0 },
          maxWorkers: 核,
          include: ['**/*.test.ts'],
          exclude: [...排除, '**/*.browser.test.ts', 'tests/**'],
        },
      },
      {
        define,
        plugins: [页面样式(), 固定名脚本(define)],
        test: {
          name: 'browser',
          fakeTimers,
          retry,
          sequence: { groupOrder: 1 },
          maxWorkers: Math.ceil(核 * 0.6),
          include: ['**/*.browser.test.ts'],
          exclude: 排除,
          setupFiles: ['./tests/browser-setup.ts'],
          ...时限,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 390, height: 844 },
            provider: playwright({ launchOptions: { executablePath: 准备省事的浏览器(), args: 启动参数 } }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        define,
        test: {
          name: 'journeys',
          sequence: { groupOrder: 2 },
          include: ['tests/**/*.test.ts'],
          ...旅程,
        },
      },
      // 每块地方的主要一趟，在只照约定答话的服务上再走一遍。
      {
        define,
        test: {
          name: 'plain',
          sequence: { groupOrder: 2 },
          include: ['tests/*/main.test.ts'],
          env: { REMOTE_PLAIN: '1' },
          ...旅程,
        },
      },
    ],
  },
});
