/** 矢量图里的 `创建元素`；文字只作为文字放进去。 */
export function 创建图形<名 extends keyof SVGElementTagNameMap>(
  标签: 名,
  属性: Record<string, string | number> = {},
  ...内容: (Node | string)[]
): SVGElementTagNameMap[名] {
  // Without the namespace, createElement would make HTML elements that draw nothing inside an SVG.
  const 图形 = document.createElementNS('http://www.w3.org/2000/svg', 标签);
  for (const [键, 值] of Object.entries(属性)) 图形.setAttribute(键, String(值));
  图形.append(...内容);
  return 图形;
}
