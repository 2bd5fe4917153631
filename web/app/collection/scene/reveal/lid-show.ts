/*
 * Plays the box opening on one clock, 序列时间, which 开始 sets to zero and 帧 advances. The seal drifts
 * off, the lid swings, light bursts at 0.2 seconds and the card launches at 0.6. The box then
 * fades, and 切到手办镜头 hands stage and camera to the figure, after which 帧 does nothing.
 */
import { Vector3 } from 'three';
import { 夹, 插值, 斜坡, 镜头缓动 } from '../math';
import { type 场景, 设置淡入 } from '../scene-state';
import type { 卡片登场 } from './card-show';

/** 封条飞走，盒盖弹开，光涌出来，卡片起飞；然后盒子退场，镜头留给手办。 */
export class 开盖 {
  已换手办镜头 = false;
  private 序列时间 = -1;
  private 镜头起点: 场景['舞台']['镜头'] | null = null;
  private 开盖状态 = { 光: false, 飞出: false };
  private 飞出封条: { v: Vector3; ph: number } | null = null;
  private readonly 场: 场景;
  private readonly 卡状态: 卡片登场;

  constructor(场: 场景, 卡状态: 卡片登场) {
    this.场 = 场;
    this.卡状态 = 卡状态;
  }

  开始(封条飞走: boolean): void {
    const { 盒, 舞台 } = this.场;
    this.序列时间 = 0;
    // 摇镜头 interpolates from these starting values; using the current camera instead would compound
    // the easing from frame to frame.
    this.镜头起点 = { ...舞台.镜头 };
    if (!封条飞走) return;
    盒.更新封条(1, 0);
    // attach keeps the world transform, so the seal leaves the box without a visible jump and no
    // longer moves with it.
    舞台.场景.attach(盒.封条组);
    this.飞出封条 = { v: new Vector3(0.45, 1.5, 1.1), ph: 0 };
  }

  切到手办镜头(): void {
    const { 舞台, 盒, 档位名 } = this.场;
    this.已换手办镜头 = true;
    盒.组.visible = 盒.封条组.visible = false;
    舞台.镜头模式 = 'fig';
    舞台.设置灯光('fig', 档位名);
    舞台.设置台面模式('fig');
    舞台.台面显示(false);
    this.场.放置相机();
  }

  帧(dt: number): void {
    if (this.已换手办镜头) return;
    this.序列时间 += dt;
    const o = this.序列时间;
    const { 盒, 选项, 淡入盒, 淡入台 } = this.场;
    const 减少 = 选项.减少动态;
    const 还在 = 1 - (减少 ? 斜坡(0.1, 0.5, o) : 斜坡(2.1, 2.9, o));
    this.飘走封条(o, dt);
    this.点灯(o, 还在);
    // 甩过头一点再回来。
    const 差 = 减少 ? 0 : 夹((o - 0.05) / 0.6) - 1;
    // With 差 = -1 the bracket is 1 - 2.1 + 1.1 = 0, so the lid is shut; at 0 it is fully open. In
    // between it peaks about 4.5% past the end. Reduced motion opens it at once.
    盒.盖轴.rotation.x = -1.92 * (1 + 2.1 * 差 ** 3 + 1.1 * 差 ** 2);
    if (!减少) this.摇镜头(镜头缓动(夹(o / 0.6)));
    if (o >= 0.2 && !this.开盖状态.光) this.迸光();
    // Frames rarely land on an exact time, so a threshold plus a flag fires this once.
    if (o >= 0.6 && !this.开盖状态.飞出) {
      this.开盖状态.飞出 = true;
      const 盒口 = this.场.盒口归一化();
      this.卡状态.开始卡片飞行(盒口, 盒口.深度);
    }
    设置淡入(淡入盒, 还在);
    设置淡入(淡入台, 还在);
    // With reduced motion the card launch and this switch can fall in the same frame. The switch
    // has to come second: it changes the camera mode, and the box opening is measured before that.
    if (o >= (减少 ? 0.6 : 2.9)) this.切到手办镜头();
    else this.场.放置相机();
  }

  private 飘走封条(o: number, dt: number): void {
    if (!this.飞出封条) return;
    const { 封条组, 封条材质, 拉环材质 } = this.场.盒;
    this.飞出封条.ph += dt;
    const { v, ph } = this.飞出封条;
    // addScaledVector returns the position itself, so the sideways sway is added to the same
    // vector.
    封条组.position.addScaledVector(v, dt).x += 0.25 * Math.sin(7 * ph) * dt;
    v.setY(v.y - 0.9 * dt).multiplyScalar(Math.exp(-0.8 * dt));
    封条组.rotation.x += 1.4 * dt;
    封条组.rotation.y += 0.7 * dt;
    封条组.rotation.z += (1.9 + 1.2 * Math.sin(9 * ph)) * dt;
    封条材质.opacity = 拉环材质.opacity = 夹(1 - (o - 0.3) / 0.8);
    if (o <= 1.1) return;
    封条组.visible = false;
    this.飞出封条 = null;
  }

  private 点灯(o: number, 还在: number): void {
    const { 盒, 时间, 档位, 选项 } = this.场;
    盒.裂缝光.visible = o < 1.2;
    盒.裂缝加成 = 0.4 * (1 - 斜坡(0, 0.3, o));
    盒.更新裂缝(选项.减少动态 ? 0 : 时间, 1, 档位);
    盒.裂缝光.material.opacity *= (1 - 斜坡(0.5, 1, o)) * 还在;
    const 亮 = 夹((o - 0.1) / 0.4);
    盒.内光材质.opacity = 亮 * 还在;
    盒.光柱.material.opacity = 0.9 * 亮 * 还在;
    盒.光柱.scale.set(0.9 + 0.9 * 亮, 0.8 + 2.8 * 亮, 1);
  }

  private 摇镜头(k: number): void {
    if (!this.镜头起点) return;
    const { 仰角, 方位, 目标高 } = this.镜头起点;
    this.场.舞台.镜头 = { 仰角: 插值(仰角, 0.36, k), 方位: 插值(方位, 0.12, k), 目标高: 插值(目标高, 0.72, k) };
  }

  private 迸光(): void {
    const { 舞台, 特效, 音效, 档位, 档位名, 选项 } = this.场;
    this.开盖状态.光 = true;
    音效.叮(档位名, 1);
    if (选项.减少动态) return;
    const 盒口 = this.场.盒口归一化();
    const { x, y } = 舞台.归一化转像素(盒口.x, 盒口.y);
    特效.火花(档位.粒子数, x, y, 档位.火花色, 0.35, Math.PI);
    // Has to follow 火花 directly: it turns the upward half of that burst downward.
    特效.向下火花翻转();
  }
}
