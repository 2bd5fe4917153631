/*
 * Runs the phone app from its root: it decides whether loading, sign-in, the basic questions, an
 * error or the app itself is on screen, and starts the services that belong to a signed-in person.
 * Startup goes online or offline, gathers account and home summary, draws a page through 宿主 and
 * then sets 用户, which other methods read as someone being inside. 接管屏幕 gives a flow its signal and
 * cancels the previous one, so a flow checks that signal after waiting and before drawing. Network
 * recovery, foreground return and refused requests lead back into the same few methods.
 */
import type { PluginListenerHandle } from '@capacitor/core';
import { 应用宿主样式, 组件基类 } from '../../../toolkit/base';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 初始化语言 } from '../../../toolkit/language';
import { API管理器, 暂停接口失败提示, 监听重试失败请求 } from '../../../toolkit/request/api-manager';
import { 监听不认登录 } from '../../../toolkit/request/call';
import { 当前网络不可用, 断网时探路, 监听网络恢复, 设置强制离线 } from '../../../toolkit/request/network-state';
import { 安装离线提示 } from '../../../toolkit/request/offline-bar';
import { 重试节奏 } from '../../../toolkit/request/retry-pace';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 使用分析服务 } from '../analytics/usage-service';
import { 核对隐私政策同意 } from '../consent/policy-check';
import { 写入强制引导标记, 本机引导已完成, 补写强制引导标记, 记录建档完成, 读取强制引导标记 } from '../data/first-run';
import { 应用布局 } from '../frame/app-layout';
import { 底部导航栏 } from '../frame/bottom-bar';
import { 保持新鲜, type 保鲜员 } from '../frame/freshness';
import { 空首页摘要, type 首页摘要 } from '../frame/home-summary';
import { 生成错误详情文本 } from '../kit/failure/error-details';
import { 没读全事件 } from '../kit/failure/incomplete';
import { 显示顶部行动提示 } from '../kit/toasts/action-toast';
import { 从标题读起 } from '../layers/heading';
import { 获得最上层交互层 } from '../layers/layer-records';
import { 让开键盘 } from '../layers/modal';
import { 按住只点一次, 按钮按压反馈, 结束按压反馈 } from '../layers/press-feedback';
import { 教学进行中 } from '../layers/teaching';
import { 广告归因控制器 } from '../native/attribution';
import { 监听软键盘 } from '../native/keyboard';
import { 在手机上 } from '../native/plugins';
import { 安装返回键处理, type 返回键 } from '../navigation/back-key';
import { type 主栏页面, 是主栏页面, 解析地址页面, type 页面名 } from '../navigation/page-ids';
import { 切换主栏, 安装路由, 就绪后执行, 打开页面, 是子任务页面, 等历史停稳, 获得当前记录 } from '../navigation/router';
import { 启动断签提醒监听 } from '../reminders/streak-reminders';
import { type 当前用户, 有离线数据 } from '../session/current-user';
import { 同步教程标记, 启动教程标记同步 } from '../session/mark-sync';
import { 判断网络错误, 取服务状态, 是下载失败, 服务怎么了 } from '../session/service-status';
import {
  先问账号,
  加载登录会话,
  回到前台刷新账号,
  type 登录会话,
  载入缓存用户,
  退出登录清理,
} from '../session/session';
import { 监听别处改动, 监听有排着的, 监听答了旧的, 订阅饮食变更 } from '../session/signals';
import { 等闲下来 } from '../session/user-tasks';
import { 应用更新控制器 } from '../update/controller';
import { 排着的行 } from './outbox-table';
import { 页面宿主 } from './page-host';
import { 应用页面表, type 页面表 } from './page-table';
import { 刚重新载入过, 看看页面, 重新载入 } from './reload';
import type { 建档页 } from './sign-in';
import { 启动页面 } from './startup-screen';
import { 点空白收键盘 } from './tap-to-dismiss';
import { 监听组件链接, type 跳转时机 } from './widget-links';

const 有待传的 = (用户id: string): boolean => 排着的行(用户id).length > 0;

