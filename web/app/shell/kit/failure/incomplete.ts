/** 只把没读到的那一块再读一次；还是没有，就再说一声 `说没读全`。 */
export type 补读 = () => Promise<unknown>;

/** 页面里有一块没读到：外壳过一会儿会请这一页再读；给了 `补读` 的只读那一块。失败的画面自己会说。 */
export const 没读全事件 = '没读全';

/**
 * Composed lets the event cross shadow roots; the element has to be attached already for its
 * ancestors to hear it.
 */
export const 说没读全 = (元素: Element, 补读?: 补读): void =>
  void 元素.dispatchEvent(new CustomEvent(没读全事件, { bubbles: true, composed: true, detail: 补读 }));
