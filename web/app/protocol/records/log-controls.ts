/*
 * Builds the buttons and picture pickers that record forms are made of. The two pickers show their
 * choice through ariaPressed on existing buttons and hand the new value to a callback, so the form
 * owns the value and nothing is redrawn. The single-choice grid tracks its choice by button, the
 * multi-choice strip by a Set of values.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触再, 选中反馈 } from '../../shell/native/haptics';

export function 创建清除记录按钮(动作: () => void): HTMLButtonElement {
  return 创建按钮(双语('清除这条记录', 'Clear this record'), { 种类: '安静', className: 'log-clear', onclick: 动作 });
}

export function 创建记好了按钮(动作: () => void): HTMLButtonElement {
  return 创建按钮(双语('记好了', 'Done'), { 大小: '大', 通栏: true, onclick: 动作 });
}

export function 创建选择卡片(图片: string, 标题: string, 副标题: string, 动作: () => void): HTMLButtonElement {
  return 创建元素('button', {
    className: 'log-choice-card',
    onclick: 轻触再(动作),
    children: [
      创建元素('img', { src: 图片, alt: '' }),
      创建元素('span', {
        className: 'record-text',
        children: [创建元素('b', { children: 标题 }), 创建元素('small', { children: 副标题 })],
      }),
      创建线条图标('chevron-right', 18),
    ],
  });
}

export type 图片选项<值> = { 值: 值; 图: string; 文字: string };

type 图片单选格配置<值> = {
  选项: readonly 图片选项<值>[];
  列数: number;
  图高: number;
  选中: 值 | null;
  当选择: (值: 值) => void;
};

export function 创建图片单选格<值>({ 选项, 列数, 图高, 选中, 当选择 }: 图片单选格配置<值>): HTMLElement {
  // The click handlers refer to 按钮们 itself, which works because they run only after the map has
  // finished.
  const 按钮们 = 选项.map(({ 值, 图, 文字 }) => {
    const 按钮 = 创建元素('button', {
      className: 'log-option',
      ariaPressed: String(值 === 选中),
      onclick: () => {
        选中反馈();
        // Buttons are compared by identity, so exactly one ends up pressed. Tapping the chosen one
        // again keeps it on and still calls 当选择.
        for (const 格 of 按钮们) 格.ariaPressed = String(格 === 按钮);
        当选择(值);
      },
      children: [
        创建元素('img', { src: 图, alt: '', draggable: false, height: 图高 }),
        创建元素('span', { children: 文字 }),
        创建元素('span', { className: 'log-badge', 'aria-hidden': 'true', children: 创建线条图标('check', 15, 2.6) }),
      ],
    });
    return 按钮;
  });
  // minmax(0, 1fr) lets columns shrink below the width of their content, which keeps them equal.
  return 创建元素('div', {
    className: 'log-grid',
    style: { gridTemplateColumns: `repeat(${列数}, minmax(0, 1fr))` },
    children: 按钮们,
  });
}

type 图片多选条配置<值> = { 选项: readonly 图片选项<值>[]; 选中: readonly 值[]; 当变化: (值们: 值[]) => void };

/** 可以选几个，也可以不选；按选项的先后给出。 */
export function 创建图片多选条<值>({ 选项, 选中, 当变化 }: 图片多选条配置<值>): HTMLElement {
  // A copy, so toggling does not change the caller's array.
  const 已选 = new Set(选中);
  const 按钮们 = 选项.map(({ 值, 图, 文字 }) => {
    const 按钮 = 创建元素('button', {
      className: 'log-pill',
      ariaPressed: String(已选.has(值)),
      onclick: () => {
        选中反馈();
        // delete answers true when the value was present, which completes an untoggle; false means
        // it was absent, so it is added.
        if (!已选.delete(值)) 已选.add(值);
        按钮.ariaPressed = String(已选.has(值));
        // Rebuilt from 选项 on each tap: with options run, yoga, bike, tapping bike and then run
        // gives [run, bike]. A preselected value that is not among the options is left out.
        当变化(选项.flatMap((项) => (已选.has(项.值) ? [项.值] : [])));
      },
      children: [创建元素('img', { src: 图, alt: '', draggable: false, width: 24, height: 24 }), 文字],
    });
    return 按钮;
  });
  return 创建元素('div', { className: 'log-pills', children: 按钮们 });
}
