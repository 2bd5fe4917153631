/**
 * Records the background and top border colour of matching controls, keyed by their text, so that
 * records taken before and after a redraw can be matched even if the elements were replaced.
 */
export type 控件颜色快照 = Map<string, { 元素: HTMLElement; 快照: { 背景: string; 边框: string } }>;

const 控件 = 'button, [role="button"], [role="radio"], [role="checkbox"], [aria-pressed], label';

/** 重画前后各记一次，就知道哪个控件变了颜色。 */
export function 记录控件颜色快照(根: ParentNode): 控件颜色快照 {
  const 次数 = new Map<string, number>();
  const 快照: 控件颜色快照 = new Map();
  for (const 元素 of 根.querySelectorAll<HTMLElement>(控件)) {
    const 文字 = (元素.textContent ?? '').trim().slice(0, 40);
    // Numbers repeated texts in document order: two buttons reading 好 become 好#1 and 好#2. Without
    // it the later one would overwrite the earlier.
    const 第几 = (次数.get(文字) ?? 0) + 1;
    次数.set(文字, 第几);
    const { backgroundColor, borderTopColor } = getComputedStyle(元素);
    快照.set(`${文字}#${第几}`, { 元素, 快照: { 背景: backgroundColor, 边框: borderTopColor } });
  }
  return 快照;
}
