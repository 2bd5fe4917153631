import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, existsSync, mkdtempSync, rmSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as 等 } from 'node:timers/promises';
import { pathToFileURL } from 'node:url';
import { build, type Plugin, preview } from 'vite';
import type { 种子名 } from '../dev/remote/seeds/index.ts';
import { 转给服务 } from '../scripts/vite/proxy.ts';
import { 陈列请求之路 } from '../scripts/vite/request-road.ts';
import { 安全头 } from '../scripts/vite/security-headers.ts';
import { 长存文件 } from '../scripts/vite/unchanging-files.ts';
import type { 语言 } from '../web/toolkit/contracts/language.ts';

const 构建设置 = {
  web: { BUILD_TARGET: 'web', LOCAL_MODE: 'false', VORBEL_UPDATE_API_BASE_URL: '.' },
  local: { BUILD_TARGET: 'pure-frontend', LOCAL_MODE: 'true', VORBEL_UPDATE_API_BASE_URL: '' },
  /** 同 web，主页面里多一个 tests/probe.ts。 */
  probe: { BUILD_TARGET: 'web', LOCAL_MODE: 'false', VORBEL_UPDATE_API_BASE_URL: '' },
};
export type 构建种类 = keyof typeof 构建设置;

const 装上探针: Plugin = {
  name: 'probe',
  // Returning null leaves a file as it is; only the main page's entry gets the extra import.
  transform: (代码, 文件) => (文件.endsWith('/pages/index.ts') ? `${代码}\nimport '../tests/probe.ts';` : null),
};

/** 普通的网页服务器遇到文件夹，会让人去加了斜线的地址；预览服务器不会。 */
const 文件夹加斜线 = (构建目录: string): Plugin => ({
  name: 'folders',
  configurePreviewServer: ({ middlewares }) =>
    void middlewares.use(({ url = '/' }, 响应, 下一个) => {
      // For example, /help is sent to /help/ when help/index.html exists in the build.
      const 是文件夹 = !url.endsWith('/') && existsSync(join(构建目录, url, 'index.html'));
      if (是文件夹) 响应.writeHead(301, { Location: `${url}/` }).end();
      else 下一个();
    }),
});

/** 和发布时一样地构建，只多陈列室里的一节。设置经环境变量传过去，所以一次只能做一个。 */
export async function 构建页面(种类: 构建种类, 目录: string): Promise<string> {
  // The values stay in process.env after the build. All three settings have the same keys, so the
  // next build overwrites each of them.
  Object.assign(process.env, 构建设置[种类], { OUT_DIR: 目录 });
  await build({ logLevel: 'error', plugins: [陈列请求之路(), ...(种类 === 'probe' ? [装上探针] : [])] });
  return 目录;
}

/** 挪了地方，也从原来的地方找文件和依赖。 */
const 从原处找: Plugin = {
  name: 'where-it-was',
  enforce: 'pre',
  // Only bare package names are handled: an entry has no importer, and relative paths, absolute
  // paths and node: modules fail the test and go on to the normal lookup. A package becomes an
  // external file URL, which still works when the bundle runs from another folder.
  resolveId: (名, 谁) => (谁 && /^(?!node:)[\w@]/.test(名) ? { id: import.meta.resolve(名), external: true } : null),
  transform: (代码, 文件) => 代码.replaceAll('import.meta.url', JSON.stringify(pathToFileURL(文件).href)),
};

/** 打成一个文件的替身，和它放好了示例的数据：几十个站点都从这里开始，省下一大半启动的功夫。 */
export async function 备好替身(目录: string): Promise<void> {
  const 就地 = await import('../dev/remote/start.ts');
  // Started and closed once so that the data is on disk before anyone copies it.
  await (await 就地.启动替身({ 数据目录: join(目录, 'data'), 端口: 0 })).关闭();
  // emptyOutDir has to stay false, because the data just written lies in this same folder.
  await build({
    ...{ configFile: false, logLevel: 'error', publicDir: false, plugins: [从原处找] },
    build: { ssr: 'dev/remote/index.ts', outDir: 目录, emptyOutDir: false, target: 'node20' },
  });
}

/** 不从系统随手给出去的那一段里挑：还没用上，或者替身断着网，端口就给了别人。 */
export async function 找空闲端口(): Promise<number> {
  // Gives 20000 to 31999.
  const 端口 = 20_000 + Math.floor(Math.random() * 12_000);
  const 占着 = createServer().listen(端口);
  // A port in use emits an error, which makes once reject; that becomes null and another port is
  // tried.
  const 空着 = await once(占着, 'listening').catch(() => null);
  if (!空着) return 找空闲端口();
  // Waits until the port is really released, since the caller is about to listen on it.
  await once(占着.close(), 'close');
  return 端口;
}