const 载入摘要模块 = () => import('../../home/summary');
const 读取摘要 = async (只要存着的 = false) => (await 载入摘要模块()).读取首页摘要缓存(undefined, 只要存着的);

/** 只有账号能拖住启动。别的都一起问着；这时还没来的概况和没走完的引导，由首页自己等。 */
const 等概况 = 1500;
const 等引导 = 3000;
const 说更新多久 = 10_000;
const 没有概况 = Promise.resolve(null);
/**
 * A start on a page outside this set does not wait for the summary.
 */
const 要概况的 = new Set<页面名>(['home', 'guide']);

/** 没能把账号记为建档完成：不进应用，先问基础档案。 */
class 要先建档 extends Error {
  readonly 用户: 当前用户;

  constructor(用户: 当前用户) {
    super('记录建档完成失败');
    this.用户 = 用户;
  }
}

/** 手机应用的根：启动、登录与否，以及装着所有页面的外框。 */
export class 应用根组件 extends 组件基类 {
  private readonly 框架 = new 应用布局();
  private readonly 底部导航 = new 底部导航栏((页面) => 切换主栏(页面));
  private readonly 页面表: 页面表;
  private readonly 宿主: 页面宿主;
  private readonly 广告归因 = new 广告归因控制器();
  private readonly 使用分析 = new 使用分析服务();
  private 键盘监听组: PluginListenerHandle[] = [];
  private 返回键: 返回键 | null = null;
  /** 已经在应用里的人；启动、登录和出错的时候没有。 */
  private 用户: 当前用户 | null = null;
  /**
   * Id of the person who has answered the basic questions in this run; 准备账号 then lets them in even
   * if the record cannot be saved.
   */
  private 问过档案的人: string | null = null;
  /** 正在和服务核对的令牌；为了被拒的请求问过、服务说还认的，也留着。 */
  private 核对过的: string | null = null;
  private 完成检查计时: ReturnType<typeof setTimeout> | undefined;
  private 刚做了事 = false;
  /** 停在启动页上，是因为有代码没下载成。 */
  private 没下载成 = false;
  private 说着更新 = false;
  private 保鲜: 保鲜员 | undefined;
  /** 停在出错的启动页上：服务答话了就自己再启动。 */
  private readonly 启动节奏 = new 重试节奏(() => void this.好了就启动());
  /** 队列里还有没送到的。断着网的时候不试：恢复时自会叫到。 */
  private readonly 补传节奏 = new 重试节奏(() => {
    if (!当前网络不可用()) this.网络回来了();
  });
  /** 启动、离线进入、登录、出错，同时只有一件在管屏幕：后来的让先前的作废。 */
  private 这一次 = new AbortController();
  /** 换了屏幕也接着查：答得慢的新版本，随后盖在上面说。 */
  private 查更新 = new AbortController();

  static {
    组件基类.注册组件('vorbel-app', 应用根组件);
    // 它听账号载入的消息，要在第一次载入之前，整个页面只一次。
    启动教程标记同步();
  }

  constructor({ 页面表 = 应用页面表 }: { 页面表?: 页面表 } = {}) {
    super();
    this.页面表 = 页面表;
    this.宿主 = new 页面宿主(this.shadow, this.框架, this.底部导航, 页面表);
  }

  protected override async 当加载时(): Promise<void> {
    await 初始化语言();
    // Asked before the frame exists, so account, summary and page code are on their way while the
    // rest of the setup waits.
    if (navigator.onLine) this.先问着();
    document.title = 翻译固定文案('绒豆协议');
    应用宿主样式(this.style, {
      ...让开键盘,
      display: 'block',
      height: '100dvh',
      overflow: 'hidden',
      background: 'transparent',
    });
    this.键盘监听组 = await 监听软键盘(this).catch((错误: unknown) => {
      void this.log.error('监听键盘失败', 错误);
      return [];
    });
    this.shadow.append(this.框架);
    await this.框架.等待初始化();
    this.注册清理(
      安装路由(this.shadow, ({ 页面 }, 方向) => {
        if (页面 !== 'home') this.返回键?.重置首页返回计时();
        this.宿主.渲染页面(页面, 方向);
      }),
    );
    this.底部导航.点击回调 = (页面) => this.宿主.导航回顶(页面);
    this.返回键 = 安装返回键处理(() => this.宿主.当前页面);
    // Listeners go in before 启动, because startup can wait a long time and the network may come
    // back meanwhile.
    this.安装页面监听(this.渲染信号);
    await this.启动();
  }

