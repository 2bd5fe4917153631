/*
 * Turns hand-placed furniture measurements into the map of standing places for each cabinet. A
 * plan lists places in world units; expanding it projects them into the picture frame, links pairs
 * that are close enough on screen, and pairs figure settings with the catalogue by order. Roof
 * places are appended to each plan directly in frame units. The expansion runs once, when the
 * module loads, and lookups afterwards hand out the same shared objects, so callers should treat
 * them as read-only.
 */
import { 取系列目录 } from '../../../../toolkit/contracts/collectibles';
import { 投影, 柜顶y } from './frame';

export type 布局落脚点 = { id: string; 类型: string; x: number; y: number };
export type 台面 = { 方式: '高度' | '深度'; 值: number };
/**
 * 起始落脚点 is a wish rather than a promise: on entry the figure moves to the nearest free place if
 * this one is taken.
 */
export type 展柜绒豆配置 = { id: string; 放大: number; 大个子?: boolean; 朝向修正: number; 起始落脚点: string };
/**
 * The order matters: rows of places measure back from z[1], the larger z, which is the edge
 * nearest the camera.
 */
export type 范围 = readonly [小: number, 大: number];
/** 立在地上的一个方块。 */
export type 实体块 = { x: 范围; z: 范围; 高: number };

export type 展柜系列布局 = {
  系列id: string;
  落脚点列表: readonly 布局落脚点[];
  落脚点连接: readonly (readonly [string, string])[];
  台面: (落脚点: 布局落脚点) => 台面;
  睡觉点: ReadonlySet<string>;
  大个子可去落脚点: ReadonlySet<string>;
  实体平台?: readonly 实体块[];
  绒豆模型配置表: readonly 展柜绒豆配置[];
};

// 家具的尺寸只写在这里：art/cabinet/ 照它们捏家具，落脚点也从它们算出来。

const [一级台阶高, 二级台阶高, 三级台阶高] = [0.495, 0.3255, 0.1687];
const [一级前缘z, 二级前缘z, 三级前缘z] = [-0.462, 0.038, 0.496];
const [台阶后墙z, 台阶左x, 台阶右x] = [-1.44, -1.8, -0.6];
const 桥面高 = 0.453;
/**
 * The three blocks share a back wall and side edges and overlap, so only the strip in front of the
 * higher block is free to stand on. The second tread runs from z -0.462 to 0.038: a row set back
 * 0.24 stands at -0.202, while one set back more than 0.5 would end up inside the first step.
 */
const 台阶 = (前缘z: number, 高: number): 实体块 => ({ x: [台阶左x, 台阶右x], z: [台阶后墙z, 前缘z], 高 });
export const 台阶们 = [台阶(一级前缘z, 一级台阶高), 台阶(二级前缘z, 二级台阶高), 台阶(三级前缘z, 三级台阶高)] as const;
export const 桥: 实体块 = { x: [-0.6, 0.55], z: [-1.9, -1.204], 高: 桥面高 };

export type 圆台 = { x: number; z: number; 半径: number; 高: number };
export const 罐一: 圆台 = { x: 0.991, z: -0.9, 半径: 0.334, 高: 0.854 };
export const 罐二: 圆台 = { x: 1.47, z: -0.62, 半径: 0.3, 高: 0.669 };
export const 蹦床: 圆台 = { x: 1.065, z: -0.1, 半径: 0.49, 高: 0.3 };

/** 从最上面一层起。 */
export const 蛋糕层们 = [
  { x: [-0.8, 0.8], z: [-2, -1.36], 高: 1.1 },
  { x: [-1.02, 1.02], z: [-2, -0.84], 高: 0.8 },
  { x: [-1.24, 1.24], z: [-2, -0.3], 高: 0.51 },
  { x: [-1.46, 1.46], z: [-2, 0.28], 高: 0.23 },
] as const satisfies 实体块[];

