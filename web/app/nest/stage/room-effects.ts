/*
 * Cools the room on 断签 days and dims it while the pet sleeps. 房间效果层 turns the pet scene into a
 * level of 0, 1 or 2 and writes it as data-冷 on its own two elements and on the two ancestors of
 * 元素; the stylesheet takes the look from that attribute. The ancestors get it only when 应用 runs
 * after 元素 is attached. 小窝睡觉罩 holds the asleep flag: 进页 sets it from the clock, 叫醒 clears it and
 * tells the stage and the speech bubble.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, 块 } from '../../../toolkit/base';
import { 按设计矩形放置 } from '../design-units';
import { type 宠物场景, 是睡觉时间 } from '../pet/rules';
import { 灯罩中心, 雪窗矩形 } from '../room-layout';
import { 翻译固定文案 } from '../texts';
import type { 小窝舞台 } from './stage';

/**
 * The multiply tint sits at z-index 1, under the canvas at 2, so it colours the room but not the
 * character; the filter rules cool the character instead. Snow is at 3 and the sleep cover at 4.
 * Visibility is in the transition along with opacity, so the snow fades out before it is hidden.
 * At level 0 the flakes are also paused.
 */
export const 房间效果样式 = css`
  /* 记号 .灯罩组 */
  .房间效果,
  .冷罩,
  .睡觉罩,
  .舞台画布 {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
    pointer-events: none;
  }
  .冷罩 {
    z-index: 1;
    background: linear-gradient(#c3c9ee, #d3d0ee);
    mix-blend-mode: multiply;
    opacity: 0;
    transition:
      opacity 0.9s,
      background 0.9s;
  }
  .冷罩[data-冷="1"] {
    opacity: 0.8;
  }
  .冷罩[data-冷="2"] {
    background: linear-gradient(#b4bbe6, #8e98cf 30%, #a9a8d6);
    opacity: 1;
  }
  .舞台画布,
  .主角替身 {
    position: absolute;
    z-index: 2;
    display: block;
    pointer-events: none;
    transition: filter 0.9s;
  }
  .主角替身 {
    object-fit: contain;
    object-position: bottom;
  }
  .舞台[data-冷="1"] .舞台画布,
  .舞台[data-冷="1"] .主角替身 {
    filter: brightness(0.88) saturate(0.8) hue-rotate(-8deg);
  }
  .舞台[data-冷="2"] .舞台画布,
  .舞台[data-冷="2"] .主角替身 {
    filter: brightness(0.66) saturate(0.65) hue-rotate(-12deg);
  }
  .房间效果 {
    z-index: 3;
    transition:
      opacity 0.9s,
      visibility 0.9s;
  }
  .房间效果[data-冷="0"] {
    visibility: hidden;
    opacity: 0;
  }
  .雪窗 {
    position: absolute;
    overflow: hidden;
    border-radius: 50% 50% 0 0 / 25.75% 25.75% 0 0;
    background: url("${素材地址('小窝', '雪窗')}") 0 0 / 100% 100%;
  }
  .雪粒 {
    position: absolute;
    top: -8px;
    border-radius: 50%;
    background: #fff;
    animation: 下雪 linear infinite;
  }
  .房间效果[data-冷="0"] .雪粒 {
    animation-play-state: paused;
  }
  @keyframes 下雪 {
    50% {
      transform: translate(var(--飘), 70px);
    }
    to {
      transform: translate(0, 150px);
    }
  }
  .灯罩 {
    position: absolute;
    background: radial-gradient(closest-side, #9a9ab8 50%, transparent 74%);
  }
  .睡觉罩 {
    z-index: 4;
    background: rgba(40, 30, 90, 0.28);
    opacity: 0;
    transition: opacity 0.6s;
  }
  .睡觉罩[data-睡="1"] {
    opacity: 1;
  }
  @media (prefers-reduced-motion: reduce) {
    .雪粒 {
      top: 40%;
    }
  }
`;

