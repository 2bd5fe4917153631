import { css } from '../../../toolkit/base';

/** 首页和教学里照着它搭的那一页共用。 */
export const 首页样式 = css`
  /* 记号 .home-ready-open .home-plan-primary .home-onboarding-clickable .home-week .home-box-vorbel .home-box-plain-bubble .home-box-status-row */
  .home-page {
    display: flex;
    flex-direction: column;
    gap: 14px;
    padding: calc(14px + var(--安全区顶部)) 20px calc(20px + var(--主页面下内边距)) !important;
  }
  .home-header {
    display: grid;
    grid-template-columns: minmax(0, 1fr) auto;
    gap: 4px 8px;
    align-items: center;
  }
  .home-tools {
    display: flex;
    margin-right: -10px;
    color: var(--首页次要文字);
  }
  .home-tools button {
    position: relative;
  }
  .home-badge {
    position: absolute;
    top: 3px;
    right: 3px;
    min-width: 16px;
    height: 16px;
    padding: 0 4px;
    border-radius: 999px;
    background: var(--危险按钮背景);
    color: var(--危险按钮文字);
    font-size: var(--字号-微);
    font-weight: 700;
    line-height: 16px;
  }
  .home-badge:empty {
    top: 8px;
    right: 8px;
    min-width: 10px;
    height: 10px;
  }
  .home-greeting {
    display: flex;
    grid-column: 1 / -1;
    gap: 4px 10px;
    align-items: baseline;
    justify-content: space-between;
  }
  .home-greeting h1 {
    min-width: 0;
    margin: 0;
    color: var(--首页标题);
    font-size: var(--字号-大题);
    line-height: 1.25;
  }
  .home-greeting time {
    flex: none;
    color: var(--首页问候文字);
    font-size: var(--字号-说明);
  }
  .home-avatar-area [data-toxic-mode] {
    position: absolute;
    top: 0;
    left: 112px;
  }
  .home-page .home-chat-caption[data-balanced] {
    max-width: none;
  }
  .home-protocol-area {
    display: flex;
    flex-direction: column;
    gap: 12px;
  }
  .home-placeholder,
  .home-onboarding {
    width: 100%;
    min-height: 156px;
    border: 1px solid var(--首页卡片边框);
    border-radius: 24px;
    background: var(--首页协议卡片);
  }
  .home-onboarding {
    display: grid;
    gap: 6px;
    align-content: start;
    padding: 16px;
    box-shadow: var(--首页卡片阴影);
    color: var(--首页次要文字);
    font-size: var(--字号-说明);
    line-height: var(--行高-正文);
    text-align: left;
  }
  .home-card-heading {
    display: flex;
    gap: 8px;
    align-items: center;
    justify-content: space-between;
    font-weight: 700;
  }
  .home-card-heading > :first-child,
  .home-card-title {
    color: var(--首页标题);
    font-size: var(--字号-强调);
    font-weight: 700;
    line-height: 1.35;
  }
  [role="status"] > .home-card-heading > :first-child {
    color: inherit;
    font-size: inherit;
  }
  .home-card-heading .kit-chip {
    flex: none;
    background: var(--首页打卡背景);
    color: var(--首页打卡文字);
  }
  .home-card-actions {
    display: flex;
    flex-wrap: wrap;
    gap: 8px;
    margin-top: 6px;
  }
  .home-card-actions > * {
    flex: 1 1 auto;
    font-size: var(--字号-正文);
  }
  .home-card-busy {
    height: 4px;
    margin-top: 6px;
    border-radius: 999px;
    background: linear-gradient(90deg, var(--轨道颜色) 30%, var(--主色调), var(--轨道颜色) 70%) 0 0 / 200% 100%;
    animation: vorbel-shimmer 1.4s linear infinite;
  }
  .home-gift-line {
    display: flex;
    gap: 6px;
    align-items: center;
    color: var(--首页强调);
    font-weight: 700;
  }
  .home-steps {
    display: grid;
    grid-auto-columns: minmax(0, 1fr);
    grid-auto-flow: column;
    gap: 6px;
    margin-top: 6px;
    font-size: var(--字号-小);
    line-height: 1.25;
    text-align: center;
  }
  .home-steps > ::before {
    content: "";
    display: block;
    height: 5px;
    margin-bottom: 6px;
    border-radius: 999px;
    background: var(--轨道颜色);
  }
  .home-steps > [data-complete="true"]::before {
    background: var(--首页强调);
  }
  .home-guide-vorbel,
  .home-lone-vorbel {
    display: flex;
    gap: 14px;
    align-items: center;
    min-height: 64px;
    margin: -2px 0;
    padding-left: 6px;
  }
  :host([data-gifting]) .home-guide-vorbel {
    visibility: hidden;
  }
  .home-guide-vorbel > img,
  .home-lone-vorbel > img,
  .home-box-hit img {
    display: block;
    width: 64px;
    height: 64px;
    object-fit: contain;
  }
  .home-box-hit {
    position: relative;
    flex: none;
    padding: 0;
    border: 0;
    border-radius: 50%;
    background: none;
  }
  .home-box-ring {
    position: absolute;
    inset: -4px;
    border: 2px solid var(--首页强调);
    border-radius: 50%;
    animation: home-ring 1500ms ease-out infinite;
  }
  .home-guide-bubble {
    position: relative;
    min-height: 40px;
    padding: 8px 14px;
    border: 1px solid var(--首页气泡边框);
    border-radius: 16px;
    background: var(--首页气泡);
    color: var(--首页气泡文字);
    font-size: var(--字号-说明);
    font-weight: 600;
    line-height: 1.4;
    text-align: left;
  }
  .home-guide-bubble::before {
    content: "";
    position: absolute;
    top: calc(50% - 5px);
    left: -6px;
    width: 10px;
    height: 10px;
    border: inherit;
    border-width: 0 0 1px 1px;
    background: inherit;
    rotate: 45deg;
  }
  .home-guide-vorbel:has(.home-box-peek) .home-guide-bubble:not(.home-box-peek) {
    display: none;
  }
  .home-box-status-bubble {
    display: flex;
    flex-wrap: wrap;
    gap: 0 10px;
    align-items: center;
    max-width: none !important;
  }
  .home-box-status-main {
    color: var(--首页强调);
    font-weight: 700;
  }
  .home-box-status-sub {
    color: var(--首页次要文字);
  }
  @keyframes home-ring {
    to {
      opacity: 0;
      scale: 1.25;
    }
  }
  .home-cards {
    display: grid;
    grid-template-columns: repeat(2, minmax(0, 1fr));
    gap: 12px;
  }
  .home-card {
    position: relative;
    display: grid;
    gap: 2px;
    align-content: start;
    min-height: 124px;
    padding: 14px;
    overflow: hidden;
    border: 1px solid var(--首页卡片边框);
    border-radius: 24px;
    background: var(--首页饮食卡片);
    box-shadow: var(--首页卡片阴影);
    color: var(--首页标题);
    text-align: left;
  }
  .home-card[data-focus="shelf"] {
    background: var(--首页装备卡片);
  }
  .home-card > span {
    position: relative;
    font-size: var(--字号-正文);
    font-weight: 700;
  }
  .home-card > span:nth-of-type(3) {
    max-width: calc(100% - 40px);
    color: var(--首页次要文字);
    font-size: var(--字号-小);
    font-weight: 400;
    line-height: 1.3;
  }
  .home-card b {
    font-size: var(--字号-大题);
    line-height: 1.3;
  }
  .home-card > img {
    position: absolute;
    right: 8px;
    bottom: 6px;
    width: 48px;
    height: 48px;
  }
  .home-card-photos {
    position: absolute;
    right: 10px;
    bottom: 10px;
    width: 40px;
    height: 40px;
    border-radius: 14px;
    background: var(--轨道颜色);
    box-shadow: 0 0 0 2px var(--首页气泡);
  }
  /* 上面没有字，不要那层影子。 */
  .home-card-photos span {
    display: none;
  }
  .home-card-photos > * {
    transition: opacity 600ms;
  }
  .home-uv {
    display: grid;
    grid-template-columns: 44px 1fr;
    column-gap: 10px;
    padding: 12px 14px;
    color: var(--首页次要文字);
    font-size: var(--字号-说明);
  }
  .home-uv img {
    grid-row: span 2;
    align-self: center;
    width: 44px;
    height: 44px;
  }
  .home-uv b {
    color: var(--首页标题);
    font-size: var(--字号-正文);
  }
  .home-page :is(.home-card, .home-onboarding, .home-week):focus-visible {
    box-shadow: var(--聚焦环);
  }
  @media (max-height: 700px) {
    .home-page {
      gap: 8px;
      padding-top: calc(4px + var(--安全区顶部)) !important;
    }
    .home-header {
      row-gap: 0;
    }
    .home-greeting h1 {
      font-size: var(--字号-页题);
    }
    .home-page .home-chat-avatar {
      width: 96px;
      height: 96px;
    }
    .home-avatar-area [data-toxic-mode] {
      left: 74px;
    }
    .home-page .home-chat-hint {
      right: -16px;
    }
    /* 抱盒的绒豆和它的两行话，也要露在底栏上面。 */
    .home-page .home-week {
      gap: 10px;
      padding: 12px 16px;
    }
  }
`;