/** 彩虹滑梯一浪低过一浪，每一浪上有一小段是平的。 */
export const 滑梯 = { 起x: -1.35, 每段: 0.44, z: -0.55, 宽: 0.56, 高们: [0.75, 0.6, 0.45, 0.3, 0.15, 0] } as const;
export const 云台们 = [
  { x: -0.62, z: -1.55, 半径: 0.3, 高: 1.2 },
  { x: 0.08, z: -1.55, 半径: 0.3, 高: 0.98 },
  { x: 0.76, z: -1.5, 半径: 0.3, 高: 0.76 },
  { x: 1.32, z: -1.1, 半径: 0.3, 高: 0.46 },
] as const satisfies 圆台[];

export const 左花架: 实体块 = { x: [-1.8, -0.86], z: [-2, -1.46], 高: 1.02 };
export const 右花架: 实体块 = { x: [0.86, 1.8], z: [-2, -1.46], 高: 1.02 };
export const 木箱: 实体块 = { x: [-1.56, -0.96], z: [-1.1, -0.56], 高: 0.48 };
export const 长椅: 实体块 = { x: [-0.8, 0.8], z: [-1.5, -1], 高: 0.36 };
export const 秋千: 实体块 = { x: [-0.34, 0.34], z: [-1.8, -1.44], 高: 1.08 };
export const 蘑菇: 圆台 = { x: 1.26, z: -0.72, 半径: 0.38, 高: 0.48 };

export const 上层架: 实体块 = { x: [-1.2, 1.2], z: [-2, -1.46], 高: 1.14 };
export const 左层架: 实体块 = { x: [-1.8, -0.62], z: [-2, -1.3], 高: 0.58 };
export const 右层架: 实体块 = { x: [0.62, 1.8], z: [-2, -1.3], 高: 0.58 };
export const 奖台: 圆台 = { x: 0, z: -0.85, 半径: 0.4, 高: 0.36 };

type 位置 = readonly [X: number, H: number, Z: number];
/**
 * 偏 shifts only x, so two places can share one round top: the trampoline centred at 1.065 gives
 * 0.855 and 1.275 at the same height.
 */
const 顶心 = ({ x, z, 高 }: 圆台, 偏 = 0): 位置 => [x + 偏, 高, z];
/** 在一块台面上排成一行，离前缘这么远。 */
const 一行 = ({ z, 高 }: 实体块, 离前缘: number, 各处: Record<string, number>): Record<string, 位置> =>
  Object.fromEntries(Object.entries(各处).map(([id, X]) => [id, [X, 高, z[1] - 离前缘]]));
/**
 * Numbers start at 1 and follow array order, so inserting an entry renames the later places and
 * changes what the name lists refer to.
 */
const 编号 = (前缀: string, 位置们: readonly 位置[]): Record<string, 位置> =>
  Object.fromEntries(位置们.map((位置, 序) => [`${前缀}${序 + 1}`, 位置]));
/** floor1 到 floor5 总是最前面的一排。 */
const 地面 = (...后排: [X: number, Z: number][]) =>
  编号('floor', [
    ...[-1.24, -0.62, 0, 0.62, 1.24].map((X): 位置 => [X, 0, 0.88]),
    ...后排.map(([X, Z]): 位置 => [X, 0, Z]),
  ]);
/**
 * 地面到(3) gives "floor1 floor2 floor3". The number should match the floor places the plan really
 * creates: five in front plus its back ones.
 */
const 地面到 = (末: number) => Array.from({ length: 末 }, (_, 序) => `floor${序 + 1}`).join(' ');

/** 名单都用空格隔开。 */
type 图纸 = {
  /**
   * The spread helpers merge by id, so a repeated id would replace the earlier position. Insertion
   * order is also the order of the final place list.
   */
  各处: Record<string, 位置>;
  能弹的?: string;
  睡觉: string;
  大个子: string;
  /** 按玩偶的序号。 */
  起点: string;
  /** 在画面上相距不到这么远的两处，跳得过去。 */
  跳得到: number;
  /** 隐藏款比别的大一圈；只有三处容得下大个子的柜子里不这样。 */
  一样大?: boolean;
  实体平台?: 实体块[];
};

