/** 打补丁之前的平台函数；这一层自己的写入都走这里，不会再改写一遍。 */
const { setProperty, removeProperty } = CSSStyleDeclaration.prototype;
const 取描述 = (原型: object, 名称: string) => Object.getOwnPropertyDescriptor(原型, 名称);

/**
 * A prototype that doesn't own a style property itself gets no entry.
 */
export const 原始样式描述 = new Map(
  [HTMLElement.prototype, SVGElement.prototype].flatMap((原型) => {
    const 描述 = 取描述(原型, 'style');
    return 描述 ? [[原型 as HTMLElement | SVGElement, 描述] as const] : [];
  }),
);
export const 原始文本描述 = 取描述(Node.prototype, 'textContent');

export function 原始设置属性(声明: CSSStyleDeclaration, 属性: string, 值: string, 优先级 = ''): void {
  setProperty.call(声明, 属性, 值, 优先级);
}

export function 原始移除属性(声明: CSSStyleDeclaration, 属性: string): string {
  return removeProperty.call(声明, 属性);
}

export function 读取原始样式(元素: Element): CSSStyleDeclaration {
  for (const [原型, 描述] of 原始样式描述) {
    // The getter must match the element's own prototype, because a platform getter throws when
    // called on a foreign object. Elements that are neither HTML nor SVG reach the error below.
    const 声明: unknown = Object.prototype.isPrototypeOf.call(原型, 元素) ? 描述.get?.call(元素) : undefined;
    if (声明 instanceof CSSStyleDeclaration) return 声明;
  }
  throw new Error('读取元素 style 失败');
}

export function 写入样式元素文本(元素: Element, 文本: string): void {
  // The setter comes from Node.prototype, so one defined lower down on HTMLStyleElement.prototype
  // is bypassed.
  原始文本描述?.set?.call(元素, 文本);
}
