/*
 * Keeps the index of the current tab, matches it with the address bar, works out keyboard moves
 * and puts the state on buttons and panels. The tab list is fetched through a function each time,
 * so checks use the list as it is now. Switching changes only the index and the address; the
 * elements are updated by a separate function.
 */
import { 组件基类 } from './base';

export type 标签页 = { 标签: string; 标识?: string | undefined };

let 前缀序号 = 0;

export function 创建标签页标识前缀(): string {
  前缀序号 += 1;
  return `tovk-tabs-${前缀序号}`;
}

/** 哪一页是当前页；有路由键时与地址栏的查询参数保持一致。 */
export class 标签页状态管理器 {
  private 当前索引 = 0;
  private readonly 路由键: string | undefined;
  private readonly 获得标签页列表: () => readonly 标签页[];

  constructor(路由键: string | undefined, 获得标签页列表: () => readonly 标签页[]) {
    this.路由键 = 路由键;
    this.获得标签页列表 = 获得标签页列表;
  }

  从路由同步(): void {
    const 值 = this.路由键 === undefined ? null : new URLSearchParams(location.search).get(this.路由键);
    if (值 === null) return;
    const 列表 = this.获得标签页列表();
    const 按标识 = 列表.findIndex((项) => 项.标识 === 值);
    // An identifier wins over a number: a tab whose 标识 is "2" is found before index 2 is tried.
    // Text that does not start with a number gives NaN, finds no tab and leaves the index alone.
    const 索引 = 按标识 >= 0 ? 按标识 : Number.parseInt(值, 10);
    if (列表[索引]) this.当前索引 = 索引;
  }

  获得当前索引(): number {
    return this.当前索引;
  }

  切换(索引: number): 标签页 | null {
    const 标签页 = this.获得标签页列表()[索引];
    if (!标签页 || 索引 === this.当前索引) return null;
    this.当前索引 = 索引;
    if (this.路由键 !== undefined) this.写入路由(this.路由键, 标签页.标识 ?? String(索引));
    return 标签页;
  }

  计算键盘目标({ key }: KeyboardEvent, 当前: number, 方向: string): number | null {
    const 数量 = this.获得标签页列表().length;
    const [后退键, 前进键] = 方向 === 'horizontal' ? ['ArrowLeft', 'ArrowRight'] : ['ArrowUp', 'ArrowDown'];
    if (数量 === 0) return null;
    if (key === 'Home') return 0;
    if (key === 'End') return 数量 - 1;
    // Adding 数量 keeps the result from going negative: from tab 0 of 3, back gives 2.
    if (key === 后退键) return (当前 - 1 + 数量) % 数量;
    if (key === 前进键) return (当前 + 1) % 数量;
    return null;
  }

  /** 换标签页不留下历史；原来的历史状态属于导航，要留着。 */
  private 写入路由(键: string, 值: string): void {
    const 查询 = new URLSearchParams(location.search);
    查询.set(键, 值);
    history.replaceState(history.state, '', `${location.pathname}?${查询}${location.hash}`);
  }
}

export function 需要重建标签按钮(旧列表: readonly 标签页[], 新列表: readonly 标签页[]): boolean {
  return 旧列表 !== 新列表;
}

export function 同步标签页选择状态(按钮: HTMLElement, 面板: HTMLElement, 选中: boolean, 显示值: string): void {
  按钮.setAttribute('aria-selected', String(选中));
  // Only the selected button is in the Tab order; one with -1 can still be focused by script.
  按钮.tabIndex = 选中 ? 0 : -1;
  面板.hidden = !选中;
  面板.style.display = 选中 ? 显示值 : 'none';
}

/** 依次刷新里面最外层的组件；组件里的组件由它自己负责。 */
export async function 刷新标签页内容(元素: Element): Promise<void> {
  if (元素 instanceof 组件基类) return 元素.刷新();
  for (const 子 of 元素.children) await 刷新标签页内容(子);
}