/**
 * Names in the lists are compared with the ids in 各处 as plain strings, so a renamed place must be
 * renamed in every list of its plan. For the slide, slide1 stands at x -1.35 and height 0.75, and
 * slide6 at -1.35 + 5 × 0.44 = 0.85 and height 0.
 */
const 图纸们: Record<string, 图纸> = {
  'skincare-1': {
    各处: {
      ...一行(台阶们[0], 0.56, { stair1: -1.46, stair2: -0.9 }),
      ...一行(台阶们[1], 0.24, { stair3: -1.3, stair4: -0.8 }),
      ...一行(台阶们[2], 0.22, { stair5: -1.38, stair6: -0.9 }),
      ...一行(桥, 0.3, { bridge1: -0.3, bridge2: 0.24 }),
      jar1: 顶心(罐一),
      jar2: 顶心(罐二),
      trampoline1: 顶心(蹦床, -0.21),
      trampoline2: 顶心(蹦床, 0.21),
      ...地面([-0.3, 0.2], [0.3, 0.2], [-0.22, -0.72], [0.28, -0.72]),
    },
    能弹的: 'trampoline1 trampoline2',
    睡觉: 'stair1 stair2 stair5 stair6 floor3 floor5',
    大个子: `stair5 stair6 ${地面到(9)}`,
    起点: 'floor3 stair2 jar1 trampoline1 stair3 bridge2 floor1 jar2 floor8 stair1 bridge1 floor5',
    跳得到: 250,
    实体平台: [...台阶们, 桥],
  },
  'dessert-1': {
    各处: {
      ...一行(蛋糕层们[0], 0.28, { tier1a: -0.5, tier1b: 0, tier1c: 0.5 }),
      ...一行(蛋糕层们[1], 0.26, { tier2a: -0.68, tier2b: 0, tier2c: 0.68 }),
      ...一行(蛋糕层们[2], 0.26, { tier3a: -0.92, tier3b: -0.32, tier3c: 0.32, tier3d: 0.92 }),
      ...一行(蛋糕层们[3], 0.28, { tier4a: -1.16, tier4b: -0.5, tier4c: 0.5, tier4d: 1.16 }),
      ...地面([-0.92, 0.54], [0.92, 0.54]),
    },
    睡觉: 'tier1a tier1c tier2a tier3a tier4b floor3',
    大个子: `tier4a tier4b tier4c tier4d ${地面到(7)}`,
    起点: 'tier2b tier4b tier3d tier1a floor4 tier3a tier1c floor1 tier3c tier2a tier4d floor3',
    跳得到: 250,
  },
  'weather-1': {
    各处: {
      ...编号(
        'slide',
        滑梯.高们.map((高, 序) => [滑梯.起x + 序 * 滑梯.每段, 高, 滑梯.z]),
      ),
      ...编号(
        'cloud',
        云台们.map((云) => 顶心(云)),
      ),
      ...地面([-0.94, 0.2], [-0.3, 0.2], [0.34, 0.2], [1.2, 0.12]),
    },
    能弹的: 'cloud4',
    睡觉: 'cloud1 cloud2 cloud3 slide1 floor1 floor3',
    大个子: `slide6 ${地面到(9)}`,
    起点: 'slide3 cloud2 floor2 slide1 floor9 cloud4 floor1 slide5 cloud1 cloud3 slide2 floor4',
    跳得到: 260,
  },
  'flower-1': {
    各处: {
      ...一行(左花架, 0.24, { shelfL: -1.14 }),
      ...一行(右花架, 0.24, { shelfR: 1.14 }),
      ...一行(秋千, 0.18, { swing: 0 }),
      ...一行(木箱, 0.26, { crate: -1.26 }),
      ...一行(长椅, 0.22, { bench1: -0.54, bench2: 0, bench3: 0.54 }),
      mushroom: 顶心(蘑菇),
      ...地面([-0.98, 0.04], [-0.32, -0.16], [0.32, -0.16], [0.98, 0.04]),
    },
    能弹的: 'mushroom',
    睡觉: 'shelfL crate bench2 floor1 floor7 floor5',
    大个子: `bench1 bench2 bench3 ${地面到(9)}`,
    起点: 'bench2 shelfL floor2 crate mushroom floor6 swing floor7 shelfR bench1 bench3 floor5',
    跳得到: 300,
  },
  'identity-1': {
    各处: {
      ...一行(上层架, 0.24, { topL: -0.76, topC: 0, topR: 0.76 }),
      ...一行(左层架, 0.28, { midL: -0.96 }),
      ...一行(右层架, 0.28, { midR: 0.96 }),
      podium: 顶心(奖台),
      ...地面([-0.8, -0.1], [0.8, -0.1]),
    },
    睡觉: 'topL topR midL midR floor2',
    大个子: 'topC topR floor2',
    起点: 'podium midL floor4 floor2 midR topC',
    跳得到: 310,
    一样大: true,
  },
};

