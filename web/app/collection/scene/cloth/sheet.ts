/*
 * Turns finger movement and elapsed time into the behaviour of one wrapping layer, as a state
 * machine on top of the cloth solver. Pointer calls set a target for the grabbed corner and choose
 * the state; the frame update then sets radius, damping and forces for that state, runs whole
 * solver steps and flags positions and normals for upload. The mesh attribute wraps the solver's
 * own position array, so the two always agree. A pull goes through 开始, 拖动 and 松手 in that order,
 * and the resulting flight or return only progresses through 更新.
 */
import {
  BufferAttribute,
  type BufferGeometry,
  DynamicDrawUsage,
  Group,
  type Object3D,
  type PerspectiveCamera,
  Vector3,
} from 'three';
import { 哈希噪声, 夹, 插值, 斜坡 } from '../math';
import { 释放节点 } from '../resources';
import type { 层种类, 平面点 } from '../types';
import type { 手感 } from './feel';
import { 布料, 步长, type 距离场 } from './solver';
import { 重算法线 } from './topology';

export type 布片环境 = {
  相机: PerspectiveCamera;
  画面尺寸(): { 宽: number; 高: number };
  盒组: Object3D;
  减少动态(): boolean;
  时间(): number;
};

export type 布片配置 = {
  类型: 层种类;
  手感: 手感;
  几何: BufferGeometry;
  抓点: number;
  距离场: 距离场;
  /** 把片的透明度和揉皱画到材质上。 */
  外观(片: 布片): void;
};

/**
 * Scratch vectors shared by all sheets. 手指世界 overwrites 乙 and 视向, so callers may pass 甲 as its
 * output but must not keep values in the other two across the call.
 */
const [甲, 乙, 视向] = [new Vector3(), new Vector3(), new Vector3()];

/** 盒子上的一层包装：贴着、被拉着、弹回、飞走，或者重新落回盒上。 */
export class 布片 extends 布料 {
  readonly 类型: 层种类;
  readonly 组 = new Group();
  状态: 'idle' | 'drag' | 'back' | 'go' | 'appear' | 'gone' = 'idle';
  可见 = true;
  轻拽提示 = false;
  透明度 = 1;
  揉皱显示 = 0;
  拉出 = 0;
  当揭完: (() => void) | undefined;
  当落定: (() => void) | undefined;
  private t = 0;
  /**
   * Time received but not yet spent on a whole solver step.
   */
  private 累积 = 0;
  private 起始半径 = 0;
  private 速度值 = 0;
  private 上次移动 = 0;
  /**
   * Remembers that the idle hint has lifted the corner, so it is let back once when the hint goes
   * off.
   */
  private 曾轻拽 = false;
  private readonly 环境: 布片环境;
  private readonly 配置: 布片配置;
  private readonly 索引: ArrayLike<number>;
  private readonly 位置属性: BufferAttribute;
  private readonly 法线属性: BufferAttribute;
  private readonly 外推方向: Vector3;
  private readonly 飞速 = new Vector3();
  private readonly 手指起点 = new Vector3();
  private readonly 抓点世界 = new Vector3();

  constructor(环境: 布片环境, 配置: 布片配置) {
    const { 几何 } = 配置;
    // The base constructor reads both arrays at once, so these checks have to come before super.
    if (!几何.hasAttribute('position')) throw new Error('包装片缺少顶点');
    if (!几何.index) throw new Error('包装片缺少索引');
    super(几何.getAttribute('position').array, 几何.index.array, 配置.抓点, 配置.手感, 配置.距离场);
    this.环境 = 环境;
    this.配置 = 配置;
    this.类型 = 配置.类型;
    this.索引 = 几何.index.array;
    this.位置属性 = new BufferAttribute(this.p, 3).setUsage(DynamicDrawUsage);
    this.法线属性 = new BufferAttribute(new Float32Array(this.p.length), 3).setUsage(DynamicDrawUsage);
    几何.setAttribute('position', this.位置属性).setAttribute('normal', this.法线属性);
    // Points from the box's middle axis at height 0.65 towards the grab point. It serves as the
    // pull direction when no finger supplies one.
    this.外推方向 = this.抓点静止位置
      .clone()
      .sub(甲.set(0, 0.65, 0))
      .normalize();
    环境.盒组.add(this.组);
    this.上传();
  }

  速度(): number {
    return this.速度值;
  }

