/*
 * Works out a look's model address and sorts revealed looks by when they were first obtained,
 * matching records to looks by 绒豆键.
 */
import type { 绒豆记录 } from '../../../toolkit/contracts/api/collection';
import { 绒豆键 } from '../../../toolkit/contracts/collectibles';
import { 列出全部造型, type 造型项 } from '../../../toolkit/contracts/looks';

/** 玩偶自己上场时的模型；绒豆穿的造型没有。 */
export const 取造型模型地址 = ({ 系列id, 模型文件名 }: 造型项): string | null =>
  模型文件名 ? `/models/${系列id}/${模型文件名}` : null;

type 到手 = { 时刻: number; 盒号: number };
const 比先后 = (甲: 到手, 乙: 到手) => 甲.时刻 - 乙.时刻 || 甲.盒号 - 乙.盒号;

/** 原味在最前，然后是亮过相的，越新越靠前；得过两次的按头一次算。 */
export function 按揭晓排序造型(记录们: readonly 绒豆记录[]): 造型项[] {
  const 头一次 = new Map<string | undefined, 到手>();
  for (const { seriesId, figureId, obtainedAt, boxNumber, revealedAt } of 记录们) {
    if (!revealedAt) continue;
    const 键 = 绒豆键(seriesId, figureId);
    // An unreadable time becomes 0, the earliest possible.
    const 这次 = { 时刻: Date.parse(obtainedAt) || 0, 盒号: boxNumber ?? 0 };
    const 已有 = 头一次.get(键);
    if (!已有 || 比先后(这次, 已有) < 0) 头一次.set(键, 这次);
  }
  const 全部 = 列出全部造型();
  const 揭晓的 = 全部.flatMap((造型) => {
    const 到手 = 头一次.get(造型.绒豆键);
    return 到手 ? { 造型, ...到手 } : [];
  });
  // Swapped arguments put the newest first; at equal times, box 4 comes before box 3.
  return [...全部.slice(0, 1), ...揭晓的.sort((甲, 乙) => 比先后(乙, 甲)).map(({ 造型 }) => 造型)];
}
