/*
 * Does the arithmetic behind the diet totals, daily targets and progress rings. Calories are
 * rounded per record before adding, so the sum matches the whole numbers on screen: 100.4 and
 * 100.4 give 200, not 201. Carbs, protein and fat are added unrounded.
 */
import type { 饮食记录 } from '../shell/data/diet-shape';

type 营养名 = 'carbs' | 'protein' | 'fat';
export const 三大营养 = ['carbs', 'protein', 'fat'] as const;

/** 占每日热量的几成，一克是几千卡。 */
const 供能: Record<营养名, readonly [number, number]> = { carbs: [0.5, 4], protein: [0.2, 4], fat: [0.3, 9] };

/**
 * For example, 12.346 becomes 1234.6, then 1235, then 12.35.
 */
export const 两位小数 = (值: number): number => Math.round(值 * 100) / 100;

/** 没有的值算 0。热量把每样看得见的整数加起来：几样加起来是一餐，几餐加起来是一天。 */
export const 合计 = (记录组: readonly 饮食记录[], 字段: 营养名 | 'calories'): number =>
  记录组.reduce((和, { [字段]: 值 = 0 }) => 和 + (字段 === 'calories' ? Math.round(值) : 值), 0);

/**
 * Counts records, not gaps: one that lacks both protein and fat adds 1. A recorded 0 isn't
 * missing.
 */
export const 缺营养的条数 = (记录组: readonly 饮食记录[]): number =>
  记录组.filter((记录) => 三大营养.some((名) => 记录[名] === undefined)).length;

/**
 * At 2000 kcal a day, carbs give 0.5 × 2000 / 4 = 250 g, protein 100 g and fat 66.7, rounded to 67
 * g. Without a daily figure there is no target, and null is passed on.
 */
export function 营养目标(名: 营养名, 每日热量: number | null): number | null {
  const [几成, 每克] = 供能[名];
  return 每日热量 === null ? null : Math.round((几成 * 每日热量) / 每克);
}

/**
 * A null or zero target gives an empty ring instead of a division by zero, and going over stops at
 * 100: 300 of 250 would be 120.
 */
export const 环的百分比 = (现在: number, 目标: number | null): number =>
  目标 !== null && 目标 > 0 ? Math.min(100, (现在 / 目标) * 100) : 0;