  设置可见(可见: boolean): void {
    this.可见 = this.组.visible = 可见;
  }

  /** 手指落在过抓点、正对镜头的平面上的哪一点。 */
  手指世界(x: number, y: number, 出: Vector3): Vector3 {
    const { 相机 } = this.环境;
    const { 宽, 高 } = this.环境.画面尺寸();
    出.set((x / 宽) * 2 - 1, 1 - (2 * y) / 高, 0.5).unproject(相机);
    // This also fills 视向, which the next line needs. Depth along the view axis divided by the
    // cosine gives the length of the ray: depth 100 at cosine 0.5 is 200. A ray that never meets
    // the plane in front gets length 0 and yields the camera position.
    const 夹角 = 出.sub(相机.position).normalize().dot(相机.getWorldDirection(视向));
    const 远 = 夹角 > 1e-6 ? 乙.subVectors(this.抓点世界, 相机.position).dot(视向) / 夹角 : 0;
    return 出.multiplyScalar(远).add(相机.position);
  }

  抓点屏幕(): 平面点 {
    const { 宽, 高 } = this.环境.画面尺寸();
    this.环境.盒组.localToWorld(甲.fromArray(this.p, 3 * this.配置.抓点)).project(this.环境.相机);
    return { x: ((甲.x + 1) / 2) * 宽, y: ((1 - 甲.y) / 2) * 高 };
  }

  开始(x: number, y: number): void {
    // The grab point's world position must be set first, because 手指世界 intersects the plane through
    // it.
    this.环境.盒组.localToWorld(this.抓点世界.copy(this.抓点静止位置));
    this.手指世界(x, y, this.手指起点);
    this.进入('drag');
    this.恢复手感();
    this.拉出 = this.速度值 = 0;
    this.目标.copy(this.抓点静止位置);
    this.记忆 = this.手感.拖动记忆;
    this.按住 = true;
  }

  拖动(x: number, y: number): void {
    if (this.状态 !== 'drag') return;
    // Only the finger's movement since the press is applied, so a press beside the corner does not
    // make it jump. The result is converted to box coordinates before being limited to 拉满.
    const 位移 = this.环境.盒组.worldToLocal(this.手指世界(x, y, 甲).sub(this.手指起点).add(this.抓点世界));
    位移.sub(this.抓点静止位置).clampLength(0, this.手感.拉满);
    const 现在 = performance.now();
    const dt = Math.max(0.001, (现在 - (this.上次移动 || 现在 - 16)) / 1000);
    // Averages the old speed with the new outward speed, so it must run before 拉出 is overwritten.
    // From rest, 0.1 units in 10 ms gives 0.5 × 0.1 / 0.01 = 5.
    this.速度值 = 0.5 * this.速度值 + (0.5 * (位移.length() - this.拉出)) / dt;
    this.上次移动 = 现在;
    this.拉出 = 位移.length();
    this.目标.addVectors(this.抓点静止位置, 位移);
  }

  将揭走(): boolean {
    const { 拉满, 阈值, 甩速阈值 } = this.手感;
    // A fast outward flick lowers the bar to 45%: a threshold of 0.6 becomes 0.27.
    return this.状态 === 'drag' && this.拉出 / 拉满 > (this.速度值 > 甩速阈值 ? 0.45 * 阈值 : 阈值);
  }

  应自动揭走(): boolean {
    return this.状态 === 'drag' && this.拉出 / this.手感.拉满 > this.手感.自动阈值;
  }

  松手(): 'none' | 'go' | 'back' {
    if (this.状态 !== 'drag') return 'none';
    // Must be read before the state changes, since the answer is false outside a drag.
    const 揭走 = this.将揭走();
    if (揭走) this.揭走();
    else this.弹回();
    return 揭走 ? 'go' : 'back';
  }

  放手弹回(): void {
    if (this.状态 === 'drag') this.弹回();
  }

  揭走(): void {
    if (this.状态 === 'go') return;
    const { 手感: 感, 飞速 } = this;
    // An idle sheet has no pull, so a small outward one is made up to give the flight a direction.
    if (this.状态 === 'idle') this.目标.copy(this.抓点静止位置).addScaledVector(this.外推方向, 0.15);
    飞速.subVectors(this.目标, this.抓点静止位置).setY(0);
    // A sideways pull shorter than 0.01 is too small to give a direction.
    if (飞速.lengthSq() < 1e-4) 飞速.copy(this.外推方向).setY(0);
    飞速.setLength(感.飞走速度).setY(感.飞走上扬);
    this.进入('go');
    // A sheet taken straight from idle has radius 0 and would start fully glued down.
    this.起始半径 = Math.max(this.半径, 感.基础半径);
    this.记忆 = 0;
    // With reduced motion nothing is held: the sheet goes back to rest and 更新飞走 only fades it.
    this.按住 = !this.环境.减少动态();
    if (this.按住) return;
    this.目标.copy(this.抓点静止位置);
    this.复位();
  }

