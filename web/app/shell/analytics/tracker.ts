/*
 * Follows one user's time in the app as sessions and page visits, and feeds the resulting events
 * to that user's 埋点队列. 启动 opens the queue and closes a session left over from last time; 重新评估 then
 * starts or ends sessions according to visibility and the user's choice. Page changes come from
 * 埋点页面栈, are committed in a microtask and reach the registered observers. The open session is
 * saved at each change, so a killed app loses at most the time since its last activity mark.
 */
import { v4 as 新编号 } from 'uuid';
import type { 埋点去向, 埋点页面 } from '../../../toolkit/contracts/analytics-events';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../storage-keys';
import { 可用使用分析, 最长保留 } from './allowed';
import { 读取分析设备号, 读取埋点平台 } from './device-info';
import { 埋点队列 } from './event-queue';
import { 埋点页面栈 } from './page-stack';
import { 会话模式, type 埋点会话, type 埋点草稿, 时长, type 来源, 生成会话结束事件 } from './session-events';

const 算进启动的时间 = 300_000;
const 来源等待 = 60_000;
const 来源改写 = 5000;
const 攒够就送 = 30;

/**
 * Both hooks run for page changes and for trips to the background; the argument tells them apart.
 */
export type 页面观察 = {
  页面: 埋点页面;
  进入?(原因: '进入页面' | '回到前台'): void;
  离开?(去向: 埋点去向): void;
};
/** 外面的世界：在不在手机上、是不是看得见、这一天的状态。 */
export type 跟踪环境 = {
  在手机上: boolean;
  读取每日状态(用户id: string): Promise<Extract<埋点草稿, { kind: 'daily_state' }>['data']>;
};

/** 人在应用里的时间：分成一段段会话，每段里看过哪些页、各看了多久。 */
export class 埋点跟踪器 {
  private readonly 环境: 跟踪环境;
  private 队列: 埋点队列 | null = null;
  private 会话: 埋点会话 | null = null;
  private 最近会话id: string | null = null;
  /**
   * The page already reported, which can lag behind the stack until the microtask has run.
   */
  private 已提交页面: 埋点页面 | null = null;
  private 提交已排队 = false;
  private 可见 = false;
  private 首次会话 = true;
  private 第几次启动 = 0;
  /** 会话可能从载入页面算起，早于这一刻。 */
  private 开出会话时 = 0;
  private 待用来源: { 来源: 来源; 时间: number } | null = null;
  private 平台信息: Awaited<ReturnType<typeof 读取埋点平台>> = { platform: 'web', appVersion: '0.0.0' };
  private readonly 观察组 = new Set<页面观察>();

  constructor(环境: 跟踪环境) {
    this.环境 = 环境;
    // The stack has a single slot for this, so the newest tracker takes over from an earlier one.
    埋点页面栈.变化后 = () => this.排队提交();
    // Picks up a page that was set before this tracker existed.
    this.排队提交();
  }

  private get 用户id(): string | null {
    return this.队列?.用户id ?? null;
  }

  async 启动(用户id: string): Promise<void> {
    if (this.用户id === 用户id) return;
    this.停止();
    // Taken after 停止 has raised the number, so a later stop or start makes it differ.
    const 本次 = this.第几次启动;
    this.平台信息 = await 读取埋点平台();
    // 等的工夫又停了，或者换了人。
    if (本次 !== this.第几次启动) return;
    this.队列 = new 埋点队列(用户id);
    const 旧会话 = 读取存储JSON(this.会话键(用户id), 会话模式);
    // Removed before 重新评估, which may save a new session under the same key.
    写入存储(this.会话键(用户id), null);
    if (可用使用分析(用户id)) {
      // 上次被杀掉，没来得及结束的会话：在它最后活跃的时候结束。
      if (旧会话 && Date.now() - 旧会话.最后活跃 <= 最长保留) this.入队(生成会话结束事件(旧会话, 旧会话.最后活跃));
    } else {
      this.队列.清空();
    }
    this.重新评估();
    void this.发送(true);
  }

