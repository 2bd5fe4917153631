/*
 * Shows one day of a seven-day plan as a custom element, drawing from shared plan state that it
 * reads but does not own. On load, a copy already at hand goes up through 展开 while 后台刷新 sends
 * queued offline check-ins and then reads the plan. Later state changes arrive in 跟上, which picks
 * the smallest redraw that will do: one card, one day, or the whole body. The key from 版面 decides
 * between the last two. Background generation is followed separately, so its failure does not fail
 * the page.
 */
import { 创建元素, 应用宿主样式, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { type 协议到期, 读取协议到期 } from '../../../toolkit/contracts/plan-document';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 读取计划的离线打卡 } from '../../shell/data/checkin-queue';
import type { 页面生命周期 } from '../../shell/frame/page-element';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 创建加载失败视图 } from '../../shell/kit/failure/load-error-view';
import { 焦点保管 } from '../../shell/kit/focus-keeper';
import { 创建加载中视图 } from '../../shell/kit/loading-view';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 就地更新, 忘记原样 } from '../../shell/kit/patch';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 通知别处改动 } from '../../shell/session/signals';
import { 打卡反馈 } from '../check-in/feedback';
import { 切换任务 } from '../check-in/toggle';
import { 先打上勾 } from '../day/task-card';
import type { 协议后台跟踪器 } from '../generation/tracker';
import { 先送离线修改, 放上副本, 载入计划 } from '../plan/load';
import { 有停着的 } from '../plan/paused';
import { 先记在手机上, 取计划状态, 手机断网中, 眼前有计划, type 计划状态, 订阅计划状态 } from '../plan/state';
import { 执行饮食打卡同步 } from '../records/diet-check';
import { 记录样式 } from '../records/record-style';
import { 翻译固定文案, 翻译项目词条 } from '../texts';
import { 庆祝盖着 } from '../week/celebration/request';
import { 第七天肤质记录 } from '../week/skin-log/day-seven';
import { 创建跨天检查, 计算今日日序号 } from './cross-day';
import { type 画布, 画当天 } from './day-content';
import { 创建说明书链接 } from './guide-link';
import { 取走生成请求, 取走选定日, 新计划未看, 清除新计划标记, 读取选定计划 } from './handover';
import { 创建协议页头 } from './header';
import { 创建语言提示 } from './language-hint';
import { 写到期, 创建换计划说明, 创建生成按钮, 创建空计划, 创建计划提示 } from './notices';
import { 协议页样式 } from './page-style';
import { 邀请护肤计划教学 } from './tutorial';

const 数餐间隔 = 30_000;

/** 这七天的计划：一次看一天，点一下就是做了。计划本身在 `plan/state.ts`，这里只画它。 */
export class 协议页面 extends 组件基类 implements 画布, 页面生命周期 {
  readonly 导航: 页面上下文;
  页面激活 = true;
  readonly 肤质 = new 第七天肤质记录(
    () => this.肤质已变化(),
    () => this.就地渲染(),
  );
  private readonly 用户id: string;
  private 当前日 = 0;
  /** 当前日是按它选的；换了一份计划就重选。 */
  private 看着的计划: string | null = null;
  private 页面已加载 = false;
  /**
   * Does nothing until 当加载时 swaps in the resolver of the promise it waits on.
   */
  private 画出来了: () => void = () => undefined;
  private 提示 = '';
  private 后台: 协议后台跟踪器 | null = null;
  private 后台问过了 = false;
  /** 页内生成时，它的等待面板。 */
  private 正在生成: HTMLElement | null = null;
  private 语言提示已入场协议id: string | null = null;
  private readonly 检查跨天 = 创建跨天检查();
  private readonly 焦点 = new 焦点保管(this.shadow);
  private 主体: HTMLElement | null = null;
  /**
   * The 版面 key of the last full 渲染. Empty means nothing is drawn; a real key contains separators,
   * so it can't equal the empty string.
   */
  private 画着的版面 = '';

