import { 素材地址 } from '../../toolkit/assets';
import { 选择语言文案 } from '../../toolkit/texts';
import { 即将开放页 } from '../shell/app/coming-soon-page';
import type { 建页面 } from '../shell/app/page-table';
import { 创建首页聊天头像 } from './widgets/chat-avatar';
import { 首页本周 } from './widgets/current-week';

export const 创建首页: 建页面 = (上下文, { 用户 }) => {
  const 打开聊天 = () => 上下文.打开('chat');
  const 本周 = new 首页本周(用户.id, () => 上下文.打开('protocol'));
  const 页面 = new 即将开放页({
    上下文,
    是主栏: true,
    标题: 选择语言文案(
      () => `你好，${用户.nickname ?? '新朋友'}`,
      () => `Hi, ${用户.nickname ?? 'friend'}`,
    ),
    开头: [创建首页聊天头像(打开聊天, 打开聊天).页面, 本周],
    去处: [
      {
        页面: 'protocol',
        名称: ['护肤计划', 'Skincare plan'],
        说明: ['为你排好的七天', 'Seven days, planned for you'],
        图: 素材地址('计划类别', '护肤'),
      },
      {
        页面: 'skin-test',
        名称: ['肤质测试', 'Skin test'],
        说明: ['一分钟认识自己的皮肤', 'Get to know your skin in a minute'],
        图: 素材地址('清单', '相机'),
      },
      {
        页面: 'gear',
        名称: ['装备库', 'My products'],
        说明: ['手上的护肤品和补剂', 'The skincare and supplements you own'],
        图: 素材地址('清单', '面霜'),
      },
    ],
  });
  return Object.assign(页面, { 后台刷新: () => 本周.更新() });
};
