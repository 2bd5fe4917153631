/*
 * Builds a card with a picture on the left and a speech bubble on the right, and switches existing
 * cards between a tall and a short layout. Creation leaves the height to CSS, while the adjusting
 * function computes the same clamp in pixels because the short layout needs the number. Both
 * branches reset the properties they share, so a card can be switched back and forth.
 */
import { 创建元素, 应用样式, type 样式 } from '../../../toolkit/base';

const 最矮 = 230;
const 最高 = 340;
const 未知比例 = 0.85;

export type 角色卡部件 = { 头: HTMLElement; 图: HTMLImageElement; 气泡: HTMLElement; 包?: HTMLElement };

const 气泡外观 = {
  padding: '12px 16px',
  borderRadius: '24px 24px 24px 6px',
  background: 'var(--实色卡片背景)',
  boxShadow: 'var(--柔和卡片阴影)',
  fontSize: 'var(--字号-强调)',
  fontWeight: '800',
  textWrap: 'balance',
} satisfies 样式;
const 图外观 = {
  position: 'absolute',
  left: '4px',
  objectFit: 'contain',
  objectPosition: 'left bottom',
  userSelect: 'none',
} satisfies 样式;
const 高版气泡 = { position: 'absolute', right: '4px', top: '26px', maxWidth: '48%' } satisfies 样式;

/** Mirvo 站在左边，话在右边的气泡里。 */
export function 创建流程角色卡(图片地址: string, 文字: string, 抬高 = false): HTMLElement {
  return 创建元素('div', {
    'data-flow-mirvo': '1',
    style: { position: 'relative', flexShrink: '0', height: `clamp(${最矮}px, 36dvh, ${最高}px)`, margin: '0 8px' },
    children: [
      创建元素('img', {
        src: 图片地址,
        alt: '',
        draggable: false,
        style: {
          ...图外观,
          bottom: 抬高 ? '40px' : '-28px',
          height: 抬高 ? 'calc(100% - 40px)' : '100%',
        },
      }),
      创建元素('div', { role: 'status', style: { ...气泡外观, ...高版气泡 }, children: 文字 }),
    ],
  });
}

/** 高版照常站着；矮版排成一行，给下面的内容让地方。 */
export function 调整流程角色卡({ 头, 图, 气泡, 包 }: 角色卡部件, 高版 = true): void {
  // A window 800 px high gives 288; the result stays within 230 and 340.
  const 高 = Math.min(最高, Math.max(最矮, window.innerHeight * 0.36));
  if (高版) {
    应用样式(头, { display: 'block', height: `${高}px`, minHeight: '0', padding: '0' });
    应用样式(图, { height: '100%', bottom: '-28px' });
    应用样式(气泡, 高版气泡);
    if (包) 应用样式(包, { marginTop: '-46px' });
    return;
  }
  const 小 = 高 * 0.4;
  // The natural width is 0 until the image has loaded, so a fixed ratio stands in and also avoids
  // dividing by zero.
  const 比例 = 图.naturalWidth > 0 ? 图.naturalWidth / 图.naturalHeight : 未知比例;
  // The left padding reserves the absolutely positioned picture's width: a height of 288 gives
  // 115.2, times 0.85 is 97.92, plus 14 makes 111.92 px.
  应用样式(头, {
    display: 'flex',
    alignItems: 'center',
    height: 'auto',
    minHeight: `${小}px`,
    padding: `0 4px 4px ${4 + 小 * 比例 + 10}px`,
  });
  应用样式(图, { height: `${小}px`, bottom: '-10px' });
  应用样式(气泡, { position: 'static', maxWidth: '290px' });
  if (包) 应用样式(包, { marginTop: '0' });
}
