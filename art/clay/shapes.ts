/** 一团泥：某处离表面多远，里面是负的。所有立体的东西都由这几种捏出来。 */
export type 形 = (x: number, y: number, z: number) => number;
/** 平面上的形，给挤出和旋转用。 */
export type 平面形 = (x: number, y: number) => number;

const { hypot, abs, max, min, sin, cos, PI } = Math;

export const 球 =
  (半径: number): 形 =>
  (x, y, z) =>
    Math.sqrt(x * x + y * y + z * z) - 半径;

export const 椭球 =
  (a: number, b: number, c: number): 形 =>
  (x, y, z) => {
    // An estimate, exact when the three radii are equal: for radius 1 at distance 2, k0 and k1 are
    // both 2 and the result is 1. Near the centre k1 goes to zero, so the smallest radius is
    // returned as the depth instead.
    const k0 = Math.sqrt((x / a) ** 2 + (y / b) ** 2 + (z / c) ** 2);
    const k1 = Math.sqrt((x / (a * a)) ** 2 + (y / (b * b)) ** 2 + (z / (c * c)) ** 2);
    return k1 < 1e-6 ? -min(a, b, c) : (k0 * (k0 - 1)) / k1;
  };

/** 宽高深是全长，圆角算在里面。 */
export const 圆盒 =
  (宽: number, 高: number, 深: number, 圆角: number): 形 =>
  (x, y, z) => {
    // Measures against a box shrunk by the rounding, then takes the rounding off the distance.
    // With 宽 = 1 and 圆角 = 0.1, the point x = 0.6 on the axis gives 0.2 - 0.1 = 0.1.
    const [a, b, c] = [abs(x) - 宽 / 2 + 圆角, abs(y) - 高 / 2 + 圆角, abs(z) - 深 / 2 + 圆角];
    return Math.sqrt(max(a, 0) ** 2 + max(b, 0) ** 2 + max(c, 0) ** 2) + min(max(a, b, c), 0) - 圆角;
  };

export const 胶囊 =
  (起: readonly [number, number, number], 止: readonly [number, number, number], 粗: number, 末粗 = 粗): 形 =>
  (x, y, z) => {
    const [bx, by, bz] = [止[0] - 起[0], 止[1] - 起[1], 止[2] - 起[2]];
    const [px, py, pz] = [x - 起[0], y - 起[1], z - 起[2]];
    // t is the nearest place along the segment, held between the ends, and it also blends the
    // thickness. The two ends must differ, since equal ones divide zero by zero.
    const t = min(1, max(0, (px * bx + py * by + pz * bz) / (bx * bx + by * by + bz * bz)));
    return Math.sqrt((px - bx * t) ** 2 + (py - by * t) ** 2 + (pz - bz * t) ** 2) - 粗 - (末粗 - 粗) * t;
  };

/** 穿过几个点的一条软管。 */
export const 软管 = (点们: readonly (readonly [number, number, number])[], 粗: number, 末粗 = 粗): 形 => {
  // Thickness changes evenly from segment to segment, so each one starts as thick as the last
  // ended. At least two points are needed to make a segment.
  const 段数 = 点们.length - 1;
  const 段们 = 点们
    .slice(1)
    .map((止, 序) => 胶囊(点们[序] ?? 止, 止, 粗 + ((末粗 - 粗) * 序) / 段数, 粗 + ((末粗 - 粗) * (序 + 1)) / 段数));
  return 软并(粗 * 0.5, ...段们);
};

/**
 * The ring lies in the xy plane with z as its axis; 大 is the radius to the middle of the tube and
 * 小 the radius of the tube.
 */
export const 环 =
  (大: number, 小: number): 形 =>
  (x, y, z) =>
    hypot(hypot(x, y) - 大, z) - 小;

/** 把左右半边的剖面绕 y 轴转一圈。 */
export const 旋转体 =
  (剖面: 平面形): 形 =>
  (x, y, z) =>
    剖面(Math.sqrt(x * x + z * z), y);

/** 平面形向前后拉厚，棱上留圆角。 */
export const 挤出 =
  (平面: 平面形, 厚: number, 圆角: number): 形 =>
  (x, y, z) => {
    // Both distances are shifted inward by the rounding and combined as in a rounded box, so the
    // outer size stays the same and only the edges soften.
    const a = 平面(x, y) + 圆角;
    const b = abs(z) - 厚 / 2 + 圆角;
    return min(max(a, b), 0) + hypot(max(a, 0), max(b, 0)) - 圆角;
  };

