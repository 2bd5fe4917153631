/*
 * Looks up each notice kind's colours and icon in one table and builds the icon element from it.
 * The Record type makes a kind without an entry a compile error.
 */
import { 创建元素 } from './base';
import { 创建图标, type 图标名 } from './icons';

export type 提示类型 = '信息' | '成功' | '警告' | '错误';

export const 类型外观: Record<提示类型, { 前景: string; 背景: string; 图标: 图标名 }> = {
  信息: { 前景: 'var(--提示信息图标)', 背景: 'var(--提示信息底)', 图标: 'info' },
  成功: { 前景: 'var(--提示成功图标)', 背景: 'var(--提示成功底)', 图标: 'check' },
  警告: { 前景: 'var(--提示警告图标)', 背景: 'var(--提示警告底)', 图标: 'warning' },
  错误: { 前景: 'var(--提示出错图标)', 背景: 'var(--提示出错底)', 图标: 'error' },
};

export function 创建类型图标(类型: 提示类型, 尺寸: number): HTMLElement {
  const { 前景, 图标 } = 类型外观[类型];
  return 创建元素('span', {
    style: { display: 'inline-flex', flex: 'none', color: 前景 },
    children: 创建图标(图标, 尺寸),
  });
}
