/*
 * Starts the development page server and, unless `local` is given, a backend process before it.
 * The order of the top-level steps matters: each port is probed before its server starts, and the
 * backend must answer over HTTP before Vite is created. Signals are turned into process.exit, so
 * that the exit handler can stop the backend.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { createServer as 创建端口 } from 'node:net';
import { setTimeout as 等 } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { createServer } from 'vite';

const 只用本地 = process.argv.includes('local');
// Has to come before createServer, because the legal-pages plugin reads BUILD_TARGET from
// process.env.
if (只用本地) Object.assign(process.env, { BUILD_TARGET: 'pure-frontend', LOCAL_MODE: 'true' });

const { WEB_PORT = '36151', APP_PORT = '36150' } = process.env;

/** 先看一眼：否则回答的可能是别的程序，而不是我们刚启动的。 */
async function 要求端口空着(设置名: string, 端口: string, 主机: string): Promise<void> {
  const 试探 = 创建端口().listen(Number(端口), 主机);
  await once(试探, 'listening').catch(() => {
    console.error(`\n  Port ${端口} is taken: stop the program that holds it, or choose another with ${设置名}.\n`);
    process.exit(1);
  });
  // Closing is asynchronous; without this wait the real server could find the port still held by
  // the probe.
  await once(试探.close(), 'close');
}

async function 启动服务(): Promise<void> {
  await 要求端口空着('APP_PORT', APP_PORT, '127.0.0.1');
  // 改了替身或它用到的契约，就重新启动；改坏了，等着改好。
  const 参数 = [fileURLToPath(import.meta.resolve('tsx/cli')), 'watch', '--clear-screen=false', 'dev/remote/index.ts'];
  // 自成一组：Ctrl+C 只由这里转告一次，它才来得及收拾完。
  const 进程 = spawn(process.execPath, 参数, {
    stdio: ['ignore', 'inherit', 'inherit'],
    detached: true,
    env: { ...process.env, APP_PORT },
  });
  // 不管怎样结束，都不把它留在后面。
  process.once('exit', () => 进程.kill('SIGTERM'));
  // A backend that ends takes the page server with it; a death by signal has a null code and
  // counts as 1.
  进程.once('exit', (码) => process.exit(码 ?? 1));
  // An answer with an error status also counts as started, since fetch rejects just when no answer
  // comes.
  while (!(await fetch(`http://127.0.0.1:${APP_PORT}/`).catch(() => null))) await 等(100);
}

for (const 信号 of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(信号, () => process.exit(0));

await 要求端口空着('WEB_PORT', WEB_PORT, 'localhost');
if (!只用本地) await 启动服务();
const 页面服务器 = await createServer({ mode: process.env.NODE_ENV || 'development' });
await 页面服务器.listen();
console.log(`\n  Mirvo  http://localhost:${WEB_PORT}\n`);
