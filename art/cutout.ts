/*
 * Photographs a clay model, crops the photo to its visible pixels and keeps track of where the
 * model's origin ended up. The result can then be framed in a square or flattened to one colour.
 * The remaining helpers paint simple shapes and put the context's settings back afterwards.
 */
import type { Mesh } from 'three';
import { 布景 } from '../web/app/nest/mascot/portrait-view';
import { 摆 } from './clay/lumps';
import { 捏, type 泥块 } from './clay/model';
import { 拍照, 新画布, 查出框 } from './picture';

export type 笔 = CanvasRenderingContext2D;
/** 贴着轮廓剪下来的图；原点是模型的 (0, 0, 0) 在图里的位置。 */
export type 剪纸 = { 图: HTMLCanvasElement; 原点x: number; 原点y: number };
/** 俯和偏是度；沉是先把模型往下挪多少，高的东西才装得进捏泥的范围。 */
export type 拍法 = { 每单位: number; 俯?: number; 偏?: number; 沉?: number; 格数?: number; 最细步?: number };

/**
 * Model units across the photo; at 100 pixels per unit the photo is 360 pixels square.
 */
const 视野 = 3.6;
const 弧 = (度: number) => (度 * Math.PI) / 180;

/** 不透明部分的范围 [x0, y0, x1, y1]。 */
export function 量范围(笔: 笔, 门槛 = 8): [number, number, number, number] {
  const { width: 宽, height: 高, data: 像素 } = 笔.getImageData(0, 0, 笔.canvas.width, 笔.canvas.height);
  // Starts inside out, so an image with nothing above the threshold returns [宽, 高, 0, 0].
  let [x0, y0, x1, y1] = [宽, 高, 0, 0];
  for (let y = 0; y < 高; y += 1)
    for (let x = 0; x < 宽; x += 1) {
      if ((像素[(y * 宽 + x) * 4 + 3] as number) <= 门槛) continue;
      x0 = Math.min(x0, x);
      y0 = Math.min(y0, y);
      x1 = Math.max(x1, x + 1);
      // Rows go downwards, so the last hit wins. The right and bottom ends are exclusive.
      y1 = y + 1;
    }
  return [x0, y0, x1, y1];
}

export function 剪下(名: string, 泥块们: 泥块[], 拍法: 拍法): 剪纸 {
  const { 每单位, 俯 = 14, 偏 = 0, 沉 = 0, 格数 = 72, 最细步 = 0.014 } = 拍法;
  const { 场景, 相机, 放置 } = 布景({ 中x: 0, 中y: 0, 宽: 视野, 高: 视野 });
  const 东西 = 捏(沉 ? 摆(泥块们, 0, -沉) : 泥块们, 格数, 最细步);
  放置.rotation.set(弧(俯), 弧(偏), 0);
  放置.add(东西);
  const 边 = Math.round(视野 * 每单位);
  const 整张 = 查出框(拍照(场景, 相机, 边, 边), 名);
  for (const 网格 of 东西.children as Mesh[]) 网格.geometry.dispose();
  const [x0, y0, x1, y1] = 量范围(整张);
  const 剪 = 新画布(x1 - x0, y1 - y0);
  剪.drawImage(整张.canvas, -x0, -y0);
  // Sinking moves the origin below the photo's centre, shortened by the tilt. With 100 pixels per
  // unit, 沉 0.5 and no tilt, it is at 180 + 50 before cropping.
  return { 图: 剪.canvas, 原点x: 边 / 2 - x0, 原点y: 边 / 2 + 沉 * Math.cos(弧(俯)) * 每单位 - y0 };
}

/** 放进正方形，最长的一边占这么多；不给底就居中。 */
export function 装框({ 图 }: 剪纸, 边长: number, 占 = 0.92, 底?: number): 笔 {
  // A 300×150 picture in a 200 square becomes 184×92, with its top at 54 when centred or at 88
  // when 底 is 0.9.
  const 倍 = (边长 * 占) / Math.max(图.width, 图.height);
  const [宽, 高] = [图.width * 倍, 图.height * 倍];
  const 笔 = 新画布(边长, 边长);
  笔.drawImage(图, (边长 - 宽) / 2, 底 === undefined ? (边长 - 高) / 2 : 边长 * 底 - 高, 宽, 高);
  return 笔;
}

/** 同样的轮廓，涂成一种颜色。 */
export function 剪影(图: HTMLCanvasElement, 色: string): HTMLCanvasElement {
  const 笔 = 新画布(图.width, 图.height);
  笔.drawImage(图, 0, 0);
  // Paints only where the picture already has pixels and keeps their alpha, so soft edges stay
  // soft.
  笔.globalCompositeOperation = 'source-in';
  笔.fillStyle = 色;
  笔.fillRect(0, 0, 图.width, 图.height);
  return 笔.canvas;
}

/** 颜色均匀分布的线性渐变。 */
export function 渐变(笔: 笔, [x0, y0, x1, y1]: [number, number, number, number], ...色们: string[]): CanvasGradient {
  const 色带 = 笔.createLinearGradient(x0, y0, x1, y1);
  // Three colours land at 0, 0.5 and 1; at least two are needed, as one would divide 0 by 0.
  for (const [序, 色] of 色们.entries()) 色带.addColorStop(序 / (色们.length - 1), 色);
  return 色带;
}

/** 临时换几样笔的设置画一笔。 */
export function 换笔(笔: 笔, 设置: Partial<笔>, 画: () => void): void {
  笔.save();
  Object.assign(笔, 设置);
  // Saving and restoring does not cover the path, so an old one must be cleared here.
  笔.beginPath();
  画();
  笔.restore();
}

export function 涂椭圆(笔: 笔, 色: string, x: number, y: number, 横: number, 竖 = 横, 虚 = 0): void {
  换笔(笔, { fillStyle: 色, filter: 虚 ? `blur(${虚}px)` : 'none' }, () => {
    笔.ellipse(x, y, 横, 竖, 0, 0, 2 * Math.PI);
    笔.fill();
  });
}

export function 涂方(笔: 笔, 色: string | CanvasGradient, x: number, y: number, 宽: number, 高: number, 圆角 = 0) {
  换笔(笔, { fillStyle: 色 }, () => {
    笔.roundRect(x, y, 宽, 高, 圆角);
    笔.fill();
  });
}
