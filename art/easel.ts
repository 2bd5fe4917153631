/*
 * Runs drawing modules inside a real Chromium page and hands their results back to Node. A Vite
 * server in the same process serves the repository's modules to that page. The first call starts
 * both, later calls reuse the same page, and closing shuts them down.
 */
import { type Browser, chromium, type Page } from 'playwright';
import { createServer, type ViteDevServer } from 'vite';
import { 准备浏览器, 启动参数 } from '../scripts/browser.ts';

/** 一个要写进 public/ 的文件。 */
export type 产物 = { 路径: string; 内容: string | Uint8Array };

/** 画架：真浏览器里的一张空白页，能载入仓库里的任何模块；第一次用时才打开。 */
export class 画架 {
  private 打开中: Promise<{ 服务: ViteDevServer; 浏览器: Browser; 页: Page }> | undefined;

  /** 在页面里调用 art/ 下某个模块的函数；返回值必须能序列化。 */
  async 调用<结果>(模块: string, 函数: string, ...参数: unknown[]): Promise<结果> {
    const { 页 } = await this.取();
    // This function is sent to the page as text, so it can use only what arrives in the array.
    // Importing the same address again gives the same module, so module state lasts between calls.
    return 页.evaluate(
      async ([地址, 名, 值们]) => {
        const 载入 = (await import(地址)) as Record<string, (...值: unknown[]) => unknown>;
        return 载入[名]?.(...值们) as never;
      },
      [`/art/${模块}.ts`, 函数, 参数] as const,
    );
  }

  /** 页面函数返回图片的数据地址，这里取出字节。 */
  async 画图(模块: string, 函数: string, ...参数: unknown[]): Promise<Uint8Array> {
    const 地址 = await this.调用<string>(模块, 函数, ...参数);
    return Buffer.from(地址.slice(地址.indexOf(',') + 1), 'base64');
  }

  async 收起(): Promise<void> {
    if (!this.打开中) return;
    // Waiting on the stored promise also covers an opening that is still under way.
    const { 服务, 浏览器 } = await this.打开中;
    await 浏览器.close();
    await 服务.close();
  }

  private 取() {
    // Keeps the promise rather than the result, so calls made at the same time share one launch.
    this.打开中 ??= this.打开();
    return this.打开中;
  }

  private async 打开() {
    const 服务 = await createServer({
      configFile: false,
      root: process.cwd(),
      publicDir: 'public',
      cacheDir: 'node_modules/.vite-art',
      appType: 'custom',
      logLevel: 'error',
      server: { port: 0, host: '127.0.0.1', hmr: false, watch: null },
      optimizeDeps: {
        include: [
          'three',
          'three/addons/loaders/GLTFLoader.js',
          'three/addons/libs/meshopt_decoder.module.js',
          'three/addons/geometries/RoundedBoxGeometry.js',
        ],
        entries: [],
      },
      plugins: [
        {
          name: '空白页',
          configureServer: (服务) => {
            // The inline icon spares a request for a favicon.
            服务.middlewares.use('/easel', (_, 响应) => {
              响应.setHeader('Content-Type', 'text/html; charset=utf-8');
              响应.end('<!doctype html><meta charset="utf-8"><link rel="icon" href="data:,"><body></body>');
            });
          },
        },
      ],
    });
    await 服务.listen();
    // Port 0 lets the system choose, so the real number is known only after listening.
    const 地址 = 服务.httpServer?.address();
    const 端口 = typeof 地址 === 'object' && 地址 ? 地址.port : 0;
    const 浏览器 = await chromium.launch({ executablePath: 准备浏览器(), args: 启动参数 });
    const 页 = await 浏览器.newPage();
    // Errors inside the page would otherwise go unseen in the terminal.
    页.on('pageerror', (错误) => console.error(错误));
    页.on('console', (消息) => 消息.type() === 'error' && console.error(消息.text()));
    await 页.goto(`http://127.0.0.1:${端口}/easel`);
    return { 服务, 浏览器, 页 };
  }
}