  protected override async 当卸载时(): Promise<void> {
    // Aborting comes first: a startup still waiting somewhere must not draw into the removed
    // element.
    this.这一次.abort();
    this.查更新.abort();
    this.广告归因.停止();
    this.宿主.清理();
    for (const 句柄 of this.键盘监听组.splice(0)) await 句柄.remove();
    await this.返回键?.清理();
    this.返回键 = null;
    this.style.removeProperty('--软键盘高度');
    this.使用分析.跟踪器.停止();
  }

  private 启动(): Promise<void> {
    // Without saved data there is nothing to enter offline, so the online start runs even without
    // a network and shows the error page when it fails.
    return !navigator.onLine && 有离线数据() ? this.离线进入() : this.联网启动();
  }

  private async 联网启动(): Promise<void> {
    const 信号 = this.显示加载中();
    this.先问着();
    this.查更新.abort();
    this.查更新 = new AbortController();
    try {
      // A failed update check is logged and startup goes on; it must not keep anyone out.
      await new 应用更新控制器(this.shadow, this.查更新.signal)
        .启动()
        .catch((错误: unknown) => this.log.error('启动更新检查失败', 错误));
      信号.throwIfAborted();
      const { 用户, 来源 } = await 加载登录会话(信号);
      // 人已经离线进去了，服务这才说不认他：没有令牌，什么也记不到他名下。
      if (this.用户 && !API管理器.已设置token()) return await this.退出登录并回到登录页('过期');
      // Has to come after the check above: entering offline has already aborted this signal, and
      // throwing first would skip signing out the expired person.
      信号.throwIfAborted();
      if (来源 === 'cache') return await this.离线进入();
      if (!用户) return await this.显示登录();
      await this.准备账号(用户, 来源, false, 信号);
      // Called with no summary, the choice rests on the address and the flow mark. If it is home,
      // the summary is fetched, and the second call below may then turn home into guide.
      const 概况 = 要概况的.has(选择第一页(用户, null)) ? this.读概况() : 没有概况;
      const 摘要 = await 最多等(概况, 等概况);
      const 页面 = 选择第一页(用户, 摘要);
      if (页面 === 'home') await this.补上引导(用户, 概况, 摘要);
      信号.throwIfAborted();
      this.画出应用(用户, 摘要, 页面);
      this.已进入(用户);
      void this.送出离线的(用户);
    } catch (错误) {
      // An aborted signal means another flow owns the screen, so the error is dropped instead of
      // covering it.
      if (!信号.aborted) this.显示错误(错误);
    }
  }

  /** 账号、第一页要的数据和代码一起上路；用起来还是一样接一样，没来的用到时自会报错。 */
  private 先问着(页面 = 解析地址页面(location.hash)): void {
    if (!API管理器.已设置token()) return;
    先问账号();
    const 问摘要 = async () => {
      const { 先问首页摘要 } = await 载入摘要模块();
      if (要概况的.has(页面) && !当前网络不可用()) 先问首页摘要();
    };
    void Promise.allSettled([问摘要(), this.页面表[页面].载入()]);
  }

  /** 没读到就是 null：人照样进得去。 */
  private 读概况(): Promise<首页摘要 | null> {
    return 读取摘要().catch((错误: unknown) => {
      void this.log.warn('启动时没读到首页的概况', 错误);
      return null;
    });
  }

