/*
 * Validates one day's photos for one meal, taking the meal names from the diet records' own list.
 */
import * as z from 'zod';
import { 餐次们 } from './diet-record';

/** `meal_photos`：一天的一餐一份。 */
export const 餐照记录模式 = z.object({
  _id: z.string(),
  date: z.string(),
  meal: z.enum(餐次们),
  /** 第一张是封面。 */
  photos: z.array(z.string()),
  createdAt: z.number().optional(),
  updatedAt: z.number().optional(),
});
export type 餐照记录 = z.infer<typeof 餐照记录模式>;
