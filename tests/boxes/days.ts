/*
 * Turns day numbers counted from one fixed first day into times and marks, so tests share the same
 * calendar.
 */
import { 业务日期偏移, 计算日期字符串差 } from '../../web/toolkit/contracts/business-date.ts';
import type { 协议文档 } from '../../web/toolkit/contracts/plan-document.ts';

type 请求 = (路径: string, 正文: object) => Promise<unknown>;

export const 第一天 = '2026-12-21';
export const 中午 = (天: number): string => `${业务日期偏移(第一天, 天)}T12:00:00+08:00`;

/** 给最新的计划里这一天的每一项一个交代，或者收回。 */
export async function 做完(问: 请求, 天: number, marked = true): Promise<void> {
  const orderBy = { field: 'generatedAt', direction: 'desc' };
  const 正文 = { operation: 'get', collection: 'user_protocols', filters: {}, orderBy, limit: 1 };
  const [计划] = ((await 问('database', 正文)) as { data: 协议文档[] }).data;
  const businessDate = 业务日期偏移(第一天, 天);
  const { startDate = 第一天, days = [] } = 计划?.weeklyProtocol ?? {};
  // The index is the distance from the plan's start: a plan starting on `第一天` gives index 2 for
  // day 2. With no plan or no such day, nothing is marked.
  for (const { id: targetId } of days[计算日期字符串差(startDate, businessDate)] ?? []) {
    await 问('collection/mark', { kind: '协议任务', protocolId: 计划?._id, targetId, businessDate, marked });
  }
}
