/*
 * Simulates a row of hanging strips and writes their tilt as skewX. 起风 queues a staggered gust,
 * and 步进 applies due gusts, then cabinet speed and acceleration, to coupled springs. Callers step
 * it while 活动中 is true.
 */
import { 夹 } from '../scene/math';

type 布条元素 = { style: { transform: string } };
/** x 是歪了多少度，w0 是它自己摆动的快慢。 */
type 吊条 = { 元素: 布条元素; x: number; v: number; w0: number };

const 子步 = 0.008;
const 最歪 = 7;

/** 盖布的一排布条：各是一根弹簧，又被左右邻居牵着。 */
export class 吊条风摆 {
  private readonly 吊条们: 吊条[];
  private 阵风们: { 时间: number; 序号: number }[] = [];
  private 加速度 = 0;
  private 上次速度 = 0;

  constructor(元素们: readonly 布条元素[]) {
    // Natural frequencies differ by up to 7% from 1.3 Hz, so neighbours drift out of step.
    this.吊条们 = 元素们.map((元素, k) => ({ 元素, x: 0, v: 0, w0: 2 * Math.PI * 1.3 * (1 + ((k % 5) - 2) * 0.035) }));
  }

  起风(现在: number): void {
    this.阵风们.push(...this.吊条们.map((_, 序号) => ({ 时间: 现在 + 55 * 序号, 序号 })));
  }

  活动中(): boolean {
    return this.阵风们.length > 0 || this.吊条们.some(({ x, v }) => Math.abs(x) > 0.02 || Math.abs(v) > 0.2);
  }

  复位(): void {
    this.阵风们 = [];
    this.加速度 = 0;
    this.上次速度 = 0;
    for (const 条 of this.吊条们) {
      条.x = 0;
      条.v = 0;
      条.元素.style.transform = '';
    }
  }

  /** 速度是柜子在屏幕上每秒走多少像素。 */
  步进(现在: number, dt: number, 速度: number): void {
    if (dt <= 0) return;
    const { 吊条们 } = this;
    // Smooths the acceleration, since a frame-to-frame speed difference is jumpy.
    this.加速度 = 0.6 * this.加速度 + (0.4 * (速度 - this.上次速度)) / dt;
    this.上次速度 = 速度;
    for (const { 时间, 序号 } of this.阵风们)
      if (时间 <= 现在) (吊条们[序号] as 吊条).v += 30 * (0.75 + 0.25 * Math.sin(1.3 * 序号));
    this.阵风们 = this.阵风们.filter(({ 时间 }) => 时间 > 现在);

    for (const [k, 条] of 吊条们.entries()) {
      // Small steps keep the springs stable: a dt of 0.034 runs as four of 0.008 and a short
      // remainder.
      for (let 剩 = dt; 剩 > 0; 剩 -= 子步) {
        const h = Math.min(剩, 子步);
        // An end strip stands in for its missing neighbour, so that side pulls with no force.
        const 牵扯 = 40 * ((吊条们[k - 1] ?? 条).x + (吊条们[k + 1] ?? 条).x - 2 * 条.x);
        条.v += (-(条.w0 ** 2) * 条.x - 3.2 * (条.v + 0.1 * 速度) - 0.03 * this.加速度 + 牵扯) * h;
        条.x = 夹(条.x + 条.v * h, -最歪, 最歪);
      }
      // 两头的只往外歪，不然会露出柜子的边。
      const 度 = k === 0 ? Math.min(条.x, 0) : k === 吊条们.length - 1 ? Math.max(条.x, 0) : 条.x;
      条.元素.style.transform = `skewX(${度.toFixed(2)}deg)`;
    }
  }
}