  static {
    组件基类.注册组件('vorbel-protocol-page', 协议页面);
  }

  constructor(导航?: 页面上下文, 用户id?: string) {
    super();
    this.导航 = 要求组件构造参数(导航, '协议页面');
    this.用户id = 要求组件构造参数(用户id, '协议页面');
  }

  get 宿主(): ShadowRoot {
    return this.shadow;
  }

  protected override async 当加载时(): Promise<void> {
    const { 渲染信号, 用户id } = this;
    应用宿主样式(this.style, {
      display: 'block',
      height: 'var(--主页面可用高度)',
      overflow: 'hidden auto',
      overscrollBehavior: 'contain',
    });
    this.shadow.append(创建页面通用样式(), 创建元素('style', { textContent: 协议页样式 + 记录样式 }));
    this.整页替换(创建加载中视图(翻译项目词条('正在展开协议')), 0);
    const 画出来了 = new Promise<void>((完成) => {
      this.画出来了 = 完成;
    });
    // 刚才还看过的、手机上留着的，马上就能看；同时去问有没有新的。
    const 有得看 = !新计划未看(用户id) && (放上副本(用户id, 读取选定计划()) || 眼前有计划(用户id, 读取选定计划()));
    // Subscribed after the stored copy is put up, which 展开 draws below, but before the refresh
    // starts, so 跟上 can open the page the moment a plan lands in state.
    this.注册清理(订阅计划状态((之前) => this.跟上(之前)));
    const 数餐 = setInterval(() => !document.hidden && this.页面激活 && void this.同步饮食打卡(), 数餐间隔);
    // Resets the load flags as well as the timer and tracker, so a later load starts over: 页面已加载
    // at false makes 渲染 and 就地渲染 return early, and the empty key makes 展开 draw.
    this.注册清理(() => {
      clearInterval(数餐);
      this.后台?.清理();
      Object.assign(this, { 后台: null, 后台问过了: false, 页面已加载: false, 主体: null, 画着的版面: '' });
    });
    const 读完 = this.后台刷新().catch((错误: unknown) => {
      if (渲染信号.aborted) return;
      void this.log.warn('协议页面加载失败', 错误);
      if (this.页面已加载) 说没读全(this);
      else this.显示失败(错误);
    });
    if (有得看) this.展开();
    // 读完 has its own catch, so a failed read ends the wait with the error view or a notice already
    // handled. With something drawn, loading ends without waiting for the service.
    await Promise.race([读完, 画出来了]);
  }

  当页面停用(): void {
    this.页面激活 = false;
  }

  当页面激活(): void {
    this.页面激活 = true;
    this.跟上今天();
    this.后台?.激活();
  }

  /** 打开页面、回到前台和恢复联网都走这里。只换内容：人可能正开着面板写到一半。 */
  async 后台刷新(): Promise<void> {
    const { 渲染信号, 用户id } = this;
    this.跟上今天();
    // Queued check-ins go out before the plan is read, so the answer can already include them. A
    // failed send does not throw; it comes back as 原因.
    const { 作废, 原因 } = await 先送离线修改(用户id);
    const 作废了 = 作废 ? 翻译项目词条('协议离线修改已失效') : '';
    if (作废了 && this.页面已加载) 显示短提示(作废了);
    // Lost check-ins are told once: by the short toast above if the page is drawn, otherwise by
    // this notice in the page. An empty 原因 clears an older notice.
    this.提示 = (!this.页面已加载 && 作废了) || 原因;
    const 读全了 = await 载入计划(用户id, 读取选定计划());
    if (渲染信号.aborted) return;
    this.展开();
    const { 协议 } = 取计划状态();
    // Check-ins still in the queue count as incomplete even when every read succeeded, because the
    // service does not have them yet.
    const 还排着 = 协议 !== null && 读取计划的离线打卡(用户id, 协议._id).length > 0;
    if (!读全了 || 还排着) 说没读全(this);
    void this.肤质.载入(协议);
    void this.同步饮食打卡();
    // Waits for a loaded plan and an active page. Until the mark is gone, 新计划未看 keeps the next
    // load from opening with an older copy.
    if (协议 && this.页面激活) 清除新计划标记(用户id);
    const 跟上了 = this.跟踪后台(渲染信号).catch((错误: unknown) => {
      说没读全(this);
      return this.log.warn('读取后台生成状态失败', 错误);
    });
    if (取走生成请求() && (!协议 || this.协议已到期())) {
      // 服务已经在写，或者有草稿等着看，就不另排一份。
      跟上了
        .then(() => (渲染信号.aborted || this.后台?.创建内容() ? undefined : this.生成协议()))
        .catch((错误: unknown) => this.log.error('协议生成失败', 错误));
    } else this.邀请教学();
  }

