/*
 * Provides the browser-side steps for making canvases, photographing three scenes, checking edges,
 * encoding and laying out a contact sheet. 拍照 creates one WebGL renderer on first use and reuses
 * it, copying each result to a fresh 2D canvas so that the next render does not overwrite it.
 */
import { type OrthographicCamera, type Scene, WebGLRenderer } from 'three';

const 超采样 = 2;

let 渲染器: WebGLRenderer | undefined;

export function 新画布(宽: number, 高: number): CanvasRenderingContext2D {
  const 画布 = Object.assign(document.createElement('canvas'), { width: 宽, height: 高 });
  const 笔 = 画布.getContext('2d', { willReadFrequently: true }) as CanvasRenderingContext2D;
  笔.imageSmoothingQuality = 'high';
  return 笔;
}

/** 拍下一个场景，透明底；先拍大一倍再缩，边缘才柔。 */
export function 拍照(场景: Scene, 相机: OrthographicCamera, 宽: number, 高: number): CanvasRenderingContext2D {
  渲染器 ??= new WebGLRenderer({ alpha: true, antialias: true });
  渲染器.setSize(宽 * 超采样, 高 * 超采样, false);
  渲染器.render(场景, 相机);
  const 笔 = 新画布(宽, 高);
  // Copy right after rendering: the WebGL buffer is not kept once control returns to the browser.
  // This draw also does the shrinking.
  笔.drawImage(渲染器.domElement, 0, 0, 宽, 高);
  return 笔;
}

export const 出图 = (笔: CanvasRenderingContext2D, 质量 = 0.88) => 笔.canvas.toDataURL('image/webp', 质量);

/** 被画框切掉一角的图不出：缩小以后很难看出来，放到页面上却很扎眼。 */
export function 查出框(笔: CanvasRenderingContext2D, 名: string, 可以出框?: '下'): CanvasRenderingContext2D {
  const { width: 宽, height: 高 } = 笔.canvas;
  const 四边 = { 上: [0, 0, 宽, 1], 下: [0, 高 - 1, 宽, 1], 左: [0, 0, 1, 高], 右: [宽 - 1, 0, 1, 高] } as const;
  for (const [边, [x, y, w, h]] of Object.entries(四边)) {
    // Every fourth byte is alpha. Faint edge pixels up to 32 of 255 are tolerated; 33 counts as
    // touching.
    const 碰到 = 笔.getImageData(x, y, w, h).data.some((值, 序) => 序 % 4 === 3 && 值 > 32);
    if (碰到 && 边 !== 可以出框) throw new Error(`${名} 出了画框的${边}边`);
  }
  return 笔;
}

export async function 读图(地址: string): Promise<HTMLImageElement> {
  const 图 = new Image();
  图.src = 地址;
  // Waiting for decode makes the natural size available and the image drawable. A broken image
  // rejects, which fails the whole sheet.
  await 图.decode();
  return 图;
}

/** 一张总览：按显示大小并排，左边浅色底，右边深色底。 */
export async function 拼总览(
  项们: { 名: string; 地址: string; 宽: number; 高?: number }[],
  倍 = 2,
  整宽 = 700,
): Promise<string> {
  const 图们 = await Promise.all(项们.map(async (项) => ({ ...项, 图: await 读图(项.地址) })));
  const 位们: { x: number; y: number; 宽: number; 高: number; 图: HTMLImageElement; 名: string }[] = [];
  let [x, y, 行高] = [12, 12, 0];
  for (const { 图, 名, 宽, 高 = (宽 * 图.naturalHeight) / 图.naturalWidth } of 图们) {
    // A picture narrower than 44 still takes a 44 slot and is centred in it: width 20 is moved
    // right by 12.
    const 占 = Math.max(宽, 44);
    // Wraps before placing. With a 700 page and width 112, items start at 12, 138, 264, 390 and
    // 516; the sixth would need 766, so it opens a new row.
    if (x + 占 + 12 > 整宽) [x, y, 行高] = [12, y + 行高 + 12, 0];
    位们.push({ x: x + (占 - 宽) / 2, y, 宽, 高, 图, 名 });
    x += 占 + 14;
    行高 = Math.max(行高, 高 + 14);
  }
  // The layout is painted twice side by side, so the defaults give 700 × 2 × 2 = 2800 pixels
  // across.
  const 笔 = 新画布(整宽 * 2 * 倍, Math.ceil(y + 行高 + 12) * 倍);
  笔.scale(倍, 倍);
  笔.textAlign = 'center';
  笔.font = '9px sans-serif';
  for (const [左, 底, 字] of [
    [0, '#fdf8f9', '#76596b'],
    [整宽, '#1e1320', '#c9b2c2'],
  ] as const) {
    笔.fillStyle = 底;
    笔.fillRect(左, 0, 整宽, 笔.canvas.height);
    笔.fillStyle = 字;
    for (const 位 of 位们) {
      笔.drawImage(位.图, 左 + 位.x, 位.y, 位.宽, 位.高);
      笔.fillText(位.名, 左 + 位.x + 位.宽 / 2, 位.y + 位.高 + 11);
    }
  }
  return 笔.canvas.toDataURL('image/png');
}
