/*
 * Runs a row of cards around one fractional index, 位置, which 摆放 turns into the look of each card;
 * scrolling, snapping and list changes all work by changing it. A gesture starts undecided in 按下,
 * may become a scroll or a drag in 移动, and is settled in 松开. Taps and keyboard clicks meet in 点卡.
 * 关闭 only tells the owner, 收起 starts the exit, and 销毁 cancels the frames and removes the elements.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建图形 } from '../../shell/kit/svg';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 收起反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 画面板头 } from './arch-header';
import { 创建拖影, 创建转盘卡, type 卡片文案, 挪拖影, 让拖影飞, type 面板项目 } from './card';
import { 中心, 夹在, 松手速度, type 样本, 点遮罩时, 缓出 } from './motion';

export type 转盘参数 = 卡片文案 & {
  标题: string;
  右上: string;
  项目: readonly 面板项目[];
  可拖出: boolean;
  空状态?: { 文字(): string; 按钮(): string; 点击(): void };
  点击居中(项: 面板项目): void;
  拖动中?(项: 面板项目 | null, x: number, y: number): void;
  /** 答 true，拖影就归主人管。 */
  拖放(项: 面板项目, x: number, y: number, 拖影: HTMLElement): boolean;
  关闭(): void;
};

type 手势 = {
  指针: number;
  起点x: number;
  起点y: number;
  起始位置: number;
  /** 按着的那一项的 id：拖着的时候列表可能会变，序号靠不住。 */
  目标: string | undefined;
  模式: 'none' | 'scroll' | 'drag';
  记录: 样本[];
  拖影: HTMLElement | null;
};

/**
 * Pixels between neighbouring cards, so dragging 118px within the ends moves 位置 by exactly 1.
 */
const 卡距 = 118;
const 橡皮筋 = 0.35;

/** 底部的一排弧形卡片。它不知道卡片是菜还是装饰，点和放是什么意思由主人定。 */
export class 转盘面板 {
  readonly 元素: HTMLElement;
  readonly 遮罩 = 创建元素('div', { className: '面板遮罩' });
  private readonly 参数: 转盘参数;
  private readonly 挂载拖影: (拖影: HTMLElement) => void;
  private readonly 头 = 创建图形('svg', { class: '面板头' });
  private readonly 转盘 = 创建元素('div', { className: '转盘' });
  private 项目: readonly 面板项目[] = [];
  private 项元素: HTMLElement[] = [];
  private 位置: number;
  private 动画帧 = 0;
  private 开场帧: number;
  private 已关闭 = false;
  private 手势: 手势 | null = null;

  constructor(参数: 转盘参数, 挂载拖影: (拖影: HTMLElement) => void) {
    // A shallow copy, because 设置右上 overwrites 右上 and the caller's object must not change with it.
    this.参数 = { ...参数 };
    this.挂载拖影 = 挂载拖影;
    const { 转盘 } = this;
    this.元素 = 创建元素('section', {
      className: '面板',
      role: 'dialog',
      ariaLabel: 参数.标题,
      tabIndex: -1,
      children: [this.头, 转盘],
    });
    转盘.onpointerdown = (事件) => this.按下(事件);
    转盘.onpointermove = (事件) => this.移动(事件);
    转盘.onpointerup = (事件) => this.松开(事件);
    转盘.onpointercancel = ({ pointerId }) => pointerId === this.手势?.指针 && this.取消手势();
    // 松手时就办了；补来的 click 会落在刚摆出的东西上。等松手再拦，按着的卡也许已经没了。
    转盘.addEventListener('touchstart', (事件) => {
      // With no cards the default is kept, since the button of the empty state relies on the
      // ordinary click.
      if (this.项目.length > 0 && 事件.cancelable) 事件.preventDefault();
    });
    // 键盘和读屏只有 click。
    转盘.onclick = (事件) => {
      if (事件.detail === 0) this.点卡(this.卡序(事件));
    };
    转盘.addEventListener('focusin', (事件) => {
      const 序 = this.卡序(事件);
      if (!this.手势 && this.项元素[序]?.matches(':focus-visible')) this.吸附到(序);
    });
    点遮罩时(this.遮罩, () => this.关闭());
    // Three or more cards open on the second one, so there is a neighbour on both sides. This must
    // come before 设置项目, which rounds and clamps the value.
    this.位置 = 参数.项目.length >= 3 ? 1 : 0;
    this.设置项目(参数.项目);
    // The first frame draws the head from the element's width, and the second sets data-开 so the
    // closed style can be rendered before it changes. The same field holds both handles, so one
    // cancel reaches whichever frame is pending.
    this.开场帧 = requestAnimationFrame(() => {
      this.画头();
      this.开场帧 = requestAnimationFrame(() => this.元素.toggleAttribute('data-开', true));
    });
  }

