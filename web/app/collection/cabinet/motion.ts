/*
 * Slides the row of cabinets and drives its lights from a single animation frame loop. Pointer
 * events and jumps feed 滑动, 推进 advances it and the cloth swing, and 应用布局 turns the resulting
 * position into styles for the cabinets, lamps, glow and backdrop. The loop keeps running only
 * while something moves, is held or still flashes, so code that starts a change must call 请求帧.
 * Work that would reorder the cabinets is parked until the row rests.
 */
import { 创建元素, 应用样式 } from '../../../toolkit/base';
import { 全部系列, type 系列目录 } from '../../../toolkit/contracts/collectibles';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 夹, 平滑缓动, 插值 } from '../scene/math';
import { type 展柜布局, 柜中线, 柜脚线, 正中画框, 视差 } from './layout';
import { 展柜滑动 } from './swipe';
import type { 展柜舞台视图 } from './view';
import { 写位置, 写样式, 写透明度 } from './write-style';

/** `视图组` 和 `顶灯组` 照目录的次序；“序号”都是显示顺序里的。 */
export type 动效宿主 = {
  视图组: readonly 展柜舞台视图[];
  顶灯组: readonly HTMLElement[];
  环境光: HTMLElement;
  展厅图: HTMLElement;
  暗幕: HTMLElement;
  视口: HTMLElement;
  减少动态: boolean;
  可运行(): boolean;
  取显示顺序(): readonly 系列目录[];
  取当前序号(): number;
  到达目标(序号: number): void;
  稳定状态变了(): void;
  开始拖动(): void;
  近页变了(序号: number): void;
  摆放没协议(目录序号: number, dx: number, dy: number, 缩放比: number, 透明度: number, 亮度: number): void;
};

const 环境色: Record<string, string> = {
  'skincare-1': '183, 140, 255',
  'dessert-1': '255, 158, 203',
  'weather-1': '158, 208, 255',
  'flower-1': '188, 214, 158',
  'identity-1': '255, 214, 140',
};
const 盖布色 = '140, 122, 166';

type 曲线 = readonly (readonly [毫秒: number, 亮度: number])[];
// biome-ignore format: 一条一行
const 灯光曲线 = {
  开场: [[0, 0], [120, 0.35], [200, 0.2], [300, 0.8], [360, 0.55], [450, 1], [500, 1]],
  停稳: [[0, 0.6], [50, 1], [100, 0.55], [150, 1], [200, 0.85], [250, 1]],
  少动的停稳: [[0, 0.6], [200, 1]],
} satisfies Record<string, 曲线>;
const 开场毫秒 = 1100;
const 闪灯毫秒 = 290;

/**
 * Between two points the value is interpolated, and outside the curve the nearest end holds: 160
 * ms into 开场 is halfway from 0.35 to 0.2.
 */
function 曲线取值(曲线: 曲线, 毫秒: number): number {
  let [前] = 曲线;
  if (!前) throw new Error('曲线关键点为空');
  if (毫秒 <= 前[0]) return 前[1];
  for (const 后 of 曲线) {
    if (毫秒 <= 后[0]) return 插值(前[1], 后[1], (毫秒 - 前[0]) / (后[0] - 前[0]));
    前 = 后;
  }
  return 前[1];
}

const 缓出 = (x: number) => 平滑缓动(夹(x));

/** 一排柜子怎么滑，灯怎么亮。有东西在动才要帧。 */
export class 展柜动效 {
  readonly 滑动 = new 展柜滑动(
    () => this.最后序号(),
    () => this.布局.间距,
  );
  已停稳 = true;
  private readonly 宿主: 动效宿主;
  private 布局: 展柜布局 = { 页宽: 390, 页高: 800, 柜缩放: 0.3, 间距: 300, 基准线y: 0, 背景宽: 0 };
  private readonly 光晕组 = 全部系列.map(() => 创建元素('div', { className: '光晕' }));
  private 光晕形状 = 'ellipse';
  private 动画帧 = 0;
  private 上一帧时间 = 0;
  private 上次位置 = 0;
  /**
   * Minus infinity puts the lamp curve at its end, fully lit, until a first stop is recorded.
   */
  private 闪灯起 = Number.NEGATIVE_INFINITY;
  private 开场: number | undefined;
  private 近页: number | undefined;
  private 手指: number | undefined;
  private 停下后: (() => void) | undefined;

