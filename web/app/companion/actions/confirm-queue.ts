/*
 * Keeps proposed actions in order, shows the first one as a card, and turns the user's answer into
 * a request and a result message. Confirming leaves the card in place until the service answers,
 * then removes it on completion or writes the failure on it. Cancelling removes the card first. 状态
 * and 卡 belong to the head of the queue, so 渲染确认卡 replaces both whenever the head changes.
 */
import type { 待确认动作 } from '../../../toolkit/contracts/api/chat-actions';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 加说明 } from '../../../toolkit/texts/pair';
import { 提示没留住 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈, 成功反馈 } from '../../shell/native/haptics';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 播放音效 } from '../../shell/sound/effects';
import { 动作确认卡, type 确认状态 } from './confirm-card';
import { 没人用着焦点, 淡入, 留下焦点, type 结果图标 } from './pieces';
import { 取消或问明, 取消聊天动作, 确认聊天动作 } from './requests';
import {
  type 动作失败,
  动作失败文案,
  type 动作结果提示,
  来得及,
  汇总动作结果,
  没有执行,
  type 确认结果,
  type 限时,
} from './rules';

/**
 * 已确认 means a completed result came back, yet single items may have failed; 提示.成功 tells the two
 * apart.
 */
export type 确认结局 = { 类型: '已确认'; 提示: 动作结果提示 } | { 类型: 动作失败 };
export type 取消结局 = 确认结局 | { 类型: '已取消' };

export type 队列配置 = {
  显示文字: (文字: string, 图标: 结果图标, 毫秒: number) => void;
  当确认卡显示变化?: (显示着: boolean) => void;
  /** 按下去就算，不等结局。 */
  当答复?: (动作: 待确认动作) => void;
  /** 这两个只在用户按了卡片上的按钮时调用。 */
  当按钮确认?: (动作: 待确认动作, 结局: 确认结局) => void;
  当按钮取消?: (动作: 待确认动作, 结局: 取消结局) => void;
};

const 写成提示 = (动作: 待确认动作, 结果: 确认结果): 动作结果提示 =>
  结果.类型 === '完成'
    ? 汇总动作结果(动作, 结果.项组, 获得当前语言())
    : { 成功: false, 文案: 动作失败文案(结果.类型, 获得当前语言()) };

/** 等着确认的事排成一队，槽里显示最前面的一件。 */
export class 待确认队列 {
  private readonly 槽: HTMLElement;
  private readonly 配置: 队列配置;
  private 动作们: 限时<待确认动作>[] = [];
  private 状态: 确认状态 = {};
  private 卡: ReturnType<typeof 动作确认卡> | undefined;

  constructor(槽: HTMLElement, 配置: 队列配置) {
    this.槽 = 槽;
    this.配置 = 配置;
    // The live region is the slot, which stays in the page while the cards inside it are replaced.
    槽.setAttribute('aria-live', 'polite');
  }

  /** 正在照着确认去做。 */
  get 在办(): boolean {
    return this.状态.处理中 === true;
  }

  当前待确认(): 待确认动作 | undefined {
    return this.动作们[0];
  }

  加入待确认(动作: 限时<待确认动作>): void {
    if (this.动作们.some(({ pendingId }) => pendingId === 动作.pendingId)) return;
    // push returns the new length, so 1 means this action became the head. Later ones wait without
    // redrawing the current card.
    if (this.动作们.push(动作) === 1) this.渲染确认卡();
  }

  /** 按过的留着：上面写着结果。 */
  去掉过期的(): void {
    const 头一件 = this.当前待确认();
    if (this.在办 || this.状态.失败) return;
    this.动作们 = this.动作们.filter(来得及);
    // If just a waiting action expired, the head is unchanged and its card keeps its focus.
    if (this.当前待确认() !== 头一件) this.渲染确认卡();
  }

