import { 素材地址 } from '../../toolkit/assets';
import { 即将开放页 } from '../shell/app/coming-soon-page';
import type { 建页面 } from '../shell/app/page-table';

export const 创建小窝页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    是主栏: true,
    标题: ['绒豆的小窝', 'The bean’s nest'],
    预告: {
      说明: [
        '你吃什么，绒豆就吃什么；你照顾好自己，它也精神。',
        'Your bean eats what you eat, and thrives when you do.',
      ],
      图: 素材地址('绒豆', '坐着'),
    },
    去处: [
      {
        页面: 'wardrobe',
        名称: ['衣柜', 'Wardrobe'],
        说明: ['给绒豆换一身造型', 'Pick a new look for your bean'],
        图: 素材地址('绒豆', '头像'),
      },
      {
        页面: 'cabinet',
        名称: ['展柜', 'Cabinet'],
        说明: ['开出的伙伴都住在这里', 'Home of every figure you unbox'],
        图: 素材地址('绒豆', '抱盒'),
      },
      {
        页面: 'memory-book',
        名称: ['记忆宇宙', 'Memory universe'],
        说明: ['Mirvo 记得的关于你的事', 'What Mirvo remembers about you'],
        图: 素材地址('绒豆', '捧星'),
      },
    ],
  });
