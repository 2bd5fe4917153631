/*
 * Fills the memory page's slot with a coming-soon screen, giving its title and description in
 * Chinese and English plus a picture.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 即将开放页 } from '../../shell/app/coming-soon-page';
import type { 建页面 } from '../../shell/app/page-table';

export const 创建记忆页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    标题: ['记忆宇宙', 'Memory universe'],
    预告: {
      说明: [
        'Mirvo 记得的事会变成星星，你可以随时改正或删除。',
        'What Mirvo remembers becomes a star you can always edit or delete.',
      ],
      图: 素材地址('绒豆', '捧星'),
    },
  });
