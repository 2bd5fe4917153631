/*
 * Draws a cup whose water level shows the day's total against the goal, next to a scale of ticks.
 * 设置 stores the target and the start of the rise, and the frame loop from 开始 moves 当前比例 towards it
 * and redraws two waves. These waves are clip paths that reveal the filled picture above the empty
 * one. The loop goes on after the level is reached, so the owner has to call 停止 when the cup is
 * hidden.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 格式化数字 } from '../../../toolkit/texts/pair';
import { 创建图形 } from '../../shell/kit/svg';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 缓出 } from '../panels/motion';
import { 喝水目标 } from '../pet/state';
import { 水面高度, 波浪路径, 顶百分比 } from './rules';

const 晃动: Keyframe[] = [
  { transform: 'translateY(0) scale(1, 1)' },
  { transform: 'translateY(6px) scale(1.05, .94)', offset: 0.22 },
  { transform: 'translateY(-8px) scale(.97, 1.04)', offset: 0.5 },
  { transform: 'translateY(0) scale(1.015, .99)', offset: 0.76 },
  { transform: 'translateY(0) scale(1, 1)' },
];

const 果冻图 = (名: '果冻空' | '果冻满', 属性: Record<string, string | number> = {}) =>
  创建图形('image', { href: 素材地址('小窝', 名), x: 0, y: 0, width: 640, height: 560, ...属性 });
const 刻度位置 = (比例: number) => ({ top: `${顶百分比(比例)}%` });

/** 绒豆样子的杯子，水位跟着今天喝的往上涨。 */
export class 果冻杯 {
  readonly 元素: HTMLElement;
  private readonly 前路径 = 创建图形('path', { class: '前路径' });
  private readonly 后路径 = 创建图形('path', { class: '后路径' });
  /**
   * The order matters: the empty cup lies at the bottom, then the filled picture cut by the back
   * wave at 0.55 opacity, then the one cut by the front wave.
   */
  private readonly 绒豆 = 创建图形(
    'g',
    { class: '绒豆' },
    果冻图('果冻空'),
    果冻图('果冻满', { 'clip-path': 'url(#水后)', opacity: 0.55 }),
    果冻图('果冻满', { 'clip-path': 'url(#水前)' }),
  );
  private readonly 顶字 = 创建元素('span', { className: '刻度顶字', style: 刻度位置(1) });
  private readonly 当前字 = 创建元素('span');
  private readonly 当前 = 创建元素('div', { className: '刻度当前', children: [创建元素('b'), this.当前字] });
  private 当前比例 = 0;
  private 目标比例 = 0;
  private 升水开始 = 0;
  private 升水起点 = 0;
  private 帧: number | null = null;
  private 已摆放 = false;

  constructor() {
    const 剪裁 = 创建图形(
      'defs',
      {},
      创建图形('clipPath', { id: '水前' }, this.前路径),
      创建图形('clipPath', { id: '水后' }, this.后路径),
    );
    const 图 = 创建图形('svg', { class: '果冻', viewBox: '0 0 640 560' }, 剪裁, this.绒豆);
    // 17 ticks divide the height into 16 equal parts: k = 8 sits at 0.5, and k = 16 is marked as
    // the top.
    const 刻线们 = Array.from({ length: 17 }, (_, k) =>
      创建元素('i', { 'data-顶': k === 16 ? '1' : undefined, style: 刻度位置(k / 16) }),
    );
    const 刻度 = 创建元素('div', { className: '刻度', children: [...刻线们, this.顶字, this.当前] });
    this.元素 = 创建元素('div', { className: '果冻盒', ariaHidden: 'true', children: [图, 刻度] });
  }

  /**
   * The first call places the level directly; later ones let it rise from what is currently shown,
   * even in the middle of an earlier rise.
   */
  设置(比例: number, 总量: number): void {
    this.顶字.textContent = `${格式化数字(喝水目标)}ml`;
    this.顶字.hidden = 比例 > 0.9;
    this.当前字.textContent = `${格式化数字(总量)}ml`;
    this.当前.style.top = 刻度位置(比例).top;
    this.目标比例 = 比例;
    if (!this.已摆放) this.当前比例 = 比例;
    this.升水起点 = this.当前比例;
    this.升水开始 = performance.now();
    if (this.已摆放) this.开始();
    else this.画波浪(比例, 0);
    this.已摆放 = true;
  }

  开始(): void {
    // A running loop picks up new targets from the fields, so a second one is never started.
    if (this.帧 !== null) return;
    const 起 = performance.now();
    const 一帧 = (现在: number) => {
      const 静止 = 减弱动效中();
      const 进度 = 静止 ? 1 : 缓出((现在 - this.升水开始) / 900);
      // Rising from 0.25 to 0.5, an eased progress of 0.5 gives 0.375.
      this.当前比例 = this.升水起点 + (this.目标比例 - this.升水起点) * 进度;
      this.画波浪(this.当前比例, 静止 ? 0 : (现在 - 起) / 1000);
      // 水不动的时候画一帧就够了，下一次设置会再叫醒它。
      this.帧 = 静止 ? null : requestAnimationFrame(一帧);
    };
    this.帧 = requestAnimationFrame(一帧);
  }

  停止(): void {
    if (this.帧 !== null) cancelAnimationFrame(this.帧);
    this.帧 = null;
  }

  晃一下(): void {
    if (!减弱动效中()) this.绒豆.animate(晃动, { duration: 620, easing: 'cubic-bezier(.3,.7,.3,1)' });
  }

  private 画波浪(比例: number, 秒: number): void {
    const y = 水面高度(比例);
    // At 1% or less the waves are flat, so an almost empty cup shows no ripples.
    const 幅度 = 比例 <= 0.01 ? 0 : 6;
    this.前路径.setAttribute('d', 波浪路径(y, 幅度, 52 * 秒));
    // The back wave sits 3 units off the front one, with an amplitude of 0.85 × 6 = 5.1. Its phase
    // falls with time while the front's grows, so after one second they are at 36 and 52.
    this.后路径.setAttribute('d', 波浪路径(y - 3, 0.85 * 幅度, 70 - 34 * 秒));
  }
}
