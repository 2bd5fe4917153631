/*
 * Runs the layers around the box: which are drawn, which one the finger holds and how many may
 * still come off. A press starts a drag on the piece at index 已拆, and moving or lifting decides
 * between peeling and springing back. The last piece may have to wait in 等待最终片 until 角色就绪, which 帧
 * checks. A finished peel comes back through 当揭完, which advances 已拆, spends one of 可拆 and reports
 * to the interface. The lid is left to the director, who reports it through 盒盖拆开.
 */
import { Vector3 } from 'three';
import { 震动反馈 } from '../../../shell/native/haptics';
import { 翻译固定文案 } from '../../boxes/texts';
import type { 布片 } from '../cloth/sheet';
import { 夹, 平滑缓动 } from '../math';
import type { 场景 } from '../scene-state';
import type { 层种类, 层配置, 平面点 } from '../types';
import { 是外壳, 造包装 } from './build';
import { 顶高 } from './geometry';

export type 层组的导演 = 场景 & { 请求开盒一次(): void; 完成最后一片(): void };

export const 拉环范围 = 70;
const 抓点范围 = 78;
export const 相距 = (点: 平面点, x: number, y: number): number => Math.hypot(点.x - x, 点.y - y);

/** 盒子外面一层层的包装：哪些看得见，手指抓的是哪一片，还能拆几层。 */
export class 盒子层组 {
  readonly 序列: readonly 层种类[];
  /**
   * Keyed by the index in 序列, where 0 is the outermost layer.
   */
  readonly 片表: Map<number, 布片>;
  已拆: number;
  可拆: number;
  private readonly 导演: 层组的导演;
  /**
   * Seconds since the turn began, with -1 for idle; 啪时间 works the same way. While the turn runs,
   * presses are swallowed and the ring is not allowed.
   */
  private 旋转时间 = -1;
  private 啪时间 = -1;
  private 等待最终片: 布片 | null = null;
  private 拖动: { 片: 布片; 指针: number } | null = null;
  private 上次提示: string | undefined;
  private 上次显示提示: boolean | undefined;

  constructor(导演: 层组的导演, { 序列, 已拆层数, 可拆层数, 包回 }: 层配置) {
    this.导演 = 导演;
    this.序列 = 序列;
    this.已拆 = 已拆层数;
    this.可拆 = 可拆层数;
    const { 舞台, 盒, 选项 } = 导演;
    const 环境 = {
      相机: 舞台.相机,
      画面尺寸: () => 舞台,
      盒组: 盒.组,
      减少动态: () => 选项.减少动态,
      时间: () => 导演.时间,
    };
    this.片表 = 造包装(环境, 序列, 已拆层数);
    for (const [层号, 片] of this.片表) {
      片.当揭完 = () => this.揭完(层号);
      片.当落定 = () => this.啪();
      // With 起始层号 1 and 层数 3, layers 1, 2 and 3 get 1.7, 1.15 and 0.6 as second argument below.
      if (!包回 || 层号 < 包回.起始层号 || 层号 >= 包回.起始层号 + 包回.层数) continue;
      // 里面的先包。
      片.出现(true, 0.6 + 0.55 * (包回.起始层号 + 包回.层数 - 1 - 层号));
      if (!选项.减少动态) this.旋转时间 = 0;
    }
    this.压住封条(1);
  }

  最后是盒盖(): boolean {
    return this.序列.at(-1) === '盒盖';
  }

  下一层(): 层种类 | undefined {
    return this.序列[this.已拆];
  }

  允许拉环(): boolean {
    return this.下一层() === '盒盖' && this.可拆 > 0 && this.旋转时间 < 0;
  }

  /** 返回真，这一按就不再交给拉环。 */
  指针按下(x: number, y: number, 指针: number): boolean {
    if (this.旋转时间 >= 0 || this.等待最终片) return true;
    if (!this.下一层()) return false;
    if (this.下一层() === '盒盖') {
      if (this.可拆 <= 0 && 相距(this.导演.拉环屏幕(), x, y) <= 拉环范围) this.拒绝();
      // With chances left this returns false, so the press goes on to the ring; with none left it
      // is swallowed, even away from the ring.
      return this.可拆 <= 0;
    }
    const 片 = this.片表.get(this.已拆);
    if (片?.状态 !== 'idle') return true;
    if (相距(片.抓点屏幕(), x, y) > 抓点范围) return false;
    if (this.可拆 <= 0) return this.拒绝();
    片.轻拽提示 = false;
    片.开始(x, y);
    this.拖动 = { 片, 指针 };
    this.导演.音效.开始嘶声();
    this.抓住();
    return true;
  }

