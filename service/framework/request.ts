/*
 * These are the shapes the framework works with on any host: a request that reads its own body, a
 * response written through a few calls, and the parameters made for one request. Those parameters
 * tie a fresh id to a logger extended with it and to the connection registry.
 */
import { nanoid } from 'nanoid';
import { type Log, 全局日志单例 } from './logger';
import { type WebSocket管理器, 全局WebSocket管理器单例 } from './socket-registry';

export type 上传文件 = {
  fieldname: string;
  originalname: string;
  encoding: string;
  mimetype: string;
  size: number;
  buffer: Uint8Array;
};

/** 各种请求体的读法和可选项；不给就用主机的默认值。 */
export type 正文选项 = {
  json: { limit?: number | string; strict?: boolean };
  urlencoded: { limit?: number | string; extended?: boolean; parameterLimit?: number };
  multipart: {
    limits?: { fileSize?: number; files?: number; fields?: number; fieldSize?: number };
    /** 只量大小，内容随到随扔。 */
    不留内容?: boolean;
  };
};

/** 框架眼里的请求；服务器上是 HTTP 库自己的对象，页面里由 Worker 主机造。 */
export interface 请求 {
  readonly path: string;
  readonly method: string;
  readonly headers: Readonly<Record<string, string | string[] | undefined>>;
  readonly query: Readonly<Record<string, unknown>>;
  /** 对方的地址；页面里的服务没有，那里也没有外人。 */
  readonly ip?: string | undefined;
  body?: unknown;
  files?: readonly 上传文件[] | undefined;
  /** 按种类读请求体，填好 body 和 files；读不懂就失败，插件据此拒绝请求。 */
  解析正文<种类 extends keyof 正文选项>(种类: 种类, 选项: 正文选项[种类]): Promise<void>;
}

/** 一个地址是谁的地方。人家里的 IPv6 地址有无数个，一条线最多分到一整段 /56：只看前 56 位。 */
export function 哪一处(地址: string): string {
  if (地址.includes('.')) return 地址;
  const [前 = [], 后 = []] = 地址.split('::').map((半) => 半.split(':').filter(Boolean));
  // The double colon stands for left-out zero groups, which are put back to reach eight:
  // 2001:db8::1 has two groups before and one after, so five zeros go between.
  const 各组 = [...前, ...Array<string>(Math.max(0, 8 - 前.length - 后.length)).fill('0'), ...后];
  const [一, 二, 三, 四 = 0] = 各组.map((组) => Number.parseInt(组, 16));
  // Three groups of 16 bits and the upper 8 bits of the fourth make 56. For 2001:db8:1:2ff::1 the
  // fourth group 2ff shifts down to 2, giving 2001:db8:1:2.
  return [一, 二, 三, 四 >> 8].map((数) => 数?.toString(16)).join(':');
}

export interface 响应 {
  readonly headersSent: boolean;
  status(状态码: number): 响应;
  setHeader(名称: string, 值: string): unknown;
  /** 记录以 JSON 送出，文本和字节原样送出。 */
  send(正文: unknown): unknown;
  end(): unknown;
  destroy(): unknown;
}

/** 只属于这一个请求的东西，交给每个插件、步骤和返回器。 */
export type 请求附加参数 = {
  log: Log;
  请求id: string;
  webSocket管理器: WebSocket管理器;
};

/** 在请求之外运行接口的某一部分时用。 */
export const 默认请求附加参数: 请求附加参数 = {
  log: 全局日志单例,
  请求id: '',
  webSocket管理器: 全局WebSocket管理器单例,
};

export function 创建请求附加参数(webSocket管理器: WebSocket管理器 = 全局WebSocket管理器单例): 请求附加参数 {
  const 请求id = nanoid();
  return { log: 全局日志单例.extend(请求id), 请求id, webSocket管理器 };
}
