/*
 * Keeps log lines in an array and shows them as rows in the same order, so a row's position is its
 * index. Added lines trim the oldest, shift the indices held for the selection and patch the rows;
 * while loading or empty, a placeholder takes their place. Scroll events decide whether the view
 * follows the end. Pointer, click, menu and key handlers all work on one set of indices, which the
 * row marks mirror and copying reads.
 */
import { css, 创建元素, 应用样式, type 样式, 组件基类 } from './base';
import { 普通按钮 } from './buttons';
import { 创建图标 } from './icons';
import { 获得当前焦点 } from './overlay/focus';
import { 右键菜单管理器 } from './overlay/menu';

const 最大行数 = 1000;
/** 离底部这么近就算在底部，像素。 */
const 滚动阈值 = 20;

const 容器样式: 样式 = {
  boxSizing: 'border-box',
  height: '100%',
  overflowX: 'hidden',
  overflowY: 'auto',
  padding: 'var(--间距-3)',
  background: 'inherit',
  color: 'var(--文字颜色)',
  fontFamily: 'ui-monospace, monospace',
  fontSize: '13px',
  userSelect: 'none',
};

const 占位样式: 样式 = {
  display: 'grid',
  placeItems: 'center',
  height: '100%',
  color: 'var(--文字颜色)',
  fontFamily: 'var(--字体)',
  fontSize: '16px',
};

const 到底按钮样式: 样式 = {
  position: 'absolute',
  right: 'var(--间距-4)',
  bottom: 'var(--间距-4)',
  boxShadow: 'var(--浅阴影)',
  borderRadius: 'var(--圆角-中)',
};

/** 宿主的尺寸写成规则，主人的行内样式才盖得过。 */
const 规则 = css`
  :host {
    position: relative;
    display: block;
    width: 100%;
    height: 100%;
    min-height: 0;
  }
  /* 去掉最旧的一行，其余的都要挪位置：各行自成一体，才不必重排重画。 */
  [data-log-row] {
    contain: content;
    min-height: 1em;
    margin-bottom: 2px;
    overflow-wrap: anywhere;
    white-space: pre-wrap;
    cursor: default;
  }
  [data-log-row][data-selected] {
    background: var(--选中背景颜色);
    color: var(--文字颜色);
  }
`;

/** 一直跟着末尾的日志，最多留 1000 行；点、拖、Shift 和 Ctrl 选择若干行，再复制。 */
export class 日志组件 extends 组件基类 {
  private readonly 日志数组: string[] = [];
  private 日志容器: HTMLElement | null = null;
  private 滚动到底部按钮: 普通按钮 | null = null;
  private 自动滚动 = true;
  /**
   * True while a frame callback is pending, so further renders do not request another.
   */
  private 已安排滚动 = false;
  /**
   * A new position smaller than this one means the view moved up.
   */
  private 上一次滚动位置 = 0;
  private 正在加载 = false;

  private 选中的索引集合 = new Set<number>();
  private 正在选择 = false;
  private 选择起始索引: number | null = null;
  /**
   * Stays set after the button is released, so the click that ends a drag does not replace the
   * selection; the next press clears it.
   */
  private 发生了拖动 = false;
  /**
   * The fixed end of a Shift range.
   */
  private 上一个选中的索引: number | null = null;

  static {
    组件基类.注册组件('tovk-log', 日志组件);
  }

  添加日志(文本: string): void {
    this.添加多条日志([文本]);
  }

  添加多条日志(文本们: readonly string[]): void {
    // Pushed one at a time, since spreading a huge batch into one call can exceed the engine's
    // argument limit.
    for (const 文本 of 文本们) this.日志数组.push(文本);
    const 溢出 = Math.max(0, this.日志数组.length - 最大行数);
    if (溢出 > 0) {
      this.日志数组.splice(0, 溢出);
      // Indices of removed lines turn into null and drop out through the empty array. With 5
      // removed, 4 disappears and 5 becomes 0, which ?? keeps.
      this.选中的索引集合 = new Set([...this.选中的索引集合].flatMap((索引) => this.调整日志索引(索引, 溢出) ?? []));
      this.选择起始索引 = this.调整日志索引(this.选择起始索引, 溢出);
      this.上一个选中的索引 = this.调整日志索引(this.上一个选中的索引, 溢出);
    }
    // During loading only the data changes; 设置加载状态(false) then builds the rows from the array.
    if (!this.正在加载) this.渲染日志(溢出);
  }

