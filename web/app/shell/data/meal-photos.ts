/*
 * Reads and rewrites the photo lists of meals, with documents looked up by date and meal. Reads go
 * through the offline cache, while a rewrite edits the list and then hands the dropped addresses
 * over for clean-up.
 */
import * as z from 'zod';
import type { 餐次 } from '../../../toolkit/contracts/stored/diet-record';
import { type 餐照记录, 餐照记录模式 } from '../../../toolkit/contracts/stored/meal-photos';
import { 安静取得 } from '../../../toolkit/request/call';
import { 改写文档, 读取集合, type 问法 } from './document-store';
import { 离线读缓存读取 } from './read-cache';
import { 收走没用的照片 } from './uploads';

export type { 餐照记录 } from '../../../toolkit/contracts/stored/meal-photos';

const 看那天 = <模式 extends z.ZodType>(date: string, 模式: 模式) =>
  读取集合('meal_photos', 模式, { filters: { date }, limit: 100 }, 安静取得);

/** 不提示：饮食页自己说得清。 */
export const 读取餐照记录 = (日期: string): Promise<餐照记录[]> =>
  离线读缓存读取({
    接口: 'meal_photos',
    条件: 日期,
    校验: z.array(餐照记录模式),
    加载: () => 看那天(日期, 餐照记录模式),
  });

/**
 * 一餐的照片是整份写的，最后一张删掉时文档也没了。同一个地址只留一个；拿掉的照片不留在服务上。
 * 别处刚加了照片时 `改` 会再跑一遍，所以加照片之前不必看有没有。
 */
export async function 改写餐照(date: string, meal: 餐次, 改: (照片们: string[]) => string[], 问?: 问法): Promise<void> {
  let 拿掉的: string[] = [];
  await 改写文档({
    集合: 'meal_photos',
    查询: { filters: { date, meal } },
    校验: z.looseObject({ photos: z.array(z.string()).nullish() }),
    问,
    改: (现在的) => {
      const 原来的 = 现在的?.photos ?? [];
      // `改` gets a copy, so it may alter its argument. The set keeps the first of equal addresses:
      // a, b, a becomes a, b.
      const photos = [...new Set(改([...原来的]))];
      if (photos.join() === 原来的.join()) return null;
      拿掉的 = 原来的.filter((地址) => !photos.includes(地址));
      // Date, meal and creation time are sent only when no document exists yet.
      return { ...(!现在的 && { date, meal, createdAt: Date.now() }), photos, updatedAt: Date.now() };
    },
  });
  // Not awaited, so callers don't wait for the clean-up.
  void 收走没用的照片(拿掉的, () => 看那天(date, z.unknown()));
}
