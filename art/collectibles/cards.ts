/*
 * Draws the images for a collectible: a silhouette, the front of a card and its back. 拍玩偶 loads a
 * model, photographs it and stores the picture with its foot line in module state; 画剪影 and 画卡 read
 * that, so the photo has to be taken first, once per doll. Both card sides start from 起稿, which
 * loads the font and draws background, pattern and border in a coordinate system 768 wide. 画卡背
 * does not use the photo.
 */
import { Box3, Mesh, type MeshStandardMaterial, Vector3 } from 'three';
import { 创建绒面材质 } from '../../web/app/nest/mascot/felt';
import { 布景 } from '../../web/app/nest/mascot/portrait-view';
import { 加载模型 } from '../../web/app/shell/three/model-cache';
import { 取系列目录, 档位表, type 绒豆条目 } from '../../web/toolkit/contracts/collectibles';
import { 出图, 拍照, 新画布, 查出框 } from '../picture';

const 卡宽 = 768;
const 卡高 = 1152;
const 中线 = 卡宽 / 2;
const 照片边长 = 680;
const 地面y = 770;
const 剪影边长 = 216;

type 画笔 = CanvasRenderingContext2D;
type 配色 = { 底: [string, string]; 章: string; 字: string };

/** 每个系列的颜色，和两种花纹（24 × 24 里的路径）。 */
// biome-ignore format: 一个系列两行
const 系列样子: Record<string, 配色 & { 花纹: [string, string] }> = {
  'skincare-1': { 底: ['#e6f3fb', '#b9d8ee'], 章: '#477cab', 字: '#2c4763',
    花纹: ['M12 1C15 6 20 10 20 15a8 8 0 0 1-16 0C4 10 9 6 12 1Z', 'M12 3l8 4.5v9L12 21l-8-4.5v-9ZM12 7 7.5 9.5v5L12 17l4.5-2.5v-5Z'] },
  'dessert-1': { 底: ['#fff1e4', '#f8cdbd'], 章: '#b9634f', 字: '#63372f',
    花纹: ['M5 14h14l-2.5 9h-9ZM5 12.5a3.5 3.5 0 0 1 1.5-6.5 5.6 5.6 0 0 1 11 0 3.5 3.5 0 0 1 1.5 6.5Z', 'M7 12a5 5 0 0 1 10 0 5 5 0 0 1-10 0ZM6.5 12 1 16V8ZM17.5 12 23 8v8Z'] },
  'weather-1': { 底: ['#e4f6f2', '#b2ded9'], 章: '#37827f', 字: '#28504f',
    花纹: ['M6 19a4.5 4.5 0 0 1-.5-9 6.5 6.5 0 0 1 12.5-1 5 5 0 0 1 0 10Z', 'M14 2 5 14h6l-1 8 9-12h-6Z'] },
  'flower-1': { 底: ['#fdeaf0', '#f3c6d6'], 章: '#ab5478', 字: '#5a2f44',
    花纹: ['M8.5 7.2a4.3 4.3 0 1 1 7 0 4.3 4.3 0 1 1 2.2 6.7A4.3 4.3 0 1 1 12 18a4.3 4.3 0 1 1-5.7-4.1 4.3 4.3 0 1 1 2.2-6.7ZM9.5 12a2.5 2.5 0 0 0 5 0 2.5 2.5 0 0 0-5 0Z', 'M4 20C3 9 9 4 20 4c0 11-5 17-16 16Z'] },
  'identity-1': { 底: ['#fff6dc', '#f3d89c'], 章: '#9a6c22', 字: '#59401c',
    花纹: ['M3 19 1.5 7 8 11.5 12 4l4 7.5L22.5 7 21 19Z', 'M12 2l3 6.5 7 1-5 5 1.2 7L12 18l-6.2 3.5L7 14.5l-5-5 7-1Z'] },
};
/** 普通款用系列的颜色；另外两档隔着老远就认得出。 */
const 档位配色: Partial<Record<绒豆条目['稀有度'], 配色>> = {
  稀有: { 底: ['#efe6fb', '#bfa8ec'], 章: '#7558b0', 字: '#3f2d6b' },
  隐藏: { 底: ['#3b3270', '#6b3f78'], 章: '#f5cf8a', 字: '#fff1cf' },
};

