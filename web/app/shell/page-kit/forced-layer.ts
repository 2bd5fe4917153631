/*
 * Puts one modal dialog over everything as a full-screen cover, and takes it away on request or
 * after 20 seconds. While it is open, the page beneath takes no input. 当前层 and 安全计时 are shared by
 * the functions here, so they track one cover and one timer at a time.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 获得路由影子 } from '../navigation/router';

const 安全时限 = 20_000;
let 当前层: HTMLDialogElement | null = null;
let 安全计时: ReturnType<typeof setTimeout> | undefined;

/** 两个全屏画面之间垫一层，免得露出下面的页面；忘了移除也会自己走。 */
export function 显示强制底层(有底色 = true): void {
  // A second call changes nothing, neither the background nor the running timer.
  if (当前层?.isConnected) return;
  const 层 = 创建元素('dialog', {
    className: '强制底层',
    'aria-hidden': 'true',
    style: {
      position: 'fixed',
      inset: '0',
      width: '100%',
      height: '100%',
      maxWidth: 'none',
      maxHeight: 'none',
      margin: '0',
      padding: '0',
      border: '0',
      background: 有底色 ? 'var(--引导页面背景)' : 'transparent',
    },
    children: 创建元素('style', { textContent: '.强制底层::backdrop { background: transparent; }' }),
  });
  层.addEventListener('cancel', (事件) => 事件.preventDefault());
  获得路由影子().append(层);
  层.showModal();
  当前层 = 层;
  // Drops the timer of an earlier cover that was detached without 移除强制底层; it would cut this one
  // short.
  保留强制底层();
  安全计时 = setTimeout(移除强制底层, 安全时限);
}

/** 由流程自己负责移除时，停掉定时的移除。 */
export function 保留强制底层(): void {
  clearTimeout(安全计时);
}

export function 移除强制底层(): void {
  保留强制底层();
  当前层?.close();
  当前层?.remove();
  当前层 = null;
}
