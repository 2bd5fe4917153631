/*
 * Estimates the cycle phase on a date from the last start date and the usual lengths, with a fixed
 * explanation text. Unusable input gives 'unknown' instead of throwing. Without a regular cycle
 * only the recorded period itself is estimated.
 */
import { 业务日期Schema, 计算日期字符串差 } from '../../../toolkit/contracts/business-date';

const 算法版本 = 'cycle-phase-1';

export type 周期阶段 = 'unknown' | 'menstrual' | 'follicular' | 'ovulation' | 'luteal';
export type 周期估算 = { 阶段: 周期阶段; 算法版本: string; 说明: string };
export type 周期资料 = {
  日期: string;
  最近开始日期?: string | null | undefined;
  平均经期天数?: number | null | undefined;
  平均周期天数?: number | null | undefined;
  /** 只有 regular 才按周期推算。 */
  规律性?: string | null | undefined;
};

const 说明表: Record<周期阶段, string> = {
  unknown: '资料不足，暂不估算周期阶段。',
  menstrual: '根据周期记录估算为经期。',
  follicular: '根据周期记录估算为卵泡期。',
  ovulation: '根据周期记录估算为排卵期。',
  luteal: '根据周期记录估算为黄体期。',
};

const 是日期 = (值: unknown): 值 is string => 业务日期Schema.safeParse(值).success;
const 至少 = (值: number | null | undefined, 最小: number): 值 is number => Number.isInteger(值) && Number(值) >= 最小;

export function 估算周期阶段(资料: 周期资料): 周期估算 {
  const 阶段 = 推算阶段(资料);
  const 只凭记录 = 阶段 === 'menstrual' && 资料.规律性 !== 'regular';
  return { 阶段, 算法版本, 说明: 只凭记录 ? '根据最近记录估算当前可能处于经期。' : 说明表[阶段] };
}

function 推算阶段({ 日期, 最近开始日期, 平均经期天数: 经期, 平均周期天数: 周期, 规律性 }: 周期资料): 周期阶段 {
  if (!是日期(日期) || !是日期(最近开始日期) || !至少(经期, 2)) return 'unknown';
  const 已过天数 = 计算日期字符串差(最近开始日期, 日期);
  if (已过天数 < 0) return 'unknown';
  if (规律性 !== 'regular') return 已过天数 < 经期 ? 'menstrual' : 'unknown';
  if (!至少(周期, 21)) return 'unknown';
  // Days count from 0 and wrap at the cycle length, so day 28 of a 28-day cycle is day 0 again.
  const 周期第几天 = 已过天数 % 周期;
  // A 28-day cycle with a 5-day period gives 14: days 5 to 12 are follicular, 13 to 15 ovulation,
  // 16 to 27 luteal. With 21 and 8 the period pushes it to 9, leaving no follicular days.
  const 排卵日 = Math.max(经期 + 1, 周期 - 14);
  if (周期第几天 < 经期) return 'menstrual';
  if (周期第几天 < 排卵日 - 1) return 'follicular';
  return 周期第几天 <= 排卵日 + 1 ? 'ovulation' : 'luteal';
}
