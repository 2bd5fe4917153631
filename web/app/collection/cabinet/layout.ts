/*
 * Works out in one pure step, from page size, title offset and action bar height, the scale,
 * spacing and base line shared by the cabinets, lamps and bubble layers.
 */
import { 柜宽, 柜高 } from './stage/frame';

/** 柜子的中线和柜脚在画框里的位置。 */
export const 柜中线 = 586;
export const 柜脚线 = 1755;
const 柜距 = 1083;
const 舞台高 = 1830;
/** 展厅跟着柜子走多少。 */
export const 视差 = 0.13;

/** 都是屏幕上的像素。 */
export type 展柜布局 = { 页宽: number; 页高: number; 柜缩放: number; 间距: number; 基准线y: number; 背景宽: number };

/** 柜子放在标题和操作栏之间，能多大就多大，两边还露出一点邻居。 */
export function 计算布局(页宽: number, 页高: number, 标题顶: number, 操作栏高: number) {
  const 可用 = 页高 - 26 - 操作栏高 - 32;
  const 舞台顶 = Math.ceil(Math.max(标题顶 + 26, (标题顶 + 107 - (262 / 舞台高) * 可用) / (1568 / 舞台高)));
  // The tighter of width and height wins, and 0.1 keeps the scale positive on a tiny page.
  const 缩放 = Math.max(0.1, Math.min(页宽 / 柜宽, (可用 - 舞台顶) / 舞台高));
  const 柜缩放 = 0.88 * 缩放;
  const 间距 = 柜距 * 柜缩放;
  const 背景宽 = Math.max((页高 * 2340) / 2100, 页宽 + 视差 * 间距 * 2.6 + 40);
  return { 页宽, 页高, 舞台顶, 缩放, 柜缩放, 间距, 基准线y: 舞台顶 + 柜脚线 * 缩放, 背景宽 };
}

/** 正中那个柜子的画框。 */
export const 正中画框 = ({ 页宽, 柜缩放, 基准线y }: 展柜布局) => ({
  left: `${页宽 / 2 - 柜中线 * 柜缩放}px`,
  top: `${基准线y - 柜脚线 * 柜缩放}px`,
  width: `${柜宽 * 柜缩放}px`,
  height: `${柜高 * 柜缩放}px`,
});
