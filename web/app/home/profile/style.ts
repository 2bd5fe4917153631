/*
 * Holds the look of a profile page as one css value, from the page shell through cards, tiles and
 * form fields to full-screen details and dialogs. Colours, spacing, type sizes and radii mostly
 * come from custom properties set elsewhere, while fixed pixel values cover the layout. The input
 * and select rules are not written out: two helpers receive a selector and their result is pasted
 * into the middle of the sheet. That position matters, because the .profile-choice rules after it
 * adjust what the helpers produced. Some states are driven by markup alone, through aria-busy,
 * aria-pressed, :disabled and :empty.
 */
import { css } from '../../../toolkit/base';
import { 选择框样式 } from '../../shell/kit/controls-style';
import { 输入框样式 } from '../../shell/kit/field-style';

/**
 * Keep the helper rules above the .profile-choice ones: :is() over two classes weighs as one
 * class, so at equal weight the later rule wins. Columns use minmax(0, 1fr) so long text shrinks
 * instead of widening them. The busy avatar becomes position: relative so its 24px spinner, with
 * inset 0 and auto margins, centres in it. An empty .profile-note is hidden because an empty grid
 * child would still add a gap. On the dialog canvas, touch-action: none leaves drags to scripts.
 * Dialog cards take min(100%, 440px): a 360px screen less 20px padding per side gives 320px.
 */
