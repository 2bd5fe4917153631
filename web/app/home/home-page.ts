/*
 * Shows the home screen and keeps it current while its parts arrive separately. 当加载时 first draws
 * the stored copy; then 执行加载并渲染 reads the blocks in parallel, and each result is written to 数据 or
 * 环境 before 画 turns the whole state into screen content. 加载序号 identifies the newest load, so late
 * answers from an older one are dropped unless their block is still empty. The first-run guide and
 * the gift cutscene share the screen by asking about each other's state, and other parts are told
 * to stay quiet meanwhile. 在眼前 decides whether something that finished downloading may still open.
 */
import { 创建元素, 组件基类, 要求组件构造参数 } from '../../toolkit/base';
import { 有远端服务 } from '../../toolkit/contracts/settings';
import { 双语 } from '../../toolkit/texts/pair';
import { 首页角色模型元素 } from '../nest/mascot/home-mascot';
import { 登记首页就绪接口 } from '../protocol/generation/home-ready';
import type { 生成流程选项 } from '../protocol/generation/resume';
import { 监听生成状态变化 } from '../protocol/generation/state';
import { 新计划未看 } from '../protocol/page/handover';
import { 读取强制引导标记 } from '../shell/data/first-run';
import { 三餐都没吃 } from '../shell/data/honest-marks';
import { 写紫外线提醒, 读取今日天气 } from '../shell/data/weather';
import { 空首页摘要 } from '../shell/frame/home-summary';
import type { 页面环境, 页面生命周期 } from '../shell/frame/page-element';
import { 说没读全 } from '../shell/kit/failure/incomplete';
import { 焦点保管 } from '../shell/kit/focus-keeper';
import { 页面基类 } from '../shell/kit/page-base';
import { 显示短提示 } from '../shell/kit/toasts/short-toast';
import { 创建毒舌徽章, 显示毒舌徽章 } from '../shell/kit/tone-badge';
import { 减弱动效中 } from '../shell/layers/motion';
import type { 页面上下文 } from '../shell/navigation/page-context';
import { 取用户业务日期 } from '../shell/session/business-day';
import { type 当前用户, 获得当前用户 } from '../shell/session/current-user';
import { 设置教程标记 } from '../shell/session/mark-sync';
import { 当前对话语气 } from '../shell/session/tone';
import type { 简单标记名 } from '../shell/session/tutorial-marks';
import { 首次引导 } from './first-run-entry';
import { 读取未读公告数 } from './notices/unread';
import { 创建紫外线卡, 创建装备卡, 创建饮食卡, 轮播一步 } from './page/cards';
import { 送盒过场 } from './page/gift-queue';
import { 首页头部 } from './page/header';
import { 取存着的首页, 读取生成状态, 读取盒子, 读取首页协议, 问得到服务 } from './page/home-data';
import { 创建首页协议区域, type 协议区域数据 } from './page/plan-area';
import { 无事发生 } from './page/plan-state';
import { 弹入 } from './page/pop-in';
import { 记下首页所见 } from './page/shown';
import { 一格 } from './page/slot';
import { 首页样式 } from './page/style';
import { 取走留下的计划, 读取首页摘要缓存 } from './summary';
import { 创建首页聊天头像 } from './widgets/chat-avatar';

const 轮播间隔 = 3000;
/** 服务替人做着什么，平常一眨眼就知道；再久，就先给人一条路走，流程自己会接上该接的。 */
const 等生成状态 = 2500;

/** 首页：Mirvo，今天的计划、盒子、吃的和架上的。每一块读到了就画，谁也不等谁。 */
export class 首页 extends 页面基类 implements 页面生命周期 {
  private readonly 导航: 页面上下文;
  private readonly 环境: 页面环境;
  private readonly 用户id: string;
  private readonly 角色模型 = new 首页角色模型元素();
  private readonly 毒舌徽章 = 创建毒舌徽章(true);
  private readonly 头部: 首页头部;
  private readonly 焦点 = new 焦点保管(this.shadow);
  private readonly 过场: 送盒过场;
  private readonly 引导: 首次引导;
  private readonly 格 = { 天气: new 一格(), 饮食: new 一格(), 装备: new 一格() };
  private readonly 协议区域: ReturnType<typeof 创建首页协议区域>;
  /**
   * Undefined means not read yet; null means read, or given up on, with nothing there. Much of the
   * page depends on that difference, so do not merge the two.
   */
  private readonly 数据: 协议区域数据 = { 协议: undefined, 没读成: false, 生成: undefined, 盲盒: undefined };