  设置项目(项目: readonly 面板项目[]): void {
    // 落在 body 上的，是从确认框回来时，原来那张卡已经重画掉了。
    const 有焦点 = this.转盘.matches(':focus-within') || document.activeElement === document.body;
    this.项目 = 项目;
    this.项元素 = 项目.map((项, 序) => 创建转盘卡(项, 序, this.参数));
    // Replacing the children drops focus from the old card, which is why 有焦点 is read before this.
    this.转盘.replaceChildren(...this.项元素);
    const { 空状态 } = this.参数;
    if (项目.length === 0 && 空状态) {
      const 按钮 = 创建按钮(空状态.按钮(), { 种类: '主要', onclick: () => this.已关闭 || 空状态.点击() });
      const children = [创建元素('p', { children: 空状态.文字() }), 按钮];
      this.转盘.append(创建元素('div', { className: '面板空', children }));
      if (有焦点) 按钮.focus({ preventScroll: true });
      return;
    }
    // A running scroll keeps its fraction under the finger; otherwise the index is pulled back
    // into range, so 4 becomes 2 when three cards remain. The cards are new elements, so a running
    // drag must also be marked again.
    if (this.手势?.模式 !== 'scroll') this.位置 = this.最近的序(this.位置);
    if (this.手势?.模式 === 'drag') this.项元素[this.序号(this.手势.目标)]?.toggleAttribute('data-拖', true);
    this.摆放();
    if (有焦点) this.项元素[this.位置]?.focus({ preventScroll: true });
  }

  设置右上(文字: string): void {
    if (文字 === this.参数.右上) return;
    this.参数.右上 = 文字;
    // A head that is still empty gets the new text when the opening frame draws it.
    if (this.头.hasChildNodes()) this.画头();
  }

  摆放(): void {
    this.项元素.forEach((卡, 序) => {
      const 偏 = 序 - this.位置;
      const 远 = Math.abs(偏);
      // Cards are opaque up to one step from the centre and then fade: at 远 = 1.25 the value is 1
      // - 2.4 × 0.25 = 0.4, and beyond about 1.42 it is 0. Nearly invisible cards also stop taking
      // presses.
      const 不透明 = 夹在(1 - 2.4 * (远 - 1), 0, 1);
      卡.style.transform = `translate(${卡距 * 偏}px, ${12 * Math.min(远, 1.4)}px) scale(${1 - 0.18 * Math.min(远, 1)})`;
      卡.style.opacity = String(不透明);
      卡.style.zIndex = String(Math.round(100 - 10 * 远));
      卡.style.pointerEvents = 不透明 <= 0.05 ? 'none' : '';
      卡.toggleAttribute('data-中', 远 < 0.5);
    });
  }

  吸附到(序: number): void {
    cancelAnimationFrame(this.动画帧);
    const [起点, 开始] = [this.位置, performance.now()];
    const 一帧 = () => {
      const 进度 = 减弱动效中() ? 1 : 缓出((performance.now() - 开始) / 280);
      // The target is clamped again on each frame because the list may shrink meanwhile. Going
      // from 1 to 3, a 进度 of 0.5 gives 3 - 2 × 0.5 = 2.
      const 终点 = this.最近的序(序);
      this.位置 = 终点 - (终点 - 起点) * (1 - 进度);
      this.摆放();
      if (进度 < 1) this.动画帧 = requestAnimationFrame(一帧);
    };
    this.动画帧 = requestAnimationFrame(一帧);
  }

  居中项(): 面板项目 | undefined {
    return this.项目[Math.round(this.位置)];
  }

  /**
   * Tells the owner at most once, and not at all after 收起, since both set 已关闭.
   */
  关闭(): void {
    if (this.已关闭) return;
    this.已关闭 = true;
    收起反馈();
    this.取消手势();
    this.参数.关闭();
  }

  /** 往下退的时候不再接手势：主人那里也许已经是另一个面板了。 */
  收起(): Promise<void> {
    this.已关闭 = true;
    this.取消手势();
    cancelAnimationFrame(this.开场帧);
    this.元素.removeAttribute('data-开');
    this.遮罩.hidden = true;
    return new Promise((好) => setTimeout(好, 360));
  }

  取消手势(): void {
    const { 手势 } = this;
    if (!手势) return;
    // Cleared before the owner is called, so anything it calls back into sees no gesture.
    this.手势 = null;
    if (手势.模式 === 'drag') this.参数.拖动中?.(null, 0, 0);
    手势.拖影?.remove();
    for (const 卡 of this.项元素) 卡.removeAttribute('data-拖');
    this.归位();
  }

  销毁(): void {
    this.取消手势();
    cancelAnimationFrame(this.动画帧);
    cancelAnimationFrame(this.开场帧);
    this.元素.remove();
    this.遮罩.remove();
  }

  private 画头(): void {
    画面板头(this.头, this.元素.clientWidth, this.参数.标题, this.参数.右上);
  }

  private 最近的序(位置: number): number {
    return 夹在(Math.round(位置), 0, this.项目.length - 1);
  }

  private 序号(目标: string | undefined): number {
    return this.项目.findIndex(({ id }) => id === 目标);
  }

  private 卡序({ target }: Event): number {
    return this.项元素.findIndex((卡) => 卡.contains(target as Node));
  }

  /** 按下会打断吸附；别让卡片停在半路。 */
  private 归位(): void {
    if (this.位置 !== this.最近的序(this.位置)) this.吸附到(this.位置);
  }

