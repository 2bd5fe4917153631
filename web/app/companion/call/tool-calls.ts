/*
 * Answers the voice agent's tool calls and tells it what the user does on the action cards. Calls
 * pass through a promise queue one at a time: wait for the session, get the answer, send it back,
 * then show the cards. Confirm and cancel calls act on the waiting card, and other calls go to the
 * server. A counter raised by 重置 separates one dial from the next, so late results don't reach the
 * new call.
 */
import { 取消工具名, 执行通话动作契约, 确认工具名, 通知智能体契约 } from '../../../toolkit/contracts/api/voice-call';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 安静取得 } from '../../../toolkit/request/call';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 加说明, 双语 } from '../../../toolkit/texts/pair';
import { type 工具调用, 截断工具结果内容 } from '../../shell/voice/rtc-frame';
import { 发送工具结果, type 语音会话 } from '../../shell/voice/voice-call';
import type { 取消结局 } from '../actions/confirm-queue';
import { 伙伴改了数据 } from '../actions/requests';
import { 刚答的, 没有执行 } from '../actions/rules';
import { 通话动作卡区 } from './action-area';

const 等会话毫秒 = 5000;
/** 重新安排计划要一两分钟：电话那头不能一直静着，先说还在做。 */
const 确认最多等 = 8000;

/** 太长就从话的末尾减：截断以后也还是一段完整的 JSON。 */
export function 工具结果文本(success: boolean, 话: string): string {
  // The limit is checked on the finished JSON, because quotes and escapes add length to a message
  // that fitted by itself. Characters are dropped from the end until truncation changes nothing.
  for (const 字们 = [...截断工具结果内容(话)]; ; 字们.pop()) {
    const 文本 = JSON.stringify({ success, message: 字们.join('') });
    if (截断工具结果内容(文本) === 文本) return 文本;
  }
}

const 不知道成没成 = () =>
  双语(
    '没听到结果，也许已经做好了。请用户先看一眼记录，别急着再做一遍',
    'No result came back, so it may already be done. Ask the user to check before doing it again',
  );

export function 描述确认结果(结局: 取消结局, 描述: string): string {
  if (结局.类型 === '已确认') return 加说明(双语('结果', 'Result'), 结局.提示.文案);
  const 话 = {
    已取消: 没有执行,
    已过期: () => 双语('这件事已经过期了，没有执行', 'It has expired and was not done'),
    失败: () => 双语('但没有成功，可能是网络问题', 'It did not go through, maybe a network problem'),
    没听到: 不知道成没成,
  }[结局.类型]();
  return 描述 ? 加说明(话, 描述) : 话;
}

const 还在做 = () =>
  工具结果文本(true, 双语('还在做，有了结果会再告诉你', 'Still working on it. You’ll hear when it’s done'));
const 没有要确认的 = () =>
  工具结果文本(false, 双语('现在没有等待确认的事', 'There is nothing waiting for confirmation right now'));

type 答复 = { content: string; 然后?: () => void };

/** 智能体的工具调用一个接一个做：先回答它，再给人看。 */
export class 通话动作控制器 {
  readonly 视图: 通话动作卡区;
  private readonly 获得会话: () => 语音会话 | null;
  private readonly 工具调用去重 = new Set<string>();
  private 队列 = Promise.resolve();
  private 已关闭 = false;
  /** 重置一次加一：上一通排着的调用不落到重拨的这一通里。 */
  private 第几通 = 0;
  /** 对智能体说过“还在做”，还没有结果。 */
  private 有事在做 = false;

  constructor(获得会话: () => 语音会话 | null, 当确认卡显示变化: (显示着: boolean) => void) {
    this.获得会话 = 获得会话;
    const 列出 = (各项: string[]) => 各项.join(双语('；', '; '));
    this.视图 = new 通话动作卡区({
      当确认卡显示变化,
      当撤销: ({ 成功, 失败 }) => {
        // The last argument is the reply flag sent to the agent: false for an undo, true for a
        // tapped confirm or cancel.
        if (成功.length) this.告诉Mirvo(双语('用户在屏幕上撤销了：', 'The user undid on screen: ') + 列出(成功), false);
        const 来不及 = 双语('用户想撤销，但已经来不及了：', 'The user tried to undo but it was too late: ');
        if (失败.length) this.告诉Mirvo(来不及 + 列出(失败), false);
      },
      当按钮确认: ({ description }, 结局) =>
        this.告诉Mirvo(双语('用户点了确认，', 'The user tapped Confirm. ') + 描述确认结果(结局, description), true),
      当按钮取消: ({ description }, 结局) => {
        const 点了 =
          结局.类型 === '已取消'
            ? 双语('用户点了再想想，没有执行：', 'The user tapped Not now, nothing was done: ') + description
            : 双语('用户点了再想想，', 'The user tapped Not now. ') + 描述确认结果(结局, description);
        this.告诉Mirvo(点了, true);
      },
    });
  }

  处理工具调用(调用: 工具调用): void {
    // The same toolCallId may arrive again; running it twice could repeat a change to the data.
    if (this.已关闭 || this.工具调用去重.has(调用.toolCallId)) return;
    this.工具调用去重.add(调用.toolCallId);
    const { 第几通 } = this;
    const 还算数 = () => this.第几通 === 第几通;
    // The catch is part of the chain, so one failed call doesn't block those behind it.
    this.队列 = this.队列.then(() => this.执行(调用, 还算数)).catch(记下失败('处理电话工具调用失败'));
  }

