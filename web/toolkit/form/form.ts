/*
 * Lays out controls in a grid, tracks whether items were touched, changed or failing, and checks
 * and submits their values. The controls hold the values; the form reads them afresh for each
 * snapshot. A change event makes running checks of its item and direct dependants stale, then
 * starts new ones where wanted. Whole-form checks wait in a queue and repeat until the data held
 * still; submission goes through one and locks the controls while the callback runs. A counter for
 * the form and one per item decide whether a late answer still counts.
 */
import { css, 创建元素, 创建共用样式, 应用宿主样式, type 样式, 组件基类, 要求组件构造参数 } from '../base';
import { 寄存焦点 } from '../overlay/focus';
import { 可取消等待, 表单组件基类 } from './control';
import {
  创建运行项,
  复制值,
  type 表单控件,
  type 表单数据,
  type 表单配置,
  type 表单项配置,
  type 运行项,
} from './form-item';

export type { 校验器, 表单控件, 表单数据, 表单配置, 表单项配置 } from './form-item';

type 单项结果 = { 已过期: boolean; 错误: string | null };
type 整表结果<数据> = { 通过: boolean; 数据: 数据 };

const 表单样式 = 创建共用样式(css`
  :host {
    display: block;
    width: 100%;
    container-type: inline-size;
  }
  .网格 {
    display: grid;
    grid-template-columns: repeat(2, minmax(0, 1fr));
    gap: var(--间距-4);
  }
  .整行 {
    grid-column: 1 / -1;
  }
  @container (max-width: 560px) {
    .网格 {
      grid-template-columns: minmax(0, 1fr);
    }
  }
  @media (max-width: 640px) {
    .网格 {
      grid-template-columns: minmax(0, 1fr);
    }
  }
`);

const 项样式: 样式 = { display: 'flex', flexDirection: 'column', gap: 'var(--间距-1)', minWidth: '0' };
const 标签行样式: 样式 = {
  display: 'flex',
  alignItems: 'center',
  gap: 'var(--间距-1)',
  minHeight: '22px',
  fontWeight: 500,
};
const 小字样式: 样式 = { fontSize: 'var(--字号-小)', lineHeight: '18px', overflowWrap: 'anywhere' };

let 表单数量 = 0;

/**
 * 排布、校验并提交一组控件。
 * 事件：`变化`（全部数据）、`校验`（{通过, 错误们}）、`提交开始`（全部数据）、`提交结束`（{成功}）。
 */
export class 表单<数据 extends 表单数据 = 表单数据> extends 表单组件基类 {
  private readonly 配置: 表单配置;
  private readonly 运行项映射 = new Map<string, 运行项>();
  /**
   * Holds copies, and 重置 copies once more on the way out, so a control that edits its value in
   * place cannot alter the default.
   */
  private readonly 默认值映射 = new Map<string, unknown>();
  private readonly 表单标识前缀: string;
  private 正在提交 = false;
  /** 每次写数据或作废校验都加一：只有它没动过，校验结果才算数。 */
  private 数据代次 = 0;
  /**
   * The tail of the queue never rejects, because failures are swallowed in this copy of the
   * promise; the caller still receives them through its own.
   */
  private 整表校验队列: Promise<unknown> = Promise.resolve();

  static {
    组件基类.注册组件('tovk-form', 表单);
  }

  constructor(配置?: 表单配置) {
    super();
    this.配置 = 要求组件构造参数(配置, '表单组件');
    this.采用样式(表单样式);
    表单数量 += 1;
    this.表单标识前缀 = `tovk-form-${表单数量}`;
    for (const 项 of this.配置.项列表) this.注册项(项);
    if (this.配置.初始数据) this.写入数据(this.配置.初始数据);
    // Defaults are read back from the controls after the initial data went in, so an item missing
    // from that data defaults to its control's own starting value.
    for (const 项 of this.运行项映射.values()) this.记下默认值(项);
  }

  /**
   * Adds the item to data and validation. Layout goes by the configured list, and an item added
   * after construction has no stored default, so 重置 leaves its value alone.
   */
  注册项(项: 表单项配置): void {
    if (this.运行项映射.has(项.键)) throw new Error(`表单项重复: ${项.键}`);
    this.运行项映射.set(项.键, 创建运行项(项));
  }

  获得数据(): 数据 {
    const 各项 = [...this.运行项映射.values()].map(({ 键, 组件 }) => [键, 组件.获得值()]);
    return Object.fromEntries(各项) as 数据;
  }

