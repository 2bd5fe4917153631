// biome-ignore-all lint/style/noNonNullAssertion: 下标都来自网格自己的索引表
import { Vector3 } from 'three';
import type { 手感 } from './feel';
import { 两点距离, 列出约束, 沿边距离, type 约束表 } from './topology';

/**
 * 从“起”开始的那个点到盒面的有符号距离，和那里的外法线。返回的对象会被下一次调用覆盖。
 * 不直接传 x、y、z：函数没被内联时，每个小数都要装一次箱。
 */
export type 距离场 = (位置: Float32Array, 起: number) => { d: number; gx: number; gy: number; gz: number };

/**
 * Integration uses the square of this fixed step, so changing it alters how forces and damping
 * feel.
 */
export const 步长 = 1 / 60;
export const 地面 = 0.004;

/** 基于位置的布料，坐标是盒子自己的。每一步都在同一批数组里就地算，不分配内存。 */
export class 布料 {
  readonly 手感: 手感;
  readonly 点数: number;
  readonly 静止: Float32Array;
  readonly p: Float32Array;
  /**
   * Positions one step earlier. There is no velocity array: p minus q is the movement per step.
   */
  readonly q: Float32Array;
  /**
   * Shortest path along mesh edges from the grab point, so loosening spreads through the sheet and
   * does not leap across a cut.
   */
  readonly 抓点距离: Float32Array;
  /** 1 是还粘在盒上，0 是完全脱开。 */
  readonly 钉权: Float32Array;
  readonly 抓点静止位置: Vector3;
  readonly 目标: Vector3;
  readonly 加速度 = new Vector3();
  readonly 质心 = new Vector3();
  按住 = false;
  半径 = 0;
  记忆 = 0;
  飘动 = 0;
  皱缩 = 1;
  聚拢力 = 0;
  阻尼: number;
  重力: number;
  /** 飘动的相位。 */
  时刻 = 0;
  private readonly 距离场: 距离场;
  private readonly 边: 约束表;
  private readonly 弯: 约束表;
  /**
   * Indices of the points that move rigidly with the target while the sheet is held.
   */
  private readonly 簇: Uint32Array;
  /**
   * How far each point gives way in a constraint: 1 minus its pin weight, and 0 while pinched.
   */
  private readonly 自由权: Float32Array;
  /** 每个点飘动相位的正弦和余弦：先算好，每一步就省下几千次 sin。 */
  private readonly 相位表: Float32Array;

  constructor(位置: ArrayLike<number>, 索引: ArrayLike<number>, 抓点: number, 感: 手感, 场: 距离场) {
    this.手感 = 感;
    this.距离场 = 场;
    this.静止 = Float32Array.from(位置);
    this.p = this.静止.slice();
    this.q = this.静止.slice();
    this.点数 = 位置.length / 3;
    ({ 边: this.边, 弯: this.弯 } = 列出约束(this.静止, 索引));
    this.抓点距离 = 沿边距离(this.点数, this.边, 抓点);
    // 裂口对面的点直线虽近，却不在手里。
    this.簇 = Uint32Array.from(this.抓点距离.keys()).filter(
      (i) => this.距离(i, 抓点) < 感.簇半径 && this.抓点距离[i]! < 2 * 感.簇半径,
    );
    this.钉权 = new Float32Array(this.点数).fill(1);
    this.自由权 = new Float32Array(this.点数);
    this.相位表 = Float32Array.from({ length: 2 * this.点数 }, (_, n) => (n % 2 ? Math.cos : Math.sin)(1.7 * (n >> 1)));
    this.抓点静止位置 = new Vector3().fromArray(this.静止, 3 * 抓点);
    this.目标 = this.抓点静止位置.clone();
    this.阻尼 = 感.阻尼;
    this.重力 = 感.重力;
  }

  距离(i: number, j: number): number {
    return 两点距离(this.静止, i, j);
  }

  更新钉权(): void {
    const { 钉权, 抓点距离, 半径 } = this;
    const 带 = this.手感.过渡带;
    if (半径 <= 1e-4) return void 钉权.fill(1);
    for (let i = 0; i < this.点数; i += 1) {
      // With radius 0.5 and band 0.2, points nearer than 0.3 are loose and those from 0.5 on are
      // pinned. At 0.4, k is 0.5 and so is the smoothed weight.
      const k = Math.min(1, Math.max(0, (抓点距离[i]! - 半径 + 带) / 带));
      钉权[i] = k * k * (3 - 2 * k);
    }
  }

  步进(): void {
    this.积分();
    // Integration rewrites the free weights, so the pinched points are zeroed after it. The
    // constraints then move their neighbours and not them.
    if (this.按住) for (let k = 0; k < this.簇.length; k += 1) this.自由权[this.簇[k]!] = 0;
    for (let 遍 = 0; 遍 < this.手感.迭代; 遍 += 1) {
      this.解约束(this.边);
      if (this.手感.弯曲刚度 > 0) this.解约束(this.弯);
      if (this.按住) this.捏住();
      // Comes last in each pass, because solving constraints may have pushed points into the box
      // or off their rest places.
      this.避让并粘回();
    }
  }

  /** 脱开的那些点的中心，略高一点：纸往那里揉成团。 */
  protected 更新质心(): void {
    const { p, 质心 } = this;
    let 个数 = 0;
    质心.set(0, 0, 0);
    for (let i = 0; i < this.点数; i += 1) {
      if (this.钉权[i]! > 0.5) continue;
      质心.x += p[3 * i]!;
      质心.y += p[3 * i + 1]! + 0.25;
      质心.z += p[3 * i + 2]!;
      个数 += 1;
    }
    // With no loose points there is nothing to average, and dividing by 0 would spread NaN.
    if (个数 > 0) 质心.divideScalar(个数);
    else 质心.copy(this.目标);
  }

