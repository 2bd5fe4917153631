/*
 * Supplies the building blocks of the journey pages: scene headers, a text field with suggestions,
 * a quote with an energy gauge, a checkbox and an ending card. Each function returns finished
 * elements and shares no state with the others. The two inputs report changes through a callback,
 * so keeping the values is up to the caller.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块, type 子内容 } from '../../../toolkit/base';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建卡片, 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 地平线, 场景们, type 场景名, 场景宽高比 } from './scenes';

export const 创建旅程图标 = (名: 'lock' | 'retry', 尺寸 = 18): SVGSVGElement => 创建线条图标(名, 尺寸, 1.7);

export const 小标题 = (文字: string): HTMLElement =>
  创建元素('p', { className: 'journey-section-title', children: 文字 });

export function 创建阶段头(场景: 场景名, 标题: string, 说明 = ''): HTMLElement {
  const { 天, 地, 摆件们 } = 场景们[场景];
  // Sky and ground use this same stop in the gradient, which gives a sharp horizon instead of a
  // blend.
  const 线 = `${地平线 * 100}%`;
  // x is the item's centre and y its foot, measured from the top, both as fractions. With x 0.5,
  // width 0.2 and y 0.8 the picture gets left 40% and bottom 20%.
  const 图 = 创建元素('div', {
    className: 'journey-scene',
    style: { aspectRatio: 场景宽高比, background: `linear-gradient(${天[0]}, ${天[1]} ${线}, ${地} ${线})` },
    children: 摆件们.map(([src, x, y, 宽]) =>
      创建元素('img', {
        src,
        alt: '',
        style: { left: `${(x - 宽 / 2) * 100}%`, bottom: `${(1 - y) * 100}%`, width: `${宽 * 100}%` },
      }),
    ),
  });
  // tabIndex -1 lets code move focus to the heading without adding a stop to the tab order.
  return 创建元素('header', {
    children: [图, 创建元素('h2', { tabIndex: -1, children: 标题 }), 说明 && 创建元素('p', { children: 说明 })],
  });
}

export function 创建感受输入框(
  标签: string,
  值: string,
  最多: number,
  候选: () => readonly string[],
  变了: (文字: string) => void,
): HTMLElement {
  // The person's own text, kept for undo while suggestions replace it.
  let 自己写的: string | null = null;
  let 上一句: string | null = null;
  let 序 = -1;
  const 计数 = 创建元素('small', { children: `${值.length} / ${最多}` });
  // Typing and both buttons pass through here, so the counter and the caller stay in step with the
  // field.
  const 填入 = (文字: string) => {
    if (输入.value !== 文字) 输入.value = 文字;
    计数.textContent = `${文字.length} / ${最多}`;
    变了(文字);
  };
  const 输入: HTMLTextAreaElement = 创建元素('textarea', {
    rows: Math.max(2, 值.split('\n').length),
    maxLength: 最多,
    value: 值,
    placeholder: 双语('写一句此刻的真实感受…', 'A true feeling, in one line...'),
    oninput: () => 填入(输入.value),
  });
  const 撤回 = 创建按钮(翻译固定文案('撤回'), {
    种类: '安静',
    大小: '小',
    hidden: true,
    onclick: () => {
      填入(自己写的 ?? '');
      自己写的 = 上一句 = null;
      撤回.hidden = true;
      输入.focus();
    },
  });
  const 换字 = 双语('换一句', 'Try another');
  const 换一句 = 创建按钮([创建旅程图标('retry', 16), 换字], {
    种类: '次要',
    大小: '小',
    ariaLabel: `${标签} · ${换字}`,
    onclick: () => {
      // Text that differs from the last suggestion counts as the person's own, including an edited
      // suggestion. Write A and press twice: the first press saves A, the second leaves it alone,
      // and undo brings A back.
      if (输入.value !== 上一句) 自己写的 = 输入.value;
      const 各句 = 候选();
      序 = (序 + 1) % 各句.length;
      // Skips a sentence already in the field. With a single candidate the index returns to 0 and
      // the same sentence stays.
      if (各句[序] === 输入.value) 序 = (序 + 1) % 各句.length;
      const 句子 = 各句[序];
      // An empty list makes the index NaN, so the lookup yields undefined and ends here.
      if (句子 === undefined) throw new Error('候选句不能为空');
      // maxLength limits typing but not values set from code, so the length is checked here.
      if (句子.length > 最多) throw new Error('候选句超出输入约束');
      上一句 = 句子;
      输入.rows = Math.max(2, 句子.split('\n').length);
      填入(句子);
      撤回.hidden = false;
    },
  });
  return 块('journey-field', [
    创建元素('label', { children: [创建元素('span', { className: 'journey-section-title', children: 标签 }), 输入] }),
    块('journey-field-tools', [计数, 撤回, 换一句]),
  ]);
}

/**
 * The gauge expects 精力 on a scale up to 5: 3 becomes 60%. Its label speaks for the visible
 * numbers, which are hidden from screen readers to avoid reading them twice.
 */
export function 创建引用与精力条(标题: string, 文字: string, 精力?: { 标签: string; 值: number }): HTMLElement {
  return 块('journey-quote', [
    小标题(标题),
    创建元素('blockquote', { children: 文字 }),
    精力 && [
      创建元素('div', {
        className: 'journey-gauge',
        role: 'img',
        ariaLabel: `${精力.标签} ${精力.值} / 5`,
        style: { '--精力': `${精力.值 * 20}%` },
      }),
      创建元素('small', {
        'aria-hidden': 'true',
        children: [精力.标签, 创建元素('b', { children: `${精力.值} / 5` })],
      }),
    ],
  ]);
}

/**
 * Returns the input beside its label so the caller can reach the checked state without searching
 * the DOM.
 */
export function 创建勾选(文字: string, checked: boolean, 变了: (勾了: boolean) => void) {
  const 方框: HTMLInputElement = 创建元素('input', { type: 'checkbox', checked, onchange: () => 变了(方框.checked) });
  return { 方框, 元素: 创建元素('label', { className: 'journey-check', children: [方框, 文字] }) };
}

export const 创建结尾卡 = (姿势: '合十' | '思考', 内容: 子内容): HTMLElement =>
  创建卡片([创建元素('img', { src: 素材地址('姿势', 姿势), alt: '' }), 内容], { className: 'journey-ending' });
