/*
 * Builds a row of cards that is swiped sideways, with a header above and dots, a card name and a
 * footer below. Dots, wheel, released drags and outside callers change the page through 跳到, which
 * stores the index, refreshes the labels and hands the movement to 弹到. 设位置 alone writes the
 * transforms, both for spring frames and while a finger drags. The step between cards is unknown
 * until the ResizeObserver first reports, so positions stay at 0 until then. Card bodies start
 * empty and are filled through 设卡内容.
 */
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import { 项目标识 } from '../../../toolkit/contracts/identity';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建返回按钮 } from '../../shell/kit/controls';
import { 创建线条图标, type 线条图标名 } from '../../shell/kit/line-icons';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 写入存储, 读取存储 } from '../../shell/storage-keys';
import { 创建说明书样式, 块, 段, 点了 } from './blocks';
import { 创建弹簧, 夹在, 松手速度, 橡皮筋, 翻页方向, type 采样 } from './deck-physics';

const 滑过的键 = `${项目标识}:guide-swiped`;
/**
 * Must equal the gap of .deck-strip in the styles below, because card width plus this value is the
 * distance of one page.
 */
const 卡间距 = 10;

/**
 * Cards ignore the pointer until they carry deck-live, so nothing in a moving card can be pressed.
 * touch-action: pan-y leaves vertical scrolling to the browser and sideways movement to the
 * gesture code.
 */
const 翻页样式 = css`
  .deck {
    position: relative;
    display: flex;
    flex: 1;
    flex-direction: column;
    width: 100%;
    max-width: 560px;
    height: 100%;
    min-height: 0;
    margin: 0 auto;
  }
  .deck-header {
    display: grid;
    grid-template-columns: minmax(max-content, 1fr) auto minmax(max-content, 1fr);
    align-items: center;
    gap: 6px;
    padding: calc(var(--安全区顶部) + 8px) 12px 8px;
    text-align: center;
  }
  .deck-header > :first-child {
    justify-self: start;
  }
  .deck-header > :last-child {
    justify-self: end;
  }
  .deck-header h1 {
    font-size: var(--字号-强调);
    line-height: var(--行高-紧凑);
  }
  .deck-above {
    display: grid;
    flex: none;
    grid-template-columns: minmax(0, 1fr);
    gap: 6px;
    max-height: 40%;
    padding: 0 20px 4px;
    overflow-y: auto;
  }
  .deck-track {
    flex: 1;
    min-height: 0;
    padding: 6px 20px 10px;
    overflow: hidden;
    overflow: clip;
    touch-action: pan-y;
    user-select: none;
  }
  .deck-strip {
    display: flex;
    gap: 10px;
    height: 100%;
    will-change: transform;
  }
  .deck-card {
    position: relative;
    flex: 0 0 100%;
    min-width: 0;
    overflow: hidden;
    border: 1px solid var(--柔和卡片边框);
    border-radius: 24px;
    background: var(--卡片背景颜色);
    box-shadow: var(--浅阴影);
    pointer-events: none;
    will-change: transform;
  }
  .deck-body {
    display: flex;
    flex-direction: column;
    gap: 12px;
    height: 100%;
    padding: 16px 14px 20px;
    overflow: hidden;
    overscroll-behavior-y: contain;
    outline-offset: -3px;
    scrollbar-width: none;
    touch-action: pan-y;
  }
  .deck-body > * {
    flex: none;
  }
  .deck-live {
    pointer-events: auto;
  }
  .deck-live .deck-body {
    overflow-y: auto;
  }
  .deck-more {
    position: absolute;
    inset: auto 0 0;
    display: flex;
    align-items: center;
    justify-content: center;
    gap: 4px;
    padding: 26px 0 6px;
    background: linear-gradient(transparent, var(--卡片背景颜色) 55%);
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    pointer-events: none;
  }
  .deck-bar {
    display: grid;
    grid-template-columns: 1fr auto 1fr;
    align-items: center;
    margin-top: -6px;
    padding: 0 22px;
    font-size: var(--字号-小);
    white-space: nowrap;
  }
  .deck-name,
  .deck-swipe {
    display: flex;
    align-items: center;
  }
  .deck-name {
    gap: 4px;
    color: var(--主色调);
    font-weight: 700;
  }
  .deck-swipe {
    justify-self: end;
    color: var(--次要文字颜色);
  }
  .deck-dots {
    display: flex;
  }
  .deck-dots button {
    display: grid;
    place-items: center;
    width: 24px;
    height: 40px;
    padding: 0;
    border: 0;
    border-radius: 12px;
    background: none;
    cursor: pointer;
  }
  .deck-dots button::before {
    content: "";
    width: 5px;
    height: 5px;
    border-radius: 50%;
    background: color-mix(in srgb, var(--次要文字颜色) 30%, transparent);
  }
  .deck-dots [aria-current="true"]::before {
    width: 7px;
    height: 7px;
    background: var(--主色调);
  }
  .deck-foot {
    display: grid;
    gap: 8px;
    padding: 2px 20px 8px;
  }
  .deck-foot:empty,
  .deck-above:empty {
    display: none;
  }
  .deck-spacer {
    flex: none;
    height: calc(var(--安全区底部) + 4px);
  }
`;

