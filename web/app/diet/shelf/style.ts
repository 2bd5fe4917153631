/*
 * Lays out and colours the gear shelf pages: header, tabs, card grid, empty state, used items,
 * detail view and sticky footer. The rules work inside a shadow root, where :host paints the page
 * background and .gear-page is a centred column at most 480px wide. State comes from attributes
 * rather than extra classes: aria-pressed fills tabs and check circles, aria-busy spins a circle,
 * data-level picks the caution or warning colours, and aria-expanded or open turns an arrow.
 * Colours, and many sizes and gaps, come from custom properties.
 */
import { css } from '../../../toolkit/base';

/**
 * Several rules depend on each other. The footer's auto top margin pushes it to the bottom of a
 * short page, and its -16px sides cancel the page padding. The page's zero margin for h1, h2, h3
 * and p outranks a margin set through one class. Titles get three lines only because their clamp
 * follows the shared two-line rule. A check's circle and icon share one grid cell, so they
 * overlap. The scrim and menu have the same z-index, so the menu must come later in the DOM to
 * stay clickable. Scroll margins keep buttons 70px and 130px from the edges when scrolled into
 * view.
 */
export const 装备页样式 = css`
  /* 记号 .gear-primary .gear-secondary .gear-usage .gear-used-list .gear-used-row .gear-used-text */
  :host {
    display: block;
    background: var(--装备页面背景);
  }
  .gear-page {
    display: flex;
    flex-direction: column;
    gap: var(--间距-3);
    max-width: 480px;
    min-height: var(--主页面可用高度);
    margin: 0 auto;
    padding: calc(var(--安全区顶部) + 10px) 16px 0;
  }
  .gear-page :is(h1, h2, h3, p) {
    margin: 0;
  }
  :is(.gear-card, .gear-section, .gear-used-group) :is(button, summary) {
    scroll-margin: 70px 0 130px;
  }

  .gear-header {
    display: grid;
    grid-template-columns: auto 1fr auto;
    align-items: center;
    margin-left: -12px;
  }
  .gear-header h1 {
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    font-weight: 600;
  }
  .gear-shelf-art {
    position: relative;
    display: flex;
    align-items: flex-end;
    padding: 0 6px;
  }
  .gear-shelf-art::before {
    content: "";
    position: absolute;
    inset: auto 0 0;
    height: 7px;
    border-radius: 4px;
    background: var(--装备选中胶囊);
  }
  .gear-shelf-art img {
    position: relative;
    width: 38px;
    height: 38px;
    margin: 0 -4px 3px;
    object-fit: contain;
  }
  .gear-shelf-art img:nth-child(3) {
    width: 68px;
    height: 68px;
    margin-bottom: 0;
  }

  .gear-tabs {
    display: grid;
    grid-template-columns: 1fr 1fr;
    gap: 4px;
    padding: 4px;
    border-radius: 999px;
    background: var(--实色卡片背景);
  }
  .gear-tabs button {
    min-height: 40px;
    border: 0;
    border-radius: 999px;
    background: transparent;
    color: var(--次要文字颜色);
    font-size: var(--字号-舒展);
    font-weight: 700;
  }
  .gear-tabs [aria-pressed="true"] {
    background: var(--装备选中胶囊);
    color: var(--装备选中文字);
  }

  .gear-notice {
    display: flex;
    align-items: center;
    justify-content: space-between;
    padding: 4px 0 4px 14px;
    border-radius: var(--圆角-中);
    font-size: var(--字号-说明);
    line-height: var(--行高-紧凑);
  }
  .gear-notice .kit-button {
    flex: none;
    min-height: 44px;
    color: inherit;
    font-weight: 800;
  }
  .gear-notice-amber,
  [data-level="caution"] {
    background: var(--提示警告底);
    color: var(--提示警告图标);
  }
  .gear-notice-red,
  [data-level="warning"] {
    background: var(--提示出错底);
    color: var(--错误前景);
  }

  .gear-grid {
    display: grid;
    grid-template-columns: repeat(2, minmax(0, 1fr));
    gap: var(--间距-3);
  }
  .gear-card {
    position: relative;
    display: flex;
    flex-direction: column;
    padding: 0;
  }
  .gear-card[data-protocol-target] {
    border-color: var(--主色调);
    box-shadow: 0 0 0 2px var(--主色调);
  }
  .gear-card-open {
    display: flex;
    flex: 1;
    flex-direction: column;
    padding: 8px 8px 12px;
    border: 0;
    border-radius: inherit;
    background: transparent;
    color: inherit;
    text-align: left;
  }
  .gear-image,
  .gear-detail-photo {
    width: 100%;
    aspect-ratio: 5 / 4;
    min-height: 0;
    border-radius: var(--圆角-中);
    background: var(--装备选中背景);
    object-fit: cover;
  }
  .gear-image-empty {
    display: flex;
    flex-direction: column;
    align-items: center;
    justify-content: center;
    gap: 2px;
    color: var(--装备选中文字);
  }
  .gear-image-empty img {
    width: 56px;
    height: 56px;
  }
  .gear-image-empty small {
    font-size: var(--字号-微);
  }
  .gear-card-title,
  .gear-card-role {
    display: -webkit-box;
    padding: 0 6px;
    overflow: hidden;
    -webkit-box-orient: vertical;
    -webkit-line-clamp: 2;
    line-height: var(--行高-紧凑);
  }
  .gear-card-title {
    -webkit-line-clamp: 3;
    margin: 10px 0 3px;
    font-weight: 700;
  }
  .gear-card-role {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .gear-card-dot {
    position: absolute;
    top: 20px;
    left: 18px;
    width: 10px;
    height: 10px;
    border-radius: 50%;
    background: var(--警告颜色);
    box-shadow: 0 0 0 2px var(--实色卡片背景);
  }
  .gear-check {
    position: absolute;
    top: 6px;
    right: 6px;
    color: var(--占位文字);
  }
  .gear-check::before,
  .gear-check svg {
    grid-area: 1 / 1;
  }
  .gear-check::before {
    content: "";
    width: 28px;
    height: 28px;
    border: 2px solid var(--装备选中胶囊);
    border-radius: 50%;
    background: var(--实色卡片背景);
  }
  .gear-check svg {
    position: relative;
    opacity: 0.45;
  }
  .gear-check[aria-pressed="true"]::before {
    border-color: var(--主色调);
    background: var(--主色调);
  }
  .gear-check[aria-pressed="true"] svg {
    color: var(--主色调文字);
    opacity: 1;
  }
  .gear-check[aria-busy="true"]::before {
    border-color: var(--主色调) var(--装备选中胶囊) var(--装备选中胶囊);
    animation: kit-spin 800ms linear infinite;
  }
  .gear-card-actions {
    display: grid;
    margin-top: -4px;
    padding: 0 8px 8px;
  }
  .gear-warning {
    min-height: 32px;
    padding: 4px 6px;
    border: 0;
    border-radius: var(--圆角-中);
    font-size: var(--字号-小);
    font-weight: 700;
  }

  .gear-pending {
    display: grid;
    grid-template-columns: 54px minmax(0, 1fr);
    gap: var(--间距-3);
    padding: var(--间距-3);
    border: 1.5px dashed var(--强调颜色);
    border-radius: var(--圆角-大);
    overflow-wrap: anywhere;
  }
  .gear-pending img {
    width: 54px;
    height: 54px;
    border-radius: var(--圆角-中);
    object-fit: cover;
  }
  .gear-pending p {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .gear-pending-actions {
    display: flex;
    margin-top: var(--间距-2);
  }

  .gear-empty {
    display: grid;
    flex: 1;
    align-content: center;
    gap: var(--间距-2);
    padding: var(--间距-4);
    text-align: center;
  }
  .gear-empty h2 {
    font-size: var(--字号-标题);
  }
  .gear-empty p {
    justify-self: center;
    max-width: 19em;
    color: var(--次要文字颜色);
  }
  .gear-empty-illustration {
    display: flex;
    justify-content: center;
    gap: var(--间距-4);
    margin-bottom: var(--间距-5);
  }
  .gear-empty-illustration button {
    display: grid;
    place-content: center;
    justify-items: center;
    gap: var(--间距-2);
    width: 120px;
    height: 136px;
    border: 1.5px dashed var(--强调颜色);
    border-radius: var(--圆角-大);
    background: var(--实色卡片背景);
    color: var(--装备选中文字);
    font-size: var(--字号-说明);
    font-weight: 700;
    rotate: -4deg;
  }
  .gear-empty-illustration button:last-child {
    border-color: transparent;
    background: var(--装备选中胶囊);
    rotate: 4deg;
  }

  .gear-used-toggle {
    justify-content: space-between;
    color: var(--次要文字颜色);
    font-weight: 700;
  }
  .gear-used-toggle[aria-expanded="true"] svg,
  .gear-pairing[open] summary svg {
    rotate: 180deg;
  }
  .gear-used-thumb {
    flex: none;
    width: 52px;
    filter: saturate(0.4);
  }
  .gear-used-thumb .gear-image {
    aspect-ratio: 1;
  }
  .gear-used-thumb .gear-image-empty img {
    width: 36px;
    height: 36px;
  }
  .gear-used-thumb small {
    display: none;
  }

  .gear-footer {
    position: sticky;
    bottom: 0;
    z-index: var(--层级-抬起);
    display: grid;
    gap: 6px;
    margin: auto -16px 0;
    padding: 18px 16px calc(var(--安全区底部) + 12px);
    background: linear-gradient(transparent, var(--装备页面背景) 14px);
    text-align: center;
  }
  .gear-footer small {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .gear-footer .kit-secondary,
  .gear-use[aria-pressed="true"] {
    background: var(--装备选中胶囊);
    color: var(--装备选中文字);
  }
  .gear-buttons {
    display: flex;
    gap: var(--间距-2);
  }
  .gear-buttons > * {
    flex: 1;
  }
  .gear-use {
    flex: 2;
  }

  .gear-detail-bar {
    position: relative;
    margin: 0 -12px;
  }
  .gear-detail-bar .kit-button {
    padding-inline: 8px;
    white-space: nowrap;
  }
  .gear-manage-scrim {
    position: fixed;
    inset: 0;
    z-index: var(--层级-弹层);
    width: 100%;
    border: 0;
    background: transparent;
    cursor: default;
  }
  .gear-manage-menu {
    position: absolute;
    top: 100%;
    right: 12px;
    z-index: var(--层级-弹层);
    display: grid;
    min-width: 168px;
    padding: 6px;
    border: 1px solid var(--边框颜色);
    border-radius: var(--圆角-大);
    background: var(--实色卡片背景);
    box-shadow: var(--深阴影);
  }
  .gear-manage-menu button {
    padding-inline: 14px;
    font-weight: 600;
  }
  .gear-manage-menu .gear-manage-danger {
    color: var(--错误前景);
  }
  .gear-detail {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: var(--间距-3);
  }
  .gear-detail-photo {
    justify-self: center;
    width: min(54vw, 26vh, 240px);
    aspect-ratio: 1;
    border-radius: 28px;
  }
  .gear-detail-photo img {
    width: 50%;
    height: 50%;
  }
  .gear-detail-name {
    display: grid;
    justify-items: center;
    gap: var(--间距-1);
    margin-bottom: var(--间距-1);
    text-align: center;
  }
  .gear-detail-name h2 {
    font-size: var(--字号-页题);
    line-height: var(--行高-紧凑);
  }
  .gear-detail-name p {
    color: var(--次要文字颜色);
  }
  .gear-section,
  .gear-section .gear-field {
    display: grid;
    gap: var(--间距-2);
  }
  .gear-section h3,
  .gear-section .gear-field {
    font-size: var(--字号-正文);
    font-weight: 700;
  }
  .gear-section > p {
    color: var(--次要文字颜色);
    white-space: pre-line;
  }
  .gear-section > .gear-ingredients {
    color: var(--主色调);
    font-size: var(--字号-说明);
  }
  .gear-section > .gear-disclaimer {
    font-size: var(--字号-微);
  }
  .gear-section summary {
    cursor: pointer;
  }
  .gear-all-ingredients {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .gear-all-ingredients summary {
    padding: 4px 0;
  }
  .gear-pairing {
    padding: 0 12px;
    border-radius: var(--圆角-中);
    font-size: var(--字号-说明);
  }
  .gear-pairing summary {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: var(--间距-2);
    min-height: 44px;
    font-size: var(--字号-正文);
    font-weight: 700;
    list-style: none;
  }
  .gear-pairing summary::-webkit-details-marker {
    display: none;
  }
  .gear-pairing small {
    display: block;
    padding: 8px 0 12px;
    color: var(--次要文字颜色);
    font-size: var(--字号-微);
  }
`;
