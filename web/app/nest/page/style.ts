/*
 * Holds a small button reset and the page's full stylesheet, which includes that reset first. The
 * reset sits in :where and so has no specificity, which lets a single class override it. Sizes
 * flow through custom properties: page height and width give the room width, and the stage and
 * card area take the same box from it, so what is placed in them lines up. Scripts report state
 * through data- attributes and classes such as data-低 or 教学亮; renaming one here means renaming it
 * there too.
 */
import { css } from '../../../toolkit/base';
import { 房间宽, 房间高 } from '../room-layout';

/**
 * Room height per unit of width, without a unit so it can stand in calc(). Page height divided by
 * it is the width at which the room fills the page from top to bottom. Were it 2, a page 400 wide
 * and 820 high would ask for 410. At 900 high it would ask for 450 but stop at 424, the 1.06 limit
 * that keeps the sides from being cut too far. On a low page the outer max() holds the room at
 * page width. Multiplying by the ratio turns the chosen width back into the stage's height.
 */
const 高宽比 = 房间高 / 房间宽;
/** 能点的东西都在 y 1850 以上：这条线不能落到底栏后面。 */
const 要露出 = 1850 / 房间宽;

/** 屋里的按钮各有各的样子，都从这里起。 */
export const 共用样式 = css`
  [hidden] {
    display: none !important;
  }
  :where(.页面 button) {
    padding: 0;
    border: 0;
    background: none;
    color: inherit;
  }
`;

/**
 * With 600px of usable height the page may be 432 wide, with 400 it keeps the 320 minimum, and it
 * stops at 480 or the viewport. The negative bottom margin takes back the navigation space
 * included in the height, so the room runs behind the bar without adding length. If the part down
 * to y 1850 needs 680 of 600px, the stage moves up 80. Glows stay hidden until the background has
 * data-到了, which needs .光环层 to be its next sibling. The low-screen media block must follow the
 * base rules it overrides, since their specificity is equal.
 */
