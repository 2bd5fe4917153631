import type { JSON对象 } from '../../../../web/toolkit/contracts/envelope';
import type { 语言 } from '../../../../web/toolkit/contracts/language';
import { 文, 译出 } from './bilingual';

type 食物 = {
  名字: ReturnType<typeof 文>;
  克: number;
  /** 每 100 克：千卡、碳水、蛋白质、脂肪。 */
  每百克: readonly [number, number, number, number];
};

/** 三种过法，一天换一种。 */
const 各天菜单: readonly Record<'breakfast' | 'lunch' | 'dinner', readonly 食物[]>[] = [
  {
    breakfast: [
      { 名字: 文('燕麦牛奶粥', 'Oatmeal with milk'), 克: 300, 每百克: [74, 11, 3.2, 2] },
      { 名字: 文('水煮蛋', 'Boiled egg'), 克: 50, 每百克: [143, 1, 12.6, 9.5] },
    ],
    lunch: [
      { 名字: 文('番茄牛腩饭', 'Beef and tomato rice'), 克: 420, 每百克: [142, 18, 7, 4.5] },
      { 名字: 文('蒜蓉西兰花', 'Garlic broccoli'), 克: 150, 每百克: [52, 5, 3, 2.4] },
    ],
    dinner: [
      { 名字: 文('清蒸鲈鱼', 'Steamed sea bass'), 克: 160, 每百克: [105, 0.5, 19, 3.2] },
      { 名字: 文('杂粮饭', 'Mixed-grain rice'), 克: 150, 每百克: [124, 26, 3, 0.9] },
    ],
  },
  {
    breakfast: [
      { 名字: 文('全麦三明治', 'Wholegrain sandwich'), 克: 180, 每百克: [215, 26, 11, 7.5] },
      { 名字: 文('无糖豆浆', 'Unsweetened soy milk'), 克: 250, 每百克: [33, 1.5, 3, 1.6] },
    ],
    lunch: [{ 名字: 文('鸡肉荞麦面', 'Chicken soba'), 克: 450, 每百克: [112, 15, 7.5, 2.2] }],
    dinner: [
      { 名字: 文('豆腐菌菇汤', 'Tofu and mushroom soup'), 克: 380, 每百克: [38, 2.5, 3.6, 1.5] },
      { 名字: 文('蒸红薯', 'Steamed sweet potato'), 克: 180, 每百克: [86, 20, 1.6, 0.1] },
    ],
  },
  {
    breakfast: [{ 名字: 文('酸奶水果碗', 'Yogurt and fruit bowl'), 克: 280, 每百克: [88, 13, 3.4, 2.4] }],
    lunch: [
      { 名字: 文('虾仁炒饭', 'Shrimp fried rice'), 克: 380, 每百克: [158, 21, 7, 5] },
      { 名字: 文('凉拌黄瓜', 'Cucumber salad'), 克: 120, 每百克: [32, 3, 0.8, 1.8] },
    ],
    dinner: [{ 名字: 文('番茄鸡蛋面', 'Tomato and egg noodles'), 克: 420, 每百克: [98, 15, 4.2, 2.2] }],
  },
];

export type 餐次 = keyof (typeof 各天菜单)[number];
export const 三餐时间: Record<餐次, number> = { breakfast: 8, lunch: 12.5, dinner: 19 };

const 算出 = (每百克: number, 克: number) => Math.round((每百克 * 克) / 10) / 10;

/** 一餐的饮食记录，文档库的样子；编号和时间由调用者给。 */
export function 创建示例餐(天: number, 餐次: 餐次, 日期: string, 语言: 语言): JSON对象[] {
  const 菜单 = 各天菜单[天 % 各天菜单.length]?.[餐次] ?? [];
  return 菜单.map(({ 名字, 克, 每百克: [千卡, 碳水, 蛋白质, 脂肪] }) => ({
    date: 日期,
    meal: 餐次,
    foodName: 译出(名字, 语言),
    amount: 克,
    calories: Math.round((千卡 * 克) / 100),
    fullCalories: Math.round((千卡 * 克) / 100),
    caloriesPer100g: 千卡,
    carbs: 算出(碳水, 克),
    protein: 算出(蛋白质, 克),
    fat: 算出(脂肪, 克),
    carbsPer100g: 碳水,
    proteinPer100g: 蛋白质,
    fatPer100g: 脂肪,
    nutritionKnown: true,
    source: 'manual',
  }));
}
