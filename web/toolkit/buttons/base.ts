/*
 * Shared button behaviour around one native button kept for the element's whole life. Setters
 * change the private configuration and then resync either state (disabled, ARIA, styles) or
 * content (icon or spinner, text), so they also work before the element is attached. A click runs
 * the configured handler under a re-entry guard, shows the spinner unless that is turned off, and
 * dispatches an event on success. Subclasses supply the colours and may extend the style object.
 */
import { css, 创建元素, 创建共用样式, 应用样式, type 样式, 组件基类 } from '../base';
import { 寄存焦点 } from '../overlay/focus';

type 按钮尺寸 = '紧凑' | '默认' | '宽松';
export type 按钮颜色 = { 背景: string; 文字: string; 边框: string };

export type 按钮配置 = {
  文本?: string;
  图标?: HTMLElement | SVGElement;
  尺寸?: 按钮尺寸;
  禁用?: boolean;
  加载中?: boolean;
  /** 点击处理函数运行时自动转圈；只有明确写 false 才关闭。 */
  自动加载?: boolean;
  点击处理函数?: (事件: MouseEvent) => void | Promise<void>;
  标题?: string;
  ariaLabel?: string;
  id?: string;
  /** 内部原生按钮的样式，最后覆盖。 */
  元素样式?: 样式;
  宿主样式?: 样式;
  ref?: (按钮: 按钮基类) => void;
};

const 尺寸样式: Record<按钮尺寸, 样式> = {
  紧凑: { minHeight: 'var(--控件高度-紧凑)', padding: '6px var(--间距-2)' },
  默认: { minHeight: 'var(--控件高度)', padding: '8px var(--间距-3)' },
  宽松: { minHeight: '44px', padding: '8px var(--间距-4)' },
};

const 外观: 样式 = {
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 'var(--间距-2)',
  boxSizing: 'border-box',
  minWidth: '0',
  maxWidth: '100%',
  height: 'auto',
  borderRadius: 'var(--圆角-中)',
  font: 'inherit',
  fontWeight: '500',
  lineHeight: 'var(--行高-紧凑)',
  overflowWrap: 'anywhere',
  transition: 'filter var(--动画-快), box-shadow var(--动画-快), transform var(--动画-快)',
};

const 前缀样式: 样式 = { display: 'inline-flex', flex: 'none' };

/** 行内样式写不出的状态；减弱动效由影子根的基础样式负责。 */
const 状态样式 = 创建共用样式(css`
  @media (hover: hover) {
    button:enabled:hover {
      filter: brightness(0.96);
    }
  }
  button:enabled:active {
    transform: scale(0.97);
  }
  .转圈 {
    box-sizing: border-box;
    width: 14px;
    height: 14px;
    border: 2px solid currentColor;
    border-right-color: transparent;
    border-radius: 50%;
    animation: 转圈 700ms linear infinite;
  }
  @keyframes 转圈 {
    to {
      transform: rotate(360deg);
    }
  }
`);

/**
 * 所有按钮的共同行为：点击处理函数运行期间自动转圈，也不会再次运行。
 * 事件：点击（处理函数顺利结束之后）。
 */
export abstract class 按钮基类 extends 组件基类 {
  protected readonly 配置: 按钮配置;
  private 正在执行 = false;
  private readonly 按钮元素 = 创建元素('button', {
    onclick: (事件: MouseEvent) => {
      事件.preventDefault();
      // The handler's errors end in the base class's report, since no caller awaits a click.
      void this.安全执行(() => this.执行点击(事件));
    },
  });
  private readonly 前缀元素 = 创建元素('span', { style: 前缀样式 });
  private 文本元素: HTMLSpanElement | undefined;

  constructor(配置: 按钮配置 = {}) {
    super();
    this.采用样式(状态样式);
    // A shallow copy, so setters never change the caller's object. An explicit undefined overrides
    // these defaults, which is why later reads fall back again.
    this.配置 = { 自动加载: true, 尺寸: '默认', ...配置 };
    this.按钮元素.append(this.前缀元素);
    // Runs before the subclass's own field initialisers and before the element is attached.
    配置.ref?.(this);
  }

  protected abstract 获得颜色(): 按钮颜色;

