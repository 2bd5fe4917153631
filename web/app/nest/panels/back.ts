/*
 * Manages Escape, history and focus for things opened inside the nest. 开着的 is a stack shared by
 * all callers, so Escape reaches the newest one. Escape and going back just call the caller's 收起,
 * which has to call the returned function for the stack, inert marks and focus to be restored.
 */
import { 获得最上层模态对话框 } from '../../../toolkit/overlay/modal-registry';
import { 交互层接口 } from '../../shell/layers/layer-records';
import { 减弱动效中 } from '../../shell/layers/motion';

/**
 * Minus infinity makes the elapsed time infinite, so nothing counts as just opened before the
 * first opening.
 */
let 上次打开 = -Infinity;
/** 连点的第二下会落在刚铺开的遮罩上：那不是要关。 */
export const 刚打开 = (): boolean => !减弱动效中() && performance.now() - 上次打开 < 300;

/** 后开的在后面。 */
let 开着的: HTMLElement[] = [];

/**
 * 屋里打开了一样东西：焦点进到里面；返回和 Escape 先收起它，而不是离开小窝；收起以后焦点回到打开它的地方。
 * 它和 `遮罩` 底下的，键盘和读屏也够不着；没有遮罩的，屋里照样能用。
 * 答收起时要调用的那一个，多调用几次也没关系。
 */
export function 返回时先收起(元素: HTMLElement, 收起: () => void, 遮罩?: HTMLElement): () => void {
  const 根 = 元素.getRootNode() as ShadowRoot;
  const 原来的焦点 = 根.activeElement;
  // Siblings that are already inert are left out. Otherwise closing an inner panel would wake what
  // an outer one had switched off.
  const 旁边的 = 遮罩 && 元素.parentElement?.querySelectorAll<HTMLElement>(':scope > :not([inert])');
  const 底下的 = [...(旁边的 ?? [])].filter((一个) => 一个 !== 元素 && 一个 !== 遮罩);
  for (const 一个 of 底下的) 一个.inert = true;
  开着的.push(元素);
  上次打开 = performance.now();
  元素.focus({ preventScroll: true });
  const 监听 = new AbortController();
  const 按键 = (事件: KeyboardEvent) => {
    // Ignoring repeats means a held Escape closes one thing, not the whole stack. A key already
    // handled elsewhere is left alone.
    if (事件.key !== 'Escape' || 事件.repeat || 事件.defaultPrevented) return;
    if (开着的.at(-1) !== 元素 || 获得最上层模态对话框()) return;
    事件.preventDefault();
    收起();
  };
  addEventListener('keydown', 按键, { signal: 监听.signal });
  const 句柄 = 交互层接口.导航登记?.(元素, {
    // 收起的时候上面压着别的页面，这一格历史没能退掉；现在人回来了。
    激活: () => void (监听.signal.aborted && 句柄?.关闭(true)),
    暂停() {},
    结束() {
      // Reached by going back while still open. After a normal close the signal is aborted, so 收起
      // is not called a second time.
      if (!监听.signal.aborted) 收起();
    },
    允许离开: () => true,
  });
  return () => {
    if (监听.signal.aborted) return;
    // The aborted signal is also the closed mark, so it has to be set before 句柄 is closed, which
    // may call 结束.
    监听.abort();
    开着的 = 开着的.filter((一个) => 一个 !== 元素);
    // Lifted before focus is returned, because an inert element cannot take it.
    for (const 一个 of 底下的) 一个.inert = false;
    // 人已经去了底栏或别的页面，就不拉他回来。
    const 还在屋里 = 根.activeElement !== null || document.activeElement === document.body;
    if (还在屋里 && 原来的焦点 instanceof HTMLElement) 原来的焦点.focus({ preventScroll: true });
    句柄?.关闭(true);
  };
}
