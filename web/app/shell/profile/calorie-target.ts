/*
 * Turns body data into a daily calorie target and names the entries still missing for it. The
 * missing list is checked first, so the `?? 0` fallbacks in the formula never stand in for an
 * absent height or weight. Age, low weight and pregnancy answers decide which lower limit applies.
 */
import type { 用户档案 } from '../data/profiles';
import { 取用户业务日期 } from '../session/business-day';
import { 翻译固定文案 } from './texts';

export type 身体资料 = Pick<用户档案, 'gender' | 'birthday' | 'height' | 'weight' | 'activityLevel'> &
  Partial<Pick<用户档案, 'onboardingStages'>>;

const 活动系数: Record<string, number> = {
  sedentary: 1.2,
  light: 1.375,
  moderate: 1.55,
  active: 1.725,
  very_active: 1.9,
};

const 必填项: [词条: Parameters<typeof 翻译固定文案>[0], 已填: (档案: 身体资料) => boolean][] = [
  ['性别', ({ gender }) => gender === 'male' || gender === 'female'],
  ['出生日期', ({ birthday }) => !Number.isNaN(Date.parse(birthday ?? ''))],
  ['身高', ({ height }) => (height ?? 0) > 0],
  ['体重', ({ weight }) => (weight ?? 0) > 0],
  ['活动水平', ({ activityLevel }) => !!activityLevel],
];

/**
 * A null profile counts as missing all the entries.
 */
export function 列出缺失档案项(档案: 身体资料 | null): string[] {
  return 必填项.filter(([, 已填]) => !档案 || !已填(档案)).map(([词条]) => 翻译固定文案(词条));
}

function 计算年龄(生日: string): number {
  const 出生 = new Date(生日);
  // Both dates are read as UTC midnight, so the device time zone cannot shift the age. On
  // 2026-03-02, someone born 1996-03-03 is still 29.
  const 现在 = new Date(`${取用户业务日期()}T00:00:00Z`);
  const 月差 = 现在.getUTCMonth() - 出生.getUTCMonth();
  const 没到生日 = 月差 < 0 || (月差 === 0 && 现在.getUTCDate() < 出生.getUTCDate());
  return 现在.getUTCFullYear() - 出生.getUTCFullYear() - (没到生日 ? 1 : 0);
}

/** 还在长身体，或者怀着、备着、喂着孩子：成年人的体重等级不是说给他们的。男性以前答的“是”不算。 */
export const 不看体重等级 = ({ gender, birthday, onboardingStages }: 身体资料): boolean =>
  计算年龄(birthday ?? '') < 18 || (gender !== 'male' && onboardingStages?.safetyScreen?.pregnancy === true);

/** 他们和太瘦的人（BMI 不到 18.5）：吃得再多，哪里都不说多了。还没读到档案时也不说。 */
export const 要多吃些 = (档案: 身体资料 | null): boolean =>
  !档案 || 不看体重等级(档案) || (档案.weight ?? Infinity) < 最轻体重(档案);

/** 吃得比这还少，要有医生看着。 */
const 最低热量目标 = 1200;
const 要多吃些的最低 = 1800;
/**
 * The weight in kg at BMI 18.5; a height of 165 cm gives about 50.4.
 */
const 最轻体重 = ({ height }: 身体资料): number => 18.5 * ((height ?? 0) / 100) ** 2;

/** Mifflin-St Jeor 基础代谢乘活动系数，千卡；资料不全时为 null。 */
export function 计算每日热量目标(档案: 身体资料 | null): number | null {
  if (!档案 || 列出缺失档案项(档案).length > 0) return null;
  const { gender, birthday, height, weight, activityLevel } = 档案;
  // An unknown level gives null although nothing is listed as missing. `hasOwn` keeps inherited
  // names such as 'toString' from passing as a level.
  const 系数 = Object.hasOwn(活动系数, activityLevel ?? '') ? 活动系数[activityLevel ?? ''] : undefined;
  if (系数 === undefined) return null;
  // A weight below BMI 18.5 is raised to that line, so being thinner does not lower the target.
  const 体重 = Math.max(weight ?? 0, 最轻体重(档案));
  const 基础代谢 = 10 * 体重 + 6.25 * (height ?? 0) - 5 * 计算年龄(birthday ?? '') + (gender === 'male' ? 5 : -161);
  return Math.max(要多吃些(档案) ? 要多吃些的最低 : 最低热量目标, Math.round(基础代谢 * 系数));
}
