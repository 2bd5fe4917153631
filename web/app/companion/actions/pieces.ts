/*
 * Builds the parts that action cards are made of and handles how they count down, leave and give
 * up focus. A countdown joins two timekeepers: the tick clock decides the number and the end,
 * while a browser animation only draws the ring, and each tick pauses or resumes the animation to
 * match the clock. Hover is looked up through the nearest enclosing card, so the ring has to sit
 * inside one for holding to work. When an element leaves, focus is moved first, then the element
 * goes inert, then it fades and is removed.
 */
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import { 获得当前焦点 } from '../../../toolkit/overlay/focus';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建图形 } from '../../shell/kit/svg';
import { 减弱动效中, 等待动画 } from '../../shell/layers/motion';
import { 失败反馈, 成功反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 播放音效 } from '../../shell/sound/effects';
import { 有人停在, 走钟 } from './held-clock';
import { 来得及, 计算撤销倒计时 } from './rules';

const 动作样式 = css`
  .action-card {
    box-sizing: border-box;
    width: 100%;
    padding: 0 var(--间距-2) 0 var(--间距-4);
    border: 1px solid var(--首页气泡边框);
    border-radius: var(--圆角-大);
    background: var(--首页气泡);
    box-shadow: var(--柔和卡片阴影);
    color: var(--首页标题);
    font-size: var(--字号-正文);
    line-height: 1.4;
    text-align: left;
    overflow-wrap: anywhere;
    pointer-events: auto;
  }
  .action-row {
    display: flex;
    align-items: center;
    gap: var(--间距-2);
    min-height: 56px;
  }
  .action-title {
    display: flex;
    flex: 1;
    align-items: center;
    gap: var(--间距-1);
    min-width: 0;
    padding: var(--间距-2) 0;
    border: 0;
    background: none;
    color: inherit;
    font: inherit;
    font-weight: 600;
    text-align: left;
  }
  button.action-title {
    min-height: 44px;
  }
  .action-title svg {
    transition: transform 160ms;
  }
  .action-title[aria-expanded="true"] svg {
    transform: rotate(180deg);
  }
  .action-details {
    max-height: 30vh;
    padding: var(--间距-3) var(--间距-2) 0 0;
    overflow-y: auto;
    color: var(--首页次要文字);
  }
  .action-details p {
    margin: var(--间距-1) 0 0;
  }
  .action-icon {
    display: flex;
    color: var(--成功颜色);
  }
  .action-icon[data-icon="error"] {
    color: var(--错误颜色);
  }
  .action-card .action-undo {
    flex: none;
    min-height: 44px;
    padding: 0 18px;
    border: 0;
    border-radius: 999px;
    background: var(--首页打卡背景);
    color: var(--首页打卡文字);
    font: inherit;
    font-weight: 700;
  }
  .action-card .action-undo[aria-disabled="true"] {
    opacity: 0.6;
  }
  .action-ring {
    position: relative;
    display: grid;
    flex: none;
    place-items: center;
    width: 44px;
    height: 44px;
    color: var(--首页强调);
    font-size: var(--字号-强调);
    font-weight: 600;
  }
  .action-ring svg {
    position: absolute;
    inset: 0;
    transform: rotate(-90deg);
  }
  .action-spinner {
    flex: none;
    box-sizing: border-box;
    width: 18px;
    height: 18px;
    border: 2px solid currentColor;
    border-top-color: transparent;
    border-radius: 50%;
    opacity: 0.85;
    animation: action-turn 900ms linear infinite;
  }
  @keyframes action-turn {
    to {
      transform: rotate(360deg);
    }
  }
  @media (prefers-reduced-motion: reduce) {
    .action-spinner {
      animation: none;
    }
  }
`;

/** 卡片自己带着样式，放进哪个影子根都行；圆环、转圈和撤销按钮要放在它里面。 */
export const 创建动作卡片 = (内容: 子内容): HTMLElement =>
  创建元素('div', { className: 'action-card', children: [创建元素('style', { textContent: 动作样式 }), 内容] });

