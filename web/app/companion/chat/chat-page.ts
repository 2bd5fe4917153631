/*
 * Runs the text chat: it opens a conversation, sends questions, plays the replies and keeps what
 * was said saved. 发送 checks the page state, consent and photo, 执行发送 adds the bubble and a record
 * for retrieval, and 跟一轮 follows the reply to its end; rounds recovered after a reload join at
 * 跟一轮. The flags in 标志 decide which of these may run, and 设置 passes them on to the input bar and
 * buttons. Much of the work waits on the network while 对话 can be replaced, so several steps
 * compare it again afterwards.
 */
import { v4 as 新编号 } from 'uuid';
import { 创建元素, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { type 带路目标, 消息最长 } from '../../../toolkit/contracts/api/chat';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 认定用户 } from '../../../toolkit/request/call';
import { 双语 } from '../../../toolkit/texts';
import { 已有AI同意, 征求AI同意 } from '../../shell/consent/ai-consent';
import type { 问法 } from '../../shell/data/document-store';
import { 读取用户档案 } from '../../shell/data/profiles';
import type { 页面生命周期 } from '../../shell/frame/page-element';
import { 创建顶栏 } from '../../shell/kit/controls';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 创建加载失败视图 } from '../../shell/kit/failure/load-error-view';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 创建毒舌徽章, 显示毒舌徽章 } from '../../shell/kit/tone-badge';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 有活动流程 } from '../../shell/navigation/router';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { type 对话语气, 当前对话语气 } from '../../shell/session/tone';
import { 播放音效 } from '../../shell/sound/effects';
import { 能拨的 } from '../dial';
import { 补整理通话记忆, 要整理 } from '../draw-memories';
import { 聊天动作流程 } from './action-flow';
import { 聊天输入栏 } from './composer';
import { 打开的对话 } from './conversation';
import { 急事的回答, 是约定的急事 } from './emergency';
import { 取走带路记录, 执行带路目标, 记下带路 } from './guide-links';
import { 聊天历史面板 } from './history-panel';
import { 聊天图标按钮 } from './icon-button';
import { 聊天消息列表 } from './message-list';
import { 创建开场白, 创建日期时间标签 } from './messages';
import { 页面样式 } from './page-style';
import { 哪一份, 看过了, 记录待找回轮次, 走完一半, 轮次箱, 还能接着等, 页面接手的 } from './pending-round';
import { 找回本机待发轮次, 接续进行中轮次, 补看动作, type 要接续的 } from './recovery';
import { 展开恢复方案, type 恢复方案动作 } from './recovery-plans';
import { type 一轮回复, type 回复流程宿主, 聊天回复流程 } from './reply-flow';
import { 获得待找回, 轮次找回器 } from './retrieval';
import { 是这一问的重试 } from './round';
import { 聊天轮次控制器 } from './round-controller';
import { 没有答完, type 聊天会话, 聊天会话存储, type 聊天消息 } from './store';
import { 聊天页样式 } from './style';
import { 翻译固定文案, 翻译项目词条 } from './texts';
import { 会话语气表 } from './tones';
import { 对话保管, 最多让人等 } from './unsaved';
import { 等待三点 } from './wait-dots';

const 历史最多显示 = 100;
const 没打开的话 = () => 双语('对话还没打开，等一下再发', 'Your chat hasn’t opened yet. Send this in a moment.');
const 没存上的话 = (没收: boolean) =>
  没收
    ? 双语('这段对话没能保存，想留着的先复制下来', 'Chat not saved. Copy what you want to keep.')
    : 双语('最后几句还没存好，过一会儿会自己再存', 'The last messages are not saved yet. Still trying.');
const 在别处删了的话 = () =>
  双语('这段对话在别处删掉了，新说的会另存一段', 'Deleted elsewhere. New messages start a new chat.');

type 照片引用 = { id: string; url?: string };
type 一问 = { 内容: string; 照片?: 照片引用 | undefined; 是重试?: boolean; 引导回报?: 带路目标 };
type 标志 = '发送中' | '正在退出' | '正在切换' | '正在加载' | '页面激活' | '带路流程进行中';

