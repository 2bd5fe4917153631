/*
 * Gives short constructors for coloured clay lumps, and helpers that move or repeat them. Each
 * constructor picks a distance function from the shapes module, limits its rounding to what the
 * size allows, and pairs it with a colour through 块. Nothing is meshed here: the results are plain
 * descriptions holding functions, and 摆 wraps those functions in further ones.
 */
import type { 泥块 } from './model';
import { 圆柱, 圆盒, type 平面形, 并, type 形, 挤出, 椭球, 环, 球, 移, 缩放, 胶囊, 转, 软管 } from './shapes';

/** 常用泥块的简写：先颜色，再大小，最后位置。 */
export type 点 = readonly [number, number, number];

/**
 * At the origin the shape is used as it is, which saves one function call for every sample taken
 * during meshing.
 */
export const 块 = (色: string, 形: 形, x = 0, y = 0, z = 0): 泥块 => ({ 形: x || y || z ? 移(形, x, y, z) : 形, 色 });
/**
 * The rounding is capped at half the smallest side, so a box 0.08 deep gets 0.04 instead of 0.06.
 */
export const 盒 = (色: string, 宽: number, 高: number, 深: number, x = 0, y = 0, z = 0, 圆角 = 0.06) =>
  块(色, 圆盒(宽, 高, 深, Math.min(圆角, 宽 / 2, 高 / 2, 深 / 2)), x, y, z);
export const 柱 = (色: string, 半径: number, 高: number, x = 0, y = 0, z = 0, 圆角 = 0.06) =>
  块(色, 圆柱(半径, 高, Math.min(圆角, 半径, 高 / 2)), x, y, z);
export const 丸 = (色: string, 半径: number, x = 0, y = 0, z = 0) => 块(色, 球(半径), x, y, z);
export const 蛋 = (色: string, a: number, b: number, c: number, x = 0, y = 0, z = 0) => 块(色, 椭球(a, b, c), x, y, z);
export const 棒 = (色: string, 起: 点, 止: 点, 粗: number, 末粗 = 粗) => 块(色, 胶囊(起, 止, 粗, 末粗));
export const 管 = (色: string, 点们: 点[], 粗: number, 末粗 = 粗) => 块(色, 软管(点们, 粗, 末粗));
/**
 * The rounding stays below half the thickness: a sheet 0.05 thick gets 0.02, leaving some straight
 * edge.
 */
export const 片 = (色: string, 平面: 平面形, 厚: number, x = 0, y = 0, z = 0) =>
  块(色, 挤出(平面, 厚, Math.min(0.04, 厚 * 0.4)), x, y, z);
/** 平躺的环。 */
export const 箍 = (色: string, 大: number, 小: number, x = 0, y = 0, z = 0) =>
  块(色, 转(环(大, 小), 90, 0, 0), x, y, z);
export const 亮 = (泥块: 泥块, 发光 = 0.25): 泥块 => ({ ...泥块, 发光 });
export const 晕 = (泥块: 泥块, 色: string, 浓: 形): 泥块 => ({ ...泥块, 晕: { 色, 浓 } });
/** 同一个形放在几处，算一块泥。 */
export const 几个 = (色: string, 形: 形, 处们: readonly 点[]) => 块(色, 并(...处们.map((处) => 移(形, ...处))));

/** 把捏好的几块一起缩放、转、挪。 */
export function 摆(泥块们: 泥块[], x: number, y: number, z = 0, 大 = 1, 角?: 点): 泥块[] {
  // Scaling comes first, then turning, then moving, so x, y and z are final positions that neither
  // the scale nor the rotation affects.
  const 动 = (形: 形) => 移(角 ? 转(形, ...角) : 形, x, y, z);
  return 泥块们.map((一) => {
    // The tint strength has to travel with the shape, so it gets the same turn and move. Its
    // coordinates are divided by 大 but its result is not multiplied, because it is an amount from
    // 0 to 1 and no distance.
    const 浓 = 一.晕?.浓;
    return {
      ...一,
      形: 动(大 === 1 ? 一.形 : 缩放(一.形, 大)),
      ...(一.晕 && 浓 && { 晕: { 色: 一.晕.色, 浓: 动((a, b, c) => 浓(a / 大, b / 大, c / 大)) } }),
    };
  });
}

export const 排 = <项>(个数: number, 造: (序: number) => 项): 项[] => Array.from({ length: 个数 }, (_, 序) => 造(序));

/** 水平的一圈位置。 */
export const 一圈 = (个数: number, 半径: number, y: number, 起 = 0): 点[] =>
  排(个数, (序) => {
    // Angle 0 points along +z and grows toward +x, so 起 = 0 puts the first item at the front.
    const 角 = 起 + (序 * 2 * Math.PI) / 个数;
    return [半径 * Math.sin(角), y, 半径 * Math.cos(角)];
  });

/** 花边的圆：几个瓣，瓣有多深。 */
export const 花形 =
  (半径: number, 瓣: number, 深: number): 平面形 =>
  (x, y) =>
    (Math.sqrt(x * x + y * y) - 半径 + 深 * (1 - Math.abs(Math.cos((瓣 / 2) * Math.atan2(x, y))))) * 0.8;

/** 底边在 y = 0、上端是半圆的拱。 */
export const 拱形 =
  (宽: number, 高: number): 平面形 =>
  (x, y) =>
    Math.max(-y, Math.hypot(x, Math.max(0, y - 高 + 宽 / 2)) - 宽 / 2);

/** 下圆上尖的一滴。 */
export const 水滴 = (半径: number): 形 => 胶囊([0, 0, 0], [0, 半径 * 1.55, 0], 半径, 半径 * 0.12);
