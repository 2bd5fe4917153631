/**
 * Builds DOM elements from an options object and writes camel-case style objects to them. Creation
 * splits the options three ways: names with a hyphen or colon become attributes, other names are
 * assigned as properties, and style and children are applied last. Nested children are flattened
 * recursively, and null or undefined options are skipped.
 */
export type 样式值 = string | number | null | undefined;
/** 驼峰式的样式属性，或以两个连字符开头的设计变量。 */
export type 样式 = { [属性 in keyof CSSStyleDeclaration]?: 样式值 } & { [变量: `--${string}`]: 样式值 } & {
  WebkitBackdropFilter?: 样式值;
  WebkitMaskImage?: 样式值;
  containerType?: 样式值;
};
export type 子内容 = Node | string | number | boolean | null | undefined | readonly 子内容[];

/**
 * Methods are dropped from the keys; handlers such as onclick stay because their type also allows
 * null.
 */
type 可写属性<E> = { [K in keyof E as E[K] extends (...参数: never[]) => unknown ? never : K]?: E[K] | undefined };
export type 元素选项<E> = Omit<可写属性<E>, 'style' | 'children'> & {
  style?: 样式 | undefined;
  children?: 子内容;
  [事件: `on${string}`]: unknown;
  [特性: `${string}-${string}` | `${string}:${string}`]: unknown;
};

const 属性名缓存 = new Map<string, string>();

export function 转样式名(键: string): string {
  if (键.startsWith('--')) return 键;
  let 名 = 属性名缓存.get(键);
  if (名 === undefined) {
    // backgroundColor becomes background-color, and WebkitMaskImage becomes -webkit-mask-image
    // through its capital W. A lower-case webkitMaskImage has no leading hyphen yet and gets it on
    // the next line.
    名 = 键 === 'cssFloat' ? 'float' : 键.replace(/[A-Z]/g, (字母) => `-${字母.toLowerCase()}`);
    if (/^(webkit|moz|ms|o)-/.test(名)) 名 = `-${名}`;
    属性名缓存.set(键, 名);
  }
  return 名;
}

export function 应用宿主样式(声明: CSSStyleDeclaration, 样式?: 样式): void {
  for (const 键 in 样式) {
    const 值 = (样式 as Record<string, 样式值>)[键];
    // Skipped values leave an earlier declaration in place, they do not remove it. Numbers get no
    // unit.
    if (值 !== undefined && 值 !== null) 声明.setProperty(转样式名(键), String(值));
  }
}

export function 应用样式(元素: HTMLElement | SVGElement, 样式: 样式): void {
  应用宿主样式(元素.style, 样式);
}

function 追加子内容(父: Element, 内容: 子内容): void {
  // Zero is shown as text, while false, null and undefined add nothing, so conditions can be
  // written inline as children.
  if (typeof 内容 === 'string' || typeof 内容 === 'number') {
    父.append(String(内容));
  } else if (Array.isArray(内容)) {
    for (const 项 of 内容) 追加子内容(父, 项);
  } else if (内容 instanceof Element || 内容 instanceof DocumentFragment) {
    父.appendChild(内容);
  }
}

export function 创建元素<K extends keyof HTMLElementTagNameMap>(
  标签: K,
  选项?: 元素选项<HTMLElementTagNameMap[K]>,
): HTMLElementTagNameMap[K] {
  const 元素 = document.createElement(标签);
  // 浏览器当它是“提交”；要提交的自己说。
  if (标签 === 'button') 元素.setAttribute('type', 'button');
  if (!选项) return 元素;
  for (const 键 in 选项) {
    const 值 = (选项 as Record<string, unknown>)[键];
    if (键 === 'style' || 键 === 'children' || 值 === undefined || 值 === null) continue;
    if (键.includes('-') || 键.includes(':')) {
      元素.setAttribute(键, String(值));
      continue;
    }
    try {
      (元素 as unknown as Record<string, unknown>)[键] = 值;
    } catch {
      throw new Error(`无法设置 ${标签} 元素属性: ${键}`);
    }
  }
  if (选项.style) 应用样式(元素, 选项.style);
  if (选项.children !== undefined) 追加子内容(元素, 选项.children);
  return 元素;
}

export const 块 = (className: string, ...children: 子内容[]): HTMLElement => 创建元素('div', { className, children });
