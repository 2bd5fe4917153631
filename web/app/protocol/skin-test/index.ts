/*
 * Builds the skin test page as a coming-soon page with a bilingual title, a short teaser and a
 * camera picture.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 即将开放页 } from '../../shell/app/coming-soon-page';
import type { 建页面 } from '../../shell/app/page-table';

export const 创建测肤页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    标题: ['肤质测试', 'Skin test'],
    预告: {
      说明: [
        '拍一张照片，或对着图片选一选，大约一分钟。',
        'Take a photo or match a few pictures. It takes about a minute.',
      ],
      图: 素材地址('清单', '相机'),
    },
  });
