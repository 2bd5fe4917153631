/*
 * Builds the proxy rules that send API, WebSocket and legal page requests to the backend on the
 * loopback address.
 */
import type { ProxyOptions } from 'vite';

/** 服务断开连接时，页面也要看到断开，而不是代理自己的 500。 */
const 断开时照样断开: NonNullable<ProxyOptions['configure']> = (代理) => {
  // For a WebSocket the third argument is the bare socket, for a plain request a response that
  // holds one. Destroying the socket, not just the response, is what the page notices as a lost
  // connection.
  代理.on('error', (_错误, _请求, 响应) => ('socket' in 响应 ? (响应.socket ?? 响应) : 响应).destroy());
  // Covers a backend that breaks off after its answer has begun, when the error event above no
  // longer applies.
  代理.on('proxyRes', (回答, _请求, 响应) => 回答.on('error', () => 响应.socket?.end()));
};

/** 让页面和服务的替身在同一个来源上。 */
export function 转给服务(端口: number): Record<string, string | ProxyOptions> {
  const 服务 = `http://127.0.0.1:${端口}`;
  return {
    '/api': { target: 服务, configure: 断开时照样断开 },
    '/ws': { target: 服务, ws: true },
    '/terms': 服务,
    '/privacy': 服务,
  };
}
