/*
 * Builds the 毒舌模式 badge and switches it on or off. The display value to return to is kept in a
 * data attribute on the badge, so hiding it can overwrite the inline style.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 创建线条图标 } from './line-icons';

const 徽章外观 = {
  alignItems: 'center',
  gap: '4px',
  padding: '2px 10px',
  borderRadius: '999px',
  background: 'var(--危险按钮背景)',
  color: 'var(--危险按钮文字)',
  fontWeight: '700',
  whiteSpace: 'nowrap',
  pointerEvents: 'none',
  userSelect: 'none',
} satisfies 样式;

export function 显示毒舌徽章(徽章: HTMLElement, 显示: boolean): void {
  // Without that attribute the empty string clears the inline display, and the stylesheet decides.
  徽章.style.display = 显示 ? (徽章.dataset.toxicDisplay ?? '') : 'none';
}

export function 创建毒舌徽章(紧凑 = false, 显示 = false): HTMLElement {
  const 徽章 = 创建元素('span', {
    'data-toxic-mode': 'true',
    'data-toxic-display': 'inline-flex',
    style: { ...徽章外观, fontSize: 紧凑 ? 'var(--字号-小)' : 'var(--字号-强调)', flexShrink: 紧凑 ? '1' : '0' },
    children: [!紧凑 && 创建线条图标('flame', 24), 翻译固定文案('毒舌模式')],
  });
  显示毒舌徽章(徽章, 显示);
  return 徽章;
}
