/*
 * Provides worker scripts and a wasm file under fixed addresses. In development a middleware
 * bundles a script when it is requested and reuses the result until a source file changes; in a
 * build the same bundling runs minified and its output is emitted as assets. Either way it is a
 * nested Vite build of its own, in which server modules are replaced through aliases.
 */
import { readFileSync, statSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { build, type Plugin, type Rolldown } from 'vite';
import { 构建目标 } from '../oldest-browsers.ts';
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

/** 共用的代码若引到只有服务器才有的模块，线程照样启动，用到它的那个请求才失败。 */
const 模块别名 = [
  {
    find: /^(?:node:(?:buffer|events|os|stream)|express|multer|ws)$/,
    replacement: 根('service/worker/server-modules.ts'),
  },
  { find: /^node:util$/, replacement: 根('service/worker/replacements/util.ts') },
  { find: /^node:crypto$/, replacement: 根('service/worker/replacements/crypto.ts') },
  { find: /^body-parser$/, replacement: 根('service/worker/replacements/body-parser.ts') },
];

/**
 * Reads no config file, so the plugins of the main build do not apply here, and writes nothing to
 * disk: the output is returned to the caller. With code splitting off the script comes out as one
 * chunk, which is why the development path can take the first output item.
 */
async function 打包脚本(
  名称: string,
  { 源, 格式 }: 脚本,
  define: Record<string, string>,
  压缩: boolean,
  sourcemap: boolean,
) {
  const 结果 = (await build({
    configFile: false,
    root: 根(''),
    publicDir: false,
    logLevel: 'warn',
    resolve: { alias: 模块别名 },
    // 引擎的加载代码提到 import.meta.url，而普通脚本没有它。
    define: {
      ...define,
      'import.meta.url': 'self.location.href',
      // 只进工作线程的脚本，页面的包里没有它。
      __SIGNING_KEY__: JSON.stringify(读取签名密钥('页面')),
    },
    build: {
      write: false,
      minify: 压缩,
      sourcemap,
      target: 构建目标,
      rolldownOptions: {
        input: 根(源),
        output: { format: 格式, entryFileNames: 名称, codeSplitting: false, keepNames: true },
      },
    },
  })) as Rolldown.RolldownOutput;
  return 结果.output;
}

/**
 * Joins the times into one string, so a single comparison covers all files. Times 5 and 7 give
 * `5,7`; if the second file is deleted this becomes `5,`, which differs and leads to a new bundle
 * instead of an exception.
 */
const 改动时刻 = (文件们: readonly string[]): string =>
  文件们.map((文件) => statSync(文件, { throwIfNoEntry: false })?.mtimeMs).join();

export function 固定名脚本(define: Record<string, string>, 带源码 = true): Plugin {
  // Lives as long as the plugin and holds the latest bundle of each script, together with the
  // files it was made from and their times.
  const 打过的 = new Map<string, { 代码: string; 源文件们: string[]; 时刻: string }>();
  /** 每次打开页面都要这两个脚本；源文件没变就不再打一遍。 */
  const 开发脚本 = async (名称: string, 脚本: 脚本): Promise<string> => {
    const 上次 = 打过的.get(名称);
    if (上次 && 上次.时刻 === 改动时刻(上次.源文件们)) return 上次.代码;
    const [{ code: 代码, moduleIds }] = await 打包脚本(名称, 脚本, define, false, 带源码);
    // By bundler convention a NUL in an id marks a virtual module, which has no file whose time
    // could be read.
    const 源文件们 = moduleIds.filter((模块) => !模块.includes('\0'));
    打过的.set(名称, { 代码, 源文件们, 时刻: 改动时刻(源文件们) });
    return 代码;
  };
  return {
    name: 'fixed-worker-scripts',
    configureServer(服务器) {
      服务器.middlewares.use(async (请求, 响应, 下一步) => {
        // Turns `/worker-assets/x.js?v=1` into `worker-assets/x.js`, the form in which both tables
        // keep their keys.
        const 名称 = (请求.url ?? '').replace(/\?.*/s, '').slice(1);
        const 文件 = 固定文件.get(名称);
        if (文件) {
          // Browsers compile wasm while it streams in only if it arrives with this type.
          响应.setHeader('Content-Type', 'application/wasm');
          响应.end(readFileSync(根(文件)));
          return;
        }
        const 脚本 = 固定脚本.get(名称);
        // Addresses in neither table belong to the rest of the development server.
        if (!脚本) return 下一步();
        try {
          const 代码 = await 开发脚本(名称, 脚本);
          响应.setHeader('Content-Type', 'text/javascript; charset=utf-8');
          // The address stays the same when the sources change, so the browser must not keep a
          // copy.
          响应.setHeader('Cache-Control', 'no-store');
          响应.end(代码);
        } catch (错误) {
          // Connect does not wait for the promise of an async handler; a failed bundle has to be
          // handed on, or the request would hang.
          下一步(错误);
        }
      });
    },
    async generateBundle() {
      for (const [名称, 脚本] of 固定脚本) {
        for (const 块 of await 打包脚本(名称, 脚本, define, true, 带源码)) {
          // 打包器会另放一份引擎；页面只认固定名字的那份。
          if (块.fileName.endsWith('.wasm')) continue;
          // Chunks carry their text in `code`, assets in `source`; source maps arrive as assets
          // and are emitted by the same line.
          this.emitFile({ type: 'asset', fileName: 块.fileName, source: 块.type === 'chunk' ? 块.code : 块.source });
        }
      }
      for (const [名称, 源] of 固定文件) {
        this.emitFile({ type: 'asset', fileName: 名称, source: readFileSync(根(源)) });
      }
    },
  };
}
