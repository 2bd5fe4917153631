/*
 * Worker side of the protocol: opens one engine, then answers each message under its own id.
 * Ordinary failures go back as text, while fatal ones surface as a worker error and get no reply.
 */
import { SQLITE_IOERR, SQLiteError } from '@journeyapps/wa-sqlite';
import 引擎工厂 from '@journeyapps/wa-sqlite/dist/wa-sqlite-async.mjs';
import { IDBBatchAtomicVFS } from '@journeyapps/wa-sqlite/src/examples/IDBBatchAtomicVFS.js';
import { SQLite引擎 } from './sqlite-engine';
import type { 数据库回复, 数据库请求 } from './sqlite-protocol';

/** 包里的类型漏了这个类的建造方法。 */
const 文件库类 = IDBBatchAtomicVFS as unknown as {
  create(名称: string, 模块: unknown, 选项: object): Promise<SQLiteVFS>;
};

let 引擎: SQLite引擎 | undefined;

async function 打开(文件名: string, 引擎地址 = 'wa-sqlite-async.wasm'): Promise<null> {
  const 模块 = await 引擎工厂({ locateFile: () => new URL(引擎地址, self.location.href).href });
  // An in-memory database needs no IndexedDB storage, so no file system is created for it.
  const 文件库 = 文件名 === ':memory:' ? undefined : await 文件库类.create(文件名, 模块, {});
  引擎 = await SQLite引擎.打开(模块, 文件名, 文件库);
  return null;
}

async function 处理(请求: 数据库请求): Promise<unknown> {
  if (请求.操作 === '打开') return 打开(请求.文件名, 请求.引擎地址);
  // Opening is asynchronous, so a request that arrives before it finishes ends here.
  if (!引擎) throw new Error('数据库还没有打开');
  return 引擎.处理(请求);
}

/** 引擎崩了，或者存储出了错：这个连接不能再信。报成线程的错误，接口线程会换一个新的。 */
const 是致命的 = (错误: unknown): boolean =>
  错误 instanceof WebAssembly.RuntimeError || (错误 instanceof SQLiteError && (错误.code & 0xff) === SQLITE_IOERR);

// 存储满了或被清除时，文件库只留下一个没人接的拒绝，正在执行的语句永远不会返回。
self.addEventListener('unhandledrejection', ({ reason }) => self.reportError(new Error(String(reason))));

self.addEventListener('message', async ({ data }: MessageEvent<数据库请求>) => {
  let 回复: 数据库回复;
  try {
    回复 = { id: data.id, 成功: true, 值: await 处理(data) };
  } catch (错误) {
    // Extended codes keep the base code in the low byte: 778 & 0xff is 10, which is SQLITE_IOERR.
    if (是致命的(错误)) return self.reportError(错误);
    回复 = { id: data.id, 成功: false, 消息: 错误 instanceof Error ? 错误.message : String(错误) };
  }
  self.postMessage(回复);
});
