/*
 * Follows the chat progress pushed by the service and passes accepted states to subscribers.
 * Messages arrive unchecked, are parsed here, and go through 接受, which keeps the latest state and
 * throws on a bad message. A failed query sets 没问到, so the next 尝试补连 asks again instead of just
 * following.
 */
import * as z from 'zod';
import { type 聊天进度状态, 跟随聊天进度契约 } from '../../../toolkit/contracts/api/chat';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 尽量读出 } from '../../../toolkit/contracts/reading';
import { 跟随 } from '../../../toolkit/request/following';

/** 不合契约的推送不能悄悄丢掉，要断开重连，所以在这里自己查。 */
const 原样推送契约 = { ...跟随聊天进度契约, 推送: z.unknown() };

const 记下 = 记下失败('聊天进度观察失败，退回三个点');

/** 跟着服务推来的进度。它只是让人看得见：连不上，回答照样会到。 */
export class 聊天进度观察器 {
  private readonly 监听器们 = new Set<(状态: 聊天进度状态) => void>();
  private readonly 跟着: 跟随<typeof 原样推送契约>;
  private 最近状态: 聊天进度状态 | undefined;
  private 没问到 = false;

  /** `有一轮在做`：这时断了，就自己接回去。 */
  constructor(有一轮在做: () => boolean) {
    this.跟着 = new 跟随({
      契约: 原样推送契约,
      收到: (消息, 是回答) => this.接受(尽量读出(跟随聊天进度契约.推送, 消息).值?.进度, 是回答),
      没问到: () => {
        this.没问到 = true;
      },
      在等: () => 有一轮在做() || this.最近状态?.状态 === 'running',
    });
  }

  订阅(监听: (状态: 聊天进度状态) => void): () => void {
    this.监听器们.add(监听);
    return () => void this.监听器们.delete(监听);
  }

  读取状态(): 聊天进度状态 | undefined {
    return this.最近状态;
  }

  /** 已经连着的也重连一次：手机睡过一觉，连接可能早就断了，没有人告诉它。 */
  启动(): Promise<void> {
    return this.跟着.问().catch(记下);
  }

  /** 新的一轮要开始了：连着就好。 */
  尝试补连(): void {
    (this.没问到 ? this.跟着.问() : this.跟着.跟上()).catch(记下);
  }

  停止(): void {
    this.跟着.停下();
    this.监听器们.clear();
    this.最近状态 = undefined;
  }

  private 接受(状态: 聊天进度状态 | undefined, 是回答: boolean): void {
    if (!状态) throw new Error('聊天进度推送不符合契约');
    // A reply to a query replaces whatever was known, so it skips both comparisons below.
    const 上一个 = 是回答 ? undefined : this.最近状态;
    if (上一个 && 上一个.服务id !== 状态.服务id) throw new Error('聊天进度服务已变化');
    // After revision 5, a push numbered 5 or 4 is dropped and 6 is accepted.
    if (上一个 && 状态.revision <= 上一个.revision) return;
    this.最近状态 = 状态;
    this.没问到 = false;
    // Iterates a copy, so listeners may subscribe or unsubscribe while being called.
    for (const 监听 of [...this.监听器们]) 监听(状态);
  }
}
