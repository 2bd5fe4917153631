/*
 * Keeps at most one full-screen layer, held in module state with its abort controller and its
 * timer. 显示强制底层 does nothing while that layer is still connected; otherwise it clears what is left
 * and starts a 20 second timer. 保留强制底层 cancels only the timer, and from then on the caller has to
 * call 移除强制底层 itself.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 全屏对话框外观, 关闭模态, 打开模态, 接管关闭请求 } from '../layers/modal';
import { 获得路由影子 } from '../navigation/router';

const 安全时限 = 20_000;
let 当前: { 层: HTMLDialogElement; 监听: AbortController } | null = null;
let 安全计时: ReturnType<typeof setTimeout> | undefined;

/**
 * 两个全屏画面之间垫一层，免得露出下面的页面；忘了移除也会自己走。
 * 要在流程的那一层之前打开：最后打开的对话框让别的都点不了。
 * 内容里有出口的，把它做的事也给 `离开`：Escape 一样走得出去。
 */
export function 显示强制底层(有底色 = true, 内容?: HTMLElement, 离开?: () => void): void {
  if (当前?.层.isConnected) return;
  // The old layer may have been detached from outside. Its timer must stop here, or it would
  // remove the new layer early.
  移除强制底层();
  const 层 = 创建元素('dialog', {
    className: '强制底层',
    ...(离开 ? { ariaLabel: 翻译固定文案('正在为你准备…') } : { 'aria-hidden': 'true' }),
    style: { ...全屏对话框外观, background: 有底色 ? 'var(--引导页面背景)' : 'transparent' },
    children: [
      创建元素('style', {
        textContent: css`
          .强制底层::backdrop {
            background: transparent;
          }
        `,
      }),
      内容,
    ],
  });
  当前 = { 层, 监听: new AbortController() };
  接管关闭请求(层, () => 离开?.(), 当前.监听.signal);
  获得路由影子().append(层);
  打开模态(层);
  安全计时 = setTimeout(移除强制底层, 安全时限);
}

/** 由流程自己负责移除时，停掉定时的移除。 */
export function 保留强制底层(): void {
  clearTimeout(安全计时);
}

export function 移除强制底层(): void {
  保留强制底层();
  if (!当前) return;
  当前.监听.abort();
  关闭模态(当前.层);
  当前.层.remove();
  当前 = null;
}
