/*
 * Runs the source checks and then vitest as child processes, so that a failed check saves the
 * longer step. The first failure ends the run with that step's exit code.
 */
import { spawnSync } from 'node:child_process';
import { 准备浏览器 } from './browser.ts';

const CHROMIUM = 准备浏览器();
/** 平常只走每块地方的主要一趟，`npm test all` 全走。 */
const 不走的 = process.argv[2] === 'all' ? [] : ['--exclude=tests/*/!(main).test.ts', '--project=!plain'];
const 步骤们 = [
  ['--import', 'tsx', 'scripts/check.ts'],
  ['node_modules/vitest/vitest.mjs', 'run', ...不走的],
];
for (const 参数 of 步骤们) {
  const { status } = spawnSync(process.execPath, 参数, { stdio: 'inherit', env: { ...process.env, CHROMIUM } });
  // A step ended by a signal has a null status, which becomes 1.
  if (status !== 0) process.exit(status ?? 1);
}
