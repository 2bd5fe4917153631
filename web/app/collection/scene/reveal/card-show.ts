/*
 * Runs the card from the box opening to the figure's entrance. 开始卡片飞行 starts the flight, 帧
 * advances it to a waiting state, 翻面 is accepted only there, and the end of the flip hides the
 * card and calls 蹦出 with its last position. With reduced motion the flight is skipped and the card
 * fades in already waiting. 进入 restarts the phase clock t, so times in 飞 and 翻 count from their
 * own start.
 */
import { MathUtils } from 'three';
import { 震动反馈 } from '../../../shell/native/haptics';
import { 夹, 平滑缓动, 插值, 斜坡, type 路径, 路径取点, 路径缓动, 镜头缓动 } from '../math';
import type { 场景 } from '../scene-state';
import type { 平面点 } from '../types';
import type { 手办登场 } from './figure-show';

const 停处 = { x: 0, y: 0.09 };
const 停时大小 = 1.42;
/** 开盖 0.6 秒时起飞，正好在镜头换成手办取景时停稳：手办不会在盒子的镜头里蹦出来。 */
const 飞行时长 = 2.3;
/** 翻面：转过来，让人看清卡面，再收成一点光。 */
const [转完, 开始收, 收完] = [0.6, 1.45, 1.7];
/** 减少动态时不转，直接换成卡面，停这么久。 */
const 静看时长 = 0.7;

/** 卡片飞出盒子，等人来翻，翻完把手办交出去。 */
export class 卡片登场 {
  模式: 'none' | 'fly' | 'wait' | 'flip' = 'none';
  轨道 = 0;
  private t = 0;
  private d0 = 0;
  private 路径: 路径 = [停处, 停处, 停处, 停处];
  private 闪过 = false;
  private 淡入进度 = 1;
  /** 悬浮着晃动的幅度，0 到 1。 */
  private 悬浮 = 0;
  private readonly 场: 场景;
  private readonly 手办态: 手办登场;

  constructor(场: 场景, 手办态: 手办登场) {
    this.场 = 场;
    this.手办态 = 手办态;
    场.卡.根.visible = false;
    场.卡.设置正面揭示(false);
  }

  开始卡片飞行({ x, y }: 平面点, 深度: number): void {
    const { 卡, 选项, 音效 } = this.场;
    this.d0 = 深度;
    this.路径 = [{ x: x + 0.08, y: y + 0.02 }, { x: 0.95, y: y + 0.62 }, { x: 0.88, y: 0.95 }, 停处];
    卡.根.visible = true;
    if (选项.减少动态) {
      this.淡入进度 = 0;
      return this.停稳();
    }
    this.进入('fly');
    音效.呼啸(0.9);
    震动反馈(18);
  }

  翻面(): void {
    if (this.模式 !== 'wait') return;
    this.进入('flip');
    this.场.选项.界面.显示翻面提示(false);
    this.场.音效.翻牌();
  }

  帧(dt: number): void {
    if (this.模式 === 'none') return;
    this.t += dt;
    const { 卡, 选项, 时间 } = this.场;
    const 在等 = this.模式 === 'wait' && !选项.减少动态;
    // The orbiting lights build up over 0.6 seconds of waiting and drain in 0.2 once the flip
    // starts.
    this.轨道 = 夹(this.轨道 + (在等 ? dt / 0.6 : -dt / 0.2));
    // Capping the step at 1 keeps a long frame from overshooting the target.
    this.悬浮 = 插值(this.悬浮, Number(在等), Math.min(1, 4 * dt));
    this.淡入进度 = 夹(this.淡入进度 + dt / 0.3);
    卡.设置不透明度(this.淡入进度);
    卡.光环参数.uTime.value = 选项.减少动态 ? 0 : 时间;
    if (this.模式 === 'fly') this.飞();
    else if (this.模式 === 'flip') this.翻();
    else this.摆(1, 1, Math.PI);
  }

  private 进入(模式: 卡片登场['模式']): void {
    this.模式 = 模式;
    this.t = 0;
  }

  private 停稳(): void {
    this.进入('wait');
    this.场.选项.界面.显示翻面提示(true);
  }

