/*
 * Sorts the day's tasks into skincare, meals and the rest, and counts each card.
 */
import { 任务分组, type 协议任务项 } from '../../../../toolkit/contracts/plan-document';
import type { 任务说明表 } from '../../day/groups';
import { 判断记录类型 } from '../../records/record-kind';

export type 三卡 = Record<'护肤' | '饮食' | '约定', number | null>;
type 任务 = Pick<协议任务项, 'id' | 'category' | 'content'>;

function 归到哪张卡(任务: 任务, 元数据组: 任务说明表 | null | undefined): keyof 三卡 {
  const 说明 = 元数据组?.[任务.id];
  const 组 = 任务分组(说明);
  // With metadata the morning or evening group decides; only without it is the category text
  // compared.
  const 是护肤 = 说明 ? 组 === '早' || 组 === '晚' : ['护肤', 'skincare'].includes(任务.category.trim().toLowerCase());
  if (是护肤) return '护肤';
  return (!说明 || 组 === '记录') && 判断记录类型(任务) === 'diet' ? '饮食' : '约定';
}

/** null 是没有这张卡。饮食数的是记了几顿，不是任务。 */
export function 今日庆祝三卡(
  任务们: readonly 任务[],
  元数据组: 任务说明表 | null | undefined,
  已记餐数: number | null,
): 三卡 {
  const 数 = (卡: keyof 三卡) => 任务们.filter((任务) => 归到哪张卡(任务, 元数据组) === 卡).length || null;
  // Meals are capped at 3, and a count of 0 becomes null, which means no card.
  return { 护肤: 数('护肤'), 饮食: Math.min(已记餐数 ?? 0, 3) || null, 约定: 数('约定') };
}