  /** 在别处没走完的第一次引导：问得到就从首页的第一帧接上；人已经进来了才知道的，请首页接上。 */
  private async 补上引导(用户: 当前用户, 概况: Promise<首页摘要 | null>, 来了的: 首页摘要 | null): Promise<void> {
    let 晚了 = false;
    const 补写 = 概况.then(async (摘要) => {
      if (摘要) await 补写强制引导标记(用户, 摘要.协议数);
      if (晚了 && this.用户?.id === 用户.id && 读取强制引导标记(用户.id) === 'flow') this.保鲜?.旧了();
    });
    // Waits only when the summary came in time. The longest wait for both together is then 1500 ms
    // for the summary plus 3000 ms here.
    if (来了的) await 最多等(补写, 等引导);
    // From now on the first frame may already be drawn, so a late 补写 has to ask for a refresh
    // itself. It does so only if the same person is still inside and the mark is 'flow'.
    晚了 = true;
  }

  /** 登录着的人进应用之前要做的。每一步都可能等很久，所以每一步之后都看看还作不作数。 */
  private async 准备账号(
    用户: 当前用户,
    来源: 登录会话['来源'],
    登录页已同意: boolean,
    信号: AbortSignal,
  ): Promise<void> {
    // 服务答了话：自己选的离线到此为止。
    设置强制离线(false);
    void this.开始分析(用户);
    await 核对隐私政策同意(this.shadow, 用户, 来源, { 登录页已同意, 退出登录: () => this.退出登录并回到登录页() });
    信号.throwIfAborted();
    // Attribution starts once the policy check has passed and the signal still holds.
    this.开始归因(用户);
    // The order of the conditions matters: the record is tried for anyone not onboarded, and
    // 问过档案的人 is looked at when that fails. A person who has just answered the questions goes on;
    // anyone else is sent to them by this error.
    if (!用户.hasOnboarded && !(await 记录建档完成(用户)) && this.问过档案的人 !== 用户.id) throw new 要先建档(用户);
    信号.throwIfAborted();
    启动断签提醒监听();
  }

  private async 离线进入(手动 = false): Promise<void> {
    const 信号 = this.显示加载中();
    // Only a person's own choice forces offline mode; an automatic entry clears it.
    设置强制离线(手动);
    try {
      const { 用户 } = 载入缓存用户();
      if (!用户.hasOnboarded) throw new Error('当前账号尚未准备可离线使用的数据');
      this.开始归因(用户);
      void this.开始分析(用户);
      const 摘要 = await 读取摘要(true).catch((错误: unknown) => {
        void this.log.warn('离线冷启动没有可用的摘要缓存，退回护肤计划页', 错误);
        return null;
      });
      信号.throwIfAborted();
      启动断签提醒监听();
      this.画出应用(用户, 摘要, 摘要 ? 解析地址页面(location.hash) : 'protocol');
      this.已进入(用户);
      // Has to follow 已进入, since 记着补传 does nothing while 用户 is null.
      this.记着补传();
    } catch (错误) {
      if (!信号.aborted) this.显示错误(错误, false);
    }
  }

  /** 多数人已经登录：登录要用的页面到时才下载。 */
  private async 显示登录(): Promise<void> {
    // Takes the screen without drawing, so the loading page stays visible while the sign-in code
    // downloads.
    const 信号 = this.接管屏幕();
    try {
      const { 带人登录 } = await import('./sign-in');
      信号.throwIfAborted();
      带人登录({
        影子: this.shadow,
        信号,
        显示: (页面) => this.只显示(页面),
        已同意: () => this.广告归因.启动(),
        登录了: () => this.先问着('home'),
        准备首页: async (用户, 来源) => {
          await this.准备账号(用户, 来源, true, 信号);
          const 概况 = this.读概况();
          const 摘要 = await 最多等(概况, 等概况);
          await this.补上引导(用户, 概况, 摘要);
          // 新来的人一到首页就接着走流程：先下载好，别让他看见一闪而过的空首页。
          if (读取强制引导标记(用户.id) === 'flow') import('../../protocol/generation/run').catch(() => undefined);
          // The waiting is over by now; handing back a function lets the sign-in side choose the
          // moment to draw.
          return () => this.画出应用(用户, 摘要, 'home');
        },
        改问档案: (错误) => (错误 instanceof 要先建档 ? () => this.显示基础档案(错误.用户, 信号) : null),
        已进入: (用户) => {
          this.已进入(用户);
          void this.送出离线的(用户);
        },
        失败: (错误) => this.显示错误(错误),
      });
    } catch (错误) {
      if (!信号.aborted) this.显示错误(错误);
    }
  }

