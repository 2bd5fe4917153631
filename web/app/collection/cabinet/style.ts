import { css } from '../../../toolkit/base';
import { 柜宽, 柜高, 盖布顶y } from './stage/frame';

/** 没协议提示绕着画框里的这个高度缩放，才和它的柜子一起动。 */
const 提示支点 = 392;

export const 展柜样式 = css`
  :host {
    display: block;
  }
  .展柜页 {
    --台词底部: 150px;
    position: relative;
    height: var(--主页面可用高度);
    overflow: hidden;
    overflow: clip;
    isolation: isolate;
    background: var(--背景颜色);
    color: var(--文字颜色);
    -webkit-user-select: none;
    user-select: none;
    -webkit-touch-callout: none;
  }
  .铺满,
  .光晕,
  .布条暗 {
    position: absolute;
    inset: 0;
    pointer-events: none;
  }
  .展厅图 {
    position: absolute;
    max-width: none;
    will-change: transform;
  }
  .光晕,
  .顶灯 {
    will-change: opacity;
  }
  .暗幕 {
    background: #140a1c;
  }
  .标题栏 {
    position: absolute;
    top: calc(var(--安全区顶部) + 12px);
    right: 12px;
    left: 12px;
    z-index: 1;
    pointer-events: none;
  }
  .标题栏 button {
    pointer-events: auto;
  }
  .系列名 {
    margin: -4px 0 0;
    font-size: var(--字号-说明);
    text-align: center;
  }
  .系列名 b {
    margin-left: var(--间距-2);
    font-variant-numeric: tabular-nums;
  }
  .视口 {
    position: absolute;
    inset: 0;
    isolation: isolate;
    cursor: grab;
    touch-action: none;
  }
  .视口:active {
    cursor: grabbing;
  }
  .顶灯,
  .气泡层,
  .没协议层 {
    position: absolute;
    pointer-events: none;
  }
  .顶灯 img {
    width: 100%;
    height: 100%;
  }

  /* 一个柜子：画框里的像素是设计单位。 */
  .展柜视图,
  .画框,
  .画框 > *,
  .画布容器 canvas {
    position: absolute;
    top: 0;
    left: 0;
    transform-origin: 0 0;
    pointer-events: none;
  }
  .展柜视图 {
    will-change: transform;
  }
  .画框,
  .舞台层,
  .画布容器 canvas {
    width: ${柜宽}px;
    height: ${柜高}px;
  }
  .柜图,
  [data-没协议] .画布容器 canvas {
    pointer-events: auto;
  }
  .玻璃反光 {
    border-radius: 28px;
    background: linear-gradient(115deg, #fff0 8%, #ffffff1f 12%, #fff0 24%, #ffffff14 28%, #fff0 32%);
  }
  .剪影 {
    opacity: 0.62;
  }
  .小卡 {
    border-radius: 8px;
    box-shadow: 0 5px 10px rgba(60, 26, 85, 0.3);
  }
  .立牌 {
    display: none;
    border-radius: 6px;
    box-shadow: 0 6px 8px rgba(60, 26, 85, 0.35);
  }
  [data-平面] .立牌:not([hidden]) {
    display: block;
  }
  [data-低配] .小卡 {
    box-shadow: none;
  }
  /* 记号 .暗层 .盖布 */
  .布条 {
    position: absolute;
    height: 100%;
    background: var(--布);
    transform-origin: top;
  }
  .布条暗 {
    background: #140a1c;
    -webkit-mask: var(--布);
    mask: var(--布);
  }
  .盖布字 {
    position: absolute;
    inset: 0;
    display: grid;
    place-items: center;
    color: #fff6e6;
    font-size: 84px;
    font-weight: 700;
    letter-spacing: 0.06em;
    text-shadow: 0 4px 18px rgba(40, 14, 70, 0.5);
  }

  .没协议提示 {
    position: absolute;
    top: calc(${提示支点}px * var(--柜缩放));
    left: 50%;
  }
  .提示气泡 {
    position: absolute;
    bottom: calc(${提示支点 - 盖布顶y + 104}px * var(--柜缩放) + 10px);
    display: flex;
    align-items: center;
    gap: 6px;
    width: max-content;
    max-width: min(250px, 100vw - 56px);
    min-height: 44px;
    padding: 6px 16px;
    border: 0;
    border-radius: 22px;
    background: var(--主色调);
    color: var(--主色调文字);
    box-shadow: 0 6px 18px rgba(50, 20, 70, 0.22);
    font-size: var(--字号-说明);
    font-weight: 600;
    transform: translateX(-50%);
    pointer-events: auto;
  }
  .提示气泡:disabled {
    pointer-events: none;
  }
  .提示箭头 {
    position: absolute;
    bottom: -5px;
    left: calc(50% - 5px);
    width: 10px;
    height: 10px;
    border-radius: 2px;
    background: inherit;
    transform: translateX(var(--箭头偏移, 0px)) rotate(45deg);
  }
  .提示替身 {
    position: absolute;
    bottom: calc(${提示支点 - 盖布顶y - 22}px * var(--柜缩放));
    display: none;
    width: calc(160px * var(--柜缩放));
    max-width: none;
    transform: translateX(-50%);
  }
  [data-平面] .提示替身 {
    display: block;
  }

  .绒豆台词 {
    bottom: calc(var(--台词底部) + var(--安全区底部));
  }
  .页脚 {
    position: absolute;
    right: 16px;
    bottom: 26px;
    left: 16px;
    display: grid;
    grid-template-columns: minmax(0, 420px);
    justify-content: center;
    pointer-events: none;
  }
  .页脚 button {
    pointer-events: auto;
  }
  .滑动指示 {
    display: flex;
    align-items: center;
    justify-content: center;
    gap: var(--间距-2);
    height: 20px;
  }
  .滑动指示 button:disabled {
    opacity: 0.3;
  }
  .圆点排 {
    position: relative;
    height: 5px;
  }
  .圆点,
  .当前条 {
    position: absolute;
    width: 5px;
    height: 5px;
    border-radius: 3px;
    background: var(--主色调);
    transition:
      transform 0.26s,
      opacity 0.26s;
  }
  .圆点 {
    opacity: 0.4;
  }
  .圆点.当前 {
    opacity: 0;
  }
  .当前条 {
    width: 18px;
  }
  .滑动提示 {
    margin: 0 0 clamp(6px, (var(--主页面可用高度) - 700px) / 5, 30px);
    color: var(--次要文字颜色);
    font-size: var(--字号-微);
    line-height: 16px;
    text-align: center;
  }
  /* 横着的手机上没有空处：只留两个箭头，分在柜子两边。 */
  @media (max-height: 480px) {
    .滑动提示,
    .圆点排 {
      display: none;
    }
    .滑动指示 {
      gap: 130px;
    }
  }
  [data-没协议] .滑动提示 {
    margin-bottom: clamp(6px, (var(--主页面可用高度) - 700px) * 0.8, 120px);
  }

  .操作栏 {
    padding-bottom: var(--安全区底部);
  }
  .盲盒栏 {
    position: relative;
    display: flex;
    align-items: center;
    gap: var(--间距-3);
    width: 100%;
    min-height: 92px;
    padding: 10px 16px 10px 10px;
    border: 1px solid var(--柔和卡片边框);
    border-radius: var(--圆角-大);
    background: var(--实色卡片背景);
    color: inherit;
    box-shadow: var(--柔和卡片阴影);
    font-size: var(--字号-说明);
    line-height: var(--行高-紧凑);
    text-align: left;
    transition: transform var(--动画-快);
  }
  .盲盒栏[aria-disabled="false"]:active {
    transform: scale(0.985);
  }
  .盲盒栏.可拆 {
    border-color: var(--主色调);
    box-shadow:
      0 0 0 3px var(--主色调-极淡),
      var(--柔和卡片阴影);
  }
  .盲盒栏 img {
    flex: none;
    width: 60px;
    height: 60px;
    object-fit: contain;
  }
  .栏文字 {
    display: flex;
    flex: 1;
    flex-flow: row wrap;
    align-items: center;
    gap: 7px 8px;
    min-width: 0;
  }
  .栏头,
  .封条,
  .底行 {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: 0 var(--间距-2);
    width: 100%;
  }
  .栏头 {
    flex-wrap: wrap;
  }
  .栏标题 {
    font-size: var(--字号-强调);
    font-weight: 700;
  }
  .栏标签 {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .栏说明 {
    flex: 1;
    color: var(--次要文字颜色);
  }
  .栏说明:not([hidden]) ~ .底行 {
    width: auto;
  }
  .封条 {
    gap: 4px;
    height: 7px;
    border-radius: 4px;
  }
  .封条:empty {
    background: var(--轨道颜色);
  }
  .层点 {
    flex: 1;
    height: 100%;
    border-radius: inherit;
    background: var(--轨道颜色);
  }
  .层点.已拆 {
    background: var(--主色调);
  }
  .层点.可拆 {
    background: #f0b95a;
  }
  .底行 {
    color: var(--次要文字颜色);
  }
  .栏链接 {
    flex: none;
    color: var(--主色调);
    font-weight: 700;
  }
  .礼物角标 {
    position: absolute;
    top: -10px;
    left: 14px;
    padding: 3px 9px;
    border-radius: 11px;
    background: var(--主色调);
    color: var(--主色调文字);
    font-size: var(--字号-微);
    font-weight: 700;
  }
`;