/**
 * 首卡上方 is shown only while the first card is current. 翻页后 also runs for card 0 inside the
 * constructor, before the caller has received the new object, and it runs again when a released
 * drag settles on the same card.
 */
export type 翻页器参数 = {
  标题: string;
  副标题: string;
  返回?: (() => void) | undefined;
  头右侧: HTMLElement | null;
  首卡上方: readonly (HTMLElement | null)[] | null;
  卡片: readonly { 图标: 线条图标名; 名称: string }[];
  常驻确认: HTMLElement | null;
  底部附加?: readonly Node[] | undefined;
  翻页后?: (序号: number) => void;
};

const 创建翻页卡头 = ({ 标题, 副标题, 返回, 头右侧 }: 翻页器参数) =>
  创建元素('header', {
    className: 'deck-header',
    'data-deck-header': '',
    children: [
      块('', 返回 && 创建返回按钮(返回)),
      块('', 创建元素('h1', { children: 标题 }), 段(副标题, 'guide-muted')),
      块('', 头右侧),
    ],
  });

/**
 * Walks from the touched element up to the track, which is itself excluded. An element counts only
 * if its content is more than 2 pixels wider than its box and its overflow-x lets it scroll; the
 * deck then leaves the gesture to it.
 */
function 在横向滚动区里(目标: EventTarget | null, 轨道: Element): boolean {
  for (let 元素 = 目标 as Element | null; 元素 && 元素 !== 轨道; 元素 = 元素.parentElement) {
    if (元素.scrollWidth > 元素.clientWidth + 2 && /auto|scroll/.test(getComputedStyle(元素).overflowX)) return true;
  }
  return false;
}

/** 一章一张卡，左右滑着看；卡里面上下滚。拖动和回弹只改 transform。 */
export class 卡片翻页器 {
  readonly 根: HTMLElement;
  private readonly 参数: 翻页器参数;
  private readonly 轨道: HTMLElement;
  private readonly 条带: HTMLElement;
  private readonly 首卡上方区: HTMLElement;
  private readonly 卡名 = 块('deck-name');
  private readonly 各卡: { 卡: HTMLElement; 体: HTMLElement; 提示: HTMLElement; 点: HTMLElement }[];
  private 滑动提示: HTMLElement | null;
  private 序号 = 0;
  private 步长值 = 0;
  private 当前X = 0;
  /**
   * Raising this number cancels the running animation: each frame compares its own copy and stops
   * when they differ.
   */
  private 动画令牌 = 0;
  private 拖动中 = false;
  private 动画中 = false;
  private 上次滚轮翻页 = Number.NEGATIVE_INFINITY;

