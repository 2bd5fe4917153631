/*
 * Turns recognised or hand-entered foods into candidates and, once confirmed, into the input for a
 * food record. Nutrition is per 100 g throughout and candidate grams describe the whole portion,
 * while 份量 is what one person ate. The limits here decide which numbers the rows accept.
 */
import { v4 as 新编号 } from 'uuid';
import { 可以确认, type 食物项 } from '../../../toolkit/contracts/api/food';
import { 双语, 英文单复数 } from '../../../toolkit/texts';
import type { 饮食输入 } from '../../shell/data/diet-shape';
import type { 哪一餐 } from '../hand-over';

export type 候选来源 = 'ai_parse' | 'ai_photo' | 'manual';

/** 等人确认的一样食物：营养是每 100 克的，克数是整份的。 */
export type 候选食物 = 食物项 & {
  estimatedGrams: number;
  候选来源: 候选来源;
  /** 服务给的，可能每次都从 1 数起；认重试的编号里另有一段自己的。 */
  来源编号: string;
  自编号: string;
  使用默认克数: boolean;
};

/** 人填的两个数，都是自己吃下的。 */
export type 份量 = { 克数: number; 热量: number };

const 默认克数 = 100;

export const 认出几项 = (数: number): string =>
  双语(
    `识别到 ${数} 项，请确认后保存。`,
    `Identified ${数} ${英文单复数(数, 'item', 'items')}. Confirm before saving.`,
  );

/** 从打开相机到它关上。重拍换掉的只是这一次拍到的；关上再开，拍的就是另一盘。 */
export class 一次拍照 {
  /**
   * Counts shots across the whole page; each new row copies it to know which shots came before it.
   */
  static 开过几次 = 0;
  readonly 第几次 = ++一次拍照.开过几次;
  照片: File | undefined;
  /** 没等认完又拍了一张的，只算后来那张。 */
  第几张 = 0;
  /** 送出去过的食物：重拍又认出同名的，就接着用它的编号，盖掉而不是多一条。 */
  readonly 送出过的 = new Map<string, Pick<候选食物, '来源编号' | '自编号'>>();
}

/** 同名的并成一样。 */
export function 合并候选(食物组: readonly 食物项[], 来源: 候选来源): { 候选们: 候选食物[]; 无效数: number } {
  const 按名字 = new Map<string, 候选食物>();
  const 有效的 = 食物组.filter(可以确认);
  for (const 食物 of 有效的) {
    const name = 食物.name.trim();
    const 克数 = Math.max(0, 食物.estimatedGrams ?? 默认克数);
    const 先来的 = 按名字.get(name);
    if (先来的) {
      // Example: two items of the same name with 100 g and 150 g and ids a and b become one of 250
      // g with 来源编号 "a,b". The nutrition values of the first are kept.
      先来的.estimatedGrams += 克数;
      先来的.来源编号 += `,${食物.id}`;
      continue;
    }
    按名字.set(name, {
      ...食物,
      name,
      estimatedGrams: 克数,
      候选来源: 来源,
      来源编号: 食物.id,
      自编号: 新编号(),
      使用默认克数: 食物.estimatedGrams === undefined,
    });
  }
  return { 候选们: [...按名字.values()], 无效数: 食物组.length - 有效的.length };
}

/** 填得不对就答该怎么填；克数可以空着。 */
export function 手填的食物(名称: string, 热量: number | null, 填的克数: number | null): 食物项 | string {
  if (!名称.trim()) return 双语('食物名称不能为空。', 'Enter a food name.');
  if (!热量可用(热量)) return 双语('请填写大于或等于 0 的热量。', 'Enter calories of 0 or more.');
  const 克数 = 填的克数 ?? 默认克数;
  if (!克数可用(克数)) return 双语('份量请填大于 0 的数字，也可以空着。', 'Enter grams above 0, or leave them empty.');
  // Calories are entered for the amount, so 300 kcal for 150 g is stored as 200 per 100 g. With
  // grams left empty, 100 g is assumed and the number stays the same.
  return { id: 'manual', name: 名称, calories: (热量 / 克数) * 100, estimatedGrams: 克数, per100g: true };
}

/**
 * Number.isFinite rejects null, NaN and infinity, so an empty box fails here; zero grams fail too,
 * while zero calories pass below.
 */
export const 克数可用 = (克数: number | null): 克数 is number => Number.isFinite(克数) && Number(克数) > 0;
export const 热量可用 = (热量: number | null): 热量 is number => Number.isFinite(热量) && Number(热量) >= 0;

/** 一样食物再多也到不了：多半多打了个零。 */
export const 最多 = { 克数: 5000, 热量: 20_000 };

/** 纯油每克约 9 千卡，有的表算到 9.02：再高就是认错了。手填的热量是人自己说的。 */
export const 热量离谱 = ({ calories, 候选来源 }: 候选食物): boolean => 候选来源 !== 'manual' && calories > 910;

export const 估算热量 = ({ calories }: 食物项, 克数: number): number => Math.round((calories * 克数) / 100);

export function 写成饮食输入(食物: 候选食物, { 克数, 热量 }: 份量, 食用比例: number, { 日期, 餐次 }: 哪一餐): 饮食输入 {
  const { name, calories, carbs, protein, fat, 候选来源: 来源, 来源编号, 自编号 } = 食物;
  const 手填的 = 来源 === 'manual';
  // Nutrients count as known only when all three are present; a partial set is left out
  // completely.
  const 营养已知 = !手填的 && carbs !== undefined && protein !== undefined && fat !== undefined;
  // 克数 is already the eaten amount, so the share must not be applied again; only 全份热量 divides by
  // it, as 120 kcal at 1/2 gives 240.
  const 吃下的 = (每百克: number) => (每百克 * 克数) / 100;
  return {
    名称: name,
    热量,
    餐次,
    日期,
    克数,
    食用比例,
    全份热量: 热量 / 食用比例,
    每百克热量: 手填的 ? (热量 / 克数) * 100 : calories,
    营养已知,
    来源,
    来源编号,
    编号: 自编号,
    操作编号: `${自编号}:${来源编号}`,
    ...(营养已知 && {
      每百克碳水: carbs,
      每百克蛋白: protein,
      每百克脂肪: fat,
      碳水: 吃下的(carbs),
      蛋白: 吃下的(protein),
      脂肪: 吃下的(fat),
    }),
  };
}
