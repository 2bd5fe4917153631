/*
 * Gives pages a common base that makes the host a block and prepares a centred main column with
 * the shared styles inside. The column is returned unattached; the page has to fill and attach it
 * before the next frame, when the entrance animation looks at it.
 */
import { 创建元素, 应用宿主样式, type 样式, 组件基类 } from '../../../toolkit/base';
import { 播放入场动画 } from '../layers/entrance';
import { 创建页面通用样式 } from './page-style';

const 主列外观 = {
  width: '100%',
  maxWidth: '480px',
  minHeight: '100%',
  margin: '0 auto',
  padding: 'calc(30px + var(--安全区顶部)) 24px calc(28px + var(--主页面下内边距))',
} satisfies 样式;

/** 第一次画时，主列里标记过的各块等页面填好后依次进来；刷新时不再来一遍。 */
export function 准备页面主体(主列: HTMLElement, 首次: boolean): void {
  if (首次) requestAnimationFrame(() => void 播放入场动画(主列));
}

/** 主应用每一页的基类。 */
export abstract class 页面基类 extends 组件基类 {
  /** 居中的主列，样式已在里面；由页面填好再挂上。 */
  protected 准备页面(首次 = true): HTMLElement {
    应用宿主样式(this.style, { display: 'block' });
    const 主列 = 创建元素('main', { style: 主列外观, children: 创建页面通用样式() });
    准备页面主体(主列, 首次);
    return 主列;
  }
}