  弹回(): void {
    this.按住 = false;
    if (this.环境.减少动态()) return this.歇下();
    this.进入('back');
    this.记忆 = this.手感.回弹记忆;
    this.阻尼 = this.手感.回弹阻尼;
  }

  复位(): void {
    this.p.set(this.静止);
    // The solver reads velocity as p minus q, so resetting p alone would fling the sheet on the
    // next step.
    this.q.set(this.静止);
    this.钉权.fill(1);
    this.半径 = this.揉皱显示 = 0;
    this.皱缩 = 1;
    this.上传();
  }

  隐藏(): void {
    this.状态 = 'gone';
    this.设置可见(false);
  }

  出现(动画: boolean, 延迟 = 0): void {
    this.设置可见(true);
    this.恢复手感();
    this.按住 = false;
    this.记忆 = this.飘动 = 0;
    this.歇下();
    this.设透明(动画 ? 0 : 1);
    // 歇下 has just set idle, so the new state must follow it. A negative start time postpones the
    // end by the delay.
    if (动画) this.进入('appear', -延迟);
  }

  设透明(值: number): void {
    this.透明度 = 值;
    this.配置.外观(this);
  }

  设揉皱(值: number): void {
    this.揉皱显示 = 值;
    this.配置.外观(this);
  }

  更新(dt: number): void {
    if (!this.可见) return;
    if (this.状态 === 'idle') return this.更新静止(dt);
    if (this.状态 === 'drag') return this.更新拖动(dt);
    this.t += dt;
    if (this.状态 === 'back') this.更新弹回(dt);
    else if (this.状态 === 'go') this.更新飞走(dt);
    else if (this.状态 === 'appear') this.更新出现();
  }

  释放(): void {
    释放节点(this.组);
    this.配置.几何.dispose();
  }

  private 进入(状态: 布片['状态'], t = 0): void {
    this.状态 = 状态;
    this.t = t;
  }

  private 歇下(): void {
    this.状态 = 'idle';
    this.曾轻拽 = false;
    this.复位();
  }

  private 恢复手感(): void {
    this.阻尼 = this.手感.阻尼;
    this.重力 = this.手感.重力;
    this.皱缩 = 1;
    this.加速度.set(0, 0, 0);
  }

  private 更新静止(dt: number): void {
    const 感 = this.手感;
    if (this.轻拽提示 && !this.环境.减少动态()) {
      this.半径 = 插值(this.半径, 感.基础半径, Math.min(1, 12 * dt));
      this.按住 = this.曾轻拽 = true;
      this.记忆 = 感.轻拽记忆;
      // The lift swings between 0.24 and 1 times 轻拽高度.
      const 抬起 = 感.轻拽高度 * (0.62 + 0.38 * Math.sin(3.2 * this.环境.时间()));
      this.目标.copy(this.抓点静止位置).addScaledVector(this.外推方向, 抬起);
      this.跑(dt);
    } else if (this.曾轻拽) {
      this.曾轻拽 = false;
      this.弹回();
    }
    this.设透明(1);
    this.设揉皱(0);
  }

  private 更新拖动(dt: number): void {
    const 感 = this.手感;
    this.半径 = 插值(this.半径, 感.基础半径 + this.拉出 * 感.半径增益, Math.min(1, 18 * dt));
    this.按住 = true;
    this.设揉皱(0.35 * 夹(this.拉出 / 感.拉满));
    this.跑(dt);
  }

  private 更新弹回(dt: number): void {
    const { 回弹停顿, 回弹速度 } = this.手感;
    // Points beyond the radius are pinned, so shrinking it glues the sheet down from the far side
    // towards the grab point.
    if (this.t > 回弹停顿) this.半径 = Math.max(0, this.半径 - dt * 回弹速度);
    this.设揉皱(Math.max(0, 0.3 - this.t));
    this.跑(dt);
    // The extra 0.1 s keeps a sheet whose radius is already 0 from settling at once. Settling then
    // removes whatever offset is left.
    if (this.半径 <= 0.001 && this.t > 回弹停顿 + 0.1) this.歇下();
  }

