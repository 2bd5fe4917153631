/*
 * Converts between design coordinates, which span 房间宽 by 房间高, and the page. Placing uses
 * percentages, so elements follow the stage when it is resized without being placed again.
 */
import { 主角矩形, 房间宽, 房间高, type 矩形 } from './room-layout';

const 百分比 = (值: number, 总: number) => `${(值 / 总) * 100}%`;

export function 按设计坐标放置(元素: HTMLElement, x: number, y: number): void {
  元素.style.left = 百分比(x, 房间宽);
  元素.style.top = 百分比(y, 房间高);
}

export function 按设计矩形放置(元素: HTMLElement, { x, y, 宽, 高 }: 矩形): HTMLElement {
  按设计坐标放置(元素, x, y);
  元素.style.width = 百分比(宽, 房间宽);
  元素.style.height = 百分比(高, 房间高);
  return 元素;
}

export function 屏幕转设计坐标(舞台层: Element, clientX: number, clientY: number): { x: number; y: number } {
  const { left, top, width, height } = 舞台层.getBoundingClientRect();
  return { x: ((clientX - left) / width) * 房间宽, y: ((clientY - top) / height) * 房间高 };
}

/**
 * Points exactly on the edge count as hits, and 容差 widens the rectangle equally on all four sides.
 */
export function 点中主角(x: number, y: number, 容差 = 0): boolean {
  const { x: 左, y: 上, 宽, 高 } = 主角矩形;
  return x >= 左 - 容差 && x <= 左 + 宽 + 容差 && y >= 上 - 容差 && y <= 上 + 高 + 容差;
}
