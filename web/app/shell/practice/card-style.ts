/*
 * Styles the shadow root of the teaching card: a full-screen layer holding the spotlight ring, a
 * hidden probe and the companion with its bubble. The card script measures, then switches the
 * classes quiet, no-spotlight and compact; the look of each state is decided here. The dimming
 * around the target is the spotlight's own shadow, spread 200vmax, so no cut-out is needed. quiet
 * drops the dimming but keeps the ring; no-spotlight hides the ring and dims the whole layer,
 * unless quiet is set as well.
 */
import { css } from '../../../toolkit/base';

/**
 * Only the bubble takes pointer events, so anything clickable must sit inside it. safe-probe is
 * never seen: its padding turns the safe-area variables into pixels the script can read. The
 * companion's sizes, 55 by 70 and 165 by 210, keep the canvas ratio of 275 to 350; change width
 * and height together or the figure is distorted. The invitation layout excludes compact, so a
 * cramped invitation falls back to the side-by-side form.
 */
export const 卡片样式 = css`
  /* 记号 .white-vorbel */
  :host {
    display: contents;
  }
  /* 这一层只画不挡：拦输入是交互锁的事，页面照样能滚。 */
  .teaching {
    position: fixed;
    inset: 0;
    z-index: var(--层级-提示);
    width: 100%;
    height: 100%;
    margin: 0;
    padding: 0;
    border: 0;
    overflow: hidden;
    background: transparent;
    color: var(--文字颜色);
    font: 400 var(--字号-正文) / var(--行高-正文) var(--字体);
    letter-spacing: normal;
    text-align: start;
    pointer-events: none;
  }
  .teaching.no-spotlight:not(.quiet) {
    background: var(--遮罩颜色);
  }
  .spotlight {
    position: absolute;
    box-shadow:
      0 0 0 2px var(--主色调),
      0 0 0 200vmax var(--遮罩颜色);
  }
  .quiet .spotlight {
    box-shadow: 0 0 0 2px var(--主色调);
  }
  .no-spotlight .spotlight {
    display: none;
  }
  .safe-probe {
    position: absolute;
    padding: var(--安全区顶部) 0 var(--安全区底部);
    visibility: hidden;
  }
  .companion {
    position: absolute;
    display: flex;
    align-items: flex-end;
    width: min(366px, 100% - 24px);
  }
  .bubble {
    position: relative;
    flex: 1;
    min-width: 0;
    max-height: var(--卡片最大高度, none);
    padding: 14px 16px;
    overflow-y: auto;
    border: 1px solid var(--边框颜色);
    border-radius: 22px 22px 22px 6px;
    background: var(--实色卡片背景);
    box-shadow: var(--深阴影);
    pointer-events: auto;
  }
  h2,
  p {
    margin: 0;
  }
  h2 {
    padding-right: 22px;
    font-size: var(--字号-强调);
    font-weight: 700;
    line-height: var(--行高-紧凑);
  }
  p {
    margin-top: var(--间距-1);
    color: var(--次要文字颜色);
  }
  footer {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    justify-content: flex-end;
    gap: var(--间距-2);
    margin-top: 10px;
  }
  .trail {
    display: flex;
    gap: 5px;
    margin-right: auto;
  }
  .trail i {
    width: 6px;
    height: 6px;
    border-radius: 3px;
    background: var(--边框颜色);
  }
  .trail .done {
    width: 14px;
    background: var(--主色调);
  }
  .primary,
  .skip {
    min-height: var(--控件高度);
  }
  .exit {
    position: absolute;
    top: 2px;
    right: 2px;
    color: var(--次要文字颜色);
  }
  .compact vorbel-diet-pixel-companion {
    width: 55px;
    height: 70px;
  }
  .compact .bubble {
    padding: 10px 14px;
  }
  .compact h2 {
    font-size: var(--字号-舒展);
  }
  .compact p {
    font-size: var(--字号-说明);
  }
  .compact footer {
    margin-top: 6px;
  }
  .compact .exit {
    top: -2px;
  }
  /* 邀请：绒豆站到卡片上面来。 */
  [data-kind="邀请"] .companion:not(.compact) {
    flex-direction: column;
    align-items: center;
    width: calc(100% - 24px);
    text-align: center;
  }
  [data-kind="邀请"] .companion:not(.compact) vorbel-diet-pixel-companion {
    position: relative;
    z-index: var(--层级-抬起);
    width: 165px;
    height: 210px;
    margin: -84px 0 -18px;
  }
  [data-kind="邀请"] .companion:not(.compact) .bubble {
    flex: none;
    width: min(312px, 100%);
    padding: 26px 20px 20px;
    border-radius: 26px;
  }
  [data-kind="邀请"] .companion:not(.compact) h2 {
    padding: 0 18px;
    font-size: var(--字号-标题);
  }
  [data-kind="邀请"] .companion:not(.compact) footer {
    flex-direction: column;
    align-items: stretch;
    gap: 14px;
    margin-top: 14px;
  }
  [data-kind="邀请"] .companion:not(.compact) .trail {
    margin: 0 auto;
  }
`;
