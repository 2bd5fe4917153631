/*
 * Keeps every open layer in one stack and derives the page state from it. 打开 mounts a layer,
 * pushes its record, then recomputes scroll lock and background inertness and schedules focus; 关闭
 * removes the record, unmounts, recomputes the same state and may return focus. Keys and pointers
 * are caught on document and lead to 请求关闭, which lets the owner decide, whereas the handle closes
 * directly. Only the top layer reacts, and only while its host is the current one.
 */
import { 创建元素, type 样式 } from '../base';
import { 包含元素, 获得可聚焦元素, 获得当前焦点, 获得来处焦点, 获得首个焦点 } from './focus';
import { 模态对话框变化事件, 获得最上层模态对话框 } from './modal-registry';

export type 浮层配置 = {
  /** 挂上去的元素：模态层是整屏遮罩，菜单和提示就是面板自己。 */
  根元素: HTMLElement;
  内容元素: HTMLElement;
  /** “原位弹出层”留在原处显示，其余挂进门户。 */
  挂载方式?: '原位弹出层' | '门户' | undefined;
  /**
   * A modal layer locks page scrolling, makes the rest of its host inert and keeps Tab inside.
   */
  模态?: boolean | undefined;
  允许Escape关闭?: boolean | undefined;
  /**
   * 仅遮罩 needs the point inside 根元素 but outside 内容元素; 任意外部 accepts any point outside the content.
   * Left out, it means 不关闭.
   */
  外部关闭?: '不关闭' | '仅遮罩' | '任意外部' | undefined;
  /** 也算在内部的元素，例如打开下拉面板的按钮。 */
  附加内部元素?: HTMLElement[] | undefined;
  初始焦点?: HTMLElement | undefined;
  /** false：打开时不动焦点，例如提示。 */
  取得焦点?: boolean | undefined;
  关闭后恢复焦点?: boolean | undefined;
  /** 用户要关闭时先问主人，由它收拾好再用句柄关闭。 */
  请求关闭?: (() => Promise<void> | void) | undefined;
  /**
   * Called once on opening, then on window resize and on scrolling anywhere in the page.
   */
  位置更新?: (() => void) | undefined;
};

export type 浮层记录 = 浮层配置 & {
  id: number;
  /** 打开时所在的最上层模态对话框，或 body。 */
  宿主: HTMLElement;
  /**
   * Where focus goes on closing. It is rewritten when a lower layer that contains this element
   * closes first.
   */
  原焦点: HTMLElement | null;
  原弹出层属性: string | null;
  /** 关闭时从文档移走的元素；原位弹出层没有。 */
  外框: HTMLElement | null;
  正在关闭: boolean;
  位置监听器: AbortController | null;
};

export type 浮层句柄 = { id: number; 关闭: () => Promise<void> };

const 聚焦尝试次数 = 6;

/** 没有大小的外框把层带进浏览器的顶层，这样它盖得住原位弹出层，也不受祖先变换影响。 */
export const 顶层外框 = {
  position: 'fixed',
  inset: '0 auto auto 0',
  width: 0,
  height: 0,
  margin: 0,
  padding: 0,
  border: 'none',
  background: 'none',
  color: 'inherit',
  overflow: 'visible',
} satisfies 样式;

function 挂进门户(门户: HTMLElement, 根元素: HTMLElement): HTMLElement {
  // Without popover support the root goes straight into the portal and doubles as 外框. Otherwise
  // the wrapper must be attached before showPopover, which throws on a disconnected element.
  if (!('showPopover' in 根元素)) return 门户.appendChild(根元素);
  const 外框 = 创建元素('div', { popover: 'manual', style: 顶层外框, children: 根元素 });
  门户.append(外框);
  外框.showPopover?.();
  return 外框;
}

function 获得宿主(): HTMLElement {
  return 获得最上层模态对话框() ?? document.body;
}

/** 宿主的哪个直属子元素装着它。 */
function 获得直属元素(元素: Element, 宿主: Element): Element | undefined {
  return [...宿主.children].find((子) => 包含元素(子, 元素));
}

