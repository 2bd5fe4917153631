import type { 词条表 } from './row';

/** 手机应用的页面标题、首页与手机能力。 */
export const 移动词条 = {
  // 页面与顶栏
  教学清单: ['教学清单', 'Tutorials'],
  装备库: ['装备库', 'My products'],
  装备详情: ['装备详情', 'Product details'],
  饮食记录: ['饮食记录', 'Food log'],
  护肤计划: ['护肤计划', 'Skincare plan'],
  首页与护肤计划: ['首页与护肤计划', 'Home and plan'],
  记忆宇宙: ['记忆宇宙', 'Memory universe'],
  语音通话: ['语音通话', 'Voice call'],

  // 首页
  大卡: ['大卡', 'kcal'],
  我的护肤架: ['我的护肤架', 'My skincare shelf'],
  件已入库: ['件已入库', 'products saved'],
  首页协议送盲盒引导: ['完成后送你一个盲盒', 'Finish and get a blind box'],

  // 周期阶段估算
  '资料不足，暂不估算周期阶段。': [
    '资料不足，暂不估算周期阶段。',
    'Not enough records yet to estimate your cycle phase.',
  ],
  '根据最近记录估算当前可能处于经期。': [
    '根据最近记录估算当前可能处于经期。',
    'Going by your latest entry, you may be on your period.',
  ],
  '根据周期记录估算为经期。': ['根据周期记录估算为经期。', 'Going by your records, you are likely on your period.'],
  '根据周期记录估算为卵泡期。': [
    '根据周期记录估算为卵泡期。',
    'Going by your records, you are likely in the follicular phase.',
  ],
  '根据周期记录估算为排卵期。': ['根据周期记录估算为排卵期。', 'Going by your records, you are likely ovulating.'],
  '根据周期记录估算为黄体期。': [
    '根据周期记录估算为黄体期。',
    'Going by your records, you are likely in the luteal phase.',
  ],
} satisfies 词条表;
