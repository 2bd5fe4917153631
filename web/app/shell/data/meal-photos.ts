import * as z from 'zod';
import type { 餐次 } from '../../../toolkit/contracts/stored/diet-record';
import { type 餐照记录, 餐照记录模式 } from '../../../toolkit/contracts/stored/meal-photos';
import { 安静取得 } from '../../../toolkit/request/call';
import { 改写文档, 读取集合, type 问法 } from './document-store';
import { 离线读缓存读取 } from './read-cache';

export type { 餐照记录 } from '../../../toolkit/contracts/stored/meal-photos';

/** 不提示：饮食页自己说得清。 */
export function 读取餐照记录(日期: string): Promise<餐照记录[]> {
  return 离线读缓存读取({
    接口: 'meal_photos',
    条件: 日期,
    校验: z.array(餐照记录模式),
    加载: () => 读取集合('meal_photos', 餐照记录模式, { filters: { date: 日期 }, limit: 100 }, 安静取得),
  });
}

/**
 * 一餐的照片是整份写的，最后一张删掉时文档也没了。同一个地址只留一个。
 * 别处刚加了照片时 `改` 会再跑一遍，所以加照片之前不必看有没有。
 */
export async function 改写餐照(date: string, meal: 餐次, 改: (照片们: string[]) => string[], 问?: 问法): Promise<void> {
  await 改写文档({
    集合: 'meal_photos',
    查询: { filters: { date, meal } },
    校验: 餐照记录模式,
    问,
    改: (现在的) => {
      const 原来的 = 现在的?.photos ?? [];
      const photos = [...new Set(改([...原来的]))];
      if (photos.join() === 原来的.join()) return null;
      return { ...(!现在的 && { date, meal, createdAt: Date.now() }), photos, updatedAt: Date.now() };
    },
  });
}
