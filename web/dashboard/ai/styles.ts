/*
 * Builds one stylesheet for the AI dashboard: avatars, the expandable user table, multi-column
 * browsing, message bubbles, folds and the step timeline. Most colours and gaps are custom
 * properties, so the sheet depends on a theme that defines them. State reaches the rules through
 * markup: the open class on a user row, the open attribute on a fold, aria-current on a list item
 * and data-role on a message. Two width breakpoints at the end rearrange the columns, the narrower
 * one overriding the wider.
 */
import { css } from '../../toolkit/base';

/**
 * Rule order matters: below 900px both media blocks match, and :nth-child(n) resets the placement
 * set by :nth-child(3) and :first-child only because it comes later with equal specificity. The
 * .two variant outranks plain .ai-columns, so the 1180px template leaves it at 300px plus one
 * column and the 900px block has to name it. Timeline dots are offset from the padding edge: 8px
 * wide at -4.5px puts their centre at -0.5px, the middle of the 1px border. The last step keeps
 * that border, only transparent, so its dot stays aligned.
 */
export const AI样式 = css`
  /* 记号 .off */
  .ai-avatar {
    display: inline-grid;
    flex: none;
    place-items: center;
    width: 26px;
    height: 26px;
    border-radius: 50%;
    background: var(--头像圆底颜色);
    color: var(--tab-激活文字);
    font-size: var(--字号-小);
    font-weight: 600;
  }
  .ai-avatar.large {
    width: 36px;
    height: 36px;
    font-size: 15px;
  }
  .ai-divider {
    align-self: stretch;
    border-left: 1px solid var(--边框颜色);
  }
  .ai-metrics {
    display: grid;
    grid-template-columns: repeat(auto-fit, minmax(140px, 1fr));
    gap: var(--间距-3);
  }
  .ai-user-row > :first-child {
    width: 32px;
    padding-right: 0;
  }
  .ai-user-row svg {
    display: block;
  }
  .ai-user-row.open svg,
  .ai-fold[open] > summary svg {
    transform: rotate(180deg);
  }
  .ai-user-row.open,
  .ai-expand-row {
    background: var(--柔和卡片背景);
  }
  .ai-expand-box {
    display: grid;
    gap: 6px;
    padding-left: var(--间距-6);
    white-space: normal;
  }
  .ai-turn-mini {
    display: grid;
    grid-template-columns: auto minmax(160px, 1fr) auto auto;
    align-items: center;
    gap: var(--间距-3);
  }
  .ai-columns {
    display: grid;
    grid-template-columns: 260px minmax(0, 1.3fr) minmax(0, 1fr);
    align-items: start;
    gap: var(--间距-3);
  }
  .ai-columns.two {
    grid-template-columns: 300px minmax(0, 1fr);
  }
  .ai-columns .ds-search {
    width: 100%;
  }
  .ai-list {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: 2px;
    max-height: 62vh;
    margin: -3px -8px;
    padding: 3px;
    overflow-y: auto;
  }
  .ai-item {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: 2px;
    padding: var(--间距-2);
    border: 0;
    border-radius: 10px;
    background: none;
    text-align: left;
  }
  .ai-item:hover {
    background: var(--悬浮背景颜色);
  }
  .ai-item[aria-current="true"] {
    background: var(--选中背景颜色);
  }
  .ai-message {
    display: grid;
    justify-items: start;
    gap: 4px;
  }
  .ai-bubble {
    max-width: 72ch;
    margin-left: 34px;
    padding: var(--间距-2) var(--间距-3);
    border-radius: 4px 14px 14px;
    background: var(--次要背景颜色);
    white-space: pre-wrap;
    overflow-wrap: anywhere;
  }
  .ai-message[data-role="assistant"] .ai-bubble {
    background: var(--首页聊天提示背景);
  }
  .ai-blocked {
    display: grid;
    gap: 4px;
    padding: 10px;
    border: 1px dashed var(--错误颜色);
    border-radius: 10px;
  }
  .ai-blocked .ai-bubble {
    margin: 0;
    background: var(--提示出错底);
  }
  .ai-fold {
    border: 1px solid var(--柔和卡片边框);
    border-radius: 10px;
  }
  .ai-fold > summary {
    padding: 6px 10px;
    border-radius: inherit;
    cursor: pointer;
    list-style: none;
  }
  .ai-fold > summary svg {
    margin-left: auto;
    color: var(--次要文字颜色);
  }
  .ai-fold > div {
    gap: 6px;
    padding: 0 10px 10px;
    overflow-wrap: anywhere;
  }
  .ai-pre {
    padding: var(--间距-2);
    border-radius: var(--圆角-小);
    background: var(--柔和卡片背景);
    font:
      12px / 1.5 ui-monospace,
      monospace;
    white-space: pre-wrap;
    overflow-wrap: anywhere;
  }
  .ai-steps {
    padding: 0 0 0 4px;
    list-style: none;
  }
  .ai-steps li {
    position: relative;
    padding: 0 0 10px 16px;
    border-left: 1px solid var(--边框颜色);
  }
  .ai-steps li:last-child {
    padding-bottom: 0;
    border-color: transparent;
  }
  .ai-steps li::before {
    content: "";
    position: absolute;
    top: 6px;
    left: -4.5px;
    width: 8px;
    height: 8px;
    border-radius: 50%;
    background: var(--进度环起色);
  }
  @media (max-width: 1180px) {
    .ai-columns {
      grid-template-columns: 240px minmax(0, 1fr);
    }
    .ai-columns > :nth-child(3) {
      grid-column: 2;
    }
    .ai-columns > :first-child {
      grid-row: span 2;
    }
  }
  @media (max-width: 900px) {
    .ai-columns,
    .ai-columns.two {
      grid-template-columns: minmax(0, 1fr);
    }
    .ai-columns > :nth-child(n) {
      grid-area: auto;
    }
    .ai-list {
      max-height: 240px;
    }
  }
`;
