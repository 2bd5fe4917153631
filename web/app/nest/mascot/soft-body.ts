/*
 * Builds the mascot's body mesh from an outline and bends it by a handful of deformation numbers.
 * 创建身体几何 makes the rest shape, and 软体 copies that shape with per-vertex weights, then rewrites
 * positions and normals from the copy on each call. 变换点 applies the same formulas to a single rest
 * point, so attached things can follow the body.
 */
import { BufferAttribute, BufferGeometry } from 'three';
import { 平滑, type 点, 身体高, type 轮廓行, 轮廓采样 } from '../../shell/three/outline';

/** 身体此刻的形变；圆顶不写就是 0。 */
export type 身体变形 = {
  压扁: number;
  剪切x: number;
  剪切z: number;
  摊开: number;
  抬: number;
  鼓肚: number;
  圆顶?: number;
};

export const 静止变形: Readonly<身体变形> = { 压扁: 1, 剪切x: 0, 剪切z: 0, 摊开: 0, 抬: 0, 鼓肚: 0 };

const 列数 = 72;

/** 一个静位点受各种形变影响的轻重，只和它的静位有关。 */
function 算权重(y: number, z: number): [底: number, 肩: number, 剪: number, 肚: number, 前: number] {
  return [
    1 - 平滑(0, 0.4, y),
    平滑(0.3, 0.6, y),
    Math.max(0, y / 身体高) ** 1.6,
    Math.exp(-(((y - 0.3) / 0.17) ** 2)),
    平滑(-0.1, 0.3, z),
  ];
}

function 宽度比(变形: 身体变形, 底: number, 肩: number): number {
  const 总摊开 = 变形.摊开 + Math.max(0, 1 - 变形.压扁) * 0.9;
  // Squashing widens the body by 1/√压扁, roughly keeping its volume. With 压扁 at 0.8 the factor is
  // 1.118; spread adds 0.2 × 0.9 = 0.18, so the very bottom gets another 1.054, about 1.18 in all.
  // The floor of 0.2 keeps the root finite.
  return (1 / Math.sqrt(Math.max(0.2, 变形.压扁))) * (1 + 0.3 * 总摊开 * 底) * (1 + (变形.圆顶 ?? 0) * 肩);
}

/** 轮廓在一行附近往上、往外走多少；隔开一段取，采样的疏密才不会在身上留下折痕。 */
function 取走向(行们: readonly 轮廓行[], 序: number): [升: number, 扩: number] {
  const 取 = (号: number): [高: number, 半宽: number] => {
    const [高, 左, 右] = 行们[号] ?? [0, 0, 0];
    return [高, (右 - 左) / 2];
  };
  const [高, 半宽] = 取(序);
  const 隔开 = (步: 1 | -1) => {
    for (let 号 = 序 + 步; 号 > 0 && 号 < 行们.length; 号 += 步) {
      const [别高, 别宽] = 取(号);
      const 远 = Math.hypot(别高 - 高, 别宽 - 半宽);
      if (远 >= 0.05) return [(别高 - 高) / 远, (别宽 - 半宽) / 远] as const;
    }
    // 头顶和底面都是平着收尾的。
    return [0, -1] as const;
  };
  // Both directions point away from the row, so subtracting them averages the slope. A straight
  // wall gives [1, 0] minus [-1, 0] = [2, 0]; the length is normalised later.
  const [上, 下] = [隔开(1), 隔开(-1)];
  return [上[0] - 下[0], 上[1] - 下[1]];
}

