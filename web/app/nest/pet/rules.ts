/*
 * Holds the pet's rules as functions of their arguments, with no stored state: which scene to
 * show, what can be made up, how full or thirsty it is. Callers pass in the time and the lists.
 */
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import type { 处理名单项, 宠物状态 } from './types';

export type 宠物场景 = '正常' | '饿' | '干' | '撑' | '断签1' | '断签3';

/** 靠前的先算。 */
const 场景表: [宠物场景, (状态: 宠物状态) => boolean][] = [
  ['断签3', ({ 断签天数 }) => 断签天数 >= 3],
  ['断签1', ({ 断签天数 }) => 断签天数 >= 1],
  ['撑', ({ 今日已撑 }) => 今日已撑],
  ['饿', ({ 饭点没喂 }) => 饭点没喂],
  ['干', ({ 缺水 }) => 缺水],
];
/**
 * The first match wins, so a pet that is both overfull and thirsty shows 撑.
 */
export const 取宠物场景 = (状态: 宠物状态): 宠物场景 => 场景表.find(([, 是]) => 是(状态))?.[0] ?? '正常';

export const 可以补签 = ({ 打卡 }: 宠物状态): boolean =>
  打卡?.canMakeup === true && 打卡.yesterdayNeedsMakeup && !打卡.madeupThisWeek;
/** 昨天只是有事没交代，去计划里补上就行，不花团币。答昨天是计划的第几天；补不了是 null。 */
export function 能补的昨天({ 打卡, 业务日, 计划开始 }: 宠物状态): number | null {
  // A plan begun on the 19th gives 7 - 1 = 6 on the 26th, its last day; begun on the 18th it gives
  // 7, which is out of range.
  const 昨天 = 打卡?.yesterdayNeedsMakeup && 计划开始 ? 计算日期字符串差(计划开始, 业务日) - 1 : -1;
  return 昨天 >= 0 && 昨天 <= 6 ? 昨天 : null;
}
export const 补签花费 = ({ 打卡 }: 宠物状态): number => 打卡?.makeupCost ?? 2;

export const 是睡觉时间 = (时刻: Date): boolean => 时刻.getHours() >= 23 || 时刻.getHours() < 7;

export const 限到百分 = (值: number): number => Math.min(100, Math.max(0, Math.round(值)));
export const 饱腹百分比 = (热量: number, 目标: number): number => (热量 / 目标) * 100;

/** 喂过以后改了、删了的菜，照现在的算；没给 `记录们`，照喂的时候。 */
export const 今日摄入 = (名单: readonly 处理名单项[], 日: string, 记录们?: readonly { id: string; 热量: number }[]) =>
  名单
    .filter(({ 业务日, 动作 }) => 业务日 === 日 && 动作 === '喂')
    .map((项) => (记录们 ? (记录们.find(({ id }) => id === 项.饮食记录id)?.热量 ?? 0) : 项.热量))
    .reduce((和, 热量) => 和 + 热量, 0);

export const 喂过的 = (名单: readonly 处理名单项[]): Set<string> =>
  new Set(名单.filter(({ 动作 }) => 动作 === '喂').map(({ 饮食记录id }) => 饮食记录id));

const 餐次时刻表 = [
  [8 * 60, 'breakfast'],
  [12 * 60, 'lunch'],
  [18 * 60, 'dinner'],
] as const;

export function 饭点没喂判断(
  时: number,
  分: number,
  今天的记录: readonly { id: string; 餐次: string | undefined }[],
  已喂: ReadonlySet<string>,
  饱腹: number,
): boolean {
  if (饱腹 >= 100) return false;
  const 分钟 = 60 * 时 + 分;
  // Before 03:00 still counts as dinner. From 03:00 to 07:59 no meal has begun, so nothing is
  // missed.
  const 这一餐 = 分钟 < 180 ? 'dinner' : 餐次时刻表.findLast(([起]) => 起 <= 分钟)?.[1];
  return 这一餐 !== undefined && !今天的记录.some(({ id, 餐次 }) => 餐次 === 这一餐 && 已喂.has(id));
}

/**
 * 56 kg gives 1680, while 45 kg gives 1350 and is raised to 1500.
 */
export const 计算喝水目标 = (体重?: number | null): number =>
  体重 && 体重 > 0 ? Math.min(3000, Math.max(1500, Math.round(体重 * 30))) : 2000;

/** 一天的水从 8 点喝到 21 点；落后一成半、又有两个小时没喝了，才算渴。 */
export function 缺水判断(现在: Date, 喝水时刻们: readonly number[], 水分: number): boolean {
  const 该喝到 = 限到百分(((现在.getHours() + 现在.getMinutes() / 60 - 8) / 13) * 100);
  // At 14:30 half is expected, so below 35 counts as behind. With no drinks the 0 makes the
  // two-hour condition hold.
  return 该喝到 - 水分 > 15 && 现在.getTime() - Math.max(0, ...喝水时刻们) >= 2 * 3_600_000;
}

/** 最近七天里，这一天的状态算不算打了卡。 */
export const 打过卡 = (status: string): boolean => status === '完成' || status === '补签';
