import type { 词条表 } from './row';

/** 生成护肤计划的流程页。 */
export const 流程词条 = {
  // 生成护肤计划
  协议生成预估进度: ['协议生成预估进度', 'Estimated progress of your plan'],
  '100% · 协议已准备好': ['100% · 协议已准备好', '100% · Your plan is ready'],
  '生成未完成，请重试': ['生成未完成，请重试', 'Not finished. Please try again.'],
  继续等待: ['继续等待', 'Keep waiting'],
  '请先完成基本资料和肤质测试。': [
    '请先完成基本资料和肤质测试。',
    'Please complete your basic info and the skin test first.',
  ],
  '请先完成生理期信息。': ['请先完成生理期信息。', 'Please complete your period details first.'],
  '请先选择添加装备，或选择稍后再说。': [
    '请先选择添加装备，或选择稍后再说。',
    'Please add your products, or choose to do it later.',
  ],
  '有 {count} 件装备还没确认，去装备页确认后再生成。': [
    '有 {count} 件装备还没确认，去装备页确认后再生成。',
    'Some products are waiting to be confirmed ({count}). Confirm them under Products, then try again.',
  ],
  '协议所需的报告生成失败，请稍后重试。': [
    '协议所需的报告生成失败，请稍后重试。',
    'The report your plan needs could not be built. Please try again later.',
  ],
  '协议生成失败，请稍后重试。': ['协议生成失败，请稍后重试。', 'Your plan could not be built. Please try again later.'],
  '七日协议生成失败，请重试。': [
    '七日协议生成失败，请重试。',
    'Your seven-day plan could not be built. Please try again.',
  ],
  '正在准备七日协议…': ['正在准备七日协议…', 'Preparing your seven-day plan…'],
  重试生成七日协议: ['重试生成七日协议', 'Try building the plan again'],

  // 皮肤说明书与复盘
  皮肤说明书: ['皮肤说明书', 'Skin guide'],
  回到皮肤说明书: ['回到皮肤说明书', 'Back to skin guide'],
  看原因: ['看原因', 'See why'],
  不要这条: ['不要这条', 'Remove'],
} satisfies 词条表;
