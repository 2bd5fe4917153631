/*
 * Builds the cabinet page as a coming-soon page with a bilingual title, a teaser text and a
 * picture.
 */
import { 素材地址 } from '../../toolkit/assets';
import { 即将开放页 } from '../shell/app/coming-soon-page';
import type { 建页面 } from '../shell/app/page-table';

export const 创建展柜页: 建页面 = (上下文) =>
  new 即将开放页({
    上下文,
    标题: ['展柜', 'Cabinet'],
    预告: {
      说明: [
        '守住约定的日子攒成盲盒，开出的伙伴住在这里。',
        'Kept promises fill blind boxes. Everyone you unbox lives here.',
      ],
      图: 素材地址('绒豆', '抱盒'),
    },
  });
