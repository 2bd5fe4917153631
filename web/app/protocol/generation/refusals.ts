import { 双语, 填入文案 } from '../../../toolkit/texts/pair';

const 原因们 = new Map<string | undefined, [string, string]>([
  ['gender_confirmation_required', ['请先在档案中确认性别。', 'Please confirm your gender in your profile first.']],
  ['profile_incomplete', ['请先完成基本资料和肤质测试。', 'Please finish your basic info and the skin test first.']],
  ['menstrual_incomplete', ['请先完成生理期信息。', 'Please finish your cycle details first.']],
  [
    'gear_decision_required',
    ['请先选择添加装备，或选择稍后再说。', 'Please add your products first, or choose to do it later.'],
  ],
  [
    'assets_pending',
    [
      '有 {count} 件装备还没确认，去装备页确认后再生成。',
      'Products still to confirm: {count}. Confirm them on your shelf, then try again.',
    ],
  ],
  [
    'report_generation_failed',
    ['协议所需的报告生成失败，请稍后重试。', 'The report for your plan could not be written. Please try again later.'],
  ],
]);

/** 不认识的错误码答 null：那不是给人看的。 */
export function 拒绝原因文案(错误码: string | undefined, 待确认数量 = 0): string | null {
  const 文案 = 原因们.get(错误码);
  return 文案 ? 填入文案(双语(...文案), { count: 待确认数量 }) : null;
}
