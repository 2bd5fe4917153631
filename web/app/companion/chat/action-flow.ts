import { 创建元素 } from '../../../toolkit/base';
import type { 聊天回复结果 } from '../../../toolkit/contracts/api/chat';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 待确认队列 } from '../actions/confirm-queue';
import { 行动提示条 } from '../actions/hint-bar';
import { 伙伴改了数据 } from '../actions/requests';

/** 一条回复带来的动作：做了的进提示条，提议的排队等确认。 */
export class 聊天动作流程 {
  readonly 元素: HTMLElement;
  private readonly 可以显示: () => boolean;
  private readonly 提示条: 行动提示条;
  private readonly 队列: 待确认队列;

  constructor(可以显示: () => boolean) {
    const [卡槽, 条槽] = [创建元素('div'), 创建元素('div')];
    this.元素 = 创建元素('div', { className: 'chat-actions', children: [卡槽, 条槽] });
    this.可以显示 = 可以显示;
    this.提示条 = new 行动提示条(条槽, 获得当前语言);
    this.队列 = new 待确认队列(卡槽, {
      显示文字: (...参数) => this.提示条.显示文字(...参数),
    });
  }

  /** 答给没给人看。 */
  处理({ actions, pendingActions }: Pick<聊天回复结果, 'actions' | 'pendingActions'>): boolean {
    if (actions.length > 0) 伙伴改了数据();
    if (!this.可以显示()) return actions.length + pendingActions.length === 0;
    this.提示条.显示动作(actions);
    for (const 动作 of pendingActions) this.队列.加入待确认(动作);
    return true;
  }

  关闭(): void {
    this.提示条.收起(true);
    this.队列.清空();
  }
}
