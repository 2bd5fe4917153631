/*
 * Looks up the sentence for a refusal code in a map and fills in {count}, which one entry uses. A
 * code that is missing or not listed gives null, so callers need a fallback of their own.
 */
import { 要确认安全码 } from '../../../toolkit/contracts/api/guide';
import { 填入文案 } from '../../../toolkit/texts';
import { type 流程文案键, 翻译固定文案 } from './texts';

const 原因们 = new Map<string | undefined, 流程文案键>([
  ['gender_confirmation_required', '请先在档案中确认性别。'],
  ['profile_incomplete', '请先完成基本资料和肤质测试。'],
  ['menstrual_incomplete', '请先完成生理期信息。'],
  ['gear_decision_required', '请先选择添加装备，或选择稍后再说。'],
  ['assets_pending', '有 {count} 件装备还没确认，去装备页确认后再生成。'],
  [要确认安全码, '身体的情况要先确认一下，才好往下排。'],
  ['report_generation_failed', '协议所需的报告生成失败，请稍后重试。'],
]);

/** 不认识的错误码答 null：那不是给人看的。 */
export function 拒绝原因文案(错误码: string | undefined, 待确认数量 = 0): string | null {
  const 键 = 原因们.get(错误码);
  return 键 ? 填入文案(翻译固定文案(键), { count: 待确认数量 }) : null;
}
