/*
 * Keeps the text of style elements in the document and in shadow roots rewritten. Text arrives
 * through a patched textContent setter or through mutation observers, and both end in 改写样式元素. Its
 * record of source, output and generation per element tells its own output from fresh text and
 * lets a colour change start again from the source.
 */
import { 含混色 } from './color';
import { 检查新增节点, 登记容器选择器 } from './containers';
import { 完整选项 } from './features';
import { 写入样式元素文本, 原始文本描述 } from './originals';
import { 需要容器, 需要混色 } from './probes';
import { 改写样式文本 } from './style-text';
import { 弱集合 } from './weak-set';

/** 带着它的样式元素是这一层自己的，不再改写。 */
export const 自用标记 = 'data-compat-shim';

const 记录表 = new WeakMap<Element, { 原文: string; 输出: string; 代次: number }>();
const 有混色的元素 = new 弱集合<HTMLStyleElement>();
let 样式代次 = 0;

export function 改写样式元素(元素: HTMLStyleElement, 新文本?: string): void {
  if (元素.getAttribute(自用标记) === 'true') return;
  const 现在的 = 元素.textContent;
  const 记录 = 记录表.get(元素);
  // Text equal to the last output is this layer's own writing, reported back by the observer;
  // taken as new, it would replace the real source.
  const 没动过 = 新文本 === undefined && 现在的 === 记录?.输出;
  if (没动过 && 记录?.代次 === 样式代次) return;
  const 原文 = 新文本 ?? (没动过 && 记录 ? 记录.原文 : 现在的);
  const 输出 = 改写样式文本(原文, 完整选项('style元素', false));
  if (新文本 !== undefined || 输出 !== 现在的) 写入样式元素文本(元素, 输出);
  记录表.set(元素, { 原文, 输出, 代次: 样式代次 });
  if (需要混色 && 含混色(原文)) 有混色的元素.加入(元素);
}

/** 颜色可能变了：从原文重新改写。 */
export function 重写有混色的样式元素(): void {
  // Raising the generation first gets the elements past the early return, although their text
  // hasn't changed.
  样式代次 += 1;
  for (const 元素 of 有混色的元素.活着的()) 改写样式元素(元素);
}

/** 文档和每个影子根：样式元素一出现或一改动就改写。 */
export function 观察样式根节点(根: Document | ShadowRoot): void {
  const 处理样式 = (元素: HTMLStyleElement) => {
    改写样式元素(元素);
    if (需要容器) 登记容器选择器(根, 元素.textContent);
  };
  new MutationObserver((变化们) => {
    for (const { target, addedNodes } of 变化们) {
      // For a characterData change the target is the text node, so the style element is its
      // parent.
      const 所在 = target instanceof Element ? target : target.parentElement;
      if (所在 instanceof HTMLStyleElement) 处理样式(所在);
      for (const 节点 of addedNodes) {
        if (!(节点 instanceof Element)) continue;
        if (节点 instanceof HTMLStyleElement) {
          处理样式(节点);
          continue;
        }
        if (需要容器) 检查新增节点(根, 节点);
        for (const 样式 of 节点.querySelectorAll('style')) 处理样式(样式);
      }
    }
  }).observe(根, { childList: true, characterData: true, subtree: true });
  // The observer reports later changes only, so styles already present are handled here.
  for (const 样式 of 根.querySelectorAll('style')) 处理样式(样式);
}

/** 写进样式元素的文字先改写再生效；新的影子根一建立就看着。 */
export function 安装样式元素处理(): void {
  Object.defineProperty(HTMLStyleElement.prototype, 'textContent', {
    ...原始文本描述,
    set(this: HTMLStyleElement, 文本: unknown) {
      if (this.getAttribute(自用标记) === 'true') 写入样式元素文本(this, String(文本 ?? ''));
      else 改写样式元素(this, String(文本 ?? ''));
    },
  });
  const 原始建立影子根 = Element.prototype.attachShadow;
  Element.prototype.attachShadow = function (选项) {
    const 根 = 原始建立影子根.call(this, 选项);
    观察样式根节点(根);
    return 根;
  };
  观察样式根节点(document);
}
