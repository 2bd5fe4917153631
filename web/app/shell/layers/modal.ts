/*
 * Wraps the browser's modal dialog so that focus, early clicks and closing follow the app's rules.
 * Opening and closing report to a shared registry, and that registry tells which dialog is on top,
 * both for Escape and for placing floating elements.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 登记模态对话框, 获得最上层模态对话框, 通知模态对话框关闭 } from '../../../toolkit/overlay/modal-registry';
import { 减弱动效中, 等待动画 } from './motion';

/** 苹果的键盘盖在页面上。铺满屏幕的都用一条边让开它：里面的高度、滚动都和安卓被挤矮时一样，不必各自再让。 */
export const 让开键盘 = {
  boxSizing: 'border-box',
  borderBottom: 'var(--软键盘高度, 0px) solid var(--背景颜色)',
} satisfies 样式;

/** 铺满屏幕、自己没有样子的对话框。 */
export const 全屏对话框外观 = {
  position: 'fixed',
  inset: '0',
  width: '100%',
  maxWidth: 'none',
  height: '100%',
  maxHeight: 'none',
  margin: '0',
  padding: '0',
  border: '0',
  ...让开键盘,
  overflow: 'hidden',
  background: 'transparent',
  color: 'inherit',
} satisfies 样式;

/** 焦点给整层：不然浏览器挑第一个输入框，键盘在动画的半路上就弹出来。 */
export function 打开模态(对话框: HTMLDialogElement): void {
  // While inert, showModal finds nothing inside to focus. It must be lifted before focus(), which
  // an inert element would ignore.
  对话框.inert = true;
  对话框.showModal();
  对话框.inert = false;
  对话框.focus({ preventScroll: true });
  登记模态对话框(对话框);
}

/**
 * 连点的第二下会落在刚打开的东西上：勾掉一项任务，或者把面板又关掉。减弱动效时它一下子就在那里，挡得短些。
 * 挡板盖在它上面；让它自己不接指针，过后整个面板要重算一遍样式，正赶上它在动。
 */
export function 挡住连点(对话框: HTMLElement): void {
  const 挡板 = 创建元素('div', {
    popover: 'manual',
    ariaHidden: 'true',
    // 旧的网页视图没有顶层：靠它盖过面板。
    style: { ...全屏对话框外观, zIndex: '300' },
    onclick: (事件: Event) => 事件.stopPropagation(),
  });
  对话框.append(挡板);
  挡板.showPopover?.();
  // An animation without keyframes serves as the timer here.
  void 等待动画(挡板.animate(null, 减弱动效中() ? 200 : 300)).then(() => 挡板.remove());
}

export function 关闭模态(对话框: HTMLDialogElement): void {
  对话框.close();
  通知模态对话框关闭();
}

/** 在文档里，也没有跟着哪一页藏起来。 */
export function 看得见(节点: Node | null): boolean {
  // Climbs from shadow roots to their hosts. Reaching null means the node is detached; one hidden
  // ancestor is enough to answer false.
  if (节点 === null || (节点 instanceof HTMLElement && 节点.hidden)) return false;
  return 节点 === document || 看得见(节点 instanceof ShadowRoot ? 节点.host : 节点.parentNode);
}

/** 挂在这里的东西盖过这个根里的一切：模态对话框以外的内容都在它下面。人已经去了别处，就跟到那里。 */
export function 浮层挂载点(根: HTMLElement | ShadowRoot): HTMLElement | ShadowRoot {
  return 获得最上层模态对话框() ?? (看得见(根) ? 根 : document.body);
}

/**
 * Escape 和系统的返回手势只是请求，关不关由 `请求` 决定。
 * 交给浏览器不行：连按第二下时它不许拦，还会把先后打开的几个对话框一起关掉。
 */
export function 接管关闭请求(对话框: HTMLDialogElement, 请求: () => void, signal: AbortSignal): void {
  对话框.setAttribute('closedby', 'none');
  const 按键 = (事件: KeyboardEvent) => {
    if (事件.key !== 'Escape' || 事件.defaultPrevented || 事件.isComposing) return;
    // 得到焦点的按钮一被禁用，按键就落在 body 上。
    const 冲着它 = 事件.target === document.body || 事件.composedPath().includes(对话框);
    // Several dialogs listen on window at once, and only the top one may react.
    if (!冲着它 || 获得最上层模态对话框() !== 对话框) return;
    事件.preventDefault();
    // Repeats are still prevented, but holding Escape makes a single request.
    if (!事件.repeat) 请求();
  };
  const 取消 = (事件: Event) => {
    // Cancel events can bubble up from inside, such as from a file input, and do not concern the
    // dialog.
    if (事件.target !== 对话框) return;
    事件.preventDefault();
    // 不认识 closedby 的浏览器硬要关：抢在 close 事件之前重新打开。
    if (事件.isTrusted && !事件.cancelable) {
      // Later close listeners then find the dialog open and do not treat it as gone.
      对话框.addEventListener('close', () => 对话框.open || 打开模态(对话框), { capture: true, once: true, signal });
    }
    请求();
  };
  window.addEventListener('keydown', 按键, { signal });
  对话框.addEventListener('cancel', 取消, { signal });
}
