import * as z from 'zod';
import { 标记饮食数据已更新 } from '../session/signals';
import { type 餐次, 餐次们 } from './diet-shape';
import { 写入集合, 读取集合 } from './document-store';
import { 离线读缓存读取 } from './read-cache';

const 餐照记录模式 = z.object({
  _id: z.string(),
  date: z.string(),
  meal: z.enum(餐次们),
  /** 第一张是封面。 */
  photos: z.array(z.string()),
  createdAt: z.number().optional(),
  updatedAt: z.number().optional(),
});
export type 餐照记录 = z.infer<typeof 餐照记录模式>;

export function 读取餐照记录(日期: string): Promise<餐照记录[]> {
  const 校验 = z.array(餐照记录模式);
  return 离线读缓存读取({
    接口: 'meal_photos',
    条件: 日期,
    校验,
    加载: async () => 校验.parse(await 读取集合('meal_photos', { filters: { date: 日期 }, limit: 100 })),
  });
}

/** 一天的一餐一份；没有编号就新建，答它的编号。 */
export async function 写入餐照记录(
  date: string,
  meal: 餐次,
  photos: string[],
  文档id: string | null = null,
): Promise<string> {
  const updatedAt = Date.now();
  if (文档id !== null) {
    await 写入集合('meal_photos', { operation: 'update', documentId: 文档id, data: { photos, updatedAt } });
    标记饮食数据已更新();
    return 文档id;
  }
  await 写入集合('meal_photos', { operation: 'add', data: { date, meal, photos, createdAt: updatedAt, updatedAt } });
  标记饮食数据已更新();
  const 新的 = (await 读取餐照记录(date)).find((记录) => 记录.meal === meal);
  if (!新的) throw new Error('保存后未找到餐照记录');
  return 新的._id;
}
