import type { 词条表 } from './row';

/** 各页共用的项目词条：由各个 翻译项目… 函数填入 {count}、{count?单数|复数}、{name}、{date}、{done}、{total}。 */
export const 项目词条 = {
  排计划要服务: ['这个版本里还排不了护肤计划', 'Plans are not available in this version'],
  今天: 'Today',
  昨天: 'Yesterday',
  前一天: 'Previous day',
  后一天: 'Next day',
  移除: 'Remove',
  正在保存: 'Saving',
  未开始: 'Not started',
  主导航: 'Main navigation',
  选择语言: 'Choose a language',
  切换到浅色模式: 'Switch to light mode',
  切换到深色模式: 'Switch to dark mode',
  页面加载失败: 'This page could not load',
  页面加载失败说明: [
    '一直没有连上。可能是网络断了，也可能是服务正忙，过一会儿会自己再试。',
    'Could not connect. The network may be down, or the service busy. We’ll keep trying.',
  ],
  卡片加载失败: ['加载失败，点击重试', 'Could not load. Tap to retry'],
  已选择图片: ['已选择 {count} 张图片', '{count} {count?picture|pictures} selected'],
  动作执行失败: ['没有成功，请再试一次', 'That did not work. Please try again.'],
  协议离线修改已失效: [
    '离线时的部分打卡已经失效，请核对最新的护肤计划',
    'Some check-ins you made offline no longer apply. Please check the latest plan.',
  ],
  本周协议: 'This week’s plan',
  今天未安排: ['今天没有安排', 'Nothing planned today'],
  都有交代了: 'All accounted for',
  协议完成说明: ['{date}，已完成 {done}/{total}', '{date}, {done} of {total} done'],
  建议使用: 'Use today',
  今日禁用: 'Not for today',
} satisfies 词条表;
