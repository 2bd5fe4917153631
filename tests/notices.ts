/*
 * Records, inside the page, the text of notices appended under data-notices and whether they were
 * unobstructed, so a test can still assert on one that has gone. 盯着提示 installs the recorder as an
 * init script; 600 ms after an append it pushes a record to window.说过的, and 提示了 polls that array
 * from Node. The script therefore has to be installed before the page loads, or the list reads as
 * empty. 说着的 keeps no record and walks the live DOM instead.
 */
import type { BrowserContext, Page } from 'playwright';
import { expect } from 'vitest';

type 说过的一句 = { 文字: string; 露着: boolean };

declare global {
  interface Window {
    /** 对人说过的每一句，和它说到一半时看不看得见。 */
    说过的?: 说过的一句[];
  }
}

/** 四边都没有别的东西盖着，也在屏幕里。整个函数要送进页面，所以用不了外面的。 */
export function 露着(元素: HTMLElement): boolean {
  // elementsFromPoint stops at a shadow host, so the search goes on inside its root. A root can
  // report its own host again, and without the 影子 !== 里 check that would recurse forever.
  const 碰到 = (x: number, y: number, 里: Document | ShadowRoot = document): Element | null => {
    // 刚打开的面板有一小会儿挡着连点，那一层是透明的。
    const 看得见的 = 里.elementsFromPoint(x, y).find((元素) => !元素.matches('[popover][aria-hidden="true"]'));
    const 影子 = 看得见的?.shadowRoot;
    return 影子 && 影子 !== 里 ? 碰到(x, y, 影子) : (看得见的 ?? null);
  };
  const { left, right, top, bottom } = 元素.getBoundingClientRect();
  const 原来 = 元素.style.pointerEvents;
  // 只给人看的让手指穿过去；问的时候要它自己答。
  元素.style.pointerEvents = 'auto';
  // 四边的中间：圆角外面的不算。
  const [x, y] = [(left + right) / 2, (top + bottom) / 2];
  // Probes sit 4 px inside the box: with left 100 and right 300 they fall at x 104 and 296.
  const 各边 = [碰到(left + 4, y), 碰到(right - 4, y), 碰到(x, top + 4), 碰到(x, bottom - 4)];
  元素.style.pointerEvents = 原来;
  return 各边.every((一边) => 元素.contains(一边));
}

/** 此刻对人说着的；台跟着对话框走，也许在哪个影子里。 */
export const 说着的 = (根: Document | ShadowRoot = document): HTMLElement[] =>
  [...根.querySelectorAll<HTMLElement>('*')].flatMap((元素) => [
    ...('notice' in 元素.dataset ? [元素] : []),
    ...(元素.shadowRoot ? 说着的(元素.shadowRoot) : []),
  ]);
export const 说着的话 = (): string =>
  说着的()
    .map(({ textContent }) => textContent)
    .join();

/** 在页面里跑：一句话一两秒就走，从外面问会赶不上。 */
function 盯着(看得见: typeof 露着): void {
  const 说过的: 说过的一句[] = [];
  window.说过的 = 说过的;
  const 看一眼 = (提示: HTMLElement) => {
    // 已经走了，或者正在走。
    if (!提示.isConnected || 提示.closest('[data-leaving]') || document.hidden) return;
    const 露着 = 提示.style.visibility === 'hidden' || 看得见(提示);
    const 文字 = 提示.textContent;
    说过的.push({ 文字, 露着 });
    if (!露着) console.warn(`看不见的提示：${文字}`);
  };
  const { append } = Element.prototype;
  Element.prototype.append = function (...各项) {
    append.apply(this, 各项);
    // Tested after the real append, once the parent has its final place in the tree.
    if (!this.matches('[data-notices] *')) return;
    for (const 项 of 各项) if (项 instanceof HTMLElement) setTimeout(() => 看一眼(项), 600);
  };
}

/** 在 Node 里直接跑的脚本，函数的源码里多了记名字的 `__name`。 */
export const 盯着提示 = (人: BrowserContext): Promise<unknown> =>
  人.addInitScript(`((__name) => (${盯着})(${露着}))((函数) => 函数)`);

/** 说了，而且人看得见；说完走了也算。 */
export async function 提示了(页: Page, 文字: string | RegExp): Promise<void> {
  const 那几句 = async () => {
    const 说过的 = await 页.evaluate(() => window.说过的 ?? []);
    return 说过的.filter((一句) => (typeof 文字 === 'string' ? 一句.文字 === 文字 : 文字.test(一句.文字)));
  };
  await expect.poll(那几句, { message: `说过“${文字}”` }).not.toEqual([]);
  // One match ends the poll, but then all matching records must have been exposed; a single
  // covered repeat fails.
  expect((await 那几句()).filter(({ 露着 }) => !露着)).toEqual([]);
}
