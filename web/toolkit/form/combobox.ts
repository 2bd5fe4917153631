/*
 * Combines a text field with a dropdown of options from a given list or a lookup command. Focus,
 * clicks, typing and arrow keys lead to 执行查询, which opens the panel and fills it by local
 * filtering or by a load that can be aborted. Option data and elements share their indexes, and
 * the active index is reset whenever the panel is refilled. Leaving, Escape or a close request
 * puts the chosen option's text back into the field.
 */
import { 创建元素, 应用样式, type 样式, 组件基类 } from '../base';
import { 是中止错误 } from '../contracts/abort';
import { 双语 } from '../texts/pair';
import { 获得点击光标 } from './click-row';
import { 可取消等待, type 可缺, type 控件通用配置, 监看失焦, 获得表单控件基础样式, type 选项 } from './control';
import { 下拉面板, 选项样式 } from './dropdown-panel';
import { 单字段控件 } from './single-field';

type 加载选项命令 = (文字: string, 选项: { 信号: AbortSignal }) => Promise<readonly 选项[]>;

export type 可搜索下拉框配置 = 可缺<
  控件通用配置 & {
    值: string;
    选项列表: readonly 选项[];
    /** 给出后，显示的选项由它查来，不再筛选 `选项列表`。 */
    加载选项命令: 加载选项命令;
    查询防抖毫秒: number;
    占位符: string;
    空状态文本: string;
  }
>;

const 面板最大高度 = 240;
const 面板样式: 样式 = {
  maxHeight: `${面板最大高度}px`,
  borderRadius: 'var(--圆角-中)',
  background: 'var(--实色卡片背景)',
};
let 面板数量 = 0;

/**
 * 打字查找、从中选一个。打的字只是查询，值只由选择和 `设置值` 改变。
 * 事件：`变化`、`焦点`、`失焦`、`搜索`（打的字）、`加载失败`。
 */
export class 可搜索下拉框 extends 单字段控件<可搜索下拉框配置, HTMLInputElement> {
  private readonly 面板标识: string;
  private 全部选项: readonly 选项[];
  private 当前选项: readonly 选项[] = [];
  /**
   * Runs parallel to 当前选项 while options are shown. It is empty while a message is shown, so the
   * arrow keys have nothing to move to.
   */
  private 选项元素列表: HTMLElement[] = [];
  private 活动索引 = -1;
  private 查询控制器: AbortController | undefined;
  private 面板: 下拉面板 | undefined;
  /** 后来的查询可能不再带着选中的那一项。 */
  private 已选选项: 选项 | undefined;
  /**
   * True from a keystroke until the display text is restored; meanwhile the field holds a query,
   * not the chosen text.
   */
  private 正在键入 = false;

  static {
    组件基类.注册组件('tovk-form-combobox', 可搜索下拉框);
  }

  constructor(配置: 可搜索下拉框配置 = {}) {
    super(配置);
    this.全部选项 = [...(配置.选项列表 ?? [])];
    面板数量 += 1;
    this.面板标识 = `tovk-combobox-list-${面板数量}`;
  }

  获得值(): string {
    return this.配置.值 ?? '';
  }

  设置值(值: string): void {
    this.配置.值 = 值;
    this.同步显示文本();
  }

  override 设置禁用(禁用: boolean): void {
    super.设置禁用(禁用);
    if (禁用) this.关闭面板();
  }

  override 设置可访问名称(名称: string): void {
    super.设置可访问名称(名称);
    this.同步面板名称();
  }

  设置选项列表(选项列表: readonly 选项[]): void {
    this.配置.选项列表 = 选项列表;
    this.全部选项 = [...选项列表];
    this.应用本地筛选(this.字段?.value ?? '');
    // 主人常常在听到 `搜索` 后换选项，那时不能抹掉用户正在打的字。
    if (!this.正在键入) this.同步显示文本();
  }

