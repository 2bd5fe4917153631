import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 翻译固定文案 } from './texts';

/** 它会搬进别人的对话框里，所以样子全写在自己身上。 */
const 外观 = {
  position: 'fixed',
  right: '16px',
  // 页面的底栏长高了（聊天里能撤销的那一条），就停在它上面。
  bottom: 'max(96px + var(--安全区底部), var(--页面底栏到) + 16px)',
  zIndex: 'var(--浮层起始层级)',
  width: 'auto',
  minHeight: '44px',
  padding: '0 18px 0 14px',
  border: '0',
  borderRadius: '999px',
  background: 'var(--成功颜色)',
  color: 'var(--成功文字)',
  boxShadow: 'var(--深阴影)',
  font: 'inherit',
  fontSize: 'var(--字号-正文)',
  fontWeight: '700',
  cursor: 'pointer',
} satisfies 样式;
const 一行 = { display: 'flex', alignItems: 'center', gap: '6px' } satisfies 样式;

export const 创建返回入口 = (onclick: () => void): HTMLButtonElement =>
  创建元素('button', {
    type: 'button',
    hidden: true,
    style: 外观,
    onclick,
    children: 创建元素('span', { style: 一行, children: [创建线条图标('phone', 18), 翻译固定文案('返回通话')] }),
  });