  /** 还没读到的，先照它画。 */
  private 存着的: ReturnType<typeof 取存着的首页> = { 协议: undefined, 摘要: null, 吃的: null };
  private 不等生成了 = false;
  private 在眼前 = true;
  private 加载序号 = 0;
  /**
   * Lets 准备就绪态 notice that a newer load began while it was waiting for an older one.
   */
  private 最新渲染: Promise<void> = Promise.resolve();
  /**
   * The business day the weather was last requested for. Empty means it may be requested again.
   */
  private 天气是哪天 = '';
  /** 服务那边正替这个人做的；少了一样，就是有了结果。 */
  private 在做的: string[] = [];
  /**
   * Holds a message mark from the moment it is said until the person leaves or opens the boxes;
   * only then is it stored.
   */
  private 待标记赠送盒气泡: 简单标记名 | null = null;
  private 轮播计时: ReturnType<typeof setInterval> | undefined;

  static {
    组件基类.注册组件('vorbel-home-page', 首页);
  }

  /**
   * The browser may construct a registered element without arguments, so both parameters are
   * optional in the type and checked in the body.
   */
  constructor(导航?: 页面上下文, 环境?: 页面环境) {
    super();
    this.导航 = 要求组件构造参数(导航, '首页');
    this.环境 = 要求组件构造参数(环境, '首页');
    const 用户id = this.环境.用户.id;
    this.用户id = 用户id;
    const 打开公告 = () => this.按需(import('./notices/sheet'), (块) => 块.打开公告页(this.shadow, 用户id, this.头部));
    this.头部 = new 首页头部({
      用户id,
      打开教学: () => this.按需(import('./tutorials/list'), (块) => 块.打开教学清单(this.shadow)),
      打开公告: 有远端服务 ? 打开公告 : undefined,
    });
    const 这一页 = { 根: this.shadow, 用户id, 在眼前: () => this.在眼前 };
    // this.过场 is assigned further down. That works because this closure reads it only when called,
    // so 引导 must not call it from its constructor.
    const 过场在先 = () => this.数据.盲盒 === undefined || this.过场.进行中 || this.会送盒();
    this.引导 = new 首次引导({ ...这一页, 过场在先, 之后: () => this.画(), 重读: () => this.重读() });
    this.过场 = new 送盒过场({
      ...这一页,
      // Has to follow the spread to replace the plain version: for the cutscene, the page counts
      // as out of sight while the guide is busy.
      在眼前: () => this.在眼前 && !this.引导.忙,
      之后: () => {
        this.画();
        void this.引导.首次教学();
      },
    });
    this.协议区域 = 创建首页协议区域(
      {
        宿主: this.shadow,
        用户id,
        在眼前: () => this.在眼前,
        打开计划: () => this.导航.打开('protocol'),
        走流程: (选项) => this.走流程(选项),
        拆盒: () => this.拆盒(),
        重读: () => this.重读(),
        重试: () => this.加载并渲染().catch((错误: unknown) => this.显示加载错误(错误)),
        重画: () => this.画(),
        // Without a real summary the completed count is not passed on, so an empty placeholder
        // summary cannot become the baseline for progress.
        画了建档进度: (完成数) =>
          this.在眼前 && this.知道摘要 && this.引导.进度变了(完成数, () => this.协议区域.协议卡.元素),
        说了: (标记) => {
          if (this.在眼前) this.待标记赠送盒气泡 = 标记;
        },
      },
      创建元素('div', { className: 'home-cards', children: [this.格.饮食.元素, this.格.装备.元素] }),
      // 天气到得最晚：在最下面，手指要点的就不动。
      this.格.天气.元素,
    );
  }

  当页面激活(): void {
    this.在眼前 = true;
    this.角色模型.继续播放();
    this.启动轮播();
    this.画();
    void this.引导.首次教学();
  }