  private 显示失败(错误: unknown): void {
    const 重试 = () => this.后台刷新().catch((又错了: unknown) => this.页面已加载 || this.显示失败(又错了));
    const children = [...创建协议页头(undefined, this.导航), 创建加载失败视图(错误, 重试, true)];
    this.整页替换(创建元素('div', { className: 'protocol-page', children }), 0);
  }

  /** 眼前有了计划，或者知道没有：画到屏幕上。 */
  private 展开(): void {
    const { 协议 } = 取计划状态();
    const 选定日 = 取走选定日();
    // The day is chosen again only when the plan id changes, so rereading the same plan keeps the
    // day being looked at. With ?? a chosen day 0 still wins over today.
    if (协议?.weeklyProtocol && 协议._id !== this.看着的计划) {
      this.看着的计划 = 协议._id;
      this.当前日 = 选定日 ?? 计算今日日序号(协议.weeklyProtocol.startDate);
    }
    this.页面已加载 = true;
    // 版面没变，就是计划到的那一刻已经画过了。
    if (this.版面() !== this.画着的版面) this.就地渲染();
    this.画出来了();
  }

  /** 计划画出来以后才开始：它慢了、失败了，都不耽误打卡。没问到的，下次重读时再问。 */
  private async 跟踪后台(信号: AbortSignal): Promise<void> {
    if (!有远端服务) return;
    if (this.后台问过了) return this.后台?.再问();
    // Set before the import is awaited, so an overlapping refresh can't build a second tracker.
    // The catch sets it back, which lets the next refresh try again.
    this.后台问过了 = true;
    try {
      const { 协议后台跟踪器 } = await import('../generation/tracker');
      if (信号.aborted) return;
      // ??= keeps a tracker that was built earlier but failed in 初始化, and the retry initialises
      // that same one.
      this.后台 ??= new 协议后台跟踪器({
        宿主: this.shadow,
        活动: () => this.页面激活 && this.isConnected,
        可联网: () => !手机断网中(),
        可用离线协议: () => 取计划状态().协议 !== null && 先记在手机上(),
        已有协议: () => 取计划状态().协议 !== null,
        更新: () => this.渲染(),
        刷新协议: () => this.重读(),
      });
      await this.后台.初始化(false);
    } catch (错误) {
      this.后台问过了 = false;
      说没读全(this);
      throw 错误;
    }
  }

  /** 别处已经把事情办成了：这时没读到不算它失败，过一会儿再读。 */
  private readonly 重读 = (): Promise<void> => this.后台刷新().catch(() => 说没读全(this));

  private async 生成协议(): Promise<void> {
    if (this.正在生成 || 手机断网中()) return;
    const { 页内生成协议 } = await import('../generation/on-page');
    const 提示 = await 页内生成协议({
      开始: (面板) => {
        this.正在生成 = 面板;
        // 正在生成 is not part of 版面, so 就地渲染 could redraw the day alone and leave the panel out. Both
        // the start and the end of generation therefore call 渲染 directly.
        this.渲染();
      },
      重读: this.重读,
    });
    Object.assign(this, { 提示, 正在生成: null });
    this.渲染();
    this.邀请教学();
  }

