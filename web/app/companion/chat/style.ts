/*
 * Supplies the CSS for the chat surfaces and wraps it in a new style element on request. The
 * string first maps page-level colours to local custom properties on :host, so those mappings take
 * effect when the element sits inside a shadow root. Class rules then attach the animations, and
 * the reduced-motion block at the end replaces or removes them.
 */
import { css, 创建元素 } from '../../../toolkit/base';

/**
 * Order matters between rules of equal specificity. The onboarding dots override the looping ones
 * because they come later, run once, and finish after 0.76s (0.16s delay plus 0.6s). The
 * reduced-motion block must stay last, or its `animation: none` would lose to the dot rules.
 * Keyframes with just `from` end at the element's own style.
 */
const 共用样式 = css`
  :host {
    --聊天底部提示高度: 18px;
    --文字颜色: var(--首页标题);
    --次要文字颜色: var(--首页问候文字);
    --主色调: var(--首页强调);
    --卡片背景颜色: var(--首页协议卡片);
    --次要背景颜色: var(--首页装备卡片);
    --边框颜色: var(--首页气泡边框);
    background: var(--聊天页面背景);
  }
  .chat-wait-dots {
    display: inline-flex;
    align-items: center;
    justify-content: center;
    gap: 6px;
    min-width: 36px;
    height: 16px;
  }
  .chat-wait-dots > * {
    width: 6px;
    height: 6px;
    border-radius: 50%;
    background: var(--首页问候文字);
    opacity: 0.4;
    animation: chat-wait 1.2s ease-in-out infinite;
  }
  .chat-wait-dots > :nth-child(2) {
    animation-delay: 0.16s;
  }
  .chat-wait-dots > :nth-child(3) {
    animation-delay: 0.32s;
  }
  .chat-wait-dots-onboarding > * {
    animation: chat-wait 0.6s ease-in-out both;
  }
  .chat-wait-dots-onboarding > :nth-child(2) {
    animation-delay: 0.08s;
  }
  .chat-wait-dots-onboarding > :nth-child(3) {
    animation-delay: 0.16s;
  }
  .chat-progress-spin {
    animation: chat-turn 1.1s linear infinite;
  }
  .chat-progress-in {
    animation: chat-rise 220ms ease-out;
  }
  .chat-caret {
    display: inline-block;
    width: 2px;
    height: 1em;
    margin: 0 -4px 0 2px;
    background: var(--首页强调);
    vertical-align: -0.14em;
    animation: chat-blink 1s steps(1) infinite;
  }
  textarea::placeholder {
    color: var(--首页问候文字);
    opacity: 0.8;
  }
  .onboarding-enter {
    animation: chat-enter 240ms ease-out;
  }
  .chat-input-hint:empty {
    display: none;
  }
  @keyframes chat-wait {
    0%,
    65%,
    100% {
      transform: none;
      opacity: 0.4;
    }
    32% {
      transform: translateY(-4px);
      opacity: 1;
    }
  }
  @keyframes chat-turn {
    to {
      transform: rotate(360deg);
    }
  }
  @keyframes chat-rise {
    from {
      transform: translateY(4px);
      opacity: 0;
    }
  }
  @keyframes chat-enter {
    from {
      transform: translateY(8px);
      opacity: 0;
    }
  }
  @keyframes chat-fade {
    from {
      opacity: 0;
    }
  }
  @keyframes chat-blink {
    50% {
      opacity: 0;
    }
  }
  @media (prefers-reduced-motion: reduce) {
    .chat-wait-dots > * {
      opacity: 0.7;
      animation: none;
    }
    .chat-progress-spin,
    .chat-caret,
    .onboarding-enter {
      animation: none;
    }
    .chat-progress-in {
      animation: chat-fade 200ms !important;
    }
  }
`;

/** 聊天页和别处的对话（引导、测肤）共用的那一部分。 */
export const 聊天页样式 = (): HTMLStyleElement => 创建元素('style', { textContent: 共用样式 });