/** 和 Mirvo 的文字对话：一次一段对话，一次一轮。 */
export class 聊天页 extends 组件基类 implements 页面生命周期 {
  private readonly 导航: 页面上下文;
  private readonly 用户id: string;
  private readonly 聊天存储: 聊天会话存储;
  private readonly 语气表: 会话语气表;
  private 对话: 打开的对话;
  private readonly 保管: 对话保管;
  /**
   * 正在加载 starts out true, so 没读到 holds until the first load is through: nothing can be sent yet,
   * though emergency words still bring up their notice.
   */
  private readonly 标志: Record<标志, boolean> = {
    ...{ 发送中: false, 正在退出: false, 正在切换: false, 带路流程进行中: false },
    ...{ 正在加载: true, 页面激活: true },
  };
  private 加载错误: unknown;
  /**
   * Number of the newest load. 换成 raises it too, so a load that is still running when another
   * conversation is opened finds its number outdated and drops its result.
   */
  private 加载序号 = 0;
  private 昵称: string | null | undefined;
  /** 人在这种语气下自己翻开了旧对话：不因为它语气不同就换掉它。 */
  private 翻开旧对话时的语气: 对话语气 | undefined;
  /**
   * The elements above the messages, kept with the value they were built from, so that 渲染消息 can
   * reuse them until this value changes.
   */
  private 开头: { 依据: unknown; 元素们: HTMLElement[] } | undefined;
  private 停止监听布局: (() => void) | undefined;

  private readonly 找回器 = new 轮次找回器();
  /**
   * The callbacks look up 消息区域 at the time they run. It is initialised further down, so passing it
   * directly would hand over undefined.
   */
  private readonly 进度 = new 聊天轮次控制器(
    (消息) => this.消息区域.重绘(消息),
    () => this.找回器.立即查一次(),
    () => this.答话的语气,
  );
  private readonly 动作流程 = new 聊天动作流程(() => this.在眼前);
  private readonly 消息区域: 聊天消息列表 = new 聊天消息列表({
    会话语言: () => this.对话.会话语言,
    过程卡: (消息) => this.进度.获得过程卡(消息)?.元素,
    重试: (内容, 图片id) => this.安全执行(() => this.发送(内容, 图片id)),
    动作: (消息, 动作) => this.安全执行(() => this.处理聊天特殊动作(消息, 动作)),
    带路: (目标) => this.安全执行(() => this.处理带路点击(目标)),
  });
  private readonly 输入栏 = new 聊天输入栏(
    () => this.安全执行(() => this.发送()),
    (有照片) => this.style.setProperty('--聊天附件高度', 有照片 ? '70px' : '0px'),
  );
  private readonly 新对话按钮 = new 聊天图标按钮('plus', 双语('新对话', 'New chat'), () => this.开始新对话(true));
  private readonly 历史记录按钮 = new 聊天图标按钮('history', 翻译固定文案('历史对话'), () => this.历史控制器.打开());
  private readonly 毒舌标注 = 创建毒舌徽章(true);
  private readonly 底栏 = 创建元素('div', {
    className: 'chat-dock',
    children: [
      this.动作流程.元素,
      this.输入栏.元素,
      创建元素('div', { className: 'chat-foot', children: this.输入栏.输入提示 }),
    ],
  });
  /** 说起别的事也还在，留到翻开别的对话。 */
  private readonly 急救 = 创建元素('div', { className: 'chat-urgent', role: 'alert' });
  private 问过的急事 = '';
  private readonly 主体 = 创建元素('main', { className: 'chat-page' });
  private readonly 历史控制器: 聊天历史面板;

  private readonly 回复流程宿主: 回复流程宿主 = {
    进度: this.进度,
    渲染消息: () => this.渲染消息(),
    重绘: (消息) => this.消息区域.重绘(消息),
    // The round is marked 存好了 after the save has resolved. If the save throws, the mark is not
    // set.
    存下: async (对话, 答完的) => {
      await this.保管.存下(对话);
      if (答完的) 走完一半(this.用户id, 答完的, '存好了');
    },
    应直接显示全文: () =>
      减弱动效中() || document.visibilityState !== 'visible' || !this.在眼前 || this.消息区域.用户滑动过,
    已卸载: () => !this.isConnected,
  };

  static {
    组件基类.注册组件('vorbel-chat-page', 聊天页);
  }

  constructor(导航?: 页面上下文, 用户id?: string) {
    super();
    this.导航 = 要求组件构造参数(导航, '聊天页');
    this.用户id = 要求组件构造参数(用户id, '聊天页');
    this.聊天存储 = new 聊天会话存储(this.用户id);
    this.语气表 = new 会话语气表(this.用户id);
    this.对话 = new 打开的对话(this.聊天存储);
    this.保管 = new 对话保管({
      用户id: this.用户id,
      开着的: () => this.对话,
      // Both texts are withdrawn, whichever of them was up. A conversation the user has already
      // left can also finish saving here, and then the list on screen must not be redrawn for it.
      存好了: (对话, 原来的删了) => {
        for (const 没收 of [true, false]) this.输入栏.收回(没存上的话(没收));
        if (对话 !== this.对话 || this.没读到) return;
        // 存的时候，也读到了别的设备说的。
        this.渲染消息();
        if (原来的删了) this.输入栏.提示(在别处删了的话());
      },
      没存上: (对话, 没收) => {
        // 没答成的那一条已经说了出什么事。
        if (没收 || !没有答完(对话.消息组.at(-1))) this.输入栏.提示(没存上的话(没收));
        说没读全(this);
      },
    });
    this.历史控制器 = new 聊天历史面板({
      ...{ 导航: this.导航, 根: this.shadow, 底下: this.主体 },
      加载: () => this.聊天存储.加载历史(),
      开着的id: () => this.对话.文档id,
      打开: (会话) => this.打开历史对话(会话),
      删除: (会话) => this.删除历史对话(会话),
      关闭后: () => this.历史记录按钮.按钮聚焦(),
    });
  }

