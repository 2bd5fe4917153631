/*
 * Runs jobs on cron schedules or by hand, holding for each one an entry with its schedule and a
 * mutable information record. Scheduled firings and manual triggers take the same tracked path,
 * which refuses overlapping runs of an entry and keeps unfinished promises in a set. Cancelling
 * swaps in a new entry list, so methods resuming after an await look at the current list to notice
 * it. Closing sets a permanent flag, cancels the schedules and waits for that set to settle.
 */
import { Cron } from 'croner';
import { v4 as randomUUID } from 'uuid';

export type 定时任务上下文 = {
  任务名称: string;
  执行时间: Date;
  输出日志: (...内容: unknown[]) => Promise<void>;
};

/** 管理器能驱动的任务。表达式从哪里来、日志怎么存，由任务自己决定。 */
export interface 定时任务 {
  获得名称(): string;
  获得cron表达式(): Promise<string>;
  /** false：只在手动触发时运行。 */
  自动调度(): boolean;
  任务逻辑(上下文: 定时任务上下文): Promise<void>;
  记录日志(...内容: unknown[]): Promise<void>;
}

export type 定时任务信息 = {
  id: string;
  名称: string;
  表达式: string;
  状态: '未启动' | '运行中';
  下次执行时间: Date | null;
  最后执行时间: Date | null;
  执行次数: number;
};

type 执行结果 = { 状态: '成功' } | { 状态: '失败'; 错误: Error } | { 状态: '跳过'; 原因: '正在运行' | '管理器已关闭' };
type 条目 = { 任务: 定时任务; job: Cron | null; 信息: 定时任务信息 };

/**
 * One below the largest safe integer, so adding one to any count under the limit stays exact.
 */
const 次数上限 = Number.MAX_SAFE_INTEGER - 1;

/** 按 cron 表达式重复运行的任务。 */
export class 定时任务管理器类 {
  private 运行中 = false;
  private readonly 进行中 = new Set<Promise<执行结果>>();
  private 调度任务列表: 条目[] = [];
  private 是否已关闭 = false;
  private 关闭操作: Promise<void> | undefined;

  async 执行(任务们: readonly 定时任务[]): Promise<void> {
    this.检查是否已关闭();
    if (this.运行中) throw new Error('不可以多次启动');
    this.运行中 = true;
    // Keeps the array's identity: cancelling installs a different array, so the comparison below
    // detects it even if the manager was started again meanwhile.
    const 列表 = this.调度任务列表;
    for (const 任务 of 任务们) {
      const 表达式 = await 任务.获得cron表达式();
      this.检查是否已关闭();
      // 等表达式时被取消了：后面的任务不再登记。
      if (this.调度任务列表 !== 列表) return;
      const 信息: 定时任务信息 = {
        id: randomUUID(),
        名称: 任务.获得名称(),
        表达式,
        状态: '未启动',
        下次执行时间: null,
        最后执行时间: null,
        执行次数: 0,
      };
      const job = 任务.自动调度() ? this.创建调度任务(任务, 信息, 表达式) : null;
      信息.下次执行时间 = 下次时间(job);
      列表.push({ 任务, job, 信息 });
    }
  }

  /** 只有运行成功才是 true。 */
  async 手动触发任务(id: string): Promise<boolean> {
    const 条目 = this.调度任务列表.find((项) => 项.信息.id === id);
    if (!条目) return false;
    const { 任务, 信息, job } = 条目;
    const 结果 = await this.追踪任务执行(任务, 信息, job);
    if (结果.状态 === '成功') await 任务.记录日志('手动触发成功');
    else if (结果.状态 === '失败') await 任务.记录日志(`手动触发失败: ${结果.错误.message}`);
    else await 任务.记录日志(`手动触发已跳过: ${结果.原因}`);
    return 结果.状态 === '成功';
  }

  async 刷新任务(): Promise<void> {
    this.检查是否已关闭();
    for (const 条目 of [...this.调度任务列表]) {
      const { 任务, 信息 } = 条目;
      const 表达式 = await 任务.获得cron表达式();
      this.检查是否已关闭();
      // 等表达式时被取消了：给它新的调度，就再也没有人能停下。
      if (!this.调度任务列表.includes(条目)) continue;
      const 自动 = 任务.自动调度();
      const 旧表达式 = 信息.表达式;
      if (表达式 === 旧表达式 && 自动 === (条目.job !== null)) continue;
      // 先有新的，再停旧的：新表达式被拒绝时，旧的还在。
      const 新调度 = 自动 ? this.创建调度任务(任务, 信息, 表达式) : null;
      条目.job?.stop();
      条目.job = 新调度;
      信息.表达式 = 表达式;
      信息.下次执行时间 = 下次时间(新调度);
      if (表达式 !== 旧表达式) await 任务.记录日志(`cron表达式已从 ${旧表达式} 更新为: ${表达式}`);
    }
  }

