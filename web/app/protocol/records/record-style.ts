import { css } from '../../../toolkit/base';

/** 记录行，和从它升起的面板。行的底子和任务卡是同一条规则，在计划页的样式里。 */
export const 记录样式 = css`
  .protocol-record-row.logged {
    background: var(--提示成功底);
    box-shadow: inset 0 0 0 1px color-mix(in srgb, var(--成功颜色) 16%, transparent);
  }
  .protocol-record-row .record-main {
    grid-template-columns: 52px minmax(0, 1fr) auto;
    min-height: 76px;
    padding: 12px 14px 12px 12px;
  }
  .protocol-record-row .record-main:not(:last-child) {
    padding-bottom: 36px;
  }
  .record-picture {
    width: 52px;
    height: 52px;
    object-fit: contain;
  }
  .record-photo {
    border-radius: 14px;
    object-fit: cover;
  }
  .record-text {
    display: grid;
    gap: 2px;
  }
  .record-text b {
    font-size: var(--字号-舒展);
    font-weight: 600;
    line-height: 1.4;
  }
  .record-text small {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .protocol-record-status {
    padding: 6px 12px;
    border-radius: 999px;
    background: var(--首页打卡背景);
    color: var(--首页打卡文字);
    font-size: var(--字号-说明);
    font-weight: 700;
    line-height: 1.4;
    white-space: nowrap;
  }
  .logged .protocol-record-status {
    background: color-mix(in srgb, var(--成功颜色) 16%, transparent);
    color: var(--成功前景);
  }
  .record-second {
    position: absolute;
    right: 14px;
    bottom: 0;
    min-height: 36px;
    padding: 0 8px;
    border-radius: 12px;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    text-decoration: underline;
    text-underline-offset: 3px;
  }

  .log-header {
    display: flex;
    align-items: center;
    gap: 12px;
    min-width: 0;
  }
  .log-header img {
    flex: none;
    width: 46px;
    height: 46px;
    object-fit: contain;
  }
  .log-header div {
    min-width: 0;
  }
  .log-header h2 {
    margin: 0;
    font-size: 20px;
    line-height: 1.3;
  }
  .log-header p {
    margin: 2px 0 0;
    overflow: hidden;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    white-space: nowrap;
    text-overflow: ellipsis;
  }
  .log-subtitle {
    margin: 0 0 8px;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
  }
  .log-choice-card {
    display: grid;
    grid-template-columns: 50px minmax(0, 1fr) auto;
    align-items: center;
    gap: 14px;
    width: 100%;
    min-height: 78px;
    padding: 14px 16px;
    border: 1px solid var(--柔和卡片边框);
    border-radius: 20px;
    background: var(--柔和卡片背景);
    color: var(--文字颜色);
    text-align: left;
  }
  .log-choice-card img {
    width: 50px;
    height: 50px;
    object-fit: contain;
  }
  .log-clear {
    justify-self: center;
    font-size: var(--字号-正文);
  }
  .log-grid {
    display: grid;
    gap: 10px;
  }
  .log-pills {
    display: flex;
    flex-wrap: wrap;
    gap: 8px;
  }
  .log-option,
  .log-pill {
    border: 2px solid transparent;
    background: var(--柔和卡片背景);
    color: var(--文字颜色);
    font-weight: 600;
  }
  .log-option[aria-pressed="true"],
  .log-pill[aria-pressed="true"] {
    border-color: var(--主色调);
    background: var(--选中背景颜色);
  }
  .log-option {
    position: relative;
    display: grid;
    justify-items: center;
    align-content: start;
    gap: 6px;
    padding: 10px 4px 8px;
    border-radius: 18px;
    font-size: var(--字号-小);
    line-height: 1.3;
    text-wrap: balance;
    word-break: keep-all;
  }
  .log-option img {
    max-width: 100%;
    object-fit: contain;
  }
  .log-badge {
    position: absolute;
    top: -6px;
    right: -6px;
    display: none;
    place-items: center;
    width: 24px;
    height: 24px;
    border-radius: 50%;
    background: var(--主色调);
    color: var(--主色调文字);
  }
  [aria-pressed="true"] > .log-badge {
    display: grid;
  }
  .log-pill {
    display: flex;
    align-items: center;
    gap: 4px;
    min-height: 44px;
    padding: 0 10px 0 6px;
    border-radius: 999px;
    font-size: var(--字号-说明);
  }
`;
