/*
 * Puts a phone button on the overlay stage and returns its handle. The panel keeps that handle and
 * closes it whenever it is shown again, so the button lives only while a call is collapsed.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 上台, type 提示句柄 } from '../../../toolkit/overlay/stage';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 翻译固定文案 } from './texts';

const 外观 = {
  alignSelf: 'flex-end',
  minHeight: '44px',
  marginRight: '4px',
  padding: '0 18px 0 14px',
  border: '0',
  borderRadius: '999px',
  background: 'var(--成功颜色)',
  color: 'var(--成功文字)',
  boxShadow: 'var(--深阴影)',
  font: 'inherit',
  fontSize: 'var(--字号-正文)',
  fontWeight: '700',
  pointerEvents: 'auto',
  cursor: 'pointer',
} satisfies 样式;
const 一行 = { display: 'flex', alignItems: 'center', gap: '6px' } satisfies 样式;

/** 人去了哪一页、开了哪一层，都回得到通话。 */
export function 显示返回入口(onclick: () => void): 提示句柄 {
  const 文字 = 翻译固定文案('返回通话');
  const children = 创建元素('span', { style: 一行, children: [创建线条图标('phone', 18), 文字] });
  const 按钮 = 创建元素('button', { type: 'button', style: 外观, onclick, children });
  // 文字 is both the button label and the text given to the stage, so the two can't differ.
  return 上台(按钮, { 文字, 位置: 'bottom', 停留: 0, 要紧: true });
}
