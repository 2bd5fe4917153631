/*
 * Opens a panel from the bottom that can be closed by dragging, by its handle, by the backdrop or
 * by the function it returns. The basic opener builds the panel and registers it as an interaction
 * layer; a second function adds cancel and save buttons on top of it. User gestures first ask
 * whether closing is allowed, while the returned function closes without asking. Whichever way it
 * closes, the callback after closing runs once.
 */
import { css, 创建元素, type 子内容, 应用样式, type 样式 } from '../../../../toolkit/base';
import { 翻译固定文案 } from '../../../../toolkit/texts';
import { 关闭交互层, 打开交互层 } from '../../layers/interaction-layer';
import { 减弱动效中 } from '../../layers/motion';
import { 成功反馈, 轻触再 } from '../../native/haptics';
import { 以忙碌状态执行 } from '../busy-button';
import { 创建按钮 } from '../controls';
import { 补上控件样式 } from '../controls-style';
import { 底部遮罩外观, 底部面板外观, 说没成 } from './form-sheet';

/** 拉过这么远松手就关。 */
const 关闭距离 = 80;
/** 手指总会抖一点；超过它才不算一点。 */
const 轻点范围 = 4;

const 底边 = 'calc(var(--间距-4) + var(--安全区底部))';
const 面板外观 = {
  ...底部面板外观,
  position: 'relative',
  alignContent: 'start',
  maxHeight: 'min(78dvh, calc(100% - var(--安全区顶部) - 12px))',
  paddingTop: '0',
  paddingBottom: 底边,
  // 键盘上的“下一项”不把人带到底栏后面。
  scrollPaddingBottom: 'calc(112px + var(--安全区底部))',
} satisfies 样式;
const 把手外观 = {
  display: 'grid',
  placeItems: 'center',
  width: '100%',
  height: '28px',
  margin: '0 0 -8px',
  padding: '0',
  border: '0',
  background: 'transparent',
  touchAction: 'none',
  cursor: 'grab',
} satisfies 样式;
const 把手条外观 = {
  width: '38px',
  height: '4px',
  borderRadius: '999px',
  background: 'var(--术语下划线)',
} satisfies 样式;
/** 把手横贯面板，聚焦时只亮中间那一条。 */
const 把手样式 = css`
  button[data-sheet-handle]:focus-visible {
    box-shadow: none !important;
  }
  button[data-sheet-handle]:focus-visible > span {
    box-shadow:
      0 0 0 4px var(--主色调-极淡),
      0 0 0 2px var(--主色调);
  }
`;
const 标题外观 = {
  margin: '0',
  fontSize: 'var(--字号-标题)',
  lineHeight: 'var(--行高-紧凑)',
  textAlign: 'center',
} satisfies 样式;
/**
 * The negative offset and margins cancel the panel's padding, so the bar reaches the panel's edges
 * and covers content scrolling beneath it.
 */
const 底栏外观 = {
  position: 'sticky',
  bottom: `calc(-1 * ${底边})`,
  zIndex: '1',
  display: 'grid',
  gap: 'var(--间距-1) var(--间距-3)',
  margin: `0 calc(-1 * var(--间距-5)) calc(-1 * ${底边})`,
  padding: `var(--间距-2) var(--间距-5) ${底边}`,
  background: 'var(--实色卡片背景)',
} satisfies 样式;
const 按钮行外观 = { display: 'grid', gridTemplateColumns: '1fr 2fr', gap: 'var(--间距-3)' } satisfies 样式;

/** 底栏里的按钮。 */
export function 创建面板按钮(
  种类: '主要' | '次要',
  文字: string,
  onclick: (() => void) | null = null,
): HTMLButtonElement {
  return 创建按钮(文字, { 种类, 大小: '大', onclick });
}

export type 升起面板配置 = {
  标题: string;
  内容: 子内容;
  /** 内容再长，它也留在看得见的地方。 */
  底栏?: 子内容;
  /** 代替标题行；也能拖着它关。 */
  页头?: HTMLElement | null | undefined;
  /**
   * Asked again at each attempt, so the answer may change while the panel is open.
   */
  可以关?: () => boolean;
  关闭后?: () => void;
};

