/*
 * Works out action column widths and offsets, and keeps the data column widths the user has
 * changed. Dragging and keyboard steps both end in 应用列宽, which clamps the width, remembers it,
 * writes it to the header cell and then resizes the whole table. Header cells are looked up by
 * column index, so the map must hold the current ones when 全部应用 runs.
 */
import { 应用样式 } from '../base';

const 最窄 = 50;

/**
 * Four characters give 16 * 4 + 40 = 104; up to three stay at 88.
 */
export const 计算操作列宽 = (名称: string): number => Math.max(88, 16 * 名称.length + 40);

/** 操作列贴在右边不随表滚动，各自让开排在它后面的。 */
export const 操作列离右边 = (列宽们: readonly number[], 操作号: number): string =>
  `${列宽们.slice(操作号 + 1).reduce((和, 宽) => 和 + 宽, 0)}px`;

/** 用户改过的列宽，活得和表格一样久；重新渲染后由 `全部应用` 写回去。 */
export class 列宽管理器 {
  private readonly 表格: HTMLTableElement;
  private readonly 表头元素映射: ReadonlyMap<number, HTMLElement>;
  private readonly 列宽映射 = new Map<number, number>();

  constructor(表格: HTMLTableElement, 表头元素映射: ReadonlyMap<number, HTMLElement>) {
    this.表格 = 表格;
    this.表头元素映射 = 表头元素映射;
  }

  readonly 开始调整列宽 = (列: number, 事件: PointerEvent, 表头: HTMLElement, 手柄: HTMLElement): void => {
    事件.preventDefault();
    const 起始X = 事件.clientX;
    const 起始宽度 = 表头.getBoundingClientRect().width;
    // Capture keeps the moves coming after the pointer leaves the handle, and losing it ends the
    // drag.
    手柄.setPointerCapture(事件.pointerId);
    手柄.onpointermove = ({ clientX }) => this.应用列宽(列, 起始宽度 + clientX - 起始X);
    手柄.onlostpointercapture = () => {
      手柄.onpointermove = null;
    };
  };

  readonly 键盘调整列宽 = (列: number, 变化: number, 表头: HTMLElement): void => {
    this.应用列宽(列, 表头.getBoundingClientRect().width + 变化);
  };

  全部应用(): void {
    for (const [列, 宽度] of this.列宽映射) this.写入列宽(列, 宽度);
    撑开表格(this.表格);
  }

  private 应用列宽(列: number, 请求宽度: number): void {
    const 宽度 = Math.max(最窄, 请求宽度);
    this.列宽映射.set(列, 宽度);
    this.写入列宽(列, 宽度);
    撑开表格(this.表格);
  }

  private 写入列宽(列: number, 宽度: number): void {
    const width = `${宽度}px`;
    const 表头 = this.表头元素映射.get(列);
    if (表头) 应用样式(表头, { width, minWidth: width, maxWidth: width });
  }
}

/** 固定布局的表格不理会单元格的最小宽度，所以由整张表的宽度来保证：放不下就横向滚动，而不是挤扁。 */
function 撑开表格(表格: HTMLTableElement): void {
  const 样式们 = [...(表格.tHead?.rows[0]?.cells ?? [])].map(({ style }) => style);
  const 固定的 = 样式们.flatMap(({ width }) => width || []);
  const 伸缩的 = 样式们.flatMap(({ width, minWidth }) => (width ? [] : minWidth));
  // Flexible columns share the space equally, so each needs the largest minimum: 80px and 120px
  // beside a fixed 200px give 200px + 2 * 120px = 440px.
  const 伸缩总宽 = 伸缩的.length > 0 ? [`${伸缩的.length} * max(${伸缩的.join(', ')})`] : [];
  const 总宽 = `calc(${[...固定的, ...伸缩总宽].join(' + ')})`;
  // 全是固定列时不能再占满，否则每一列都会被拉宽。
  应用样式(表格, { minWidth: 总宽, width: 伸缩的.length > 0 ? '100%' : 总宽 });
}
