/*
 * Photographs the front of a cabinet by building it as shallow 3D slabs and shooting them flat on.
 * Layout rectangles come in design units with y pointing down, and X and Y turn them into world
 * coordinates centred on the cabinet. Rounded outlines become bevelled boards with holes, plain
 * rectangles become boxes, and 拍柜面 stacks both at small z offsets so that shadows separate them.
 * The finished list goes to 拍下, which returns a canvas of 柜宽 by 柜高.
 */
import { ExtrudeGeometry, Group, type Object3D, OrthographicCamera, Path, Shape } from 'three';
import { 卡架框, 取卡位们 } from '../../web/app/collection/cabinet/pictures';
import { 柜体, 柜宽, 柜高, 橱窗, type 视窗 } from '../../web/app/collection/cabinet/stage/frame';
import type { 笔 } from '../cutout';
import { 上泥色, 放, 方块, type 景, 珠, 金 } from './kit';
import { 拍下 } from './studio';

// 柜子的正面是平着拍的：卡位和盖布都是横平竖直的矩形，跟着透视收窄就对不上了。

const 每单位 = 300;
const 中x = 柜体.x + 柜体.宽 / 2;
const X = (x: number) => (x - 中x) / 每单位;
/**
 * The sign flips because design y grows downward and world y upward: a point 300 units above
 * mid-height lands at world y = 1.
 */
const Y = (y: number) => (柜高 / 2 - y) / 每单位;
const 柜底 = 柜体.y + 柜体.高;
export const 檐口y = 332;
export const 窗角 = 44;

const 外扩 = ({ x, y, 宽, 高 }: 视窗, 多少: number): 视窗 => ({
  x: x - 多少,
  y: y - 多少,
  宽: 宽 + 2 * 多少,
  高: 高 + 2 * 多少,
});

function 描圆角<线 extends Path>(线: 线, { x, y, 宽, 高 }: 视窗, 圆角: number): 线 {
  const r = 圆角 / 每单位;
  const [左, 右, 上, 下] = [X(x) + r, X(x + 宽) - r, Y(y) - r, Y(y + 高) + r];
  // Order matters: corner number 序 sweeps from 序 × 90° to the next quarter turn, so top right
  // takes 0–90°, top left 90–180°. absarc joins each arc to the previous one with a straight line,
  // which draws the sides.
  const 角们 = [
    [右, 上],
    [左, 上],
    [左, 下],
    [右, 下],
  ] as const;
  for (const [序, [心x, 心y]] of 角们.entries())
    线.absarc(心x, 心y, r, (序 * Math.PI) / 2, ((序 + 1) * Math.PI) / 2, false);
  return 线;
}

/** 挖了洞、棱都磨圆的一块板，正面在 z 处。 */
function 镂空板(色: string, 外: 视窗, 外角: number, 洞们: 视窗[], 洞角: number, z: number, 棱: number): Object3D {
  // The bevel pushes the outline outward by 棱 and narrows the holes by the same amount, so the
  // outline is drawn smaller and the holes larger beforehand. After extrusion, both edges land on
  // the requested rectangles.
  const 形 = 描圆角(new Shape(), 外扩(外, -棱), 外角);
  形.holes = 洞们.map((洞) => 描圆角(new Path(), 外扩(洞, 棱), 洞角 + 棱));
  const r = 棱 / 每单位;
  const 几何 = new ExtrudeGeometry(形, { depth: 0.03, bevelSize: r, bevelThickness: r, bevelSegments: 7 });
  // The extrusion runs from -r to 0.03 + r in z, so this shift puts its front face exactly at z.
  return 上泥色(几何.translate(0, 0, z - 0.03 - r), 色);
}

const 板 = (色: string, { x, y, 宽, 高 }: 视窗, z: number, 圆角 = 0.05) =>
  方块(色, [X(x), X(x + 宽)], [Y(y + 高), Y(y)], [z - 0.2, z], 圆角);

function 抽屉们(景: 景): Object3D[] {
  const y = 卡架框.y + 卡架框.高 / 2 + 20;
  return [0, 1].flatMap((序) => {
    const x = 120 + 序 * 480;
    return [
      板(景.色.边, { x, y, 宽: 452, 高: 180 }, 0.04, 0.07),
      板(景.色.格, { x: x + 20, y: y + 20, 宽: 412, 高: 140 }, 0.06, 0.05),
      珠(金, 0.07, [X(x + 226), Y(y + 90), 0.1]),
    ];
  });
}

export function 拍柜面(系列id: string, 景: 景): 笔 {
  const { 柜, 边, 格 } = 景.色;
  const 格子们 = 取卡位们(系列id).map(({ 小卡 }) => 外扩(小卡, 6));
  const 身 = { x: 柜体.x + 8, y: 檐口y + 10, 宽: 柜体.宽 - 16, 高: 柜底 - 60 - 檐口y };
  // A beam's corner radius has to stay under half its height, which is 高 / 600 in world units. For
  // 高 = 30 this gives 0.048 against a half height of 0.05.
  const 横梁 = (y: number, 高: number, z: number) => 板(边, { ...柜体, y, 高 }, z, Math.min(0.05, 高 / 620));
  const 窗台y = 橱窗.y + 橱窗.高;
  const 门楣 = new Group().add(...景.门楣());
  门楣.position.set(0, Y(橱窗.y), 0.08);
  const 东西们 = [
    镂空板(柜, 身, 10, [外扩(橱窗, 2), ...格子们], 14, 0, 7),
    镂空板(边, 外扩(橱窗, 16), 30, [外扩(橱窗, -2)], 窗角 - 20, 0.035, 7),
    板(格, 卡架框, -0.07),
    ...格子们.map((格子) => 镂空板(边, 外扩(格子, 7), 18, [格子], 14, 0.012, 3)),
    横梁(檐口y - 4, 30, 0.1),
    横梁(窗台y + 2, 36, 0.1),
    横梁(柜底 - 80, 38, 0.08),
    ...[130, 柜体.x * 2 + 柜体.宽 - 130].map((x) => 板(边, { x: x - 44, y: 柜底 - 70, 宽: 88, 高: 70 }, -0.02, 0.1)),
    ...(格子们.length > 6 ? [] : 抽屉们(景)),
    门楣,
    珠(边, 0.135, [0, Y(窗台y + 42), 0.03]),
    放(景.徽章(), [0, Y(窗台y + 42), 0.17], 0.11),
  ];
  // The camera edges are the converted canvas edges, so one design unit becomes one pixel of the
  // returned picture.
  const 相机 = new OrthographicCamera(X(0), X(柜宽), Y(0), Y(柜高), -5, 5);
  return 拍下(东西们, [], 相机, 柜宽, 柜高);
}
