// biome-ignore-all lint/style/noNonNullAssertion: 下标都来自网格自己的索引表
/** 成对的点和它们静止时的距离。 */
export type 约束表 = { 点: Uint32Array; 长: Float32Array };

/**
 * Distance for points with no path to the start. Any smaller radius leaves them fully pinned.
 */
export const 到不了 = 1e9;

/**
 * Constraints are taken in the order 0, 7, 14, … and then 1, 8, 15, …
 */
const 隔几个 = 7;
/** 挨着的两个约束共用一个点，后一个得等前一个算完；隔着排就不用等，快一倍。 */
const 错开 = <项>(项们: readonly 项[]): 项[] =>
  Array.from({ length: 隔几个 }, (_, 起) => 项们.filter((_项, 序) => 序 % 隔几个 === 起)).flat();

export function 两点距离(位置: Float32Array, i: number, j: number): number {
  const 差 = (轴: number) => 位置[3 * i + 轴]! - 位置[3 * j + 轴]!;
  return Math.hypot(差(0), 差(1), 差(2));
}

/** 每条边是一个拉伸约束；两个三角形共用的边，两侧的顶点之间是一个弯曲约束。 */
export function 列出约束(位置: Float32Array, 索引: ArrayLike<number>): { 边: 约束表; 弯: 约束表 } {
  const 点数 = 位置.length / 3;
  const 边们 = new Map<number, { 两端: number[]; 对面: number[] }>();
  for (let 起 = 0; 起 < 索引.length; 起 += 3) {
    for (let k = 0; k < 3; k += 1) {
      const [a, b, 对面] = [索引[起 + k]!, 索引[起 + ((k + 1) % 3)]!, 索引[起 + ((k + 2) % 3)]!];
      // Both directions of an edge share one key: with 100 points, 3–5 and 5–3 both give 305.
      const 键 = Math.min(a, b) * 点数 + Math.max(a, b);
      const 已有 = 边们.get(键);
      if (已有) 已有.对面.push(对面);
      else 边们.set(键, { 两端: [a, b], 对面: [对面] });
    }
  }
  const 成表 = (对们: number[][]): 约束表 => ({
    点: Uint32Array.from(对们.flat()),
    长: Float32Array.from(对们, ([i, j]) => 两点距离(位置, i!, j!)),
  });
  const 全部 = 错开([...边们.values()]);
  // Border edges have a single opposite corner and yield no bending constraint, nor do edges
  // shared by more than two triangles.
  return {
    边: 成表(全部.map(({ 两端 }) => 两端)),
    弯: 成表(全部.map(({ 对面 }) => 对面).filter((对面) => 对面.length === 2)),
  };
}

/** 从起点沿着边走到每个点的最短路。 */
export function 沿边距离(点数: number, 边: 约束表, 起点: number): Float32Array {
  const 邻居 = Array.from({ length: 点数 }, (): [点: number, 长: number][] => []);
  边.长.forEach((长, 序) => {
    const [i, j] = [边.点[2 * 序]!, 边.点[2 * 序 + 1]!];
    邻居[i]!.push([j, 长]);
    邻居[j]!.push([i, 长]);
  });
  const 距离 = new Float32Array(点数).fill(到不了);
  const 走过 = new Uint8Array(点数);
  距离[起点] = 0;
  // Dijkstra's algorithm with a linear search for the nearest open point. Its cost grows with the
  // square of the point count, which suits a single run at construction.
  for (;;) {
    let 最近 = -1;
    let 最短 = 到不了;
    for (let i = 0; i < 点数; i += 1) {
      // Unreached points sit at the limit itself and are never picked, so the loop ends once the
      // connected part is done.
      if (走过[i] || 距离[i]! >= 最短) continue;
      最近 = i;
      最短 = 距离[i]!;
    }
    if (最近 < 0) return 距离;
    走过[最近] = 1;
    for (const [j, 长] of 邻居[最近]!) 距离[j] = Math.min(距离[j]!, 最短 + 长);
  }
}

/** 每帧都要算，所以就地算；长度留给着色器去归一。 */
export function 重算法线(p: Float32Array, 索引: ArrayLike<number>, 法线: Float32Array): void {
  法线.fill(0);
  for (let 起 = 0; 起 < 索引.length; 起 += 3) {
    const a = 3 * 索引[起]!;
    const b = 3 * 索引[起 + 1]!;
    const c = 3 * 索引[起 + 2]!;
    const ux = p[b]! - p[a]!;
    const uy = p[b + 1]! - p[a + 1]!;
    const uz = p[b + 2]! - p[a + 2]!;
    const vx = p[c]! - p[a]!;
    const vy = p[c + 1]! - p[a + 1]!;
    const vz = p[c + 2]! - p[a + 2]!;
    // The cross product's length is twice the triangle's area, so larger faces weigh more in the
    // sum.
    for (let k = 0; k < 3; k += 1) {
      const i = 3 * 索引[起 + k]!;
      // 放大一些：手机的着色器里，太短的向量归一不了。
      法线[i]! += 1000 * (uy * vz - uz * vy);
      // The small upward term keeps a point whose faces cancel out or have no area from ending
      // with a zero normal.
      法线[i + 1]! += 1000 * (uz * vx - ux * vz) + 1e-4;
      法线[i + 2]! += 1000 * (ux * vy - uy * vx);
    }
  }
}
