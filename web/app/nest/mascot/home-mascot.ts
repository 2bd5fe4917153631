/*
 * Shows a still portrait at once and swaps in a live canvas when the three-dimensional part has
 * loaded. 当加载时 starts that load, and 跟上 alone decides whether the portrait runs, from the playing
 * flag and the open layers. Play and pause calls that arrive during loading just set the flag,
 * which is applied when the model arrives.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, type 样式, 组件基类 } from '../../../toolkit/base';
import { 模态对话框变化事件 } from '../../../toolkit/overlay/modal-registry';
import { 交互层列表 } from '../../shell/layers/layer-records';
import { 包含 } from '../../shell/practice/scene';
import type { 活头像 } from './live-portrait';

/** 默认填满外框；放它的页面可以另给大小。 */
const 宿主样式 = css`
  :host {
    display: block;
    position: relative;
    width: 100%;
    height: 100%;
    overflow: hidden;
    pointer-events: none;
  }
`;
const 铺满 = { position: 'absolute', inset: '0', width: '100%', height: '100%', objectFit: 'cover' } satisfies 样式;

/**
 * 首页圆头像里的绒豆。先显示同一取景的图片，模型好了再换上活的；
 * 画不了三维时就一直是图片。
 */
export class 首页角色模型元素 extends 组件基类 {
  private 头像: 活头像 | undefined;
  private 播放中 = true;

  static {
    组件基类.注册组件('vorbel-home-mascot', 首页角色模型元素);
  }

  继续播放(): void {
    this.播放中 = true;
    this.跟上();
  }

  暂停播放(): void {
    this.播放中 = false;
    this.跟上();
  }

  /** 整屏的层盖在上面时首页还算在眼前，它却没人看得见：不画，免得拖慢上面那一页。 */
  private readonly 跟上 = (): void => {
    // A layer that contains this element does not count as covering it.
    const 盖住了 = 交互层列表.some(
      ({ 形式, 对话框 }) => 对话框.open && (形式 === 'detail' || 形式 === 'fade') && !包含(对话框, this),
    );
    if (this.播放中 && !盖住了) this.头像?.继续();
    else this.头像?.暂停();
  };

  protected override 当加载时(): void {
    const 图 = 创建元素('img', { src: 素材地址('绒豆', '头像'), alt: '', draggable: false, style: 铺满 });
    this.shadow.append(创建元素('style', { textContent: 宿主样式 }), 图);
    window.addEventListener(模态对话框变化事件, this.跟上, { signal: this.渲染信号 });
    void this.安全执行(() => this.换上模型(图));
  }

  protected override 当卸载时(): void {
    this.收起模型();
  }

  private async 换上模型(图: HTMLImageElement): Promise<void> {
    // Taken before the awaits, so the check below tests the signal this load started with.
    const 信号 = this.渲染信号;
    const { 活头像 } = await import('./live-portrait');
    // clientWidth is 0 while the element has no layout; 148 then stands in as the size.
    const 头像 = await 活头像.创建(this.clientWidth || 148);
    // The new portrait is not stored in 头像 yet, so 收起模型 could not reach it; it has to be released
    // here.
    if (信号.aborted) return 头像.释放();
    this.收起模型();
    this.头像 = 头像;
    Object.assign(头像.画布.style, 铺满);
    // 系统收走显存时退回图片，还回来再换回去。
    头像.画布.addEventListener('webglcontextlost', (事件) => {
      // Without preventDefault the browser does not restore the context, and the picture would
      // stay for good.
      事件.preventDefault();
      图.hidden = false;
      头像.画布.hidden = true;
    });
    头像.画布.addEventListener('webglcontextrestored', () => {
      图.hidden = true;
      头像.画布.hidden = false;
    });
    this.shadow.append(头像.画布);
    图.hidden = true;
    // Play, pause or layer changes may have happened during loading, so the state is applied now.
    this.跟上();
  }

  private 收起模型(): void {
    this.头像?.释放();
    this.头像 = undefined;
  }
}