  /** 不认识的键会被忽略；不派发事件，已显示的错误留着。 */
  设置数据(数据: Partial<数据>): void {
    this.写入数据(数据);
  }

  /** 写入的值同时成为重置时的默认值。 */
  设置初始数据(数据: Partial<数据>): void {
    for (const 项 of this.写入数据(数据)) {
      this.记下默认值(项);
      this.清除痕迹(项);
    }
  }

  获得项值(键: string): unknown {
    return this.取得项(键).组件.获得值();
  }

  设置项值(键: string, 值: unknown): void {
    const 项 = this.取得项(键);
    // Runs before the write and even when the value is the same, so a whole-form check in progress
    // starts over.
    this.使校验过期(项);
    项.组件.设置值(值);
  }

  获得所有元素(): Record<string, 表单控件> {
    return Object.fromEntries([...this.运行项映射.values()].map(({ 键, 组件 }) => [键, 组件]));
  }

  获得已修改(): boolean {
    return [...this.运行项映射.values()].some((项) => 项.已修改);
  }

  获得正在提交(): boolean {
    return this.正在提交;
  }

  重置(): void {
    for (const 项 of this.运行项映射.values()) {
      this.使校验过期(项);
      // The map is asked with has, since null is a legitimate default.
      if (this.默认值映射.has(项.键)) 项.组件.设置值(复制值(this.默认值映射.get(项.键)));
      this.清除痕迹(项);
    }
    this.派发事件('变化', this.获得数据());
  }

  async 校验(): Promise<boolean> {
    return (await this.校验并获得数据()).通过;
  }

  /** 一次只跑一遍整表校验：同时跑两遍会不停地互相中止。`通过时` 与最后的判断之间没有空隙。 */
  校验并获得数据(通过时?: () => void): Promise<整表结果<数据>> {
    const 校验 = () => this.校验到数据不变(通过时);
    // Passing the function twice starts the next run whether the previous one succeeded or failed.
    const 结果 = this.整表校验队列.then(校验, 校验);
    this.整表校验队列 = 结果.catch(() => undefined);
    return 结果;
  }

  /** 通过校验并做完才是 true；做的时候所有控件禁用，再次提交不起作用。 */
  async 提交(提交函数: (数据: 数据) => unknown): Promise<boolean> {
    if (this.正在提交) return false;
    this.正在提交 = true;
    let 解锁: (() => void) | undefined;
    // Stays undefined until the callback is about to run, so a form that fails its check sends
    // neither 提交开始 nor 提交结束.
    let 成功: boolean | undefined;
    try {
      const { 通过, 数据 } = await this.校验并获得数据(() => {
        // Locking after the await instead would leave other queued promise callbacks a chance to
        // change the data between the check and the lock.
        解锁 = this.锁定();
      });
      if (!通过) return false;
      成功 = false;
      this.派发事件('提交开始', 数据);
      await 提交函数(数据);
      成功 = true;
      return true;
    } finally {
      // The flag and the lock are released before the event goes out, so a listener to 提交结束 finds
      // an editable form and may submit again.
      this.正在提交 = false;
      解锁?.();
      if (成功 !== undefined) this.派发事件('提交结束', { 成功 });
    }
  }

  protected override async 当加载时(): Promise<void> {
    应用宿主样式(this.style, this.配置.宿主样式);
    const 各格 = this.配置.项列表.map((配置, 序号) => {
      const 项 = this.运行项映射.get(配置.键);
      return 项 && this.创建项(配置, 项, 序号);
    });
    this.shadow.append(
      创建元素('div', { className: '网格', role: 'group', style: this.配置.元素样式, children: 各格 }),
    );
    this.监听冒泡事件('变化', (事件) => this.处理子项变化(事件));
    this.监听冒泡事件('输入', (事件) => this.处理子项变化(事件));
    this.监听冒泡事件('失焦', (事件) => this.处理子项失焦(事件));
    for (const 项 of this.运行项映射.values()) {
      // 没有排布出来的控件不会渲染，等它就没有尽头。
      if (项.组件 instanceof 组件基类 && 项.组件.isConnected) await 项.组件.等待初始化();
      // A control may have no inner elements to mark before it has loaded; the multi-select, for
      // one, ignores the state while it has no button. Hence the state is applied again here.
      this.显示项错误(项, 项.当前错误);
    }
  }

  protected override 当卸载时(): void {
    // The abort marks running checks as expired. A whole-form check caught by it starts another
    // round rather than failing.
    for (const 项 of this.运行项映射.values()) 项.校验控制器?.abort();
  }

