/*
 * Runs one-off jobs in memory, the most urgent waiting one first, up to a limit on concurrent
 * runs. Submitting a job or finishing one triggers a new pick, which goes through 执行任务, the same
 * way in as a manual run. The job object holds its own state, while the manager moves it from
 * waiting to running and on to an end state, or back to waiting for a retry. Closing cancels what
 * waits, lets running jobs finish and then forgets them all. Ended jobs stay listed until the
 * retention period has passed.
 */
import type { Log } from '../../../web/toolkit/contracts/log';
import { 长间隔重复 } from './long-interval';

export type 即时任务状态 = '等待中' | '运行中' | '已完成' | '已失败' | '已取消';

export type 即时任务上下文 = {
  任务id: string;
  开始时间: Date;
  输出日志: (...内容: unknown[]) => Promise<void>;
};

/** 管理器能驱动的任务。重试几次、结果和日志怎么存，由任务自己决定。 */
export interface 即时任务<结果 = unknown> {
  获得id(): string;
  获得当前状态(): 即时任务状态;
  设置当前状态(状态: 即时任务状态): void;
  获得即时任务优先级(): number;
  获得创建时间(): Date;
  获得开始时间(): Date | null;
  设置开始时间(时间: Date): void;
  获得结束时间(): Date | null;
  设置结束时间(时间: Date): void;
  设置输出结果(结果: 结果): void;
  设置错误信息(错误: Error): void;
  可以重试(): boolean;
  增加重试次数(): void;
  执行前钩子(): Promise<void>;
  执行成功钩子(结果: 结果): Promise<void>;
  执行失败钩子(错误: Error): Promise<void>;
  执行完成钩子(): Promise<void>;
  任务逻辑(上下文: 即时任务上下文): Promise<结果>;
  记录日志(...内容: unknown[]): Promise<void>;
}

const 一天毫秒 = 86_400_000;
const 已结束: readonly 即时任务状态[] = ['已完成', '已失败', '已取消'];
/** 这些状态的任务不能再运行，后面是说给调用方的原因。 */
const 不可运行: Partial<Record<即时任务状态, string>> = {
  运行中: '正在运行中',
  已完成: '已经完成',
  已取消: '已取消',
};

/**
 * Anything can be thrown, so other values are wrapped by their text.
 */
const 转错误 = (值: unknown): Error => (值 instanceof Error ? 值 : new Error(String(值)));

function 排在前面(甲: 即时任务, 乙: 即时任务): boolean {
  const 优先级差 = 甲.获得即时任务优先级() - 乙.获得即时任务优先级();
  // Strict on both counts, so a full tie leaves the earlier candidate in place.
  return 优先级差 > 0 || (优先级差 === 0 && 甲.获得创建时间() < 乙.获得创建时间());
}

/** 一次性的任务：有空位就运行最急的一个。 */
export class 即时任务管理器类 {
  private readonly 任务映射表 = new Map<string, 即时任务>();
  /**
   * Ids that occupy a place. This can differ from the job's state, which may already be 等待中 while
   * its final hook still runs.
   */
  private readonly 运行中任务集合 = new Set<string>();
  /**
   * The promises that closing has to wait for, manual runs included.
   */
  private readonly 进行中 = new Set<Promise<void>>();
  private readonly 日志: Log;
  private 最大并发数: number;
  private 历史记录保留天数: number;
  private 停止清理: () => void;
  private 是否已关闭 = false;
  private 关闭操作: Promise<void> | undefined;

  constructor({ 最大并发数, 历史记录保留天数, 日志 }: { 最大并发数: number; 历史记录保留天数: number; 日志: Log }) {
    this.最大并发数 = 检查大于零('最大并发数', 最大并发数);
    this.历史记录保留天数 = 检查大于零('历史记录保留天数', 历史记录保留天数);
    this.日志 = 日志;
    this.停止清理 = this.开始清理();
  }

  获得最大并发数(): number {
    return this.最大并发数;
  }

  设置最大并发数(数量: number): void {
    this.检查是否已关闭();
    // Running jobs are not interrupted when the limit drops; the new number counts from the next
    // pick.
    this.最大并发数 = 检查大于零('最大并发数', 数量);
  }

  获得历史记录保留天数(): number {
    return this.历史记录保留天数;
  }

  设置历史记录保留天数(天数: number): void {
    this.检查是否已关闭();
    this.历史记录保留天数 = 检查大于零('历史记录保留天数', 天数);
    // The old timer still has the old interval, so it is replaced.
    this.停止清理();
    this.停止清理 = this.开始清理();
  }

  提交任务(任务: 即时任务): string {
    this.检查是否已关闭();
    const id = 任务.获得id();
    // Ended jobs count as well, until they are cleaned up.
    if (this.任务映射表.has(id)) throw new Error(`任务ID ${id} 已存在`);
    任务.设置当前状态('等待中');
    this.任务映射表.set(id, 任务);
    this.启动下一个('启动任务执行失败:');
    return id;
  }

  /** 立刻运行，不看并发数。 */
  async 执行任务(id: string): Promise<void> {
    this.检查是否已关闭();
    // Runs up to its first await at once, so state and place are already taken when this returns.
    const 运行 = this.运行任务(id);
    this.进行中.add(运行);
    try {
      await 运行;
    } finally {
      this.进行中.delete(运行);
    }
  }

  关闭(): Promise<void> {
    // Repeated calls share one closing and its outcome.
    this.关闭操作 ??= this.执行关闭();
    return this.关闭操作;
  }

  获得所有任务列表(): 即时任务[] {
    return [...this.任务映射表.values()];
  }

  查询任务(条件: (任务: 即时任务) => boolean): 即时任务[] {
    return this.获得所有任务列表().filter(条件);
  }

