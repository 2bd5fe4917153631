/*
 * Bundles what one table render needs: the configuration, the live data and selection, maps from
 * keys to elements, and callbacks for input. The table creates it and passes it to the header,
 * body and toolbar renderers, and user actions come back through the callbacks.
 */
import type { 排序项, 筛选条件, 行操作, 行键值, 表格列配置, 顶部操作 } from './types';

/** 表格每次渲染都新建一份；里面的列表和映射是活的，渲染器的排序和筛选直接改它们。 */
export type 表格渲染上下文<行> = {
  列配置: readonly 表格列配置<行>[];
  /**
   * Undefined when no row stands at that index.
   */
  数据列表: readonly 行[];
  获得行键: (序号: number) => 行键值 | undefined;
  操作列表: readonly 行操作<行>[];
  顶部操作列表: readonly 顶部操作[];
  筛选条件: 筛选条件;
  排序列表: 排序项[];
  选中行键: ReadonlySet<行键值>;
  获得突出单元格键: () => string | null;
  列最小宽度: string;
  列最大宽度: string | undefined;

  表格行元素映射: Map<行键值, HTMLElement>;
  表格单元格元素映射: Map<string, HTMLElement>;
  表头元素映射: Map<number, HTMLElement>;

  /** 不等结果：加载途中再按一次排序，也要算数。 */
  加载数据: () => void;
  处理行点击: (行序号: number, ctrl: boolean, shift: boolean) => void;
  处理单元格点击: (行序号: number, 列: number, ctrl: boolean, shift: boolean) => void;
  更新选中状态: () => void;
  复制选中内容: () => Promise<void>;
  显示右键菜单: (x: number, y: number) => void;
  执行行操作: (操作: 行操作<行>, 行: 行, 操作号: number) => Promise<void>;
  开始调整列宽: (列: number, 事件: PointerEvent, 表头: HTMLElement, 手柄: HTMLElement) => void;
  键盘调整列宽: (列: number, 变化: number, 表头: HTMLElement) => void;
};