  private 按下(事件: PointerEvent): void {
    const 别的手指 = this.手势 !== null && this.手势.指针 !== 事件.pointerId;
    // A second finger cannot take over a running gesture, while a new press of the same pointer
    // cancels what was left of the old one.
    if (this.项目.length === 0 || this.已关闭 || 别的手指 || 事件.button !== 0) return;
    this.取消手势();
    cancelAnimationFrame(this.动画帧);
    this.手势 = {
      指针: 事件.pointerId,
      起点x: 事件.clientX,
      起点y: 事件.clientY,
      起始位置: this.位置,
      目标: this.项目[this.卡序(事件)]?.id,
      模式: 'none',
      记录: [{ 时间: 事件.timeStamp, 值: 事件.clientX }],
      拖影: null,
    };
    // Capture keeps the moves coming here after the pointer leaves the row, which pulling a card
    // upwards depends on.
    this.转盘.setPointerCapture(事件.pointerId);
  }

  private 移动({ pointerId, clientX: x, clientY: y, timeStamp }: PointerEvent): void {
    const { 手势 } = this;
    if (手势?.指针 !== pointerId) return;
    const [dx, dy] = [x - 手势.起点x, y - 手势.起点y];
    const 序 = this.序号(手势.目标);
    const 项 = this.项目[序];
    if (手势.模式 === 'none') {
      // The mode is chosen once. A move of (9, -9) scrolls, because ties go sideways, while (5,
      // -11) lifts the card if it is centred, draggable and not a placeholder. A lift that is not
      // allowed leaves the mode at none.
      const 往上拉 = dy < -10 && Math.abs(dy) > Math.abs(dx);
      if (Math.abs(dx) > 8 && Math.abs(dx) >= Math.abs(dy)) 手势.模式 = 'scroll';
      else if (往上拉 && this.参数.可拖出 && 项 && 项 === this.居中项() && !项.占位) {
        手势.模式 = 'drag';
        手势.拖影 = 创建拖影(项, { x, y });
        this.挂载拖影(手势.拖影);
        this.项元素[序]?.toggleAttribute('data-拖', true);
        轻触反馈();
      }
    }
    if (手势.模式 === 'scroll') {
      // Dragging left moves towards later cards: from 2, a dx of -59 gives 2.5.
      const 位置 = 手势.起始位置 - dx / 卡距;
      const 界内 = 夹在(位置, 0, this.项目.length - 1);
      // Beyond an end only part of the overshoot counts: with five cards, 5 becomes 4 + 1 × 0.35 =
      // 4.35.
      this.位置 = 界内 + (位置 - 界内) * 橡皮筋;
      // Only the last six samples are kept, so the release speed reflects the latest movement.
      手势.记录 = [...手势.记录, { 时间: timeStamp, 值: x }].slice(-6);
      this.摆放();
    } else if (手势.拖影) {
      挪拖影(手势.拖影, { x, y });
      this.参数.拖动中?.(项 ?? null, x, y);
    }
  }

  private 松开({ pointerId, clientX: x, clientY: y, timeStamp }: PointerEvent): void {
    const { 手势 } = this;
    if (手势?.指针 !== pointerId) return;
    this.手势 = null;
    if (手势.模式 === 'scroll') {
      const 每秒 = -松手速度(手势.记录, timeStamp) * 1000;
      // The speed carries the row further before it snaps: with 每秒 at 590 the target moves on by
      // 590 / 118 × 0.12 = 0.6 cards, and 吸附到 then rounds it.
      this.吸附到(this.位置 + (每秒 / 卡距) * 0.12);
      return;
    }
    this.归位();
    if (手势.拖影) this.放下(手势.目标, x, y, 手势.拖影);
    else if (Math.hypot(x - 手势.起点x, y - 手势.起点y) <= 12) this.点卡(this.序号(手势.目标));
  }

  private 放下(目标: string | undefined, x: number, y: number, 拖影: HTMLElement): void {
    const 项 = this.项目[this.序号(目标)];
    // The card is found by id here and again below, because 拖放 runs the owner's code and may
    // replace the list. After a true answer nothing here touches 拖影 again.
    const 收下 = 项 !== undefined && this.参数.拖放(项, x, y, 拖影);
    this.参数.拖动中?.(null, x, y);
    if (收下) return;
    const 卡 = this.项元素[this.序号(目标)];
    让拖影飞(拖影, '回', 中心(卡?.querySelector('.卡图') ?? this.转盘));
    setTimeout(() => {
      拖影.remove();
      // Another drag may have begun during the flight back, and its mark must stay.
      if (!this.手势?.拖影) 卡?.removeAttribute('data-拖');
    }, 280);
  }

  /**
   * An index of -1, from a press between cards or a card that has gone, finds no item and does
   * nothing. A card off the centre is only brought there; it takes another tap to reach the owner.
   */
  private 点卡(序: number): void {
    const 项 = this.项目[序];
    if (!项 || this.已关闭) return;
    if (项.占位 || 项 === this.居中项()) {
      this.参数.点击居中(项);
      return;
    }
    this.吸附到(序);
    轻触反馈();
  }
}