  /** 四页问完，再从头启动一次；那时还记不上也让人进去，下次启动再记。 */
  private async 显示基础档案(用户: 当前用户, 信号 = this.显示加载中()): Promise<建档页 | null> {
    try {
      const { 基础档案引导 } = await import('../../questions/onboarding/basic-profile');
      信号.throwIfAborted();
      if (有远端服务) 写入强制引导标记(用户.id, 'flow');
      // The id must be set before 启动: 准备账号 reads it, and without it a record that keeps failing
      // would bring the same questions back in a circle.
      const 页 = new 基础档案引导(用户.id, () => {
        this.问过档案的人 = 用户.id;
        void this.启动();
      });
      this.只显示(页);
      return 页;
    } catch (错误) {
      if (!信号.aborted) this.显示错误(错误);
      return null;
    }
  }

  private 显示加载中(): AbortSignal {
    const 信号 = this.接管屏幕();
    this.显示启动页(new 启动页面('loading', null, this.离线出路()));
    return 信号;
  }

  /** 只是没有网，而本机有数据：直接离线进去。 */
  private 显示错误(错误: unknown, 可以自动离线 = true): void {
    if (错误 instanceof 要先建档) return void this.显示基础档案(错误.用户);
    this.接管屏幕();
    void this.log.error('应用页面加载失败', 错误);
    const 是网络错误 = 判断网络错误(错误, 当前网络不可用());
    // 离线进入 passes false for its own errors; otherwise a failing offline entry would start itself
    // again without end.
    if (是网络错误 && 可以自动离线 && 有离线数据()) return void this.离线进入();
    const 信息 = { 是网络错误, 详情文本: 生成错误详情文本(错误), 服务状态: 取服务状态(错误) };
    // Network and service errors get a timed retry; the rest have none.
    if (是网络错误 || 信息.服务状态) this.启动节奏.没成();
    this.显示启动页(new 启动页面('error', null, this.离线出路(), 信息));
    // Set after 显示启动页, because that method clears it.
    this.没下载成 = 是下载失败(错误);
  }

  private 显示启动页(启动页: 启动页面): void {
    启动页.addEventListener('重试', () => void this.重来());
    this.没下载成 = false;
    this.只显示(启动页);
  }

  /** 没下载成的代码，浏览器不肯再取：页面取得到就重新载入它。别的只要再启动一次。 */
  private async 重来(): Promise<void> {
    // After a failed download the page is reloaded only if it can be reached. Otherwise a reload
    // would lose this screen to the browser's own error page, so startup runs again instead.
    if (this.没下载成 && (await 看看页面()) !== '取不到') return location.reload();
    await this.启动();
  }

  private 离线出路(): (() => void) | undefined {
    return 有离线数据() ? () => void this.离线进入(true) : undefined;
  }

  private 接管屏幕(): AbortSignal {
    this.这一次.abort();
    this.这一次 = new AbortController();
    // With 用户 null, work tied to the last person, such as a pending today check or a late summary,
    // sees that nobody is inside and stops.
    this.用户 = null;
    this.宿主.设置环境(null);
    this.宿主.清空页面缓存();
    return this.这一次.signal;
  }

  private 只显示(页面: HTMLElement): void {
    // Any screen other than the startup page means the start got somewhere, so retries stop. An
    // error page must keep the retry that was just scheduled for it.
    if (!(页面 instanceof 启动页面)) this.启动节奏.成了();
    this.框架.内容区域.replaceChildren(页面);
    this.框架.导航区域.replaceChildren();
    // 按下去的按钮跟着上一屏没了；启动页自己会说。
    if (页面 instanceof 组件基类 && !(页面 instanceof 启动页面))
      页面.等待初始化().then(
        () => 从标题读起(页面),
        () => undefined,
      );
  }

