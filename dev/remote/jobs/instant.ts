/*
 * Describes the jobs an administrator can start by hand. A table ties each kind to its display
 * name and its work, and one object stands for one run: its fields start as waiting and empty, and
 * setters move them on from outside. The work itself is looked up only when 任务逻辑 is called.
 */
import { v4 as randomUUID } from 'uuid';
import type { 即时任务, 即时任务上下文, 即时任务状态 } from '../../../service/model/job/instant-jobs';
import { 日志模型 } from '../../../service/model/log/log-model';
import type { 即时任务种类名们 } from '../../../web/toolkit/contracts/api/admin';
import { 压缩数据库, type 工作, 检查数据库, 清理无主文件 } from './works';

/** 管理员随时可以运行的。 */
const 即时任务种类 = {
  'check-database': { 名称: '检查数据库', 工作: 检查数据库 },
  'compact-database': { 名称: '压缩数据库', 工作: 压缩数据库 },
  'clean-files': { 名称: '清理无主文件', 工作: 清理无主文件 },
} satisfies Record<string, { 名称: string; 工作: 工作 }>;

/**
 * Taken from the contract's list, so a kind added there without an entry in the table above fails
 * type checking where the table is indexed.
 */
export type 即时任务种类名 = (typeof 即时任务种类名们)[number];

/** 只试一次；要再试，就再运行一个。 */
export class 服务即时任务 implements 即时任务<string> {
  readonly 日志 = new 日志模型();
  readonly 种类: 即时任务种类名;
  private readonly id = randomUUID();
  private readonly 创建时间 = new Date();
  private 状态: 即时任务状态 = '等待中';
  private 开始时间: Date | null = null;
  private 结束时间: Date | null = null;
  private 结果 = '';

  constructor(种类: 即时任务种类名) {
    this.种类 = 种类;
  }

  获得id(): string {
    return this.id;
  }

  获得名称(): string {
    return 即时任务种类[this.种类].名称;
  }

  /** 成功时的一句话，或失败的原因。 */
  获得结果(): string {
    return this.结果;
  }

  获得当前状态(): 即时任务状态 {
    return this.状态;
  }

  设置当前状态(状态: 即时任务状态): void {
    this.状态 = 状态;
  }

  获得即时任务优先级(): number {
    return 0;
  }

  获得创建时间(): Date {
    return this.创建时间;
  }

  获得开始时间(): Date | null {
    return this.开始时间;
  }

  设置开始时间(时间: Date): void {
    this.开始时间 = 时间;
  }

  获得结束时间(): Date | null {
    return this.结束时间;
  }

  设置结束时间(时间: Date): void {
    this.结束时间 = 时间;
  }

  /**
   * Shares its field with 设置错误信息, so the later of the two calls decides what 获得结果 shows.
   */
  设置输出结果(结果: string): void {
    this.结果 = 结果;
  }

  设置错误信息(错误: Error): void {
    this.结果 = 错误.message;
  }

  可以重试(): boolean {
    return false;
  }

  /**
   * Nothing to count, since 可以重试 answers false.
   */
  增加重试次数(): void {}

  执行前钩子(): Promise<void> {
    return this.记录日志('开始');
  }

  执行成功钩子(结果: string): Promise<void> {
    return this.记录日志(结果);
  }

  执行失败钩子(错误: Error): Promise<void> {
    return this.记录日志('失败:', 错误.message);
  }

  async 执行完成钩子(): Promise<void> {}

  /**
   * The resolved string is the work's closing sentence; a work that throws, as 检查数据库 does when it
   * finds problems, rejects here.
   */
  任务逻辑({ 输出日志 }: 即时任务上下文): Promise<string> {
    return 即时任务种类[this.种类].工作(输出日志);
  }

  记录日志(...内容: unknown[]): Promise<void> {
    return this.日志.记录日志(...内容);
  }
}