/** 在自己的进程里：它忙起来，测试不会跟着停。 */
export async function 启动替身(端口: number, 数据目录: string, 备好的?: string): Promise<() => Promise<void>> {
  const env = { ...process.env, APP_PORT: String(端口), REMOTE_DATA: 数据目录 };
  // Every site works on its own copy, so the prepared data stays as it was for the next one.
  if (备好的) cpSync(join(备好的, 'data'), 数据目录, { recursive: true });
  const 脚本 = 备好的 ? [join(备好的, 'index.js')] : ['--import', 'tsx', 'dev/remote/index.ts'];
  const 进程 = spawn(process.execPath, 脚本, { stdio: 'inherit', env });
  // Registered straight after the spawn, so 停止 also finishes when the process has already exited
  // by itself.
  const 已退出 = once(进程, 'exit');
  const 杀掉 = () => void 进程.kill('SIGKILL');
  // 测试半路失败时没有人来收拾。
  process.once('exit', 杀掉);
  // The order matters: the folder is removed only after the process has exited, so nothing is
  // still writing into it.
  const 停止 = async () => {
    process.off('exit', 杀掉);
    杀掉();
    await 已退出;
    rmSync(数据目录, { recursive: true, force: true });
  };
  // Up to 600 tries with 100 ms between them, about a minute plus the time of the requests; an
  // early exit ends the loop at once.
  for (let 次数 = 0; 次数 < 600 && 进程.exitCode === null; 次数 += 1) {
    const 回答 = await fetch(`http://127.0.0.1:${端口}/api/dev/state`).catch(() => null);
    if (回答?.ok) return 停止;
    await 等(100);
  }
  await 停止();
  throw new Error('服务的替身没有启动');
}

type 信封<数据> = { status: 'success' | 'fail' | 'unexpected'; data: 数据 };

/** 构建好的页面，和只属于它的一个替身：拨钟、加故障都不影响别的测试。 */
export class 站点 {
  /** 页面和服务共用的来源，结尾没有斜线。 */
  readonly 地址: string;
  /** 替身的数据库和文件都在这里。 */
  readonly 数据目录: string;
  readonly 关闭: () => Promise<void>;

  private constructor(地址: string, 数据目录: string, 关闭: () => Promise<void>) {
    this.地址 = 地址;
    this.数据目录 = 数据目录;
    this.关闭 = 关闭;
  }

  static async 打开(构建目录: string, 种类: 构建种类 = 'web', 备好的?: string): Promise<站点> {
    const 端口 = await 找空闲端口();
    const 数据目录 = 种类 === 'local' ? '' : mkdtempSync(join(tmpdir(), 'mirvo-remote-'));
    const 停止替身 = 数据目录 ? await 启动替身(端口, 数据目录, 备好的) : undefined;
    const 页面 = await preview({
      configFile: false,
      logLevel: 'silent',
      appType: 'mpa',
      plugins: [安全头(), 长存文件(), !停止替身 && 文件夹加斜线(构建目录)],
      build: { outDir: 构建目录 },
      preview: { port: 0, host: '127.0.0.1', cors: false, proxy: 停止替身 ? 转给服务(端口) : {} },
    });
    // The server was given port 0, so the real port is known only after it listens and is read
    // back here.
    return new 站点(`http://127.0.0.1:${(页面.httpServer.address() as AddressInfo).port}`, 数据目录, async () => {
      await 页面.close();
      await 停止替身?.();
    });
  }

  /** 绕过页面直接问服务；不以斜线开头的路径在 /api/project/vorbel/ 下面。 */
  async 请求<数据 = unknown>(路径: string, 正文: object = {}, 令牌?: string, method = 'POST'): Promise<信封<数据>> {
    const 回答 = await fetch(new URL(路径, `${this.地址}/api/project/vorbel/`), {
      method,
      headers: { 'content-type': 'application/json', ...(令牌 && { authorization: `Bearer ${令牌}` }) },
      body: JSON.stringify(正文),
    });
    return (await 回答.json()) as 信封<数据>;
  }

  /** 替身的控制：rules、clock、offline、seeds。 */
  async 控制<数据 = unknown>(什么: string, 正文: object = {}, 方法 = 'POST'): Promise<数据> {
    const { status, data } = await this.请求<数据>(`/api/dev/${什么}`, 正文, undefined, 方法);
    // Throwing here stops a test whose setup was refused, before it can fail somewhere less clear.
    if (status !== 'success') throw new Error(`替身不接受 ${什么}：${JSON.stringify(data)}`);
    return data;
  }

  /** 让一个现成的账号回到开头。 */
  账号(seed: 种子名, 选项: { phone?: string; language?: 语言 } = {}): Promise<{ userId: string; token: string }> {
    return this.控制('seeds', { seed, ...选项 });
  }

  /** 去掉故障，把钟拨回来。 */
  async 复原(): Promise<void> {
    // Only rules and the clock are reset; accounts and their data stay as the test left them.
    await this.控制('rules', {}, 'DELETE');
    await this.控制('clock', { offset: 0 });
  }
}
