/*
 * Renders one native checkbox with its label and leaves value, events and row to the base class.
 */
import { 创建元素, type 样式, 组件基类 } from '../base';
import { 布尔控件, type 布尔配置 } from './boolean-field';

export type 复选框配置 = 布尔配置 & { 额外提示?: string | undefined };

export class 复选框 extends 布尔控件<复选框配置> {
  static {
    组件基类.注册组件('tovk-form-checkbox', 复选框);
  }

  constructor(配置: 复选框配置 = {}) {
    super(配置);
  }

  protected override 获得字段样式(): 样式 {
    return { opacity: this.获得禁用() ? 0.6 : 1 };
  }

  protected override 当加载时(): void {
    const { 标签, 额外提示 } = this.配置;
    // The help icon sits inside the text span, so it appears only together with a label.
    const 文字 =
      标签 &&
      创建元素('span', {
        style: { display: 'inline-flex', alignItems: 'center', gap: 'var(--间距-1)' },
        children: [标签, 额外提示 && this.创建提示图标(额外提示)],
      });
    this.显示行([this.装配字段(创建元素('input', { type: 'checkbox' })), 文字]);
  }
}
