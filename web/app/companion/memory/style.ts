/*
 * Joins three CSS strings into one style element for the memory pages: the page frame, the two
 * ways of viewing memories, and the dialogs. The `:host(...)` rules apply when that element sits
 * in the shadow root of the memory page or of a practice session, which lets both share the same
 * look. View code drives the changing parts through attributes and custom properties, such as
 * `data-far` and `--名牌字号`, so renaming one of these here means renaming it in the code that sets
 * it.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { 选择框样式 } from '../../shell/kit/controls-style';

/**
 * Page frame. The tab highlight is a `::before` covering the left half; `translateX(100%)` moves
 * it by its own width onto the right half, which works because the two grid columns are equal. The
 * buttons are positioned too, so they paint above it. The paragraph under the title has a 100%
 * basis and therefore wraps onto its own row. `minmax(0, 1fr)` in the view lets a tall or wide
 * child shrink instead of stretching the page. The undo slot uses `display: contents`, so it makes
 * no box and takes no room in the layout.
 */
const 页面 = css`
  /* 记号 .memory-add-symbol */
  :host(vorbel-memory-page) {
    background: var(--记忆背景);
  }
  /* 新版页面样式会把宿主改成 block，那样练习的底栏就被挤出了屏幕。 */
  :host(vorbel-practice-session) {
    display: grid;
    background: var(--记忆背景);
  }
  .memory-waiting {
    position: relative;
    background: var(--背景颜色);
  }
  .memory-waiting > .kit-top-bar {
    position: absolute;
    inset: calc(14px + var(--安全区顶部)) 5px auto;
  }
  .memory-page {
    background: url(${素材地址('记忆宇宙', '星空')}), var(--记忆背景);
    color: var(--记忆陪伴气泡文字);
    --聚焦环: 0 0 0 2px var(--记忆标签文字);
  }
  .memory-page .design-heading {
    align-items: start;
    gap: 0;
  }
  .memory-page .design-heading > .kit-icon-button {
    margin-left: -10px;
  }
  /* 字大、屏窄时，标签自己占一行。 */
  .memory-title {
    display: flex;
    flex: 1;
    flex-wrap: wrap;
    align-items: center;
    column-gap: var(--间距-2);
    min-width: 0;
  }
  .memory-title h1 {
    flex: 1 0 auto;
  }
  .memory-page .memory-title p {
    flex: 1 0 100%;
    margin: 0;
    color: var(--记忆页面次要文字);
  }
  .memory-tabs {
    position: relative;
    display: grid;
    flex: none;
    grid-template-columns: 1fr 1fr;
    margin: 3px 0;
    border-radius: 999px;
    background: var(--记忆标签背景);
  }
  .memory-tabs::before {
    content: "";
    position: absolute;
    inset: 0 50% 0 0;
    border-radius: inherit;
    background: var(--记忆选中标签背景);
    transition: transform 220ms ease;
  }
  .memory-tabs[data-last-active="true"]::before {
    transform: translateX(100%);
  }
  .memory-tabs button {
    position: relative;
    min-height: 38px;
    padding: 0 10px;
    border: 0;
    border-radius: inherit;
    background: none;
    color: var(--记忆标签文字);
    font-size: var(--字号-说明);
    font-weight: 600;
    white-space: nowrap;
  }
  .memory-tabs button:lang(zh) {
    padding: 0 16px;
  }
  .memory-tabs button:lang(en) {
    padding: 0 7px;
    font-size: var(--字号-小);
  }
  .memory-tabs [aria-pressed="true"] {
    color: var(--记忆标签当前文字);
  }
  .memory-page .memory-equipment {
    margin: 6px 0 0 10px;
    background: var(--记忆标签背景);
  }
  .memory-view {
    display: grid;
    grid-template: minmax(0, 1fr) / minmax(0, 1fr);
  }
  .memory-avatar {
    width: 84px;
    height: 84px;
    border: 2px solid var(--记忆星团边框);
    border-radius: 50%;
    background: var(--记忆选中标签背景);
    box-shadow: var(--记忆星团阴影);
    object-fit: cover;
  }
  .memory-companion {
    display: flex;
    align-items: center;
    gap: var(--间距-1);
    padding-bottom: calc(8px + var(--安全区底部));
  }
  .memory-companion > img {
    flex: none;
    width: 92px;
    height: 92px;
    margin-left: -8px;
  }
  .memory-companion > div {
    display: flex;
    flex: 1;
    flex-wrap: wrap;
    align-items: end;
    gap: 6px;
    min-width: 0;
  }
  .memory-companion-bubble,
  .memory-companion-aside {
    margin: 0;
    padding: 7px 11px;
    border: 1px solid var(--记忆陪伴气泡边框);
    border-radius: 16px 16px 16px 4px;
    background: var(--记忆陪伴气泡背景);
    font-size: var(--字号-说明);
    line-height: var(--行高-紧凑);
    white-space: pre-line;
  }
  .memory-companion-aside {
    padding: 5px 9px;
    border-radius: 12px;
    background: var(--记忆陪伴气泡次背景);
    font-size: var(--字号-微);
  }
  .memory-add {
    display: grid;
    flex: none;
    place-items: center;
    width: 48px;
    height: 48px;
    padding: 0;
    border: 0;
    border-radius: 50%;
    background: var(--记忆陪伴气泡文字);
    color: var(--记忆陪伴气泡背景);
    box-shadow: var(--记忆星团阴影);
  }
  .memory-undo-slot {
    display: contents;
  }
  .memory-undo {
    position: absolute;
    inset: auto 15px calc(124px + var(--安全区底部));
    z-index: var(--层级-吸顶);
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: var(--间距-3);
    min-height: 56px;
    padding: var(--间距-2) 10px var(--间距-2) var(--间距-4);
    border-radius: var(--圆角-大);
    background: var(--实色卡片背景);
    box-shadow: var(--深阴影);
    color: var(--文字颜色);
    font-size: var(--字号-正文);
  }
  .memory-undo button {
    flex: none;
  }
`;

