/*
 * Shows one notice card at a time in a polite live region: either a line of text that leaves by
 * itself, or a countdown with an undo button. Cards enter through 挂载, which stops the previous
 * card's timer before replacing it, and 当前 holds the card that owns the slot. Pressing undo stops
 * the countdown, starts the undo work and ends in a new card in the same slot. Chat actions are
 * tracked as rows whose states change in place, so a retry card carries on with the same rows.
 */
import { 创建元素 } from '../../../toolkit/base';
import type { 已执行动作 } from '../../../toolkit/contracts/api/chat-actions';
import type { 语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 播放音效 } from '../../shell/sound/effects';
import {
  创建动作卡片,
  创建动作行,
  创建撤销胶囊,
  创建结果图标,
  开始倒计时,
  播放撤销结果,
  淡入,
  留下焦点,
  移走,
  type 结果图标,
  设置撤销中,
} from './pieces';
import { 动作失败文案, 可以撤销, 完成件数文案, 按语言, 来得及, 没撤销成文案, type 限时 } from './rules';
import { 列成行, 挑出, 撤销各行, type 撤销行, 说撤销结局 } from './undo';

export type 行动提示条条目 = { 元素: HTMLElement; 清理: () => void };

/** 说一声刚才发生了什么，几秒之内可以反悔。一次只有一条。 */
export class 行动提示条 {
  private readonly 容器: HTMLElement;
  private readonly 获得语言: () => 语言;
  private 当前: 行动提示条条目 | undefined;

  constructor(容器: HTMLElement, 获得语言: () => 语言) {
    this.容器 = 容器;
    this.获得语言 = 获得语言;
    容器.setAttribute('aria-live', 'polite');
  }

  显示动作(动作组: readonly 限时<已执行动作>[]): void {
    const 各项 = 动作组.map(({ description }) => description);
    const [头一项] = 各项;
    if (头一项 === undefined) return;
    const [标题, 明细] = 各项.length === 1 ? [头一项, []] : [完成件数文案(各项.length, this.获得语言()), 各项];
    const 能撤的 = 动作组.filter((动作) => 可以撤销(动作) && 来得及(动作));
    const 行们 = 列成行(能撤的);
    // With nothing left to undo the card is plain text for 3 s. Otherwise the rows cover just the
    // undoable actions, while the title and details still name all of them.
    if (能撤的.length === 0) this.显示文字(标题, 'check', 3000, 明细);
    else this.显示倒计时(标题, 明细, 5, (按钮) => this.逐个撤销(行们, 按钮), 能撤的);
  }

  /** 不等 `撤销` 做完就说撤销了；它要是失败，再改口。 */
  显示可撤销文字(文字: string, 已撤销文字: string, 撤销: () => unknown, 秒数 = 5): void {
    this.显示倒计时(文字, [], 秒数, async () => {
      // Resolving with the call's result turns a synchronous throw inside 撤销 into a rejection too,
      // so both kinds of failure reach the catch below.
      const 任务 = new Promise((完成) => 完成(撤销()));
      播放撤销结果(true);
      this.显示文字(已撤销文字, 'check', 1800);
      await 任务.catch((错误: unknown) => {
        void 获得网页日志().warn('撤销失败', 错误);
        // Once the container has left the page, the failure is logged but gives no sound and no
        // card.
        if (!this.容器.isConnected) return;
        播放撤销结果(false);
        this.显示文字(动作失败文案('失败', this.获得语言()), 'error', 5000);
      });
    });
  }

  显示文字(文字: string, 图标: 结果图标, 毫秒: number, 明细: readonly string[] = []): void {
    const { 标题, 明细区 } = this.创建文字区(文字, 明细);
    const 定时器 = setTimeout(() => this.收起(false), 毫秒);
    this.挂载({ 元素: 创建动作卡片([明细区, 创建动作行(创建结果图标(图标), 标题)]), 清理: () => clearTimeout(定时器) });
  }

