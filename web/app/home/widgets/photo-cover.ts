/*
 * Stacks a cropped photo and a tint in a box that fills the nearest positioned ancestor, takes
 * over its parent's rounded corners and lets taps through to what lies beneath.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 设置API图片地址 } from '../../../toolkit/request/api-manager';

const 铺满 = { position: 'absolute', inset: '0', width: '100%', height: '100%' } satisfies 样式;

/** 铺在卡片底下的餐照，上面一层影子，好让字看得清。 */
export function 创建餐照封面(图片地址: string, 替代文字: string): HTMLElement {
  const 图 = 创建元素('img', { alt: 替代文字, style: { ...铺满, objectFit: 'cover' } });
  设置API图片地址(图, 图片地址);
  return 创建元素('div', {
    style: { ...铺满, overflow: 'hidden', borderRadius: 'inherit', pointerEvents: 'none' },
    children: [图, 创建元素('span', { 'aria-hidden': 'true', style: { ...铺满, background: 'var(--餐照背景遮罩)' } })],
  });
}
