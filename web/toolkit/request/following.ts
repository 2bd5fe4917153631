import type { 契约, 推送消息 } from '../contracts/api/contract';
import { 获得网页日志 } from '../contracts/log';
import { 有远端服务 } from '../contracts/settings';
import { API管理器 } from './api-manager';
import { 安静取得 } from './call';
import { 网络请求错误 } from './failure-texts';
import { 当前网络不可用, 监听网络恢复 } from './network-state';
import { 重试节奏 } from './retry-pace';

/** 连接死了不一定有人说：等着结果的时候，隔这么久再问一眼。有的网络让请求过去却马上掐断推送，撑过这么久才算连上。 */
const 再问一眼 = 30_000;
/** 问了这么久还没回答的，多半悬着：有了新的由头就另问一次。 */
const 算是悬着 = 3000;
/** 刚问过的，不跟着网络“恢复”马上再问：它要是没问到，又会有下一次“恢复”。 */
const 刚问过 = 10_000;

type 一次 = {
  控制: AbortController;
  token: string;
  开始于: number;
  进展: '在问' | '答了' | '没问到';
  断了: boolean;
  /** 没有网，没去问：网络一回来就问。 */
  欠着: boolean;
  就绪: Promise<void>;
};

export type 跟随什么<约> = {
  契约: 约;
  /** 先是此刻的状态，再是之后的变化。抛出就是不合约定：断开，过一会儿重新问。 */
  收到(消息: 推送消息<约>, 是回答: boolean): void;
  没问到?(): void;
  /** 有结果要等：断了就自己接回去，越久没好，问得越稀。没有要等的，没问到也不急。 */
  在等(): boolean;
};

/** 跟着服务替人做的一件长事。推送只是快一些：连不上推送的网络里，隔一会儿问一次也等得到结果。 */
export class 跟随<约 extends 契约> {
  private readonly 什么: 跟随什么<约>;
  private 这次: 一次 | null = null;
  private readonly 节奏 = new 重试节奏(() => this.接回去());
  private 计时: ReturnType<typeof setTimeout> | undefined;
  private 不再听: (() => void) | undefined;

  constructor(什么: 跟随什么<约>) {
    this.什么 = 什么;
  }

  /** 给顺便看看的人：连着的、没问到而自己会再问的，都不另问。 */
  跟上(): Promise<void> {
    const { 这次 } = this;
    const 不用问 =
      这次?.token === API管理器.获得token() && (这次?.进展 === '没问到' || (这次?.进展 === '答了' && !这次.断了));
    return 不用问 ? Promise.resolve() : this.问();
  }

  /** 问服务此刻的状态，答复时 `收到` 已经拿到；正在问的，就等那一次。 */
  问(): Promise<void> {
    const { 这次 } = this;
    const 正在问 = 这次?.进展 === '在问' && 这次.token === API管理器.获得token();
    return 正在问 && performance.now() - 这次.开始于 < 算是悬着 ? 这次.就绪 : this.重新问();
  }

  /** 不等正在问的那一次：它问的可能还是先前的状态。 */
  重新问(): Promise<void> {
    this.断开();
    const token = API管理器.获得token();
    if (!有远端服务 || !token) return Promise.resolve();
    this.不再听 ??= this.听着醒来();
    const 就绪 = Promise.resolve().then(() => this.打开(这次));
    const 开始于 = performance.now();
    const 这次: 一次 = { 控制: new AbortController(), token, 开始于, 进展: '在问', 断了: false, 欠着: false, 就绪 };
    this.这次 = 这次;
    return 就绪;
  }

  停下(): void {
    this.断开();
    this.节奏.成了();
    this.不再听?.();
    this.不再听 = undefined;
  }

  /** 手机睡过一觉、换过网络，连接可能早就断了。 */
  private 听着醒来(): () => void {
    const 醒来 = () => document.hidden || !this.这次 || this.接回去();
    document.addEventListener('visibilitychange', 醒来);
    const 不听网络 = 监听网络恢复(() => {
      const { 这次 } = this;
      if (!document.hidden && 这次 && (这次.欠着 || performance.now() - 这次.开始于 > 刚问过)) this.接回去();
    });
    return () => {
      document.removeEventListener('visibilitychange', 醒来);
      不听网络();
    };
  }

  private 断开(): void {
    clearTimeout(this.计时);
    this.这次?.控制.abort();
    this.这次 = null;
  }

  private 接回去(): void {
    if (this.这次 && 当前网络不可用()) {
      this.这次.欠着 = true;
      return;
    }
    this.问().catch((错误: unknown) => 获得网页日志().warn('没跟上服务的进度', this.什么.契约.路径, 错误));
  }

  private async 打开(这次: 一次): Promise<void> {
    const { signal } = 这次.控制;
    const 先到的: 推送消息<约>[] = [];
    const 当推送 = (消息: 推送消息<约>) => {
      if (signal.aborted) return;
      if (这次.进展 === '在问') return void 先到的.push(消息);
      try {
        this.什么.收到(消息, false);
        this.约下次(这次);
      } catch (错误) {
        void 获得网页日志().error('推送不合约定', this.什么.契约.路径, 错误);
        this.没问到(这次);
      }
    };
    const 当断开 = () => {
      这次.断了 = true;
      if (!signal.aborted && 这次.进展 === '答了') this.约下次(这次);
    };
    try {
      // 断着的时候，推送连一次就在控制台里报一次错。
      这次.欠着 = 当前网络不可用();
      if (这次.欠着) throw new 网络请求错误('网络不可用');
      const 回答 = await 安静取得(this.什么.契约, {} as never, {
        ...{ 信号: signal, 授权token: 这次.token, 当推送, 当断开 },
      });
      if (signal.aborted) return;
      这次.进展 = '答了';
      for (const [位置, 消息] of [回答 as 推送消息<约>, ...先到的].entries()) this.什么.收到(消息, 位置 === 0);
    } catch (错误) {
      if (signal.aborted) return;
      this.没问到(这次);
      throw 错误;
    }
    this.约下次(这次);
  }

  private 没问到(这次: 一次): void {
    Object.assign(这次, { 进展: '没问到', 断了: true });
    这次.控制.abort();
    this.什么.没问到?.();
    this.约下次(这次);
  }

  private 约下次(这次: 一次): void {
    if (这次 !== this.这次) return;
    clearTimeout(this.计时);
    const 在等 = this.什么.在等();
    if (!在等 || performance.now() - 这次.开始于 >= 再问一眼) this.节奏.成了();
    if (在等 && 这次.断了) return this.节奏.没成();
    if (!在等 && 这次.进展 !== '没问到') return;
    this.计时 = setTimeout(() => {
      this.节奏.成了();
      const 还要问 = 这次.进展 === '没问到' || this.什么.在等();
      if (还要问 && !document.hidden) this.接回去();
    }, 再问一眼);
  }
}
