/**
 * Writes inline styles while skipping values equal to the last one written here. The record is
 * held weakly per element and does not see outside changes, so properties handled here should be
 * written only through these functions.
 */
const 写过的 = new WeakMap<HTMLElement, Map<string, string>>();

/** 每帧都要摆的东西：和上次一样就不碰元素。 */
export function 写样式(元素: HTMLElement, 属性: string, 值: string): void {
  const 记录 = 写过的.get(元素) ?? new Map<string, string>();
  if (记录.get(属性) === 值) return;
  写过的.set(元素, 记录.set(属性, 值));
  元素.style.setProperty(属性, 值);
}

/** 全透明的东西也不再占图层。 */
export function 写透明度(元素: HTMLElement, 值: number, 看不见 = 0.001): void {
  写样式(元素, 'opacity', 值.toFixed(3));
  写样式(元素, 'visibility', 值 < 看不见 ? 'hidden' : '');
}

export const 写位置 = (元素: HTMLElement, x: number, y: number, 缩放: number): void =>
  写样式(元素, 'transform', `translate(${x.toFixed(2)}px, ${y.toFixed(2)}px) scale(${缩放.toFixed(4)})`);

export const 写亮度 = (元素: HTMLElement, 亮度: number): void =>
  写样式(元素, 'filter', 亮度 >= 0.999 ? '' : `brightness(${亮度.toFixed(3)})`);
