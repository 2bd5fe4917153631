import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build, type PreviewServer, preview } from 'vite';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  export interface ProvidedContext {
    /** 构建好的页面，后面是服务的替身。 */
    页面地址: string;
    /** 同样的页面，由页面里的服务回答。 */
    本地页面地址: string;
  }
}

async function 找空闲端口(): Promise<number> {
  const 占着 = createServer().listen(0);
  await new Promise((完成) => 占着.once('listening', 完成));
  const 地址 = 占着.address();
  await new Promise((完成) => 占着.close(完成));
  if (typeof 地址 !== 'object' || !地址) throw new Error('找不到空闲端口');
  return 地址.port;
}

async function 启动服务(端口: number, 数据目录: string): Promise<ChildProcess> {
  const 环境 = { ...process.env, APP_PORT: String(端口), REMOTE_DATA: 数据目录 };
  const 进程 = spawn(process.execPath, ['--import', 'tsx', 'dev/remote/index.ts'], { stdio: 'inherit', env: 环境 });
  // 构建失败时没有人来收拾。
  process.once('exit', () => 进程.kill('SIGKILL'));
  for (let 次数 = 0; 次数 < 300; 次数 += 1) {
    const 有回答 = await fetch(`http://127.0.0.1:${端口}/api/dev/state`).then(
      ({ ok }) => ok,
      () => false,
    );
    if (有回答) return 进程;
    if (进程.exitCode !== null) break;
    await new Promise((完成) => setTimeout(完成, 100));
  }
  进程.kill('SIGKILL');
  throw new Error('服务的替身没有启动');
}

/** 两种构建各做一次，供所有旅程使用；端口都由系统挑。 */
export default async function 准备构建好的页面(项目: TestProject): Promise<() => Promise<void>> {
  const 临时目录 = mkdtempSync(join(tmpdir(), 'mirvo-journeys-'));
  const 端口 = await 找空闲端口();
  const 服务 = await 启动服务(端口, join(临时目录, 'remote'));
  process.env.APP_PORT = String(端口);
  const 页面服务器们: PreviewServer[] = [];
  const 构建并打开 = async (名: string, 设置: Record<string, string>): Promise<string> => {
    Object.assign(process.env, 设置, { OUT_DIR: join(临时目录, 名) });
    await build({ logLevel: 'error' });
    const 服务器 = await preview({ preview: { port: 0, host: '127.0.0.1' } });
    页面服务器们.push(服务器);
    return 服务器.resolvedUrls?.local[0] ?? '';
  };
  项目.provide('页面地址', await 构建并打开('web', {}));
  项目.provide('本地页面地址', await 构建并打开('local', { BUILD_TARGET: 'pure-frontend', LOCAL_MODE: 'true' }));
  return async () => {
    服务.kill('SIGTERM');
    await Promise.all(页面服务器们.map((服务器) => 服务器.close()));
    rmSync(临时目录, { recursive: true, force: true });
  };
}
