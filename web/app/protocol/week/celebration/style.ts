/*
 * Styles the celebration layer and its screens as one sheet, put into the page through a single
 * style element. The layer and each screen are fixed and fill the viewport, while the body inside
 * is a centred column no wider than 480px. The button area is positioned absolutely, so it takes
 * no room in that column; the body's bottom padding repeats the footer's offset, 6vh plus the safe
 * area, and adds 76px for the button. Change one of the two and the other has to follow, or
 * content slides under the button.
 */
import { css, 创建元素 } from '../../../../toolkit/base';

/** 会动的只有 transform 和 opacity，都不用重新排版。 */
const 庆祝样式 = css`
  .cheer-layer,
  .cheer-screen,
  .cheer-sky,
  .cheer-flash {
    position: fixed;
    inset: 0;
    overflow: hidden;
    color: var(--文字颜色);
    user-select: none;
  }
  /* 数字每一帧都在变：只重排这一屏，不牵动下面的页面。 */
  .cheer-layer,
  .cheer-screen {
    contain: strict;
    background: var(--背景颜色);
  }
  .cheer-sky {
    background: var(--欢迎背景);
  }
  .cheer-flash {
    z-index: var(--层级-提示);
    display: grid;
    place-items: center;
    background: var(--欢迎背景);
    pointer-events: none;
  }
  .cheer-body {
    position: relative;
    display: flex;
    flex-direction: column;
    align-items: center;
    justify-content: center;
    gap: 2.4vh;
    max-width: 480px;
    height: 100%;
    margin: 0 auto;
    padding: var(--安全区顶部) 20px calc(6vh + var(--安全区底部) + 76px);
    text-align: center;
  }
  .cheer-body h1 {
    margin: 0;
    font-size: var(--字号-大题);
    font-weight: 800;
    line-height: var(--行高-紧凑);
    text-wrap: balance;
  }
  .cheer-body p {
    margin: 6px 0 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-舒展);
    text-wrap: balance;
  }
  .cheer-figure {
    position: relative;
    display: grid;
    flex: none;
    place-items: center;
    width: min(58vw, 31vh, 260px);
    aspect-ratio: 1;
  }
  .cheer-figure :is(img, svg) {
    position: relative;
    display: block;
    width: 100%;
    transform-origin: 50% 92%;
  }
  .cheer-figure > div {
    width: 100%;
    transform-origin: 50% 92%;
  }
  .cheer-glow {
    position: absolute;
    inset: -22%;
    background: radial-gradient(closest-side, rgba(255, 205, 130, 0.6), rgba(255, 205, 130, 0));
  }
  .cheer-bit {
    position: absolute;
    top: 42%;
    left: 50%;
    width: 9px;
    height: 15px;
    border-radius: 3px;
    opacity: 0;
    pointer-events: none;
  }
  .cheer-dot {
    width: 9px;
    height: 9px;
    margin-left: -4px;
    border-radius: 50%;
  }
  .cheer-spark {
    top: -6vw;
  }
  .cheer-cards {
    display: flex;
    justify-content: center;
    gap: 10px;
    width: 100%;
  }
  .cheer-card,
  .cheer-strip {
    border: 1px solid var(--系统玻璃边);
    border-radius: 22px;
    background: var(--打卡成功-玻璃卡);
    box-shadow: var(--浅阴影);
  }
  .cheer-card {
    position: relative;
    display: grid;
    flex: 0 1 124px;
    justify-items: center;
    gap: 8px;
    min-width: 0;
    padding: 14px 4px;
    font-size: var(--字号-小);
    font-variant-numeric: tabular-nums;
    white-space: nowrap;
  }
  .cheer-pill {
    padding: 3px 12px;
    border-radius: 999px;
    font-size: var(--字号-说明);
  }
  @media (max-width: 389px) {
    .cheer-pill {
      padding-inline: 3px;
    }
  }
  .cheer-count {
    font-size: var(--字号-特大);
    line-height: 1;
  }
  .cheer-marks {
    display: flex;
    flex-wrap: wrap;
    justify-content: center;
    gap: 4px;
  }
  .cheer-mark {
    display: grid;
    place-items: center;
    width: 17px;
    height: 17px;
    border-radius: 50%;
    background: var(--进度环起色);
  }
  .cheer-empty {
    background: var(--打卡成功-周条空格);
    box-shadow: inset 0 0 0 1.5px var(--边框颜色);
  }
  .cheer-steps .cheer-mark {
    width: 28px;
    height: 28px;
    margin: 0 2px;
  }
  .cheer-flame {
    width: min(40vw, 21vh, 170px);
  }
  .cheer-ring {
    position: absolute;
    bottom: 0;
    left: 50%;
    width: 34vw;
    height: 34vw;
    margin-left: -17vw;
    border: solid rgba(255, 138, 61, 0.85);
    border-radius: 50%;
    clip-path: inset(0 0 50%);
    opacity: 0;
    transform-origin: 50% 100%;
    pointer-events: none;
  }
  .cheer-days {
    display: grid;
    color: var(--打卡成功-饮食色);
    font-size: 68px;
    font-variant-numeric: tabular-nums;
    line-height: 1;
  }
  .cheer-days > * {
    grid-area: 1 / 1;
  }
  .cheer-strip {
    display: grid;
    grid-template-columns: repeat(7, minmax(0, 1fr));
    width: 100%;
    margin: 0;
    padding: 14px 8px;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    list-style: none;
  }
  .cheer-strip li {
    display: grid;
    justify-items: center;
    gap: 8px;
  }
  .cheer-strip [aria-current] {
    color: var(--打卡成功-饮食色);
    font-weight: 800;
  }
  .cheer-cell {
    width: 32px;
    height: 32px;
    border-radius: 50%;
    background: var(--打卡成功-周条轨道);
  }
  .cheer-cell .cheer-mark {
    width: 100%;
    height: 100%;
    background: #ff8a3d;
  }
  .cheer-foot {
    position: absolute;
    inset: auto 0 calc(6vh + var(--安全区底部));
    display: grid;
    gap: 4px;
    padding: 0 max(6vw, 50% - 220px);
  }
  .cheer-foot .kit-primary {
    border-radius: 32px;
    font-size: 19px;
    font-weight: 800;
  }
`;

/**
 * Makes a new element on each call, so the caller decides where it lives. Some rules are relied on
 * elsewhere. 庆祝盖着 looks for .cheer-layer directly inside a dialog, so renaming that class would
 * let the plan redraw underneath. .cheer-bit and .cheer-ring rest at opacity 0 and show only while
 * an animation raises it. A ring is a full circle clipped to its upper half, growing from its
 * bottom edge. The children of .cheer-days share one grid cell, which lets the new number replace
 * the old in place.
 */
export const 创建庆祝样式 = (): HTMLStyleElement => 创建元素('style', { textContent: 庆祝样式 });