  protected override 当加载时(): void {
    const 标题 = 创建元素('div', {
      className: 'chat-title',
      children: [创建元素('h1', { children: 'Mirvo' }), this.毒舌标注],
    });
    const 顶栏 = 创建顶栏({ 标题, 返回: () => this.导航.返回(), 右侧: [this.历史记录按钮, this.新对话按钮] });
    this.主体.replaceChildren(
      创建元素('div', { className: 'chat-header', children: [顶栏, this.急救] }),
      this.消息区域.元素,
      this.底栏,
    );
    this.shadow.append(创建页面通用样式(), 聊天页样式(), 创建元素('style', { textContent: 页面样式 }), this.主体);
    this.输入栏.接着写();
    this.注册清理(this.导航.离开许可(() => this.允许离开聊天()));
    this.监听布局();
    // 不等它：卸载排在渲染后面，等了就停不下来。
    void this.安全执行(() => this.加载聊天内容());
    void this.安全执行(() => 补整理通话记忆(this.用户id));
  }

  async 当页面激活(): Promise<void> {
    this.设置({ 页面激活: true, 正在退出: false });
    this.监听布局();
    this.动作流程.翻开(this.对话.文档id);
    // This comes before the guide report because it may start a new conversation, and the report
    // should go into the one that is open afterwards.
    await this.处理语气切换换新对话();
    await this.回报引导();
  }

  当页面停用(): void {
    this.标志.页面激活 = false;
    this.历史控制器.关闭();
    this.动作流程.关闭();
    this.停止监听布局?.();
    // Has to be undefined again: 监听布局 uses ??= and would otherwise not start listening on the next
    // activation.
    this.停止监听布局 = undefined;
  }

  protected override 当卸载时(): void {
    this.标志.正在退出 = true;
    // 换主栏和从第一页退出去都不问离开许可；问过的，也再存一次试试。
    const 存过了 = this.保管.最后存一次(认定用户().安静取得);
    存过了.then(() => 补整理通话记忆(this.用户id)).catch((错误: unknown) => this.log.warn('离开时保存失败', 错误));
    this.找回器.停止();
    this.进度.停止();
    this.当页面停用();
    this.输入栏.选图.清空();
  }

  /** 回到前台、网络好了、从盖住它的页面回来：对话、没存上的、还在等的，都再看一眼。 */
  async 后台刷新(): Promise<void> {
    const 问 = 认定用户().安静取得;
    if (this.没读到) {
      await this.加载聊天内容(问);
      // 加载聊天内容 keeps a failure in 加载错误 instead of throwing it, so it is turned into a rejection
      // here for whoever asked for the refresh.
      if (this.加载错误 !== undefined) throw this.加载错误;
      return;
    }
    if (this.锁住) return;
    this.动作流程.翻开(this.对话.文档id);
    this.找回器.立即查一次();
    const { 对话 } = this;
    await this.保管.重读各段(问);
    // Another conversation may have been opened during the re-read; the follow-up steps for the
    // old one are then dropped.
    if (!this.isConnected || this.对话 !== 对话) return;
    void this.安全执行(() => this.启动进度观察());
    void this.安全执行(() => this.补看动作());
  }

  /** 会丢的话存不下、存得太慢，也不把人关在里面：问一句，由人决定。 */
  async 允许离开聊天(): Promise<boolean> {
    // 盖在上面的流程每退一步也来问这里：那不是离开聊天。
    if (有活动流程() || this.没读到) return true;
    // A second request to leave is refused while the first is being decided, which also prevents a
    // second dialog.
    if (this.标志.正在退出) return false;
    this.设置({ 正在退出: true });
    // 照片还在上传：这一问还没有记下，页面一走就没了。
    const 正在上传 = this.标志.发送中 && this.输入栏.选图.有照片();
    let 可以走 = !正在上传 && (await this.保管.走得放心());
    可以走 ||= await 显示应用确认框(
      this.shadow,
      翻译固定文案('不保存就离开？'),
      双语('最后几条消息还没有存好，离开后可能找不回。', 'The last messages are not saved yet and may be lost.'),
      翻译固定文案('仍然离开'),
      翻译固定文案('留下'),
    );
    // Saving and asking both take time. If the page was removed or covered in the meantime, the
    // answer no longer counts.
    可以走 &&= this.isConnected && this.标志.页面激活;
    // After a yes, 正在退出 stays set and keeps the page locked while it goes away; 当页面激活 clears it if
    // the page comes back.
    if (!可以走) this.设置({ 正在退出: false });
    return 可以走;
  }

