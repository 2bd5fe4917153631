/*
 * Keeps the one round the page is following: its progress card and the text streamed into its
 * bubble. States pushed by the watcher update the card, move the typing target and, once the round
 * is done, prompt the page to fetch the reply. A round ends either by being handed to the real
 * reply, which keeps the card, or by being discarded, which destroys it.
 */
import type { 聊天进度状态 } from '../../../toolkit/contracts/api/chat';
import { 减弱动效中 } from '../../shell/layers/motion';
import type { 对话语气 } from '../../shell/session/tone';
import { 聊天过程卡 } from './progress-card';
import type { 聊天消息 } from './store';
import { 再打一步, 去掉半个字, 打字间隔毫秒 } from './typing';
import { 聊天进度观察器 } from './watcher';

const 本机服务id = '00000000-0000-4000-8000-000000000000';
/** 服务说做完了，回答却这么久还没到：那条连接多半死了。 */
const 回答该到了 = 1500;

type 一轮 = {
  requestId: string;
  /** 接续服务报来的一轮时没有。 */
  本机发送时间: number | undefined;
  目标消息: 聊天消息;
  卡: 聊天过程卡;
  /** 设备的钟加上它就是服务的钟；校正之前没有。 */
  偏移?: number;
  已收尾: boolean;
  语气: 对话语气;
  目标正文: string;
  流式定时器?: ReturnType<typeof setInterval> | undefined;
};

/** 页面正跟着的那一轮：它的过程卡，和一边写一边打出来的正文。 */
export class 聊天轮次控制器 {
  private readonly 重绘: (消息: 聊天消息) => void;
  private readonly 立即取回复: () => void;
  private readonly 取语气: () => 对话语气;
  private readonly 观察器 = new 聊天进度观察器(() => this.当前轮?.已收尾 === false);
  /**
   * Keyed weakly by message object, so a card does not keep a dropped message alive.
   */
  private readonly 卡映射 = new WeakMap<聊天消息, 聊天过程卡>();
  private 退订: (() => void) | undefined;
  private 当前轮: 一轮 | undefined;

  constructor(重绘: (消息: 聊天消息) => void, 立即取回复: () => void, 取语气: () => 对话语气) {
    this.重绘 = 重绘;
    this.立即取回复 = 立即取回复;
    this.取语气 = 取语气;
  }

  启动(): Promise<void> {
    this.退订?.();
    this.退订 = this.观察器.订阅((状态) => this.处理推送(状态));
    return this.观察器.启动();
  }

  停止(): void {
    this.观察器.停止();
    if (this.当前轮) this.丢弃(this.当前轮.目标消息);
  }

  读取状态(): 聊天进度状态 | undefined {
    return this.观察器.读取状态();
  }

  有当前轮(): boolean {
    return this.当前轮 !== undefined;
  }

  获得过程卡(消息: 聊天消息): 聊天过程卡 | undefined {
    return this.卡映射.get(消息);
  }

  开始一轮(requestId: string, 占位: 聊天消息, 初始?: 聊天进度状态): void {
    const 开始时间 = 初始 && 初始.状态 !== 'idle' ? 初始.开始时间 : Date.now();
    const 卡 = new 聊天过程卡(this.取语气);
    卡.更新({ 状态: 'running', 服务id: 本机服务id, revision: 0, 轮次id: requestId, 开始时间, 步骤: [] }, 0);
    this.卡映射.set(占位, 卡);
    this.停止打字();
    // Left undefined for a resumed round; later steps use that to tell the two kinds apart.
    const 本机发送时间 = 初始 ? undefined : 开始时间;
    this.当前轮 = { requestId, 本机发送时间, 目标消息: 占位, 卡, 已收尾: false, 语气: this.取语气(), 目标正文: '' };
    this.观察器.尝试补连();
    // Comes last because the handler ignores states until 当前轮 is set.
    if (初始) this.处理推送(初始);
  }

  处理推送(状态: 聊天进度状态): void {
    const 轮 = this.当前轮;
    if (!轮 || 状态.状态 === 'idle' || 状态.轮次id !== 轮.requestId) return;
    const { 本机发送时间 } = 轮;
    // Fixed by the first matching state. Sent here at 1000 and reported as started at 4000 gives
    // 3000; a resumed round, or one whose first state is not running, gets 0.
    轮.偏移 ??= 状态.状态 === 'running' && 本机发送时间 !== undefined ? 状态.开始时间 - 本机发送时间 : 0;
    轮.卡.更新(状态, 轮.偏移);
    // If the tone has changed since the round began, the target becomes empty and the streamed
    // text is cleared.
    if (状态.状态 === 'running' && !轮.已收尾)
      this.跟上正文(轮, 轮.语气 === this.取语气() ? 去掉半个字(状态.正文 ?? '') : '');
    if (状态.状态 !== 'done') return;
    const 还没等到 = () => this.当前轮 === 轮 && !轮.已收尾;
    // A resumed round has no open request to wait for and fetches at once; one asked here gets 1.5
    // seconds for its own answer to arrive.
    if (本机发送时间 === undefined) this.立即取回复();
    else setTimeout(() => 还没等到() && this.立即取回复(), 回答该到了);
  }

  转交给回复(占位: 聊天消息, 回复: 聊天消息): void {
    const 轮 = this.当前轮;
    if (轮?.目标消息 !== 占位) return;
    this.停止打字();
    轮.目标消息 = 回复;
    // From here on pushed states no longer touch the text, which now belongs to the reply.
    轮.已收尾 = true;
    this.卡映射.set(回复, 轮.卡);
    轮.卡.本机收尾(Date.now());
  }

  丢弃(占位: 聊天消息): void {
    // After a handover the target is the reply, so discarding the old placeholder does nothing.
    if (this.当前轮?.目标消息 !== 占位) return;
    this.停止打字();
    this.当前轮.卡.销毁();
    this.卡映射.delete(占位);
    this.当前轮 = undefined;
  }

  private 跟上正文(轮: 一轮, 正文: string): void {
    const 头一次 = 轮.目标正文 === '';
    const 是恢复 = 轮.本机发送时间 === undefined;
    轮.目标正文 = 正文;
    if (正文 === '' || (头一次 && 是恢复) || 减弱动效中() || document.visibilityState !== 'visible') {
      this.显示(轮, 正文);
      return;
    }
    // Reads the target on each tick, so later pushes only move the goal and one timer is enough.
    const 打一步 = () => this.显示(轮, 再打一步(轮.目标消息.content, 轮.目标正文));
    轮.流式定时器 ??= setInterval(打一步, 打字间隔毫秒);
    if (头一次) 打一步();
  }

  private 显示(轮: 一轮, 文字: string): void {
    if (文字 === 轮.目标正文) this.停止打字();
    if (文字 === 轮.目标消息.content) return;
    轮.目标消息.content = 文字;
    this.重绘(轮.目标消息);
  }

  private 停止打字(): void {
    if (!this.当前轮) return;
    clearInterval(this.当前轮.流式定时器);
    this.当前轮.流式定时器 = undefined;
  }
}