  async 确认当前(): Promise<确认结局 | undefined> {
    const 动作 = this.当前待确认();
    if (!动作 || this.在办) return undefined;
    this.配置.当答复?.(动作);
    // This has to be read before 设置状态 below replaces the failure with the busy state.
    const 也许办了 = this.状态.失败 === '没听到';
    // The id is taken before the wait, so a late failure is not announced to a different user who
    // has signed in meanwhile.
    const 用户id = 获得当前用户id();
    this.设置状态({ 处理中: true });
    const 回答 = await 确认聊天动作(动作.pendingId).catch(() => ({ 类型: '失败' }) as const);
    // 结局只留一阵子：也许办了的，后来答“没有了”，还是说不出办没办。
    const 结果: 确认结果 = 也许办了 && 回答.类型 !== '完成' ? { 类型: '没听到' } : 回答;
    // The queue may have been emptied during the wait. The comparison is by object, so a late
    // answer cannot change the card of another action.
    if (this.当前待确认() !== 动作) {
      // 按了确认就走开的人，没成也要听到；成了的，眼前看得见。
      const { 成功, 文案 } = 写成提示(动作, 结果);
      if (!成功 && 获得当前用户id() === 用户id) 提示没留住(加说明(动作.title, 文案));
      return { 类型: '失败' };
    }
    if (结果.类型 !== '完成') {
      // The action stays at the head with its failure, so the user can press confirm again or
      // cancel.
      this.设置状态({ 失败: 结果.类型 });
      失败反馈();
      播放音效('错误');
      return 结果;
    }
    this.结束当前待确认();
    return this.说结果(动作, 结果);
  }

  /** 不等服务怎么答，卡片就收走：没人确认的事自己会过期。确认过却没听到回答的，问明白了才说办没办。 */
  取消当前(): Promise<取消结局> | undefined {
    const 动作 = this.当前待确认();
    if (!动作 || this.在办) return undefined;
    this.配置.当答复?.(动作);
    const 也许办了 = this.状态.失败 === '没听到';
    // Removing the card also resets 状态, which is why 也许办了 is read above.
    this.结束当前待确认();
    if (也许办了) return this.问明(动作);
    取消聊天动作(动作.pendingId).catch(记下失败('取消动作失败'));
    return Promise.resolve({ 类型: '已取消' });
  }

  清空(): void {
    this.动作们 = [];
    this.渲染确认卡();
  }

  private async 问明(动作: 待确认动作): Promise<取消结局> {
    // A failed request says nothing about the outcome, so it is treated as 没听到.
    const 结果 = await 取消或问明(动作.pendingId).catch(() => ({ 类型: '没听到' }) as const);
    if (结果.类型 === '完成') return this.说结果(动作, 结果);
    if (结果.类型 === '没听到') this.配置.显示文字(动作失败文案('没听到', 获得当前语言()), 'error', 5000);
    else this.配置.显示文字(没有执行(), 'check', 3200);
    return 结果;
  }

  private 说结果(动作: 待确认动作, 结果: 确认结果): 确认结局 {
    const 提示 = 写成提示(动作, 结果);
    this.配置.显示文字(提示.文案, 提示.成功 ? 'check' : 'error', 提示.成功 ? 3200 : 5000);
    (提示.成功 ? 成功反馈 : 失败反馈)();
    return { 类型: '已确认', 提示 };
  }

  private 结束当前待确认(): void {
    this.动作们.shift();
    this.渲染确认卡();
  }

  private 设置状态(状态: 确认状态): void {
    this.状态 = 状态;
    this.卡?.设置状态(状态);
  }

  private 渲染确认卡(): void {
    const 动作 = this.当前待确认();
    // A new head starts clean; the failure of the previous action must not reach it.
    this.状态 = {};
    this.卡 =
      动作 &&
      动作确认卡(动作, 获得当前语言(), {
        确认: async () => {
          const 结局 = await this.确认当前();
          // The callback receives the action this card was built for, because the queue may
          // already have moved on to the next one.
          if (结局) this.配置.当按钮确认?.(动作, 结局);
        },
        取消: async () => {
          const 结局 = await this.取消当前();
          if (结局) this.配置.当按钮取消?.(动作, 结局);
        },
      });
    // Focus is checked before the old card is removed, since removing the focused button would
    // lose it. If the user is typing elsewhere, the new card does not take focus.
    const 接过焦点 = this.槽.matches(':focus-within') || 没人用着焦点();
    if (!this.卡) 留下焦点(this.槽);
    this.槽.replaceChildren(...(this.卡 ? [this.卡.元素] : []));
    if (this.卡) {
      淡入(this.卡.元素);
      if (接过焦点) this.卡.接过焦点();
    }
    this.配置.当确认卡显示变化?.(this.卡 !== undefined);
  }
}
