import { 创建元素, type 样式 } from '../../../../toolkit/base';
import { 模态对话框变化事件 } from '../../../../toolkit/overlay/modal-registry';
import { 双语 } from '../../../../toolkit/texts/pair';
import { 浮层挂载点 } from '../../layers/modal';
import { 减弱动效中 } from '../../layers/motion';

const 外观 = {
  position: 'fixed',
  top: 'calc(var(--安全区顶部) + 14px)',
  left: '50%',
  zIndex: 'var(--层级-提示)',
  boxSizing: 'border-box',
  width: 'max-content',
  maxWidth: 'calc(100vw - 48px)',
  padding: '10px 18px',
  borderRadius: '999px',
  background: 'var(--实色卡片背景)',
  color: 'var(--文字颜色)',
  boxShadow: 'var(--深阴影)',
  fontSize: 'var(--字号-正文)',
  overflowWrap: 'anywhere',
  textAlign: 'center',
  pointerEvents: 'none',
  opacity: '0',
} satisfies 样式;

/** 人已经关上面板去了别处，要看清是哪一件没成。 */
export const 提示离开后没成 = (根: HTMLElement | ShadowRoot, 什么事: string, 原因: string): void =>
  显示短提示(根, 双语(`“${什么事}”没有成功：${原因}`, `“${什么事}” didn’t go through. ${原因}`), 5000);

/** 一两秒就走的一句话；不排队。 */
export function 显示短提示(根: HTMLElement | ShadowRoot, 文字: string, 停留毫秒 = 1500): void {
  const 减弱 = 减弱动效中();
  const 提示 = 创建元素('div', {
    role: 'status',
    style: {
      ...外观,
      transform: `translate(-50%, ${减弱 ? 0 : -8}px)`,
      transition: `opacity 180ms ease${减弱 ? '' : ', transform 220ms ease'}`,
    },
    children: 文字,
  });
  // 存好了就关弹层是常事：提示不跟着那一层消失，也不被新的一层盖住。
  const 挂上 = () => 浮层挂载点(根).append(提示);
  挂上();
  window.addEventListener(模态对话框变化事件, 挂上);
  requestAnimationFrame(() => {
    // 先算一次样式，过渡才有起点。
    void getComputedStyle(提示).opacity;
    提示.style.opacity = '1';
    提示.style.transform = 'translate(-50%, 0)';
  });
  setTimeout(() => {
    提示.style.opacity = '0';
  }, 停留毫秒);
  setTimeout(() => {
    window.removeEventListener(模态对话框变化事件, 挂上);
    提示.remove();
  }, 停留毫秒 + 250);
}