/** 触摸的点击在手指抬起之后才找目标；那时遮罩已经不在，会按到它下面的东西。 */
function 拦下穿透的点击(抬起: PointerEvent): void {
  if (抬起.pointerType === 'mouse') return;
  // Seen from document, the event target is only the shadow host; composedPath()[0] is the element
  // really touched, and touchend is sent to it. Cancelling touchend suppresses the click.
  抬起.composedPath()[0]?.addEventListener('touchend', (事件) => 事件.preventDefault(), { once: true });
}

export function 弹出层开着(元素: HTMLElement): boolean {
  try {
    // A browser that does not know :popover-open throws on the selector, which counts as not open.
    return 元素.matches(':popover-open');
  } catch {
    return false;
  }
}

/** 页面上所有浮层的一叠：挂在哪里、谁在最上、焦点、滚动和背景都由它决定。 */
class 浮层管理器类 {
  /**
   * Ordered from bottom to top; the last record is the top layer.
   */
  private 栈: 浮层记录[] = [];
  private 序号 = 0;
  private readonly 全局监听器 = new AbortController();
  private 原页面滚动状态: { overflow: string; paddingRight: string } | null = null;
  private readonly 原惰性状态 = new Map<HTMLElement, boolean>();
  private readonly 门户表 = new WeakMap<HTMLElement, HTMLElement>();
  /**
   * Maps a pointer id to the id of the layer it was pressed outside of, until release or cancel.
   */
  private readonly 外部按下浮层 = new Map<number, number>();

  constructor() {
    this.绑定全局事件();
  }

  打开(配置: 浮层配置): 浮层句柄 {
    const { 根元素, 挂载方式 } = 配置;
    const 原位 = 挂载方式 === '原位弹出层';
    if (原位 && !根元素.isConnected) throw new Error('原位弹出层必须先连接至文档');

    this.序号 += 1;
    const id = this.序号;
    const 宿主 = 获得宿主();
    // The fields are evaluated in order: focus and the popover attribute are read before 挂进门户
    // moves the root, which could lose focus. An in-place layer outside the current dialog belongs
    // to body.
    const 记录: 浮层记录 = {
      ...配置,
      id,
      宿主: 原位 && !包含元素(宿主, 根元素) ? document.body : 宿主,
      原焦点: 获得来处焦点(),
      原弹出层属性: 根元素.getAttribute('popover'),
      外框: 原位 ? null : 挂进门户(this.获得门户根(), 根元素),
      正在关闭: false,
      位置监听器: null,
    };
    // Each layer already open adds two: the first gets the base level, the third gets base + 4.
    根元素.style.zIndex = `calc(var(--浮层起始层级) + ${2 * this.栈.length})`;
    根元素.dataset.overlayId = String(id);
    if (原位) {
      根元素.setAttribute('popover', 'manual');
      根元素.showPopover?.();
    }

    // Both sync methods below read the stack, so the record has to be in it first.
    this.栈.push(记录);
    this.同步页面滚动();
    this.同步背景可交互性();
    this.绑定位置更新(记录);
    if (记录.取得焦点 !== false) this.安排初始聚焦(记录, 0);
    window.dispatchEvent(new Event(模态对话框变化事件)); // 吐司要留在新的一层之上
    return { id, 关闭: () => this.关闭(id) };
  }

  async 关闭(id = this.获得顶层()?.id): Promise<void> {
    const 记录 = this.栈.find((项) => 项.id === id);
    if (!记录 || 记录.正在关闭) return;
    const 是顶层 = 记录 === this.获得顶层();
    // Read before 卸下, because removing the element that has focus drops it to body and it would
    // look as if nobody had it.
    const 焦点 = 获得当前焦点();
    const 焦点在内 = 包含元素(记录.根元素, 焦点);

    记录.正在关闭 = true;
    this.栈 = this.栈.filter((项) => 项 !== 记录);
    for (const [指针, 浮层] of this.外部按下浮层) if (浮层 === id) this.外部按下浮层.delete(指针);
    记录.位置监听器?.abort();
    // 上面的层若要把焦点还到这一层里，改还给这一层之前的元素。
    for (const 项 of this.栈) if (包含元素(记录.根元素, 项.原焦点)) 项.原焦点 = 记录.原焦点;

    this.卸下(记录);
    this.同步页面滚动();
    // Has to run before focus is restored, since an element that is still inert cannot take focus.
    this.同步背景可交互性();

    // 用户已经把焦点移到别处时不抢回来。
    const 该恢复 = 焦点在内 || (是顶层 && 焦点 === null);
    // Example: focus was in the closed menu, so its opener gets it back. Focus that was nowhere is
    // restored only for the top layer, and never to an element that has left the document.
    if (该恢复 && 记录.关闭后恢复焦点 !== false && 记录.原焦点?.isConnected) {
      记录.原焦点.focus({ preventScroll: true });
    }
  }

