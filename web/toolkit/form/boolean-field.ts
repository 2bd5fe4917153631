/*
 * Shared behaviour of controls built around one native checkbox. Configuration and box are kept in
 * step: setting a value writes both, and a user's change is stored before the event goes out. A
 * subclass fits its box with 装配字段 and passes it to 显示行.
 */
import { 应用样式 } from '../base';
import { 创建点击行, 获得点击光标 } from './click-row';
import type { 可缺, 控件通用配置 } from './control';
import { 单字段控件 } from './single-field';

export type 布尔配置 = 可缺<控件通用配置 & { 值: boolean; 标签: string }>;

/** 复选框与开关的共同部分：一行里有一个原生方框，点哪里都切换。事件：`变化`、`失焦`。 */
export abstract class 布尔控件<配置 extends 布尔配置> extends 单字段控件<配置, HTMLInputElement> {
  private 行: HTMLLabelElement | undefined;

  获得值(): boolean {
    // Until the box exists, the configured value answers.
    return this.字段?.checked ?? this.配置.值 ?? false;
  }

  设置值(值: boolean): void {
    this.配置.值 = 值;
    if (this.字段) this.字段.checked = 值;
    // Assigning checked fires no change event, so the redraw is called here and listeners hear no
    // 变化.
    this.同步视觉状态();
  }

  override 设置禁用(禁用: boolean): void {
    super.设置禁用(禁用);
    if (this.行) this.行.style.cursor = 获得点击光标(禁用);
  }

  /** 原生方框自己会显示状态；不用它的外观的控件在这里画。 */
  同步视觉状态(): void {}

  protected override 装配字段(字段: HTMLInputElement): HTMLInputElement {
    字段.checked = this.配置.值 ?? false;
    字段.addEventListener('change', () => {
      this.配置.值 = 字段.checked;
      this.同步视觉状态();
      this.派发事件('变化', 字段.checked);
    });
    return super.装配字段(字段);
  }

  /** `元素样式` 盖在整行上，不在方框上。 */
  protected override 应用字段样式(字段: HTMLInputElement): void {
    应用样式(字段, this.获得字段样式());
  }

  protected 显示行(内容: Parameters<typeof 创建点击行>[1]): void {
    this.行 = 创建点击行(this.获得禁用(), 内容, this.配置.元素样式);
    this.shadow.append(this.行);
  }
}