  /** 每次查询取消前一次，所以只有最后一次能填面板。 */
  async 执行查询(文字: string, 防抖: boolean): Promise<void> {
    this.查询控制器?.abort();
    const 控制器 = new AbortController();
    const 信号 = 控制器.signal;
    this.查询控制器 = 控制器;
    // Opened before anything is loaded, so the loading message can be seen.
    this.打开面板();
    const { 加载选项命令, 查询防抖毫秒 = 200 } = this.配置;
    if (!加载选项命令) return this.应用本地筛选(文字);
    this.渲染消息(双语('正在加载选项', 'Loading options'), 'status');
    try {
      // Only typing waits; focus, clicks and arrow keys pass false and load at once.
      if (防抖) await this.等待防抖(查询防抖毫秒, 信号);
      const 结果 = await 加载选项命令(文字, { 信号 });
      // A command may ignore the signal and still resolve, and its late answer must not overwrite
      // a newer one.
      if (信号.aborted) return;
      this.当前选项 = [...结果];
      this.渲染选项();
    } catch (错误) {
      // Being overtaken is no failure; without this the error message would cover the newer
      // query's panel.
      if (信号.aborted || 是中止错误(错误, 信号)) return;
      this.渲染消息(双语('选项加载失败', "Couldn't load options"), 'alert');
      this.派发事件('加载失败', 错误);
    }
  }

  打开面板(): void {
    if (!this.字段 || !this.面板 || this.面板.是否打开()) return;
    this.面板.打开({
      关闭后恢复焦点: false,
      位置更新: () => this.更新面板位置(),
      请求关闭: () => {
        this.关闭面板();
        this.同步显示文本();
      },
    });
    this.字段.focus({ preventScroll: true });
    // 面板总在下面；靠近屏幕底边时先把字段滚上来，选项才看得见。
    const 下方 = window.innerHeight - this.字段.getBoundingClientRect().bottom;
    // In a window 800px high with the field ending at 600px, 200 is less than 252, so the field is
    // scrolled to the middle.
    if (下方 < 面板最大高度 + 12) this.字段.scrollIntoView({ block: 'center' });
  }

  关闭面板(): void {
    // The active option is about to disappear, so the field must stop pointing at it.
    this.字段?.removeAttribute('aria-activedescendant');
    void this.安全执行(() => this.面板?.关闭());
  }

  更新面板位置(): void {
    if (!this.字段 || !this.面板) return;
    const { left, bottom, width } = this.字段.getBoundingClientRect();
    // In a window 400px wide, a field 300px wide starting at 350px keeps its width, and left
    // becomes min(350, 92) = 92, which leaves 8px at the right edge.
    const 宽 = Math.min(width, window.innerWidth - 16);
    应用样式(this.面板.元素, {
      width: `${宽}px`,
      left: `${Math.max(8, Math.min(left, window.innerWidth - 宽 - 8))}px`,
      top: `${Math.min(window.innerHeight - 8, bottom + 4)}px`,
    });
  }

  protected override 获得字段样式(): 样式 {
    return {
      ...获得表单控件基础样式({ 禁用: this.获得禁用(), 光标: 'text' }),
      padding: '0 36px 0 var(--间距-3)',
      textOverflow: 'ellipsis',
    };
  }

  protected override 当加载时(): void {
    const 占位符 = this.配置.占位符 ?? 双语('请输入关键字', 'Type to search');
    const 字段 = 创建元素('input', {
      type: 'text',
      placeholder: 占位符,
      autocomplete: 'off',
      'aria-autocomplete': 'list',
    });
    const 面板 = new 下拉面板(字段, this.面板标识, 面板样式);
    // 按在面板上时焦点留在输入框。
    面板.元素.addEventListener('mousedown', (事件) => 事件.preventDefault());
    this.面板 = 面板;
    const 外框 = 创建元素('div', {
      style: { position: 'relative' },
      children: [this.装配字段(字段), 面板.箭头, 面板.元素],
    });
    this.监听字段(字段);
    // A query still running at teardown is aborted so that its answer can't fill a panel no longer
    // in use.
    this.注册清理(() => {
      this.查询控制器?.abort();
      this.关闭面板();
    });
    this.同步面板名称();
    this.同步显示文本();
    // Fills the panel without opening it, which 执行查询 would do.
    this.应用本地筛选('');
    this.shadow.append(外框);
  }