  private 画出应用(用户: 当前用户, 摘要: 首页摘要 | null, 页面: 页面名): void {
    const 环境 = { 用户, 摘要: 摘要 ?? 空首页摘要, 退出登录: () => this.退出登录并回到登录页() };
    this.宿主.设置环境(环境);
    this.宿主.渲染页面(页面);
    if (摘要 || 页面 === 'home') return;
    // 从链接直接打开的一页用不着它；之后去的页面也许要。
    const 还缺着 = () => this.用户 === 用户 && 环境.摘要 === 空首页摘要;
    // 还缺着 is asked before and after the read, because the person may have left or the summary may
    // have been filled in meanwhile. Object.assign writes into the same object that was handed to
    // 宿主 above.
    void 等闲下来()
      .then(() => (还缺着() ? 读取摘要() : 环境.摘要))
      .then((读到的) => 还缺着() && Object.assign(环境, { 摘要: 读到的 }))
      .catch((错误: unknown) => this.log.warn('没读到首页的概况', 错误));
  }

  private 已进入(用户: 当前用户): void {
    this.用户 = 用户;
    this.启动节奏.成了();
    if (!有远端服务 || !在手机上()) return;
    import('../../nest/pet/reminders')
      .then(({ 启动宠物提醒 }) => 启动宠物提醒())
      .catch((错误: unknown) => this.log.warn('宠物提醒没有启动', 错误));
  }

  private 开始分析(用户: 当前用户): Promise<void> {
    return this.使用分析.设置用户(用户.id).catch((错误: unknown) => void this.log.warn('使用分析没有开始', 错误));
  }

  private 开始归因(用户: 当前用户): void {
    this.广告归因.启动();
    this.广告归因.设置用户(用户.id);
  }

  /** 人进来以后才送，谁也不等它们。没送成的还排着，过一会儿再来。 */
  private async 送出离线的({ id }: 当前用户): Promise<void> {
    const 送到后 = () => void (this.用户?.id === id && this.保鲜?.旧了());
    // Rows belonging to the page on screen are left out, yet 有待传的 still counts them, so 补传节奏 comes
    // back for them later.
    await Promise.all(
      排着的行(id)
        .filter(({ 归页面 }) => 归页面 !== this.宿主.当前页面)
        .map(({ 键, 送出 }) => 送出(id, 送到后).catch((错误: unknown) => this.log.warn('排着的没能送出', 键, 错误))),
    );
    if (有待传的(id)) this.补传节奏.没成();
    else this.补传节奏.成了();
  }

  /** 服务只是没答话的，不算断了网，好的时候也就没有“恢复”来叫：排着队的总要有人记得。 */
  private 记着补传(): void {
    if (this.用户 && 有待传的(this.用户.id)) this.补传节奏.没成();
  }

  /** 停在启动页上的错误，失败提示的“重试”就是再启动一次。 */
  private 停在错误页(): 启动页面 | null {
    const 眼前的 = this.框架.内容区域.firstElementChild;
    return 眼前的 instanceof 启动页面 && 眼前的.状态 === 'error' ? 眼前的 : null;
  }

  private async 好了就启动(): Promise<void> {
    // The person may have moved on while the timer ran, so the error page is looked for again
    // here, and once more after the question below.
    if (!this.停在错误页()) return this.启动节奏.成了();
    // 断着的时候有人在探路，恢复了自会叫到。
    if (当前网络不可用()) return this.启动节奏.没成();
    const 原因 = await 服务怎么了();
    const 眼前的 = this.停在错误页();
    if (!眼前的) return this.启动节奏.成了();
    // 重新载入了还是没下载成，就只隔一会儿再试：页面不能转个不停。
    if (原因 === null) return 刚重新载入过() ? this.启动() : this.重来();
    // 从连不上变成在维护，屏幕上也改口。
    const 现在 = 取服务状态(原因);
    // Compared as text, so an unchanged status does not redraw the page on each try. Passing false
    // keeps the error from turning into an offline entry.
    if (现在 && JSON.stringify(现在) !== JSON.stringify(眼前的.服务状态)) this.显示错误(原因, false);
    this.启动节奏.没成();
  }

