/*
 * Holds the styles shared by the review form and the finished review, and wraps them in a style
 * element for the page. The page is a full-height column in which only main scrolls, while the
 * header and footer keep their place. Much of the state arrives from the scripts: data-on selects
 * a chip, stroke-dashoffset moves the ring, and the review-good, review-missed and review-worse
 * classes supply the colours of a selected answer.
 */
import { css, 创建元素 } from '../../../../toolkit/base';

/**
 * Several values depend on each other. The top padding of main (58px) leaves room for the image
 * that rises 56px above the card, which the scrolling area would otherwise cut off. The svg is
 * turned by -90 degrees because a circle's stroke starts at the right and the progress should
 * start at the top. Chips without an answer class, such as those for irritation, fall back to the
 * main colour when selected. pre-line is needed in the cells because the picture labels are joined
 * with line breaks.
 */
const 复盘样式 = css`
  .review-page {
    display: flex;
    flex-direction: column;
    max-width: 480px;
    height: 100%;
    margin: 0 auto;
    background: var(--背景颜色);
  }
  .review-page > header {
    display: grid;
    grid-template-columns: 64px minmax(0, 1fr) 64px;
    place-items: center;
    padding: calc(var(--安全区顶部) + 10px) 0 6px;
    text-align: center;
  }
  .review-page h1 {
    font-size: 20px;
    line-height: var(--行高-紧凑);
  }
  .review-page > header p {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    text-wrap: balance;
  }
  .review-page > main {
    flex: 1;
    min-height: 0;
    padding: 58px 14px calc(20px + var(--安全区底部));
    overflow: hidden auto;
    overscroll-behavior: contain;
  }
  .review-page > footer {
    padding: 10px 20px calc(14px + var(--安全区底部));
  }
  .review-card {
    position: relative;
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: 14px;
    padding: 22px 14px 16px;
    border-radius: 24px;
    background: var(--实色卡片背景);
    box-shadow: var(--柔和卡片阴影);
  }
  .review-card > img {
    position: absolute;
    top: -56px;
    right: 16px;
  }
  .review-card > h2 {
    padding: 0 4px;
    font-size: 20px;
  }
  .review-ring {
    display: grid;
    place-items: center;
    justify-self: center;
    text-align: center;
  }
  .review-ring > * {
    grid-area: 1 / 1;
  }
  .review-ring svg {
    transform: rotate(-90deg);
  }
  .review-ring circle {
    transition: stroke-dashoffset 400ms ease-out;
  }
  .review-ring b {
    display: block;
    font-size: 36px;
    font-variant-numeric: tabular-nums;
    line-height: 1.1;
  }
  .review-ring small {
    display: block;
    max-width: 96px;
    line-height: 1.2;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .review-box {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: 10px;
    padding: 12px;
    border: 1px solid var(--边框颜色);
    border-radius: 22px;
  }
  .review-choices {
    display: flex;
    gap: 6px;
  }
  .review-chip {
    display: inline-flex;
    flex: none;
    align-items: center;
    justify-content: center;
    gap: 3px;
    min-height: 36px;
    padding: 0 10px;
    border: 1.5px solid var(--边框颜色);
    border-radius: 999px;
    background: transparent;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-weight: 800;
    white-space: nowrap;
  }
  .review-choices .review-chip {
    flex: 1 1 auto;
    padding: 0 4px;
  }
  .review-chip:not([data-on="true"]) svg {
    display: none;
  }
  .review-chip[data-on="true"] {
    border-color: transparent;
    background: var(--选中底, var(--主色调));
    color: var(--选中字, var(--主色调文字));
  }
  .review-good {
    --选中底: var(--提示成功底);
    --选中字: var(--成功颜色);
  }
  .review-missed {
    --选中底: var(--提示警告底);
    --选中字: var(--警告颜色);
  }
  .review-worse {
    --选中底: var(--提示出错底);
    --选中字: var(--错误颜色);
  }
  .review-kept {
    flex: none;
    color: var(--主色调);
    font-size: var(--字号-说明);
  }
  .review-pair {
    display: grid;
    grid-template-columns: repeat(2, minmax(0, 1fr));
    gap: 8px;
  }
  .review-cell {
    display: grid;
    grid-template-rows: auto 1fr;
    overflow: hidden;
    border: 1px solid var(--边框颜色);
    border-radius: 18px;
    text-align: center;
  }
  .review-cell > b {
    padding: 6px 4px;
    background: var(--肤质记录一天底);
    color: var(--肤质记录一天字);
    font-size: var(--字号-小);
  }
  .review-day7 > b {
    background: var(--肤质记录七天底);
    color: var(--肤质记录七天字);
  }
  .review-cell p {
    align-self: center;
    padding: 14px 8px;
    font-size: var(--字号-舒展);
    font-weight: 800;
    white-space: pre-line;
    word-break: keep-all;
  }
  .review-cell .guide-muted {
    font-size: var(--字号-说明);
    font-weight: 400;
  }
  .review-cell img {
    width: 100%;
    aspect-ratio: 3 / 4;
    object-fit: cover;
  }
  /* 一行放不下就换行，不把词拆开。 */
  .review-changes {
    display: flex;
    flex-wrap: wrap;
    gap: 8px 4px;
    font-size: var(--字号-说明);
    text-align: center;
  }
  .review-changes > * {
    flex: 1 0 auto;
    min-width: 22%;
  }
  .review-changes strong {
    display: block;
    color: var(--主色调);
  }
  .review-center {
    text-align: center;
  }
`;

/**
 * Makes a new element on each call, because one style element can sit in only one place. It lives
 * inside the page, so it also works within a shadow root and goes away with the page.
 */
export const 创建复盘样式 = (): HTMLStyleElement => 创建元素('style', { textContent: 复盘样式 });
