/*
 * Shows a button that opens a panel of options to tick, and keeps the selection in hidden
 * checkboxes, one per option row. Before the rows exist the configuration holds the value; once
 * rendered, the checkboxes are read and the configuration is updated alongside so that a new
 * rendering can start from it. User toggles and list refreshes pass through the same reading step
 * and announce the result, while writes from code stay silent. Opening, closing and placing the
 * panel are shared with a separate panel object that calls back here.
 */
import { 创建元素, 应用宿主样式, 应用样式, type 样式, 组件基类 } from '../base';
import { 创建图标 } from '../icons';
import { 按键换焦点 } from '../overlay/focus';
import { 双语 } from '../texts/pair';
import { 获得点击光标 } from './click-row';
import {
  type 可缺,
  同步表单控件校验状态,
  控件样式,
  type 控件通用配置,
  监看失焦,
  获得表单控件基础样式,
  type 选项,
} from './control';
import { 下拉面板, 选项样式 } from './dropdown-panel';

export type 多选下拉框配置 = 可缺<
  Omit<控件通用配置, '元素样式'> & { 选项列表: readonly 选项[]; 值: readonly string[]; 占位符: string }
>;

/** `输入` 看不见，只用来记住是否选中。 */
type 选项行 = { 元素: HTMLElement; 输入: HTMLInputElement; 标记: SVGElement; 本身禁用: boolean };

const 面板最大高度 = 200;
const 面板样式: 样式 = {
  borderRadius: 'var(--圆角-小)',
  background: 'var(--实色卡片背景)',
};
const 行样式: 样式 = { ...选项样式, display: 'flex', alignItems: 'center', gap: 'var(--间距-2)' };

let 面板数量 = 0;

/** 按钮打开一列可勾选的选项；值按选项的顺序。事件：`变化`、`失焦`、`打开`。 */
export class 多选下拉框 extends 组件基类 {
  private readonly 配置: 多选下拉框配置;
  private readonly 面板id: string;
  private 选项列表: readonly 选项[];
  private 行们: 选项行[] = [];
  private 按钮: HTMLButtonElement | undefined;
  private 显示元素: HTMLElement | undefined;
  private 面板: 下拉面板 | undefined;

  static {
    组件基类.注册组件('tovk-form-multi-select', 多选下拉框);
  }

  constructor(配置: 多选下拉框配置 = {}) {
    super();
    this.采用样式(控件样式);
    this.配置 = { ...配置 };
    this.选项列表 = [...(配置.选项列表 ?? [])];
    面板数量 += 1;
    this.面板id = `multi-select-panel-${面板数量}`;
  }

  获得值(): string[] {
    // No rows means not yet loaded or no options, and then the configured value is returned as
    // given. With rows the order follows the options: ['乙', '甲'] over the options 甲, 乙 reads back
    // as ['甲', '乙'].
    if (this.行们.length === 0) return [...(this.配置.值 ?? [])];
    return this.获得选中输入列表().map((输入) => 输入.value);
  }

  设置值(值: readonly string[]): void {
    // Values without a matching option are kept here although no row shows them, so they can still
    // become selected when 刷新列表 runs before loading.
    this.配置.值 = [...值];
    for (const 行 of this.行们) {
      行.输入.checked = 值.includes(行.输入.value);
      this.同步选项外观(行);
    }
    this.更新显示文本();
  }

  设置禁用(禁用: boolean): void {
    this.配置.禁用 = 禁用;
    // Runs before the button check, and both work from the configuration, so a call made before
    // loading takes effect when the elements are created.
    for (const 行 of this.行们) this.同步选项禁用(行);
    if (!this.按钮) return;
    this.按钮.disabled = 禁用;
    应用样式(this.按钮, this.获得按钮样式());
    if (禁用) void this.安全执行(() => this.关闭面板());
  }

  获得禁用(): boolean {
    return this.配置.禁用 ?? false;
  }

  聚焦(): void {
    this.按钮?.focus();
  }

  设置可访问名称(名称: string): void {
    this.配置.可访问名称 = 名称;
    this.同步名称();
  }

  设置校验状态(错误: string | null, 描述文本列表: readonly string[]): void {
    // Nothing is stored when the button is missing, so the caller has to apply the state again
    // after loading.
    if (!this.按钮) return;
    同步表单控件校验状态([this.按钮, ...this.行们.map((行) => 行.元素)], 错误, 描述文本列表);
  }

  获得选中输入列表(): HTMLInputElement[] {
    return this.行们.map((行) => 行.输入).filter((输入) => 输入.checked);
  }

  仍在展开状态(): boolean {
    return this.面板?.是否打开() ?? false;
  }

