/*
 * Draws short-lived 2D light onto a canvas with additive blending. Sparks and a single flash are
 * queued by calls between frames and kept with their ages, which 绘制 advances by the frame
 * interval. Orbiting lights, trail and twinkles are instead recomputed from the frame's time and
 * leave nothing behind. Each shape goes through 落笔, which sets position, scale and alpha and marks
 * the canvas as drawn on, so the next 绘制 knows it has to clear. Burst speed, flash radius and
 * orbit size scale with 幅宽, which 调整尺寸 sets.
 */
import { 一圈, 填, 徽记路径, 渐变, type 画笔 } from './brush';
import { 哈希噪声, 夹, type 路径, 路径取点 } from './math';
import type { 档位配置 } from './tiers';
import type { 平面点 } from './types';

type 火星 = 平面点 & { vx: number; vy: number; 色: string; 大小: number; 寿命: number; 年龄: number };

export type 特效帧 = {
  时间间隔: number;
  时间: number;
  配置: 档位配置;
  是稀有: boolean;
  轨道强度: number;
  卡中心(): 平面点;
  手办中心(): 平面点;
  手办静止显示中: boolean;
  尾迹: {
    路径: 路径;
    t: number;
    强度: number;
    位置进度(k: number): number;
    转像素(nx: number, ny: number): 平面点;
  } | null;
  /** 光点的轨道歪多少弧度。 */
  卷轴角: number;
};

const 闪光时长 = 0.5;

/** 盖在三维画面上的一层平面光效：火花、闪光、绕着卡片的光点、手办的尾迹。 */
export class 特效层 {
  private readonly 画布: HTMLCanvasElement;
  private readonly 笔: 画笔 | null;
  private readonly 星 = 徽记路径(0, 0, 1);
  private readonly 光色们 = new Map<string, CanvasGradient>();
  private 火星们: 火星[] = [];
  /**
   * Holds the same objects as 火星们, not copies, so 向下火花翻转 can redirect sparks that are already in
   * flight.
   */
  private 上一把: 火星[] = [];
  private 闪: (平面点 & { 色: string; 年龄: number }) | null = null;
  private 像素比 = 1;
  /** 场景在屏幕上有多宽：镜头不会比 1 : 2 拉得更近。 */
  private 幅宽 = 390;
  private 画过 = false;

  constructor(画布: HTMLCanvasElement) {
    this.画布 = 画布;
    this.笔 = 画布.getContext('2d');
  }

  调整尺寸(宽: number, 高: number, 像素比: number): void {
    this.画布.width = Math.round(宽 * 像素比);
    this.画布.height = Math.round(高 * 像素比);
    this.像素比 = 像素比;
    this.幅宽 = Math.min(宽, 高 / 2);
  }

  清空粒子(): void {
    this.火星们 = [];
    this.上一把 = [];
    this.闪 = null;
  }

  /** 不给方向就向四面炸开；给了方向，就是以它为中心、朝上的半圈。 */
  火花(个数: number, x: number, y: number, 色: string, 散开: number, 方向?: number): void {
    this.上一把 = Array.from({ length: 个数 }, () => {
      // The half turn starts at 方向 and sweeps on from it. Math.PI gives angles from π to 2π, whose
      // sines are negative; canvas y grows downward, so those sparks rise.
      const 角 = 方向 === undefined ? 一圈 * Math.random() : 方向 + Math.PI * Math.random();
      const 速度 = (0.7 + 2.3 * Math.random()) * 散开 * this.幅宽 * 1.4;
      const [大小, 寿命] = [3 + 7 * Math.random() ** 2, 0.6 + 0.8 * Math.random()];
      return { x, y, vx: 速度 * Math.cos(角), vy: 速度 * Math.sin(角), 色, 大小, 寿命, 年龄: 0 };
    });
    this.火星们.push(...this.上一把);
  }

