/*
 * Owns a dedicated worker and turns each request into a promise, settled by the reply with the
 * same id. The worker handle, the open promise and the pending map belong together: stopping
 * clears all three. The file is opened by 准备, which must finish before statements are sent, since
 * the constructor only starts the worker.
 */
import type { SQL执行者, 语句结果 } from '../model/database/executor';
import type { 数据库回复, 请求内容 } from './sqlite-protocol';

type 等待项 = { 完成: (值: unknown) => void; 失败: (错误: Error) => void };

/** 嵌套的数据库线程。它死了，等着的请求都失败；下一次准备换一个新的。 */
export class SQLite线程 implements SQL执行者 {
  private readonly 地址: string | URL;
  private readonly 文件名: string;
  private readonly 等待 = new Map<number, 等待项>();
  private 线程: Worker | undefined;
  private 已打开: Promise<unknown> | undefined;
  private 序号 = 0;

  constructor(文件名: string, 地址: string | URL) {
    this.文件名 = 文件名;
    this.地址 = 地址;
    this.线程 = this.启动();
  }

  get 工作线程(): Worker | undefined {
    return this.线程;
  }

  async 准备(): Promise<void> {
    this.线程 ??= this.启动();
    // Concurrent callers share one open request.
    this.已打开 ??= this.请求({ 操作: '打开', 文件名: this.文件名 });
    try {
      await this.已打开;
    } catch (错误) {
      // Drops the rejected promise with the worker; otherwise each later call would await the same
      // failure.
      this.放弃();
      throw 错误;
    }
  }

  执行(sql: string, 参数: readonly unknown[]): Promise<语句结果> {
    return this.请求({ 操作: '执行', sql, 参数 }) as Promise<语句结果>;
  }

  async 执行脚本(sql: string): Promise<void> {
    await this.自定义请求('execute-script', sql);
  }

  自定义请求(类型: string, 数据: unknown): Promise<unknown> {
    return this.请求({ 操作: '自定义', 类型, 数据 });
  }

  放弃(): void {
    this.停止(new Error('数据库线程已停止'));
  }

  关闭(): void {
    this.放弃();
  }

  private 启动(): Worker {
    const 线程 = new Worker(this.地址, { name: 'local-sqlite-worker' });
    线程.addEventListener('message', ({ data }: MessageEvent<数据库回复>) => {
      const 项 = this.等待.get(data.id);
      this.等待.delete(data.id);
      if (data.成功) 项?.完成(data.值);
      else 项?.失败(new Error(data.消息));
    });
    const 当出错时 = (事件: Event) => {
      // 不拦下，错误会再报到页面，连累排在后面的那个请求。
      事件.preventDefault();
      const 原因 = (事件 as Partial<ErrorEvent>).message;
      // A late error from a worker already replaced must not stop its successor.
      if (this.线程 === 线程) this.停止(new Error(`数据库线程异常终止${原因 ? `: ${原因}` : ''}`));
    };
    线程.addEventListener('error', 当出错时);
    线程.addEventListener('messageerror', 当出错时);
    return 线程;
  }

  /** 页面拿着所有标签页共用的锁等回答，所以一个请求也不能悬着。 */
  private 停止(错误: Error): void {
    this.线程?.terminate();
    this.线程 = undefined;
    this.已打开 = undefined;
    for (const 项 of this.等待.values()) 项.失败(错误);
    this.等待.clear();
  }

  /** 事务做到一半换了线程，后半截不能落到新线程上：只有准备会启动新的。 */
  private 请求(内容: 请求内容): Promise<unknown> {
    const { 线程 } = this;
    if (!线程) return Promise.reject(new Error('数据库线程已停止'));
    return new Promise((完成, 失败) => {
      const id = ++this.序号;
      线程.postMessage({ id, ...内容 });
      // Replies arrive in a later task, so registering after postMessage is early enough. If
      // postMessage throws on uncloneable data, the promise rejects and no entry is left behind.
      this.等待.set(id, { 完成, 失败 });
    });
  }
}
