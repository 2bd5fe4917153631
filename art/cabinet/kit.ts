/*
 * Supplies the building blocks for the cabinet pictures: felt-coloured solids, moulded clay pieces
 * that can be placed repeatedly, evenly spaced positions, and flat panels painted through a 2D
 * canvas. Solids pass through 上泥色 for their material, while clay goes through 捏 and is then
 * wrapped in groups for placement. 画板 sets up a canvas whose coordinates are world units, and the
 * painting helpers draw with those same units. The 景 type ties it together as the set of colours
 * and callbacks that a cabinet scene provides.
 */
import {
  type BufferGeometry,
  CanvasTexture,
  Group,
  LatheGeometry,
  MathUtils,
  Mesh,
  type Object3D,
  PlaneGeometry,
  SphereGeometry,
  SRGBColorSpace,
  Vector2,
} from 'three';
import { RoundedBoxGeometry } from 'three/addons/geometries/RoundedBoxGeometry.js';
import type { 圆台, 实体块, 范围 } from '../../web/app/collection/cabinet/stage/layouts';
import { 创建绒面材质 } from '../../web/app/nest/mascot/felt';
import { 排, type 点 } from '../clay/lumps';
import { 捏, type 泥块 } from '../clay/model';
import { 换笔, 涂椭圆, type 笔 } from '../cutout';
import { 新画布 } from '../picture';

/** 一个柜子里的景。墙和地用世界的单位画：墙的 y 朝上，地的 y 就是世界的 z。 */
export type 景 = {
  色: { 柜: string; 边: string; 格: string; 侧墙: string; 灯: string };
  墙: (笔: 笔) => void;
  地: (笔: 笔) => void;
  陈设: () => Object3D[];
  /** 柜门楣上的装饰：原点在门楣下沿的正中，左右各到 1.8。 */
  门楣: () => Object3D[];
  /** 橱窗下面正中的徽章，半径约 1。 */
  徽章: () => 泥块[];
};

/**
 * Ranges in world units, shared by the painted walls, the floor and the side walls; changing one
 * moves all the surfaces built from it.
 */
export const 房间 = { x: [-1.85, 1.85], y: [0, 2.4], z: [-2, 1.3] } as const;
export const 后墙 = 房间.z[0];
export const 金 = '#f6cf7d';

const 中点 = ([小, 大]: 范围) => (小 + 大) / 2;
const 长度 = ([小, 大]: 范围) => 大 - 小;

export function 上泥色(几何: BufferGeometry, 色: string, 发光 = 0): Mesh {
  const 材质 = 创建绒面材质({ color: 色 });
  // With 发光 at 0 the emissive colour is multiplied down to black, so the piece gives off no light
  // of its own.
  材质.emissive.set(色).multiplyScalar(发光);
  return new Mesh(几何, 材质);
}

/** 规整的大件不必捏，直接用几何体：棱角准，也不受捏泥范围的限制。 */
export const 方块 = (色: string, x: 范围, y: 范围, z: 范围, 圆角 = 0.04) =>
  上泥色(new RoundedBoxGeometry(长度(x), 长度(y), 长度(z), 5, 圆角).translate(中点(x), 中点(y), 中点(z)), 色);

/** 一块台面最上面的那层板。 */
export const 台板 = (色: string, { x, z, 高 }: 实体块, 厚 = 0.07) => 方块(色, x, [高 - 厚, 高], z, 厚 * 0.45);

export function 圆饼(色: string, { x, z, 半径 }: Omit<圆台, '高'>, [底, 顶]: 范围, 圆角 = 0.04): Mesh {
  // The rounding may not exceed the radius or half the thickness, or the two arcs below would
  // cross. A disc 0.05 thick gets r = 0.025 instead of 0.04.
  const r = Math.min(圆角, 半径, (顶 - 底) / 2);
  // Seven points 15° apart make a quarter circle. The lower arc turns from -90° to 0° and the
  // upper one from 0° to 90°, so the profile runs upward from bottom to top.
  const 弧 = (心y: number, 起: number) =>
    排(7, (序) => new Vector2(r, 0).rotateAround(new Vector2(), 起 + (序 * Math.PI) / 12)).map((点) =>
      点.add(new Vector2(半径 - r, 心y)),
    );
  // The profile starts and ends on the axis, which closes the disc below and above once it is
  // spun.
  const 剖面 = [new Vector2(0, 底), ...弧(底 + r, -Math.PI / 2), ...弧(顶 - r, 0), new Vector2(0, 顶)];
  return 上泥色(new LatheGeometry(剖面, 56).translate(x, 0, z), 色);
}

export const 珠 = (色: string, 半径: number, 处: 点, 发光 = 0) =>
  上泥色(new SphereGeometry(半径, 20, 14).translate(...处), 色, 发光);

/** 捏一次，可以放好几处；角是度。 */
export function 模子(泥块们: 泥块[], 格数 = 44): (处: 点, 大?: number, 角?: 点) => Object3D {
  // Meshing happens once here, outside the returned function. Each placement clones the result,
  // and three.js clones share geometry and material, so changing either on one copy changes them
  // all.
  const 原件 = 捏(泥块们, 格数, 0.012);
  return (处, 大 = 1, 角 = [0, 0, 0]) => {
    const 件 = new Group().add(原件.clone());
    件.position.set(...处);
    件.scale.setScalar(大);
    件.rotation.set(MathUtils.degToRad(角[0]), MathUtils.degToRad(角[1]), MathUtils.degToRad(角[2]));
    return 件;
  };
}

export const 放 = (泥块们: 泥块[], 处: 点, 大 = 1, 角?: 点) => 模子(泥块们, 60)(处, 大, 角);

