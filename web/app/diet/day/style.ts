/*
 * Holds the stylesheet for the diet day page, which 饮食页 puts into its shadow root after the shared
 * page styles. The class names are those given out by the card and meal tile builders, so renaming
 * one means changing both sides. State comes in through attributes: `data-skipped` greys a tile
 * and `data-photo` switches it to white text on a dark cover. The photo rules stand after the
 * skipped ones, so at equal weight a tile with both takes the photo background. Sizes and most
 * colours come from custom properties, with the gradients, photo colours and several small
 * distances written out here.
 */
import { css } from '../../../toolkit/base';

/**
 * `isolation` on the host keeps the backdrop's negative z-index inside the page, behind the
 * content. The ring SVG is turned by −90 degrees so that its arc starts at the top. A radius of
 * 45% leaves 3.2px outside a 64px ring, enough for half of the 6px stroke; the 128px ring has
 * 6.4px for half of 12px. The focus ring of a tile is inset because the card clips its overflow.
 * `.meal-state` gives up 40px so its text stays clear of the camera button, and `.meal-open` is
 * positioned so that it paints above the photo cover.
 */
export const 饮食页样式 = css`
  :host {
    position: relative;
    isolation: isolate;
    background: none;
  }
  .diet-page {
    display: flex;
    flex-direction: column;
    gap: var(--间距-3);
    max-width: 480px;
    min-height: var(--主页面可用高度);
    margin: 0 auto;
    padding: calc(14px + var(--安全区顶部)) 15px calc(16px + var(--主页面下内边距));
  }
  .diet-backdrop {
    position: absolute;
    inset: 0 0 auto;
    z-index: -1;
    height: 460px;
    pointer-events: none;
    background:
      radial-gradient(70% 70% at 0% 0%, #ffe0cf, rgba(255, 224, 207, 0)),
      radial-gradient(75% 75% at 100% 12%, #f4dcf2, rgba(244, 220, 242, 0));
  }
  .diet-page > .kit-loading {
    margin-top: 22vh;
  }
  .design-icon-button {
    margin-right: 6px;
    background: var(--实色卡片背景);
    box-shadow: var(--浅阴影);
    color: var(--新版强调);
  }
  .diet-days {
    display: flex;
    align-items: center;
    justify-content: center;
    margin: -10px 0 -6px;
  }
  .diet-days b {
    min-width: 168px;
    font-size: var(--字号-强调);
    text-align: center;
  }
  .diet-days button:disabled {
    opacity: 0.45;
  }
  .diet-hint {
    display: flex;
    align-items: center;
    gap: var(--间距-3);
    padding: 10px 12px 10px 16px;
    border-radius: var(--圆角-中);
    background: var(--提示警告底);
  }
  .diet-hint p {
    display: grid;
    flex: 1;
    margin: 0;
  }
  .diet-hint small {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .diet-hint button {
    flex: none;
  }

  .diet-summary {
    display: grid;
    gap: var(--间距-3);
  }
  .diet-ring {
    position: relative;
    display: grid;
    flex: none;
    place-content: center;
    min-width: 64px;
    padding: 0 14px;
    aspect-ratio: 1;
    line-height: 1.15;
    text-align: center;
  }
  .diet-ring svg {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
    overflow: visible;
    transform: rotate(-90deg);
    fill: none;
    stroke: var(--新版环轨道);
    stroke-width: 6px;
    stroke-linecap: round;
  }
  .diet-ring b {
    color: var(--文字颜色);
    font-size: var(--字号-强调);
  }
  .diet-ring small {
    color: var(--次要文字颜色);
    font-size: var(--字号-微);
  }
  .diet-calories {
    display: flex;
    align-items: center;
    justify-content: space-evenly;
    gap: var(--间距-4);
  }
  .diet-calories .diet-ring {
    min-width: 128px;
    padding: 0 20px;
  }
  .diet-calories .diet-ring svg {
    stroke-width: 12px;
  }
  .diet-calories .diet-ring b {
    font-size: var(--字号-特大);
  }
  .diet-calories dl {
    min-width: 108px;
    margin: 0;
  }
  .diet-calories dt,
  .diet-calories dd small {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-weight: 400;
  }
  .diet-calories dd {
    margin: 0;
    font-size: var(--字号-标题);
    font-weight: 700;
    line-height: 1.2;
  }
  .diet-calories dd:first-of-type {
    margin-bottom: 10px;
    color: var(--新版强调);
    font-size: var(--字号-大题);
  }
  .diet-macros {
    display: grid;
    grid-template-columns: repeat(3, 1fr);
    gap: var(--间距-2);
    margin-bottom: -4px;
    padding-top: var(--间距-3);
    border-top: 1px solid var(--柔和卡片边框);
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .diet-macros > div {
    display: grid;
    justify-items: center;
    gap: var(--间距-1);
  }
  .diet-macros > p {
    grid-column: 1 / -1;
    margin: 0;
    text-align: center;
  }

  .diet-meals {
    display: grid;
    grid-template-columns: repeat(2, minmax(0, 1fr));
    gap: var(--间距-3);
  }
  .meal-card {
    position: relative;
    display: grid;
    overflow: hidden;
    border-radius: var(--圆角-大);
    background: var(--实色卡片背景);
    box-shadow:
      inset 0 0 0 1px var(--柔和卡片边框),
      var(--柔和卡片阴影);
  }
  .meal-open {
    position: relative;
    display: flex;
    flex-direction: column;
    align-items: flex-start;
    gap: 6px;
    width: 100%;
    min-height: 146px;
    padding: 14px 14px 10px;
    border: 0;
    border-radius: inherit;
    background: none;
    color: inherit;
    text-align: left;
  }
  .meal-card .meal-open:focus-visible {
    box-shadow: inset 0 0 0 3px var(--主色调) !important;
  }
  .meal-open img {
    margin-top: 4px;
  }
  .meal-title {
    display: flex;
    align-items: center;
    gap: 6px;
    font-size: var(--字号-强调);
    font-weight: 700;
  }
  .meal-title svg {
    color: var(--新版强调);
  }
  .meal-foods {
    display: -webkit-box;
    flex: none;
    max-width: 100%;
    overflow: hidden;
    -webkit-box-orient: vertical;
    -webkit-line-clamp: 2;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .meal-state {
    max-width: calc(100% - 40px);
    margin: auto 0 6px;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    line-height: 1.2;
  }
  .meal-state b {
    color: var(--文字颜色);
    font-size: var(--字号-页题);
  }
  .meal-camera {
    position: absolute;
    right: 8px;
    bottom: 8px;
    background: var(--强调背景颜色);
    color: var(--新版强调);
  }
  .meal-card[data-skipped] {
    background: var(--次要背景颜色);
    box-shadow: none;
  }
  .meal-card[data-skipped] .meal-open img {
    filter: grayscale(1);
    opacity: 0.5;
  }
  .meal-card[data-skipped] .meal-camera {
    background: var(--实色卡片背景);
    color: var(--次要文字颜色);
  }
  .meal-card[data-photo] {
    background: #5a3b50;
    color: #fff;
    text-shadow: 0 1px 4px rgba(30, 12, 22, 0.6);
  }
  .meal-card[data-photo] :is(svg, b, .meal-foods, .meal-state) {
    color: #fff;
  }
  .meal-card[data-photo] .meal-camera {
    background: rgba(255, 255, 255, 0.24);
  }
  .meal-cover,
  .meal-cover img,
  .meal-cover::after {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
    object-fit: cover;
  }
  .meal-cover::after {
    content: "";
    background: rgba(40, 20, 30, 0.62);
  }
  .diet-shelf-link {
    padding-block: 4px;
  }
`;
