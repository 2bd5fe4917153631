/*
 * Puts a tappable notice at the top edge; a tap closes it first and then runs the action. Loading
 * the module also registers 收走能按的 for session resets.
 */
import { 创建元素 } from '../../../../toolkit/base';
import { 上台, 收走能按的 } from '../../../../toolkit/overlay/stage';
import { 轻触再 } from '../../native/haptics';
import { 监听会话重置 } from '../../session/signals';
import { 短提示外观 } from './short-toast';

export type 顶部行动提示 = { 文字: string; 动作文字?: string; 停留毫秒: number; 点击: () => void };

/** 一条可以点的好消息。 */
export function 显示顶部行动提示({ 文字, 动作文字, 停留毫秒, 点击 }: 顶部行动提示): void {
  const 提示 = 创建元素('button', {
    ariaLabel: [文字, 动作文字].join(' ').trim(),
    style: { border: '0', font: 'inherit', ...短提示外观, minHeight: '44px', pointerEvents: 'auto', cursor: 'pointer' },
    onclick: 轻触再(() => {
      关闭();
      点击();
    }),
    children: [
      文字,
      动作文字 && 创建元素('b', { style: { display: 'inline-block', marginLeft: '8px' }, children: 动作文字 }),
    ],
  });
  // 关闭 exists only from here on; the handler above reads it later, at the tap.
  const { 关闭 } = 上台(提示, { 文字, 位置: '顶边', 停留: 停留毫秒 });
}

监听会话重置(收走能按的);
