/*
 * Imitates container units with custom properties. Each registered container carries a hundredth
 * of its width and height, which its descendants inherit, and a resize observer keeps them
 * current. Container selectors are remembered per root, so elements already present are registered
 * at once and added ones when `检查新增节点` is called.
 */
import { 原始设置属性, 读取原始样式 } from './originals';

const 已登记 = new WeakSet<Element>();
const 根的选择器们 = new WeakMap<Node, Set<string>>();
let 观察器: ResizeObserver | undefined;

/** 从此在元素自己身上写着它宽高的百分之一，后代的容器单位按它换算。 */
export function 登记容器元素(元素: Element): void {
  if (已登记.has(元素) || !(元素 instanceof HTMLElement || 元素 instanceof SVGElement)) return;
  已登记.add(元素);
  const { width, height } = 元素.getBoundingClientRect();
  写入尺寸(元素, width, height);
  观察器 ??= new ResizeObserver((变化们) => {
    for (const { target, contentRect } of 变化们) 写入尺寸(target, contentRect.width, contentRect.height);
  });
  观察器.observe(元素);
}

function 写入尺寸(元素: Element, 宽: number, 高: number): void {
  const 声明 = 读取原始样式(元素);
  // A container 200px wide gets `--compat-cqw: 2px`, so 50cqw inside it comes to 100px.
  const 尺寸 = { cqw: 宽, cqh: 高, cqmin: Math.min(宽, 高), cqmax: Math.max(宽, 高) };
  for (const [名称, 值] of Object.entries(尺寸)) 原始设置属性(声明, `--compat-${名称}`, `${值 / 100}px`);
}

/** 记下声明了容器类型的规则，并登记根里已经有的元素。 */
export function 登记容器选择器(根: Node, 样式文本: string): void {
  if (!样式文本.includes('container-type')) return;
  const 选择器们 = 根的选择器们.get(根) ?? new Set<string>();
  根的选择器们.set(根, 选择器们);
  for (const [, 前文 = '', 块 = ''] of 样式文本.replace(/\/\*[\s\S]*?\*\//g, '').matchAll(/([^{};]*)\{([^{}]*)\}/g)) {
    const 选择器 = 前文.trim();
    if (!块.includes('container-type') || !选择器 || 选择器.startsWith('@')) continue;
    选择器们.add(选择器);
    // 宿主在影子树外面，查不到。
    if (根 instanceof ShadowRoot && 选择器 === ':host') 登记容器元素(根.host);
    if (根 instanceof Document || 根 instanceof ShadowRoot) 登记匹配的(根, 选择器);
  }
}

export function 检查新增节点(根: Node, 元素: Element): void {
  for (const 选择器 of 根的选择器们.get(根) ?? []) 登记匹配的(元素, 选择器);
}

function 登记匹配的(范围: ParentNode, 选择器: string): void {
  try {
    // `querySelectorAll` finds only descendants, so the added element itself is tested separately.
    if (范围 instanceof Element && 范围.matches(选择器)) 登记容器元素(范围);
    for (const 元素 of 范围.querySelectorAll(选择器)) 登记容器元素(元素);
  } catch {
    // 写错的选择器，浏览器本来也不理会。
  }
}
