/*
 * Finds a spot for a speech bubble near its speaker. A fixed list of offsets is sorted once by
 * cost, and the search takes the first whose box starts no higher than the top limit and overlaps
 * none of the rectangles to avoid. Boxes and obstacles are left, top, right, bottom in the same
 * pixels.
 */
import { 夹 } from '../../scene/math';
import type { 头顶 } from '../stage/renderer';

export type 矩形 = readonly [左: number, 上: number, 右: number, 下: number];
export type 位置 = { 偏移x: number; 抬高: number; 在下方: boolean };
/** 说话的那一只在气泡层里的像素位置。 */
export type 说话者 = { x: number; 头: number; 脚: number };
export type 气泡大小 = { 云宽: number; 云高: number };
export type 边界 = { 层宽: number; 顶部限位: number };

const 离头 = 26;
export const 留白 = 3;

/**
 * Raising by 12 costs 18, less than a sideways 24; places above the head cost at most 130 + 90 =
 * 220, so the 1000 puts those below last.
 */
const 代价 = ({ 偏移x, 抬高, 在下方 }: 位置) => (在下方 ? 1000 : 0) + Math.abs(偏移x) + 1.5 * 抬高;
const 候选们: readonly 位置[] = [false, true]
  .flatMap((在下方) =>
    [0, 12, 26, 42, 60].flatMap((抬高) =>
      [0, 24, -24, 48, -48, 74, -74, 100, -100, 130, -130].map((偏移x) => ({ 偏移x, 抬高, 在下方 })),
    ),
  )
  .sort((甲, 乙) => 代价(甲) - 代价(乙));

export const 计算障碍 = (头们: readonly 头顶[], k: number): 矩形[] =>
  头们.map(({ x, y, 宽, 高 }) => [(x - 宽 / 2) * k - 留白, y * k - 留白, (x + 宽 / 2) * k + 留白, (y + 高) * k + 留白]);

export const 重叠 = (甲: 矩形, 乙: 矩形): boolean => 甲[0] < 乙[2] && 甲[2] > 乙[0] && 甲[1] < 乙[3] && 甲[3] > 乙[1];

export function 气泡矩形({ 云宽, 云高 }: 气泡大小, 谁: 说话者, { 偏移x, 抬高, 在下方 }: 位置, 层宽: number): 矩形 {
  const 中 = 夹(谁.x + 偏移x, 0.06 * 层宽 + 云宽 / 2, 0.94 * 层宽 - 云宽 / 2);
  const 上 = 在下方 ? 谁.脚 + 离头 + 抬高 : 谁.头 - 离头 - 云高 - 抬高;
  return [中 - 云宽 / 2, 上, 中 + 云宽 / 2, 上 + 云高];
}

/** 离头最近、又不挡着谁的地方；头上实在没有，才去脚下。 */
export function 找位置(大小: 气泡大小, 谁: 说话者, 要避开: readonly 矩形[], 边界: 边界): 位置 & { 有效: boolean } {
  const 找到的 = 候选们.find((候选) => {
    const 框 = 气泡矩形(大小, 谁, 候选, 边界.层宽);
    return 框[1] >= 边界.顶部限位 && !要避开.some((别的) => 重叠(框, 别的));
  });
  return 找到的 ? { ...找到的, 有效: true } : { 偏移x: 0, 抬高: 0, 在下方: false, 有效: false };
}
