/*
 * Sends what a contract describes and turns the answer into checked data, an envelope or an error.
 * The public forms all pass through 问, which fixes the token, refuses early where nothing should
 * be sent, hands the exchange its limit and repeat rule, and reads the answer through the
 * contract's schema. The token is compared again after each wait, so an answer meant for one user
 * does not reach the next. Consent and sign-out handling are plugged in from outside.
 */
import {
  type AI用途,
  type 回答,
  type 失败文字,
  type 契约,
  type 推送消息,
  type 正文,
  没同意AI,
} from '../contracts/api/contract';
import type { JSON值, JSON对象, 标准接口响应 } from '../contracts/envelope';
import { 尽量读出, 读给人看 } from '../contracts/reading';
import { 有远端服务 } from '../contracts/settings';
import { 创建信号 } from '../signal';
import { API管理器, type ws关闭回调, type ws连接回调, type 请求选项 } from './api-manager';
import { 一般时限, 问到有回答 } from './exchange';
import { 手动离线码, 接口请求错误, 网络请求错误, 获得接口错误提示, 读不懂码 } from './failure-texts';
import { 强制离线中 } from './network-state';
import { 新操作编号 } from './operation-id';
import { 服务认得重复 } from './safe-repeats';

/** 这种 "unexpected" 也是页面自己答的；服务也许已经办了。 */
export const 换了人码 = '已经换了人';

const 上传时限 = 60_000;
/** 这么久没有回答，就再问一次；本来就要做很久的，更有耐心。 */
const 最少耐心 = 7000;

/** 给了 `授权token`，回答就属于那个令牌，换了人也照样交回：离线队列要靠它销账。 */
export type 调用选项<约 = 契约> = 请求选项 & {
  /** 代替契约的时限，单位毫秒。到了时限连来回本身也断开，和丢了回答一样；回答之后的推送不受它管。 */
  时限?: number | undefined;
  /** 手动离线时也问：网络好没好，总要有一个请求去看。 */
  离线也问?: boolean;
  /** 推送连接开到 `信号` 触发为止。不合契约的消息不转交。 */
  当推送?: (消息: 推送消息<约>) => void | Promise<void>;
  当连上?: ws连接回调;
  当断开?: ws关闭回调;
};

export type 调用结果<约 extends 契约> =
  | { status: 'success'; data: 回答<约> }
  // 维护中、没登录这些原因不在哪一份契约里。
  | { status: 'fail'; data: 失败文字<约> | JSON值; detail?: string }
  | { status: 'unexpected'; data: JSON值; detail?: string };

const 意外 = (data: string) => ({ status: 'unexpected', data }) as const;

/**
 * An array becomes several entries under one name and undefined is skipped: { a: [x, y], b:
 * undefined } gives a=x and a=y, with no b.
 */
function 写成表单(体: object): FormData {
  const 表单 = new FormData();
  for (const [名, 值] of Object.entries(体)) {
    for (const 一个 of [值].flat()) if (一个 !== undefined) 表单.append(名, 一个);
  }
  return 表单;
}

function 送出(约: 契约, 体: unknown, 选项: 请求选项, 推送: 推送回调们): Promise<标准接口响应> {
  if (约.文件) return API管理器.通用请求(约.路径, {}, 'POST', 写成表单(体 as object), ...推送, undefined, 选项);
  const 内容 = (约.函数名 ? { name: 约.函数名, data: 体 } : 体) as JSON值;
  // Without a message handler the request is a plain one, and the connect and disconnect callbacks
  // are not passed on.
  if (!推送[0]) return API管理器.请求postJson(约.路径, 内容, 选项);
  return API管理器.请求postJson(约.路径, 内容, ...推送, undefined, 选项);
}
/**
 * The order matters, because the tuple is spread into positional parameters.
 */
type 推送回调们 = [
  ((消息: JSON对象) => void | Promise<void>) | undefined,
  ws连接回调 | undefined,
  ws关闭回调 | undefined,
];

/**
 * A contract's own function decides from the body; otherwise a call is repeatable if marked so, or
 * if it is a do-once call and the service recognises duplicates.
 */
const 可以重问 = ({ 可重问, 办一次 }: 契约, 体: unknown, 认得重复 = 服务认得重复()) =>
  typeof 可重问 === 'function' ? 可重问(体 as never, 认得重复) : Boolean(可重问 || (办一次 && 认得重复));

