/*
 * The plugin claims the connection named by the request header ws-client-id and wraps it in a
 * channel that later steps can push through. The channel keeps no state of its own: whether it is
 * open and how much is queued are read from the connection each time.
 */
import * as z from 'zod';
import type { JSON对象 } from '../../../web/toolkit/contracts/envelope';
import { Log } from '../logger';
import { Right } from '../result';
import type { 客户端连接 } from '../socket-registry';
import { 插件 } from './plugin';

const 已打开 = 1;
/** 对方不读，推送就都积在内存里。 */
const 最多积压字节 = 1024 * 1024;

/** 一个请求带来的推送连接：回答之前和之后都能用，直到一方关闭。 */
export class 推送通道 {
  private readonly 连接: 客户端连接;
  private readonly 日志: Log;

  constructor(连接: 客户端连接, 日志: Log) {
    this.连接 = 连接;
    this.日志 = 日志;
  }

  get 已关闭(): boolean {
    return this.连接.readyState !== 已打开;
  }

  /** 等消息交给了网络才完成，所以先推送、后回答的次序不会颠倒；连接已断时给出 false。 */
  async 推送(消息: JSON对象): Promise<boolean> {
    // On a standard WebSocket, close() leaves the open state at once, so a backlog above 1 MiB
    // makes the next line give false and this message is not queued.
    if (this.连接.bufferedAmount > 最多积压字节) this.关闭();
    if (this.已关闭) return false;
    const 文本 = JSON.stringify(消息);
    await this.日志.trace('推送消息: %o', { 类型: '文本', 字符数量: 文本.length });
    // An error handed to the callback becomes false instead of a rejection.
    return new Promise((完成) => this.连接.send(文本, (错误) => 完成(!错误)));
  }

  当收到(回调: (文本: string) => void): void {
    this.连接.addEventListener('message', ({ data }) => 回调(String(data)));
  }

  当关闭(回调: () => void): void {
    // A close event that has already fired will not come again, so the callback runs at once.
    if (this.已关闭) 回调();
    else this.连接.addEventListener('close', 回调);
  }

  关闭(): void {
    this.连接.close();
  }
}

/**
 * 按请求头 ws-client-id 找到页面先打开的连接；页面没开或没开成时为空。
 * 推送的就是日志时要安静：每次推送都写日志的话，一条引出一条，没完没了。
 */
export class WebSocket插件 extends 插件<{ 推送通道: 推送通道 | undefined }, never> {
  constructor({ 安静 = false }: { 安静?: boolean } = {}) {
    const 正确类型 = z.object({ 推送通道: z.union([z.instanceof(推送通道), z.undefined()]) });
    super(z.never(), 正确类型, async ({ headers }, _响应, { log, webSocket管理器 }) => {
      const id = headers['ws-client-id'];
      const 连接 = typeof id === 'string' ? webSocket管理器.认领连接(id) : undefined;
      const 日志 = 安静 ? new Log('WebSocket插件') : log.extend('WebSocket插件');
      return new Right({ 推送通道: 连接 && new 推送通道(连接, 日志) });
    });
  }
}
