/*
 * Builds the content security policy with its companion headers and sets them on the development
 * and preview servers. A fixed table gives the base of the policy, into which the origins of
 * outside services and permitted framing pages are merged. App pages and legal pages get different
 * sets, and the middleware picks one by the request address.
 */
import type { Connect, Plugin } from 'vite';
import { 壳的来源们 } from '../../service/app/shell-origins.ts';

/** 浏览器里通话用的库自己去连它们。 */
const 通话的主机们 = ['volcvideo.com', 'volcvideos.com'].flatMap((名) => [`https://*.${名}`, `wss://*.${名}`]);

/** 页面只用自己的文件；`unsafe-inline` 只给样式，元素的样子写在影子树里。README 里写着同样的几行。 */
const 各项来源: Record<string, string[]> = {
  'default-src': ["'self'"],
  'script-src': ["'self'", "'wasm-unsafe-eval'"],
  'style-src': ["'self'", "'unsafe-inline'"],
  'img-src': ["'self'", 'blob:', 'data:'],
  'media-src': ["'self'", 'blob:'],
  'connect-src': ["'self'", 'blob:', ...通话的主机们],
  'frame-src': ["'self'"],
  'worker-src': ["'self'", 'blob:'],
  'object-src': ["'none'"],
  'base-uri': ["'none'"],
  'form-action': ["'self'"],
  'frame-ancestors': ["'self'"],
};

/** 服务在别的来源上时，请求和推送要连得过去；它的协议网页也开在页面里。 */
function 写内容策略(别处的服务们: readonly (string | undefined)[], 外框们: readonly string[]): string {
  const 来源们 = 别处的服务们.flatMap((地址) => (地址 && URL.canParse(地址) ? [new URL(地址).origin] : []));
  // Swapping the first `http` for `ws` suits both schemes: http becomes ws, and https becomes wss.
  const 另加: Record<string, readonly string[]> = {
    'connect-src': 来源们.flatMap((来源) => [来源, 来源.replace('http', 'ws')]),
    'frame-src': 来源们,
    'frame-ancestors': 外框们,
  };
  // Directives keep the order of the table, and the Set removes an origin that two services share.
  // Additions under a name the table lacks would be lost.
  return Object.entries(各项来源)
    .map(([项, 自己的]) => [项, ...new Set([...自己的, ...(另加[项] ?? [])])].join(' '))
    .join('; ');
}

const 写头们 = (内容策略: string): Record<string, string> => ({
  'Content-Security-Policy': 内容策略,
  'X-Content-Type-Options': 'nosniff',
  'Referrer-Policy': 'same-origin',
});

export const 写安全头 = (...别处的服务们: (string | undefined)[]) => 写头们(写内容策略(别处的服务们, []));
/** 用户协议和隐私政策由服务给出，手机应用把它们开在自己的页面里：外壳的页面是另一个来源。 */
export const 写协议的安全头 = () => 写头们(写内容策略([], 壳的来源们));
/**
 * Matches `/terms` and `/terms/x` but not `/termsofuse`.
 */
const 是协议 = (地址: string) => /^\/(terms|privacy)(\/|$)/.test(地址);

/** 开发时和旅程里，页面和正式上线一样受约束：哪里违反了，当天就看得见。 */
export function 安全头(): Plugin {
  const { VORBEL_API_BASE_URL, VORBEL_UPDATE_API_BASE_URL } = process.env;
  // Wrapped in Headers because setHeaders accepts a Headers object or a Map, not a plain record.
  const 头们 = new Headers(写安全头(VORBEL_API_BASE_URL, VORBEL_UPDATE_API_BASE_URL));
  const 协议的 = new Headers(写协议的安全头());
  // Headers are set before the next handler runs, since they can no longer be added once a
  // response has started.
  const 加上: Connect.NextHandleFunction = ({ url = '/' }, 响应, 下一个) => {
    // 服务的回答不是页面：该守什么，由它自己说。
    if (!url.startsWith('/api/')) 响应.setHeaders(是协议(url) ? 协议的 : 头们);
    下一个();
  };
  return {
    name: 'security-headers',
    // `use` returns the middleware app, itself a function, and Vite would call a function returned
    // from this hook later on; void drops it.
    configureServer: ({ middlewares }) => void middlewares.use(加上),
    configurePreviewServer: ({ middlewares }) => void middlewares.use(加上),
  };
}