  async 请求关闭(id: number): Promise<void> {
    const 记录 = this.栈.find((项) => 项.id === id);
    if (!记录 || 记录.正在关闭) return;
    // With an owner callback the layer stays on the stack until the owner closes it through the
    // handle.
    await (记录.请求关闭 ? 记录.请求关闭() : this.关闭(id));
  }

  获得顶层(): 浮层记录 | undefined {
    return this.栈[this.栈.length - 1];
  }

  是否有浮层(): boolean {
    return this.栈.length > 0;
  }

  /** 原生模态对话框以外的一切都按不到，所以每个宿主各有一个门户；已打开的层从不搬家。 */
  获得门户根(): HTMLElement {
    const 宿主 = 获得宿主();
    const 门户 =
      this.门户表.get(宿主) ?? 创建元素('div', { 'data-overlay-portal': 'true', style: { display: 'contents' } });
    this.门户表.set(宿主, 门户);
    // The remembered portal is attached again if the host's children were cleared in the meantime.
    if (!门户.isConnected) 宿主.append(门户);
    return 门户;
  }

  private 绑定全局事件(): void {
    // Capturing on document runs these before handlers deeper in the page, which therefore cannot
    // stop the event first.
    const 选项 = { capture: true, signal: this.全局监听器.signal };
    document.addEventListener('keydown', (事件) => this.处理按键(事件), 选项);
    document.addEventListener(
      'pointerdown',
      (事件) => {
        // Pointer ids are reused, so an earlier press under the same id must not survive.
        this.外部按下浮层.delete(事件.pointerId);
        const 顶层 = this.获得可操作顶层();
        if (顶层 && this.是可关闭的外部位置(顶层, 事件)) this.外部按下浮层.set(事件.pointerId, 顶层.id);
      },
      选项,
    );
    document.addEventListener(
      'pointerup',
      (事件) => {
        const 按下的 = this.外部按下浮层.get(事件.pointerId);
        this.外部按下浮层.delete(事件.pointerId);
        const 顶层 = this.获得可操作顶层();
        // Press and release must both be outside the same layer. Selecting text from the panel out
        // onto the mask therefore does not close it.
        if (!顶层 || 顶层.id !== 按下的 || !this.是可关闭的外部位置(顶层, 事件)) return;
        if (顶层.模态) 拦下穿透的点击(事件);
        this.由用户关闭(顶层);
      },
      选项,
    );
    document.addEventListener('mousedown', (事件) => this.不理连击(事件), 选项);
    document.addEventListener('pointercancel', (事件) => void this.外部按下浮层.delete(事件.pointerId), 选项);
    window.addEventListener(模态对话框变化事件, () => this.离开已关的宿主(), 选项);
  }

  /** 双击一个按钮，第二下落在它刚打开的遮罩上；那不是要关闭。指针事件不数连击，鼠标事件才数。 */
  private 不理连击(事件: MouseEvent): void {
    // mousedown arrives between pointerdown and pointerup, so clearing the remembered press here
    // leaves the coming pointerup nothing to match.
    if (事件.detail < 2 || this.外部按下浮层.size === 0 || !this.获得可操作顶层()?.模态) return;
    this.外部按下浮层.clear();
    事件.preventDefault(); // 焦点留在面板里
  }