  向下火花翻转(): void {
    for (const 火星 of this.上一把) 火星.vy = Math.abs(火星.vy);
  }

  闪光(x: number, y: number, 色: string): void {
    this.闪 = { x, y, 色, 年龄: 0 };
  }

  绘制(帧: 特效帧): void {
    const { 笔 } = this;
    if (!笔) return;
    // 大部分时间这一层是空的，不必每帧擦一整屏。
    if (this.画过) {
      笔.resetTransform();
      笔.clearRect(0, 0, this.画布.width, this.画布.height);
    }
    this.画过 = false;
    // Resizing a canvas resets its context state, so the blend mode is set on each draw instead of
    // once.
    笔.globalCompositeOperation = 'lighter';
    if (帧.轨道强度 > 0) this.画轨道(帧);
    if (帧.手办静止显示中) this.画星芒(帧);
    this.画尾迹(帧);
    this.画闪光(帧.时间间隔);
    this.画火星(帧.时间间隔);
  }

  private 落笔(x: number, y: number, 大小: number, 浓: number): 画笔 | null {
    const { 笔, 像素比 } = this;
    if (!笔 || 浓 < 0.01) return null;
    this.画过 = true;
    // Shapes are defined at unit size around the origin; the transform gives them their size and
    // place, with the pixel ratio folded in.
    笔.setTransform(大小 * 像素比, 0, 0, 大小 * 像素比, x * 像素比, y * 像素比);
    笔.globalAlpha = 夹(浓);
    return 笔;
  }

  private 画光(x: number, y: number, 半径: number, 色: string, 浓: number): void {
    const 笔 = this.落笔(x, y, 半径, 浓);
    if (!笔) return;
    // The gradient lives in unit space, so one per colour serves any radius and position. Two hex
    // digits of alpha are appended, so 色 must be in #rrggbb form.
    const 光 = this.光色们.get(色) ?? 渐变(笔.createRadialGradient(0, 0, 0, 0, 0, 1), 色, [0.35, `${色}55`], `${色}00`);
    this.光色们.set(色, 光);
    笔.fillStyle = 光;
    笔.fillRect(-1, -1, 2, 2);
  }

  private 画星(x: number, y: number, 大小: number, 色: string, 浓: number): void {
    this.画光(x, y, 2 * 大小, 色, 0.55 * 浓);
    const 笔 = this.落笔(x, y, 大小, 浓);
    if (笔) 填(笔, this.星, 色);
  }

  private 画火星(dt: number): void {
    if (this.火星们.length === 0) return;
    // Exponential drag makes the slowdown depend on elapsed time, not frame count: after one
    // second a spark keeps about 5% of its speed, whatever the frame rate.
    const 阻力 = Math.exp(-3 * dt);
    for (const 星 of this.火星们) {
      星.年龄 += dt;
      星.vx *= 阻力;
      星.vy = 星.vy * 阻力 + 150 * dt;
      星.x += 星.vx * dt;
      星.y += 星.vy * dt;
      const 剩 = 夹(1 - 星.年龄 / 星.寿命);
      // 落笔 clamps alpha to 1, so the star itself stays at full strength for the first half of its
      // life and fades only in the second.
      this.画星(星.x, 星.y, 星.大小 * (0.4 + 0.6 * 剩), 星.色, 2 * 剩);
    }
    this.火星们 = this.火星们.filter(({ 年龄, 寿命 }) => 年龄 < 寿命);
  }

  private 画闪光(dt: number): void {
    if (!this.闪) return;
    this.闪.年龄 += dt;
    const k = this.闪.年龄 / 闪光时长;
    this.画光(this.闪.x, this.闪.y, this.幅宽 * (0.6 + 0.7 * k), this.闪.色, 夹(1 - k) ** 2);
    if (k >= 1) this.闪 = null;
  }

