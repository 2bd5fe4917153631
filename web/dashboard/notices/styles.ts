/*
 * Styles the announcement screens: the full-window layer with its drawer at the right edge, the
 * form beside the preview, the phone frame and the confirmation box. Up to 900px wide the form and
 * preview stack in one column and the preview stops being sticky.
 */
import { css } from '../../toolkit/base';

/**
 * The minmax(0, 1fr) tracks may shrink below their content, so a long unbroken word does not push
 * the layout wider. notice-body is the scrolling box that the sticky preview holds on to, and
 * align-items: start keeps the preview at its own height; stretched to the full row it would have
 * no room to stick. In the phone card, pre-wrap keeps the line breaks typed in the announcement.
 * The confirmation box takes the smaller of 400px and 92vw, so a 375px window gives it 345px.
 */
export const 公告样式 = css`
  .notice-title {
    display: block;
    max-width: 300px;
    overflow: hidden;
    text-overflow: ellipsis;
  }
  .notice-info {
    padding: var(--间距-2) var(--间距-3);
    border-radius: var(--圆角-小);
    background: var(--次要背景颜色);
  }
  .notice-ring {
    display: inline-block;
    flex: none;
    width: 28px;
    height: 28px;
    border-radius: 50%;
  }
  .notice-layer {
    position: fixed;
    inset: 0;
    display: grid;
    grid-template: minmax(0, 1fr) / minmax(0, 1fr);
    width: 100%;
    height: 100%;
    margin: 0;
    padding: 0;
    border: 0;
    background: var(--遮罩颜色);
    color: inherit;
  }
  .notice-drawer {
    display: flex;
    flex-direction: column;
    justify-self: end;
    width: min(980px, 100%);
    background: var(--主要背景颜色);
    box-shadow: var(--深阴影);
  }
  .notice-bar {
    padding: var(--间距-3) var(--间距-5);
  }
  .notice-body {
    display: grid;
    flex: 1;
    grid-template-columns: minmax(0, 1fr) 264px;
    align-items: start;
    gap: var(--间距-5);
    padding: var(--间距-4) var(--间距-5);
    overflow-y: auto;
    border-block: 1px solid var(--边框颜色);
  }
  .notice-field {
    display: grid;
    align-content: start;
  }
  .notice-field :is(input, textarea) {
    width: 100%;
    resize: vertical;
  }
  .notice-chip {
    max-width: 100%;
    padding-right: 2px;
    color: var(--文字颜色);
  }
  .notice-chip button {
    width: 24px;
    font-size: 15px;
    text-align: center;
  }
  .notice-preview {
    position: sticky;
    top: 0;
  }
  .notice-phone {
    display: grid;
    align-content: start;
    gap: 10px;
    min-height: 420px;
    padding: 10px var(--间距-3);
    border: 5px solid var(--边框颜色);
    border-radius: 32px;
    background: var(--背景颜色);
  }
  .notice-phone > b {
    font-size: 15px;
    text-align: center;
  }
  .notice-phone > span {
    padding-left: var(--间距-2);
    font-size: 11px;
    font-weight: 600;
  }
  .notice-phone .ds-panel {
    gap: var(--间距-2);
    padding: var(--间距-3);
    white-space: pre-wrap;
    overflow-wrap: anywhere;
  }
  .notice-phone .ds-btn {
    padding-top: 6px;
    border-radius: 99px;
    text-align: center;
  }
  .notice-confirm {
    place-self: center;
    width: min(400px, 92vw);
    padding: var(--间距-5);
    box-shadow: var(--深阴影);
  }
  @media (max-width: 900px) {
    .notice-body {
      grid-template-columns: minmax(0, 1fr);
    }
    .notice-bar,
    .notice-body {
      padding-inline: var(--间距-3);
    }
    .notice-preview {
      position: static;
    }
  }
`;
