/*
 * Styles the speech bubble, the tour's click layer and the furniture card. The bubble is shifted
 * by half its width and its full height, so its left and top values mark the bottom centre, and
 * --帽高 lifts it further. Bubble and card share one tail, a rotated square that inherits the
 * background.
 */
import { css } from '../../../toolkit/base';

/**
 * The card's tail follows --尖, which 家具卡 sets on the element, and data-方向 picks the edge it sits
 * on along with the card's own shift. The tail rules for the card must stay below the shared
 * ::after rule, since at equal specificity the later one wins. The 冒出气泡 keyframes have no end
 * state and run towards the bubble's own transform, so changing that transform means adjusting the
 * start frame too.
 */
export const 说话样式 = css`
  /* 记号 .家具卡钮 .气泡文字 */
  .气泡 {
    position: absolute;
    z-index: 6;
    width: max-content;
    max-width: 62%;
    margin-top: calc(-1 * var(--帽高, 0%));
    padding: 9px 14px;
    border-radius: 18px;
    background: var(--首页气泡);
    box-shadow: 0 6px 18px var(--深阴影颜色);
    color: var(--首页气泡文字);
    font-size: var(--字号-正文);
    font-weight: 600;
    line-height: 1.45;
    text-align: center;
    text-wrap: balance;
    cursor: pointer;
    transform: translate(-50%, -100%);
    transform-origin: 50% 100%;
    animation: 冒出气泡 0.24s ease-out;
  }
  /* 矮屏幕上房间抬起来以后，两行字会钻到状态卡底下：往绒豆头上挪一点。 */
  @media (max-height: 700px) {
    [data-位移]:not([data-位移="0"]) .气泡 {
      margin-top: calc(22px - var(--帽高, 0%));
    }
  }
  @media (max-height: 480px) {
    .气泡 {
      margin-top: calc(14px - var(--帽高, 0%));
    }
  }
  .气泡[data-讲解] {
    max-width: 76%;
    padding: 12px 16px 8px;
  }
  .气泡::after,
  .家具卡::after {
    content: "";
    position: absolute;
    top: 100%;
    left: 50%;
    width: 12px;
    height: 12px;
    margin: -6px;
    border-radius: 3px;
    background: inherit;
    transform: rotate(45deg);
  }
  @keyframes 冒出气泡 {
    from {
      opacity: 0;
      transform: translate(-50%, -92%) scale(0.9);
    }
  }
  .气泡页码 {
    display: block;
    margin-top: 2px;
    color: var(--首页强调);
    font-size: var(--字号-小);
  }
  .页面 .讲解点击层,
  .卡片幕 {
    position: absolute;
    inset: 0;
    z-index: 10;
    width: 100%;
    border: 0;
    outline: 0;
    background: none;
  }
  .家具卡 {
    position: absolute;
    display: flex;
    align-items: center;
    gap: var(--间距-3);
    padding: var(--间距-3);
    border-radius: 20px;
    background: var(--面板背景颜色);
    box-shadow: var(--深阴影);
    animation: 淡入 0.2s ease-out;
  }
  .家具卡::after {
    left: var(--尖);
  }
  .家具卡[data-方向="下"]::after {
    top: 0;
  }
  .家具卡[data-方向="上"] {
    transform: translateY(-100%);
  }
  .家具卡[data-方向="右"] {
    transform: translateY(-50%);
  }
  .家具卡[data-方向="右"]::after {
    top: var(--尖);
    left: 0;
  }
  .家具卡[data-方向="左"] {
    transform: translate(-100%, -50%);
  }
  .家具卡[data-方向="左"]::after {
    top: var(--尖);
    left: 100%;
  }
  .家具缩略 {
    flex: none;
    width: 54px;
    border-radius: 12px;
  }
  .家具卡右 {
    display: grid;
    justify-items: start;
    gap: var(--间距-2);
    min-width: 0;
  }
  .家具卡字 {
    margin: 0;
    font-size: var(--字号-说明);
    line-height: 1.45;
  }
`;