  打开面板(聚焦选项: boolean): void {
    if (!this.面板 || this.面板.是否打开()) return;
    this.面板.打开({ 请求关闭: () => this.关闭面板(), 位置更新: () => this.更新面板位置() });
    this.派发事件('打开');
    // A listener to 打开 may have closed the panel already, hence the second look. With nothing
    // selected the index is -1 and focus falls to the first row.
    if (聚焦选项 && this.仍在展开状态()) this.聚焦选项(this.行们.findIndex((行) => 行.输入.checked));
  }

  async 关闭面板(): Promise<void> {
    await this.面板?.关闭();
  }

  /** 原来选中而新列表没有的会掉出去，那时派发 `变化`。 */
  刷新列表(选项列表: readonly 选项[]): void {
    // Must be read before the rows are replaced, since the selection lives in their checkboxes.
    const 旧值 = this.获得值();
    this.配置.值 = 旧值;
    this.配置.选项列表 = 选项列表;
    this.选项列表 = [...选项列表];
    // Before loading there is nothing to render, so the new list is just stored and no event goes
    // out.
    if (!this.面板) return;
    this.渲染选项列表();
    const 新值 = this.获得值();
    this.配置.值 = 新值;
    // Order counts as well: if 甲 and 乙 are both selected and the new list puts 乙 first, the value
    // changes from ['甲', '乙'] to ['乙', '甲'] and the event fires.
    if (新值.length !== 旧值.length || 新值.some((值, 序号) => 值 !== 旧值[序号])) this.派发事件('变化', 新值);
    if (this.仍在展开状态()) this.更新面板位置();
  }

  /** 下面放不下而上面更宽敞时向上打开，四周至少留 8 像素。 */
  更新面板位置(): void {
    if (!this.按钮 || !this.面板) return;
    const { 元素 } = this.面板;
    const 按钮框 = this.按钮.getBoundingClientRect();
    const 宽 = Math.min(按钮框.width, window.innerWidth - 16);
    // The width is applied before the height is read, because it decides how option texts wrap.
    元素.style.width = `${Math.max(0, 宽)}px`;
    // scrollHeight leaves out the borders; the difference between offsetHeight and clientHeight
    // adds them, giving the height the panel would need without scrolling.
    const 内容高 = 元素.scrollHeight + 元素.offsetHeight - 元素.clientHeight;
    const 下方 = window.innerHeight - 按钮框.bottom - 4 - 8;
    const 上方 = 按钮框.top - 4 - 8;
    // In a 600 px high window with the button from 500 to 540, there are 48 px below and 488
    // above. A panel of 180 px does not fit below, so it opens upward with its top at 500 - 180 -
    // 4 = 316.
    const 向上 = 下方 < Math.min(面板最大高度, 内容高) && 上方 > 下方;
    // At least 80 px are kept even when neither side has that much room; the panel then scrolls
    // inside and may overlap the button.
    const 最大高 = Math.max(80, Math.min(面板最大高度, 向上 ? 上方 : 下方));
    const 上边 = 向上 ? 按钮框.top - Math.min(内容高, 最大高) - 4 : 按钮框.bottom + 4;
    应用样式(元素, {
      maxHeight: `${最大高}px`,
      left: `${Math.max(8, Math.min(按钮框.left, window.innerWidth - 宽 - 8))}px`,
      top: `${Math.max(8, 上边)}px`,
    });
  }

  更新显示文本(): void {
    if (!this.显示元素) return;
    const 数量 = this.获得选中输入列表().length;
    const 占位符 = this.配置.占位符 ?? 双语('-- 点击选择 --', '-- Select --');
    const 已选 = 双语(`已选 ${数量} 项`, `${数量} selected`);
    this.显示元素.textContent = 数量 > 0 ? 已选 : 占位符;
    this.显示元素.style.color = 数量 > 0 ? '' : 'var(--占位文字)';
  }