  重置(): void {
    this.第几通 += 1;
    this.有事在做 = false;
    // A fresh queue lets the next dial start without waiting for a slow call from the last one;
    // 还算数 turns that older work away.
    this.队列 = Promise.resolve();
    this.工具调用去重.clear();
    this.视图.清空();
  }

  关闭(): void {
    this.已关闭 = true;
    this.重置();
  }

  /** 智能体可能比拨号的回答先开口。 */
  private async 等待会话(还算数: () => boolean): Promise<语音会话 | null> {
    const 期限 = Date.now() + 等会话毫秒;
    // Looks every 100 ms for up to 5 seconds and stops early when the dial is reset.
    while (还算数() && !this.获得会话() && Date.now() < 期限) await new Promise((好) => setTimeout(好, 100));
    return 还算数() ? this.获得会话() : null;
  }

  private async 执行(调用: 工具调用, 还算数: () => boolean): Promise<void> {
    const 会话 = await this.等待会话(还算数);
    if (!会话) return;
    const { content, 然后 } = await this.回答(会话, 调用);
    // 挂断时做到一半的事，也可能已经改了数据。
    if (!还算数()) return 伙伴改了数据();
    // A failed send is only logged, so the cards still appear for an action that was carried out.
    await 发送工具结果(会话, 调用.toolCallId, content).catch(记下失败('回传电话工具结果失败'));
    if (还算数()) 然后?.();
    else 伙伴改了数据();
  }

  private async 回答({ taskId }: 语音会话, 调用: 工具调用): Promise<答复> {
    if (调用.name === 确认工具名) return { content: await this.语音确认() };
    if (调用.name === 取消工具名) return { content: await this.语音取消() };
    try {
      const 开始 = Date.now();
      const 回答 = await 安静取得(执行通话动作契约, { taskId, ...调用 });
      const { content, actions, pendingActions } = 刚答的(回答, 开始);
      // Held back as a callback so that 执行 can skip the cards if the call ended in the meantime.
      const 然后 = () => {
        this.视图.显示动作(actions);
        for (const 动作 of pendingActions) this.视图.待确认.加入待确认(动作);
      };
      return { content, 然后 };
    } catch (错误) {
      记下失败('电话动作执行失败')(错误);
      // 没等到的、读不懂的，都不等于没做。
      if (错误 instanceof 网络请求错误) return { content: 工具结果文本(false, 不知道成没成()), 然后: 伙伴改了数据 };
      const 话 = 双语(
        '没能执行这个操作，可能是网络不稳，请告诉用户稍后再试',
        'Could not run this action, the network may be unstable. Tell the user to try again later',
      );
      return { content: 工具结果文本(false, 话) };
    }
  }

  private 语音确认(): Promise<string> {
    return this.等结局(() => this.视图.待确认.确认当前());
  }

  private 语音取消(): Promise<string> {
    return this.等结局(() => this.视图.待确认.取消当前());
  }

  /** 太久就先说还在做，有了结果再告诉智能体。 */
  private async 等结局(做: () => Promise<取消结局 | undefined> | undefined): Promise<string> {
    // 人已经在屏幕上点了确认，也算；结果由那一边告诉智能体。
    if (this.有事在做 || this.视图.待确认.在办) return 还在做();
    const { 第几通 } = this;
    // Read before 做 runs, because the card may no longer be the current one when the result
    // arrives.
    const { description = '' } = this.视图.待确认.当前待确认() ?? {};
    // 做 may return undefined when nothing is waiting. Wrapping it lets that case go through the
    // same wait and end in 没有要确认的.
    const 在做 = Promise.resolve(做());
    const 结局 = await 最多等(在做, 确认最多等, '超时');
    if (结局 === '超时') {
      this.有事在做 = true;
      void 在做.then((后来) => {
        // After a reset the late result belongs to an earlier dial, and 有事在做 may already describe
        // the new one, so neither is touched.
        if (this.第几通 !== 第几通) return;
        this.有事在做 = false;
        if (后来) this.告诉Mirvo(描述确认结果(后来, description), true);
      });
      return 还在做();
    }
    if (!结局) return 没有要确认的();
    // A cancellation is reported as success, because cancelling is what was asked for or chosen.
    if (结局.类型 === '已取消')
      return 工具结果文本(true, 双语('用户取消了，没有执行', 'The user cancelled, nothing was done'));
    // Confirming isn't enough for success: the action's own result must be successful too.
    // Expired, failed and unheard outcomes give false.
    return 工具结果文本(结局.类型 === '已确认' && 结局.提示.成功, 描述确认结果(结局, ''));
  }

  private 告诉Mirvo(原话: string, reply: boolean): void {
    const 会话 = this.获得会话();
    if (!会话 || this.已关闭) return;
    const 话 = 原话.trim();
    // Adds a full stop only where closing punctuation is missing, so a list ending in “喝水” is sent
    // as “喝水。”.
    const text = /[。！？.!?]$/.test(话) ? 话 : 话 + 双语('。', '.');
    const { roomId, taskId } = 会话;
    安静取得(通知智能体契约, { roomId, taskId, text, reply }).catch(记下失败('通知语音智能体失败'));
  }
}
