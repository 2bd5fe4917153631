/*
 * Holds at most one live 3D stage and shows a still image in its place when there is none. 开始 and
 * 暂停 record whether it should play, and 创建 reads that wish once the download is in. The token 这一个
 * marks the current attempt: clearing it makes late results drop out and lets the next 开始 build
 * again.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 代码没下来 } from '../../shell/three/late-code';
import { 按设计矩形放置 } from '../design-units';
import { 主角矩形 } from '../room-layout';
import type { 小窝舞台 } from './stage';

type 三维舞台 = { readonly 画布: HTMLElement; 开始(): void; 暂停(): void; 销毁(): void };

/** 舞台的一生：用到时才下载三维库；画不了，或者显存被收走，就先摆一张图片。 */
export class 舞台看守<一种 extends 三维舞台> {
  舞台: 一种 | null = null;
  /** 试过一回了，成没成都算。 */
  有结果 = false;
  private readonly 舞台层: HTMLElement;
  private readonly 替身: HTMLElement;
  private readonly 下载: () => Promise<() => 一种>;
  private readonly 有了结果: () => void;
  private 要播放 = false;
  /** 正在建或已经建好的那一个；销毁以后晚到的不要。 */
  private 这一个: object | null = null;

  /** `下载` 答的是建舞台的办法。 */
  constructor(舞台层: HTMLElement, 替身: HTMLElement, 下载: () => Promise<() => 一种>, 有了结果: () => void) {
    this.舞台层 = 舞台层;
    this.替身 = 替身;
    this.下载 = 下载;
    this.有了结果 = 有了结果;
  }

  开始(): void {
    this.要播放 = true;
    // A token without a stage means a download is running or building failed; neither starts a
    // second attempt here.
    if (this.这一个) this.舞台?.开始();
    else void this.创建();
  }

  暂停(): void {
    this.要播放 = false;
    this.舞台?.暂停();
  }

  销毁(): void {
    const { 舞台 } = this;
    // The fields are cleared before the stage is destroyed, so a context loss caused by the
    // teardown is not taken for a real one.
    this.这一个 = null;
    this.舞台 = null;
    舞台?.销毁();
  }

  /** 主角没能上场：台上不能空着。过一会儿再建。 */
  没上场(): void {
    this.改看图片();
    说没读全(this.舞台层);
  }

  private async 创建(): Promise<void> {
    const 这一个 = {};
    this.这一个 = 这一个;
    try {
      const 建 = await this.下载();
      // Checked between download and building, so no WebGL context is made for an attempt already
      // given up.
      if (this.这一个 !== 这一个) return;
      const 舞台 = 建();
      this.舞台 = 舞台;
      舞台.画布.addEventListener('webglcontextlost', () => {
        if (this.舞台 === 舞台) this.改看图片();
      });
      if (this.要播放) 舞台.开始();
      this.替身.remove();
    } catch (错误) {
      if (this.这一个 !== 这一个) return;
      void 获得网页日志().warn('三维舞台创建失败', 错误);
      this.舞台层.append(this.替身);
      // Only when 代码没下来 answers true is the token cleared and another try allowed; after other
      // failures the image stays.
      if (代码没下来(this.舞台层, 错误)) this.这一个 = null;
    }
    this.有结果 = true;
    this.有了结果();
  }

  private 改看图片(): void {
    this.销毁();
    this.舞台层.append(this.替身);
  }
}

export function 看守小窝(舞台层: HTMLElement, 有了结果: () => void, 载入 = () => import('./stage')) {
  const 图 = { className: '主角替身', loading: 'lazy', src: 素材地址('绒豆', '坐着'), alt: '' } as const;
  const 下载 = async () => {
    const { 小窝舞台 } = await 载入();
    return () => {
      const 舞台 = new 小窝舞台(舞台层);
      舞台.设置尺寸(舞台层.clientWidth);
      return 舞台;
    };
  };
  return new 舞台看守<小窝舞台>(舞台层, 按设计矩形放置(创建元素('img', 图), 主角矩形), 下载, 有了结果);
}
