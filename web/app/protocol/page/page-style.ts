import { css } from '../../../toolkit/base';

/** 计划页的样子。每组自己的颜色由 --组色 和 --组底 带来。 */
export const 协议页样式 = css`
  /* 记号 .protocol-day .protocol-groups .protocol-group-body */
  :host {
    /* 断网的提示站在这条边里，不盖住步骤的名字。 */
    border-bottom: calc(var(--常驻提示到) + min(var(--常驻提示到), var(--安全区底部))) solid transparent;
    background: var(--首页背景) border-box;
    color: var(--文字颜色);
  }
  .protocol-page {
    max-width: 480px;
    min-height: 100%;
    margin: 0 auto;
    padding: 0 16px calc(var(--安全区底部) + 40px);
  }

  .protocol-toolbar {
    position: sticky;
    top: 0;
    z-index: 2;
    margin: 0 -16px;
    padding: calc(var(--安全区顶部) + 4px) 8px 8px;
    mask-image: linear-gradient(#000 calc(100% - 10px), transparent);
    background: var(--首页背景) top / 100% var(--主页面可用高度);
  }
  :where(.protocol-page button) {
    border: 0;
    background: transparent;
    color: inherit;
  }
  .protocol-page button {
    scroll-margin-top: calc(var(--安全区顶部) + 60px);
  }
  .protocol-header {
    margin: 2px 4px 14px;
  }
  .protocol-header h1 {
    margin: 0;
    font-size: var(--字号-大题);
    line-height: 1.25;
    letter-spacing: -0.01em;
  }
  .protocol-header p {
    margin: 2px 0 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
  }

  .protocol-note {
    margin: 0 0 14px;
    padding: 12px 16px;
    border-radius: 18px;
    background: var(--首页解锁背景);
    color: var(--文字颜色);
    font-size: var(--字号-正文);
  }
  .protocol-ended {
    padding: 16px;
    border-radius: 26px;
    font-size: var(--字号-舒展);
    font-weight: 600;
    text-align: center;
    text-wrap: balance;
  }
  .protocol-ended p {
    margin: 0;
  }
  .protocol-note-enter {
    animation: protocol-appear 320ms ease-out;
  }
  .protocol-empty {
    display: grid;
    justify-items: center;
    gap: 12px;
    padding: 6vh 16px 24px;
    text-align: center;
  }
  .protocol-empty img {
    height: 168px;
  }
  .protocol-empty p {
    max-width: 24em;
    margin: 0;
    text-wrap: balance;
    word-break: keep-all;
  }
  .protocol-generate {
    margin-top: 14px;
  }

  .protocol-days {
    display: grid;
    grid-template-columns: repeat(7, 1fr);
    gap: 2px;
    margin: 0 -4px 14px;
  }
  .protocol-days,
  .protocol-summary {
    --今日完成进度: 0%;
  }
  .protocol-days button {
    display: grid;
    justify-items: center;
    gap: 4px;
    padding: 6px 0 8px;
    border-radius: 18px;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .protocol-days b {
    display: grid;
    place-items: center;
    width: 38px;
    height: 38px;
    border-radius: 50%;
    background:
      radial-gradient(closest-side, var(--首页卡片) 84%, transparent 86%),
      conic-gradient(var(--首页强调) var(--今日完成进度), var(--轨道颜色) 0);
    color: var(--文字颜色);
    font-size: var(--字号-舒展);
    font-variant-numeric: tabular-nums;
  }
  .protocol-days .today span {
    color: var(--首页强调);
    font-weight: 700;
  }
  .protocol-days [aria-pressed="true"] {
    background: var(--首页打卡背景);
    color: var(--首页打卡文字);
    font-weight: 700;
  }
  .protocol-days [aria-pressed="true"] b {
    color: var(--首页打卡文字);
  }

  .protocol-day-sheet {
    animation: protocol-appear 220ms ease-out;
  }
  .protocol-summary {
    display: grid;
    grid-template-columns: 1fr auto;
    align-items: center;
    gap: 12px;
    min-height: 116px;
    padding: 12px 8px 12px 18px;
    border: 1px solid var(--首页卡片边框);
    border-radius: 26px;
    background: var(--首页协议卡片);
    box-shadow: var(--首页卡片阴影);
  }
  .protocol-summary h2 {
    margin: 0;
    font-size: var(--字号-标题);
    line-height: 1.35;
  }
  .protocol-summary p {
    margin: 2px 0 12px;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
  }
  .protocol-progress {
    display: block;
    height: 8px;
    border-radius: 999px;
    background: var(--轨道颜色);
  }
  .protocol-progress::before {
    content: "";
    display: block;
    width: var(--今日完成进度);
    height: 100%;
    border-radius: inherit;
    background: var(--首页强调);
    transition: width 260ms ease-out;
  }
  .protocol-gift {
    display: grid;
    justify-items: center;
    gap: 2px;
    min-width: 104px;
    padding: 0 6px;
    color: var(--首页打卡文字);
    font-size: var(--字号-小);
    font-weight: 700;
    font-variant-numeric: tabular-nums;
  }
  .protocol-gift img {
    height: 72px;
  }
  .protocol-gift span {
    padding: 3px 10px;
    border-radius: 999px;
    background: var(--首页打卡背景);
    white-space: nowrap;
  }
  .protocol-gift.ready span {
    background: var(--主要按钮背景);
    color: var(--主要按钮文字);
  }

  .protocol-group {
    position: relative;
    margin-top: 22px;
  }
  .protocol-group-head {
    display: grid;
    grid-template-columns: 36px 1fr 20px;
    align-items: center;
    gap: 10px;
    width: 100%;
    min-height: 48px;
    padding: 0 4px;
    border-radius: 16px;
    text-align: left;
  }
  .protocol-group-icon {
    display: grid;
    place-items: center;
    width: 36px;
    height: 36px;
    border-radius: 50%;
    background: var(--组底);
    color: var(--组色);
  }
  .protocol-group-title {
    display: grid;
  }
  /* 整组按钮浮在标题右边。 */
  .with-all .protocol-group-title {
    padding-right: 100px;
  }
  .protocol-group-title b {
    font-size: 17px;
    line-height: 1.3;
  }
  .protocol-group-title small {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .protocol-group-arrow {
    display: grid;
    justify-self: center;
    color: var(--次要文字颜色);
    transition: transform 160ms ease;
  }
  [aria-expanded="true"] .protocol-group-arrow {
    transform: rotate(90deg);
  }
  .protocol-group-all {
    position: absolute;
    top: 6px;
    right: 32px;
    min-height: 36px;
    padding: 0 12px;
    border-radius: 999px;
    background: var(--组底);
    color: var(--组色);
    font-size: var(--字号-说明);
    font-weight: 700;
  }
  .protocol-group-all[aria-disabled="true"] {
    background: transparent;
    pointer-events: none;
  }

  .protocol-tasks {
    display: flex;
    flex-direction: column;
    gap: 10px;
    margin-top: 8px;
  }
  .protocol-task,
  .protocol-record-row {
    position: relative;
    border-radius: 20px;
    background: var(--首页卡片);
    box-shadow: var(--浅阴影);
  }
  .protocol-task-main,
  .protocol-record-row .record-main {
    display: grid;
    align-items: center;
    gap: 12px;
    width: 100%;
    border-radius: inherit;
    text-align: left;
  }
  .protocol-task-main {
    grid-template-columns: 30px 1fr;
    min-height: 56px;
    padding: 12px 16px;
  }
  /* 整张卡都能点，连产品那一行旁边的空处；卡片自己有勾来回应，不跟着缩。 */
  button.protocol-task-main::after {
    content: "";
    position: absolute;
    inset: 0;
    border-radius: inherit;
  }
  .protocol-page .protocol-task-main:enabled:active {
    transform: none;
  }
  .protocol-page .protocol-task-main:focus-visible {
    box-shadow: none !important;
  }
  .protocol-task-main:focus-visible::after {
    box-shadow: var(--聚焦环);
  }
  .protocol-task-main:disabled {
    background: transparent;
    color: inherit;
  }
  .with-chip .protocol-task-main {
    min-height: 0;
    padding-bottom: 4px;
  }
  .with-usage .protocol-task-main {
    padding-right: 50px;
  }
  .protocol-task-text {
    font-size: var(--字号-舒展);
    font-weight: 600;
    line-height: 1.4;
    overflow-wrap: anywhere;
  }
  .protocol-task-text small {
    display: block;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-weight: 500;
  }
  .protocol-task-mark {
    display: grid;
    place-items: center;
    width: 30px;
    height: 30px;
    border: 2px solid color-mix(in srgb, var(--组色, var(--首页强调)) 42%, transparent);
    border-radius: 50%;
    color: transparent;
  }
  .protocol-task-extra {
    display: flex;
    padding: 0 16px 12px 58px;
  }
  .protocol-chip {
    position: relative;
    display: inline-flex;
    align-items: center;
    max-width: 100%;
    min-height: 26px;
    padding: 3px 10px;
    border-radius: 999px;
    background: color-mix(in srgb, var(--组色) 10%, transparent);
    color: var(--组色);
    font-size: var(--字号-小);
    font-weight: 600;
    line-height: 1.35;
    text-align: left;
    overflow-wrap: anywhere;
  }
  .chip-use {
    --组色: var(--成功前景);
  }
  .chip-avoid {
    --组色: var(--错误前景);
  }
  .chip-gone {
    --组色: var(--警告前景);
  }
  .done .protocol-chip {
    background: color-mix(in srgb, var(--首页卡片) 72%, transparent);
  }
  .protocol-task-usage {
    position: absolute;
    top: 5px;
    right: 4px;
    color: var(--次要文字颜色);
  }
  .done {
    background: color-mix(in srgb, var(--组底, var(--首页打卡背景)) 72%, var(--首页卡片));
    box-shadow: inset 0 0 0 1px color-mix(in srgb, var(--组色, var(--首页强调)) 16%, transparent);
  }
  .done .protocol-task-mark {
    border-color: transparent;
    background: var(--组色, var(--首页强调));
    color: var(--主色调文字);
  }
  .done .protocol-task-text {
    color: var(--次要文字颜色);
  }
  .skipped {
    opacity: 0.9;
  }
  .skipped:not(.done) .protocol-task-mark {
    color: var(--组色, var(--首页强调));
  }
  .protocol-tone-agree {
    border: 1px dashed var(--首页卡片边框);
  }
  .future {
    opacity: 0.78;
    box-shadow: none;
  }
  .future .protocol-task-mark {
    border-style: dashed;
  }
  .saving .protocol-task-mark {
    animation: protocol-saving 900ms 300ms ease-in-out infinite alternate;
  }
  .kit-pop .protocol-task-mark {
    animation: protocol-pop 300ms ease-out;
  }

  .usage-title {
    margin: 2px 0 0;
    font-size: 20px;
    line-height: 1.35;
  }
  .usage-small {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .usage-section {
    display: grid;
    gap: 4px;
    padding: 14px 16px;
    border-radius: 18px;
    background: var(--柔和卡片背景);
  }
  .usage-text {
    margin: 0;
    font-size: var(--字号-舒展);
    line-height: 1.6;
  }
  .usage-actions {
    display: grid;
    grid-template-columns: 1fr 1fr;
    gap: 12px;
  }

  @keyframes protocol-appear {
    from {
      opacity: 0;
      transform: translateY(6px);
    }
  }
  @keyframes protocol-saving {
    to {
      opacity: 0.45;
    }
  }
  @keyframes protocol-pop {
    40% {
      transform: scale(1.22);
    }
    70% {
      transform: scale(0.94);
    }
  }
`;
