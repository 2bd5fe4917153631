/*
 * Gets the answer for one round without asking the service to do the work twice. A fresh question
 * is sent once; if its answer is lost, the result is polled for by requestId. A retry looks the
 * old id up first and sends only when the service says there is no such round. One abort
 * controller serves the whole finder, so after stopping it cannot be used for another round.
 */
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import { 可带路目标组, type 带路目标, type 聊天回复结果, 聊天契约 } from '../../../toolkit/contracts/api/chat';
import type { 语言 } from '../../../toolkit/contracts/language';
import { 认定用户 } from '../../../toolkit/request/call';
import { 网络请求错误, 读不懂码 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 双语 } from '../../../toolkit/texts';
import { 确保AI同意 } from '../../shell/consent/ai-consent';
import type { 对话语气 } from '../../shell/session/tone';
import { 写上到期, 刚答的, type 限时结果 } from '../actions/rules';
import { 问结果 } from './pending-round';
import { 是这一问的重试, 没等到 } from './round';
import type { 聊天消息 } from './store';

const 查询间隔毫秒 = 2000;
/**
 * Three minutes, checked after a query returns, so the last query may run past it.
 */
const 最多等毫秒 = 180_000;
/** 问题可能还在路上，网也可能只闪一下，所以一次“没有”不算数。 */
const 没有几次算数 = 3;

/** 凭编号取回来的，只知道是 `发送时间` 以后做的。 */
export type 问过的 = { requestId: string; 发送时间: number };
export type 取到的回复 = 限时结果<聊天回复结果>;

export type 轮次参数 = 问过的 & {
  内容: string;
  conversationId: string;
  语言: 语言;
  语气: 对话语气;
  图片id?: string | undefined;
  引导回报?: 带路目标 | undefined;
};

/** 这句会留在对话里：连上以后再看，也要是真的。 */
const 没有网 = () =>
  双语(
    '网络断了，没等到回答。连上以后再试一次。',
    'The connection dropped before the answer came. Try again once you’re online.',
  );

const 看不懂 = () =>
  双语(
    '回答到了，这里却显示不出来。你说的事可能已经办好，先看一眼记录。',
    'The answer came but can’t be shown here. What you asked for may already be done, so check your records first.',
  );

/** 没等到结果；服务那边也许做完了。消息是给人看的。 */
export class 没等到错误 extends Error {}
/** 等到了，却读不懂：照原来的编号再取也一样，重新问又会再办一遍。所以不请人重试。 */
export class 看不懂错误 extends 没等到错误 {}

export async function 请求聊天回复(参数: 轮次参数, 信号: AbortSignal): Promise<聊天回复结果> {
  const { 内容, requestId, conversationId, 语言, 语气, 图片id, 引导回报 } = 参数;
  // Obtained before the consent step is awaited, so the request uses the user settled on at the
  // start.
  const 我 = 认定用户();
  await 确保AI同意('chat');
  const 正文 = {
    ...{ message: 内容, conversationId, requestId, locale: 语言, tone: 语气, navigateTargets: [...可带路目标组] },
    ...(图片id ? { imageId: 图片id } : {}),
    ...(引导回报 ? { guideReturn: 引导回报 } : {}),
  };
  // 不弹提示：回答丢了还会取回来，没成的写在对话里。
  return 我.安静取得(聊天契约, 正文, { 信号 });
}

/** 还没做完、问不到，都答 undefined；读不懂就抛出。 */
export async function 取回轮次结果({ requestId, 发送时间 }: 问过的, 信号: AbortSignal, 几次?: number) {
  const 回答 = await 问结果(requestId, { 信号 }, 几次).catch(() => undefined);
  if (回答 === 读不懂码) throw new 看不懂错误(看不懂());
  return typeof 回答 === 'object' ? 写上到期(回答, 发送时间) : 回答;
}

/** 结局不明的那一轮的编号。从消息里找，所以重新打开页面之后也还认得。 */
export const 获得待找回 = (消息组: readonly 聊天消息[], 内容: string, 图片id: string | undefined): string | undefined =>
  消息组.findLast((消息) => 消息.status === 'incomplete' && 是这一问的重试(消息, 内容, 图片id))?.requestId || undefined;