  private 生成按钮(重新生成: boolean): HTMLElement {
    const 已到期 = this.协议已到期() !== null;
    // 走到一半就关掉的，也许刚说了怀孕。
    const 点击 = async () =>
      (await import('../generation/tracker')).确认重新生成(this.shadow, 重新生成, 已到期).then(this.重读);
    const 忙碌 = this.正在生成 !== null || this.后台?.忙碌 === true;
    return 创建生成按钮(重新生成, { 离线: 手机断网中(), 忙碌, 已到期, 点击 });
  }

  private 跟上今天(): void {
    const 开始日期 = 取计划状态().协议?.weeklyProtocol?.startDate;
    if (!开始日期 || !this.页面已加载 || this.正在生成) return;
    this.当前日 = this.检查跨天(开始日期, this.当前日);
    this.就地渲染();
  }

  /**
   * Null means either no plan or a plan still running. A caller that treats a missing plan like an
   * expired one must test 协议 too, as 后台刷新 does.
   */
  private 协议已到期(): 协议到期 | null {
    const { 协议 } = 取计划状态();
    return 协议 && 读取协议到期(协议, 取用户业务日期());
  }

  private 邀请教学(): void {
    if (document.hidden || !this.页面激活 || !取计划状态().协议 || this.协议已到期() || 当前网络不可用()) return;
    if (!this.正在生成) 邀请护肤计划教学(this.shadow, this.用户id);
  }

  private 肤质已变化(): void {
    if (!this.肤质.应用完成()) return;
    if (!this.页面激活) 通知别处改动();
    打卡反馈(this, this.肤质.日序号, false);
  }

  private async 同步饮食打卡(): Promise<void> {
    const { 协议, 说明书, 没做标记, 离线模式 } = 取计划状态();
    // Fixed at the start, so automatic check-ins go to the day they were worked out for. The last
    // callback answers false once another day is shown or the element has left the document.
    const 日序号 = this.当前日;
    if (!协议 || 离线模式 || 当前网络不可用()) return;
    await 执行饮食打卡同步(
      { 协议, 日序号, 元数据组: 说明书?.taskMeta, 没吃标记: 没做标记 },
      (任务, 当前已完成) => 切换任务(this, { 任务, 日序号, 完成: !当前已完成, 自动: true }),
      () => this.isConnected && this.当前日 === 日序号,
    );
    this.就地渲染();
  }

  切换日期(日序号: number): void {
    this.当前日 = 日序号;
    this.渲染();
    void this.同步饮食打卡();
  }

  private 跟上(之前: 计划状态): void {
    const { 在途, 离线模式 } = 取计划状态();
    // 只是丢了一个回答的话，网络一直连着，不会有“恢复”来叫醒页面。
    if (离线模式 && !之前.离线模式) 说没读全(this);
    if (!this.页面已加载 && 眼前有计划(this.用户id, 读取选定计划())) return this.展开();
    // A larger 在途 means a tap was just added, and the last entry is the newest: going from one
    // entry to two picks the second. Other changes, or a value that is not boolean, go to 就地渲染.
    const [键, 想要] = (在途.size > 之前.在途.size && [...在途].at(-1)) || [];
    if (!键 || typeof 想要 !== 'boolean' || !this.只动这张卡(键, 想要)) this.就地渲染();
  }

  /** 手指点下去的那一帧只改这一张卡，不管这一天有多长。记录行和标着没做的卡，变的不只是勾：答 false。 */
  private 只动这张卡(键: string, 想要完成: boolean): boolean {
    // Splits at the first colon only, so a task id may contain colons: "2:a:b" gives day "2" and
    // id "a:b". If that day is not on screen, no card is found and the answer is false.
    const [日序号, 任务id = ''] = 键.split(/:(.*)/s);
    const 卡 = this.主体?.querySelector(`[data-day="${日序号}"] [data-task-id="${CSS.escape(任务id)}"]`);
    if (!卡?.matches('.protocol-task:not(.skipped)')) return false;
    先打上勾(卡, 想要完成);
    忘记原样(卡);
    return true;
  }

