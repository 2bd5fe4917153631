/*
 * Shows a toast at the bottom of the screen while the network is unavailable. Once text is
 * installed, each change notice opens or closes it as needed, and the shared handle keeps a second
 * one from opening.
 */
import { 创建元素, type 样式 } from '../base';
import { 创建图标 } from '../icons';
import type { 提示句柄 } from '../overlay/stage';
import { 显示吐司 } from '../overlay/toast';
import { 当前网络不可用, 监听网络变化 } from './network-state';

const 图标外框 = {
  display: 'inline-grid',
  placeItems: 'center',
  width: '20px',
  height: '20px',
  color: 'var(--提示信息图标)',
} satisfies 样式;

let 提示文字: string | undefined;
let 提示条: 提示句柄 | undefined;
监听网络变化(更新);

/** 断网期间在屏幕底部留一条提示；已经装过时保留原来的文字。 */
export function 安装离线提示(文字: string): () => void {
  if (提示文字 !== undefined) return () => undefined;
  提示文字 = 文字;
  更新();
  return () => {
    // The text goes first, so later network changes can't open the bar again.
    提示文字 = undefined;
    关闭();
  };
}

/** 面板和确认框盖着它的时候，人看不见。 */
export const 离线提示看得见 = (): boolean => 提示条?.看得见() === true;

function 更新(): void {
  if (提示文字 === undefined) return;
  if (!当前网络不可用()) return 关闭();
  提示条 ??= 显示吐司(提示文字, {
    类型: 'info',
    位置: 'bottom',
    持续时间: 0,
    图标: () => 创建元素('span', { style: 图标外框, children: 创建图标('wifi-off') }),
    可关闭: false,
    紧凑: true,
  });
}

function 关闭(): void {
  提示条?.关闭();
  提示条 = undefined;
}