/** 一次调用一个编号，重问的也是它。 */
function 编上号(约: 契约, 体: unknown): [契约, unknown] {
  // The number moves from the body to the address: memory/add with operationId x becomes
  // memory/add?operationId=x, and the body keeps the other fields. A caller's own number wins over
  // a new one.
  if (!约.办一次) return [约, 体];
  const { operationId = 新操作编号(), ...其余 } = 体 as { operationId?: string };
  return [{ ...约, 路径: `${约.路径}?${new URLSearchParams({ operationId })}` }, 其余];
}

/** 答 true：同意补上了，再送一次。人不同意就抛出。 */
type 补上同意 = (用途: AI用途) => Promise<boolean>;
/**
 * Until a handler is plugged in, the answer is false and the refusal goes back to the caller as an
 * ordinary failure.
 */
let 去补同意: 补上同意 = async () => false;
/** 服务说没有同意交给 AI 时，由谁去问人。 */
export const 接上补同意 = (补: 补上同意): void => {
  去补同意 = 补;
};

/** 服务不认现在用着的令牌：哪个请求都可能最先知道。 */
export const [通知不认登录, 监听不认登录] = 创建信号();

/** 三种形式只差在怎样对待失败。 */
class 调用者 {
  private readonly 取token: () => string | null;
  /**
   * undefined means the token is read anew for each call; null is a pinned value too, meaning the
   * work began signed out.
   */
  private readonly 起初的token: string | null | undefined;

  constructor(取token: () => string | null, 起初的token?: string | null) {
    this.取token = 取token;
    this.起初的token = 起初的token;
  }

  /** 给出回答；失败时提示用户并抛出。换了人和取消一样：不提示，抛出中止错误。 */
  readonly 调用 = async <约 extends 契约>(约: 约, 体: NoInfer<正文<约>>, 选项?: 调用选项<约>): Promise<回答<约>> => {
    const { 结果, 原样 } = await this.问(约, 体, 选项);
    // Has to come before the shared error handling, which would otherwise treat a change of user
    // as a failure to report.
    if (结果.data === 换了人码) throw new DOMException(换了人码, 'AbortError');
    // The answer is already here, so the function passed in just returns it; nothing is sent a
    // second time.
    await API管理器.通用请求并处理错误(约.路径, async () => 原样, !可以重问(约, 体, false));
    return 结果.data as 回答<约>;
  };

  /** 给出信封，由调用方分辨；只有取消，和人不同意交给 AI，才抛出。 */
  readonly 安静调用 = async <约 extends 契约>(
    约: 约,
    体: NoInfer<正文<约>>,
    选项?: 调用选项<约>,
  ): Promise<调用结果<约>> => (await this.问(约, 体, 选项)).结果;

  /** 给出回答；失败时抛出和 `调用` 一样的错误，只是不提示。 */
  readonly 安静取得 = async <约 extends 契约>(
    约: 约,
    体: NoInfer<正文<约>>,
    选项?: 调用选项<约>,
  ): Promise<回答<约>> => {
    const { 结果 } = await this.问(约, 体, 选项);
    if (结果.status === 'success') return 结果.data;
    if (结果.data === 换了人码) throw new DOMException(换了人码, 'AbortError');
    const 错误 = new (结果.status === 'fail' ? 接口请求错误 : 网络请求错误)(获得接口错误提示(结果), 结果.data);
    错误.接口路径 = 约.路径;
    throw 错误;
  };

  /** 分几步做的事在开头取一个：中途换了人，后面的请求不再送出。 */
  readonly 认定用户 = (): 调用者 => new 调用者(this.取token, this.本次token());

  private 本次token(): string | null {
    return this.起初的token === undefined ? this.取token() : this.起初的token;
  }

