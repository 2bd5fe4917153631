import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 业务日期Schema } from '../../../toolkit/contracts/business-date';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 取用户业务日期 } from '../session/business-day';
import { 通知数据已变 } from '../session/signals';
import { 写入集合, 读取集合 } from './document-store';
import { 离线读缓存读取 } from './read-cache';

const 生理期记录模式 = z.object({
  _id: z.string(),
  startDate: z.string(),
  endDate: z.string().nullish(),
  recordedAt: z.number().optional(),
  source: z.string().optional(),
  updatedAt: z.number().optional(),
});
export type 生理期记录 = z.infer<typeof 生理期记录模式>;

/** 最近的一次在前。 */
export function 读取生理期记录(): Promise<生理期记录[]> {
  const 校验 = z.array(生理期记录模式);
  return 离线读缓存读取({
    接口: 'user_menstrual_cycles',
    校验,
    加载: async () =>
      校验.parse(
        await 读取集合('user_menstrual_cycles', { orderBy: { field: 'startDate', direction: 'desc' }, limit: 100 }),
      ),
    无缓存兜底: () => [],
  });
}

/** 同一天只记一次。 */
export async function 添加生理期开始日期(startDate: string): Promise<void> {
  if (!业务日期Schema.safeParse(startDate).success || startDate > 取用户业务日期()) {
    throw new Error('生理期开始日期不能晚于今天');
  }
  const token = API管理器.获得token();
  const 已有 = z.array(z.unknown()).parse(await 读取集合('user_menstrual_cycles', { filters: { startDate } }, token));
  if (已有.length > 0) return;
  const data = { _id: 新编号(), startDate, endDate: null, recordedAt: Date.now(), source: 'manual' };
  await 写入集合('user_menstrual_cycles', { operation: 'add', data }, token);
  通知数据已变();
}
