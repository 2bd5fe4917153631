/*
 * Paints the front of the body, face included, onto a square canvas used as a texture. Positions
 * are given in body units and turned into pixels by 横 and 纵. 画脸 works in layers, from base colour
 * through blush and features to cracks and spots, so later layers cover earlier ones. 取绘制键 names a
 * painting by its inputs so that callers can reuse it.
 */
import { 五官比例, 身体底色 } from '../../shell/three/outline';

/** 身体正面的贴图边长（像素），盖住 0.9 个身体单位。 */
export const 脸图边长 = 1024;
const 每单位 = 脸图边长 / 0.9;
const 五官缩放 = 1.12 * 五官比例 * 每单位;
const 脸心 = { x: -0.027, y: 0.43 };
const 脸图 = { 宽: 340, 高: 220 };

export type 脸装饰 = { 痘痘数: number; 干裂: boolean; 脸下移?: number; 打嗝?: boolean; 脸竖压?: number };

/**
 * Offsets from the face centre, used from the front of the list: a count of 2 takes the first two,
 * and a count above six still draws six.
 */
const 痘痘位 = [
  [0.14, 0.09],
  [-0.17, -0.12],
  [-0.145, 0.125],
  [0.01, 0.18],
  [0.215, -0.07],
  [-0.245, -0.045],
] as const;

const 主纹 = 0.003;
const 细纹 = 0.0022;
/**
 * The first number is the line width and the rest are offsets from the face centre. Thin branches
 * start at a point of a thick crack, so moving that point means moving both.
 */
const 裂纹们: readonly [粗: number, ...点们: (readonly [number, number])[]][] = [
  [主纹, [0.105, 0.195], [0.13, 0.165], [0.12, 0.14], [0.16, 0.115]],
  [细纹, [0.13, 0.165], [0.175, 0.185]],
  [细纹, [0.12, 0.14], [0.095, 0.112]],
  [细纹, [0.16, 0.115], [0.19, 0.13]],
  [主纹, [-0.3, -0.14], [-0.27, -0.17], [-0.245, -0.165], [-0.215, -0.2]],
  [细纹, [-0.27, -0.17], [-0.285, -0.205]],
  [细纹, [-0.245, -0.165], [-0.22, -0.138]],
  [主纹, [0.27, -0.13], [0.245, -0.16], [0.255, -0.19]],
];

type 画笔 = CanvasRenderingContext2D;
type 色标 = readonly [位置: number, 颜色: string][];

/**
 * x runs from -0.45 at the left edge to 0.45 at the right, so x = 0 lands on pixel 512.
 */
const 横 = (x: number) => (x + 0.45) * 每单位;
/**
 * Canvas y grows downwards, hence the flip: body height 0.9 is row 0 and height 0 is row 1024.
 */
const 纵 = (y: number) => (0.9 - y) * 每单位;

function 加色标(渐变: CanvasGradient, 色标们: 色标): CanvasGradient {
  for (const [位置, 颜色] of 色标们) 渐变.addColorStop(位置, 颜色);
  return 渐变;
}

function 画圆(笔: 画笔, x: number, y: number, 半径: number, 填充: string | CanvasGradient): void {
  笔.fillStyle = 填充;
  笔.beginPath();
  笔.arc(x, y, 半径, 0, 2 * Math.PI);
  笔.fill();
}

function 画底(笔: 画笔): void {
  笔.fillStyle = 身体底色;
  // The opaque fill also wipes whatever an earlier face left on a reused canvas.
  笔.fillRect(0, 0, 脸图边长, 脸图边长);
  笔.fillStyle = 加色标(笔.createLinearGradient(横(-0.4), 0, 横(0.42), 0), [
    [0, 'rgba(255,250,244,0.1)'],
    [0.55, 'rgba(255,250,244,0)'],
    [1, 'rgba(170,125,125,0.12)'],
  ]);
  笔.fillRect(0, 0, 脸图边长, 脸图边长);
}

function 画腮红(笔: 画笔, 脸高: number, 竖压: number): void {
  const 半径 = 0.065 * 每单位;
  // Squashing brings the blush closer to the face centre but leaves the patches round.
  const y = 纵(脸高 - 0.072 * 竖压);
  for (const 偏 of [-0.2, 0.2]) {
    const x = 横(脸心.x + 偏);
    笔.fillStyle = 加色标(笔.createRadialGradient(x, y, 0, x, y, 半径), [
      [0, 'rgba(250,140,165,0.34)'],
      [1, 'rgba(250,140,165,0)'],
    ]);
    // The gradient is fully transparent at the radius, so the square's corners do not show.
    笔.fillRect(x - 半径, y - 半径, 2 * 半径, 2 * 半径);
  }
}