  /** 最后的几条在背后送；没送到的还存着。 */
  停止(): void {
    // Raised even when no queue exists yet, which cancels a start that is still waiting.
    this.第几次启动 += 1;
    const { 队列 } = this;
    if (!队列) return;
    // Must come before the queue is dropped, since ending a session finds the user and stores its
    // events through it.
    this.结束会话();
    this.队列 = null;
    this.最近会话id = null;
    this.待用来源 = null;
    void 队列.发送(true);
  }

  /**
   * Without an explicit session the event goes to the latest one, even if that has ended; only
   * when there has been none does it get a fresh id.
   */
  记录<种类 extends 埋点草稿['kind']>(
    kind: 种类,
    data: Extract<埋点草稿, { kind: 种类 }>['data'],
    page: 埋点页面 = this.已提交页面 ?? 'other',
    sessionId = this.最近会话id ?? 新编号(),
  ): void {
    if (!this.用户id || !可用使用分析(this.用户id)) return;
    const 公共 = { eventId: 新编号(), occurredAt: Date.now(), sessionId, page };
    this.入队([{ ...公共, kind, data } as 埋点草稿]);
    if ((this.队列?.数量 ?? 0) >= 攒够就送) void this.发送(false);
  }

  注册页面观察(观察: 页面观察): () => void {
    this.观察组.add(观察);
    return () => void this.观察组.delete(观察);
  }

  /** 人是从哪里打开应用的：刚开始的会话改写来源，还没开始的留给它。 */
  记录打开来源(来源: 来源): void {
    const 现在 = Date.now();
    // Held for the next session, which uses it only if it starts within a minute.
    if (!this.会话) this.待用来源 = { 来源, 时间: 现在 };
    else if (现在 - this.开出会话时 <= 来源改写) {
      this.会话.来源 = 来源;
      this.保存会话();
    }
  }

  设置可见(可见: boolean): void {
    this.可见 = 可见;
    this.重新评估();
  }

  /** 每十秒一次。 */
  心跳(): void {
    this.重新评估();
    this.标记活跃();
    if ((this.队列?.数量 ?? 0) > 0) void this.发送(false);
  }

  /**
   * Can be called at any time: it acts only when the session does not match visibility, and does
   * nothing before 启动 has opened a queue.
   */
  重新评估(): void {
    if (!this.队列) return;
    if (!可用使用分析(this.队列.用户id)) {
      // Dropped without end events, because nothing may be recorded once analytics is off.
      this.会话 = null;
      this.队列.清空();
      写入存储(this.会话键(this.队列.用户id), null);
    } else if (this.可见 && !this.会话) this.开始会话();
    else if (!this.可见 && this.会话) void this.进入后台(this.队列, this.会话.会话id);
  }

  发送(强制: boolean): Promise<void> {
    return this.队列?.发送(强制) ?? Promise.resolve();
  }

  private async 进入后台(队列: 埋点队列, 会话id: string): Promise<void> {
    // Ends the session before the first await, so time spent reading the daily state is not
    // counted.
    this.结束会话();
    try {
      const 状态 = await this.环境.读取每日状态(队列.用户id);
      // 读完时人可能已经回来了：这条仍然属于结束的那一段。
      if (this.队列 === 队列) this.记录('daily_state', 状态, undefined, 会话id);
    } catch (错误) {
      void 获得网页日志().warn('埋点：每日状态读取失败，这次不记', 错误);
    }
    if (this.队列 === 队列) void this.发送(true);
  }

