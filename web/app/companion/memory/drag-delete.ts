/*
 * Lets a bound planet be deleted by long-pressing and dragging it into a zone, or by a key press
 * on it. Listeners sit on the container and find the memory through a WeakMap, so a redrawn planet
 * needs only 绑定, not new listeners. One press at a time owns a timer, a ghost, a zone and window
 * listeners. 放下 tears these down and is undefined whenever no press is active.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 长期记忆 } from '../../shell/data/memories';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触反馈, 选中反馈, 重触反馈 } from '../../shell/native/haptics';

const 长按毫秒 = 500;
const 容许晃动 = 8;

export type 拖动删除 = { 清理: () => void; 绑定: (星球: HTMLElement, 记忆: 长期记忆) => void };

function 创建删除区() {
  const 文字 = 创建元素('span');
  const 元素 = 创建元素('div', { className: 'memory-delete-zone', children: [创建线条图标('trash', 26), 文字] });
  function 设置悬停(在上面: boolean): void {
    元素.toggleAttribute('data-over', 在上面);
    文字.textContent = 在上面 ? 双语('松手删除', 'Release to delete') : 双语('拖到这里删除', 'Drag here to delete');
  }
  设置悬停(false);
  return { 元素, 设置悬停 };
}

/** 按住半秒，星球就跟着手指走；丢进页面顶上的删除区，或者按 Delete。 */
export function 安装拖动删除(容器: HTMLElement, 删除: (记忆: 长期记忆) => void): 拖动删除 {
  const 全部监听 = new AbortController();
  const 各自的记忆 = new WeakMap<Element, 长期记忆>();
  let 放下: (() => void) | undefined;
  // Stays true from the start of a drag until the next pointerdown, so the click that follows the
  // release can be stopped.
  let 刚拖过 = false;

  // Walks up from the event target, because a press usually lands on a child of the planet; the
  // nearest bound ancestor wins.
  function 找到({ target }: Event): [HTMLElement, 长期记忆] | undefined {
    for (let 元素 = target as HTMLElement | null; 元素; 元素 = 元素.parentElement) {
      const 记忆 = 各自的记忆.get(元素);
      if (记忆) return [元素, 记忆];
    }
    return undefined;
  }

  function 按住(按下: PointerEvent, 星球: HTMLElement, 记忆: 长期记忆): void {
    const 这一回 = new AbortController();
    const 删除区 = 创建删除区();
    const 影子 = 创建元素('div', { className: 'memory-ghost', 'aria-hidden': 'true' });
    let 在上面 = false;
    const 跟上 = ({ clientX, clientY }: PointerEvent) => {
      影子.style.transform = `translate(${clientX}px, ${clientY}px) translate(-50%, -60%) scale(1.25)`;
    };
    const 计时 = setTimeout(() => {
      // The planet may have been redrawn during the wait; a detached one can no longer be dragged.
      if (!星球.isConnected) return 放下?.();
      刚拖过 = true;
      轻触反馈();
      // 抬起的事件要回到星球这里：视口也在等它。
      if (按下.isTrusted) 星球.setPointerCapture(按下.pointerId);
      影子.append(...[...星球.children].map((子) => 子.cloneNode(true)));
      星球.toggleAttribute('data-lifted', true);
      跟上(按下);
      容器.append(删除区.元素, 影子);
    }, 长按毫秒);
    放下 = () => {
      放下 = undefined;
      clearTimeout(计时);
      这一回.abort();
      星球.removeAttribute('data-lifted');
      删除区.元素.remove();
      影子.remove();
    };

    function 移动(事件: PointerEvent): void {
      if (事件.pointerId !== 按下.pointerId) return;
      // A connected ghost means the drag has begun. Before that, moving more than 8 pixels gives
      // up the press: (6, 6) is about 8.5 and cancels, (5, 6) is about 7.8 and does not.
      if (!影子.isConnected) {
        if (Math.hypot(事件.clientX - 按下.clientX, 事件.clientY - 按下.clientY) > 容许晃动) 放下?.();
        return;
      }
      // 不让视口跟着动。
      事件.stopPropagation();
      跟上(事件);
      // The comparison with the bottom edge runs first, then its result is matched against the old
      // flag, so the code below runs only on crossing. The horizontal position plays no part.
      if (在上面 === 事件.clientY <= 删除区.元素.getBoundingClientRect().bottom) return;
      在上面 = !在上面;
      删除区.设置悬停(在上面);
      if (在上面) 选中反馈();
    }
    function 抬起({ type, pointerId }: PointerEvent): void {
      if (pointerId !== 按下.pointerId) return;
      放下?.();
      // 放下 leaves 在上面 as it was, so it can still be read here. The flag turns true only during a
      // drag, and a pointercancel never deletes.
      if (在上面 && type === 'pointerup') 删掉(记忆);
    }
    const 选项 = { capture: true, signal: 这一回.signal };
    window.addEventListener('pointermove', 移动, 选项);
    window.addEventListener('pointerup', 抬起, 选项);
    window.addEventListener('pointercancel', 抬起, 选项);
  }

  function 删掉(记忆: 长期记忆): void {
    重触反馈();
    删除(记忆);
  }

  const 听 = <名 extends keyof HTMLElementEventMap>(名: 名, 处理: (事件: HTMLElementEventMap[名]) => void) =>
    容器.addEventListener(名, 处理, { capture: true, signal: 全部监听.signal });
  听('pointerdown', (事件) => {
    // 第二根手指是来缩放的。
    放下?.();
    刚拖过 = false;
    const 找到的 = 找到(事件);
    if (找到的 && 事件.isPrimary && 事件.button === 0) 按住(事件, ...找到的);
  });
  听('click', (事件) => {
    // Clicks made from the keyboard have detail 0 and pass through even after a drag.
    if (刚拖过 && 事件.detail > 0) 事件.stopPropagation();
  });
  听('contextmenu', (事件) => 找到(事件) && 事件.preventDefault());
  听('keydown', (事件) => {
    // 苹果键盘上写着 delete 的那个键是 Backspace。
    const 找到的 = ['Delete', 'Backspace'].includes(事件.key) && !事件.repeat && 找到(事件);
    if (!找到的) return;
    事件.preventDefault();
    删掉(找到的[1]);
  });

  return {
    绑定(星球, 记忆) {
      各自的记忆.set(星球, 记忆);
      星球.setAttribute('aria-keyshortcuts', 'Delete');
    },
    清理() {
      放下?.();
      全部监听.abort();
    },
  };
}
