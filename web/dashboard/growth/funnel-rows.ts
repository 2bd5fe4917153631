/*
 * Does the funnel's arithmetic without touching the page: turns step counts into rows, picks the
 * largest loss and checks a date range before it is requested.
 */
import { 区间最长天数 } from '../../toolkit/contracts/api/dashboard';
import type { 日期范围 } from '../kit/formats';

export const 百分比 = (数: number, 基数: number): number | null => (基数 ? (数 / 基数) * 100 : null);

export type 漏斗行 = {
  序号: number;
  人数: number;
  上一步人数: number | null;
  留存: number | null;
  相对第一步: number | null;
  流失人数: number | null;
  流失百分比: number | null;
  流失比例: number | null;
};

const 误差 = 1e-9;

/** 最大的流失只在人够多的步骤里挑，末尾的“1 人变 0 人”才不会算成最大；`还没到的` 那一步，谁也还做不了。 */
export function 计算漏斗行(
  各步人数: readonly number[],
  还没到的?: number,
): { 行: 漏斗行[]; 最大流失: 漏斗行 | null; 门槛: number } {
  const 第一步 = 各步人数[0] ?? 0;
  // Rounded up: 45 people give 5; 8 give 1, which is raised to 2.
  const 门槛 = Math.max(2, Math.ceil(第一步 / 10));
  const 行 = 各步人数.map((人数, 序号): 漏斗行 => {
    const 上一步人数 = 序号 === 0 ? null : (各步人数[序号 - 1] ?? 0);
    const 留存 = 上一步人数 === null ? 100 : 百分比(人数, 上一步人数);
    return {
      序号,
      人数,
      上一步人数,
      留存,
      相对第一步: 百分比(人数, 第一步),
      流失人数: 上一步人数 === null ? null : 上一步人数 - 人数,
      流失百分比: 上一步人数 === null || 留存 === null ? null : 100 - 留存,
      流失比例: 上一步人数 ? (上一步人数 - 人数) / 上一步人数 : null,
    };
  });
  const 候选们 = 行.filter(
    ({ 序号, 流失比例, 流失人数 }) => 序号 !== 还没到的 && 流失比例 !== null && Number(流失人数) > 0,
  );
  const 够门槛的 = 候选们.filter(({ 上一步人数 }) => Number(上一步人数) >= 门槛);
  // If no candidate reaches the threshold, all of them compete. Ratios within 误差 count as equal;
  // then more people lost wins, and a full tie keeps the earlier step.
  const 最大流失 = (够门槛的.length > 0 ? 够门槛的 : 候选们).reduce<漏斗行 | null>((选中的, 这行) => {
    if (!选中的) return 这行;
    const 差 = Number(这行.流失比例) - Number(选中的.流失比例);
    return 差 > 误差 || (Math.abs(差) <= 误差 && Number(这行.流失人数) > Number(选中的.流失人数)) ? 这行 : 选中的;
  }, null);
  return { 行, 最大流失, 门槛 };
}

export function 检查区间({ 开始, 结束 }: 日期范围): 'format' | 'order' | 'too_long' | undefined {
  if (![开始, 结束].every((日期) => /^\d{4}-\d{2}-\d{2}$/.test(日期))) return 'format';
  // Comparing as text works because the format was checked first.
  if (结束 < 开始) return 'order';
  // Both ends count: May 1 to May 3 is 3 days.
  return (Date.parse(结束) - Date.parse(开始)) / 86_400_000 + 1 > 区间最长天数 ? 'too_long' : undefined;
}
