/*
 * Maps nest ids to image addresses and decoration sizes. Unknown food and decoration ids give an
 * empty string or undefined instead of an error, so callers have to cope with a missing picture.
 * The two badge drawings are built in place as SVG data URLs.
 */
import { type 素材名, 素材地址 } from '../../toolkit/assets';
import { 装饰框 } from '../../toolkit/assets/decoration-frames';
import { 是装饰id, type 装饰id, 装饰目录 } from '../../toolkit/contracts/decorations';
import { 按id取食物图标 } from './food-icons';

export const 房间图 = (深色: boolean) => 素材地址('小窝房间', 深色 ? '深色' : '浅色');
export const 光环图 = (光环序号: number) => 素材地址('光环', `glow-${光环序号}` as 素材名<'光环'>);
export const 装饰图标 = (id: string) => (是装饰id(id) ? 素材地址('装饰', id) : '');

export function 食物图(id: string): string {
  const 项 = 按id取食物图标(id);
  return 项 ? 素材地址('食物', 项.id) : '';
}

/** 缩放为 1 时在房间里有多高。 */
const 基准高: Record<装饰id, number> = {
  'flower-rug': 690,
  'egg-rug': 676,
  'night-rug': 660,
  'wall-clock': 140,
  'hill-painting': 136,
  'rainbow-hanging': 156,
  'flower-wreath': 150,
  'moon-mobile': 166,
  'tulip-vase': 186,
  cactus: 160,
  candle: 130,
  'mushroom-lamp': 160,
  radio: 132,
  'teddy-bear': 180,
  'lemon-tree': 260,
  'floor-lamp': 290,
  'star-cushion': 140,
  'play-tent': 250,
};
/**
 * Vertical factor for rugs: 690 units of height come to about 266.
 */
const 地毯压扁 = 0.385;

export type 装饰外形 = { 框: readonly [number, number, number, number]; 基准高: number; 竖向压扁?: number };

export function 装饰外形(id: string): 装饰外形 | undefined {
  if (!是装饰id(id)) return undefined;
  // Spreading false adds nothing, so 竖向压扁 is absent, not 1, for decorations outside the 地毯
  // category.
  return { 框: 装饰框[id], 基准高: 基准高[id], ...(装饰目录[id].类别.includes('地毯') && { 竖向压扁: 地毯压扁 }) };
}

/**
 * The encoding is required because the drawings contain colours such as #a38bd0, and a bare #
 * would end the data and start a URL fragment.
 */
const 小图 = (内容: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24">${内容}</svg>`)}`;

export const 角标图 = {
  糖: 小图(
    '<g transform="rotate(-30 12 12)" stroke-linejoin="round" stroke-linecap="round"><path d="M8 12 2.5 8.5v7zM16 12l5.5-3.5v7z" fill="#c3b0ea" stroke="#c3b0ea" stroke-width="2"/><circle cx="12" cy="12" r="5.6" fill="#a38bd0"/><path d="M10 9.5q2.5 1 2 5" fill="none" stroke="#f1eafc" stroke-width="1.6"/></g>',
  ),
  火: 小图(
    '<path d="M12 2c1 4 7 6.5 7 13a7 7 0 0 1-14 0c0-3 1.5-5 3-6.5l1.5 2C11 8 11 5 12 2z" fill="#a38bd0"/><path d="M12 12.5c1 1.5 3 2.5 3 4.5a3 3 0 0 1-6 0c0-2 2-3 3-4.5z" fill="#e9e0f9"/>',
  ),
};
