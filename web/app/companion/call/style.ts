/*
 * Lays out the full-screen call panel: figure, status, captions, action cards, level bars and
 * buttons in one column. Script drives the look through attributes and custom properties: open
 * shows the panel, data-user marks the user's bubble, data-card makes room for a card, data-kind
 * colours the main button, and --电平 moves the halo and the bars. The figure area takes whatever
 * height is left over, while the other parts keep their size or, like the card slot, shrink and
 * scroll. Two media queries rearrange this for low screens.
 */
import { css } from '../../../toolkit/base';

/**
 * Display is set only under [open], so a closed panel isn't forced visible. The side padding keeps
 * the content at most 448px wide: a 1000px panel gets 276px on each side. A bubble's
 * column-reverse keeps the newest words in view when it overflows; 4.5em is three lines at line
 * height 1.5, and 3em is two. With --电平 at 0.5 the halo grows to 1.07, and a bar whose --高 is 1 is
 * 14px high. Empty bubbles and hints are hidden, so they must hold no whitespace.
 */
export const 通话样式 = css`
  .call-panel {
    position: fixed;
    inset: 0;
    box-sizing: border-box;
    width: 100%;
    max-width: none;
    height: 100%;
    max-height: none;
    margin: 0;
    padding: calc(10px + var(--安全区顶部)) max(16px, 50% - 224px) calc(clamp(14px, 4vh, 36px) + var(--安全区底部));
    border: 0;
    overflow: hidden auto;
    background: var(--首页背景);
    color: var(--首页标题);
    text-align: center;
  }
  .call-panel[open] {
    display: flex;
    flex-direction: column;
    gap: var(--间距-2);
    animation: vorbel-page-in 240ms ease-out;
  }
  .call-panel > * {
    flex: none;
  }
  .call-panel :is(h1, p) {
    margin: 0;
  }
  .call-time {
    min-height: 1.5em;
    color: var(--首页次要文字);
    font-size: var(--字号-说明);
    font-variant-numeric: tabular-nums;
  }
  .call-panel .call-stage {
    position: relative;
    flex: 1 1 0;
    min-height: 0;
  }
  .call-figure {
    position: absolute;
    inset: 0;
    height: 100%;
    max-height: 300px;
    margin: auto;
    aspect-ratio: 1;
  }
  .call-figure img {
    position: absolute;
    top: -14%;
    left: 0;
    pointer-events: none;
    width: 100%;
    height: 100%;
    object-fit: contain;
    animation: vorbel-float 4s ease-in-out infinite;
  }
  .call-halo {
    position: absolute;
    inset: 9%;
    border-radius: 50%;
    background: var(--品牌强调淡色);
    box-shadow: 0 0 0 14px var(--主色调-极淡);
    opacity: 0.75;
    transform: scale(calc(1 + var(--电平, 0) * 0.14));
    transition: transform 200ms ease-out;
  }
  .call-status {
    font-size: var(--字号-标题);
    font-weight: 700;
  }
  .call-captions {
    display: grid;
    align-content: start;
    gap: var(--间距-2);
    height: clamp(136px, 23vh, 196px);
    margin-top: var(--间距-1);
  }
  .call-line {
    display: flex;
    flex-direction: column-reverse;
    justify-self: start;
    max-width: 88%;
    max-height: calc(4.5em + 20px);
    border: solid transparent;
    border-width: 10px 14px;
    border-radius: 20px 20px 20px 6px;
    overflow-y: auto;
    background: var(--首页气泡);
    box-shadow: var(--浅阴影);
    font-size: var(--字号-舒展);
    line-height: 1.5;
    text-align: left;
    white-space: pre-line;
  }
  .call-line[data-user] {
    justify-self: end;
    max-height: calc(3em + 20px);
    border-radius: 20px 20px 6px;
    background: var(--首页打卡背景);
    box-shadow: none;
    color: var(--首页打卡文字);
  }
  .call-urgent {
    padding: 12px 14px;
    border-radius: var(--圆角-中);
    background: var(--错误颜色);
    color: var(--错误文字);
    font-weight: 600;
    line-height: 1.5;
    text-align: left;
  }
  .call-line:empty,
  .call-urgent:empty,
  .call-hint:empty,
  .call-actions > :empty {
    display: none;
  }
  .call-panel[data-card] .call-captions {
    height: auto;
  }
  .call-panel:has([data-kind="dial"]) .call-captions {
    height: auto;
  }
  .call-panel .call-slot {
    flex: 0 1 auto;
    min-height: 0;
    margin: 0 -16px;
    padding: 0 16px;
    overflow-y: auto;
  }
  .call-actions > * {
    margin-bottom: 12px;
  }
  .call-slot .action-card {
    box-shadow: var(--浅阴影);
  }
  .call-hint {
    color: var(--首页次要文字);
    font-size: var(--字号-说明);
  }
  .call-play {
    align-self: center;
  }
  .call-levels {
    display: flex;
    justify-content: center;
    gap: var(--间距-6);
    color: var(--首页次要文字);
    font-size: var(--字号-小);
  }
  .call-level {
    display: flex;
    align-items: center;
    gap: 3px;
    height: 24px;
  }
  .call-level span {
    margin-right: 3px;
  }
  .call-level i {
    width: 4px;
    height: calc(4px + var(--电平, 0) * var(--高) * 20px);
    border-radius: 2px;
    background: var(--进度环起色);
    transition: height 160ms;
  }
  .call-buttons {
    display: grid;
    grid-template-columns: repeat(3, 1fr);
    margin-top: var(--间距-2);
  }
  .call-panel .call-button {
    display: grid;
    justify-items: center;
    align-content: start;
    gap: 10px;
    padding: var(--间距-1) 0;
    border: 0;
    border-radius: var(--圆角-中);
    background: none;
    color: inherit;
    font-size: var(--字号-说明);
    font-weight: 600;
  }
  .call-panel .call-button:disabled {
    opacity: 0.5;
  }
  .call-face {
    display: grid;
    place-items: center;
    width: 60px;
    height: 60px;
    border-radius: 50%;
    background: var(--首页气泡);
    box-shadow: var(--柔和卡片阴影);
  }
  .call-button[aria-pressed="true"] .call-face {
    background: var(--首页标题);
    color: var(--背景颜色);
  }
  .call-button[data-kind] .call-face {
    width: 68px;
    height: 68px;
    margin: -4px 0;
    background: var(--成功颜色);
    color: var(--成功文字);
  }
  .call-button[data-kind="hang-up"] .call-face {
    background: var(--错误颜色);
    color: var(--错误文字);
  }
  .call-button[data-kind="hang-up"] svg {
    transform: rotate(135deg);
  }
  /* 手机横着拿：人和按钮在左边，说的话和要他答的在右边。 */
  @media (max-height: 480px) and (min-width: 560px) {
    .call-panel[open] {
      display: grid;
      grid-template-rows: auto minmax(0, 1fr);
      grid-template-columns: 1fr 1fr;
      gap: 4px 24px;
      padding-inline: 24px;
    }
    .call-panel > * {
      grid-column: 1;
    }
    .call-levels {
      display: none;
    }
    .call-panel .call-captions,
    .call-panel .call-slot {
      position: absolute;
      inset: calc(12px + var(--安全区顶部)) 24px auto calc(50% + 12px);
      max-height: calc(100% - 24px - var(--安全区顶部) - var(--安全区底部));
      margin: 0;
      padding: 0;
    }
    .call-panel .call-slot {
      top: auto;
      bottom: calc(12px + var(--安全区底部));
    }
    .call-button span:last-child {
      font-size: 0;
    }
  }
  @media (max-height: 720px) {
    .call-line {
      max-height: calc(3em + 20px);
    }
    .call-panel[data-card] :is(.call-line[data-user], .call-levels) {
      display: none;
    }
  }
`;
