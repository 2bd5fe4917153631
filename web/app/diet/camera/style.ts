import { css } from '../../../toolkit/base';

/** 根上的 data-photo：照片已经拍下，取景的那一套让位给相片。 */
export const 相机样式 = css`
  /* 记号 .camera-result-content */
  :host {
    position: fixed;
    inset: 0;
    display: block;
    background: var(--相机背景);
  }
  .food-camera {
    --取景边长: min(100vw - 32px, 100vh - 290px - var(--安全区顶部) - var(--安全区底部), 448px);
    position: absolute;
    inset: 0;
    display: flex;
    flex-direction: column;
    overflow: hidden;
    padding-top: calc(var(--安全区顶部) + 68px);
    color: var(--相机叠层文字);
  }
  .camera-background,
  .camera-veil {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
  }
  .camera-veil {
    background: linear-gradient(rgba(28, 14, 26, 0.84), rgba(28, 14, 26, 0.68) 45%, rgba(18, 12, 18, 0.92));
  }
  .camera-header {
    position: absolute;
    inset: calc(var(--安全区顶部) + 12px) 12px auto;
    z-index: 6;
    display: grid;
    grid-template-columns: 44px 1fr 44px;
    align-items: center;
    text-align: center;
  }
  .camera-header h2 {
    margin: 0;
    font-size: var(--字号-标题);
    line-height: 1.3;
  }
  .camera-header p {
    margin: 0;
    font-size: var(--字号-小);
    opacity: 0.8;
  }
  .camera-close {
    background: rgba(255, 255, 255, 0.14);
  }

  .camera-stage {
    position: relative;
    display: flex;
    flex: 1;
    flex-direction: column;
    align-items: center;
    justify-content: center;
    min-height: 0;
  }
  .camera-frame {
    position: relative;
    flex: none;
    width: var(--取景边长);
    height: var(--取景边长);
    overflow: hidden;
    border-radius: 16px;
    background: rgba(255, 255, 255, 0.07);
    box-shadow: 0 0 0 1.5px rgba(255, 255, 255, 0.32);
  }
  .camera-frame > :is(video, img) {
    display: block;
    width: 100%;
    height: 100%;
    object-fit: cover;
  }
  .camera-frame > video {
    opacity: 0;
    transition: opacity 240ms;
  }
  [data-preview-ready] .camera-frame > video {
    opacity: 1;
  }
  .camera-reopen {
    position: absolute;
    top: 50%;
    left: 50%;
    width: max-content;
    margin-top: -24px;
    transform: translateX(-50%) !important;
  }
  .camera-hint {
    max-width: 420px;
    height: 42px;
    margin: 16px 24px 0;
    overflow-y: auto;
    text-align: center;
  }
  .camera-centre-hint {
    position: absolute;
    inset: 14px 0 auto;
    display: none;
    justify-content: center;
    pointer-events: none;
  }
  .food-camera[data-dual="true"] .camera-centre-hint {
    display: flex;
  }
  .camera-centre-hint span {
    padding: 6px 16px;
    border-radius: 999px;
    background: rgba(28, 14, 26, 0.72);
    font-weight: 700;
  }
  .camera-thumb {
    position: absolute;
    bottom: 12px;
    left: 12px;
    width: 60px;
    height: 60px;
    padding: 0;
    visibility: hidden;
    border: 3px solid #fff;
    border-radius: 10px;
    background: #fff;
    box-shadow: 0 4px 12px rgba(0, 0, 0, 0.3);
  }
  .camera-thumb[data-landed="true"] {
    visibility: inherit;
  }
  .camera-thumb img {
    display: block;
    width: 100%;
    height: 100%;
    border-radius: 7px;
    object-fit: cover;
  }
  .camera-thumb span {
    position: absolute;
    top: -10px;
    right: -10px;
    display: grid;
    place-items: center;
    width: 20px;
    height: 20px;
    border-radius: 50%;
    background: var(--成功颜色);
    color: var(--成功文字);
  }
  .camera-frozen {
    position: absolute;
    z-index: 4;
    border: 0 solid #fff;
    border-radius: 16px;
    object-fit: cover;
    pointer-events: none;
  }
  .camera-thumb-copy {
    border-width: 3px;
    border-radius: 10px;
  }

  .camera-controls {
    position: relative;
    display: grid;
    grid-template-columns: 1fr auto 1fr;
    place-items: center;
    width: 100%;
    max-width: 420px;
    margin: 0 auto;
    padding: 8px 12px calc(var(--安全区底部) + min(5vh, 44px));
  }
  .camera-shutter {
    grid-column: 2;
    width: 78px;
    height: 78px;
    padding: 5px;
    border: 4px solid #fff;
    border-radius: 50%;
  }
  .camera-shutter,
  .camera-shutter:disabled {
    background: #fff content-box;
  }
  .camera-side,
  .camera-side:disabled {
    display: grid;
    justify-items: center;
    gap: 4px;
    min-width: 72px;
    padding: 0;
    border: 0;
    border-radius: var(--圆角-中);
    background: none;
    color: inherit;
    font-size: var(--字号-小);
  }
  .camera-side span {
    display: grid;
    place-items: center;
    width: 48px;
    height: 48px;
    border-radius: 50%;
    background: rgba(255, 255, 255, 0.14);
  }
  .camera-controls button:disabled {
    opacity: 0.4;
  }
  .food-camera:not([data-step="2"]) .camera-skip,
  .food-camera[data-step="2"] .camera-manual {
    display: none;
  }
  [data-photo] :is(.camera-stage, .camera-controls) {
    visibility: hidden;
  }
  :is(.camera-shutter, .camera-side, .camera-thumb, .camera-header .camera-close):focus-visible {
    box-shadow: 0 0 0 3px #c3b0ea !important;
  }

  .camera-polaroid {
    position: absolute;
    top: calc(var(--安全区顶部) + 15vh);
    left: 50%;
    z-index: 3;
    display: none;
    width: min(64vw, 33vh, 280px);
    padding: 12px 12px 0;
    border-radius: 3px;
    background-color: #fffdfb;
    color: #5a3b50;
    box-shadow: 0 14px 36px rgba(20, 8, 16, 0.35);
    transform: translateX(calc(-50% + var(--相片横移, 0px))) rotate(var(--相片倾角, -4deg));
  }
  [data-photo] .camera-polaroid {
    display: block;
  }
  [data-dual="true"] .camera-polaroid {
    --相片倾角: 4deg;
  }
  .camera-polaroid[data-dual="true"] {
    --相片横移: 9vw;
    width: min(54vw, 30vh, 240px);
    margin-top: 24px;
  }
  .camera-polaroid::before {
    content: "";
    position: absolute;
    inset: 0;
    z-index: -1;
    border-radius: inherit;
    background: inherit;
  }
  .camera-photo-window {
    aspect-ratio: 1;
    overflow: hidden;
    border-radius: inherit;
    background: #efe3e8;
  }
  .camera-photo-window img {
    display: block;
    width: 100%;
    height: 100%;
    object-fit: cover;
  }
  .camera-photo-back {
    position: absolute;
    top: -14%;
    left: -38%;
    z-index: -2;
    display: none;
    width: 90%;
    border: 8px solid #fffdfb;
    box-shadow: 0 6px 18px rgba(20, 8, 16, 0.2);
    transform: rotate(-11deg);
  }
  .camera-polaroid[data-dual="true"] .camera-photo-back {
    display: block;
  }
  .camera-photo-caption {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: 6px;
    min-height: 34px;
    font-size: var(--字号-微);
    font-weight: 700;
    white-space: nowrap;
  }
  .camera-photo-caption > :first-child {
    overflow: hidden;
    text-overflow: ellipsis;
  }
  .camera-brand {
    font-size: 9px;
    font-weight: 600;
  }

  .camera-outcome {
    position: absolute;
    inset: auto 0 calc(var(--安全区底部) + 24px);
    display: none;
    flex-direction: column;
    align-items: center;
    justify-content: center;
    gap: var(--间距-3);
    max-width: 420px;
    min-height: 30vh;
    margin: 0 auto;
    padding: 0 24px;
    text-align: center;
  }
  [data-state="capture"][data-photo] .camera-outcome {
    display: flex;
  }
  /* 结果在眼前了，认出几样只说给听的人。 */
  [data-state="result"] .camera-outcome {
    display: block;
    clip-path: inset(50%);
  }
  /* 服务说的原因可能很长：不盖住照片，翻得到底。 */
  .camera-outcome p {
    max-height: 96px;
    margin: 0;
    overflow-y: auto;
    overflow-wrap: anywhere;
    font-size: var(--字号-舒展);
  }
  .camera-outcome > .kit-spinner {
    width: 26px;
    height: 26px;
    border-width: 3px;
  }
  .camera-retry {
    display: none;
    grid-template-columns: 1fr 1fr;
    gap: var(--间距-3);
    width: 100%;
    margin-top: var(--间距-2);
  }
  .camera-retry > :first-child {
    grid-column: 1 / -1;
  }
  .camera-retry > button {
    padding-inline: 8px;
  }
  [data-retry] .camera-retry {
    display: grid;
  }
  [data-retry] .camera-outcome > .kit-spinner,
  .camera-results,
  .camera-result-action {
    display: none;
  }

  .food-camera:is([data-state="result"], [data-state="saved"]) {
    padding-top: calc(var(--安全区顶部) + 86px);
    background: var(--餐食确认背景);
    color: var(--文字颜色);
  }
  .food-camera:not([data-state="capture"]) :is(.camera-background, .camera-veil, .camera-stage, .camera-controls),
  .food-camera[data-dual="true"]:not([data-state="capture"]) .camera-header p {
    display: none;
  }
  .food-camera:not([data-state="capture"]) .camera-close {
    background: transparent;
  }
  [data-state="result"] .camera-results {
    display: block;
    flex: 1;
    min-height: 0;
    padding: 0 max(16px, 50% - 224px) var(--间距-4);
    overflow: hidden auto;
    overscroll-behavior: contain;
    animation: camera-arrive 300ms ease-out;
  }
  .camera-result-photo {
    display: flex;
    justify-content: center;
    padding: 10px 0 14px;
  }
  .camera-result-photo .camera-polaroid {
    position: relative;
    top: 0;
    left: 0;
    z-index: 0;
    width: min(55vw, 210px);
    box-shadow: var(--深阴影);
    transform: rotate(-3deg);
  }
  .camera-result-photo .camera-polaroid[data-dual="true"] {
    width: min(50vw, 200px);
    margin-top: 44px;
    transform: translateX(9vw) rotate(3deg);
  }
  .camera-retakes {
    display: flex;
    justify-content: center;
    gap: var(--间距-2);
    margin-bottom: var(--间距-2);
  }
  .camera-retakes .kit-button {
    background: var(--实色卡片背景);
    box-shadow: var(--浅阴影);
  }
  [data-state="result"] .camera-result-action {
    display: block;
    padding: 12px max(16px, 50% - 224px) calc(var(--安全区底部) + 14px);
    border-top: 1px solid var(--边框颜色);
    background: var(--实色卡片背景);
  }
  [data-state="saved"] .camera-polaroid {
    top: 28%;
    box-shadow: var(--深阴影);
    animation: camera-keep 760ms cubic-bezier(0.22, 0.7, 0.2, 1);
  }
  [data-state="saved"] .camera-polaroid::after {
    content: "✓";
    position: absolute;
    top: -18px;
    right: -18px;
    display: grid;
    place-items: center;
    width: 48px;
    height: 48px;
    border-radius: 50%;
    background: var(--成功颜色);
    color: var(--成功文字);
    font-size: var(--字号-大题);
    font-weight: 700;
    animation: camera-stamp 320ms 200ms cubic-bezier(0.3, 1.6, 0.5, 1) backwards;
  }
  @media (max-height: 649px) {
    .camera-result-photo :is(.camera-polaroid, .camera-polaroid[data-dual="true"]) {
      width: min(45vw, 165px);
    }
  }
  /* 手机横着拿：取景框占满高度，说的话在左边，按钮在右边。 */
  @media (orientation: landscape) and (max-height: 519px) {
    .food-camera {
      --取景边长: min(100vh - 24px - var(--安全区顶部) - var(--安全区底部), 100vw - 300px);
      --取景旁边: calc(50% - var(--取景边长) / 2 - 24px);
    }
    .food-camera[data-state="capture"] {
      padding-top: var(--安全区顶部);
    }
    [data-state="capture"] .camera-header {
      right: auto;
      width: calc(var(--取景旁边) - 12px);
      grid-template-columns: 44px 1fr;
      gap: var(--间距-2);
      text-align: start;
    }
    .camera-hint {
      position: absolute;
      bottom: calc(var(--安全区底部) + 24px);
      left: 24px;
      width: calc(var(--取景旁边) - 24px);
      height: auto;
      margin: 0;
      text-align: start;
    }
    .camera-controls {
      position: absolute;
      inset: var(--安全区顶部) 0 var(--安全区底部) auto;
      grid-template: 1fr auto 1fr / 1fr;
      width: var(--取景旁边);
      margin: 0;
      padding: 12px 0;
    }
    .camera-shutter {
      grid-area: 2 / 1;
    }
    .camera-result-photo :is(.camera-polaroid, .camera-polaroid[data-dual="true"]) {
      width: 96px;
    }
  }
  @keyframes camera-arrive {
    from {
      opacity: 0;
      transform: translateY(12px);
    }
  }
  @keyframes camera-keep {
    from {
      top: calc(var(--安全区顶部) + 96px);
      width: min(55vw, 210px);
    }
  }
  @keyframes camera-stamp {
    from {
      opacity: 0;
      transform: scale(0.3);
    }
  }
`;
