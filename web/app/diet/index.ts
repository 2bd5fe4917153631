import { 素材地址 } from '../../toolkit/assets';
import { 即将开放页 } from '../shell/app/coming-soon-page';
import type { 建页面 } from '../shell/app/page-table';

export const 创建饮食页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    是主栏: true,
    标题: ['饮食', 'Food'],
    预告: {
      说明: ['拍一张照片，这一餐就记好了。', 'Snap a photo and your meal is logged.'],
      图: 素材地址('计划类别', '饮食'),
    },
    去处: [
      {
        页面: 'gear',
        名称: ['装备库', 'My products'],
        说明: ['手上的护肤品和补剂', 'The skincare and supplements you own'],
        图: 素材地址('清单', '面霜'),
      },
    ],
  });