  /** 只换变了的卡片；焦点和滚动都留在原处。 */
  private 就地渲染(): void {
    const { 协议 } = 取计划状态();
    if (!this.页面已加载 || !this.isConnected || 庆祝盖着(this.shadow)) return;
    // False when the key has changed, null or undefined when no day is drawn; each leads to a full
    // 渲染.
    const 旧的 = this.版面() === this.画着的版面 && this.主体?.querySelector('[data-day]');
    if (!旧的 || !协议) return this.渲染();
    // 分了组，卡片就对不上了：只换这一天，标题和它的焦点不动。
    if (!就地更新(旧的, 画当天(this, 协议, this.当前日, 旧的))) 旧的.replaceWith(画当天(this, 协议, this.当前日));
    this.焦点.还给();
  }

  /** 这些变了，那一天以外的东西也跟着变，例如过了三点计划到期。 */
  private 版面(): string {
    const { 协议 } = 取计划状态();
    const 到期 = this.协议已到期();
    // Whatever is drawn outside the day must be in this key or call 渲染 itself, or it goes stale.
    // join writes undefined as empty text, so expiry changes the key even when 已完成 is false.
    return [协议?._id, this.当前日, 取用户业务日期(), this.提示, 手机断网中(), 到期?.已完成, 有停着的()].join('|');
  }

  private 渲染(): void {
    if (!this.页面已加载) return;
    const { 协议 } = 取计划状态();
    this.画着的版面 = this.版面();
    // The header gets this button only when 画正文 has no expiry or pause message. With such a
    // message the button sits beside it, so the two places never both show one.
    const 重新生成 = 有远端服务 && 协议 && !this.协议已到期() && !有停着的() ? this.生成按钮(true) : undefined;
    const 页头 = 创建协议页头(协议, this.导航, 重新生成);
    const children = [...页头, this.提示 && 创建计划提示(this.提示), ...this.画正文()];
    this.整页替换(创建元素('main', { className: 'protocol-page', children }), this.scrollTop);
  }

  private 画正文(): (HTMLElement | null)[] {
    const { 协议 } = 取计划状态();
    const 后台 = this.正在生成 ?? this.后台?.创建内容() ?? null;
    if (!协议) return 后台 ? [后台] : [创建空计划(), 有远端服务 ? this.生成按钮(false) : null];
    // The second argument is true only the first time the hint is made for this plan; remembering
    // the id makes later redraws pass false.
    const 语言提示 = 创建语言提示(协议, this.语言提示已入场协议id !== 协议._id);
    if (语言提示) this.语言提示已入场协议id = 协议._id;
    const 到期 = this.协议已到期();
    const 话 = 到期 ? 写到期(到期) : 有停着的() && 翻译固定文案('只给基础的清洁、保湿、防晒，建议先问医生。');
    return [
      后台,
      语言提示,
      话 ? 创建换计划说明(话, 有远端服务 && this.生成按钮(!到期)) : null,
      画当天(this, 协议, this.当前日),
      创建说明书链接(this),
    ];
  }

  /** 只换主体：开着的弹层和提示也在这个影子根里。 */
  private 整页替换(元素: HTMLElement, 滚动: number): void {
    if (this.主体) this.主体.replaceWith(元素);
    else this.shadow.append(元素);
    this.主体 = 元素;
    // A fresh body can lose the scroll position, so 渲染 hands over the old one. The loading and
    // error views pass 0 and leave it alone.
    if (滚动 > 0) this.scrollTop = 滚动;
    this.焦点.还给();
  }
}