  protected override 当加载时(): void {
    应用宿主样式(this.style, this.配置.宿主样式);
    const 显示元素 = 创建元素('span', {
      style: { flex: '1', minWidth: '0', overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' },
    });
    const 按钮 = 创建元素('button', {
      disabled: this.获得禁用(),
      style: this.获得按钮样式(),
      children: 显示元素,
    });
    const 面板 = new 下拉面板(按钮, this.面板id, 面板样式);
    面板.元素.setAttribute('aria-multiselectable', 'true');
    按钮.addEventListener('click', () => {
      按钮.focus(); // 有的浏览器点按钮不给焦点，关闭面板后焦点就无处可回
      if (this.仍在展开状态()) void this.安全执行(() => this.关闭面板());
      else this.打开面板(false);
    });
    按钮.addEventListener('keydown', (事件) => this.处理按钮键盘(事件));
    面板.元素.addEventListener('keydown', (事件) => this.处理选项键盘(事件));
    const 外框 = 创建元素('div', { style: { position: 'relative' }, children: [按钮, 面板.箭头, 面板.元素] });
    监看失焦(this, 外框, () => {
      void this.安全执行(() => this.关闭面板());
      this.派发事件('失焦');
    });
    this.注册清理(() => this.关闭面板());
    // The fields are set before the two calls that follow, because both reach the button and panel
    // through them and would silently skip elements that are not there.
    this.按钮 = 按钮;
    this.显示元素 = 显示元素;
    this.面板 = 面板;
    this.同步名称();
    this.渲染选项列表();
    this.shadow.append(外框);
  }

  private 渲染选项列表(): void {
    // Selection is restored from the configuration, so callers must store the current value there
    // before rendering again.
    const 已选 = new Set(this.配置.值);
    this.行们 = this.选项列表.map(({ 值, 文本, 禁用 = false }) => {
      const 输入 = 创建元素('input', { type: 'checkbox', hidden: true, value: 值, checked: 已选.has(值) });
      const 标记 = 创建图标('check', 16);
      标记.style.color = 'var(--主色调)';
      const 元素 = 创建元素('div', { role: 'option', tabIndex: -1, style: 行样式, children: [输入, 标记, 文本] });
      const 行 = { 元素, 输入, 标记, 本身禁用: 禁用 };
      // Puts focus on the row itself, so that the next key press finds it as the active element.
      元素.addEventListener('pointerdown', () => 元素.focus());
      元素.addEventListener('click', () => this.切换选项(行));
      this.同步选项禁用(行);
      this.同步选项外观(行);
      return 行;
    });
    this.面板?.元素.replaceChildren(...this.行们.map((行) => 行.元素));
    this.更新显示文本();
  }

  private 切换选项(行: 选项行): void {
    // The hidden checkbox carries the combined disabled state of control and option, so this one
    // test covers mouse and keyboard alike.
    if (行.输入.disabled) return;
    行.输入.checked = !行.输入.checked;
    this.同步选项外观(行);
    this.更新显示文本();
    const 新值 = this.获得值();
    // Stored before the event, so a listener that refreshes the list starts from the new
    // selection.
    this.配置.值 = 新值;
    this.派发事件('变化', 新值);
  }

  private 同步选项外观({ 元素, 输入, 标记 }: 选项行): void {
    元素.setAttribute('aria-selected', String(输入.checked));
    元素.style.background = 输入.checked ? 'var(--主色调-极淡)' : 'transparent';
    标记.style.opacity = 输入.checked ? '1' : '0';
  }

  private 同步选项禁用({ 元素, 输入, 本身禁用 }: 选项行): void {
    // The option's own flag is kept apart from the control's, so enabling the control again does
    // not enable an option that was disabled by itself.
    const 禁用 = this.获得禁用() || 本身禁用;
    输入.disabled = 禁用;
    元素.setAttribute('aria-disabled', String(禁用));
    应用样式(元素, { cursor: 获得点击光标(禁用), color: 禁用 ? 'var(--次要文字颜色)' : 'var(--文字颜色)' });
  }

  private 同步名称(): void {
    const { 可访问名称 } = this.配置;
    // Without a configured name the button keeps its visible text as its name; the panel has no
    // such text and gets a general label.
    if (可访问名称 !== undefined) this.按钮?.setAttribute('aria-label', 可访问名称);
    const 面板名 = 双语(`${可访问名称 ?? '多选'}选项`, `${可访问名称 ?? 'Multi-select'} options`);
    this.面板?.元素.setAttribute('aria-label', 面板名);
  }

  private 获得按钮样式(): 样式 {
    return {
      ...获得表单控件基础样式({ 禁用: this.获得禁用(), 光标: 'pointer' }),
      display: 'flex',
      alignItems: 'center',
      padding: '0 36px 0 var(--间距-3)',
      textAlign: 'left',
      userSelect: 'none',
    };
  }

  private 处理按钮键盘(事件: KeyboardEvent): void {
    if (!['Enter', ' ', 'ArrowDown'].includes(事件.key)) return;
    // Without this, Enter or Space would also click the button, and that click would close the
    // panel just opened.
    事件.preventDefault();
    if (this.仍在展开状态()) this.聚焦选项(0);
    else this.打开面板(true);
  }

  private 处理选项键盘(事件: KeyboardEvent): void {
    // Focus inside a shadow tree is seen from its own root; document.activeElement would give the
    // host instead.
    const 行 = this.行们.find(({ 元素 }) => 元素 === this.shadow.activeElement);
    if (!行) return;
    if ([' ', 'Enter'].includes(事件.key)) this.切换选项(行);
    else if (
      !按键换焦点(
        事件,
        this.行们.map(({ 元素 }) => 元素),
      )
    )
      return;
    // Reached when the key was used here; other keys returned earlier and keep their normal
    // effect.
    事件.preventDefault();
  }

  /** 没有这个序号时是第一个。 */
  private 聚焦选项(序号: number): void {
    // With an empty list there is no first row either, and focus stays where it is.
    (this.行们[序号] ?? this.行们[0])?.元素.focus();
  }
}
