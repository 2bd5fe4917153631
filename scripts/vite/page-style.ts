/*
 * Links the HTML pages to one generated style sheet and supplies that sheet. In a build its name
 * is settled when the configuration is resolved, so the link and the emitted file agree; in
 * development it keeps a plain name and is generated anew for each request.
 */
import { createHash } from 'node:crypto';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { 生成样式表 } from '../../web/toolkit/look/style-sheet.ts';

const 文件名 = 'style.css';
const 源文件 = fileURLToPath(new URL('../../web/toolkit/look/style-sheet.ts', import.meta.url));
/**
 * The drawing has to be encoded: a bare # in its colours would start a URL fragment and cut the
 * image short.
 */
const 图标 = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32"><path d="M16 3C7 3 2 12 2 19s6 10 14 10 14-3 14-10S25 3 16 3" fill="#f6d9a8"/><path d="M11 15v2m10-2v2m-7 4q2 2 4 0" fill="none" stroke="#4a3426" stroke-width="2.4" stroke-linecap="round"/></svg>',
)}`;

/** 每个页面都链接同一份由设计变量表写成的样式表。构建时名字里带着内容的指纹，浏览器就不必再问它变没变。 */
export function 页面样式(): Plugin {
  // Shared by the hooks below. It stays `style.css` in development and is replaced once in a
  // build, before any page is transformed.
  let 名 = 文件名;
  // 字体的地址从样式表算起。
  const 写样式表 = () => 生成样式表().replaceAll('url("fonts/', 'url("../fonts/');
  return {
    name: 'page-style',
    configResolved({ command, build: { assetsDir } }) {
      // Hashes the same text that generateBundle emits, with the font addresses already rewritten.
      // Eight base64url characters keep 48 bits of the hash, enough to tell one version from the
      // next.
      const 指纹 = createHash('sha256').update(写样式表()).digest('base64url').slice(0, 8);
      if (command === 'build') 名 = `${assetsDir}/${指纹}.css`;
    },
    configureServer(服务器) {
      服务器.middlewares.use(`/${文件名}`, async (_请求, 响应) => {
        // 开发时每次重新读表，改一个颜色只要刷新页面。
        const 模块 = (await 服务器.ssrLoadModule(源文件)) as { 生成样式表: typeof 生成样式表 };
        响应.setHeader('Content-Type', 'text/css; charset=utf-8');
        // Sent without the font rewrite: this sheet sits at the root, where `fonts/` already leads
        // to `/fonts/`, while the built one lies a folder deeper.
        响应.end(模块.生成样式表());
      });
    },
    transformIndexHtml: (_页面, { path }) => [
      { tag: 'link', attrs: { rel: 'stylesheet', href: `/${名}` }, injectTo: 'head-prepend' },
      // 手机应用的首页没有标签栏，不为图标多下载。
      ...(path === '/index.html'
        ? []
        : [{ tag: 'link', attrs: { rel: 'icon', href: 图标 }, injectTo: 'head' as const }]),
    ],
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 名, source: 写样式表() });
    },
  };
}