  constructor(宿主: 动效宿主) {
    this.宿主 = 宿主;
    宿主.环境光.append(...this.光晕组);
    const { 视口 } = 宿主;
    视口.addEventListener('pointerdown', (事件) => this.按下(事件));
    视口.addEventListener('pointermove', (事件) => this.移动(事件));
    视口.addEventListener('pointerup', (事件) => this.松开(事件, false));
    视口.addEventListener('pointercancel', (事件) => this.松开(事件, true));
    // 还没拖起来就出了视口的鼠标，在别处松开，这里听不到。
    视口.addEventListener('pointerleave', (事件) => this.松开(事件, true));
  }

  设置布局(布局: 展柜布局): void {
    this.布局 = 布局;
    const { 页宽, 页高, 柜缩放, 基准线y } = 布局;
    for (const 顶灯 of this.宿主.顶灯组) 应用样式(顶灯, 正中画框(布局));
    this.光晕形状 = `ellipse ${0.95 * 页宽}px ${0.42 * 页高}px at ${页宽 / 2}px ${基准线y - 685 * 柜缩放}px`;
    this.重绘();
  }

  开场中(): boolean {
    return this.开场 !== undefined;
  }

  请求帧(): void {
    if (this.动画帧 || !this.宿主.可运行()) return;
    this.上一帧时间 = performance.now();
    this.动画帧 = requestAnimationFrame(this.一帧);
  }

  停止帧(): void {
    cancelAnimationFrame(this.动画帧);
    this.动画帧 = 0;
  }

  跳转(序号: number): void {
    this.滑动.跳转(序号);
    // 已停稳 goes false before the host hears of the target, so it already treats the row as moving.
    this.动起来();
    this.宿主.到达目标(序号);
    this.请求帧();
  }

  开始开场(): void {
    if (this.宿主.减少动态) {
      this.已停稳 = !this.滑动.动画中;
      this.闪灯起 = performance.now();
    } else {
      this.开场 = performance.now();
      this.滑动.落到(this.宿主.取当前序号());
      this.上次位置 = this.滑动.位置;
      this.动起来();
    }
    this.重绘();
    this.请求帧();
  }

  重绘(): void {
    this.应用布局(performance.now());
  }

  直接落到(序号: number): void {
    this.滑动.落到(序号);
    // Keeping 上次位置 level with the jump stops 推进 from reading it as speed and swinging the cloths.
    this.上次位置 = this.滑动.位置;
    this.重绘();
  }

  /** 手指按着或者还在滑的时候，柜子不能被挪走；只记最后交来的那一件。 */
  不在滑时(操作: () => void): void {
    if (this.滑动.按住中 || this.滑动.动画中) this.停下后 = 操作;
    else {
      // Cleared before the call, so a job may park another one without losing it.
      this.停下后 = undefined;
      操作();
    }
  }

  /**
   * 柜显 starts at 400 ms and takes 700, so it ends at 1100 ms, when 推进 drops 开场.
   */
  开场状态(现在: number): { 毫秒: number | undefined; 柜显: number; 暗: number } {
    if (this.开场 === undefined) return { 毫秒: undefined, 柜显: 1, 暗: 0 };
    const 毫秒 = 现在 - this.开场;
    const 暗 = 毫秒 < 500 ? 0.95 - 0.55 * 缓出(毫秒 / 500) : 0.4 * (1 - 缓出((毫秒 - 500) / 800));
    return { 毫秒, 柜显: 缓出((毫秒 - 400) / 700), 暗 };
  }