  /**
   * Gives both the checked result and the raw envelope, which 调用 needs for error handling. 补过同意
   * limits the consent round to one, so a service that keeps refusing cannot cause a loop.
   */
  private async 问<约 extends 契约>(
    约: 约,
    体: unknown,
    选项: 调用选项<约> = {},
    补过同意 = false,
  ): Promise<{ 结果: 调用结果<约>; 原样: 标准接口响应 }> {
    const { 信号, 授权token: 指定的, 远程地址前缀, 当推送, 当连上, 当断开 } = 选项;
    const 没成 = (响应: Exclude<标准接口响应, { status: 'success' }>) => ({ 结果: 响应, 原样: 响应 });
    const 授权token = 指定的 === undefined ? this.本次token() : 指定的;
    // Evaluated anew at every use, against the token fixed above. Public contracts and explicitly
    // given tokens, null included, are exempt.
    const 换了人 = () => 指定的 === undefined && 约.身份 !== '公开' && this.取token() !== 授权token;
    信号?.throwIfAborted();
    if (换了人()) return 没成(意外(换了人码));
    if (约.仅远端 && !有远端服务 && 远程地址前缀 === undefined) return 没成({ status: 'fail', data: '功能未开启' });
    if (强制离线中() && !选项.离线也问) return 没成(意外(手动离线码));

    // A separate controller lets a timeout or a change of user end this request without touching
    // the caller's signal, which may serve other work.
    const 本次 = new AbortController();
    const 取消 = () => 本次.abort(信号?.reason);
    信号?.addEventListener('abort', 取消, { once: true });
    const 转交 =
      当推送 &&
      ((消息: JSON对象) => {
        // Messages can arrive long after the answer, so each one is checked against the current
        // user, and a change closes the connection.
        if (换了人()) return 本次.abort();
        const 读出 = 约.推送 && 读给人看(约.路径, 约.推送, 消息);
        return 读出 ? 当推送(读出 as 推送消息<约>) : undefined;
      });
    const 要送的 = 编上号(约, 体);
    // The caller's limit comes first, then the contract's, then 60 s for uploads. If none applies
    // it stays undefined, which lets the exchange extend its own limit.
    const 时限 = 选项.时限 ?? 约.时限 ?? (约.文件 ? 上传时限 : undefined);
    let 响应: 标准接口响应;
    try {
      // Patience is a sixth of the limit but at least 7 s: 60 s gives 10 s, the general 20 s gives
      // 7 s. For uploads it equals the limit.
      响应 = await 问到有回答({
        送出: (来回信号) =>
          送出(...要送的, { 信号: 本次.signal, 来回信号, 授权token, 远程地址前缀, 没人等: 约.没人等 }, [
            转交,
            当连上,
            当断开,
          ]),
        本次,
        信号,
        时限,
        可重问: !当推送 && 可以重问(约, 体),
        // 上传的只等，不因为久就再传一遍。
        耐心: Math.max(最少耐心, (时限 ?? 一般时限) / (约.文件 ? 1 : 6)),
      });
    } finally {
      // With push the connection outlives the answer, so the caller's signal must stay linked to
      // it.
      if (!当推送) 信号?.removeEventListener('abort', 取消);
    }
    if (换了人()) {
      本次.abort();
      return 没成(意外(换了人码));
    }
    // A refusal counts against the session only if the refused token is still the current one.
    if (响应.data === '未登录' && 授权token !== null && 授权token === this.取token()) 通知不认登录();
    // Asking a person can take a while, so the user is compared once more before the request is
    // sent again.
    if (响应.data === 没同意AI && 约.交给AI && !补过同意 && (await 去补同意(约.交给AI)))
      return 换了人() ? 没成(意外(换了人码)) : this.问(约, 体, 选项, true);
    if (响应.status !== 'success') return 没成(响应);
    const 原文 = 约.函数名 ? 响应.data.result : 响应.data;
    const 读出 = 读给人看(约.函数名 ?? 约.路径, 约.成功, 原文);
    // Reading for display may drop entries it does not understand. Data that is written back whole
    // must also pass the strict reading, or saving it would erase those entries.
    if (读出 === undefined || (约.整份写回 && 尽量读出(约.成功, 原文, true).值 === undefined))
      return 没成(意外(读不懂码));
    return { 结果: { status: 'success', data: 读出 as 回答<约> }, 原样: 响应 };
  }
}

export type { 调用者 };

/** 自己管令牌的页面各造一个。 */
export const 创建调用者 = (取token: () => string | null): 调用者 => new 调用者(取token);

/**
 * The methods are arrow properties bound to their instance, so they can be taken out and used as
 * plain functions.
 */
export const { 调用, 安静调用, 安静取得, 认定用户 } = 创建调用者(() => API管理器.获得token());
