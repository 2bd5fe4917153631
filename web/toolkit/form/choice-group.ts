/*
 * Common ground for groups of native checkboxes or radio buttons. While rendering, a subclass
 * calls 创建选项组 and supplies how an input is made and which text goes beside it. The inputs, rows
 * and container built there are kept so that later calls can reach them; before that, disabling
 * and naming only change the configuration that rendering reads.
 */
import { 创建元素, 应用宿主样式, type 样式 } from '../base';
import { 创建点击行, 获得点击光标 } from './click-row';
import { type 可缺, 同步表单控件校验状态, type 控件通用配置, 表单组件基类 } from './control';

export type 选项组配置 = 可缺<控件通用配置 & { 选项列表: readonly string[]; 额外提示: string }>;

/** 一组原生方框或圆钮：焦点在组内移动不算失焦。 */
export abstract class 选项组基类<配置 extends 选项组配置> extends 表单组件基类 {
  protected readonly 配置: 配置;
  protected 输入们: HTMLInputElement[] = [];
  private 行们: HTMLLabelElement[] = [];
  private 容器: HTMLElement | undefined;

  constructor(配置: 配置) {
    super();
    // A shallow copy, so later changes such as disabling don't reach the caller's object.
    this.配置 = { ...配置 };
  }

  设置禁用(禁用: boolean): void {
    this.配置.禁用 = 禁用;
    for (const 输入 of this.输入们) 输入.disabled = 禁用;
    for (const 行 of this.行们) 行.style.cursor = 获得点击光标(禁用);
  }

  获得禁用(): boolean {
    return this.配置.禁用 ?? false;
  }

  聚焦(): void {
    // A chosen radio button takes the focus; otherwise, and for checkboxes, the first input does.
    (this.输入们.find((输入) => 输入.type === 'radio' && 输入.checked) ?? this.输入们[0])?.focus();
  }

  设置可访问名称(名称: string): void {
    this.配置.可访问名称 = 名称;
    this.容器?.setAttribute('aria-label', 名称);
  }

  设置校验状态(错误: string | null, 描述文本列表: readonly string[]): void {
    同步表单控件校验状态(this.输入们, 错误, 描述文本列表);
  }

  /** 每次渲染调用一次；返回装着全部选项的容器。 */
  protected 创建选项组(
    角色: 'group' | 'radiogroup',
    方向样式: 样式,
    创建输入: (值: string) => HTMLInputElement,
    选项文本: (值: string) => string,
  ): HTMLElement {
    const { 选项列表 = [], 禁用 = false, 可访问名称, 元素样式, 宿主样式 } = this.配置;
    应用宿主样式(this.style, 宿主样式);
    this.输入们 = 选项列表.map((值) => {
      const 输入 = 创建输入(值);
      Object.assign(输入, { value: 值, disabled: 禁用 });
      return 输入;
    });
    this.行们 = this.输入们.map((输入) => 创建点击行(禁用, [输入, 选项文本(输入.value)], { minHeight: '28px' }));
    this.容器 = 创建元素('div', {
      role: 角色,
      'aria-label': 可访问名称,
      style: { display: 'flex', gap: 'var(--间距-2)', ...方向样式, ...元素样式 },
      children: this.行们,
    });
    // Tied to the render signal, since the shadow root outlives its contents and listeners from
    // earlier renders would repeat 失焦.
    this.shadow.addEventListener(
      'focusout',
      (事件) => {
        const 去处 = (事件 as FocusEvent).relatedTarget as Node | null;
        // relatedTarget is null when focus leaves the page; contains(null) is false, so that
        // counts as leaving too.
        if (!this.shadow.contains(去处)) this.派发事件('失焦');
      },
      { signal: this.渲染信号 },
    );
    return this.容器;
  }
}