  private 处理按键(事件: KeyboardEvent): void {
    const 顶层 = this.获得可操作顶层();
    // 输入法用 Escape 取消候选字，那不是要关闭浮层。
    if (!顶层 || 事件.isComposing) return;
    if (事件.key === 'Tab') this.约束焦点(事件);
    if (事件.key !== 'Escape' || 顶层.允许Escape关闭 === false) return;
    // Cancelling the default keeps a native dialog around this layer open, and stopping
    // propagation keeps handlers further down from acting on the same Escape.
    事件.preventDefault();
    事件.stopPropagation();
    this.由用户关闭(顶层);
  }

  private 由用户关闭(记录: 浮层记录): void {
    // No caller waits for this promise, so a failing owner callback is reported here.
    this.请求关闭(记录.id).catch((错误: unknown) => console.error('关闭浮层失败:', 错误));
  }

  /** 后来打开的原生模态对话框盖住下面的层，按键和点按就都归它。 */
  private 获得可操作顶层(): 浮层记录 | undefined {
    const 顶层 = this.获得顶层();
    return 顶层?.宿主 === 获得宿主() ? 顶层 : undefined;
  }

  /** 宿主对话框关了，里面的层谁也看不见，却还锁着页面、让主人等着。 */
  private 离开已关的宿主(): void {
    // Copied because reverse would reorder the stack itself; upper layers are asked to leave
    // before those beneath them.
    for (const 记录 of [...this.栈].reverse()) {
      if (记录.宿主 instanceof HTMLDialogElement && !(记录.宿主.open && 记录.宿主.isConnected)) this.由用户关闭(记录);
    }
  }

  private 是可关闭的外部位置(记录: 浮层记录, 事件: PointerEvent): boolean {
    const { 外部关闭 = '不关闭', 根元素, 内容元素, 附加内部元素 = [] } = 记录;
    if (外部关闭 === '不关闭') return false;
    if (this.按着提示(事件) || [内容元素, ...附加内部元素].some((元素) => this.坐标在元素内(元素, 事件))) return false;
    return 外部关闭 === '任意外部' || this.坐标在元素内(根元素, 事件);
  }

  /** 提示浮在层的上面，按它不是要关这一层；没有可按的，指针穿过去，要看位置才知道。 */
  按着提示(事件: MouseEvent): boolean {
    const 提示们 = this.获得门户根().querySelectorAll<HTMLElement>('[data-notice]');
    return [...提示们].some((元素) => this.坐标在元素内(元素, 事件));
  }

  private 坐标在元素内(元素: HTMLElement, { clientX, clientY }: MouseEvent): boolean {
    const { left, right, top, bottom } = 元素.getBoundingClientRect();
    return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom;
  }

  private 卸下({ 根元素, 外框, 原弹出层属性 }: 浮层记录): void {
    // A layer in the portal had no popover attribute changed on its root, so removal is enough.
    // When 外框 is the root itself, the second remove does nothing.
    if (外框) {
      根元素.remove();
      外框.remove();
      return;
    }
    if (弹出层开着(根元素)) 根元素.hidePopover?.();
    if (原弹出层属性 === null) 根元素.removeAttribute('popover');
    else 根元素.setAttribute('popover', 原弹出层属性);
  }

  private 绑定位置更新(记录: 浮层记录): void {
    const { 位置更新 } = 记录;
    if (!位置更新) return;
    位置更新();
    记录.位置监听器 = new AbortController();
    const 选项 = { capture: true, passive: true, signal: 记录.位置监听器.signal };
    window.addEventListener('resize', 位置更新, 选项);
    // scroll does not bubble from inner containers; capturing on window catches it there too.
    window.addEventListener('scroll', 位置更新, 选项);
  }

  /** 面板里的控件可能晚几帧才出现。 */
  private 安排初始聚焦(记录: 浮层记录, 第几次: number): void {
    requestAnimationFrame(() => {
      const { 根元素, 内容元素, 附加内部元素 = [], 初始焦点 } = 记录;
      // The layer may have closed while waiting for the frame.
      if (!根元素.isConnected || 记录.正在关闭) return;
      const 焦点 = 获得当前焦点();
      // 指名了初始焦点时，停在触发它的元素上不算已经进来了。
      const 里面 = 初始焦点 ? [内容元素] : [内容元素, ...附加内部元素];
      if (里面.some((元素) => 包含元素(元素, 焦点))) return;
      const 候选 = (初始焦点 && 获得首个焦点(初始焦点)) ?? 获得可聚焦元素(内容元素)[0];
      // Attempts count from 0 to 5. The last one stops waiting and focuses 内容元素 itself, which
      // works only if it is focusable, for example with tabIndex -1.
      if (!候选 && 第几次 + 1 < 聚焦尝试次数) return this.安排初始聚焦(记录, 第几次 + 1);
      (候选 ?? 内容元素).focus({ preventScroll: true });
    });
  }