  当页面停用(): void {
    this.在眼前 = false;
    this.角色模型.暂停播放();
    this.引导.停止进度指引();
    clearInterval(this.轮播计时);
    this.标记赠送盒气泡已看();
  }

  /** 外壳在没读到摘要时给的是空的那一份。 */
  private get 知道摘要(): boolean {
    return this.环境.摘要 !== 空首页摘要;
  }

  /** 摘要是各页共用的那一份：之后打开的页面拿到的也是新的。 */
  async 后台刷新(用户: 当前用户): Promise<void> {
    this.头部.问好(用户.nickname, 取用户业务日期());
    await this.加载并渲染();
    // Comes after the load because 有计划 answers from the summary that load brings in.
    this.引导.晚了才接上(() => this.有计划());
  }

  /** 没读到就是 null。 */
  private 有计划(): boolean | null {
    return this.isConnected && this.知道摘要 ? this.环境.摘要.协议数 > 0 : null;
  }

  protected override 当加载时(): void {
    const 打开通话 = () =>
      this.按需(import('../companion/call'), (块) => 块.打开语音通话(this.用户id, () => this.重读()));
    const 主角 = 创建首页聊天头像(() => this.导航.打开('chat'), 打开通话, undefined, this.角色模型, this.毒舌徽章);
    const 主列 = this.准备页面(false);
    主列.classList.add('home-page');
    主列.append(创建元素('style', { textContent: 首页样式 }), this.头部.元素, 主角.页面, this.协议区域.元素);
    this.shadow.append(主列);
    // Must come before the first 画, which falls back to this copy for whatever has not been read.
    this.存着的 = 取存着的首页(this.用户id);
    this.画();
    const 等着 = setTimeout(() => {
      this.不等生成了 = true;
      this.画();
    }, 等生成状态);
    this.注册清理(() => clearTimeout(等着));
    this.安装监听();
    this.启动轮播();
    const 留下的 = 取走留下的计划();
    // When the flow is about to cover the page, only the plan is read, to learn whether one
    // exists; a failure becomes null, meaning unknown. Otherwise the full load runs and 有计划
    // answers afterwards, also when the load failed.
    const 读过了 = this.引导.要带了
      ? 读取首页协议(this.用户id, 留下的).then(Boolean, () => null)
      : this.加载并渲染(留下的)
          .catch((错误: unknown) => this.显示加载错误(错误))
          .then(() => this.有计划());
    // A summary that is already known answers immediately, so the guide need not wait for the
    // reads just started.
    void this.引导.接上流程(this.知道摘要 ? Promise.resolve(this.有计划()) : 读过了);
  }

  protected override 当卸载时(): void {
    // Makes every load still under way an old one. Together with the isConnected check in 用上, this
    // keeps late answers from drawing on a removed page.
    this.加载序号 += 1;
    this.过场.出队();
    this.当页面停用();
  }

  private 安装监听(): void {
    document.addEventListener('visibilitychange', () => this.标记赠送盒气泡已看(), { signal: this.渲染信号 });
    const 换了主题 = new MutationObserver(() => this.头部.刷新主题按钮());
    换了主题.observe(document.documentElement, { attributeFilter: ['data-theme'] });
    this.注册清理(
      监听生成状态变化(
        () => void this.跟上生成().catch((错误: unknown) => this.log.warn('首页没能跟上生成的进度', 错误)),
      ),
    );
    this.注册清理(() => 换了主题.disconnect());
    this.注册清理(
      登记首页就绪接口({
        准备就绪态: () => this.准备就绪态(),
        播放就绪弹入: () => this.播放就绪弹入(),
        本次会播送盒过场: () => this.会送盒(),
        在流程层上播送盒过场: () => {
          void this.过场.开始(读取强制引导标记(this.用户id) === 'tutorial');
          // Resolves 300 ms after the cutscene was started, without waiting for it to end.
          return new Promise((好) => setTimeout(好, 300));
        },
        过渡完成: () => void this.引导.首次教学(),
      }),
    );
  }

  private 重读(): void {
    // 流程和通话可能是因为退出登录才结束的。
    if (!this.isConnected) return;
    this.后台刷新(获得当前用户() ?? this.环境.用户).catch((错误: unknown) => this.显示加载错误(错误));
  }

