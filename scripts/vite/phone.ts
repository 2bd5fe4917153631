import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';

const 根 = (路径: string) => fileURLToPath(new URL(`../../${路径}`, import.meta.url));

/** 只在开发服务器里：/phone 是模拟手机；应用的页面先装上它的外壳。构建出来的页面里什么也没有。 */
export function 模拟手机(): Plugin {
  return {
    name: 'simulated-phone',
    apply: 'serve',
    configureServer(服务器) {
      服务器.middlewares.use(async (请求, 响应, 下一步) => {
        if (请求.url?.replace(/\?.*/s, '') !== '/phone') return 下一步();
        try {
          const 脚本 = `/@fs${根('dev/phone/panel.ts')}`;
          // Seen from /phone, a relative `panel.ts` would be looked for at the root, so the full
          // address is put in its place.
          const 页面 = readFileSync(根('dev/phone/index.html'), 'utf8').replace('panel.ts', 脚本);
          响应.setHeader('Content-Type', 'text/html; charset=utf-8');
          // Sends the page through Vite's HTML hooks like any other. The handler below sees the
          // path /phone and adds nothing to it.
          响应.end(await 服务器.transformIndexHtml('/phone', 页面));
        } catch (错误) {
          // An async handler has to pass its failure on itself, or the browser would wait without
          // an answer.
          下一步(错误);
        }
      });
    },
    transformIndexHtml: {
      order: 'pre',
      handler: (_页面, { path }) =>
        path === '/index.html'
          ? ['dev/phone/shell.ts', 'dev/phone/trial/index.ts'].map((文件) => ({
              tag: 'script',
              attrs: { type: 'module', src: `/@fs${根(文件)}` },
              injectTo: 'head-prepend' as const,
            }))
          : [],
    },
  };
}
