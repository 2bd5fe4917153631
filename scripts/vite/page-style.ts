import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { 生成样式表 } from '../../web/toolkit/look/style-sheet.ts';

const 文件名 = 'style.css';
const 源文件 = fileURLToPath(new URL('../../web/toolkit/look/style-sheet.ts', import.meta.url));

/** 每个页面都链接同一份由设计变量表写成的样式表。 */
export function 页面样式(): Plugin {
  return {
    name: 'page-style',
    configureServer(服务器) {
      服务器.middlewares.use(`/${文件名}`, async (_请求, 响应) => {
        // 开发时每次重新读表，改一个颜色只要刷新页面。
        const 模块 = (await 服务器.ssrLoadModule(源文件)) as { 生成样式表: typeof 生成样式表 };
        响应.setHeader('Content-Type', 'text/css; charset=utf-8');
        响应.end(模块.生成样式表());
      });
    },
    transformIndexHtml: () => [
      { tag: 'link', attrs: { rel: 'stylesheet', href: `/${文件名}` }, injectTo: 'head-prepend' },
    ],
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 文件名, source: 生成样式表() });
    },
  };
}