  /** 不带参数是发输入栏里的；带着的是重试。 */
  async 发送(重试内容?: string, 图片id?: string): Promise<void> {
    const { 输入栏 } = this;
    const { 选图, 文字 } = 输入栏;
    if (this.锁住) return;
    const 是重试 = 重试内容 !== undefined;
    // A photo without text gets a fixed request as its question, otherwise the empty check below
    // would drop it. A retry brings its own text and gets no such substitute.
    const 内容 = (重试内容 ?? 文字).trim() || (!是重试 && 选图.有照片() ? 翻译项目词条('分析照片请求') : '');
    // 急事不等同意、不等照片、不等上一轮，也不要网络。话照样往下送：认错了，也有人答。
    const 急答 = 急事的回答(内容);
    // Shown before the checks below, so a refusal for a busy page, an unfinished photo or a failed
    // load still leaves the notice on screen. It is passed as an argument because these words are
    // not in the conversation yet, where 渲染消息 looks for them.
    if (急答) this.渲染消息(急答);
    if (急答 && 是约定的急事(内容) && !this.没读到) return this.回答紧急情况(内容, 急答);
    if (this.标志.发送中) return;
    if (选图.正在处理()) return 输入栏.提示(翻译项目词条('照片处理中'));
    if (内容 === '') return;
    if (this.没读到) return 输入栏.提示(没打开的话());
    if (内容.length > 消息最长) return 输入栏.提示(翻译项目词条('聊天字数过多'));
    // 问同不同意会盖住该打的电话：等人再按一次，连按的那一下不算。
    if (有远端服务 && 急答 && !已有AI同意() && this.问过的急事 !== 内容) {
      this.问过的急事 = 内容;
      输入栏.提示(双语('也想听听 Mirvo 怎么说，就再发一次', 'Send again if you’d like to hear from Mirvo too'));
      // For 800 ms a further tap stops at the 发送中 check above. After that the same words match
      // 问过的急事 and go through to the consent question, while different emergency words are held
      // back once more.
      this.设置发送中(true);
      setTimeout(() => this.设置发送中(false), 800);
      return;
    }
    await this.经同意发送(async () => {
      轻触反馈();
      if (是重试) return this.执行发送({ 内容, 照片: 图片id ? { id: 图片id } : undefined, 是重试 });
      let 照片: 照片引用 | undefined;
      try {
        照片 = await 选图.上传(this.渲染信号);
      } catch (错误) {
        void this.log.warn('照片发送失败', 错误);
        // Returns before the text and the photo are taken out of the input bar, so the user can
        // simply send again.
        return 输入栏.提示(翻译项目词条('照片上传失败'));
      }
      if (!this.isConnected) return;
      // Passes the text read at the start of 发送, not what the box may hold after the consent
      // question and the upload.
      输入栏.拿走文字(文字);
      选图.清空();
      await this.执行发送({ 内容, 照片 });
    });
  }

  async 开始新对话(提示: boolean): Promise<void> {
    if (this.标志.正在切换) return;
    // Read before the switch: afterwards this.对话 is the new conversation, and the notice below
    // depends on whether the old one had messages.
    const { 消息组 } = this.对话;
    if (提示 && !消息组.some(({ role }) => role === 'user')) return 显示短提示(翻译项目词条('已经是新对话'));
    try {
      await this.切换(async () => {
        // The current conversation is put down first. If that throws, it stays open and the
        // failure notice appears instead of an empty page.
        await this.保管.放下这一段();
        this.切换到空对话();
      });
      if (消息组.length > 0) 显示短提示(翻译项目词条('已开始新对话'));
    } catch {
      显示短提示(翻译项目词条('新对话失败'));
    }
  }

  async 打开历史对话(会话: 聊天会话): Promise<void> {
    // 列表里的那一份可能比开着的旧。
    if (this.标志.正在切换 || 会话._id === this.对话.文档id) return;
    await this.切换(async () => {
      await this.保管.放下这一段();
      this.换成(new 打开的对话(this.聊天存储, 会话, { 最多显示: 历史最多显示 }));
      // Must follow 换成, which resets this field. It keeps 处理语气切换换新对话 from replacing the
      // conversation the user has just chosen.
      this.翻开旧对话时的语气 = 当前对话语气();
    });
  }

