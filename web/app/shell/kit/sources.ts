/*
 * Shows a sentence of health content with a small info button after it, which unfolds the sources
 * as links underneath. The open state lives in the button's ariaExpanded: a tap reads it, flips
 * it, sets the display of the links to match and then tells the caller through 展开变化.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 创建图标 } from '../../../toolkit/icons';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 轻触反馈 } from '../native/haptics';

export type 参考来源 = { 名称: string; 英文名称: string; 地址: string };

/** 健康内容的出处，按话题。 */
export const 健康内容来源 = {
  diet: [
    { 名称: '中国居民膳食指南', 英文名称: 'Dietary Guidelines for Chinese Residents', 地址: 'http://dg.cnsoc.org/' },
    {
      名称: '世界卫生组织：健康饮食',
      英文名称: 'World Health Organization: Healthy diet',
      地址: 'https://www.who.int/news-room/fact-sheets/detail/healthy-diet',
    },
  ],
} as const satisfies Record<string, readonly 参考来源[]>;

/**
 * 文字样式 and 容器样式 are spread last, so they can override the defaults, even the alignment that 居中
 * chose.
 */
export type 参考来源说明配置 = {
  文字: string;
  来源组: readonly 参考来源[];
  居中?: boolean;
  链接字号?: string;
  文字样式?: 样式;
  容器样式?: 样式;
  展开变化?: (展开: boolean) => void;
};

/**
 * The negative margins take 24px off the height and 20px off the width, so the 44px square takes
 * up only 20px by 24px in the row.
 */
const 说明按钮外观 = {
  display: 'inline-grid',
  placeItems: 'center',
  width: '44px',
  height: '44px',
  flex: 'none',
  // 手指够得着的地方比看见的大，但不把这行字撑开。
  margin: '-12px -10px',
  padding: '0',
  border: '0',
  borderRadius: '50%',
  background: 'transparent',
  color: 'var(--次要文字颜色)',
  cursor: 'pointer',
} satisfies 样式;
const 链接外观 = {
  display: 'inline-flex',
  alignItems: 'center',
  minHeight: '32px',
  color: 'var(--次要文字颜色)',
  textDecoration: 'underline',
  textUnderlineOffset: '3px',
  overflowWrap: 'anywhere',
} satisfies 样式;

/** 一句健康内容的话，后面的小按钮展开它的出处。 */
export function 创建参考来源说明(配置: 参考来源说明配置): HTMLElement {
  const { 文字, 来源组, 居中 = false, 链接字号 = '11px', 文字样式, 容器样式, 展开变化 } = 配置;
  const 链接们 = 创建元素('div', {
    style: {
      display: 'none',
      flexWrap: 'wrap',
      gap: '0 14px',
      justifyContent: 居中 ? 'center' : 'flex-start',
      fontSize: 链接字号,
    },
    children: 来源组.map(({ 名称, 英文名称, 地址 }) =>
      创建元素('a', {
        href: 地址,
        target: '_blank',
        rel: 'noopener noreferrer',
        style: 链接外观,
        children: 双语(名称, 英文名称),
      }),
    ),
  });
  const 按钮 = 创建元素('button', {
    ariaLabel: 翻译固定文案('健康内容参考来源'),
    ariaExpanded: 'false',
    style: 说明按钮外观,
    onclick: () => {
      轻触反馈();
      // ariaExpanded holds text, and the text 'false' would be truthy, hence the comparison with
      // 'true'.
      const 展开 = 按钮.ariaExpanded !== 'true';
      链接们.style.display = 展开 ? 'flex' : 'none';
      按钮.ariaExpanded = String(展开);
      展开变化?.(展开);
    },
    children: 创建图标('info', 12),
  });
  // The links are a sibling of the sentence's row, so they unfold below it and leave the button
  // where it was.
  return 创建元素('div', {
    style: { textAlign: 居中 ? 'center' : 'start', ...容器样式 },
    children: [
      创建元素('div', {
        style: { display: 'flex', alignItems: 'center', justifyContent: 居中 ? 'center' : 'flex-start', ...文字样式 },
        children: [创建元素('span', { children: 文字 }), 按钮],
      }),
      链接们,
    ],
  });
}
