/*
 * Runs one phone call as a custom element and holds the slot that keeps the page to a single call.
 * Loading the element wires the buttons and dials; voice events then feed a progress object, the
 * captions and the tool-call controller, and a 500 ms timer turns that progress into status text.
 * Failure and hang-up share one cleanup, which disconnects, reports usage and saves the
 * transcript. After a failure the panel stays and can dial again with fresh progress. Closing is
 * final, and gives up the slot without waiting for the transcript.
 */
import { v4 as 新编号 } from 'uuid';
import { 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 创建待定, 最多等 } from '../../../toolkit/contracts/waiting';
import type { 提示句柄 } from '../../../toolkit/overlay/stage';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 记录通话使用 } from '../../shell/analytics/voice-usage';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 关闭模态, 打开模态, 挡住连点, 接管关闭请求 } from '../../shell/layers/modal';
import { 失败反馈, 轻触再, 轻触反馈, 重触反馈 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 显示用到才教气泡 } from '../../shell/practice/tips';
import { 监听会话重置, 监听收回AI同意 } from '../../shell/session/signals';
import { 音效仲裁 } from '../../shell/sound/effects';
import type { 字幕, 语音事件处理器 } from '../../shell/voice/rtc-frame';
import {
  开始语音通话,
  恢复通话声音,
  监听语音通话事件,
  结束语音通话,
  设置通话静音,
  type 语音会话,
} from '../../shell/voice/voice-call';
import { 急事的回答 } from '../chat/emergency';
import { 能拨的 } from '../dial';
import { 要整理 } from '../draw-memories';
import { 显示返回入口 } from './return-button';
import { 写成时长, 判定状态, 判定等待提示, 判定输出提示, 新的进展, 通话秒数, 阶段表 } from './status';
import { 通话字幕合并器 } from './subtitles';
import { 翻译固定文案, type 通话文案键 } from './texts';
import { 限时记录 } from './time-limit';
import { 通话动作控制器 } from './tool-calls';
import { 保存通话记录 } from './transcript';
import { 创建通话面板视图 } from './view';

const 暂停原因 = '语音通话';
/**
 * A level must be above these numbers to count as sound: remote volume 25 is ignored, 26 marks the
 * call as connected.
 */
const 听得见的音量 = { 远端: 25, 本地: 10 };
const 上报间隔 = 15_000;
const 急答留多久 = 20_000;

/** 整个页面同时只有一通。 */
export const 通话槽位: { 当前通话面板?: 语音通话面板 | undefined } = {};

/** 一通电话，从拨号到挂断。它站在应用外面，收起来以后人可以去任何一页。 */
export class 语音通话面板 extends 组件基类 {
  private readonly 导航: 页面上下文;
  private readonly 用户id: string;
  /**
   * Read once when the panel is built, so a transcript saved after a session reset still goes out
   * with the token this call began with.
   */
  private readonly 授权token = API管理器.获得token();
  private 通话结束: (() => unknown) | undefined;
  private readonly 视图 = 创建通话面板视图();
  private 返回入口: 提示句柄 | undefined;
  private readonly 通话字幕 = new 通话字幕合并器();
  private readonly 动作控制器 = new 通话动作控制器(() => this.会话, this.视图.设置动作卡占位);
  private readonly 分析标识 = 新编号();
  /**
   * Id of the transcript document. It changes only when the 清空 callback in 保存通话记忆 runs; until then
   * a redial keeps both the id and the captions gathered so far.
   */
  private 记录id = 新编号();
  private 面板节点: ReturnType<页面上下文['通话面板']> | undefined;