  async 删除历史对话({ _id }: 聊天会话): Promise<void> {
    if (this.标志.正在切换) throw new Error('正在切换对话，无法删除');
    const 删 = async () => {
      await this.聊天存储.删除(_id);
      this.保管.删掉(_id);
      if (_id === this.对话.文档id) this.切换到空对话();
    };
    // 删的是别的一段，开着的照样能聊。
    await (_id === this.对话.文档id ? this.切换(删) : 删());
  }

  async 处理带路点击(目标: 带路目标): Promise<void> {
    if (this.标志.发送中 || this.标志.带路流程进行中 || !this.在眼前) return;
    记下带路(目标);
    轻触反馈();
    // 换主栏不问离开许可，没存的要在这里存。
    this.保管.存下(this.对话).catch((错误: unknown) => this.log.warn('带路前保存失败', 错误));
    // This target runs on top of the chat, so the page is not activated again afterwards and has
    // to report by itself. The flag holds 回报引导 back during the flow, and finally clears it before
    // the call below. For other targets the report waits until 当页面激活.
    const 在本页上 = 目标 === 'new_protocol';
    this.标志.带路流程进行中 = 在本页上;
    try {
      await 执行带路目标(this.shadow, this.导航, 目标);
    } finally {
      this.标志.带路流程进行中 = false;
    }
    if (在本页上) await this.回报引导();
  }

  async 处理聊天特殊动作(消息: 聊天消息, 动作: 恢复方案动作): Promise<void> {
    if (this.标志.发送中 || 消息.completedActions?.includes(动作.键)) return;
    const 追问 = (内容: string) => this.执行发送({ 内容 });
    try {
      await this.经同意发送(() => 展开恢复方案(消息, 动作, 追问, this.输入栏.有未发输入, this.对话.会话语言));
    } catch (错误) {
      void this.log.warn('聊天动作执行失败', 错误);
      this.输入栏.提示(取错误文字(错误, 翻译项目词条('动作执行失败')));
      throw 错误;
    }
  }

  private get 在眼前(): boolean {
    return this.isConnected && this.标志.页面激活 && !this.标志.正在退出;
  }

  private get 锁住(): boolean {
    return this.标志.正在退出 || this.标志.正在切换;
  }

  /** 这时输入框也开着：急事还是有提醒。 */
  private get 没读到(): boolean {
    return this.标志.正在加载 || this.加载错误 !== undefined;
  }

  private get 空闲(): boolean {
    return this.在眼前 && !this.锁住 && !this.没读到 && !this.标志.发送中;
  }

  private get 会话语气(): 对话语气 {
    return this.语气表.获得会话语气(this.对话.conversationId);
  }

  /** 说过急事，这一段就不再损人。 */
  private get 答话的语气(): 对话语气 {
    const 说过急事 = () => this.对话.全部.some(({ role, content }) => role === 'user' && 急事的回答(content));
    // Both sources are needed: the urgent box can hold words that are not in the conversation yet,
    // and the full message list covers emergencies older than the one day that the box looks back.
    return this.会话语气 === '毒舌' && !this.急救.textContent && !说过急事() ? '毒舌' : '温柔';
  }

  private 设置(变化: Partial<Record<标志, boolean>>): void {
    // Object.assign returns 标志 itself, so the values taken out here are those after the change,
    // including flags that the caller did not pass.
    const { 发送中, 正在加载, 正在退出, 正在切换 } = Object.assign(this.标志, 变化);
    this.输入栏.设置状态({ 锁住: this.锁住, 只收急事: this.没读到, 发送中 });
    for (const 按钮 of [this.新对话按钮, this.历史记录按钮]) 按钮.设置禁用(正在加载 || 正在退出 || 正在切换 || 发送中);
    this.消息区域.元素.ariaBusy = String(正在加载);
  }

  private 设置发送中(发送中: boolean): void {
    this.设置({ 发送中 });
    // A tone change during a round has no effect at that moment, because the switch requires 空闲.
    // It is caught up on here as soon as the round ends.
    if (!发送中) void this.处理语气切换换新对话();
  }

  private 监听布局(): void {
    this.停止监听布局 ??= this.消息区域.监听聊天布局尺寸(this.底栏);
  }