  /** 屏幕上的留着；外壳过一会儿会请这一页再读。 */
  private 显示加载错误(错误: unknown): void {
    void this.log.warn('首页后台刷新失败，保留已显示内容', 错误);
    说没读全(this);
  }

  private 加载并渲染(现成的计划?: ReturnType<typeof 取走留下的计划>): Promise<void> {
    this.最新渲染 = this.执行加载并渲染(现成的计划);
    return this.最新渲染;
  }

  /**
   * 每一块读到了就画，谁也不等谁；有现成的计划，摘要就也是外壳刚读的。
   * 计划或摘要没读到，等别的都画完才抛出；缺了别的，只请外壳过一会儿再读。
   */
  private async 执行加载并渲染(现成的计划?: ReturnType<typeof 取走留下的计划>): Promise<void> {
    this.加载序号 += 1;
    const { 加载序号: 序号, 数据, 环境 } = this;
    // Waits for one read, stores its result and redraws. A rejected read is turned into a value,
    // so one failing block does not cut short the Promise.all around the others.
    const 用上 = async <T>(
      哪块: '协议' | '生成' | '盲盒' | '摘要',
      读: Promise<T>,
      记下: (值: T) => void,
      没读到: (错误: unknown) => void,
    ) => {
      const 结果 = await 读.then(
        (值) => ({ 值 }),
        (错误: unknown) => ({ 错误 }),
      );
      // Tests for the key and not the value, because null is a valid successful answer.
      const 成了 = '值' in 结果;
      const 空着 = 哪块 === '摘要' ? !this.知道摘要 : 数据[哪块] === undefined;
      // 网慢的时候，这一次还没读完就又重读了：屏幕上还空着，先到的就先用。
      if (序号 !== this.加载序号 && !(成了 && this.isConnected && 空着)) return;
      if (成了) 记下(结果.值);
      else 没读到(结果.错误);
      this.画();
    };
    this.画();
    // The card belongs to another day, so it is cleared before the new forecast is requested.
    if (this.天气是哪天 !== 取用户业务日期()) this.格.天气.画(null, () => null);
    if (问得到服务()) {
      void this.读铃铛();
      this.读天气();
    }

    const 读协议 = 读取首页协议(this.用户id, 现成的计划);
    // A plan already on screen answers at once, which spares the other two reads a wait for the
    // plan. If reading the plan fails, the plan count in the summary decides.
    const 有协议 = this.眼前的协议 ? Promise.resolve(true) : 读协议.then(Boolean, () => 环境.摘要.协议数 > 0);
    const 没读成的: unknown[] = [];
    const 没读成 = (错误: unknown) => {
      没读成的.push(错误);
      数据.没读成 = true;
    };
    // Runs after the plan area's reads and again after a single block was retried. Without a plan
    // answer it does nothing, since neither the cutscene nor the tutorial can be decided yet.
    const 读齐了 = () => {
      if (序号 !== this.加载序号 || 数据.协议 === undefined) return;
      if (this.会送盒()) this.过场.排队();
      void this.引导.首次教学();
    };
    // Builds the failure handler for a block the page can do without: fill in the empty state,
    // then offer a retry of that block alone. The fillers use ??=, so a value read earlier
    // survives a failed refresh.
    const 缺着 = (当没有: () => unknown, 读: () => Promise<void>) => (错误: unknown) => {
      void this.log.warn('首页有一块没读到', 错误);
      当没有();
      说没读全(this, () => 读().then(读齐了));
    };
    const 读生成 = () =>
      用上(
        '生成',
        读取生成状态(有协议),
        (生成) => Object.assign(数据, { 生成: 生成 ?? 数据.生成 ?? 无事发生 }),
        缺着(() => (数据.生成 ??= 无事发生), 读生成),
      );
    // On failure the boxes become null, not undefined. While they are undefined 过场在先 answers true,
    // and the tutorial would go on waiting.
    const 读盲盒 = () =>
      用上(
        '盲盒',
        读取盒子(有协议),
        (读到的) => Object.assign(数据, 读到的),
        缺着(() => (数据.盲盒 ??= null), 读盲盒),
      );
    const 读计划区 = async () => {
      await Promise.all([用上('协议', 读协议, (协议) => Object.assign(数据, { 协议 }), 没读成), 读生成(), 读盲盒()]);
      读齐了();
    };
    // A known summary gives the count without waiting. Otherwise it is derived from the plan being
    // read: 1 if there is one, 0 if not.
    const 协议数 = this.知道摘要 && !数据.协议 ? 环境.摘要.协议数 : 读协议.then((协议) => (协议 ? 1 : 0));
    const 读摘要 = () => 用上('摘要', 读取首页摘要缓存(协议数), (摘要) => Object.assign(环境, { 摘要 }), 没读成);
    await Promise.all([读计划区(), (现成的计划 === undefined || !this.知道摘要) && 读摘要()]);
    // Thrown only now so the other blocks are drawn first, and only by the newest load, so an
    // overtaken one reports nothing.
    if (序号 === this.加载序号 && 没读成的.length > 0) throw 没读成的[0];
  }

