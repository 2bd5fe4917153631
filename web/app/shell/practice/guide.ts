/*
 * Runs the cards of one practice: shows one at a time, lets the old one fade first and keeps the
 * interaction lock pointed at the current one. 展示 is asynchronous, so each call takes a number
 * from 序号 and gives up after a wait if a later call or 停止 has moved it on. 展示, 收回 and 退场 all
 * retire a card through 等退场. 停止 is final: 中止 stays aborted, and 展示 then returns at once.
 */
import { 模态对话框变化事件 } from '../../../toolkit/overlay/modal-registry';
import { 浮层挂载点 } from '../layers/modal';
import { 减弱动效中 } from '../layers/motion';
import { 教学卡片 } from './card';
import { 教学交互锁 } from './lock';
import { type 卡片操作, 滚到眼前, 目标可操作, type 练习指引画面 } from './scene';

/** 记着每个元素原来的 aria-disabled，好原样放回去。 */
export class 禁用标记表 {
  private readonly 原值 = new Map<HTMLElement, string | null>();

  标记(元素: HTMLElement): void {
    // Only the first mark records the value; a second would save our own 'true' as the original.
    if (!this.原值.has(元素)) this.原值.set(元素, 元素.getAttribute('aria-disabled'));
    元素.setAttribute('aria-disabled', 'true');
  }

  还原(元素: HTMLElement): void {
    const 原值 = this.原值.get(元素);
    // An element that was not marked stops here. A saved null goes on and means the attribute was
    // absent.
    if (!this.原值.delete(元素)) return;
    if (typeof 原值 === 'string') 元素.setAttribute('aria-disabled', 原值);
    else 元素.removeAttribute('aria-disabled');
  }

  全部还原(): void {
    for (const 元素 of [...this.原值.keys()]) this.还原(元素);
  }
}

export type 展示选项 = {
  /** 卡片没等到人就没了着落：目标在它出现之前或之后离开了文档。 */
  目标没了?: () => void;
  /** 中止以后，还没出现的这张卡片就不出现了。 */
  不必了?: AbortSignal;
};

/** 一次练习的卡片：同时只有一张，新的等旧的退场，交互锁跟着当前的那张。 */
export class 练习指引 {
  private readonly 根: HTMLElement | ShadowRoot;
  private readonly 退出: () => void;
  private readonly 预览动效: boolean;
  private readonly 换了卡片: (画面: 练习指引画面 | null) => void;
  private readonly 交互锁 = new 教学交互锁(() => this.卡片);
  private readonly 中止 = new AbortController();
  private readonly 禁用标记 = new 禁用标记表();
  private 卡片: 教学卡片 | null = null;
  private 正在退场: Promise<void> | null = null;
  private 序号 = 0;

  constructor(
    根: HTMLElement | ShadowRoot,
    退出: () => void,
    预览动效 = false,
    换了卡片: (画面: 练习指引画面 | null) => void = () => undefined,
  ) {
    this.根 = 根;
    this.退出 = 退出;
    this.预览动效 = 预览动效;
    this.换了卡片 = 换了卡片;
  }

  仍在练习(): boolean {
    return !this.中止.signal.aborted;
  }

  允许动效(): boolean {
    return this.预览动效 || !减弱动效中();
  }

  激活(): void {
    if (this.仍在练习()) this.交互锁.激活();
  }

  挂起操作限制(): void {
    this.交互锁.停用();
  }

  预锁(元素们: readonly HTMLElement[]): void {
    if (this.仍在练习()) for (const 元素 of 元素们) this.禁用标记.标记(元素);
  }

  /** 练习结束了就立刻答 false。 */
  等待(毫秒: number): Promise<boolean> {
    const { signal } = this.中止;
    if (signal.aborted) return Promise.resolve(false);
    return new Promise((完成) => {
      // Timer and abort both end here, and each cancels the other, so neither is left behind.
      const 到了 = () => {
        clearTimeout(计时);
        signal.removeEventListener('abort', 到了);
        完成(!signal.aborted);
      };
      const 计时 = setTimeout(到了, 毫秒);
      signal.addEventListener('abort', 到了);
    });
  }

  /** 已经有一次退场在走，或者练习结束了，答 false：连点的第二下不该再做一遍。 */
  async 退场(): Promise<boolean> {
    if (this.正在退场 !== null || !this.仍在练习()) return false;
    await this.等退场();
    return this.仍在练习();
  }

  /** 这一步做完了：屏幕上的若还是它的卡片，就等它退场。 */
  async 收回(画面: 练习指引画面): Promise<void> {
    // Compared by identity: a card that belongs to a later step is left alone.
    if (this.卡片?.画面 === 画面) await this.等退场();
  }

  /** 卡片出现了，或者不会出现了，就算完成。 */
  async 展示(
    画面: 练习指引画面,
    操作后: () => void = () => undefined,
    { 目标没了, 不必了 }: 展示选项 = {},
  ): Promise<void> {
    if (!this.仍在练习()) return;
    const 序号 = ++this.序号;
    const { 目标 } = 画面;
    const 要预锁 = 目标可操作(画面);
    if (要预锁) this.禁用标记.标记(目标);
    await this.等退场();
    if (序号 !== this.序号) return;
    if (画面.形式 !== '邀请' && !画面.内嵌) 滚到眼前(目标);
    await this.等待(20);
    if (序号 !== this.序号) return;
    if (要预锁) this.禁用标记.还原(目标);
    // Checked after 还原, so a card that is called off does not leave its target marked as disabled.
    if (不必了?.aborted) return;
    if (!目标.isConnected) return 目标没了?.();
    const 卡片 = new 教学卡片(画面, this.预览动效);
    卡片.监听发出事件<卡片操作>('操作', ({ detail }) => (detail === '暂停' ? this.退出() : 操作后()));
    卡片.监听发出事件('目标离开', () => {
      // A superseded card must not report a lost target on behalf of the current step.
      if (序号 === this.序号) 目标没了?.();
    });
    this.卡片 = 卡片;
    this.换了卡片(画面);
    浮层挂载点(this.根).append(卡片);
    // Adding the same function again is ignored, so many cards still leave one listener; aborting
    // 中止 removes it.
    window.addEventListener(模态对话框变化事件, this.搬出关上的对话框, { signal: this.中止.signal });
  }

  停止(): void {
    // Comes first: removing the card below may send '目标离开', which then meets a different number
    // and is ignored.
    this.序号 += 1;
    this.中止.abort();
    this.卡片?.remove();
    this.卡片 = null;
    this.换了卡片(null);
    this.交互锁.停用();
    this.禁用标记.全部还原();
  }

  private 等退场(): Promise<void> | null {
    const { 卡片 } = this;
    if (!卡片) return null;
    // Concurrent callers share one fade and one removal.
    this.正在退场 ??= 卡片.退场().then(() => {
      卡片.remove();
      this.卡片 = this.正在退场 = null;
      this.换了卡片(null);
    });
    return this.正在退场;
  }

  /** 卡片挂上时最上面的那一层，也许正在关。 */
  private readonly 搬出关上的对话框 = (): void => {
    const 所在 = this.卡片?.parentNode;
    // A closed dialog does not show its children, so the card moves to the current mount point.
    if (this.卡片 && 所在 instanceof HTMLDialogElement && !所在.open) 浮层挂载点(this.根).append(this.卡片);
  };
}
