/*
 * Shows a form in a modal with a cancel button and a confirm button. Confirming just runs the
 * caller's handler and doesn't close the modal, so the handler must close it after a successful
 * save and can leave it open after a failed one.
 */
import { 创建元素, type 样式 } from '../../toolkit/base';
import { 主要按钮, 普通按钮 } from '../../toolkit/buttons';
import type { 表单 } from '../../toolkit/form/form';
import { 关闭模态框, 显示模态框 } from '../../toolkit/overlay/panel';

const 按钮样式 = { minWidth: '88px' } satisfies 样式;

/** 一个表单，下面隔一条线是“取消”和确定的按钮。 */
export function 显示编辑面板(标题: string, 内容: 表单, 确定: { 文本: string; 点击: () => Promise<void> }): void {
  const 按钮行 = 创建元素('div', {
    style: {
      display: 'flex',
      justifyContent: 'flex-end',
      gap: 'var(--间距-2)',
      paddingTop: 'var(--间距-4)',
      borderTop: '1px solid var(--边框颜色)',
    },
    children: [
      new 普通按钮({ 文本: '取消', 元素样式: 按钮样式, 点击处理函数: 关闭模态框 }),
      new 主要按钮({ 文本: 确定.文本, 元素样式: 按钮样式, 点击处理函数: 确定.点击 }),
    ],
  });
  显示模态框(
    { 标题, 宽度: '500px' },
    创建元素('div', { style: { display: 'grid', gap: 'var(--间距-4)' }, children: [内容, 按钮行] }),
  );
}
