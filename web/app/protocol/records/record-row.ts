import { 创建元素 } from '../../../toolkit/base';
import { 设置API图片地址 } from '../../../toolkit/request/api-manager';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 显示长按菜单 } from '../../shell/kit/long-press/bubble-menu';
import { 安装长按手势 } from '../../shell/kit/long-press/gesture';
import { 状态文字 } from '../day/task-status';
import { 计划类别图标 } from '../guide-records';
import type { 记录类型 } from './record-kind';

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

const 行外观 = {
  position: 'relative',
  borderRadius: '20px',
  background: 'var(--首页卡片)',
  boxShadow: 'var(--浅阴影)',
};
const 按钮外观 = {
  display: 'grid',
  gridTemplateColumns: '52px minmax(0, 1fr) auto',
  alignItems: 'center',
  gap: '12px',
  width: '100%',
  minHeight: '76px',
  padding: '12px 14px 12px 12px',
  border: '0',
  borderRadius: 'inherit',
  background: 'transparent',
  color: 'var(--文字颜色)',
  font: 'inherit',
  textAlign: 'left',
  cursor: 'pointer',
};
const 图外观 = { width: '52px', height: '52px', objectFit: 'contain' };
const 状态外观 = {
  padding: '6px 12px',
  borderRadius: '999px',
  fontSize: '13px',
  fontWeight: '700',
  lineHeight: '1.4',
  whiteSpace: 'nowrap',
};
const 次要外观 = {
  position: 'absolute',
  right: '14px',
  bottom: '0',
  minHeight: '36px',
  padding: '0 8px',
  border: '0',
  borderRadius: '12px',
  background: 'transparent',
  color: 'var(--次要文字颜色)',
  font: 'inherit',
  fontSize: '12px',
  textDecoration: 'underline',
  textUnderlineOffset: '3px',
  cursor: 'pointer',
};

const 完成外观 = {
  background: 'var(--提示成功底)',
  boxShadow: 'inset 0 0 0 1px color-mix(in srgb, var(--成功颜色) 16%, transparent)',
};
const 类型插图 = { sleep: '睡眠', exercise: '运动', diet: '饮食' } as const;

function 创建行图({ 缩略图, 插图, 类型 }: 记录行状态): HTMLImageElement {
  const 图 = 创建元素('img', { alt: '', draggable: false, style: 图外观 });
  if (缩略图) {
    Object.assign(图.style, { objectFit: 'cover', borderRadius: '14px' });
    设置API图片地址(图, 缩略图);
    return 图;
  }
  if (!插图 && !类型) throw new Error('记录行缺少插画');
  图.src = 插图 || 计划类别图标[类型插图[类型 as 记录类型]];
  return 图;
}

/** 要记下内容的一项：点它去记，长按如实说做没做。 */
export function 创建记录行(行: 记录行状态): 记录行 {
  const { 内容, 摘要, 已完成, 今天没做, 未来, 正在保存, 点击, 长按, 次要操作 } = 行;
  const 文字 = 状态文字(行, 双语('已记录 ›', 'Logged ›'), 双语('去记录 ›', 'Log it ›'));
  const 状态 = 创建元素('span', {
    className: 'protocol-record-status',
    style: {
      ...状态外观,
      background: 已完成 ? 'color-mix(in srgb, var(--成功颜色) 16%, transparent)' : 'var(--首页打卡背景)',
      color: 已完成 ? 'var(--成功前景)' : 'var(--首页打卡文字)',
    },
    children: 文字,
  });
  const 按钮 = 创建元素('button', {
    type: 'button',
    disabled: 未来 || 正在保存,
    ariaBusy: String(正在保存),
    ariaLabel: `${内容}：${文字}`,
    style: { ...按钮外观, paddingBottom: 次要操作 ? '36px' : '12px' },
    onclick: 点击,
    children: [
      创建行图(行),
      创建元素('span', {
        style: { display: 'grid', gap: '2px', overflowWrap: 'anywhere' },
        children: [
          创建元素('span', { style: { fontSize: '15px', fontWeight: '600', lineHeight: '1.4' }, children: 内容 }),
          摘要 !== null &&
            创建元素('span', { style: { fontSize: '13px', color: 'var(--次要文字颜色)' }, children: 摘要 }),
        ],
      }),
      状态,
    ],
  });
  if (长按) {
    const 打开菜单 = () => {
      if (正在保存 || !状态.isConnected) return;
      显示长按菜单(状态, [
        { 标签: 翻译固定文案('记录做了'), 图标: 'check', 已选: false, 选择: 长按.记录做了 },
        { 标签: 翻译固定文案('今天没做'), 图标: 'minus', 已选: 今天没做, 选择: 长按.今天没做 },
      ]);
    };
    安装长按手势({ 元素: 按钮, 反馈元素: 状态, 触发: 打开菜单 });
  }
  const 元素 = 创建元素('article', {
    className: 'protocol-record-row',
    style: {
      ...行外观,
      ...(已完成 && 完成外观),
      ...(今天没做 && !已完成 && { opacity: '0.78' }),
    },
    children: [
      按钮,
      次要操作 &&
        创建元素('button', { type: 'button', style: 次要外观, onclick: 次要操作.动作, children: 次要操作.文字 }),
    ],
  });
  return { 元素, 按钮, 状态 };
}
