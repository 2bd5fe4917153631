/*
 * Runs one HTTP server whose port carries both the interface answers and the WebSocket push
 * connections. run() builds the HTTP server, attaches the WebSocket server to it, listens and
 * reports the local addresses. A request then goes through 处理请求 into the dispatcher, while a push
 * connection goes through 登记连接 into the connection manager, which the dispatcher also receives. An
 * instance has one life: one run(), then close(), after which it cannot start again.
 */
import { createServer, type IncomingMessage, type Server } from 'node:http';
import { networkInterfaces } from 'node:os';
import { format } from 'node:util';
import express, { type Request, type Response } from 'express';
import { nanoid } from 'nanoid';
import { type WebSocket, WebSocketServer } from 'ws';
import type { 日志回调 } from '../../../web/toolkit/contracts/log';
import { 派发请求, 路由表 } from '../dispatch';
import type { 接口 } from '../interface';
import { type Log, 全局日志单例, 设置日志格式 } from '../logger';
import { 收拾日志行 } from '../redact';
import { 哪一处, type 正文选项, type 请求 } from '../request';
import { WebSocket管理器 } from '../socket-registry';
import { 解析正文 } from './body-parsers';

// Runs when the module loads, so the format is in place before a 服务器 can be constructed. The
// values are joined into one text first, and 收拾日志行 then works on the finished line.
设置日志格式((...值们) => 收拾日志行(format(...值们)));

/** 页面经推送连接只说一两句话。 */
const 推送来的最长字节 = 16 * 1024;
/** 一个地址后面可能有一整栋楼的人；没连上的照样得到回答，只是看不到进度。 */
const 每处的连接数 = 200;
/** 只信自己网内的代理所说的对方地址。 */
const 自己的代理们 = ['loopback', 'linklocal', 'uniquelocal'];

export type 服务器选项 = {
  接口们: readonly 接口[];
  /** 0 表示任选一个空闲端口。 */
  端口: number;
  /** 没有就在所有网络接口上回答。 */
  主机名?: string;
  /**
   * If left out, the server makes its own. One passed in is still emptied by close(), because
   * closing the server closes all of the manager's connections.
   */
  WebSocket管理器?: WebSocket管理器;
  日志回调?: 日志回调;
};

/** 在一个端口上用 HTTP 回答接口，并接受页面的推送连接。 */
export class 服务器 {
  private readonly 接口们: readonly 接口[];
  private readonly 路由: 路由表;
  private readonly WebSocket管理器: WebSocket管理器;
  private readonly log: Log = 全局日志单例;
  private readonly 应用 = express().set('trust proxy', 自己的代理们);
  /**
   * Open push connections counted per 哪一处 result. An entry is deleted when its count reaches zero,
   * so the map does not grow with places that have left.
   */
  private readonly 各处的连接数 = new Map<string, number>();
  private 端口: number;
  private readonly 主机名: string | undefined;
  private HTTP服务器: Server | null = null;
  private WebSocket服务器: WebSocketServer | null = null;
  private 是否已启动 = false;
  private 关闭Promise: Promise<void> | null = null;

  constructor(选项: 服务器选项) {
    this.接口们 = 选项.接口们;
    this.端口 = 选项.端口;
    this.主机名 = 选项.主机名;
    this.路由 = new 路由表(选项.接口们);
    this.WebSocket管理器 = 选项.WebSocket管理器 ?? new WebSocket管理器();
    // this.log is the shared root log, so the callback is attached for the whole process and not
    // just for this instance.
    if (选项.日志回调) this.log.pipe(选项.日志回调);
  }

