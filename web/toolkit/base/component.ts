/*
 * Base for custom elements whose rendering and teardown run one after another on a single promise
 * chain. Connecting or refreshing queues a render; disconnecting queues cleanup. Each request and
 * each disconnection raises a generation number, and a render that finds its number outdated stops
 * at its next check. A current render runs pending cleanup, empties the shadow root down to its
 * base style, calls the subclass's load hook and then settles those waiting for initialisation.
 */
import { 创建中止错误, 是中止错误 } from '../contracts/abort';
import { type Log, 获得网页日志 } from '../contracts/log';
import { 共用动画 } from '../look/animations';
import { css } from './css';
import { 获得滚动条样式 } from './scrollbar';
import { type 共用样式, 创建共用样式 } from './shared-style';

type 处理函数<T> = (事件: CustomEvent<T>) => void | Promise<void>;
type 监听范围 = '自身' | '后代';
type 渲染监听器 = { 类型: string; 处理: EventListener; 选项: AddEventListenerOptions };

const 基础样式 = css`
  :host,
  *,
  :host::before,
  :host::after,
  *::before,
  *::after {
    -webkit-tap-highlight-color: transparent;
  }
  :host(:focus),
  :host(:focus-visible),
  *:focus,
  *:focus-visible,
  *:focus-within {
    outline: none !important;
  }
  @media (prefers-reduced-motion: reduce) {
    :host,
    *,
    *::before,
    *::after {
      scroll-behavior: auto !important;
      transition-duration: 0.01ms !important;
      animation-duration: 0.01ms !important;
      animation-iteration-count: 1 !important;
    }
  }
  ${获得滚动条样式(':host')}
  ${获得滚动条样式('*')}
`;

const 盒模型与焦点环 = 创建共用样式(css`
  *,
  *::before,
  *::after {
    box-sizing: border-box;
  }
  :host([hidden]),
  [hidden] {
    display: none !important;
  }
  /* 标题和面板（tabindex 是 -1）只是接住焦点，自己按不了，不画。 */
  :is(a, button, summary, [role="option"], [tabindex="0"]):focus-visible {
    box-shadow: var(--聚焦环) !important;
  }
`);
/** 放在层里：元素自己写的同名关键帧说了算。 */
const 动画 = 创建共用样式(`@layer { ${共用动画} }`);

let 基础样式模板: HTMLStyleElement | undefined;

/** 头一个元素要时才写：旧网页视图到那时才装好改写样式的兼容层。 */
function 写好基础样式(): HTMLStyleElement {
  基础样式模板 = document.createElement('style');
  基础样式模板.setAttribute('data-component-base-style', 'true');
  基础样式模板.textContent = 基础样式;
  return 基础样式模板;
}

/** 日志按类分路，同类的元素共用一个。 */
const 日志表 = new Map<unknown, Log>();

/**
 * An element created from markup or by tag name gets no constructor arguments, so a class that
 * needs them fails here with its own name in the message.
 */
export function 要求组件构造参数<T>(配置: T | undefined, 组件名: string): T {
  if (配置 === undefined) throw new Error(`${组件名}缺少构造参数`);
  return 配置;
}

/** 所有自定义元素的基类：一次只渲染一遍，离开文档就收拾干净。 */
export abstract class 组件基类 extends HTMLElement {
  private readonly 基础样式元素: HTMLStyleElement;
  private readonly 采用的样式表: CSSStyleSheet[] = [];
  private 初始化完毕 = false;
  private 初始化完成事件: Promise<void> | undefined;
  private 初始化完成解析器: (() => void) | undefined;
  private 初始化完成拒绝器: ((错误: unknown) => void) | undefined;
  private 初始化失败 = false;
  private 初始化错误: unknown;
  private 渲染监听器列表: 渲染监听器[] = [];
  private 清理函数列表: (() => void | Promise<void>)[] = [];
  private 渲染队列: Promise<void> = Promise.resolve();
  private 渲染代次 = 0;
  /** 有人要信号时才建立：多数小元素从来不要。 */
  private 渲染控制器: AbortController | undefined;
  private 正在执行加载生命周期 = false;
  private readonly _shadow: ShadowRoot;

  static 注册组件(标签: string, 类: CustomElementConstructor): void {
    // Defining the same tag twice throws, so a repeated registration is skipped and the first
    // class stays.
    if (!customElements.get(标签)) customElements.define(标签, 类);
  }

