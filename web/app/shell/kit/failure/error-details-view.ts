/*
 * Builds a collapsed error report: a toggle, the report text and a copy button, the last two
 * hidden together until the toggle opens them. The text block's hidden flag is the state that each
 * toggle click reads to work out the next label and aria value.
 */
import { 创建元素, type 样式 } from '../../../../toolkit/base';
import { 获得网页日志 } from '../../../../toolkit/contracts/log';
import { 翻译固定文案 } from '../../../../toolkit/texts';

const 小按钮外观 = {
  minHeight: '44px',
  padding: '0 12px',
  border: '0',
  background: 'transparent',
  color: 'var(--次要文字颜色)',
  fontFamily: 'inherit',
  fontSize: 'var(--字号-小)',
  textDecoration: 'underline',
  textUnderlineOffset: '3px',
  cursor: 'pointer',
} satisfies 样式;
const 详情外观 = {
  boxSizing: 'border-box',
  width: '100%',
  maxHeight: '180px',
  margin: '0',
  padding: '12px',
  overflow: 'auto',
  borderRadius: 'var(--圆角-小)',
  background: 'var(--次要背景颜色)',
  color: 'var(--文字颜色)',
  font: '11px/1.5 ui-monospace, monospace',
  textAlign: 'left',
  whiteSpace: 'pre-wrap',
  overflowWrap: 'anywhere',
  userSelect: 'text',
} satisfies 样式;

/** 平时收着的报错详情，打开后可以复制。 */
export function 创建报错详情(文本: string): HTMLElement {
  // Focusable so that the keyboard can scroll the text once it outgrows its maximum height.
  const 正文 = 创建元素('pre', { hidden: true, tabIndex: 0, style: 详情外观, children: 文本 });
  const 复制 = 创建元素('button', {
    hidden: true,
    style: 小按钮外观,
    children: 翻译固定文案('复制'),
    onclick: async () => {
      try {
        await navigator.clipboard.writeText(文本);
        // The button's own label is the feedback and isn't set back, so closing and reopening the
        // details still shows the last outcome.
        复制.textContent = 翻译固定文案('报错详情已复制');
      } catch (错误) {
        void 获得网页日志().error('复制报错详情失败', 错误);
        复制.textContent = 翻译固定文案('报错详情复制失败');
      }
    },
  });
  const 开关 = 创建元素('button', {
    ariaExpanded: 'false',
    style: 小按钮外观,
    children: 翻译固定文案('查看报错详情'),
    onclick: () => {
      // A visible text means this click closes it: hidden is false, 收起 becomes true, both parts
      // hide and ariaExpanded turns to 'false'.
      const 收起 = !正文.hidden;
      正文.hidden = 收起;
      复制.hidden = 收起;
      开关.ariaExpanded = String(!收起);
      开关.textContent = 翻译固定文案(收起 ? '查看报错详情' : '收起报错详情');
      if (!收起) 复制.scrollIntoView({ block: 'nearest' });
    },
  });
  return 创建元素('div', {
    style: { display: 'grid', justifyItems: 'center', width: '100%', minWidth: '0' },
    children: [开关, 正文, 复制],
  });
}
