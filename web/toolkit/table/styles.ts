/*
 * Supplies the table's look in two parts: a small style object for the table's own element, and
 * one shared stylesheet that its shadow root adopts. The outer frame scrolls sideways and is also
 * a size container, so the text of an empty table can take 100cqi, the visible width of the frame,
 * however wide the table is. From 900px up the action cells become sticky. They then inherit the
 * row's background, so that cells scrolling beneath do not show through and the hover and
 * selection colours still reach them.
 */
import type { 样式 } from '../base';
import { css } from '../base';
import { 创建共用样式 } from '../base/shared-style';

/**
 * The owner's host style is spread after these, so it can override each of them. The gap has to
 * equal the --间距-3 that the loading note takes back with its negative margin; with another gap the
 * content below would shift when the note appears. A minWidth of 0 lets the table shrink inside a
 * flex parent.
 */
export const 宿主样式: 样式 = { display: 'flex', flexDirection: 'column', gap: 'var(--间距-3)', minWidth: '0' };

/** 表格的格子成千上万，样式写成规则，不逐个写进元素。 */
export const 表格样式 = 创建共用样式(css`
  .操作区 {
    display: flex;
    flex-wrap: wrap;
    justify-content: flex-end;
    gap: var(--间距-2);
  }

  /* 浮在表格上方：加载开始和结束时，下面的内容不会跳动；一闪而过的加载也不显示。 */
  .加载状态 {
    z-index: 2;
    align-self: center;
    height: 0;
    margin-bottom: calc(-1 * var(--间距-3));
    color: var(--次要文字颜色);
    animation: 显现 var(--动画-正常) 0.2s backwards;
  }
  .加载状态 span {
    display: block;
    padding: var(--间距-1) var(--间距-3);
    border: 1px solid var(--边框颜色);
    border-radius: var(--圆角-中);
    background: var(--卡片背景颜色);
    box-shadow: var(--浅阴影);
    transform: translateY(6px);
  }
  @keyframes 显现 {
    from {
      opacity: 0;
    }
  }

  .加载错误 {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: var(--间距-3);
    padding: var(--间距-2) var(--间距-3);
    border-radius: var(--圆角-中);
    background: color-mix(in srgb, var(--错误颜色) 10%, transparent);
    color: var(--错误前景);
  }
  .加载错误 span {
    min-width: 0;
    overflow-wrap: anywhere;
  }

  .外框 {
    overflow-x: auto;
    container-type: inline-size;
    border: 1px solid var(--边框颜色);
    border-radius: var(--圆角-中);
    background: var(--面板背景颜色);
  }
  table {
    width: 100%;
    table-layout: fixed;
    border-collapse: separate;
    border-spacing: 0;
  }
  /* hidden 会让每一格都成为滚动容器，排版慢得多；只留给不认识 clip 的浏览器。 */
  th,
  td {
    overflow: hidden;
    overflow: clip;
    text-overflow: ellipsis;
    white-space: nowrap;
    text-align: left;
  }
  th {
    position: relative;
    padding: var(--间距-1);
    background: var(--面板背景颜色);
    font-weight: 600;
  }
  th.有筛选 {
    background: var(--选中背景颜色);
  }
  td {
    height: 44px;
    padding: var(--间距-1) var(--间距-3);
    border-top: 1px solid var(--边框颜色);
  }
  th + th,
  td + td {
    border-left: 1px solid var(--边框颜色);
  }
  th.操作,
  td.操作 {
    position: static;
    padding: var(--间距-1);
    text-align: center;
  }
  tbody tr {
    background: var(--面板背景颜色);
  }
  /* 列很多时，不必滚到尽头才按得到；窄屏上它们会挡住数据。 */
  @media (min-width: 900px) {
    th.操作,
    td.操作 {
      position: sticky;
    }
    td.操作 {
      background: inherit;
    }
  }
  td.空 {
    padding: var(--间距-6) 0;
    overflow: visible;
    color: var(--次要文字颜色);
    text-align: center;
  }
  /* 表比屏幕宽时，也在看得见的正中。 */
  td.空 span {
    display: block;
    position: sticky;
    left: 0;
    width: 100cqi;
  }
  tbody tr[tabindex]:focus-visible {
    box-shadow: inset 0 0 0 2px var(--主色调) !important;
  }
  @media (hover: hover) {
    tbody tr[aria-selected="false"]:hover {
      background: var(--悬浮背景颜色);
    }
  }

  .列名 {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    justify-content: space-between;
  }
  .手柄 {
    position: absolute;
    top: 0;
    right: 0;
    width: 6px;
    height: 100%;
    cursor: col-resize;
    touch-action: none;
  }
  .手柄:hover,
  .手柄:focus-visible {
    background: var(--主色调);
  }
`);
