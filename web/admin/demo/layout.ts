/*
 * Small layout builders shared by the demo pages: a stack, a wrapping row, a grid, a titled
 * section and a described card. Each call builds new elements and keeps no state, so callers own
 * what they get.
 */
import { 创建元素, type 子内容, type 样式 } from '../../toolkit/base';
import { 卡片组件 } from '../../toolkit/card';

/**
 * The zero minimum lets the column shrink below its content's own width, so a wide child does not
 * stretch it.
 */
const 一列: 样式 = { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)' };

/** 上下排列。 */
export function 创建竖排(内容: 子内容, 间距 = 'var(--间距-3)'): HTMLElement {
  return 创建元素('div', { style: { ...一列, gap: 间距 }, children: 内容 });
}

/** 左右排列，放不下就换行。 */
export function 创建横排(内容: 子内容): HTMLElement {
  return 创建元素('div', {
    style: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: 'var(--间距-3)' },
    children: 内容,
  });
}

/** 等宽的几栏；屏幕比一栏还窄时只有一栏。 */
export function 创建等宽网格(最小宽度: string, 内容: 子内容, 间距 = 'var(--间距-4)'): HTMLElement {
  // With a minimum of 320px, a 700px container fits two columns, while in a 280px one the inner
  // min() gives 280px and nothing overflows.
  return 创建元素('div', {
    style: {
      display: 'grid',
      gridTemplateColumns: `repeat(auto-fit, minmax(min(${最小宽度}, 100%), 1fr))`,
      alignItems: 'start',
      gap: 间距,
    },
    children: 内容,
  });
}

/** 卡片里的一段：小标题，或许一句说明，然后是内容。 */
export function 创建小节(标题: string, 说明: string | null, 内容: 子内容): HTMLElement {
  // A null 说明 leaves false in the children instead of a paragraph; an empty string would still
  // create one.
  return 创建元素('section', {
    style: { ...一列, alignContent: 'start', gap: 'var(--间距-3)' },
    children: [
      创建元素('div', {
        children: [
          创建元素('h3', { style: { margin: '0', fontSize: '16px' }, children: 标题 }),
          说明 !== null && 创建元素('p', { style: { margin: '0', color: 'var(--次要文字颜色)' }, children: 说明 }),
        ],
      }),
      内容,
    ],
  });
}

export function 创建说明卡(标题: string, 描述: string, 内容: HTMLElement): 卡片组件 {
  return new 卡片组件({ 标题, 描述, 内容 });
}
