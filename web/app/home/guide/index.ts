/*
 * Builds a coming-soon page for the feature tour, with a bilingual title, a short note and a
 * picture.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 即将开放页 } from '../../shell/app/coming-soon-page';
import type { 建页面 } from '../../shell/app/page-table';

export const 创建功能引导页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    标题: ['认识绒豆协议', 'Meet Mirvo'],
    预告: {
      说明: ['一步步看看每天怎么用，随时可以离开。', 'A short tour of daily life here. Leave whenever you like.'],
      图: 素材地址('绒豆', '跳起'),
    },
  });
