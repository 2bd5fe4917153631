/*
 * Sends the app's requests over the network or, in the pure front-end build, through a local
 * module loaded on demand. `通用请求` is the common path for JSON and form calls: it picks the token,
 * fills in headers, sends, parses the text and returns failures as `unexpected` responses; the
 * `并处理错误` variants then show a message and throw. One shared manager holds the token, mirrors it
 * in local storage and watches for changes made by other tabs.
 */
import * as z from 'zod';
import { 是中止错误, 等待可取消任务 } from '../contracts/abort';
import { 云函数路径, 应用前缀, 盲盒状态路径 } from '../contracts/api/contract';
import { 本机存储 } from '../contracts/device-storage';
import {
  type JSON值,
  type JSON对象,
  JSON对象模式,
  是标准接口响应,
  是网关错误页,
  服务不可用码,
  type 标准接口响应,
  解析接口响应,
} from '../contracts/envelope';
import { 项目标识 } from '../contracts/identity';
import { 获得当前语言 } from '../contracts/language';
import { 环境变量 } from '../contracts/settings';
import type { 纯前端命令 } from '../contracts/worker-messages';
import { 双语 } from '../texts/pair';
import { 获得原生应用版本 } from './app-info';
import { 清理授权图片缓存, 设置API图片地址 as 用加载器设置图片, 获得授权资源Blob地址 } from './authorized-images';
import { 等路上的 } from './exchange';
import { 接口请求错误, 网络请求错误, 获得接口错误提示, 解析服务不可用标记, 解析服务升级标记 } from './failure-texts';
import { 提示接口失败, 断网说明 } from './failure-toasts';
import { web请求 } from './http-transport';
import { 脱敏请求头, 获得请求体摘要, 获得错误摘要 } from './log-summary';
import { 当前网络不可用, 记录网络请求失败, 记录网络请求成功 } from './network-state';
import type { 推送选项 } from './push-channel';
import { 服务说过会儿再来 } from './retry-pace';
import { 令牌的用户id } from './token-user';

export { 暂停接口失败提示, 监听重试失败请求 } from './failure-toasts';

export type ws信息回调 = (消息: JSON对象) => void | Promise<void>;
export type ws连接回调 = (发送: (值: JSON值) => void, 连接: WebSocket) => void | Promise<void>;
export type ws关闭回调 = (事件: CloseEvent) => void | Promise<void>;
export type ws错误回调 = (事件: Event) => void | Promise<void>;

export type 请求选项 = {
  /** 触发后调用方不再等待，推送连接也随之关闭；请求本身照常跑完。 */
  信号?: AbortSignal | undefined;
  /** 触发后连请求本身也断开。 */
  来回信号?: AbortSignal | undefined;
  /** 代替已存的令牌；null 表示不带令牌。 */
  授权token?: string | null | undefined;
  /** 另一个服务的来源：总是走远程，也不带令牌。 */
  远程地址前缀?: string | undefined;
  /** 没有人等的请求断了，不算断网。 */
  没人等?: boolean | undefined;
};
type 推送参数 = [
  信息?: ws信息回调 | undefined,
  连接?: ws连接回调 | undefined,
  关闭?: ws关闭回调 | undefined,
  错误?: ws错误回调 | undefined,
];
type 完整参数 = [...推送参数, 选项?: 请求选项 | undefined];
/** 选项可以直接跟在请求体后面，也可以排在四个推送回调之后。 */
type 其余参数 = [选项?: 请求选项 | undefined] | 完整参数;

export const 盲盒状态已读取事件 = 'vorbel-collection-status-loaded';

const token存储键 = `${项目标识}-api-token`;
const 版本头 = 'X-Vorbel-App-Version';
/** 维护要几分钟只是估计：提早好了，也要看得见。 */
const 维护时再看 = 20_000;

const 是纯前端 = () => 环境变量.BUILD_TARGET === 'pure-frontend';
const 加载本地路 = () => import('./local-road');

class 接口管理器 {
  private token = 本机存储.读(token存储键);

  /** 正在登录的页面，和有自己令牌的后台，答 false：别的标签页换了人，与它们无关。 */
  跟着换人 = (): boolean => true;

  constructor() {
    // The browser fires `storage` only in other pages of the same origin, not in the one that
    // wrote.
    window.addEventListener('storage', ({ key, newValue }) => {
      // 整个存储清掉时没有键。
      if (key === token存储键 || key === null) void this.别处换了token(newValue);
    });
  }

