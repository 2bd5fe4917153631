/*
 * Supplies the base stylesheet for pages as a new style element on each call, since one element
 * cannot sit in several shadow roots at once. The page rules come first and the control rules are
 * appended, so at equal specificity a control rule wins over a page rule. The :host block takes
 * effect only inside a shadow root, and the custom property set there is inherited by the content.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 控件样式 } from './controls-style';

/**
 * Buttons shrink to 0.96 while pressed unless they carry the data-按压反馈 attribute, which opts them
 * out. Keyframes that leave out a start or an end use the element's own style there, so
 * vorbel-shake returns to its resting place. Under reduced motion, animations and transitions
 * written in CSS are switched off with !important; animations started from script are not covered
 * by these rules and need their own check.
 */
const 页面样式 = css`
  :host {
    line-height: 1.5;
    /* 末行不剩孤零零的一个词。 */
    text-wrap: pretty;
    --引导页面背景: var(--背景颜色);
  }
  *,
  *::before,
  *::after {
    box-sizing: border-box;
  }
  button,
  input,
  select,
  textarea {
    font: inherit;
  }
  input,
  select,
  textarea {
    min-width: 0;
    max-width: 100%;
    color: var(--文字颜色);
  }
  /* 打字的时候，前面的行不跟着变。 */
  textarea {
    text-wrap: wrap;
  }
  button,
  a {
    -webkit-tap-highlight-color: transparent;
  }
  button {
    min-width: 0;
    overflow-wrap: anywhere;
    cursor: pointer;
    transition:
      transform 150ms ease,
      opacity 150ms ease;
  }
  button svg {
    flex-shrink: 0;
  }
  button:not([data-按压反馈]):enabled:active {
    transform: scale(0.96);
  }
  button:disabled {
    cursor: default;
    background: var(--禁用背景);
    color: var(--禁用文字);
    opacity: 1;
  }
  img,
  svg {
    vertical-align: middle;
  }
  input:is([type="date"], [type="time"]) {
    appearance: none;
    width: 100%;
    min-height: 52px;
    text-align: left;
  }
  input::-webkit-date-and-time-value {
    text-align: left;
  }
  ::placeholder {
    color: var(--占位文字);
    opacity: 1;
  }
  input:is([type="checkbox"], [type="radio"]) {
    accent-color: var(--强调颜色);
  }
  h1,
  h2,
  h3,
  h4,
  p,
  label {
    overflow-wrap: anywhere;
  }
  dialog,
  [role="dialog"] {
    overscroll-behavior: contain;
  }
  dialog::backdrop {
    background: var(--遮罩颜色);
    -webkit-backdrop-filter: blur(6px);
    backdrop-filter: blur(6px);
  }
  @keyframes vorbel-sheet-in {
    from {
      opacity: 0;
      transform: translateY(32px);
    }
  }
  @keyframes vorbel-orbit-ring {
    from {
      transform: translate(-50%, -50%) rotate(-20deg);
    }
    to {
      transform: translate(-50%, -50%) rotate(340deg);
    }
  }
  @keyframes vorbel-orbit {
    to {
      transform: rotate(360deg);
    }
  }
  @keyframes vorbel-counter-orbit {
    to {
      transform: rotate(-360deg);
    }
  }
  @keyframes vorbel-shake {
    25%,
    75% {
      transform: translateX(-5px);
    }
    50% {
      transform: translateX(5px);
    }
  }
  @keyframes vorbel-float {
    50% {
      transform: translateY(-10px);
    }
  }
  @media (prefers-reduced-motion: reduce) {
    *,
    *::before,
    *::after {
      animation: none !important;
      transition: none !important;
      scroll-behavior: auto !important;
    }
  }
`;

/** 每个页面的内容以它开头。 */
export const 创建页面通用样式 = (): HTMLStyleElement =>
  创建元素('style', { 'data-kit': '', textContent: 页面样式 + 控件样式 });
