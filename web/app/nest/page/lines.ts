/*
 * Picks text keys for the mascot's bubble from the pet state and for the reply after a drink.
 */
import { 取宠物场景 } from '../pet/rules';
import type { 宠物状态 } from '../pet/types';
import type { 小窝词条键 } from '../texts';

export function 状态话键(状态: 宠物状态): 小窝词条键 {
  const 场景 = 取宠物场景(状态);
  if (场景 === '饿' && 状态.饱腹 <= 0) return '小窝气泡饿零';
  if (状态.断签天数 >= 1 && 状态.今天已打卡) return '小窝气泡恢复做到';
  return `小窝气泡${场景}`;
}

/**
 * The cup count picks the line by remainder: cup 1 takes the second entry, cup 5 the first.
 */
const 喝水话们 = ['小窝喝水话1', '小窝喝水话2', '小窝喝水话3', '小窝喝水话4', '小窝喝水话5'] as const;

/** `杯数` 算上刚喝的这一杯。 */
export const 喝水话键 = (之前: number, 之后: number, 目标: number, 杯数: number): 小窝词条键 =>
  之前 < 目标 && 之后 >= 目标 ? '小窝喝满话' : (喝水话们[杯数 % 喝水话们.length] ?? 喝水话们[0]);
