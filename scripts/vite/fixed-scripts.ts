import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { build, type Plugin, type Rolldown } from 'vite';
import { 读取签名密钥 } from '../signing-key.ts';

const 根 = (路径: string) => fileURLToPath(new URL(`../../${路径}`, import.meta.url));

type 脚本 = { 源: string; 格式: 'es' | 'iife' };

/** 由别处按固定地址加载的脚本。普通线程不能 import，所以数据库线程打成 iife。 */
const 固定脚本 = new Map<string, 脚本>([
  ['worker-assets/pure-frontend-api-worker.js', { 源: 'service/worker/api-worker.ts', 格式: 'es' }],
  ['worker-assets/local-sqlite-worker.js', { 源: 'service/worker/sqlite-worker.ts', 格式: 'iife' }],
]);
const 固定文件 = new Map([
  ['worker-assets/wa-sqlite-async.wasm', 'node_modules/@journeyapps/wa-sqlite/dist/wa-sqlite-async.wasm'],
]);

async function 打包脚本(名称: string, { 源, 格式 }: 脚本, define: Record<string, string>, 压缩: boolean) {
  const 结果 = (await build({
    configFile: false,
    root: 根(''),
    publicDir: false,
    logLevel: 'warn',
    // 引擎的加载代码提到 import.meta.url，而普通脚本没有它。
    define: {
      ...define,
      'import.meta.url': 'self.location.href',
      // 只进工作线程的脚本，页面的包里没有它。
      __SIGNING_KEY__: JSON.stringify(读取签名密钥()),
    },
    build: {
      write: false,
      minify: 压缩,
      sourcemap: true,
      target: 'es2022',
      rolldownOptions: {
        input: 根(源),
        output: { format: 格式, entryFileNames: 名称, codeSplitting: false, keepNames: true },
      },
    },
  })) as Rolldown.RolldownOutput;
  return 结果.output;
}

export function 固定名脚本(define: Record<string, string>): Plugin {
  return {
    name: 'fixed-worker-scripts',
    configureServer(服务器) {
      服务器.middlewares.use(async (请求, 响应, 下一步) => {
        const 名称 = (请求.url ?? '').replace(/\?.*/s, '').slice(1);
        const 文件 = 固定文件.get(名称);
        if (文件) {
          响应.setHeader('Content-Type', 'application/wasm');
          响应.end(readFileSync(根(文件)));
          return;
        }
        const 脚本 = 固定脚本.get(名称);
        if (!脚本) return 下一步();
        try {
          const [块] = await 打包脚本(名称, 脚本, define, false);
          响应.setHeader('Content-Type', 'text/javascript; charset=utf-8');
          响应.setHeader('Cache-Control', 'no-store');
          响应.end(块.type === 'chunk' ? 块.code : '');
        } catch (错误) {
          下一步(错误);
        }
      });
    },
    async generateBundle() {
      for (const [名称, 脚本] of 固定脚本) {
        for (const 块 of await 打包脚本(名称, 脚本, define, true)) {
          // 打包器会另放一份引擎；页面只认固定名字的那份。
          if (块.fileName.endsWith('.wasm')) continue;
          this.emitFile({ type: 'asset', fileName: 块.fileName, source: 块.type === 'chunk' ? 块.code : 块.source });
        }
      }
      for (const [名称, 源] of 固定文件) {
        this.emitFile({ type: 'asset', fileName: 名称, source: readFileSync(根(源)) });
      }
    },
  };
}
