/*
 * Covers the screen after login and hands over to the home page. 开始 shows the curtain after a
 * short delay, 设置文案 may change its words, and then either 取消 fades it out or 接入 waits for a target
 * and plays the entry. The entry flies the waiting image onto the avatar and then fades in the
 * other blocks. With reduced motion, without a visible avatar or after an error, it is a plain
 * fade.
 */
import { 创建元素, 应用样式, type 样式 } from '../../../toolkit/base';
import { 获得当前焦点 } from '../../../toolkit/overlay/focus';
import { 填入文案, 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建等候头像, 创建等候文字, 等候外观 } from '../kit/waiting-mascot';
import { 减弱动效中, 等待动画 } from '../layers/motion';
import { 飞向角色 } from './flight';

/** 会话载入得比这快，就不用露面。 */
const 露面延迟 = 400;
/** 幕布盖住了一切，等得久了要有路可走。 */
const 出路延迟 = 2500;

/** 幕布落到哪里：飞向谁，随后谁淡入；没有角色就只是淡出。`到位` 叫两次和一次一样。 */
export type 入场目标 = { 角色: HTMLElement | null; 区块: HTMLElement[]; 到位: () => void };

const 覆盖层外观 = { position: 'fixed', inset: '0', zIndex: '2147483000', overflow: 'hidden' } satisfies 样式;
const 幕布外观 = { ...等候外观, background: 'var(--背景颜色)' } satisfies 样式;

/** 不占位置：它出现和离开时，绒豆都不动。 */
const 出路外观 = {
  position: 'absolute',
  bottom: 'calc(72px + var(--安全区底部))',
  minHeight: '44px',
  padding: '0 20px',
  border: '0',
  borderRadius: '22px',
  background: 'var(--次要背景颜色)',
  color: 'var(--文字颜色)',
  font: 'inherit',
  fontWeight: '600',
  cursor: 'pointer',
} satisfies 样式;

/** 登录以后盖住屏幕，直到首页准备好；无论成败，最后一定拉开。 */
export class 登录过渡幕布 {
  private readonly 挂载点: HTMLElement | ShadowRoot;
  private readonly 出路: HTMLButtonElement;
  private 计时器: ReturnType<typeof setTimeout> | undefined;
  private 已结束 = false;
  private 覆盖层: HTMLElement | null = null;
  private 幕布: HTMLElement | null = null;
  private 等待图: HTMLImageElement | null = null;
  private 文字: HTMLElement | null = null;
  private 浮动动画: Animation | null = null;
  /**
   * Already resolved by default, and replaced when the curtain is built, so 接入 can await it in
   * either case.
   */
  private 幕布显示完成: Promise<void> = Promise.resolve();
  private 当前文案 = 翻译固定文案('正在为你准备…');

  constructor(挂载点: HTMLElement | ShadowRoot, 不等了: () => void) {
    this.挂载点 = 挂载点;
    this.出路 = 创建元素('button', {
      style: 出路外观,
      onclick: 不等了,
      children: 双语('不等了', 'Stop waiting'),
    });
  }

  开始(): void {
    // A login handed over or cancelled within 400 ms clears this timer. Otherwise the exit button
    // shows 2500 ms after the curtain, about 2900 ms from here.
    this.计时器 = setTimeout(() => this.确保幕布(), 露面延迟);
  }

  设置文案(未建档: boolean, 昵称: string | null): void {
    // A nickname made only of spaces trims to an empty string and gets the greeting without a
    // name.
    const name = 昵称?.trim();
    if (未建档) this.当前文案 = 翻译固定文案('正在为你准备…');
    else this.当前文案 = name ? 填入文案(翻译固定文案('欢迎回来，{name}'), { name }) : 翻译固定文案('欢迎回来');
    const { 文字, 当前文案 } = this;
    // Before the curtain exists only the stored text changes, and 确保幕布 uses it later. Unchanged
    // text is skipped so it does not fade again.
    if (!文字 || 文字.textContent === 当前文案) return;
    文字.textContent = 当前文案;
    if (!减弱动效中()) 文字.animate([{ opacity: 0 }, { opacity: 1 }], { duration: 200, easing: 'ease-out' });
  }

  取消(): void {
    if (this.已结束) return;
    this.已结束 = true;
    clearTimeout(this.计时器);
    void this.淡出并移除(150);
  }

  /** 落幕前先把要去的页面画好；全部结束后才答复。 */
  async 接入(交接: () => Promise<入场目标>): Promise<void> {
    if (this.已结束) return;
    clearTimeout(this.计时器);
    // Built even if the delay has not run out, because the flight needs a waiting image to start
    // from.
    this.确保幕布();
    this.出路.remove();
    // An empty target to begin with, so the error path can call 露出 even when 交接 itself throws.
    let 目标: 入场目标 = { 角色: null, 区块: [], 到位: () => undefined };
    try {
      // The home page is drawn only once the curtain is opaque, so its construction is not seen.
      await this.幕布显示完成;
      目标 = await 交接();
      await this.播放(目标);
    } catch (错误) {
      console.error('登录进门过渡失败', 错误);
      // 播放 may already have called 到位 before failing, so that callback must tolerate a second
      // call.
      露出(目标);
      await this.淡出并移除(300);
    } finally {
      this.已结束 = true;
    }
  }