export const 个人页样式 = css`
  :host {
    display: block;
    min-height: 100%;
    background: var(--个人页背景图), var(--背景颜色);
    background-repeat: no-repeat;
    color: var(--文字颜色);
  }
  h1,
  h2,
  p {
    margin: 0;
  }
  h2 {
    font-size: var(--字号-强调);
  }
  .profile-page {
    max-width: 480px;
    margin: 0 auto;
    padding: calc(var(--安全区顶部) + 20px) 16px calc(var(--主页面下内边距) + 20px);
  }
  .profile-page,
  .profile-form,
  .profile-detail-column {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: var(--间距-3);
  }
  .profile-corner {
    position: absolute;
    top: calc(var(--安全区顶部) + 20px);
    right: 16px;
  }
  .profile-head {
    display: flex;
    align-items: center;
    gap: 14px;
    margin-bottom: var(--间距-1);
  }
  .profile-head h1 {
    flex: 1;
    min-width: 0;
    font-size: var(--字号-页题);
    line-height: 1.25;
  }
  .profile-name {
    display: flex;
    align-items: center;
    gap: 6px;
    min-height: 44px;
    padding: 0;
    border: 0;
    border-radius: var(--圆角-小);
    background: none;
    color: inherit;
    text-align: left;
  }
  .profile-name svg {
    color: var(--次要文字颜色);
  }
  .profile-avatar,
  .profile-avatar:disabled {
    flex: none;
    width: 68px;
    height: 68px;
    padding: 0;
    overflow: hidden;
    border: 3px solid var(--实色卡片背景);
    border-radius: 50%;
    background: var(--头像圆底颜色);
  }
  .profile-avatar[aria-busy="true"] {
    position: relative;
  }
  .profile-avatar[aria-busy="true"] img {
    opacity: 0.45;
  }
  .profile-avatar .kit-spinner {
    position: absolute;
    inset: 0;
    width: 24px;
    height: 24px;
    margin: auto;
    color: var(--主色调);
  }
  .profile-avatar img {
    width: 100%;
    height: 100%;
    object-fit: cover;
  }
  .profile-note {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .profile-note a {
    color: inherit;
  }
  .profile-note:empty {
    display: none;
  }
  .profile-pair + .profile-note {
    margin-top: 10px;
  }
  .profile-card-head {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: var(--间距-2);
    min-height: 32px;
    margin-bottom: var(--间距-2);
  }
  .profile-card-head button {
    flex: none;
  }
  .profile-pair {
    display: grid;
    grid-template-columns: repeat(2, minmax(0, 1fr));
    gap: var(--间距-2);
  }
  .profile-tile {
    display: grid;
    gap: 2px;
    padding: 10px 14px;
    border: 0;
    border-radius: var(--圆角-中);
    background: var(--次要背景颜色);
    color: inherit;
    text-align: left;
  }
  .profile-tile small {
    display: flex;
    align-items: center;
    gap: 5px;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .profile-tile b {
    font-size: var(--字号-强调);
  }
  .profile-rows {
    padding-top: var(--间距-1);
    padding-bottom: var(--间距-1);
  }
  .profile-rows .kit-row > svg {
    color: var(--主色调);
  }
  /* 行自己够高，卡片底下不用再空一截。 */
  .profile-page .kit-card:not(.profile-rows) > .kit-row:last-child {
    margin-bottom: -10px;
  }
  .profile-danger,
  .profile-rows .profile-danger > svg {
    color: var(--错误前景);
  }
  .profile-notice {
    display: grid;
    gap: var(--间距-2);
    background: var(--强调背景颜色);
  }
  .profile-centered {
    display: grid;
    justify-items: center;
    gap: var(--间距-2);
    text-align: center;
  }

  .profile-skin {
    display: grid;
    grid-template-columns: minmax(0, 1fr) 108px;
    align-items: center;
    gap: var(--间距-2);
    background: linear-gradient(120deg, var(--强调背景颜色), var(--首页解锁背景));
  }
  .profile-skin > div {
    display: grid;
    justify-items: start;
    gap: var(--间距-2);
  }
  .profile-skin h2 {
    font-size: var(--字号-标题);
    line-height: 1.3;
  }
  .profile-skin img {
    width: 108px;
  }
  .profile-skin .kit-chip,
  .profile-skin .kit-secondary {
    background: var(--实色卡片背景);
  }
  .profile-wrap {
    display: flex;
    flex-wrap: wrap;
    gap: 6px;
  }

  .profile-field {
    display: grid;
    gap: 4px;
  }
  .profile-field > span {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    font-weight: 600;
  }
  /* 记号 .profile-input */
  ${输入框样式(':is(.profile-input, .profile-choice)')}
  ${选择框样式('select.profile-input')}
  .profile-choice {
    text-align: left;
  }
  .profile-choice[aria-pressed="true"] {
    border-color: var(--主色调);
    background: var(--强调背景颜色);
    font-weight: 700;
  }
  .profile-wrap .profile-choice {
    width: auto;
    min-height: 40px;
    padding: 6px 14px;
    font-size: var(--字号-正文);
  }
  .profile-check {
    display: flex;
    align-items: center;
    gap: var(--间距-2);
    min-height: 32px;
  }
  .profile-check input {
    flex: none;
    width: 20px;
    height: 20px;
    margin: 0;
  }

  .profile-detail {
    position: fixed;
    inset: 0;
    z-index: var(--层级-弹层);
    overflow-y: auto;
    overscroll-behavior: contain;
    background: var(--背景颜色);
  }
  .profile-report {
    height: 100%;
  }
  .profile-detail-column {
    max-width: 480px;
    margin: 0 auto;
    padding: calc(var(--安全区顶部) + 4px) 16px calc(var(--安全区底部) + max(24px, var(--常驻提示到)));
  }
  .profile-detail .kit-top-bar {
    margin: 0 -8px;
  }
  .profile-dialog {
    position: fixed;
    inset: 0;
    display: grid;
    place-items: center;
    padding: 20px;
    overflow-y: auto;
    background: rgba(0, 0, 0, 0.42);
  }
  .profile-dialog-card {
    display: grid;
    gap: var(--间距-3);
    width: min(100%, 440px);
    padding: 20px;
    border-radius: var(--圆角-大);
    background: var(--实色卡片背景);
    color: var(--文字颜色);
  }
  .profile-dialog-card canvas {
    justify-self: center;
    width: min(100%, 280px);
    border-radius: 50%;
    touch-action: none;
    cursor: grab;
  }
  .profile-dialog-card input {
    accent-color: var(--主色调);
  }
`;
