import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 代码没下来 } from '../../shell/three/late-code';
import { 按设计矩形放置 } from '../design-units';
import { 主角矩形 } from '../room-layout';
import type { 小窝舞台 } from './stage';

/** 舞台的一生：用到时才下载三维库；画不了，或者显存被收走，就先摆一张绒豆的图片。 */
export class 舞台看守 {
  舞台: 小窝舞台 | null = null;
  /** 试过一回了，成没成都算。 */
  有结果 = false;
  private readonly 舞台层: HTMLElement;
  private readonly 有了结果: () => void;
  private readonly 载入: () => Promise<typeof import('./stage')>;
  private 替身: HTMLElement | null = null;
  private 要播放 = false;
  /** 正在建或已经建好的那一个；销毁以后晚到的不要。 */
  private 这一个: object | null = null;

  constructor(舞台层: HTMLElement, 有了结果: () => void, 载入: typeof this.载入 = () => import('./stage')) {
    this.舞台层 = 舞台层;
    this.有了结果 = 有了结果;
    this.载入 = 载入;
  }

  开始(): void {
    this.要播放 = true;
    if (this.这一个) this.舞台?.开始();
    else void this.创建();
  }

  暂停(): void {
    this.要播放 = false;
    this.舞台?.暂停();
  }

  销毁(): void {
    const { 舞台 } = this;
    this.这一个 = null;
    this.舞台 = null;
    舞台?.销毁();
  }

  /** 绒豆没能上场：屋子不能空着。过一会儿再建。 */
  没上场(): void {
    this.改看图片();
    说没读全(this.舞台层);
  }

  private async 创建(): Promise<void> {
    const 这一个 = {};
    this.这一个 = 这一个;
    try {
      const { 小窝舞台 } = await this.载入();
      if (this.这一个 !== 这一个) return;
      const 舞台 = new 小窝舞台(this.舞台层);
      this.舞台 = 舞台;
      舞台.画布.addEventListener('webglcontextlost', () => {
        if (this.舞台 === 舞台) this.改看图片();
      });
      舞台.设置尺寸(this.舞台层.clientWidth);
      if (this.要播放) 舞台.开始();
      this.替身?.remove();
    } catch (错误) {
      if (this.这一个 !== 这一个) return;
      void 获得网页日志().warn('小窝三维舞台创建失败', 错误);
      this.摆上替身();
      if (代码没下来(this.舞台层, 错误)) this.这一个 = null;
    }
    this.有结果 = true;
    this.有了结果();
  }

  private 改看图片(): void {
    this.销毁();
    this.摆上替身();
  }

  private 摆上替身(): void {
    this.替身 ??= 创建元素('img', { className: '主角替身', src: 素材地址('绒豆', '坐着'), alt: '', draggable: false });
    this.舞台层.append(按设计矩形放置(this.替身, 主角矩形));
  }
}
