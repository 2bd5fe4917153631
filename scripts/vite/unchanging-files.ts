/*
 * Tells browsers, in the preview server, to keep files under /assets/ for 365 days without asking
 * again.
 */
import type { Plugin } from 'vite';

/** 名字里带着内容的指纹：内容变了，名字也就变了。 */
const 不会变的 = /^\/assets\//;

/** 构建出来的页面在这里试用时，和正式的网页服务器一样，告诉浏览器这些文件不必再问。 */
export function 长存文件(): Plugin {
  return {
    name: 'unchanging-files',
    configurePreviewServer({ middlewares }) {
      middlewares.use((请求, 响应, 下一个) => {
        // Set before handing on, because the handler that sends the file also sends the headers.
        if (不会变的.test(请求.url ?? '')) 响应.setHeader('Cache-Control', 'public, max-age=31536000, immutable');
        下一个();
      });
    },
  };
}