  constructor() {
    super();
    this._shadow = this.attachShadow({ mode: 'open' });
    // A node can sit in only one tree, so each shadow root gets its own clone of the template.
    this.基础样式元素 = (基础样式模板 ?? 写好基础样式()).cloneNode(true) as HTMLStyleElement;
    this._shadow.append(this.基础样式元素);
    this.采用样式(盒模型与焦点环, 动画);
  }

  protected abstract 当加载时(): void | Promise<void>;
  protected 当卸载时?(): void | Promise<void>;

  connectedCallback(): void {
    this.请求渲染().catch((错误: unknown) => this.报告错误(错误));
  }

  disconnectedCallback(): void {
    void this.log.debug('disconnectedCallback, 对象: %O', this);
    this.渲染代次 += 1;
    // Reading the getter creates a controller if nobody asked for one, so the abort below leaves a
    // reason to reject waiters with.
    const 信号 = this.渲染信号;
    this.渲染控制器?.abort();
    this.拒绝初始化(创建中止错误(信号));
    // Queued behind a running render, so teardown never overlaps loading. Moving an element in the
    // document runs this cleanup first and then the render queued by reconnecting. The first catch
    // drops an earlier render's failure, which its requester already received.
    this.渲染队列 = this.渲染队列
      .catch(() => undefined)
      .then(async () => {
        await this.执行清理();
        await this.当卸载时?.();
      })
      .catch((错误: unknown) => this.报告错误(错误));
  }

  get log(): Log {
    let 日志 = 日志表.get(this.constructor);
    if (!日志) {
      日志 = 获得网页日志().extend(this.constructor.name);
      日志表.set(this.constructor, 日志);
    }
    return 日志;
  }

  get shadow(): ShadowRoot {
    return this._shadow;
  }

  /** 交给请求和长任务：重新渲染或离开文档时中止。 */
  get 渲染信号(): AbortSignal {
    this.渲染控制器 ??= new AbortController();
    return this.渲染控制器.signal;
  }

  请求渲染(): Promise<void> {
    this.重置初始化事件();
    this.渲染代次 += 1;
    const 代次 = this.渲染代次;
    this.渲染控制器?.abort();
    // The next read of the signal then gets a fresh controller instead of the aborted one.
    this.渲染控制器 = undefined;
    const 渲染 = () => this.渲染一次(代次);
    // Passed for both outcomes, so one failed render does not block the next.
    this.渲染队列 = this.渲染队列.then(渲染, 渲染);
    return this.渲染队列;
  }

  刷新(): Promise<void> {
    return this.请求渲染();
  }

  等待初始化(): Promise<void> {
    if (this.初始化完毕) return Promise.resolve();
    // The same error is returned until another render is requested.
    if (this.初始化失败) return Promise.reject(this.初始化错误);
    return this.取得初始化事件();
  }

  注册清理(清理: () => void | Promise<void>): void {
    this.清理函数列表.push(清理);
  }

  注册观察器(观察器: { disconnect(): void }): void {
    this.注册清理(() => 观察器.disconnect());
  }

  注册事件监听<T = unknown>(类型: string, 处理: 处理函数<T>, 范围?: 监听范围, 选项?: AddEventListenerOptions): void {
    const 包装 = (事件: Event) => {
      // Native events such as click are ignored, even if registered here.
      if (!(事件 instanceof CustomEvent)) return;
      // The first entry of the path is the real origin, so an event sent from inside the element's
      // open shadow tree counts as a descendant's.
      const 来自自身 = 事件.composedPath()[0] === this;
      if ((范围 === '自身' && !来自自身) || (范围 === '后代' && 来自自身)) return;
      void this.安全执行(() => 处理(事件));
    };
    const 完整选项 = { capture: false, once: false, passive: false, ...选项 };
    this.addEventListener(类型, 包装, 完整选项);
    // Listeners added outside loading, for example in a constructor, are not recorded and survive
    // re-rendering.
    if (this.正在执行加载生命周期) this.渲染监听器列表.push({ 类型, 处理: 包装, 选项: 完整选项 });
  }

  监听发出事件<T = unknown>(类型: string, 处理: 处理函数<T>): void {
    this.注册事件监听(类型, 处理, '自身');
  }

  监听冒泡事件<T = unknown>(类型: string, 处理: 处理函数<T>): void {
    this.注册事件监听(类型, 处理, '后代');
  }

  派发事件(类型: string, 详情?: unknown): void {
    this.dispatchEvent(new CustomEvent(类型, { detail: 详情, bubbles: true, composed: true }));
  }