  /** 几颗拖着尾巴的光点斜着绕卡片转，转到卡片背后就看不见了。 */
  private 画轨道({ 时间, 配置, 轨道强度, 卡中心, 卷轴角 }: 特效帧): void {
    // 卡中心 is called detached from the frame object, so the callback must not depend on `this`.
    const 心 = 卡中心();
    for (let 颗 = 0; 颗 < 配置.轨道光点; 颗 += 1) {
      const 歪 = 颗 % 2 ? -卷轴角 : 卷轴角;
      for (let 节 = 0; 节 < 22; 节 += 1) {
        const 角 = 1.7 * 时间 + (一圈 * 颗) / 配置.轨道光点 - 0.04 * 节;
        const [a, b] = [0.47 * this.幅宽 * Math.cos(角), 0.13 * this.幅宽 * Math.sin(角)];
        const [dx, dy] = [a * Math.cos(歪) - b * Math.sin(歪), a * Math.sin(歪) + b * Math.cos(歪)];
        // A positive b is the near half of the orbit. On the far half a light shows only beyond
        // the card's half width, with a 10 pixel soft edge: with 幅宽 390 the edge is at 113.1, and
        // |dx| of 118.1 gives 0.5.
        const 露出 = b > 0 ? 1 : 夹((Math.abs(dx) - 0.29 * this.幅宽) / 10);
        const 浓 = 轨道强度 * 露出 * (1 - 节 / 22);
        if (节 === 0) this.画星(心.x + dx, 心.y + dy, 8, 配置.火花色, 浓);
        else this.画光(心.x + dx, 心.y + dy, 8 - 0.2 * 节, 配置.火花色, 0.6 * 浓);
      }
    }
  }

  private 画尾迹({ 尾迹, 配置 }: 特效帧): void {
    if (!尾迹) return;
    for (let 节 = 0; 节 < 30; 节 += 1) {
      // Past positions are rebuilt in steps of 1/60 second, so no history is stored. At t = 0.5
      // the head is step 30 and is drawn at progress 30/90. Noise keyed by step keeps each star's
      // direction of scatter fixed while it ages.
      const 当时 = Math.floor(尾迹.t * 60) - 节;
      if (当时 < 0) return;
      const 点 = 路径取点(尾迹.路径, 尾迹.位置进度(夹(当时 / 90)));
      const { x, y } = 尾迹.转像素(点.x, 点.y);
      const 浓 = 尾迹.强度 * (1 - 节 / 30);
      this.画光(x, y, 24 - 0.5 * 节, 配置.火花色, 0.22 * 浓);
      const 散 = (偏: number) => (哈希噪声(当时 + 偏) - 0.5) * (24 + 4 * 节);
      if (当时 % 2 === 0) this.画星(x + 散(0.3), y + 散(0.7), 3 + 5 * 哈希噪声(当时), 配置.火花色, 1.5 * 浓);
    }
  }

  /** 站定的手办身边，星星轮流亮起又熄掉，每次换一个地方。 */
  private 画星芒({ 时间, 配置, 是稀有, 手办中心 }: 特效帧): void {
    const 心 = 手办中心();
    for (let 颗 = 0; 颗 < 配置.轨道光点 + 1; 颗 += 1) {
      const 轮 = 时间 / 1.9 + 0.37 * 颗;
      const 角 = Math.PI * (0.85 + 1.3 * 哈希噪声(Math.floor(轮) + 17 * 颗));
      // Brightness is zero where 轮 crosses a whole number, which is when the noise picks a new
      // angle, so the jump is not seen.
      const 亮 = Math.sin(Math.PI * (轮 % 1)) ** 3;
      const 色 = 是稀有 && 颗 % 2 ? '#ffb3e2' : 配置.火花色;
      this.画星(心.x + 0.42 * this.幅宽 * Math.cos(角), 心.y + 0.46 * this.幅宽 * Math.sin(角), 3 + 9 * 亮, 色, 亮);
    }
  }
}
