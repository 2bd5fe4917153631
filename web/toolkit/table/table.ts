/*
 * Shows one page of rows and keeps loading, selection, sorting, filters, focus and column widths
 * in step. Every load, whether from paging, sorting, a retry or the owner, goes through 加载数据,
 * which asks for the page, checks the keys, swaps the contents of the shared data list and then
 * draws header, body and status. The selection manager and the renderers hold the same list and
 * maps, so these are emptied and refilled but never replaced. A request number and an abort signal
 * decide which reply may still touch the screen.
 */
import { 创建元素, 应用样式, 组件基类, 要求组件构造参数 } from '../base';
import { 按钮基类, 普通按钮 } from '../buttons';
import { 创建图标 } from '../icons';
import { 获得当前焦点 } from '../overlay/focus';
import { 右键菜单管理器 } from '../overlay/menu';
import { 监听重试失败请求 } from '../request/failure-toasts';
import { 渲染顶部操作区 } from './actions';
import { 渲染表体 } from './body';
import { 列宽管理器, 计算操作列宽 } from './column-widths';
import { 渲染表头 } from './header';
import { 分页组件 } from './pagination';
import type { 表格渲染上下文 } from './render-context';
import { 表格选择管理器 } from './selection';
import { 宿主样式, 表格样式 } from './styles';
import {
  type 分页配置,
  type 排序项,
  type 筛选条件,
  type 行操作,
  type 行键值,
  type 表格加载结果,
  type 表格配置,
  计算总页数,
} from './types';

/**
 * 一次向主人要一页数据的表格；怎样排序、筛选和分页由主人决定。
 * 事件：页码变化 {页码}、加载状态变化 {加载中, 错误}、选择变化 {行键列表}、操作点击 {操作名, 数据项}。
 */
export class 表格组件<行 = Record<string, unknown>> extends 组件基类 {
  private readonly 配置: 表格配置<行>;
  /** 整个一生都是同一个列表，选择管理器也拿着它。 */
  private readonly 数据列表: 行[] = [];
  private readonly 排序列表: 排序项[] = [];
  /** 列名来自数据，可能就叫 constructor。 */
  private readonly 筛选条件: 筛选条件 = Object.create(null);
  private readonly 分页配置: 分页配置;
  private 加载中 = false;
  private 加载错误: string | null = null;
  /**
   * Goes up with each load and on removal from the document; a load that holds an older number
   * drops its reply.
   */
  private 请求代次 = 0;
  private 请求控制器: AbortController | undefined;
  /** 现在的表头画的是哪种排序和筛选。 */
  private 表头状态: string | undefined;

  private readonly 表格行元素映射 = new Map<行键值, HTMLElement>();
  private readonly 表格单元格元素映射 = new Map<string, HTMLElement>();
  private readonly 表头元素映射 = new Map<number, HTMLElement>();
  private readonly 选择管理器: 表格选择管理器<行>;

  private readonly 状态元素 = 创建元素('div', {
    role: 'status',
    className: '加载状态',
    hidden: true,
    children: 创建元素('span', { children: '正在加载…' }),
  });
  private readonly 错误元素 = 创建元素('div', { role: 'alert', className: '加载错误', hidden: true });
  private readonly 表格元素 = 创建元素('table');
  /**
   * Field initialisers run in order, so the table element and the header map must stand above this
   * line.
   */
  private readonly 列宽 = new 列宽管理器(this.表格元素, this.表头元素映射);
  private readonly 分页: 分页组件;

  static {
    组件基类.注册组件('tovk-table', 表格组件);
  }

