import { 创建元素, type 样式 } from '../../toolkit/base';

/** 手指按得准，行距却不变；往下垫，才不盖住上一行的号码。 */
const 号码外观 = { margin: '0 -4px', padding: '2px 4px 18px', color: 'inherit' } satisfies 样式;

/** 里面的号码一点就拨。 */
export const 能拨的 = (话: string): (string | HTMLElement)[] =>
  话
    .split(/(\d[\d ]*\d)/)
    .map((段, 序) =>
      序 % 2 ? 创建元素('a', { href: `tel:${段.replaceAll(' ', '')}`, style: 号码外观, children: 段 }) : 段,
    );
