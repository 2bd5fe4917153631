import { type OrthographicCamera, type Scene, WebGLRenderer } from 'three';

const 超采样 = 2;

/** 拍下一个场景：先拍大一倍再缩，边缘才柔；没有底色就是透明的。 */
export function 拍照(场景: Scene, 相机: OrthographicCamera, 宽: number, 高: number, 质量 = 0.9, 底色?: string): string {
  const 渲染器 = new WebGLRenderer({ alpha: !底色, antialias: true, preserveDrawingBuffer: true });
  if (底色) 渲染器.setClearColor(底色);
  渲染器.setSize(宽 * 超采样, 高 * 超采样, false);
  渲染器.render(场景, 相机);
  const 图 = 出图(渲染器.domElement, 宽, 高, 质量);
  渲染器.dispose();
  渲染器.forceContextLoss();
  return 图;
}

/** 缩到成品大小并压成 WebP。 */
function 出图(来源: CanvasImageSource, 宽: number, 高: number, 质量 = 0.9): string {
  const 画布 = document.createElement('canvas');
  画布.width = 宽;
  画布.height = 高;
  const 笔 = 画布.getContext('2d') as CanvasRenderingContext2D;
  笔.imageSmoothingQuality = 'high';
  笔.drawImage(来源, 0, 0, 宽, 高);
  return 画布.toDataURL('image/webp', 质量);
}

async function 读图(地址: string): Promise<HTMLImageElement> {
  const 图 = new Image();
  图.src = 地址;
  await 图.decode();
  return 图;
}

/** 一张总览：按显示大小并排，左边浅色底，右边深色底。 */
export async function 拼总览(
  项们: { 名: string; 地址: string; 宽: number; 高?: number }[],
  倍 = 2,
  整宽 = 640,
): Promise<string> {
  const 图们 = await Promise.all(项们.map(async (项) => ({ ...项, 图: await 读图(项.地址) })));
  const 位们: { x: number; y: number; 宽: number; 高: number; 图: HTMLImageElement; 名: string }[] = [];
  let [x, y, 行高] = [12, 12, 0];
  for (const { 图, 名, 宽, 高 = (宽 * 图.naturalHeight) / 图.naturalWidth } of 图们) {
    const 占 = Math.max(宽, 44);
    if (x + 占 + 12 > 整宽) [x, y, 行高] = [12, y + 行高 + 12, 0];
    位们.push({ x: x + (占 - 宽) / 2, y, 宽, 高, 图, 名 });
    x += 占 + 14;
    行高 = Math.max(行高, 高 + 14);
  }
  const 画布 = document.createElement('canvas');
  画布.width = 整宽 * 2 * 倍;
  画布.height = (y + 行高 + 12) * 倍;
  const 笔 = 画布.getContext('2d') as CanvasRenderingContext2D;
  笔.scale(倍, 倍);
  笔.imageSmoothingQuality = 'high';
  笔.textAlign = 'center';
  笔.font = '9px sans-serif';
  for (const [左, 底, 字] of [
    [0, '#fdf8f9', '#76596b'],
    [整宽, '#1e1320', '#c9b2c2'],
  ] as const) {
    笔.fillStyle = 底;
    笔.fillRect(左, 0, 整宽, 画布.height);
    笔.fillStyle = 字;
    for (const 位 of 位们) {
      笔.drawImage(位.图, 左 + 位.x, 位.y, 位.宽, 位.高);
      笔.fillText(位.名, 左 + 位.x + 位.宽 / 2, 位.y + 位.高 + 11);
    }
  }
  return 画布.toDataURL('image/png');
}
