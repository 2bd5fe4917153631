/*
 * Builds a single-choice row from native radio inputs, so the browser handles selection, arrow
 * keys and the single Tab stop. The caller hears of a change through the callback and need not
 * redraw.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 选中反馈 } from '../native/haptics';

export type 分段项<值> = readonly [值: 值, 文字: string, 不能选?: boolean];

let 组数 = 0;

/** 并排的几个里选一个。它自己换样子，不用重画；按 Tab 只停一次，方向键在里面换。 */
export function 创建分段<值>(
  名称: string,
  各项: readonly 分段项<值>[],
  当前: NoInfer<值>,
  选了: (值: 值) => void,
): HTMLElement {
  // Radios with the same name exclude each other, so each row takes a fresh one.
  const name = `segments-${++组数}`;
  const 一段 = ([值, 文字, disabled]: 分段项<值>, 序: number) =>
    创建元素('label', {
      children: [
        创建元素('input', {
          type: 'radio',
          name,
          disabled,
          checked: 值 === 当前,
          'data-focus': `${名称}-${序}`,
          onchange: () => {
            选中反馈();
            选了(值);
          },
        }),
        创建元素('span', { children: 文字 }),
      ],
    });
  return 创建元素('div', { className: 'kit-segments', role: 'radiogroup', ariaLabel: 名称, children: 各项.map(一段) });
}
