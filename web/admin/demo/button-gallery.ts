/*
 * Builds two galleries. One sets seven button classes against six configurations, 42 live buttons
 * in all; the other shows the icons of 图标路径, each as a button that copies its own name and reports
 * the outcome in a toast.
 */
import { 创建元素 } from '../../toolkit/base';
import {
  主要按钮,
  危险按钮,
  成功按钮,
  type 按钮配置,
  文本按钮,
  普通按钮,
  警告按钮,
  链接按钮,
} from '../../toolkit/buttons';
import { type 图标名, 图标路径 } from '../../toolkit/icon-paths';
import { 创建图标 } from '../../toolkit/icons';
import { 成功提示, 错误提示 } from '../../toolkit/overlay/toast';
import { 双语 } from '../../toolkit/texts/pair';
import { 慢一点 } from './base-section';
import { 创建小节, 创建横排, 创建等宽网格 } from './layout';

/**
 * A function, so the texts are chosen when the gallery is built and not when the module loads.
 */
const 按钮类们 = () =>
  [
    [普通按钮, 双语('普通', 'Default')],
    [主要按钮, 双语('主要', 'Primary')],
    [成功按钮, 双语('成功', 'Success')],
    [警告按钮, 双语('警告', 'Warning')],
    [危险按钮, 双语('危险', 'Danger')],
    [文本按钮, 双语('文本', 'Text')],
    [链接按钮, 双语('链接', 'Link')],
  ] as const;

export function 创建按钮一览(): HTMLElement {
  // Each configuration is a function that 一行 calls once per button. The seven buttons of the icon
  // row thus get an icon each; a single shared element could sit in only one of them.
  const 各行: [标题: string, 配置: () => 按钮配置][] = [
    [双语('紧凑', 'Compact'), () => ({ 尺寸: '紧凑' })],
    [双语('默认', 'Regular'), () => ({})],
    [双语('宽松', 'Wide'), () => ({ 尺寸: '宽松' })],
    [双语('带图标', 'With an icon'), () => ({ 图标: 创建图标('check') })],
    [双语('禁用', 'Disabled'), () => ({ 禁用: true })],
    [双语('加载中', 'Loading'), () => ({ 加载中: true })],
  ];
  // The configuration is spread last, so a row could also replace the text or the click handler.
  const 一行 = (配置: () => 按钮配置) =>
    创建横排(按钮类们().map(([按钮类, 文本]) => new 按钮类({ 文本, 点击处理函数: () => 慢一点(600), ...配置() })));
  return 创建等宽网格(
    '480px',
    各行.map(([标题, 配置]) => 创建小节(标题, null, 一行(配置))),
    'var(--间距-5)',
  );
}

async function 复制名称(名称: string): Promise<void> {
  try {
    // Writing is refused without permission, and navigator.clipboard is absent outside a secure
    // context; both end in the catch and its message.
    await navigator.clipboard.writeText(名称);
    成功提示(双语(`已复制 ${名称}`, `Copied ${名称}`));
  } catch {
    错误提示(双语('复制失败，请重试', 'Could not copy. Please try again.'));
  }
}

export function 创建图标一览(): HTMLElement {
  // Read from the table itself, so an icon added there appears here without a change.
  const 名称们 = Object.keys(图标路径) as 图标名[];
  return 创建元素('div', {
    style: {
      display: 'grid',
      gridTemplateColumns: 'repeat(auto-fill, minmax(80px, 1fr))',
      gap: 'var(--间距-2)',
    },
    children: 名称们.map(
      (名称) =>
        new 文本按钮({
          图标: 创建图标(名称, 28),
          文本: 名称,
          自动加载: false,
          元素样式: {
            flexDirection: 'column',
            width: '100%',
            padding: 'var(--间距-3) 0',
            color: 'var(--文字颜色)',
            fontSize: 'var(--字号-小)',
          },
          点击处理函数: () => 复制名称(名称),
        }),
    ),
  });
}