  private async 加载聊天内容(问?: 问法): Promise<void> {
    this.加载序号 += 1;
    const 序号 = this.加载序号;
    // Without 问 the page falls back to the waiting dots. The background refresh passes one, and
    // what is on screen then stays until the result is in.
    if (!问) {
      this.加载错误 = undefined;
      this.设置({ 正在加载: true });
      this.渲染消息();
    }
    // 称呼来得慢就后到，不让对话等它。
    const 称呼 = 读取用户档案().then((档案) => {
      this.昵称 = 档案?.nickname;
      if (this.isConnected) this.渲染消息();
    });
    const [对话, 有称呼] = await Promise.allSettled([this.读要打开的(问), 最多等(称呼, 最多让人等)]);
    if (!this.isConnected || 序号 !== this.加载序号) return;
    // A failed profile read counts as a load error as well, even though the conversation, if it
    // was found, is put in place below. When both fail, the error of the conversation is the one
    // shown.
    const 错误 = [对话, 有称呼].find((结果) => 结果.status === 'rejected')?.reason;
    if (对话.status === 'fulfilled' && 对话.value) this.对话 = 对话.value;
    // 已经摆着的失败画面不重画：人可能正按着上面的按钮。
    if (错误 === undefined || !问) this.加载错误 = 错误;
    else this.加载错误 ??= 错误;
    this.设置({ 正在加载: false });
    this.渲染消息();
    if (this.加载错误 !== undefined) return;
    this.输入栏.收回(没打开的话());
    this.动作流程.翻开(this.对话.文档id);
    void this.安全执行(() => this.接上没完的事());
  }

  /** 有一问还没等到回答，就回到那一段；不然是今天最近聊的。 */
  private async 读要打开的(问?: 问法): Promise<打开的对话 | undefined> {
    const { 聊天存储, 语气表 } = this;
    const 记录 = 轮次箱.排着的(this.用户id).findLast(还能接着等);
    const [那一段, 最近的] = await Promise.all([
      记录 && 聊天存储.加载指定(哪一份(记录), 问),
      聊天存储.加载当日最近(问),
    ]);
    // Noting the tone protects the awaited conversation from being swapped for a new one. If its
    // document does not exist yet and the question was the first of its conversation, an empty one
    // is opened under the id from the record, so the answer arrives in the place reserved for it.
    if (那一段) this.翻开旧对话时的语气 = 当前对话语气();
    else if (记录?.历史文档id === null)
      return new 打开的对话(聊天存储, { conversationId: 记录.会话id }, { 新文档id: 哪一份(记录) });
    const 打开 = 那一段 ?? (最近的 && !语气表.语气已切换(最近的.conversationId) ? 最近的 : undefined);
    return 打开 && new 打开的对话(聊天存储, 打开);
  }

  /** 本机的记录先认领，服务报来的在后；都完了，再说带路回来的事。 */
  private async 接上没完的事(): Promise<void> {
    // Runs up to its first await before the next line starts, so a local record has already set
    // 发送中 by then. While that round is running, 启动进度观察 finds the page busy and does not follow a
    // second one.
    const 找回 = this.接续待找回轮次(() => 找回本机待发轮次(this.对话, this.用户id));
    await Promise.all([找回, this.启动进度观察(), this.补看动作()]);
    await this.回报引导();
  }

  private 补看动作(): Promise<void> {
    return 补看动作(this.动作流程, this.找回器, this.用户id);
  }

  private async 启动进度观察(): Promise<void> {
    await this.进度.启动();
    const 状态 = this.进度.读取状态();
    if (状态) await this.接续待找回轮次(() => 接续进行中轮次(this.对话, 状态));
  }

  /** 只等结果，不再发问。 */
  private async 接续待找回轮次(找: () => 要接续的 | undefined): Promise<void> {
    const 轮 = this.空闲 && !this.进度.有当前轮() ? 找() : undefined;
    if (!轮) return;
    this.设置发送中(true);
    try {
      await this.跟一轮({ ...轮, 取结果: () => this.找回器.只找回(轮) });
    } finally {
      this.设置发送中(false);
    }
  }

  /** 新问的、重试的、接着等的，都从这里走。 */
  private async 跟一轮(轮: 一轮回复): Promise<void> {
    // Taken once at the start: the user may open another conversation while waiting, and the reply
    // still belongs to the one it was asked in, with the tone of that moment.
    const { 用户id, 对话, 会话语气, 答话的语气 } = this;
    const { requestId } = 轮;
    const 取结果 = async () => {
      const 结果 = await 轮.取结果();
      this.语气表.记下(结果.conversationId, 会话语气);
      // 等着损她的那一句时，她说了急事：到了也不给她看。
      const 急答 = 答话的语气 === '毒舌' && 对话 === this.对话 && this.急救.textContent;
      return 急答 ? { ...结果, messages: [急答] } : 结果;
    };
    this.消息区域.用户滑动过 = false;
    // Claimed before the request goes out and released in finally, so a failed round does not stay
    // claimed by this page.
    页面接手的.add(requestId);
    try {
      const 结果 = await 聊天回复流程(对话, { ...轮, 取结果 }, this.回复流程宿主);
      if (!结果 || 看过了(用户id, requestId)) return;
      // 处理 returns false when the page is out of view. The round then stays unmarked, and its
      // actions can still be shown by a later 补看动作.
      if (this.动作流程.处理([{ ...结果, 对话id: 对话.文档id }])) 走完一半(用户id, requestId, '看过了');
    } finally {
      页面接手的.delete(requestId);
    }
  }