  private 会话: 语音会话 | null = null;
  private 进展 = 新的进展(0);
  private 连接中 = false;
  private 已关闭 = false;
  private 通话错误: Error | undefined;
  /** 教学卡片会盖住撤销和确认，也会挡着重拨。 */
  private 教学 = new AbortController();
  private 等待提示: 通话文案键 | undefined;
  private 计时器: ReturnType<typeof setInterval> | undefined;
  private 启动任务: Promise<void> | undefined;
  /**
   * Covers only the disconnecting half of 清理任务. 执行关闭 waits on this half, so saving the transcript
   * doesn't hold up the slot.
   */
  private 本体任务: Promise<void> | undefined;
  private 清理任务: Promise<void> | undefined;
  private 关闭任务: Promise<void> | undefined;
  private readonly 让出 = 创建待定();
  private readonly 页面走了 = 创建待定();

  static {
    组件基类.注册组件('vorbel-voice-panel', 语音通话面板);
  }

  constructor(导航?: 页面上下文, 用户id?: string, 通话结束?: () => unknown) {
    super();
    this.导航 = 要求组件构造参数(导航, '语音通话面板');
    this.用户id = 要求组件构造参数(用户id, '语音通话面板');
    this.通话结束 = 通话结束;
  }

  protected override 当加载时(): void {
    const { 面板, 返回, 开始, 静音, 播放声音, 动作槽 } = this.视图;
    返回.onclick = 轻触再(() => this.收起());
    开始.onclick = () => {
      (this.在通话 ? 重触反馈 : 轻触反馈)();
      // 在通话 is already true while connecting, so a press during dialling hangs up instead of
      // dialling twice.
      if (this.在通话) void this.关闭();
      else this.开始拨号();
    };
    静音.onclick = () => this.切换静音();
    播放声音.onclick = () => this.恢复声音();
    动作槽.append(this.动作控制器.视图.元素);
    this.shadow.append(面板);

    const signal = this.渲染信号;
    接管关闭请求(面板, () => this.收起(), signal);
    const 离开页面 = () => {
      // Settles the race in 执行清理通话, so reporting and saving start without waiting for the line to
      // drop.
      this.页面走了.完成();
      void this.关闭();
    };
    window.addEventListener('pagehide', 离开页面, { signal });
    const 不再听 = 监听会话重置(() => {
      // 导航和首页跟着会话一起没了。
      this.面板节点 = undefined;
      // 执行关闭 reads this field only at its very end, so clearing it here also works when a close is
      // already under way.
      this.通话结束 = undefined;
      void this.关闭();
    });
    void this.让出.结果.then(不再听);
    // The listener is registered right here; only the function it returns waits for 让出. Both
    // listeners therefore stay active until the slot is given up.
    void this.让出.结果.then(监听收回AI同意(() => void this.关闭()));
    this.展开();
    this.开始拨号();
  }

  protected override 当卸载时(): void {
    void this.关闭();
  }

  已结束中(): boolean {
    return this.已关闭;
  }

  等待让出(): Promise<unknown> {
    // One second longer than the 8 second limits in 执行关闭, so a close that has just begun normally
    // frees the slot before this gives up.
    return 最多等(this.让出.结果, 9000, '超时');
  }

  展开(): void {
    if (this.已关闭) return void 警告提示(翻译固定文案('上一通话正在结束，请稍后再试'));
    if (!this.视图.面板.isConnected || this.面板节点?.活动()) return;
    const 退下 = () => {
      // Callbacks from a node that has been replaced, or dropped by a session reset, must not hide
      // the panel.
      if (this.面板节点 !== 节点) return;
      this.显示面板(false);
      // 没有通话可以返回。
      if (!this.在通话) queueMicrotask(() => void this.关闭());
    };
    const 节点 = this.导航.通话面板({
      激活: () => {
        this.面板节点 = 节点;
        if (this.已关闭) queueMicrotask(节点.结束);
        else this.显示面板(true);
      },
      暂停: 退下,
      结束: 退下,
    });
    // Stored before 进入, because 退下 ignores any node that isn't the current one.
    this.面板节点 = 节点;
    节点.进入();
  }

  收起(): void {
    if (!this.已关闭) this.面板节点?.收起();
  }

  关闭(): Promise<void> {
    // Button, page leave, unmount, session reset and withdrawn consent can all ask to close. They
    // share one promise, so the steps run once.
    this.关闭任务 ??= this.执行关闭();
    return this.关闭任务;
  }

