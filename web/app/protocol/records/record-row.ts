/*
 * Builds one row for something the user can log: a main button holding picture, text and status,
 * plus an optional second button and long-press menu. The state object is read once while
 * building, and the row, its button and its status element go back to the caller.
 */
import { 创建元素 } from '../../../toolkit/base';
import { type 记录类型, 记录认法 } from '../../../toolkit/contracts/plan-document';
import { 设置API图片地址 } from '../../../toolkit/request/api-manager';
import { 加说明 } from '../../../toolkit/texts/pair';
import { 显示长按菜单 } from '../../shell/kit/long-press/bubble-menu';
import { 安装长按手势 } from '../../shell/kit/long-press/gesture';
import { 状态文字 } from '../day/task-status';
import { 计划类别图标 } from '../guide-records';
import { 翻译固定文案 } from '../texts';

export type 记录行状态 = {
  内容: string;
  类型: 记录类型 | null;
  摘要: string | null;
  已完成: boolean;
  今天没做: boolean;
  未来: boolean;
  正在保存: boolean;
  /** 离线时改的，还没送到服务。 */
  待同步: boolean;
  /** 存着的图片路径。 */
  缩略图?: string | null;
  /** 代替类型的插图。 */
  插图?: string | null;
  点击: () => void;
  长按?: { 记录做了: () => void; 今天没做: () => void } | null;
  次要操作?: { 文字: string; 动作: () => void } | null;
};
export type 记录行 = { 元素: HTMLElement; 按钮: HTMLButtonElement; 状态: HTMLElement };

/**
 * Picks by priority: a stored photo, then the given illustration, then the icon for the type's
 * category.
 */
function 创建行图({ 缩略图, 插图, 类型 }: 记录行状态): HTMLImageElement {
  const 图 = 创建元素('img', { alt: '', draggable: false, className: 'record-picture' });
  if (缩略图) {
    图.classList.add('record-photo');
    设置API图片地址(图, 缩略图);
    return 图;
  }
  // A row without photo or illustration must have a type, which is what makes the cast on the next
  // line hold.
  if (!插图 && !类型) throw new Error('记录行缺少插画');
  图.src = 插图 || 计划类别图标[记录认法[类型 as 记录类型].类别];
  return 图;
}

/** 要记下内容的一项：点它去记，长按如实说做没做。 */
export function 创建记录行(行: 记录行状态): 记录行 {
  const { 内容, 摘要, 已完成, 今天没做, 未来, 正在保存, 点击, 长按, 次要操作 } = 行;
  const 文字 = 状态文字(行, 翻译固定文案('肤质记录已记录'), 翻译固定文案('肤质记录去记录'));
  const 状态 = 创建元素('span', {
    className: 'protocol-record-status',
    children: 文字,
  });
  const 按钮 = 创建元素('button', {
    disabled: 未来 || 正在保存,
    ariaBusy: String(正在保存),
    ariaLabel: 加说明(内容, 文字),
    className: 'record-main',
    onclick: 点击,
    children: [
      创建行图(行),
      创建元素('span', {
        className: 'record-text',
        children: [创建元素('b', { children: 内容 }), 摘要 !== null && 创建元素('small', { children: 摘要 })],
      }),
      状态,
    ],
  });
  if (长按) {
    const 打开菜单 = () => {
      // Checked at opening time, since the row may have left the document after the gesture was
      // installed.
      if (正在保存 || !状态.isConnected) return;
      显示长按菜单(状态, [
        { 标签: 翻译固定文案('记录做了'), 图标: 'check', 已选: false, 选择: 长按.记录做了 },
        { 标签: 翻译固定文案('今天没做'), 图标: 'minus', 已选: 今天没做, 选择: 长按.今天没做 },
      ]);
    };
    安装长按手势({ 元素: 按钮, 反馈元素: 状态, 触发: 打开菜单 });
  }
  const 元素 = 创建元素('article', {
    className: ['protocol-record-row', 已完成 ? 'logged' : 今天没做 && 'skipped'].filter(Boolean).join(' '),
    children: [
      按钮,
      次要操作 &&
        创建元素('button', {
          className: 'record-second',
          onclick: 次要操作.动作,
          children: 次要操作.文字,
        }),
    ],
  });
  return { 元素, 按钮, 状态 };
}