  指针移动(x: number, y: number, 指针: number): boolean {
    // Without a drag the left side is undefined, so a stray pointer falls out here as well as a
    // second finger.
    if (this.拖动?.指针 !== 指针) return false;
    const { 片 } = this.拖动;
    片.拖动(x, y);
    this.导演.音效.设置嘶声(夹(Math.abs(片.速度()) / 4, 0, 0.3));
    if (片.应自动揭走()) this.决定揭走(片);
    return true;
  }

  指针抬起(指针: number): boolean {
    if (this.拖动?.指针 !== 指针) return false;
    const { 片 } = this.拖动;
    // 片 was taken out first because 松手 clears 拖动.
    this.松手();
    if (片.将揭走()) this.决定揭走(片);
    else 片.放手弹回();
    return true;
  }

  /** 不用手指：直接揭走下一片。轮到盒盖而且能拉时返回假，那是导演的事。 */
  代为揭走(): boolean {
    if (this.允许拉环()) return false;
    if (this.可拆 <= 0) return this.拒绝();
    const 片 = this.片表.get(this.已拆);
    if (this.旋转时间 >= 0 || this.等待最终片 || 片?.状态 !== 'idle') return true;
    this.抓住();
    this.决定揭走(片);
    return true;
  }

  盒盖拆开(): void {
    // Set before 通知, which reads 已拆 for its report.
    this.已拆 = this.序列.length;
    this.通知(this.序列.length - 1);
  }

  取消等待(): void {
    (this.等待最终片 ?? this.拖动?.片)?.放手弹回();
    this.等待最终片 = null;
    this.松手();
  }

  啪(): void {
    if (!this.导演.选项.减少动态) this.啪时间 = 0;
    this.冒火花(0.6, 6);
    this.导演.音效.点击();
    震动反馈(10);
  }

  帧(dt: number): void {
    const { 导演 } = this;
    // Runs before the stage check so that the pieces are also hidden once the box stage is over.
    this.更新可见();
    if (!导演.是盒阶段()) return;
    this.转动与压扁(dt);
    // The cap stops a long frame from overshooting: dt = 0.016 covers 14.4% of the way, dt = 0.2
    // all of it.
    this.压住封条(Math.min(1, 9 * dt));
    const 该轻拽 = this.闲着() && 导演.时间 > 0.6;
    for (const [层号, 片] of this.片表) {
      片.轻拽提示 = 该轻拽 && 层号 === this.已拆;
      if (片.组.visible) 片.更新(dt);
    }
    if (!this.等待最终片 || !导演.角色就绪) return;
    导演.选项.界面.设置等待(false);
    this.揭走片(this.等待最终片);
    this.等待最终片 = null;
  }

  更新界面(): void {
    const { 导演 } = this;
    const { 界面 } = 导演.选项;
    const [下一层, 片] = [this.下一层(), this.片表.get(this.已拆)];
    const 在撕封条 = Boolean(导演.自动撕 ?? 导演.拖撕);
    const 抓处 = 下一层 === '盒盖' ? 导演.拉环屏幕() : 片?.状态 === 'idle' ? 片.抓点屏幕() : null;
    界面.放置撕环提示(this.闲着() && !在撕封条 && 导演.时间 > 0.5 ? 抓处 : null);

    const 提示 = this.提示文字(下一层);
    // The interface is touched on a change only. Both remembered values start as undefined, so the
    // first call always sets them.
    if (提示 !== this.上次提示) 界面.设置提示文字(提示);
    this.上次提示 = 提示;

    const 显示 = Boolean(下一层) && this.旋转时间 < 0 && 片?.状态 !== 'drag' && 片?.状态 !== 'go' && !在撕封条;
    if (显示 !== this.上次显示提示) 界面.显示撕封条提示(显示);
    this.上次显示提示 = 显示;
  }

  释放(): void {
    for (const 片 of this.片表.values()) 片.释放();
    this.片表.clear();
  }

  private 闲着(): boolean {
    return this.可拆 > 0 && this.旋转时间 < 0 && !this.拖动 && !this.等待最终片 && !this.导演.自动撕;
  }

  private 提示文字(下一层: 层种类 | undefined): string {
    if (!下一层) return '';
    if (this.可拆 <= 0) return 翻译固定文案('拆层提示没机会');
    return 翻译固定文案(下一层 === '盒盖' && this.导演.盒.金色盒 ? '拆层提示金环' : `拆层提示${下一层}`);
  }

