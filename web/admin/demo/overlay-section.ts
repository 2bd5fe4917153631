/*
 * Builds the basic overlay demo: a section with buttons for a dialog, a modal, two toasts and a
 * context menu, next to a separate dialog demo. Buttons call the toolkit directly and hold no
 * state here. The menu is the exception in how it opens, as it listens for the contextmenu event
 * instead of a click.
 */
import { 创建元素 } from '../../toolkit/base';
import { 普通按钮 } from '../../toolkit/buttons';
import { 显示对话框 } from '../../toolkit/dialogs';
import { 右键菜单管理器 } from '../../toolkit/overlay/menu';
import { 显示模态框 } from '../../toolkit/overlay/panel';
import { 成功提示, 显示吐司 } from '../../toolkit/overlay/toast';
import { 双语 } from '../../toolkit/texts/pair';
import { 对话框演示 } from './dialog-demo';
import { 创建小节, 创建横排, 创建等宽网格 } from './layout';

/**
 * A function, so each press builds a new paragraph; one shared element could not sit in two
 * stacked modals at once.
 */
const 打开模态框 = () =>
  显示模态框(
    { 标题: 双语('模态框示例', 'A modal'), 宽度: '520px', 高度: '320px' },
    创建元素('p', {
      style: { margin: '0' },
      children: 双语('模态框支持堆叠、最大化和安全关闭。', 'Modals can be stacked, maximised and closed safely.'),
    }),
  );

function 创建菜单按钮(): HTMLElement {
  // It has no click handler: a normal press does nothing.
  const 按钮 = new 普通按钮({ 文本: 双语('右键打开菜单', 'Right-click for a menu') });
  按钮.addEventListener('contextmenu', (事件) => {
    // Without this the browser's own menu would open as well.
    事件.preventDefault();
    // Pointer coordinates relative to the viewport, so the menu opens where the press was,
    // wherever the page is scrolled.
    右键菜单管理器.获得实例().显示菜单(事件.clientX, 事件.clientY, [
      {
        文本: 双语('执行操作', 'Do it'),
        回调: () => void 成功提示(双语('已执行菜单操作', 'Done from the menu')),
      },
      '分隔符',
      { 文本: 双语('不可用', 'Not available'), 禁用: true, 回调: () => undefined },
    ]);
  });
  return 按钮;
}

export function 创建浮层演示(): HTMLElement {
  // Each text serves twice, as the button's label and as the toast it shows.
  const 顶部 = 双语('顶部通知', 'Toast on top');
  const 底部 = 双语('底部通知', 'Toast below');
  return 创建等宽网格(
    '420px',
    [
      创建小节(
        双语('通用浮层', 'Layers'),
        双语('模态框、通知和上下文菜单。', 'Modals, toasts and the context menu.'),
        创建横排([
          new 普通按钮({
            文本: 双语('打开对话框', 'Open a dialog'),
            自动加载: false,
            点击处理函数: () =>
              显示对话框(双语('对话框具有焦点约束和恢复能力。', 'A dialog keeps the focus, and gives it back.')),
          }),
          new 普通按钮({ 文本: 双语('打开模态框', 'Open a modal'), 自动加载: false, 点击处理函数: 打开模态框 }),
          new 普通按钮({
            文本: 顶部,
            自动加载: false,
            点击处理函数: () => void 显示吐司(顶部, { 位置: 'top' }),
          }),
          new 普通按钮({
            文本: 底部,
            自动加载: false,
            点击处理函数: () => void 显示吐司(底部, { 位置: 'bottom' }),
          }),
          创建菜单按钮(),
        ]),
      ),
      new 对话框演示(),
    ],
    'var(--间距-5)',
  );
}
