/*
 * Provides the single-line, password, number and self-growing text controls on top of a shared
 * text control. Each creates its native field on loading and hands it to the base class for
 * wiring. Until then the value comes from the configuration; afterwards the native field is what
 * counts. Where Enter matters, the control turns the key into its own event and stops the
 * browser's default.
 */
import { 创建元素, type 样式, 组件基类 } from '../base';
import type { 可缺 } from './control';
import { 文字控件, type 文字配置, 是确认回车, 转文本 } from './text-field';

export type 普通输入框配置 = 文字配置 & 可缺<{ 类型: string; 自动完成: AutoFill }>;
export type 密码输入框配置 = Omit<普通输入框配置, '类型'>;
export type 数字输入框配置 = 文字配置<number | null> & 可缺<{ 最小值: string; 最大值: string; 步长: string }>;
export type 自动伸缩文本框配置 = 文字配置 & 可缺<{ 回车提交: boolean }>;

/** 单行文本。事件：`输入`、`变化`、`失焦`、`回车`。 */
export class 普通输入框 extends 文字控件<string, 普通输入框配置> {
  static {
    组件基类.注册组件('tovk-form-input', 普通输入框);
  }

  constructor(配置: 普通输入框配置 = {}) {
    super(配置);
  }

  获得值(): string {
    return this.字段?.value ?? 转文本(this.配置.值);
  }

  /** 写着不合 `类型` 的内容，例如数字框里的“5-”；那时的值是空文字。 */
  是否读不出(): boolean {
    return this.字段?.validity.badInput ?? false;
  }

  protected override 当加载时(): void {
    const { 值, 占位符 = '', 类型 = 'text', 自动完成 } = this.配置;
    const 字段 = this.装配字段(
      创建元素('input', { type: 类型, value: 转文本(值), placeholder: 占位符, autocomplete: 自动完成 }),
    );
    字段.addEventListener('keydown', (事件) => {
      if (!是确认回车(事件)) return;
      // 听者可能关掉浮层、把焦点交还给按钮；不拦住的话同一下回车又会按下它。
      事件.preventDefault();
      this.派发事件('回车');
    });
    this.shadow.append(字段);
  }
}

/** 看不见内容的单行文本，其余与 `普通输入框` 相同。 */
export class 密码输入框 extends 普通输入框 {
  static {
    组件基类.注册组件('tovk-form-password', 密码输入框);
  }

  constructor(配置: 密码输入框配置 = {}) {
    // The type comes after the spread, so it wins even if the configuration object carries one at
    // run time.
    super({ ...配置, 类型: 'password' });
  }
}

/** 值是数字；没有填成数字时是 null。事件：`输入`、`变化`、`失焦`。 */
export class 数字输入框 extends 文字控件<number | null, 数字输入框配置> {
  static {
    组件基类.注册组件('tovk-form-number', 数字输入框);
  }

  constructor(配置: 数字输入框配置 = {}) {
    super(配置);
  }

  获得值(): number | null {
    if (!this.字段) return this.配置.值 ?? null;
    // An empty or half-typed number such as "5-" reads as NaN and becomes null, while a typed 0
    // stays 0.
    const 数字 = this.字段.valueAsNumber;
    return Number.isNaN(数字) ? null : 数字;
  }

  protected override 当加载时(): void {
    // A step of "any" keeps decimals from counting as a step mismatch when no step is configured.
    const { 值, 占位符 = '', 最小值 = '', 最大值 = '', 步长 = 'any' } = this.配置;
    this.shadow.append(
      this.装配字段(
        创建元素('input', {
          type: 'number',
          value: 转文本(值),
          placeholder: 占位符,
          min: 最小值,
          max: 最大值,
          step: 步长,
        }),
      ),
    );
  }
}

/** 不可见的镜子与文本框同在一格，由它撑出高度：不用测量，宽度变了也对。 */
const 同格: 样式 = { gridArea: '1 / 1' };
/**
 * The mirror gets these styles too; wrapping, padding and line height must be the same in both, or
 * the mirror's height would not fit the text.
 */
const 多行样式: 样式 = {
  height: 'auto',
  minHeight: 'var(--控件高度)',
  padding: '12px var(--间距-3)',
  lineHeight: 'var(--行高-正文)',
  whiteSpace: 'pre-wrap',
  overflowWrap: 'anywhere',
  resize: 'none',
};

/** 高度随内容增长。`回车提交` 时回车派发 `回车`，Shift+回车换行。事件：`输入`、`变化`、`失焦`、`回车`。 */
export class 自动伸缩文本框 extends 文字控件<string, 自动伸缩文本框配置, HTMLTextAreaElement> {
  private readonly 镜子 = 创建元素('div', { 'aria-hidden': 'true' });

  static {
    组件基类.注册组件('tovk-form-textarea', 自动伸缩文本框);
  }

  constructor(配置: 自动伸缩文本框配置 = {}) {
    super(配置);
  }

  获得值(): string {
    return this.字段?.value ?? 转文本(this.配置.值);
  }

  override 设置值(值: string): void {
    super.设置值(值);
    // Writing the value from code fires no input event, so the mirror has to be updated by hand,
    // after the base class has stored the text.
    if (this.字段) this.照镜子(this.字段);
  }

  protected override 获得字段样式(): 样式 {
    return { ...super.获得字段样式(), ...多行样式, ...同格 };
  }

  protected override 应用字段样式(字段: HTMLTextAreaElement): void {
    super.应用字段样式(字段);
    // Replaces the mirror's whole inline style, so hiding it must come afterwards or it would
    // become visible again. visibility keeps its space in the layout, which display: none would
    // not.
    this.镜子.style.cssText = 字段.style.cssText;
    this.镜子.style.visibility = 'hidden';
  }

  protected override 当加载时(): void {
    const { 值, 占位符 = '' } = this.配置;
    const 字段 = this.装配字段(创建元素('textarea', { value: 转文本(值), placeholder: 占位符, rows: 1 }));
    字段.addEventListener('input', () => this.照镜子(字段));
    字段.addEventListener('keydown', (事件) => {
      if (!this.配置.回车提交 || !是确认回车(事件) || 事件.shiftKey) return;
      事件.preventDefault();
      this.派发事件('回车');
    });
    this.照镜子(字段);
    this.shadow.append(创建元素('div', { style: { display: 'grid' }, children: [字段, this.镜子] }));
  }

  /**
   * An empty field is measured by its placeholder, so a long one is shown in full. For "a" plus a
   * newline, the added space makes the mirror two lines high.
   */
  private 照镜子(字段: HTMLTextAreaElement): void {
    // 末尾的换行要有东西跟着才占一行。
    this.镜子.textContent = `${字段.value || 字段.placeholder} `;
  }
}
