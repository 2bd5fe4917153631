/*
 * Turns a text and options into a styled toast and hands it to the stage. 创建吐司 picks colours, icon
 * and buttons; 上台 then takes over position, timing and removal. Both buttons close the toast
 * through the handle that the stage returns, and the caller gets the same handle. The four
 * shortcuts at the end of the public part differ in the type they set.
 */
import { 创建元素, type 样式 } from '../base';
import { 创建图标 } from '../icons';
import { 创建类型图标, type 提示类型, 类型外观 } from '../notice-kinds';
import { 双语 } from '../texts/pair';
import { type 一句, 上台, type 提示句柄 } from './stage';

type 吐司类型 = 'success' | 'error' | 'warning' | 'info';

export type 吐司选项 = Pick<一句, '走了'> & {
  类型?: 吐司类型 | undefined;
  位置?: 'top' | 'bottom' | 'center' | undefined;
  /** 毫秒；0 表示一直留着，直到用句柄关闭。 */
  持续时间?: number | undefined;
  /**
   * Pressing it starts closing the toast first and then runs 点击.
   */
  操作?: { 文字: string; 点击: () => void } | undefined;
  图标?: (() => Element) | undefined;
  /** 不写时，留得久的和带操作的才有关闭按钮。 */
  可关闭?: boolean | undefined;
  紧凑?: boolean | undefined;
  /** 下面空出这么多像素。应用的底栏不用它：那里自己说 `提示停在上面`。 */
  底部留白?: number | undefined;
};

/**
 * A lower bound: the stage keeps a toast longer when its text takes more time to read.
 */
const 默认持续时间 = 3000;

const 样式配置: Record<吐司类型, 提示类型> = { success: '成功', error: '错误', warning: '警告', info: '信息' };

const 一行 = { display: 'flex', alignItems: 'center', gap: 'var(--间距-2)' } satisfies 样式;
const 吐司样式: 样式 = {
  ...一行,
  flexWrap: 'wrap',
  rowGap: '0',
  boxSizing: 'border-box',
  maxWidth: 'min(100%, 440px)',
  minHeight: '48px',
  padding: '6px var(--间距-4)',
  borderRadius: 'var(--圆角-大)',
  color: 'var(--吐司文字颜色)',
  boxShadow: 'var(--吐司阴影)',
  fontSize: 'var(--字号-正文)',
  lineHeight: 'var(--行高-紧凑)',
};

const 紧凑样式: 样式 = { minHeight: '36px', padding: '4px var(--间距-3)', fontSize: '13px' };
/** 按钮旁边一行写不了几个字（小屏幕、大字号）：按钮排到下面去。 */
const 说的 = { ...一行, flex: '1 1 0', minWidth: 'min(100%, 9em)' } satisfies 样式;
const 文字样式: 样式 = { minWidth: '0', padding: '4px 0', whiteSpace: 'pre-line', overflowWrap: 'anywhere' };

const 按钮样式: 样式 = {
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flex: 'none',
  minWidth: '36px',
  minHeight: '36px',
  padding: '0 var(--间距-2)',
  border: 'none',
  borderRadius: 'var(--圆角-中)',
  background: 'transparent',
  font: 'inherit',
  fontWeight: '700',
  cursor: 'pointer',
};

export function 显示吐司(文字: string, 选项: 吐司选项 = {}): 提示句柄 {
  const { 位置 = 'top', 持续时间 = 默认持续时间, 走了 } = 选项;
  // The closure names 句柄 before it is assigned. That works because it runs on a click, after the
  // next line has finished.
  const 吐司 = 创建吐司(文字, 选项, 持续时间 === 0, () => 句柄.关闭());
  // 要紧 is not passed on, so newer notices can push a toast out unless it has focus.
  const 句柄 = 上台(吐司, { 文字, 位置, 停留: 持续时间, 走了 });
  return 句柄;
}

/**
 * Leaving out the duration passes undefined, which 显示吐司 turns into 3000 ms; an explicit 0 is kept
 * and means a lasting toast.
 */
export const 成功提示 = (文字: string, 持续时间?: number) => 显示吐司(文字, { 类型: 'success', 持续时间 });
export const 错误提示 = (文字: string, 持续时间?: number) => 显示吐司(文字, { 类型: 'error', 持续时间 });
export const 警告提示 = (文字: string, 持续时间?: number) => 显示吐司(文字, { 类型: 'warning', 持续时间 });
export const 信息提示 = (文字: string, 持续时间?: number) => 显示吐司(文字, { 类型: 'info', 持续时间 });

/**
 * The label is for buttons whose content is an icon; with text it stays null.
 */
const 创建按钮 = (children: string | Element, color: string, onclick: () => unknown, ariaLabel: string | null = null) =>
  创建元素('button', { ariaLabel, style: { ...按钮样式, color }, children, onclick });

function 创建吐司(文字: string, 选项: 吐司选项, 常驻: boolean, 关闭: () => void): HTMLElement {
  // An explicit 可关闭 overrides the default both ways. With false and a duration of 0 there is no
  // close button, and the caller has to keep the handle to end the toast.
  const { 类型 = 'info', 操作, 图标, 可关闭 = 常驻 || 操作 !== undefined, 紧凑, 底部留白 = 0 } = 选项;
  // Decides three things together: whether the toast takes pointer events, how the text is laid
  // out and whether the button row exists.
  const 能按 = 操作 !== undefined || 可关闭;
  // The type's foreground colours a custom icon and the action button; the text keeps the colour
  // from 吐司样式.
  const { 前景: color, 背景: background } = 类型外观[样式配置[类型]];
  return 创建元素('div', {
    'data-notice': 类型,
    // 没有可点的，就让手指点到底下的东西。
    style: {
      ...吐司样式,
      ...(紧凑 && 紧凑样式),
      marginBottom: `${底部留白}px`,
      background,
      pointerEvents: 能按 ? 'auto' : 'none',
    },
    children: [
      创建元素('span', {
        style: 能按 ? 说的 : 一行,
        children: [
          图标
            ? 创建元素('span', { style: { display: 'inline-flex', flex: 'none', color }, children: 图标() })
            : 创建类型图标(样式配置[类型], 紧凑 ? 18 : 20),
          创建元素('span', { style: 文字样式, children: 文字 }),
        ],
      }),
      能按 &&
        创建元素('span', {
          style: { display: 'flex', marginLeft: 'auto' },
          children: [
            操作 && 创建按钮(操作.文字, color, () => [关闭(), 操作.点击()]),
            可关闭 && 创建按钮(创建图标('close', 16), 'var(--次要文字颜色)', 关闭, 双语('关闭', 'Close')),
          ],
        }),
    ],
  });
}