  private get 在通话(): boolean {
    return this.连接中 || this.会话 !== null;
  }

  private 显示面板(显示: boolean): void {
    const { 面板 } = this.视图;
    this.返回入口?.关闭();
    this.返回入口 = 显示 || this.已关闭 ? undefined : 显示返回入口(轻触再(() => this.展开()));
    if (显示 && !面板.open) {
      打开模态(面板);
      挡住连点(面板);
    } else if (!显示 && 面板.open) 关闭模态(面板);
  }

  private 开始拨号(): void {
    // Dialling is refused during cleanup because 通话收尾 still reads 进展 and the captions; a new dial
    // would replace that progress before the old call was reported.
    if (!this.在通话 && !this.已关闭 && !this.清理任务) this.启动任务 = this.拨打();
  }

  private async 拨打(): Promise<void> {
    const { 视图 } = this;
    this.连接中 = true;
    this.通话错误 = undefined;
    this.教学 = new AbortController();
    // A new object for each dial. Event handlers keep the one they were created with, and this
    // identity tells old events from new ones.
    this.进展 = 新的进展(Date.now());
    视图.状态.textContent = 翻译固定文案('正在呼叫 Mirvo…');
    for (const 一行 of [视图.时长, 视图.提示, 视图.输出提示]) 一行.textContent = '';
    for (const 是用户 of [true, false]) 视图.更新字幕(是用户, '');
    视图.更新姿势('招手');
    视图.更新静音(翻译固定文案('静音'), false);
    视图.更新开始(翻译固定文案('挂断'), true);
    音效仲裁.设置暂停(暂停原因, true);
    this.计时器 = setInterval(() => this.更新状态(), 500);
    try {
      await 监听语音通话事件(this.创建事件处理器());
      // An error event during an await only stores 通话错误 while connecting, so it has to be looked
      // at after each step.
      if (this.通话错误) throw this.通话错误;
      // The callback answers true once the call was closed or has failed, so the start step can
      // learn that its result is no longer wanted.
      this.会话 = await 开始语音通话(this.用户id, () => this.已关闭 || this.通话错误 !== undefined);
      if (this.通话错误) throw this.通话错误;
      视图.静音.disabled = false;
    } catch (错误) {
      // 挂断的人自己会清理；那时线路可能已经是下一通的了。
      if (!this.已关闭) this.停下(this.通话错误 ?? 错误);
    } finally {
      this.连接中 = false;
    }
  }

  private 创建事件处理器(): 语音事件处理器 {
    const { 视图, 进展 } = this;
    const 通话中 =
      <参数 extends unknown[]>(处理: (...参数: 参数) => void) =>
      (...参数: 参数) => {
        // An event counts only if it belongs to the current dial, the call is still up and the
        // panel isn't closing. Late events from a failed call can't touch its redial.
        if (this.进展 === 进展 && this.在通话 && !this.已关闭) 处理(...参数);
      };
    const 中断 = 通话中(() => this.通话失败('通话已中断，请重新拨打'));
    return {
      阶段: 通话中(({ code }) => {
        const 阶段 = 阶段表[code];
        if (!阶段) return;
        // Stage 2 comes before a new answer, so the running line is closed. The next caption
        // starts a new line unless it continues a last line that has no closing punctuation.
        if (code === 2) this.通话字幕.结束Mirvo当前句();
        进展.对话阶段 = 阶段;
        视图.更新姿势(阶段.姿势);
        this.更新状态();
      }),
      字幕: 通话中((字幕) => this.显示字幕(字幕)),
      工具调用: 通话中((调用) => {
        // The teaching bubble is withdrawn first, because the tool call may bring up a card that
        // the bubble would cover.
        this.教学.abort();
        this.动作控制器.处理工具调用(调用);
      }),
      本地音量: 通话中((电平) => {
        // Sound picked up while muted must not count as speech, or 判定等待提示 could claim that the
        // user was heard.
        if (进展.已静音) return;
        if (电平 > 听得见的音量.本地) 进展.最近本地声音 = Date.now();
        // Scales the level by 2.55, so 40 becomes 102 and 100 becomes 255.
        if (视图.面板.open) 视图.更新音量(true, 2.55 * 电平);
      }),
      远端音量: 通话中(({ volume, outputName, outputVolume }) => {
        if (volume > 听得见的音量.远端) {
          进展.最近远端声音 = Date.now();
          this.标记接通();
        }
        if (视图.面板.open) 视图.更新音量(false, 2.55 * volume);
        写上(视图.输出提示, 判定输出提示(outputName, outputVolume));
      }),
      声音播放受阻: 通话中(() => {
        视图.播放声音.hidden = false;
        写上(视图.提示, '浏览器需要点击按钮才能播放 Mirvo 的声音');
      }),
      // 对面没有人了，麦克风不该还开着。
      智能体已离开: 中断,
      // Leaving is ignored while a dial is still connecting; 中断 would mark that dial as failed.
      已离开: () => this.连接中 || 中断(),
      错误: 通话中((消息) => this.通话失败(消息)),
    };
  }

