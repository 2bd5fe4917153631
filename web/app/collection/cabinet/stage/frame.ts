/** 一个柜子的画框和对着它的那台相机。图是隔着这台相机画的，玩偶也隔着它看，脚才落在画上。 */
export const 柜宽 = 1170;
/**
 * Frame units shared by every place and window here; world points are converted into them only
 * through 投影.
 */
export const 柜高 = 2100;
/** 离相机一个单位远的地方，一个单位是这么多设计单位。 */
export const 焦距 = 3000;
/** 模型高为 1 的玩偶，站在哪里都是这么多设计单位高。 */
export const 玩偶高 = 95;

export type 三维点 = readonly [x: number, y: number, z: number];
export type 视窗 = { x: number; y: number; 宽: number; 高: number };

export const 整个视窗: 视窗 = { x: 0, y: 0, 宽: 柜宽, 高: 柜高 };
/** 这个柜子连同左右邻居的柜顶。 */
export const 柜顶视窗: 视窗 = { x: -1100, y: 0, 宽: 3400, 高: 620 };

export const 相机位置: 三维点 = [0.04054028279794103, 2.690235400660212, 9.89296795841318];
export const 相机看向: 三维点 = [0.04054028279794103, 2.426234328773496, 8.928445571921989];
export const 相机横移 = -13.243166166208766;

/** 柜子外沿和玻璃窗在画框里的位置。 */
export const 柜体 = { x: 40, y: 300, 宽: 1092, 高: 1455 } as const satisfies 视窗;
export const 橱窗 = { x: 88, y: 400, 宽: 996, 高: 738 } as const satisfies 视窗;
/** 白绒豆站在柜顶上、站在盖布上时，脚在画框里的高度。 */
export const 柜顶y = 318;
export const 盖布顶y = 308;

/** 世界里的一点落在画框的哪里；不带三维库也算得出。 */
export function 投影([x, y, z]: 三维点): { x: number; y: number; 深度: number } {
  // Both camera points share the same x, so the view has no sideways turn and only y and z need
  // rotating. They also lie one unit apart, so this difference is already a unit forward vector.
  // Moving the camera must keep both facts, or depth and scale go wrong.
  const [前y, 前z] = [相机看向[1] - 相机位置[1], 相机看向[2] - 相机位置[2]];
  const [dy, dz] = [y - 相机位置[1], z - 相机位置[2]];
  const 深度 = dy * 前y + dz * 前z;
  // The point must lie in front of the camera, with positive depth. For [0, 0, 0.88] the depth is
  // about 9.40, giving x near 585 and y near 1119.
  return {
    x: 柜宽 / 2 - 相机横移 + (焦距 * (x - 相机位置[0])) / 深度,
    y: 柜高 / 2 - (焦距 * (dz * 前y - dy * 前z)) / 深度,
    深度,
  };
}
