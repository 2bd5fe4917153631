import { css, 创建元素 } from '../../../toolkit/base';

/** 自己画箭头的选择框：WebKit 原来的那种盖着一层灰。接在它的背景和内边距后面。 */
export const 选择框样式 = (选择器: string): string => css`
  ${选择器} {
    padding-right: 36px;
    appearance: none;
    background-image:
      linear-gradient(45deg, transparent 50%, currentColor 50%),
      linear-gradient(135deg, currentColor 50%, transparent 50%);
    background-position:
      right 21px center,
      right 16px center;
    background-repeat: no-repeat;
    background-size: 5px 5px;
  }
`;

/** 套件里各个控件的样子；随页面通用样式一起进入影子根。 */
export const 控件样式 = css`
  /* 记号 .kit-pop */
  .kit-button {
    display: inline-flex;
    align-items: center;
    justify-content: center;
    gap: var(--间距-2);
    box-sizing: border-box;
    min-height: var(--控件高度);
    padding: 6px 20px;
    border: 0;
    border-radius: 999px;
    font: inherit;
    font-size: var(--字号-强调);
    font-weight: 700;
    line-height: 1.25;
    cursor: pointer;
  }
  .kit-large {
    min-height: 54px;
  }
  .kit-small {
    min-height: var(--控件高度-紧凑);
    padding: 4px 14px;
    font-size: var(--字号-正文);
  }
  .kit-wide {
    width: 100%;
  }
  .kit-primary {
    background: var(--主要按钮背景);
    color: var(--主要按钮文字);
  }
  .kit-secondary {
    background: var(--次要背景颜色);
    color: var(--文字颜色);
  }
  .kit-danger {
    background: var(--危险按钮背景);
    color: var(--危险按钮文字);
  }
  .kit-quiet {
    background: transparent;
    color: var(--次要文字颜色);
    font-weight: 600;
  }
  .kit-button:disabled {
    background: var(--禁用背景);
    color: var(--禁用文字);
    cursor: default;
  }
  .kit-button.kit-quiet:disabled {
    background: transparent;
  }
  .kit-button[aria-busy="true"]::before,
  .kit-spinner {
    content: "";
    flex: none;
    box-sizing: border-box;
    width: 16px;
    height: 16px;
    border: 2px solid currentColor;
    border-right-color: transparent;
    border-radius: 50%;
    animation: kit-spin 800ms linear infinite;
  }
  .kit-icon-button {
    display: grid;
    flex: none;
    place-items: center;
    width: 44px;
    height: 44px;
    padding: 0;
    border: 0;
    border-radius: 50%;
    background: transparent;
    color: inherit;
    cursor: pointer;
  }
  .kit-icon-button:disabled {
    background: transparent;
    color: var(--禁用文字);
  }
  .kit-raised {
    background: var(--实色卡片背景);
    box-shadow: var(--浅阴影);
  }
  .kit-card {
    box-sizing: border-box;
    padding: var(--间距-4);
    border: 1px solid var(--柔和卡片边框);
    border-radius: var(--圆角-大);
    background: var(--实色卡片背景);
    box-shadow: var(--柔和卡片阴影);
  }
  .kit-chip {
    display: inline-flex;
    align-items: center;
    gap: var(--间距-1);
    box-sizing: border-box;
    padding: 3px 10px;
    border: 1px solid transparent;
    border-radius: 999px;
    background: var(--次要背景颜色);
    color: var(--文字颜色);
    font: inherit;
    font-size: var(--字号-小);
    font-weight: 600;
    line-height: var(--行高-紧凑);
  }
  button.kit-chip {
    min-height: var(--控件高度-紧凑);
    padding: 4px 14px;
    font-size: var(--字号-正文);
  }
  .kit-chip[aria-pressed="true"] {
    border-color: var(--主色调);
    background: var(--强调背景颜色);
    color: var(--tab-激活文字);
  }
  .kit-row {
    display: flex;
    align-items: center;
    gap: var(--间距-3);
    box-sizing: border-box;
    width: 100%;
    min-height: 52px;
    padding: var(--间距-2) 0;
    border: 0;
    background: transparent;
    color: inherit;
    font: inherit;
    font-size: var(--字号-强调);
    text-align: left;
  }
  .kit-row + .kit-row {
    border-top: 1px solid var(--柔和卡片边框);
  }
  .kit-row-text {
    display: grid;
    flex: 1;
    min-width: 0;
    line-height: var(--行高-紧凑);
  }
  .kit-row-text small,
  .kit-row-end {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .kit-row-end {
    display: flex;
    align-items: center;
    gap: var(--间距-1);
    max-width: 55%;
    text-align: right;
  }
  .kit-segments {
    display: grid;
    grid-auto-columns: 1fr;
    grid-auto-flow: column;
    gap: var(--间距-1);
    padding: var(--间距-1);
    border: 1px solid var(--柔和卡片边框);
    border-radius: 999px;
    background: var(--实色卡片背景);
  }
  .kit-segments label {
    position: relative;
    display: grid;
    text-align: center;
  }
  .kit-segments input {
    position: absolute;
    inset: 0;
    width: 100%;
    margin: 0;
    appearance: none;
    border-radius: 999px;
    cursor: pointer;
  }
  .kit-segments input:disabled {
    cursor: default;
  }
  .kit-segments span {
    display: grid;
    place-items: center;
    min-height: 40px;
    border-radius: 999px;
    color: var(--次要文字颜色);
    font-weight: 700;
    line-height: var(--行高-紧凑);
  }
  .kit-segments :checked + span {
    background: var(--主要按钮背景);
    color: var(--主要按钮文字);
  }
  .kit-segments :disabled + span {
    color: var(--禁用文字);
  }
  .kit-top-bar {
    display: grid;
    grid-template-columns: minmax(44px, 1fr) auto minmax(44px, 1fr);
    align-items: center;
    gap: var(--间距-1);
    min-height: 44px;
  }
  .kit-top-bar h1 {
    margin: 0;
    font-size: var(--字号-标题);
    line-height: 1.2;
    text-align: center;
  }
  .kit-top-bar > :last-child {
    display: flex;
    justify-self: end;
  }
  .kit-loading {
    display: grid;
    justify-items: center;
    gap: var(--间距-3);
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    animation: kit-appear 240ms 160ms backwards;
  }
  .kit-loading .kit-spinner {
    width: 28px;
    height: 28px;
    border-width: 3px;
    color: var(--主色调);
  }
  :is(.kit-button, .kit-icon-button, .kit-chip, .kit-row, .kit-segments input):focus-visible {
    box-shadow: var(--聚焦环);
  }
  @keyframes kit-spin {
    to {
      transform: rotate(360deg);
    }
  }
  @keyframes kit-appear {
    from {
      opacity: 0;
    }
  }
`;

/** 面板可能开在没有页面通用样式的根里：缺了才补，免得盖过页面自己的规则。 */
export const 补上控件样式 = (根: HTMLElement | ShadowRoot): HTMLStyleElement | null =>
  (根.getRootNode() as ParentNode).querySelector(':host > style[data-kit], :host > main > style[data-kit]')
    ? null
    : 创建元素('style', { textContent: 控件样式 });