  private 拒绝(): true {
    this.导演.选项.界面.提示晃动();
    震动反馈(8);
    return true;
  }

  private 是最后一片(): boolean {
    return this.已拆 === this.序列.length - 1;
  }

  private 抓住(): void {
    this.导演.选项.界面.开始拆层();
    震动反馈(8);
    if (this.是最后一片()) this.导演.请求开盒一次();
  }

  private 松手(): void {
    this.拖动 = null;
    this.导演.音效.停嘶声();
  }

  private 决定揭走(片: 布片): void {
    this.松手();
    // Only the last piece waits, since it uncovers what needs 角色就绪; earlier layers peel at once.
    if (!this.是最后一片() || this.导演.角色就绪) return this.揭走片(片);
    this.等待最终片 = 片;
    this.导演.选项.界面.设置等待(true);
  }

  private 揭走片(片: 布片): void {
    片.轻拽提示 = false;
    片.揭走();
    this.导演.音效.呼啸(0.7);
    震动反馈(16);
  }

  private 揭完(层号: number): void {
    // The maximum keeps 已拆 from going backwards if an inner piece finishes before an outer one.
    this.已拆 = Math.max(this.已拆, 层号 + 1);
    this.导演.音效.停嘶声();
    this.冒火花(0.55, 10);
    this.通知(层号);
    if (层号 === this.序列.length - 1) this.导演.完成最后一片();
  }

  private 通知(序号: number): void {
    this.可拆 = Math.max(0, this.可拆 - 1);
    const { 序列, 已拆, 可拆 } = this;
    const 层 = 序列[序号] ?? '盒盖';
    this.导演.选项.界面.拆掉一层({ 序号, 层, 是最后一层: 序号 === 序列.length - 1, 已拆, 总层数: 序列.length, 可拆 });
  }

  private 冒火花(高度: number, 个数: number): void {
    const { 选项, 舞台, 盒, 特效, 档位 } = this.导演;
    if (选项.减少动态) return;
    const { x, y } = 舞台.世界转像素(盒.组.localToWorld(new Vector3(0, 顶高 * 高度, 0)));
    特效.火花(个数, x, y, 档位.火花色, 0.5);
  }

  /** 被盖住的不画。盖着它的那层一动就得画出来，不然撕开的口子里是空的。 */
  private 更新可见(): void {
    // The walk goes from outside in, and both flags are updated after a layer's own visibility is
    // set, so a layer can be hidden only by those outside it. Paper and foil hide everything
    // inside while at rest; a ribbon hides just the wax seal, until it is leaving.
    let [包着, 压着] = [false, false];
    for (let 层号 = 0; 层号 < this.序列.length; 层号 += 1) {
      const 片 = this.片表.get(层号);
      if (!片) continue;
      const 在动 = 片.状态 !== 'idle';
      片.组.visible = this.导演.是盒阶段() && 片.可见 && (在动 || !(包着 || (压着 && 片.类型 === '火漆印')));
      包着 ||= !在动 && (片.类型 === '包装纸' || 片.类型 === '锡纸袋');
      压着 ||= 片.类型 === '丝带' && 片.状态 !== 'go' && 片.状态 !== 'gone';
    }
  }

  /** 外面还包着东西时，翘起的封条头被压平，不会戳出来。 */
  private 压住封条(k: number): void {
    const 包着 = this.序列.some((种类, 层号) => 层号 >= this.已拆 && 是外壳(种类));
    const { scale } = this.导演.盒.封条组;
    scale.y += ((包着 ? 0.08 : 1) - scale.y) * (this.导演.选项.减少动态 ? 1 : k);
  }

  private 转动与压扁(dt: number): void {
    const { 组 } = this.导演.盒;
    if (this.旋转时间 >= 0) {
      this.旋转时间 += dt;
      const k = 夹(this.旋转时间 / 1.1);
      组.rotation.y = (1 - 平滑缓动(k)) * 2 * Math.PI;
      if (k === 1) this.旋转时间 = -1;
    }
    if (this.啪时间 >= 0) {
      this.啪时间 += dt;
      const k = 夹(this.啪时间 / 0.3);
      // s is zero at both ends, so the scale returns to 1. Halfway it is 0.8, giving 1.032 in
      // width and 0.952 in height.
      const s = Math.sin(k * Math.PI) * (1 - 0.4 * k);
      组.scale.set(1 + 0.04 * s, 1 - 0.06 * s, 1 + 0.04 * s);
      if (k === 1) this.啪时间 = -1;
    }
    // Done before the pieces update, so they can work from this frame's pose.
    组.updateMatrixWorld();
  }
}
