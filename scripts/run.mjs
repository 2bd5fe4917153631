// 唯一不经编译就能跑的脚本：先把依赖装好，再交给同名的 TypeScript 脚本。
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const 根 = fileURLToPath(new URL('..', import.meta.url));
const 已装记录 = `${根}node_modules/.package-lock.json`;

/** 装过的版本和锁文件不一致就重装：切换分支后不必记得自己动手。 */
function 依赖齐全() {
  if (!existsSync(已装记录)) return false;
  const 已装 = JSON.parse(readFileSync(已装记录, 'utf8')).packages;
  const 应装 = JSON.parse(readFileSync(`${根}package-lock.json`, 'utf8')).packages;
  // Optional and peer packages may be absent, and the empty name is the project itself, so none of
  // these forces an install.
  return Object.entries(应装).every(
    ([名, 项]) => 名 === '' || 项.optional || 项.peer || 已装[名]?.version === 项.version,
  );
}

if (!依赖齐全()) {
  console.log('Installing the dependencies…');
  const { status } = spawnSync('npm', ['ci', '--include=dev', '--no-fund', '--no-audit', '--loglevel=error'], {
    cwd: 根,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  // A failed install ends here with npm's own code, before the script could start on incomplete
  // dependencies.
  if (status !== 0) process.exit(status ?? 1);
}

const [命令, ...参数] = process.argv.slice(2);
const 子进程 = spawn(process.execPath, ['--import', 'tsx', `scripts/${命令}.ts`, ...参数], {
  cwd: 根,
  stdio: 'inherit',
});
// 终端已把 Ctrl+C 发给整组进程；这里只等子进程收拾完。
process.on('SIGINT', () => {});
// A SIGTERM sent to this process alone has to be handed on, or the child would go on running.
process.on('SIGTERM', () => 子进程.kill('SIGTERM'));
// 码 is null when a signal ended the child; SIGINT then counts as a normal end with 0, any other
// signal as 1.
子进程.on('exit', (码, 信号) => process.exit(码 ?? (信号 === 'SIGINT' ? 0 : 1)));