  清空日志(): void {
    this.日志数组.length = 0;
    this.选中的索引集合.clear();
    this.选择起始索引 = null;
    this.上一个选中的索引 = null;
    this.上一次滚动位置 = 0;
    this.设置自动滚动(true);
    this.渲染日志();
  }

  设置加载状态(正在加载: boolean): void {
    this.正在加载 = 正在加载;
    this.渲染日志();
  }

  async 复制选中日志(): Promise<void> {
    // The set remembers the order of choosing, so it is sorted. Without the comparison, numbers
    // would sort as text and 10 would come before 9.
    const 索引们 = [...this.选中的索引集合].sort((甲, 乙) => 甲 - 乙);
    if (索引们.length === 0) return;
    const 文本 = 索引们.map((索引) => this.日志数组[索引]).join('\n');
    if (用命令复制(文本) || !navigator.clipboard) return;
    try {
      await navigator.clipboard.writeText(文本);
    } catch (错误) {
      console.error('clipboard API复制失败:', 错误);
    }
  }

  protected override 当加载时(): void {
    const 容器 = 创建元素('div', {
      role: 'log',
      tabIndex: 0,
      style: 容器样式,
      onscroll: () => this.处理滚动(容器),
      onpointerdown: (事件: PointerEvent) => this.开始选择(事件),
      onpointerover: (事件: PointerEvent) => this.拖动选择(事件),
      onclick: (事件: MouseEvent) => this.处理点击(事件),
      oncontextmenu: (事件: MouseEvent) => this.显示菜单(事件),
      onkeydown: (事件: KeyboardEvent) => this.处理按键(事件),
    });
    const 按钮 = new 普通按钮({
      文本: '回到底部',
      尺寸: '紧凑',
      宿主样式: 到底按钮样式,
      点击处理函数: () => {
        this.设置自动滚动(true);
        this.滚动到底部();
        容器.focus({ preventScroll: true });
      },
    });
    this.日志容器 = 容器;
    this.滚动到底部按钮 = 按钮;
    this.shadow.append(创建元素('style', { textContent: 规则 }), 容器, 按钮);
    // Applied again here, because before loading there was neither container nor button to style.
    this.设置自动滚动(this.自动滚动);
    this.渲染日志();

    // 标签页切回来或窗口变矮时，末尾还要看得见。
    const 观察器 = new ResizeObserver(() => this.自动滚动 && this.滚动到底部());
    观察器.observe(容器);
    this.注册观察器(观察器);
    const 结束选择 = () => {
      this.正在选择 = false;
    };
    // Listens on the window, since the mouse may be released outside the log.
    window.addEventListener('pointerup', 结束选择);
    this.注册清理(() => window.removeEventListener('pointerup', 结束选择));
  }

  /** 已经显示的行不重建：从前面去掉，在后面接上。 */
  private 渲染日志(去掉行数 = 0): void {
    const 容器 = this.日志容器;
    if (!容器) return;
    if (this.正在加载 || this.日志数组.length === 0) {
      容器.replaceChildren(
        创建元素('div', { style: 占位样式, children: this.正在加载 ? '正在加载日志...' : '暂无日志' }),
      );
      return;
    }
    // True when the container is empty or shows the placeholder; then all rows are made anew.
    const 重建 = !是日志行(容器.firstElementChild);
    if (重建) 容器.replaceChildren();
    else for (let 次 = 0; 次 < 去掉行数; 次 += 1) 容器.firstElementChild?.remove();
    容器.append(...this.日志数组.slice(容器.childElementCount).map(创建日志行));
    // 选中的标记在行自己身上，去掉前面的行不必重画。
    if (重建) this.更新选中状态();
    if (this.自动滚动) this.安排滚动到底部();
  }

