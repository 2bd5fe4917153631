/*
 * Draws icons as inline SVG from path strings. 画线条 prepares the drawing and adds a path for each
 * string, 创建图标 looks the string up by name, and the custom element puts the result in its shadow
 * tree.
 */
import { 应用样式, 组件基类 } from './base';
import { type 图标名, 图标路径 } from './icon-paths';

export type { 图标名 };

const 命名空间 = 'http://www.w3.org/2000/svg';

/** 24 × 24 格子上的圆头线条，颜色随文字。 */
export function 画线条(线条们: readonly string[], 尺寸: number, 线宽 = 2): SVGSVGElement {
  // The namespace is required: createElement('svg') would make an unknown HTML element that draws
  // nothing.
  const 图 = document.createElementNS(命名空间, 'svg');
  const 属性 = {
    viewBox: '0 0 24 24',
    width: 尺寸,
    height: 尺寸,
    fill: 'none',
    stroke: 'currentColor',
    'stroke-width': 线宽,
    'stroke-linecap': 'round',
    'stroke-linejoin': 'round',
    'aria-hidden': 'true',
  };
  for (const [键, 值] of Object.entries(属性)) 图.setAttribute(键, String(值));
  应用样式(图, { flex: 'none' });
  for (const 线条 of 线条们) 图.appendChild(document.createElementNS(命名空间, 'path')).setAttribute('d', 线条);
  return 图;
}

export const 创建图标 = (名称: 图标名, 尺寸 = 18): SVGSVGElement => 画线条([图标路径[名称]], 尺寸);

/** 一个图标，颜色随文字。 */
export class 图标组件 extends 组件基类 {
  private readonly 名称: 图标名;
  private readonly 尺寸: number;

  static {
    组件基类.注册组件('tovk-icon', 图标组件);
  }

  /**
   * The defaults let the browser create the element from markup, where the constructor gets no
   * arguments.
   */
  constructor(名称: 图标名 = 'info', 尺寸 = 18) {
    super();
    this.名称 = 名称;
    this.尺寸 = 尺寸;
  }

  protected override 当加载时(): void {
    应用样式(this, { display: 'inline-flex' });
    this.shadow.append(创建图标(this.名称, this.尺寸));
  }
}
