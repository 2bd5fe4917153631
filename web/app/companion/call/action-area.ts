/*
 * Stacks three slots for a call: pending confirmations, undo capsules and one line of result text.
 * New actions go to the undo slot, and the shared data is then marked as changed; the confirmation
 * queue sends its result text to the third slot. Each slot is filled and emptied by its own
 * helper.
 */
import { 创建元素 } from '../../../toolkit/base';
import type { 已执行动作 } from '../../../toolkit/contracts/api/chat-actions';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 待确认队列, type 队列配置 } from '../actions/confirm-queue';
import { 行动提示条 } from '../actions/hint-bar';
import { 伙伴改了数据 } from '../actions/requests';
import type { 限时 } from '../actions/rules';
import { type 撤销结果, 撤销胶囊条 } from './undo-capsule';

export type 动作卡区事件 = Omit<队列配置, '显示文字'> & {
  当撤销: (结果: 撤销结果) => void;
};

/** 从上到下：等确认的事、刚做完的事、一句结果。空着的槽不占地方。 */
export class 通话动作卡区 {
  readonly 元素: HTMLElement;
  readonly 待确认: 待确认队列;
  private readonly 撤销条: 撤销胶囊条;
  private readonly 结果行: 行动提示条;

  constructor({ 当撤销, ...事件 }: 动作卡区事件) {
    const [确认槽, 撤销槽, 文字槽] = [创建元素('div'), 创建元素('div', { 'aria-live': 'polite' }), 创建元素('div')];
    this.元素 = 创建元素('div', { className: 'call-actions', children: [确认槽, 撤销槽, 文字槽] });
    this.撤销条 = new 撤销胶囊条(撤销槽, 当撤销);
    this.结果行 = new 行动提示条(文字槽, 获得当前语言);
    this.待确认 = new 待确认队列(确认槽, {
      ...事件,
      // Passes three arguments only, so results from the queue appear without a details section.
      显示文字: (文字, 图标, 毫秒) => this.结果行.显示文字(文字, 图标, 毫秒),
    });
  }

  有内容(): boolean {
    // Looks at real child nodes, so a card that is still fading out counts as content until it is
    // removed.
    return [...this.元素.children].some((槽) => 槽.hasChildNodes());
  }

  显示动作(动作组: readonly 限时<已执行动作>[]): void {
    if (动作组.length === 0) return;
    this.撤销条.显示动作(动作组);
    伙伴改了数据();
  }

  清空(): void {
    this.待确认.清空();
    // Removes the card at once instead of fading, so it leaves no remains in its slot.
    this.撤销条.收起(true);
    this.结果行.收起(true);
  }
}
