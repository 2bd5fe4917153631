/*
 * Turns a live camera frame or a bundled sample picture into an image file. For a real shot the
 * video is paused, the centre square is copied to a canvas laid over the preview, and the canvas
 * is then encoded. The waits between these steps let the browser paint, so the order matters to
 * what the user sees. The preview starts playing again once the pixels have been copied, hidden
 * behind the frozen canvas.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 应用样式 } from '../../../toolkit/base';
import type { 食物相机配置 } from './options';
import { 翻译固定文案 } from './texts';

const 最大边长 = 1600;
const 示例边长 = 1200;
const 没有画面 = '没有取得可用画面，请重新打开相机。';

/** 正中最大的正方形，和它存下来的边长。 */
export function 计算取景(宽: number, 高: number): { 左: number; 上: number; 边: number; 输出: number } {
  // For 1920 × 1080 the square is 1080 wide, starts at left 420 and top 0, and is stored at 1080.
  // For 4000 × 3000 it is 3000 wide and stored at 1600. Small frames are not enlarged.
  const 边 = Math.min(宽, 高);
  return { 左: Math.floor((宽 - 边) / 2), 上: Math.floor((高 - 边) / 2), 边, 输出: Math.min(边, 最大边长) };
}

export type 矩形 = { left: number; top: number; width: number; height: number };

export function 相对矩形(元素: Element, 根: Element): 矩形 {
  const [它, 外] = [元素.getBoundingClientRect(), 根.getBoundingClientRect()];
  return { left: 它.left - 外.left, top: 它.top - 外.top, width: 它.width, height: 它.height };
}

export function 放到(元素: HTMLElement, { left, top, width, height }: 矩形): void {
  应用样式(元素, { left: `${left}px`, top: `${top}px`, width: `${width}px`, height: `${height}px` });
}

const 编码 = (画布: HTMLCanvasElement, 类型: string, 品质?: number) =>
  new Promise<Blob | null>((完成) => 画布.toBlob(完成, 类型, 品质));

/** 取没取到，预览都接着走：也许还要拍背面，或者再拍一次。 */
function 取下画面(视频: HTMLVideoElement): HTMLCanvasElement {
  try {
    if (!(视频.videoWidth > 0 && 视频.videoHeight > 0)) throw new Error(没有画面);
    const { 左, 上, 边, 输出 } = 计算取景(视频.videoWidth, 视频.videoHeight);
    const 画布 = 创建元素('canvas', { className: 'camera-frozen', width: 输出, height: 输出 });
    const 画笔 = 画布.getContext('2d');
    if (!画笔) throw new Error(翻译固定文案('拍照失败，请重试。'));
    画笔.drawImage(视频, 左, 上, 边, 边, 0, 0, 输出, 输出);
    return 画布;
  } finally {
    视频.play().catch(() => undefined);
  }
}

/**
 * The animation frame callback runs before the paint, and the timer set inside it fires later,
 * which gives the browser the chance to paint in between.
 */
const 画完这一帧 = () => new Promise((完成) => requestAnimationFrame(() => setTimeout(完成)));

/** 先暂停，画面当场就定住；取像素和编码都要花时间，各留到后面一帧。 */
export async function 拍摄画面({
  根,
  视频,
}: {
  根: HTMLElement;
  视频: HTMLVideoElement;
}): Promise<{ 画布: HTMLCanvasElement; 图片: Blob }> {
  // Remembered so that a stop or restart during the wait shows up as a different source.
  const 流 = 视频.srcObject;
  视频.pause();
  await 画完这一帧();
  // 这中间相机停过的话，定住的那一帧已经没有了。
  if (视频.srcObject !== 流) throw new Error(没有画面);
  const 画布 = 取下画面(视频);
  // Measured against the root it is appended to, so the canvas covers the video exactly.
  放到(画布, 相对矩形(视频, 根));
  根.append(画布);
  await 画完这一帧();
  const 图片 = await 编码(画布, 'image/jpeg', 0.9);
  // On success the canvas stays in the page and the caller has to remove it; if encoding gives
  // null it is removed here before the error goes out.
  if (图片) return { 画布, 图片 };
  画布.remove();
  throw new Error(翻译固定文案('拍照失败，请重试。'));
}

export const 示例照片地址 = (用途: 食物相机配置['用途']): string =>
  素材地址('示例照片', 用途 === '装备' ? '保湿乳' : '早餐');

/** 示例是矢量图，交出去的是和真照片一样的位图。 */
export async function 读取示例照片(用途: 食物相机配置['用途']): Promise<File> {
  const 图 = 创建元素('img', { src: 示例照片地址(用途) });
  // Waits until the picture can be drawn, and swaps the browser's own decoding error for a
  // readable message.
  await 图.decode().catch(() => {
    throw new Error('示例照片加载失败，请再试一次。');
  });
  const 画布 = 创建元素('canvas', { width: 示例边长, height: 示例边长 });
  画布.getContext('2d')?.drawImage(图, 0, 0, 示例边长, 示例边长);
  const 内容 = await 编码(画布, 'image/png');
  if (!内容) throw new Error(翻译固定文案('示例拍摄失败，请重试。'));
  return new File([内容], 'sample-photo.png', { type: 'image/png' });
}
