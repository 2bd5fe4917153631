import type { 词条表 } from './row';

/** 手机应用的页面标题、首页与手机能力。 */
export const 移动词条 = {
  // 页面与顶栏
  教学清单: 'Tutorials',
  护肤计划: 'Skincare plan',
  首页与护肤计划: 'Home and Plan',
  记忆宇宙: 'Memory Universe',
  电话: 'Calls',
  装备: 'Products',

  // 首页
  我的护肤架: 'My skincare shelf',
  装备添加: ['添加装备', 'Add products'],
  件已入库: 'products saved',
  首页协议送盲盒引导: ['完成后送你一个盲盒', 'Finish and get a blind box'],
  新朋友: 'friend',
  当时: 'Then',
  现在: 'Now',
  只留给自己: 'Keep it private',
} satisfies 词条表;
