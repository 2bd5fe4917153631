/*
 * Blurs the focused field unless the click's composed path, which reaches into open shadow roots,
 * contains an input.
 */
import { 获得当前焦点 } from '../../../toolkit/overlay/focus';

const 是输入处 = (项: EventTarget): 项 is HTMLElement =>
  项 instanceof HTMLElement &&
  (项.matches('input:not([type=checkbox], [type=radio]), textarea, select') || 项.isContentEditable);

/** 点输入框以外的地方，键盘就收起来。 */
export function 点空白收键盘(事件: MouseEvent): void {
  const 焦点 = 获得当前焦点();
  if (!焦点 || !是输入处(焦点) || 事件.composedPath().some(是输入处)) return;
  焦点.blur();
}
