import { css } from '../../../toolkit/base';

/** 流程自己的几页：清单、类别、安全确认、等待和起名。 */
export const 流程样式 = css`
  .flow-note {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    text-align: center;
    text-wrap: balance;
  }
  .flow-trouble {
    display: grid;
    justify-items: center;
    gap: 8px;
    padding: 8dvh 12px 0;
    font-size: var(--字号-强调);
    text-align: center;
    text-wrap: balance;
  }
  .flow-trouble img {
    width: 168px;
    height: 168px;
    object-fit: contain;
  }
  .flow-sheet-text {
    margin: 0 0 20px;
    color: var(--次要文字颜色);
    font-size: var(--字号-舒展);
  }
  .flow-rows {
    display: grid;
  }
  .flow-rows img {
    flex: none;
    width: 44px;
    height: 44px;
    object-fit: contain;
  }
  .flow-rows .kit-row {
    min-height: 60px;
    font-weight: 700;
  }
  .flow-rows small {
    font-weight: 400;
  }
  .flow-tick {
    display: grid;
    flex: none;
    place-items: center;
    width: 24px;
    height: 24px;
    border: 2px solid var(--边框颜色);
    border-radius: 50%;
    color: transparent;
  }
  :is([aria-pressed="true"], [data-state="done"]) > .flow-tick {
    border-color: var(--主色调);
    background: var(--主色调);
    color: var(--主色调文字);
  }
  .flow-shelf {
    display: flex;
    align-items: end;
    justify-content: center;
    gap: 4px;
    margin: 8px 12px 16px;
    border-bottom: 6px solid var(--次要背景颜色);
  }
  .flow-shelf img {
    width: 28%;
    max-width: 96px;
    aspect-ratio: 1;
    object-fit: contain;
  }

  .safety-row {
    display: grid;
    grid-template-columns: 56px 1fr auto;
    align-items: center;
    gap: 0 8px;
    padding: 4px 0;
    font-size: var(--字号-正文);
    font-weight: 700;
    line-height: 1.3;
  }
  .safety-row + .safety-row {
    border-top: 1px solid var(--柔和卡片边框);
  }
  .safety-row img {
    width: 56px;
    height: 56px;
    object-fit: contain;
  }
  .safety-row p {
    display: flex;
    grid-column: 1 / -1;
    gap: 6px;
    margin: 2px 0 6px;
    color: var(--警告颜色);
    font-size: var(--字号-说明);
    font-weight: 600;
  }
  .safety-row p svg {
    flex: none;
  }
  .safety-last {
    margin: 0 0 12px;
    font-size: var(--字号-舒展);
    white-space: pre-line;
  }
  .safety-more svg {
    transition: transform 160ms;
  }
  .safety-more[aria-expanded="true"] > :last-child {
    transform: rotate(180deg);
  }

  .wait-page {
    display: flex;
    flex-direction: column;
    height: 100%;
    background: var(--引导页面背景);
  }
  .wait-body,
  .wait-scroll {
    position: relative;
    display: flex;
    flex: 1;
    flex-direction: column;
    gap: 12px;
    min-height: 0;
  }
  .wait-scroll {
    padding: 0 20px 8px;
    overflow-y: auto;
  }
  .wait-scroll > * {
    flex: none;
  }
  .wait-mascot {
    display: flex;
    align-items: center;
    gap: 4px;
    padding: 0 20px;
  }
  .wait-mascot img {
    width: clamp(96px, 36dvh - 130px, 128px);
    aspect-ratio: 1;
    object-fit: contain;
    animation: vorbel-float 3s ease-in-out infinite;
  }
  .wait-mascot p {
    flex: 1;
    margin: 0;
    padding: 14px 16px;
    border-radius: 24px 24px 24px 6px;
    background: var(--实色卡片背景);
    box-shadow: var(--柔和卡片阴影);
    font-size: var(--字号-强调);
    font-weight: 800;
    word-break: keep-all;
  }
  .wait-steps {
    display: grid;
    gap: 8px;
  }
  .wait-step {
    display: flex;
    align-items: center;
    gap: 12px;
    padding: 6px 18px 6px 6px;
    border: 1px solid var(--柔和卡片边框);
    border-radius: 999px;
    background: var(--实色卡片背景);
    font-size: var(--字号-舒展);
    font-weight: 700;
    line-height: 1.3;
  }
  .wait-step > :nth-child(2) {
    flex: 1;
  }
  .wait-step[data-state="now"] {
    border-color: var(--主色调);
    background: var(--强调背景颜色);
  }
  .wait-step[data-state="next"] {
    opacity: 0.7;
  }
  .wait-badge {
    display: grid;
    flex: none;
    place-items: center;
    width: 52px;
    height: 52px;
    border-radius: 50%;
    background: var(--次要背景颜色);
    color: var(--主色调);
  }
  .wait-badge img {
    width: 42px;
    height: 42px;
    object-fit: contain;
  }
  [data-state="now"] > .wait-badge {
    animation: wait-pulse 1300ms ease-in-out infinite;
  }
  .wait-bar {
    height: 4px;
    overflow: hidden;
    border-radius: 999px;
    background: color-mix(in srgb, #ec6c9c 28%, var(--实色卡片背景));
  }
  .wait-fill {
    height: 100%;
    background: var(--主色调);
    transform: scaleX(var(--等待进度, 0));
    transform-origin: left;
    transition: transform 300ms linear;
  }
  .wait-float {
    position: absolute;
  }
  .wait-hint {
    margin: 0;
    padding: 4px 0;
    font-size: 15px;
    font-weight: 800;
    line-height: 1.5;
    text-align: center;
    pointer-events: none;
  }
  .flow-stage > .wait-hint {
    position: absolute;
    inset: auto 20px calc(48px + var(--安全区底部));
  }
  .wait-continue {
    padding: 12px 28px calc(16px + var(--安全区底部));
  }
  .wait-clock {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-variant-numeric: tabular-nums;
    text-align: center;
  }
  .wait-leave {
    margin: 4px auto calc(12px + var(--安全区底部));
  }
  @keyframes wait-pulse {
    50% {
      transform: scale(1.14);
    }
  }

  .sign-frame,
  .sign-panel {
    position: relative;
    display: flex;
    flex: 1;
    flex-direction: column;
    min-height: 0;
    background: var(--引导页面背景);
  }
  .sign-frame {
    height: 100%;
  }
  .sign-frame > header {
    position: relative;
  }
  .sign-frame > .wait-page {
    position: absolute;
    inset: 0;
  }
  .sign-frame > .wait-page > header {
    visibility: hidden;
  }
  .sign-panel > div {
    flex: 1;
    min-height: 0;
  }

  .ob-page {
    position: absolute;
    inset: 0;
    display: flex;
    flex-direction: column;
    justify-content: center;
    gap: 12px;
    padding: calc(var(--安全区顶部) + 64px) 28px calc(var(--安全区底部) + 20px);
    text-align: center;
    isolation: isolate;
  }
  .ob-bg {
    position: absolute;
    inset: 0;
    z-index: -1;
    background: radial-gradient(circle at 50% 36%, var(--柔光颜色), transparent 64%), var(--引导页面背景);
  }
  .ob-page h2 {
    margin: 0;
    font-size: var(--字号-大题);
    line-height: 1.25;
  }
  .ob-sub,
  .ob-card-sub {
    margin: 6px 0 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-舒展);
    text-wrap: balance;
  }
  .ob-mirvo {
    align-self: center;
    width: min(240px, 34dvh);
    aspect-ratio: 1;
    object-fit: contain;
  }
  .ob-card {
    margin-bottom: 20px;
  }
  .ob-name-wrap {
    display: grid;
    justify-items: center;
  }
  .ob-peek {
    width: 168px;
    height: 112px;
    margin-bottom: -1px;
    object-fit: contain;
    object-position: bottom;
  }
  .ob-name-card {
    position: relative;
    display: grid;
    gap: 8px;
    width: 100%;
    padding: 24px 20px 12px;
  }
  .ob-name-card input {
    height: 54px;
    margin: 10px 0;
    border: 0;
    border-radius: 18px;
    background: var(--次要背景颜色);
    font-size: var(--字号-页题);
    font-weight: 800;
    text-align: center;
  }
  .ob-name-card:has(> input:only-child) {
    padding: 6px 16px;
  }
  .ob-name-wrap .ob-card {
    margin-bottom: 8px;
  }
  .ob-pill {
    position: absolute;
    top: calc(var(--安全区顶部) + 14px);
    left: 50%;
    margin: 0;
    padding: 6px 14px;
    border-radius: 999px;
    background: var(--实色卡片背景);
    box-shadow: var(--柔和卡片阴影);
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    font-weight: 700;
    white-space: nowrap;
    translate: -50%;
  }
  .ob-flyer {
    position: absolute;
    width: 150px;
    height: 150px;
    object-fit: contain;
    opacity: 0;
  }
  .ob-dark {
    background: var(--文字颜色);
    color: var(--背景颜色);
  }
  /* 记号 .ob-skip .home-guide-vorbel .home-guide-bubble */
`;
