/*
 * A custom element with stacked sections that open and close by button. 展开的 holds the indexes of
 * the open sections and is the source of the state; 同步 copies it to a section's button, arrow and
 * panel. A click goes through 设置展开, which applies the rules and sends the event, while 记下 changes
 * the set and the display without one.
 */
import { css, 创建元素, 应用样式, type 样式, 组件基类 } from './base';
import { 创建图标 } from './icons';

export type 手风琴项 = {
  标题: string;
  内容: HTMLElement;
  初始展开?: boolean | undefined;
  禁用?: boolean | undefined;
};
export type 手风琴配置 = { 项列表: 手风琴项[]; 允许多项展开?: boolean | undefined };

const 外框样式: 样式 = {
  border: '1px solid var(--边框颜色)',
  borderRadius: 'var(--圆角-中)',
  background: 'var(--卡片背景颜色)',
  overflow: 'hidden',
};

const 标题样式: 样式 = {
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: 'var(--间距-3)',
  width: '100%',
  minHeight: 'var(--控件高度)',
  padding: 'var(--间距-2) var(--间距-4)',
  border: 'none',
  background: 'transparent',
  color: 'var(--文字颜色)',
  font: 'inherit',
  fontWeight: '600',
  textAlign: 'left',
  overflowWrap: 'anywhere',
};

/** 外框裁掉了超出的部分，所以焦点环画在里面。 */
const 焦点样式 = css`
  button:enabled:focus-visible {
    box-shadow: inset 0 0 0 2px var(--主色调) !important;
  }
`;

/**
 * Goes into the id prefix, so the ids that link buttons and panels differ between two accordions.
 */
let 实例序号 = 0;

/** 可折叠的几段内容。事件：切换 {索引, 展开}。 */
export class 手风琴 extends 组件基类 {
  private readonly 配置: 手风琴配置;
  private readonly 展开的 = new Set<number>();
  private readonly 标识前缀: string;
  private 按钮们: HTMLButtonElement[] = [];
  private 面板们: HTMLElement[] = [];

  static {
    组件基类.注册组件('tovk-accordion', 手风琴);
  }

  constructor(配置: 手风琴配置 = { 项列表: [] }) {
    super();
    this.配置 = 配置;
    实例序号 += 1;
    this.标识前缀 = `tovk-accordion-${实例序号}`;
    const 初始 = 配置.项列表.flatMap((项, 索引) => (项.初始展开 ? [索引] : []));
    // When only one section may be open, the first one marked wins: marks on 1 and 3 leave just 1
    // open.
    for (const 索引 of 配置.允许多项展开 ? 初始 : 初始.slice(0, 1)) this.展开的.add(索引);
  }

  protected override 当加载时(): void {
    const { 项列表 } = this.配置;
    应用样式(this, { display: 'block' });
    this.按钮们 = 项列表.map((项, 索引) => this.创建标题(项, 索引));
    this.面板们 = 项列表.map((项, 索引) => this.创建面板(项, 索引));
    this.shadow.append(
      创建元素('style', { textContent: 焦点样式 }),
      创建元素('div', { style: 外框样式, children: this.按钮们.map((按钮, 索引) => [按钮, this.面板们[索引]]) }),
    );
    // Buttons and panels are built without any open state, so this must run after both arrays are
    // filled.
    for (const 索引 of 项列表.keys()) this.同步(索引);
  }

  设置展开(索引: number, 展开: boolean): void {
    const 项 = this.配置.项列表[索引];
    // An unknown index, a disabled section or a state already reached ends here, so the event is
    // sent only for a real change.
    if (!项 || 项.禁用 || this.展开的.has(索引) === 展开) return;
    // The other sections close without events of their own. With 0 open and 2 chosen, listeners
    // get a single event for 2 and must ask 获得展开索引 for the rest. That method returns a copy, so
    // deleting from the set during the loop does not disturb it.
    if (展开 && !this.配置.允许多项展开) {
      for (const 别的 of this.获得展开索引()) this.记下(别的, false);
    }
    this.记下(索引, 展开);
    this.派发事件('切换', { 索引, 展开 });
  }

  获得展开索引(): number[] {
    return [...this.展开的];
  }

  private 记下(索引: number, 展开: boolean): void {
    if (展开) this.展开的.add(索引);
    else this.展开的.delete(索引);
    this.同步(索引);
  }

  private 同步(索引: number): void {
    const 按钮 = this.按钮们[索引];
    const 面板 = this.面板们[索引];
    // Before loading there are no elements yet; a change made then stays in the set and is drawn
    // when 当加载时 syncs every section.
    if (!按钮 || !面板) return;
    const 展开 = this.展开的.has(索引);
    按钮.setAttribute('aria-expanded', String(展开));
    按钮.querySelector('svg')?.style.setProperty('transform', 展开 ? 'rotate(180deg)' : 'none');
    面板.hidden = !展开;
  }

  private 创建标题({ 标题, 禁用 = false }: 手风琴项, 索引: number): HTMLButtonElement {
    const 箭头 = 创建图标('chevron-down', 16);
    应用样式(箭头, { transition: 'transform var(--动画-正常)' });
    return 创建元素('button', {
      id: `${this.标识前缀}-button-${索引}`,
      disabled: 禁用,
      'aria-controls': `${this.标识前缀}-panel-${索引}`,
      // The state is read at the moment of the click, because it can also change through 设置展开 or
      // through another section opening.
      onclick: () => this.设置展开(索引, !this.展开的.has(索引)),
      style: {
        ...标题样式,
        borderTop: 索引 > 0 ? '1px solid var(--边框颜色)' : 'none',
        cursor: 禁用 ? 'not-allowed' : 'pointer',
        opacity: 禁用 ? 0.55 : 1,
      },
      children: [创建元素('span', { children: 标题 }), 箭头],
    });
  }

  private 创建面板({ 内容 }: 手风琴项, 索引: number): HTMLElement {
    return 创建元素('div', {
      id: `${this.标识前缀}-panel-${索引}`,
      role: 'region',
      'aria-labelledby': `${this.标识前缀}-button-${索引}`,
      style: { padding: 'var(--间距-1) var(--间距-4) var(--间距-4)' },
      children: 内容,
    });
  }
}