  private 显示字幕(字幕: 字幕): void {
    // Blank and repeated captions stop here, so they don't refresh 最近字幕 or connect the call.
    if (!this.通话字幕.处理字幕(字幕, Date.now())) return;
    this.进展.最近字幕 = Date.now();
    if (字幕.isBot) this.标记接通();
    else 写上(this.视图.状态, 字幕.isFinal ? 'Mirvo 正在想怎么回答…' : '我在听，你慢慢说');
    if (!字幕.isBot) 要整理(this.用户id, this.记录id, this.进展.开始时间);
    this.视图.更新字幕(!字幕.isBot, 字幕.text);
    // 说到一半的还会变；提示留到这通电话结束，收起来的也要看见。
    const 急答 = !字幕.isBot && 字幕.isFinal && 急事的回答(字幕.text);
    if (!急答) return;
    this.视图.急救.replaceChildren(...能拨的(急答));
    if (!this.视图.面板.open) 警告提示(急答, 急答留多久);
  }

  private 标记接通(): void {
    // Either loud remote sound or a bot caption can arrive first. Only the first one sets 接通时间,
    // from which the duration is counted.
    if (this.进展.已接通) return;
    const { 面板, 按钮排, 状态 } = this.视图;
    Object.assign(this.进展, { 已接通: true, 接通时间: Date.now() });
    写上(状态, 'Mirvo 正在说话');
    this.视图.更新字幕(false, 翻译固定文案('正在接收 Mirvo 的声音…'));
    setTimeout(() => {
      // A lot can change in 1.5 seconds: the call may have ended, the panel may be collapsed, or
      // an action card may need the space.
      if (!this.会话 || !面板.open || this.动作控制器.视图.有内容()) return;
      const [标题, 说明] = [翻译固定文案('接通后，直接说话。'), 翻译固定文案('下面可以静音、收起字幕，红色按钮挂断。')];
      const 作罢 = this.教学.signal;
      显示用到才教气泡(this.shadow, [{ 功能: 'voice', 目标: 按钮排, 标题, 说明, 作罢 }], { 排队: false, 容器: 面板 });
    }, 1500);
  }

  private 更新状态(): void {
    const { 视图, 进展 } = this;
    const 现在 = Date.now();
    const 等待提示 = 判定等待提示(进展, 现在);
    // 等到了，那句话也就收回。
    const 还写着 = this.等待提示 && 视图.提示.textContent === 翻译固定文案(this.等待提示);
    if (等待提示 || 还写着) 写上(视图.提示, 等待提示);
    this.等待提示 = 等待提示;
    if (!进展.已接通) return;
    // 分析上报时间 starts at 0, so the first tick after connecting reports at once and later reports are
    // at least 15 seconds apart.
    if (现在 - 进展.分析上报时间 >= 上报间隔) {
      进展.分析上报时间 = 现在;
      this.上报(false).catch(记下失败('语音分析暂未上报'));
    }
    视图.时长.textContent = 写成时长(通话秒数(进展, 现在));
    const 状态 = 判定状态(进展, 现在);
    if (状态) 写上(视图.状态, 状态);
  }

