/*
 * Follows a long task on the service through one request whose connection then delivers changes. 问
 * and 重新问 open it, 打开 passes on the state and later messages, and 约下次 decides after each event
 * when to look again. 状态 tells callers whether asking is needed, and aborting 这次 silences whatever
 * an older attempt still delivers. Waking the page or regaining the network asks again until 停下 is
 * called.
 */
import type { 契约, 推送消息 } from '../contracts/api/contract';
import { 获得网页日志 } from '../contracts/log';
import { 有远端服务 } from '../contracts/settings';
import { API管理器 } from './api-manager';
import { 安静取得 } from './call';
import { 网络请求错误 } from './failure-texts';
import { 当前网络不可用, 监听网络恢复 } from './network-state';
import { 重试节奏 } from './retry-pace';

/** 连接死了不一定有人说：等着结果的时候，最后一句话过了这么久就再问一眼。 */
const 再问一眼 = 30_000;

export type 跟随什么<约> = {
  契约: 约;
  /** 先是此刻的状态，再是之后的变化。抛出就是不合约定：断开，过一会儿重新问。 */
  收到(消息: 推送消息<约>, 是头一句: boolean): void;
  没问到?(): void;
  /** 有结果要等：断了就自己接回去，越久没好，问得越稀。没有要等的，没问到也不急。 */
  在等(): boolean;
};

/** 跟着服务替人做的一件长事。推送只是快一些：连不上推送的网络里，隔一会儿问一次也等得到结果。 */
export class 跟随<约 extends 契约> {
  private readonly 什么: 跟随什么<约>;
  private 状态: '没在跟' | '在问' | '连着' | '断了' | '没问到' = '没在跟';
  private 这次 = new AbortController();
  private 就绪 = Promise.resolve();
  private 计时: ReturnType<typeof setTimeout> | undefined;
  private 不再听: (() => void) | undefined;

  constructor(什么: 跟随什么<约>) {
    this.什么 = 什么;
  }

  /** 给顺便看看的人：连着的、没问到而自己会再问的，都不另问。 */
  跟上(): Promise<void> {
    // 断了 is not exempt: a lost connection is opened again for whoever looks in.
    return this.状态 === '连着' || this.状态 === '没问到' ? Promise.resolve() : this.问();
  }

  /** 问服务此刻的状态，答复时 `收到` 已经拿到；正在问的，就等那一次。 */
  问(): Promise<void> {
    return this.状态 === '在问' ? this.就绪 : this.重新问();
  }

  /** 不等正在问的那一次：它问的可能还是先前的状态。 */
  重新问(): Promise<void> {
    this.断开('没在跟');
    if (!有远端服务 || !API管理器.获得token()) return Promise.resolve();
    // Listeners are attached once and survive repeated asking; only 停下 removes them.
    this.不再听 ??= this.听着醒来();
    this.状态 = '在问';
    this.这次 = new AbortController();
    const { signal } = this.这次;
    // Opening is put off by a microtask, so 就绪 is already set when 收到 first runs and may call 问
    // itself.
    this.就绪 = Promise.resolve().then(() => this.打开(signal));
    return this.就绪;
  }

  停下(): void {
    this.断开('没在跟');
    this.节奏.成了();
    this.不再听?.();
    this.不再听 = undefined;
  }

  /** 没有人看、没有网的时候不问，醒来再问：手机睡过一觉、换过网络，连接可能早就断了。 */
  private readonly 再问 = (): void => {
    if (document.hidden || 当前网络不可用()) return;
    this.问().catch((错误: unknown) => 获得网页日志().warn('没跟上服务的进度', this.什么.契约.路径, 错误));
  };
  /**
   * Has to stand below 再问, because fields are initialised in order and this one reads it.
   */
  private readonly 节奏 = new 重试节奏(this.再问);

  private 听着醒来(): () => void {
    const 不听网络 = 监听网络恢复(this.再问);
    document.addEventListener('visibilitychange', this.再问);
    return () => {
      不听网络();
      document.removeEventListener('visibilitychange', this.再问);
    };
  }

  private 断开(状态: '没在跟' | '没问到'): void {
    clearTimeout(this.计时);
    // Everything in 打开 checks this signal, so late answers and messages of the old attempt are
    // ignored.
    this.这次.abort();
    this.状态 = 状态;
  }

  private async 打开(signal: AbortSignal): Promise<void> {
    let 听到过 = false;
    let 断了 = false;
    const 当推送 = (消息: 推送消息<约>) => {
      if (signal.aborted) return;
      try {
        // 听到过 is set after 收到 returns, so a first message that throws does not count as heard.
        this.什么.收到(消息, !听到过);
        听到过 = true;
        this.节奏.成了();
        this.约下次();
      } catch (错误) {
        void 获得网页日志().error('推送不合约定', this.什么.契约.路径, 错误);
        this.没问到();
      }
    };
    const 当断开 = () => {
      断了 = true;
      // A break before the answer is just noted in 断了; the state is then set when the answer
      // arrives.
      if (signal.aborted || this.状态 !== '连着') return;
      this.状态 = '断了';
      this.约下次();
    };
    try {
      // 断着的时候，推送连一次就在控制台里报一次错。
      if (当前网络不可用()) throw new 网络请求错误('网络不可用');
      // 只是顺便跟着的，问不到不算断网：不然它一坏，全页就一遍遍地“恢复”。
      const 约 = { ...this.什么.契约, ...(!this.什么.在等() && { 没人等: true as const }) };
      const 回答 = await 安静取得(约, {} as never, { 信号: signal, 当推送, 当断开 });
      // Checked again after the wait, since a newer attempt or 停下 may have taken over and now owns
      // the state.
      if (signal.aborted) return;
      this.状态 = 断了 ? '断了' : '连着';
      // 推送先到的话，它说的更新。
      if (!听到过) this.什么.收到(回答 as 推送消息<约>, true);
      听到过 = true;
      this.约下次();
    } catch (错误) {
      if (signal.aborted) return;
      // Schedules the next try first, then the error still goes to whoever awaited the question.
      this.没问到();
      throw 错误;
    }
  }

  private 没问到(): void {
    this.断开('没问到');
    this.约下次();
    this.什么.没问到?.();
  }

  /**
   * With a result awaited and no connection, the retry pace takes over. In the other cases a 30 s
   * timer is set, which asks again if the last try failed or a result is awaited by then; a quiet
   * connection nobody waits on is left alone.
   */
  private 约下次(): void {
    clearTimeout(this.计时);
    if (this.状态 === '在问' || this.状态 === '没在跟') return;
    if (!this.什么.在等()) this.节奏.成了();
    else if (this.状态 !== '连着') return this.节奏.没成();
    this.计时 = setTimeout(() => {
      this.节奏.成了();
      if (this.状态 === '没问到' || this.什么.在等()) this.再问();
    }, 再问一眼);
  }
}
