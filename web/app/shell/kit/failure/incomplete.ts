/** 页面里有一块没读到：外壳过一会儿会请这一页再读。失败的画面自己会说。 */
export const 没读全事件 = '没读全';

export const 说没读全 = (元素: Element): void =>
  void 元素.dispatchEvent(new Event(没读全事件, { bubbles: true, composed: true }));
