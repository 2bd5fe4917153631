/*
 * Turns the user's business date into a day index within a plan, and moves the shown day along
 * when that date changes.
 */
import { 计算日序号 } from '../../../toolkit/contracts/plan-document';
import { 取用户业务日期 } from '../../shell/session/business-day';

export const 计算今日日序号 = (开始日期: string): number => 计算日序号(开始日期, 取用户业务日期());

/** 看着今天的人跟着今天走；看着别的日子的人留在那里。 */
export function 创建跨天检查(): (开始日期: string, 显示的日: number) => number {
  let 已知 = 取用户业务日期();
  return (开始日期, 显示的日) => {
    const 原来的今天 = 计算日序号(开始日期, 已知);
    // Updated only after the old index is computed, which needs the earlier date.
    已知 = 取用户业务日期();
    return 显示的日 === 原来的今天 ? 计算今日日序号(开始日期) : 显示的日;
  };
}