export const 创建动作行 = (...内容: 子内容[]): HTMLElement =>
  创建元素('div', { className: 'action-row', children: 内容 });

export type 结果图标 = 'check' | 'error';
export const 创建结果图标 = (名称: 结果图标): HTMLElement =>
  创建元素('span', { className: 'action-icon', 'data-icon': 名称, children: 创建线条图标(名称, 20) });

/** 撤销着的时候不是 disabled：那会丢了焦点。 */
export const 设置撤销中 = (按钮: HTMLElement, 撤销中: boolean): void =>
  按钮.setAttribute('aria-disabled', String(撤销中));

export function 创建撤销胶囊(文字: string, 按下: () => void): HTMLButtonElement {
  const 按钮 = 创建元素('button', {
    type: 'button',
    className: 'action-undo',
    children: 文字,
    onclick: () => {
      // aria-disabled does not block clicks the way disabled does, so a second press during a
      // running undo has to be turned away here.
      if (按钮.getAttribute('aria-disabled') === 'true') return;
      轻触反馈();
      按下();
    },
  });
  return 按钮;
}

export const 创建转圈图标 = (): HTMLElement => 创建元素('span', { className: 'action-spinner', 'aria-hidden': 'true' });

/**
 * 格子 is the side of the viewBox that 半径, 线宽 and 虚线 are measured in, and 尺寸 is the drawn size.
 * Without 格子 the two are equal, so one unit is one pixel.
 */
type 圆环尺寸 = { 尺寸: number; 格子?: number; 半径: number; 线宽: number; 虚线: string };

/** 一圈浅色的轨道和上面的一段弧，颜色随文字。 */
export function 画圆环({ 尺寸, 格子 = 尺寸, 半径, 线宽, 虚线 }: 圆环尺寸): { 图: SVGSVGElement; 弧: SVGCircleElement } {
  const 图 = 创建图形('svg', { viewBox: `0 0 ${格子} ${格子}`, width: 尺寸, height: 尺寸, 'aria-hidden': 'true' });
  const 圆 = { cx: 格子 / 2, cy: 格子 / 2, r: 半径, fill: 'none', stroke: 'currentColor', 'stroke-width': 线宽 };
  const 弧 = 创建图形('circle', { ...圆, 'stroke-linecap': 'round', 'stroke-dasharray': 虚线, 'stroke-dashoffset': 0 });
  // The faint full track is appended before the arc, so the arc is painted on top of it.
  图.append(创建图形('circle', { ...圆, 'stroke-opacity': 0.18 }), 弧);
  return { 图, 弧 };
}

/**
 * About 119.4 for radius 19. It is both the dash length and the final dash offset, so it must
 * follow the radius given to 画圆环 below; otherwise the ring would not start full and end empty.
 */
const 周长 = 2 * Math.PI * 19;
type 倒计时圆环 = { 元素: HTMLElement; 数字: HTMLElement; 进度: SVGCircleElement };

function 创建倒计时圆环(): 倒计时圆环 {
  const { 图, 弧 } = 画圆环({ 尺寸: 44, 半径: 19, 线宽: 3, 虚线: String(周长) });
  const 数字 = 创建元素('span', { children: '5' });
  const 元素 = 创建元素('span', { className: 'action-ring', 'aria-hidden': 'true', children: [图, 数字] });
  return { 元素, 数字, 进度: 弧 };
}

/**
 * Slides the dash from offset 0 (full ring) to one circumference (empty) at an even pace; the
 * forwards fill keeps it empty afterwards.
 */
const 走空圆环 = ({ 进度 }: 倒计时圆环, 秒数: number): Animation =>
  进度.animate([{ strokeDashoffset: 0 }, { strokeDashoffset: 周长 }], {
    duration: 秒数 * 1000,
    easing: 'linear',
    fill: 'forwards',
  });

/**
 * 走起来的圆环；停下以后读数留在原处，`时间到` 不再来。有人停在它那张卡片上、页面看不见的时候不走，
 * 除非 `动作们` 里有一件快要来不及了。
 */
