/*
 * Works out how far a hand must move to rest on clothing, and how far a prop must move to clear
 * the eyes. 量外壁 turns clothing vertices into rows of height and radius, lowest first, which 算避让偏移
 * interpolates.
 */
import { 手前移, 手半径, type 点 } from '../../shell/three/outline';

export type 外壁 = readonly (readonly [高: number, 半径: number])[];
/** 衣服的领口有多高，领口以下每个高度有多粗。 */
export type 手避让 = { 口高: number; 外壁: 外壁 };

const 深宽比 = 0.8;
const 外壁行数 = 9;

function 壁半径(壁: 外壁, y: number): number {
  // Needs ascending heights: with rows (0, 0.3) and (0.1, 0.4), y = 0.05 gives 0.35. Outside the
  // rows the nearest end's radius holds.
  const 序 = 壁.findIndex(([高]) => 高 >= y);
  const [上高, 上径] = 壁[序] ?? 壁.at(-1) ?? [0, 0];
  const [下高, 下径] = 壁[序 - 1] ?? [上高, 上径];
  return 上高 === 下高 ? 上径 : 下径 + ((上径 - 下径) * (y - 下高)) / (上高 - 下高);
}

/** 手要沿着它所在的方向往外挪多少，才是搭在衣服上而不是埋在里面。 */
export function 算避让偏移({ x, y, z }: 点, { 口高, 外壁 }: 手避让): { x: number; z: number } {
  if (外壁.length === 0 || y >= 口高 + 手半径) return { x: 0, z: 0 };
  // Dividing depth by 深宽比 turns the oval body into a circle; the results multiply it back.
  const 深 = (z + 手前移) / 深宽比;
  const 现在 = Math.hypot(x, 深);
  const 露出 = Math.sqrt(手半径 ** 2 - Math.max(0, y - 口高) ** 2);
  const 差 = 壁半径(外壁, y) + 0.55 * 露出 - 现在;
  if (差 <= 0) return { x: 0, z: 0 };
  if (现在 <= 0.0001) return { x: 0, z: 差 * 深宽比 };
  return { x: (x / 现在) * 差, z: (深 / 现在) * 差 * 深宽比 };
}

/** 从衣服的顶点量出外壁：每个高度取附近顶点半径的分位数，没有衣服的高度不算。 */
export function 量外壁(点们: readonly 点[], 口高: number, 分位 = 0.9): 外壁 {
  const 行距 = 口高 / (外壁行数 - 1);
  const 各行 = Array.from({ length: 外壁行数 }, (): number[] => []);
  for (const { x, y, z } of 点们) 各行[Math.round(y / 行距)]?.push(Math.hypot(x, z / 深宽比));
  return 各行.flatMap((半径们, 行) => {
    // With 11 radii and 0.9 this picks index 9, so one stray vertex cannot widen the row.
    const 半径 = 半径们.sort((甲, 乙) => 甲 - 乙)[Math.floor(分位 * (半径们.length - 1))];
    return 半径 === undefined ? [] : [[行 * 行距, 半径] as const];
  });
}

const [左眼, 右眼] = [-0.137, 0.083];
const 眼睛高 = 0.43;
const 留空 = 0.075;

/** 道具上的这一点要往拿它的那只手一侧（左 -1，右 1）让开多远；越过了眼睛的也算，宽的东西才不会横在脸上。 */
export function 算避脸({ x, y, z }: 点, 朝向: number): number {
  if (z < 0.2 || Math.abs(y - 眼睛高) > 留空) return 0;
  // For the left hand, x = -0.15 gives 0.075 + 0.137 - 0.15 = 0.062.
  return Math.max(0, 留空 + 朝向 * ((朝向 < 0 ? 左眼 : 右眼) - x));
}
