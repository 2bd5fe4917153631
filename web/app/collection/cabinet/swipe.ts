/*
 * Turns pointer drags into a position along a row of cabinets. 按下, 移动 and 松开 follow the finger and
 * choose a target at most one cabinet from the anchor; 步进 then springs towards it until it returns
 * true. Position runs against the finger: dragging left raises it.
 */
import { 夹 } from '../scene/math';

const 起拖距离 = 8;
/** 每毫秒多少像素算是甩了一下。 */
const 甩动速度 = 0.35;
const 过半 = 0.3;
const 子步 = 0.008;

/** 一排柜子滑到了哪里；位置的单位是柜子的序号。 */
export class 展柜滑动 {
  位置 = 0;
  速度 = 0;
  目标 = 0;
  动画中 = false;
  按住中 = false;
  拖动中 = false;
  private 起点 = { x: 0, y: 0 };
  private 起点位置 = 0;
  private 锚点 = 0;
  private 样本们: { 时间: number; x: number }[] = [];
  private readonly 最大序号: () => number;
  private readonly 间距: () => number;

  constructor(最大序号: () => number, 间距: () => number) {
    this.最大序号 = 最大序号;
    this.间距 = 间距;
  }

  橡皮(位置: number): number {
    const 界内 = this.界内(位置);
    // Past the ends, 30% of the excess remains: −1 becomes −0.3.
    return 界内 + 0.3 * (位置 - 界内);
  }

  按下(x: number, y: number, 时间: number): void {
    this.按住中 = true;
    this.拖动中 = false;
    this.动画中 = false;
    this.速度 = 0;
    this.起点 = { x, y };
    this.起点位置 = this.位置;
    this.锚点 = Math.round(this.位置);
    this.样本们 = [{ 时间, x }];
  }

  移动(x: number, y: number, 时间: number): '忽略' | '开始拖动' | '拖动中' {
    if (!this.按住中) return '忽略';
    const 刚开始 = !this.拖动中;
    if (刚开始) {
      const 横 = Math.abs(x - this.起点.x);
      if (横 <= 起拖距离 || 横 <= Math.abs(y - this.起点.y)) return '忽略';
      this.拖动中 = true;
      // Restarts the drag here so that the cabinet does not jump by the threshold distance.
      this.起点.x = x;
      this.起点位置 = this.位置;
      this.样本们 = [];
    }
    this.位置 = this.橡皮(this.起点位置 - (x - this.起点.x) / this.间距());
    this.样本们 = [...this.样本们.filter((样本) => 时间 - 样本.时间 <= 160), { 时间, x }].slice(-40);
    return 刚开始 ? '开始拖动' : '拖动中';
  }

  松开(时间: number, 取消 = false): number {
    if (!this.按住中) return this.目标;
    const 拖过 = this.拖动中 && !取消;
    const 手速 = 拖过 ? this.量手速(时间) : 0;
    const 拖了 = this.位置 - this.锚点;
    // A flick beats distance. From anchor 2, a slow release at 2.35 goes to 3, and at 2.2 back to
    // 2.
    const 翻几个 = Math.abs(手速) > 甩动速度 ? -Math.sign(手速) : Math.abs(拖了) > 过半 ? Math.sign(拖了) : 0;
    this.跳转(拖过 ? this.锚点 + 翻几个 : Math.round(this.位置));
    // Converts px/ms to cabinets per second: 0.5 with a spacing of 250 gives −2, so the spring
    // carries on at the finger's pace.
    this.速度 = 夹((-手速 / this.间距()) * 1000, -8, 8);
    return this.目标;
  }

  跳转(序号: number): void {
    this.目标 = this.界内(序号);
    this.动画中 = true;
    this.按住中 = false;
    this.拖动中 = false;
  }

  落到(序号: number): void {
    this.目标 = this.界内(序号);
    this.位置 = this.目标;
    this.速度 = 0;
    this.动画中 = false;
  }

  /** 这一步停稳了就是 true。 */
  步进(dt: number): boolean {
    if (!this.动画中 || this.按住中) return false;
    for (let 剩 = dt; 剩 > 0; 剩 -= 子步) {
      const h = Math.min(剩, 子步);
      this.速度 += (-170 * (this.位置 - this.目标) - 22 * this.速度) * h;
      this.位置 += this.速度 * h;
    }
    if (Math.abs(this.位置 - this.目标) >= 0.0008 || Math.abs(this.速度) >= 0.01) return false;
    // Snaps exactly onto the target, removing the leftover error.
    this.落到(this.目标);
    return true;
  }

  private 界内(位置: number): number {
    return 夹(位置, 0, this.最大序号());
  }

  private 量手速(现在: number): number {
    const 最近 = this.样本们.filter(({ 时间 }) => 现在 - 时间 <= 80);
    const [头, 尾] = [最近[0], 最近.at(-1)];
    // A lone sample gives 0, and the floor of 1 ms avoids dividing by zero.
    return 头 && 尾 ? (尾.x - 头.x) / Math.max(1, 尾.时间 - 头.时间) : 0;
  }
}
