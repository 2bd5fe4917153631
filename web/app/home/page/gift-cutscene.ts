/*
 * Plays the full-screen scene that hands over a blind box, then answers whether the box reached
 * the home page. Taps drive it through three steps held in one variable, 下一步: the box appears, is
 * received, and leaves for home. Each step sets what comes next before doing anything slow, so a
 * quick second tap moves on instead of repeating the step. An error in a step is logged, closes
 * the scene and answers false.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, 块 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 取成品过场文案, 取见面礼过场文案 } from '../../shell/kit/progress';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 交互层表 } from '../../shell/layers/layer-records';
import { 减弱动效中, 带减弱动效的动画, 标准缓动, 等待动画 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 播放音效 } from '../../shell/sound/effects';

const 过场样式 = css`
  .gift-scene,
  .gift-stage {
    position: fixed;
    inset: 0;
  }
  .gift-stage {
    display: grid;
    grid-template-rows: 1fr auto auto 1fr auto;
    justify-items: center;
    padding: var(--安全区顶部) 24px calc(24px + var(--安全区底部));
    background: var(--引导页面背景);
    color: var(--文字颜色);
    text-align: center;
  }
  .gift-stage h1 {
    align-self: end;
    margin: 0 0 12px;
    font-size: var(--字号-大题);
    line-height: 1.3;
    text-wrap: balance;
  }
  .gift-stage p {
    max-width: 300px;
    min-height: 3em;
    margin: 12px 0 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-舒展);
    line-height: 1.5;
    text-wrap: balance;
  }
  .gift-stage > .kit-button {
    grid-row: 5;
    max-width: 432px;
  }
  .gift-spot {
    position: relative;
    width: min(220px, 32dvh);
    aspect-ratio: 1;
  }
  .gift-spot > *,
  .gift-spot img,
  .gift-flyer img {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
    object-fit: contain;
  }
  .gift-spot button {
    padding: 0;
    border: 0;
    border-radius: 32px;
    background: none;
  }
  .gift-spot [hidden] {
    display: none;
  }
  .gift-glow {
    border-radius: 50%;
    background: radial-gradient(closest-side, rgb(240 196 116 / 55%), transparent);
    opacity: 0;
    scale: 1.6;
  }
  .gift-flyer {
    position: fixed;
    pointer-events: none;
  }
`;

/** 盒子在抱盒绒豆那张图里的位置，按图的边长算。 */
const 怀里 = { x: 0.48, y: 0.76, 宽: 0.42 };

export type 过场配置 = {
  根: ShadowRoot;
  /** 刚看过计划的人不必再听“计划好啦”：送的是见面礼，盒子要等一等。 */
  见面礼: boolean;
  找首页的盒子(): HTMLElement | null;
};

/** 沿一条先抬后落的弧飞过去，快到时换成怀里的那张图。 */
async function 飞回首页(层: HTMLElement, 盒子: HTMLElement, 家: DOMRect): Promise<void> {
  const 起 = 盒子.getBoundingClientRect();
  const [远处的, 怀里的] = (['登场', '怀里'] as const).map((名) =>
    创建元素('img', { src: 素材地址('礼盒', 名), alt: '' }),
  );
  const 分身 = 创建元素('div', {
    className: 'gift-flyer',
    style: { left: `${起.left}px`, top: `${起.top}px`, width: `${起.width}px`, height: `${起.height}px` },
    children: [远处的, 怀里的],
  });
  // The flyer goes into the outer layer, beside the stage, because the stage fades out during the
  // flight and would take it along.
  层.append(分身);
  盒子.style.visibility = 'hidden';
  // Offsets run from centre to centre, matching a scale around the centre. With the home image at
  // left 100 and 200 wide, the target is 100 + 200 × 0.48 = 196; a box centred at 190 then moves 6
  // to the right.
  const x = 家.left + 家.width * 怀里.x - (起.left + 起.width / 2);
  const y = 家.top + 家.height * 怀里.y - (起.top + 起.height / 2);
  // A vertical distance of 240 lifts by 60; short and long trips are held to 40 and 90. A 200 wide
  // home image and a 220 wide box give a final scale of 84 / 220, about 0.38.
  const [抬高, 倍数] = [Math.min(90, Math.max(40, Math.abs(y) / 4)), (家.width * 怀里.宽) / 起.width];
  const 路线 = Array.from({ length: 21 }, (_, 序) => {
    const 走了 = 序 / 20;
    // Runs from -1 at the start through 0 at 55% to 1 at the end, so the lift factor 1 - 离顶² is
    // nothing, full, then nothing again.
    const 离顶 = (走了 - 0.55) / (走了 < 0.55 ? 0.55 : 0.45);
    return {
      transform: `translate(${x * 走了}px, ${y * 走了 - 抬高 * (1 - 离顶 ** 2)}px) scale(${1 + (倍数 - 1) * 走了})`,
    };
  });
  const 时长 = { duration: 800, easing: 'ease-in-out', fill: 'both' } as const;
  远处的?.animate({ opacity: [1, 1, 0], offset: [0, 0.6, 1] }, 时长);
  怀里的?.animate({ opacity: [0, 0, 1], offset: [0, 0.6, 1] }, 时长);
  await 等待动画(分身.animate(路线, 时长));
}

