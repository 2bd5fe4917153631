/*
 * Styles the room's decoration layers, the spot markers, the done button and the coins that lie in
 * the room. Stacking runs from placed decorations at 1 through markers at 4 and coins at 5 to the
 * done button at 7. Both full-size layers ignore the pointer so that they do not cover what lies
 * beneath, and each marker turns it back on for itself. The look of a marker follows the data-选中
 * and data-有 attributes that 布置层 writes, so those names must change together.
 */
import { css } from '../../../toolkit/base';

/**
 * Negative margins centre things on their anchor: a 44px marker moves back by 22px. For the coin,
 * a percentage margin is measured from the container's width even at the top, so -6.2% is half of
 * the 12.4% width in both directions.
 */
export const 布置样式 = css`
  .摆放层,
  .标记层 {
    position: absolute;
    inset: 0;
    z-index: 1;
    pointer-events: none;
  }
  .标记层 {
    z-index: 4;
  }
  .摆放项,
  .摆放项 img {
    position: absolute;
    max-width: none;
  }
  .摆放影 {
    position: absolute;
    inset: auto -4% 0;
    background: radial-gradient(closest-side, rgba(96, 70, 84, 0.42), transparent);
    transform: translateY(45%);
  }

  /* 圆片很小，按钮比它大一圈。房间的图两个主题都偏亮，所以颜色不跟主题走。 */
  .装饰位标记 {
    position: absolute;
    display: grid;
    place-items: center;
    width: 44px;
    height: 44px;
    margin: -22px 0 0 -22px;
    padding: 0;
    border: 0;
    border-radius: 50%;
    background: none;
    pointer-events: auto;
  }
  .装饰位标记 span {
    display: grid;
    place-items: center;
    width: 26px;
    height: 26px;
    border: 1.5px dashed #6e54a6;
    border-radius: 50%;
    background: rgba(255, 255, 255, 0.92);
    color: #6e54a6;
    font-size: var(--字号-标题);
    font-weight: 700;
    line-height: 1;
    transition:
      width 0.18s,
      height 0.18s;
    animation: 标记呼吸 2s ease-in-out infinite;
  }
  .装饰位标记[data-选中="true"] span {
    width: 34px;
    height: 34px;
    border-style: solid;
    box-shadow: 0 0 14px 4px rgba(195, 176, 234, 0.9);
    font-size: var(--字号-大题);
  }
  .装饰位标记[data-有="true"] span {
    background: rgba(255, 255, 255, 0.3);
    color: transparent;
  }
  @keyframes 标记呼吸 {
    0%,
    100% {
      opacity: 0.7;
    }
    50% {
      opacity: 1;
    }
  }
  .布置完成钮 {
    position: absolute;
    top: calc(var(--安全区顶部) + 7px);
    right: 15px;
    z-index: 7;
    height: 32px;
    padding: 0 18px;
    border-radius: 16px;
    background: var(--主要按钮背景);
    box-shadow: var(--浅阴影);
    color: var(--主要按钮文字);
    font-size: var(--字号-正文);
    font-weight: 700;
  }

  .团币掉落 {
    position: absolute;
    z-index: 5;
    width: 12.4%;
    margin: -6.2% 0 0 -6.2%;
    padding: 1.6%;
    border-radius: 50%;
  }
  [data-布置] .团币掉落 {
    visibility: hidden;
  }
  .团币身 {
    display: block;
  }
  .团币身 img {
    display: block;
    width: 100%;
    aspect-ratio: 1;
    border-radius: 50%;
    box-shadow: 0 4px 6px rgba(96, 70, 84, 0.35);
    animation: 团币浮 2.4s ease-in-out infinite;
  }
  .团币掉落[data-种类="完美打卡"] img {
    box-shadow: 0 0 12px 3px rgba(255, 214, 120, 0.9);
  }
  .团币掉落.教学亮 img {
    box-shadow:
      0 0 0 3px #fff,
      0 0 18px 8px rgba(255, 214, 120, 0.95);
  }
  @keyframes 团币浮 {
    50% {
      transform: translateY(-3px);
    }
  }
  .团币跳 {
    animation: 团币跳 0.42s ease-out;
  }
  @keyframes 团币跳 {
    35% {
      transform: scale(1.18);
    }
    70% {
      transform: scale(0.96);
    }
  }
`;
