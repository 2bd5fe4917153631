/*
 * Answers API calls from a Web Worker inside the page instead of over the network. The request
 * functions take the cross-tab lock, start the worker if there is none, post a message under a
 * fresh id and wait in a shared table until a reply with that id settles them. The lock is held
 * until the reply has been parsed. Ending the worker rejects whatever is still waiting, which also
 * frees the lock.
 */
import { type 标准接口响应, 解析接口响应 } from '../contracts/envelope';
import { 项目标识 } from '../contracts/identity';
import type { 纯前端命令, 纯前端命令消息, 纯前端响应消息, 纯前端请求消息 } from '../contracts/worker-messages';
import { 脱敏请求头, 获得请求体摘要 } from './log-summary';

/**
 * The conditional type makes Omit act on each union member separately, so fields belonging to one
 * message kind survive.
 */
type 去掉id<T> = T extends unknown ? Omit<T, 'id'> : never;
type 待发消息 = 去掉id<纯前端请求消息 | 纯前端命令消息>;
type 等待者 = { 完成: (响应: 纯前端响应消息) => void; 失败: (错误: unknown) => void };

const 数据库锁 = `${项目标识}-pure-frontend-database`;
const 等待表 = new Map<number, 等待者>();
let 上个id = 0;
let 当前Worker: Worker | undefined;

function 全部失败(错误: unknown): void {
  // Copy the waiters before clearing the table, or there would be no one left to reject.
  const 等待者们 = [...等待表.values()];
  等待表.clear();
  for (const { 失败 } of 等待者们) 失败(错误);
}

function 启动Worker(): Worker {
  // 地址放在变量里，打包器才不会把它当作自己的模块再打一份。
  const 地址 = new URL('/worker-assets/pure-frontend-api-worker.js', document.baseURI);
  const worker = new Worker(地址, { type: 'module', name: `${项目标识}-pure-frontend-sqlite` });
  worker.addEventListener('message', ({ data }: MessageEvent<纯前端响应消息>) => {
    等待表.get(data.id)?.完成(data);
    等待表.delete(data.id);
  });
  const 当出错时 = (事件: Event) => {
    // A worker that has already been replaced must not take down its successor.
    if (worker !== 当前Worker) return;
    终止纯前端Worker((事件 as Partial<ErrorEvent>).error ?? new Error('纯前端 Worker 异常终止'));
  };
  worker.addEventListener('error', 当出错时);
  worker.addEventListener('messageerror', 当出错时);
  return worker;
}

export function 终止纯前端Worker(错误: unknown = new Error('纯前端 Worker 已终止，请重试当前操作')): void {
  当前Worker?.terminate();
  当前Worker = undefined;
  全部失败(错误);
}

// 离开页面时放开数据库；等待中的调用算被取消，不算失败。
window.addEventListener('pagehide', () =>
  终止纯前端Worker(new DOMException('页面已隐藏，纯前端 Worker 已终止', 'AbortError')),
);

/** 所有标签页共用一个数据库，各有各的线程，所以靠这把锁排队。 */
export async function 使用纯前端数据库锁<T>(执行: () => Promise<T>): Promise<T> {
  if (!navigator.locks) {
    throw new Error('当前浏览器不支持 Web Locks API，无法安全地在多个页面间使用本地数据库');
  }
  return navigator.locks.request(数据库锁, { mode: 'exclusive' }, 执行);
}

export function 请求纯前端Worker响应(消息: 待发消息): Promise<纯前端响应消息> {
  上个id += 1;
  const id = 上个id;
  return new Promise((完成, 失败) => {
    当前Worker ??= 启动Worker();
    // Registered before posting; if posting throws, as for data that can't be cloned, the entry is
    // removed and the promise rejects.
    等待表.set(id, { 完成, 失败 });
    try {
      当前Worker.postMessage({ id, ...消息 });
    } catch (错误) {
      等待表.delete(id);
      throw 错误;
    }
  });
}

async function 锁内请求(消息: 待发消息): Promise<标准接口响应> {
  return 使用纯前端数据库锁(async () => {
    const { body } = await 请求纯前端Worker响应(消息);
    return 解析接口响应(JSON.parse(body));
  });
}

export function 请求纯前端命令(命令: 纯前端命令): Promise<标准接口响应> {
  return 锁内请求(命令);
}

export async function 请求纯前端接口(
  路径: string,
  头们: Record<string, string>,
  方法: string,
  体: string | FormData,
): Promise<标准接口响应> {
  if (typeof 体 !== 'string') {
    const 拒绝: 标准接口响应 = { status: 'unexpected', data: '纯前端模式暂不支持 FormData 接口' };
    记录请求(路径, 头们, 方法, 体, 拒绝, 0);
    return 拒绝;
  }
  // The logged time includes the wait for the lock.
  const 开始 = performance.now();
  const 响应 = await 锁内请求({ path: 路径, headers: 头们, method: 方法, body: 体 });
  记录请求(路径, 头们, 方法, 体, 响应, performance.now() - 开始);
  return 响应;
}

const 徽章 = (底色: string) => `background: ${底色}; color: white; padding: 2px 6px; border-radius: 4px`;

/** 浏览器的网络面板看不到线程里的请求，在控制台里补上一条。 */
function 记录请求(
  路径: string,
  头们: Record<string, string>,
  方法: string,
  体: string | FormData,
  响应: 标准接口响应,
  毫秒: number,
): void {
  const 成功 = 响应.status === 'success';
  const 状态 = 成功 ? '200 OK' : '500 Internal Error';
  console.groupCollapsed(
    '%c[Pure-Frontend HTTP]%c %s %s %c%s%c (%sms)',
    徽章('royalblue'),
    '',
    方法,
    路径,
    徽章(成功 ? 'seagreen' : 'firebrick'),
    状态,
    '',
    毫秒.toFixed(1),
  );
  console.log('请求头 (Headers):', 脱敏请求头(头们));
  console.log('请求体 (Body):', 获得请求体摘要(体));
  console.log('响应状态 (Response Status):', 状态);
  console.groupEnd();
}