  收起(立即: boolean): void {
    if (!this.当前) return;
    const { 元素, 清理 } = this.当前;
    // Cleared before the fade-out ends, so the leaving element no longer counts as the current
    // card and a second call returns early.
    this.当前 = undefined;
    清理();
    移走(元素, 立即);
  }

  挂载(条目: 行动提示条条目): void {
    this.当前?.清理();
    this.当前 = 条目;
    // Focus has to move before replaceChildren; afterwards the focused node is gone and
    // :focus-within no longer matches.
    留下焦点(this.容器);
    this.容器.replaceChildren(条目.元素);
    淡入(条目.元素);
  }

  创建文字区(文字: string, 明细: readonly string[]): { 标题: HTMLElement; 明细区: HTMLElement } {
    const 明细区 = 创建元素('div', {
      className: 'action-details',
      hidden: true,
      children: 明细.map((行) => 创建元素('p', { children: 行 })),
    });
    if (明细.length === 0) return { 标题: 创建元素('span', { className: 'action-title', children: 文字 }), 明细区 };
    const 标题 = 创建元素('button', {
      type: 'button',
      className: 'action-title',
      'aria-expanded': 'false',
      children: [文字, 创建线条图标('chevron-down', 18)],
      onclick: () => {
        明细区.hidden = !明细区.hidden;
        标题.setAttribute('aria-expanded', String(!明细区.hidden));
      },
    });
    return { 标题, 明细区 };
  }

  文案(中文: string, 英文: string): string {
    return 按语言(this.获得语言(), [中文, 英文]);
  }

  private 显示倒计时(
    文字: string,
    明细: string[],
    秒数: number,
    撤销: (按钮: HTMLElement) => Promise<void>,
    动作们?: readonly 限时<已执行动作>[],
  ): HTMLElement {
    const { 标题, 明细区 } = this.创建文字区(文字, 明细);
    const 倒计时 = 开始倒计时(秒数, () => this.收起(false), 动作们);
    const 按钮 = 创建撤销胶囊(this.文案('撤销', 'Undo'), () => {
      设置撤销中(按钮, true);
      // Stopping the clock keeps its timeout from closing the card while the undo request is still
      // under way.
      倒计时.停下();
      void 撤销(按钮);
    });
    this.挂载({ 元素: 创建动作卡片([明细区, 创建动作行(标题, 倒计时.元素, 按钮)]), 清理: 倒计时.停下 });
    播放音效('撤销条出现');
    return 按钮;
  }

  private async 逐个撤销(行们: readonly 撤销行[], 按钮: HTMLElement): Promise<void> {
    // Remembered so that, after the requests, the code can tell whether this card still owns the
    // slot.
    const 条目 = this.当前;
    按钮.textContent = this.文案('撤销中…', 'Undoing…');
    // Sends just the rows still waiting. If A and C were undone and B went unheard, the second
    // press sends B alone, yet the final verdict covers all three.
    const 说没撤销成 = await 撤销各行(行们.filter(({ 状态 }) => 状态 === '待撤销'));
    // Another card took over or this one was closed, so the outcome is told through the returned
    // function instead of overwriting what is there now.
    if (this.当前 !== 条目) return 说没撤销成();
    const 没听到 = 挑出(行们, '待撤销');
    if (没听到.length > 0) {
      播放撤销结果(false);
      // Read before the new card is mounted, because mounting moves focus off the old button.
      const 有焦点 = 按钮.matches(':focus');
      const 话 = 没撤销成文案(没听到, this.获得语言());
      const 新按钮 = this.显示倒计时(话, [], 5, (按钮) => this.逐个撤销(行们, 按钮), 没听到);
      if (有焦点) 新按钮.focus();
      return;
    }
    const { 成功, 文案 } = 说撤销结局(行们);
    播放撤销结果(成功);
    this.显示文字(文案, 成功 ? 'check' : 'error', 挑出(行们, '说不清').length > 0 ? 5000 : 1800);
  }
}
