/*
 * Builds diet records from user input and recalculates them when the eaten amount changes.
 * Optional nutrients are left out altogether when unknown, and creation times are spaced so that
 * items saved together keep their order. 写下份量 reduces a record to a rounded text of grams and
 * calories, by which other code recognises an amount.
 */
import { v4 as 新编号 } from 'uuid';
import type { 餐次, 饮食记录 } from '../../../toolkit/contracts/stored/diet-record';
import { 服务认得重复 } from '../../../toolkit/request/safe-repeats';

export {
  存着的饮食记录模式,
  type 餐次,
  餐次们,
  type 饮食记录,
  饮食记录模式,
} from '../../../toolkit/contracts/stored/diet-record';

export type 饮食输入 = {
  名称: string;
  热量: number;
  克数: number;
  日期: string;
  餐次: 餐次;
  食用比例?: number | undefined;
  全份热量?: number | undefined;
  每百克热量?: number | undefined;
  营养已知?: boolean | undefined;
  来源?: string | undefined;
  来源编号?: string | undefined;
  /** 同一次添加只记一条：重试时给同样的两个。认得重复的服务只凭后一个，删掉过的记录编号它不再收。 */
  编号?: string | undefined;
  操作编号?: string | undefined;
  碳水?: number | undefined;
  蛋白?: number | undefined;
  脂肪?: number | undefined;
  每百克碳水?: number | undefined;
  每百克蛋白?: number | undefined;
  每百克脂肪?: number | undefined;
};

/**
 * Dropping undefined members matters when the result is spread over a record: an undefined value
 * would overwrite a real one.
 */
const 有值的 = (字段: { [键 in keyof 饮食记录]?: 饮食记录[键] | undefined }) =>
  Object.fromEntries(Object.entries(字段).filter(([, 值]) => 值 !== undefined)) as Partial<饮食记录>;

let 上一刻 = 0;
/** 一餐的几样是同时存的，列出来也要有先后。 */
function 下一刻(): number {
  const 现在 = Date.now();
  // Two items made at 1000 get 1000 and 1001. The absolute difference means a clock set back by
  // more than 100 ms is followed rather than counted on from.
  上一刻 = Math.abs(现在 - 上一刻) < 100 ? 上一刻 + 1 : 现在;
  return 上一刻;
}

export function 创建饮食记录(输入: 饮食输入): 饮食记录 & { operationId: string } {
  const { 热量, 克数, 食用比例 = 1 } = 输入;
  // 150 kcal for half a portion gives 300 for the whole. A portion of 0 is treated as 1 to avoid
  // dividing by zero.
  const 全份热量 = 输入.全份热量 ?? 热量 / (食用比例 || 1);
  const 现在 = 下一刻();
  return {
    _id: (!服务认得重复() && 输入.编号) || 新编号(),
    foodName: 输入.名称,
    calories: 热量,
    amount: 克数,
    portion: 食用比例,
    fullCalories: 全份热量,
    caloriesPer100g: 输入.每百克热量 ?? (克数 > 0 ? (全份热量 / 克数) * 100 * 食用比例 : 0),
    nutritionKnown: 输入.营养已知 ?? false,
    source: 输入.来源 ?? 'manual',
    sourceId: 输入.来源编号 || 新编号(),
    operationId: 输入.操作编号 ?? 新编号(),
    ...有值的({
      carbs: 输入.碳水,
      protein: 输入.蛋白,
      fat: 输入.脂肪,
      carbsPer100g: 输入.每百克碳水,
      proteinPer100g: 输入.每百克蛋白,
      fatPer100g: 输入.每百克脂肪,
    }),
    date: 输入.日期,
    meal: 输入.餐次,
    createdAt: 现在,
    updatedAt: 现在,
  };
}

/** 认得出是不是同一个份量；服务存下时也许舍入过。 */
export const 写下份量 = ({ amount, calories }: { amount?: unknown; calories?: unknown }): string =>
  [amount, calories].map((值) => Math.round(Number(值 ?? 0))).join();

/** 吃的克数变了：三大营养跟着变，每百克的不变。 */
export function 计算份量修改(记录: 饮食记录, 克数: number, 热量: number) {
  // Going from 200 g to 150 g gives 0.75, so 40 g of carbs become 30. A recorded amount of 0
  // counts as 100.
  const 倍数 = 克数 / (记录.amount || 100);
  const 换算 = (值: number | undefined) => (值 === undefined ? undefined : 值 * 倍数);
  return {
    amount: 克数,
    calories: 热量,
    fullCalories: 热量 / (记录.portion || 1),
    ...有值的({ carbs: 换算(记录.carbs), protein: 换算(记录.protein), fat: 换算(记录.fat) }),
    updatedAt: Date.now(),
  };
}
