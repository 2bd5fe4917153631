/*
 * Builds the data behind a practice food log: empty records plus two functions that return fixed
 * food lists, one for text and one for photos.
 */
import type { 食物项 } from '../../../toolkit/contracts/api/food';
import type { 练习饮食数据 } from '../practice';
import { 翻译固定文案 } from '../texts';

/** 营养是每 100 克的。 */
type 一行 = [id: string, 名称: string, 热量: number, 蛋白质: number, 脂肪: number, 碳水: number, 克数: number];

const 食物们 = (...行们: 一行[]): 食物项[] =>
  行们.map(([id, name, calories, protein, fat, carbs, estimatedGrams]) => {
    // Nutrition stays per 100 g, so 200 g of oatmeal at 70 comes to 140.
    return { id: `practice-${id}`, name, calories, protein, fat, carbs, estimatedGrams, per100g: true };
  });

/**
 * Each call makes a new array and Set, so sessions share no state.
 */
export const 创建练习饮食数据 = (): 练习饮食数据 => ({
  记录: [],
  没吃标记: new Set(),
  文字食物: () =>
    食物们(
      ['oatmeal', 翻译固定文案('燕麦粥'), 70, 2.5, 1.5, 12, 200],
      ['egg', 翻译固定文案('水煮蛋'), 144, 13, 9, 1, 50],
    ),
  照片食物: () =>
    食物们(
      ['toast', 翻译固定文案('全麦吐司'), 247, 13, 4, 41, 60],
      ['egg', 翻译固定文案('鸡蛋'), 144, 13, 9, 1, 50],
      ['milk', 翻译固定文案('牛奶'), 61, 3.2, 3.3, 4.8, 200],
      ['banana', 翻译固定文案('香蕉'), 89, 1.1, 0.3, 23, 100],
      ['juice', 翻译固定文案('果汁饮料'), 45, 0, 0, 11.2, 250],
    ),
});
