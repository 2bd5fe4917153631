/*
 * Schedules drawing through one shared 动画帧 handle, where 0 means nothing is pending, so continuous
 * and still frames cannot pile up.
 */
import { 减弱动效中 } from '../../shell/layers/motion';

/** 卡过之后，一帧最多走这么多秒。 */
export const 最长一帧 = 0.1;

/** 开着就一帧接一帧地画；减弱动效时没有循环，每次变化之后画静止的一帧。 */
export class 帧循环 {
  private readonly 画一帧: (秒: number) => void;
  private readonly 画静止帧: () => void;
  private 开着 = false;
  private 动画帧 = 0;

  constructor(画一帧: (秒: number) => void, 画静止帧 = () => 画一帧(0)) {
    this.画一帧 = 画一帧;
    this.画静止帧 = 画静止帧;
  }

  开始(): void {
    this.开着 = true;
    if (减弱动效中()) return this.定格();
    if (this.动画帧) return;
    let 上一帧 = performance.now();
    const 下一帧 = (现在: number) => {
      // Book the next frame before drawing, so a 暂停 called from inside 画一帧 can still cancel it.
      this.动画帧 = requestAnimationFrame(下一帧);
      // The first timestamp may be earlier than performance.now() was, hence the floor at 0.
      this.画一帧(Math.min(最长一帧, Math.max(0, 现在 - 上一帧) / 1000));
      上一帧 = 现在;
    };
    this.动画帧 = requestAnimationFrame(下一帧);
  }

  暂停(): void {
    this.开着 = false;
    cancelAnimationFrame(this.动画帧);
    this.动画帧 = 0;
  }

  定格(): void {
    if (!this.开着 || this.动画帧) return;
    this.动画帧 = requestAnimationFrame(() => {
      this.动画帧 = 0;
      this.画静止帧();
    });
  }
}