  private 更新选中状态(): void {
    for (const [索引, 行] of [...(this.日志容器?.children ?? [])].entries()) {
      行.toggleAttribute('data-selected', this.选中的索引集合.has(索引));
    }
  }

  private 获取日志行索引(节点: EventTarget | null): number | null {
    const 容器 = this.日志容器;
    let 当前 = 节点 as Node | null;
    // Climbs from the event's target to a direct child of the container. Starting at the container
    // itself it runs out of parents, and the result is null, as it is for the placeholder.
    while (当前 && 当前.parentNode !== 容器) 当前 = 当前.parentNode;
    if (!容器 || !是日志行(当前)) return null;
    return [...容器.children].indexOf(当前);
  }

  private 调整日志索引(索引: number | null, 去掉行数: number): number | null {
    return 索引 === null || 索引 < 去掉行数 ? null : 索引 - 去掉行数;
  }

  private 滚动到底部(): void {
    if (!this.日志容器) return;
    // The browser limits this to the largest possible position, so the value is read back
    // afterwards instead of being taken from scrollHeight.
    this.日志容器.scrollTop = this.日志容器.scrollHeight;
    // 滚动事件要下一帧才来，用户可能先翻了。
    this.上一次滚动位置 = this.日志容器.scrollTop;
  }

  /** 读滚动高度要排一次版，一帧里来几十行也只排一次。 */
  private 安排滚动到底部(): void {
    if (this.已安排滚动) return;
    this.已安排滚动 = true;
    requestAnimationFrame(() => {
      this.已安排滚动 = false;
      // Checked again, because the user may have scrolled away since the frame was requested.
      if (this.自动滚动) this.滚动到底部();
    });
  }

  private 设置自动滚动(自动滚动: boolean): void {
    this.自动滚动 = 自动滚动;
    // 跟随时不要浏览器替最旧的行让位，否则会被当成用户往上翻。
    if (this.日志容器) 应用样式(this.日志容器, { overflowAnchor: 自动滚动 ? 'none' : 'auto' });
    if (this.滚动到底部按钮) 应用样式(this.滚动到底部按钮, { visibility: 自动滚动 ? 'hidden' : 'visible' });
  }

  /** 用户往上翻就停下，翻回末尾再跟上。 */
  private 处理滚动({ scrollTop, scrollHeight, clientHeight }: HTMLElement): void {
    const 在底部 = scrollHeight - scrollTop - clientHeight <= 滚动阈值;
    // Moving down without reaching the end changes nothing. With height 1000 and a view of 300,
    // position 690 leaves 10 and turns following on; arriving at 650 from 690 leaves 50 and turns
    // it off.
    if (在底部) this.设置自动滚动(true);
    else if (scrollTop < this.上一次滚动位置) this.设置自动滚动(false);
    this.上一次滚动位置 = scrollTop;
  }

  /** 触摸时拖动是滚动，只有鼠标拖动才选择。 */
  private 开始选择(事件: PointerEvent): void {
    this.发生了拖动 = false;
    // A press with Shift keeps out of dragging, so the click that follows can extend the range.
    if (事件.pointerType !== 'mouse' || 事件.button !== 0 || 事件.shiftKey) return;
    this.选择起始索引 = this.获取日志行索引(事件.target);
    this.正在选择 = this.选择起始索引 !== null;
  }

  private 拖动选择(事件: PointerEvent): void {
    const 索引 = this.正在选择 ? this.获取日志行索引(事件.target) : null;
    // Nothing is selected until the pointer reaches another row; after that, coming back to the
    // first row selects it alone.
    if (索引 === null || (索引 === this.选择起始索引 && !this.发生了拖动)) return;
    this.发生了拖动 = true;
    // 起点那一行可能已经被新日志挤掉。
    this.选中范围(this.选择起始索引 ?? 0, 索引);
    this.上一个选中的索引 = this.选择起始索引;
  }

