/*
 * Frames the app with a status area, a scrolling content area and a bottom area that either has
 * its own grid row or floats over the content. 显示底部导航 chooses between the two by page and asks for
 * a new measurement, which passes the floating bar's height on as padding and custom properties.
 * The measuring function exists only once 当加载时 has run that far; an earlier call just sets the
 * state, and the measurement at the end of loading picks it up.
 */
import { css, 创建元素, 组件基类 } from '../../../toolkit/base';
import { 摆底部 } from '../../../toolkit/overlay/stage';
import { 滚动容器 } from '../../../toolkit/scroll-container';
import type { 页面名 } from '../navigation/page-ids';
import type { 底部导航栏 } from './bottom-bar';

const 框架样式 = css`
  /* 记号 .login-curtain */
  :host {
    --主页面下内边距: 16px;
    display: grid;
    grid-template-rows: auto minmax(0, 1fr) auto;
    height: 100%;
    min-height: 0;
    overflow: hidden;
  }
  :host([data-悬浮]) {
    grid-template-rows: auto minmax(0, 1fr);
    position: relative;
    isolation: isolate;
  }
  :host([data-悬浮]) .导航区域 {
    position: absolute;
    inset: auto 0 0;
    z-index: var(--层级-导航);
    pointer-events: none;
  }
  /* 断网的提示站在内容和底栏之间，不盖住字。 */
  :host(:not([data-悬浮])) .导航区域 {
    margin-top: max(0px, var(--常驻提示到) - 16px);
  }
  /* 内容滚到底栏边上时淡出，不被一刀切断。 */
  :host(:not([data-悬浮])) tovk-scroll-container:has(+ .导航区域 > *) {
    mask-image: linear-gradient(to top, transparent, #000 20px);
  }
`;

/** 应用的外框：状态区、滚动的内容区、底部的导航区。 */
export class 应用布局 extends 组件基类 {
  readonly 状态区域 = 创建元素('div');
  readonly 内容区域 = 创建元素('div', { style: { minHeight: '100%' } });
  readonly 导航区域 = 创建元素('div', { className: '导航区域' });
  private readonly 滚动区 = new 滚动容器();
  private 更新布局: (() => void) | null = null;

  static {
    组件基类.注册组件('vorbel-app-layout', 应用布局);
  }

  获得滚动元素(): HTMLElement {
    return this.滚动区.获得滚动元素();
  }

  显示底部导航(底栏: 底部导航栏, 页面: 页面名): void {
    const 在小窝 = 页面 === 'memory';
    底栏.设置小窝样式(在小窝);
    this.toggleAttribute('data-悬浮', 在小窝);
    底栏.设置当前页面(页面);
    this.导航区域.hidden = false;
    // Inserting a bar that is already in place would disconnect and reconnect it, so it is left
    // alone.
    if (底栏.parentNode !== this.导航区域) this.导航区域.replaceChildren(底栏);
    this.更新布局?.();
  }

  protected override async 当加载时(): Promise<void> {
    const 滚动元素 = this.获得滚动元素();
    滚动元素.style.overscrollBehaviorY = 'contain';
    this.滚动区.replaceChildren(this.内容区域);
    this.shadow.append(创建元素('style', { textContent: 框架样式 }), this.状态区域, this.滚动区, this.导航区域);
    const 更新布局 = () => {
      const { 导航区域, 内容区域 } = this;
      const 悬浮 = this.hasAttribute('data-悬浮') && !导航区域.hidden && 导航区域.childElementCount > 0;
      // A docked bar has its own row and needs no reserve. A floating bar 80px high in a 700px
      // scroll area gives 80px of padding and 620px of usable height.
      const 占位 = 悬浮 ? 导航区域.offsetHeight : 0;
      this.style.setProperty('--底部导航占位', `${占位}px`);
      内容区域.style.paddingBottom = `${占位}px`;
      内容区域.style.setProperty('--主页面可用高度', `${Math.max(0, 滚动元素.clientHeight - 占位)}px`);
      // 键盘把底栏顶上去了，底栏自己却没有变大小；下一帧它才到位。
      requestAnimationFrame(摆底部);
    };
    this.更新布局 = 更新布局;
    // Watches both sizes, because the result depends on the height of the scroll area and on that
    // of the bar.
    const 观察器 = new ResizeObserver(更新布局);
    观察器.observe(滚动元素);
    观察器.observe(this.导航区域);
    this.注册观察器(观察器);
    await this.滚动区.等待初始化();
    更新布局();
  }
}