/** 圆柱立在 y 方向。 */
export const 圆柱 = (半径: number, 高: number, 圆角: number): 形 => 旋转体(圆角矩形(半径 * 2, 高, 圆角));

export const 圆角矩形 =
  (宽: number, 高: number, 圆角: number): 平面形 =>
  (x, y) => {
    const [a, b] = [abs(x) - 宽 / 2 + 圆角, abs(y) - 高 / 2 + 圆角];
    return hypot(max(a, 0), max(b, 0)) + min(max(a, b), 0) - 圆角;
  };

export const 圆 =
  (半径: number): 平面形 =>
  (x, y) =>
    hypot(x, y) - 半径;

/** 任意多边形；用圆角挤出就软了。 */
export const 多边形 =
  (点们: readonly (readonly [number, number])[]): 平面形 =>
  (x, y) => {
    // Holds the squared distance until the end, which spares a square root per edge.
    let 近 = Number.POSITIVE_INFINITY;
    let 号 = 1;
    for (let i = 0, j = 点们.length - 1; i < 点们.length; j = i, i += 1) {
      const [ax, ay] = 点们[i] as [number, number];
      const [bx, by] = 点们[j] as [number, number];
      const [ex, ey, wx, wy] = [bx - ax, by - ay, x - ax, y - ay];
      const t = min(1, max(0, (wx * ex + wy * ey) / (ex * ex + ey * ey || 1)));
      近 = min(近, (wx - ex * t) ** 2 + (wy - ey * t) ** 2);
      // An edge that crosses the point's height on one particular side flips the sign. An odd
      // number of flips means inside and leaves 号 negative, so the winding direction of the points
      // does not matter.
      const [a, b, c] = [y >= ay, y < by, ex * wy > ey * wx];
      if ((a && b && c) || (!a && !b && !c)) 号 = -号;
    }
    return 号 * Math.sqrt(近);
  };

export const 星形 = (外: number, 内: number, 角 = 5): 平面形 =>
  多边形(
    Array.from({ length: 角 * 2 }, (_, 序) => {
      // The first point is at the top, and odd points use the inner radius, so 角 = 5 gives ten
      // corners that alternate.
      const [a, r] = [(序 * PI) / 角 + PI / 2, 序 % 2 ? 内 : 外];
      return [r * cos(a), r * sin(a)] as const;
    }),
  );

export const 心形 = (大: number): 平面形 =>
  多边形(
    Array.from({ length: 40 }, (_, 序) => {
      const t = (序 / 40) * 2 * PI;
      // The + 2 below shifts the curve to sit around the origin. At t = π, y is -17, so the lower
      // tip lands at -15/17 of 大.
      const y = 13 * cos(t) - 5 * cos(2 * t) - 2 * cos(3 * t) - cos(4 * t);
      return [(大 * 16 * sin(t) ** 3) / 17, (大 * (y + 2)) / 17] as const;
    }),
  );

export const 胀 =
  (平面: 平面形, 多少: number): 平面形 =>
  (x, y) =>
    平面(x, y) - 多少;

export const 并 =
  (...形们: 形[]): 形 =>
  (x, y, z) => {
    // With no shapes the result stays at infinity, meaning empty space everywhere.
    let d = Number.POSITIVE_INFINITY;
    for (const 一 of 形们) d = min(d, 一(x, y, z));
    return d;
  };

/**
 * A minimum that dips where the two values are close. If they differ by k or more it is the plain
 * minimum; if equal it is k / 6 lower, so 0.1 and 0.1 with k = 0.06 give 0.09. k must be above
 * zero.
 */
const 软小 = (a: number, b: number, k: number) => {
  const h = max(k - abs(a - b), 0) / k;
  return min(a, b) - (h * h * h * k) / 6;
};

/** 像两团泥按在一起，接缝抹平；k 是抹平的宽度。 */
export const 软并 =
  (k: number, ...形们: 形[]): 形 =>
  (x, y, z) => {
    // 10 stands for far away. It is large enough that the first shape near the origin is taken
    // over without blending.
    let d = 10;
    for (const 一 of 形们) d = 软小(d, 一(x, y, z), k);
    return d;
  };

