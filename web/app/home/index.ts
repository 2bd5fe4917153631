import { 素材地址 } from '../../toolkit/assets';
import { 双语 } from '../../toolkit/texts/pair';
import { 列出去处 } from '../shell/app/coming-soon';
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
    标题: 双语(`你好，${用户.nickname ?? '新朋友'}`, `Hi, ${用户.nickname ?? 'friend'}`),
    开头: [创建首页聊天头像(打开聊天, 打开聊天).页面, 本周],
    去处: [
      {
        页面: 'protocol',
        名称: ['护肤计划', 'Skincare plan'],
        说明: ['为你排好的七天', 'Seven days, planned for you'],
        图: 素材地址('计划类别', '护肤'),
      },
      ...列出去处(['skin-test', 'gear']),
    ],
  });
  return Object.assign(页面, { 后台刷新: () => 本周.更新() });
};
