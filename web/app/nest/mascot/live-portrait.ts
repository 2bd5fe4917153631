/*
 * Renders the mascot into its own canvas with the portrait's framing, expression and pose.
 * Creation draws one frame before handing the object over; afterwards 继续 and 暂停 control the loop,
 * which advances the mascot and then renders.
 */
import { WebGLRenderer } from 'three';
import { 帧循环 } from './frame-loop';
import { 小窝主角模型 } from './mascot';
import { 头像动作, 头像取景, 头像表情, 布景 } from './portrait-view';

/** 画布里活着的绒豆头像；由首页元素按需载入。 */
export class 活头像 {
  readonly 画布: HTMLCanvasElement;
  private readonly 渲染器: WebGLRenderer;
  private readonly 主角: 小窝主角模型;
  private readonly 台 = 布景(头像取景);
  private readonly 循环 = new 帧循环((秒) => this.画一帧(秒));

  static async 创建(边长: number): Promise<活头像> {
    const 头像 = new 活头像(边长, await 小窝主角模型.创建());
    // 着色器在后台编译，不卡正在进场的首页。
    await 头像.渲染器.compileAsync(头像.台.场景, 头像.台.相机);
    头像.画一帧(0);
    return 头像;
  }

  private constructor(边长: number, 主角: 小窝主角模型) {
    this.主角 = 主角;
    this.渲染器 = new WebGLRenderer({ alpha: true, antialias: true });
    this.画布 = this.渲染器.domElement;
    this.渲染器.setPixelRatio(Math.min(devicePixelRatio, 2));
    // The false leaves the canvas's CSS size alone, so the page decides how large it appears.
    this.渲染器.setSize(边长, 边长, false);
    this.台.放置.add(主角.根);
    主角.设置基础(头像表情, 头像动作);
    // 暂停着的时候显存还回来，也得有一帧可看。
    this.画布.addEventListener('webglcontextrestored', () => this.画一帧(0));
  }

  /** 减弱动效时只留静止的一帧。 */
  继续(): void {
    this.循环.开始();
  }

  暂停(): void {
    this.循环.暂停();
  }

  释放(): void {
    // Stop the loop first, or a booked frame would still draw with released resources.
    this.暂停();
    this.主角.释放();
    this.渲染器.dispose();
    // dispose alone does not give up the WebGL context; forcing the loss does.
    this.渲染器.forceContextLoss();
    this.画布.remove();
  }

  private 画一帧(dt: number): void {
    this.主角.更新(dt);
    this.渲染器.render(this.台.场景, this.台.相机);
  }
}