  protected override 当加载时(): void {
    const { id, ariaLabel, 宿主样式 } = this.配置;
    应用样式(this, { display: 'inline-flex', minWidth: '0', maxWidth: '100%', ...宿主样式 });
    if (id !== undefined) this.id = id;
    if (ariaLabel !== undefined) this.按钮元素.ariaLabel = ariaLabel;
    this.按钮元素.title = this.配置.标题 ?? '';
    this.同步状态();
    this.同步内容();
    // Each render empties the shadow root, so the same button is put back with its state intact.
    this.shadow.append(this.按钮元素);
  }

  设置禁用(禁用: boolean): void {
    this.配置.禁用 = 禁用;
    this.同步状态();
  }

  获得禁用(): boolean {
    return this.配置.禁用 ?? false;
  }

  设置加载中(加载中: boolean): void {
    if (加载中 === this.获得加载中()) return;
    this.配置.加载中 = 加载中;
    this.同步状态();
    this.同步内容();
  }

  获得加载中(): boolean {
    return this.配置.加载中 ?? false;
  }

  设置文本(文本: string): void {
    this.配置.文本 = 文本;
    this.同步内容();
  }

  设置标题(标题: string): void {
    this.配置.标题 = 标题;
    this.按钮元素.title = 标题;
  }

  设置图标(图标?: HTMLElement | SVGElement): void {
    if (图标) this.配置.图标 = 图标;
    else delete this.配置.图标;
    this.同步内容();
  }

  获得按钮元素(): HTMLButtonElement {
    return this.按钮元素;
  }

  按钮聚焦(): void {
    this.按钮元素.focus();
  }

  protected 获得按钮样式对象(): 样式 {
    const { 背景, 文字, 边框 } = this.获得颜色();
    const 禁用 = this.获得实际禁用();
    return {
      ...外观,
      ...尺寸样式[this.配置.尺寸 ?? '默认'],
      background: 背景,
      color: 文字,
      border: `1px solid ${边框}`,
      cursor: 禁用 ? 'not-allowed' : 'pointer',
      opacity: 禁用 ? '0.55' : '1',
    };
  }

  private 获得实际禁用(): boolean {
    return this.获得禁用() || this.获得加载中();
  }

  private async 执行点击(事件: MouseEvent): Promise<void> {
    // The running flag matters when the spinner is off: the button then stays enabled and a second
    // click would reach the handler.
    if (this.获得实际禁用() || this.正在执行) return;
    const { 点击处理函数, 自动加载 } = this.配置;
    const 转圈 = 自动加载 !== false && 点击处理函数 !== undefined;
    // Must come before loading is switched on, because that disables the button, and a disabled
    // button cannot hold focus.
    const 还焦点 = 寄存焦点(this);
    this.正在执行 = true;
    if (转圈) this.设置加载中(true);
    try {
      // Nothing above awaits, so the handler starts while the click is still being dispatched and
      // can stop its propagation.
      await 点击处理函数?.(事件);
      // A throwing or rejecting handler skips this event; the state is still restored below.
      this.派发事件('点击');
    } finally {
      this.正在执行 = false;
      if (转圈) this.设置加载中(false);
      还焦点();
    }
  }

  private 同步状态(): void {
    const 禁用 = this.获得实际禁用();
    this.按钮元素.disabled = 禁用;
    this.按钮元素.ariaBusy = String(this.获得加载中());
    this.按钮元素.ariaDisabled = String(禁用);
    // The configured element styles are spread last and win over size and colour.
    应用样式(this.按钮元素, { ...this.获得按钮样式对象(), ...this.配置.元素样式 });
  }

  private 同步内容(): void {
    const { 图标, 文本 } = this.配置;
    const 前缀 = this.获得加载中() ? this.创建加载指示器() : 图标;
    // The spinner takes the icon's place; the icon stays in the configuration and returns when
    // loading ends.
    this.前缀元素.replaceChildren(...(前缀 ? [前缀] : []));
    // The prefix has an inline display value, so hiding it relies on the important display rule
    // for hidden elements in the shared base styles.
    this.前缀元素.hidden = !前缀;
    // Undefined leaves the text as it is, while an empty string clears it.
    if (文本 === undefined) return;
    if (!this.文本元素) {
      this.文本元素 = 创建元素('span');
      this.按钮元素.append(this.文本元素);
    }
    this.文本元素.textContent = 文本;
  }

  private 创建加载指示器(): HTMLElement {
    return 创建元素('span', { className: '转圈' });
  }
}
