import type { 词条表 } from './row';

/** 项目词条里协议页的那一份。 */
export const 协议项目词条 = {
  正在展开协议: ['正在打开你的护肤计划', 'Opening your plan'],
  开启新的一周: 'Start a new week',
  项计划: 'planned',
  装备已不可用: ['原来那件不在架上了', 'The old one is off your shelf'],
  取消打卡: ['取消打卡？', 'Undo this check-in?'],
  取消项目打卡: ['确定取消“{name}”的打卡吗？', '“{name}” will be marked as not done.'],
  打卡失败: ['打卡没有保存，请再试一次', 'Your check-in was not saved. Please try again.'],
  生成我的协议: 'Build my plan',
  生成下一组协议: 'Build my next plan',
  生成中: ['生成中…', 'Building…'],
  联网后可生成: 'Go online to build',
  协议生成需要联网: ['生成护肤计划需要联网', 'You need to be online to build a plan'],
  协议生成进度提示: [
    '正在为你生成护肤计划，大约需要 1 到 3 分钟',
    'Building your plan. This takes about 1 to 3 minutes.',
  ],
  新协议已准备: ['新的护肤计划准备好了', 'Your new plan is ready'],
  协议生成失败: ['护肤计划没有生成成功，请稍后再试', 'Your plan could not be built. Please try again later.'],
} satisfies 词条表;
