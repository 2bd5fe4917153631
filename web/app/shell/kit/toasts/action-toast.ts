import { 创建元素, type 样式 } from '../../../../toolkit/base';
import { 浮层挂载点 } from '../../layers/modal';
import { 减弱动效中 } from '../../layers/motion';
import { 轻触反馈 } from '../../native/haptics';

export type 顶部行动提示 = { 文字: string; 动作文字?: string; 停留毫秒: number; 点击: () => void };

const 离开毫秒 = 220;
const 找回间隔 = 300;

const 外观 = {
  position: 'fixed',
  top: 'calc(var(--安全区顶部) + 14px)',
  left: '50%',
  zIndex: 'var(--层级-提示)',
  width: 'max-content',
  maxWidth: 'calc(100vw - 48px)',
  minHeight: '44px',
  padding: '10px 18px',
  border: '0',
  borderRadius: '999px',
  background: 'var(--实色卡片背景)',
  color: 'var(--文字颜色)',
  boxShadow: 'var(--深阴影)',
  font: 'inherit',
  fontSize: 'var(--字号-正文)',
  overflowWrap: 'anywhere',
  textAlign: 'center',
  cursor: 'pointer',
} satisfies 样式;

/** 一条可以点的好消息；页面重画把它带走了，会自己回来，直到时间到。 */
export function 显示顶部行动提示(根: HTMLElement | ShadowRoot, { 文字, 动作文字, 停留毫秒, 点击 }: 顶部行动提示): void {
  const 藏起 = { opacity: '0', transform: `translate(-50%, ${减弱动效中() ? 0 : -8}px)` } satisfies 样式;
  let 已关 = false;
  const 提示 = 创建元素('button', {
    type: 'button',
    role: 'status',
    ariaLabel: [文字, 动作文字].join(' ').trim(),
    style: { ...外观, ...藏起, transition: 'opacity 180ms ease, transform 220ms ease' },
    onclick: () => {
      if (已关) return;
      轻触反馈();
      关闭();
      点击();
    },
    children: [
      文字,
      动作文字 && 创建元素('b', { style: { display: 'inline-block', marginLeft: '8px' }, children: 动作文字 }),
    ],
  });
  const 挂上 = () => 浮层挂载点(根).append(提示);
  const 找回 = setInterval(() => {
    if (!提示.isConnected) 挂上();
  }, 找回间隔);
  const 到时 = setTimeout(() => 关闭(), 停留毫秒);
  const 关闭 = () => {
    已关 = true;
    clearInterval(找回);
    clearTimeout(到时);
    Object.assign(提示.style, 藏起);
    setTimeout(() => 提示.remove(), 离开毫秒);
  };
  挂上();
  requestAnimationFrame(() => {
    if (!已关) Object.assign(提示.style, { opacity: '1', transform: 'translate(-50%, 0)' });
  });
}
