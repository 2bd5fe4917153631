/*
 * Reads weekly reports page by page, latest week first, with only the first page going through the
 * offline cache.
 */
import * as z from 'zod';
import { 读取集合, type 问法 } from './document-store';
import { 离线读缓存读取 } from './read-cache';

const 周报模式 = z.looseObject({ _id: z.string(), weekStart: z.string() });
export type 周报 = z.infer<typeof 周报模式>;

/** 几年的周报一页一页地看；手机上留着头一页。 */
export function 读取一页周报(skip: number, limit: number): Promise<周报[]> {
  const 查询 = { orderBy: { field: 'weekStart', direction: 'desc' }, limit, skip } as const;
  const 加载 = (问?: 问法) => 读取集合('user_weekly_reports', 周报模式, 查询, 问);
  // No condition is passed, so first pages of different limits share one entry.
  return skip > 0 ? 加载() : 离线读缓存读取({ 接口: 'user_weekly_reports/first', 校验: z.array(周报模式), 加载 });
}
