/*
 * Stands in for a page whose code is still downloading and forwards activation, deactivation and
 * refresh to it once it exists. The load hook loops between a waiting view and a failure view
 * until a page arrives or rendering is aborted. While the failure view is up, 停着 lets a background
 * refresh end that wait with a page or change the message.
 */
import { 应用宿主样式, 组件基类 } from '../../../toolkit/base';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 停用页面, type 应用页面, 激活页面, type 页面生命周期 } from '../frame/page-element';
import { 说没读全 } from '../kit/failure/incomplete';
import { 创建加载失败视图, 要重新载入 } from '../kit/failure/load-error-view';
import { 创建加载中视图 } from '../kit/loading-view';
import type { 当前用户 } from '../session/current-user';
import { 查明原因, 重新载入 } from './reload';

/** 页面的位置：先占住，代码下载好了再把页面放进来。 */
export class 按需页面 extends 组件基类 implements 页面生命周期 {
  private readonly 载入: () => Promise<应用页面>;
  private 页面: 应用页面 | null = null;
  private 激活中 = true;
  /** 停在失败的画面上时才有：把下载好的页面换上去，或者换一个更准的说法。 */
  private 停着: { 换上(页面: 应用页面): void; 改口(错误: unknown): void } | null = null;

  static {
    组件基类.注册组件('vorbel-lazy-page', 按需页面);
  }

  constructor(载入: () => Promise<应用页面> = () => Promise.reject(new Error('按需页面缺少载入函数'))) {
    super();
    this.载入 = 载入;
  }

  get 没打开(): boolean {
    return this.页面 === null;
  }

  当页面激活(): void {
    this.激活中 = true;
    if (this.页面) 激活页面(this.页面);
  }

  当页面停用(): void {
    this.激活中 = false;
    if (this.页面) 停用页面(this.页面);
  }

  async 后台刷新(用户: 当前用户): Promise<void> {
    if (!this.停着) return await this.页面?.后台刷新?.(用户);
    try {
      const 页面 = await this.载入();
      // The user may have pressed retry during the await, in which case 停着 can be null and this
      // result is dropped.
      this.停着?.换上(页面);
    } catch (错误) {
      说没读全(this);
      const 原因 = await 查明原因(错误, true);
      if (原因 instanceof 要重新载入) this.停着?.改口(原因);
    }
  }

  protected override async 当加载时(): Promise<void> {
    应用宿主样式(this.style, { display: 'block', minHeight: 'var(--主页面可用高度)' });
    const { 渲染信号 } = this;
    // From the second round on 又没成 is true, which tells 查明原因 that this is not the first failure.
    for (let 又没成 = false; !this.页面; 又没成 = true) {
      const 等候 = 创建加载中视图(翻译固定文案('正在为你准备…'));
      等候.style.minHeight = 'var(--主页面可用高度)';
      this.shadow.append(等候);
      try {
        this.页面 = await this.载入();
        等候.remove();
      } catch (错误) {
        const 原因 = await 查明原因(错误, 又没成);
        等候.remove();
        if (!渲染信号.aborted) this.页面 = await this.等重试(原因, 渲染信号);
      }
      if (渲染信号.aborted) return;
    }
    this.shadow.append(this.页面);
    // A deactivation during the download had no page to reach, so it is passed on now.
    if (!this.激活中) 停用页面(this.页面);
    if (this.页面 instanceof 组件基类) await this.页面.等待初始化();
  }

  /** 没有载入成功就不算加载完：外层的返回按钮这时还在。人按了重试就从头下载，答 null。 */
  private 等重试(原因: unknown, 信号: AbortSignal): Promise<应用页面 | null> {
    return new Promise((完成) => {
      let 视图: HTMLElement | undefined;
      let 说着: unknown;
      const 走吧 = (页面: 应用页面 | null) => {
        this.停着 = null;
        视图?.remove();
        完成(页面);
      };
      const 改口 = (错误: unknown) => {
        if (说着 instanceof 要重新载入) return;
        说着 = 错误;
        const 重试 = async () => {
          // An ordinary error retries at once; one asking for a reload falls back to another
          // download only when 重新载入 answers false.
          if (!(错误 instanceof 要重新载入) || !(await 重新载入(this.shadow))) 走吧(null);
        };
        视图?.remove();
        视图 = 创建加载失败视图(错误, 重试, true);
        视图.style.minHeight = 'var(--主页面可用高度)';
        this.shadow.append(视图);
      };
      // Settling on abort lets the waiting loop wake up and leave through its aborted check.
      信号.addEventListener('abort', () => 走吧(null), { once: true });
      this.停着 = { 换上: 走吧, 改口 };
      改口(原因);
    });
  }
}
