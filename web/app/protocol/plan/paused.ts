/*
 * Decides which plan tasks are held back on a date and what reason to show, reading the shared
 * plan state at call time. 看停用 settles the answers and the date check once and returns a function
 * run per task; 有停着的 runs it across the week using today's date.
 */
import type { 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 最后说的 } from '../generation/safety-rule';
import { 超出基础 } from '../guide-records';
import { 取计划状态 } from './state';

/** 不论是谁：怀孕、备孕或哺乳时为什么不能用这一步的产品。 */
export const 孕期提醒 = ({ linkedAssetId = '' }: 协议任务项): string | null =>
  取计划状态().孕期提醒们[linkedAssetId] ?? null;

/**
 * 她说了“是”，手上的计划却不知道：这一天的哪几步先停着，为什么。停着的不能打勾，也算有了交代。
 * 说以前的日子照旧：按错了再改口，过去的也不会变。
 */
export function 看停用(日期: string): (任务: 协议任务项) => string | null {
  const { 用户id, 档案, 说明书 } = 取计划状态();
  const { 答案, 确认于, 说于 = 确认于 } = 最后说的(用户id ?? '', 档案, 说明书);
  // 设备的钟也许快了几天：今天总要停。
  const 作数 = Object.values(答案).includes(true) && (日期 >= 取用户业务日期() || 日期 >= 取用户业务日期(说于));
  return (任务) => {
    if (!作数 || 任务.linkedAssetAction === '今日禁用') return null;
    const 先问 = 说明书 && 超出基础(说明书, 任务.id) ? 双语('先问医生', 'Ask a doctor first') : null;
    // A pregnancy reason outranks the doctor text; a product without one falls through to 先问,
    // which may be null.
    return (答案.pregnancy && 孕期提醒(任务)) || 先问;
  };
}

/** 这七天里有停着的，就该换一份计划。说明书本来就知道的，再排也一样。 */
export const 有停着的 = ({ 协议, 说明书 } = 取计划状态()): boolean =>
  说明书?.mode !== 'basic' && !!协议?.weeklyProtocol?.days.flat().some(看停用(取用户业务日期()));