  private 创建项(配置: 表单项配置, 项: 运行项, 序号: number): HTMLElement {
    const { 标签, 必填, 帮助文本, 额外提示, 宽度 = 1 } = 配置;
    const 提示 = 帮助文本 ?? 额外提示;
    const 帮助标识 = `${this.表单标识前缀}-help-${序号}`;
    const 错误标识 = `${this.表单标识前缀}-error-${序号}`;
    const 错误元素 = 创建元素('div', {
      id: 错误标识,
      role: 'alert',
      style: { ...小字样式, minHeight: '18px', color: 'var(--错误前景)' },
    });
    项.错误元素 = 错误元素;
    // Help comes before the error, so a description is read as hint first and problem second.
    项.描述元素标识列表 = 帮助文本 ? [帮助标识, 错误标识] : [错误标识];
    项.描述文本列表 = 帮助文本 ? [帮助文本] : [];
    if (标签) 项.组件.设置可访问名称?.(标签);
    const 格 = 创建元素('div', {
      className: 宽度 > 1 ? '整行' : '',
      style: 项样式,
      children: [
        标签 &&
          创建元素('div', {
            style: 标签行样式,
            children: [
              创建元素('span', { children: 标签 }),
              必填 && 创建元素('span', { style: { color: 'var(--错误前景)' }, children: '*' }),
              提示 && this.创建提示图标(提示),
            ],
          }),
        项.组件,
        帮助文本 &&
          创建元素('div', {
            id: 帮助标识,
            style: { ...小字样式, color: 'var(--次要文字颜色)' },
            children: 帮助文本,
          }),
        错误元素,
      ],
    });
    this.显示项错误(项, 项.当前错误);
    return 格;
  }

  private 取得项(键: string): 运行项 {
    const 项 = this.运行项映射.get(键);
    if (!项) throw new Error(`表单项不存在: ${键}`);
    return 项;
  }

  private 写入数据(数据: 表单数据): 运行项[] {
    const 写过的: 运行项[] = [];
    for (const [键, 值] of Object.entries(数据)) {
      const 项 = this.运行项映射.get(键);
      // Unknown keys and undefined are skipped, and skipped items are left out of the result, so
      // 设置初始数据 does not reset their defaults or marks.
      if (!项 || 值 === undefined) continue;
      this.使校验过期(项);
      项.组件.设置值(值);
      写过的.push(项);
    }
    return 写过的;
  }

  private 记下默认值(项: 运行项): void {
    this.默认值映射.set(项.键, 复制值(项.组件.获得值()));
  }

  private 清除痕迹(项: 运行项): void {
    项.已触碰 = false;
    项.已修改 = false;
    this.显示项错误(项, null);
  }

  private 显示项错误(项: 运行项, 错误: string | null): void {
    项.当前错误 = 错误;
    if (项.错误元素) 项.错误元素.textContent = 错误 ?? '';
    项.组件.setAttribute('aria-invalid', String(错误 !== null));
    项.组件.setAttribute('aria-describedby', 项.描述元素标识列表.join(' '));
    项.组件.设置校验状态?.(错误, 项.描述文本列表);
  }

  private 使校验过期(项: 运行项): void {
    // This counter covers the whole form: a write to one item also makes answers for other items
    // stale, since their validators saw the old snapshot.
    this.数据代次 += 1;
    项.校验代次 += 1;
    项.校验控制器?.abort();
    项.组件.removeAttribute('aria-busy');
  }

  private 找出来源项(事件: Event): 运行项 | undefined {
    // The first entry of the path is the element that dispatched the event. Events from anything
    // other than a registered control, such as an element nested inside one, find no item and are
    // ignored.
    const 来源 = 事件.composedPath()[0];
    return [...this.运行项映射.values()].find((项) => 项.组件 === 来源);
  }

  private 处理子项变化(事件: Event): void {
    const 来源 = this.找出来源项(事件);
    if (!来源) return;
    // Direct dependants only. Their values did not change, so items depending on them are left
    // alone, which also keeps circular dependencies from looping.
    const 依赖它的 = [...this.运行项映射.values()].filter((项) => 项 !== 来源 && 项.依赖字段.has(来源.键));
    const 受影响的 = [来源, ...依赖它的];
    for (const 项 of 受影响的) this.使校验过期(项);
    来源.已修改 = true;
    // Goes out before the new checks start, so those read any data that listeners wrote in the
    // meantime.
    this.派发事件('变化', this.获得数据());
    for (const 项 of 受影响的) {
      if (项.变化时校验 || 项.已触碰) void this.安全执行(() => this.校验最新值(项, true));
    }
  }

