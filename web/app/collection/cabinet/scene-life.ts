/*
 * Starts the cabinet's 3D scene with its speech bubbles, and falls back to the flat cabinet when
 * starting fails or the context is lost. A start loads the renderer code, creates the scene, wires
 * bubbles and hints to it, then hands it over through 起来了. 销毁场景 undoes that and serves both
 * failure paths. 试过 decides whether a later start is allowed.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 代码没下来 } from '../../shell/three/late-code';
import { 翻译固定文案 } from '../boxes/texts';
import { 展柜记忆气泡 } from './bubbles/bubbles';
import type { 气泡记忆 } from './bubbles/lines';
import type { 展柜没协议提示 } from './no-plan-hint';
import { 柜宽 } from './stage/frame';
import type { 展柜渲染器 } from './stage/renderer';

const 默认气泡 = ['展柜默认气泡一', '展柜默认气泡二', '展柜默认气泡三'] as const;
/** 气泡不高过画框里的这个高度。 */
const 气泡顶 = 345;

type 依赖 = {
  气泡层: HTMLElement;
  没协议提示: 展柜没协议提示;
  减少动态: boolean;
  取柜缩放: () => number;
  /** 没有三维，或者又有了。 */
  平面了: (平面: boolean) => void;
  /** 场景刚起来，里面还没有人。 */
  起来了: (场景: 展柜渲染器) => void;
};

/** 展柜里三维的一生。起不来、显存被收走，就只剩平面的柜子；没有玩偶，也就没有人说话。收走了的，过一会儿再起；三次就不起了。 */
export class 展柜三维 {
  场景: 展柜渲染器 | undefined;
  气泡: 展柜记忆气泡 | undefined;
  private readonly 依赖: 依赖;
  private 记忆们: readonly 气泡记忆[] = [];
  /** 在页面的哪一次里试过了。 */
  private 试过: AbortSignal | null = null;
  private 丢了几次 = 0;

  constructor(依赖: 依赖) {
    this.依赖 = 依赖;
  }

  /** 起不来的只试一次；代码没有下载成的、显存被收走的，下回再来。 */
  async 启动三维(信号: AbortSignal): Promise<void> {
    if (this.试过 === 信号) return;
    // Set before the first await, so a second call with the same signal returns instead of
    // building another scene.
    this.试过 = 信号;
    const { 减少动态, 取柜缩放, 气泡层, 没协议提示, 平面了, 起来了 } = this.依赖;
    try {
      const { 展柜渲染器 } = await import('./stage/renderer');
      if (信号.aborted) return;
      const 场景 = await 展柜渲染器.创建(减少动态);
      // 场景 is not stored in the field yet, so 销毁场景 would miss it.
      if (信号.aborted) return 场景.销毁();
      this.场景 = 场景;
      场景.获得画布().addEventListener('webglcontextlost', this.上下文丢了);
      const 布局 = { 比例: 取柜缩放, 层宽: () => 柜宽 * 取柜缩放(), 顶部限位: () => 气泡顶 * 取柜缩放() };
      const 默认文字 = 默认气泡.map((键) => 翻译固定文案(键));
      this.气泡 = new 展柜记忆气泡(气泡层, 布局, () => 场景.获得头顶列表(), 默认文字, 减少动态);
      // Memories may arrive before the bubbles exist; 设置记忆 keeps them for this moment.
      this.气泡.设置记忆(this.记忆们);
      场景.添加帧回调(() => this.气泡?.更新位置());
      平面了(false);
      没协议提示.接入场景(场景, 取柜缩放);
      场景.设置画面比例(取柜缩放());
      起来了(场景);
    } catch (错误) {
      void 获得网页日志().warn('展柜三维场景启动失败，改用静态展示', 错误);
      this.销毁场景();
      if (代码没下来(气泡层, 错误)) this.试过 = null;
    }
  }

  设置记忆(记忆们: readonly 气泡记忆[]): void {
    this.记忆们 = 记忆们;
    this.气泡?.设置记忆(记忆们);
  }

  运行(转: boolean, 说话: boolean): void {
    if (转) this.场景?.开始();
    else this.场景?.暂停();
    if (转 && 说话) this.气泡?.开始();
    else this.气泡?.暂停();
  }

  销毁场景(): void {
    const { 场景 } = this;
    this.依赖.平面了(true);
    this.依赖.没协议提示.三维不可用();
    this.气泡?.暂停();
    this.气泡 = undefined;
    this.场景 = undefined;
    // 销毁时交还上下文，也会来一次“丢失”。
    场景?.获得画布().removeEventListener('webglcontextlost', this.上下文丢了);
    场景?.销毁();
  }

  /**
   * An arrow field keeps one bound function, which removeEventListener needs to find the listener.
   */
  private readonly 上下文丢了 = (): void => {
    void 获得网页日志().warn('展柜 WebGL 上下文丢失，改用静态展示');
    this.销毁场景();
    // Returning here leaves 试过 set, so the same signal is refused after the third loss.
    if (++this.丢了几次 >= 3) return;
    this.试过 = null;
    说没读全(this.依赖.气泡层);
  };
}
