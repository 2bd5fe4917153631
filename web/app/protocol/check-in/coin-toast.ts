/*
 * Announces the day's coin once per user and business day, after every task of today is really
 * done. 提示团币 checks the plan, the date, the meal marks and the counts in turn, and 今天说过 remembers
 * the announcement in storage. Tapping the toast switches to the memory tab.
 */
import { 双语 } from '../../../toolkit/texts/pair';
import { 三餐都没吃 } from '../../shell/data/honest-marks';
import { 显示顶部行动提示 } from '../../shell/kit/toasts/action-toast';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../../shell/storage-keys';
import { 取计划状态 } from '../plan/state';
import { 任务日期, 数完成 } from './day-complete';

/** 今天每一项都真的做了，小窝就多一枚团币；一天只说一次。 */
export function 提示团币(导航: Pick<页面上下文, '切换主栏'>, 日序号: number): void {
  const { 协议, 用户id, 没做标记 } = 取计划状态();
  const 今天 = 取用户业务日期();
  if (!协议 || 用户id === null || 任务日期(协议, 日序号) !== 今天) return;
  if (三餐都没吃(没做标记, 今天)) return;
  // No marks are passed because 完成 counts real completions; a task honestly marked as not done
  // still withholds the coin.
  const { 完成, 总数 } = 数完成({ 协议, 日序号 });
  // 今天说过 must stay last: it records today as it checks, so running it before the counts would use
  // up the announcement on an unfinished day.
  if (总数 === 0 || 完成 < 总数 || 今天说过(用户键(每用户存储键.团币提示日, 用户id), 今天)) return;
  // Shows the toast in a later task, after the current work has finished.
  setTimeout(() => {
    显示顶部行动提示({
      文字: 双语('团币 +1，去小窝收', '+1 coin. Collect it in the nest'),
      停留毫秒: 3600,
      点击: () => 导航.切换主栏('memory'),
    });
  });
}

/**
 * Reads and writes in one step: the first call of a day answers false, later ones true. Storing
 * the date instead of a flag makes it reset by itself the next day.
 */
function 今天说过(键: string, 今天: string): boolean {
  const 说过 = 读取存储(键) === 今天;
  写入存储(键, 今天);
  return 说过;
}