export const 小窝样式 = css`
  ${共用样式}
  /* 记号 .金币数字 .顶部抽屉 */
  :host {
    display: block;
  }
  .页面 {
    --页高: calc(var(--主页面可用高度) + var(--底部导航占位));
    --页宽: min(100vw, 480px, max(320px, var(--主页面可用高度) * 0.72));
    --房宽: max(var(--页宽), min(var(--页高) / ${高宽比}, var(--页宽) * 1.06));
    position: relative;
    width: var(--页宽);
    height: var(--页高);
    margin: 0 auto calc(-1 * var(--底部导航占位));
    overflow: hidden;
    overflow: clip;
    color: var(--文字颜色);
    user-select: none;
    -webkit-tap-highlight-color: transparent;
  }
  .页面[data-停用] * {
    animation-play-state: paused !important;
  }
  .舞台,
  .卡片定位区 {
    position: absolute;
    top: min(0px, var(--主页面可用高度) - var(--房宽) * ${要露出});
    left: calc((var(--页宽) - var(--房宽)) / 2);
    width: var(--房宽);
    height: calc(var(--房宽) * ${高宽比});
  }
  .舞台 {
    isolation: isolate;
  }
  .念的话 {
    position: absolute;
    top: 0;
    clip-path: inset(50%);
  }
  .背景图,
  .光环 img {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
    pointer-events: none;
  }
  .光环,
  .主角钮 {
    position: absolute;
    border-radius: var(--圆角-大);
    pointer-events: none;
  }
  .光环 img {
    opacity: 0.45;
  }
  .光环 img:first-child {
    animation: 光环呼吸 3.2s ease-in-out infinite;
  }
  .光环 .亮 {
    opacity: 0;
    transition: opacity 0.3s;
  }
  .光环.教学亮 .亮 {
    opacity: 1;
    filter: drop-shadow(0 0 2px #ffc24a);
  }
  .背景图:not([data-到了]) + .光环层 img,
  [data-独亮] .光环:not(.教学亮) img,
  .页面[data-布置] .光环,
  .页面[data-布置] .主角钮,
  .页面[data-布置] .气泡,
  .页面[data-布置] .顶右,
  .页面[data-布置] .状态行,
  .页面[data-布置] .连续行 {
    visibility: hidden !important;
  }
  @keyframes 光环呼吸 {
    from,
    to {
      opacity: 0.25;
    }
    50% {
      opacity: 0.7;
    }
  }
  @keyframes 淡入 {
    from {
      opacity: 0;
    }
  }

  .头部 {
    position: absolute;
    inset: 0 0 auto;
    z-index: 5;
    display: grid;
    grid-template-columns: 1fr auto;
    align-items: center;
    padding: calc(18px + var(--安全区顶部)) var(--间距-4) 0;
  }
  .头部 > p {
    grid-column: 1 / -1;
    margin: var(--间距-3) var(--间距-1);
    font-size: var(--字号-说明);
  }
  .标题 {
    padding-left: var(--间距-1);
  }
  .副标题 {
    margin: 2px 0 0;
    font-size: var(--字号-说明);
    font-weight: 500;
  }
  .顶右 {
    display: flex;
    gap: var(--间距-2);
  }
  .帮助钮,
  .金币药丸,
  .状态卡,
  .同步失败条 {
    border: 1px solid var(--系统玻璃边);
    background: var(--系统玻璃底);
    box-shadow: var(--浅阴影);
  }
  .帮助钮,
  .金币药丸 {
    display: flex;
    align-items: center;
    justify-content: center;
    gap: var(--间距-1);
    min-width: 44px;
    height: 44px;
    border-radius: 22px;
    font-size: var(--字号-强调);
    font-weight: 700;
  }
  .帮助钮 {
    color: var(--首页强调);
  }
  .金币药丸 {
    padding: 0 14px 0 7px;
  }
  .金币药丸 img {
    width: 30px;
    height: 30px;
  }
  .连续行 {
    display: flex;
    grid-column: 1 / -1;
    align-items: center;
    justify-self: start;
    gap: 5px;
    height: 44px;
    margin: -2px 0;
    padding: 0 var(--间距-1);
    font-size: var(--字号-说明);
    font-weight: 700;
  }
  .连续行 > :first-child,
  .抽屉头 > svg,
  .抽屉行 > svg {
    flex: none;
    color: var(--首页强调);
  }
  .恢复点组 {
    display: flex;
    gap: var(--间距-1);
  }
  .恢复点组:empty {
    display: none;
  }
  .恢复点组 i {
    width: 9px;
    height: 9px;
    border: 1.5px solid var(--首页品牌文字);
    border-radius: 50%;
  }
  .恢复点组 [data-亮] {
    background: var(--首页品牌文字);
  }

  .状态行 {
    display: grid;
    grid-column: 1 / -1;
    grid-template-columns: 1fr 1.22fr 1fr;
    gap: var(--间距-2);
  }
  .状态卡 {
    --条色: #f0ab6a;
    position: relative;
    min-width: 0;
    border-radius: var(--圆角-中);
  }
  .状态卡[data-指标="水分"] {
    --条色: #7fb2ec;
  }
  .状态卡[data-指标="气色"] {
    --条色: #e68cb0;
  }
  .状态卡[data-低="true"] {
    border-color: var(--条色);
    box-shadow: 0 0 0 2px color-mix(in srgb, var(--条色) 45%, transparent);
  }
  .状态卡[data-低="true"] .状态值 {
    color: var(--警告颜色);
  }
  .状态钮 {
    display: block;
    width: 100%;
    padding: 8px 9px 10px;
    border-radius: inherit;
    text-align: left;
  }
  .状态头 {
    display: grid;
    grid-template: 15px 19px / 26px minmax(0, 1fr);
    align-items: center;
    column-gap: var(--间距-1);
    white-space: nowrap;
  }
  .状态头 img {
    grid-row: span 2;
    width: 26px;
    height: 26px;
  }
  .状态名 {
    color: var(--次要文字颜色);
    font-size: var(--字号-微);
  }
  .状态值 {
    font-size: var(--字号-舒展);
    font-weight: 700;
  }
  [data-无计划="true"] .状态值 {
    position: absolute;
    bottom: 6px;
    left: 11px;
    font-size: var(--字号-小);
    font-weight: 600;
  }
  [data-无计划="true"] .状态名 {
    grid-row: span 2;
  }
  [data-无计划="true"] .状态头 {
    margin: -3px 0 3px;
  }
  [data-无计划="true"] .进度轨 {
    visibility: hidden;
  }
  .进度轨,
  .进度条 {
    display: block;
    height: 6px;
    border-radius: 3px;
  }
  .进度轨 {
    margin-top: 6px;
    background: var(--轨道颜色);
  }
  .进度条 {
    background: var(--条色);
    transition: width 0.5s ease-out;
  }
  [data-指标="水分"] .进度轨 {
    margin-right: 30px;
  }
  .加号 {
    position: absolute;
    right: -3px;
    bottom: -3px;
    display: grid;
    place-items: center;
    width: 44px;
    height: 44px;
    border: 9px solid transparent;
    border-radius: 50%;
    background: var(--信息颜色) padding-box;
    color: var(--信息文字);
  }

  /* 手机横着：头部只留两行，状态卡才不盖着绒豆的话。 */
  @media (max-height: 480px) {
    .头部 {
      padding-top: calc(8px + var(--安全区顶部));
    }
    .标题 {
      position: absolute;
      clip-path: inset(50%);
    }
    .顶右 {
      grid-area: 1 / 2;
    }
    .连续行 {
      grid-area: 1 / 1;
    }
    .进度轨 {
      display: none;
    }
  }

  .提示条区域,
  .同步失败条 {
    position: absolute;
    bottom: calc(var(--底部导航占位) + 14px);
    z-index: 7;
  }
  .提示条区域 {
    right: var(--间距-4);
    left: var(--间距-4);
    z-index: 8;
    pointer-events: none;
  }
  .同步失败条 {
    left: 50%;
    display: flex;
    align-items: center;
    gap: var(--间距-3);
    padding: 6px 6px 6px 18px;
    border-radius: 28px;
    background: var(--面板背景颜色);
    font-size: var(--字号-说明);
    white-space: nowrap;
    transform: translateX(-50%);
  }
  .同步失败条 button:disabled {
    opacity: 0.55;
  }

  .补签遮罩 {
    position: fixed;
    inset: 0;
    z-index: 140;
    display: grid;
    place-items: center;
    background: var(--遮罩颜色);
  }
  .补签卡 {
    display: grid;
    justify-items: center;
    gap: var(--间距-1);
    width: min(300px, 78vw);
    padding: var(--间距-5) 20px var(--间距-3);
    border-radius: var(--圆角-大);
    background: var(--面板背景颜色);
    box-shadow: var(--深阴影);
    color: var(--文字颜色);
    text-align: center;
  }
  .补签图标 {
    display: grid;
    place-items: center;
    width: 56px;
    height: 56px;
    border-radius: 50%;
    background: linear-gradient(150deg, #9dc0f2, #a38bd0);
    color: #fff;
  }
  .补签图标 path {
    fill: currentColor;
  }
  .补签卡 h2 {
    margin: var(--间距-2) 0 0;
    font-size: var(--字号-标题);
  }
  .补签卡 p {
    margin: 0 0 var(--间距-3);
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
  }

  .抽屉头 {
    display: flex;
    align-items: center;
    gap: var(--间距-2);
  }
  .抽屉头 img {
    width: 30px;
    height: 30px;
  }
  .抽屉头 h2 {
    flex: 1;
    margin: 0;
    font-size: var(--字号-标题);
  }
  .抽屉余额,
  .连续大字 {
    color: var(--首页强调);
    font-size: 48px;
    font-weight: 700;
    line-height: 1.15;
    text-align: center;
  }
  .连续大字 {
    margin-top: var(--间距-2);
  }
  .连续大字 small {
    margin-left: 6px;
    font-size: var(--字号-强调);
  }
  .连续小字 {
    font-size: var(--字号-正文);
    text-align: center;
  }
  .抽屉节题 {
    margin: var(--间距-3) var(--间距-1) 6px;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    font-weight: 600;
  }
  .抽屉卡,
  .七天行 {
    border-radius: var(--圆角-中);
    background: var(--次要背景颜色);
  }
  .抽屉行 {
    display: flex;
    align-items: center;
    gap: 10px;
    min-height: 44px;
    margin: 0 14px;
    font-size: var(--字号-正文);
  }
  .抽屉行 + .抽屉行 {
    border-top: 1px solid var(--边框颜色);
  }
  .抽屉行 b {
    margin-left: auto;
  }
  .七天行 {
    display: flex;
    justify-content: space-around;
    margin-top: var(--间距-4);
    padding: 14px 6px 10px;
  }
  .天格 {
    display: grid;
    justify-items: center;
    gap: 6px;
    color: var(--次要文字颜色);
    font-size: var(--字号-微);
  }
  .天格 b {
    display: grid;
    place-items: center;
    width: 32px;
    height: 32px;
    border-radius: 50%;
    background: var(--面板背景颜色);
    font-size: var(--字号-说明);
  }
  .天格[data-空] b {
    border: 1px dashed var(--术语下划线);
    background: none;
    font-weight: 400;
  }
  .天格[data-亮] b {
    background: var(--主色调);
    color: var(--主色调文字);
  }
  .天格[data-今天] {
    color: var(--首页强调);
    font-weight: 700;
  }
  .天格[data-今天] b {
    outline: 2px solid var(--主色调);
    outline-offset: 1px;
  }
  .连续规则 {
    margin: var(--间距-3) var(--间距-1) 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
`;
