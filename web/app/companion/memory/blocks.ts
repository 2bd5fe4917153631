/*
 * Builds the pieces of the memory page: column layout, header with two view tabs, companion panel
 * and undo notice. Nothing here holds page state; callers pass in counts and callbacks and get
 * elements back. The header and undo notice also return their inner buttons, so the caller can
 * update them later. The pressed state of the tabs lives in the DOM, and the slider position is
 * derived from it.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 应用样式, type 样式 } from '../../../toolkit/base';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语, 英文单复数 } from '../../../toolkit/texts/pair';
import { 创建按钮, 创建返回按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触再 } from '../../shell/native/haptics';
import { 翻译固定文案 } from './texts';

export type 记忆视图 = 'universe' | 'thoughts';

/**
 * The middle row uses `minmax(0, 1fr)` so it can shrink below its content's height; a plain `1fr`
 * would let long content push the last row out of the clipped column.
 */
const 主列外观 = {
  position: 'relative',
  display: 'grid',
  gridTemplateRows: 'auto minmax(0, 1fr) auto',
  gridTemplateColumns: 'minmax(0, 1fr)',
  maxWidth: '480px',
  height: 'var(--主页面可用高度)',
  minHeight: 'var(--主页面可用高度)',
  margin: '0 auto',
  padding: 'calc(14px + var(--安全区顶部)) 15px 0',
  overflow: 'hidden',
} satisfies 样式;

export function 设置记忆页布局(主列: HTMLElement): void {
  主列.classList.add('memory-page');
  应用样式(主列, 主列外观);
}

export function 创建记忆页眉(视图: 记忆视图, 切换: (视图: 记忆视图) => void, 去装备库: () => void, 返回?: () => void) {
  function 创建标签(文字: string, 它的视图: 记忆视图): HTMLButtonElement {
    const 标签 = 创建元素('button', { type: 'button', 'aria-pressed': 它的视图 === 视图, children: 文字 });
    标签.onclick = () => {
      // Both tabs are declared further down, which works because this runs on a click, after they
      // exist. 切换 is also called when the tab already active is tapped.
      for (const 一个 of [绒豆系, 思绪]) 一个.ariaPressed = String(一个 === 标签);
      切换(它的视图);
    };
    return 标签;
  }
  const 绒豆系 = 创建标签(翻译固定文案('绒豆系'), 'universe');
  const 思绪 = 创建标签(翻译固定文案('思绪'), 'thoughts');
  const 标签栏 = 创建元素('div', {
    className: 'memory-tabs',
    role: 'group',
    ariaLabel: 翻译固定文案('记忆视图'),
    children: [绒豆系, 思绪],
  });
  // 别人直接改 aria-pressed，滑块也跟着走。
  const 跟上 = () => {
    标签栏.dataset.lastActive = String(思绪.ariaPressed);
  };
  // The observer reports changes and not the starting value, so the first position is set by hand.
  跟上();
  // Watching one tab is enough as long as the two are switched together; whoever changes 思绪 alone
  // still moves the slider.
  new MutationObserver(跟上).observe(思绪, { attributeFilter: ['aria-pressed'] });
  const 页面 = 创建元素('header', {
    className: 'design-heading',
    children: [
      返回 && 创建返回按钮(返回),
      创建元素('div', {
        className: 'memory-title',
        children: [
          创建元素('h1', { children: 翻译固定文案('记忆') }),
          标签栏,
          创建元素('p', { children: 翻译固定文案('Mirvo 脑子里关于你的一切') }),
        ],
      }),
      创建元素('button', {
        type: 'button',
        className: 'design-icon-button memory-equipment',
        ariaLabel: 翻译固定文案('装备库'),
        onclick: 轻触再(去装备库),
        children: 创建元素('img', { src: 素材地址('清单', '面霜'), alt: '' }),
      }),
    ],
  });
  return { 页面, 绒豆系, 思绪 };
}

export function 创建记忆陪伴区(条数: number, 添加: () => void): HTMLElement {
  // Zero gets an invitation to chat in place of a count.
  const 话 =
    条数 === 0
      ? 翻译固定文案('和 Mirvo 聊聊你的日常\n我会慢慢记住你')
      : 双语(`你的${条数}条记忆\n我都记得的`, `${条数} ${英文单复数(条数, 'memory', 'memories')}, all remembered.`);
  return 创建元素('aside', {
    className: 'memory-companion',
    children: [
      创建元素('img', { src: 素材地址('绒豆', '记笔记'), alt: 翻译固定文案('Mirvo 陪你记录'), draggable: false }),
      创建元素('div', {
        children: [
          创建元素('p', { className: 'memory-companion-bubble', children: 话 }),
          创建元素('p', { className: 'memory-companion-aside', children: 翻译固定文案('慢慢来\n我会陪着你') }),
        ],
      }),
      创建元素('button', {
        ...{ type: 'button', className: 'memory-add', 'data-focus': 'add', ariaLabel: 翻译固定文案('添加记忆') },
        onclick: 轻触再(添加),
        children: 创建元素('span', { className: 'memory-add-symbol', children: 创建线条图标('plus', 24) }),
      }),
    ],
  });
}

export function 创建撤销提示(文字: string, 能撤销: boolean, 当撤销: () => void) {
  // Without undo the notice holds text alone, and the returned 撤销 is undefined, so callers must
  // check it.
  const 撤销 = 能撤销 ? 创建按钮(翻译固定文案('撤销'), { 大小: '小', onclick: 轻触再(当撤销) }) : undefined;
  const 页面 = 提示停在上面(
    创建元素('div', {
      className: 'memory-undo',
      role: 'status',
      children: [创建元素('span', { children: 文字 }), 撤销],
    }),
  );
  return { 页面, 撤销 };
}
