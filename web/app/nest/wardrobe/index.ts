import { 素材地址 } from '../../../toolkit/assets';
import { 即将开放页 } from '../../shell/app/coming-soon-page';
import type { 建页面 } from '../../shell/app/page-table';

export const 创建衣柜页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    标题: ['衣柜', 'Wardrobe'],
    预告: {
      说明: ['开出来的造型会挂在这里，随时给绒豆换上。', 'The looks you unbox hang here, ready for your bean.'],
      图: 素材地址('绒豆', '头像'),
    },
  });