  private 处理点击({ target, shiftKey, ctrlKey, metaKey }: MouseEvent): void {
    const 索引 = this.获取日志行索引(target);
    if (索引 === null || this.发生了拖动) return;
    // Returns before the anchor is updated, so repeated Shift clicks all measure from the same
    // row.
    if (shiftKey && this.上一个选中的索引 !== null) return this.选中范围(this.上一个选中的索引, 索引);
    const 添加 = ctrlKey || metaKey;
    // A plain click on the only selected row clears it; with several selected, it leaves just the
    // clicked one. With Ctrl or Meta the row is toggled and the rest stay.
    const 取消选中 = this.选中的索引集合.has(索引) && (添加 || this.选中的索引集合.size === 1);
    if (!添加) this.选中的索引集合.clear();
    if (取消选中) this.选中的索引集合.delete(索引);
    else this.选中的索引集合.add(索引);
    this.上一个选中的索引 = 索引;
    this.更新选中状态();
  }

  private 选中范围(甲: number, 乙: number): void {
    const 起 = Math.min(甲, 乙);
    // Both ends are included and may come in either order: 5 and 3 give start 3 and length 3, so
    // 3, 4 and 5.
    this.选中的索引集合 = new Set(Array.from({ length: Math.abs(甲 - 乙) + 1 }, (_, 序) => 起 + 序));
    this.更新选中状态();
  }

  /** 在没选中的行上打开菜单，要复制的就是那一行。 */
  private 显示菜单(事件: MouseEvent): void {
    事件.preventDefault();
    const 索引 = this.获取日志行索引(事件.target);
    // A row that is already selected leaves the selection as it is, so the menu copies all of it.
    if (索引 !== null && !this.选中的索引集合.has(索引)) {
      this.选中范围(索引, 索引);
      this.上一个选中的索引 = 索引;
    }
    右键菜单管理器.获得实例().显示菜单(事件.clientX, 事件.clientY, [
      {
        文本: '复制',
        图标: 创建图标('copy', 14),
        禁用: this.选中的索引集合.size === 0,
        回调: () => this.复制选中日志(),
      },
    ]);
  }

  private 处理按键(事件: KeyboardEvent): void {
    // Returning early, here or for other keys, leaves the browser's own handling in place; only
    // the two handled keys reach preventDefault.
    if (!(事件.ctrlKey || 事件.metaKey) || this.正在加载) return;
    if (事件.key === 'a') this.选中范围(0, this.日志数组.length - 1);
    else if (事件.key === 'c') void this.安全执行(() => this.复制选中日志());
    else return;
    事件.preventDefault();
  }
}

function 创建日志行(文本: string): HTMLElement {
  return 创建元素('div', { 'data-log-row': 'true', children: 文本 });
}

function 是日志行(节点: Node | null): 节点 is HTMLElement {
  return 节点 instanceof HTMLElement && 节点.dataset.logRow === 'true';
}

/** 旧网页视图和非安全来源没有异步剪贴板，所以先用命令。 */
function 用命令复制(文本: string): boolean {
  // Must be read before the textarea takes the focus, so that it can be given back.
  const 原焦点 = 获得当前焦点();
  const 文本框 = 创建元素('textarea', { value: 文本, style: { position: 'fixed', left: '-9999px', top: '0' } });
  document.body.append(文本框);
  try {
    文本框.focus({ preventScroll: true });
    文本框.select();
    // False means the browser refused, and the caller then tries the asynchronous clipboard.
    return document.execCommand('copy');
  } catch (错误) {
    console.error('execCommand复制失败:', 错误);
    return false;
  } finally {
    // Runs even after the returns above, so the textarea goes away and the focus returns whether
    // or not copying worked.
    文本框.remove();
    原焦点?.focus({ preventScroll: true });
  }
}
