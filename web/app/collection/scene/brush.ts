/**
 * Small canvas helpers shared by the painters: gradients, shapes built as paths, and fill and
 * stroke calls that set their own style. Helpers that change the transform or shadow restore the
 * context afterwards; colours, line width and dashes stay as last set.
 */
export type 画笔 = CanvasRenderingContext2D;
export const 一圈 = 2 * Math.PI;

/** 只给颜色时均匀排开。 */
export function 渐变(底: CanvasGradient, ...色标们: (string | [位置: number, 色: string])[]): CanvasGradient {
  色标们.forEach((色标, 序) => {
    // Plain colours are placed by their index in the whole list, so the third of five lands at
    // 0.5. A lone plain colour would give 0/0, so pass at least two.
    if (typeof 色标 === 'string') 底.addColorStop(序 / (色标们.length - 1), 色标);
    else 底.addColorStop(...色标);
  });
  return 底;
}

export function 铺底(笔: 画笔, 宽: number, 高: number, 上色: string, 下色: string): void {
  笔.fillStyle = 渐变(笔.createLinearGradient(0, 0, 0, 高), 上色, 下色);
  笔.fillRect(0, 0, 宽, 高);
}

/** 几个圆或椭圆并成的一个形状：半透明地填一次，重叠处不会更深。 */
export function 圆们(...各圆: (readonly [x: number, y: number, rx: number, ry?: number])[]): Path2D {
  const 形 = new Path2D();
  for (const [x, y, rx, ry = rx] of 各圆) {
    // Without this move, a line would join each ellipse to the one before.
    形.moveTo(x + rx, y);
    形.ellipse(x, y, rx, ry, 0, 0, 一圈);
  }
  return 形;
}

export function 填(笔: 画笔, 形: Path2D, 色: string | CanvasGradient): void {
  笔.fillStyle = 色;
  笔.fill(形);
}

export function 描(笔: 画笔, 形: Path2D, 色: string | CanvasGradient, 粗: number, 虚线: number[] = []): void {
  笔.strokeStyle = 色;
  笔.lineWidth = 粗;
  笔.setLineDash(虚线);
  笔.stroke(形);
}

export function 带影(笔: 画笔, 色: string, 模糊: number, 下移: number, 画: () => void): void {
  笔.save();
  Object.assign(笔, { shadowColor: 色, shadowBlur: 模糊, shadowOffsetY: 下移 });
  画();
  笔.restore();
}

/** 颜色写成 rgba(…)：边缘是同一种颜色淡出，不会发灰。 */
export function 画柔斑(笔: 画笔, x: number, y: number, rx: number, ry: number, 色: string): void {
  笔.save();
  笔.transform(rx, 0, 0, ry, x, y);
  // Swaps the last number for 0, so rgba(255,240,200,.24) fades to rgba(255,240,200,0).
  填(笔, 圆们([0, 0, 1]), 渐变(笔.createRadialGradient(0, 0, 0, 0, 0, 1), 色, 色.replace(/[\d.]+\)$/, '0)')));
  笔.restore();
}

export function 星形(x: number, y: number, s: number): Path2D {
  // Every curve uses the centre as its control point, which pulls the sides inwards between the
  // four tips.
  const 弯到 = (dx: number, dy: number) => `Q${x} ${y} ${x + dx} ${y + dy}`;
  return new Path2D(`M${x} ${y - s}${弯到(s, 0)}${弯到(0, s)}${弯到(-s, 0)}${弯到(0, -s)}`);
}

export const 画小星 = (笔: 画笔, x: number, y: number, 大小: number, 色: string): void => 填(笔, 星形(x, y, 大小), 色);

/** 徽记是一颗饱满的四角星。 */
export function 徽记路径(x: number, y: number, s: number): Path2D {
  const 形 = new Path2D();
  const 单位形 = new Path2D('M0-1Q.16-.16 1 0Q.16.16 0 1Q-.16.16-1 0Q-.16-.16 0-1Z');
  形.addPath(单位形, { a: s, d: s, e: x, f: y });
  return 形;
}
