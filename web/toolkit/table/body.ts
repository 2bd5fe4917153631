/*
 * Builds the tbody from the render context: a focusable tr per usable row, with data cells first
 * and action cells after them. On the way it fills the context's row and cell maps, and it passes
 * a map from row element to index to 监听表体. With no data it returns a single spanning cell and
 * attaches no listeners.
 */
import { 创建元素 } from '../base';
import { 普通按钮 } from '../buttons';
import { 操作列离右边 } from './column-widths';
import type { 表格渲染上下文 } from './render-context';
import { 监听表体 } from './row-events';
import { 创建数据表单元格键, 标记单元格, 标记行 } from './selection';
import { 取字段值, type 行操作, type 表格列配置, 转为文字 } from './types';

export function 渲染表体<行>(上下文: 表格渲染上下文<行>, 操作列宽们: readonly number[]): HTMLTableSectionElement {
  const 表体 = 创建元素('tbody');
  const { 数据列表, 列配置, 操作列表 } = 上下文;
  if (数据列表.length === 0) {
    const 总列数 = Math.max(1, 列配置.length + 操作列表.length);
    const 说明 = 创建元素('span', { children: '暂无数据' });
    表体.append(创建元素('tr', { children: 创建元素('td', { className: '空', colSpan: 总列数, children: 说明 }) }));
    return 表体;
  }
  const 行序号们 = new Map<EventTarget, number>();
  for (const [序号, 行] of 数据列表.entries()) {
    const 行元素 = 创建行(上下文, 行, 序号);
    // A skipped row does not shift the others: if row 1 is unusable, the next one still maps to
    // index 2 of 数据列表.
    if (!行元素) continue;
    for (const [操作号, 操作] of 操作列表.entries()) {
      行元素.append(创建操作格(上下文, 操作, 行, 操作号, 操作列离右边(操作列宽们, 操作号)));
    }
    行序号们.set(行元素, 序号);
    表体.append(行元素);
  }
  监听表体(表体, 上下文, 行序号们);
  return 表体;
}

function 创建行<行>(上下文: 表格渲染上下文<行>, 行: 行, 序号: number): HTMLElement | undefined {
  const 行键 = 上下文.获得行键(序号);
  if (行 === undefined || 行 === null || 行键 === undefined) return undefined;
  const 行元素 = 创建元素('tr', { tabIndex: 0, 'data-row-key': 行键 });
  标记行(行元素, 上下文.选中行键.has(行键));
  const 突出的 = 上下文.获得突出单元格键();
  for (const [列号, 列] of 上下文.列配置.entries()) {
    const 格 = 创建元素('td');
    填入内容(格, 列, 行);
    const 键 = 创建数据表单元格键(行键, 列号);
    if (键 === 突出的) 标记单元格(格, true);
    上下文.表格单元格元素映射.set(键, 格);
    行元素.append(格);
  }
  上下文.表格行元素映射.set(行键, 行元素);
  return 行元素;
}

function 填入内容<行>(格: HTMLElement, 列: 表格列配置<行>, 行: 行): void {
  const 值 = 取字段值(行, 列.字段名);
  const 渲染结果 = 列.渲染函数?.(值, 行);
  // An element is inserted as it is and a string is used directly; any other result falls through
  // to 格式化 and then to 转为文字.
  if (渲染结果 instanceof Element) {
    格.append(渲染结果);
    格.title = 格.textContent;
    return;
  }
  const 文字 = typeof 渲染结果 === 'string' ? 渲染结果 : (列.格式化?.(值) ?? 转为文字(值));
  格.textContent = 文字;
  格.title = 文字;
}

function 创建操作格<行>(
  { 执行行操作 }: 表格渲染上下文<行>,
  操作: 行操作<行>,
  行: 行,
  操作号: number,
  right: string,
): HTMLElement {
  return 创建元素('td', {
    className: '操作',
    style: { right },
    children: new 普通按钮({ 文本: 操作.名称, 尺寸: '紧凑', 点击处理函数: () => 执行行操作(操作, 行, 操作号) }),
  });
}
