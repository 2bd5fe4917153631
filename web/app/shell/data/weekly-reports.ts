import * as z from 'zod';
import { 文档契约 } from '../../../toolkit/contracts/api/documents';
import { 调用 } from '../../../toolkit/request/call';
import { 查询请求体, 读出文档们, type 问法 } from './document-store';
import { 离线读缓存读取 } from './read-cache';

const 周报模式 = z.looseObject({ _id: z.string(), weekStart: z.string() });
export type 周报 = z.infer<typeof 周报模式>;

/** 几年的周报一页一页地看；手机上留着头一页。 */
export function 读取一页周报(skip: number, limit: number): Promise<周报[]> {
  const 请求体 = 查询请求体('user_weekly_reports', { orderBy: { field: 'weekStart', direction: 'desc' }, limit });
  const 加载 = async (问: 问法 = 调用) =>
    读出文档们('user_weekly_reports', 周报模式, (await 问(文档契约, { ...请求体, skip })).data);
  return skip > 0 ? 加载() : 离线读缓存读取({ 接口: 'user_weekly_reports/first', 校验: z.array(周报模式), 加载 });
}
