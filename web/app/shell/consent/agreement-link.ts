/*
 * Builds a link row for one of two legal documents, taking its address and icon from a table keyed
 * by title. Clicking opens the text in a viewer above the current page.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建线条图标 } from '../kit/line-icons';
import { 打开协议文档 } from '../legal/viewer';
import { 轻触反馈 } from '../native/haptics';

/** 两份文档：在哪里，用什么图标。 */
const 文档表 = {
  用户协议: { 地址: '/terms/', 图标: 'document' },
  隐私政策: { 地址: '/privacy/', 图标: 'shield' },
} as const;

/**
 * Wrapping lets the small text drop below the name when the row is too narrow for both.
 */
const 链接外观 = {
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: '2px 10px',
  minHeight: '52px',
  padding: '8px 16px',
  color: 'var(--隐私链接)',
  textDecoration: 'none',
} satisfies 样式;
const 名称外观 = { display: 'flex', alignItems: 'center', gap: '10px', fontSize: 'var(--字号-舒展)' } satisfies 样式;
const 小字外观 = { color: 'var(--隐私提示)', fontSize: 'var(--字号-小)' } satisfies 样式;

/** 点开是在这一页上面看全文，不离开。 */
export function 创建协议链接(标题: keyof typeof 文档表): HTMLAnchorElement {
  const { 地址, 图标 } = 文档表[标题];
  const 名称 = 翻译固定文案(标题);
  const 链接 = 创建元素('a', {
    className: 'agreement-link',
    href: 地址,
    style: 链接外观,
    onclick: (事件: Event) => {
      // Without this the browser would follow the href and leave the page.
      事件.preventDefault();
      轻触反馈();
      // The root is looked up on click, when the link is already attached; it must be inside a
      // shadow root.
      打开协议文档(链接.getRootNode() as ShadowRoot, 标题, 地址);
    },
    children: [
      创建元素('span', {
        style: 名称外观,
        children: [
          创建线条图标(图标, 22, 1.6),
          创建元素('strong', {
            children: 双语(`《${名称}》`, 名称),
          }),
        ],
      }),
      创建元素('small', { style: 小字外观, children: `${翻译固定文案('阅读全文')} ›` }),
    ],
  });
  return 链接;
}
