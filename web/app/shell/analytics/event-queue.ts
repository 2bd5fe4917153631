/*
 * Keeps one user's unsent events in memory and in storage, and uploads them in batches. 加入
 * validates and saves; 发送 shares one upload between callers; 执行发送 removes a batch only after the
 * service has accepted it. Delivery can therefore repeat an event, and its eventId is what tells a
 * repeat from a new one.
 */
import * as z from 'zod';
import { type 埋点事件, 最多事件数, 校验埋点事件 } from '../../../toolkit/contracts/analytics-events';
import { 埋点契约 } from '../../../toolkit/contracts/api/analytics';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 环境变量 } from '../../../toolkit/contracts/settings';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 获得当前用户id } from '../session/current-user';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../storage-keys';
import { 安静请求 } from './allowed';

const 队列上限 = 2000;
const 尝试上限 = 1000;
const 失败后等待 = 15_000;
const 每次轮数 = 5;

/**
 * The stored count must lie within 1 to 尝试上限, which is why 执行发送 caps it before saving. Events stay
 * unknown here so that one bad entry does not reject the whole queue.
 */
const 队列模式 = z.object({ 事件组: z.array(z.unknown()), 尝试次数: z.int().min(1).max(尝试上限) });

/** 一个用户还没送出的事件；每次变化都写进存储，页面被杀掉也不丢。 */
export class 埋点队列 {
  readonly 用户id: string;
  private 事件组: 埋点事件[];
  private 尝试次数: number;
  /**
   * Minus infinity makes the first unforced send pass the waiting check.
   */
  private 上次失败时间 = Number.NEGATIVE_INFINITY;
  private 发送中: Promise<void> | null = null;

  constructor(用户id: string) {
    this.用户id = 用户id;
    const 存着的 = 读取存储JSON(this.键, 队列模式) ?? { 事件组: [], 尝试次数: 1 };
    const 合格 = 存着的.事件组.flatMap((值) => {
      const 结果 = 校验埋点事件(值);
      return 结果.通过 ? [结果.事件] : [];
    });
    const 丢弃 = 存着的.事件组.length - 合格.length;
    if (丢弃 > 0) void 获得网页日志().warn(`埋点：本机队列里有 ${丢弃} 条不合目录的旧事件，已丢弃`);
    // Keeps the newest entries when storage holds more than the limit.
    this.事件组 = 合格.slice(-队列上限);
    this.尝试次数 = 存着的.尝试次数;
  }

  get 数量(): number {
    return this.事件组.length;
  }

  加入(值: unknown): void {
    const 结果 = 校验埋点事件(值);
    if (!结果.通过) {
      if (环境变量.NODE_ENV !== 'production') void 获得网页日志().warn('埋点事件不符合目录，已丢弃', 结果.原因, 值);
      return;
    }
    this.事件组.push(结果.事件);
    const 多出 = this.事件组.length - 队列上限;
    if (多出 > 0) {
      this.事件组.splice(0, 多出);
      void 获得网页日志().warn(`埋点队列超过上限，已丢弃最旧的 ${多出} 条`);
    }
    this.保存();
  }

  清空(): void {
    this.事件组 = [];
    写入存储(this.键, null);
  }

  /** 同时只有一次上传；不急的上传在失败后歇一会儿。 */
  发送(强制: boolean): Promise<void> {
    // Even a forced call joins the running upload instead of starting a second one with the same
    // events.
    if (this.发送中 !== null) return this.发送中;
    if (当前网络不可用() || (!强制 && Date.now() - this.上次失败时间 < 失败后等待)) return Promise.resolve();
    // Cleared whether the upload succeeded or not; otherwise later calls would keep getting this
    // finished promise.
    this.发送中 = this.执行发送().finally(() => {
      this.发送中 = null;
    });
    return this.发送中;
  }

  private async 执行发送(): Promise<void> {
    // At most five batches per call; what remains waits for the next one.
    for (let 轮 = 0; 轮 < 每次轮数 && this.事件组.length > 0; 轮 += 1) {
      // 换了人：剩下的等这个人回来，不算到别人名下。
      if (获得当前用户id() !== this.用户id) return;
      const events = this.事件组.slice(0, 最多事件数);
      try {
        await 安静请求(this.用户id, 埋点契约, {
          attempt: this.尝试次数,
          events,
        });
      } catch (错误) {
        void 获得网页日志().warn('埋点上报失败，事件保留到下次重发', 错误);
        this.尝试次数 = Math.min(this.尝试次数 + 1, 尝试上限);
        this.上次失败时间 = Date.now();
        this.保存();
        return;
      }
      const 送出的 = new Set(events.map(({ eventId }) => eventId));
      // Removes by id, not by position: during the request 加入 may have appended events or trimmed
      // old ones off the front.
      this.事件组 = this.事件组.filter(({ eventId }) => !送出的.has(eventId));
      this.尝试次数 = 1;
      this.保存();
    }
  }

  private get 键(): string {
    return 用户键(每用户存储键.埋点队列, this.用户id);
  }

  private 保存(): void {
    // An empty queue clears its storage entry instead of saving an empty list.
    写入存储(this.键, this.数量 === 0 ? null : JSON.stringify({ 事件组: this.事件组, 尝试次数: this.尝试次数 }));
  }
}