  async run(): Promise<{ ip: string[]; api: (string | RegExp)[]; server: Server }> {
    if (this.是否已启动) throw new Error('服务器不可以多次启动');
    // A failed start calls close() too, so this also refuses a second try after a failure; a new
    // instance is needed.
    if (this.关闭Promise !== null) throw new Error('服务器已关闭，不能再次启动');
    this.是否已启动 = true;
    try {
      // 手机没有道别就断了网，推送连接会一直留着：问一声，没人应就收掉。
      const 查还在不在 = { keepAlive: true, keepAliveInitialDelay: 60_000 };
      const server = createServer(
        查还在不在,
        this.应用.use((请求, 响应) => this.处理请求(请求, 响应)),
      );
      // Stored before listening begins, so that close() in the catch block finds something to
      // release if the port is taken.
      this.HTTP服务器 = server;
      // Must come before listening: the WebSocket server passes on the HTTP server's listening and
      // error events, and would miss them if attached later.
      this.WebSocket服务器 = this.初始化WebSocket(server);
      await 开始监听(server, this.端口, this.主机名);
      const 地址 = server.address();
      // Asked for port 0, the system picks one, say 49152; that number replaces the 0 here, before
      // 获取本地地址 builds its URLs from it.
      if (typeof 地址 === 'object' && 地址) this.端口 = 地址.port;
      return { ip: this.获取本地地址(), api: this.接口们.map((接口) => 接口.获得路径()), server };
    } catch (错误) {
      // Cleans up first and then rethrows the start error; if cleaning up fails as well, the
      // caller gets both in one AggregateError.
      await this.close().catch((关闭错误) => {
        throw new AggregateError([错误, 关闭错误], '服务器启动失败，回收资源时也发生错误');
      });
      throw 错误;
    }
  }

  /** 可以从几处同时调用，大家等的是同一次关闭。 */
  close(): Promise<void> {
    // The promise is stored synchronously, so a second caller gets it even while the first close
    // is running. It is never cleared, and a failed close stays failed for later callers.
    this.关闭Promise ??= this.执行关闭();
    return this.关闭Promise;
  }

  private async 执行关闭(): Promise<void> {
    // All three start together. The HTTP server finishes closing only when its sockets are gone,
    // push sockets included, so waiting for it before ending those could hang. allSettled lets the
    // others finish when one fails.
    const 结果们 = await Promise.allSettled([
      this.关闭HTTP服务器(this.HTTP服务器),
      this.关闭WebSocket服务器(this.WebSocket服务器),
      this.WebSocket管理器.关闭所有连接(),
    ]);
    this.HTTP服务器 = null;
    this.WebSocket服务器 = null;
    const 原因们 = 结果们.flatMap((结果) => (结果.status === 'rejected' ? [结果.reason] : []));
    if (原因们.length > 0) throw new AggregateError(原因们, '关闭服务器失败');
  }

  private async 关闭HTTP服务器(server: Server | null): Promise<void> {
    if (!server) return;
    // 正在回答的请求照常答完；之后它的连接不再空等下一个请求。
    server.keepAliveTimeout = 1;
    await new Promise<void>((完成, 失败) => {
      server.close((错误?: NodeJS.ErrnoException) => {
        // A server that never got to listen reports ERR_SERVER_NOT_RUNNING; after a failed start
        // this is expected and counts as closed.
        if (错误 && 错误.code !== 'ERR_SERVER_NOT_RUNNING') 失败(错误);
        else 完成();
      });
    });
  }

  private async 关闭WebSocket服务器(server: WebSocketServer | null): Promise<void> {
    if (!server) return;
    // Closing a WebSocketServer does not disconnect its clients, so they are cut off first,
    // without a closing handshake.
    for (const 连接 of server.clients) 连接.terminate();
    await new Promise<void>((完成, 失败) => server.close((错误) => (错误 ? 失败(错误) : 完成())));
  }

  private 处理请求(请求: Request, 响应: Response): Promise<void> {
    // Adds the method to the Express request itself, with request and response already bound, so a
    // plugin names only the kind of body and its options.
    const 主机请求 = Object.assign(请求, {
      解析正文: <种类 extends keyof 正文选项>(种类: 种类, 选项: 正文选项[种类]) => 解析正文(请求, 响应, 种类, 选项),
    });
    return 派发请求(this.路由, 主机请求 as unknown as 请求, 响应, this.WebSocket管理器);
  }

  private 初始化WebSocket(server: Server): WebSocketServer {
    const WebSocket服务器 = new WebSocketServer({ server, maxPayload: 推送来的最长字节 });
    WebSocket服务器.on('listening', () => this.log.info('WebSocket 服务器已启动并监听'));
    WebSocket服务器.on('error', (错误) => this.log.error('WebSocket 服务器发生错误: %o', 错误));
    WebSocket服务器.on('connection', (连接, 请求) => this.登记连接(连接, 请求));
    return WebSocket服务器;
  }

