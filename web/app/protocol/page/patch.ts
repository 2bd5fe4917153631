/*
 * Patches a freshly drawn day into the one on screen, so untouched cards keep their element, focus
 * and scroll position. Marked blocks are compared by their recorded HTML and swapped whole;
 * everything around them is synced node by node. The focus keeper works beside this: note the
 * focus before a redraw, give it back afterwards.
 */
import { 减弱动效中 } from '../../shell/motion';

/**
 * 把新画的一天补到屏幕上的一天里：没变的卡片还是原来那个元素。
 * 带 data-task-id 或 data-part 的是整块：变了就整个换掉，连同它的点击；其余元素只改属性和文字。
 */
const 块名 = (元素: Element): string | null => {
  if (!(元素 instanceof HTMLElement)) return null;
  return 元素.dataset.taskId ?? 元素.dataset.part ?? null;
};
const 忙碌中 = (元素: Element) => 元素.querySelector('[aria-busy="true"]') !== null;

/** 画好时的样子；之后图片会换地址、按下会加标记，那都不算变了。 */
const 原样 = new WeakMap<Element, string>();
const 取原样 = (块: Element) => 原样.get(块) ?? 块.outerHTML;

/**
 * Call this right after drawing. A block without a record is compared by its current HTML, so
 * later changes to it would count as differences.
 */
export function 记下原样(根: Element): void {
  for (const 块 of 根.querySelectorAll('[data-task-id], [data-part]')) 原样.set(块, 块.outerHTML);
}

/** 结构对不上时答 false，屏幕可能改了一半：由调用的人整个换掉。 */
export function 就地更新(旧: Node, 新: Node): boolean {
  if (旧.nodeType !== 新.nodeType || 旧.nodeName !== 新.nodeName) return false;
  if (!(旧 instanceof Element) || !(新 instanceof Element)) {
    if (旧.nodeValue !== 新.nodeValue) 旧.nodeValue = 新.nodeValue;
    return true;
  }
  if (块名(旧) !== 块名(新)) return false;
  if (块名(旧) !== null) {
    if (取原样(旧) !== 取原样(新)) 换块(旧, 新);
    return true;
  }
  if (旧.childNodes.length !== 新.childNodes.length) return false;
  同步属性(旧, 新);
  // Copied first because swapping a block moves it out of the new tree, which would shift the live
  // child list and misalign the remaining positions.
  const 新孩子们 = [...新.childNodes];
  return [...旧.childNodes].every((孩子, 位置) => {
    const 对应 = 新孩子们[位置];
    return 对应 !== undefined && 就地更新(孩子, 对应);
  });
}

function 换块(旧: Element, 新: Element): void {
  旧.replaceWith(新);
  if (!忙碌中(旧) || 忙碌中(新) || 减弱动效中()) return;
  新.classList.add('protocol-task-pop');
  新.addEventListener('animationend', () => 新.classList.remove('protocol-task-pop'), { once: true });
}

function 同步属性(旧: Element, 新: Element): void {
  // The attribute list is live, so it is copied before anything is removed from it; otherwise
  // entries would be skipped.
  for (const { name } of [...旧.attributes]) if (!新.hasAttribute(name)) 旧.removeAttribute(name);
  for (const { name, value } of 新.attributes) if (旧.getAttribute(name) !== value) 旧.setAttribute(name, value);
}

const 能按的 = (块: Element) => [...块.querySelectorAll<HTMLButtonElement>('button')];

/** 记住焦点在哪一块的第几个按钮；重画后还给它。换上的按钮暂时按不了，就等它能按。 */
export class 焦点保管 {
  private 记着: { 块: string; 第几个: number } | null = null;

  记下(根: ShadowRoot): void {
    const 焦点 = 根.activeElement;
    const 块 = 焦点?.closest<HTMLElement>('[data-task-id], [data-part]');
    // 焦点去了别处，就不再惦记；只是没了，还留着。
    if (焦点) this.记着 = 块 ? { 块: 块名(块) ?? '', 第几个: 能按的(块).indexOf(焦点 as HTMLButtonElement) } : null;
  }

  还给(根: ShadowRoot): void {
    // Focus that already sits somewhere is left alone, and the note is kept, so a later redraw can
    // try again.
    if (!this.记着 || 根.activeElement) return;
    const { 块: 名, 第几个 } = this.记着;
    const 块 = [...根.querySelectorAll('[data-task-id], [data-part]')].find((元素) => 块名(元素) === 名);
    块 && 能按的(块)[第几个]?.focus({ preventScroll: true });
  }
}