export const 挖 =
  (k: number, 本体: 形, ...去掉: 形[]): 形 =>
  (x, y, z) => {
    // Working on negated values turns the smooth minimum into a smooth maximum, which keeps what
    // is inside 本体 and outside every removed shape. k rounds the rim of the cut.
    let d = -本体(x, y, z);
    for (const 一 of 去掉) d = 软小(d, 一(x, y, z), k);
    return -d;
  };

export const 交 =
  (k: number, 甲: 形, 乙: 形): 形 =>
  (x, y, z) =>
    -软小(-甲(x, y, z), -乙(x, y, z), k);

export const 移 =
  (形: 形, dx: number, dy: number, dz = 0): 形 =>
  (x, y, z) =>
    形(x - dx, y - dy, z - dz);

/**
 * The sample is shrunk and the result multiplied back by k, so it is still a distance. k must be
 * positive.
 */
export const 缩放 =
  (形: 形, k: number): 形 =>
  (x, y, z) =>
    形(x / k, y / k, z / k) * k;

/**
 * Stretching one axis breaks the exact distance. For k below 1 the result is reduced, so that a
 * flattened shape does not claim more free space than there is.
 */
export const 拉高 =
  (形: 形, k: number): 形 =>
  (x, y, z) =>
    形(x, y / k, z) * min(1, k);

/** 绕三轴转，单位是度；先 z 后 y 再 x。 */
export const 转 = (形: 形, 度x: number, 度y: number, 度z: number): 形 => {
  const 弧 = (度: number) => (度 * PI) / 180;
  const [sx, cx, sy, cy, sz, cz] = [sin(弧(度x)), cos(弧(度x)), sin(弧(度y)), cos(弧(度y)), sin(弧(度z)), cos(弧(度z))];
  return (x, y, z) => {
    // The sample point is turned instead of the shape, so the rotations are undone in reverse: x
    // here, then y, and z in the last line.
    const [y1, z1] = [cx * y + sx * z, -sx * y + cx * z];
    const [x2, z2] = [cy * x - sy * z1, sy * x + cy * z1];
    return 形(cz * x2 + sz * y1, -sz * x2 + cz * y1, z2);
  };
};

/** 左右各一个。 */
export const 成对 =
  (形: 形): 形 =>
  (x, y, z) =>
    形(abs(x), y, z);

/** 绕 y 轴排一圈。 */
export const 围一圈 =
  (形: 形, 个数: number): 形 =>
  (x, y, z) => {
    const 份 = (2 * PI) / 个数;
    const 角 = Math.atan2(x, z);
    // Folds the angle into the wedge of the nearest copy. With 6 copies, 100° becomes 100 - 120 =
    // -20°. Just that one copy is evaluated, so the shape should sit on the +z side and fit its
    // wedge.
    const 余 = 角 - 份 * Math.round(角 / 份);
    const r = hypot(x, z);
    return 形(r * sin(余), y, r * cos(余));
  };

/** 随手敲出来的石头：几个随机的面围成，棱角抹圆。同一粒种子总是同一块。 */
export const 石头 = (大: number, 种子: number, 圆角 = 0.06): 形 => {
  const 随机 = (序: number) => {
    // The fraction of a large sine value acts as a repeatable number from 0 up to 1. No state is
    // kept, so the same seed and index give the same result.
    const 值 = sin(种子 * 127.1 + 序 * 311.7) * 43758.5453;
    return 值 - Math.floor(值);
  };
  const 面们 = Array.from({ length: 16 }, (_, 序) => {
    // Heights step evenly from 0.9375 down to -0.9375, and 横 completes each direction to length 1,
    // so the face distances below are true distances.
    const 高 = 1 - (2 * (序 + 0.5)) / 16;
    const 角 = 序 * 2.4 + 随机(序) * 1.1;
    const 横 = Math.sqrt(1 - 高 * 高);
    return [横 * cos(角), 高, 横 * sin(角), 大 * (0.78 + 0.26 * 随机(序 + 40))] as const;
  });
  return (x, y, z) => {
    let d = -10;
    // The negated smooth minimum is a smooth maximum, keeping the points behind all the faces.
    // Faces are moved in by 圆角 and the final subtraction moves the surface back out.
    for (const [a, b, c, 远] of 面们) d = -软小(-d, -(a * x + b * y + c * z - 远 + 圆角), 圆角 * 2);
    return d - 圆角;
  };
};