  /**
   * 登记不等日志：页面一连上就会发出带着这个 id 的请求。
   * 同一条连接的日志仍按次序写出，由 `记` 排队。
   */
  private 登记连接(连接: WebSocket, 请求: IncomingMessage): void {
    const 日志 = this.log.extend(nanoid());
    // The tail of a promise chain: each 记 call waits for the line before it, while the handler
    // itself goes on without waiting.
    let 上一条 = Promise.resolve();
    const 记 = (级别: 'trace' | 'warn', ...内容: [string, ...unknown[]]) => {
      上一条 = 上一条.then(() => 日志[级别](...内容));
    };
    // 不用 URL 来拆：对方可以送来它会抛错的地址。
    const id = new URLSearchParams(请求.url?.match(/\?.*/s)?.[0]).get('id');
    const 移除 = () => {
      // 出错后同一个 id 可能已经重新连上，别把新的连接删掉。
      if (id !== null && this.WebSocket管理器.获得连接(id) === 连接) this.WebSocket管理器.删除连接(id);
    };
    // Attached before any refusal below, because an error event without a listener would be
    // thrown, and a refused connection can still fail while closing.
    连接.on('error', (错误) => {
      记('warn', 'WebSocket 出现错误, 客户端 ID: %s, 错误: %o', id, 错误);
      移除();
    });
    // The codes used here lie in 4000–4999, the range WebSocket leaves to applications.
    const 拒绝 = (代码: number, 原因: string) => {
      记('trace', `关闭 WebSocket 连接, 代码: ${代码}, 原因: ${原因}`);
      连接.close(代码, 原因);
    };
    记('trace', '收到 WebSocket 连接请求: %o', 请求.url);
    if (id === null) {
      记('warn', '连接请求缺少客户端 ID');
      return 拒绝(4001, '缺少客户端 ID');
    }
    记('trace', '解析客户端 ID: %s', id);
    const 处 = 哪一处(this.获得对方地址(请求) ?? '');
    const 已有 = this.各处的连接数.get(处) ?? 0;
    // With 199 open, the next connection is accepted as the 200th; with 200 open it is refused. A
    // refused connection never reaches the counting below, so it takes no place.
    if (已有 >= 每处的连接数) {
      记('warn', '同一地址的连接太多');
      return 拒绝(4003, '连接太多');
    }
    if (this.WebSocket管理器.查询连接存在(id)) {
      记('warn', '客户端 ID 已存在: %s', id);
      return 拒绝(4002, '客户端 ID 已存在');
    }
    this.WebSocket管理器.增加连接(id, 连接);
    // 已有 is still current, because nothing since it was read gives up control. An await in between
    // would let two connections write the same count.
    this.各处的连接数.set(处, 已有 + 1);
    记('trace', 'WebSocket 连接已建立, 客户端 ID: %s', id);
    连接.on('close', () => {
      记('trace', 'WebSocket 连接关闭: %s', id);
      // Reads the count again, since other connections may have come or gone in the meantime: 3
      // becomes 2, and 1 becomes 0 and removes the entry.
      const 剩下 = (this.各处的连接数.get(处) ?? 1) - 1;
      if (剩下 > 0) this.各处的连接数.set(处, 剩下);
      else this.各处的连接数.delete(处);
      移除();
    });
  }

  /** 和普通请求的 `ip` 同一个算法。 */
  private 获得对方地址(请求: IncomingMessage): string | undefined {
    // Changes the raw request's prototype to this application's Express request, whose ip getter
    // follows the trust proxy setting. Without that, the raw upgrade request has no ip property.
    return (Object.setPrototypeOf(请求, this.应用.request) as Request).ip;
  }

  private 获取本地地址(): string[] {
    return Object.values(networkInterfaces())
      .flatMap((地址们) => 地址们 ?? [])
      .map(({ address, family }) => `http://${family === 'IPv6' ? `[${address}]` : address}:${this.端口}`);
  }
}

/**
 * Settles on whichever event comes first. The remaining handlers may still fire later, as on an
 * ordinary close, but a settled promise ignores them.
 */
function 开始监听(server: Server, 端口: number, 主机名?: string): Promise<void> {
  return new Promise((完成, 失败) => {
    server.once('listening', 完成);
    server.once('error', 失败);
    // 还没开始监听就被关闭时，前两个事件都不会来。
    server.once('close', () => 失败(new Error('服务器已关闭，不能再次启动')));
    server.listen(端口, 主机名);
  });
}