  获取任务列表(): 定时任务信息[] {
    // Callers get copies, so changing a returned record's status or count does not touch the live
    // entry.
    return this.调度任务列表.map(({ 信息 }) => ({ ...信息 }));
  }

  通过id获得任务(id: string): 定时任务 | null {
    return this.调度任务列表.find((项) => 项.信息.id === id)?.任务 ?? null;
  }

  取消所有任务(): void {
    for (const { job } of this.调度任务列表) job?.stop();
    this.调度任务列表 = [];
    this.运行中 = false;
  }

  关闭(): Promise<void> {
    // Repeated calls share one promise, so the shutdown runs once and every caller sees its
    // outcome.
    this.关闭操作 ??= this.执行关闭();
    return this.关闭操作;
  }

  检查是否已关闭(): void {
    if (this.是否已关闭) throw new Error('定时任务管理器已关闭');
  }

  private 创建调度任务(任务: 定时任务, 信息: 定时任务信息, 表达式: string): Cron {
    this.检查是否已关闭();
    try {
      // catch：连任务自己的日志都写不成时，不要拖垮整个进程。
      return new Cron(表达式, { unref: true, catch: true }, async (自己: Cron) => {
        await this.追踪任务执行(任务, 信息, 自己);
      });
    } catch {
      throw new Error(`无效的 cron 表达式: ${表达式}`);
    }
  }

  private async 追踪任务执行(任务: 定时任务, 信息: 定时任务信息, job: Cron | null): Promise<执行结果> {
    if (this.是否已关闭) return { 状态: '跳过', 原因: '管理器已关闭' };
    const 运行 = this.执行任务(任务, 信息, job);
    this.进行中.add(运行);
    try {
      return await 运行;
    } finally {
      this.进行中.delete(运行);
    }
  }

  private async 执行任务(任务: 定时任务, 信息: 定时任务信息, job: Cron | null): Promise<执行结果> {
    // No await lies between this check and setting the status below, so two triggers cannot both
    // get through.
    if (信息.状态 === '运行中') {
      await 任务.记录日志('任务已在执行中，跳过本次执行');
      return { 状态: '跳过', 原因: '正在运行' };
    }
    const 执行时间 = new Date();
    const 次数已满 = 信息.执行次数 >= 次数上限;
    Object.assign(信息, {
      状态: '运行中',
      最后执行时间: 执行时间,
      下次执行时间: 下次时间(job),
      执行次数: 次数已满 ? 0 : 信息.执行次数 + 1,
    } satisfies Partial<定时任务信息>);
    try {
      if (次数已满) await 任务.记录日志('执行次数已达上限，重置为 0');
      return await this.运行逻辑(任务, 执行时间);
    } finally {
      信息.状态 = '未启动';
    }
  }

  private async 运行逻辑(任务: 定时任务, 执行时间: Date): Promise<执行结果> {
    try {
      await 任务.任务逻辑({ 任务名称: 任务.获得名称(), 执行时间, 输出日志: (...内容) => 任务.记录日志(...内容) });
      return { 状态: '成功' };
    } catch (值) {
      // Jobs may throw anything: the string '坏了' becomes an Error with that message.
      const 错误 = 值 instanceof Error ? 值 : new Error(String(值));
      // A job's failure becomes a result, but if this log write rejects, the whole run rejects,
      // and that is what closing collects.
      await 任务.记录日志(`执行失败: ${错误.message}`);
      return { 状态: '失败', 错误 };
    }
  }

  private async 执行关闭(): Promise<void> {
    // Must come before the wait: with the flag set, no new run can join the set being awaited.
    this.是否已关闭 = true;
    this.取消所有任务();
    const 结局 = await Promise.allSettled(this.进行中);
    const 错误们 = 结局.flatMap((项) => (项.status === 'rejected' ? [项.reason] : []));
    if (错误们.length > 0) throw new AggregateError(错误们, '关闭定时任务管理器时有任务执行失败');
  }
}

const 下次时间 = (job: Cron | null): Date | null => job?.nextRun() ?? null;
