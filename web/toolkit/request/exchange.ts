import { 等待可取消任务 } from '../contracts/abort';
import type { 标准接口响应 } from '../contracts/envelope';
import { 是断线, 是网络错误码, 超时码 } from './failure-texts';
import { 当前网络不可用 } from './network-state';

export const 一般时限 = 20_000;
/** 网络闪断常常一眨眼就好。 */
const 断了再问 = 500;
/** 再慢的服务，整页静了这么久也不寻常。 */
const 久得不寻常 = 15_000;
/** 浏览器对一个服务只开六条连接。 */
const 连接数 = 6;

export type 一次询问 = {
  /** 每叫一次就送出一次；`来回信号` 触发时连来回本身也断开。 */
  送出: (来回信号: AbortSignal) => Promise<标准接口响应>;
  /** 不再等待：调用方取消、换了人、过了时限。 */
  本次: AbortController;
  /** 其中调用方自己的取消，照原样抛出。 */
  信号: AbortSignal | undefined;
  /** 不给就是 20 秒；别的回答还来着、只是慢的话，再等 20 秒。 */
  时限: number | undefined;
  可重问: boolean;
  /** 多久没有回答才疑心连接死了；上传的不疑心。 */
  耐心: number;
};

/**
 * 服务是慢还是不在，由别的回答说，不由秒表说：后送出的先有了回答，先送的那条连接多半死了；
 * 谁都没有回答，就由一个请求替整页去看，别的等它的消息。
 */
const 路况 = {
  送到第几个: 0,
  答到第几个: 0,
  上次回答: Number.NEGATIVE_INFINITY,
  /** 近来一个平常的回答要等多久：大家都慢的日子，静得久一点不算什么。 */
  平常要等: 0,
  在路上: 0,
  有人去看了: false,
  /** 看了也没有回答，别人就不必马上再去。 */
  上次看完: Number.NEGATIVE_INFINITY,
  等消息的: new Set<() => void>(),
};

const 停 = (毫秒: number) => new Promise<void>((到了) => setTimeout(到了, 毫秒));
/** 页面要没了：已经送出的，等它们有回答，但不等太久。 */
export async function 等路上的(): Promise<void> {
  for (let 次数 = 0; 路况.在路上 > 0 && 次数 < 50; 次数 += 1) await 停(100);
}

const 下个消息 = () => new Promise<void>((到了) => 路况.等消息的.add(到了));

function 有消息了(): void {
  for (const 叫醒 of 路况.等消息的) 叫醒();
  路况.等消息的.clear();
}

/** 每个请求都有终点，过了时限和丢了回答一样。可重问的，断在半路时再问一次；悬着时也再问，平常的最多再问两次。 */
export async function 问到有回答(问: 一次询问): Promise<标准接口响应> {
  const { 本次, 信号 } = 问;
  const 这一问 = new 一问(问);
  try {
    return await 等待可取消任务(这一问.答案(), 本次.signal);
  } catch (错误) {
    if (信号?.aborted || !本次.signal.aborted) throw 错误;
    return { status: 'unexpected', data: 超时码 };
  } finally {
    // 调用方不等了，来回照常跑完；但它也有自己的终点，不会一直占着连接。
    这一问.收尾(信号?.aborted === true);
  }
}

class 一问 {
  private readonly 问: 一次询问;
  private readonly 开始于 = performance.now();
  private readonly 来回们: AbortController[] = [];
  private 末号 = 0;
  /** 有了回答，或者没人等了：不再送。 */
  private 完了 = false;
  private 我去看了 = false;
  private 计时: ReturnType<typeof setTimeout>;

  constructor(问: 一次询问) {
    this.问 = 问;
    this.计时 = setTimeout(() => {
      if (问.时限 !== undefined || !this.只是慢()) return this.到头();
      this.计时 = setTimeout(() => this.到头(), 一般时限);
    }, 问.时限 ?? 一般时限);
  }

