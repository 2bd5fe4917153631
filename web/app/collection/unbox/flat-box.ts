/*
 * Draws the box and its remaining wrappings with plain elements and CSS 3D transforms. Every layer
 * is a full cuboid of three visible faces at the same place, and its look comes from the data-层
 * attribute, which picks the face backgrounds in the stylesheet. Sizes are in em, so the font size
 * of .平盒 scales the whole drawing. 创建平面盒子 returns the element together with a function that sends
 * off the outermost wrapping on each call.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import type { 层种类, 层配置 } from '../scene/types';

/** 每一层是三个面的长方体，外面的画在里面的上头；`--面` 是它的花样，顶上不一样的另写 `--顶`。 */
export const 平面盒子样式 = css`
  .平盒 {
    --宽: 11em;
    --高: 7.4em;
    --深: 6.6em;
    position: relative;
    display: block;
    width: 15em;
    height: 13em;
    font-size: min(4.7vw, 2.5vh, 22px);
    animation: 平盒呼吸 3.6s ease-in-out infinite;
  }
  .平盒::before {
    content: "";
    position: absolute;
    inset: auto -12% -14%;
    height: 44%;
    background: radial-gradient(closest-side, rgba(255, 190, 225, 0.45), transparent);
  }
  :disabled > .平盒 {
    animation: 平盒发抖 0.36s linear infinite;
  }
  .平层,
  .平体,
  .平体 > * {
    position: absolute;
    inset: 0;
    margin: auto;
  }
  .平层 {
    perspective: 70em;
  }
  .平体 {
    transform: rotateX(-24deg) rotateY(-27deg);
    transform-style: preserve-3d;
  }
  .平体 > i {
    width: var(--宽);
    height: var(--高);
    border-radius: 0.14em;
    background: var(--面);
    transform: translateZ(calc(var(--深) / 2));
  }
  .平体 > i:nth-child(2) {
    height: var(--深);
    background: var(--顶, var(--面));
    box-shadow: inset 0 0 0 9em rgba(255, 255, 255, var(--亮, 0.26));
    transform: rotateX(90deg) translateZ(calc(var(--高) / 2));
  }
  .平体 > i:nth-child(3) {
    width: var(--深);
    box-shadow: inset 0 0 0 9em rgba(70, 20, 90, var(--暗, 0.2));
    transform: rotateY(90deg) translateZ(calc(var(--宽) / 2));
  }
  .平体 > b {
    display: grid;
    place-items: center;
    width: 3.3em;
    height: 3.3em;
    border-radius: 50%;
    transform: translateY(0.7em) translateZ(calc(var(--深) / 2 + 0.1em));
  }
  .平体 svg {
    display: none;
    width: 58%;
  }
  .平层:is([data-层="盒盖"], [data-层="封口贴"], [data-层="火漆印"]) svg {
    display: block;
  }
  .平层[data-层="盒盖"] {
    --面: linear-gradient(#cdb0f7 0 23%, #f7dc9b 0 26%, #7d58bf 0 28%, #a582e6 38%, #8f6bd6);
    --顶: linear-gradient(#c0a0f2 0 40%, #eec46f 0, #ffe9b0 50%, #eec46f 60%, #c0a0f2 0);
    color: #ffe9b0;
  }
  .平层[data-层="盒盖"] b {
    border: 0.14em solid;
  }
  .平层[data-层="包装纸"] {
    --面:
      radial-gradient(circle, #fff6f0 0.2em, transparent 0.23em) 0 0 / 1.5em 1.5em,
      radial-gradient(circle, #ffe0a6 0.12em, transparent 0.15em) 0.75em 0.75em / 1.5em 1.5em, #f9a8c0;
  }
  .平层[data-层="锡纸袋"] {
    --面:
      repeating-linear-gradient(90deg, rgba(90, 80, 130, 0.3) 0 0.1em, transparent 0.1em 0.3em) 0 0 / 100% 0.8em
      no-repeat,
      linear-gradient(118deg, #b9b7d6, #f7f5ff 22%, #aeb4d8 40%, #f4e3f6 58%, #c4e3ee 74%, #a9a5cc);
  }
  .平层[data-层="塑封膜"] {
    --面: linear-gradient(
      120deg,
      rgba(210, 235, 255, 0.22) 14%,
      rgba(255, 255, 255, 0.7) 16% 23%,
      rgba(210, 235, 255, 0.2) 25% 28%,
      rgba(255, 255, 255, 0.55) 29% 31%,
      rgba(210, 235, 255, 0.14) 32% 78%,
      rgba(255, 255, 255, 0.45)
    );
    --亮: 0.06;
    --暗: 0;
  }
  .平层[data-层="塑封膜"] .平体 {
    transform: scale(1.02) rotateX(-24deg) rotateY(-27deg);
  }
  .平层[data-层="塑封膜"] i {
    border: 1px solid rgba(255, 255, 255, 0.7);
  }
  .平层:is([data-层="丝带"], [data-层="封口贴"], [data-层="火漆印"]) {
    --亮: 0;
    --暗: 0;
  }
  .平层[data-层="丝带"] {
    --带: transparent calc(50% - 0.7em), #e9b04f 0, #ffe7a8 50%, #e9b04f calc(50% + 0.7em), transparent 0;
    --面: linear-gradient(90deg, var(--带));
    --顶: linear-gradient(90deg, var(--带)), linear-gradient(var(--带));
  }
  .平层[data-层="丝带"]::before,
  .平层[data-层="丝带"]::after {
    content: "";
    position: absolute;
    top: 1.35em;
    right: 50%;
    z-index: 1;
    width: 3.1em;
    height: 1.9em;
    border-radius: 1.1em 100% 0.2em 0.8em;
    background:
      radial-gradient(42% 26% at 62% 66%, #c98a2e 92%, transparent), linear-gradient(150deg, #fff0c2, #efb757);
    box-shadow: 0 0.12em 0.25em rgba(120, 50, 40, 0.3);
    transform: rotate(10deg);
    transform-origin: 100% 80%;
  }
  .平层[data-层="丝带"]::after {
    transform: scaleX(-1) rotate(10deg);
  }
  .平层[data-层="封口贴"] b {
    width: 3.8em;
    height: 3.8em;
    border: 0.22em solid #fff;
    background: #ffd3e1;
    color: #d9528a;
  }
  .平层[data-层="火漆印"] b {
    border-radius: 48% 54% 46% 52%;
    background: radial-gradient(circle, #c2304d 52%, #8f1c38 56%, #d84a63 66%, #a82443);
    box-shadow: 0 0.15em 0.3em rgba(60, 0, 20, 0.45);
    color: #f59aa8;
  }
  .平层.拆掉 {
    opacity: 0;
    transform: translate(42%, -38%) rotate(24deg) scale(1.12);
    transition:
      transform 0.6s cubic-bezier(0.3, 0, 0.4, 1),
      opacity 0.4s 0.2s;
  }
  .平层.包回 {
    animation: 平层包回 0.7s cubic-bezier(0.2, 0.8, 0.2, 1) var(--等) backwards;
  }
  @keyframes 平层包回 {
    from {
      opacity: 0;
      transform: translate(42%, -38%) rotate(24deg) scale(1.12);
    }
  }
  @keyframes 平盒呼吸 {
    50% {
      transform: translateY(-0.35em);
    }
  }
  @keyframes 平盒发抖 {
    25% {
      transform: rotate(-2.5deg);
    }
    75% {
      transform: rotate(2.5deg);
    }
  }
`;

