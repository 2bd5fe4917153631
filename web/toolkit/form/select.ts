/*
 * Implements a single-choice native select whose value is read from the config until the element
 * exists and from the element afterwards. Loading builds the options, applies the stored value,
 * hooks up the events and passes the element to 装配字段 for its disabled state and styles. Replacing
 * the option list later swaps the options inside the same element and settles the value again.
 */
import { css, 创建元素, type 样式, 组件基类 } from '../base';
import { type 可缺, type 控件通用配置, 获得表单控件基础样式, type 选项 } from './control';
import { 创建下拉箭头 } from './dropdown-panel';
import { 单字段控件 } from './single-field';

export type 下拉框配置 = 可缺<
  控件通用配置 & { 值: string; 选项列表: readonly 选项[]; 占位符: string; 额外提示: string }
>;

/** 还没选时与其他控件的占位文字同色；选项本身不跟着变淡。 */
const 占位样式 = css`
  select:has(> option[value=""]:disabled:checked) {
    color: var(--占位文字) !important;
  }
  option {
    color: var(--文字颜色);
    background: var(--主要背景颜色);
  }
`;

/** 单选下拉框的全部行为；子类只决定外观。事件：`变化`、`焦点`、`失焦`。 */
export abstract class 下拉框基类 extends 单字段控件<下拉框配置, HTMLSelectElement> {
  constructor(配置: 下拉框配置 = {}) {
    super(配置);
  }

  protected abstract 获得下拉框样式对象(): 样式;

  获得值(): string {
    return this.字段?.value ?? this.配置.值 ?? '';
  }

  设置值(值: string): void {
    this.配置.值 = 值;
    if (this.字段) this.字段.value = 值;
  }

  /** 原来的值不在新选项里时清空，并派发 `变化`。 */
  设置选项列表(选项列表: readonly 选项[]): void {
    // Read first, because replacing the options makes the browser choose a selection of its own.
    const 原值 = this.获得值();
    this.配置.选项列表 = 选项列表;
    // Before the first render just the list is stored; the value is not checked against it and no
    // event goes out.
    if (!this.字段) return;
    this.字段.replaceChildren(...this.创建选项们());
    // With 'b' chosen and a new list where 'b' is disabled, the result is false: the value becomes
    // '' and 变化 is sent with ''.
    const 仍可选 = 原值 !== '' && 选项列表.some(({ 值, 禁用 }) => 值 === 原值 && !禁用);
    this.字段.value = 仍可选 ? 原值 : '';
    this.配置.值 = this.字段.value;
    if (this.配置.值 !== 原值) this.派发事件('变化', this.配置.值);
  }

  protected override 获得字段样式(): 样式 {
    return this.获得下拉框样式对象();
  }

  protected override 当加载时(): void {
    const { 值, 额外提示 } = this.配置;
    const 字段 = 创建元素('select', { children: this.创建选项们() });
    // Must come after the options exist, since a select can only take a value that one of its
    // options has. Left undefined, the placeholder stays selected, or without one the browser's
    // own choice.
    if (值 !== undefined) 字段.value = 值;
    字段.addEventListener('change', () => {
      this.配置.值 = 字段.value;
      this.派发事件('变化', 字段.value);
    });
    字段.addEventListener('focus', () => this.派发事件('焦点'));
    this.shadow.append(
      创建元素('style', { textContent: 占位样式 }),
      创建元素('div', {
        style: { display: 'flex', alignItems: 'center', gap: '4px', width: '100%' },
        children: [
          创建元素('div', {
            style: { position: 'relative', flex: '1', minWidth: '0' },
            children: [this.装配字段(字段), 创建下拉箭头()],
          }),
          额外提示 && this.创建提示图标(额外提示),
        ],
      }),
    );
  }

  private 创建选项们(): HTMLOptionElement[] {
    const { 占位符, 选项列表 = [] } = this.配置;
    const 选项们 = 选项列表.map(({ 值, 文本, 禁用 = false }) =>
      创建元素('option', { value: 值, disabled: 禁用, children: 文本 }),
    );
    if (!占位符) return 选项们;
    const 占位 = 创建元素('option', {
      value: '',
      disabled: true,
      selected: true,
      style: { color: 'var(--次要文字颜色)' },
      children: 占位符,
    });
    return [占位, ...选项们];
  }
}

export class 普通下拉框 extends 下拉框基类 {
  static {
    组件基类.注册组件('tovk-form-select-default', 普通下拉框);
  }

  protected override 获得下拉框样式对象(): 样式 {
    return {
      ...获得表单控件基础样式({ 禁用: this.获得禁用(), 光标: 'pointer' }),
      appearance: 'none',
      padding: '0 36px 0 var(--间距-3)',
      textOverflow: 'ellipsis',
    };
  }
}