  protected override 监听失焦(字段: HTMLInputElement): void {
    监看失焦(this, 字段, () => {
      this.关闭面板();
      this.同步显示文本();
      this.派发事件('失焦');
    });
  }

  private 监听字段(字段: HTMLInputElement): void {
    // Asks with an empty text because the field shows the chosen option, and searching for that
    // would hide the other choices.
    const 查询全部 = () => void this.执行查询('', false);
    字段.addEventListener('focus', () => {
      this.派发事件('焦点');
      // Selecting is put off because the rest of a mouse click could undo it. By then focus may
      // have moved or typing begun, hence the checks.
      setTimeout(() => {
        if (this.shadow.activeElement === 字段 && !this.正在键入) 字段.select();
      });
      查询全部();
    });
    字段.addEventListener('click', () => {
      // Covers a click on a field that kept its focus after the panel closed, when no focus event
      // comes.
      if (this.面板?.是否打开()) return;
      if (!this.正在键入) 字段.select();
      查询全部();
    });
    字段.addEventListener('input', () => {
      // Set before 搜索 goes out: a listener may replace the options right away, and 设置选项列表 would
      // otherwise restore the old text.
      this.正在键入 = true;
      this.派发事件('搜索', 字段.value);
      void this.执行查询(字段.value, true);
    });
    字段.addEventListener('keydown', (事件) => this.处理键盘(事件));
  }

  private 处理键盘(事件: KeyboardEvent): void {
    // While an input method is composing, Enter and the arrows belong to its candidate list.
    if (事件.isComposing || !this.面板) return;
    const 开着 = this.面板.是否打开();
    if (事件.key === 'ArrowDown' || 事件.key === 'ArrowUp') {
      事件.preventDefault();
      if (开着) this.移动活动选项(事件.key === 'ArrowDown' ? 1 : -1);
      else void this.执行查询('', false);
    } else if (事件.key === 'Enter' && 开着) {
      const 选项 = this.当前选项[this.活动索引];
      // With no active option Enter isn't held back and keeps its usual effect; on a disabled one
      // it is swallowed without choosing.
      if (!选项) return;
      事件.preventDefault();
      if (!选项.禁用) this.选择项(选项);
    } else if (事件.key === 'Escape' && (开着 || this.正在键入)) {
      // 没有可放弃的就不拦，让外面的对话框能关。
      事件.preventDefault();
      this.关闭面板();
      this.同步显示文本();
    }
  }

  /** 跳过禁用的选项；全都禁用时停在其中一个上，回车也选不了它。 */
  private 移动活动选项(步: 1 | -1): void {
    const 数量 = this.选项元素列表.length;
    if (数量 === 0) return;
    // With 5 options and none active, Up starts from 0 and lands on (0 - 1 + 5) % 5 = 4, the last;
    // Down starts from -1 and lands on 0.
    let 索引 = this.活动索引 < 0 && 步 < 0 ? 0 : this.活动索引;
    for (let 次数 = 0; 次数 < 数量; 次数 += 1) {
      索引 = (索引 + 步 + 数量) % 数量;
      if (!this.当前选项[索引]?.禁用) break;
    }
    this.活动索引 = 索引;
    // Repaints the whole list, since the option left behind has to lose its highlight as well.
    for (const 序号 of this.选项元素列表.keys()) this.同步选项背景(序号);
    const 元素 = this.选项元素列表[索引];
    if (!元素) return;
    this.字段?.setAttribute('aria-activedescendant', 元素.id);
    元素.scrollIntoView({ block: 'nearest' });
  }

  private 选择项(选项: 选项): void {
    // Compared before the value is overwritten. Choosing the same option again sends no 变化 but
    // still closes the panel.
    const 变了 = 选项.值 !== this.获得值();
    this.配置.值 = 选项.值;
    this.已选选项 = 选项;
    this.同步显示文本();
    if (变了) this.派发事件('变化', 选项.值);
    this.关闭面板();
  }

