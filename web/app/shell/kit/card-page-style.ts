/*
 * Supplies shared page rules as a style element. The host maps general colour variables to a
 * second set of names, so a page can override one there without touching each rule. The icon
 * button is drawn at 31px, but its ::after reaches 7px further on every side, which makes 31 + 7 +
 * 7 = 45px to press.
 */
import { css, 创建元素 } from '../../../toolkit/base';

/** 重新设计的页面共用的样子：放进影子根，页面只排自己的内容。 */
const 样式 = css`
  :host {
    display: block;
    --新版页面背景: var(--背景颜色);
    --新版文字: var(--文字颜色);
    --新版次要文字: var(--次要文字颜色);
    --新版强调: var(--首页强调);
    --新版卡片: var(--柔和卡片背景);
    --新版淡色: var(--次要背景颜色);
    --新版环轨道: var(--环轨道颜色);
    --新版轨道: var(--轨道颜色);
    background: var(--新版页面背景);
    color: var(--新版文字);
    font: inherit;
  }
  main {
    color: var(--新版文字);
  }
  .diet-backdrop {
    opacity: var(--饮食背景透明度);
  }
  .design-heading {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: var(--间距-3);
  }
  .design-heading h1,
  .design-heading h2 {
    margin: 0;
    font-size: var(--字号-页题);
    font-weight: 600;
    line-height: 1.3;
  }
  .design-heading p {
    margin: 3px 0 0;
    color: var(--新版次要文字);
    font-size: var(--字号-小);
  }
  .design-icon-button {
    position: relative;
    display: grid;
    flex: none;
    place-items: center;
    width: 31px;
    height: 31px;
    padding: 0;
    border: 0;
    border-radius: 50%;
    background: var(--新版卡片);
    color: inherit;
  }
  .design-icon-button::after {
    content: "";
    position: absolute;
    inset: -7px;
  }
  .design-icon-button > :is(img, svg) {
    width: 31px;
    height: 31px;
  }
  .design-icon-monochrome img {
    filter: var(--浅色图标滤镜);
  }
`;

/**
 * Builds a new element on each call: a DOM node has one parent, so a shared one would move out of
 * the previous page.
 */
export const 新版页面样式 = (): HTMLStyleElement => 创建元素('style', { textContent: 样式 });
