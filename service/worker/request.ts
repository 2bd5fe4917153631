/*
 * Adapts a worker message to the framework's request and response interfaces. The body stays
 * unparsed until the framework asks for it, and the answer is held in fields for the message
 * handler to read.
 */
import type { 纯前端请求消息 } from '../../web/toolkit/contracts/worker-messages';
import type { 响应, 请求 } from '../framework/request';

/** 一条消息，当作一个 HTTP 请求交给框架。 */
export function 创建请求({ path, method, headers, body }: 纯前端请求消息): 请求 {
  // Only the first question mark separates the path; later ones are put back into the query.
  const [路径 = '', ...查询] = path.split('?');
  const 请求: 请求 = {
    path: 路径,
    method,
    headers,
    query: Object.fromEntries(new URLSearchParams(查询.join('?'))),
    async 解析正文(种类) {
      if (种类 !== 'json') throw new Error(`页面里的服务只读 JSON 请求体，不读 ${种类}`);
      // An empty body leaves the field undefined, while malformed JSON throws to the caller.
      if (body !== '') 请求.body = JSON.parse(body);
    },
  };
  return 请求;
}

/** 记住框架写下的回答。 */
export class 消息响应 implements 响应 {
  状态码 = 200;
  正文 = '';
  headersSent = false;

  status(状态码: number): this {
    this.状态码 = 状态码;
    return this;
  }

  /** 页面不读响应头。 */
  setHeader(): void {}

  send(正文: unknown): void {
    // 主机自己答的 500 不是 JSON，和服务器上一样。
    this.正文 = this.状态码 === 500 && typeof 正文 === 'string' ? 正文 : JSON.stringify(正文);
    this.headersSent = true;
  }

  end(): void {
    this.headersSent = true;
  }

  /** 消息没有连接可断；已经写好的回答照样送出。 */
  destroy(): void {}
}
