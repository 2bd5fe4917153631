import type { 词条表 } from './row';

/** 生成护肤计划：流程里的页面，和别处提到它写到哪一步的话。 */
export const 流程词条 = {
  // 写到哪一步了
  正在重排你的计划: 'Updating your plan',
  '排好以后会自动更新。': 'It appears here when it is ready.',
  正在载入新的计划: 'Loading your new plan',
  正在排你的护肤计划: 'Setting up your plan',
  '通常只要几秒钟。': 'It usually takes a few seconds.',
  正在写你的皮肤说明书: 'Writing your skin guide',
  '大约 1～3 分钟，写好会替你留着。': 'About 1–3 minutes. We’ll save it for you.',
  你的皮肤说明书写好了: 'Your skin guide is ready',
  '皮肤说明书好了，先看看': 'Your skin guide is ready, take a look',
  '看一看，确认以后排成七天的计划。': 'Read it, then turn it into your plan.',
  查看说明书: 'Open my skin guide',
  '这份皮肤说明书打不开，请稍后再试。': 'This skin guide could not be opened. Please try again later.',

  // 没有做成
  暂时看不到计划的进度: 'Could not check on your plan',
  新的计划还没读出来: 'Your new plan did not load',
  '检查一下网络，再刷新看看。': 'Check your connection, then refresh.',
  刷新查看: 'Refresh',
  计划的重排中断了: 'The plan update was interrupted',
  计划没有重排成功: 'Your plan could not be updated',
  '已有的计划和打卡都还在。': 'Your saved plans and check-ins are safe.',
  护肤计划没有排成功: 'Your plan could not be set up',
  '说明书还替你留着。': 'Your skin guide is still here.',
  皮肤说明书没有写成: 'Your skin guide was not finished',
  '你的回答都还在，不用重填。': 'Your answers are saved.',
  '生成未完成，请重试': 'Not finished. Please try again.',
  '协议生成失败，请稍后重试。': 'Your plan could not be built. Please try again later.',
  '请先完成基本资料和肤质测试。': 'Please finish your basic info and the skin test first.',
  '请先完成生理期信息。': 'Please finish your cycle details first.',
  '身体的情况要先确认一下，才好往下排。': 'Please confirm your safety answers first.',
  '请先选择添加装备，或选择稍后再说。': 'Please add your products first, or choose to do it later.',
  '有 {count} 件装备还没确认，去装备页确认后再生成。':
    'Products still to confirm: {count}. Confirm them on your shelf, then try again.',
  '协议所需的报告生成失败，请稍后重试。': 'Your skin guide could not be written. Please try again later.',

  // 流程页
  生成护肤计划: 'Build my plan',
  你的护肤品: 'Your skincare',
  协议生成预估进度: 'Estimated progress',
  '100% · 协议已准备好': '100% · Your plan is ready',
  先退出: 'Leave',
  回到皮肤说明书: 'Back to skin guide',
  皮肤说明书: 'Skin guide',
} satisfies 词条表;