  /** 推送说了进展：照它重画，不必全部重读；哪一样刚有了结果，才重读。 */
  private async 跟上生成(): Promise<void> {
    const { 列出在做的, 写生成现况 } = await import('./page/generation-status');
    // Takes the old list before the next line replaces it. It is read after the await, so
    // overlapping calls compare with the latest list.
    const { 数据, 在做的 } = this;
    this.在做的 = 列出在做的();
    if (数据.生成) {
      Object.assign(数据, { 生成: { ...数据.生成, ...写生成现况(数据.生成.预检) } });
      this.画();
    }
    // Only a disappearance counts: going from two jobs to one rereads the page, while a newly
    // added job does not.
    if (this.在眼前 && 在做的.some((样) => !this.在做的.includes(样))) this.重读();
  }

  private async 读铃铛(): Promise<void> {
    const 原来 = this.头部.未读;
    const 数 = await 读取未读公告数();
    // If the count changed while the request was running, the newer number on screen is kept.
    if (数 === null) 说没读全(this, () => this.读铃铛());
    else if (this.头部.未读 === 原来) this.头部.未读 = 数;
  }

  private 读天气(): void {
    const 今天 = 取用户业务日期();
    // 第一次的引导里有一页专门问定位，不抢在它前面。
    if (this.天气是哪天 === 今天 || 读取强制引导标记(this.用户id) !== null) return;
    // Set before the request so that another load on the same day does not ask twice. An
    // unfinished answer resets it below, and the next load tries again.
    this.天气是哪天 = 今天;
    void 读取今日天气(this.用户id, 今天).then(({ 已完成, 天气 }) => {
      const 提醒 = 写紫外线提醒(天气);
      if (!已完成) this.天气是哪天 = '';
      this.格.天气.画(提醒, () => 提醒 && 创建紫外线卡(提醒));
    });
  }

  /** 等到最新的那一次加载也画完。 */
  private async 准备就绪态(): Promise<void> {
    const 画完 = (渲染: Promise<void>) => 渲染.catch((错误: unknown) => this.显示加载错误(错误));
    let 等着的 = this.后台刷新(获得当前用户() ?? this.环境.用户);
    // Ends once the load just awaited is still the newest. If load 4 starts while load 3 is being
    // awaited, the loop goes on to wait for 4. Errors are shown inside 画完, so they do not break
    // the loop.
    for (await 画完(等着的); 等着的 !== this.最新渲染; await 画完(等着的)) 等着的 = this.最新渲染;
    // Fetched ahead of time so the cutscene does not have to wait for its download when it starts.
    if (this.会送盒()) await import('./page/gift-cutscene');
  }

  private 播放就绪弹入(): void {
    this.过场.说过了 = false;
    const 周卡 = 新计划未看(this.用户id) ? this.shadow.querySelector('.home-week') : null;
    if (周卡) 弹入(周卡);
  }

  private 会送盒(): boolean {
    return Boolean(this.数据.协议 && this.数据.盲盒?.数据.giftBoxState) && this.过场.还欠着;
  }

