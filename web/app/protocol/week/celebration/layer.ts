/*
 * Runs the full-screen celebration layer and swaps the screens inside it. A screen is first placed
 * hidden under the current one with its own timeline, then revealed by the function 垫上 returns.
 * The current screen, its timeline and the time it appeared are shared by the click handler, the
 * reveal and the close, so they change together.
 */
import { 创建元素 } from '../../../../toolkit/base';
import { 双语 } from '../../../../toolkit/texts/pair';
import { 创建页面通用样式 } from '../../../shell/kit/page-style';
import { 关闭交互层, 打开交互层 } from '../../../shell/layers/interaction-layer';
import { 减弱动效中, 等待动画 } from '../../../shell/layers/motion';
import { 更新计划状态 } from '../../plan/state';
import type { 庆祝屏 } from './pieces';
import { 创建庆祝样式 } from './style';
import { 停下时间线, 创建时间线, 开始时间线, 跳过时间线 } from './timeline';

/** 换屏的那一下，不能连着算成跳过。 */
const 不算跳过的毫秒 = 400;

export type 庆祝层 = {
  /** 压在眼前这一屏底下，样式、排版和图层都先备好；答的函数把它亮出来。 */
  垫上(屏: 庆祝屏): () => void;
  关闭(之后?: () => void): void;
};

/** 整屏 inert 会把每个元素的样式重算一遍；能碰的只有底部的按钮。 */
function 许碰(根: HTMLElement, 许: boolean): void {
  根.ariaHidden = 许 ? null : 'true';
  for (const 底部 of 根.querySelectorAll<HTMLElement>('.cheer-foot')) 底部.inert = !许;
}

/** 开不了答 null。不论怎么关上，`结束了` 都只叫一次；给了 `之后` 就改由它接手。 */
export function 打开庆祝层(宿主: ShadowRoot, 结束了: () => void): 庆祝层 | null {
  let 眼前的: HTMLElement | undefined;
  let 线 = 创建时间线();
  let 显示时刻 = 0;
  let 关了 = false;
  const 焦点 = 创建元素('div');
  const 层 = 创建元素('div', {
    className: 'cheer-layer',
    ariaLabel: 双语('今天完成了', 'Today is complete'),
    // 页面已经有的不再加一份：它会让下面整页重新算样式、重新排版。
    children: [!宿主.querySelector(':host > style[data-kit]') && 创建页面通用样式(), 创建庆祝样式(), 焦点],
    onclick: ({ target }: Event) => {
      if (performance.now() - 显示时刻 < 不算跳过的毫秒) return;
      // Buttons and areas marked no-skip keep their taps; a tap elsewhere skips the current
      // animation.
      if (!(target as Element).closest('button, [data-no-skip="1"]')) 跳过时间线(线);
    },
  });
  const 关闭 = (之后 = 结束了) => {
    // Several paths can close the layer; the guard lets the first one choose the callback.
    if (关了) return;
    关了 = true;
    停下时间线(线);
    关闭交互层(层, false, 之后);
    // 庆祝时没画的，趁它淡出补上。
    更新计划状态({});
  };
  const 垫上 = ({ 根, 播放 }: 庆祝屏) => {
    // Built with true and started later by 开始时间线, so the screen can be laid out before it moves.
    const 它的线 = 创建时间线(true);
    许碰(根, false);
    // Each new screen goes directly before the current one, so one placed later covers those
    // placed earlier.
    if (眼前的) 眼前的.before(根);
    else 层.append(根);
    播放(它的线);
    return () => {
      // A reveal may arrive after closing and must not revive a timeline.
      if (关了) return;
      const 上一屏 = 眼前的;
      // Stops the old timeline while the variable still points to it.
      停下时间线(线);
      [眼前的, 线, 显示时刻] = [根, 它的线, performance.now()];
      许碰(根, true);
      if (上一屏) {
        许碰(上一屏, false);
        const 淡出 = 上一屏.animate({ opacity: [1, 0] }, { duration: 300, fill: 'forwards' });
        // 拿掉它要花掉一整帧；藏着的不再画，也不再动，和层一起走。
        void 等待动画(淡出).then(() =>
          Object.assign(上一屏.style, { contentVisibility: 'hidden', pointerEvents: 'none' }),
        );
      }
      // 一帧只做一件：先淡出，再动起来，最后聚焦（它要当场排版）。
      requestAnimationFrame(() => {
        开始时间线(它的线);
        requestAnimationFrame(() => 根.querySelector('h1')?.focus({ preventScroll: true }));
      });
    };
  };
  打开交互层(宿主, 层, 焦点, 'confirm', () => 关闭());
  // If opening was refused, the end callback is not called here; the caller has to finish on its
  // own.
  if (!层.isConnected) return null;
  if (减弱动效中()) 层.animate({ opacity: [0, 1] }, 150);
  return { 垫上, 关闭 };
}
