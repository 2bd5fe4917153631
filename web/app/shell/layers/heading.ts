/** 页面一层套一层，标题可能在里面的影子里。 */
function 找标题(根: ParentNode): HTMLElement | null {
  const 标题 = 根.querySelector('h1');
  if (标题) return 标题;
  // Shadow roots are entered only when this tree has no h1 of its own, so an outer heading wins.
  for (const { shadowRoot } of 根.querySelectorAll('*')) {
    const 里面的 = shadowRoot && 找标题(shadowRoot);
    if (里面的) return 里面的;
  }
  return null;
}

export function 停在标题(标题: HTMLElement): void {
  // A heading takes no focus by default; -1 allows it from script without adding a Tab stop.
  标题.tabIndex = -1;
  标题.focus({ preventScroll: true });
}

/** 换了一屏，听着用的人从它的标题听起；焦点已经在里面就不动。答标题上的字。 */
export function 从标题读起(屏: HTMLElement): string | null {
  const 标题 = 找标题(屏.shadowRoot ?? 屏);
  if (!标题) return null;
  if (!屏.matches(':focus-within')) 停在标题(标题);
  return 标题.textContent;
}