  /** 还要下一帧就是 true。 */
  推进(现在: number, dt: number): boolean {
    const { 滑动, 宿主 } = this;
    if (滑动.步进(dt)) this.处理停稳(false, 现在);
    // If the row still slides when the opening ends, its own stop in 滑动.步进 reports the rest later.
    if (this.开场 !== undefined && 现在 - this.开场 >= 开场毫秒) {
      this.开场 = undefined;
      if (!滑动.动画中) this.处理停稳(true, 现在);
    }
    // The sign flips because a growing 位置 moves the cabinets left; the unit is pixels per second.
    const 屏幕速度 = (-(滑动.位置 - this.上次位置) / dt) * this.布局.间距;
    this.上次位置 = 滑动.位置;
    this.应用布局(现在);
    const 盖布们 = 宿主.减少动态 ? [] : 宿主.视图组.filter((视图) => 视图.盖布显示中());
    for (const { 盖布摆动 } of 盖布们) 盖布摆动.步进(现在, dt, 屏幕速度);
    return (
      滑动.动画中 ||
      滑动.按住中 ||
      this.开场中() ||
      (this.已停稳 && 现在 - this.闪灯起 < 闪灯毫秒) ||
      盖布们.some(({ 盖布摆动 }) => 盖布摆动.活动中())
    );
  }

  系列环境色(序号: number): string {
    const { id, 视图 } = this.取柜子(序号);
    const 颜色 = 视图.盖布显示中() ? 盖布色 : 环境色[id];
    if (!颜色) throw new Error(`缺少环境光色: ${id}`);
    return 颜色;
  }

  private readonly 一帧 = (现在: number): void => {
    // The lower bound keeps the speed division in 推进 finite, and the upper one turns a long pause
    // into a small step.
    const dt = 夹((现在 - this.上一帧时间) / 1000, 0.001, 0.034);
    this.上一帧时间 = 现在;
    // 先约好下一帧：推进的当中有人请求帧，就不会多出一路。
    this.动画帧 = requestAnimationFrame(this.一帧);
    if (!this.推进(现在, dt)) this.停止帧();
  };

  private 最后序号(): number {
    return Math.max(0, this.宿主.取显示顺序().length - 1);
  }

  private 取柜子(序号: number): { id: string; 视图: 展柜舞台视图 } {
    const 系列 = this.宿主.取显示顺序()[序号];
    // The display order can differ from the catalogue order of 视图组, so the index cannot be used
    // directly.
    const 视图 = 系列 && this.宿主.视图组[全部系列.indexOf(系列)];
    if (!系列 || !视图) throw new Error(`展柜系列序号无效: ${序号}`);
    return { id: 系列.id, 视图 };
  }

  private 动起来(): void {
    this.已停稳 = false;
    this.宿主.稳定状态变了();
  }

  private 补做(): void {
    // Goes back through 不在滑时, so a finger still down keeps the job waiting.
    if (this.停下后) this.不在滑时(this.停下后);
  }

  private 处理停稳(来自开场: boolean, 现在: number): void {
    this.已停稳 = true;
    this.闪灯起 = 现在;
    // The parked job may reorder the cabinets, so it runs before 取当前序号 picks the one to animate.
    this.补做();
    this.宿主.稳定状态变了();
    if (!来自开场) 轻触反馈();
    if (this.宿主.减少动态) return;
    const { 视图 } = this.取柜子(this.宿主.取当前序号());
    视图.小卡跳动(60, 30);
    if (视图.盖布显示中()) 视图.盖布摆动.起风(现在);
  }

  private 灯光系数(现在: number, 开场过了: number | undefined): number {
    if (开场过了 !== undefined) return 曲线取值(灯光曲线.开场, 开场过了);
    if (this.已停稳) return 曲线取值(灯光曲线[this.宿主.减少动态 ? '少动的停稳' : '停稳'], 现在 - this.闪灯起);
    const { 位置 } = this.滑动;
    // While sliding the light is 0.6 over a cabinet and 0.25 halfway between two; 0.6 is also
    // where both stop curves begin, so stopping causes no jump.
    return 0.25 + 0.35 * (1 - Math.min(1, 2 * Math.abs(位置 - Math.round(位置))));
  }