  /** 别的标签页登录、退出或换了人：这一页摆着的不对了，马上收起来，等路上的事办完，从头打开。 */
  private async 别处换了token(token: string | null): Promise<void> {
    // 同一个人又登录了一次：手里的令牌照样能用。
    if (this.是同一个人(token)) return;
    const 跟着 = this.跟着换人();
    // 还摆着别人的东西，就还用他的令牌：收起来以前送出的，不能算到后来的人名下。
    if (!跟着 || this.token === null) this.token = token;
    if (!跟着) return;
    // The page is hidden before waiting and reloads only after pending exchanges end, so that work
    // is not cut off. The reloaded page reads the new token from storage.
    document.documentElement.hidden = true;
    await 等路上的();
    location.reload();
  }

  private 是同一个人(token: string | null): boolean {
    // Without a readable user id the whole token is compared, so two such tokens match only when
    // they are identical.
    const 谁 = (令牌: string | null) => 令牌的用户id(令牌) ?? 令牌;
    return 谁(token) === 谁(this.token);
  }

  设置token(token: string): void {
    // Cached images belong to one token; setting the same one again keeps them.
    if (token !== this.token) 清理授权图片缓存();
    this.token = token;
    本机存储.写(token存储键, token);
  }

  清除token(): void {
    清理授权图片缓存();
    // 别的标签页里刚有别人登录：那是他的。
    if (this.是同一个人(本机存储.读(token存储键))) 本机存储.写(token存储键, null);
    // Cleared last: the comparison above still needs the old token.
    this.token = null;
  }

  已设置token(): boolean {
    return this.token !== null;
  }

  获得token(): string | null {
    return this.token;
  }

  获得授权资源Blob地址(路径: string): Promise<string> {
    return 获得授权资源Blob地址(路径, this.token);
  }

  /** 给出响应本身；只有取消和写错的云函数请求体会抛出。 */
  async 请求postJson(路径: string, 体: JSON值, ...其余: 其余参数): Promise<标准接口响应> {
    const 原文 = JSON.stringify(体);
    const 正文 = 路径.startsWith(云函数路径) ? 添加云函数语言(原文) : 原文;
    return this.通用请求(路径, { 'Content-Type': 'application/json' }, 'POST', 正文, ...排好参数(其余));
  }

  /** 给出成功的数据；其余情况提示用户并抛出。 */
  async 请求postJson并处理错误(路径: string, 体: JSON值, ...其余: 其余参数): Promise<JSON对象> {
    return this.通用请求并处理错误(路径, () => this.请求postJson(路径, 体, ...其余));
  }

  请求form(路径: string, 表单: FormData, ...其余: 其余参数): Promise<标准接口响应> {
    return this.通用请求(路径, {}, 'POST', 表单, ...排好参数(其余));
  }

  请求form并处理错误(路径: string, 表单: FormData, ...其余: 其余参数): Promise<JSON对象> {
    return this.通用请求并处理错误(路径, () => this.请求form(路径, 表单, ...其余));
  }

  async 通用请求(
    路径: string,
    头们: Record<string, string>,
    方法: string,
    体: string | FormData,
    信息?: ws信息回调,
    连接?: ws连接回调,
    关闭?: ws关闭回调,
    错误回调?: ws错误回调,
    选项: 请求选项 = {},
  ): Promise<标准接口响应> {
    const { 信号, 来回信号, 远程地址前缀 } = 选项;
    try {
      // `undefined` means the stored token and `null` means none, so the two must not be merged
      // with `??`. It is read before any wait, so a later account change cannot slip into this
      // request.
      const token = 选项.授权token === undefined ? this.token : 选项.授权token;
      // The headers are filled in place. A browser WebSocket cannot carry custom headers, so the
      // version is returned as well and sent as a query parameter.
      const 版本 = await 加上公共头(头们, 远程地址前缀 === undefined ? token : null);
      if (远程地址前缀 === undefined && 是纯前端()) {
        const { 请求纯前端接口 } = await 加载本地路();
        return await 等待可取消任务(请求纯前端接口(路径, 头们, 方法, 体), 信号);
      }
      const 任务 = web请求({
        url: (远程地址前缀?.replace(/\/$/, '') ?? 环境变量.VORBEL_API_BASE_URL) + 路径,
        body: 体,
        headers: 头们,
        method: 方法,
        信号: 来回信号,
        ws查询参数: 版本 ? { app_version: 版本 } : undefined,
        ws信息回调: 信息 && 转交推送(信息),
        ws连接回调: 交出连接(连接, 信号),
        ws关闭回调: 关闭,
        ws错误回调: 错误回调,
      });
      // 别的服务连不连得上，说明不了这一个。
      const 有人等 = !选项.没人等 && 远程地址前缀 === undefined;
      // The parser's errors are thrown inside this `try`, so an unreadable answer also ends as
      // `unexpected`, although the network has already been counted as reachable.
      const 响应 = 解析响应文本(await 计入网络状态(等待可取消任务(任务, 信号), 信号, 有人等));
      if (响应.status === 'success') 服务说过会儿再来(0);
      else if (解析服务升级标记(响应.data)?.预计恢复分钟) 服务说过会儿再来(维护时再看);
      return 响应;
    } catch (错误) {
      // Cancellation must pass through; as an `unexpected` response it would be shown to the user
      // as a failure.
      if (是中止错误(错误, 信号)) throw 错误;
      console.error(
        '请求错误:',
        ...['\n路径: ', 路径, '\n头: ', 脱敏请求头(头们), '\n方法: ', 方法],
        ...['\n请求体: ', 获得请求体摘要(体), '\n错误: ', 获得错误摘要(错误)],
      );
      return { status: 'unexpected', data: String(错误) };
    }
  }