  async 答案(): Promise<标准接口响应> {
    const { 可重问, 耐心, 时限 } = this.问;
    const 原来就断着 = 当前网络不可用();
    const 各次 = [this.送一次()];
    // 本来就要做很久的，多问只是让服务更忙。
    const 最多送 = 时限 === undefined ? 3 : 2;
    while (可重问 && 耐心 < Infinity && 各次.length < 最多送) {
      if ((await Promise.race([谁先答(各次), this.悬着了()])) || this.完了) break;
      各次.push(this.送一次());
    }
    const 响应 = await 谁先答(各次);
    if (!可重问 || 各次.length > 1 || 原来就断着 || !是断线(响应.data)) return 响应;
    await 停(断了再问);
    return this.完了 ? 响应 : this.送一次();
  }

  收尾(来回照跑: boolean): void {
    this.完了 = true;
    if (this.我去看了) {
      路况.有人去看了 = false;
      路况.上次看完 = performance.now();
      有消息了();
    }
    if (来回照跑) return;
    clearTimeout(this.计时);
    // 有了回答，另一次别再占着连接。
    if (this.来回们.length > 1) this.断开();
  }

  private async 送一次(): Promise<标准接口响应> {
    const 来回 = new AbortController();
    this.来回们.push(来回);
    路况.送到第几个 += 1;
    const 号 = 路况.送到第几个;
    this.末号 = 号;
    路况.在路上 += 1;
    const 送出于 = performance.now();
    try {
      const 响应 = await this.问.送出(来回.signal);
      if (!是网络错误码(响应.data)) {
        this.完了 = true;
        路况.答到第几个 = Math.max(路况.答到第几个, 号);
        路况.上次回答 = performance.now();
        if (this.问.时限 === undefined) 路况.平常要等 = 路况.上次回答 - 送出于;
        有消息了();
      }
      return 响应;
    } finally {
      路况.在路上 -= 1;
    }
  }

  /** 等到该再问的时候：后来的赶过了它，或者整页静了这么久，轮到它去看。 */
  private async 悬着了(): Promise<undefined> {
    const { 耐心 } = this.问;
    const 静了 = () => performance.now() - Math.max(路况.上次回答, 路况.上次看完, this.开始于);
    const 还差 = () => Math.max(耐心, Math.min(久得不寻常, 1.5 * 路况.平常要等)) - 静了();
    await 停(耐心);
    while (!this.完了 && 路况.答到第几个 < this.末号) {
      if (路况.有人去看了 && !this.我去看了) await 下个消息();
      else if (还差() > 0) await Promise.race([停(还差()), 下个消息()]);
      else {
        this.我去看了 = 路况.有人去看了 = true;
        // 连接全占着，去看的也出不了门：再静这么久，就腾出自己原来那条。
        void 停(耐心).then(() => 静了() >= 耐心 && 路况.在路上 >= 连接数 && this.来回们[0]?.abort());
        return;
      }
    }
  }

  /** 别的回答还在来，也没有后来的赶过它。 */
  private 只是慢(): boolean {
    const 最近 = Math.max(this.开始于, performance.now() - 久得不寻常);
    return 路况.上次回答 > 最近 && 路况.答到第几个 < this.末号;
  }

  private 到头(): void {
    this.断开();
    this.问.本次.abort();
  }

  private 断开(): void {
    for (const 来回 of this.来回们) 来回.abort();
  }
}

/** 都没有答话，就是最后一次的结果。 */
function 谁先答(各次: Promise<标准接口响应>[]): Promise<标准接口响应> {
  const 答了话 = async (一次: Promise<标准接口响应>) => {
    const 响应 = await 一次;
    if (是网络错误码(响应.data)) throw 响应;
    return 响应;
  };
  return Promise.any(各次.map(答了话)).catch(() => 各次.at(-1) as Promise<标准接口响应>);
}
