/**
 * Places planets on tilted elliptical rings. 分圈 splits the count, 计算记忆轨道半径 spaces the rings by the
 * largest item in each, and 分配记忆轨道位置 turns an index and a key into a point. The radii must come
 * from the same total, since both functions rely on the same split.
 */
export const 轨道纵横比 = 0.8;
export const 首圈半径 = 181.5105;
/** 轨道向右上方翘起的弧度。 */
export const 倾角 = 0.16387594;
const 每圈最多 = 10;
const 间隙 = 8;
const [余弦, 正弦] = [Math.cos(倾角), Math.sin(倾角)];

export type 轨道项 = { w: number; h: number };
export type 轨道位置 = { x: number; y: number; 半径: number; 角度: number; 方向: 1 | -1 };

/** 各圈的颗数：尽量平均，多出来的给里面的。 */
export function 分圈(总数: number): number[] {
  // 25 items need 3 rings: 8 each with 1 left over, giving 9, 8, 8. Zero items give an empty list.
  const 圈数 = Math.ceil(总数 / 每圈最多);
  return Array.from({ length: 圈数 }, (_, 圈) => Math.floor(总数 / 圈数) + (圈 < 总数 % 圈数 ? 1 : 0));
}

/** 相邻两圈离得够远，反着转也碰不到。 */
export function 计算记忆轨道半径(各项: readonly 轨道项[]): number[] {
  const 剩下的 = [...各项];
  let 半径 = 首圈半径;
  let 上一圈: 轨道项 | undefined;
  return 分圈(各项.length).map((颗数) => {
    const 这些 = 剩下的.splice(0, 颗数);
    const 这一圈 = { w: Math.max(...这些.map(({ w }) => w)), h: Math.max(...这些.map(({ h }) => h)) };
    if (上一圈) {
      const [gx, gy] = [(上一圈.w + 这一圈.w) / 2 + 间隙, (上一圈.h + 这一圈.h) / 2 + 间隙];
      // Turns two corners of the required gap into the tilted ellipse's axes, undoes the
      // flattening, and steps out by the longer result.
      半径 += Math.max(
        ...[-1, 1].map((号) => Math.hypot(gx * 余弦 - 号 * gy * 正弦, (gx * 正弦 + 号 * gy * 余弦) / 轨道纵横比)),
      );
    }
    上一圈 = 这一圈;
    return 半径;
  });
}

export function 散列(键: string): number {
  let 值 = 0;
  for (const 字 of 键) 值 = (Math.imul(值, 31) + 字.charCodeAt(0)) >>> 0;
  for (let 遍 = 0; 遍 < 2; 遍 += 1) 值 = Math.imul(值 ^ (值 >>> 16), 0x45d9f3b);
  return (值 ^ (值 >>> 16)) >>> 0;
}

export function 轨道上的点(半径: number, 角度: number): { x: number; y: number } {
  const [横, 纵] = [半径 * Math.cos(角度), 半径 * 轨道纵横比 * Math.sin(角度)];
  // With y pointing down, the minus sign lifts the right-hand side.
  return { x: 横 * 余弦 + 纵 * 正弦, y: 纵 * 余弦 - 横 * 正弦 };
}

export function 分配记忆轨道位置(序号: number, 总数: number, 键: string, 半径们: readonly number[]): 轨道位置 {
  let 圈内序号 = 序号;
  for (const [圈, 颗数] of 分圈(总数).entries()) {
    const 半径 = 半径们[圈];
    if (半径 === undefined) break;
    if (圈内序号 < 颗数) {
      // Shifts the planet by at most 0.16 of a slot either way. It depends only on the key, so the
      // same memory gets the same shift each time.
      const 抖动 = ((散列(键) % 997) / 996 - 0.5) * 0.32;
      const 角度 = Math.sin((圈 + 1) * 12.9898) * Math.PI + ((圈内序号 + 抖动) / 颗数) * 2 * Math.PI;
      // Neighbouring rings turn in opposite directions.
      return { ...轨道上的点(半径, 角度), 半径, 角度, 方向: 圈 % 2 === 0 ? 1 : -1 };
    }
    圈内序号 -= 颗数;
  }
  throw new Error('记忆轨道分配超出范围');
}
