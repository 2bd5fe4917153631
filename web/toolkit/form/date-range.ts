/*
 * Pairs two native date inputs into one control whose value is a start and end tuple. Before
 * rendering, the configuration holds the state; loading builds the fields from it, and from then
 * on the fields are what the value is read from. Setters write to both, so they work at either
 * time. Edits bubble up to the row, which stores the new pair and sends it out as one event.
 */
import { 创建元素, 应用宿主样式, 应用样式, type 样式, 组件基类 } from '../base';
import { 双语, 选择语言文案 } from '../texts/pair';
import {
  type 可缺,
  同步表单控件校验状态,
  type 控件通用配置,
  监看失焦,
  获得表单控件基础样式,
  表单组件基类,
} from './control';

/** 开始与结束，形如 2026-01-31，都可以是空文字。 */
export type 日期范围 = [开始: string, 结束: string];
export type 日期范围框配置 = 可缺<控件通用配置 & { 值: Readonly<日期范围>; 最小值: string; 最大值: string }>;

/** 两个日期字段；不检查先后。事件：`变化`、`失焦`。 */
export class 日期范围框 extends 表单组件基类 {
  private readonly 配置: 日期范围框配置;
  /** 开始、结束；首次渲染前为空。 */
  private 字段们: HTMLInputElement[] = [];

  static {
    组件基类.注册组件('tovk-form-date-range', 日期范围框);
  }

  constructor(配置: 日期范围框配置 = {}) {
    super();
    // Copied because the setters write into it; the caller's object keeps its own properties.
    this.配置 = { ...配置 };
  }

  获得值(): 日期范围 {
    const [开始, 结束] = this.字段们;
    const 值 = this.配置.值;
    // Uses ?? so that a rendered but cleared field yields '' and doesn't fall back to the
    // configured date.
    return [开始?.value ?? 值?.[0] ?? '', 结束?.value ?? 值?.[1] ?? ''];
  }

  设置值(值: Readonly<日期范围>): void {
    this.配置.值 = [...值];
    this.字段们.forEach((字段, 序号) => {
      字段.value = 值[序号] ?? '';
    });
  }

  设置禁用(禁用: boolean): void {
    this.配置.禁用 = 禁用;
    for (const 字段 of this.字段们) {
      字段.disabled = 禁用;
      // Background, cursor and opacity depend on the disabled flag, so the style is computed again
      // after the flag has been stored.
      应用样式(字段, this.获得字段样式());
    }
  }

  获得禁用(): boolean {
    return this.配置.禁用 ?? false;
  }

  聚焦(): void {
    this.字段们[0]?.focus();
  }

  设置可访问名称(名称: string): void {
    this.配置.可访问名称 = 名称;
    this.同步名称();
  }

  设置校验状态(错误: string | null, 描述文本列表: readonly string[]): void {
    同步表单控件校验状态(this.字段们, 错误, 描述文本列表);
  }

  protected override 当加载时(): void {
    const { 值, 最小值 = '', 最大值 = '', 宿主样式 } = this.配置;
    应用宿主样式(this.style, 宿主样式);
    const 创建字段 = (序号: 0 | 1) =>
      创建元素('input', {
        type: 'date',
        value: 值?.[序号] ?? '',
        min: 最小值,
        max: 最大值,
        disabled: this.获得禁用(),
        style: this.获得字段样式(),
      });
    const 开始 = 创建字段(0);
    const 结束 = 创建字段(1);
    this.字段们 = [开始, 结束];
    this.同步名称();
    const 分隔 = 双语('至', 'to');
    const 行 = 创建元素('div', {
      style: {
        display: 'grid',
        gridTemplateColumns: 'minmax(0, 1fr) auto minmax(0, 1fr)',
        alignItems: 'center',
        gap: 'var(--间距-2)',
      },
      children: [开始, 创建元素('span', { style: { color: 'var(--次要文字颜色)' }, children: 分隔 }), 结束],
    });
    // One listener serves both fields, since change events bubble; whichever field was edited, the
    // event carries the full pair.
    行.addEventListener('change', () => {
      const 新值 = this.获得值();
      this.配置.值 = 新值;
      this.派发事件('变化', 新值);
    });
    监看失焦(this, 行, () => this.派发事件('失焦'));
    this.shadow.append(行);
  }

  /**
   * The configured element style is spread last, so it wins over the shared look and the padding
   * set here.
   */
  private 获得字段样式(): 样式 {
    return {
      ...获得表单控件基础样式({ 禁用: this.获得禁用(), 光标: 'pointer' }),
      minWidth: '0',
      padding: '0 var(--间距-2)',
      ...this.配置.元素样式,
    };
  }

  private 同步名称(): void {
    const { 可访问名称 } = this.配置;
    // The given name gets a suffix for each end: without a name the labels are 日期范围开始 and 日期范围结束,
    // or 'Date range start' and 'Date range end'.
    const 名称们 = 选择语言文案(
      () => ['开始', '结束'].map((端) => `${可访问名称 ?? '日期范围'}${端}`),
      () => ['start', 'end'].map((端) => `${可访问名称 ?? 'Date range'} ${端}`),
    );
    this.字段们.forEach((字段, 序号) => {
      字段.setAttribute('aria-label', 名称们[序号] ?? '');
    });
  }
}