  private 渲染消息(刚说的急答?: string): void {
    const { 对话, 加载错误, 会话语气 } = this;
    // 去打电话时，手机也许关掉了应用：一天以内说的急事，回来号码还在。
    const 一天内 = 对话.全部.filter(({ role, timestamp }) => role === 'user' && Date.now() - timestamp < 86_400_000);
    // Runs on each redraw, so a notice whose text is already in the box is skipped. New ones go on
    // top. The limit is 24 hours in milliseconds, and a message exactly that old no longer counts.
    for (const 急答 of [...一天内.map(({ content }) => 急事的回答(content)), 刚说的急答])
      if (急答 && !this.急救.textContent.includes(急答)) this.急救.prepend(创建元素('div', { children: 能拨的(急答) }));
    显示毒舌徽章(this.毒舌标注, this.答话的语气 === '毒舌');
    // Either true while loading, the error object itself, or a string of creation time, tone,
    // business date and nickname. The same error object compares equal, so the failure view keeps
    // its buttons across redraws, while a changed date or a nickname that arrives late rebuilds
    // the opening.
    const 依据 = this.标志.正在加载 || (加载错误 ?? `${对话.创建时间} ${会话语气} ${取用户业务日期()} ${this.昵称}`);
    if (this.开头?.依据 !== 依据) this.开头 = { 依据, 元素们: this.创建开头() };
    this.消息区域.显示消息(this.开头.元素们, 对话.消息组);
  }

  private 创建开头(): HTMLElement[] {
    const { 创建时间 } = this.对话;
    if (this.标志.正在加载) return [创建元素('div', { className: 'chat-waiting', children: 等待三点() })];
    if (this.加载错误 !== undefined) {
      const 视图 = 创建加载失败视图(this.加载错误, () => this.加载聊天内容(), true);
      视图.style.minHeight = '240px';
      return [视图];
    }
    const 日期 = 创建日期时间标签(创建时间);
    return this.会话语气 === '毒舌' ? [日期] : [日期, 创建开场白(this.昵称 ?? '', 创建时间)];
  }

  private async 聊天发送前检查(): Promise<boolean> {
    if (!有远端服务) {
      this.输入栏.提示(双语('这个版本里还不能和 Mirvo 聊天', 'Chat is not available in this version'));
      return false;
    }
    if (await 征求AI同意('chat')) return true;
    this.输入栏.提示(
      双语(
        '你已取消 AI 对话；其他不依赖 AI 的功能仍可继续使用。',
        'AI chat was cancelled. Features that do not rely on AI are still available.',
      ),
    );
    return false;
  }

  private async 经同意发送(做: () => Promise<void>): Promise<void> {
    // 等同意的时候，别的一轮可能已经开始了。
    if (!(await this.聊天发送前检查()) || !this.空闲) return;
    this.设置发送中(true);
    try {
      await 做();
    } finally {
      this.设置发送中(false);
    }
  }

  private 添加问题(content: string, 照片?: 照片引用, requestId?: string): void {
    const 图 = { imageId: 照片?.id, imageUrl: 照片?.url };
    this.对话.消息组.push({ role: 'user', content, timestamp: Date.now(), status: 'read', requestId, ...图 });
  }

  private 回答紧急情况(内容: string, 急答: string): void {
    this.输入栏.提示('');
    this.输入栏.拿走文字();
    // Added without a requestId: the answer follows at once from the device, so there is no round
    // to retrieve later.
    this.添加问题(内容);
    this.对话.消息组.push({ role: 'assistant', content: 急答, timestamp: Date.now() });
    // 还在等上一问：存早了，它的回答就排到这下面；等到了一起存。
    const 等着 = this.对话.消息组.some(({ status }) => status === 'typing');
    if (!等着) void this.安全执行(() => this.保管.存下(this.对话, 认定用户().安静取得));
    播放音效('发送消息');
    轻触反馈();
    this.消息区域.自动跟随最新 = true;
    this.渲染消息();
  }