  private 上报(结束了: boolean, 到 = Date.now()): Promise<void> {
    return 记录通话使用(this.用户id, this.分析标识, this.进展.接通时间, 通话秒数(this.进展, 到), 结束了);
  }

  private async 切换静音(): Promise<void> {
    const { 视图, 进展, 会话 } = this;
    const 有焦点 = 视图.静音.matches(':focus');
    视图.静音.disabled = true;
    try {
      await 设置通话静音(!进展.已静音);
      // If the call ended or was redialled during the await, the answer belongs to the old session
      // and must not flip the button.
      if (this.会话 !== 会话) return;
      // Flipped only after the switch succeeded, so a failure leaves the label and the real
      // microphone state in step.
      进展.已静音 = !进展.已静音;
      轻触反馈();
      视图.更新静音(翻译固定文案(进展.已静音 ? '取消静音' : '静音'), 进展.已静音);
      视图.更新音量(true, 0);
      写上(视图.提示, 进展.已静音 ? '麦克风已关闭，点击静音按钮恢复' : '麦克风已打开，可以继续说话');
      this.更新状态();
    } catch (错误) {
      失败反馈();
      视图.提示.textContent = 取错误文字(错误, 翻译固定文案('麦克风切换失败，请重试'));
    } finally {
      视图.静音.disabled = this.会话 === null;
      // Disabling a focused button can lose the keyboard focus, so it is handed back.
      if (有焦点) 视图.静音.focus();
    }
  }

  private async 恢复声音(): Promise<void> {
    const { 播放声音, 提示 } = this.视图;
    try {
      await 恢复通话声音();
      播放声音.hidden = true;
      提示.textContent = '';
    } catch (错误) {
      提示.textContent = 取错误文字(错误, 翻译固定文案('播放声音失败，请再次点击'));
    }
  }

  private 通话失败(消息: string): void {
    // Once cleanup is running, further errors are consequences of the disconnect and must not
    // replace the first message.
    if (this.清理任务 !== undefined) return;
    this.通话错误 = new Error(消息);
    // With the call already up, 拨打 has returned and nobody else would stop it. While connecting,
    // 拨打 throws the stored error and calls 停下 itself.
    if (!this.连接中) return this.停下(this.通话错误);
    // 拨号那一步自己会停；先断线，免得它还在等。
    结束语音通话(null).catch(记下失败('结束语音通话失败'));
  }

  private 停下(错误: unknown): void {
    const { 视图 } = this;
    写上(视图.状态, '这次没能顺利接通');
    视图.更新字幕(false, 翻译固定文案('别着急，我们再试一次'));
    视图.提示.textContent = 取错误文字(错误, 翻译固定文案('连接异常，请重新拨打'));
    视图.更新姿势('歪头');
    视图.更新开始(翻译固定文案('重新拨打'));
    this.清理通话().catch(记下失败('结束语音通话失败'));
  }

  private 清理通话(): Promise<void> {
    // Simultaneous callers share one cleanup. Clearing the field afterwards allows a redial, and
    // the start button stays disabled if the panel is closing.
    this.清理任务 ??= this.执行清理通话().finally(() => {
      this.清理任务 = undefined;
      this.视图.开始.disabled = this.已关闭;
    });
    return this.清理任务;
  }

  private async 执行清理通话(): Promise<void> {
    // Taken before the wait, so a slow disconnect isn't counted as talk. Hanging up at 60 s with
    // the line dropping at 65 s still reports 60 s.
    const 挂断时间 = Date.now();
    // Assigned before the first await, because 执行关闭 reads this field right after calling 清理通话.
    this.本体任务 = this.结束通话本体();
    // 线路迟迟不断，说过的话也要存下来；重新载入或关掉页面时，一刻也等不得。
    try {
      await Promise.race([最多等(this.本体任务, 8000), this.页面走了.结果]);
    } finally {
      await this.通话收尾(挂断时间);
    }
  }

