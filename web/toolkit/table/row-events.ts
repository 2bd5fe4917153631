/*
 * Turns mouse and keyboard events on the table body into selection changes, the context menu,
 * focus moves and copying. Apart from mousedown, each handler first resolves the event to a row
 * and column, then acts through the render context. A selection change is followed by a refresh of
 * the marks.
 */
import type { 表格渲染上下文 } from './render-context';

/** 监听器只挂在表体上，不随行数增加；事件落在哪一行、哪一格，看它经过的元素。 */
export function 监听表体<行>(表体: HTMLElement, 上下文: 表格渲染上下文<行>, 行序号们: Map<EventTarget, number>): void {
  const { 列配置, 选中行键, 处理行点击, 处理单元格点击, 更新选中状态 } = 上下文;

  const 定位 = (事件: Event) => {
    const 路径 = 事件.composedPath();
    // The path runs from the inside out, so the entry just before the tbody is the row and the one
    // before that the cell. An event on the row itself has no cell, and its column becomes -1.
    const 行元素 = 路径[路径.indexOf(表体) - 1];
    const 格 = 路径[路径.indexOf(表体) - 2];
    const 行序号 = 行元素 && 行序号们.get(行元素);
    // A row that is not in the map ends here, and so does a click on the tbody itself.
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
    // With one row selected, a right click on another of its cells moves the last clicked cell
    // there, so copying takes that cell.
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
