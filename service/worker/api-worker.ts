/*
 * Starts the service inside a worker and answers page messages one at a time. It configures the
 * host and opens the database first, then links each incoming message to the end of a promise
 * chain.
 */
import '../../web/toolkit/contracts/interpret-schemas';
import 日志输出 from 'debug';
import { 环境变量 } from '../../web/toolkit/contracts/settings';
import type { 纯前端响应消息 } from '../../web/toolkit/contracts/worker-messages';
import { 全局数据库管理器 } from '../global/global';
import { 设置宿主 } from '../global/host';
import { 处理纯前端消息 } from './message-handler';
import { 创建sqlite数据库适配器 } from './sqlite-adapter';

/** 构建时放进来；没有它，这个线程一启动就说明原因。 */
declare const __SIGNING_KEY__: string | undefined;

设置宿主({
  签名密钥: typeof __SIGNING_KEY__ === 'undefined' ? '' : __SIGNING_KEY__,
  // Being a callback, this reads DB_PATH only when an adapter is created.
  创建数据库适配器: () => 创建sqlite数据库适配器(环境变量.DB_PATH),
});

// 线程读不到本机存储里的日志开关；页面只听到“请求无效”时，原因要能在控制台里找到。
日志输出.enable('*:warn,*:error');

// 数据库线程和第一条消息的准备同时开始。
全局数据库管理器.获得句柄();

/** 按到达的次序一条一条来。 */
let 队尾: Promise<void> = Promise.resolve();

self.addEventListener('message', ({ data }: MessageEvent) => {
  // The inner catch turns a failure into a 500 answer; a rejected chain would skip every later
  // message.
  队尾 = 队尾.then(async () => {
    let 回答: 纯前端响应消息;
    try {
      回答 = await 处理纯前端消息(data);
    } catch (错误) {
      回答 = { id: data.id, status: 500, body: JSON.stringify({ status: 'unexpected', data: String(错误) }) };
    }
    self.postMessage(回答);
  });
});