  private async 处理子项失焦(事件: Event): Promise<void> {
    const 项 = this.找出来源项(事件);
    if (!项) return;
    项.已触碰 = true;
    await this.校验最新值(项, false);
  }

  private async 校验最新值(项: 运行项, 防抖: boolean): Promise<void> {
    await this.校验项(项, this.获得数据(), this.数据代次, 防抖);
  }

  private async 校验项(项: 运行项, 数据: 表单数据, 数据代次: number, 防抖 = false): Promise<单项结果> {
    // Remembered at the start, before any wait, to be compared with the item's counter when the
    // answer arrives.
    const { 校验代次 } = 项;
    项.校验控制器?.abort();
    const 控制器 = new AbortController();
    const 信号 = 控制器.signal;
    项.校验控制器 = 控制器;
    项.组件.setAttribute('aria-busy', 'true');
    try {
      if (防抖 && 项.校验防抖毫秒 > 0) {
        await 可取消等待(项.校验防抖毫秒, 信号, () => new DOMException('表单校验已取消', 'AbortError'));
      }
      const 错误 = await 项.校验(数据, 信号);
      // A validator may ignore the signal and answer anyway, so the outcome is tested against the
      // signal and both counters before it is shown.
      const 已过期 = 信号.aborted || 项.校验代次 !== 校验代次 || this.数据代次 !== 数据代次;
      if (!已过期) this.显示项错误(项, 错误);
      return { 已过期, 错误 };
    } catch (错误) {
      // Whatever is thrown after an abort becomes an expired result; other errors reach the
      // caller, where they reject the whole check.
      if (信号.aborted) return { 已过期: true, 错误: null };
      throw 错误;
    } finally {
      // If a newer check has taken over the item, the busy mark belongs to that one and has to
      // stay.
      if (项.校验控制器 === 控制器) 项.组件.removeAttribute('aria-busy');
    }
  }

  /** 校验期间数据变了就重来，包括 `校验` 的听者改的，所以报告的总是手上的数据。 */
  private async 校验到数据不变(通过时?: () => void): Promise<整表结果<数据>> {
    for (;;) {
      const 代次 = this.数据代次;
      const 数据 = this.获得数据();
      const 各项 = [...this.运行项映射.values()];
      // Items are checked in parallel against one snapshot, so validators comparing several fields
      // see matching values.
      const 结果们 = await Promise.all(各项.map((项) => this.校验项(项, 数据, 代次)));
      if (this.数据代次 !== 代次 || 结果们.some((结果) => 结果.已过期)) continue;
      // Keeps the order of registration, which is why the first failure below is the one that gets
      // focus.
      const 未通过 = 各项.flatMap((项, 序号) => {
        const 错误 = 结果们[序号]?.错误 ?? null;
        return 错误 === null ? [] : [{ 项, 错误 }];
      });
      const 通过 = 未通过.length === 0;
      const 错误们 = Object.fromEntries(未通过.map(({ 项, 错误 }) => [项.键, 错误]));
      this.派发事件('校验', { 通过, 错误们 });
      if (this.数据代次 !== 代次) continue;
      if (通过) 通过时?.();
      else 未通过[0]?.项.组件.聚焦?.();
      return { 通过, 数据 };
    }
  }

  /** 禁用全部控件；返回的函数恢复原状，并把因此丢掉的焦点还回去。 */
  private 锁定(): () => void {
    // Has to come before the controls are disabled, because a disabled element loses focus.
    const 还焦点 = 寄存焦点(this);
    // Remembers each control's own state, so one that was disabled before the lock stays disabled
    // after it.
    const 原状态 = [...this.运行项映射.values()].map(({ 组件 }) => [组件, 组件.获得禁用?.() ?? false] as const);
    this.setAttribute('aria-busy', 'true');
    for (const [组件] of 原状态) 组件.设置禁用?.(true);
    return () => {
      this.removeAttribute('aria-busy');
      for (const [组件, 禁用] of 原状态) 组件.设置禁用?.(禁用);
      还焦点();
    };
  }
}

/** 与 `表单` 相同，用于按数据现搭的表单。 */
export class 动态表单<数据 extends 表单数据 = 表单数据> extends 表单<数据> {
  static {
    组件基类.注册组件('tovk-dynamic-form', 动态表单);
  }

  constructor(配置?: 表单配置) {
    super(要求组件构造参数(配置, '动态表单组件'));
  }
}