  private 应用布局(现在: number): void {
    const { 宿主 } = this;
    const { 页宽, 柜缩放, 间距, 基准线y, 背景宽 } = this.布局;
    const { 毫秒, 柜显, 暗 } = this.开场状态(现在);
    const { 位置, 拖动中 } = this.滑动;
    const 最后 = this.最后序号();
    const 灯光 = this.灯光系数(现在, 毫秒);
    for (const [k, 系列] of 全部系列.entries()) {
      const [视图, 顶灯, 光晕] = [宿主.视图组[k], 宿主.顶灯组[k], this.光晕组[k]];
      if (!视图 || !顶灯 || !光晕) continue;
      const 序号 = 宿主.取显示顺序().indexOf(系列);
      const 远 = Math.abs(序号 - 位置);
      // One place away or farther gives 0.9 of the size and a brightness of 0.55.
      const 缩放 = 柜缩放 * (1 - 0.1 * Math.min(1, 远));
      const 亮度 = 1 - 0.45 * Math.min(1, 远);
      const dx = (序号 - 位置) * 间距;
      const 下沉 = 序号 === 宿主.取当前序号() ? (1 - 柜显) * 18 : 0;
      const 透明度 = 远 < 1.9 ? 柜显 : 0;
      const [x, y] = [页宽 / 2 + dx - 柜中线 * 缩放, 基准线y - 柜脚线 * 缩放 + 下沉];
      视图.摆放(x, y, 缩放, 亮度, 透明度, 10 - Math.round(3 * 远));
      宿主.摆放没协议(k, dx, 1363 * (柜缩放 - 缩放) + 下沉, 缩放 / 柜缩放, 透明度, 亮度);

      // With 位置 held inside the row, pulling past either end does not dim the last cabinet.
      const 近 = 夹(1 - Math.abs(序号 - 夹(位置, 0, 最后)));
      const 色 = this.系列环境色(序号);
      写透明度(顶灯, 近 * 灯光);
      写样式(光晕, 'background', `radial-gradient(${this.光晕形状}, rgb(${色}), rgba(${色}, 0) 72%)`);
      写透明度(光晕, 近 * (0.34 + 0.22 * 灯光));
    }
    if (背景宽 > 0) 写位置(宿主.展厅图, (页宽 - 背景宽) / 2 - (位置 - 最后 / 2) * 间距 * 视差, 0, 1);
    写透明度(宿主.暗幕, 暗);

    // Outside a drag this is undefined, so the next drag reports its cabinet again even if it is
    // the same one.
    const 近页 = 拖动中 ? 夹(Math.round(位置), 0, 最后) : undefined;
    if (近页 !== undefined && 近页 !== this.近页) 宿主.近页变了(近页);
    this.近页 = 近页;
  }

  private 按下({ pointerId, button, clientX, clientY, timeStamp }: PointerEvent): void {
    // While one finger holds the row, a second one is ignored.
    if (button !== 0 || (this.滑动.按住中 && pointerId !== this.手指)) return;
    this.手指 = pointerId;
    this.开场 = undefined;
    this.滑动.按下(clientX, clientY, timeStamp);
    this.请求帧();
  }

  private 移动({ pointerId, clientX, clientY, timeStamp, isTrusted }: PointerEvent): void {
    if (pointerId !== this.手指) return;
    const 结果 = this.滑动.移动(clientX, clientY, timeStamp);
    if (结果 === '开始拖动') {
      // Scripted events have no active pointer, and capturing one would throw.
      if (isTrusted) this.宿主.视口.setPointerCapture(pointerId);
      this.动起来();
      this.宿主.开始拖动();
    }
    if (结果 !== '忽略') this.请求帧();
  }

  private 松开({ pointerId, timeStamp }: PointerEvent, 取消: boolean): void {
    const { 滑动 } = this;
    if (pointerId !== this.手指 || !滑动.按住中) return;
    // A tap on a resting row picks no target; a press that caught a moving row or cut the opening
    // short falls through and settles on one.
    if (!滑动.拖动中 && this.已停稳) {
      滑动.按住中 = false;
      this.补做();
      return;
    }
    this.宿主.到达目标(滑动.松开(timeStamp, 取消));
    this.请求帧();
  }
}
