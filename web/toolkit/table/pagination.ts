/*
 * Shows previous and next buttons around the page count and reports the wanted page as an event,
 * leaving its own page unchanged. The owner answers through 更新配置, which replaces the state and
 * lets 同步状态 refresh buttons, text and focus.
 */
import { 创建元素, 应用样式, type 样式, 组件基类, 要求组件构造参数 } from '../base';
import { 普通按钮 } from '../buttons';
import { 包含元素, 获得当前焦点 } from '../overlay/focus';
import { type 分页配置, 计算总页数 } from './types';

const 外框样式: 样式 = {
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  gap: '12px',
  padding: '16px 0',
};
const 文字样式: 样式 = {
  minWidth: '0',
  margin: '0 8px',
  color: 'var(--次要文字颜色)',
  textAlign: 'center',
  textWrap: 'balance',
};

/** 只报告用户想去哪一页，由主人换页后再交来新状态。事件：页码变化 {页码}。 */
export class 分页组件 extends 组件基类 {
  private 配置: 分页配置;
  private 禁用: boolean;
  private readonly 上一页 = new 普通按钮({ 文本: '上一页', 自动加载: false, 宿主样式: { flex: 'none' } });
  private readonly 下一页 = new 普通按钮({ 文本: '下一页', 自动加载: false, 宿主样式: { flex: 'none' } });
  private readonly 页码文字 = 创建元素('span', { style: 文字样式 });
  /** 加载时按钮禁用，浏览器会拿走焦点；等能按了再还回来。 */
  private 待还焦点: 普通按钮 | null = null;

  static {
    组件基类.注册组件('tovk-pagination', 分页组件);
  }

  constructor(配置?: 分页配置, 禁用 = false) {
    super();
    this.配置 = 要求组件构造参数(配置, '分页组件');
    this.禁用 = 禁用;
    this.上一页.监听发出事件('点击', () => this.请求翻页(-1));
    this.下一页.监听发出事件('点击', () => this.请求翻页(1));
  }

  更新配置(配置: 分页配置, 禁用: boolean): void {
    this.配置 = 配置;
    this.禁用 = 禁用;
    this.同步状态();
  }

  protected override 当加载时(): void {
    应用样式(this, { display: 'block' });
    this.shadow.append(
      创建元素('div', {
        role: 'navigation',
        ariaLabel: '表格分页',
        style: 外框样式,
        children: [this.上一页, this.页码文字, this.下一页],
      }),
    );
    this.同步状态();
  }

  private 同步状态(): void {
    const { 当前页码, 总数量 } = this.配置;
    const 总页数 = 计算总页数(this.配置);
    // The focus is read before the loop below disables buttons, because afterwards it may be gone.
    const 有焦点的 = [this.上一页, this.下一页].find((按钮) => 按钮 === this.shadow.activeElement);
    if (有焦点的) this.待还焦点 = 有焦点的;
    for (const [按钮, 到头了] of [
      [this.上一页, 当前页码 <= 1],
      [this.下一页, 当前页码 >= 总页数],
    ] as const) {
      const 禁用 = 到头了 || this.禁用;
      if (禁用 !== 按钮.获得禁用()) 按钮.设置禁用(禁用);
    }
    // 窄屏上只在这几段之间换行。
    const 整段 = (文字: string) => 创建元素('span', { style: { whiteSpace: 'nowrap' }, children: 文字 });
    this.页码文字.replaceChildren(
      整段(`第 ${当前页码} 页 /`),
      ' ',
      整段(`共 ${总页数} 页`),
      ' ',
      整段(`(总共 ${总数量} 条)`),
    );
    // While still disabled, 待还焦点 is kept for a later update.
    if (!this.禁用) this.还回焦点();
  }

  private 还回焦点(): void {
    const 按钮 = this.待还焦点;
    this.待还焦点 = null;
    const 现在的 = 获得当前焦点();
    // If the focus has since moved to something outside this component, it is not pulled back.
    if (!按钮 || (现在的 && !包含元素(this, 现在的))) return;
    const 另一个 = 按钮 === this.上一页 ? this.下一页 : this.上一页;
    // After arriving at the last page 下一页 stays disabled, so 上一页 takes the focus; with a single
    // page neither does.
    [按钮, 另一个].find((项) => !项.获得禁用())?.按钮聚焦();
  }

  private 请求翻页(变化: number): void {
    const { 当前页码 } = this.配置;
    // The target is clamped to the existing pages: on page 5 of 5, a step of 1 gives 5 again and
    // no event is sent.
    const 目标 = Math.min(计算总页数(this.配置), Math.max(1, 当前页码 + 变化));
    if (目标 !== 当前页码) this.派发事件('页码变化', { 页码: 目标 });
  }
}
