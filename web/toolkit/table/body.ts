import { 创建元素 } from '../base';
import { 普通按钮 } from '../buttons';
import type { 表格渲染上下文 } from './render-context';
import { 监听表体 } from './row-events';
import { 创建数据表单元格键, 标记单元格, 标记行 } from './selection';
import { 行高 } from './styles';
import { 取字段值, type 行操作, type 表格列配置, 转为文字 } from './types';

/** 上万行的一页也要马上显示：前两批直接画，其余各留一块空白，快滚到时才画。 */
const 一批行数 = 100;
const 提前量 = '1200px 0px';

export function 渲染表体<行>(上下文: 表格渲染上下文<行>): HTMLTableSectionElement {
  const 表体 = 创建元素('tbody');
  const { 数据列表, 列配置, 操作列表 } = 上下文;
  const 总列数 = Math.max(1, 列配置.length + 操作列表.length);
  if (数据列表.length === 0) {
    const 说明 = 创建元素('span', { children: '暂无数据' });
    表体.append(创建元素('tr', { children: 创建元素('td', { className: '空', colSpan: 总列数, children: 说明 }) }));
    return 表体;
  }
  const 行序号们 = new Map<EventTarget, number>();
  const 创建一批 = (起: number) =>
    数据列表.slice(起, 起 + 一批行数).flatMap((行, 偏移) => {
      const 行元素 = 创建行(上下文, 行, 起 + 偏移);
      if (!行元素) return [];
      行序号们.set(行元素, 起 + 偏移);
      return 行元素;
    });

  const 待画的 = new Map<Element, number>();
  for (let 起 = 0; 起 < 数据列表.length; 起 += 一批行数) {
    if (起 < 2 * 一批行数) {
      表体.append(...创建一批(起));
      continue;
    }
    const height = `${Math.min(一批行数, 数据列表.length - 起) * 行高}px`;
    const 空白 = 创建元素('tr', {
      ariaHidden: 'true',
      children: 创建元素('td', { colSpan: 总列数, style: { height } }),
    });
    待画的.set(空白, 起);
    表体.append(空白);
  }
  if (待画的.size > 0) 快到时画(待画的, 创建一批);
  监听表体(表体, 上下文, 行序号们);
  return 表体;
}

function 快到时画(待画的: ReadonlyMap<Element, number>, 创建一批: (起: number) => HTMLElement[]): void {
  const 选项 = { rootMargin: 提前量, scrollMargin: 提前量 };
  const 观察器 = new IntersectionObserver((变化们) => {
    for (const { isIntersecting, target } of 变化们) {
      const 起 = 待画的.get(target);
      if (!isIntersecting || 起 === undefined) continue;
      观察器.unobserve(target);
      target.replaceWith(...创建一批(起));
    }
  }, 选项);
  for (const 空白 of 待画的.keys()) 观察器.observe(空白);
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
  for (const [操作号, 操作] of 上下文.操作列表.entries()) {
    行元素.append(创建操作格(上下文, 操作, 行, 操作号));
  }
  上下文.表格行元素映射.set(行键, 行元素);
  return 行元素;
}

function 填入内容<行>(格: HTMLElement, 列: 表格列配置<行>, 行: 行): void {
  const 值 = 取字段值(行, 列.字段名);
  const 渲染结果 = 列.渲染函数?.(值, 行);
  if (渲染结果 instanceof Element) {
    格.append(渲染结果);
    格.title = 格.textContent;
    return;
  }
  const 文字 = typeof 渲染结果 === 'string' ? 渲染结果 : (列.格式化?.(值) ?? 转为文字(值));
  格.textContent = 文字;
  格.title = 文字;
}

function 创建操作格<行>({ 执行行操作 }: 表格渲染上下文<行>, 操作: 行操作<行>, 行: 行, 操作号: number): HTMLElement {
  return 创建元素('td', {
    className: '操作',
    children: new 普通按钮({ 文本: 操作.名称, 尺寸: '紧凑', 点击处理函数: () => 执行行操作(操作, 行, 操作号) }),
  });
}