  private 飞(): void {
    const k = 夹(this.t / 飞行时长);
    // Grows to 0.3 within the first tenth of the flight, then to full size by 95% of it.
    const 大小 = 0.3 * 平滑缓动(夹(k / 0.1)) + 0.7 * 斜坡(0.1, 0.95, k);
    // Spin runs from -5π to π: three full turns, slowing down, and ending with the back towards
    // the viewer.
    this.摆(路径缓动(k), 大小, Math.PI * (1 - 6 * (1 - k) ** 2.2));
    if (k === 1) this.停稳();
  }

  private 翻(): void {
    const { t } = this;
    const { 卡, 选项, 舞台, 档位 } = this.场;
    // 此刻朝着人的还是背面。
    卡.设置正面揭示(true);
    if (选项.减少动态) this.摆(1, 1, 0);
    else {
      const k = 夹(t / 转完);
      // Swells slightly, then from 1.45 seconds shrinks by 80% over a quarter second: at 1.7 the
      // size is 1.05 × 0.2 = 0.21.
      const 大小 =
        (1 + 0.1 * Math.sin(Math.PI * k) + 0.05 * 斜坡(0, 开始收, t)) * (1 - 夹((t - 开始收) / 0.25) ** 2 * 0.8);
      this.摆(1, 大小, Math.PI * (1 + 镜头缓动(k)));
      // At k = 0.5 the spin is 1.5π, so the card is edge-on when the flash hides the change of
      // side.
      if (!this.闪过 && k >= 0.5) this.闪一下(档位.粒子数 / 2);
    }
    if (t < (选项.减少动态 ? 静看时长 : 收完)) return;
    this.进入('none');
    卡.根.visible = false;
    if (!选项.减少动态) {
      const { x, y } = this.场.卡片屏幕位置();
      this.场.特效.火花(档位.粒子数, x, y, 档位.火花色, 0.6);
      this.场.音效.呼啸();
    }
    // Read after 摆 has placed the card this frame, so the figure starts exactly where the card
    // vanished.
    this.手办态.蹦出(舞台.世界转归一化(卡.根.position));
  }

  private 闪一下(火花数: number): void {
    const { 特效, 档位 } = this.场;
    const { x, y } = this.场.卡片屏幕位置();
    this.闪过 = true;
    特效.闪光(x, y, 档位.火花色);
    特效.火花(火花数, x, y, 档位.火花色, 0.7);
    震动反馈(18);
  }

  /** 卡片摆在屏幕上而不是世界里：镜头怎么动、怎么换，它的位置和大小都不变。 */
  private 摆(行程: number, 大小: number, 自旋: number): void {
    const { 卡, 舞台, 选项, 时间 } = this.场;
    const { x, y } = 路径取点(this.路径, 行程);
    const 深度 = 插值(this.d0, 0.82 * 舞台.盒镜头距离(), 行程);
    舞台.归一化坐标转世界(x, y + 0.012 * this.悬浮 * Math.sin(1.6 * 时间), 深度, 卡.根.position);
    卡.根.quaternion.copy(舞台.相机.quaternion);
    // Visible height at a given depth grows with tan(fov / 2), so the scale grows with it. A 30°
    // camera gives 1, a 45° one about 1.55.
    const 视角比 = Math.tan(MathUtils.degToRad(舞台.相机.fov / 2)) / Math.tan(Math.PI / 12);
    卡.根.scale.setScalar(停时大小 * 大小 * 视角比);
    const 途中 = Math.sin(Math.PI * 行程);
    卡.透视层.rotation.set(
      -0.35 * 途中 + 0.06 * this.悬浮 * Math.sin(时间),
      0.16 * this.悬浮 * Math.sin(1.1 * 时间),
      0,
    );
    卡.滚转层.rotation.z = -0.45 * 途中;
    卡.自旋层.rotation.y = 自旋;
    // The sixteenth power makes the halo drop quickly as the card turns: 30° away from flat leaves
    // about a tenth of it.
    const 亮 = 斜坡(0.5, 1, 行程) * this.淡入进度;
    // 光环不跟着转，卡片一侧过来就得熄掉。
    卡.光环参数.uOp.value = 亮 * Math.cos(自旋) ** 16;
    const 像素 = 舞台.归一化转像素(x, y);
    选项.界面.设置光晕(像素.x, 像素.y, 选项.减少动态 ? 0 : 0.8 * 亮);
  }
}