/**
 * The universe and the thoughts list. The pan content starts at the centre of the viewport, so
 * planet offsets count from there and images are pulled back by half their size. Rings and planet
 * children ignore the pointer, leaving presses to the planet button. A name takes the smaller of
 * the zoom-based size and its own `--最大字号`. Far out, names turn transparent but keep their space.
 * Browsers without `overflow: clip` drop that line and keep `hidden`. The ring of an important
 * planet has a transparent top edge, so it seems to pass behind.
 */
const 两种看法 = css`
  .memory-universe {
    position: relative;
    height: 100%;
    margin: 0 -15px;
  }
  .memory-pan-zoom {
    position: absolute;
    inset: 0;
    overflow: hidden;
    overflow: clip;
    cursor: grab;
    touch-action: none;
    -webkit-user-select: none;
    user-select: none;
    -webkit-touch-callout: none;
  }
  .memory-pan-content {
    position: absolute;
    top: 50%;
    left: 50%;
  }
  .memory-pan-content > img {
    position: absolute;
    max-width: none;
    transform: translate(-50%, -50%);
  }
  .memory-orbit-ring,
  .memory-planet > * {
    pointer-events: none;
  }
  .memory-planet,
  .memory-ghost {
    position: absolute;
    display: grid;
    justify-items: center;
    padding: 0;
    border: 0;
    border-radius: 14px;
    background: none;
    color: inherit;
  }
  :is(.memory-planet, .memory-ghost) span {
    display: -webkit-box;
    max-width: min(100%, 96px);
    overflow: hidden;
    font-size: min(var(--名牌字号, var(--字号-小)), var(--最大字号));
    line-height: 1.17;
    overflow-wrap: anywhere;
    text-align: center;
    text-shadow: var(--记忆文字阴影);
    text-wrap: balance;
    -webkit-box-orient: vertical;
    -webkit-line-clamp: 2;
  }
  .memory-planet[data-important]::after {
    content: "";
    position: absolute;
    top: 16px;
    left: calc(50% - 30px);
    width: 60px;
    height: 18px;
    border: 2.5px solid var(--记忆陪伴气泡文字);
    border-top-color: transparent;
    border-radius: 50%;
    opacity: 0.85;
    transform: rotate(-16deg);
  }
  [data-far] .memory-planet span {
    opacity: 0;
  }
  .memory-planet[data-lifted] {
    opacity: 0.2;
  }
  .memory-ghost {
    position: fixed;
    top: 0;
    left: 0;
    z-index: var(--层级-提示);
    pointer-events: none;
  }
  .memory-delete-zone {
    position: fixed;
    inset: 0 0 auto;
    z-index: var(--层级-弹层);
    display: grid;
    place-content: center;
    justify-items: center;
    gap: var(--间距-1);
    max-width: 480px;
    height: calc(108px + var(--安全区顶部));
    margin: 0 auto;
    padding-top: var(--安全区顶部);
    border-radius: 0 0 32px 32px;
    background: var(--提示出错底);
    color: var(--错误颜色);
    font-weight: 700;
    pointer-events: none;
    transition: background 120ms;
  }
  .memory-delete-zone[data-over] {
    background: var(--错误颜色);
    color: var(--错误文字);
  }
  .memory-zoom-controls {
    position: absolute;
    right: 15px;
    bottom: 6px;
    z-index: var(--层级-抬起);
    display: flex;
    border: 1px solid var(--记忆陪伴气泡边框);
    border-radius: 999px;
    background: var(--记忆陪伴气泡背景);
  }
  .memory-page:has(.memory-undo) .memory-zoom-controls {
    bottom: 92px;
  }
  .memory-hint {
    position: absolute;
    top: 10px;
    left: 50%;
    width: max-content;
    max-width: 90%;
    margin: 0;
    padding: 4px 14px;
    border-radius: 999px;
    background: var(--记忆陪伴气泡次背景);
    font-size: var(--字号-说明);
    pointer-events: none;
    transform: translateX(-50%);
  }
  .memory-hint:empty {
    padding: 0;
  }
  .memory-thoughts {
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: var(--间距-3);
    height: 100%;
    margin: 0 -15px;
    padding: var(--间距-5) 15px;
    overflow: hidden auto;
    mask-image: linear-gradient(transparent, #000 20px, #000 calc(100% - 20px), transparent);
  }
  .memory-thoughts > * {
    flex: none;
  }
  .memory-thoughts .memory-avatar {
    width: 64px;
    height: 64px;
  }
  .memory-cluster {
    width: 100%;
  }
  .memory-cluster h2,
  .memory-cluster > div {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    gap: var(--间距-2);
    margin: 0 0 var(--间距-1);
    font-size: var(--字号-标题);
  }
  .memory-cluster:nth-of-type(even) > * {
    flex-direction: row-reverse;
    text-align: right;
  }
  .memory-cluster small {
    display: block;
    color: var(--记忆页面次要文字);
    font-size: var(--字号-小);
    font-weight: 400;
  }
  .memory-thought {
    display: flex;
    align-items: center;
    gap: var(--间距-1);
    max-width: 100%;
    min-height: 38px;
    padding: 6px 14px;
    border: 1px solid var(--记忆陪伴气泡边框);
    border-radius: 19px;
    background: var(--记忆陪伴气泡背景);
    color: inherit;
    font-size: var(--字号-正文);
    text-align: left;
  }
`;