/**
 * A scene without an entry here counts as level 0, through the fallback in 应用.
 */
const 寒冷程度: Partial<Record<宠物场景, string>> = { 断签1: '1', 断签3: '2' };

/**
 * The index drives all the variation, so the snowfall is the same on each load. Flake 4 is 2px
 * wide, sits at 48%, falls in 5s and drifts 10px to the right; flake 5 is 2.9px, sits at 85% and
 * drifts 14px to the left. Delays are negative, which starts the flakes partway through their
 * fall.
 */
function 创建雪粒(i: number): HTMLElement {
  const 大小 = `${2 + (i % 4) * 0.9}px`;
  const 雪粒 = 创建元素('i', {
    className: '雪粒',
    style: {
      width: 大小,
      height: 大小,
      left: `${(37 * i) % 100}%`,
      opacity: String(0.7 + (i % 3) * 0.15),
      animationDuration: `${2.6 + (i % 5) * 0.6}s`,
      animationDelay: `${-((0.37 * i) % 4)}s`,
    },
  });
  // A custom property can't be assigned like a normal style field; it needs setProperty.
  雪粒.style.setProperty('--飘', `${(i % 2 === 0 ? 1 : -1) * (6 + (i % 3) * 4)}px`);
  return 雪粒;
}

/** 断签的日子：屋里变冷，窗外下雪，灯串灭了。 */
export class 房间效果层 {
  readonly 冷罩元素 = 创建元素('div', { className: '冷罩' });
  readonly 元素 = 块('房间效果', [
    按设计矩形放置(
      创建元素('div', { className: '雪窗', children: Array.from({ length: 44 }, (_, i) => 创建雪粒(i)) }),
      雪窗矩形,
    ),
    块(
      '灯罩组',
      灯罩中心.map(({ x, y }) =>
        按设计矩形放置(创建元素('div', { className: '灯罩' }), { x: x - 36, y: y - 36, 宽: 72, 高: 72 }),
      ),
    ),
  ]);

  /**
   * No parent exists yet, so this sets level 0 on the layer's own two elements.
   */
  constructor() {
    this.应用('正常');
  }

  应用(场景: 宠物场景): void {
    const 舞台层 = this.元素.parentElement;
    for (const 元素 of [this.元素, this.冷罩元素, 舞台层, 舞台层?.parentElement]) {
      元素?.setAttribute('data-冷', 寒冷程度[场景] ?? '0');
    }
  }
}

type 睡觉依赖 = { 取舞台(): 小窝舞台 | null; 说话(文本: string, 毫秒: number): void };

/** 只在进页时看钟：人在眼前，它不会自己睡过去。 */
export class 小窝睡觉罩 {
  readonly 遮罩 = 创建元素('div', { className: '睡觉罩' });
  private readonly 依赖: 睡觉依赖;
  private 睡着 = false;

  constructor(依赖: 睡觉依赖) {
    this.依赖 = 依赖;
    this.进页();
  }

  睡着中(): boolean {
    return this.睡着;
  }

  进页(): void {
    this.设为(是睡觉时间(new Date()));
  }

  /** 本来就醒着，回答 false。 */
  叫醒(说话: boolean): boolean {
    // The early return keeps a second call from speaking again.
    if (!this.睡着) return false;
    this.设为(false);
    this.依赖.取舞台()?.设置睡觉(false, 说话);
    const 天刚亮 = [5, 6].includes(new Date().getHours());
    if (说话) this.依赖.说话(翻译固定文案(天刚亮 ? '小窝气泡被叫醒早' : '小窝气泡被叫醒'), 2600);
    return true;
  }

  /**
   * Changes the flag and the attribute together, so what 睡着中 answers matches what is on screen.
   */
  private 设为(睡着: boolean): void {
    this.睡着 = 睡着;
    this.遮罩.setAttribute('data-睡', 睡着 ? '1' : '0');
  }
}