/**
 * Roof places skip projection because x and y are already frame units, 256 apart. They are linked
 * only to one another, so no link made here joins the roof to a place inside.
 */
const 柜顶们: 布局落脚点[] = [330, 586, 842].map((x, 序) => ({ id: `roof${序 + 1}`, 类型: 'roof', x, y: 柜顶y }));
const 柜顶连接 = [
  ['roof1', 'roof2'],
  ['roof2', 'roof3'],
] as const;
/**
 * Splits on single spaces, so a doubled space in a list would produce a blank name.
 */
const 名单 = (文 = '') => 文.split(' ');

function 展开(系列id: string, 图: 图纸): 展柜系列布局 {
  const 柜里 = Object.entries(图.各处).map(([id, 位置]): 布局落脚点 => {
    const { x, y } = 投影(位置);
    return { id, 类型: 名单(图.能弹的).includes(id) ? 'trampoline' : 'place', x, y };
  });
  // Comparing each place only with later ones lists a pair once and keeps a place from linking to
  // itself. The distance is measured on screen: front-row neighbours are about 198 units apart and
  // fall within every plan's limit, while floor1 and floor3 are about 396 apart and do not.
  const 连接 = 柜里.flatMap((甲, 序) =>
    柜里
      .slice(序 + 1)
      .filter((乙) => Math.hypot(甲.x - 乙.x, 甲.y - 乙.y) < 图.跳得到)
      .map((乙) => [甲.id, 乙.id] as const),
  );
  return {
    系列id,
    落脚点列表: [...柜里, ...柜顶们],
    落脚点连接: [...连接, ...柜顶连接],
    // Roof ids are not in the plan, so they fall back to height 0, the same value the floor has.
    台面: ({ id }) => ({ 方式: '高度', 值: 图.各处[id]?.[1] ?? 0 }),
    睡觉点: new Set(名单(图.睡觉)),
    大个子可去落脚点: new Set(名单(图.大个子)),
    ...(图.实体平台 && { 实体平台: 图.实体平台 }),
    绒豆模型配置表: 取系列目录(系列id).绒豆.map(({ id, 稀有度 }, 序) => {
      // With 一样大 set, no figure counts as big, so the list of places for big figures restricts
      // nobody there and each gets 1.3. Elsewhere a hidden figure gets 1.35 and the others 1.15.
      const 大个子 = 稀有度 === '隐藏' && !图.一样大;
      const 放大 = 图.一样大 ? 1.3 : 大个子 ? 1.35 : 1.15;
      // Start places pair with figures by index, so reordering either the catalogue or the list
      // changes who starts where.
      return { id, 放大, 大个子, 朝向修正: 0, 起始落脚点: 名单(图.起点)[序] ?? '' };
    }),
  };
}

const 布局们 = new Map(Object.entries(图纸们).map(([id, 图]) => [id, 展开(id, 图)]));

export function 取展柜布局(系列id: string): 展柜系列布局 {
  const 布局 = 布局们.get(系列id);
  if (!布局) throw new Error(`缺少展柜布局: ${系列id}`);
  return 布局;
}
