/*
 * Keeps the selected row keys, the last clicked cell and the starting row for Shift, and derives
 * highlights and clipboard text from them. Selection is by key, not by index, so it survives rows
 * changing place. Clicks change only the state; 更新选中状态 must run afterwards to bring the elements
 * in line. After the data list is replaced, 移除已不存在的选择 drops whatever points to rows that are gone.
 */
import { 应用样式 } from '../base';
import { 成功提示, 错误提示 } from '../overlay/toast';
import { 取字段值, type 行键值, type 表格列配置, 转为文字 } from './types';

/** 表格交来的都是活的对象，选择管理器自己不存一份数据。 */
export type 选择上下文<行> = {
  数据列表: readonly 行[];
  列配置: readonly 表格列配置<行>[];
  获得行键: (序号: number) => 行键值 | undefined;
  表格行元素映射: ReadonlyMap<行键值, HTMLElement>;
  表格单元格元素映射: ReadonlyMap<string, HTMLElement>;
};

type 单元格位置 = { 行键: 行键值; 列: number };

/** 类型分开数字 1 和文字 "1"，长度分开含冒号的键。 */
export function 创建数据表单元格键(行键: 行键值, 列: number): string {
  return typeof 行键 === 'number' ? `number:${行键}:${列}` : `string:${行键.length}:${行键}:${列}`;
}

/** 记着选中的行和最后点击的单元格，按桌面列表的习惯理解 Ctrl 和 Shift。 */
export class 表格选择管理器<行> {
  private readonly 上下文: 选择上下文<行>;
  private readonly 选中行键 = new Set<行键值>();
  private 最后点击的单元格: 单元格位置 | null = null;
  private shift选择起点: 行键值 | null = null;

  constructor(上下文: 选择上下文<行>) {
    this.上下文 = 上下文;
  }

  获得选中行键(): ReadonlySet<行键值> {
    return this.选中行键;
  }

  获得最后点击的单元格(): Readonly<单元格位置> | null {
    return this.最后点击的单元格;
  }

  获得是否为多选模式(): boolean {
    return this.选中行键.size > 1;
  }

  处理行点击(行序号: number, ctrl: boolean, shift: boolean): void {
    const 行键 = this.上下文.获得行键(行序号);
    if (行键 === undefined) return;
    // The start is stored as a key and looked up anew, because its index may have changed since.
    // If it is gone, the -1 makes Shift count for nothing.
    const 起点 = this.shift选择起点 === null ? -1 : this.获得行索引(this.shift选择起点);
    if (shift && 起点 >= 0) {
      this.选中行键.clear();
      for (let 序号 = Math.min(起点, 行序号); 序号 <= Math.max(起点, 行序号); 序号 += 1) {
        const 键 = this.上下文.获得行键(序号);
        if (键 !== undefined) this.选中行键.add(键);
      }
      // The start stays put: from row 2, a Shift click on 5 selects 2 to 5, and a later one on 1
      // selects 1 to 2.
      return;
    }
    const 取消选中 = ctrl && this.选中行键.has(行键);
    if (!ctrl) this.选中行键.clear();
    if (取消选中) this.选中行键.delete(行键);
    else this.选中行键.add(行键);
    this.shift选择起点 = 行键;
  }

  处理单元格点击(行序号: number, 列: number, ctrl: boolean, shift: boolean): void {
    const 行键 = this.上下文.获得行键(行序号);
    if (行键 === undefined) return;
    this.最后点击的单元格 = { 行键, 列 };
    this.处理行点击(行序号, ctrl, shift);
  }

  /** 重新加载之后只留下还在这一页的。 */
  移除已不存在的选择(): void {
    const 还在的 = new Set(this.上下文.数据列表.map((_, 序号) => this.上下文.获得行键(序号)));
    // Deleting from a Set while walking it is allowed and skips no remaining key.
    for (const 行键 of this.选中行键) if (!还在的.has(行键)) this.选中行键.delete(行键);
    if (this.最后点击的单元格 && !还在的.has(this.最后点击的单元格.行键)) this.最后点击的单元格 = null;
    if (this.shift选择起点 !== null && !还在的.has(this.shift选择起点)) this.shift选择起点 = null;
  }

  更新选中状态(): void {
    const { 表格行元素映射, 表格单元格元素映射 } = this.上下文;
    for (const [行键, 元素] of 表格行元素映射) 标记行(元素, this.选中行键.has(行键));
    const 突出的 = this.获得突出单元格键();
    for (const [键, 元素] of 表格单元格元素映射) 标记单元格(元素, 键 === 突出的);
  }

  /** 选中多行时，没有哪一格是突出的。 */
  获得突出单元格键(): string | null {
    const 位置 = this.最后点击的单元格;
    return 位置 && !this.获得是否为多选模式() ? 创建数据表单元格键(位置.行键, 位置.列) : null;
  }

  async 复制选中内容(): Promise<void> {
    const 文字 = this.获得复制文字();
    if (!文字) {
      错误提示('没有选中的内容');
      return;
    }
    try {
      await navigator.clipboard.writeText(文字);
      成功提示('已复制到剪贴板');
    } catch (错误) {
      console.error('复制失败:', 错误);
      错误提示('复制失败，请重试');
    }
  }

  private 获得复制文字(): string {
    const { 数据列表, 列配置, 获得行键 } = this.上下文;
    // Rows come out in table order, not click order, one line per row with tabs between columns.
    const 选中的行 = 数据列表.filter((_, 序号) => {
      const 行键 = 获得行键(序号);
      return 行键 !== undefined && this.选中行键.has(行键);
    });
    const 位置 = this.最后点击的单元格;
    // 最后点击的格子可能在刚取消选中的那一行，所以要在选中的行里才算数。
    const 列们 = 位置 && 选中的行.length === 1 && this.选中行键.has(位置.行键) ? [列配置[位置.列]] : 列配置;
    return 选中的行
      .map((行) => 列们.map((列) => (列 ? this.格式化值(取字段值(行, 列.字段名)) : '')).join('\t'))
      .join('\n');
  }

  private 获得行索引(行键: 行键值): number {
    return this.上下文.数据列表.findIndex((_, 序号) => this.上下文.获得行键(序号) === 行键);
  }

  private 格式化值(值: unknown): string {
    return 转为文字(值);
  }
}

/** 只写变了的：上千行里通常只有几行变了。 */
export function 标记行(元素: HTMLElement, 选中: boolean): void {
  // On a new element the old value is null, so a false mark writes the attribute but leaves the
  // style alone.
  const 原值 = 元素.ariaSelected;
  if (原值 === String(选中)) return;
  元素.ariaSelected = String(选中);
  if (选中 || 原值) 应用样式(元素, { background: 选中 ? 'var(--选中背景颜色)' : '' });
}

export function 标记单元格(元素: HTMLElement, 突出: boolean): void {
  // The inline background itself serves as the memory of whether the cell is marked.
  if (突出 !== (元素.style.background !== '')) 应用样式(元素, { background: 突出 ? 'var(--强调背景颜色)' : '' });
}
