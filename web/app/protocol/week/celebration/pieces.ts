/*
 * Supplies the building blocks the celebration screens share: small element makers, and motion
 * helpers that add keyframes to a timeline passed in by the caller. Makers return detached
 * elements, except that the confetti pieces are appended to their container at once. The motion
 * helpers take delays in milliseconds, which lets a screen line up several of them.
 */
import { 创建元素, type 子内容 } from '../../../../toolkit/base';
import { 创建按钮 } from '../../../shell/kit/controls';
import { 创建图形 } from '../../../shell/kit/svg';
import { 减弱动效中 } from '../../../shell/layers/motion';
import { 轻触反馈 } from '../../../shell/native/haptics';
import { type 今日庆祝时间线, 庆祝动画 } from './timeline';

/** 播放时它已经在文档里了。 */
export type 庆祝屏 = { 根: HTMLElement; 播放(线: 今日庆祝时间线): void };

const 调色盘 = ['#F08FB4', '#FFC95C', '#A98BE0', '#7FD1B0', '#FF8A3D'];

export const 块 = (类名: string, ...children: 子内容[]): HTMLElement => 创建元素('div', { className: 类名, children });
export const 插图 = (src: string): HTMLElement => 创建元素('img', { src, alt: '', draggable: false });
export const 创建光晕 = (): HTMLElement => 创建元素('i', { className: 'cheer-glow' });

export const 创建标题 = (标题: string, 说明: string): HTMLElement =>
  块('', 创建元素('h1', { tabIndex: -1, children: 标题 }), 创建元素('p', { children: 说明 }));

/**
 * The sky has to stay the first child, since the day screen fades it in by position.
 */
export const 创建屏 = (内容: 子内容, 底部: HTMLElement): HTMLElement =>
  块('cheer-screen', 块('cheer-sky'), 块('cheer-body', 内容), 底部);

/** 启用之前按了不算，也不算跳过。 */
export function 创建庆祝底部按钮(文字: string, 动作: () => void): { 区: HTMLElement; 启用(): void } {
  const 按钮: HTMLButtonElement = 创建按钮(文字, {
    大小: '大',
    通栏: true,
    'aria-disabled': 'true',
    onclick: () => {
      // The property mirrors the attribute: it reads 'true' until 启用 removes the attribute, then
      // null.
      if (按钮.ariaDisabled) return;
      轻触反馈();
      动作();
    },
  });
  const 区 = 块('cheer-foot', 按钮);
  // Becomes data-no-skip, which the layer's click handler looks for; without it an early tap on
  // the footer would skip the animation.
  区.dataset.noSkip = '1';
  return { 区, 启用: () => 按钮.removeAttribute('aria-disabled') };
}

export const 创建白色勾号 = (线宽: number, 宽: number): SVGSVGElement =>
  创建图形(
    'svg',
    { viewBox: '0 0 24 24', width: 宽, 'aria-hidden': 'true' },
    创建图形('path', {
      ...{ d: 'M5 12.5l4.5 4.5L19 7.5', fill: 'none', stroke: '#fff' },
      ...{ 'stroke-width': 线宽, 'stroke-linecap': 'round', 'stroke-linejoin': 'round' },
    }),
  );

export const 创建圆勾 = (勾着: boolean, 勾宽: number): HTMLElement =>
  勾着 ? 块('cheer-mark', 创建白色勾号(3.4, 勾宽)) : 块('cheer-mark cheer-empty');

export const 创建半圆光环 = (边宽: number): HTMLElement =>
  创建元素('i', { className: 'cheer-ring', ariaHidden: 'true', style: { borderWidth: `${边宽}px` } });

/** 纸屑、星点和火星都是它；减弱动效时一片也没有。 */
export function 撒碎片(容器: HTMLElement, 数量: number, 类名: (序: number) => string): HTMLElement[] {
  // Under reduced motion the list is empty, so the callers' loops simply do nothing. Colours
  // repeat after the fifth piece.
  const 碎片们 = Array.from({ length: 减弱动效中() ? 0 : 数量 }, (_, 序) =>
    创建元素('i', { className: `cheer-bit ${类名(序)}`, style: { background: 调色盘[序 % 调色盘.length] } }),
  );
  容器.append(...碎片们);
  return 碎片们;
}

