/*
 * Finds the endpoint for a request and sees the request through to an answer and a timing log. The
 * table is built once from the endpoint list: string paths go into a map by path and method, the
 * others into an ordered list. Dispatching decodes the path, looks it up, runs the endpoint, and
 * turns whatever is thrown on the way into an answer.
 */
import type { 接口 } from './interface';
import { 慢请求毫秒, 执行已匹配接口, 经过 } from './pipeline';
import { 创建请求附加参数, type 响应, type 请求 } from './request';
import type { WebSocket管理器 } from './socket-registry';

/** 先按固定路径找，再按次序试带模式的。 */
export class 路由表 {
  private readonly 静态路由表 = new Map<string, Map<string, 接口>>();
  private readonly 动态路由表: 接口[] = [];

  constructor(接口们: readonly 接口[]) {
    for (const 接口 of 接口们) {
      const 路径 = 接口.获得路径();
      if (typeof 路径 !== 'string') {
        // List order matters here: the first pattern that fits wins.
        this.动态路由表.push(接口);
        continue;
      }
      const 方法表 = this.静态路由表.get(路径) ?? new Map<string, 接口>();
      if (方法表.has(接口.获得方法())) throw new Error(`发现重复接口: ${接口.获得方法().toUpperCase()} ${路径}`);
      this.静态路由表.set(路径, 方法表.set(接口.获得方法(), 接口));
    }
  }

  查找(路径: string, 方法: string): 接口 | undefined {
    // A fixed path registered under another method doesn't end the search; the patterns are still
    // tried.
    return (
      this.静态路由表.get(路径)?.get(方法) ??
      this.动态路由表.find((接口) => 接口.获得方法() === 方法 && 接口.匹配路径(路径))
    );
  }
}

/** 每种主机都这样处理一个请求：找到接口并运行；找不到答 404，出了意外答 500。 */
export async function 派发请求(路由: 路由表, 请求: 请求, 响应: 响应, webSocket管理器?: WebSocket管理器): Promise<void> {
  const 附加参数 = 创建请求附加参数(webSocket管理器);
  const 日志 = 附加参数.log;
  const 开始 = performance.now();
  let 目标: 接口 | undefined;
  try {
    // Throws on broken escapes such as "/%E7%BB", which is why it stands inside the try.
    const 路径 = decodeURIComponent(请求.path);
    const 方法 = 请求.method.toLowerCase();
    目标 = 路由.查找(路径, 方法);
    if (目标?.获得接口返回器().静态资源) await 日志.trace('收到请求, 路径: %o, 方法: %o (静态资源)', 路径, 方法);
    else await 日志.debug('收到请求, 路径: %o, 方法: %o', 路径, 方法);
    if (目标) {
      await 执行已匹配接口({ req: 请求, res: 响应, 目标接口: 目标, 请求附加参数: 附加参数 });
    } else {
      await 日志.debug('没有命中任何资源');
      响应.status(404).end();
    }
  } catch (错误) {
    await 日志.error(错误);
    // Once headers are out the status can't change; cutting the connection shows the client that
    // the answer is incomplete.
    if (响应.headersSent) {
      响应.destroy();
    } else {
      响应.setHeader('Content-Type', 'text/html');
      响应.status(500).send('Internal Server Error');
    }
  }
  const 耗时 = 经过(开始);
  if (耗时 > 慢请求毫秒) await 日志.warn('请求完成 (慢请求), 耗时: %o ms', 耗时);
  else if (目标?.获得接口返回器().静态资源) await 日志.trace('请求完成 (静态资源), 耗时: %o ms', 耗时);
  else await 日志.debug('请求完成, 耗时: %o ms', 耗时);
}
