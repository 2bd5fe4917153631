/*
 * Builds the field that asks whether a product is new or already in use. The current value and the
 * disabled flag live in the closure, and each change redraws the whole switch inside a wrapper
 * that stays in place. A click and an outside call to 选定 take the same path: store, redraw, then
 * notify.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import type { 使用阶段 } from '../../../toolkit/contracts/api/products';
import { 双语 } from '../../../toolkit/texts';
import { 创建双选切换 } from '../../shell/kit/two-way-toggle';

export type 在用选择 = {
  元素: HTMLElement;
  取值(): 使用阶段 | undefined;
  禁用(是: boolean): void;
  选定(值: 使用阶段): void;
};

/**
 * An undefined starting value leaves the question open, and the first drawing doesn't call 变化时.
 */
export function 创建在用选择(初值: 使用阶段 | undefined, 变化时: (值: 使用阶段) => void): 在用选择 {
  const 标签 = 双语('这件你是', 'This one is');
  const 选项们 = [
    { 值: 'new', 文字: 双语('刚开始用', 'New to me'), 选中色: 'var(--装备选中文字)' },
    { 值: 'ongoing', 文字: 双语('一直在用', 'Been using it'), 选中色: 'var(--主色调)' },
  ] as const;
  const 位置 = 创建元素('div');
  let 当前 = 初值;
  let 禁用中 = false;
  const 画 = () => {
    // The focused position must be read before the buttons are replaced, since removing a focused
    // button loses the focus. With none focused the index is -1, and the lookup after redrawing
    // finds nothing to focus.
    const 焦点在 = [...位置.querySelectorAll('button')].findIndex((按钮) => 按钮.matches(':focus'));
    // The disabled flag stops clicks only; a call to 选定 from outside still changes the value and
    // notifies.
    位置.replaceChildren(创建双选切换<使用阶段>(选项们, 当前, (值) => 禁用中 || 选定(值), 标签, '100%'));
    位置.style.opacity = 禁用中 ? '0.6' : '';
    位置.querySelectorAll('button')[焦点在]?.focus({ preventScroll: true });
  };
  // Redraws before notifying, so 变化时 already sees the new choice through 取值 and on screen.
  const 选定 = (值: 使用阶段): void => {
    当前 = 值;
    画();
    变化时(值);
  };
  画();
  return {
    元素: 块('gear-field gear-usage', 标签, 位置),
    取值: () => 当前,
    禁用(是) {
      禁用中 = 是;
      画();
    },
    选定,
  };
}