/** 正面按 x、y 平铺脸图；背面只取图顶上没有脸的一条，前后在侧面接缝处颜色相同。 */
export function 创建身体几何(): BufferGeometry {
  const 位置: number[] = [];
  const 法线: number[] = [];
  const 贴图: number[] = [];
  const 面: number[] = [];
  // The extra first row has equal left and right edges, so it shrinks to a point and closes the
  // underside.
  const 行们: readonly 轮廓行[] = [[0, 0.0035, 0.0035], ...轮廓采样];
  const 走向 = 行们.map((_, 序) => 取走向(行们, 序));
  for (const 背面 of [false, true]) {
    const 起 = 位置.length / 3;
    for (const [序, [高, 左, 右]] of 行们.entries()) {
      const 半宽 = (右 - 左) / 2;
      const [升, 扩] = 走向[序] ?? [0, 0];
      for (let 列 = 0; 列 <= 列数 / 2; 列 += 1) {
        // The front runs from -90° to 90°, the back from 90° to 270°. Vertices on the side seams
        // exist twice because each half needs its own texture coordinates; their normals agree.
        const 角 = (列 / (列数 / 2) - 0.5) * Math.PI + (背面 ? Math.PI : 0);
        const x = (左 + 右) / 2 + 半宽 * Math.sin(角);
        位置.push(x, 高, 0.8 * 半宽 * Math.cos(角));
        // The cross-section is an ellipse 0.8 times as deep as it is wide, hence the 0.8 on the x
        // and y parts. Both end rows get fixed normals, as the outline has no usable slope there.
        const 法 =
          序 === 0
            ? [0, -1, 0]
            : 序 === 行们.length - 1
              ? [0, 1, 0]
              : [0.8 * Math.sin(角) * 升, -0.8 * 扩, Math.cos(角) * 升];
        const 长 = Math.hypot(...法) || 1;
        法线.push(...法.map((值) => 值 / 长));
        // On the front, x from -0.45 to 0.45 covers u from 0 to 1, and height 0 maps to v = 1,
        // height 0.9 to v = 0. The back squeezes the same heights into v from 0.15 down to 0.015.
        贴图.push((x + 0.45) / 0.9, 背面 ? 0.15 - 高 * 0.15 : 1 - 高 / 0.9);
        if (列 === 0 || 序 === 0) continue;
        // Each row holds 37 vertices, so the one below is 37 indices back. The first column and
        // first row have no earlier neighbour to form a quad with.
        const 此 = 起 + 序 * (列数 / 2 + 1) + 列;
        const 下排 = 此 - 列数 / 2 - 1;
        面.push(下排 - 1, 下排, 此, 下排 - 1, 此, 此 - 1);
      }
    }
  }
  const 几何 = new BufferGeometry();
  几何.setAttribute('position', new BufferAttribute(new Float32Array(位置), 3));
  几何.setAttribute('normal', new BufferAttribute(new Float32Array(法线), 3));
  几何.setAttribute('uv', new BufferAttribute(new Float32Array(贴图), 2));
  几何.setIndex(面);
  return 几何;
}

/** 把形变落到身体网格上，也能替手和道具变换单个点。 */
export class 软体 {
  readonly 高度 = 身体高;
  private readonly 位置: BufferAttribute;
  private readonly 法线: BufferAttribute;
  private readonly 静位: Float32Array;
  private readonly 静法: Float32Array;
  private readonly 权重: Float32Array;

  constructor(几何: BufferGeometry) {
    this.位置 = 几何.getAttribute('position') as BufferAttribute;
    this.法线 = 几何.getAttribute('normal') as BufferAttribute;
    this.静位 = Float32Array.from(this.位置.array);
    this.静法 = Float32Array.from(this.法线.array);
    // Five weights per vertex, in the order 算权重 returns them; 变形 reads them by that offset.
    this.权重 = new Float32Array((this.静位.length / 3) * 5);
    for (let 点 = 0; 点 < this.静位.length / 3; 点 += 1) {
      this.权重.set(算权重(this.静位[点 * 3 + 1] ?? 0, this.静位[点 * 3 + 2] ?? 0), 点 * 5);
    }
  }

  /**
   * Starts from the rest copy, not from the last result, so repeated calls don't add up.
   */
  变形(变形: 身体变形): void {
    const { 静位, 静法, 权重 } = this;
    const 位 = this.位置.array as Float32Array;
    const 法 = this.法线.array as Float32Array;
    const { 压扁, 剪切x, 剪切z, 抬, 鼓肚 } = 变形;
    for (let 三 = 0, 五 = 0; 三 < 静位.length; 三 += 3, 五 += 5) {
      const 宽 = 宽度比(变形, 权重[五] as number, 权重[五 + 1] as number);
      const 剪 = 权重[五 + 2] as number;
      const 鼓 = 鼓肚 * (权重[五 + 3] as number);
      位[三] = (静位[三] as number) * 宽 * (1 + 0.5 * 鼓) + 剪切x * 剪;
      位[三 + 1] = (静位[三 + 1] as number) * 压扁 + 抬;
      位[三 + 2] = (静位[三 + 2] as number) * 宽 * (1 + 鼓 * (权重[五 + 4] as number)) + 剪切z * 剪;
      // Normals are divided by the scale where positions are multiplied, which keeps them
      // perpendicular on a squashed surface.
      const x = (静法[三] as number) / 宽;
      const y = (静法[三 + 1] as number) / 压扁;
      const z = (静法[三 + 2] as number) / 宽;
      const 长 = Math.sqrt(x * x + y * y + z * z);
      法[三] = x / 长;
      法[三 + 1] = y / 长;
      法[三 + 2] = z / 长;
    }
    this.位置.needsUpdate = true;
    this.法线.needsUpdate = true;
  }

  /**
   * Takes a rest position and must keep the same formulas as 变形, or hands and props would drift
   * off the body.
   */
  变换点(x: number, y: number, z: number, 变形: 身体变形): 点 {
    const [底, 肩, 剪, 肚, 前] = 算权重(y, z);
    const 宽 = 宽度比(变形, 底, 肩);
    const 鼓 = 变形.鼓肚 * 肚;
    return {
      x: x * 宽 * (1 + 0.5 * 鼓) + 变形.剪切x * 剪,
      y: y * 变形.压扁 + 变形.抬,
      z: z * 宽 * (1 + 鼓 * 前) + 变形.剪切z * 剪,
    };
  }
}