export function 撒纸屑(线: 今日庆祝时间线, 容器: HTMLElement): void {
  const 数量 = 14;
  for (const [序, 片] of 撒碎片(容器, 数量, (序) => (序 % 3 === 0 ? 'cheer-dot' : '')).entries()) {
    // Spreads 14 pieces over the upper half circle, from 0.04π for the first to 0.96π for the
    // last.
    const 角 = Math.PI * (0.04 + (0.92 * 序) / (数量 - 1));
    // Cycles through 26, 34, 42, 30 and 38 vmin, so neighbours land at different distances.
    const 远 = 26 + ((序 * 7) % 5) * 4;
    // The minus sends pieces upward, as y grows downward on screen. Turns alternate: -160 degrees,
    // then 180, then -200.
    const [x, y, 转] = [Math.cos(角) * 远, -Math.sin(角) * 远, (序 % 2 ? 1 : -1) * (160 + 序 * 20)];
    const 帧们 = [
      { transform: 'translate(0, 0) rotate(0deg) scale(0.3)', opacity: 0, easing: 'cubic-bezier(0.1, 0.7, 0.3, 1)' },
      {
        transform: `translate(${x}vmin, ${y}vmin) rotate(${转}deg) scale(1)`,
        opacity: 1,
        offset: 0.4,
        easing: 'ease-in',
      },
      { transform: `translate(${x * 1.2}vmin, ${y + 34}vmin) rotate(${转 * 2}deg) scale(0.9)`, opacity: 0 },
    ];
    // The burst starts between 500 and 600 ms, just as the 500 ms jump of 跳进来 ends.
    庆祝动画(线, 片, 帧们, { duration: 1200, delay: 500 + (序 % 6) * 20 });
  }
}

/**
 * Stretches while rising and flattens at take-off and landing; the flattest landing comes at 85%,
 * then the shape returns to normal.
 */
export function 跳进来(线: 今日庆祝时间线, 元素: Element): void {
  const 帧们 = [
    { transform: 'translateY(14vw) scale(0.85, 1.12)' },
    { transform: 'translateY(2vw) scale(1.1, 0.88)', offset: 0.28 },
    { transform: 'translateY(-9vw) scale(0.94, 1.1)', offset: 0.6 },
    { transform: 'translateY(0) scale(1.12, 0.88)', offset: 0.85 },
    { transform: 'translateY(0) scale(1, 1)' },
  ];
  庆祝动画(线, 元素, 帧们, { duration: 500, easing: 'cubic-bezier(0.3, 0.9, 0.35, 1)' });
}

export function 依次浮现(线: 今日庆祝时间线, 元素们: readonly Element[], 起点 = 120): void {
  const 帧们 = [
    { opacity: 0, transform: 'translateY(12px)' },
    { opacity: 1, transform: 'translateY(0)' },
  ];
  // Elements follow 120 ms apart: by default at 120, 240 and 360 ms.
  for (const [序, 元素] of 元素们.entries())
    庆祝动画(线, 元素, 帧们, { duration: 260, delay: 起点 + 序 * 120, easing: 'ease-out' });
}

/**
 * Overshoots to 1.2 at 150 ms, then settles at full size.
 */
export function 弹出(线: 今日庆祝时间线, 元素: Element, delay: number): void {
  const 帧们 = [
    { opacity: 0, transform: 'scale(0.3)' },
    { opacity: 1, transform: 'scale(1.2)', offset: 0.6 },
    { opacity: 1, transform: 'scale(1)' },
  ];
  庆祝动画(线, 元素, 帧们, { duration: 250, delay });
}

/** 从原样到 `中间` 再回来，不停。 */
export function 来回(线: 今日庆祝时间线, 元素: Element, 中间: string, duration: number, delay = 0): void {
  // Starting and ending on none makes the endless repeat seamless; easing sits on each keyframe,
  // so both halves slow down at their ends.
  const 帧们 = ['none', 中间, 'none'].map((transform) => ({ transform, easing: 'ease-in-out' }));
  庆祝动画(线, 元素, 帧们, { duration, delay, iterations: Infinity });
}
