/*
 * Turns log arguments into text and sends them through namespaced Log objects. Each level method
 * ends in 输出: if there are redirect callbacks, they alone receive the text; otherwise debug prints
 * when the namespace is enabled, and pipe callbacks then get a copy. The debug import, the current
 * formatter and the web logger are shared by the whole module.
 */
import type { Debugger } from 'debug';
import { 环境变量 } from './settings';

export const 日志级别们 = ['trace', 'debug', 'info', 'warn', 'error'] as const;
export type 日志级别 = (typeof 日志级别们)[number];
export type 日志回调 = (级别: 日志级别, 命名空间: string, 文本: string) => Promise<void> | void;

/** JSON 会把错误对象写成 {}，日志里就只剩下“出错了”。 */
function 写出错误({ name, message, stack = '' }: Error): string {
  const 开头 = `${name}: ${message}`;
  // Some engines leave name and message out of the stack, so they go in front unless the stack
  // already starts with them.
  return stack.startsWith(开头) ? stack : `${开头}\n${stack}`.trimEnd();
}

function 写成文本(值: unknown): string {
  if (typeof 值 !== 'object' || 值 === null) return String(值);
  if (值 instanceof Error) return 写出错误(值);
  try {
    // The replacer handles errors nested inside the value. Cycles and BigInts make JSON.stringify
    // throw, and the catch then falls back to String, which gives '[object Object]' for a plain
    // object.
    return JSON.stringify(值, (_键, 成员: unknown) => (成员 instanceof Error ? 写出错误(成员) : 成员)) ?? String(值);
  } catch {
    return String(值);
  }
}

export function format(...值们: unknown[]): string {
  return 值们.map(写成文本).join(' ');
}

let 当前格式 = format;

/** 服务进程换成会填占位符的格式；页面里占位符原样留在文本中。 */
export function 设置日志格式(新格式: typeof format): void {
  当前格式 = 新格式;
}

/** 日志回调收到的文本就这样写成。 */
export const 写成日志文本 = (...值们: unknown[]): string => 当前格式(...值们);

type 输出库 = typeof import('debug').default;
let 初始化Promise: Promise<输出库 | null> | undefined;

/** 第一行日志才载入，全进程共用。断网时载不进来就不打印：写日志的人不该跟着失败。 */
function 载入输出库(): Promise<输出库 | null> {
  初始化Promise ??= import('debug').then(
    ({ default: 库 }) => 库,
    () => null,
  );
  return 初始化Promise;
}

/** 带命名空间的日志；是否打印由本机存储里的 “debug” 键决定。 */
export class Log {
  readonly namespace: string;
  private readonly 日志对象: Partial<Record<日志级别, Debugger>> = {};
  private readonly redirectCallbacks: 日志回调[];
  private readonly pipeCallbacks: 日志回调[];

  constructor(namespace: string, 回调: { redirect?: 日志回调[]; pipe?: 日志回调[] } = {}) {
    this.namespace = namespace;
    this.redirectCallbacks = [...(回调.redirect ?? [])];
    this.pipeCallbacks = [...(回调.pipe ?? [])];
  }

  extend(后缀: string): Log {
    // The constructor copies both arrays, so callbacks added later to the parent or the child do
    // not reach the other.
    return new Log(`${this.namespace}:${后缀}`, { redirect: this.redirectCallbacks, pipe: this.pipeCallbacks });
  }

  redirect(回调: 日志回调): this {
    this.redirectCallbacks.push(回调);
    return this;
  }

  pipe(回调: 日志回调): this {
    this.pipeCallbacks.push(回调);
    return this;
  }

  trace(消息: unknown, ...值们: unknown[]): Promise<void> {
    return this.输出('trace', 消息, 值们);
  }

  debug(消息: unknown, ...值们: unknown[]): Promise<void> {
    return this.输出('debug', 消息, 值们);
  }

  info(消息: unknown, ...值们: unknown[]): Promise<void> {
    return this.输出('info', 消息, 值们);
  }

  warn(消息: unknown, ...值们: unknown[]): Promise<void> {
    return this.输出('warn', 消息, 值们);
  }

  error(消息: unknown, ...值们: unknown[]): Promise<void> {
    return this.输出('error', 消息, 值们);
  }

  async log(级别: string, 消息: unknown, ...值们: unknown[]): Promise<void> {
    const 已知 = 日志级别们.find((项) => 项 === 级别);
    if (已知) await this.输出(已知, 消息, 值们, 'log');
  }

  /** 内容写起来费力时先问一声：没有人看就不必写。 */
  async 有人看(级别: 日志级别): Promise<boolean> {
    if (this.redirectCallbacks.length > 0 || this.pipeCallbacks.length > 0) return true;
    return (await 载入输出库())?.enabled(`${this.namespace}:${级别}`) ?? false;
  }

  private async 输出(级别: 日志级别, 消息: unknown, 值们: unknown[], 入口: string = 级别): Promise<void> {
    if (this.redirectCallbacks.length > 0) {
      return this.通知(this.redirectCallbacks, 级别, 写成日志文本(消息, ...值们), `Callback error in ${入口}:`);
    }
    const 输出库 = await 载入输出库();
    // The level is part of the name, so the debug setting can pick out '页:warn' without '页:info'.
    const 命名空间 = `${this.namespace}:${级别}`;
    // 每个请求都有自己的几个日志，没打开的就不造输出。
    if (输出库?.enabled(命名空间)) {
      this.日志对象[级别] ??= 输出库(命名空间);
      this.日志对象[级别](消息, ...值们);
    }
    if (this.pipeCallbacks.length > 0) {
      await this.通知(this.pipeCallbacks, 级别, 写成日志文本(消息, ...值们), `Callback error in ${级别} pipe:`);
    }
  }

  private async 通知(回调们: 日志回调[], 级别: 日志级别, 文本: string, 失败说明: string): Promise<void> {
    for (const 回调 of 回调们) {
      try {
        await 回调(级别, this.namespace, 文本);
      } catch (错误) {
        // A fresh Log without callbacks reports the failure, so a callback that keeps failing
        // cannot call itself again, and the loop still reaches the next one.
        await new Log(this.namespace).error(失败说明, 错误);
      }
    }
  }
}

let 网页日志: Log | undefined;

export function 获得网页日志(): Log {
  网页日志 ??= new Log(环境变量.DEBUG_NAME).extend('web');
  return 网页日志;
}

/** 给 `catch` 用：没成也不要紧的事，只在日志里说一声。 */
export const 记下失败 =
  (说明: string) =>
  (错误: unknown): void =>
    void 获得网页日志().warn(说明, 错误);