  获得宿主样式(): CSSStyleDeclaration {
    return this.style;
  }

  async 安全执行(函数: () => void | Promise<void>): Promise<void> {
    try {
      await 函数();
    } catch (错误) {
      this.报告错误(错误);
    }
  }

  /** 没有调用者可以接住的错误都到这里；取消不算错误。 */
  报告错误(错误: unknown): void {
    if (是中止错误(错误)) return;
    console.error(`[${this.constructor.name}]`, 错误);
  }

  /** 在构造时调用；采用的规则不随重新渲染清掉。 */
  protected 采用样式(...样式们: 共用样式[]): void {
    for (const { 文本, 样式表 } of 样式们) {
      if (样式表) this.采用的样式表.push(样式表);
      else this.基础样式元素.append(文本);
    }
    // The whole accumulated list is assigned, so a subclass's sheets join the base ones instead of
    // replacing them.
    if (this.采用的样式表.length > 0) this._shadow.adoptedStyleSheets = this.采用的样式表;
  }

  private async 渲染一次(代次: number): Promise<void> {
    // Connecting and two refreshes in one tick give generations 1, 2 and 3: the first two return
    // here and only 3 loads.
    if (!this.isConnected || 代次 !== this.渲染代次) return;
    if (this.清理函数列表.length + this.渲染监听器列表.length > 0) await this.执行清理();
    // Cleanup may have waited, and a newer request may have arrived meanwhile.
    if (代次 !== this.渲染代次) return;
    this.清空影子dom();
    this.正在执行加载生命周期 = true;
    try {
      await this.当加载时();
    } catch (错误) {
      // Waiters now belong to the newer render if there is one, so an outdated failure must not
      // reject them.
      if (代次 === this.渲染代次) this.拒绝初始化(错误);
      if (!是中止错误(错误)) throw 错误;
      return;
    } finally {
      this.正在执行加载生命周期 = false;
    }
    if (代次 !== this.渲染代次) return;
    this.初始化完毕 = true;
    this.初始化失败 = false;
    this.初始化错误 = undefined;
    this.初始化完成解析器?.();
    this.忘记初始化函数();
  }

  /** 还没有结果的等待留给新的一次渲染，先来的等待者才不会永远等下去。 */
  private 重置初始化事件(): void {
    this.初始化完毕 = false;
    this.初始化失败 = false;
    this.初始化错误 = undefined;
    if (!this.初始化完成解析器) this.初始化完成事件 = undefined;
  }

  /** 有人等待才建立：大量小元素从不被等待。 */
  private 取得初始化事件(): Promise<void> {
    if (!this.初始化完成事件) {
      this.初始化完成事件 = new Promise<void>((完成, 失败) => {
        this.初始化完成解析器 = 完成;
        this.初始化完成拒绝器 = 失败;
      });
      // Keeps a rejection from being reported as unhandled; those awaiting the promise still
      // receive it.
      this.初始化完成事件.catch(() => undefined);
    }
    return this.初始化完成事件;
  }

  private 拒绝初始化(错误: unknown): void {
    this.初始化完毕 = false;
    this.初始化失败 = true;
    this.初始化错误 = 错误;
    this.初始化完成拒绝器?.(错误);
    this.忘记初始化函数();
  }

  private 忘记初始化函数(): void {
    // A present resolver also marks a wait as unsettled, which the reset checks before dropping
    // the promise.
    this.初始化完成解析器 = undefined;
    this.初始化完成拒绝器 = undefined;
  }

  private async 执行清理(): Promise<void> {
    for (const { 类型, 处理, 选项 } of this.渲染监听器列表) this.removeEventListener(类型, 处理, 选项);
    this.渲染监听器列表 = [];
    const 清理们 = this.清理函数列表;
    // Swapped out before running, so anything registered during cleanup is kept for the next
    // round.
    this.清理函数列表 = [];
    // Last registered runs first, and a failing function is reported without stopping the rest.
    for (const 清理 of 清理们.reverse()) await this.安全执行(清理);
  }

  private 清空影子dom(): void {
    // The style element is kept, not rebuilt, because it may also hold rule text added when sheets
    // cannot be shared.
    const 样式 = this.基础样式元素;
    if (样式.parentNode !== this._shadow) this._shadow.prepend(样式);
    while (样式.previousSibling) 样式.previousSibling.remove();
    while (样式.nextSibling) 样式.nextSibling.remove();
  }
}
