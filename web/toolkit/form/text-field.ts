/*
 * Gives typed controls their shared editing path. An input or change event makes the subclass's
 * 获得值 read the field, and the result is stored in the config before it is sent out. 设置值 goes the
 * other way and writes the value as text.
 */
import type { 样式 } from '../base';
import { type 可缺, type 控件通用配置, 获得表单控件基础样式 } from './control';
import { 单字段控件 } from './single-field';

export type 文字配置<值 = string> = 可缺<控件通用配置 & { 值: 值; 占位符: string }>;

/** 能打字的控件：每次编辑都存进配置，所以重新渲染不会丢字。 */
export abstract class 文字控件<
  值,
  配置 extends 文字配置<值>,
  字段 extends HTMLInputElement | HTMLTextAreaElement = HTMLInputElement,
> extends 单字段控件<配置, 字段> {
  protected readonly 光标: string = 'text';

  abstract 获得值(): 值;

  设置值(值: 值): void {
    this.配置.值 = 值;
    // Setting a field's value from code fires no native event, so neither 输入 nor 变化 is sent.
    if (this.字段) this.字段.value = 转文本(值);
  }

  protected override 获得字段样式(): 样式 {
    return { ...获得表单控件基础样式({ 禁用: this.获得禁用(), 光标: this.光标 }), padding: '0 var(--间距-3)' };
  }

  protected override 装配字段(字段: 字段): 字段 {
    字段.addEventListener('input', () => this.报告编辑('输入'));
    字段.addEventListener('change', () => this.报告编辑('变化'));
    return super.装配字段(字段);
  }

  private 报告编辑(事件: '输入' | '变化'): void {
    const 值 = this.获得值();
    this.配置.值 = 值;
    this.派发事件(事件, 值);
  }
}

/** 数据库的行可能带来空值和数字。 */
export function 转文本(值: unknown): string {
  // Only null and undefined become ''; 0 stays '0'.
  return 值 === null || 值 === undefined ? '' : String(值);
}

/** 输入法用回车选字时不算回车；有的浏览器这时已报告选完了字，只有键码 229 认得出。 */
export function 是确认回车(事件: KeyboardEvent): boolean {
  return 事件.key === 'Enter' && !事件.isComposing && 事件.keyCode !== 229;
}