/** 不用 WebGL 画的盒子，带着还没拆的每一层。 */
export function 创建平面盒子({ 序列, 已拆层数, 包回 }: 层配置, 徽记: () => Element) {
  // Serves the wrappings and the lid alike. The lid passes -1 as its number, which lies below any
  // layer index, so it never takes part in the rewrapping.
  const 画一层 = (种类: 层种类, 序号: number) => {
    // The order matters, because the stylesheet turns the second i into the top and the third into
    // the right side, while the first stays in front. 徽记 is called anew for each layer, since a
    // DOM node can have only one parent. The stylesheet shows the emblem just on the lid, the
    // sticker and the wax seal.
    const 面们 = [创建元素('i'), 创建元素('i'), 创建元素('i'), 创建元素('b', { children: 徽记() })];
    // Counts from the inside out. With 起始层号 1 and 层数 3, layers 1, 2 and 3 get 3, 2 and 1, so their
    // delays are 1.2s, 0.8s and 0.4s and the innermost returns first. Layers further in than the
    // range get 0 or less and therefore no animation class.
    const 第几个包回 = 包回 && 序号 >= 包回.起始层号 ? 包回.起始层号 + 包回.层数 - 序号 : 0;
    return 创建元素('span', {
      className: 第几个包回 > 0 ? '平层 包回' : '平层',
      'data-层': 种类,
      style: { '--等': `${第几个包回 * 0.4}s` },
      children: 创建元素('span', { className: '平体', children: 面们 }),
    });
  };
  // Keeps the outer-to-inner order and each layer's original number, which the rewrapping range
  // refers to. For 包装纸, 丝带, 盒盖 with one layer already off, only 丝带 remains here; the lid is drawn
  // separately below.
  const 包装们 = 序列.flatMap((种类, 序号) => (序号 < 已拆层数 || 种类 === '盒盖' ? [] : [画一层(种类, 序号)]));
  // The lid comes first and the outermost wrapping last, because later elements are painted over
  // earlier ones. The list is copied before reversing, since reverse works in place and 拆掉一层
  // relies on the outermost being at the front.
  return {
    元素: 创建元素('span', {
      className: '平盒',
      ariaHidden: 'true',
      children: [画一层('盒盖', -1), [...包装们].reverse()],
    }),
    // shift takes the layer off the list while its element stays in the document, so the class can
    // play the fly-off transition. Once the list is empty the call does nothing, and the lid is
    // never removed this way.
    拆掉一层: () => 包装们.shift()?.classList.add('拆掉'),
  };
}
