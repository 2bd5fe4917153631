/*
 * Turns a run of daily results into the check-in summary: it drops the days that don't count,
 * splits the rest after the last miss, and derives streak, recovery and makeup from the two
 * halves.
 */
import type { 服务端宠物 } from '../../../web/toolkit/contracts/api/pet';
import { 计算日期所在周开始 } from '../../../web/toolkit/contracts/business-date';
import type { 每日结果 } from '../model/daily-results';

export const 补签花费 = 2;
/** 断了几天就做几天，最多三天。 */
const 最多恢复天数 = 3;

/** `日子们` 从旧到新，最后一天是今天。没计划的日子不算也不断；今天还没做完，不算断。 */
export function 计算打卡(日子们: readonly 每日结果[]): 服务端宠物['checkin'] {
  const 今天 = 日子们.at(-1);
  const 算数的 = 日子们.filter((天) => 天.结果 === '完成' || (天.结果 === '未完成' && 天 !== 今天));
  const 连续的 = 算数的.slice(算数的.findLastIndex(({ 结果 }) => 结果 === '未完成') + 1);
  const 之前的 = 算数的.slice(0, 算数的.length - 连续的.length);
  // Counts the misses directly before the streak: 做断断做 leaves 做断断 in 之前的, so 3 - 1 - 0 = 2. With
  // no finished day there, the index is -1 and the whole part counts.
  const 断了 = 之前的.length - 1 - 之前的.findLastIndex(({ 结果 }) => 结果 === '完成');
  const 要做 = 连续的.some(({ 补签 }) => 补签) ? 0 : Math.min(断了, 最多恢复天数);
  const 在恢复 = 连续的.length < 要做;
  // The day that completes the recovery still reports its progress; one more good day makes the
  // streak longer than 要做 and both recover fields drop to 0.
  const 今天恢复了 = 连续的.length === 要做 && 连续的.at(-1) === 今天;
  const 周一 = 今天 ? 计算日期所在周开始(今天.日期) : '';
  // 补的总是前一天，所以看的是补签的第二天落在哪一周。
  const madeupThisWeek = 日子们.some(({ 日期 }, 序) => 日期 >= 周一 && 日子们[序 - 1]?.补签);
  const yesterdayNeedsMakeup = 日子们.at(-2)?.结果 === '未完成';
  return {
    todayHasPlan: 今天?.结果 !== '没计划',
    todayChecked: 今天?.结果 === '完成',
    streakDays: 连续的.length,
    recent7: 日子们.slice(-7).map(({ 日期, 结果, 补签 }) => ({ date: 日期, status: 补签 ? '补签' : 结果 })),
    brokenDays: 在恢复 ? 断了 : 0,
    canMakeup: yesterdayNeedsMakeup && !madeupThisWeek,
    yesterdayNeedsMakeup,
    madeupThisWeek,
    recoverNeededDays: 在恢复 || 今天恢复了 ? 要做 : 0,
    recoverDoneDays: 在恢复 || 今天恢复了 ? 连续的.length : 0,
    makeupCost: 补签花费,
  };
}
