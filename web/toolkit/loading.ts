/*
 * Shows a spinning ring drawn with CSS alone and gives its host element a status role and a label
 * for screen readers.
 */
import { css, 创建元素, 组件基类 } from './base';
import { 双语 } from './texts/pair';

/**
 * Only the top edge has the main colour; with one colour all round, the turning could not be seen.
 */
const 圆环样式 = css`
  :host {
    display: inline-block;
  }
  .圆环 {
    width: 20px;
    height: 20px;
    border: 2px solid var(--边框颜色);
    border-top-color: var(--主色调);
    border-radius: 50%;
    animation: 转圈 700ms linear infinite;
  }
  @keyframes 转圈 {
    to {
      transform: rotate(360deg);
    }
  }
`;

/** 转动的小圆环；要求减弱动效时不转。 */
export class 加载指示器 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-loading-indicator', 加载指示器);
  }

  protected override 当加载时(): void {
    this.setAttribute('role', 'status');
    this.setAttribute('aria-label', 双语('加载中', 'Loading'));
    this.shadow.append(创建元素('style', { textContent: 圆环样式 }), 创建元素('div', { className: '圆环' }));
  }
}