/**
 * Overwritten by each new photo, so cards for one doll must be drawn before the next is
 * photographed.
 */
let 照片: { 图: HTMLCanvasElement; 脚下: number; 半宽: number } | undefined;

/** 拍下写好的模型，接下来的卡片和剪影都用这一张。 */
export async function 拍玩偶(id: string, 模型: string): Promise<void> {
  const { scene } = await 加载模型(`data:model/gltf-binary;base64,${模型}`);
  const 几何们: Mesh['geometry'][] = [];
  scene.traverse((节点) => {
    if (!(节点 instanceof Mesh)) return;
    // Colour and name are read before the material is replaced; the name decides which parts get
    // fuzz.
    const { color, name } = 节点.material as MeshStandardMaterial;
    节点.material = 创建绒面材质({
      color,
      vertexColors: true,
      绒毛: name === 'body' || name === 'hand',
      transparent: false,
    });
    // 绒面的颗粒按顶点坐标算，所以先换回身体的单位。
    const 位置 = 节点.geometry.getAttribute('position');
    const 点们 = Array.from({ length: 位置.count }, (_, 序) =>
      new Vector3().fromBufferAttribute(位置, 序).multiply(节点.scale),
    );
    // The scale is now part of the points, so the node's own scale goes back to 1 below; otherwise
    // it would apply twice.
    几何们.push(节点.geometry.deleteAttribute('position').setFromPoints(点们));
    节点.scale.setScalar(1);
  });
  const { 场景, 相机, 放置 } = 布景({ 中x: 0, 中y: 0, 宽: 1, 高: 1 });
  const { min, max } = new Box3().setFromObject(放置.add(scene), true);
  // 身体总在正中，大小也尽量一样；只有放不下的才缩小。
  const 边 = Math.max(1.3, 2.04 * Math.max(-min.x, max.x), (max.y - min.y) * 1.04);
  const 底 = min.y - 边 * 0.015;
  Object.assign(相机, { left: -边 / 2, right: 边 / 2, bottom: 底, top: 底 + 边 }).updateProjectionMatrix();
  const 图 = 查出框(拍照(场景, 相机, 照片边长, 照片边长), id).canvas;
  // 脚下 is the pixel row of world y = 0: with 边 = 1.3 and 底 = -0.02 it is about 670 of 680. 半宽
  // converts 0.44 world units into pixels for the shadow.
  照片 = { 图, 脚下: 照片边长 * (1 + 底 / 边), 半宽: (0.44 / 边) * 照片边长 };
  // The pixels are already taken, so the geometry can be released now.
  for (const 几何 of 几何们) 几何.dispose();
}

function 取照片() {
  if (!照片) throw new Error('还没有拍玩偶');
  return 照片;
}

export function 画剪影(): string {
  const 笔 = 新画布(剪影边长, 剪影边长);
  笔.drawImage(取照片().图, 0, 0, 剪影边长, 剪影边长);
  // With source-in, the fill survives just where the photo has pixels and takes over their
  // opacity, leaving a flat outline of the doll.
  笔.globalCompositeOperation = 'source-in';
  笔.fillStyle = '#8f7389';
  笔.fillRect(0, 0, 剪影边长, 剪影边长);
  return 出图(笔);
}

function 填(笔: 画笔, 色: string | CanvasGradient, 描: () => void): void {
  笔.fillStyle = 色;
  笔.beginPath();
  描();
  笔.fill();
}