/** 从底部升起、能往下拖走的面板。答关闭它的操作。 */
export function 升起面板(
  根: HTMLElement | ShadowRoot,
  { 标题, 内容, 底栏, 页头, 可以关 = () => true, 关闭后 }: 升起面板配置,
): () => void {
  let [关上了, 按在里面] = [false, false];
  const 关好 = () => {
    // Guards against a second close finishing while the first is still animating.
    if (!关上了) 关闭后?.();
    关上了 = true;
  };
  const 关闭 = () => 关上了 || 关闭交互层(遮罩, false, 关好);
  const 请关闭 = () => {
    if (可以关()) 关闭();
  };
  const 把手 = 创建元素('button', {
    'data-sheet-handle': '',
    ariaLabel: 翻译固定文案('关闭面板'),
    style: 把手外观,
    children: [创建元素('style', { textContent: 把手样式 }), 创建元素('span', { style: 把手条外观 })],
  });
  const 面板 = 创建元素('section', {
    style: 面板外观,
    children: [
      把手,
      页头 ?? 创建元素('h2', { style: 标题外观, children: 标题 }),
      内容,
      底栏 && 创建元素('div', { style: 底栏外观, children: 底栏 }),
      补上控件样式(根),
    ],
  });
  const 遮罩 = 创建元素('div', {
    role: 'dialog',
    ariaLabel: 标题,
    style: 底部遮罩外观,
    // 从里面按住、到外面才松手的（选一段字），不是要关。
    onpointerdown: ({ target }: PointerEvent) => {
      // A text selection that starts inside and ends on the backdrop produces a click there; this
      // flag makes it harmless.
      按在里面 = target !== 遮罩;
    },
    // 答 false 会拦下里面的“提交”和链接。
    onclick: ({ target }: MouseEvent) => void (target === 遮罩 && !按在里面 && 请关闭()),
    children: 面板,
  });
  // Installed before the click listener, so the click filter inside can stop a click that ends a
  // drag.
  安装拖动(把手, 面板, 请关闭, 可以关);
  把手.addEventListener('click', 请关闭);
  if (页头) 安装拖动(页头, 面板, 请关闭, 可以关);
  打开交互层(根, 遮罩, 面板, 'sheet', 关闭, 可以关);
  return 关闭;
}

function 安装拖动(柄: HTMLElement, 面板: HTMLElement, 请关闭: () => void, 可以关: () => boolean): void {
  let 起点: number | null = null;
  let 拖动过 = false;
  const 弹回 = () => {
    起点 = null;
    应用样式(面板, { transition: 减弱动效中() ? 'none' : 'transform 220ms ease', transform: 'translateY(0)' });
  };
  柄.style.touchAction = 'none';
  柄.addEventListener('pointerdown', (事件) => {
    // Controls inside a custom header keep their own presses; the handle is itself a button and
    // must be let through.
    const 里面的控件 = (事件.target as Element).closest('button, a, input, select, textarea');
    if (!事件.isPrimary || (里面的控件 && 里面的控件 !== 柄)) return;
    起点 = 事件.clientY;
    拖动过 = false;
    面板.style.transition = 'none';
    // Capture keeps the moves coming when the finger leaves the handle.
    柄.setPointerCapture(事件.pointerId);
  });
  柄.addEventListener('pointermove', (事件) => {
    if (起点 === null) return;
    const 距离 = 事件.clientY - 起点;
    if (Math.abs(距离) > 轻点范围) 拖动过 = true;
    // Upward movement is clamped to 0, so the panel never rises above its resting place.
    面板.style.transform = `translateY(${Math.max(0, 距离)}px)`;
  });
  柄.addEventListener('pointerup', (事件) => {
    if (起点 === null) return;
    const 够远 = 事件.clientY - 起点 > 关闭距离;
    // 81 px closes and 80 springs back. Permission is asked here too, otherwise a refused panel
    // would stay where it was dropped.
    if (!够远 || !可以关()) return 弹回();
    起点 = null;
    请关闭();
  });
  柄.addEventListener('pointercancel', 弹回);
  // 拖完松手也会有一次点击；那不是要关。
  柄.addEventListener(
    'click',
    (事件) => {
      // Clicks from the keyboard have detail 0 and pass even after a drag.
      if (拖动过 && 事件.detail > 0) 事件.stopImmediatePropagation();
      拖动过 = false;
    },
    true,
  );
}

/** 上下两块内容；给了`保存`就有“取消”和“保存”。保存着也关得上；失败了留在原处，已经关上就在人所在的地方说。 */
export function 打开拖动面板(
  根: HTMLElement | ShadowRoot,
  标题: string,
  第一块: HTMLElement,
  第二块: HTMLElement,
  保存: (() => Promise<unknown>) | null,
  页头: HTMLElement | null = null,
): () => void {
  // Without a save action there is no button bar.
  if (!保存) return 升起面板(根, { 标题, 内容: [第一块, 第二块], 页头 });
  const 保存按钮 = 创建面板按钮('主要', 翻译固定文案('保存'));
  const 取消按钮 = 创建面板按钮(
    '次要',
    翻译固定文案('取消'),
    轻触再(() => 关闭()),
  );
  let 关上了 = false;
  // The cancel button's handler refers to this constant before it is assigned, which works because
  // it runs only when pressed.
  const 关闭 = 升起面板(根, {
    标题,
    内容: [第一块, 第二块],
    底栏: 创建元素('div', { style: 按钮行外观, children: [取消按钮, 保存按钮] }),
    页头,
    关闭后: () => {
      关上了 = true;
    },
  });
  // The flag is read when the failure happens, so the message can depend on whether the panel is
  // still open.
  const 没成 = (错误: unknown) => 说没成(标题, 错误, 翻译固定文案('保存失败，请重试'), 关上了);
  保存按钮.onclick = async () => {
    const 成了 = await 以忙碌状态执行(保存按钮, 翻译固定文案('保存中…'), 保存, 没成, 取消按钮, [第一块, 第二块]);
    // On failure the panel stays open and focus returns to the save button for another try.
    if (!成了) return 保存按钮.focus();
    // If the panel was closed during the save, success passes without feedback.
    if (关上了) return;
    成功反馈();
    关闭();
  };
  return 关闭;
}
