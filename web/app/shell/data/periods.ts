import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 业务日期Schema } from '../../../toolkit/contracts/business-date';
import { 取用户业务日期 } from '../session/business-day';
import { 通知数据已变 } from '../session/signals';
import { 改写文档, 读取集合, type 问法 } from './document-store';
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
    加载: async (问) =>
      校验.parse(
        await 读取集合('user_menstrual_cycles', { orderBy: { field: 'startDate', direction: 'desc' }, limit: 100 }, 问),
      ),
    无缓存兜底: () => [],
  });
}

/** 同一天只记一次。失败由这里提示；给了安静的问法，就由调用的人说。 */
export async function 添加生理期开始日期(startDate: string, 问?: 问法): Promise<void> {
  if (!业务日期Schema.safeParse(startDate).success || startDate > 取用户业务日期()) {
    throw new Error('生理期开始日期不能晚于今天');
  }
  // 每次尝试都是这一份：迟到的那次也不会多出一条。
  const _id = 新编号();
  const { 写了 } = await 改写文档({
    集合: 'user_menstrual_cycles',
    查询: { filters: { startDate } },
    校验: z.unknown(),
    问,
    改: (记过的) => (记过的 ? null : { _id, startDate, endDate: null, recordedAt: Date.now(), source: 'manual' }),
  });
  if (写了) 通知数据已变();
}
