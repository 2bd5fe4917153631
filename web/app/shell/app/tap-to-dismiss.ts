const 是输入处 = (项: EventTarget): 项 is HTMLElement =>
  项 instanceof HTMLElement && (项.matches('input, textarea, select') || 项.isContentEditable);

/** 影子根一层套一层，真正的焦点在最里面。 */
function 获得焦点元素(): Element | null {
  let 元素 = document.activeElement;
  while (元素?.shadowRoot?.activeElement) 元素 = 元素.shadowRoot.activeElement;
  return 元素;
}

/** 点输入框以外的地方，键盘就收起来。 */
export function 点空白收键盘(事件: MouseEvent): void {
  const 焦点 = 获得焦点元素();
  if (!(焦点 instanceof HTMLElement) || !是输入处(焦点) || 事件.composedPath().some(是输入处)) return;
  焦点.blur();
}
