/*
 * Answers the app's requests from memory, steered by one shared mutable object, 世界. Each posted
 * request passes an optional stop on the way out, is recorded, goes to a handler looked up by
 * path, and passes a second stop before its answer is returned. Tokens issued by 登录 are mapped to
 * user ids, so a handler sees the user whose token the request carried, not whoever is logged in
 * by then. Tests change 世界 directly, let held requests go with 放行, and start afresh with 重来, which
 * also runs once on import.
 */
import type { JSON值, JSON对象, 标准接口响应 } from '../web/toolkit/contracts/envelope';
import { 接口请求错误, 网络请求错误, 获得接口错误提示 } from '../web/toolkit/request/failure-texts';

/**
 * 测试里顶替请求客户端、网络状态和手机外壳：
 * `vi.mock('…/api-manager', () => import('…/false-service'))`。
 * 能让请求或回答停在路上、丢掉，看看最后服务手里到底有什么。
 */
type 处理 = (
  体: JSON对象,
  用户id: string | null,
  /** 路径连着查询串。 */
  送来的: { 路径: string; token: string | null },
) => 标准接口响应 | Promise<标准接口响应>;
type 在途 = { 放行: () => void };

export const 成功 = (data: JSON对象 = {}): 标准接口响应 => ({ status: 'success', data });
export const 拒绝 = (data: JSON值): 标准接口响应 => ({ status: 'fail', data });
const 意外: 标准接口响应 = { status: 'unexpected', data: 'TypeError: Failed to fetch' };

export const 世界 = {
  在手机上: true,
  断网: false,
  手动离线: false,
  /** 后面的请求停在去的路上，或停在回来的路上。 */
  停在: null as '去' | '回' | null,
  /** 后面几个请求办成了，回答却没回来。 */
  丢回答: 0,
  token: null as string | null,
  路径表: new Map<string, 处理>(),
  /** 表里没有的路径。 */
  其余路径: null as 处理 | null,
  收到的: [] as { 路径: string; 体: JSON对象; 用户id: string | null }[],
  在途: [] as 在途[],
};

/**
 * Not emptied by 重来, so earlier tokens still resolve to their user and the size in the payload
 * keeps every token distinct.
 */
const 令牌的主人 = new Map<string, string>();

/** 每次登录都是新令牌，和真的一样把用户写在里面。 */
export function 登录(用户id: string): void {
  const 载荷 = new TextEncoder().encode(JSON.stringify({ userId: 用户id, 第几次: 令牌的主人.size }));
  // btoa accepts only characters up to 255, so the UTF-8 bytes are turned into characters first; a
  // Chinese user id would throw otherwise.
  世界.token = `头.${btoa(String.fromCharCode(...载荷))
    .replaceAll('+', '-')
    .replaceAll('/', '_')}.签名`;
  令牌的主人.set(世界.token, 用户id);
}

/** 等已经能走的都走完。 */
export const 走完 = (): Promise<void> => new Promise((完成) => setTimeout(完成, 0));

export function 放行(): void {
  // With the hold cleared, a request released on the way out also passes the stop on the way back.
  世界.停在 = null;
  for (const { 放行 } of 世界.在途.splice(0)) 放行();
}

const 停一停 = (方向: '去' | '回') => 世界.停在 === 方向 && new Promise<void>((完成) => 世界.在途.push({ 放行: 完成 }));

