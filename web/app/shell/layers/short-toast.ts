/*
 * Shows a short message at the top of the screen, inside the topmost modal dialog if there is one.
 * It fades in, stays for about a second and a half, then fades out and removes itself; several
 * messages can overlap.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 获得最上层模态对话框 } from '../../../toolkit/overlay/modal-registry';
import { 减弱动效中 } from '../motion';

const 外观 = {
  position: 'fixed',
  top: 'calc(var(--安全区顶部) + 14px)',
  left: '50%',
  zIndex: '120',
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
};

/** 放在这个根里最上面的东西之上；模态对话框以外的内容都在它下面。 */
export function 浮动宿主(根: HTMLElement | ShadowRoot): HTMLElement | ShadowRoot {
  return 获得最上层模态对话框() ?? 根;
}

/** 一两秒就走的一句话；不排队。 */
export function 显示短提示(根: HTMLElement | ShadowRoot, 文字: string): void {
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
  浮动宿主(根).append(提示);
  // The starting style goes in first and changes in a frame callback, giving the transition
  // something to start from.
  requestAnimationFrame(() => {
    提示.style.opacity = '1';
    提示.style.transform = 'translate(-50%, 0)';
  });
  setTimeout(() => {
    提示.style.opacity = '0';
  }, 1500);
  // The 180 ms fade starts at 1500 and ends near 1680, before the removal.
  setTimeout(() => 提示.remove(), 1750);
}
