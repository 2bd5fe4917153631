import * as z from 'zod';
import { API管理器 } from '../../toolkit/request/api-manager';

/** 管理员可以随时运行的任务。 */
export const 可运行任务们 = [
  { 种类: 'check-database', 名称: '检查数据库' },
  { 种类: 'compact-database', 名称: '压缩数据库' },
  { 种类: 'clean-files', 名称: '清理无主文件' },
] as const;

const 时刻 = z.number().nullable();

const 即时任务们模式 = z.object({
  jobs: z.array(
    z.object({
      id: z.string(),
      kind: z.string(),
      name: z.string(),
      status: z.string(),
      createdAt: z.number(),
      startedAt: 时刻,
      endedAt: 时刻,
      result: z.string(),
    }),
  ),
});
const 定时任务们模式 = z.object({
  jobs: z.array(
    z.object({
      id: z.string(),
      name: z.string(),
      cron: z.string(),
      status: z.string(),
      nextRunAt: 时刻,
      lastRunAt: 时刻,
      runCount: z.number(),
    }),
  ),
});

export type 即时任务 = z.infer<typeof 即时任务们模式>['jobs'][number];
export type 定时任务 = z.infer<typeof 定时任务们模式>['jobs'][number];

const 请求 = (名称: string, 体: Record<string, string>, 信号?: AbortSignal) =>
  API管理器.请求postJson并处理错误(`/api/admin-job/${名称}`, 体, { 信号 });

export const 读取即时任务们 = async (信号: AbortSignal): Promise<即时任务[]> =>
  即时任务们模式.parse(await 请求('get-instant-jobs', {}, 信号)).jobs;

export const 读取定时任务们 = async (信号: AbortSignal): Promise<定时任务[]> =>
  定时任务们模式.parse(await 请求('get-scheduled-jobs', {}, 信号)).jobs;

export const 运行即时任务 = (kind: string) => 请求('run-instant-job', { kind });

/** 等它做完；没有成功时用户已经看到提示，这里抛出。 */
export const 运行定时任务 = (id: string) => 请求('run-scheduled-job', { id });

export const 写成时间 = (时刻: unknown): string => (typeof 时刻 === 'number' ? new Date(时刻).toLocaleString() : '—');
