/*
 * Shows a promise that the user signs by holding a control, then a bright confirmation screen with
 * a continue button. The text fades in character by character once the page has entered. Signing
 * writes the user's mark, changes the label and, after a short pause, covers the page with the
 * confirmation. The caller's promise resolves only when continue is tapped, and both screens are
 * left in the host.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { 双语, 是英文 } from '../../../toolkit/texts/pair';
import { 创建按住签署 } from '../../protocol/preview/hold-to-sign';
import { 等待毫秒 } from '../../protocol/preview/motion';
import { 承诺标记 } from '../../shell/data/finale-marks';
import { 创建按钮 } from '../../shell/kit/controls';
import { 减弱动效中, 带减弱动效的动画 } from '../../shell/layers/motion';
import { 轻触再 } from '../../shell/native/haptics';
import { 盖上 } from './guide-page';
import { 翻译固定文案 } from './texts';

/** 夜里许诺，签完天亮：这两幅景不跟主题走。 */
const 承诺样式 = css`
  .promise-page,
  .promise-signed {
    position: absolute;
    inset: 0;
    z-index: 50;
    overflow: hidden;
  }
  .promise-page {
    display: flex;
    flex-direction: column;
    gap: 12px;
    padding: var(--安全区顶部) 16px var(--安全区底部);
    overflow-y: auto;
    color: #fff;
    background:
      radial-gradient(circle at 14% 8%, #fff 1px, transparent 2px),
      radial-gradient(circle at 82% 6%, #fffc 1.5px, transparent 2.5px),
      radial-gradient(circle at 92% 47%, #fff 1px, transparent 2px),
      radial-gradient(circle at 9% 53%, #fffc 1.5px, transparent 2.5px),
      radial-gradient(circle at 68% 57%, #fffa 1px, transparent 2px),
      radial-gradient(circle at 31% 60%, #fffa 1px, transparent 2px),
      radial-gradient(ellipse 120% 46% at 50% 104%, #a565d8, #5a2fae 52%, transparent), #2b1670;
  }
  /* 字大的人，先让出上下的空，按钮不压着字。 */
  .promise-page::before,
  .promise-page::after {
    content: "";
    flex: 0 1 11vh;
  }
  .promise-line {
    margin: 0;
    font-weight: 900;
    line-height: 1.35;
    text-align: center;
    text-wrap: balance;
  }
  .promise-line span {
    opacity: 0;
    white-space: pre-wrap;
    transition: opacity 0.28s ease-out;
  }
  .promise-line .promise-digit {
    color: #f6b8ff;
    font-size: 1.5em;
    line-height: 1;
  }
  .promise-hold {
    --主色调: #f6b8ff;
    --轨道颜色: #ffffff40;
    --卡片背景颜色: #4a2699;
    --强调背景颜色: #35197f;
    display: grid;
    flex: none;
    justify-items: center;
    margin-top: auto;
    gap: 6px;
    color: #e6d9ff;
    font-size: var(--字号-标题);
    font-weight: 700;
    user-select: none;
  }
  .promise-signed {
    background:
      radial-gradient(circle at 50% 44%, #fff8ee, #fff8ee00 46%), linear-gradient(#e6d6fb, #fbdde9 62%, #fdeee2);
  }
  .promise-signed h1 {
    position: absolute;
    top: 18%;
    right: 12px;
    left: 12px;
    margin: 0;
    color: #2a1744;
    font-size: min(37px, 9.5vw);
    font-weight: 900;
    line-height: 1.35;
    text-align: center;
    text-wrap: balance;
    transform: translateY(-50%);
  }
  .promise-mascot {
    position: absolute;
    top: 50%;
    left: 50%;
    width: min(355px, 44vh);
    aspect-ratio: 1;
    transform: translate(-50%, -52%);
  }
  .promise-mascot img {
    position: relative;
    width: 100%;
    height: 100%;
    object-fit: contain;
    animation: promise-hop 1400ms infinite;
  }
  .promise-mascot::before {
    content: "";
    position: absolute;
    right: 24%;
    bottom: -2%;
    left: 24%;
    height: 9%;
    background: radial-gradient(closest-side, #6b3f8f47, transparent);
    animation: promise-shadow 1400ms ease-in-out infinite;
  }
  .promise-signed .kit-button {
    position: absolute;
    right: 32px;
    bottom: calc(9vh + var(--安全区底部));
    left: 32px;
    min-height: 64px;
    border-radius: 32px;
    background: #231a2e;
    color: #fff;
    font-size: 22px;
    font-weight: 800;
  }
  @keyframes promise-hop {
    0%,
    100% {
      transform: scale(1.04, 0.95);
      animation-timing-function: cubic-bezier(0.3, 0, 0.4, 1);
    }
    50% {
      transform: translateY(-40px) scale(0.98, 1.03);
      animation-timing-function: cubic-bezier(0.6, 0, 0.7, 1);
    }
  }
  @keyframes promise-shadow {
    50% {
      opacity: 0.55;
      transform: scale(0.74);
    }
  }
`;

/**
 * Spreading the string splits it by code point, so a surrogate pair stays in one span. Digits get
 * their own class, which makes the 7 larger and tinted.
 */