/**
 * Dialogs. The width is the layer minus 40px, so the 420px cap takes over from 460px upward. The
 * height is the smaller of two limits: with 600px available, 80vh gives 480 and the other gives
 * 576, so 480 wins and the rest scrolls. The select rules come after the shared input rule because
 * both selectors weigh the same and the later one wins. The remove button takes the error colour
 * only while enabled, so a disabled one does not look ready to press. `pre-line` keeps the line
 * breaks inside a memory's text.
 */
const 弹层 = css`
  .memory-layer {
    position: fixed;
    inset: 0;
    display: grid;
    place-items: center;
    background: var(--遮罩颜色);
  }
  .memory-dialog {
    width: calc(100% - 40px);
    max-width: 420px;
    max-height: min(80vh, 100% - 24px);
    padding: var(--间距-3) 20px 20px;
    border: 0;
    border-radius: var(--圆角-大);
    overflow-y: auto;
    background: var(--面板背景颜色);
    color: var(--文字颜色);
    box-shadow: var(--深阴影);
  }
  .memory-dialog-head {
    display: flex;
    align-items: center;
    justify-content: space-between;
    margin: 0 -12px var(--间距-2) 0;
  }
  .memory-dialog-head h2 {
    margin: 0;
    font-size: var(--字号-标题);
  }
  .memory-dialog-head button {
    flex: none;
    min-height: 44px;
  }
  .memory-text {
    margin: var(--间距-2) 0 var(--间距-4);
    font-size: var(--字号-强调);
    line-height: var(--行高-正文);
    white-space: pre-line;
  }
  .memory-note {
    margin: var(--间距-3) 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .memory-note[data-error],
  .memory-dialog .memory-remove:enabled {
    color: var(--错误颜色);
  }
  .memory-dialog .memory-how-to-delete {
    margin-bottom: 0;
    text-align: center;
  }
  .memory-dialog :is(input, select) {
    width: 100%;
    min-height: var(--控件高度);
    padding: 0 14px;
    border: 1px solid var(--边框颜色);
    border-radius: var(--圆角-中);
    background: var(--输入框背景);
    font-size: var(--字号-强调);
  }
  ${选择框样式('.memory-dialog select')}
  .memory-dialog :is(input, select):focus {
    border-color: var(--主色调);
    box-shadow: var(--聚焦环);
  }
  .memory-dialog ::placeholder {
    font-size: var(--字号-说明);
  }
  .memory-dialog select,
  .memory-remove {
    margin-top: 10px;
  }
`;

/** 放在 `新版页面样式` 之后。 */
export const 记忆页样式 = (): HTMLStyleElement => 创建元素('style', { textContent: 页面 + 两种看法 + 弹层 });
