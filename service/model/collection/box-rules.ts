/*
 * Pure rules for blind boxes: a weighted draw among what is not owned yet, and the progress that
 * days add or take away. Randomness and day records come in as arguments, so equal input gives
 * equal output. Display and settlement share the same step, but only settlement produces ledger
 * rows.
 */
import { 全部系列, type 稀有度 } from '../../../web/toolkit/contracts/collectibles';

export type 绒豆引用 = { 系列id: string; 绒豆id: string };
/** `协议标完`：那天计划里的每一项都有了交代。 */
export type 日子记录 = { 日期: string; 结果: string; 协议标完: boolean };
export type 账本行 = { business_date: string; result: string; progress_after: number };

/**
 * Weights count per collectible, not per rarity: with two 普通 and one 隐藏 left, the 隐藏 one has a
 * chance of 1 in 21.
 */
export const 稀有度权重: Record<稀有度, number> = { 普通: 10, 稀有: 4, 隐藏: 1 };

/** 只抽还没有的；没有可抽的了答 null。 */
export function 抽取盲盒绒豆(
  已拥有: readonly 绒豆引用[],
  仅普通: boolean,
  随机: () => number,
  允许系列ids: readonly string[],
  仅非普通 = false,
): 绒豆引用 | null {
  const 候选们 = 全部系列
    .filter(({ id, 只能指定发放 }) => 允许系列ids.includes(id) && !只能指定发放)
    .flatMap(({ id: 系列id, 绒豆 }) =>
      绒豆
        .filter(({ id }) => !已拥有.some((有的) => 有的.系列id === 系列id && 有的.绒豆id === id))
        .filter(({ 稀有度 }) => (稀有度 === '普通' ? !仅非普通 : !仅普通))
        .map(({ id, 稀有度 }) => ({ 绒豆: { 系列id, 绒豆id: id }, 权重: 稀有度权重[稀有度] })),
    );
  const 最后一个 = 候选们.at(-1);
  if (!最后一个) return null;
  const 随机数 = 随机();
  // Written as a negation so that NaN is refused too.
  if (!(随机数 >= 0 && 随机数 < 1)) throw new Error(`随机数超出范围: ${随机数}`);
  // With weights 10, 4, 1 and a random number of 0.8, 剩下 starts at 12; 12 is not below 10, then 2
  // is below 4, so the second is drawn.
  let 剩下 = 随机数 * 候选们.reduce((和, { 权重 }) => 和 + 权重, 0);
  for (const { 绒豆, 权重 } of 候选们) {
    if (剩下 < 权重) return 绒豆;
    剩下 -= 权重;
  }
  // A fallback in case rounding carries 剩下 past the last weight.
  return 最后一个.绒豆;
}

/** 完成的一天进一格，没完成的退一格，没有计划的不算。 */
export function 推进进度({ 进度天数, 所需天数 }: { 进度天数: number; 所需天数: number }, 结果: string): number {
  // Any other result leaves the progress as it is, apart from the clamp below: an unfinished day
  // at 0 stays 0.
  const 变化 = 结果 === '完成' ? 1 : 结果 === '未完成' ? -1 : 0;
  return Math.min(Math.max(0, 进度天数 + 变化), 所需天数);
}

/** 见面礼只等一天做完，从不倒退。 */
export function 结算一天(
  进度: number,
  所需天数: number,
  是否赠送盒: boolean,
  { 结果, 协议标完 }: Omit<日子记录, '日期'>,
): number {
  if (是否赠送盒) return 协议标完 ? 所需天数 : 进度;
  return 推进进度({ 进度天数: 进度, 所需天数 }, 结果);
}

type 盒子 = { 所需天数: number; 是否赠送盒: boolean; 今天待定: 日子记录 | null };

/** 昨天不管结果如何都算上；今天还没过完，做完了才算。 */
export function 计算盲盒显示进度({
  已结算进度,
  所需天数,
  是否赠送盒,
  已集齐,
  昨天待定,
  今天待定,
}: 盒子 & { 已结算进度: number; 已集齐: boolean; 昨天待定: 日子记录 | null }): number {
  if (是否赠送盒) return 已结算进度 >= 所需天数 || 昨天待定?.协议标完 || 今天待定?.协议标完 ? 所需天数 : 已结算进度;
  if (已集齐) return 已结算进度;
  const 到昨天 = 昨天待定 ? 推进进度({ 进度天数: 已结算进度, 所需天数 }, 昨天待定.结果) : 已结算进度;
  // From 2 settled days of 7, an unfinished yesterday gives 1 and a finished today brings it back
  // to 2.
  return 今天待定?.结果 === '完成' ? 推进进度({ 进度天数: 到昨天, 所需天数 }, '完成') : 到昨天;
}

/** 盒子已经满了就不记今天：这一天留给下一个盒子。 */
export function 结算盲盒进度({
  起始进度,
  待补日子,
  所需天数,
  是否赠送盒,
  今天待定,
  原结算到,
}: 盒子 & { 起始进度: number; 待补日子: readonly 日子记录[]; 原结算到: string }): {
  行组: 账本行[];
  新结算到: string;
  最终进度: number;
} {
  const 行组: 账本行[] = [];
  let 进度 = 起始进度;
  const 记 = (日子: 日子记录) => {
    进度 = 结算一天(进度, 所需天数, 是否赠送盒, 日子);
    行组.push({ business_date: 日子.日期, result: 日子.结果, progress_after: 进度 });
  };
  // Days must come in date order: each builds on the progress before it, and the last row's date
  // becomes 新结算到.
  for (const 日子 of 待补日子) 记(日子);
  if (今天待定 && 进度 < 所需天数 && (是否赠送盒 ? 今天待定.协议标完 : 今天待定.结果 === '完成')) {
    // A gift box counts 协议标完 alone, so the result is set to 完成 to make the row agree.
    记({ ...今天待定, 结果: '完成' });
  }
  return { 行组, 新结算到: 行组.at(-1)?.business_date ?? 原结算到, 最终进度: 进度 };
}
