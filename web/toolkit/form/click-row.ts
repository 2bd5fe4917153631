/*
 * Wraps a box and its text in a label, whose native behaviour passes clicks on without a handler,
 * and supplies the matching cursor.
 */
import { 创建元素, type 子内容, type 样式 } from '../base';

/** 点击任何一处都切换其中方框的一行；帮助按钮除外。 */
export function 创建点击行(禁用: boolean, 内容: 子内容, 样式?: 样式): HTMLLabelElement {
  return 创建元素('label', {
    style: {
      display: 'inline-flex',
      alignItems: 'center',
      gap: 'var(--间距-2)',
      maxWidth: '100%',
      minHeight: 'var(--控件高度-紧凑)',
      fontSize: 'var(--字号-正文)',
      cursor: 获得点击光标(禁用),
      ...样式,
    },
    children: 内容,
  });
}

export function 获得点击光标(禁用: boolean): string {
  return 禁用 ? 'not-allowed' : 'pointer';
}
