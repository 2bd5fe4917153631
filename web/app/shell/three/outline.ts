/** 身体的静止外形：y 从地面 0 到头顶 0.72，x 左右，z 朝向看的人。 */
export const 身体高 = 0.72;
/** 横截面是椭圆，深度是宽度的这么多。 */
const 深宽比 = 0.8;

/** 决定外形的几行：高度，左边缘。右边缘是左边缘关于 x = 0.0035 的镜像。 */
const 关键行: [高: number, 左: number][] = [
  [0, -0.16],
  [0.0046, -0.2916],
  [0.0467, -0.3796],
  [0.1361, -0.4086],
  [0.25, -0.4171],
  [0.2647, -0.4173],
  [0.3573, -0.401],
  [0.48, -0.3446],
  [0.5916, -0.2623],
  [0.6748, -0.1609],
  [0.7107, -0.0733],
  [0.72, 0.0035],
];
/**
 * Also the mirror line for right edges: 2 * 0.0035 minus the left value, so a left edge of -0.4173
 * gives 0.4243 on the right.
 */
const 中轴 = 0.0035;
/**
 * The 12 key rows make 11 segments, so 5 steps each plus the first row give 56 samples.
 */
const 每段采样 = 5;

export type 轮廓行 = readonly [高: number, 左: number, 右: number];

/** 从 0 到 1 的平滑过渡。 */
export function 平滑(起: number, 止: number, 值: number): number {
  // Clamping t keeps the result between 0 and 1 outside the range. 起 and 止 must differ, or this
  // divides by zero.
  const t = Math.min(1, Math.max(0, (值 - 起) / (止 - 起)));
  return t * t * (3 - 2 * t);
}

export const 趋近 = (现在: number, 目标: number, 比例: number) => 现在 + (目标 - 现在) * Math.min(1, 比例);

/** 上身略收、下身略鼓，比原始行更像一颗软豆。 */
const 收放 = (高: number) =>
  1.02 * (0.87 + 0.15 * 平滑(0, 0.2, 高) + 0.06 * 平滑(0.36, 0.72, 高) - 0.12 * 平滑(0.3, 0.72, 高));

function 生成轮廓(): 轮廓行[] {
  const 首 = 关键行[0] as [number, number];
  const 次顶 = 关键行.at(-2) as [number, number];
  // 底面是平的，头顶是圆的：两端各补一个点，曲线才会这样收尾。
  const 点们 = [[0, 中轴] as [number, number], ...关键行, [次顶[0], 2 * 中轴 - 次顶[1]] as [number, number]];
  const 距离 = (甲: number, 乙: number) => {
    const [a, b] = [点们[甲] as [number, number], 点们[乙] as [number, number]];
    return Math.hypot(b[0] - a[0], b[1] - a[1]);
  };
  const 切线 = (序: number, 轴: 0 | 1) => {
    const [前, 中, 后] = [序 - 1, 序, 序 + 1].map((号) => (点们[号] as [number, number])[轴]) as [
      number,
      number,
      number,
    ];
    const [近, 远] = [距离(序 - 1, 序), 距离(序, 序 + 1)];
    // Each side's slope is weighted by the other side's length, so the nearer neighbour has more
    // say in the tangent.
    return (((中 - 前) / 近) * 远 + ((后 - 中) / 远) * 近) / (近 + 远);
  };
  const 行们: 轮廓行[] = [];
  const 加 = (高: number, 左: number) => {
    const k = 收放(高);
    行们.push([高, 左 * k, (2 * 中轴 - 左) * k]);
  };
  加(...首);
  // 点们 has one extra point in front, so 段 = 1 is the first key row and both tangents find a
  // neighbour on each side.
  for (let 段 = 1; 段 < 关键行.length; 段 += 1) {
    const 长 = 距离(段, 段 + 1);
    for (let 步 = 1; 步 <= 每段采样; 步 += 1) {
      const t = 步 / 每段采样;
      const 取 = (轴: 0 | 1) => {
        const [起, 止] = [(点们[段] as [number, number])[轴], (点们[段 + 1] as [number, number])[轴]];
        // 高度的斜率限一限，短的一段才不会冲过头又折回来。
        const 最陡 = 轴 === 0 ? 3 * (止 - 起) : Number.POSITIVE_INFINITY;
        const [出, 入] = [段, 段 + 1].map((序) => Math.min(最陡, 切线(序, 轴) * 长)) as [number, number];
        return (
          起 * (1 + 2 * t) * (1 - t) ** 2 + 出 * t * (1 - t) ** 2 + 止 * t * t * (3 - 2 * t) + 入 * t * t * (t - 1)
        );
      };
      加(取(0), 取(1));
    }
  }
  return 行们;
}

/**
 * Must come after the constants and helpers it reads, and before the hand positions below, which
 * call 取轮廓 while the module loads.
 */
export const 轮廓采样: readonly 轮廓行[] = 生成轮廓();

export function 取轮廓(高度: number, 采样 = 轮廓采样): { 左: number; 右: number; 半深: number } {
  const 末 = 采样.at(-1);
  if (!末) throw new Error('轮廓采样为空');
  const h = Math.min(身体高, Math.max(0, 高度));
  // Height 0 matches row 0, so the index is raised to 1 to leave a row before it; t is then 0 and
  // row 0's edges are returned.
  const 序 = Math.max(
    1,
    采样.findIndex(([高]) => 高 >= h),
  );
  const 后 = 采样[序] ?? 末;
  const 前 = 采样[序 - 1] ?? 末;
  const t = 后[0] === 前[0] ? 0 : (h - 前[0]) / (后[0] - 前[0]);
  const 左 = 前[1] + (后[1] - 前[1]) * t;
  const 右 = 前[2] + (后[2] - 前[2]) * t;
  return { 左, 右, 半深: ((右 - 左) / 2) * 深宽比 };
}

export type 点 = { x: number; y: number; z: number };

export const 手半径 = 0.082;
/** 手画得比它的位置靠前一点，才不会陷进身体。 */
export const 手前移 = 0.045;
/**
 * The centre sits 0.018 inside the silhouette's edge at the hand's own height, so changing the key
 * rows can move the hands too.
 */
export const 左手静位 = { x: 取轮廓(0.33).左 + 0.018, y: 0.33, z: 0.17, 半径: 手半径 };
export const 右手静位 = { x: 取轮廓(0.22).右 - 0.018, y: 0.22, z: 0.17, 半径: 手半径 };

/** 五官图的一个像素有多少身体单位。 */
export const 五官比例 = (取轮廓(0.357).右 - 取轮廓(0.357).左) / 361;
export const 身体底色 = '#f8eee6';
