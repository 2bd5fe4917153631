import type { 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 最后说的 } from '../generation/safety-rule';
import { 取计划状态 } from './state';

/** 不论是谁：怀孕、备孕或哺乳时为什么不能用这一步的产品。 */
export const 孕期提醒 = ({ linkedAssetId = '' }: 协议任务项): string | null =>
  取计划状态().孕期提醒们[linkedAssetId] ?? null;

/** 她说了在孕期，计划却还劝她用：这一步先停用，不能打勾，也算有了交代。 */
export function 停用原因(任务: 协议任务项): string | null {
  const { 用户id, 档案 } = 取计划状态();
  const 原因 = 任务.linkedAssetAction === '建议使用' ? 孕期提醒(任务) : null;
  return 原因 && 最后说的(用户id ?? '', 档案).答案.pregnancy ? 原因 : null;
}