function 竖渐变(笔: 画笔, 上: string, 下: string): CanvasGradient {
  // The gradient spans the full card height, not the filled shape, so a small shape shows just its
  // slice of the colours.
  const 渐变 = 笔.createLinearGradient(0, 0, 0, 卡高);
  渐变.addColorStop(0, 上);
  渐变.addColorStop(1, 下);
  return 渐变;
}

function 写(笔: 画笔, 字: string, y: number, 号: number, 色: string): void {
  const 字体 = (大: number) => `800 ${大}px 卡面, "Noto Sans CJK SC"`;
  Object.assign(笔, { font: 字体(号), textAlign: 'center', textBaseline: 'middle', fillStyle: 色 });
  // The text is measured at full size first, then shrunk to fit 618 units: at size 80, a name 800
  // wide is drawn at 61.8. Shorter text keeps its size.
  笔.font = 字体(号 * Math.min(1, (卡宽 - 150) / 笔.measureText(字).width));
  笔.fillText(字, 中线, y);
}

function 印(笔: 画笔, 路径: string, x: number, y: number, 大: number, 色: string, 角 = 0): void {
  笔.save();
  笔.translate(x, y);
  笔.rotate(角);
  笔.scale(大 / 24, 大 / 24);
  // Paths are drawn in a 24 by 24 box, so this puts their middle at the origin and makes rotation
  // and scale act around (x, y).
  笔.translate(-12, -12);
  笔.fillStyle = 色;
  // With evenodd, inner outlines in a path become holes.
  笔.fill(new Path2D(路径), 'evenodd');
  笔.restore();
}

function 取样子(系列id: string) {
  const 样子 = 系列样子[系列id];
  if (!样子) throw new Error(`这个系列还没有花纹：${系列id}`);
  return 样子;
}

/** 正反两面都从这里开始：底色、铺到某个高度的花纹、一圈细边。 */
async function 起稿(宽: number, 底: [string, string], 花纹: string[], 纹色: string, 边色: string, 铺到: number) {
  // The font must be loaded before any text is drawn, because canvas falls back to another font
  // without waiting.
  document.fonts.add(await new FontFace('卡面', 'url(/fonts/round-latin.woff2)', { weight: '200 1000' }).load());
  const 笔 = 新画布(宽, (宽 * 卡高) / 卡宽);
  // From here on everything is placed in 768 by 1152 units, whatever the output width: 宽 = 384
  // gives 384 by 576 pixels.
  笔.scale(宽 / 卡宽, 宽 / 卡宽);
  填(笔, 竖渐变(笔, ...底), () => 笔.roundRect(0, 0, 卡宽, 卡高, 44));
  for (let 行 = 0, y = 86; y < 铺到; 行 += 1, y += 98)
    for (let x = 行 % 2 ? 144 : 84; x < 卡宽 - 60; x += 120) {
      // Leaves room for the card number. This applies when the pattern ends well above the bottom,
      // as on the front; there the first row skips x = 324 and 444, each 60 from the middle.
      const 留给编号 = 铺到 < 卡高 - 100 && 行 === 0 && Math.abs(x - 中线) < 100;
      if (!留给编号) 印(笔, 花纹[行 % 2] ?? '', x, y, 行 % 2 ? 34 : 48, 纹色, 0.25 * Math.sin(x + y));
    }
  Object.assign(笔, { strokeStyle: 边色, lineWidth: 5 });
  笔.beginPath();
  笔.roundRect(26, 26, 卡宽 - 52, 卡高 - 52, 26);
  笔.stroke();
  return 笔;
}

