/*
 * Builds the elements of a confirmation dialog from an options object. 创建确认卡片 returns the panel
 * and both buttons without click handlers; the caller puts the panel in a mask styled by 创建确认遮罩样式,
 * then can hand both to 播放确认入场. The only state kept between calls is a counter that keeps message
 * ids apart.
 */
import { 创建元素, type 样式 } from '../base';
import { 创建图标 } from '../icons';
import { 双语 } from '../texts/pair';
import { 播放入场 } from './motion';

export type 确认卡片选项 = {
  消息: string;
  标题?: string | undefined;
  /** 消息下面的次要文字。 */
  提示?: string | undefined;
  正文元素?: HTMLElement | undefined;
  /** 放在正文下面。 */
  附加元素?: HTMLElement | undefined;
  输入元素?: HTMLElement | undefined;
  取消文本?: string | undefined;
  确定文本?: string | undefined;
  危险?: boolean | undefined;
  警报?: boolean | undefined;
  无障碍标签?: string | undefined;
};

export type 确认卡片 = { 面板: HTMLElement; 取消按钮: HTMLButtonElement; 确定按钮: HTMLButtonElement };

/**
 * The bottom padding is zero because the sticky button row brings its own space below the buttons.
 */
const 卡片样式: 样式 = {
  display: 'flex',
  flexDirection: 'column',
  gap: 'var(--间距-3)',
  boxSizing: 'border-box',
  width: '100%',
  maxWidth: '340px',
  maxHeight: '100%',
  padding: 'var(--间距-5) var(--间距-5) 0',
  overflow: 'auto',
  borderRadius: 'var(--圆角-大)',
  background: 'var(--实色卡片背景)',
  color: 'var(--文字颜色)',
  boxShadow: 'var(--深阴影)',
  textAlign: 'center',
  lineHeight: 'var(--行高-正文)',
};

const 标题样式: 样式 = { margin: '0', fontSize: 'var(--字号-标题)', lineHeight: 'var(--行高-紧凑)', fontWeight: '700' };
/**
 * pre-line keeps the newlines of the text, and anywhere lets a long unbroken string wrap instead
 * of widening the card.
 */
const 段落样式: 样式 = { margin: '0', whiteSpace: 'pre-line', overflowWrap: 'anywhere' };
/** 矮屏上小一号：话长的时候，最后一句才不会藏在按钮后面。 */
const 消息样式: 样式 = { ...段落样式, fontSize: 'clamp(14px, 4.5vh - 12px, 16px)' };
const 提示样式: 样式 = { ...段落样式, color: 'var(--次要文字颜色)' };

const 警报图标样式: 样式 = {
  display: 'grid',
  placeItems: 'center',
  flex: 'none',
  alignSelf: 'center',
  width: '52px',
  height: '52px',
  borderRadius: '50%',
  background: 'var(--提示出错底)',
  color: 'var(--提示出错图标)',
};

/** 正文很长时卡片自己滚动，两个按钮一直看得见。 */
const 按钮行样式: 样式 = {
  position: 'sticky',
  bottom: '0',
  display: 'flex',
  flexWrap: 'wrap',
  gap: 'var(--间距-2)',
  padding: 'var(--间距-2) 0 var(--间距-5)',
  background: 'inherit',
};

/**
 * Each button starts at 112px and grows to share the row. When the row is narrower than 224px plus
 * the gap, the second button wraps onto its own line.
 */
const 按钮样式: 样式 = {
  flex: '1 1 112px',
  boxSizing: 'border-box',
  minHeight: 'var(--控件高度)',
  padding: '8px var(--间距-3)',
  border: 'none',
  borderRadius: 'var(--圆角-中)',
  background: 'var(--次要背景颜色)',
  color: 'var(--文字颜色)',
  font: 'inherit',
  fontSize: '16px',
  fontWeight: '600',
  cursor: 'pointer',
};

const 主要样式: 样式 = { ...按钮样式, background: 'var(--主要按钮背景)', color: 'var(--主要按钮文字)' };
const 危险样式: 样式 = { ...按钮样式, background: 'var(--危险按钮背景)', color: 'var(--危险按钮文字)' };

let 卡片序号 = 0;

/** 铺满屏幕的遮罩；留出安全区。 */
export function 创建确认遮罩样式(): 样式 {
  return {
    position: 'fixed',
    inset: '0',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    boxSizing: 'border-box',
    padding: 'calc(24px + var(--安全区顶部)) 24px calc(24px + var(--安全区底部))',
    backgroundColor: 'var(--遮罩颜色)',
  };
}

/** 只造卡片：挂在哪里、按钮做什么由调用者决定。 */
export function 创建确认卡片(选项: 确认卡片选项): 确认卡片 {
  const { 标题, 消息, 提示, 正文元素, 附加元素, 输入元素, 危险, 警报, 无障碍标签 } = 选项;
  // Raised before use, so two cards in the document at once never share an id and aria-describedby
  // finds its own message.
  卡片序号 += 1;
  const 消息标识 = `tovk-confirm-message-${卡片序号}`;
  const 取消按钮 = 创建元素('button', {
    style: 按钮样式,
    children: 选项.取消文本 ?? 双语('取消', 'Cancel'),
  });
  const 确定按钮 = 创建元素('button', {
    style: 危险 ? 危险样式 : 主要样式,
    children: 选项.确定文本 ?? 双语('确定', 'OK'),
  });
  // tabIndex -1 lets script focus the panel without making it a Tab stop. The label is the
  // explicit one, or the title when that is undefined; if the result is empty, as with a title of
  // '', the message names the dialog.
  const 面板 = 创建元素('section', {
    tabIndex: -1,
    role: 警报 ? 'alertdialog' : 'dialog',
    'aria-modal': 'true',
    'aria-label': (无障碍标签 ?? 标题) || 消息,
    'aria-describedby': 消息 ? 消息标识 : undefined,
    style: 卡片样式,
    children: [
      警报 && 创建元素('span', { style: 警报图标样式, children: 创建图标('warning', 28) }),
      标题 && 创建元素('h2', { style: 标题样式, children: 标题 }),
      消息 && 创建元素('p', { id: 消息标识, style: 消息样式, children: 消息 }),
      提示 && 创建元素('p', { style: 提示样式, children: 提示 }),
      正文元素,
      输入元素,
      附加元素,
      创建元素('div', { style: 按钮行样式, children: [取消按钮, 确定按钮] }),
    ],
  });
  return { 面板, 取消按钮, 确定按钮 };
}

/**
 * Only starting states are passed: the mask from transparent, the card from 94% of its size.
 */
export function 播放确认入场(卡片: HTMLElement, 遮罩: HTMLElement): void {
  播放入场(遮罩, { opacity: 0 });
  播放入场(卡片, { transform: 'scale(0.94)' });
}
