import { 创建元素 } from '../base';
import { 普通按钮 } from '../buttons';
import { 获得列宽样式, type 表格渲染上下文 } from './render-context';
import { 创建数据表单元格键, 标记单元格, 标记行 } from './selection';
import { 取字段值, type 行操作, type 表格列配置, 转为文字 } from './types';

export function 渲染表体<行>(上下文: 表格渲染上下文<行>, 操作列宽: readonly number[]): HTMLTableSectionElement {
  const 表体 = 创建元素('tbody');
  const { 数据列表, 列配置, 操作列表, 获得行键, 表格行元素映射 } = 上下文;
  if (数据列表.length === 0) {
    const colSpan = Math.max(1, 列配置.length + 操作列表.length);
    表体.append(创建元素('tr', { children: 创建元素('td', { className: '空', colSpan, children: '暂无数据' }) }));
    return 表体;
  }
  const 列宽们 = 列配置.map((列) => 获得列宽样式(上下文, 列));
  for (const 序号 of 列配置.keys()) 上下文.列单元格映射.set(序号, []);
  const 行序号们 = new Map<EventTarget, number>();
  for (const [序号, 行] of 数据列表.entries()) {
    const 行键 = 获得行键(序号);
    if (行 === undefined || 行 === null || 行键 === undefined) continue;
    const 行元素 = 创建元素('tr', { tabIndex: 0, 'data-row-key': 行键 });
    标记行(行元素, 上下文.选中行键.has(行键));
    for (const [列号, 列] of 列配置.entries()) {
      const 格 = 创建元素('td', { style: 列宽们[列号] });
      填入内容(格, 列, 行);
      const 键 = 创建数据表单元格键(行键, 列号);
      标记单元格(格, 键 === 上下文.突出单元格键);
      上下文.表格单元格元素映射.set(键, 格);
      上下文.列单元格映射.get(列号)?.push(格);
      行元素.append(格);
    }
    for (const [操作号, 操作] of 操作列表.entries()) {
      行元素.append(创建操作格(上下文, 操作, 行, 操作号, 操作列宽[操作号]));
    }
    表格行元素映射.set(行键, 行元素);
    行序号们.set(行元素, 序号);
    表体.append(行元素);
  }
  监听表体(表体, 上下文, 行序号们);
  return 表体;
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

function 创建操作格<行>(
  { 执行行操作 }: 表格渲染上下文<行>,
  操作: 行操作<行>,
  行: 行,
  操作号: number,
  宽度: number | undefined,
): HTMLElement {
  return 创建元素('td', {
    className: '操作',
    style: { width: `${宽度}px` },
    children: new 普通按钮({ 文本: 操作.名称, 尺寸: '紧凑', 点击处理函数: () => 执行行操作(操作, 行, 操作号) }),
  });
}

/** 监听器只挂在表体上，不随行数增加；事件落在哪一行、哪一格，看它经过的元素。 */
function 监听表体<行>(表体: HTMLElement, 上下文: 表格渲染上下文<行>, 行序号们: Map<EventTarget, number>): void {
  const { 列配置, 选中行键, 处理行点击, 处理单元格点击, 更新选中状态 } = 上下文;

  const 定位 = (事件: Event) => {
    const 路径 = 事件.composedPath();
    const 行元素 = 路径[路径.indexOf(表体) - 1];
    const 格 = 路径[路径.indexOf(表体) - 2];
    const 行序号 = 行元素 && 行序号们.get(行元素);
    if (行序号 === undefined) return null;
    const 列 = 格 instanceof HTMLTableCellElement ? 格.cellIndex : -1;
    // 操作按钮自己处理点击，不算点到这一行。
    const 在操作按钮上 = 列 >= 列配置.length && 事件.target !== 格;
    return { 行序号, 列: 列 < 列配置.length ? 列 : -1, 行元素: 行元素 as HTMLElement, 在操作按钮上 };
  };

  const 选择 = (行序号: number, 列: number, ctrl = false, shift = false) => {
    if (列 >= 0) 处理单元格点击(行序号, 列, ctrl, shift);
    else 处理行点击(行序号, ctrl, shift);
    更新选中状态();
  };

  表体.addEventListener('mousedown', (事件) => {
    // 按着 Shift 是选一段行，不是选文字。
    if (事件.button === 0 && 事件.shiftKey) 事件.preventDefault();
  });

  表体.addEventListener('click', (事件) => {
    const 处 = 定位(事件);
    if (处 && !处.在操作按钮上) 选择(处.行序号, 处.列, 事件.ctrlKey || 事件.metaKey, 事件.shiftKey);
  });

  表体.addEventListener('contextmenu', (事件) => {
    const 处 = 定位(事件);
    if (!处) return;
    事件.preventDefault();
    const { 行元素, 行序号, 列 } = 处;
    const 已选中 = 行元素.ariaSelected === 'true';
    // 在选好的几行上点右键是要复制这几行，不能只剩下一行。
    if (!已选中 || (列 >= 0 && 选中行键.size === 1)) 选择(行序号, 列);
    上下文.显示右键菜单(事件.clientX, 事件.clientY);
  });

  表体.addEventListener('keydown', (事件) => {
    const 处 = 定位(事件);
    // 行里的按钮和输入框照常使用自己的按键。
    if (!处 || 事件.target !== 处.行元素) return;
    const ctrl = 事件.ctrlKey || 事件.metaKey;
    const 选中这行 = () => 选择(处.行序号, -1, ctrl, 事件.shiftKey);
    const 动作表: Record<string, () => unknown> = {
      Enter: 选中这行,
      ' ': 选中这行,
      ArrowUp: () => (处.行元素.previousElementSibling as HTMLElement | null)?.focus(),
      ArrowDown: () => (处.行元素.nextElementSibling as HTMLElement | null)?.focus(),
      ...(ctrl ? { c: 上下文.复制选中内容 } : {}),
    };
    const 动作 = 动作表[事件.key];
    if (!动作) return;
    事件.preventDefault();
    动作();
  });
}
