import { 素材地址 } from '../../../toolkit/assets';
import { 即将开放页 } from '../../shell/app/coming-soon-page';
import type { 建页面 } from '../../shell/app/page-table';

export const 创建聊天页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    标题: ['和 Mirvo 聊聊', 'Talk to Mirvo'],
    预告: {
      说明: ['护肤、饮食、心情，都可以和我说。', 'Skin, food or feelings: tell me anything.'],
      图: 素材地址('绒豆', '微笑'),
    },
  });
