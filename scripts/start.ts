import { type ChildProcess, spawn } from 'node:child_process';
import { createServer } from 'vite';

const 只用本地 = process.argv.includes('local');
process.env.APP_ENV ??= 'development';
if (只用本地) Object.assign(process.env, { BUILD_TARGET: 'pure-frontend', LOCAL_MODE: 'true' });

const { WEB_PORT = '36151', APP_PORT = '36150' } = process.env;
let 服务进程: ChildProcess | undefined;

async function 等待服务(地址: string): Promise<void> {
  for (let 次数 = 0; 次数 < 200; 次数 += 1) {
    if (服务进程?.exitCode !== null) throw new Error('服务没有启动，原因见上面的输出');
    const 有回答 = await fetch(地址).then(
      () => true,
      () => false,
    );
    if (有回答) return;
    await new Promise((完成) => setTimeout(完成, 100));
  }
  throw new Error(`服务没有回答：${地址}`);
}

if (!只用本地) {
  服务进程 = spawn(process.execPath, ['--import', 'tsx', 'dev/remote/index.ts'], {
    stdio: 'inherit',
    env: { ...process.env, APP_PORT },
  });
  // 不管怎样结束（页面的端口被占了也算），都不把它留在后面。
  process.once('exit', () => 服务进程?.kill('SIGTERM'));
  await 等待服务(`http://127.0.0.1:${APP_PORT}/`);
}
const 页面服务器 = await createServer();
await 页面服务器.listen();
console.log(`\n  绒豆协议  http://localhost:${WEB_PORT}\n`);

async function 停止(): Promise<void> {
  await 页面服务器.close();
  process.exit(0);
}
process.once('SIGINT', () => void 停止());
process.once('SIGTERM', () => void 停止());