/** 把一轮的结果拿到手。回答丢了就凭编号去取，不再问一遍。 */
export class 轮次找回器 {
  private readonly 控制 = new AbortController();
  private 叫醒: (() => unknown) | undefined;
  private 催过 = false;

  async 请求(参数: 轮次参数, 是找回: boolean): Promise<取到的回复> {
    const { signal } = this.控制;
    // Three outcomes: an object is returned as the answer, undefined leads to polling, and only
    // '没有' lets the question be sent.
    const 已有 = 是找回 ? await 取回轮次结果(参数, signal) : '没有';
    // 还在做的、问不到的，只等：再送一遍，也许就办了两遍。
    if (已有 !== '没有') return 已有 ?? this.只找回(参数);
    signal.throwIfAborted();
    const 本来有网 = !当前网络不可用();
    const 开始 = Date.now();
    const 答 = async () => 刚答的(await 请求聊天回复(参数, signal), 开始);
    try {
      // The woken lookup settles only when it finds a result, so a fruitless look leaves the
      // original request running.
      return await Promise.race([答(), this.叫醒了就去取(参数)]);
    } catch (错误) {
      if (是中止错误(错误) || !(错误 instanceof 网络请求错误)) throw 错误;
      if (错误.错误码 === 读不懂码) throw new 看不懂错误(看不懂());
      // Already offline at the start, so it gives up at once instead of polling.
      if (!本来有网) throw new 没等到错误(没有网());
      return this.只找回(参数);
    } finally {
      this.叫醒 = undefined;
    }
  }

  async 只找回(轮: 问过的): Promise<取到的回复> {
    const { signal } = this.控制;
    const 截止 = Date.now() + 最多等毫秒;
    for (let 没有几次 = 0; ; await this.等一会儿()) {
      // Cleared before the query, so a nudge arriving while it runs makes the next wait return at
      // once.
      this.催过 = false;
      const 结果 = await 取回轮次结果(轮, signal, 1);
      // 取回轮次结果 turns a rejected query into undefined, so a stop has to be noticed here or the loop
      // would go on.
      signal.throwIfAborted();
      if (typeof 结果 === 'object') return 结果;
      const 断着 = 当前网络不可用();
      // 断了网也不让人干等：服务真的做完了，网络回来时会自己换上。
      没有几次 = 结果 === '没有' || 断着 ? 没有几次 + 1 : 0;
      // Misses must be consecutive: online, '没有', undefined, '没有', '没有', '没有' counts 1, 0, 1, 2, 3
      // and then throws. Offline every query without a result counts, so it ends after three tries
      // with two waits of 2 seconds between them.
      if (没有几次 >= 没有几次算数 || Date.now() >= 截止) throw new 没等到错误(断着 ? 没有网() : 没等到());
    }
  }

  看一眼(轮: 问过的): ReturnType<typeof 取回轮次结果> {
    return 取回轮次结果(轮, this.控制.signal).catch(() => undefined);
  }

  立即查一次(): void {
    this.催过 = true;
    this.叫醒?.();
  }

  停止(): void {
    this.控制.abort();
    // Ends a running wait early, so the loop reaches its abort check without sitting out the
    // interval.
    this.叫醒?.();
  }

  /** 手机睡过一觉，长长的请求可能再也等不到回答，答案却早就好了。 */
  private 叫醒了就去取(轮: 问过的): Promise<取到的回复> {
    return new Promise((完成) => {
      this.叫醒 = async () => {
        const 结果 = await this.看一眼(轮);
        if (typeof 结果 === 'object') 完成(结果);
      };
    });
  }

  private async 等一会儿(): Promise<void> {
    if (this.催过) return;
    await new Promise<void>((完成) => {
      const 定时器 = setTimeout(完成, 查询间隔毫秒);
      this.叫醒 = () => {
        clearTimeout(定时器);
        完成();
      };
    });
  }
}
