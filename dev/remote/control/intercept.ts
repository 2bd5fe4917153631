/*
 * Stands in front of a server's existing request and upgrade listeners and decides for each
 * request whether they run. An HTTP request passes the Host check, waits for readiness, may get
 * cross-origin headers, then meets a matching rule and may last be trimmed to the contract before
 * the saved listeners see it. Upgrades take a shorter path through the same rules. The listeners
 * must already be attached when this is installed, because they are captured once.
 */
import type { IncomingMessage, RequestListener, Server, ServerResponse } from 'node:http';
import type { Duplex } from 'node:stream';
import { setTimeout as 等 } from 'node:timers/promises';
import { Vorbel跨域头, 应用会问 } from '../../../service/app/cross-origin';
import { 设置 } from '../settings';
import { type 推送控制, type 故障, 故障表 } from './faults';
import { 只照约定 } from './plain';
import { 取用规则, type 规则 } from './rules';

const 控制路径 = '/api/dev/';
/** 别人的域名也能指到这台机器，那样它的网页就算同源，要得到管理员的令牌。所以只认 localhost 和 IP 地址。 */
const 本机名 = /^(localhost|[\d.]+|\[[\da-f:]+\])(:\d+)?$/i;
const 取路径 = ({ url = '/' }: IncomingMessage) => url.replace(/\?.*/s, '');

/** 按规则办；给出 true 表示服务照常回答。 */
async function 照规则办(规则: 规则, 请求: IncomingMessage, 响应: ServerResponse, 推送: 推送控制): Promise<boolean> {
  if (规则.delay) await 等(规则.delay);
  const 故障: 故障 = 故障表[规则.fault];
  if ('放行' in 故障) {
    故障.放行(请求, 推送, 响应, 规则);
    return true;
  }
  // Only the value '断开' destroys the socket; with another value the request stays open and
  // unanswered.
  if ('不回答' in 故障) {
    if (故障.不回答 === '断开') 请求.socket.destroy();
    return false;
  }
  const { 状态码, 类型, 正文 } = await 故障.回答(规则, 请求);
  // The rest of the request body is drained unread, since no listener will consume it after this
  // reply.
  请求.resume();
  响应.writeHead(状态码, { 'Content-Type': 类型 }).end(正文);
  return false;
}

/** 站在服务器和框架之间：框架不知道它在，也就不用为它改。 */
export function 拦截请求(server: Server, 推送: 推送控制, 就绪: Promise<unknown>): void {
  const 照常回答 = server.listeners('request') as RequestListener[];
  server.removeAllListeners('request');
  server.on('request', async (请求, 响应) => {
    if (!本机名.test(请求.headers.host ?? '')) {
      响应.writeHead(403).end();
      return;
    }
    await 就绪;
    const 路径 = 取路径(请求);
    // 应用的每一种回答，手机壳都要读得到。别的路径不行：不然随便一个网站都能来要管理员的令牌。
    if (应用会问(路径)) for (const [名称, 值] of Object.entries(Vorbel跨域头(请求))) 响应.setHeader(名称, 值);
    // Preflights end before a rule is drawn, so they never use up one of its times.
    if (请求.method === 'OPTIONS') {
      响应.writeHead(204).end();
      return;
    }
    const 规则 = 路径.startsWith(控制路径) ? undefined : 取用规则(路径);
    if (规则 && !(await 照规则办(规则, 请求, 响应, 推送))) return;
    const 看不懂 = () => void 响应.writeHead(400).end();
    const 要答的 = 设置.只照约定 ? await 只照约定(请求, 响应, 推送).catch(看不懂) : 请求;
    if (要答的) for (const 监听 of 照常回答) 监听(要答的, 响应);
  });

  type 升级监听 = (请求: IncomingMessage, 连接: Duplex, 头: Buffer) => void;
  const 照常升级 = server.listeners('upgrade') as 升级监听[];
  server.removeAllListeners('upgrade');
  server.on('upgrade', async (请求, 连接, 头) => {
    // 交给框架之前，这条连接没有人管：对方一断开，没人接的错误会让进程退出。
    连接.on('error', () => 连接.destroy());
    const 规则 = 取用规则(取路径(请求));
    if (规则?.delay) await 等(规则.delay);
    if (规则?.fault === 'silent') return;
    // Faults that shape an HTTP answer have no meaning before the handshake, so here they simply
    // drop the connection.
    if (规则 && 规则.fault !== 'delay') {
      连接.destroy();
      return;
    }
    for (const 监听 of 照常升级) 监听(请求, 连接, 头);
  });
}
