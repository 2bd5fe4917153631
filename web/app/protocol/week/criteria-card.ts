/*
 * Shows a short list of signs that the skin held steady, picked by skin type and concerns. It
 * builds a lookup key from the profile, takes the prepared sentences from the table and renders
 * them in the current language.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 双语, 是英文 } from '../../../toolkit/texts/pair';
import type { 用户档案 } from '../../shell/data/profiles';
import { 复盘自查标准表, 自查标准键 } from './criteria';

const 自查样式 = css`
  .week-checks {
    padding: 14px 16px;
    border: 1px dashed var(--术语下划线);
    border-radius: 22px;
    font-size: var(--字号-说明);
  }
  .week-checks h3 {
    margin: 0 0 6px;
    font-size: var(--字号-正文);
  }
  .week-checks ol {
    display: grid;
    gap: 6px;
    margin: 0;
    padding-left: 18px;
  }
  .week-checks li::marker {
    color: var(--主色调);
    font-weight: 800;
  }
`;

/** 没测过肤质，就没有这张卡。 */
export function 创建自查卡(档案: 用户档案 | null): HTMLElement | null {
  // A missing profile leaves the skin type empty, so the key has nothing before the double
  // underscore. A key without an entry means no card.
  const 标准 = 复盘自查标准表[自查标准键(档案?.baumannType ?? '', 档案?.skinConcerns ?? [])];
  if (!标准) return null;
  return 创建元素('section', {
    className: 'week-checks',
    children: [
      创建元素('style', { textContent: 自查样式 }),
      创建元素('h3', { children: 双语('符合这几条，就是没有变差', 'Signs that your skin held steady') }),
      创建元素('ol', { children: 标准[是英文() ? '英' : '中'].map((children) => 创建元素('li', { children })) }),
    ],
  });
}
