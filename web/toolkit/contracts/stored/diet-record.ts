/*
 * Describes one eaten item in two shapes: a plain one, whose inferred type other modules use, and
 * a more forgiving one extended from it for rows read back from storage. In the second, a missing
 * name becomes empty text and a missing meal becomes a snack.
 */
import * as z from 'zod';
import { 业务日期Schema } from '../business-date';
import { 模型文字 } from '../model-text';

/**
 * `exactOptional` lets the key be absent but rejects a key that is present with `undefined`.
 */
const 数字 = z.number().exactOptional();
const 文本 = z.string().exactOptional();

export const 餐次们 = ['breakfast', 'lunch', 'dinner', 'snack'] as const;
export type 餐次 = (typeof 餐次们)[number];

/** `diet_records`：吃的每一样一份。服务不答空的成员，所以读的时候大多可以没有。 */
export const 饮食记录模式 = z.object({
  _id: z.string(),
  foodName: z.string(),
  date: 业务日期Schema,
  meal: z.enum(餐次们).exactOptional(),
  amount: 数字,
  portion: 数字,
  calories: 数字,
  fullCalories: 数字,
  caloriesPer100g: 数字,
  nutritionKnown: z.boolean().exactOptional(),
  source: 文本,
  sourceId: 文本,
  operationId: 文本,
  carbs: 数字,
  protein: 数字,
  fat: 数字,
  carbsPer100g: 数字,
  proteinPer100g: 数字,
  fatPer100g: 数字,
  createdAt: 数字,
  updatedAt: 数字,
});
export type 饮食记录 = z.infer<typeof 饮食记录模式>;

/** 服务那边存着的：热量算进了一天，就要在哪一餐里找得到，没有名字、不认得是哪一餐的也一样。 */
export const 存着的饮食记录模式 = 饮食记录模式.extend({
  foodName: 模型文字.default(''),
  meal: z.enum(餐次们).default('snack'),
});
