import type { 词条表 } from './row';

/** 项目词条里首页的那一份。 */
export const 首页项目词条 = {
  'Mirvo 陪伴': 'Mirvo, your companion',
  '和 Mirvo 聊聊': 'Talk to Mirvo',
  '和 Mirvo 对话': 'Chat with Mirvo',
  '和 Mirvo 对话完善档案': 'Chat with Mirvo to complete your profile',
  '和 Mirvo 语音通话': 'Voice call with Mirvo',
  首页聊天说明: ['护肤、饮食、心情，都可以和我说', 'Skin, food or feelings: tell me anything'],
  你的专属协议: 'Your personal plan',
  开始制定协议: ['开始制定', 'Get started'],
  打开协议引导: ['继续完善你的护肤计划', 'Continue setting up your plan'],
  首页引导说明: ['完成这几步，就能生成你的护肤计划', 'Finish these steps to get your own plan'],
  协议生成状态: 'Plan status',
  协议已就绪状态: ['已就绪', 'Ready'],
  协议就绪标题: ['你的护肤计划生成好啦', 'Your plan is ready'],
  协议就绪说明: ['看看这七天怎么安排', 'See what the next seven days look like'],
  进度指引标题: ['看看你的进度', 'Check your progress'],
  进度指引说明: ['每完成一步，这里都会更新。', 'This updates each time you finish a step.'],

  // 本周卡片
  查看本周协议: 'View this week’s plan',
  查看今天的协议: 'View today’s plan',
  周计划为空: ['这周还没有护肤计划', 'No plan for this week yet'],
  本周第几天: ['计划第 {count} 天', 'Day {count} of your plan'],
  本周即将开始: 'Starting soon',
  上组协议结束: ['上期护肤计划已结束', 'Your last plan has ended'],
  点击查看协议: 'Tap to view your plan',
  查看完成情况: 'See how it went',
  今天很完美: ['都勾上了', 'All checked off'],
  未完成项目: ['还有 {count} 件', '{count} to go'],
} satisfies 词条表;
