/*
 * Shows a column of native checkboxes whose value is the list of ticked texts. Until inputs exist
 * the configured list is the value; after that the boxes are, and each change is copied back to
 * the configuration for the next render.
 */
import { 创建元素, 组件基类 } from '../base';
import { 选项组基类, type 选项组配置 } from './choice-group';

export type 复选框组配置 = 选项组配置 & { 选中值列表?: readonly string[] | undefined };

/** 几个文字里选若干个；值按选项的顺序。事件：`变化`、`失焦`。 */
export class 复选框组 extends 选项组基类<复选框组配置> {
  static {
    组件基类.注册组件('tovk-form-checkbox-group', 复选框组);
  }

  constructor(配置: 复选框组配置 = {}) {
    super(配置);
  }

  获得值(): string[] {
    return this.获得选中值列表();
  }

  设置值(值: readonly string[]): void {
    if (Array.isArray(值)) this.设置选中值列表(值);
  }

  获得选中值列表(): string[] {
    if (this.输入们.length === 0) return [...(this.配置.选中值列表 ?? [])];
    return this.输入们.filter((输入) => 输入.checked).map((输入) => 输入.value);
  }

  设置选中值列表(列表: readonly string[]): void {
    this.配置.选中值列表 = [...列表];
    // A value that matches no option ticks nothing and is gone at the next read.
    for (const 输入 of this.输入们) 输入.checked = 列表.includes(输入.value);
  }

  protected override 当加载时(): void {
    const { 选中值列表 = [], 额外提示 } = this.配置;
    const 容器 = this.创建选项组(
      'group',
      { flexDirection: 'column', alignItems: 'flex-start' },
      (值) => 创建元素('input', { type: 'checkbox', checked: 选中值列表.includes(值) }),
      (值) => 值,
    );
    // Change events bubble up from the boxes, so one listener serves the whole group.
    容器.addEventListener('change', () => {
      const 新值 = this.获得选中值列表();
      this.配置.选中值列表 = 新值;
      this.派发事件('变化', 新值);
    });
    if (额外提示) 容器.append(创建元素('div', { children: this.创建提示图标(额外提示) }));
    this.shadow.append(容器);
  }
}