  /** `人做的` 不和没加载出来的合成一句。 */
  async 通用请求并处理错误(路径: string, 执行: () => Promise<标准接口响应>, 人做的 = false): Promise<JSON对象> {
    const 响应 = await 执行();
    // `执行` may return anything at run time, so the shape is checked before `status` is read.
    if (!是标准接口响应(响应)) {
      console.error('接口响应格式错误: ', 路径);
      const 说明 = 双语('发生了问题，请稍后重试。', 'Something went wrong. Please try again.');
      提示接口失败(说明);
      throw new Error(说明);
    }
    if (响应.status === 'success') {
      if (路径 === 盲盒状态路径) window.dispatchEvent(new CustomEvent(盲盒状态已读取事件, { detail: 响应.data }));
      return 响应.data;
    }
    const { status, data } = 响应;
    const 说明 = status === 'unexpected' && 当前网络不可用() ? 断网说明() : 获得接口错误提示(响应);
    // 请求本身写错了：说出是哪个接口，反馈时才查得到。
    const 带路径 = status === 'fail' && data === '请求无效';
    const 短路径 = 路径.startsWith(应用前缀) ? 路径.slice(应用前缀.length) : 路径;
    const 是服务状态 = 解析服务升级标记(data) !== null || 解析服务不可用标记(data);
    提示接口失败(带路径 ? `${说明}（${短路径}）` : 说明, 是服务状态, 人做的);
    // `fail` means the service answered and refused; other failures become network errors, so
    // callers can tell them apart by class.
    const 错误 = new (status === 'fail' ? 接口请求错误 : 网络请求错误)(说明, data);
    错误.接口路径 = 路径;
    throw 错误;
  }

  async 请求get文本(
    路径: string,
    查询: Record<string, string> = {},
  ): Promise<{ status: 标准接口响应['status']; data: string }> {
    const 查询文本 = new URLSearchParams(查询).toString();
    const 完整路径 = 查询文本 ? `${路径}?${查询文本}` : 路径;
    const 头们: Record<string, string> = {};
    try {
      await 加上公共头(头们, this.token);
      if (是纯前端()) {
        const { 使用纯前端数据库锁, 请求纯前端Worker响应 } = await 加载本地路();
        const 响应 = await 使用纯前端数据库锁(() =>
          请求纯前端Worker响应({ path: 完整路径, headers: 头们, method: 'GET', body: '' }),
        );
        const 成功 = 响应.status >= 200 && 响应.status < 300;
        // The local worker's body is JSON, so a text result arrives quoted: `"abc"` is decoded to
        // `abc`, and anything but a string throws into the catch.
        return { status: 成功 ? 'success' : 'fail', data: z.string().parse(JSON.parse(响应.body)) };
      }
      const 响应 = await 计入网络状态(fetch(环境变量.VORBEL_API_BASE_URL + 完整路径, { headers: 头们 }));
      return { status: 响应.ok ? 'success' : 'fail', data: await 响应.text() };
    } catch (错误) {
      console.error('GET 请求错误:', '\n路径: ', 完整路径);
      return { status: 'unexpected', data: String(错误) };
    }
  }

  async 重置纯前端管理员密码(新密码: string): Promise<void> {
    if (!是纯前端()) throw new Error('仅纯前端模式支持本机管理员密码重设');
    await 执行纯前端命令({ command: 'reset-admin-password', password: 新密码 }, '重设管理员密码失败');
  }

