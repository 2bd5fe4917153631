// 构建配置也引用这个文件，所以带上结尾。
import { css } from '../base/css.ts';
import { 获得滚动条样式 } from '../base/scrollbar.ts';
import { 共用动画 } from './animations.ts';
import { type 变量值, 设计变量 } from './tokens.ts';

/** 字形是可变字体；地址相对于样式表，页面放在子路径下也能找到。 */
const 字体们 = [
  [
    'round-latin',
    'U+0000-00FF, U+0131, U+0152-0153, U+02BB-02BC, U+02C6, U+02DA, U+02DC, U+2000-206F, U+20AC, U+2122, U+2191, U+2193, U+2212, U+2215',
  ],
  ['round-latin-ext', 'U+0100-0130, U+0132-0151, U+0154-02BA, U+1E00-1E9F, U+1EF2-1EFF, U+20A0-20AB, U+20AD-20C0'],
] as const;

/**
 * Both files share one family name, and unicode-range makes the browser fetch a file only when the
 * page shows a character from its range.
 */
const 字体规则 = 字体们
  .map(
    ([文件, 范围]) => css`
      @font-face {
        font-family: "VorbelRound";
        font-weight: 100 900;
        font-display: swap;
        src: url("fonts/${文件}.woff2") format("woff2");
        unicode-range: ${范围};
      }
    `,
  )
  .join('\n');

/**
 * The universal rules turn off text selection and the outline; later rules give selection back to
 * fields and editable content, and draw the focus ring as a shadow. In body, 100vh remains for
 * browsers that drop the unknown 100dvh. At 1ms instead of zero, transitions still run and fire
 * their end events.
 */
const 页面规则 = css`
  html,
  body {
    min-height: 100%;
    background: var(--页面背景渐变) fixed var(--背景颜色);
    touch-action: manipulation;
  }
  body {
    min-height: 100vh;
    min-height: 100dvh;
    margin: 0;
    padding: 0;
    overscroll-behavior-y: none;
    color: var(--文字颜色);
    font-family: var(--字体);
    font-size: var(--字号-正文);
    line-height: var(--行高-正文);
  }
  @media (prefers-reduced-motion: reduce) {
    *,
    *::before,
    *::after {
      scroll-behavior: auto !important;
      transition-duration: 1ms !important;
      animation-duration: 1ms !important;
      animation-iteration-count: 1 !important;
    }
  }
  input,
  button,
  select,
  textarea {
    padding: 8px;
    border: 1px solid var(--边框颜色);
    border-radius: 16px;
    background: var(--按钮背景);
    color: var(--按钮文字);
    font: inherit;
  }
  ${获得滚动条样式('*')}
  * {
    -webkit-tap-highlight-color: transparent;
    -webkit-touch-callout: none;
    -webkit-user-select: none;
    user-select: none;
  }
  *:focus,
  *:focus-visible,
  *:focus-within {
    outline: none;
  }
  :is(a, button, summary, input, select, textarea, [tabindex="0"]):focus-visible {
    box-shadow: var(--聚焦环);
  }
  input,
  textarea,
  [contenteditable]:not([contenteditable="false"]),
  [contenteditable]:not([contenteditable="false"]) * {
    -webkit-touch-callout: default;
    -webkit-user-select: text;
    user-select: text;
  }
  ${共用动画}
`;

/**
 * A string value serves both themes; otherwise index 0 is light and index 1 is dark. With 只写有别的
 * set, the shared strings are left out, so an override block holds only what differs.
 */
function 写变量(主题: 0 | 1, 只写有别的: boolean): string {
  return Object.entries<变量值>(设计变量)
    .filter(([, 值]) => !只写有别的 || typeof 值 !== 'string')
    .map(([名称, 值]) => `  ${名称}: ${typeof 值 === 'string' ? 值 : 值[主题]};`)
    .join('\n');
}

/** 每个页面链接的那一份样式表。没有 data-theme 时跟随系统。 */
export function 生成样式表(): string {
  // :root with data-theme is more specific than plain :root, so an explicit choice beats the media
  // query. Light needs its own block for that reason: on a dark system it has to undo the dark
  // values.
  const 浅色 = 写变量(0, true);
  const 暗色 = 写变量(1, true);
  return css`
    :root {
      color-scheme: light dark;
      ${写变量(0, false)}
    }
    @media (prefers-color-scheme: dark) {
      :root {
        ${暗色}
      }
    }
    :root[data-theme="light"] {
      color-scheme: light;
      ${浅色}
    }
    :root[data-theme="dark"] {
      color-scheme: dark;
      ${暗色}
    }
    ${字体规则}
    ${页面规则}
  `;
}