export const API管理器 = {
  获得token: () => 世界.token,
  设置token: (token: string) => {
    世界.token = token;
  },
  清除token: () => {
    世界.token = null;
  },
  async 请求postJson(
    路径: string,
    体: JSON对象,
    { 授权token = 世界.token }: { 授权token?: string | null } = {},
  ): Promise<标准接口响应> {
    if (世界.断网) return 意外;
    await 停一停('去');
    const 用户id = 令牌的主人.get(授权token ?? '') ?? null;
    // The JSON round trip takes a snapshot as the wire would: later changes by the caller don't
    // show and undefined members vanish. FormData can't survive that, so it passes as it is.
    const 收到 = (体 instanceof FormData ? 体 : JSON.parse(JSON.stringify(体))) as JSON对象;
    const 光路径 = 路径.replace(/\?.*/, '');
    世界.收到的.push({ 路径: 光路径, 体: 收到, 用户id });
    const 处理 = 世界.路径表.get(光路径.replace('/api/project/vorbel/', '')) ?? 世界.其余路径;
    const 响应 = (await 处理?.(收到, 用户id, { 路径, token: 授权token })) ?? 意外;
    // Decided after the handler has run, so its effects stand although the caller sees a failure.
    // With 丢回答 at 1, the next request to get here loses its answer and the one after keeps it.
    const 丢了 = 世界.丢回答 > 0;
    if (丢了) 世界.丢回答 -= 1;
    await 停一停('回');
    // The copy keeps callers from changing data that the handler still holds.
    return 丢了 ? 意外 : structuredClone(响应);
  },
  /** 只有上传从这里走；推送的回调不用。 */
  通用请求(路径: string, _头: object, _方法: string, 表单: FormData, ...其余: unknown[]): Promise<标准接口响应> {
    // The options are taken from the last extra argument; without one, the current token applies.
    return this.请求postJson(路径, 表单 as unknown as JSON对象, 其余.at(-1) as { 授权token?: string | null });
  },
  async 请求postJson并处理错误(路径: string, 体: JSON对象, 选项?: { 授权token?: string | null }): Promise<JSON对象> {
    return this.通用请求并处理错误(路径, () => this.请求postJson(路径, 体, 选项));
  },
  async 通用请求并处理错误(_路径: string, 执行: () => Promise<标准接口响应>): Promise<JSON对象> {
    const 响应 = await 执行();
    if (响应.status === 'success') return 响应.data;
    throw new (响应.status === 'fail' ? 接口请求错误 : 网络请求错误)(获得接口错误提示(响应), 响应.data);
  },
};
export const 暂停接口失败提示 = (): void => undefined;
export const 盲盒状态已读取事件 = 'vorbel-collection-status-loaded';

export const 当前网络不可用 = (): boolean => 世界.断网 || 世界.手动离线;
export const 强制离线中 = (): boolean => 世界.手动离线;
export const 设置强制离线 = (离线: boolean): void => {
  世界.手动离线 = 离线;
};
export const 记录网络请求失败 = (): void => undefined;
export const 监听网络恢复 = () => () => undefined;
export const Capacitor = { isNativePlatform: () => 世界.在手机上 };

/** 存储的键就是对象的成员，和浏览器里一样。 */
const 存储方法 = {
  getItem(this: Record<string, string>, 键: string) {
    return Object.hasOwn(this, 键) ? this[键] : null;
  },
  setItem(this: Record<string, string>, 键: string, 值: string) {
    this[键] = String(值);
  },
  removeItem(this: Record<string, string>, 键: string) {
    delete this[键];
  },
};

export const 窗口 = new EventTarget();

export function 重来(): void {
  // Assigning into the existing object keeps importers' references valid. The path table isn't in
  // this list, so it is cleared separately.
  Object.assign(世界, {
    在手机上: true,
    断网: false,
    手动离线: false,
    停在: null,
    丢回答: 0,
    其余路径: null,
    token: null,
    收到的: [],
    在途: [],
  });
  世界.路径表.clear();
  const 全局 = { localStorage: Object.create(存储方法) as Storage, window: 窗口 };
  for (const [名, value] of Object.entries(全局)) {
    Object.defineProperty(globalThis, 名, { value, configurable: true, writable: true });
  }
  Object.defineProperty(globalThis, 'navigator', {
    value: {
      language: 'zh-CN',
      // A getter, so that changing 断网 shows at once without redefining navigator.
      get onLine() {
        return !世界.断网;
      },
    },
    configurable: true,
  });
}
重来();
