/*
 * Fixes the room's geometry in one system of 1206 by 2622 units and gives each piece of furniture
 * its click colour and halo.
 */
import { 光环矩形 } from '../../toolkit/assets/room-halos';

/** 房间里的坐标都是这张图的设计单位，y 向下。画房间的脚本也照这里画。 */
export const 房间宽 = 1206;
export const 房间高 = 2622;
/** 点击图的一个像素是几个设计单位。 */
export const 点击图倍数 = 3;

export type 矩形 = { x: number; y: number; 宽: number; 高: number };
export type 家具名 = keyof typeof 光环矩形;
export type 家具 = { 名: 家具名; 颜色: readonly [number, number, number]; 光环: 矩形; 光环序号: number };

/**
 * Row order matters: 家具表 uses the position as 光环序号, from 0 for 记忆窗 to 6 for 收纳箱, and 光环图 puts that
 * number into the asset name. Each colour must stay unique to tell the pieces apart.
 */
const 点击色: [家具名, 家具['颜色']][] = [
  ['记忆窗', [255, 0, 0]],
  ['展柜', [0, 255, 0]],
  ['衣柜', [0, 0, 255]],
  ['餐桌', [255, 255, 0]],
  ['商店', [255, 0, 255]],
  ['日记本', [0, 255, 255]],
  ['收纳箱', [255, 255, 255]],
];

export const 家具表: readonly 家具[] = 点击色.map(([名, 颜色], 光环序号) => ({
  名,
  颜色,
  光环: 光环矩形[名],
  光环序号,
}));

export const 主角矩形: 矩形 = { x: 393, y: 1390, 宽: 420, 高: 340 };

/** 两枚团币的中心。 */
export const 团币落点坐标 = [
  { x: 400, y: 1790 },
  { x: 806, y: 1790 },
] as const;

/** 窗玻璃：上端是半圆。 */
export const 雪窗矩形: 矩形 = { x: 82, y: 800, 宽: 188, 高: 365 };

export const 灯罩中心 = [
  { x: 850, y: 792 },
  { x: 913, y: 828 },
  { x: 984, y: 840 },
  { x: 1066, y: 828 },
  { x: 1134, y: 799 },
] as const;