/** 层收掉时答复：盒子是不是飞到了首页。 */
export function 播放送盒过场({ 根, 见面礼, 找首页的盒子 }: 过场配置): Promise<boolean> {
  const 文案 = 见面礼 ? 取见面礼过场文案 : 取成品过场文案;
  const 标题 = 创建元素('h1', { children: 文案(1) });
  const 说明 = 创建元素('p', { role: 'status' });
  const 绒豆 = 创建元素('img', { src: 素材地址('绒豆', '跳起'), alt: '' });
  const 光 = 创建元素('span', { className: 'gift-glow' });
  const 盒子 = 创建元素('button', {
    hidden: true,
    ariaLabel: 双语('盲盒', 'Blind box'),
    children: 创建元素('img', { src: 素材地址('礼盒', '登场'), alt: '', draggable: false }),
  });
  const 按钮 = 创建按钮(双语('有礼物？', 'A gift?'), { 大小: '大', 通栏: true });
  const 舞台 = 块('gift-stage', [
    标题,
    创建元素('div', { className: 'gift-spot', children: [光, 绒豆, 盒子] }),
    说明,
    按钮,
  ]);
  const 层 = 创建元素('section', {
    className: 'gift-scene',
    ariaLabel: 取成品过场文案(2) ?? null,
    children: [创建页面通用样式(), 创建元素('style', { textContent: 过场样式 }), 舞台],
  });
  const 动 = (帧们: PropertyIndexedKeyframes, 选项: KeyframeAnimationOptions) =>
    减弱动效中() ? null : 盒子.animate(帧们, 选项);

  return new Promise((答) => {
    const 收掉 = (飞到了: boolean) => {
      // Answering comes before closing, and a promise settles once, so a later 收掉(false) cannot
      // change the result.
      答(飞到了);
      关闭交互层(层, true);
    };
    let 下一步: (() => unknown) | null = 登场;

    async function 登场(): Promise<void> {
      下一步 = 点盒子;
      标题.textContent = 文案(2) ?? '';
      按钮.textContent = 双语('点一点盲盒', 'Tap the box');
      绒豆.hidden = true;
      盒子.hidden = false;
      播放音效('抱盒子');
      void 带减弱动效的动画(光, [{ opacity: 0 }, { opacity: 1 }], 600);
      const 弹跳 = [
        { opacity: 0, transform: 'translateY(40px) scale(.5)' },
        { opacity: 1, transform: 'translateY(-14px) scale(1.06)', offset: 0.6 },
        { opacity: 1, transform: 'none' },
      ];
      await 带减弱动效的动画(盒子, 弹跳, 560, 120);
      // scale is a CSS property of its own, so this endless pulse combines with the transform and
      // rotate animations of the next step.
      动({ scale: [1, 1.025] }, { duration: 1600, direction: 'alternate', iterations: Infinity });
    }

    function 点盒子(): void {
      下一步 = 离场;
      标题.textContent = 文案(3) ?? '';
      按钮.textContent = 双语('好的', 'Got it');
      播放音效('获得奖励');
      if (!见面礼)
        return void 动({ transform: ['none', 'scale(1.08)', 'none'], offset: [0, 0.4, 1] }, { duration: 360 });
      动({ rotate: ['0deg', '-7deg', '6deg', '-4deg', '0deg'] }, { duration: 480 });
      说明.textContent = 双语(
        '盲盒先放在首页，做完今天的计划回来拆',
        "The box waits on Home. Come back after today's plan",
      );
    }

    async function 离场(): Promise<void> {
      // Cleared first: taps during the exit find no step to run.
      下一步 = null;
      const 图 = 找首页的盒子();
      // Scrolled before it is measured, so the flight aims at where the box ends up.
      图?.scrollIntoView({ block: 'nearest' });
      const 家 = 图?.getBoundingClientRect();
      const 能飞 = 家 !== undefined && 家.width > 0 && !减弱动效中();
      const 淡出 = 舞台.animate(
        { opacity: [1, 0] },
        { duration: 减弱动效中() ? 260 : 320, easing: 标准缓动, fill: 'both' },
      );
      await Promise.all([等待动画(淡出), 能飞 && 飞回首页(层, 盒子, 家)]);
      // Answers true whenever the home box has a width, also when reduced motion skipped the
      // flight.
      收掉(Boolean(家?.width));
    }

    const 往下 = async () => {
      轻触反馈();
      try {
        await 下一步?.();
      } catch (错误) {
        void 获得网页日志().warn('送盲盒过场播放失败', 错误);
        收掉(false);
      }
    };
    按钮.onclick = 往下;
    盒子.onclick = () => 下一步 === 点盒子 && 往下();
    打开交互层(根, 层, 层, 'fade', () => 收掉(false));
    // If the layer was not registered, there is no scene to tap through, so the promise is
    // answered here and the caller does not keep waiting.
    if (!交互层表.has(层)) 答(false);
  });
}
