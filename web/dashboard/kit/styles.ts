/*
 * Holds the shared stylesheet for the dashboard pieces: element resets, layout helpers, controls,
 * panels, bars, tables and charts, with a final block for screens up to 900px. The class names are
 * the ones the builders in the kit write into className, so the two sides have to change together.
 * Colours, spacing and radii mostly come from custom properties defined elsewhere, which leaves
 * theming outside these rules.
 */
import { css } from '../../toolkit/base';

/**
 * Some rules carry layout that the builders depend on. Bar rows are display: contents, so their
 * cells align across rows in the .ds-bars grid. An empty .status is positioned absolutely, so it
 * takes no gap in a stack while staying in the page as a live region. .ds-chart resets direction
 * to ltr inside its right-to-left scroller. In the narrow layout, !important is needed to beat the
 * inline column count on .ds-cards, and an odd last card spans both columns to leave no hole. Rule
 * order matters too: .ds-chart-bar.alt follows .hi and wins when both are set.
 */
export const 套件样式 = css`
  /* 记号 .mute .num .results */
  h1,
  h2,
  h3,
  p,
  ol,
  ul,
  pre {
    margin: 0;
  }
  button,
  input,
  select,
  textarea {
    color: inherit;
    font: inherit;
  }
  button {
    cursor: pointer;
  }
  button:disabled {
    cursor: default;
    opacity: 0.5;
  }
  input,
  select,
  textarea {
    max-width: 100%;
    min-height: 32px;
    padding: 4px 10px;
    border: 1px solid var(--边框颜色);
    border-radius: var(--圆角-小);
    background: var(--输入框背景);
    accent-color: var(--主色调);
  }
  input:is([type="checkbox"], [type="radio"]) {
    width: 16px;
    height: 16px;
    min-height: 0;
    margin: 0;
    vertical-align: middle;
  }
  :is(input, select, textarea):focus-visible {
    box-shadow: var(--聚焦环);
  }
  ::placeholder {
    color: var(--占位文字);
  }

  .ds-stack,
  .ds-panel {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    align-content: start;
    gap: var(--间距-3);
  }
  h2,
  .ds-row,
  .toolbar,
  .ds-pager,
  .ds-failed,
  .ds-panel-head,
  .ds-lrow {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    gap: var(--间距-2);
  }
  .ds-between {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: var(--间距-2);
  }
  .ds-line {
    overflow: hidden;
    text-overflow: ellipsis;
    white-space: nowrap;
  }
  .ds-failed,
  .ds-lrow {
    justify-content: space-between;
  }
  .ds-end {
    margin-left: auto;
  }
  .ds-contents {
    display: contents;
  }
  .ds-muted,
  .ds-pager,
  .ds-pending,
  .status {
    color: var(--次要文字颜色);
  }
  .ds-label,
  .ds-hint,
  .ds-panel-scope,
  .ds-card-label,
  .ds-card-note,
  .ds-kv-l,
  .ds-legend,
  .ds-table th {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .ds-label {
    margin-bottom: var(--间距-1);
  }
  .ds-field {
    min-width: 0;
  }
  .ds-fields {
    display: flex;
    flex-wrap: wrap;
    gap: var(--间距-3) var(--间距-5);
  }
  .ds-sub {
    display: block;
    color: var(--次要文字颜色);
    font-size: 11.5px;
    font-weight: 400;
  }
  .ds-wrap {
    min-width: 240px;
    white-space: normal;
    overflow-wrap: anywhere;
  }
  .ds-search {
    width: 280px;
  }

  .ds-btn {
    min-height: 32px;
    padding: 4px 14px;
    border: 1px solid var(--边框颜色);
    border-radius: var(--圆角-小);
    background: var(--主要背景颜色);
    white-space: nowrap;
  }
  .ds-btn:hover:enabled {
    border-color: var(--主色调);
  }
  .ds-btn.primary {
    border-color: transparent;
    background: var(--主要按钮背景);
    color: var(--主要按钮文字);
    font-weight: 600;
  }
  .ds-link {
    padding: 2px 0;
    border: 0;
    border-radius: 4px;
    background: none;
    color: var(--主色调);
    font-weight: 600;
    text-align: left;
    white-space: nowrap;
  }
  .ds-link:hover:enabled {
    text-decoration: underline;
  }
  .ds-link.danger {
    color: var(--错误前景);
  }
  .ds-seg {
    display: inline-flex;
    flex-wrap: wrap;
    justify-self: start;
    gap: 2px;
    padding: 2px;
    border-radius: 10px;
    background: var(--次要背景颜色);
  }
  .ds-seg button {
    min-height: 28px;
    padding: 2px 11px;
    border: 0;
    border-radius: var(--圆角-小);
    background: none;
    color: var(--次要文字颜色);
    white-space: nowrap;
  }
  .ds-seg button:hover {
    color: var(--文字颜色);
  }
  .ds-seg .on {
    background: var(--主要背景颜色);
    box-shadow: var(--浅阴影);
    color: var(--主色调);
    font-weight: 600;
  }
  .ds-pager > span {
    margin-right: auto;
  }
  .ds-pager button {
    color: var(--文字颜色);
  }

  .status {
    overflow-wrap: anywhere;
  }
  .status:empty {
    position: absolute;
  }
  .status.error,
  .ds-failed {
    padding: var(--间距-2) var(--间距-3);
    border-radius: var(--圆角-小);
    background: var(--提示出错底);
    color: var(--错误前景);
  }
  .ds-pending {
    padding: var(--间距-3) 0;
  }
  .ds-pending.loading {
    min-height: 80px;
  }
  .ds-warning {
    padding: 6px var(--间距-3);
    border-radius: var(--圆角-小);
    background: var(--提示警告底);
    color: var(--提示警告图标);
  }

  .ds-panel,
  .ds-card {
    min-width: 0;
    padding: 14px var(--间距-4);
    border: 1px solid var(--边框颜色);
    border-radius: 14px;
    background: var(--主要背景颜色);
  }
  .ds-panel-head {
    gap: 2px var(--间距-3);
  }
  h2 {
    font-size: 15px;
  }
  h3 {
    font-size: 13px;
  }
  .ds-alert {
    border-left: 3px solid var(--进度环起色);
  }
  .ds-cards,
  .ds-grid {
    display: grid;
    gap: var(--间距-3);
  }
  .ds-grid {
    grid-template-columns: repeat(2, minmax(0, 1fr));
  }
  .ds-grid.g12 {
    grid-template-columns: minmax(0, 2fr) minmax(0, 1fr);
    column-gap: var(--间距-5);
  }
  .ds-card {
    display: grid;
    align-content: start;
    gap: 2px;
    text-align: left;
  }
  button.ds-card:hover {
    border-color: var(--主色调);
  }
  button.ds-card .ds-card-label {
    color: var(--主色调);
    font-size: inherit;
    font-weight: 600;
  }
  .ds-card-value,
  .ds-kv-n {
    font-size: 24px;
    font-weight: 700;
    line-height: var(--行高-紧凑);
    overflow-wrap: anywhere;
  }
  .ds-kv-n {
    font-size: 21px;
  }
  :is(.ds-card-value, .ds-kv-n) small {
    margin-left: 4px;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-weight: 400;
    white-space: nowrap;
  }
  .ds-kv {
    display: grid;
    grid-template-columns: repeat(auto-fit, minmax(102px, 1fr));
    gap: var(--间距-3);
  }
  .ds-lrow {
    gap: 2px var(--间距-4);
    padding: 7px 0;
  }
  .ds-lrow > :last-child {
    margin-left: auto;
  }
  .ds-lrow + .ds-lrow {
    border-top: 1px solid var(--柔和卡片边框);
  }

  .ds-src,
  .ds-tag {
    display: inline-flex;
    align-items: center;
    gap: 4px;
    padding: 1px 8px;
    border-radius: 99px;
    background: var(--次要背景颜色);
    color: var(--次要文字颜色);
    font-size: 11.5px;
    font-weight: 500;
    white-space: nowrap;
  }
  .ds-tag:is(.on, .ok),
  .ds-src.biz {
    background: var(--提示成功底);
    color: var(--成功前景);
  }
  .ds-tag.warn {
    background: var(--提示警告底);
    color: var(--提示警告图标);
  }
  .ds-tag.err {
    background: var(--提示出错底);
    color: var(--错误前景);
  }
  .ds-tag.info,
  .ds-src.event {
    background: var(--提示信息底);
    color: var(--信息前景);
  }
  .ds-tag.block,
  .ds-src.snap {
    background: var(--协议待办背景);
    color: var(--协议待办文字);
  }

  .ds-bars {
    display: grid;
    grid-template-columns: fit-content(42%) minmax(40px, 1fr) auto;
    align-items: center;
    gap: var(--间距-2) var(--间距-3);
  }
  .ds-hbar,
  .progress-row {
    display: contents;
  }
  .ds-hbar-track,
  .progress {
    min-width: 40px;
    height: 8px;
    overflow: hidden;
    border-radius: 4px;
    background: var(--轨道颜色);
  }
  .ds-hbar-fill,
  .progress-fill {
    height: 100%;
    border-radius: inherit;
    background: var(--进度环起色);
  }
  .ds-hbar-value {
    text-align: right;
    white-space: nowrap;
  }
  .ds-hbar-value em {
    display: inline-block;
    min-width: 46px;
    padding-left: 6px;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-style: normal;
  }

  .ds-scroll {
    height: auto !important;
    border-radius: 4px;
  }
  .ds-scroll:focus-visible {
    box-shadow: var(--聚焦环);
  }
  .ds-table {
    width: 100%;
    border-collapse: collapse;
    white-space: nowrap;
  }
  .ds-table :is(th, td) {
    padding: 7px 10px;
    text-align: left;
  }
  .ds-table th {
    font-weight: 500;
  }
  .ds-table td {
    border-top: 1px solid var(--柔和卡片边框);
  }
  .ds-table .right {
    text-align: right;
  }
  .ds-table .right + :not(.right) {
    padding-left: var(--间距-5);
  }
  .ds-table .ds-row {
    flex-wrap: nowrap;
    gap: var(--间距-3);
  }
  /* 表太宽要横着滚时，最后一列的操作也一直点得到。 */
  .ds-table:has(td:last-child > .ds-row) :is(th, td):last-child {
    position: sticky;
    right: 0;
    background: var(--主要背景颜色);
  }
  .ds-table .click {
    cursor: pointer;
  }
  .ds-table .click:hover,
  .ds-table .sel {
    background: var(--悬浮背景颜色);
  }
  .ds-table .gray {
    background: var(--柔和卡片背景);
    color: var(--次要文字颜色);
  }

  .ds-chart {
    min-width: min-content;
    direction: ltr;
  }
  .ds-chart-plot,
  .ds-chart-axis {
    display: grid;
    grid-auto-columns: minmax(20px, 1fr);
    grid-auto-flow: column;
    gap: 1px;
    text-align: center;
  }
  .ds-chart-plot {
    border-bottom: 1px solid var(--边框颜色);
  }
  .ds-chart-plot > div {
    display: flex;
    flex-direction: column;
    align-items: center;
    justify-content: flex-end;
    min-width: 20px;
  }
  .ds-chart-v,
  .ds-chart-axis {
    color: var(--次要文字颜色);
    font-size: 10.5px;
    white-space: nowrap;
  }
  .ds-chart-axis span {
    display: flex;
    justify-content: center;
    padding-top: 2px;
  }
  .ds-chart.dense {
    padding: 0 8px;
  }
  .ds-chart.dense .ds-chart-axis span:not(:nth-last-child(3n + 1)) {
    visibility: hidden;
  }
  .ds-chart-bar {
    flex: none;
    width: 72%;
    max-width: 42px;
    background-color: var(--进度环起色);
  }
  .ds-chart-bar.top {
    border-radius: 4px 4px 0 0;
  }
  .ds-chart-bar.hi {
    background-color: var(--文字颜色);
  }
  .ds-chart-bar.alt {
    background-color: var(--进度环终色);
  }
  .ds-legend {
    display: flex;
    flex-wrap: wrap;
    gap: 2px var(--间距-4);
  }
  .ds-dot {
    display: inline-block;
    width: 8px;
    height: 8px;
    margin-right: 6px;
    border-radius: 50%;
  }

  @media (max-width: 900px) {
    .ds-grid,
    .ds-grid.g12 {
      grid-template-columns: minmax(0, 1fr);
    }
    .ds-cards {
      grid-template-columns: repeat(2, minmax(0, 1fr)) !important;
    }
    .ds-cards > :last-child:nth-child(odd) {
      grid-column: span 2;
    }
    .ds-chart-plot,
    .ds-chart-axis {
      grid-auto-columns: minmax(26px, 1fr);
    }
    .ds-seg button {
      padding-inline: 7px;
      font-size: var(--字号-小);
    }
    .toolbar input[type="date"] {
      width: 118px;
      padding-inline: 5px;
      font-size: var(--字号-小);
    }
    .ds-search {
      flex: 1 1 180px;
      width: auto;
    }
    .ds-card-value {
      font-size: 20px;
    }
  }
`;
