/*
 * Flies the figure from the card's last position to the stage, then lets the user spin it. 蹦出
 * switches from off to burst, 飞落 runs the flight from t, and 站定 resets t and switches to idle,
 * where 站着 handles rotation. Pointer events only start a drag in idle. 尾迹 exposes the flight's
 * path, clock and easing so the 2D layer can rebuild earlier positions.
 */
import { Vector3 } from 'three';
import { 震动反馈 } from '../../../shell/native/haptics';
import type { 特效帧 } from '../effects';
import { 夹, 平滑缓动, 插值, 斜坡, type 路径, 路径取点, 路径缓动 } from '../math';
import { type 场景, 设置淡入 } from '../scene-state';
import type { 平面点 } from '../types';

export const 手办起始转角 = -0.25;
const 手办自转速度 = 0.45;
const 原点 = new Vector3();

/** 手办从卡片里蹦出来，落到台上，然后任人转着看。 */
export class 手办登场 {
  模式: 'off' | 'burst' | 'idle' = 'off';
  界面 = false;
  转速 = 0;
  private t = 0;
  private 叮过 = false;
  private 起处 = { x: 0, y: 0, 深度: 0 };
  private 点: 路径 | null = null;
  private 转拖: { id: number; x: number; t: number } | null = null;
  private 自转系数 = 0;
  private 尾迹强度 = 0;
  private readonly 场: 场景;

  constructor(场: 场景) {
    this.场 = 场;
    const { 根, 转轴, 光点 } = 场.手办;
    根.visible = 光点.visible = false;
    转轴.rotation.y = 手办起始转角;
  }

  蹦出(起处: 平面点 & { 深度: number }): void {
    this.模式 = 'burst';
    this.起处 = 起处;
    this.场.手办.根.visible = true;
  }

  帧(dt: number): void {
    if (this.模式 === 'off') return;
    this.t += dt;
    this.场.手办.着色参数.uTime.value = this.场.时间;
    if (this.模式 === 'burst') this.飞落();
    else this.站着(dt);
  }

  尾迹(): 特效帧['尾迹'] {
    // Strength reaches 0 at 1.5 seconds, so no trail is drawn once 站定 has reset t.
    if (!this.点 || this.尾迹强度 <= 0) return null;
    const 转像素 = (nx: number, ny: number) => this.场.舞台.归一化转像素(nx, ny);
    return { 路径: this.点, t: this.t, 强度: this.尾迹强度, 位置进度: 路径缓动, 转像素 };
  }

  按下({ pointerId, clientX, timeStamp }: PointerEvent): void {
    if (this.模式 !== 'idle') return;
    this.转拖 = { id: pointerId, x: clientX, t: timeStamp };
    this.转速 = 0;
  }

  移动({ pointerId, clientX, timeStamp }: PointerEvent): void {
    if (this.转拖?.id !== pointerId) return;
    const 角 = 0.016 * (clientX - this.转拖.x);
    // At least one millisecond, so two events with the same timestamp do not divide by zero.
    const 秒 = Math.max(1, timeStamp - this.转拖.t) / 1000;
    this.场.手办.转轴.rotation.y += 角;
    // Blends the old speed with the new sample. From rest, 10 pixels in 16 ms is 0.16 rad, or 10
    // rad/s, and sets 4; the limit is 9 either way.
    this.转速 = 夹(0.6 * this.转速 + (0.4 * 角) / 秒, -9, 9);
    this.转拖 = { id: pointerId, x: clientX, t: timeStamp };
  }

  抬起({ pointerId, timeStamp }: PointerEvent): void {
    if (this.转拖?.id !== pointerId) return;
    // 停了一下才松手，就不是在甩。
    if (timeStamp - this.转拖.t > 90) this.转速 = 0;
    this.转拖 = null;
  }

