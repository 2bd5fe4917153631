/*
 * Shows a small menu pointing at an anchor and cleans up after it. 显示长按菜单 attaches the overlay,
 * measures and places the menu while it is invisible, then fades it in and focuses an item. Esc,
 * Tab, a press outside, a choice and the back action all close through 关闭, which drops the key
 * listener, removes the overlay and returns focus. A one-shot window listener absorbs the click
 * that trails the opening or closing press.
 */
import { 创建元素, 应用样式, type 样式 } from '../../../../toolkit/base';
import { 按键换焦点, 获得当前焦点 } from '../../../../toolkit/overlay/focus';
import { 带上固定词条 } from '../../../../toolkit/texts';
import { 如实记录词条 } from '../../../../toolkit/texts/tables/honest-record';
import { 返回先收菜单 } from '../../layers/back-first';
import { 减弱动效中 } from '../../layers/motion';
import { 创建线条图标, type 线条图标名 } from '../line-icons';

const { 翻译固定文案 } = 带上固定词条(如实记录词条);

const 屏幕边距 = 12;
const 箭头边距 = 20;

const 遮罩外观 = { position: 'fixed', inset: '0', zIndex: '300', touchAction: 'none' } satisfies 样式;
const 菜单外观 = {
  position: 'absolute',
  width: 'max-content',
  maxWidth: `calc(100vw - ${2 * 屏幕边距}px)`,
  padding: '6px',
  borderRadius: '18px',
  background: 'var(--首页气泡)',
  boxShadow: '0 8px 28px rgba(0, 0, 0, .18), 0 0 0 1px var(--首页气泡边框)',
  opacity: '0',
  visibility: 'hidden',
} satisfies 样式;
const 箭头外观 = {
  position: 'absolute',
  width: '12px',
  height: '12px',
  borderRadius: '2px',
  background: 'inherit',
  transform: 'translateX(-50%) rotate(45deg)',
} satisfies 样式;
const 项外观 = {
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  gap: '10px',
  width: '100%',
  minHeight: '44px',
  padding: '0 14px',
  border: '0',
  borderRadius: '14px',
  font: 'inherit',
  fontSize: 'var(--字号-舒展)',
  whiteSpace: 'nowrap',
  cursor: 'pointer',
} satisfies 样式;
const 已选外观 = {
  background: 'color-mix(in srgb, var(--主色调) 14%, transparent)',
  color: 'var(--主色调)',
  fontWeight: '700',
} satisfies 样式;
const 未选外观 = { background: 'transparent', color: 'var(--文字颜色)', fontWeight: '500' } satisfies 样式;

export type 长按菜单项 = { 标签: string; 图标: 线条图标名; 已选: boolean; 选择: () => void };

/** 指着锚点的一个小菜单；点外面、按 Esc、按返回或选一项就收起。锚点必须在影子根里。 */
export function 显示长按菜单(锚点: HTMLElement, 菜单项们: readonly 长按菜单项[], 容器?: HTMLElement): void {
  const 根 = 锚点.getRootNode();
  if (!(根 instanceof ShadowRoot)) throw new Error('气泡菜单锚点必须位于 Shadow DOM 内');
  const 原焦点 = 获得当前焦点();
  const 监听 = new AbortController();
  const 关闭 = () => {
    监听.abort();
    遮罩.remove();
    if (原焦点?.isConnected) 原焦点.focus({ preventScroll: true });
  };

  const 按钮们 = 菜单项们.map((项) =>
    创建菜单按钮(项, () => {
      // Closing comes first because it moves focus back to the old element; the other way round it
      // could take focus away from whatever the choice has just opened.
      关闭();
      项.选择();
    }),
  );
  const 箭头 = 创建元素('span', { 'aria-hidden': 'true', style: 箭头外观 });
  const 菜单 = 创建元素('div', {
    role: 'menu',
    ariaLabel: 翻译固定文案('长按菜单无障碍'),
    style: 菜单外观,
    children: [箭头, ...按钮们],
  });
  const 遮罩 = 创建元素('div', { style: 遮罩外观, children: 菜单 });
  遮罩.addEventListener('pointerdown', (事件) => {
    if (事件.target !== 遮罩) return;
    关闭();
    吞掉跟来的点击();
  });
  遮罩.addEventListener('contextmenu', (事件) => 事件.preventDefault());

  document.addEventListener(
    'keydown',
    (事件) => {
      // The overlay can vanish without 关闭 running, for instance when its container is redrawn. The
      // next key then drops the listener and goes through untouched.
      if (!遮罩.isConnected) return 监听.abort();
      if (!处理按键(事件, 按钮们, 关闭)) return;
      // 菜单开着时，这些键不归下面的页面和对话框。
      事件.preventDefault();
      事件.stopPropagation();
    },
    { capture: true, signal: 监听.signal },
  );

  (容器 ?? 根).append(遮罩);
  返回先收菜单(遮罩, 关闭);
  吞掉跟来的点击();
  // Has to follow the append, since a detached menu has no size, and to precede the animation,
  // whose scale would distort the measured rectangle. Hidden visibility still takes part in
  // layout.
  摆放(锚点, 菜单, 箭头);
  应用样式(菜单, { visibility: 'visible' });
  菜单.animate(
    减弱动效中()
      ? [{ opacity: 0 }, { opacity: 1 }]
      : [
          { opacity: 0, scale: 0.94 },
          { opacity: 1, scale: 'none' },
        ],
    { duration: 160, easing: 'ease-out', fill: 'forwards' },
  );
  // Possible only after the menu was made visible, as hidden elements can't take focus. With
  // nothing selected, the first item gets it.
  (按钮们.find(({ ariaChecked }) => ariaChecked === 'true') ?? 按钮们[0])?.focus({ preventScroll: true });
}