  constructor(配置?: 表格配置<行>) {
    super();
    this.采用样式(表格样式);
    this.配置 = 要求组件构造参数(配置, '表格组件');
    this.分页配置 = { 当前页码: 1, 每页数量: this.配置.每页数量 ?? 10, 总数量: 0 };
    // These are the same objects the renderers use, so the manager sees new rows and elements
    // without being told.
    this.选择管理器 = new 表格选择管理器({
      数据列表: this.数据列表,
      列配置: this.配置.列配置,
      获得行键: this.获得行键,
      表格行元素映射: this.表格行元素映射,
      表格单元格元素映射: this.表格单元格元素映射,
    });
    this.分页 = new 分页组件(this.分页配置);
    this.分页.监听发出事件<{ 页码: number }>('页码变化', (事件) => {
      // 表格自己再发一次，主人不该听到两次。
      事件.stopPropagation();
      this.分页配置.当前页码 = 事件.detail.页码;
      this.派发事件('页码变化', 事件.detail);
      return this.加载数据();
    });
    this.表格元素.ariaLabel = this.配置.可访问名称 ?? '数据表格';
  }

  获得当前页码(): number {
    return this.分页配置.当前页码;
  }

  获得每页数量(): number {
    return this.分页配置.每页数量;
  }

  获得选中行键(): 行键值[] {
    return [...this.选择管理器.获得选中行键()];
  }

  刷新数据(): Promise<void> {
    return this.加载数据();
  }

  /** 最新的一次说了算：更早的请求会中止，它晚到的答复也不再显示。 */
  async 加载数据(): Promise<void> {
    this.请求代次 += 1;
    const 代次 = this.请求代次;
    this.请求控制器?.abort();
    const 控制器 = new AbortController();
    this.请求控制器 = 控制器;
    // Checked after each await, since a newer load or a removal can happen during the wait.
    const 已过时 = () => 代次 !== this.请求代次 || 控制器.signal.aborted;

    this.加载中 = true;
    this.加载错误 = null;
    void this.安全执行(() => 右键菜单管理器.获得实例().隐藏菜单());
    this.派发事件('加载状态变化', { 加载中: true, 错误: null });
    this.同步状态视图();
    try {
      let 结果 = await this.请求当前页(控制器.signal);
      if (已过时()) return;
      this.分页配置.总数量 = 结果.总数;
      const 总页数 = 计算总页数(this.分页配置);
      // On page 5 with a total of 12 and 10 per page, only 2 pages are left, so page 2 is asked
      // for. This happens at most once per load; a total of 0 still counts as one page.
      if (this.分页配置.当前页码 > 总页数) {
        this.分页配置.当前页码 = 总页数;
        结果 = await this.请求当前页(控制器.signal);
        if (已过时()) return;
        this.分页配置.总数量 = 结果.总数;
      }
      // Must come before the list is emptied: a duplicate key throws here, and the old rows stay
      // on screen with the message.
      this.验证行键(结果.数据);
      this.数据列表.length = 0;
      for (const 行 of 结果.数据) this.数据列表.push(行);
      this.选择管理器.移除已不存在的选择();
      this.派发选择变化();
    } catch (错误) {
      if (已过时()) return;
      this.加载错误 = 错误 instanceof Error ? 错误.message : String(错误);
    }
    if (已过时() || !this.isConnected) return;
    this.加载中 = false;
    this.渲染数据视图();
    this.同步状态视图();
    this.派发事件('加载状态变化', { 加载中: false, 错误: this.加载错误 });
  }

  protected override 当加载时(): void {
    应用样式(this, { ...宿主样式, ...this.配置.宿主样式 });
    const 顶部操作区 = 渲染顶部操作区(this.创建渲染上下文());
    this.shadow.append(
      ...(顶部操作区 ? [顶部操作区] : []),
      this.状态元素,
      this.错误元素,
      创建元素('div', { className: '外框', children: this.表格元素 }),
      this.分页,
    );
    this.渲染数据视图();
    this.同步状态视图();
    // 不等它：离开文档时要立刻中止，不能排在一次慢加载后面。
    const 加载 = () => void this.安全执行(() => this.加载数据());
    // Only a table that is showing an error reacts to the shared retry.
    this.注册清理(监听重试失败请求(() => this.加载错误 !== null && 加载()));
    加载();
  }

