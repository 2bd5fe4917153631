/*
 * Sends one HTTP request and resolves with its body as text. With a push callback configured, the
 * push connection is settled first and its id goes out in a request header; then the abort signal
 * is checked, and only then does fetch run. A positive Retry-After is handed to the retry pace,
 * and the pagehide and pageshow listeners decide whether the request is marked keepalive.
 */
import { 打开推送连接, type 推送选项 } from './push-channel';
import { 服务说过会儿再来 } from './retry-pace';

export { 构建WebSocket地址 } from './push-channel';

export type 请求配置 = 推送选项 & {
  /** 完整地址，或从页面来源算起的路径。 */
  url: string;
  method: string;
  headers: Record<string, string>;
  body?: string | FormData;
  /** 触发后断开请求；推送还没连上的话，也不再连。 */
  信号?: AbortSignal | undefined;
  ws路径?: string;
  ws查询参数?: Record<string, string> | undefined;
  wsId参数键?: string;
  wsId头键?: string;
};

/** 页面正在离开：这时才送的请求要托给浏览器，不然跟着页面一起断。也可能又回到这一页。 */
let 正在离开 = false;
globalThis.addEventListener?.('pagehide', () => (正在离开 = true));
globalThis.addEventListener?.('pageshow', () => (正在离开 = false));

type 地址部分 = { protocol: 'http:' | 'https:'; host: string; pathname: string };

export function parseURL(url: string): 地址部分 | null {
  const 有协议 = /^[^/?#]*:\/\//.test(url);
  // A bare api/x gets a slash and the page's own origin; ftp and other schemes fail the pattern
  // below and give null.
  const 完整 = 有协议 ? url : `${location.protocol}//${location.host}${url.startsWith('/') ? '' : '/'}${url}`;
  const [, protocol, host, pathname] = /^(https?:)\/\/([^/]+)(.*)$/s.exec(完整) ?? [];
  if (!protocol || !host) return null;
  return { protocol: protocol as 地址部分['protocol'], host, pathname: pathname || '/' };
}

/** 一次 HTTP 来回，不论状态码都给出正文；要推送时先连好 WebSocket，服务才能把两者对上。 */
export async function web请求(配置: 请求配置): Promise<string> {
  const { url, method, headers, body, wsId头键 = 'ws-client-id' } = 配置;
  const 地址 = parseURL(url);
  if (!地址) throw new Error(`无法解析url: ${url}`);
  const 推送头: Record<string, string> = {};
  if (配置.ws信息回调) {
    推送头[wsId头键] = await 打开推送连接(
      {
        协议: 地址.protocol === 'https:' ? 'wss:' : 'ws:',
        主机: 地址.host,
        路径: 配置.ws路径 ?? '/ws',
        查询参数: 配置.ws查询参数,
        id参数键: 配置.wsId参数键 ?? 'id',
      },
      配置,
      配置.信号,
    );
  }
  配置.信号?.throwIfAborted();
  // Caller headers are spread last, so they win over the push id header.
  const 响应 = await fetch(`${地址.protocol}//${地址.host}${地址.pathname}`, {
    method,
    headers: { ...推送头, ...headers },
    ...(method !== 'GET' && body !== undefined && { body }),
    ...(正在离开 && { keepalive: true }),
    ...(配置.信号 && { signal: 配置.信号 }),
  });
  // A missing header becomes 0 and a date becomes NaN; neither passes the check below.
  const 秒 = Number(响应.headers.get('Retry-After'));
  if (秒 > 0) 服务说过会儿再来(秒 * 1000);
  return 响应.text();
}