/** 从一头到另一头均匀的几个数。 */
export const 均分 = (起: number, 止: number, 个数: number) => 排(个数, (序) => 起 + ((止 - 起) * 序) / (个数 - 1));
/**
 * The index wraps round, so with three items 序 = 4 picks the second. The list must not be empty.
 */
export const 轮流 = <项>(各项: readonly 项[], 序: number) => 各项[序 % 各项.length] as 项;

/** 两头挂着、中间垂下来的一串位置。 */
export const 垂线 = ([左, 右]: 范围, y: number, 垂: number, z: number, 个数: number): 点[] =>
  均分(0, 1, 个数).map((t) => [左 + (右 - 左) * t, y - 4 * 垂 * t * (1 - t), z]);

const 每单位 = 400;

/** 画上图案的一块平板，朝着 +z；朝下是说笔的 y 越大越靠下。 */
export function 画板(横: 范围, 竖: 范围, 画: (笔: 笔) => void, 朝下 = false): Mesh {
  // The canvas is sized from the panel, so a wall 3.7 by 2.4 gets 1480 by 960 pixels.
  const 笔 = 新画布(长度(横) * 每单位, 长度(竖) * 每单位);
  // Both transforms let 画 draw in world units. Facing down, 竖[0] maps to the top row; otherwise y
  // is flipped and 竖[1] maps there, so for a range of 0 to 2.4, y = 2.4 is row 0 and y = 0 is row
  // 960.
  if (朝下) 笔.setTransform(每单位, 0, 0, 每单位, -横[0] * 每单位, -竖[0] * 每单位);
  else 笔.setTransform(每单位, 0, 0, -每单位, -横[0] * 每单位, 竖[1] * 每单位);
  画(笔);
  const 贴图 = new CanvasTexture(笔.canvas);
  // Canvas pixels are sRGB; without this tag three.js would read them as linear values and the
  // colours would shift.
  贴图.colorSpace = SRGBColorSpace;
  贴图.anisotropy = 8;
  // In the downward case the centre is negated, because turning the panel -90° about x sends plane
  // y to world -z. A floor from -2 to 1.3 is centred at y = 0.35 here and ends up at z = -0.35.
  const 几何 = new PlaneGeometry(长度(横), 长度(竖)).translate(中点(横), (朝下 ? -1 : 1) * 中点(竖), 0);
  return new Mesh(几何, 创建绒面材质({ map: 贴图 }));
}

export function 铺满(笔: 笔, 色: string | CanvasGradient): void {
  笔.fillStyle = 色;
  // Covers -3 to 3 on both axes, which is more than the whole room under either panel transform.
  笔.fillRect(-3, -3, 6, 6);
}

export function 每格(横: number, 竖: number, 做: (x: number, y: number, 列: number, 行: number) => void): void {
  // Counting starts at a negative whole column, so the grid stays aligned to 0 whatever the
  // spacing. With 横 = 0.5, x runs from -2 to 1.5. Both spacings must be positive or the loops
  // would not end.
  for (let 列 = -Math.ceil(2 / 横); 列 * 横 < 2; 列 += 1)
    for (let 行 = -Math.ceil(2.1 / 竖); 行 * 竖 < 2.5; 行 += 1) 做(列 * 横, 行 * 竖, 列, 行);
}

/** 四个尖的闪光。 */
export function 涂闪光(笔: 笔, 色: string, x: number, y: number, 大: number): void {
  换笔(笔, { fillStyle: 色 }, () => {
    // The path starts at the tip with the smallest y, and each curve uses the centre as its
    // control point. That pulls the sides inward and leaves four sharp tips.
    笔.moveTo(x, y - 大);
    for (const [dx, dy] of [
      [1, 0],
      [0, 1],
      [-1, 0],
      [0, -1],
    ] as const)
      笔.quadraticCurveTo(x, y, x + dx * 大, y + dy * 大);
    笔.fill();
  });
}

export function 涂小花(笔: 笔, 色: string, x: number, y: number, 大: number): void {
  // 1.257 is about a fifth of a full turn in radians, so the five petals spread evenly round the
  // centre.
  for (let 瓣 = 0; 瓣 < 5; 瓣 += 1)
    涂椭圆(笔, 色, x + 大 * Math.sin(瓣 * 1.257), y + 大 * Math.cos(瓣 * 1.257), 大 * 0.7);
  涂椭圆(笔, '#fbd98a', x, y, 大 * 0.55);
}

/** 带一圈花边的椭圆地毯。 */
export function 涂地毯(笔: 笔, 色: string, 边色: string, x: number, z: number, 横: number, 竖: number): void {
  // The 33 angles include both 0 and a full turn, so the last dot falls on the first and 32
  // separate dots remain, 11.25° apart.
  for (const 角 of 均分(0, 2 * Math.PI, 33)) 涂椭圆(笔, 边色, x + 横 * Math.cos(角), z + 竖 * Math.sin(角), 0.085);
  涂椭圆(笔, 边色, x, z, 横, 竖);
  涂椭圆(笔, 色, x, z, 横 - 0.04, 竖 - 0.04);
  换笔(笔, { strokeStyle: 边色, lineWidth: 0.022 }, () => {
    // Dash lengths and line width are in the canvas's current units, here world units. The
    // stitched ellipse is 0.15 smaller on each half axis, so 横 and 竖 must not be below 0.15:
    // canvas rejects negative radii.
    笔.setLineDash([0.07, 0.06]);
    笔.ellipse(x, z, 横 - 0.15, 竖 - 0.15, 0, 0, 2 * Math.PI);
    笔.stroke();
  });
}