  protected override 当卸载时(): void {
    // Raising the number makes a late reply stale even if the owner ignores the signal.
    this.请求代次 += 1;
    this.请求控制器?.abort();
  }

  /**
   * An arrow function keeps this bound, because the selection manager takes it out of its context
   * and calls it bare.
   */
  private readonly 获得行键 = (序号: number): 行键值 | undefined => {
    const 行 = this.数据列表[序号];
    return 行 === undefined ? undefined : this.配置.行键(行, 序号);
  };

  private 请求当前页(信号: AbortSignal): Promise<表格加载结果<行>> {
    // Copies go out, so a sort or filter changed during the load does not alter the request
    // already sent.
    return this.配置.加载数据({
      页码: this.分页配置.当前页码,
      每页数量: this.分页配置.每页数量,
      排序列表: this.排序列表.map((项) => ({ ...项 })),
      筛选条件: { ...this.筛选条件 },
      信号,
    });
  }

  private 验证行键(数据: 行[]): void {
    const 见过的 = new Set<行键值>();
    for (const [序号, 行] of 数据.entries()) {
      // Calls the configured key function directly, because 获得行键 still reads the old list at this
      // point.
      const 行键 = this.配置.行键(行, 序号);
      if (见过的.has(行键)) throw new Error(`表格行键重复: ${行键}`);
      见过的.add(行键);
    }
  }

  private 派发选择变化(): void {
    this.派发事件('选择变化', { 行键列表: this.获得选中行键() });
  }

  private 同步状态视图(): void {
    this.状态元素.hidden = !this.加载中;
    this.错误元素.hidden = this.加载错误 === null;
    if (this.加载错误 !== null) {
      this.错误元素.replaceChildren(
        创建元素('span', { children: `加载失败：${this.加载错误}` }),
        new 普通按钮({ 文本: '重试', 尺寸: '紧凑', 宿主样式: { flex: 'none' }, 点击处理函数: () => this.加载数据() }),
      );
    }
    this.表格元素.ariaBusy = String(this.加载中);
    this.分页.更新配置(this.分页配置, this.加载中);
  }

  private 渲染数据视图(): void {
    const 上下文 = this.创建渲染上下文();
    const 操作列宽们 = 上下文.操作列表.map(({ 名称 }) => 计算操作列宽(名称));
    this.换表头(上下文, 操作列宽们);
    this.换表体(上下文, 操作列宽们);
  }

  /** 排序和筛选没变就留着：翻页不必重造每列的按钮，正在拖的列宽也不会断。 */
  private 换表头(上下文: 表格渲染上下文<行>, 操作列宽们: number[]): void {
    const 状态 = JSON.stringify([this.排序列表, this.筛选条件]);
    // The stored state is undefined before the first render, so the first comparison fails and the
    // header gets built.
    if (状态 === this.表头状态) return;
    this.表头状态 = 状态;
    const 有焦点的列 = this.shadow.activeElement?.closest('th')?.cellIndex;
    this.表格元素.tHead = 渲染表头(上下文, 操作列宽们);
    this.列宽.全部应用();
    if (有焦点的列 !== undefined) this.聚焦按钮(this.表头元素映射.get(有焦点的列));
  }

  private 换表体(上下文: 表格渲染上下文<行>, 操作列宽们: number[]): void {
    const 焦点 = this.shadow.activeElement;
    // Looks the row up by key before the maps are cleared, so the focus follows the row even when
    // the new data puts it elsewhere.
    const [有焦点的行键] = [...this.表格行元素映射].find(([, 行元素]) => 行元素.contains(焦点)) ?? [];
    const 有焦点的格 = 焦点?.closest('td')?.cellIndex;
    this.表格行元素映射.clear();
    this.表格单元格元素映射.clear();
    const 表体 = 渲染表体(上下文, 操作列宽们);
    this.表格元素.tBodies[0]?.remove();
    this.表格元素.append(表体);
    const 行元素 = 有焦点的行键 === undefined ? undefined : this.表格行元素映射.get(有焦点的行键);
    // No cell means that the row itself had the focus, or that nothing in the body did; then 行元素
    // is undefined and nothing happens.
    if (有焦点的格 === undefined) 行元素?.focus({ preventScroll: true });
    else this.聚焦按钮(行元素?.children[有焦点的格]);
  }

