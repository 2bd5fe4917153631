/*
 * Holds the style sheet for the guide pages and wraps it in a style element on request. The rules
 * go from general text settings under .guide to the swipeable card deck, then the pieces inside a
 * card, and last the bottom sheet and the flow pages. State comes in from outside through
 * attributes and classes such as hidden, aria-expanded, aria-current, deck-live and guide-open.
 * Colours, font sizes and safe-area insets are custom properties that must be defined further up
 * in the page.
 */
import { css, 创建元素 } from '../../../toolkit/base';

/**
 * The !important on [hidden] is needed because classes that set display, such as .guide-stack,
 * would otherwise keep hidden elements visible. A deck card is as wide as the strip and followed
 * by a gap of 10px: with a deck of 360px the track padding leaves 320, so one step is 330 and the
 * third card starts at 660. Code that moves the strip has to count the gap. Cards ignore pointers
 * until deck-live is set, which also lets the body scroll. overflow: clip must follow hidden,
 * which remains for browsers that don't know clip.
 */
const 说明书样式 = css`
  .guide {
    color: var(--文字颜色);
    font-size: var(--字号-正文);
    line-height: 1.55;
    text-align: start;
    overflow-wrap: break-word;
  }
  .guide,
  .guide * {
    box-sizing: border-box;
  }
  .guide [hidden] {
    display: none !important;
  }
  .guide :is(h1, h2, h3, p, ul) {
    margin: 0;
  }
  .guide h3 {
    font-size: var(--字号-舒展);
    line-height: var(--行高-紧凑);
  }
  .guide ul {
    display: grid;
    gap: 8px;
    padding-left: 20px;
  }
  .guide li::marker {
    color: var(--进度环起色);
  }
  .guide svg {
    flex: none;
  }
  .guide-screen {
    position: fixed;
    inset: 0;
    background: var(--背景颜色);
  }
  .guide-stack {
    display: flex;
    flex-direction: column;
    gap: 12px;
  }
  .guide-row {
    display: flex;
    align-items: center;
    gap: 10px;
  }
  .guide-grow {
    flex: 1;
    min-width: 0;
  }
  .guide-muted {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .guide-error {
    color: var(--错误颜色);
  }
  .guide-tile {
    padding: 12px;
    border-radius: 18px;
    background: var(--柔和卡片背景);
  }
  .guide-headline {
    font-size: var(--字号-页题);
    font-weight: 800;
    line-height: var(--行高-紧凑);
    color: var(--主色调);
  }
  .guide-lead {
    font-size: var(--字号-强调);
  }
  .guide-clamp {
    display: -webkit-box;
    overflow: hidden;
    -webkit-box-orient: vertical;
    -webkit-line-clamp: var(--行数, 3);
  }
  .guide-open .guide-clamp {
    -webkit-line-clamp: unset;
  }

  .deck {
    position: relative;
    display: flex;
    flex: 1;
    flex-direction: column;
    width: 100%;
    max-width: 560px;
    height: 100%;
    min-height: 0;
    margin: 0 auto;
  }
  .deck-header {
    display: grid;
    grid-template-columns: minmax(max-content, 1fr) auto minmax(max-content, 1fr);
    align-items: center;
    gap: 6px;
    padding: calc(var(--安全区顶部) + 8px) 12px 8px;
    text-align: center;
  }
  .deck-header > :first-child {
    justify-self: start;
  }
  .deck-header > :last-child {
    justify-self: end;
  }
  .deck-header h1 {
    font-size: var(--字号-强调);
    line-height: var(--行高-紧凑);
  }
  .deck-above {
    display: grid;
    flex: none;
    grid-template-columns: minmax(0, 1fr);
    gap: 6px;
    max-height: 40%;
    padding: 0 20px 4px;
    overflow-y: auto;
  }
  .deck-track {
    flex: 1;
    min-height: 0;
    padding: 6px 20px 10px;
    overflow: hidden;
    overflow: clip;
    touch-action: pan-y;
    user-select: none;
  }
  .deck-strip {
    display: flex;
    gap: 10px;
    height: 100%;
    will-change: transform;
  }
  .deck-card {
    position: relative;
    flex: 0 0 100%;
    min-width: 0;
    overflow: hidden;
    border: 1px solid var(--柔和卡片边框);
    border-radius: 24px;
    background: var(--卡片背景颜色);
    box-shadow: var(--浅阴影);
    pointer-events: none;
    will-change: transform;
  }
  .deck-body {
    display: flex;
    flex-direction: column;
    gap: 12px;
    height: 100%;
    padding: 16px 14px 20px;
    overflow: hidden;
    overscroll-behavior-y: contain;
    outline-offset: -3px;
    scrollbar-width: none;
    touch-action: pan-y;
  }
  .deck-body > * {
    flex: none;
  }
  .deck-live {
    pointer-events: auto;
  }
  .deck-live .deck-body {
    overflow-y: auto;
  }
  .deck-more {
    position: absolute;
    inset: auto 0 0;
    display: flex;
    align-items: center;
    justify-content: center;
    gap: 4px;
    padding: 26px 0 6px;
    background: linear-gradient(transparent, var(--卡片背景颜色) 55%);
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    pointer-events: none;
  }
  .deck-bar {
    display: grid;
    grid-template-columns: 1fr auto 1fr;
    align-items: center;
    margin-top: -6px;
    padding: 0 22px;
    font-size: var(--字号-小);
    white-space: nowrap;
  }
  .deck-name,
  .deck-swipe {
    display: flex;
    align-items: center;
  }
  .deck-name {
    gap: 4px;
    color: var(--主色调);
    font-weight: 700;
  }
  .deck-swipe {
    justify-self: end;
    color: var(--次要文字颜色);
  }
  .deck-dots {
    display: flex;
  }
  .deck-dots button {
    display: grid;
    place-items: center;
    width: 24px;
    height: 40px;
    padding: 0;
    border: 0;
    border-radius: 12px;
    background: none;
    cursor: pointer;
  }
  .deck-dots button::before {
    content: "";
    width: 5px;
    height: 5px;
    border-radius: 50%;
    background: color-mix(in srgb, var(--次要文字颜色) 30%, transparent);
  }
  .deck-dots [aria-current="true"]::before {
    width: 7px;
    height: 7px;
    background: var(--主色调);
  }
  .guide-turn {
    display: flex;
    margin-top: auto;
    padding-top: 4px;
  }
  .guide-turn .guide-next {
    margin-left: auto;
    background: var(--主色调);
    color: var(--主色调文字);
  }
  .deck-foot {
    display: grid;
    gap: 8px;
    padding: 2px 20px 8px;
  }
  .deck-foot:empty,
  .deck-above:empty {
    display: none;
  }
  .deck-spacer {
    flex: none;
    height: calc(var(--安全区底部) + 4px);
  }
  .guide .guide-bubble {
    position: absolute;
    top: calc(var(--安全区顶部) + 56px);
    right: 16px;
    z-index: var(--层级-吸顶);
    box-shadow: var(--深阴影);
  }

  .guide-chapter {
    position: relative;
    display: flex;
    align-items: center;
    gap: 10px;
  }
  .guide-chapter > i {
    color: var(--主色调);
    font-size: 34px;
    font-weight: 800;
    line-height: 1;
    opacity: 0.75;
  }
  .guide-chapter h2 {
    font-size: 20px;
    line-height: 1.25;
  }
  .guide-peek {
    position: absolute;
    right: 0;
    bottom: -12px;
    width: 68px;
    height: 40px;
    overflow: hidden;
  }
  .guide-chapter > img:not(:last-child) {
    margin: -8px 4px 22px;
    width: 48px;
    height: 48px;
  }
  .guide-peek img {
    margin-top: -18px;
  }
  .guide-mascot {
    display: flex;
    justify-content: center;
    margin-top: auto;
  }
  .guide-mascot + .guide-turn {
    margin-top: -12px;
  }
  @media (max-height: 700px) {
    .guide-mascot img {
      display: none;
    }
  }
  .guide-item {
    display: flex;
    align-items: flex-start;
    gap: 10px;
  }
  .guide-item .guide-chevron {
    flex: none;
    margin: -6px -12px -6px -10px;
    color: var(--次要文字颜色);
  }
  .guide [aria-expanded="true"] > svg:last-child {
    rotate: 180deg;
  }
  .guide-details {
    display: grid;
    gap: 4px;
    padding-top: 6px;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .guide-cause {
    position: relative;
  }
  .guide-badge {
    position: absolute;
    top: -6px;
    left: -4px;
  }
  .guide-picture {
    display: grid;
    flex: none;
    place-items: center;
    overflow: hidden;
    border-radius: 18px;
  }
  .guide-tint {
    background: var(--柔和卡片背景);
  }
  .guide-term {
    padding: 0;
    border: 0;
    border-bottom: 1.5px dashed var(--术语下划线);
    background: none;
    color: inherit;
    font: inherit;
    line-height: 1.3;
    white-space: nowrap;
    cursor: pointer;
  }
  .guide-strip {
    display: flex;
    align-items: center;
    gap: 8px;
    padding: 10px 12px;
    border-radius: 14px;
    background: var(--次要背景颜色);
    font-size: var(--字号-说明);
    font-weight: 700;
  }
  .guide-purple {
    background: var(--协议待办背景);
    color: var(--协议待办文字);
  }
  .guide-pill,
  .guide-status {
    display: inline-flex;
    flex: none;
    align-items: center;
    justify-self: start;
    gap: 4px;
    padding: 3px 10px;
    border: 0;
    border-radius: 99px;
    background: color-mix(in srgb, currentColor 7%, var(--卡片背景颜色));
    color: inherit;
    font: inherit;
    font-size: var(--字号-小);
    font-weight: 700;
    white-space: nowrap;
  }
  .guide-pill {
    min-height: 36px;
    padding-inline: 12px;
    font-size: var(--字号-说明);
    cursor: pointer;
  }
  .guide-status::before {
    content: "";
    width: 6px;
    height: 6px;
    border-radius: 50%;
    background: currentColor;
  }
  .guide-pill:disabled,
  .guide-choice:disabled {
    opacity: 0.5;
  }
  .guide-alert {
    padding: 0 12px;
    border-radius: 16px;
    background: var(--提示出错底);
    font-size: var(--字号-说明);
  }
  .guide-alert > button {
    display: flex;
    align-items: center;
    gap: 6px;
    width: 100%;
    min-height: 40px;
    padding: 0;
    border: 0;
    background: none;
    color: inherit;
    font: inherit;
    text-align: start;
    cursor: pointer;
  }
  .guide-alert :is(svg, strong) {
    flex: none;
    color: var(--警示红);
  }
  .guide-alert > button > :last-child {
    margin-left: auto;
  }
  .guide-alert > div {
    padding-bottom: 10px;
  }
  .guide-alert > p {
    padding: 10px 0;
  }
  .guide-one-line {
    overflow: hidden;
    text-overflow: ellipsis;
    white-space: nowrap;
  }
  .guide-routine {
    display: grid;
    gap: 10px;
  }
  .guide-routine > :first-child {
    gap: 6px;
    color: var(--主色调);
  }
  .guide-heading {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    justify-content: space-between;
    padding-top: 6px;
  }
  .guide-heading > div {
    gap: 4px;
  }
  .guide-grid {
    display: grid;
    grid-template-columns: repeat(2, minmax(0, 1fr));
    gap: 8px;
  }
  .guide-product {
    display: grid;
    align-content: space-between;
    gap: 8px;
    padding: 10px;
    font-size: var(--字号-说明);
    line-height: var(--行高-紧凑);
  }
  .guide-product > div {
    gap: 6px;
  }
  .guide-chips {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    gap: 6px;
  }
  .guide-chip {
    padding: 4px 10px;
    border-radius: 12px;
    background: var(--强调背景颜色);
    font-size: var(--字号-小);
  }
  .guide-chip:nth-of-type(even) {
    background: var(--协议待办背景);
  }
  .guide-fold {
    border-top: 1px solid var(--柔和卡片边框);
  }
  .guide-fold > button {
    display: flex;
    align-items: center;
    gap: 10px;
    width: 100%;
    min-height: 54px;
    padding: 0 2px;
    border: 0;
    background: none;
    color: inherit;
    font: inherit;
    font-size: var(--字号-舒展);
    text-align: start;
    cursor: pointer;
  }
  .guide-fold > button > :last-child {
    margin-left: auto;
    color: var(--次要文字颜色);
  }
  .guide-fold > div {
    gap: 8px;
    padding-bottom: 14px;
  }
  .guide-disc {
    display: grid;
    flex: none;
    place-items: center;
    width: 34px;
    height: 34px;
    border-radius: 50%;
    background: color-mix(in srgb, currentColor 16%, transparent);
    color: var(--主色调);
  }
  .guide-big {
    width: 52px;
    height: 52px;
  }
  .guide-week {
    display: grid;
    grid-auto-columns: minmax(0, 1fr);
    grid-auto-flow: column;
    gap: 3px;
    font-size: var(--字号-微);
    line-height: 1.2;
    text-align: center;
    overflow-wrap: anywhere;
    hyphens: auto;
  }
  .guide-week > div {
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: 4px;
    padding: 8px 1px;
    border-radius: 12px;
    background: var(--柔和卡片背景);
  }
  .guide-day-empty {
    width: 22px;
    height: 22px;
    margin: 3px;
    border: 1.5px dashed var(--术语下划线);
    border-radius: 50%;
    opacity: 0.6;
  }

  .guide-mask {
    position: fixed;
    inset: 0;
    z-index: 30;
    display: flex;
    align-items: flex-end;
    justify-content: center;
    background: var(--遮罩颜色);
  }
  .guide-sheet {
    width: 100%;
    max-width: 560px;
    max-height: 82%;
    padding: 10px 20px calc(var(--安全区底部) + 24px);
    overflow-y: auto;
    border-radius: 28px 28px 0 0;
    background: var(--面板背景颜色);
    box-shadow: 0 40px 0 var(--面板背景颜色);
    font-size: var(--字号-舒展);
  }
  .guide-sheet::before {
    content: "";
    display: block;
    width: 40px;
    height: 4px;
    margin: 0 auto 6px;
    border-radius: 2px;
    background: var(--边框颜色);
  }
  .guide-sheet > header {
    display: flex;
    align-items: center;
    justify-content: space-between;
    min-height: 44px;
    margin: 0 -10px 8px 0;
  }
  .guide-sheet h2 {
    font-size: var(--字号-标题);
    line-height: var(--行高-紧凑);
  }
  .guide-choice {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: 12px;
    min-height: 50px;
    padding: 8px 14px;
    border: 1.5px solid var(--边框颜色);
    border-radius: 16px;
    background: none;
    font: inherit;
    text-align: end;
    cursor: pointer;
  }
  .guide-choice strong {
    flex: none;
  }
  .guide-choice[aria-pressed="true"] {
    border-color: var(--主色调);
    background: var(--主色调-极淡);
  }
  .guide-flow-page {
    display: flex;
    flex-direction: column;
    height: 100%;
    background: var(--背景颜色);
  }
  .guide-flow-page > header {
    display: grid;
    gap: 8px;
    padding: calc(var(--安全区顶部) + 12px) 20px 12px;
  }
  .guide-flow-page > header > button {
    margin-left: -12px;
  }
  .guide-flow-page > header > h1 {
    font-size: 24px;
    line-height: var(--行高-紧凑);
  }
  .guide-flow-page > main {
    flex: 1;
    min-height: 0;
    padding: 4px 20px 20px;
    overflow-y: auto;
  }
  .guide-flow-page > footer {
    padding: 12px 20px calc(var(--安全区底部) + 12px);
    border-top: 1px solid var(--柔和卡片边框);
  }
`;

/**
 * Makes a new element on every call and doesn't attach it; the rules take effect once the caller
 * puts it into a document or shadow root, and adding it twice there just repeats them. The deck
 * layout needs a parent with a definite height, because .deck and the cards inside it take their
 * height in percent. Leave .deck-foot and .deck-above without any child, even white space, when
 * there is nothing to show: they collapse through :empty, and otherwise their padding stays.
 */
export const 创建说明书样式 = (): HTMLStyleElement => 创建元素('style', { textContent: 说明书样式 });
