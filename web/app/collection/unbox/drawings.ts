/*
 * Makes two small SVG icons and paints a starry background from a seeded random sequence.
 */
import { 创建图形 } from '../../shell/kit/svg';
import { 种子随机 } from '../scene/math';

const 图标 = (d: string, 画法: Record<string, string>) =>
  创建图形('svg', { viewBox: '0 0 24 24', 'aria-hidden': 'true', ...画法 }, 创建图形('path', { d }));

export const 星形图标 = (类名?: string): SVGSVGElement =>
  图标('M12 1 14.2 9.8 23 12 14.2 14.2 12 23 9.8 14.2 1 12 9.8 9.8Z', {
    fill: 'currentColor',
    ...(类名 && { class: 类名 }),
  });

export const 关闭图标 = (): SVGSVGElement =>
  图标('M6 6 18 18M18 6 6 18', { stroke: 'currentColor', 'stroke-width': '2', 'stroke-linecap': 'round' });

/** 种子不变：屏幕多大都是同一片天。 */
export function 画星空(画布: HTMLCanvasElement, 宽: number, 高: number): void {
  const 倍率 = Math.min(devicePixelRatio, 2);
  // Setting the size also clears the canvas and resets its transform, so repeated calls do not
  // stack the scale. At a pixel ratio of 3 the cap of 2 turns a width of 400 into 800.
  画布.width = Math.round(宽 * 倍率);
  画布.height = Math.round(高 * 倍率);
  const 笔 = 画布.getContext('2d');
  if (!笔) return;
  笔.scale(倍率, 倍率);
  const 随机 = 种子随机(77);
  // Each call takes one number from the sequence, so adding, dropping or reordering a draw changes
  // every star after it.
  const 色值 = (起: number, 幅度: number) => 起 + Math.floor(幅度 * 随机());
  for (let 序 = 0; 序 < 120; 序 += 1) {
    笔.beginPath();
    笔.arc(随机() * 宽, 随机() * 高, 0.4 + 1.1 * 随机(), 0, Math.PI * 2);
    笔.fillStyle = `rgba(255, ${色值(230, 25)}, 255, ${0.25 + 0.5 * 随机()})`;
    笔.fill();
  }
  for (let 序 = 0; 序 < 14; 序 += 1) {
    const [x, y, 大小] = [随机() * 宽, 0.8 * 随机() * 高, 3 + 5 * 随机()];
    笔.fillStyle = `rgba(255, ${色值(220, 30)}, ${色值(200, 50)}, ${0.35 + 0.4 * 随机()})`;
    笔.beginPath();
    笔.moveTo(x, y - 大小);
    // All four curves use the centre as control point, which pulls the sides in and leaves four
    // sharp tips.
    笔.quadraticCurveTo(x, y, x + 大小, y);
    笔.quadraticCurveTo(x, y, x, y + 大小);
    笔.quadraticCurveTo(x, y, x - 大小, y);
    笔.quadraticCurveTo(x, y, x, y - 大小);
    笔.fill();
  }
}
