/*
 * Supplies the styles shared by the journey page, its forms, the photo field and the share card.
 * The host is the scroll container, and .journey inside it is a column at least as tall as the
 * host, where the growing .journey-main pushes what follows towards the bottom. Some rules depend
 * on state set from scripts: .has-photo reveals the photo frame, .good turns the error colour into
 * the success colour, and aria-current and data-done change the jars. Colours, spacing and font
 * sizes come mostly from custom properties that must be defined outside this sheet.
 */
import { css } from '../../../toolkit/base';
import { 输入框样式 } from '../../shell/kit/field-style';

/**
 * The [hidden] rule needs !important, because class rules that set display would otherwise show
 * hidden elements again. The gauge expects --精力 as a percentage on the element: at 60% the
 * coloured bar stops sharply at 60%, and the 14px dot runs from 12px before that point to 2px past
 * it. summary.journey-section-title returns to list-item, since display: block would remove its
 * disclosure marker. minmax(0, 1fr) and min-height: 0 let content shrink below its natural size
 * instead of overflowing. The textarea rule follows the inserted field styles, so it wins at equal
 * specificity.
 */
export const 旅程样式 = css`
  :host {
    display: block;
    height: 100dvh;
    overflow-y: auto;
    overscroll-behavior: contain;
    background: var(--欢迎背景);
    color: var(--文字颜色);
  }
  [hidden] {
    display: none !important;
  }
  .journey {
    display: flex;
    flex-direction: column;
    max-width: 480px;
    min-height: 100%;
    margin: 0 auto;
    padding: calc(var(--安全区顶部) + 4px) 20px calc(var(--安全区底部) + max(16px, var(--常驻提示到)));
  }
  .journey > .kit-top-bar {
    margin: 0 -12px;
  }
  .journey-content {
    display: flex;
    flex: 1;
    flex-direction: column;
    gap: var(--间距-4);
  }
  .journey-main {
    flex: 1;
    align-content: start;
  }
  .journey-main,
  .journey-form {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: var(--间距-4);
  }
  .journey-foot {
    display: flex;
    flex-wrap: wrap;
    justify-content: center;
    gap: var(--间距-1);
  }
  .journey-foot > :first-child {
    width: 100%;
  }
  p,
  h2,
  h3,
  blockquote {
    margin: 0;
    overflow-wrap: anywhere;
  }
  header h2 {
    margin-top: 14px;
    font-size: var(--字号-页题);
    line-height: 1.3;
  }
  header p,
  small,
  .journey-note {
    color: var(--次要文字颜色);
  }
  header p,
  .journey-note {
    margin-top: 4px;
  }
  h3 {
    font-size: var(--字号-标题);
    line-height: 1.4;
  }
  small {
    font-size: var(--字号-小);
  }
  .journey-scene {
    position: relative;
    overflow: hidden;
    border-radius: var(--圆角-大);
  }
  .journey-scene img {
    position: absolute;
  }
  .journey-section-title {
    display: block;
    margin-bottom: 6px;
    color: var(--tab-激活文字);
    font-size: var(--字号-说明);
    font-weight: 700;
  }

  .journey-nav {
    display: grid;
    grid-template-columns: repeat(4, 1fr);
    margin-top: var(--间距-2);
  }
  .journey-node {
    display: grid;
    justify-items: center;
    gap: 4px;
    padding: 0;
    border: 0;
    border-radius: var(--圆角-中);
    background: none;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .journey-jar {
    position: relative;
    display: grid;
    place-items: center;
    width: 38px;
    height: 40px;
    margin-top: 6px;
    border: 2px solid var(--术语下划线);
    border-radius: 11px 11px 15px 15px;
    background: var(--实色卡片背景);
    color: var(--文字颜色);
    font-size: var(--字号-小);
  }
  .journey-jar::before {
    content: "";
    position: absolute;
    top: -8px;
    width: 24px;
    height: 6px;
    border-radius: 3px;
    background: var(--术语下划线);
  }
  .journey-node[aria-current] {
    color: var(--tab-激活文字);
    font-weight: 700;
  }
  [aria-current] .journey-jar {
    border-color: var(--主色调);
    background: linear-gradient(var(--实色卡片背景) 45%, var(--品牌强调淡色) 45%);
  }
  .journey-jar[data-done] {
    background: radial-gradient(circle at 50% 60%, #fff6d6, #f7c7a0 55%, #eda9c5);
    color: #7a3f58;
  }

  .journey-field {
    display: grid;
    gap: 6px;
  }
  ${输入框样式('textarea')}
  textarea {
    display: block;
    min-height: 74px;
    field-sizing: content;
  }
  .journey-field-tools {
    display: flex;
    align-items: center;
    gap: var(--间距-1);
  }
  .journey-field-tools small {
    flex: 1;
  }
  .journey-check {
    display: flex;
    align-items: center;
    gap: 10px;
    min-height: 32px;
    font-size: var(--字号-舒展);
  }
  .journey-check input {
    flex: none;
    width: 20px;
    height: 20px;
    margin: 0;
  }
  .journey-photo {
    position: relative;
    display: none;
    width: 150px;
    min-height: 56px;
  }
  .journey-photo.has-photo {
    display: block;
  }
  .journey-photo img {
    width: 100%;
    aspect-ratio: 4 / 5;
    border-radius: var(--圆角-中);
    object-fit: cover;
  }
  .journey-photo button {
    position: absolute;
    top: 4px;
    right: 4px;
  }
  .journey-photo-sources {
    display: flex;
    gap: var(--间距-2);
  }
  .journey-quote {
    padding: 14px 16px;
    border-radius: var(--圆角-中);
    background: var(--实色卡片背景);
  }
  .kit-card .journey-quote {
    margin-top: 14px;
    background: var(--次要背景颜色);
  }
  .journey-quote blockquote {
    font-size: var(--字号-强调);
    white-space: pre-line;
  }
  .journey-quote small {
    display: flex;
    justify-content: space-between;
  }
  .journey-gauge {
    position: relative;
    height: 8px;
    margin: 14px 0 8px;
    border-radius: 4px;
    background: linear-gradient(90deg, var(--进度环起色), var(--进度环终色) var(--精力), var(--边框颜色) var(--精力));
  }
  .journey-gauge::after {
    content: "";
    position: absolute;
    top: -3px;
    left: calc(var(--精力) - 12px);
    width: 14px;
    height: 14px;
    border-radius: 50%;
    background: #fff6d6;
    box-shadow: 0 0 0 2px var(--进度环终色);
  }
  .journey-ending {
    display: grid;
    justify-items: center;
    gap: var(--间距-3);
  }
  .journey-ending img {
    width: 140px;
  }
  .preview {
    justify-self: center;
    width: min(100%, 270px);
    height: auto;
    border-radius: var(--圆角-中);
    background: var(--实色卡片背景);
    box-shadow: var(--深阴影);
  }
  .journey-whole {
    position: fixed;
    inset: 0;
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: var(--间距-2);
    padding: var(--安全区顶部) 0 calc(var(--安全区底部) + var(--间距-3));
    background: var(--实色卡片背景);
    color: var(--文字颜色);
  }
  .journey-whole img {
    flex: 1;
    min-height: 0;
    max-width: 100%;
    object-fit: contain;
  }
  summary.journey-section-title {
    display: list-item;
    padding: 8px 0;
    font-size: var(--字号-正文);
    cursor: pointer;
  }
  .error {
    color: var(--错误前景);
    text-align: center;
  }
  .error.good {
    color: var(--成功前景);
  }
`;
