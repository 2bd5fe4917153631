import { 素材地址 } from './assets';
import { 创建元素, type 样式 } from './base';
import { 创建图标 } from './icons';
import { 翻译项目词条 } from './texts';

const 失败外观 = {
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 'var(--间距-2)',
  boxSizing: 'border-box',
  width: '100%',
  minHeight: '56px',
  padding: 'var(--间距-3) var(--间距-4)',
  border: '1px solid var(--系统玻璃边)',
  borderRadius: '18px',
  background: 'var(--系统玻璃底)',
  WebkitBackdropFilter: 'blur(var(--系统玻璃模糊))',
  backdropFilter: 'blur(var(--系统玻璃模糊))',
  boxShadow: 'var(--柔和卡片阴影)',
  color: 'var(--次要文字颜色)',
  font: 'inherit',
  fontSize: 'var(--字号-正文)',
  cursor: 'pointer',
} satisfies 样式;
const 失败图标外观 = { display: 'inline-flex', flex: 'none', color: 'var(--提示出错图标)' } satisfies 样式;
const 空状态外观 = {
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 'var(--间距-3)',
  color: 'var(--次要文字颜色)',
  fontSize: 'var(--字号-正文)',
  lineHeight: 'var(--行高-正文)',
} satisfies 样式;
const 小空状态外观 = { color: 'var(--次要文字颜色)', fontSize: '11px', lineHeight: '1.5' } satisfies 样式;

/** 内容没加载出来的卡片：按一下重试；重试期间按不动，之后无论成败都能再按。 */
export function 创建卡片失败状态(文字: string | undefined, 重试: () => Promise<unknown>): HTMLButtonElement {
  // Only a missing text falls back to the translated default; an empty string is used as given.
  const 显示文字 = 文字 ?? 翻译项目词条('卡片加载失败');
  const 按钮 = 创建元素('button', {
    style: 失败外观,
    'aria-label': 显示文字,
    children: [创建元素('span', { style: 失败图标外观, children: 创建图标('wifi-off', 24) }), 显示文字],
    onclick: async () => {
      // A disabled button receives no clicks, so one retry runs at a time.
      按钮.disabled = true;
      try {
        await 重试();
      } finally {
        按钮.disabled = false;
      }
    },
  });
  return 按钮;
}

/** 没有内容的卡片；小的只有一行字。 */
export function 创建卡片空状态(文字: string, 大 = true): HTMLElement {
  if (!大) return 创建元素('div', { style: 小空状态外观, children: 文字 });
  // The explicit type is needed because the error handler refers to this constant inside its own
  // initialiser; it runs only after the assignment. The empty alt marks the picture as decoration
  // beside the text.
  const 图: HTMLImageElement = 创建元素('img', {
    src: 素材地址('绒豆', '微笑'),
    alt: '',
    width: 96,
    height: 96,
    draggable: false,
    // 离线时取不到图，只留文字，不露出破图框。
    onerror: () => 图.remove(),
  });
  return 创建元素('div', { role: 'status', style: 空状态外观, children: [图, 创建元素('span', { children: 文字 })] });
}
