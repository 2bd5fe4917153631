import { css } from '../../../toolkit/base';

/** 这里永远是夜里，不跟着深浅主题变。 */
export const 拆盒样式 = css`
  :host {
    position: absolute;
    inset: 0;
    display: block;
  }
  /* 记号，进来的那个按钮，样子在首页的样式表里：.home-guide-vorbel .home-box-vorbel .home-box-hit .home-guide-bubble
     .home-box-plain-bubble .home-box-status-bubble .home-box-status-row .home-box-status-main .home-box-status-sub */
  /* 记号 .英文 */
  .根 {
    --档位光: 255, 190, 225;
    position: absolute;
    inset: 0;
    overflow: hidden;
    background: #1a0f2e;
    color: #fff6fb;
    font-family: var(--字体);
    user-select: none;
    -webkit-user-select: none;
  }
  .rare,
  .根[data-档位="rare"] {
    --档位光: 160, 205, 255;
  }
  .hidden,
  .根[data-档位="hidden"] {
    --档位光: 255, 214, 130;
  }
  /* 记号 .common */
  button {
    padding: 0;
    border: 0;
    background: none;
    color: inherit;
    font: inherit;
    cursor: pointer;
    touch-action: manipulation;
  }
  svg {
    display: block;
  }
  .背景,
  .星空,
  .光束,
  .舞台,
  .舞台 canvas,
  .特效,
  .错误层 {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
  }
  .背景 {
    background:
      radial-gradient(85% 42% at 50% 50%, rgba(132, 76, 176, 0.55), transparent),
      linear-gradient(#150c28, #241340 60%, #1a0f2e);
  }
  .舞台 {
    touch-action: none;
  }
  .星空,
  .光束,
  .光晕,
  .特效,
  .提示,
  .撕环,
  .状态条,
  .层状态条 {
    pointer-events: none;
  }
  .光束 {
    transition: opacity 0.6s;
  }
  .光束.关 {
    opacity: 0;
  }
  .光束 i {
    position: absolute;
    bottom: 48%;
    left: calc(50% - 40vh);
    width: 80vh;
    height: 62vh;
    background: conic-gradient(
      from -13deg at 50% 100%,
      transparent,
      rgba(255, 214, 240, 0.17) 13deg,
      transparent 26deg
    );
    -webkit-mask-image: linear-gradient(transparent, #000 80%);
    mask-image: linear-gradient(transparent, #000 80%);
    transform: rotate(var(--斜));
    transform-origin: 50% 100%;
    animation: 光束摇 5s ease-in-out infinite alternate;
  }
  .光束左 {
    --斜: -20deg;
  }
  .光束右 {
    --斜: 20deg;
  }
  .低配 .光束 i {
    animation: none;
  }
  .光晕 {
    position: absolute;
    top: 0;
    left: 0;
    opacity: 0;
  }
  .光晕 i {
    position: absolute;
    width: 64vh;
    height: 64vh;
    background: radial-gradient(closest-side, rgba(var(--档位光), 0.55), rgba(var(--档位光), 0.16) 55%, transparent);
    transform: translate(-50%, -50%);
  }
  .提示,
  .撕环,
  .翻面提示 {
    position: absolute;
    opacity: 0;
    visibility: hidden;
    transition:
      opacity 0.35s,
      visibility 0.35s;
  }
  /* 还看不见的东西得不到焦点：一出现就算看得见，只有颜色慢慢来。 */
  :is(.提示, .撕环, .翻面提示).显示 {
    opacity: 1;
    visibility: visible;
    transition-property: opacity;
  }
  .提示,
  .翻面提示,
  .状态条,
  .层状态条 {
    right: 0;
    left: 0;
    width: fit-content;
    max-width: calc(100% - 48px);
    margin: 0 auto;
    text-align: center;
    line-height: var(--行高-紧凑);
  }
  .提示,
  .翻面提示 {
    top: 76%;
    color: #ffe9bd;
    font-size: var(--字号-强调);
    font-weight: 600;
  }
  .提示.晃动 {
    animation: 提示晃 0.42s;
  }
  .翻面提示 {
    display: flex;
    align-items: center;
    gap: 10px;
    min-height: 48px;
    padding: 0 20px;
    border-radius: 24px;
  }
  .翻面提示 svg,
  .星 {
    flex: none;
    width: 15px;
    color: rgb(var(--档位光));
    animation: 星闪 1.8s ease-in-out infinite;
  }
  .撕环 {
    width: 48px;
    height: 48px;
    margin: -24px;
    border: 2px solid rgba(255, 255, 255, 0.9);
    border-radius: 50%;
    background: rgba(255, 255, 255, 0.16);
    box-shadow: 0 0 14px rgba(255, 220, 160, 0.7);
  }
  .撕环.显示 {
    animation: 星闪 1.5s ease-in-out infinite;
  }
  .界面 {
    position: absolute;
    right: 0;
    bottom: calc(var(--安全区底部) + 22px);
    left: 0;
    display: grid;
    justify-items: center;
    gap: 8px;
    max-width: 400px;
    margin: 0 auto;
    padding: 0 24px;
    pointer-events: none;
    animation: 结果冒出 0.35s;
  }
  :is(.界面, .穿搭面板):not(.显示) {
    display: none;
  }
  .名字行 {
    display: flex;
    align-items: center;
    gap: 10px;
  }
  .名字 {
    margin: 0;
    font-size: var(--字号-页题);
    line-height: var(--行高-紧凑);
    text-align: center;
  }
  .档位 {
    padding: 2px 14px;
    border-radius: 12px;
    background: rgb(var(--档位光));
    color: #2c1646;
    font-size: var(--字号-说明);
    font-weight: 700;
  }
  .拖动提示 {
    margin: 0;
    color: #cdbbe2;
    font-size: var(--字号-说明);
  }
  .收藏,
  .错误卡 button {
    width: 100%;
    min-height: 48px;
    padding: 0 16px;
    border-radius: 26px;
    background: linear-gradient(100deg, #ffe7b3, #ffc2d8);
    color: #3a1c4a;
    font-size: var(--字号-舒展);
    font-weight: 700;
    pointer-events: auto;
    transition:
      transform 0.15s,
      opacity 0.15s;
  }
  /* 记号 .继续 */
  .收藏 {
    margin-top: 8px;
  }
  .收藏:active {
    transform: scale(0.97);
  }
  .收藏:disabled,
  .穿搭面板 button:disabled {
    opacity: 0.6;
  }
  .根 button.次要 {
    min-height: 44px;
    margin-top: 0;
    background: rgba(255, 255, 255, 0.1);
    color: #fff6fb;
    font-weight: 600;
  }
  .状态条,
  .层状态条 {
    position: absolute;
    z-index: 6;
    padding: 8px 16px;
    border-radius: 18px;
    background: #38245a;
    font-size: var(--字号-说明);
    font-weight: 600;
  }
  .状态条 {
    top: calc(var(--安全区顶部) + 68px);
  }
  .层状态条 {
    top: calc(var(--安全区顶部) + 17px);
    max-width: calc(100% - 128px);
  }
  .根 .绒豆台词 {
    top: calc(var(--安全区顶部) + 68px);
  }
  .关闭 {
    position: absolute;
    top: calc(var(--安全区顶部) + 12px);
    right: 12px;
    z-index: 6;
    display: grid;
    place-items: center;
    width: 44px;
    height: 44px;
    border-radius: 50%;
    background: rgba(255, 255, 255, 0.1);
  }
  .关闭 svg {
    width: 22px;
  }
  .错误层 {
    z-index: 7;
    display: grid;
    place-items: center;
    background: rgba(14, 7, 28, 0.66);
  }
  .错误卡 {
    width: min(300px, 100% - 48px);
    padding: 26px 20px 20px;
    border-radius: 26px;
    background: #33204f;
    box-shadow: 0 20px 50px rgba(0, 0, 0, 0.4);
    text-align: center;
  }
  .错误卡 p {
    margin: 0 0 20px;
    font-size: var(--字号-舒展);
    font-weight: 600;
    line-height: var(--行高-正文);
  }
  .错误卡 div {
    display: grid;
    gap: 8px;
  }
  /* 矮屏上放两个按钮，名字会挤到台子上。 */
  @media (max-height: 720px) {
    .界面 {
      bottom: calc(var(--安全区底部) + 14px);
      gap: 6px;
    }
    .还能拆 .拖动提示 {
      display: none;
    }
  }
  @keyframes 光束摇 {
    to {
      transform: rotate(calc(var(--斜) * 0.55));
    }
  }
  @keyframes 结果冒出 {
    from {
      opacity: 0;
      transform: translateY(var(--升起, 0));
    }
  }
  @keyframes 星闪 {
    50% {
      transform: scale(0.78);
    }
  }
  @keyframes 提示晃 {
    20%,
    60% {
      transform: translateX(-7px);
    }
    40%,
    80% {
      transform: translateX(7px);
    }
  }
`;
