/*
 * Wraps a piece of content in a main element with the shared page styles and centres it. Without a
 * header, or in compact mode, the main element itself is the centring grid. With a header it
 * becomes a column holding title, optional subtitle and optional date line, and the content is
 * centred in the space that remains.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 创建页面通用样式 } from './page-style';
import { 创建品牌字标 } from './wordmark';

export type 页头配置 = { 品牌标题?: boolean; 标题?: string; 副标题?: string; 日期行?: string };

const 主列外观 = {
  display: 'flex',
  flexDirection: 'column',
  width: '100%',
  maxWidth: '480px',
  minHeight: '100dvh',
  margin: '0 auto',
  padding: 'calc(14px + var(--安全区顶部)) 15px var(--主页面下内边距)',
} satisfies 样式;
const 居中外观 = { display: 'grid', placeItems: 'center' } satisfies 样式;

/** 把一块内容放在页面正中；给了页头就带上页头，好像这一页只是还没有内容。 */
export function 创建页面外壳(内容: HTMLElement, 紧凑 = false, 页头?: 页头配置): HTMLElement {
  // Compact mode wins over a supplied header, which is then ignored.
  if (!页头 || 紧凑) {
    // Compact needs only 240px and even padding; otherwise the block fills the viewport and keeps
    // clear of the safe area.
    return 创建元素('main', {
      style: {
        ...居中外观,
        boxSizing: 'border-box',
        minHeight: 紧凑 ? '240px' : '100dvh',
        padding: 紧凑 ? '16px' : 'calc(32px + var(--安全区顶部)) 20px var(--主页面下内边距)',
      },
      children: [创建页面通用样式(), 内容],
    });
  }
  // The brand wordmark takes the place of the plain title when both are given.
  const { 品牌标题, 标题, 副标题, 日期行 } = 页头;
  const 次要 = { margin: '0', color: 'var(--次要文字颜色)', fontSize: 'var(--字号-小)' } satisfies 样式;
  return 创建元素('main', {
    style: 主列外观,
    children: [
      创建页面通用样式(),
      创建元素('header', {
        style: { marginBottom: '12px' },
        children: [
          创建元素('h1', {
            style: { margin: '0', fontSize: 'var(--字号-页题)', fontWeight: '600' },
            children: 品牌标题 ? 创建品牌字标('90px', '页面') : 标题,
          }),
          副标题 && 创建元素('p', { style: 次要, children: 副标题 }),
        ],
      }),
      日期行 &&
        创建元素('p', {
          style: { margin: '0 0 18px', fontSize: 'var(--字号-标题)', textAlign: 'center' },
          children: 日期行,
        }),
      创建元素('div', { style: { ...居中外观, flex: '1' }, children: 内容 }),
    ],
  });
}