  constructor(参数: 翻页器参数) {
    this.参数 = 参数;
    this.各卡 = 参数.卡片.map(({ 名称 }, 序号) => {
      const 体 = 创建元素('div', { className: 'deck-body', tabIndex: 0, onscroll: () => this.更新提示(序号) });
      const 提示 = 块('deck-more', 创建线条图标('chevron-up', 14), 双语('上滑继续看', 'Scroll for more'));
      提示.hidden = true;
      const 点 = 创建元素('button', { ariaLabel: 名称, onclick: 点了(() => this.跳到(序号, true)) });
      return {
        卡: 创建元素('section', { className: 'deck-card', ariaLabel: 名称, children: [体, 提示] }),
        体,
        提示,
        点,
      };
    });
    this.条带 = 块(
      'deck-strip',
      this.各卡.map(({ 卡 }) => 卡),
    );
    this.轨道 = 块('deck-track', this.条带);
    this.首卡上方区 = 块('deck-above', 参数.首卡上方);
    this.滑动提示 =
      读取存储(滑过的键) === '1'
        ? null
        : 块('deck-swipe', 双语('左滑看下一张', 'Swipe'), 创建线条图标('chevron-right', 14));
    this.根 = 块(
      'guide deck',
      创建说明书样式(翻页样式),
      创建翻页卡头(参数),
      this.首卡上方区,
      this.轨道,
      块(
        'deck-bar',
        this.卡名,
        创建元素('nav', { className: 'deck-dots', children: this.各卡.map(({ 点 }) => 点) }),
        this.滑动提示,
      ),
      提示停在上面(块('deck-foot', 参数.常驻确认, 参数.底部附加)),
      创建元素('div', { className: 'deck-spacer', 'data-deck-spacer': '' }),
    );
    // Gestures and the observer come before the first jump. That jump has no animation and needs
    // every element above to exist, since it refreshes the dots, the name and the hints.
    this.安装翻页手势();
    this.跳到(0, false);
  }

  get 当前序号(): number {
    return this.序号;
  }

  卡体元素(序号: number): HTMLElement | undefined {
    return this.各卡[序号]?.体;
  }

  设卡内容(序号: number, 内容: 子内容): void {
    const 体 = this.卡体元素(序号);
    if (!体) return;
    const { scrollTop } = 体;
    // The temporary block turns any accepted content into nodes, and spreading childNodes copies
    // the live list before the nodes move out of it.
    体.replaceChildren(...块('', 内容).childNodes);
    // Replacing the children can reset the scroll offset, so a reader who was partway down is put
    // back there.
    if (scrollTop > 0) 体.scrollTop = scrollTop;
    requestAnimationFrame(() => this.更新提示(序号));
  }

  跳到(序号: number, 动画: boolean, 速度 = 0): void {
    if (!this.各卡[序号]) return;
    // Has to run before the index is overwritten, as only an animated move to a later card retires
    // the swipe hint.
    if (动画 && 序号 > this.序号) this.收起滑动提示();
    // Read this before moving: 弹到 makes the old card inert, which takes focus away from it. Focus
    // is handed to the new card's body only if it was inside the strip, so a press on a dot keeps
    // its own focus.
    const 焦点在卡里 = this.条带.matches(':focus-within');
    this.序号 = 序号;
    this.同步序号();
    this.弹到(this.页位置(序号), 速度, 动画 && !减弱动效中());
    if (焦点在卡里) this.卡体元素(序号)?.focus({ preventScroll: true });
  }

  翻一页(方向: number): void {
    this.跳到(夹在(this.序号 + 方向, 0, this.各卡.length - 1), true);
  }

  更新全部提示(): void {
    for (const 序号 of this.各卡.keys()) this.更新提示(序号);
  }

  private 更新提示(序号: number): void {
    const { 体, 提示 } = this.各卡[序号] ?? {};
    // The hint hides once 12 pixels or less remain below. With content 900, box 500 and scroll
    // 390, 10 remain, so it is hidden.
    if (体 && 提示) 提示.hidden = 体.scrollHeight - 体.clientHeight - 体.scrollTop <= 12;
  }

  private 页位置(序号: number): number {
    return -序号 * this.步长值;
  }

