/*
 * Holds the state and behaviour shared by controls built around one native field. The config is
 * the lasting copy: 装配字段 moves its settings onto each new element and keeps that element in 字段.
 * The setters for disabled state and accessible name write to both, so a later render starts from
 * the same state.
 */
import { 应用宿主样式, 应用样式, type 样式 } from '../base';
import { type 可缺, 同步表单控件校验状态, type 控件通用配置, 表单组件基类 } from './control';

type 原生字段 = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

/** 只有一个原生字段的控件：协议里除了值以外的部分都在这里。 */
export abstract class 单字段控件<配置 extends 可缺<控件通用配置>, 字段 extends 原生字段> extends 表单组件基类 {
  protected readonly 配置: 配置;
  /** 首次渲染前没有。 */
  protected 字段: 字段 | undefined;

  constructor(配置: 配置) {
    super();
    // A shallow copy, so setters do not alter the caller's object; nested arrays and style objects
    // are still shared.
    this.配置 = { ...配置 };
  }

  /** 随禁用状态变化的外观；`元素样式` 总是盖在它上面。 */
  protected abstract 获得字段样式(): 样式;

  设置禁用(禁用: boolean): void {
    this.配置.禁用 = 禁用;
    if (!this.字段) return;
    this.字段.disabled = 禁用;
    // The styles are computed again because 获得字段样式 may depend on the disabled state.
    this.应用字段样式(this.字段);
  }

  获得禁用(): boolean {
    return this.配置.禁用 ?? false;
  }

  聚焦(): void {
    this.字段?.focus();
  }

  设置可访问名称(名称: string): void {
    this.配置.可访问名称 = 名称;
    this.字段?.setAttribute('aria-label', 名称);
  }

  设置校验状态(错误: string | null, 描述文本列表: readonly string[]): void {
    if (this.字段) 同步表单控件校验状态([this.字段], 错误, 描述文本列表);
  }

  /** 每次渲染的开头：把配置里的状态交给新建的字段。 */
  protected 装配字段(字段: 字段): 字段 {
    const { 禁用 = false, 可访问名称, 宿主样式 } = this.配置;
    应用宿主样式(this.style, 宿主样式);
    字段.disabled = 禁用;
    if (可访问名称 !== undefined) 字段.setAttribute('aria-label', 可访问名称);
    this.监听失焦(字段);
    this.字段 = 字段;
    this.应用字段样式(字段);
    return 字段;
  }

  protected 监听失焦(字段: 字段): void {
    字段.addEventListener('blur', () => this.派发事件('失焦'));
  }

  protected 应用字段样式(字段: 字段): void {
    应用样式(字段, { ...this.获得字段样式(), ...this.配置.元素样式 });
  }
}