  private 网络回来了(): void {
    // With someone inside, the queue is sent; on the error page the event takes the same way as
    // its own retry.
    if (this.用户) void this.送出离线的(this.用户);
    else this.停在错误页()?.派发事件('重试', null);
  }

  private async 退出登录并回到登录页(因为?: '过期'): Promise<void> {
    // The running flow is stopped and 用户 cleared before any waiting, so nothing is drawn for the
    // person who is leaving while history settles.
    this.这一次.abort();
    this.用户 = null;
    this.广告归因.设置用户(null);
    this.使用分析.跟踪器.停止();
    await 等历史停稳();
    退出登录清理(因为);
    设置强制离线(false);
    this.显示加载中();
    await this.显示登录();
  }

  private 安装页面监听(signal: AbortSignal): void {
    // 都在捕获时听：点击的处理函数随后给输入框的焦点，不会又被收掉。
    const 选项 = { capture: true, passive: true, signal };
    document.addEventListener('pointerdown', 按钮按压反馈, 选项);
    for (const 类型 of ['pointerup', 'pointercancel']) document.addEventListener(类型, 结束按压反馈, 选项);
    // Not passive, so the handler is able to cancel the key event; a passive listener cannot.
    document.addEventListener('keydown', 按住只点一次, { capture: true, signal });
    this.addEventListener('click', 点空白收键盘, 选项);
    document.addEventListener('visibilitychange', () => void this.回到前台(), { signal });
    // 自己选的离线只是为了躲开一时的慢。放开它，各处就像网络恢复了一样重读。
    window.addEventListener('online', () => 设置强制离线(false), { signal });
    window.addEventListener('online', () => this.记着补传(), { signal });
    this.注册清理(监听有排着的(() => this.记着补传()));
    this.注册清理(监听网络恢复(() => this.网络回来了()));
    this.注册清理(监听不认登录(() => this.核对登录()));
    // 没有网的时候，人也许到了别处：服务还不知道，就不让他打今天的勾。
    this.注册清理(监听网络恢复(() => void this.回到前台()));
    this.注册清理(断网时探路(服务怎么了));
    this.注册清理(安装离线提示(双语('现在离线，连上后会自动更新', 'Offline. Updates when you’re back')));
    const 保鲜 = 保持新鲜(() => (this.用户 ? this.宿主.重读眼前的() : undefined), signal);
    this.保鲜 = 保鲜;
    window.addEventListener('vite:preloadError', () => void this.说更新了(), { signal });
    this.shadow.addEventListener(没读全事件, (事件) => 保鲜.没读全((事件 as CustomEvent).detail), { signal });
    // 一样还坏着，不必整页一遍遍地读。
    const 等它答上来 = (再问: () => Promise<unknown>): void =>
      保鲜.没读全(() => 再问().then(保鲜.旧了, () => 等它答上来(再问)));
    // A retry that fails queues itself again through 没读全, and the page is read again only when one
    // succeeds. Two tries, the first failing, therefore give one refresh.
    this.注册清理(监听答了旧的(等它答上来));
    this.注册清理(订阅饮食变更(() => this.检查今日完成(true)));
    this.注册清理(监听别处改动(() => this.检查今日完成(true)));
    this.注册清理(监听重试失败请求(() => this.停在错误页()?.派发事件('重试', null)));
    void 监听组件链接({
      信号: signal,
      记录打开来源: (来源) => this.使用分析.跟踪器.记录打开来源(来源),
      时机: () => this.跳转时机(),
      跳转: (页面) => {
        if (是主栏页面(页面)) 切换主栏(页面);
        else if (页面 !== this.宿主.当前页面) 打开页面(页面);
      },
    });
  }

  /** 发布过新的一版，旧页面里没打开过的东西就都打不开了：说一声，什么时候换由人挑。打不开的页面自己会说。 */
  private async 说更新了(): Promise<void> {
    if (this.说着更新) return;
    this.说着更新 = true;
    if (this.用户 && (await 看看页面()) === '换了' && !this.宿主.没打开()) {
      const 点击 = () => void 重新载入(this.shadow);
      const 文字 = 双语('应用更新了', 'The app was updated');
      显示顶部行动提示({ 文字, 动作文字: 翻译固定文案('重新加载'), 停留毫秒: 说更新多久, 点击 });
      // Keeps 说着更新 set for the 10 seconds the toast is given, so further preload errors do not
      // stack more toasts.
      await new Promise((到了) => setTimeout(到了, 说更新多久));
    }
    this.说着更新 = false;
  }