export function 创建逐字淡入行(文字: string, 字号: number): { 行: HTMLElement; 字组: HTMLElement[] } {
  const 字组 = [...文字].map((字) =>
    创建元素('span', { className: /\d/.test(字) ? 'promise-digit' : '', children: 字 }),
  );
  // 比 390 窄的屏幕上按比例缩小，一句话才不会折行。
  const fontSize = `min(${字号}px, ${(字号 / 3.9).toFixed(2)}vw)`;
  // Size 27 becomes min(27px, 6.92vw): about 27px on a 390px wide screen and about 22px on a 320px
  // one. The spans are returned in reading order for the fade-in.
  return { 行: 创建元素('p', { className: 'promise-line', style: { fontSize }, children: 字组 }), 字组 };
}

/**
 * Each character starts 70 ms after the one before, so the 0.28 s fades overlap. The loop stops
 * once a character has left the document, and it checks reduced motion at every step, so the rest
 * appears at once when that is on.
 */
async function 逐字显示(字组: HTMLElement[]): Promise<void> {
  for (const 字 of 字组) {
    if (!字.isConnected) return;
    字.style.opacity = '1';
    if (!减弱动效中()) await 等待毫秒(70);
  }
}

/**
 * The rules for this screen live in the style element inside the signing page, so that page must
 * stay in the host while this one is up.
 */
function 显示签好了页(宿主: HTMLElement): Promise<void> {
  return new Promise((答) => {
    const 继续 = 创建按钮(翻译固定文案('继续'), {
      onclick: 轻触再(答),
    });
    const 块 = 创建元素('div', {
      className: 'promise-signed',
      children: [
        创建元素('h1', { children: 双语('签好了，我们开始吧', "All set, let's begin") }),
        创建元素('div', {
          className: 'promise-mascot',
          children: 创建元素('img', { src: 素材地址('绒豆', '跳起'), alt: '' }),
        }),
        继续,
      ],
    });
    // Appending comes first so that the brightness fade below runs on an element already in the
    // document. It also makes the signing page inert.
    void 盖上(宿主, 块);
    void 带减弱动效的动画(
      块,
      [
        { opacity: 0, filter: 'brightness(1.7)' },
        { opacity: 1, filter: 'none' },
      ],
      650,
      0,
      'ease-out',
    );
  });
}

/** 人在“签好了”那一屏点了继续才答复。 */
export async function 显示承诺签名页(宿主: HTMLElement, 用户id: string): Promise<void> {
  // Each line has its own size. The English middle sentence is longer than the Chinese one, hence
  // 22 instead of 27.
  const 各行 = [
    创建逐字淡入行(双语('我答应自己：', 'I promise myself:'), 42),
    创建逐字淡入行(双语('每天早晚跟着 Mirvo 护肤，', 'to follow Mirvo every morning and night,'), 是英文() ? 22 : 27),
    创建逐字淡入行(双语('先坚持 7 天', 'starting with 7 days'), 44),
  ];
  const 标签 = 创建元素('span', { children: 翻译固定文案('按住签下') });
  // The label goes in first; the signing control is prepended later and so ends up above it.
  const 按住区 = 创建元素('div', { className: 'promise-hold', 'data-enter': '4', children: 标签 });
  const 页 = 创建元素('section', {
    className: 'promise-page',
    children: [
      创建元素('style', { textContent: 承诺样式 }),
      // 一个字一个元素：读屏会一个字一个字地念，所以整句话另给它。
      创建元素('div', {
        role: 'heading',
        'aria-level': 1,
        ariaLabel: 各行.map(({ 行 }) => 行.textContent).join(双语('', ' ')),
        'data-enter': '2',
        children: 创建元素('div', { 'aria-hidden': 'true', children: 各行.map(({ 行 }) => 行) }),
      }),
      按住区,
    ],
  });
  // Nothing below runs until the control calls 签好. There is no way to skip from this page.
  await new Promise<void>((签好) => {
    let 上次 = 0;
    // Only the direction matters: a rise such as 0 to 0.2 asks the user to keep holding, a fall
    // such as 0.5 to 0.3 restores the first label, and an equal value leaves the text alone so it
    // is not rewritten on every report.
    const 进度 = (现在: number) => {
      if (现在 !== 上次) 标签.textContent = 翻译固定文案(现在 > 上次 ? '继续按住' : '按住签下');
      上次 = 现在;
    };
    // The diameter follows the window width at the moment of opening: 390px gives 165px, and from
    // about 426px on it stays at 180px. It is not recalculated on resize.
    按住区.prepend(
      创建按住签署({ 名称: 翻译固定文案('按住签下'), 签好, 进度, 直径: Math.min(180, Math.round(innerWidth * 0.423)) }),
    );
    // The characters wait for the entrance to end, otherwise the first ones would fade in unseen.
    // Signing does not wait for them.
    void 盖上(宿主, 页).then(() => 逐字显示(各行.flatMap(({ 字组 }) => 字组)));
  });
  // Written before the confirmation screen, so closing the app there does not ask for the
  // signature again.
  承诺标记.写入(用户id);
  // A new element with role status announces the result. A late progress report would write to the
  // detached label and change nothing on screen.
  标签.replaceWith(创建元素('span', { role: 'status', children: 翻译固定文案('已签下') }));
  // Leaves time to see the signed state before the next screen covers it.
  await 等待毫秒(减弱动效中() ? 900 : 1600);
  await 显示签好了页(宿主);
}