/** 一张收藏卡：拱门里站在圆台上的玩偶，名字、档位和编号。 */
export async function 画卡(系列id: string, 条目: 绒豆条目, 英文: boolean, 宽: number): Promise<string> {
  const 样子 = 取样子(系列id);
  // Tiers without their own colours use those of the series, while the pattern comes from the
  // series in both cases.
  const { 底, 章, 字 } = 档位配色[条目.稀有度] ?? 样子;
  const 隐藏 = 条目.稀有度 === '隐藏';
  // Two hex digits are appended to 章 as opacity, so it has to be written as # and six digits.
  const 笔 = await 起稿(宽, 底, 样子.花纹, `${章}2c`, 条目.稀有度 === '普通' ? '#ffffffc0' : 章, 地面y);
  const 椭圆 = (色: string, y: number, 横: number, 竖: number) =>
    填(笔, 色, () => 笔.ellipse(中线, y, 横, 竖, 0, 0, 7));
  const 拱门 = 隐藏 ? 竖渐变(笔, '#a495dc', '#fff0e0') : 竖渐变(笔, '#ffffff', 底[1]);
  填(笔, 拱门, () => 笔.roundRect(114, 150, 540, 地面y - 150, [270, 270, 0, 0]));
  椭圆(`${章}90`, 地面y + 26, 310, 72);
  椭圆('#fffaf8', 地面y + 4, 310, 72);
  const { 图, 脚下, 半宽 } = 取照片();
  // Canvas filters ignore the current scale, so the blur is converted by hand: 12 at full width, 6
  // at half. It is switched off again before the photo is drawn.
  笔.filter = `blur(${(12 * 宽) / 卡宽}px)`;
  椭圆('#6f4f6a70', 地面y + 10, 半宽, 38);
  笔.filter = 'none';
  // Lifting the photo by 脚下 puts the doll's zero height exactly on 地面y, however much the photo was
  // zoomed out.
  笔.drawImage(图, (卡宽 - 照片边长) / 2, 地面y - 脚下);
  写(笔, `No. ${String(条目.序号).padStart(2, '0')}`, 84, 38, 章);
  写(笔, 英文 ? 条目.英文名 : 条目.中文名, 950, 英文 ? 80 : 72, 字);
  填(笔, 章, () => 笔.roundRect(中线 - 96, 1026, 192, 60, 30));
  写(笔, 英文 ? 档位表[条目.稀有度].英文名 : 条目.稀有度, 1057, 32, 隐藏 ? 底[0] : '#fff');
  for (const 向 of [-1, 1]) 印(笔, 样子.花纹[0], 中线 + 向 * 138, 1056, 38, 章);
  return 出图(笔, 0.82);
}

/** 卡背：满铺的花纹，中间一枚系列的徽章。 */
export async function 画卡背(系列id: string, 英文: boolean): Promise<string> {
  const { 底, 章, 字, 花纹 } = 取样子(系列id);
  const { 中文名, 英文名 } = 取系列目录(系列id);
  const 笔 = await 起稿(卡宽, [章, 字], 花纹, '#ffffff26', 底[1], 卡高 - 60);
  const 徽y = 480;
  填(笔, 底[1], () => {
    for (let 序 = 0; 序 < 20; 序 += 1) {
      const [x, y] = [中线 + 196 * Math.sin((序 * Math.PI) / 10), 徽y + 196 * Math.cos((序 * Math.PI) / 10)];
      // Begins a separate outline for each circle; without it a line would join one circle to the
      // next and be filled as well.
      笔.moveTo(x, y);
      笔.arc(x, y, 36, 0, 7);
    }
  });
  // This disc covers the inner part of the 20 circles, so just their outer scallops show, reaching
  // 232 from the centre. The next disc leaves a rim 24 wide.
  填(笔, 底[1], () => 笔.arc(中线, 徽y, 204, 0, 7));
  填(笔, 底[0], () => 笔.arc(中线, 徽y, 180, 0, 7));
  印(笔, 花纹[0], 中线, 徽y, 220, 章);
  填(笔, 底[0], () => 笔.roundRect(64, 770, 卡宽 - 128, 120, 60));
  写(笔, 英文 ? 英文名 : 中文名, 832, 英文 ? 52 : 60, 字);
  return 出图(笔, 0.82);
}
