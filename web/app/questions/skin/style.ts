/*
 * Holds the styles of the skin test screens as one CSS text and wraps it in a style element on
 * request. The text runs from the shared page frame through entry cards, questions, analysis
 * status and camera to the result, with motion at the end. Colours and most font sizes come from
 * custom properties set elsewhere, so themes apply without changes here. Selection depends on
 * markup: pictures use the selected class, while options use aria-pressed. Rules under
 * .guided-card adapt the same parts to a card, and height queries at 719px and 720px separate
 * short screens from tall ones.
 */
import { css, 创建元素 } from '../../../toolkit/base';

/**
 * The side padding max(20px, 50% - 220px) keeps content at most 440px wide: a 1000px page gets
 * 280px each side, a 390px page gets 20px. Children of .skin-flow-page do not shrink, so tall
 * content scrolls. Unselected check marks use visibility, which keeps their space and stops text
 * from shifting. The doubled .skin-option class lets the pressed state outrank the .guided-card
 * background regardless of rule order. Animations apply just when reduced motion is not requested;
 * skin-in has no end frame, so elements settle into their own styles, and backwards fill hides
 * them during the 60ms delay.
 */
const 肤质流程样式 = css`
  /* 记号 .skin-entry-first .skin-question-page .skin-questionnaire-page .skin-result-page .skin-flow-primary .skin-flow-secondary .skin-camera-alternative .skin-question-status-slot .skin-flow-close */
  .skin-screen {
    height: 100dvh;
    color: var(--文字颜色);
    background: var(--引导页面背景);
  }
  .skin-fill {
    height: 100%;
  }
  /* 连点两下，不会把下一页的图选成一片蓝。 */
  .skin-entry,
  .skin-pictures,
  .skin-question-options {
    user-select: none;
  }
  .skin-flow-page {
    display: flex;
    flex-direction: column;
    gap: 16px;
    height: 100%;
    padding: calc(var(--安全区顶部) + 14px) max(20px, 50% - 220px) calc(var(--安全区底部) + 20px);
    overflow: hidden auto;
  }
  .skin-flow-page > * {
    flex-shrink: 0;
  }
  .skin-flow-header {
    display: flex;
    align-items: center;
    gap: 8px;
  }
  .skin-flow-header > div {
    flex: 1;
  }
  .skin-flow-header h1 {
    margin: 0;
    font-size: var(--字号-页题);
    font-weight: 800;
  }
  .skin-flow-header p {
    margin: 2px 0 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .skin-note,
  .skin-camera-caption,
  .skin-camera-disclaimer {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    line-height: 1.6;
    text-align: center;
    text-wrap: balance;
  }
  .skin-heading {
    margin: 0;
    font-size: var(--字号-标题);
    font-weight: 800;
    line-height: 1.35;
  }
  .skin-stack,
  .skin-question-options {
    display: grid;
    gap: 10px;
  }
  .skin-centre {
    display: grid;
    gap: 10px;
    place-items: center;
    margin-block: auto;
    text-align: center;
  }
  .skin-centre canvas {
    width: 100%;
    max-width: 260px;
  }

  .skin-entry {
    display: grid;
    grid-template-columns: auto 1fr auto;
    align-items: center;
    gap: 12px;
    padding: 16px 14px;
    border: 1px solid var(--欢迎气泡边框);
    border-radius: 26px;
    background: var(--实色卡片背景);
    box-shadow: var(--柔和卡片阴影);
    color: inherit;
    font: inherit;
    text-align: left;
    cursor: pointer;
  }
  .skin-entry img {
    width: 92px;
    height: 92px;
    border-radius: 22px;
    background: var(--强调背景颜色);
    object-fit: cover;
  }
  .skin-entry b {
    display: block;
    margin-bottom: 4px;
    font-size: 24px;
    line-height: 1.2;
  }
  .skin-entry small {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    line-height: 1.5;
  }
  .skin-entry > svg {
    box-sizing: content-box;
    padding: 6px;
    border-radius: 50%;
    background: var(--主要按钮背景);
    color: var(--主要按钮文字);
  }
  .guided-card .skin-entry {
    box-shadow: none;
    img {
      width: 64px;
      height: 64px;
    }
    b {
      font-size: 19px;
    }
  }
  @media (max-height: 719px) {
    .skin-entry {
      padding: 12px;
      img {
        width: 72px;
        height: 72px;
      }
      b {
        font-size: 19px;
      }
    }
  }

  .skin-progress {
    width: min(240px, 72%);
    margin: 0 auto;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-weight: 700;
    text-align: center;
  }
  .skin-progress > div {
    display: flex;
    gap: 4px;
    margin-bottom: 8px;
  }
  .skin-progress span {
    flex: 1;
    height: 4px;
    overflow: hidden;
    border-radius: 2px;
    background: var(--轨道颜色);
  }
  .skin-progress .skin-progress-gap {
    margin-left: 10px;
  }
  .skin-progress .skin-progress-now {
    background: var(--进度环起色);
  }
  .skin-progress i {
    display: block;
    height: 100%;
    background: linear-gradient(90deg, var(--进度环起色), var(--进度环终色));
    transform-origin: left;
  }
  .skin-question-hero {
    position: relative;
    display: flex;
    align-items: center;
    justify-content: space-between;
    min-height: 82px;
  }
  .skin-question-hero img {
    width: 26%;
    height: 82px;
    object-fit: contain;
  }
  .skin-question-bubble {
    width: 74%;
    margin: 0;
    font-size: var(--字号-页题);
    font-weight: 800;
    line-height: 1.35;
    word-break: keep-all;
    overflow-wrap: anywhere;
  }
  #skin-current-question:focus-visible {
    box-shadow: none !important;
  }
  @media (min-height: 720px) {
    .skin-flow-page:not(.skin-question-page) > .skin-question-hero {
      flex-direction: column-reverse;
      gap: 10px;
      text-align: center;
      text-wrap: balance;
      img {
        width: auto;
        height: clamp(110px, 17dvh, 150px);
      }
      h2 {
        width: 100%;
      }
    }
  }

  .skin-pictures {
    display: grid;
    grid-template-columns: 1fr 1fr;
    gap: 12px;
  }
  .skin-picture-choice {
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: 3px;
    min-width: 0;
    padding: 5px 5px 10px;
    border: 1px solid var(--欢迎气泡边框);
    border-radius: 20px;
    background: var(--柔和卡片背景);
    color: inherit;
    font: inherit;
    cursor: pointer;
    transition:
      background-color 150ms,
      border-color 150ms;
  }
  .skin-picture-choice img {
    width: 100%;
    height: 132px;
    margin-bottom: 4px;
    border-radius: 14px;
    object-fit: cover;
  }
  .skin-picture-choice b {
    font-size: var(--字号-正文);
  }
  .skin-picture-choice small {
    flex: 1;
    color: var(--次要文字颜色);
    font-size: var(--字号-微);
  }
  .skin-picture-choice span {
    display: grid;
    place-items: center;
    width: 22px;
    height: 22px;
    margin-top: 2px;
    border: 1.5px solid var(--边框颜色);
    border-radius: 50%;
    color: var(--主要按钮文字);
  }
  .skin-picture-choice.selected {
    border-color: var(--热量环颜色);
    background: var(--选中背景颜色);
    span {
      border-color: var(--热量环颜色);
      background: var(--热量环颜色);
    }
  }
  .skin-pictures.skin-three {
    grid-template-columns: repeat(3, 1fr);
    gap: 8px;
    img {
      height: 215px;
      object-position: 86% 65%;
    }
  }
  .guided-card .skin-pictures:not(.skin-three) img {
    height: 104px;
  }
  @media (max-height: 719px) {
    .skin-pictures:not(.skin-three) img {
      height: 104px;
    }
  }
  .skin-picture-choice:not(.selected) svg,
  .skin-option[aria-pressed="false"] svg {
    visibility: hidden;
  }
  .skin-option {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: 4px;
    width: 100%;
    min-height: 52px;
    padding: 6px 10px 6px 14px;
    border: 1.5px solid transparent;
    border-radius: 18px;
    background: var(--实色卡片背景);
    color: inherit;
    font: inherit;
    font-size: var(--字号-舒展);
    font-weight: 700;
    line-height: 1.25;
    text-align: left;
    cursor: pointer;
    transition:
      background-color 150ms,
      border-color 150ms;
  }
  .skin-option svg {
    flex: none;
    color: var(--主色调);
  }
  .guided-card .skin-option {
    background: var(--次要背景颜色);
  }
  .skin-option.skin-option[aria-pressed="true"] {
    border-color: var(--主色调);
    background: var(--选中背景颜色);
  }
  .skin-previous {
    align-self: center;
  }

  .skin-analysis-status {
    display: grid;
    gap: 10px;
    padding: 12px 14px;
    border-radius: 20px;
    background: var(--柔和卡片背景);
    font-size: var(--字号-说明);
    line-height: 1.5;
  }
  .skin-analysis-status:not(:has(img)) {
    justify-content: center;
    background: none;
    color: var(--次要文字颜色);
    text-align: center;
    text-wrap: balance;
  }
  .skin-analysis-status p {
    display: flex;
    align-items: center;
    gap: 10px;
    margin: 0;
  }
  .skin-analysis-status img {
    flex: none;
    width: 44px;
    height: 44px;
    border-radius: 12px;
    object-fit: cover;
  }
  .skin-spinner {
    flex: none;
    width: 16px;
    height: 16px;
    border: 2px solid var(--轨道颜色);
    border-top-color: var(--主色调);
    border-radius: 50%;
  }

  .skin-flow-page > .skin-camera-view {
    display: flex;
    flex: 1 0 auto;
    flex-direction: column;
    gap: 10px;
  }
  .skin-camera-preview {
    position: relative;
    flex: 1;
    min-height: 260px;
    overflow: hidden;
    border-radius: 32px;
    background: #000;
    color: #fff;
  }
  .skin-camera-preview > * {
    position: absolute;
  }
  .skin-camera-preview video {
    width: 100%;
    height: 100%;
    object-fit: cover;
  }
  .skin-camera-guide {
    top: 46%;
    left: 50%;
    height: min(68%, 330px);
    aspect-ratio: 3 / 4;
    translate: -50% -50%;
    border: 2px solid rgb(255 255 255 / 0.9);
    border-radius: 48%;
    box-shadow: 0 0 0 100vmax rgb(0 0 0 / 0.2);
  }
  .skin-camera-tip {
    bottom: 12px;
    left: 50%;
    margin: 0;
    padding: 6px 14px;
    border-radius: 16px;
    background: rgb(0 0 0 / 0.55);
    font-size: var(--字号-说明);
    white-space: nowrap;
    translate: -50%;
  }
  .skin-camera-count,
  .skin-camera-error {
    inset: 0;
    display: grid;
    gap: 16px;
    place-content: center;
    padding: 24px;
    text-align: center;
  }
  .skin-camera-count {
    font-size: 74px;
    font-weight: 800;
    text-shadow: 0 2px 16px rgb(0 0 0 / 0.5);
  }
  .skin-camera-actions {
    display: grid;
    grid-template-columns: 1fr auto 1fr;
    place-items: center;
  }
  .skin-camera-actions button {
    display: grid;
    gap: 2px;
    place-items: center;
    min-width: 56px;
    min-height: 48px;
    padding: 0;
    border: 0;
    background: none;
    color: inherit;
    font: inherit;
    font-size: var(--字号-小);
    cursor: pointer;
  }
  .skin-camera-actions .skin-camera-shutter {
    width: 80px;
    height: 80px;
    border: 5px solid var(--实色卡片背景);
    border-radius: 50%;
    background: var(--主要按钮背景);
    box-shadow: 0 0 0 2px var(--主色调);
    color: var(--主要按钮文字);
    font-size: var(--字号-微);
  }
  .skin-camera-actions button:disabled {
    opacity: 0.6;
  }

  .skin-result-hero {
    position: relative;
    display: grid;
    place-items: center;
    height: clamp(160px, 29dvh, 260px);
  }
  .skin-result-hero img {
    position: relative;
    height: clamp(160px, 29dvh, 260px);
  }
  .skin-result-hero i {
    position: absolute;
    border-radius: 50%;
  }
  .skin-orbit {
    width: 88%;
    height: 44%;
    border: 1.5px solid var(--进度环起色);
    rotate: -12deg;
    opacity: 0.6;
  }
  .skin-pearl {
    top: 26%;
    right: 9%;
    width: 22px;
    height: 22px;
    background: radial-gradient(circle at 32% 28%, #fff, #e3d7f6 55%, #f0a9bd);
  }
  .skin-pearl + .skin-pearl {
    inset: auto auto 24% 10%;
    width: 13px;
    height: 13px;
  }
  .skin-summary {
    display: grid;
    gap: 6px;
    justify-items: center;
    text-align: center;
  }
  .skin-summary h2 {
    margin: 0;
    font-size: var(--字号-大题);
    font-weight: 800;
    line-height: 1.2;
  }
  .skin-summary p {
    margin: 0;
    line-height: 1.6;
    text-wrap: balance;
  }
  .skin-result-code {
    color: var(--主色调);
    font-weight: 800;
    letter-spacing: 0.24em;
  }
  .skin-result-tags {
    display: flex;
    flex-wrap: wrap;
    justify-content: center;
    gap: 6px;
  }
  .skin-advice {
    display: grid;
    gap: 10px;
    margin: 10px 0 0;
    padding: 0;
    font-size: var(--字号-正文);
    line-height: 1.5;
    list-style: none;
  }
  .skin-advice li {
    display: flex;
    gap: 10px;
  }
  .skin-advice svg {
    flex: none;
    margin-top: 3px;
    color: var(--主色调);
  }
  .skin-save-error {
    margin: 0;
    color: var(--错误前景);
    font-size: var(--字号-小);
    text-align: center;
  }

  .skin-track {
    position: relative;
    height: 8px;
    border-radius: 4px;
    background: var(--轨道颜色);
  }
  .skin-track i {
    position: absolute;
    top: 0;
    height: 100%;
    border-radius: 4px;
    background: linear-gradient(var(--朝向, 90deg), var(--进度环起色), var(--进度环终色));
  }
  .skin-track b {
    position: absolute;
    top: -4px;
    width: 16px;
    height: 16px;
    margin-left: -8px;
    border: 3px solid #fff;
    border-radius: 50%;
    background: var(--进度环终色);
    box-shadow: var(--浅阴影);
  }
  .skin-dimension {
    display: grid;
    grid-template-columns: 64px 1fr 64px;
    align-items: center;
    gap: 4px 10px;
    font-size: var(--字号-小);
    font-weight: 700;
    line-height: 1.25;
  }
  .skin-dimension > span:last-of-type {
    text-align: right;
  }
  .skin-dimension p {
    grid-column: 1 / -1;
    font-weight: 400;
  }

  @media (prefers-reduced-motion: no-preference) {
    .skin-question-hero,
    .skin-question-options,
    .skin-pictures {
      animation: skin-in 0.36s cubic-bezier(0.2, 0.8, 0.2, 1) backwards;
    }
    .skin-question-options,
    .skin-pictures {
      animation-delay: 60ms;
    }
    .skin-picture-choice.selected,
    .skin-option[aria-pressed="true"] {
      animation: skin-pop 0.3s;
    }
    .skin-progress-now {
      animation: skin-pulse 1400ms ease-in-out infinite;
    }
    .skin-spinner {
      animation: skin-spin 0.9s linear infinite;
    }
    .skin-result-hero img {
      animation: skin-float 4s ease-in-out infinite;
    }
  }
  @keyframes skin-in {
    from {
      opacity: 0;
      translate: 0 10px;
    }
  }
  @keyframes skin-pop {
    50% {
      scale: 0.975;
    }
  }
  @keyframes skin-pulse {
    0%,
    100% {
      opacity: 0.55;
    }
  }
  @keyframes skin-spin {
    to {
      rotate: 360deg;
    }
  }
  @keyframes skin-float {
    50% {
      translate: 0 -6px;
    }
  }
`;

/**
 * Each call makes a new element, because a DOM node can sit in one place at a time and a second
 * shadow root would take a shared one away from the first. The rules reach just the tree the
 * element is inserted into, so every shadow root that uses these classes needs its own call.
 * Custom properties still inherit across the shadow boundary, which is how the theme values
 * arrive.
 */
export const 创建肤质流程样式 = (): HTMLStyleElement => 创建元素('style', { textContent: 肤质流程样式 });
