/*
 * Configures Vite for both the development server and the build. Settings named in 可改设置 are taken
 * from the environment and written into the code as __BUILD_SETTINGS__, for the modules and for
 * the fixed-name scripts alike. The server listens on WEB_PORT and passes service requests to
 * APP_PORT; the build turns each name in 页面们 into an entry and writes hashed files to OUT_DIR or
 * dist.
 */
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { 构建目标 } from './scripts/oldest-browsers.ts';
import { 构建记录 } from './scripts/vite/build-record.ts';
import { 下载上限, 合成大包 } from './scripts/vite/download-limits.ts';
import { 固定名脚本 } from './scripts/vite/fixed-scripts.ts';
import { 协议网页 } from './scripts/vite/legal-pages.ts';
import { 页面样式 } from './scripts/vite/page-style.ts';
import { 页面们 } from './scripts/vite/pages.ts';
import { 模拟手机 } from './scripts/vite/phone.ts';
import { 转给服务 } from './scripts/vite/proxy.ts';
import { 陈列请求之路 } from './scripts/vite/request-road.ts';
import { 安全头 } from './scripts/vite/security-headers.ts';
import { 可改设置 } from './web/toolkit/contracts/settings.ts';

/**
 * Resolves against this file's own place, so the paths hold whatever folder the command is started
 * from.
 */
const 根 = (路径: string) => fileURLToPath(new URL(路径, import.meta.url));
const { WEB_PORT = '36151', APP_PORT = '36150' } = process.env;

/** 设了这一项，Vite 自己的就不算了，所以抄在前面；`.data` 里有签名密钥和替身的数据库。 */
const 不给看的 = [
  ...['.env', '.env.*', '*.{crt,pem,key,p12,pfx,cer,der}', '.npmrc', '.yarnrc.yml', '**/.git/**'],
  '**/.data/**',
];

/** 日志按类名分路，压缩后也要留着。 */
const 留类名 = { class: true, function: false };

/** 一个区域的代码一下载就要用：让浏览器在后台边下载边编译，而不是在主线程上用到一个编译一个。库大半用不到，不算。 */
const 先编译好 = '//# allFunctionsCalledOnLoad';
/**
 * True when at least one module lies in web/app outside shell and none comes from node_modules. A
 * chunk holding /web/app/diet/page.ts passes; add one library module and the whole chunk fails.
 */
const 是区域的包 = (模块们: string[]) =>
  模块们.some((名) => /\/web\/app\/(?!shell\/)/.test(名)) && !模块们.some((名) => 名.includes('/node_modules/'));

export default defineConfig(({ mode }) => {
  // NODE_ENV comes after the spread, so Vite's mode wins over a value set in the shell.
  const 环境: Record<string, string | undefined> = { ...process.env, NODE_ENV: mode };
  // A name missing from the environment is left out altogether, while one set to an empty string
  // is kept as set.
  const 设置 = Object.fromEntries(可改设置.flatMap((名) => (环境[名] === undefined ? [] : [[名, 环境[名]]])));
  const define = { __BUILD_SETTINGS__: JSON.stringify(设置) };
  // 发布的文件夹谁都能下载：源代码不放进去。
  const 带源码 = mode !== 'production';
  return {
    root: 根('pages'),
    publicDir: 根('public'),
    // 每个端口一份，几个开发服务器同时开着也互不相扰。
    cacheDir: 根(`node_modules/.vite/${WEB_PORT}`),
    define,
    plugins: [
      安全头(),
      页面样式(),
      固定名脚本(define, 带源码),
      { ...陈列请求之路(), apply: 'serve' },
      模拟手机(),
      协议网页(),
      构建记录(),
      合成大包(),
      下载上限(),
    ],
    server: {
      host: 'localhost',
      port: Number(WEB_PORT),
      strictPort: true,
      fs: { allow: [根('.')], deny: 不给看的 },
      // 谁读得到回答，由服务自己说。
      cors: false,
      proxy: 转给服务(Number(APP_PORT)),
    },
    build: {
      outDir: process.env.OUT_DIR ?? 根('dist'),
      emptyOutDir: true,
      sourcemap: 带源码,
      target: 构建目标,
      rolldownOptions: {
        input: Object.fromEntries(页面们.map((名) => [名, 根(`pages/${名}.html`)])),
        output: {
          minify: { compress: { keepNames: 留类名 }, mangle: { keepNames: 留类名 }, codegen: true },
          // postBanner is added after minifying, which would otherwise drop the line as an
          // ordinary comment.
          postBanner: ({ moduleIds }) => (是区域的包(moduleIds) ? 先编译好 : ''),
          entryFileNames: 'assets/[hash].js',
          chunkFileNames: 'assets/[hash].js',
          assetFileNames: 'assets/[hash][extname]',
        },
      },
    },
  };
});
