/*
 * Wraps fetch, WebSocket and navigator.onLine so that the page follows the simulated phone's
 * connection, which is read anew at each use.
 */
import { 读取手机 } from './state';

const 断了 = () => !读取手机().联网;

/** 断网时，页面对服务的请求和推送都失败；开发服务器自己的文件照样给。 */
export function 接管网络(): void {
  const 原来的fetch = window.fetch.bind(window);
  window.fetch = (输入, 选项) => {
    const 地址 = new URL(输入 instanceof Request ? 输入.url : 输入, document.baseURI);
    if (断了() && 地址.pathname.startsWith('/api/')) return Promise.reject(new TypeError('Failed to fetch'));
    return 原来的fetch(输入, 选项);
  };
  window.WebSocket = new Proxy(window.WebSocket, {
    construct(目标, [地址, ...其余]) {
      // An offline socket is still constructed, so its failure arrives through events and not as a
      // thrown error.
      const 去哪里 = 断了() && String(地址).includes('/ws?') ? 'ws://127.0.0.1:9/offline' : 地址;
      return Reflect.construct(目标, [去哪里, ...其余]);
    },
  });
  Object.defineProperty(navigator, 'onLine', { configurable: true, get: () => 读取手机().联网 });
}