  private 设位置(x: number): void {
    const 步长 = Math.max(this.步长值, 1);
    this.当前X = x;
    this.条带.style.transform = `translateX(${x}px)`;
    for (const [序号, { 卡 }] of this.各卡.entries()) {
      // The centred card has scale 1, a card half a step away 0.98, and one a full step or more
      // away 0.96. The floor of 1 on the step avoids dividing by zero before the first
      // measurement.
      卡.style.transform = `scale(${(1 - 0.04 * Math.min(Math.abs(x + 序号 * 步长) / 步长, 1)).toFixed(4)})`;
    }
  }

  private 更新交互态(拖动中 = this.拖动中, 动画中 = this.动画中): void {
    this.拖动中 = 拖动中;
    this.动画中 = 动画中;
    for (const [序号, { 卡 }] of this.各卡.entries()) {
      // The current card takes pointer input only at rest, while inert depends on the index alone,
      // so keyboard focus can stay in it during movement.
      卡.classList.toggle('deck-live', 序号 === this.序号 && !拖动中 && !动画中);
      卡.inert = 序号 !== this.序号;
    }
  }

  private 弹到(目标: number, 速度: number, 动画: boolean): void {
    const 令牌 = ++this.动画令牌;
    const 偏离 = this.当前X - 目标;
    const 弹簧 = 动画 && (Math.abs(偏离) >= 0.5 || Math.abs(速度) >= 20) ? 创建弹簧(偏离, 速度) : () => null;
    const 起点 = performance.now();
    const 一帧 = () => {
      if (令牌 !== this.动画令牌) return;
      const 还差 = 弹簧((performance.now() - 起点) / 1000);
      this.设位置(目标 + (还差 ?? 0));
      if (还差 === null) this.更新交互态(this.拖动中, false);
      else requestAnimationFrame(一帧);
    };
    // Must come before the first frame. That frame runs synchronously and may already clear 动画中;
    // in the opposite order an instant jump would leave every card without deck-live.
    this.更新交互态(this.拖动中, true);
    一帧();
  }

  private 同步序号(): void {
    for (const [序号, { 点 }] of this.各卡.entries()) 点.ariaCurrent = String(序号 === this.序号);
    const 这张 = this.参数.卡片[this.序号];
    if (这张) this.卡名.replaceChildren(创建线条图标(这张.图标, 16), 这张.名称);
    if (this.滑动提示) this.滑动提示.hidden = this.序号 === this.各卡.length - 1;
    this.首卡上方区.hidden = this.序号 > 0;
    this.参数.翻页后?.(this.序号);
    // Hiding or showing the area above changes the height left for the cards, so the hints are
    // measured one frame later.
    requestAnimationFrame(() => this.更新全部提示());
  }

  private 收起滑动提示(): void {
    const 提示 = this.滑动提示;
    if (!提示) return;
    // Cleared first, so another page turn during the fade finds nothing to do. The stored '1'
    // keeps later decks from creating the hint.
    this.滑动提示 = null;
    提示.animate({ opacity: [1, 0] }, 200).onfinish = () => 提示.remove();
    写入存储(滑过的键, '1');
  }

