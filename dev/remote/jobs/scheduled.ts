/*
 * Wraps a piece of work with a name and a cron expression, and lists the jobs that run on a
 * timetable.
 */
import type { 定时任务, 定时任务上下文 } from '../../../service/model/job/scheduled-jobs';
import { 日志模型 } from '../../../service/model/log/log-model';
import { type 工作, 数后台统计, 检查数据库, 清理无主文件, 清理过期验证码 } from './works';

/** 每次运行都写进同一本日志。 */
export class 服务定时任务 implements 定时任务 {
  readonly 日志 = new 日志模型();
  private readonly 名称: string;
  private readonly 表达式: string;
  private readonly 工作: 工作;

  constructor(名称: string, 表达式: string, 工作: 工作) {
    this.名称 = 名称;
    this.表达式 = 表达式;
    this.工作 = 工作;
  }

  获得名称(): string {
    return this.名称;
  }

  async 获得cron表达式(): Promise<string> {
    return this.表达式;
  }

  自动调度(): boolean {
    return true;
  }

  async 任务逻辑({ 输出日志 }: 定时任务上下文): Promise<void> {
    // The work's closing sentence is logged as well; if the work throws, this line is skipped and
    // the error goes to the caller.
    await 输出日志(await this.工作(输出日志));
  }

  记录日志(...内容: unknown[]): Promise<void> {
    return this.日志.记录日志(...内容);
  }
}

/**
 * Expired codes go every ten minutes; the others run daily at 04:00, 04:30 and 05:00.
 */
export const 创建定时任务们 = (): 服务定时任务[] => [
  new 服务定时任务('清理过期验证码', '*/10 * * * *', 清理过期验证码),
  new 服务定时任务('清理无主文件', '0 4 * * *', 清理无主文件),
  new 服务定时任务('检查数据库', '30 4 * * *', 检查数据库),
  new 服务定时任务('数后台统计', '0 5 * * *', 数后台统计),
];