  /** Tab 在最上面的模态层和它之上的层里打转。 */
  private 约束焦点(事件: KeyboardEvent): void {
    const 面板们 = this.获得模态层起().map((项) => 项.内容元素);
    const 面板 = 面板们[0];
    if (!面板) return;
    // The Set drops repeats when one panel lies inside another. The order runs from the lowest of
    // these layers to the top.
    const 列表 = [...new Set(面板们.flatMap((项) => 获得可聚焦元素(项)))];
    const 首个 = 列表[0] ?? 面板;
    const 末个 = 列表[列表.length - 1] ?? 面板;
    const 当前 = 获得当前焦点();
    const 在里面 = 面板们.some((项) => 包含元素(项, 当前));
    // The panel itself can hold focus without being in the list, so Shift+Tab from it wraps to the
    // last element. Moves between the ends are left to the browser.
    const 到头 = 事件.shiftKey ? 当前 === 首个 || 当前 === 面板 : 当前 === 末个;
    if (在里面 && !到头 && 列表.length > 0) return;
    事件.preventDefault();
    (事件.shiftKey ? 末个 : 首个).focus();
  }

  /** 最高的模态层连同它上面的层；没有模态层时为空。 */
  private 获得模态层起(): 浮层记录[] {
    // For modal, menu, modal, tooltip the position is 2, giving the second modal and the tooltip.
    const 位置 = this.栈.map((项) => 项.模态 === true).lastIndexOf(true);
    return 位置 < 0 ? [] : this.栈.slice(位置);
  }

  private 同步页面滚动(): void {
    const { style } = document.body;
    const 要锁住 = this.栈.some((项) => 项.模态);
    // Only the first modal layer saves the styles; a second would record the hidden it found as
    // the original.
    if (要锁住 && !this.原页面滚动状态) {
      const 滚动条宽 = Math.max(0, window.innerWidth - document.documentElement.clientWidth);
      const 内边距 = Number.parseFloat(getComputedStyle(document.body).paddingRight) || 0;
      this.原页面滚动状态 = { overflow: style.overflow, paddingRight: style.paddingRight };
      // Hiding overflow removes the scrollbar and widens the page. Padding fills the gap: 10px
      // plus a 15px scrollbar gives 25px.
      if (滚动条宽 > 0) style.paddingRight = `${内边距 + 滚动条宽}px`;
      style.overflow = 'hidden';
    } else if (!要锁住 && this.原页面滚动状态) {
      Object.assign(style, this.原页面滚动状态);
      this.原页面滚动状态 = null;
    }
  }

  /** 先照原样还回去，再按现在的一叠重新设：中途离开文档的元素也不会留下惰性。 */
  private 同步背景可交互性(): void {
    for (const [元素, 惰性] of this.原惰性状态) 元素.inert = 惰性;
    this.原惰性状态.clear();
    const 可用的 = this.获得模态层起();
    const 宿主 = 可用的[0]?.宿主;
    if (!宿主) return;
    // 门户总是留着：原位的模态层开着时，吐司上的按钮也要按得到。
    const 保留 = new Set([this.门户表.get(宿主), ...可用的.map((项) => 获得直属元素(项.根元素, 宿主))]);
    // Only direct children of the host are marked, so a branch that contains one of the kept
    // layers stays usable as a whole.
    for (const 子 of 宿主.children) {
      if (!(子 instanceof HTMLElement) || 保留.has(子)) continue;
      this.原惰性状态.set(子, 子.inert);
      子.inert = true;
    }
  }
}

/**
 * One instance for the whole page, since the stack and the body styles are shared; loading the
 * module already binds the global listeners.
 */
export const 浮层管理器 = new 浮层管理器类();
