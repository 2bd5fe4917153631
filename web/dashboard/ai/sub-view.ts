/*
 * Swaps a page's main content for one embedded view at a time and brings back scroll and focus on
 * return; every change of view goes through one private method, which destroys the previous view
 * first.
 */
import type { 滚动容器 } from '../../toolkit/scroll-container';
import { 块, 换内容, 接住焦点 } from '../kit/controls';
import type { 后台嵌入视图 } from '../kit/view';

/** 一页的内容，和临时盖在它上面的子视图；回来时还在原来的位置，焦点也是。 */
export class 子视图切换 {
  readonly 根元素: HTMLElement;
  private readonly 主体: HTMLElement;
  private readonly 子视图区 = 块('');
  private 子视图: 后台嵌入视图 | undefined;
  private 滚动位置 = 0;
  private 原焦点: Element | null = null;

  constructor(主体: HTMLElement) {
    this.主体 = 主体;
    this.根元素 = 块('', 主体, this.子视图区);
  }

  get 在主体(): boolean {
    return !this.子视图;
  }

  进入(视图: 后台嵌入视图): Promise<void> {
    // Replacing one sub-view with another keeps the values saved from the main page; saving again
    // would record the sub-view's scroll and focus. They are read before the swap hides the main
    // content.
    if (this.在主体) {
      this.滚动位置 = this.滚动元素()?.scrollTop ?? 0;
      this.原焦点 = (this.根元素.getRootNode() as Document | ShadowRoot).activeElement;
    }
    this.换成(视图);
    接住焦点(this.子视图区.querySelector('button'));
    this.滚动元素()?.scrollTo(0, 0);
    return 视图.打开();
  }

  回来(): void {
    if (this.在主体) return;
    this.换成(undefined);
    if (this.原焦点 instanceof HTMLElement) 接住焦点(this.原焦点);
    const 滚回去 = () => this.滚动元素()?.scrollTo(0, this.滚动位置);
    滚回去();
    // 页头和日期栏这时才恢复原来的高度。
    requestAnimationFrame(滚回去);
  }

  /** 离开这一页：不管滚动位置。 */
  关上(): void {
    this.换成(undefined);
  }

  private 换成(视图: 后台嵌入视图 | undefined): void {
    this.子视图?.销毁();
    this.子视图 = 视图;
    this.主体.hidden = !this.在主体;
    换内容(this.子视图区, 视图?.根元素);
  }

  private 滚动元素(): HTMLElement | undefined {
    return this.根元素.closest<滚动容器>('tovk-scroll-container')?.获得滚动元素();
  }
}
