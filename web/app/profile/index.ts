/*
 * Builds the profile tab as a coming-soon page with a preview and two links, to journey and guide;
 * each text is a Chinese and English pair, and pictures are looked up through 素材地址.
 */
import { 素材地址 } from '../../toolkit/assets';
import { 即将开放页 } from '../shell/app/coming-soon-page';
import type { 建页面 } from '../shell/app/page-table';

export const 创建个人页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    是主栏: true,
    标题: ['我的', 'Me'],
    预告: {
      说明: ['你的档案、提醒和设置会放在这里。', 'Your profile, reminders and settings will live here.'],
      图: 素材地址('绒豆', '头像'),
    },
    去处: [
      {
        页面: 'journey',
        名称: ['我的小小变化', 'My little shift'],
        说明: ['隔一阵子，回头看看自己', 'Look back at yourself now and then'],
        图: 素材地址('绒豆', '记笔记'),
      },
      {
        页面: 'guide',
        名称: ['认识绒豆协议', 'Meet Mirvo'],
        说明: ['一步步看看能做什么', 'A short tour of what it can do'],
        图: 素材地址('绒豆', '跳起'),
      },
    ],
  });
