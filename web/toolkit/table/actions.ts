/*
 * Turns the top actions into a block of buttons, or null when there are none.
 */
import { 块 } from '../base';
import { 普通按钮 } from '../buttons';
import type { 表格渲染上下文 } from './render-context';

export function 渲染顶部操作区<行>({ 顶部操作列表 }: 表格渲染上下文<行>): HTMLElement | null {
  if (顶部操作列表.length === 0) return null;
  return 块(
    '操作区',
    顶部操作列表.map(({ 名称, 回调 }) => new 普通按钮({ 文本: 名称, 点击处理函数: 回调 })),
  );
}