  private async 执行发送({ 内容, 照片, 是重试 = false, 引导回报 }: 一问): Promise<void> {
    const { 对话, 用户id } = this;
    const { conversationId, 会话语言: 语言, 历史文档id = null } = 对话;
    const 图片id = 照片?.id;
    // A retry takes over the id of a round that can still be retrieved, and 请求 is told so by its
    // second argument. If there is none, the question goes out under a new id.
    const 旧编号 = 是重试 ? 获得待找回(对话.消息组, 内容, 图片id) : undefined;
    const requestId = 旧编号 ?? 新编号();
    const 问过的 = 对话.消息组.find((消息) => 消息.role === 'user' && 消息.requestId === requestId);
    // With a reused id the question keeps the time it was first asked. A new id matches no message
    // here, so the current time is used.
    const 发送时间 = 问过的?.timestamp ?? Date.now();
    this.输入栏.提示('');
    this.消息区域.自动跟随最新 = true;
    // A guide report has empty 内容 and was not typed by the user, so it gets no sound, bubble or
    // retrieval record. For real questions the record is written before the request starts, so the
    // round can be picked up again if the page closes while waiting.
    if (!引导回报) {
      播放音效('发送消息');
      if (是重试) this.去掉气泡(内容, 图片id, requestId);
      else this.添加问题(内容, 照片, requestId);
      记录待找回轮次({
        ...{ 用户id, requestId, 内容, 图片id, 图片地址: 照片?.url, 会话id: conversationId },
        ...{ 历史文档id, 新文档id: 对话.文档id },
        ...{ 发送时间: Date.now(), 业务日期: 取用户业务日期() },
      });
      if (!是重试) 要整理(用户id, 对话.文档id, 发送时间);
    }
    const 参数 = { 内容, requestId, 发送时间, conversationId, 语言, 语气: this.答话的语气, 图片id, 引导回报 };
    const 取结果 = () => this.找回器.请求(参数, 旧编号 !== undefined);
    await this.跟一轮({ requestId, 内容, 图片id, 取结果 });
  }

  /** 换了编号再问的，问题也跟着换：页面关了再打开，还认得是同一问。 */
  private 去掉气泡(内容: string, 图片id: string | undefined, requestId: string): void {
    const 是气泡 = (消息: 聊天消息) => 没有答完(消息) && 是这一问的重试(消息, 内容, 图片id);
    // Read before the filter below removes the bubble that carries it. For example, if question
    // and unfinished reply both have id a and the retry uses b, the reply is removed and the
    // question becomes b. If the id is unchanged, the question stays as it is.
    const 原来的编号 = this.对话.消息组.findLast(是气泡)?.requestId;
    const 换编号 = (消息: 聊天消息) =>
      原来的编号 && 原来的编号 !== requestId && 消息.requestId === 原来的编号 ? { ...消息, requestId } : 消息;
    this.对话.消息组 = this.对话.消息组.filter((消息) => !是气泡(消息)).map(换编号);
  }

  private async 回报引导(): Promise<void> {
    // Checked before the record is taken, so a busy page leaves it in place for a later call.
    if (!this.空闲 || this.标志.带路流程进行中) return;
    const 引导回报 = 取走带路记录();
    if (!引导回报) return;
    await this.经同意发送(() => this.执行发送({ 内容: '', 引导回报 })).catch((错误: unknown) =>
      this.log.warn('回报引导失败', 错误),
    );
  }

  private async 处理语气切换换新对话(): Promise<void> {
    // A conversation the user opened under the present tone stays. Once the tone changes again the
    // two differ, and a conversation with messages in the old tone gives way to a new one; an
    // empty one is just redrawn.
    if (!this.空闲 || this.翻开旧对话时的语气 === 当前对话语气()) return;
    const { 消息组, conversationId } = this.对话;
    if (消息组.length > 0 && this.语气表.语气已切换(conversationId)) await this.开始新对话(false);
    else this.渲染消息();
  }

  private async 切换(做: () => Promise<void>): Promise<void> {
    this.设置({ 正在切换: true });
    try {
      await 做();
    } finally {
      this.设置({ 正在切换: false });
    }
  }

  private 切换到空对话(): void {
    this.输入栏.拿走文字();
    this.换成(new 打开的对话(this.聊天存储));
    if (减弱动效中()) return;
    const 帧们 = { opacity: [0, 1], transform: ['translateY(6px)', 'none'] };
    this.消息区域.元素.animate(帧们, { duration: 220, easing: 'ease-out' });
  }

  private 换成(对话: 打开的对话): void {
    this.对话 = 对话;
    this.加载序号 += 1;
    this.翻开旧对话时的语气 = undefined;
    this.加载错误 = undefined;
    this.动作流程.翻开(对话.文档id);
    this.输入栏.选图.清空();
    this.输入栏.提示('');
    // Emptied before 渲染消息, which fills the box again from the messages of the new conversation.
    // Otherwise a notice from the previous one would remain and also keep the tone at 温柔.
    this.急救.textContent = '';
    this.问过的急事 = '';
    this.消息区域.自动跟随最新 = true;
    this.渲染消息();
  }
}
