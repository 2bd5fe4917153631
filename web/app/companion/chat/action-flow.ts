/*
 * Takes the actions that come with chat replies, shows the finished ones in a hint bar and queues
 * proposals for confirmation. Open proposals are kept in a draft box with the id of their
 * conversation: 处理 adds them, an answer removes them, and 翻开 asks again about those of the
 * conversation now open.
 */
import * as z from 'zod';
import { 创建元素 } from '../../../toolkit/base';
import { 待确认动作模式 } from '../../../toolkit/contracts/api/chat-actions';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 草稿箱 } from '../../shell/session/drafts';
import { 待确认队列 } from '../actions/confirm-queue';
import { 行动提示条 } from '../actions/hint-bar';
import { 伙伴改了数据 } from '../actions/requests';
import { 来得及, type 限时结果 } from '../actions/rules';

const 提议模式 = 待确认动作模式.extend({ 到期: z.number(), 对话id: z.string() });
type 一轮动作 = 限时结果 & { 对话id: string };

/** 回复带来的动作：做了的进提示条，提议的排队等确认；没答的留着，跟着它那段对话回来。 */
export class 聊天动作流程 {
  readonly 元素: HTMLElement;
  private readonly 可以显示: () => boolean;
  private readonly 提示条: 行动提示条;
  private readonly 队列: 待确认队列;
  private readonly 没答的 = new 草稿箱('proposals', z.array(提议模式));
  private 开着的id = '';

  constructor(可以显示: () => boolean) {
    const [卡槽, 条槽] = [创建元素('div'), 创建元素('div')];
    this.元素 = 创建元素('div', { className: 'chat-actions', children: [卡槽, 条槽] });
    this.可以显示 = 可以显示;
    this.提示条 = new 行动提示条(条槽, 获得当前语言);
    this.队列 = new 待确认队列(卡槽, {
      显示文字: (...参数) => this.提示条.显示文字(...参数),
      当答复: (答了的) => this.没答的.写(this.还能答的().filter(({ pendingId }) => pendingId !== 答了的.pendingId)),
    });
  }

  /** 答给没给人看。 */
  处理(各轮: readonly 一轮动作[]): boolean {
    const 做了的 = 各轮.flatMap(({ actions }) => actions);
    const 提议们 = 各轮.flatMap(({ pendingActions, 对话id }) => pendingActions.map((动作) => ({ ...动作, 对话id })));
    if (做了的.length > 0) 伙伴改了数据();
    // Out of view nothing is shown or stored, and false tells the caller that these actions still
    // have to be seen. A round without actions counts as seen.
    if (!this.可以显示()) return 做了的.length + 提议们.length === 0;
    this.提示条.显示动作(做了的);
    this.没答的.写([...this.还能答的(), ...提议们]);
    this.问没答的();
    return true;
  }

  /** 换了一段，或者过了一阵又看到它。 */
  翻开(对话id: string): void {
    if (对话id !== this.开着的id) this.关闭();
    this.开着的id = 对话id;
    this.队列.去掉过期的();
    if (this.可以显示()) this.问没答的();
  }

  关闭(): void {
    this.提示条.收起(true);
    this.队列.清空();
  }

  private 还能答的() {
    // Expired proposals are dropped on reading, and as both writers start from this list, the next
    // write removes them from the draft box too.
    return (this.没答的.读() ?? []).filter(来得及);
  }

  private 问没答的(): void {
    for (const 动作 of this.还能答的()) if (动作.对话id === this.开着的id) this.队列.加入待确认(动作);
  }
}
