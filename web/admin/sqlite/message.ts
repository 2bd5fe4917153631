/*
 * Builds a centred message with the status role, an optional line under it and an optional colour
 * that replaces the muted default.
 */
import { 创建元素, type 样式 } from '../../toolkit/base';

const 居中: 样式 = {
  display: 'grid',
  justifyItems: 'center',
  gap: 'var(--间距-2)',
  padding: 'var(--间距-6) var(--间距-4)',
  color: 'var(--次要文字颜色)',
  textAlign: 'center',
  overflowWrap: 'anywhere',
};

/** 没有表格可显示时，正中的一句话；或许下面还有补充。 */
export function 创建居中消息(消息: string, 补充?: string | HTMLElement, 颜色?: string): HTMLElement {
  return 创建元素('div', {
    role: 'status',
    style: 颜色 ? { ...居中, color: 颜色 } : 居中,
    children: [创建元素('span', { children: 消息 }), 补充],
  });
}
