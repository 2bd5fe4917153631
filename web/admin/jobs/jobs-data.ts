/*
 * Holds the calls, types and time format that the two job tables share. The readers take the jobs
 * array out of the service's answer, so the tables can pass it straight to their in-memory filter.
 */
import { 即时任务契约, 定时任务契约, 运行即时任务契约, 运行定时任务契约 } from '../../toolkit/contracts/api/admin';
import type { 回答 } from '../../toolkit/contracts/api/contract';
import { 调用 } from '../../toolkit/request/call';

/** 管理员可以随时运行的任务。 */
export const 可运行任务们 = [
  { 种类: 'check-database', 名称: '检查数据库' },
  { 种类: 'compact-database', 名称: '压缩数据库' },
  { 种类: 'clean-files', 名称: '清理无主文件' },
] as const;

export type 即时任务 = 回答<typeof 即时任务契约>['jobs'][number];
export type 定时任务 = 回答<typeof 定时任务契约>['jobs'][number];

export const 读取即时任务们 = async (信号: AbortSignal): Promise<即时任务[]> =>
  (await 调用(即时任务契约, {}, { 信号 })).jobs;

export const 读取定时任务们 = async (信号: AbortSignal): Promise<定时任务[]> =>
  (await 调用(定时任务契约, {}, { 信号 })).jobs;

export const 运行即时任务 = (kind: 即时任务['kind']) => 调用(运行即时任务契约, { kind });

/** 等它做完；没有成功时用户已经看到提示，这里抛出。 */
export const 运行定时任务 = (id: string) => 调用(运行定时任务契约, { id });

/**
 * Anything but a number, such as the null of a time that hasn't come, shows as a dash.
 */
export const 写成时间 = (时刻: unknown): string => (typeof 时刻 === 'number' ? new Date(时刻).toLocaleString() : '—');
