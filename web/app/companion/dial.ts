import { 创建元素 } from '../../toolkit/base';

/** 里面的号码一点就拨。 */
export const 能拨的 = (话: string): (string | HTMLElement)[] =>
  话.split(/(\d[\d ]*\d)/).map((段, 序) => {
    const [href, style] = [
      `tel:${段.replaceAll(' ', '')}`,
      { margin: '0 -4px', padding: '12px 4px', color: 'inherit' },
    ];
    return 序 % 2 ? 创建元素('a', { href, style, children: 段 }) : 段;
  });
