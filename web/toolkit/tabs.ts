/*
 * Shows a row of tab buttons with one visible panel beneath it. 添加标签页 takes a tab and its panel
 * together, and their shared index ties button, panel and ids to each other. The current index
 * lives in the state manager: clicks, keys and 设置当前索引 ask it to switch first, and only when it
 * returns true does 同步 redraw buttons and panels from that index. Clicks and keys also emit 切换; a
 * switch made by code stays silent.
 */
import { css, 创建元素, 应用样式, type 样式, 组件基类 } from './base';
import { 创建标签页标识前缀, 同步标签页选择状态, type 标签页, 标签页状态管理器, 需要重建标签按钮 } from './tabs-state';

export type 标签页配置 = {
  /** 把当前页记在地址栏的这个查询参数里。 */
  路由键?: string | undefined;
};

const 宿主样式: 样式 = { display: 'flex', flexDirection: 'column', minWidth: '0', minHeight: '0', height: '100%' };

const 标签行样式: 样式 = {
  display: 'flex',
  gap: 'var(--间距-1)',
  flex: 'none',
  padding: 'var(--间距-1)',
  overflowX: 'auto',
  borderRadius: 'var(--圆角-中)',
  background: 'var(--tab-头部背景)',
  scrollbarWidth: 'none',
};

const 面板样式: 样式 = { flex: '1 1 auto', minWidth: '0', minHeight: '0', paddingTop: 'var(--间距-3)' };

const 标签样式 = css`
  button {
    flex: 1 0 auto;
    min-height: 40px;
    padding: 0 var(--间距-4);
    border: 1px solid transparent;
    border-radius: 12px;
    background: transparent;
    color: var(--tab-未激活文字);
    font: inherit;
    font-weight: 600;
    white-space: nowrap;
    cursor: pointer;
    transition:
      background-color var(--动画-快),
      color var(--动画-快);
  }
  @media (hover: hover) {
    button:hover {
      background: var(--tab-悬浮背景);
      color: var(--tab-悬浮文字);
    }
  }
  button[aria-selected="true"] {
    border-color: var(--tab-激活边框);
    background: var(--主要背景颜色);
    color: var(--tab-激活文字);
    box-shadow: var(--tab-阴影);
  }
`;

/** 一行标签下面一次显示一页。事件：切换 {当前索引}，只在用户换页时。 */
export class 横向tab组件 extends 组件基类 {
  private readonly 标识前缀 = 创建标签页标识前缀();
  private readonly 状态: 标签页状态管理器;
  private readonly 标签行 = 创建元素('div', { role: 'tablist', style: 标签行样式 });
  private 标签页们: readonly 标签页[] = [];
  private 已建标签页们: readonly 标签页[] = [];
  private readonly 面板们: HTMLElement[] = [];
  private 按钮们: HTMLButtonElement[] = [];

  static {
    组件基类.注册组件('tovk-tabs', 横向tab组件);
  }

  constructor(配置: 标签页配置 = {}) {
    super();
    // Passed as a function because 标签页们 is replaced on each addition, and the manager has to see
    // the latest list.
    this.状态 = new 标签页状态管理器(配置.路由键, () => this.标签页们);
    this.标签行.addEventListener('keydown', (事件) => this.处理按键(事件));
  }

  protected override 当加载时(): void {
    应用样式(this, 宿主样式);
    this.shadow.append(创建元素('style', { textContent: 标签样式 }), this.标签行, ...this.面板们);
    this.同步();
  }

  添加标签页(标签页: 标签页, 面板: HTMLElement): void {
    // Read before the push, so the first page gets 0 and its ids end in -0, matching the button
    // 创建标签按钮 makes for index 0.
    const 序号 = this.面板们.length;
    const 外框 = 创建元素('div', {
      id: `${this.标识前缀}-panel-${序号}`,
      role: 'tabpanel',
      'aria-labelledby': `${this.标识前缀}-tab-${序号}`,
      style: 面板样式,
      children: 面板,
    });
    // A new array, since pushing in place would also change 已建标签页们 and hide the difference from
    // 同步.
    this.标签页们 = [...this.标签页们, 标签页];
    this.面板们.push(外框);
    // 地址栏指的那一页可能现在才加进来。
    this.状态.从路由同步();
    // Before mounting, the frame just waits in 面板们 until 当加载时 appends it.
    if (!this.标签行.isConnected) return;
    this.shadow.append(外框);
    this.同步();
  }

  设置当前索引(索引: number): void {
    if (this.状态.切换(索引)) this.同步();
  }

  private 由用户切换(索引: number): void {
    if (!this.状态.切换(索引)) return;
    this.同步();
    this.派发事件('切换', { 当前索引: 索引 });
  }

  private 处理按键(事件: KeyboardEvent): void {
    const 目标 = this.状态.计算键盘目标(事件, this.状态.获得当前索引(), 'horizontal');
    if (目标 === null) return;
    事件.preventDefault();
    this.由用户切换(目标);
    // Focus comes after 同步, which may have replaced the buttons.
    this.按钮们[目标]?.focus();
  }

  private 同步(): void {
    if (需要重建标签按钮(this.已建标签页们, this.标签页们)) {
      this.按钮们 = this.标签页们.map(({ 标签 }, 索引) => this.创建标签按钮(标签, 索引));
      this.标签行.replaceChildren(...this.按钮们);
      this.已建标签页们 = this.标签页们;
    }
    const 当前 = this.状态.获得当前索引();
    for (const [索引, 面板] of this.面板们.entries()) {
      const 按钮 = this.按钮们[索引];
      if (按钮) 同步标签页选择状态(按钮, 面板, 索引 === 当前, 'block');
    }
    this.露出当前标签(this.按钮们[当前]);
  }

  /** 只横向滚动标签行，不动页面。 */
  private 露出当前标签(按钮: HTMLElement | undefined): void {
    if (!按钮) return;
    const { offsetLeft, offsetWidth } = 按钮;
    const { clientWidth } = this.标签行;
    // Centres the button: 300 px into the row and 80 wide, in a row 360 wide, it gives 300 − 140 =
    // 160. Near the start the result is negative and the browser clamps it to 0.
    const 中间 = offsetLeft - this.标签行.offsetLeft - (clientWidth - offsetWidth) / 2;
    this.标签行.scrollLeft = 中间;
  }

  private 创建标签按钮(标签: string, 索引: number): HTMLButtonElement {
    return 创建元素('button', {
      id: `${this.标识前缀}-tab-${索引}`,
      role: 'tab',
      'aria-controls': `${this.标识前缀}-panel-${索引}`,
      onclick: () => this.由用户切换(索引),
      children: 标签,
    });
  }
}