  private 开始会话(): void {
    const 现在 = Date.now();
    const 打开时间 = Math.round(performance.timeOrigin);
    // A first session 20 seconds after page load begins at the load; beyond five minutes it begins
    // now, as do all later sessions.
    const 算启动 = this.首次会话 && 打开时间 <= 现在 && 现在 - 打开时间 <= 算进启动的时间;
    this.首次会话 = false;
    this.开出会话时 = 现在;
    const 开始时间 = 算启动 ? 打开时间 : 现在;
    const 待用 = this.待用来源;
    // Cleared even when too old, so a source serves one session at most.
    this.待用来源 = null;
    this.会话 = {
      会话id: 新编号(),
      事件id: 新编号(),
      开始时间,
      最后活跃: 开始时间,
      来源: 待用 && 现在 - 待用.时间 <= 来源等待 ? 待用.来源 : { source: this.环境.在手机上 ? 'icon' : 'other' },
      页面: this.已提交页面 && 新页面(this.已提交页面, 开始时间),
    };
    this.最近会话id = this.会话.会话id;
    this.保存会话();
    this.通知(this.已提交页面, (观察) => 观察.进入?.('回到前台'));
  }

  private 结束会话(): void {
    const { 会话, 用户id } = this;
    if (!会话 || !用户id) return;
    // Observers run while the session is still open, so what they record comes before its end
    // event.
    this.通知(this.已提交页面, (观察) => 观察.离开?.('background'));
    this.入队(生成会话结束事件(会话, Date.now()));
    this.会话 = null;
    写入存储(this.会话键(用户id), null);
  }

  /** 一口气里叠上又拿掉的层，只算最后看到的那一页。 */
  private 排队提交(): void {
    if (this.提交已排队) return;
    this.提交已排队 = true;
    queueMicrotask(() => {
      this.提交已排队 = false;
      this.提交页面(埋点页面栈.获得当前页面());
    });
  }

  private 提交页面(现在的: 埋点页面): void {
    const 以前的 = this.已提交页面;
    if (现在的 === 以前的) return;
    // Updated even without a session, so the next one knows which page it starts on.
    this.已提交页面 = 现在的;
    if (this.会话) {
      const 现在 = Date.now();
      const 旧页 = this.会话.页面;
      // The new visit starts at the same instant the old one ends, leaving no gap or overlap
      // between page times.
      this.会话.页面 = 新页面(现在的, 现在);
      if (旧页) {
        this.入队([
          {
            kind: 'page_leave',
            eventId: 旧页.事件id,
            occurredAt: 现在,
            sessionId: this.会话.会话id,
            page: 旧页.页面,
            data: { durationMs: 时长(旧页.进入时间, 现在), to: 现在的 },
          },
        ]);
      }
      this.标记活跃();
    }
    // Observers are told last, after the page leave is queued; anything they record without naming
    // a page is put on the new one.
    this.通知(以前的, (观察) => 观察.离开?.(现在的));
    this.通知(现在的, (观察) => 观察.进入?.('进入页面'));
  }

  private 通知(页面: 埋点页面 | null, 做: (观察: 页面观察) => void): void {
    // Iterates over a copy, so an observer may register or remove others while it runs.
    for (const 观察 of [...this.观察组]) if (观察.页面 === 页面) 做(观察);
  }

  private 标记活跃(): void {
    if (!this.会话) return;
    this.会话.最后活跃 = Date.now();
    this.保存会话();
  }

  private 入队(草稿们: 埋点草稿[]): void {
    const deviceId = 读取分析设备号();
    // Version, platform and device are spread last and added only here, just before the queue
    // validates the event.
    for (const 草稿 of 草稿们) this.队列?.加入({ ...草稿, ...this.平台信息, deviceId });
  }

  private 会话键(用户id: string): string {
    return 用户键(每用户存储键.埋点会话, 用户id);
  }

  private 保存会话(): void {
    if (this.用户id && this.会话) 写入存储(this.会话键(this.用户id), JSON.stringify(this.会话));
  }
}

/**
 * The leave event's id is fixed on entry and saved with the session, so ending the same visit
 * twice gives the same id.
 */
const 新页面 = (页面: 埋点页面, 进入时间: number) => ({ 页面, 进入时间, 事件id: 新编号() });
