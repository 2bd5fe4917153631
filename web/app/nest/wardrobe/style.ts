/*
 * Lays out the wardrobe page as a full-height column: top bar, room with the stage, and an info
 * area with buttons below. The stage gives up height on short screens while the area below keeps
 * its own. Mirror, rug and 替身 are placed in percentages of the stage, so they keep meeting the
 * floor the camera draws at 地面. Their pointer events are off, as are the canvas's, which leaves
 * dragging to 舞台区 itself.
 */
import { css } from '../../../toolkit/base';

/** 试衣间的相机里，地面在画面从上往下的这里。 */
const 地面 = '87%';

/**
 * With 地面 at 87%, the rug spans 82% to 93% and 替身 stands at 89%. The mirror's foot, 20% up, meets
 * the line where wall turns to floor. A 台高 of 600px makes the mirror 282px wide and the rug 360px;
 * until it is set, both widths fall back to 0. touch-action leaves vertical scrolling and pinching
 * to the browser and sideways drags to the page. The hidden rule needs its !important, or the
 * display values of the classes would win.
 */
export const 衣柜样式 = css`
  /* 记号 .金币数字 .主按钮 */
  :host {
    display: block;
  }
  [hidden] {
    display: none !important;
  }
  .页面 {
    --墙: color-mix(in srgb, var(--进度环终色) 16%, var(--背景颜色));
    --地: color-mix(in srgb, var(--进度环终色) 30%, var(--背景颜色));
    --镜框: color-mix(in srgb, var(--进度环起色) 42%, var(--背景颜色));
    display: flex;
    flex-direction: column;
    max-width: 480px;
    height: 100dvh;
    min-height: 420px;
    margin: 0 auto;
    padding-top: calc(var(--间距-2) + var(--安全区顶部));
    overflow: hidden;
    color: var(--文字颜色);
    background: var(--墙);
    user-select: none;
  }
  .页面 .kit-top-bar {
    margin: 0 var(--间距-3);
  }
  .金币 {
    display: flex;
    align-items: center;
    gap: var(--间距-1);
    height: 36px;
    padding: 0 var(--间距-3) 0 6px;
    border-radius: 18px;
    background: var(--主要背景颜色);
    box-shadow: var(--浅阴影);
    font-weight: 700;
  }
  .金币 img {
    width: 26px;
    height: 26px;
  }
  .屋子 {
    display: flex;
    flex: 2 1 auto;
    flex-direction: column;
    justify-content: flex-end;
    min-height: 0;
  }
  .舞台区 {
    position: relative;
    /* 再高，最宽的那几身就出了画面。 */
    flex: 0 1 min(138vw, 660px);
    min-height: 0;
    background: linear-gradient(transparent 80%, var(--地) 80%);
    touch-action: pan-y pinch-zoom;
    cursor: grab;
  }
  .镜子,
  .地毯,
  .替身 {
    position: absolute;
    left: 50%;
    transform: translateX(-50%);
    pointer-events: none;
  }
  .镜子 {
    bottom: 20%;
    width: calc(var(--台高, 0px) * 0.47);
    height: 70%;
    border: 9px solid var(--镜框);
    border-bottom: 0;
    border-radius: 999px 999px 0 0;
    background:
      linear-gradient(
        125deg,
        transparent 24%,
        var(--柔光颜色) 24% 31%,
        transparent 31% 34%,
        var(--柔光颜色) 34% 36%,
        transparent 36%
      ),
      linear-gradient(var(--主要背景颜色), var(--柔和卡片背景));
    box-shadow: 0 0 48px var(--柔光颜色);
  }
  .地毯 {
    top: calc(${地面} - 5%);
    width: calc(var(--台高, 0px) * 0.6);
    height: 11%;
    border-radius: 50%;
    background: radial-gradient(36% 30% at 50% 50%, var(--深阴影颜色) 55%, transparent), var(--强调背景颜色);
    box-shadow: 0 5px 0 var(--镜框);
  }
  .试衣画布 {
    position: absolute;
    inset: 0;
    display: block;
    width: 100%;
    height: 100%;
    pointer-events: none;
  }
  .替身 {
    bottom: calc(98% - ${地面});
    height: 52%;
  }
  .替身[data-原味] {
    height: 42%;
  }
  .台下 {
    display: grid;
    flex: 1 0 auto;
    grid-template: 1fr auto / 44px 1fr 44px;
    align-items: center;
    gap: var(--间距-4) var(--间距-2);
    padding: 0 var(--间距-5) calc(var(--间距-5) + var(--安全区底部));
    background: var(--地);
  }
  .信息 {
    display: grid;
    grid-column: 2;
    align-content: center;
    gap: 2px;
    min-height: 84px;
    text-align: center;
  }
  .造型名 {
    margin: 0;
    font-size: var(--字号-页题);
    line-height: var(--行高-紧凑);
  }
  .来自,
  .第几件 {
    margin: 0;
    font-size: var(--字号-说明);
  }
  .第几件 {
    font-size: var(--字号-小);
    font-variant-numeric: tabular-nums;
  }
  .台下 .kit-icon-button:disabled {
    opacity: 0.35;
  }
  .底部 {
    grid-column: 1 / -1;
    min-height: 52px;
  }
  .没读到 {
    position: absolute;
    inset: var(--间距-2) var(--间距-4) auto;
    z-index: var(--层级-抬起);
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: var(--间距-3);
    padding: var(--间距-2) var(--间距-2) var(--间距-2) var(--间距-4);
    font-size: var(--字号-正文);
  }
  .没读到 button {
    flex: none;
  }
`;
