/*
 * Styles the water drawer as one column: handle, cup and figures, amount wheel, note row with its
 * time popover, and the record list. The upper parts do not shrink; the record section does, down
 * to zero, and its inner area scrolls. State arrives through attributes instead of extra classes:
 * data-动画 turns on the slide and fade transitions, data-补记 recolours the time button, data-中 and
 * data-晚 mark picker items, and data-滚动 hands vertical panning of the list back to the browser.
 * Elsewhere in the drawer touch-action is none, so drags reach the pointer handlers.
 */
import { css } from '../../../toolkit/base';

/**
 * Several sizes depend on each other or on scripts. Picker items are 36px high to match 项距 in
 * time-picker.ts; the column shows three of them, and its 36px padding lets the first and last
 * reach the middle, where the band sits 36px from the bottom. Wheel items are 60px wide, so the
 * spacers at both ends are half the width minus 30px for the same reason. The 64px delete button
 * must fit the 76px slide in record-list.ts, and the row content needs its opaque background to
 * hide that button while closed.
 */
export const 喝水样式 = css`
  /* 记号 .前路径 .后路径 */
  .水遮罩[data-动画] {
    transition: opacity 0.46s cubic-bezier(0.22, 1, 0.36, 1);
  }
  .水抽屉 {
    --水色: #7a68c8;
    display: flex;
    flex-direction: column;
    padding: 0 20px calc(var(--底部导航占位) + 14px);
    /* 往上拉过头时，下面不露出缝。 */
    box-shadow: 0 160px 0 var(--面板背景颜色);
    font-variant-numeric: tabular-nums;
    touch-action: none;
    -webkit-user-select: none;
    user-select: none;
    -webkit-touch-callout: none;
  }
  .水抽屉[data-动画] {
    transition: transform 0.46s cubic-bezier(0.22, 1, 0.36, 1);
  }
  .水抽屉[data-动画] .水记录段 {
    transition: opacity 0.46s cubic-bezier(0.22, 1, 0.36, 1);
  }
  .水把手区 {
    display: grid;
    flex: none;
    place-items: center;
    height: 28px;
  }
  .水把手 {
    width: 40px;
    height: 5px;
    border-radius: 3px;
    background: var(--术语下划线);
  }

  .水首行 {
    display: flex;
    flex: none;
    align-items: center;
    justify-content: space-between;
  }
  .果冻盒 {
    position: relative;
    flex: 0 1 236px;
    min-width: 0;
    margin-left: -12px;
    padding-right: 50px;
  }
  .果冻 {
    display: block;
    width: 100%;
    overflow: visible;
  }
  .绒豆 {
    transform-origin: 50% 85%;
  }
  .刻度 {
    position: absolute;
    inset: 0 0 0 auto;
    width: 58px;
    font-size: var(--字号-微);
    line-height: 14px;
    white-space: nowrap;
  }
  .刻度 > * {
    position: absolute;
    left: 0;
  }
  .刻度 i {
    width: 4px;
    height: 1px;
    background: var(--术语下划线);
  }
  .刻度 i:nth-child(4n + 1) {
    width: 8px;
  }
  .刻度顶字 {
    margin: -7px 0 0 13px;
    color: var(--次要文字颜色);
  }
  .刻度当前 {
    display: flex;
    align-items: center;
    gap: 3px;
    margin-top: -7px;
    color: var(--信息前景);
    font-weight: 700;
    transition: top 0.9s cubic-bezier(0.33, 1, 0.68, 1);
  }
  .刻度当前 b {
    width: 10px;
    height: 3px;
    border-radius: 2px;
    background: currentColor;
  }
  .水右栏 {
    display: grid;
    flex: none;
    justify-items: end;
    gap: var(--间距-3);
    margin-left: var(--间距-2);
  }
  .水数字 {
    text-align: right;
  }
  .水大数 {
    font-size: 40px;
    font-weight: 800;
    line-height: 1.05;
  }
  .水小数 {
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
  }
  .水按钮行 {
    display: flex;
    align-items: center;
    gap: 10px;
  }
  .水减,
  .水加 {
    display: grid;
    place-items: center;
    border-radius: 50%;
  }
  .水减 {
    width: 44px;
    height: 44px;
    background: var(--装备选中背景);
    color: var(--装备选中文字);
  }
  .水加 {
    width: 56px;
    height: 56px;
    background: var(--水色);
    box-shadow: 0 6px 14px rgba(122, 104, 200, 0.38);
    color: #fff;
  }

  .滚轮 {
    position: relative;
    flex: none;
    height: 64px;
    border-radius: 24px;
    margin-top: var(--间距-2);
    background: var(--喝水滚轮底);
  }
  .滚轮水滴 {
    position: absolute;
    top: 19px;
    left: 12px;
    width: 26px;
    height: 26px;
  }
  .滚轮选块 {
    position: absolute;
    top: 5px;
    left: calc(50% - 31px);
    width: 62px;
    height: 54px;
    border-radius: 19px;
    background: var(--水色);
  }
  .滚轮滚动 {
    position: absolute;
    inset: 0;
    display: flex;
    overflow: auto hidden;
    overscroll-behavior: contain;
    scroll-snap-type: x mandatory;
    scrollbar-width: none;
    touch-action: pan-x;
    --两头淡: linear-gradient(90deg, #0000 38px, #000 62px calc(100% - 40px), #0000 calc(100% - 8px));
    -webkit-mask-image: var(--两头淡);
    mask-image: var(--两头淡);
  }
  .滚轮滚动::before,
  .滚轮滚动::after {
    content: "";
    flex: 0 0 calc(50% - 30px);
  }
  .滚轮滚动::-webkit-scrollbar,
  .时间列滚动::-webkit-scrollbar {
    display: none;
  }
  .滚轮项 {
    display: grid;
    flex: 0 0 60px;
    place-content: center;
    line-height: 1.1;
    white-space: nowrap;
    scroll-snap-align: center;
    transition: none;
    filter: var(--喝水滚轮字滤镜);
  }
  .滚轮数 {
    font-size: var(--字号-标题);
    font-weight: 800;
  }
  .滚轮单位 {
    font-size: var(--字号-微);
  }

  .水说明行 {
    position: relative;
    display: flex;
    flex: none;
    align-items: center;
    justify-content: space-between;
    gap: var(--间距-2);
    margin-top: var(--间距-3);
  }
  .水说明 {
    padding-left: var(--间距-1);
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .水时间钮 {
    display: flex;
    flex: none;
    align-items: center;
    gap: 4px;
    height: 36px;
    padding: 0 10px 0 14px;
    border-radius: 18px;
    background: var(--次要背景颜色);
    font-size: var(--字号-说明);
    font-weight: 700;
  }
  .水时间钮[data-补记] {
    background: var(--装备选中胶囊);
    color: var(--装备选中文字);
  }
  .水时间钮[aria-expanded="true"] svg {
    transform: rotate(180deg);
  }
  .时间弹层 {
    position: absolute;
    /* 让开加号：选好时间，直接就能记。 */
    right: 62px;
    bottom: calc(100% + 8px);
    z-index: 1;
    width: 208px;
    padding: 12px;
    border: 1px solid var(--边框颜色);
    border-radius: 24px;
    background: var(--面板背景颜色);
    box-shadow: var(--深阴影);
    text-align: center;
    transform-origin: 100% 100%;
  }
  .时间标题 {
    font-size: var(--字号-正文);
    font-weight: 700;
  }
  .时间两列 {
    position: relative;
    display: flex;
    align-items: flex-end;
    margin: 4px 0;
  }
  .时间选带 {
    position: absolute;
    inset: auto 0 36px;
    height: 36px;
    border-radius: 12px;
    background: var(--装备选中背景);
  }
  .时间列 {
    position: relative;
    flex: 1;
  }
  .时间列名 {
    color: var(--次要文字颜色);
    font-size: var(--字号-微);
  }
  .时间列滚动 {
    height: 108px;
    padding: 36px 0;
    overflow: hidden auto;
    overscroll-behavior: contain;
    scroll-snap-type: y mandatory;
    scrollbar-width: none;
    touch-action: pan-y;
  }
  .时间项,
  .时间冒号 {
    height: 36px;
    font-size: var(--字号-标题);
    line-height: 36px;
  }
  .时间项 {
    scroll-snap-align: center;
  }
  .时间项[data-中="true"],
  .时间冒号 {
    color: var(--装备选中文字);
    font-weight: 800;
  }
  .时间项[data-晚="true"] {
    color: var(--禁用文字);
    text-decoration: line-through;
  }
  .时间冒号 {
    position: relative;
    margin-bottom: 37px;
  }
  .时间回现在 {
    width: 100%;
    height: 36px;
    border-radius: 18px;
    background: var(--次要背景颜色);
    color: var(--主色调);
    font-size: var(--字号-说明);
    font-weight: 700;
  }

  .水记录段 {
    display: flex;
    flex: 0 1 272px;
    flex-direction: column;
    min-height: 0;
  }
  .水记录标题 {
    margin: var(--间距-3) var(--间距-1) var(--间距-2);
    font-size: var(--字号-舒展);
    font-weight: 700;
  }
  .记录区 {
    flex: 1;
    min-height: 0;
    overflow: hidden auto;
    overscroll-behavior: contain;
    border-radius: 20px;
    touch-action: none;
  }
  .记录区[data-滚动] {
    touch-action: pan-y;
  }
  .记录卡 {
    overflow: hidden;
    border-radius: 20px;
    background: var(--次要背景颜色);
  }
  .记录空 {
    margin: 0;
    padding: var(--间距-6) var(--间距-4);
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    text-align: center;
  }
  .记录行 {
    position: relative;
    height: 48px;
    overflow: hidden;
  }
  .记录行 + .记录行 {
    border-top: 1px solid var(--边框颜色);
  }
  .记录删除 {
    position: absolute;
    inset: 6px 8px 6px auto;
    width: 64px;
    border-radius: 14px;
    background: var(--危险按钮背景);
    color: var(--危险按钮文字);
    font-size: var(--字号-说明);
    font-weight: 700;
  }
  .记录内容 {
    position: relative;
    display: flex;
    align-items: center;
    justify-content: space-between;
    height: 100%;
    padding: 0 var(--间距-4);
    background: var(--次要背景颜色);
    font-size: var(--字号-舒展);
  }
  .记录时间 {
    color: var(--次要文字颜色);
  }
  .记录量 {
    font-weight: 700;
  }
`;