  private async 结束通话本体(): Promise<void> {
    const { 视图, 会话 } = this;
    // Cleared first: outside dialling this makes 在通话 false, so events that arrive during the
    // disconnect are ignored.
    this.会话 = null;
    this.教学.abort();
    this.动作控制器.重置();
    clearInterval(this.计时器);
    视图.开始.disabled = true;
    视图.静音.disabled = true;
    视图.播放声音.hidden = true;
    for (const 是本地 of [true, false]) 视图.更新音量(是本地, 0);
    await 结束语音通话(会话).finally(() => this.放开音效());
  }

  private async 通话收尾(挂断时间: number): Promise<void> {
    const 上报 = this.进展.已接通 && this.上报(true, 挂断时间).catch(记下失败('语音结束分析暂未上报'));
    // Cleared so that closing the panel after a failed call, which cleans up a second time,
    // doesn't send the final report again.
    this.进展.已接通 = false;
    await Promise.all([上报, this.保存通话记忆().catch(记下失败('语音通话记忆整理失败'))]);
  }

  private async 保存通话记忆(): Promise<void> {
    const 消息组 = this.通话字幕.取消息组();
    // Needs at least one user message longer than one character: a lone “好” isn't saved, “好的” is.
    if (!消息组.some(({ role, content }) => role === 'user' && content.length > 1)) return;
    // Handed to 保存通话记录 instead of being called here. As long as it hasn't run, the captions and
    // the id remain for a later attempt.
    const 清空 = () => {
      this.通话字幕.清空();
      this.记录id = 新编号();
    };
    const 通话 = { 文档id: this.记录id, 开始时间: this.进展.开始时间, 消息组 };
    await 保存通话记录(this.用户id, 通话, 清空, this.授权token);
  }

  private async 执行关闭(): Promise<void> {
    // Must come first: it blocks new dials, silences events and keeps 显示面板 from putting up the
    // return button.
    this.已关闭 = true;
    写上(this.视图.状态, '正在结束通话…');
    this.动作控制器.关闭();
    // 麦克风不等拨号那一步；迟到的智能体由那一步自己停下。
    const 清理 = this.清理通话();
    // 清理 is awaited only further down; this handler keeps an early rejection from being reported
    // as unhandled.
    清理.catch(() => undefined);
    try {
      this.显示面板(false);
      this.面板节点?.结束();
      // The two waits run side by side, so together they take about 8 seconds at most, not 16.
      await Promise.all([
        限时记录('拨号步骤', this.启动任务 ?? Promise.resolve(), 8000),
        限时记录('结束 RTC 和通知后端', this.本体任务 ?? 清理, 8000),
      ]);
    } catch (错误) {
      记下失败('结束语音通话失败')(错误);
    }
    // The slot is freed before the wrap-up, which may take up to 60 seconds. The next call doesn't
    // have to wait for the transcript.
    this.释放通话槽位();
    await 限时记录('通话收尾', 清理, 60_000);
    // Running the callback inside then also catches a synchronous throw, and a missing callback is
    // simply passed over.
    await Promise.resolve().then(this.通话结束).catch(记下失败('通话后刷新首页失败'));
  }

  /** 下一通已经开始的话，暂停是它的。 */
  private 放开音效(): void {
    if (通话槽位.当前通话面板 === this) 音效仲裁.设置暂停(暂停原因, false);
  }

  private 释放通话槽位(): void {
    this.放开音效();
    if (通话槽位.当前通话面板 === this) 通话槽位.当前通话面板 = undefined;
    this.remove();
    this.让出.完成();
  }
}

/** 没变就不写：读屏不会一遍遍地念。 */
function 写上(元素: HTMLElement, 键: 通话文案键 | undefined): void {
  // An undefined key clears the text.
  const 文字 = 键 ? 翻译固定文案(键) : '';
  if (元素.textContent !== 文字) 元素.textContent = 文字;
}