  private 积分(): void {
    const { p, q, 静止, 钉权, 自由权, 阻尼, 记忆, 聚拢力, 飘动, 加速度, 质心, 相位表 } = this;
    for (let 轴 = 0; 轴 < 3; 轴 += 1) {
      const 外力 = 轴 === 0 ? 加速度.x : 轴 === 1 ? 加速度.y - this.重力 : 加速度.z;
      const 中心 = 轴 === 0 ? 质心.x : 轴 === 1 ? 质心.y : 质心.z;
      const 飘余弦 = 飘动 * Math.cos(9 * this.时刻 + 2.1 * 轴);
      const 飘正弦 = 飘动 * Math.sin(9 * this.时刻 + 2.1 * 轴);
      for (let i = 0; i < this.点数; i += 1) {
        const n = 3 * i + 轴;
        const w = 1 - 钉权[i]!;
        自由权[i] = w;
        if (w < 0.002) {
          // Setting both arrays leaves a pinned point exactly at rest with no stored velocity.
          p[n] = q[n] = 静止[n]!;
          continue;
        }
        const 现 = p[n]!;
        // The sine addition formula: this equals 飘动 × sin(1.7i + 9 × 时刻 + 2.1 × 轴) without a sine
        // per point.
        const 飘 = 飘余弦 * 相位表[2 * i]! + 飘正弦 * 相位表[2 * i + 1]!;
        const 力 = 外力 + 飘 - 记忆 * (现 - 静止[n]!) + 聚拢力 * (中心 - 现);
        // Verlet step: damped movement of the last step plus force times step squared. Force is
        // scaled by w, so a half-pinned point feels half of it.
        p[n] = 现 + (现 - q[n]!) * 阻尼 + 力 * w * 步长 * 步长;
        q[n] = 现;
      }
    }
  }

  private 解约束(表: 约束表): void {
    const { p, 自由权, 皱缩, 手感: 感 } = this;
    const { 点, 长 } = 表;
    // Edges resist shortening and lengthening with different stiffness, while bending pairs use
    // one value for both.
    const 压 = 表 === this.弯 ? 感.弯曲刚度 : 感.压缩刚度;
    const 拉 = 表 === this.弯 ? 感.弯曲刚度 : 感.拉伸刚度;
    for (let 序 = 0; 序 < 长.length; 序 += 1) {
      const wi = 自由权[点[2 * 序]!]!;
      const wj = 自由权[点[2 * 序 + 1]!]!;
      // Two immovable ends would mean dividing by 0, as would two coinciding points further down.
      if (wi + wj < 1e-6) continue;
      const i = 3 * 点[2 * 序]!;
      const j = 3 * 点[2 * 序 + 1]!;
      const dx = p[j]! - p[i]!;
      const dy = p[j + 1]! - p[i + 1]!;
      const dz = p[j + 2]! - p[i + 2]!;
      const 现长 = Math.sqrt(dx * dx + dy * dy + dz * dz);
      if (现长 < 1e-7) continue;
      const 多出 = 现长 - 长[序]! * 皱缩;
      // Rest length 1, current length 1.2 and two free ends at stiffness 1 give g = 0.2 / 2.4.
      // Each end moves 0.1, which removes the excess.
      const g = (多出 / (现长 * (wi + wj))) * (多出 < 0 ? 压 : 拉);
      p[i]! += g * wi * dx;
      p[i + 1]! += g * wi * dy;
      p[i + 2]! += g * wi * dz;
      p[j]! -= g * wj * dx;
      p[j + 1]! -= g * wj * dy;
      p[j + 2]! -= g * wj * dz;
    }
  }

  private 捏住(): void {
    const { p, 静止, 目标, 抓点静止位置: 原 } = this;
    for (let k = 0; k < this.簇.length; k += 1) {
      const n = 3 * this.簇[k]!;
      // Rest shape plus the target's offset. q is left alone, so on release the points keep the
      // movement of their last step.
      p[n] = 静止[n]! + 目标.x - 原.x;
      p[n + 1] = 静止[n + 1]! + 目标.y - 原.y;
      p[n + 2] = 静止[n + 2]! + 目标.z - 原.z;
    }
  }

  private 避让并粘回(): void {
    const { p, 静止, 钉权 } = this;
    const 避让 = this.手感.避让距离;
    for (let i = 0; i < this.点数; i += 1) {
      const 钉 = 钉权[i]!;
      if (钉 > 0.999) continue;
      const n = 3 * i;
      const 场 = this.距离场(p, n);
      // At d = 0.01 with a clearance of 0.03 the point moves 0.02 along the normal. The returned
      // object is reused, so it is consumed before the next call.
      if (场.d < 避让) {
        p[n]! += 场.gx * (避让 - 场.d);
        p[n + 1]! += 场.gy * (避让 - 场.d);
        p[n + 2]! += 场.gz * (避让 - 场.d);
      }
      if (p[n + 1]! < 地面) p[n + 1] = 地面;
      if (钉 <= 0.001) continue;
      // Removes this share of the remaining offset in each pass: at weight 0.5, half is left after
      // one pass.
      for (let m = n; m < n + 3; m += 1) p[m]! += (静止[m]! - p[m]!) * 钉;
    }
  }
}