  async 重置纯前端数据库(): Promise<void> {
    if (!是纯前端()) throw new Error('仅纯前端模式支持本机数据库重置');
    await 执行纯前端命令({ command: 'reset-database' }, '重置本机数据库失败');
  }
}

export const API管理器 = new 接口管理器();

export function 设置API图片地址(图片: HTMLImageElement, 路径: string, 占位地址 = '', 替身?: () => Element): void {
  // The token is read at each load, so a retry after a new login uses the new one.
  用加载器设置图片(图片, 路径, 占位地址, (要加载的) => API管理器.获得授权资源Blob地址(要加载的), 替身);
}

async function 执行纯前端命令(命令: 纯前端命令, 失败说明: string): Promise<void> {
  const { 请求纯前端命令 } = await 加载本地路();
  const { status, data } = await 请求纯前端命令(命令);
  if (status !== 'success') throw new Error(typeof data === 'string' ? data : 失败说明);
}

/** 排成 `通用请求` 最后五个参数的样子。 */
function 排好参数(其余: 其余参数): 完整参数 {
  const [首个] = 其余;
  // A callback is a function and a skipped one is `undefined`, so an object in first place can
  // only be the options: `[选项]` becomes four `undefined` followed by the options.
  return typeof 首个 === 'object' ? [undefined, undefined, undefined, undefined, 首个] : (其余 as 完整参数);
}

/** 令牌由调用方先取好：等版本的时候，账号可能换了。 */
async function 加上公共头(头们: Record<string, string>, token: string | null): Promise<string | null> {
  头们['Accept-Language'] = 获得当前语言();
  if (token !== null) 头们.authorization = `Bearer ${token}`;
  const 版本 = await 获得原生应用版本();
  if (版本) 头们[版本头] = 版本;
  return 版本;
}

const 云函数请求模式 = z.strictObject({ name: z.string(), data: JSON对象模式 });

/** 云函数用界面的语言回答，除非调用方另有指定。 */
export function 添加云函数语言(原文: string): string {
  // Keys other than `name` and `data` are rejected, and a parse error reaches the caller because
  // this runs before `通用请求`.
  const { name, data } = 云函数请求模式.parse(JSON.parse(原文));
  // An explicit `locale` wins; a missing or `null` one gets the interface language.
  return JSON.stringify({ name, data: { ...data, locale: data.locale ?? 获得当前语言() } });
}

/** 有回答就算连得上，不论状态码；自己取消的不算断网。 */
async function 计入网络状态<T>(任务: Promise<T>, 信号?: AbortSignal, 有人等 = true): Promise<T> {
  try {
    const 结果 = await 任务;
    记录网络请求成功();
    return 结果;
  } catch (错误) {
    if (有人等 && !是中止错误(错误, 信号)) 记录网络请求失败();
    throw 错误;
  }
}

function 解析响应文本(文本: string): 标准接口响应 {
  try {
    return 解析接口响应(JSON.parse(文本));
  } catch {
    // Checked before the gateway page test, so an error page that names the size limit gets the
    // more useful message.
    if (/PayloadTooLargeError|request entity too large/i.test(文本)) {
      throw new Error('图片或请求内容过大，请缩小图片后重试。');
    }
    if (是网关错误页(文本)) return { status: 'unexpected', data: { 错误码: 服务不可用码 } };
    throw new Error('服务器返回了无法解析的响应，请稍后重试。');
  }
}

/** 推送都是 JSON 对象；别的不转交，也不惊动调用方。 */
function 转交推送(回调: ws信息回调): NonNullable<推送选项['ws信息回调']> {
  return ({ data }) => {
    let 消息: JSON对象;
    try {
      消息 = JSON对象模式.parse(JSON.parse(data));
    } catch {
      return;
    }
    // Called outside the `try`, so an error in the callback is not mistaken for a malformed
    // message and swallowed.
    return 回调(消息);
  };
}

function 交出连接(回调?: ws连接回调, 信号?: AbortSignal): 推送选项['ws连接回调'] {
  return async (连接) => {
    // An already aborted signal fires no further `abort` event, so this case is checked by hand.
    if (信号?.aborted) return 连接.close();
    const 关闭 = () => 连接.close();
    信号?.addEventListener('abort', 关闭, { once: true });
    // Unhooks from the signal when the socket closes, so a long-lived signal does not hold on to
    // dead connections.
    连接.addEventListener('close', () => 信号?.removeEventListener('abort', 关闭));
    await 回调?.((值) => 连接.send(JSON.stringify(值)), 连接);
  };
}