  /** 重新渲染换掉了有焦点的按钮，键盘用户要接着原来的地方用。 */
  private 聚焦按钮(范围: Element | null | undefined, 序号 = 0): void {
    // Buttons are components, so they are found by class. Disabled ones are left out before the
    // index counts.
    const 按钮们 = [...(范围?.querySelectorAll('*') ?? [])].filter((元素) => 元素 instanceof 按钮基类);
    const 按钮 = 按钮们.filter((项) => !项.获得禁用())[序号];
    if (按钮) void this.安全执行(() => 按钮.等待初始化().then(() => 按钮.按钮聚焦()));
  }

  private readonly 执行行操作 = async ({ 名称, 回调 }: 行操作<行>, 行: 行, 操作号: number): Promise<void> => {
    // Index and key are taken before the callback, because the reload replaces the rows. If the
    // last of three rows was deleted, its index 2 is limited to 1, the new last row; an empty list
    // gives no row and no focus.
    const 序号 = this.数据列表.indexOf(行);
    const 行键 = this.配置.行键(行, 序号);
    this.派发事件('操作点击', { 操作名: 名称, 数据项: 行 });
    const 答复 = await 回调(行);
    if (!(答复 as { 需要刷新?: boolean } | undefined)?.需要刷新) return;
    await this.加载数据();
    if (获得当前焦点()) return;
    const 行元素 = this.表格行元素映射.get(行键);
    if (行元素) return this.聚焦按钮(行元素, 操作号);
    // 那一行删掉了：停在补上来的行上，而不是它的“删除”上。
    [...this.表格行元素映射.values()][Math.min(序号, this.数据列表.length - 1)]?.focus({ preventScroll: true });
  };

  private 创建渲染上下文(): 表格渲染上下文<行> {
    const { 列配置, 操作列表 = [], 顶部操作列表 = [], 列最小宽度 = '80px', 列最大宽度 } = this.配置;
    const 选择 = this.选择管理器;
    return {
      列配置,
      数据列表: this.数据列表,
      获得行键: this.获得行键,
      操作列表,
      顶部操作列表,
      筛选条件: this.筛选条件,
      排序列表: this.排序列表,
      选中行键: 选择.获得选中行键(),
      获得突出单元格键: () => 选择.获得突出单元格键(),
      列最小宽度,
      列最大宽度,
      表格行元素映射: this.表格行元素映射,
      表格单元格元素映射: this.表格单元格元素映射,
      表头元素映射: this.表头元素映射,
      加载数据: () => void this.安全执行(() => this.加载数据()),
      处理行点击: (...参数) => 选择.处理行点击(...参数),
      处理单元格点击: (...参数) => 选择.处理单元格点击(...参数),
      // Selection changes from clicks and keys are announced here, after the marks are updated.
      更新选中状态: () => {
        选择.更新选中状态();
        this.派发选择变化();
      },
      复制选中内容: () => 选择.复制选中内容(),
      显示右键菜单: (x, y) =>
        右键菜单管理器
          .获得实例()
          .显示菜单(x, y, [{ 文本: '复制', 图标: 创建图标('copy', 14), 回调: () => 选择.复制选中内容() }]),
      执行行操作: this.执行行操作,
      开始调整列宽: this.列宽.开始调整列宽,
      键盘调整列宽: this.列宽.键盘调整列宽,
    };
  }
}