  private 同步显示文本(): void {
    const 值 = this.获得值();
    this.正在键入 = false;
    // The remembered option comes last, so a newer text for the same value wins. A value found
    // nowhere leaves the field empty.
    this.已选选项 = [...this.全部选项, ...this.当前选项, this.已选选项].find((选项) => 选项?.值 === 值);
    if (this.字段) this.字段.value = this.已选选项?.文本 ?? '';
  }

  private 同步面板名称(): void {
    const { 可访问名称 } = this.配置;
    const 名称 = 双语(`${可访问名称 ?? '可搜索选择'}选项`, `${可访问名称 ?? 'Search'} options`);
    this.面板?.元素.setAttribute('aria-label', 名称);
  }

  private 应用本地筛选(文字: string): void {
    const 关键字 = 文字.trim().toLowerCase();
    // An empty keyword is contained in every text, so it keeps the full list.
    this.当前选项 = this.全部选项.filter(({ 文本 }) => 文本.toLowerCase().includes(关键字));
    this.渲染选项();
  }

  private 渲染选项(): void {
    if (!this.面板) return;
    if (this.当前选项.length === 0) {
      const 空状态文本 = this.配置.空状态文本 ?? 双语('暂无匹配选项', 'No matching options');
      return this.渲染消息(空状态文本, 'status');
    }
    const 元素们 = this.当前选项.map((选项, 序号) => this.创建选项元素(选项, 序号));
    this.填入面板(元素们, 元素们);
  }

  private 渲染消息(文本: string, 角色: 'status' | 'alert'): void {
    const 消息 = 创建元素('div', {
      role: 角色,
      style: { ...选项样式, color: 'var(--次要文字颜色)' },
      children: 文本,
    });
    this.填入面板([消息], []);
  }

  private 填入面板(内容: HTMLElement[], 选项元素们: HTMLElement[]): void {
    // The old index would point into elements that are being replaced.
    this.活动索引 = -1;
    this.字段?.removeAttribute('aria-activedescendant');
    this.选项元素列表 = 选项元素们;
    this.面板?.元素.replaceChildren(...内容);
    this.更新面板位置();
  }

  private 创建选项元素(选项: 选项, 序号: number): HTMLElement {
    const { 值, 文本, 禁用 = false } = 选项;
    const 已选 = 值 === this.获得值();
    const 元素 = 创建元素('div', {
      id: `${this.面板标识}-option-${序号}`,
      role: 'option',
      'aria-selected': 已选,
      'aria-disabled': 禁用,
      style: {
        ...选项样式,
        cursor: 获得点击光标(禁用),
        color: 禁用 ? 'var(--次要文字颜色)' : 'inherit',
        background: 已选 ? 'var(--主色调-极淡)' : 'transparent',
      },
      children: 文本,
    });
    // Disabled options stay visible but get no hover or click handlers.
    if (禁用) return 元素;
    元素.addEventListener('pointerenter', () => {
      元素.style.background = 'var(--选中背景颜色)';
    });
    // The colour is worked out afresh, because the option may be active or chosen by the time the
    // pointer leaves.
    元素.addEventListener('pointerleave', () => this.同步选项背景(序号));
    元素.addEventListener('click', () => this.选择项(选项));
    return 元素;
  }

  private 同步选项背景(序号: number): void {
    const 元素 = this.选项元素列表[序号];
    if (!元素) return;
    const 已选 = this.当前选项[序号]?.值 === this.获得值();
    // The active highlight takes precedence over the tint of the chosen option.
    if (序号 === this.活动索引) 元素.style.background = 'var(--选中背景颜色)';
    else 元素.style.background = 已选 ? 'var(--主色调-极淡)' : 'transparent';
  }

  private 等待防抖(毫秒: number, 信号: AbortSignal): Promise<void> {
    return 可取消等待(毫秒, 信号, () => 信号.reason ?? new DOMException('查询已取消', 'AbortError'));
  }
}