  /** 走到一半的流程和练习、填着的表和等回答的问题，不能被一个链接冲掉。 */
  private 跳转时机(): 跳转时机 {
    if (!this.用户) return '还没准备好';
    const 形式 = 获得最上层交互层()?.形式;
    // A detail layer may be left for a link; any other layer, a flow or teaching blocks it.
    return 获得当前记录().流程 || 教学进行中() || (形式 && 形式 !== 'detail') ? '不能打断' : '可以';
  }

  /** 一顿饭是一样一样存的：存完了才看一次。 */
  private 检查今日完成(刚做了事 = false): void {
    this.刚做了事 ||= 刚做了事;
    // Each call restarts the 600 ms wait, but a true is kept: a change at 0 ms and a foreground
    // check at 300 ms give one run at 900 ms with 做了事 true.
    clearTimeout(this.完成检查计时);
    this.完成检查计时 = setTimeout(async () => {
      const 做了事 = this.刚做了事;
      // Cleared before the import waits, so a change made during this check counts for the next
      // one.
      this.刚做了事 = false;
      if (!this.用户 || 当前网络不可用()) return;
      try {
        const { 今日完成检查 } = await import('../../protocol/week/celebration/today-check');
        const 壳 = {
          切换主栏: (页面: 主栏页面) => 就绪后执行(() => 切换主栏(页面)),
          打开: (页面: 页面名) => 就绪后执行(() => 打开页面(页面)),
          获得当前页面: () => this.宿主.当前页面,
          获得宿主: () => this.shadow,
          刷新页面: () => this.保鲜?.旧了(),
        };
        await 今日完成检查(壳, 做了事);
      } catch (错误) {
        void this.log.warn('今日完成检查失败', 错误);
      }
    }, 600);
  }

  /** 有请求被说成没登录。账号说还认的，不为它一遍遍地问。 */
  private 核对登录(): void {
    if (!this.用户 || API管理器.获得token() === this.核对过的) return;
    // 过期了的话，登录页会说。
    暂停接口失败提示(2000);
    void this.回到前台(true);
  }

  private async 回到前台(因为被拒 = false): Promise<void> {
    if (document.visibilityState !== 'visible') return;
    // Set before asking, so other requests refused meanwhile find their token here and do not
    // start a second check.
    this.核对过的 = API管理器.获得token();
    void 同步教程标记();
    try {
      const 结果 = await 回到前台刷新账号(() => 设置强制离线(false));
      // Kept when a refusal led here and the service answered. After silence it is cleared, so the
      // next refused request asks again.
      if (!因为被拒 || 结果 === '没人答') this.核对过的 = null;
      if (结果 === '登录失效') return await this.退出登录并回到登录页('过期');
      if (this.用户 && 有待传的(this.用户.id)) this.网络回来了();
      this.检查今日完成();
    } catch (错误) {
      void this.log.error('刷新后端日期和教程状态失败', 错误);
    }
  }
}

/** 地址说了算；只是还欠着功能引导的人，先看引导再到首页。 */
function 选择第一页({ id }: 当前用户, 摘要: 首页摘要 | null): 页面名 {
  const 页面 = 解析地址页面(location.hash);
  // 这两页是第一份计划的流程替人打开的：重新载入后，由首页把流程接上。
  if (是子任务页面(页面) && 读取强制引导标记(id) === 'flow') return 'home';
  // The guide needs all three: a mark, a summary that says false and no completion on this device.
  // A null summary gives undefined, which is not false, so the person goes to the page in the
  // address.
  const 欠引导 = 读取强制引导标记(id) !== null && 摘要?.功能引导完成 === false && !本机引导已完成(id);
  return 页面 === 'home' && 欠引导 ? 'guide' : 页面;
}
