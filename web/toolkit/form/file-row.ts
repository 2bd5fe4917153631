/*
 * Builds one row for a chosen file: icon, name, formatted size and a button that runs the caller's
 * callback. The row keeps no state and does not take itself away; that is up to the callback.
 */
import { 创建元素, type 样式 } from '../base';
import { 文本按钮 } from '../buttons';
import { 创建图标 } from '../icons';
import { 选择语言文案 } from '../texts/pair';
import { 格式化字节 } from './file-rules';

const 行样式: 样式 = {
  display: 'flex',
  alignItems: 'center',
  gap: 'var(--间距-2)',
  padding: 'var(--间距-1) var(--间距-1) var(--间距-1) var(--间距-3)',
  border: '1px solid var(--边框颜色)',
  borderRadius: 'var(--圆角-中)',
};
/**
 * A zero minWidth lets the flex item shrink below its text width, so a long name ends in an
 * ellipsis.
 */
const 名称样式: 样式 = {
  flex: '1',
  minWidth: '0',
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
};

export function 创建文件行(文件: File, 禁用: boolean, 移除: () => void): HTMLElement {
  const { name, size } = 文件;
  const 文案 = 选择语言文案(
    () => ({ 文本: '移除', 标题: `移除文件 ${name}` }),
    () => ({ 文本: 'Remove', 标题: `Remove file ${name}` }),
  );
  return 创建元素('div', {
    style: 行样式,
    children: [
      创建图标('file', 18),
      创建元素('span', { style: 名称样式, title: name, children: name }),
      创建元素('span', { style: { flex: 'none', color: 'var(--次要文字颜色)' }, children: 格式化字节(size) }),
      new 文本按钮({ ...文案, 禁用, 尺寸: '紧凑', 自动加载: false, 点击处理函数: 移除 }),
    ],
  });
}