  private 更新飞走(dt: number): void {
    const { t, 手感: 感 } = this;
    if (this.环境.减少动态()) {
      this.设透明(1 - 夹(t / 0.3));
      if (t >= 0.3) this.结束();
      return;
    }
    this.半径 = this.起始半径 + 感.飞走扫掠 * t;
    // The corner is carried along the flight velocity during the pause, then let go to move under
    // the forces alone.
    this.按住 = t < 感.飞走停顿;
    if (this.按住) this.目标.addScaledVector(this.飞速, dt);
    this.加速度.copy(this.飞速).multiplyScalar(斜坡(0.05, 0.35, t) * 感.飞走加速);
    this.皱缩 = 插值(1, 感.皱缩到, 斜坡(0.3 * 感.飞走停顿, 感.飞走停顿 + 0.3, t));
    this.聚拢力 = 感.聚拢 * 斜坡(0.1, 0.45, t);
    this.飘动 = 感.飘动 * 斜坡(0.1, 0.4, t);
    this.重力 = 0.3 * 感.重力;
    this.阻尼 = 0.975;
    this.设揉皱(斜坡(0, 0.5, t));
    this.设透明(1 - 斜坡(感.淡出起, 感.淡出止, t));
    // The gathering force pulls towards this centre, so it has to be current before the steps run.
    this.更新质心();
    this.跑(dt);
    if (t >= 感.淡出止) this.结束();
  }

  private 结束(): void {
    this.加速度.set(0, 0, 0);
    this.聚拢力 = 0;
    this.隐藏();
    this.复位();
    // Called last, when the sheet is already hidden and reset, so the callback may make it appear
    // again without being overwritten.
    this.当揭完?.();
  }

  private 更新出现(): void {
    const 减少 = this.环境.减少动态();
    if (!减少) this.出现姿态(this.t);
    this.设透明(减少 ? 夹(this.t / 0.4) : 斜坡(0, 0.22, this.t));
    if (this.t < (减少 ? 0.4 : this.手感.出现延迟 + this.手感.出现时长)) return;
    this.歇下();
    this.设透明(1);
    this.当落定?.();
  }

  /** 张开着从上面罩下来：盒顶先贴上，盒底最后。 */
  private 出现姿态(T: number): void {
    const 感 = this.手感;
    let 合计 = 0;
    for (let i = 0; i < this.点数; i += 1) {
      const { x, y, z } = 甲.fromArray(this.静止, 3 * i);
      // 0 from height 1.3 upwards and 1 at the bottom, so lower points start later by up to 出现延迟.
      const 低 = 1 - 夹(y / 1.3);
      // Falls from 1 to 0 with a cubic ease: halfway through, 0.5³ = 0.125 of the offset remains.
      const u = (1 - 夹((T - 感.出现延迟 * 低 - 0.06 * 哈希噪声(i)) / 感.出现时长)) ** 3;
      const 张开 = 1 + 感.出现张开 * u * (1 + 0.8 * 低);
      this.p[3 * i] = x * 张开 + 0.05 * u * Math.sin(12.9 * i + 13 * T);
      this.p[3 * i + 1] = y + u * 感.出现上抬 + 0.03 * u * Math.sin(7.3 * i + 11 * T);
      this.p[3 * i + 2] = z * 张开 + 0.05 * u * Math.sin(4.1 * i + 12 * T);
      合计 += u;
    }
    this.q.set(this.p);
    this.设揉皱(夹((1.6 * 合计) / this.点数));
    this.上传();
  }

  /** 卡住的页面不补课：一帧最多三步。 */
  private 跑(dt: number): void {
    this.时刻 = this.t + this.环境.时间();
    // Time short of a whole step carries over to the next frame. The tolerance keeps rounding from
    // swallowing the third step of a full 0.05 s.
    for (this.累积 = Math.min(this.累积 + dt, 0.05); this.累积 >= 步长 - 1e-9; this.累积 -= 步长) {
      this.更新钉权();
      this.步进();
    }
    this.上传();
  }

  private 上传(): void {
    重算法线(this.p, this.索引, this.法线属性.array as Float32Array);
    this.位置属性.needsUpdate = this.法线属性.needsUpdate = true;
  }
}
