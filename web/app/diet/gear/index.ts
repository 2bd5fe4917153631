/*
 * Builds a placeholder page for 装备库 from a bilingual title, a teaser sentence and a picture; it
 * has no behaviour of its own.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 即将开放页 } from '../../shell/app/coming-soon-page';
import type { 建页面 } from '../../shell/app/page-table';

export const 创建装备页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    标题: ['装备库', 'My products'],
    预告: {
      说明: ['拍下手上的护肤品，Mirvo 帮你排好怎么用。', 'Snap what you own and Mirvo plans how to use it.'],
      图: 素材地址('清单', '面霜'),
    },
  });
