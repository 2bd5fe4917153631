/*
 * Gives the trial pages their shared pieces: a component that draws through a supplied function,
 * its styles, and helpers for boxes and buttons. A page hands its drawing function to 试验页, which
 * keeps it until the element loads and then calls it with the shadow root, so the function can
 * also open layers there.
 */
import { 创建页面通用样式 } from '../../../web/app/shell/kit/page-style';
import { 轻触反馈 } from '../../../web/app/shell/native/haptics';
import { 创建元素, type 子内容, 组件基类 } from '../../../web/toolkit/base';

const 试验样式 = `
:host { display: block; }
.屏 { display: flex; flex-direction: column; height: var(--主页面可用高度, 100dvh); max-width: 480px; margin: 0 auto; }
.整屏 { height: 100dvh; background: var(--背景颜色); }
.整屏 .屏 { height: 100%; }
.正文 { position: relative; display: grid; flex: 1; align-content: start; gap: 12px; padding: 16px 24px; overflow-y: auto; }
.卡 { padding: 16px; border-radius: 22px; background: var(--实色卡片背景); box-shadow: var(--浅阴影); }
.正文.卡 { margin: 0 16px 16px; }
.钮 { min-height: 48px; padding: 0 20px; border: 0; border-radius: 24px; background: var(--次要背景颜色); color: var(--文字颜色); font-weight: 600; }
.钮.主 { background: var(--主要按钮背景); color: var(--主要按钮文字); }
.钮.字 { min-height: 44px; background: none; }
input[type=text] { width: 100%; min-height: 48px; padding: 0 14px; border: 1px solid var(--边框颜色); border-radius: 14px; background: none; }
p { margin: 0; }`;

/** 内容由一个函数画出来的页面。 */
export class 试验页 extends 组件基类 {
  private readonly 画: (根: ShadowRoot) => HTMLElement;

  /**
   * Runs while the class is being defined, so the tag is registered before an instance is made.
   */
  static {
    组件基类.注册组件('trial-page', 试验页);
  }

  constructor(画: (根: ShadowRoot) => HTMLElement) {
    super();
    // The field is set only after super() returns, so drawing has to wait for 当加载时.
    this.画 = 画;
  }

  protected override 当加载时(): void {
    this.shadow.append(创建页面通用样式(), 创建元素('style', { textContent: 试验样式 }), this.画(this.shadow));
  }
}

export const 块 = (className: string, ...children: 子内容[]) => 创建元素('div', { className, children });

export const 按钮 = (文字: string, 做: () => unknown, 样子: '' | '主' | '字' = '') =>
  创建元素('button', {
    type: 'button',
    className: `钮 ${样子}`,
    onclick: () => {
      轻触反馈();
      // An asynchronous action is started but not awaited.
      void 做();
    },
    children: 文字,
  });