export function 开始倒计时(
  总秒数: number,
  时间到: () => void,
  动作们: readonly { 到期: number }[] = [],
): { 元素: HTMLElement; 停下(): void } {
  const 圆环 = 创建倒计时圆环();
  // Replaces the initial 5, which would otherwise stand until the first tick, 200 ms later.
  圆环.数字.textContent = String(总秒数);
  const 动画 = 走空圆环(圆环, 总秒数);
  // One action past its 到期 makes every() false, so hovering or a hidden page no longer holds the
  // clock. With no actions given, every() is true and the hold depends on the page and the pointer
  // alone.
  const 停着 = () => 动作们.every(来得及) && (document.hidden || 有人停在(圆环.元素.closest('.action-card')));
  const 停钟 = 走钟(停着, (走了, 停) => {
    const { 剩余秒数, 已结束 } = 计算撤销倒计时(走了, 总秒数);
    // After 1,200 ms of running time in a 5 s window, 3,800 ms remain and the number shows 4.
    圆环.数字.textContent = String(剩余秒数);
    if (停) 动画.pause();
    else if (动画.playState === 'paused') 动画.play();
    if (!已结束) return;
    // The clock stops before the callback, so 时间到 comes once. 停钟 is already assigned here because
    // the first tick runs only after 走钟 has returned.
    停钟();
    时间到();
  });
  // May be called again after the countdown has ended: clearing a cleared interval does nothing.
  // 时间到 is not called from here.
  const 停下 = () => {
    停钟();
    动画.pause();
  };
  return { 元素: 圆环.元素, 停下 };
}

const 在下面 = { opacity: 0, transform: 'translateY(8px)' };
const 在原位 = { opacity: 1, transform: 'none' };

export function 淡入(元素: HTMLElement): void {
  if (!减弱动效中()) 元素.animate([在下面, 在原位], { duration: 220, easing: 'ease-out' });
}

/**
 * The forwards fill keeps the element invisible between the end of the animation and its removal;
 * without it the card could flash back for a moment.
 */
const 淡出 = (元素: HTMLElement): Promise<void> =>
  等待动画(元素.animate([在原位, 在下面], { duration: 200, easing: 'ease-in', fill: 'forwards' }));

/** 离得最近、接得住焦点的地方：聊天里是消息那一列，通话里是整个面板。 */
function 焦点去处(处: HTMLElement): HTMLElement | undefined {
  for (let 层: Element | null = 处; 层; 层 = 层.parentElement) {
    // At each level the previous sibling is tried before the element itself, then the search
    // climbs to the parent. Only an explicit tabindex attribute qualifies, so a plain button
    // without one is passed over.
    for (const 候选 of [层.previousElementSibling, 层]) {
      if (候选 instanceof HTMLElement && 候选.matches('[tabindex]')) return 候选;
    }
  }
  return undefined;
}

/** 槽里的要走了，先把焦点留下：掉回页面开头，用键盘和听着用的人就不知道到哪儿了。 */
export function 留下焦点(槽: HTMLElement | null): void {
  // Does nothing when focus is elsewhere, so a card that disappears by itself does not pull focus
  // away from what someone is typing.
  if (槽?.matches(':focus-within')) 焦点去处(槽)?.focus({ preventScroll: true });
}

/** 焦点哪儿也不在，或者在标题、面板这些按不动的东西上。 */
export function 没人用着焦点(): boolean {
  return 获得当前焦点()?.matches('[tabindex="-1"]') ?? true;
}

/** 走着的时候已经按不动了。 */
export function 移走(元素: HTMLElement, 立即 = false): void {
  // Must come before inert, since an inert element loses focus and the check for focus inside it
  // would then fail.
  留下焦点(元素.parentElement);
  元素.inert = true;
  if (立即 || 减弱动效中()) 元素.remove();
  else void 淡出(元素).then(() => 元素.remove());
}

export function 播放撤销结果(成了: boolean): void {
  (成了 ? 成功反馈 : 失败反馈)();
  播放音效(成了 ? '撤销成功' : '错误');
}