  private 确保幕布(): void {
    // Both the timer and 接入 come through here; the check keeps them from building two curtains or
    // one after the end.
    if (this.覆盖层 || this.已结束) return;
    // 键盘还开着的话，幕布后面的输入框不该再收字。
    获得当前焦点()?.blur();
    this.等待图 = 创建等候头像();
    this.文字 = 创建等候文字(this.当前文案);
    this.幕布 = 创建元素('div', { style: 幕布外观, children: [this.等待图, this.文字, this.出路] });
    this.覆盖层 = 创建元素('div', { className: 'login-curtain', style: 覆盖层外观, children: this.幕布 });
    this.挂载点.append(this.覆盖层);
    this.幕布显示完成 = 等待动画(
      this.幕布.animate([{ opacity: 0 }, { opacity: 1 }], { duration: 200, easing: 'ease-out' }),
    );
    const [藏着, 露出] = [
      { opacity: 0, visibility: 'hidden' },
      { opacity: 1, visibility: 'visible' },
    ];
    // The backwards fill applies the hidden frame during the delay. Using visibility as well as
    // opacity means the button cannot be clicked or focused until it shows.
    this.出路.animate([藏着, 露出] as Keyframe[], { duration: 240, delay: 出路延迟, fill: 'backwards' });
    if (减弱动效中()) return;
    this.浮动动画 = this.等待图.animate([{ transform: 'translateY(0)' }, { transform: 'translateY(-5px)' }], {
      duration: 1500,
      direction: 'alternate',
      iterations: Number.POSITIVE_INFINITY,
      easing: 'ease-in-out',
    });
  }

  private async 播放(目标: 入场目标): Promise<void> {
    const { 覆盖层, 幕布, 等待图 } = this;
    // 取消 can run while the home page is being drawn, and it clears these fields at once; then
    // there is nothing left to animate.
    if (!覆盖层 || !幕布 || !等待图) return 目标.到位();
    if (减弱动效中()) {
      目标.到位();
      return this.淡出并移除(200);
    }
    await 下一帧();
    const { 角色 } = 目标;
    if (!角色 || !看得见(角色)) {
      目标.到位();
      return this.淡出并移除(300);
    }
    const 区块 = 目标.区块.filter((一块) => 一块.isConnected);
    // Measured before the floating animation is cancelled, so the copy starts at the height the
    // image has bobbed to.
    const 起点 = 等待图.getBoundingClientRect();
    const 飞行图 = 等待图.cloneNode() as HTMLImageElement;
    应用样式(飞行图, { position: 'fixed', left: `${起点.left}px`, top: `${起点.top}px`, pointerEvents: 'none' });
    应用样式(角色, { opacity: '0' });
    for (const 一块 of 区块) 应用样式(一块, { opacity: '0', transform: 'translateY(8px)' });
    覆盖层.append(飞行图);
    // Hidden by visibility, not removed, so it keeps its space and the text below does not jump.
    等待图.style.visibility = 'hidden';
    this.浮动动画?.cancel();
    await 飞向角色(飞行图, 起点, 角色, 幕布);
    // Clears the inline opacity even if the flight stopped early with the avatar partly faded.
    角色.style.opacity = '';
    覆盖层.remove();
    // Done before the blocks fade in, so a 取消 during that time finds no curtain to fade.
    this.忘记幕布();
    目标.到位();
    // map passes the index as the second argument, so the blocks start 0, 70, 140 ms after one
    // another.
    await Promise.all(区块.map(淡入区块));
  }

  private async 淡出并移除(毫秒: number): Promise<void> {
    const { 覆盖层, 幕布 } = this;
    this.浮动动画?.cancel();
    // The elements were copied to locals first, so they can still be removed after the fade, while
    // a second call finds nothing to do.
    this.忘记幕布();
    if (!覆盖层 || !幕布) return;
    // Lets taps reach the page underneath while the curtain is still fading.
    覆盖层.style.pointerEvents = 'none';
    await 等待动画(
      覆盖层.animate([{ opacity: 1 }, { opacity: 0 }], { duration: 毫秒, easing: 'ease-out', fill: 'forwards' }),
    );
    覆盖层.remove();
  }

  private 忘记幕布(): void {
    this.覆盖层 = null;
    this.幕布 = null;
    this.等待图 = null;
    this.文字 = null;
    this.浮动动画 = null;
  }
}

/** 出了错也不能把页面藏着。 */
function 露出({ 角色, 区块, 到位 }: 入场目标): void {
  if (角色) 角色.style.opacity = '';
  for (const 一块 of 区块) 还原区块(一块);
  到位();
}

function 还原区块(一块: HTMLElement): void {
  一块.style.opacity = '';
  一块.style.transform = '';
}

async function 淡入区块(一块: HTMLElement, 位置: number): Promise<void> {
  const 动画 = 一块.animate(
    [
      { opacity: 0, transform: 'translateY(8px)' },
      { opacity: 1, transform: 'translateY(0)' },
    ],
    { duration: 320, delay: 70 * 位置, easing: 'ease-out', fill: 'both' },
  );
  // The fill holds the block at opacity 0 during its delay and visible at the end. Only after that
  // are the hiding inline styles cleared and the animation cancelled, leaving the block with no
  // trace of either.
  await 等待动画(动画);
  还原区块(一块);
  动画.cancel();
}

const 下一帧 = () => new Promise((完成) => requestAnimationFrame(完成));

/**
 * Needs a place in the document and a box with area, so an element under display: none fails.
 * Opacity is not looked at.
 */
export function 看得见(元素: HTMLElement): boolean {
  const { width, height } = 元素.getBoundingClientRect();
  return 元素.isConnected && width > 0 && height > 0;
}