  /** 忘掉早就结束的任务，返回忘掉了几个。 */
  清理已完成任务(): number {
    const 期限 = Date.now() - this.历史记录保留天数 * 一天毫秒;
    const 过期 = this.查询任务((任务) => {
      const 结束时间 = 任务.获得结束时间();
      // Failed jobs expire too; one without an end time is kept.
      return 已结束.includes(任务.获得当前状态()) && 结束时间 !== null && 结束时间.getTime() < 期限;
    });
    for (const 任务 of 过期) this.任务映射表.delete(任务.获得id());
    return 过期.length;
  }

  清理所有任务(): void {
    this.任务映射表.clear();
    this.运行中任务集合.clear();
  }

  private 检查是否已关闭(): void {
    if (this.是否已关闭) throw new Error('即时任务管理器已关闭');
  }

  private 开始清理(): () => void {
    return 长间隔重复(this.历史记录保留天数 * 一天毫秒, () => this.清理已完成任务());
  }

  /** 谁也不等它，所以失败只进调试日志。 */
  private 启动下一个(失败说明: string): void {
    this.尝试执行下一个任务().catch((错误) => this.日志.debug(失败说明, 错误));
  }

  private async 尝试执行下一个任务(): Promise<void> {
    // With room for 2 and 2 running nothing happens here; the end of either one triggers another
    // try.
    if (this.是否已关闭 || this.运行中任务集合.size >= this.最大并发数) return;
    let 最急: 即时任务 | undefined;
    for (const [id, 任务] of this.任务映射表) {
      // 要重试的任务已是“等待中”，可上一次的完成钩子也许还没结束。
      if (this.运行中任务集合.has(id)) continue;
      // The map keeps the order of submission, which settles full ties.
      if (任务.获得当前状态() === '等待中' && (!最急 || 排在前面(任务, 最急))) 最急 = 任务;
    }
    if (最急) await this.执行任务(最急.获得id());
  }

  private async 运行任务(id: string): Promise<void> {
    const 任务 = this.任务映射表.get(id);
    if (!任务) throw new Error(`任务ID ${id} 不存在`);
    // 已失败 is not in the table, so a failed job can be run again by hand.
    const 原因 = 不可运行[任务.获得当前状态()];
    if (原因) throw new Error(`任务ID ${id} ${原因}`);

    // 在第一次等待之前占好位置，别处挑任务时才算得对。
    任务.设置当前状态('运行中');
    任务.设置开始时间(new Date());
    this.运行中任务集合.add(id);
    try {
      await this.运行一次(任务);
    } finally {
      try {
        // The place stays taken until this hook has ended, so a retry cannot overlap the run
        // before it.
        await 任务.执行完成钩子();
      } finally {
        // Freed even if the hook throws, and before the next pick, which would otherwise still
        // count this job.
        this.运行中任务集合.delete(id);
        this.启动下一个('启动下一个任务失败:');
      }
    }
  }

  private async 运行一次(任务: 即时任务): Promise<void> {
    try {
      await 任务.执行前钩子();
      const 结果 = await 任务.任务逻辑({
        任务id: 任务.获得id(),
        开始时间: 任务.获得开始时间() ?? new Date(),
        输出日志: (...内容) => 任务.记录日志(...内容),
      });
      // Before the state changes, so an error in this hook is treated as a failure of the job.
      await 任务.执行成功钩子(结果);
      任务.设置当前状态('已完成');
      任务.设置结束时间(new Date());
      任务.设置输出结果(结果);
    } catch (值) {
      // The job's own error ends up on the job and is not thrown further; only an error from the
      // failure hook goes on to the caller.
      const 错误 = 转错误(值);
      任务.设置错误信息(错误);
      try {
        await 任务.执行失败钩子(错误);
      } finally {
        // 钩子自己也会失败；那时任务也不能停在“运行中”。
        this.记下失败(任务, 错误);
      }
    }
  }

  private 记下失败(任务: 即时任务, 错误: Error): void {
    // Checked before retries, since nothing would pick the job up again after closing.
    if (this.是否已关闭) {
      任务.设置错误信息(new Error('即时任务管理器已关闭，任务已取消', { cause: 错误 }));
      任务.设置当前状态('已取消');
    } else if (任务.可以重试()) {
      任务.增加重试次数();
      // Makes the job eligible again; the pick at the end of 运行任务 may then choose it, in
      // competition with the others waiting.
      任务.设置当前状态('等待中');
      任务.设置开始时间(new Date());
    } else {
      任务.设置当前状态('已失败');
    }
    任务.设置结束时间(new Date());
  }

  private async 执行关闭(): Promise<void> {
    // Set first, so that no new job gets in and a run that fails from now on ends as cancelled.
    this.是否已关闭 = true;
    this.停止清理();
    for (const 任务 of this.查询任务((项) => 项.获得当前状态() === '等待中')) {
      任务.设置错误信息(new Error('即时任务管理器已关闭，任务已取消'));
      任务.设置当前状态('已取消');
      任务.设置结束时间(new Date());
    }
    // Waits for all of them even if some reject. Ordinary job failures do not show up here, but
    // errors thrown by failure or completion hooks do.
    const 结局 = await Promise.allSettled(this.进行中);
    // Comes after the wait, because running jobs still need their entries.
    this.清理所有任务();
    const 错误们 = 结局.flatMap((项) => (项.status === 'rejected' ? [项.reason] : []));
    if (错误们.length > 0) throw new AggregateError(错误们, '关闭即时任务管理器时有任务执行失败');
  }
}

function 检查大于零(名称: string, 值: number): number {
  // The negated form also refuses NaN, which `值 <= 0` would let through.
  if (!(值 > 0)) throw new Error(`${名称}必须大于0`);
  return 值;
}
