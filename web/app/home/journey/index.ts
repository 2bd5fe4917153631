import { 素材地址 } from '../../../toolkit/assets';
import { 即将开放页 } from '../../shell/app/coming-soon-page';
import type { 建页面 } from '../../shell/app/page-table';

export const 创建旅程页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    标题: ['我的小小变化', 'My little shift'],
    预告: {
      说明: ['记下现在的感受，过些日子再回来看看。', 'Note how you feel now, then come back to see what changed.'],
      图: 素材地址('绒豆', '记笔记'),
    },
  });
