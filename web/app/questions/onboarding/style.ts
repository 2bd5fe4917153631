/*
 * Holds the CSS text for pages built from the meet- classes and hands it out as a style element.
 * One template string carries the rules, and the exported factory passes it to the shared
 * skin-flow style builder. Colours, font sizes and the page height come from custom properties, so
 * the rules rely on an ancestor defining them. The meet-entering class works as a switch: while it
 * is present, the guided text is transparent.
 */
import { css } from '../../../toolkit/base';
import { 创建肤质流程样式 } from '../skin/controls';

/**
 * The opacity transition sits on the plain paragraph rule, so the 0.32s fade runs both when
 * meet-entering is added and when it is removed. Grid columns are at least 7.9em, measured against
 * the grid's own font size, so larger text yields fewer columns. A field that contains a readonly
 * input dims and ignores the pointer. In meet-judge the last option's icon turns red because its
 * selector is more specific than the green one.
 */
const 认识你样式 = css`
  .meet-page {
    height: var(--主页面可用高度);
  }
  .meet-page .guided-host p {
    transition: opacity 0.32s ease;
  }
  .meet-entering .guided-host p {
    opacity: 0;
  }
  .meet-title h2 {
    margin: 0 0 6px;
    font-weight: 800;
    line-height: 1.25;
  }
  .meet-title p {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    line-height: 1.55;
  }
  .meet-grid {
    display: grid;
    grid-template-columns: repeat(auto-fit, minmax(7.9em, 1fr));
    gap: 8px;
    font-size: var(--字号-强调);
  }
  @media (max-width: 340px) {
    .meet-grid .skin-option {
      gap: 2px;
      padding: 6px 6px 6px 10px;
    }
  }
  .meet-field {
    display: flex;
    align-items: center;
    gap: 12px;
    min-height: 52px;
    padding: 0 16px;
    border: 1.5px solid var(--边框颜色);
    border-radius: 18px;
    background: var(--输入框背景);
    font-weight: 700;
    white-space: nowrap;
  }
  .meet-field:focus-within {
    border-color: var(--主色调);
  }
  .meet-field:has([readonly]) {
    opacity: 0.75;
    pointer-events: none;
  }
  .meet-field input {
    flex: 1;
    height: 48px;
    padding: 0;
    border: 0;
    background: none;
    font-size: var(--字号-强调);
  }
  .meet-row {
    display: flex;
    align-items: center;
    gap: 12px;
    min-height: 60px;
    padding-block: 8px;
    font-size: var(--字号-舒展);
    font-weight: 800;
    line-height: 1.4;
  }
  .meet-row + .meet-row {
    border-top: 1px solid var(--边框颜色);
  }
  .meet-row img {
    flex: none;
    width: 44px;
    height: 44px;
    object-fit: contain;
  }
  .meet-row > svg {
    flex: none;
    box-sizing: content-box;
    padding: 7px;
    border-radius: 50%;
    background: var(--选中背景颜色);
    color: var(--主色调);
  }
  .meet-row:nth-child(even) > svg {
    background: color-mix(in srgb, #9d80d6 18%, transparent);
    color: #9d80d6;
  }
  .meet-row > svg + span {
    padding-left: 12px;
    background: linear-gradient(var(--边框颜色) 0 0) 0 50% / 1.5px 20px no-repeat;
  }
  .meet-row small {
    display: block;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    font-weight: 500;
  }
  .meet-row > small {
    margin-left: auto;
    font-weight: 700;
    white-space: nowrap;
  }
  .meet-tip {
    display: flex;
    align-items: center;
    gap: 10px;
    padding: 12px;
    border-radius: 18px;
    background: var(--强调背景颜色);
    font-size: var(--字号-说明);
    line-height: 1.5;
  }
  .meet-tip img {
    flex: none;
    width: 36px;
    height: 36px;
  }
  .meet-judge .skin-option {
    justify-content: center;
    gap: 8px;
    min-height: 56px;
    white-space: nowrap;
  }
  .meet-judge .skin-option svg {
    visibility: visible;
    color: #30a46c;
  }
  .meet-judge .skin-option:last-child svg {
    color: #e5484d;
  }
  .meet-chart {
    width: 100%;
    overflow: visible;
    color: var(--主色调);
  }
  .meet-chart text {
    fill: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
`;

export const 创建认识你样式 = (): HTMLStyleElement => 创建肤质流程样式(认识你样式);
