/*
 * Makes a temporary checkout of HEAD, lays the named paths over it as they stand in the working
 * tree, links the installed packages and runs the chosen steps inside it. Paths are taken from the
 * current directory, so it has to be started at the repository root. A failing step sets the exit
 * code but does not keep the later ones from running.
 */
import { execFileSync, spawnSync } from 'node:child_process';
import { cpSync, existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, relative, resolve } from 'node:path';
import { parseArgs } from 'node:util';

/**
 * HEAD 加上这几个路径现在的样子，放在一个单独的文件夹里试：别人改到一半的文件碍不着。
 * npm run try -- web/app/home tests/home                   检查，再跑这些路径下的测试
 * npm run try -- web/app/home --no-check --no-tests --screens home --two    --screens 后面的都交给 screens
 */
const 参数 = process.argv.slice(2);
/**
 * Cut by hand because parseArgs is strict and would throw on options meant for the screens script.
 */
const 分界 = 参数.includes('--screens') ? 参数.indexOf('--screens') : 参数.length;
const { values: 选了, positionals } = parseArgs({
  args: 参数.slice(0, 分界),
  allowPositionals: true,
  options: { 'no-check': { type: 'boolean' }, 'no-tests': { type: 'boolean' } },
});
/**
 * Relative to itself the root is an empty string, which git refuses as a path, so it is written as
 * a dot.
 */
const 路径们 = positionals.map((路径) => relative('.', 路径) || '.');
if (路径们.length === 0) throw new Error('Which paths? For example: npm run try -- web/app/home tests/home');

/**
 * 2 ** 26 bytes is 64 MiB; a long file list could overflow the default buffer and make the call
 * throw.
 */
const git = (...参数: string[]) => execFileSync('git', 参数, { encoding: 'utf8', maxBuffer: 2 ** 26 });
/**
 * With -z git ends each name with NUL and leaves it unquoted, so Chinese names and spaces come
 * through intact. The piece after the last NUL is empty and is filtered out.
 */
const 列出 = (命令: string, ...参数: string[]) =>
  git(命令, '-z', ...参数)
    .split('\0')
    .filter(Boolean);
const 文件们 = 路径们.flatMap((路径) => {
  // The HEAD list brings in files since removed from the index as well, so that their deletion is
  // tried too; the second list brings in new files that git does not ignore.
  const 下面的 = [
    ...列出('ls-tree', '-r', '--name-only', 'HEAD', '--', 路径),
    ...列出('ls-files', '--cached', '--others', '--exclude-standard', '--', 路径),
  ];
  if (下面的.length === 0) throw new Error(`No such path: ${路径}`);
  return 下面的;
});

const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-try-'));
// Registered before the clone, so a failure in any later step still removes the folder.
process.once('exit', () => rmSync(目录, { recursive: true, force: true }));
// Ctrl+C 先停下正在跑的那一步，这里留着收拾。
for (const 信号 of ['SIGINT', 'SIGTERM']) process.on(信号, () => {});
// --shared borrows this repository's objects instead of copying them, and the files are written by
// the checkout that follows.
git('clone', '--quiet', '--shared', '--no-checkout', '.', 目录);
git('-C', 目录, 'checkout', '--quiet', '--detach', git('rev-parse', 'HEAD').trim());
// The two lists overlap, hence the Set. A file that is gone here is deleted in the checkout, where
// HEAD put it back.
for (const 文件 of new Set(文件们)) {
  if (existsSync(文件)) cpSync(文件, join(目录, 文件));
  else rmSync(join(目录, 文件), { force: true });
}
// 库是共用的，缓存各是各的。
mkdirSync(join(目录, 'node_modules'));
// Links are made one by one inside a real folder: a cache that a tool writes under node_modules
// then lands in the checkout, not in the shared installation.
for (const 名 of readdirSync('node_modules').filter((名) => 名 === '.bin' || !名.startsWith('.'))) {
  symlinkSync(resolve('node_modules', 名), join(目录, 'node_modules', 名));
}

const 测试们 = [...new Set(文件们)].filter((文件) => 文件.endsWith('.test.ts') && existsSync(文件));
const 脚本 = (名: string) => ['--import', 'tsx', `scripts/${名}.ts`];
/**
 * Steps that were not chosen are false and get filtered out below. Screens are written to an
 * absolute path in the real repository, because the checkout is deleted at exit.
 */
const 步骤们 = [
  !选了['no-check'] && 脚本('check'),
  !选了['no-tests'] && 测试们.length > 0 && ['node_modules/vitest/vitest.mjs', 'run', '--maxWorkers=2', ...测试们],
  分界 < 参数.length && [...脚本('screens'), '--out', resolve('.data/screens'), ...参数.slice(分界 + 1)],
];
if (!选了['no-tests'] && 测试们.length === 0) console.log('There are no tests under these paths.');
for (const 步骤 of 步骤们.filter((步骤) => 步骤 !== false)) {
  const { status, signal } = spawnSync(process.execPath, 步骤, { cwd: 目录, stdio: 'inherit' });
  if (status !== 0) process.exitCode = 1;
  // Ctrl+C reaches the running step, not this script's own exit, so the signal on the step is what
  // tells the loop to stop.
  if (signal) break;
}
