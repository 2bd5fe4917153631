/*
 * Renders the legal pages once, when the plugin is created, and keeps them by address. A build
 * emits them as files, while the development server answers from memory in the pure-frontend
 * target.
 */
import type { Plugin } from 'vite';
import { 写出协议网页 } from '../../web/app/shell/legal/pages.ts';

/** 用户协议和隐私政策随页面一起构建：哪一台网页服务器都能从文件夹里给出它们。 */
export function 协议网页(): Plugin {
  const 网页们 = new Map(写出协议网页(process.env));
  return {
    name: 'legal-pages',
    configureServer(服务器) {
      // 有服务的替身时由它给，这样也试得到它给不出来的时候。
      if (process.env.BUILD_TARGET !== 'pure-frontend') return;
      服务器.middlewares.use((请求, 响应, 下一个) => {
        const 网页 = 网页们.get(请求.url ?? '');
        if (网页 === undefined) return 下一个();
        响应.setHeader('Content-Type', 'text/html; charset=utf-8');
        响应.end(网页);
      });
    },
    generateBundle() {
      for (const [路径, source] of 网页们) {
        // The address `/terms` becomes `terms/index.html`, the file that web servers commonly give
        // for a folder.
        this.emitFile({ type: 'asset', fileName: `${路径.slice(1)}/index.html`, source });
      }
    },
  };
}