/** 正按着的手指抬起时，点击落在那时在它下面的东西上：刚出现的菜单项，或遮罩收起后露出的任务。 */
function 吞掉跟来的点击(): void {
  const 监听 = new AbortController();
  const 选项 = { capture: true, signal: 监听.signal };
  const 吞掉 = (事件: MouseEvent) => {
    监听.abort();
    // A detail of 0 marks a click from the keyboard or from click(), which no lifted finger
    // caused, so it goes through.
    if (事件.detail === 0) return;
    事件.preventDefault();
    事件.stopPropagation();
  };
  window.addEventListener('click', 吞掉, 选项);
  // A new press means the awaited click isn't coming, so the next one is real. If this is set up
  // inside a pointerdown handler, that same event has already passed the window's capture phase
  // and doesn't end the wait.
  window.addEventListener('pointerdown', () => 监听.abort(), 选项);
}

function 创建菜单按钮({ 标签, 图标, 已选 }: 长按菜单项, 选择: () => void): HTMLButtonElement {
  return 创建元素('button', {
    role: 'menuitemradio',
    ariaChecked: String(已选),
    style: { ...项外观, ...(已选 ? 已选外观 : 未选外观) },
    onclick: 选择,
    children: [创建线条图标(图标, 18, 1.8), 标签],
  });
}

function 处理按键(事件: KeyboardEvent, 按钮们: readonly HTMLButtonElement[], 关闭: () => void): boolean {
  if (事件.key === 'Escape' || 事件.key === 'Tab') {
    关闭();
    return true;
  }
  return 按键换焦点(事件, 按钮们);
}

/** 上面放得下就在上面；箭头对着锚点的中间，但不伸到圆角上。 */
function 摆放(锚点: HTMLElement, 菜单: HTMLElement, 箭头: HTMLElement): void {
  const 锚 = 锚点.getBoundingClientRect();
  const { width: 宽, height: 高 } = 菜单.getBoundingClientRect();
  const 中 = 锚.left + 锚.width / 2;
  // An anchor centered at 20 with a menu 160px wide would give 20 - 80 = -60, raised to 12. The
  // arrow below would then sit at 20 - 12 = 8 and is raised to 20.
  const 左 = Math.min(Math.max(屏幕边距, 中 - 宽 / 2), window.innerWidth - 屏幕边距 - 宽);
  // An anchor top of 110 and a menu 100px high give 110 - 100 - 14 = -4, less than 8, so the menu
  // goes below.
  const 在上 = 锚.top - 高 - 14 >= 8;
  const 箭头左 = Math.min(Math.max(箭头边距, 中 - 左), 宽 - 箭头边距);
  应用样式(菜单, {
    left: `${左}px`,
    top: `${在上 ? 锚.top - 高 - 12 : 锚.bottom + 12}px`,
    transformOrigin: `${箭头左}px ${在上 ? '100%' : '0'}`,
  });
  应用样式(箭头, { left: `${箭头左}px`, [在上 ? 'bottom' : 'top']: '-5px' });
}
