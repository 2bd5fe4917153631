/*
 * Provides the unboxing view used without a 3D scene: one button holds the flat box, another holds
 * the card. The owner peels layers through 盒子 and blocks clicks with 设置拆开中, then calls 显示卡背 to
 * swap the buttons and load the pictures. A click on the card runs 翻开, which reports the start of
 * the turn at once and its end after a delay.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 填入文案 } from '../../../toolkit/texts/pair';
import { 翻译固定文案 } from '../boxes/texts';
import type { 绒豆卡信息 } from '../catalogue';
import type { 层配置 } from '../scene/types';
import { 星形图标 } from './drawings';
import { 创建平面盒子, 平面盒子样式 } from './flat-box';

/**
 * The front picture is already turned by 180 degrees and hides its back, so turning the inner
 * element by another 180 brings it to face the viewer.
 */
export const 降级样式 = css`
  ${平面盒子样式}
  .降级 {
    position: absolute;
    inset: calc(var(--安全区顶部) + 64px) 0 calc(var(--安全区底部) + 196px);
    display: grid;
    place-items: center;
    pointer-events: none;
  }
  .降级 > * {
    grid-area: 1 / 1;
    pointer-events: auto;
  }
  .降级拆开 {
    display: grid;
    justify-items: center;
    gap: min(5vh, 44px);
    border-radius: 28px;
    transform: translateY(96px);
  }
  .降级拆开 > span:last-child {
    padding: 12px 28px;
    border: 1px solid rgba(255, 226, 170, 0.5);
    border-radius: 26px;
    background: #3d2660;
    color: #ffe9bd;
    font-size: var(--字号-舒展);
    font-weight: 600;
  }
  .降级卡 {
    --卡高: min(100vh - 300px, 96vw, 440px);
    width: calc(var(--卡高) / 1.5);
    height: var(--卡高);
    border-radius: 16px;
    perspective: 1100px;
    animation: 降级卡升起 0.8s cubic-bezier(0.2, 1.1, 0.3, 1);
  }
  .降级卡.减少 {
    animation: none;
  }
  .降级卡内 {
    position: relative;
    height: 100%;
    transform-style: preserve-3d;
    transition: transform 0.65s cubic-bezier(0.3, 1.15, 0.4, 1);
  }
  .降级卡内.翻开,
  .降级卡面.正 {
    transform: rotateY(180deg);
  }
  /* 记号 .背 */
  .降级卡面 {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
    border-radius: 5.7% / 3.8%;
    background: #4b3178;
    box-shadow: 0 0 70px 6px rgba(var(--档位光), 0.45);
    backface-visibility: hidden;
  }
  @keyframes 降级卡升起 {
    from {
      opacity: 0;
      transform: translateY(22%) scale(0.35) rotate(-14deg);
    }
  }
`;

/**
 * Matches the 0.65s transition of .降级卡内; change both together, or 翻开后 fires before or after the
 * turn ends.
 */
const 翻面毫秒 = 650;

type 降级选项 = { 点击拆开(): void; 开始翻(): void; 层: 层配置 };

/** 没有三维场景时的拆盒：点盒子拆层，点卡片翻面。 */
export class 降级卡面 {
  readonly 元素: HTMLElement;
  readonly 盒子: ReturnType<typeof 创建平面盒子>;
  private readonly 背 = 创建元素('img', { className: '降级卡面 背', alt: '', draggable: false });
  private readonly 正 = 创建元素('img', { className: '降级卡面 正', alt: '', draggable: false });
  /**
   * Uses 背 and 正, so it must be declared after them: fields are set up in written order. Being
   * hidden from screen readers, it leaves the description to the button's label.
   */
  private readonly 卡内 = 创建元素('div', { className: '降级卡内', ariaHidden: 'true', children: [this.背, this.正] });
  private readonly 卡: HTMLButtonElement;
  private readonly 拆开: HTMLButtonElement;
  private readonly 翻开后: () => void;
  private readonly 开始翻: () => void;
  private 已翻开 = false;

  constructor(减少动态: boolean, 翻开后: () => void, { 点击拆开, 开始翻, 层 }: 降级选项) {
    this.开始翻 = 开始翻;
    this.翻开后 = 翻开后;
    this.盒子 = 创建平面盒子(层, 星形图标);
    this.卡 = 创建元素('button', {
      className: 减少动态 ? '降级卡 减少' : '降级卡',
      hidden: true,
      ariaLabel: 翻译固定文案('拆盒卡背说明'),
      onclick: () => this.翻开(),
      children: this.卡内,
    });
    this.拆开 = 创建元素('button', {
      className: '降级拆开',
      onclick: 点击拆开,
      children: [this.盒子.元素, 创建元素('span', { children: 翻译固定文案('拆盒点一下拆开') })],
    });
    this.元素 = 创建元素('div', { className: '降级', children: [this.卡, this.拆开] });
  }

  设置拆开中(拆开中: boolean): void {
    // Besides blocking clicks, the disabled state switches the box from breathing to shaking
    // through the :disabled rule in 平面盒子样式.
    this.拆开.disabled = 拆开中;
  }

  显示卡背({ 卡背地址, 卡片地址, 名称 }: 绒豆卡信息): void {
    this.拆开.hidden = true;
    this.背.src = 卡背地址;
    this.正.src = 卡片地址;
    // 翻开 later copies this text to the button, so the name is not announced while the back is
    // showing.
    this.正.alt = 填入文案(翻译固定文案('拆盒卡面说明'), { name: 名称 });
    this.卡.hidden = false;
  }

  翻开(): void {
    // Ignores calls before the card is shown and any after the first turn. 已翻开 is never reset, so
    // one instance turns once.
    if (this.卡.hidden || this.已翻开) return;
    this.已翻开 = true;
    this.开始翻();
    this.卡内.classList.add('翻开');
    this.卡.ariaLabel = this.正.alt;
    setTimeout(this.翻开后, 翻面毫秒);
  }
}
