/*
 * Turns a sentence into diet records for one meal, scaling the parser's per-100-gram values to the
 * estimated grams.
 */
import { 创建饮食记录, type 餐次, type 饮食记录 } from '../../../web/app/shell/data/diet-shape';
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { 解析食物 } from './parse';

/** 一句话里吃了的，写成那一餐的记录。 */
export const 写成记录 = (句子: string, 语言: 语言, 日期: string, 餐次: 餐次): 饮食记录[] =>
  解析食物(句子, 语言).map(({ name, estimatedGrams: 克数, calories, carbs, protein, fat }) => {
    // Keeps one decimal: 12.5 per 100 g at 150 g becomes 187.5, rounds to 188 and gives 18.8.
    const 按量 = (每百克: number) => Math.round((每百克 * 克数) / 10) / 10;
    return 创建饮食记录({
      ...{ 名称: name, 克数, 热量: Math.round(按量(calories)), 日期, 餐次, 来源: 'ai', 营养已知: true },
      ...{ 碳水: 按量(carbs), 蛋白: 按量(protein), 脂肪: 按量(fat) },
      ...{ 每百克热量: calories, 每百克碳水: carbs, 每百克蛋白: protein, 每百克脂肪: fat },
    });
  });
