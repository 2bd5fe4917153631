/*
 * Builds a whole-page waiting view: a spinner and a text with the status role, wrapped in the
 * shared page shell.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 创建页面外壳, type 页头配置 } from './page-shell';

/** 整页的等待，框子和失败的那一页一样；很快就读到时它还没露面。 */
export function 创建加载中视图(文字: string, 页头?: 页头配置, 紧凑 = false): HTMLElement {
  const 内容 = 创建元素('div', {
    className: 'kit-loading',
    role: 'status',
    children: [创建元素('span', { className: 'kit-spinner' }), 文字],
  });
  return 创建页面外壳(内容, 紧凑, 页头);
}
