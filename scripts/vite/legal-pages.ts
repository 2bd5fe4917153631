import type { Plugin } from 'vite';
import { 写出协议网页 } from '../../web/app/shell/legal/pages.ts';

/** 纯前端的构建没有远程服务，用户协议和隐私政策就和页面放在一起。 */
export function 协议网页(): Plugin {
  const 网页们 = new Map(写出协议网页(process.env));
  return {
    name: 'legal-pages',
    apply: () => process.env.BUILD_TARGET === 'pure-frontend',
    configureServer(服务器) {
      服务器.middlewares.use((请求, 响应, 下一个) => {
        const 网页 = 网页们.get(请求.url ?? '');
        if (网页 === undefined) return 下一个();
        响应.setHeader('Content-Type', 'text/html; charset=utf-8');
        响应.end(网页);
      });
    },
    generateBundle() {
      for (const [路径, source] of 网页们) this.emitFile({ type: 'asset', fileName: `${路径.slice(1)}.html`, source });
    },
  };
}