/** 打嗝时闭眼的脸换一张张开的嘴：先把原来的嘴留空，再画新的。 */
function 画五官(笔: 画笔, 图: CanvasImageSource, 脸高: number, 竖压: number, 张嘴: boolean): void {
  const s = 五官缩放;
  const 框 = [(-脸图.宽 / 2) * s, (-脸图.高 / 2) * s, 脸图.宽 * s, 脸图.高 * s] as const;
  笔.save();
  笔.translate(横(脸心.x), 纵(脸高));
  笔.scale(1, 竖压);
  // The inner save lets the clip be dropped after the image is drawn while the move and squash
  // stay in force for the new mouth.
  笔.save();
  if (张嘴) {
    笔.beginPath();
    笔.rect(...框);
    笔.rect(-28 * s, 6 * s, 56 * s, 40 * s);
    // With the even-odd rule the smaller rectangle inside the larger one becomes a hole, so the
    // old mouth is never drawn and the body colour shows there.
    笔.clip('evenodd');
  }
  笔.drawImage(图, ...框);
  笔.restore();
  if (张嘴) {
    笔.translate(0, 25 * s);
    笔.rotate(-0.1);
    笔.beginPath();
    笔.moveTo(-13 * s, -3 * s);
    笔.lineTo(13 * s, -3 * s);
    // Half an ellipse from 0 to π runs along the bottom in canvas coordinates, giving a mouth with
    // a flat top.
    笔.ellipse(0, -3 * s, 13 * s, 12 * s, 0, 0, Math.PI);
    笔.closePath();
    笔.lineJoin = 'round';
    笔.lineWidth = 6 * s;
    笔.strokeStyle = '#df5a4f';
    笔.fillStyle = '#b13a3a';
    笔.fill();
    笔.stroke();
    笔.fillStyle = 'rgba(240,120,120,0.75)';
    笔.beginPath();
    笔.ellipse(0, 6 * s, 5 * s, 2.6 * s, 0, 0, 2 * Math.PI);
    笔.fill();
  }
  笔.restore();
}

function 画裂纹(笔: 画笔): void {
  笔.strokeStyle = 'rgba(178,128,104,0.55)';
  笔.lineCap = 'round';
  笔.lineJoin = 'round';
  for (const [粗, ...点们] of 裂纹们) {
    笔.lineWidth = 粗 * 每单位;
    笔.beginPath();
    // On an empty path the first lineTo only sets the starting point, so no moveTo is needed.
    for (const [x, y] of 点们) 笔.lineTo(横(脸心.x + x), 纵(脸心.y + y));
    笔.stroke();
  }
}

function 画痘痘(笔: 画笔, 个数: number): void {
  const p = 0.0125 * 每单位;
  // A third spot strengthens the halo of all spots: its centre opacity goes from 0.525 to 0.75.
  const 强 = 个数 > 2 ? 1 : 0.7;
  for (const [偏x, 偏y] of 痘痘位.slice(0, 个数)) {
    const x = 横(脸心.x + 偏x);
    const y = 纵(脸心.y + 偏y);
    const 光晕 = 加色标(笔.createRadialGradient(x, y, 0.3 * p, x, y, 3.4 * p), [
      [0, `rgba(255,50,64,${0.75 * 强})`],
      [0.4, `rgba(255,70,84,${0.32 * 强})`],
      [1, 'rgba(255,80,96,0)'],
    ]);
    画圆(笔, x, y, 3.4 * p, 光晕);
    const 痘 = 加色标(笔.createRadialGradient(x - 0.15 * p, y - 0.2 * p, 0.1 * p, x, y, p), [
      [0, '#ff5a60'],
      [0.75, '#f0262f'],
      [1, 'rgba(230,30,42,0.7)'],
    ]);
    画圆(笔, x, y, p, 痘);
    画圆(笔, x - 0.28 * p, y - 0.32 * p, 0.22 * p, 'rgba(255,255,255,0.45)');
  }
}

/** 同样的键画出同样的脸，不必再画。 */
export function 取绘制键(表情: string, 装饰: 脸装饰): string {
  // The defaults must match those in 画脸, so leaving a field out and passing its default share one
  // key. Any new input that changes the picture has to join the key as well.
  const { 痘痘数, 干裂, 脸下移 = 0, 打嗝 = false, 脸竖压 = 1 } = 装饰;
  return [表情, 痘痘数, 干裂, 脸下移, 打嗝, 脸竖压].join('|');
}

/** 把一张脸画满身体的贴图；没有五官图就只画身体。 */
export function 画脸(笔: 画笔, 表情: string, 五官: CanvasImageSource | undefined, 装饰: 脸装饰): void {
  const { 痘痘数, 干裂, 脸下移 = 0, 打嗝 = false, 脸竖压 = 1 } = 装饰;
  笔.resetTransform();
  画底(笔);
  if (!五官) return;
  // A positive 脸下移 lowers blush and features. Cracks and spots ignore it and stay fixed on the
  // body.
  画腮红(笔, 脸心.y - 脸下移, 脸竖压);
  画五官(笔, 五官, 脸心.y - 脸下移, 脸竖压, 打嗝 && 表情 === 'blink');
  if (干裂) 画裂纹(笔);
  画痘痘(笔, 痘痘数);
}
