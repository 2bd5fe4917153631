/*
 * Finds custom properties with colour mixes in linked stylesheets and publishes computed values
 * for them in one style element. Collecting remembers selector, media conditions, name and raw
 * value. Writing picks the entries that apply to the root element right now and resolves them;
 * since the raw values stay in module state, it can be run again by itself.
 */
import { 含混色, 解析颜色, 颜色混合改写 } from './color';
import { 写入样式元素文本 } from './originals';
import { 自用标记 } from './style-elements';

type 根变量 = { 选择器: string; 媒体条件们: string[]; 名称: string; 值: string };

let 根变量们: 根变量[] = [];
let 覆盖元素: HTMLStyleElement | undefined;

/** 链接来的样式表不能改写文字，只把其中含混色的变量找出来，另写一份算好的。 */
export function 收集根变量颜色混合(): void {
  const 找到的 = [...document.styleSheets].flatMap((表) =>
    表.ownerNode instanceof HTMLLinkElement ? 收集规则(读取规则(表), []) : [],
  );
  if (找到的.length === 根变量们.length) return;
  根变量们 = 找到的;
  写入根变量覆盖();
}

/** 别处来源的样式表不让读。 */
function 读取规则(表: CSSStyleSheet): CSSRule[] {
  try {
    return [...表.cssRules];
  } catch {
    return [];
  }
}

function 收集规则(规则们: CSSRule[], 媒体条件们: string[]): 根变量[] {
  return 规则们.flatMap((规则) => {
    if (规则 instanceof CSSStyleRule) {
      const { style, selectorText: 选择器 } = 规则;
      return [...style].flatMap((名称) => {
        const 值 = 名称.startsWith('--') ? style.getPropertyValue(名称) : '';
        return 含混色(值) ? { 选择器, 媒体条件们, 名称, 值 } : [];
      });
    }
    // CSSMediaRule is also a CSSGroupingRule, so it has to be tested first or its condition would
    // be lost. Conditions of nested media rules add up and must match together.
    if (规则 instanceof CSSMediaRule) return 收集规则([...规则.cssRules], [...媒体条件们, 规则.conditionText]);
    return 规则 instanceof CSSGroupingRule ? 收集规则([...规则.cssRules], 媒体条件们) : [];
  });
}

export function 写入根变量覆盖(): void {
  if (!覆盖元素) {
    覆盖元素 = document.createElement('style');
    覆盖元素.setAttribute(自用标记, 'true');
    (document.head ?? document.documentElement).append(覆盖元素);
  }
  // 先撤下上一个主题的值，混色里引用的变量才会按现在的主题取。
  写入样式元素文本(覆盖元素, '');
  const 生效的 = 根变量们.filter(
    ({ 选择器, 媒体条件们 }) =>
      document.documentElement.matches(选择器) && 媒体条件们.every((条件) => matchMedia(条件).matches),
  );
  // The Map keeps the last value for a repeated name, so later rules win.
  const 声明们 = [...new Map(生效的.map(({ 名称, 值 }) => [名称, 值]))].flatMap(([名称, 值]) => {
    const 新值 = 颜色混合改写(值, 解析颜色);
    return 新值 === 值 ? [] : `${名称}:${新值};`;
  });
  // 重复的选择器压过页面样式表里的任何主题规则。
  写入样式元素文本(覆盖元素, `:root:root:root{${声明们.join('')}}`);
}