  /**
   * Only undefined falls back to the stored copy. A null from the server means there is no plan,
   * and an old stored one must not reappear.
   */
  private get 眼前的协议(): 协议区域数据['协议'] {
    return this.数据.协议 === undefined ? this.存着的.协议 : this.数据.协议;
  }

  /**
   * The one place where state reaches the screen. It reads what is known at the moment and waits
   * for nothing, so it can be called after any change.
   */
  private 画(): void {
    const {
      格,
      数据,
      眼前的协议: 协议,
      环境: { 摘要, 用户 },
    } = this;
    this.头部.问好((获得当前用户() ?? 用户).nickname, 取用户业务日期());
    显示毒舌徽章(this.毒舌徽章, 当前对话语气() === '毒舌');
    const { 摘要: 知道的, 吃的 } = this.知道摘要 ? { 摘要, 吃的: 摘要 } : this.存着的;
    记下首页所见(知道的 && { 摘要: 知道的, 协议: 协议 ?? null });
    const 空着肚子 = 三餐都没吃(数据.标记 ?? null, 取用户业务日期());
    格.饮食.画(吃的 && [吃的.今日热量, 吃的.今日餐次数, 吃的.今日只拍了的餐, 吃的.今日饮食照片, 空着肚子], () =>
      创建饮食卡(吃的, () => this.导航.切换主栏('diet'), 空着肚子),
    );
    格.装备.画(知道的 && [知道的.装备数, 知道的.装备照片], () => 创建装备卡(知道的, () => this.导航.打开('gear')));
    const 安静 = this.过场.进行中 || this.引导.忙 || this.会送盒() || 读取强制引导标记(this.用户id) !== null;
    // 盒子还没读到就先不说：不然这句话闪一下，又被过场收回去。
    const 过场说了 = this.过场.说过了 || (数据.盲盒 === undefined ? this.过场.还欠着 : this.会送盒());
    // After the waiting time an unknown status is drawn as nothing happening. 数据 itself stays
    // undefined, so the real answer is still accepted when it comes.
    const 生成 = 数据.生成 ?? (this.不等生成了 ? 无事发生 : undefined);
    this.协议区域.画({ ...数据, 协议, 生成, 摘要: 知道的, 安静, 过场说了 });
    if (!安静 && this.在眼前) this.过场.指一下盒子();
    this.焦点.还给();
  }

  private 走流程(选项?: 生成流程选项): void {
    // Set before the download begins, so the automatic entry does not start the flow as well.
    this.引导.带过 = true;
    this.按需(import('../protocol/generation/run'), (块) => 块.开始生成流程(this.shadow, 选项).then(() => this.重读()));
  }

  private 拆盒(): void {
    const { 导航, 用户id } = this;
    const { 盲盒 } = this.数据;
    if (!盲盒) return;
    this.标记赠送盒气泡已看();
    this.按需(import('../collection/boxes/chain'), (块) =>
      块.打开连续拆盒(导航, this.shadow, 用户id, 盲盒, () => this.重读()),
    );
  }

  /** 只说一次的话，不止赠送盒的。人离开以后才记：在他眼前的话不变。 */
  private 标记赠送盒气泡已看(): void {
    if (this.待标记赠送盒气泡) 设置教程标记(this.用户id, this.待标记赠送盒气泡);
    this.待标记赠送盒气泡 = null;
  }

  private 启动轮播(): void {
    // Loading and activation both start the rotation. Without clearing first, two timers would run
    // and only the later one could be stopped.
    clearInterval(this.轮播计时);
    this.轮播计时 = setInterval(() => {
      // The timer keeps running while the document is hidden or motion is reduced; only the step
      // is skipped, so rotation resumes by itself.
      if (!document.hidden && !减弱动效中()) for (const { 元素 } of [this.格.饮食, this.格.装备]) 轮播一步(元素);
    }, 轮播间隔);
  }

  /** 点了才下载的东西；下载的工夫人走了，就不再打开。 */
  private 按需<T>(下载: Promise<T>, 用: (块: T) => unknown): void {
    下载
      .then((块) => this.在眼前 && 用(块))
      .catch((错误: unknown) => {
        void this.log.warn('首页没能打开', 错误);
        显示短提示(双语('没能打开，请检查网络后再试', 'Could not open. Check your connection and try again.'));
      });
  }
}
