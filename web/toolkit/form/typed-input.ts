/*
 * Wraps one native input whose type is fixed at construction, leaving editing, storage and change
 * events to the text control base.
 */
import { 创建元素, 组件基类 } from '../base';
import type { 可缺 } from './control';
import { 文字控件, type 文字配置, 转文本 } from './text-field';

export type 类型输入框配置 = Omit<文字配置, '占位符'> &
  可缺<{ 只读: boolean; 最小值: string | number; 最大值: string | number; 步长: string | number }>;

/** 一个指定类型的原生输入框，例如 time、month、color。事件：`输入`、`变化`、`焦点`、`失焦`。 */
export class 类型输入框 extends 文字控件<string, 类型输入框配置> {
  protected override readonly 光标 = 'pointer';
  private readonly 模式: string;

  static {
    组件基类.注册组件('tovk-form-typed-input', 类型输入框);
  }

  constructor(模式 = 'text', 配置: 类型输入框配置 = {}) {
    super(配置);
    this.模式 = 模式;
  }

  获得值(): string {
    // The live field wins, so a correction by the browser is seen: a range input with maximum 10
    // that is given 15 returns '10'.
    return this.字段?.value ?? 转文本(this.配置.值);
  }

  protected override 当加载时(): void {
    // A limit left out becomes '', which the browser treats as the type's default.
    const { 值, 只读 = false, 最小值, 最大值, 步长 } = this.配置;
    const 字段 = 创建元素('input', {
      type: this.模式,
      readOnly: 只读,
      min: 转文本(最小值),
      max: 转文本(最大值),
      step: 转文本(步长),
    });
    // 范围和步长要先就位，否则滑块会按默认的范围修改值。
    字段.value = 转文本(值);
    字段.addEventListener('focus', () => this.派发事件('焦点'));
    this.shadow.append(this.装配字段(字段));
  }
}
