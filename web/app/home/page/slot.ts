/*
 * Holds one element and redraws it when the JSON of its basis changes, so everything the builder
 * depends on must be in that basis.
 */
import { 创建元素 } from '../../../toolkit/base';

/** 首页上的一个位置：依据没变就一个节点也不动，手指可能正按在上面。 */
export class 一格 {
  /**
   * An empty template renders nothing but keeps the place in the page for a later replaceWith.
   */
  元素: HTMLElement = 创建元素('template');
  private 签名 = '';

  /** 答有没有重画。 */
  画(依据: unknown, 建: () => HTMLElement | null): boolean {
    // The array wrapper makes even an undefined basis a string, "[null]", which differs from the
    // initial '' and so lets the first draw through.
    const 签名 = JSON.stringify([依据]);
    if (签名 === this.签名) return false;
    this.签名 = 签名;
    const 新的 = 建() ?? 创建元素('template');
    // 周卡换了内容还是那个元素：从计划页回来，焦点要落回它。
    if (新的.role === 'button' && this.元素.role === 'button') {
      Object.assign(this.元素, { onclick: 新的.onclick }).replaceChildren(...新的.children);
    } else {
      this.元素.replaceWith(新的);
      this.元素 = 新的;
    }
    return true;
  }
}
