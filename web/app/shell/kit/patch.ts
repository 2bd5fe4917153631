/*
 * Updates a rendered tree from a newly drawn one while keeping unchanged elements, and with them
 * focus and selection. Each card is remembered with the JSON it was drawn from; drawing is skipped
 * when that text is the same, and the in-place update then compares the remembered texts to decide
 * whether to swap the card.
 */
import { 减弱动效中 } from '../layers/motion';

/** 列表里整张换的卡片带着 data-card-id；计划的任务卡用的是 data-task-id。 */
const 卡片id = (元素: Element) => 元素.getAttribute('data-card-id') ?? 元素.getAttribute('data-task-id');
const 忙碌中 = (元素: Element) => 元素.querySelector('[aria-busy="true"]') !== null;

/** 每张卡是照着什么画的。 */
const 原样 = new WeakMap<Element, string>();

/** `屏幕上的` 那张已经是照着 `依据` 画的，就不再画，只答一个替它占位的空壳。 */
export function 变了才画(屏幕上的: Element | undefined, 依据: unknown, 画: () => HTMLElement): HTMLElement {
  const 样子 = JSON.stringify(依据);
  // The shallow clone keeps the card's id attribute and is recorded with the same text, so the
  // update matches it and leaves the real card alone.
  const 卡 = 屏幕上的 && 原样.get(屏幕上的) === 样子 ? (屏幕上的.cloneNode() as HTMLElement) : 画();
  原样.set(卡, 样子);
  return 卡;
}

/** 直接改过的卡片，下次一定换掉。 */
export const 忘记原样 = (卡: Element): void => void 原样.delete(卡);

/** 换成这些孩子；已经在位置上的不动，选中的文字和焦点才留得住。 */
export function 排好(父: Element, 孩子们: readonly Element[]): void {
  // Strangers go first, so that the remaining children keep their places and need fewer moves.
  for (const 旧的 of [...父.children]) if (!孩子们.includes(旧的)) 旧的.remove();
  for (const [序, 孩子] of 孩子们.entries()) {
    if (父.children[序] !== 孩子) 父.insertBefore(孩子, 父.children[序] ?? null);
  }
}

/**
 * 把新画的补到屏幕上：变了的卡片整张换掉，连同它的点击；没变的还是原来那个元素；其余只改属性和文字。
 * 结构对不上时答 false，屏幕可能改了一半：由调用的人整个换掉。
 */
export function 就地更新(旧: Node, 新: Node): boolean {
  if (旧.nodeType !== 新.nodeType || 旧.nodeName !== 新.nodeName) return false;
  if (!(旧 instanceof Element) || !(新 instanceof Element)) {
    if (旧.nodeValue !== 新.nodeValue) 旧.nodeValue = 新.nodeValue;
    return true;
  }
  if (卡片id(旧) !== 卡片id(新)) return false;
  if (卡片id(旧) !== null) {
    if (原样.get(旧) !== 原样.get(新)) 换卡(旧, 新);
    return true;
  }
  // Equal markup says nothing about handlers or remembered data, so a subtree with cards is still
  // walked.
  if (旧.isEqualNode(新) && !新.querySelector('[data-card-id], [data-task-id]')) return true;
  if (旧.childNodes.length !== 新.childNodes.length) return false;
  同步属性(旧, 新);
  // A copy is needed because swapping a card moves it out of the new tree, which would shift a
  // live list.
  const 新孩子们 = [...新.childNodes];
  return [...旧.childNodes].every((孩子, 位置) => {
    const 对应 = 新孩子们[位置];
    return 对应 !== undefined && 就地更新(孩子, 对应);
  });
}

function 换卡(旧: Element, 新: Element): void {
  旧.replaceWith(新);
  // The pop plays only when a busy card is replaced by one that is no longer busy.
  if (!忙碌中(旧) || 忙碌中(新) || 减弱动效中()) return;
  新.classList.add('kit-pop');
  新.addEventListener('animationend', () => 新.classList.remove('kit-pop'), { once: true });
}

function 同步属性(旧: Element, 新: Element): void {
  for (const { name } of [...旧.attributes]) if (!新.hasAttribute(name)) 旧.removeAttribute(name);
  for (const { name, value } of 新.attributes) if (旧.getAttribute(name) !== value) 旧.setAttribute(name, value);
}
