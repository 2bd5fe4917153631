/*
 * Stylesheet text for the turntable panel, its cards, the dragged 拖影 and the 垃圾桶. Data attributes
 * select the look: data-开 slides the panel in, data-中 marks the centred card, data-拖 fades the
 * picture left behind by a dragged dish, and data-飞 sets the style of flight. The layers run mask
 * 8, panel 9, can 10 and 拖影 11, so a dragged dish passes over the can. On screens up to 700 px
 * high, a room lifted by 挪房间 also hides parts of the header through data-位移.
 */
import { css } from '../../../toolkit/base';

/**
 * Several durations pair with timers in the controller: the flight to the mouth takes 0.4 s and 吃下
 * follows at 400 ms, the fade of data-吃完 lasts 0.2 s from 2600 to 2800 ms, and the can flight's
 * 0.25 s ends just before removal at 260 ms. Lengthen one and its end is cut off unless the timer
 * moves too. The 拖影 is 88 px with margins of −44 px, so left and top name its centre. Its last
 * scale, 0.434, is 0.7 of the 0.62 it had at the mouth.
 */
export const 面板样式 = css`
  .面板遮罩 {
    position: absolute;
    inset: 0;
    z-index: 8;
    touch-action: none;
  }
  .面板 {
    position: absolute;
    inset: auto 0 0;
    z-index: 9;
    height: calc(228px + var(--底部导航占位));
    border-radius: 50% 50% 0 0 / 64px 64px 0 0;
    background: linear-gradient(var(--面板背景颜色), var(--装备页面背景) 70%);
    box-shadow: 0 -8px 28px var(--深阴影颜色);
    color: var(--文字颜色);
    transform: translateY(calc(100% + 48px));
    transition: transform 0.34s cubic-bezier(0.2, 0.8, 0.2, 1);
    -webkit-user-select: none;
    user-select: none;
    -webkit-touch-callout: none;
  }
  .面板[data-开] {
    transform: none;
  }
  /* 矮屏上房间抬得高，气泡会钻到状态卡底下：让出一行；墙上的东西也不和标题叠在一起。 */
  @media (max-height: 700px) {
    .舞台[data-位移]:not([data-位移="0"]) ~ .头部 .连续行 {
      display: none;
    }
    .舞台[data-位移]:not([data-位移="0"]) ~ .头部 .标题 {
      visibility: hidden;
    }
  }
  .面板头 {
    position: absolute;
    top: 0;
    left: 0;
    pointer-events: none;
  }
  .面板标题 {
    fill: var(--文字颜色);
    font-size: var(--字号-舒展);
    font-weight: 700;
  }
  .面板右上 {
    fill: var(--次要文字颜色);
    font-size: var(--字号-微);
  }
  .转盘 {
    position: absolute;
    inset: 54px 0 auto;
    height: 174px;
    overflow: hidden;
    overflow: clip;
    isolation: isolate;
    touch-action: none;
  }
  .转盘项 {
    position: absolute;
    top: 8px;
    left: calc(50% - 58px);
    width: 116px;
    height: 150px;
    border-radius: 26px;
    transition: none;
  }
  .卡底 {
    position: absolute;
    inset: 0;
    border: 1.5px solid var(--柔和卡片边框);
    border-radius: inherit;
    background: var(--柔和卡片背景);
    transition:
      background 0.2s,
      border-color 0.2s;
  }
  [data-中] > .卡底 {
    border-color: var(--进度环终色);
    background: var(--装备选中背景);
    box-shadow: var(--浅阴影);
  }
  [data-占位] > .卡底 {
    border-style: dashed;
    border-color: var(--进度环终色);
  }
  .卡影 {
    position: absolute;
    top: 76px;
    left: 24px;
    width: 68px;
    height: 14px;
    background: radial-gradient(closest-side, var(--深阴影颜色), transparent);
  }
  .卡图 {
    position: absolute;
    top: 8px;
    left: 18px;
    width: 80px;
    height: 80px;
    object-fit: contain;
    pointer-events: none;
    transition: opacity 0.15s;
  }
  [data-占位] > .卡图 {
    padding: 10px;
  }
  [data-拖] > .卡图 {
    opacity: 0.2;
  }
  [data-变质] > .卡图,
  .拖影变质 {
    filter: grayscale(0.55) sepia(0.55) hue-rotate(35deg) brightness(0.82);
  }
  .卡字 {
    position: absolute;
    inset: 90px 7px 7px;
    display: flex;
    flex-direction: column;
    align-items: center;
    justify-content: center;
    gap: 2px;
  }
  .卡名 {
    display: -webkit-box;
    overflow: hidden;
    -webkit-box-orient: vertical;
    -webkit-line-clamp: 2;
    font-size: var(--字号-说明);
    font-weight: 700;
    line-height: 1.2;
    text-wrap: balance;
  }
  .卡热量,
  .卡价 {
    flex: none;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    line-height: 18px;
  }
  [data-变质] .卡热量 {
    color: var(--提示警告图标);
    font-weight: 700;
  }
  .卡价 {
    display: flex;
    align-items: center;
    gap: 4px;
    color: var(--文字颜色);
    font-size: var(--字号-正文);
    font-weight: 700;
  }
  .卡币 {
    width: 17px;
    height: 17px;
  }
  [data-不够] .卡价 {
    color: var(--次要文字颜色);
    font-weight: 400;
  }
  [data-不够] .卡币 {
    filter: grayscale(1);
    opacity: 0.6;
  }
  [data-已买] .卡价 {
    color: var(--成功前景);
    font-size: var(--字号-小);
  }
  .角标 {
    position: absolute;
    top: 8px;
    right: 8px;
    width: 24px;
    height: 24px;
    padding: 3px;
    border-radius: 50%;
    background: var(--面板背景颜色);
    pointer-events: none;
  }
  .面板空 {
    display: grid;
    place-content: center;
    justify-items: center;
    gap: var(--间距-4);
    height: 100%;
    padding: 0 var(--间距-5) var(--间距-3);
    text-align: center;
  }
  .面板空 p {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-舒展);
  }
  .收回钮 {
    position: absolute;
    top: -26px;
    right: 14px;
    height: 36px;
    padding: 0 var(--间距-4);
    border: 1px solid var(--边框颜色);
    border-radius: 18px;
    background: var(--面板背景颜色);
    box-shadow: var(--浅阴影);
    color: var(--主色调);
    font-size: var(--字号-说明);
    font-weight: 700;
  }

  .拖影 {
    position: fixed;
    z-index: 11;
    width: 88px;
    height: 88px;
    margin: -44px 0 0 -44px;
    pointer-events: none;
  }
  .拖影[data-飞="回"] {
    transition:
      left 0.26s cubic-bezier(0.3, 1.4, 0.5, 1),
      top 0.26s cubic-bezier(0.3, 1.4, 0.5, 1);
  }
  .拖影[data-飞="嘴"] {
    transform: scale(0.62);
    transition:
      left 0.4s cubic-bezier(0.3, 0.6, 0.4, 1),
      top 0.4s cubic-bezier(0.3, 0.6, 0.4, 1),
      transform 0.4s ease-out;
  }
  .拖影[data-飞="桶"] {
    opacity: 0;
    transform: scale(0.2);
    transition: 0.25s ease-in;
  }
  .拖影[data-吃完] {
    opacity: 0;
    transform: scale(0.434);
    transition: 0.2s ease-out;
  }

  .垃圾桶 {
    position: absolute;
    right: 14px;
    bottom: calc(var(--底部导航占位) + 154px);
    z-index: 10;
    width: 64px;
    height: 64px;
    opacity: 0;
    pointer-events: none;
    transition: opacity 0.25s ease-out;
  }
  .垃圾桶[data-显] {
    opacity: 1;
  }
  .垃圾桶身 {
    height: 100%;
    transform-origin: 50% 85%;
    transition: transform 0.18s cubic-bezier(0.3, 1.4, 0.5, 1);
    animation: 桶呼吸 2s ease-in-out infinite;
  }
  .垃圾桶身 img {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
  }
  .垃圾桶[data-状态] .垃圾桶身 {
    transform: scale(1.15);
    animation: none;
  }
  .垃圾桶[data-状态="悬"] .垃圾桶身 {
    transform: scale(1.3);
  }
  .垃圾桶[data-状态] .桶关,
  .垃圾桶:not([data-状态]) .桶开 {
    visibility: hidden;
  }
  @keyframes 桶呼吸 {
    50% {
      transform: scale(1.06);
    }
  }
`;
