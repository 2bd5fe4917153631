/*
 * Waits for a quiet moment on the home page, downloads the gift scene, plays it and then hands
 * control back through 之后. 排队 polls with a timer and 开始 can also be called directly; 进行中 keeps the
 * two from overlapping. A stored mark decides whether the scene is still owed, while a failed
 * download is remembered in the instance alone. After a successful landing, 指一下盒子 points at the
 * box once.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts/pair';
import { 生成现场 } from '../../protocol/generation/state';
import { 新计划未看 } from '../../protocol/page/handover';
import { 读取强制引导标记 } from '../../shell/data/first-run';
import { 获得最上层交互层 } from '../../shell/layers/layer-records';
import { 减弱动效中, 等待动画 } from '../../shell/layers/motion';
import { 设置教程标记 } from '../../shell/session/mark-sync';
import { 教程标记已设置 } from '../../shell/session/tutorial-marks';

export type 过场的首页 = {
  根: ShadowRoot;
  用户id: string;
  在眼前(): boolean;
  /** 演完了，或者没演成。 */
  之后(): void;
};

/**
 * The first look comes after 600 ms and the rest 500 ms apart, so look 40 falls at about 600 + 39
 * × 500 = 20,100 ms. A user whose forced guide is at 'tutorial' is not held to this limit.
 */
const 最多试几次 = 40;

/** 盒子到家了：圈它一下，人点了或者八秒以后就收。 */
function 指给人看(行: HTMLElement, 盒子: HTMLElement): void {
  const 圈 = 创建元素('span', { className: 'home-box-ring' });
  const 气泡 = 创建元素('button', {
    className: 'home-guide-bubble home-box-peek',
    onclick: () => 盒子.click(),
    children: 双语('点我看看盲盒', 'Tap to peek'),
  });
  const 收起 = () => {
    clearTimeout(计时);
    for (const 件 of [圈, 气泡])
      void 等待动画(件.animate({ opacity: 0 }, { duration: 240, fill: 'forwards' })).then(() => 件.remove());
  };
  const 计时 = setTimeout(收起, 8000);
  盒子.addEventListener('click', 收起, { once: true });
  盒子.append(圈);
  行.append(气泡);
  if (!减弱动效中()) 盒子.animate({ translate: ['0 0', '0 -14px', '0 0', '0 -5px', '0 0'] }, 900);
}

/** 新计划到了首页时，送一个盲盒；每人一次。 */
export class 送盒过场 {
  进行中 = false;
  /** 计划好了，它已经说过：盒子不再说一遍，点它就是看盒子。 */
  说过了 = false;
  private readonly 首页: 过场的首页;
  private readonly 下载: () => Promise<typeof import('./gift-cutscene')>;
  private 盒子刚到家 = false;
  /** 脚本没下载成，浏览器不肯再取：下次打开应用再送。 */
  private 这次送不了 = false;
  private 计时: ReturnType<typeof setTimeout> | undefined;

  constructor(首页: 过场的首页, 下载 = () => import('./gift-cutscene')) {
    this.首页 = 首页;
    this.下载 = 下载;
  }

  get 还欠着(): boolean {
    const { 用户id } = this.首页;
    return !this.这次送不了 && 新计划未看(用户id) && !教程标记已设置(用户id, 'gift-box-cutscene');
  }

  排队(): void {
    if (this.计时 !== undefined || this.进行中) return;
    let 第几次 = 0;
    const 看看 = () => {
      const { 根, 用户id, 在眼前 } = this.首页;
      第几次 += 1;
      const 等得起 = 第几次 <= 最多试几次 || 读取强制引导标记(用户id) === 'tutorial';
      if (!根.host.isConnected || !this.还欠着 || !等得起) return this.出队();
      if (在眼前() && !document.hidden && !获得最上层交互层() && !生成现场.交接中) void this.开始(false);
      else this.计时 = setTimeout(看看, 500);
    };
    this.计时 = setTimeout(看看, 600);
  }

  出队(): void {
    clearTimeout(this.计时);
    this.计时 = undefined;
  }

  async 开始(见面礼: boolean): Promise<void> {
    const { 根, 用户id } = this.首页;
    this.出队();
    if (this.进行中) return;
    this.进行中 = this.说过了 = true;
    根.host.toggleAttribute('data-gifting', true);
    const 记下 = (错误: unknown) => void 获得网页日志().warn('送盲盒过场失败', 错误);
    // The catch handler returns undefined, so a failed download shows up as an empty 块.
    const 块 = await this.下载().catch(记下);
    this.这次送不了 = !块;
    this.说过了 = Boolean(块);
    if (块) {
      设置教程标记(用户id, 'gift-box-bubble');
      const 演 = async () => 块.播放送盒过场({ 根, 见面礼, 找首页的盒子: this.找盒子 });
      this.盒子刚到家 = (await 演().catch(记下)) ?? false;
      // Also reached when playing failed: once the script has loaded, the scene counts as given.
      设置教程标记(用户id, 'gift-box-cutscene');
    }
    // State is restored before 之后 runs, so that callback sees a finished scene.
    this.进行中 = false;
    根.host.removeAttribute('data-gifting');
    this.首页.之后();
  }

  /** 首页闲下来才叫：教学盖在上面的工夫，圈出来也没人看得见。 */
  指一下盒子(): void {
    const 盒子 = this.盒子刚到家 ? this.找盒子() : null;
    this.盒子刚到家 = false;
    if (盒子?.parentElement) 指给人看(盒子.parentElement, 盒子);
  }

  /**
   * An arrow property, because it is handed to the scene as a bare function and still needs this.
   */
  private readonly 找盒子 = () => this.首页.根.querySelector<HTMLElement>('.home-box-hit');
}