  private 飞落(): void {
    const { t, 起处 } = this;
    const { 舞台, 手办, 选项, 淡入台 } = this.场;
    const 减少 = 选项.减少动态;
    const 到了 = t >= (减少 ? 0.6 : 1.5);
    const o = 减少 ? 1 : 夹(t / 1.5);
    const s = 路径缓动(o);
    // 落点每帧现算：半路转了屏幕也落得准。
    const 落点 = 舞台.世界转归一化(原点);
    this.点 = [起处, { x: -1.1, y: 起处.y + 0.45 }, { x: 0.55, y: 落点.y + 0.65 }, 落点];
    const 此处 = 路径取点(this.点, s);
    // The landed figure gets the exact origin, not one that went through screen coordinates and
    // back.
    if (o >= 1) 手办.根.position.copy(原点);
    else 舞台.归一化坐标转世界(此处.x, 此处.y, 插值(起处.深度, 落点.深度, s), 手办.根.position);
    手办.根.scale.setScalar(0.28 + 0.72 * 平滑缓动(o));
    // Starts one and a half turns ahead and unwinds to the resting angle.
    手办.转轴.rotation.y = 手办起始转角 + 3 * Math.PI * (1 - o) ** 2.2;
    const 像素 = 舞台.归一化转像素(此处.x, 此处.y);
    // Must follow the position and scale updates above, because 对准剪影 reads both from 根.
    if (this.场.档位名 === 'hidden' && !减少) this.剪影显形(像素);
    this.尾迹强度 = 减少 ? 0 : 1 - 斜坡(0.55, 1.5, t);
    // 不飞的时候一上来就站在台上，台子不能晚到。
    设置淡入(淡入台, 减少 ? 1 : 斜坡(0.85, 1.5, t));
    舞台.台面显示(减少 || t >= 0.85);
    选项.界面.设置光晕(像素.x, 像素.y - 40, 减少 ? 0 : 0.9 * 斜坡(0.1, 0.9, t));
    if (!this.界面 && t >= (减少 ? 0.4 : 1.3)) {
      this.界面 = true;
      选项.界面.显示收藏界面(true);
    }
    // Kept last, since 站定 sets t to 0 and the steps above still work with this frame's flight.
    if (到了) this.站定();
  }

  private 剪影显形({ x, y }: 平面点): void {
    const { 手办, 音效, 特效, 档位 } = this.场;
    手办.对准剪影();
    手办.着色参数.uSil.value = 1;
    手办.着色参数.uReveal.value = 斜坡(0.3, 0.7, this.t);
    if (this.叮过 || this.t < 0.3) return;
    this.叮过 = true;
    音效.叮('hidden', 3);
    震动反馈([30, 30, 50]);
    特效.火花(16, x, y, 档位.火花色, 0.5);
  }

  private 站定(): void {
    const { 手办, 选项, 音效 } = this.场;
    this.模式 = 'idle';
    // Restarting t also lets 站着 fade the points of light in over the first idle second.
    this.t = 手办.着色参数.uSil.value = 0;
    手办.着色参数.uReveal.value = 1;
    手办.光点.visible = !选项.减少动态;
    音效.咕咚();
  }

  private 站着(dt: number): void {
    const { 手办, 选项, 时间 } = this.场;
    if (this.转拖) {
      // Dragging and coasting both reset the automatic turn, so it eases in again from zero.
      this.自转系数 = 0;
    } else if (Math.abs(this.转速) > 0.05) {
      手办.转轴.rotation.y += this.转速 * dt;
      // A flick of 4 rad/s falls to the 0.05 threshold after about 2 seconds; then the automatic
      // turn builds up over 1.2.
      this.转速 *= Math.exp(-2.2 * dt);
      this.自转系数 = 0;
    } else {
      this.转速 = 0;
      this.自转系数 = Math.min(1, this.自转系数 + dt / 1.2);
      if (!选项.减少动态) 手办.转轴.rotation.y += 手办自转速度 * 斜坡(0, 1, this.自转系数) * dt;
    }
    手办.更新光点(时间);
    手办.光点.material.opacity = 夹(this.t);
    const { x, y } = this.场.手办中心屏幕();
    选项.界面.设置光晕(x, y, 选项.减少动态 ? 0 : 1);
  }
}