  private 安装翻页手势(): void {
    const { 轨道 } = this;
    let 手势: { id: number; x: number; y: number; 起点X: number; 采样们: 采样[]; 竖着?: true } | null = null;
    轨道.addEventListener('pointerdown', ({ button, pointerId, clientX: x, clientY: y, target, timeStamp }) => {
      if (button !== 0 || this.拖动中 || 在横向滚动区里(target, 轨道)) return;
      // Freezes a moving strip under the finger. 动画中 stays true on purpose: if no drag follows, 松手
      // sees it and finishes the interrupted move.
      this.动画令牌 += 1;
      手势 = { id: pointerId, x, y, 起点X: this.当前X, 采样们: [{ 时间: timeStamp, x }] };
    });
    轨道.addEventListener('pointermove', (事件) => {
      if (手势?.id !== 事件.pointerId || 手势.竖着) return;
      const [dx, dy] = [事件.clientX - 手势.x, Math.abs(事件.clientY - 手势.y)];
      if (!this.拖动中) {
        // A drag begins at 6 pixels sideways, and only if that is at least the vertical distance.
        // Moving (−10, 4) starts one; (−2, 8) marks the gesture as vertical for good, so a later
        // sideways movement is ignored.
        if (Math.abs(dx) < Math.max(6, dy)) {
          if (dy >= 6) 手势.竖着 = true;
          return;
        }
        this.更新交互态(true);
        try {
          轨道.setPointerCapture(手势.id);
        } catch {
          // 手指已经抬起。
        }
      }
      事件.preventDefault();
      const { 采样们 } = 手势;
      采样们.push({ 时间: 事件.timeStamp, x: 事件.clientX });
      // Keeps roughly the last 100 ms, and at least two samples, so the release speed reflects the
      // final flick and not the whole drag.
      while (采样们.length > 2 && 事件.timeStamp - (采样们[0]?.时间 ?? 0) > 100) 采样们.shift();
      this.设位置(橡皮筋(手势.起点X + dx, this.页位置(this.各卡.length - 1), this.步长值));
    });
    // A non-passive listener is required here, otherwise preventDefault could not stop the browser
    // from scrolling during a sideways drag.
    轨道.addEventListener('touchmove', (事件) => this.拖动中 && 事件.cancelable && 事件.preventDefault(), {
      passive: false,
    });
    const 松手 = ({ pointerId, type, clientX, timeStamp }: PointerEvent) => {
      if (手势?.id !== pointerId) return;
      const { x, 采样们 } = 手势;
      // Dropping the gesture first makes a pointerleave that follows pointerup return at the id
      // check.
      手势 = null;
      if (!this.拖动中) {
        if (this.动画中) this.弹到(this.页位置(this.序号), 0, true);
        return;
      }
      this.更新交互态(false);
      const 吞掉 = (点击: Event) => 点击.stopPropagation();
      // The click that the browser may send after a drag would press a button under the finger, so
      // it is stopped in the capture phase. If none comes, the timer removes the listener after 60
      // ms and the next real click gets through.
      轨道.addEventListener('click', 吞掉, { capture: true, once: true });
      setTimeout(() => 轨道.removeEventListener('click', 吞掉, true), 60);
      const 速度 = type === 'pointerup' ? 松手速度(采样们, timeStamp) : 0;
      const 方向 = type === 'pointerup' ? 翻页方向((clientX || (采样们.at(-1)?.x ?? x)) - x, 速度, this.步长值) : 0;
      // The speed changes from pixels per millisecond to pixels per second, limited to 4000 either
      // way: −0.5 becomes −500. Direction 0 still calls 跳到, and that springs the card back. A
      // cancelled pointer arrives here with speed and direction 0.
      this.跳到(夹在(this.序号 + 方向, 0, this.各卡.length - 1), true, 1000 * 夹在(速度, -4, 4));
    };
    轨道.addEventListener('pointerup', 松手);
    轨道.addEventListener('pointercancel', 松手);
    // Without a drag there is no pointer capture, so leaving the track has to end the gesture.
    // During a drag this event is ignored.
    轨道.addEventListener('pointerleave', (事件) => !this.拖动中 && 松手(事件));
    const 滚轮 = (事件: WheelEvent) => {
      if (Math.abs(事件.deltaX) <= Math.abs(事件.deltaY) || Math.abs(事件.deltaX) < 4) return;
      事件.preventDefault();
      // One sideways swipe can send many wheel events. Those within 450 ms of the last page turn
      // are consumed without turning again.
      if (事件.timeStamp - this.上次滚轮翻页 < 450) return;
      this.上次滚轮翻页 = 事件.timeStamp;
      this.翻一页(Math.sign(事件.deltaX));
    };
    轨道.addEventListener('wheel', 滚轮, { passive: false });
    new ResizeObserver(() => {
      // offsetWidth ignores the scale transform, so a shrunken card still gives its full layout
      // width.
      const 步长 = (this.各卡[0]?.卡 ?? 轨道).offsetWidth + 卡间距;
      this.更新全部提示();
      // A change of height alone leaves the step equal and must not disturb a running animation. A
      // new width places the current card again without animation.
      if (this.拖动中 || 步长 === this.步长值) return;
      this.步长值 = 步长;
      this.弹到(this.页位置(this.序号), 0, false);
    }).observe(轨道);
  }
}
