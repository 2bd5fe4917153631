/*
 * Provides a scrolling area in which the host only clips and an inner div scrolls along the chosen
 * direction. The div is made in the constructor around a slot, so the host's children scroll
 * inside it, and it joins the shadow root on load.
 */
import { css, 创建元素, 创建共用样式, 应用样式, type 样式, 组件基类 } from './base';

type 滚动方向 = 'vertical' | 'horizontal' | 'both';

const 尺寸样式: 样式 = { width: '100%', height: '100%', minWidth: '0', minHeight: '0' };
const 滚动区样式 = 创建共用样式(css`
  .scroll-container {
    width: 100%;
    height: 100%;
    min-width: 0;
    min-height: 0;
  }
`);
const 滚动样式: Record<滚动方向, 样式> = {
  vertical: { overflowX: 'hidden', overflowY: 'auto' },
  horizontal: { overflowX: 'auto', overflowY: 'hidden' },
  both: { overflow: 'auto' },
};

/** 占满父元素的滚动区；滚动元素从构造起就在，加载前也能读写滚动位置。 */
export class 滚动容器 extends 组件基类 {
  private readonly 滚动元素: HTMLDivElement;

  static {
    组件基类.注册组件('tovk-scroll-container', 滚动容器);
  }

  constructor({ 方向 = 'vertical' }: { 方向?: 滚动方向 } = {}) {
    super();
    this.采用样式(滚动区样式);
    this.滚动元素 = 创建元素('div', {
      className: 'scroll-container',
      style: 滚动样式[方向],
      children: 创建元素('slot'),
    });
  }

  获得滚动元素(): HTMLElement {
    return this.滚动元素;
  }

  protected override 当加载时(): void {
    // A host already hidden by an inline display of none stays hidden.
    if (this.style.display !== 'none') 应用样式(this, { display: 'block' });
    应用样式(this, { ...尺寸样式, overflow: 'hidden' });
    this.shadow.append(this.滚动元素);
  }
}
