/*
 * Builds a full-height main element that centres its content and adds the device's safe-area
 * insets to the vertical padding.
 */
import { 创建元素 } from '../../toolkit/base';

/** 占满一页的主区域，唯一的内容放在正中。 */
export function 创建居中主区域(内容: HTMLElement): HTMLElement {
  return 创建元素('main', {
    style: {
      display: 'grid',
      placeItems: 'center',
      boxSizing: 'border-box',
      minHeight: '100dvh',
      padding: 'calc(var(--间距-5) + var(--安全区顶部)) 16px calc(var(--间距-5) + var(--安全区底部))',
    },
    children: 内容,
  });
}
