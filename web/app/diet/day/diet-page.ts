/*
 * Shows one diet day: it reads that day's meals and the user's profile, draws the cards and meal
 * tiles, and opens a panel for a meal. Loads run from 加载并渲染 or 后台刷新 through 读 and 读一次 to 渲染, and
 * 加载序号 voids a read that something later has overtaken. An empty 上次渲染签名 means no day is drawn, so
 * redraws and meal opening hold off. 跟着走的 decides whether a refresh moves the page to today. With
 * practice data, skipped-meal marks and meals are taken from that data.
 */
import { 创建元素, 块, type 子内容, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 双语 } from '../../../toolkit/texts';
import { 加说明 } from '../../../toolkit/texts/pair';
import { 取走选定饮食日 } from '../../protocol/page/handover';
import { type 餐次, 餐次们 } from '../../shell/data/diet-shape';
import { 提交没吃标记, 标记键, 读取如实记录标记 } from '../../shell/data/honest-marks';
import { type 用户档案, 读取用户档案 } from '../../shell/data/profiles';
import type { 页面生命周期 } from '../../shell/frame/page-element';
import { 新版页面样式 } from '../../shell/kit/card-page-style';
import { 创建卡片 } from '../../shell/kit/controls';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 创建加载失败视图 } from '../../shell/kit/failure/load-error-view';
import { 焦点保管 } from '../../shell/kit/focus-keeper';
import { 创建加载中视图 } from '../../shell/kit/loading-view';
import { 准备页面主体 } from '../../shell/kit/page-base';
import type { 页头配置 } from '../../shell/kit/page-shell';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 结束全部交互层 } from '../../shell/layers/interaction-layer';
import { 轻触再, 轻触反馈 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 打开身体数据编辑 } from '../../shell/profile/body-data';
import { 列出缺失档案项, 要多吃些, 计算每日热量目标 } from '../../shell/profile/calorie-target';
import { 取用户业务日期, 当前日历标记 } from '../../shell/session/business-day';
import { 业务日期标签 } from '../../shell/session/date-label';
import { 取走拍照预约, 拍照预约进行中, 查看拍照预约, 监听拍照预约, 结束拍照预约 } from '../hand-over';
import { 餐次面板 } from '../meal/meal-panel';
import { type 一天的餐, 取出一餐, 读取一天的餐 } from '../meal-data';
import { 餐次名称 } from '../meals';
import type { 练习饮食数据, 饮食教学钩子 } from '../practice';
import { 翻译固定文案, 翻译项目词条 } from '../texts';
import {
  创建日期切换,
  创建标题,
  创建没读到提示,
  创建热量卡,
  创建营养环,
  创建装备入口,
  创建资料提示,
  创建页脚,
} from './cards';
import { 创建餐次格 } from './meal-tile';
import { 饮食页样式 } from './style';

/** 别的都到了，“没吃”的标记再等这么久；更晚到的随后补画。 */
const 等标记 = 400;
/**
 * Fallback for 每日目标 in practice, when the profile yields no target.
 */
const 练习的目标 = 1969;
/** 收起应用去翻翻相册、接个电话，回来还看着那一天；再久，就从今天看起。 */
const 出去一会儿 = 10 * 60_000;

/** 一天吃了什么。给了练习数据，就只读写它；练习结束时发出 `退出练习`。 */
export class 饮食页 extends 组件基类 implements 页面生命周期 {
  /**
   * The day being shown or loaded. It changes before the read ends, so 这一天.日期 can still be the
   * previous day.
   */
  日期 = 取用户业务日期();
  /** 由建页面的人给：练习自己也要建一张饮食页。 */
  邀请练习: ((宿主: ShadowRoot, 用户id: string) => void) | null = null;
  private readonly 导航: 页面上下文;
  private readonly 用户id: string | undefined;
  private readonly 练习: 练习饮食数据 | null;
  private readonly 教学: 饮食教学钩子 | null;
  private readonly 页面容器 = 创建元素('div');
  private readonly 焦点 = new 焦点保管(this.shadow);
  /** 还没有回答的：先照人说的画，也不重复送。 */
  private readonly 正在标记 = new Map<string, boolean>();
  /** 最近读到的那一天。 */
  private 这一天: 一天的餐 | null = null;
  private 档案: 用户档案 | null = null;
  /** 不知道时是 null，也就不能标。 */
  private 没吃标记: Set<string> | null = null;
  /** 屏幕上是等待或失败时，它是空的。 */
  private 上次渲染签名 = '';
  private 加载序号 = 0;
  /**
   * Kept so that 点了餐次 can wait for a read that a background refresh started.
   */
  private 最近的读取 = Promise.resolve();
  /** 看着这一天的人，跟着到今天。自己翻到别的日子的不跟，直到走开过。 */
  private 跟着走的 = this.日期;
  /** 去看一眼护肤架的，回来还看着那一天。 */
  private 去看架子 = false;
  /**
   * Starts true, so the first load can already invite to practice or answer a photo reservation
   * without 当页面激活.
   */
  private 激活中 = true;
  /**
   * While this is set, 打开餐次 opens no second panel and 换成 leaves the focus alone.
   */
  private 面板: 餐次面板 | null = null;
  /** 关上时还没存完的：再打开是同一个，没存上的也还在里面。 */
  private readonly 没存完的 = new Map<string, 餐次面板>();

  static {
    组件基类.注册组件('vorbel-diet-page', 饮食页);
  }

  constructor(
    导航?: 页面上下文,
    用户id?: string,
    练习: 练习饮食数据 | null = null,
    创建教学?: (退出练习: () => void) => 饮食教学钩子,
  ) {
    super();
    this.导航 = 要求组件构造参数(导航, '饮食页');
    this.用户id = 用户id;
    this.练习 = 练习;
    // Runs after super() because the callback uses `this`; it lets the teaching end the practice
    // through an event on this page.
    this.教学 = 创建教学?.(() => this.派发事件('退出练习')) ?? null;
  }

  protected override async 当加载时(): Promise<void> {
    this.教学?.激活();
    const 样式 = 创建元素('style', { textContent: 饮食页样式 });
    const 底色 = 块('diet-backdrop');
    this.shadow.append(创建页面通用样式(), 新版页面样式(), 样式, 底色, this.页面容器);
    this.注册清理(监听拍照预约(() => this.处理拍照预约()));
    let 收起于 = Date.now();
    // Hiding notes the time. Coming back after ten minutes or more marks the shown day as one to
    // follow, and the next 后台刷新 then moves to today. Three minutes away changes nothing.
    const 前后台 = () => {
      if (document.hidden) 收起于 = Date.now();
      if (document.hidden || this.练习 || Date.now() - 收起于 < 出去一会儿) return;
      this.跟着走的 = this.日期;
      this.面板?.收起没动的();
    };
    document.addEventListener('visibilitychange', 前后台, { signal: this.渲染信号 });
    // A photo reservation goes before a handed-over day. It is only looked at here, so 处理拍照预约 can
    // still take it once the day is drawn.
    if (!this.练习) this.日期 = 查看拍照预约()?.日期 ?? 取走选定饮食日() ?? this.日期;
    await this.加载并渲染();
  }

  protected override 当卸载时(): void {
    this.教学?.停用();
    // Voids reads still under way, so they do not draw into a page that has gone.
    this.加载序号 += 1;
  }

  当页面激活(): void {
    // Has to come before 处理拍照预约, which returns at once on an inactive page.
    this.激活中 = true;
    this.教学?.激活();
    const 选定日 = this.练习 ? null : 取走选定饮食日();
    if (选定日) {
      // With today noted here, the refresh that follows sees no change of day and stays on the
      // handed-over one.
      this.跟着走的 = 取用户业务日期();
      if (选定日 !== this.日期) void this.切到日期(选定日);
    }
    this.处理拍照预约();
  }

  当页面停用(): void {
    this.激活中 = false;
    // Leaving makes the shown day one to follow, so the next refresh goes to today. A visit to the
    // shelf skips this once, and the flag is cleared right below.
    if (!this.去看架子) this.跟着走的 = this.日期;
    this.去看架子 = false;
    this.教学?.停用();
    if (!this.练习) 结束拍照预约();
  }

  /** 过了三点，或者走开以后回来：到今天。开着的一餐还是它那一天的。 */
  async 后台刷新(): Promise<void> {
    if (this.跟上今天()) this.显示等待();
    try {
      await this.读(true);
    } catch (错误) {
      // The failure view is used just when no day is drawn; the error goes on to the caller in
      // both cases.
      if (!this.上次渲染签名) this.显示打不开(错误);
      throw 错误;
    }
  }

  /** 答这一次是不是以失败的画面收场。屏幕上还有内容时，不显示加载的那种把错误抛给调用的人。 */
  async 加载并渲染(显示加载 = true): Promise<boolean> {
    if (显示加载) this.显示等待();
    try {
      await this.读(false);
    } catch (错误) {
      // 显示等待 empties the signature, so a filled one means a day is on screen, either left there or
      // drawn by another read meanwhile.
      if (this.上次渲染签名) throw 错误;
      this.显示打不开(错误);
      return true;
    }
    return false;
  }

  private 读(仅在变化时: boolean): Promise<void> {
    this.最近的读取 = this.读一次(仅在变化时);
    return this.最近的读取;
  }

  /** 后来又读了一次的，这一次就不作数，失败了也不说。 */
  private async 读一次(仅在变化时: boolean): Promise<void> {
    const 序号 = ++this.加载序号;
    // Checked after each wait: a newer read, a drawn write or removal from the document makes this
    // one stale.
    const 过时了 = () => 序号 !== this.加载序号 || !this.isConnected;
    const { 练习 } = this;
    // Started before the other reads so that it runs alongside them. Offline gives null, which
    // means unknown and not “nothing marked”.
    const 等着的标记 = 练习?.没吃标记 ?? (当前网络不可用() ? null : 读取如实记录标记());
    try {
      const [这一天, 档案] = await Promise.all([
        读取一天的餐(this.日期, 练习, this.这一天),
        练习 ? 读取用户档案().catch(() => null) : 读取用户档案(),
      ]);
      // The 400 ms count from the moment meals and profile are there, so slow marks cannot hold up
      // the day for longer.
      const 没吃标记 = await Promise.race([等着的标记, new Promise<'晚了'>((好) => setTimeout(好, 等标记, '晚了'))]);
      if (过时了()) return;
      const 头一回 = this.这一天 === null;
      this.这一天 = 这一天;
      this.档案 = 档案;
      // Late marks leave the earlier set in place until 补上标记 brings the new one.
      if (没吃标记 !== '晚了') this.没吃标记 = 没吃标记;
      if (!仅在变化时 || this.签名() !== this.上次渲染签名) this.渲染(头一回);
      // Panels closed in mid-save get the new day too, so they can recognise rows that have been
      // stored in the meantime.
      for (const 面板 of [this.面板, ...this.没存完的.values()]) 面板?.显示(这一天);
      if (这一天.缺餐照 || 这一天.缺记录) 说没读全(this);
      if (没吃标记 === '晚了') void Promise.resolve(等着的标记).then((标记) => 过时了() || this.补上标记(标记));
    } catch (错误) {
      if (过时了() || 是中止错误(错误)) return;
      throw 错误;
    }
    this.播放首次教学();
    this.处理拍照预约();
  }

  private 补上标记(没吃标记: Set<string> | null): void {
    this.没吃标记 = 没吃标记;
    if (this.上次渲染签名 && this.签名() !== this.上次渲染签名) this.渲染();
  }

  /** 那一天打不开，就回到刚才看着的那天。 */
  async 切换日期(偏移: 1 | -1): Promise<void> {
    const 日期 = 业务日期偏移(this.日期, 偏移);
    if (日期 > 取用户业务日期()) return;
    // True from 切到日期 means the failure view is up. 这一天 then still holds the day seen before, and
    // that is the way back.
    if (!(await this.切到日期(日期)) || !this.这一天) return;
    this.日期 = this.这一天.日期;
    if (await this.加载并渲染(false)) void this.log.warn('饮食页退回原日期失败');
    else if (this.激活中) 显示短提示(双语('那一天没能打开', 'That day could not be opened'));
  }

  切到日期(日期: string): Promise<boolean> {
    this.日期 = 日期;
    return this.加载并渲染();
  }

  async 切换没吃(餐次: 餐次, 标记: boolean, 日期 = this.日期): Promise<void> {
    const 键 = 标记键('餐次', 日期, 餐次);
    // Unknown marks cannot be toggled, and one key has a single request in flight at a time.
    if (!this.没吃标记 || this.练习 || this.正在标记.has(键)) return;
    this.正在标记.set(键, 标记);
    this.重画();
    try {
      // The pending entry goes before either branch redraws. On failure the redraw therefore falls
      // back to the stored mark.
      await 提交没吃标记(餐次, 日期, 标记).finally(() => this.正在标记.delete(键));
      // Read from the field again after the wait, since a load may have put a new Set there.
      this.没吃标记?.[标记 ? 'add' : 'delete'](键);
      const 说 = 标记 ? 翻译固定文案('这顿没吃') : 双语('不标“没吃”了', 'No longer marked as skipped');
      显示短提示(加说明(餐次名称(餐次), 说));
      this.写过以后();
    } catch (错误) {
      this.重画();
      if (是中止错误(错误)) return;
      void this.log.warn('这顿没吃保存失败', 错误);
      显示短提示(错误 instanceof 接口请求错误 ? 错误.message : 翻译固定文案('标记保存失败'));
    }
  }

  /** 标过没吃、后来又记了的，以记下的为准。只有自己动过这一餐才收回：画着的也许旧了，别处刚说过没吃。 */
  private 收回没吃(餐次: 餐次, 日期: string): void {
    // `delete` answers whether the mark was there, so nothing is sent for a meal that was not
    // marked.
    if (this.练习 || !this.没吃标记?.delete(标记键('餐次', 日期, 餐次))) return;
    提交没吃标记(餐次, 日期, false).catch(记下失败('收回“没吃”失败'));
  }

  private 标着没吃(键: string): boolean {
    // `??` lets a pending false win over a stored true; `||` would show the old mark until the
    // answer came.
    return this.正在标记.get(键) ?? this.没吃标记?.has(键) ?? false;
  }

  每日目标(): number | null {
    return 计算每日热量目标(this.档案) ?? (this.练习 ? 练习的目标 : null);
  }

  /** 答有没有换到今天；换了，屏幕上的就是原来那天的。 */
  private 跟上今天(): boolean {
    // Followed day 03-04, shown day 03-04, today 03-05: the page moves. If 03-03 is shown instead,
    // only the followed day is updated and the page stays. A shown day later than today is always
    // pulled back.
    const [原来的, 今天] = [this.跟着走的, 取用户业务日期()];
    if (今天 === 原来的) return false;
    this.跟着走的 = 今天;
    if (this.日期 !== 原来的 && this.日期 <= 今天) return false;
    this.日期 = 今天;
    return true;
  }

  /** 比这次写入出发得早的读取已经过时，不能让它把刚写的盖回去。 */
  private 写过以后(): void {
    if (!this.上次渲染签名) return;
    this.加载序号 += 1;
    this.渲染();
  }

  /** 正在等待或打不开的，没有可画的。 */
  private 重画(): void {
    if (this.上次渲染签名) this.渲染();
  }

  /** 预约一直留到那一天真的在眼前：每次画好都再来问。 */
  private 处理拍照预约(): void {
    const 预约 = 查看拍照预约();
    if (!预约 || this.练习 || !this.激活中) return;
    this.跟着走的 = 取用户业务日期();
    // Loading that day ends in 读一次, which calls this method again with the right day drawn.
    if (预约.日期 !== this.日期) return void this.切到日期(预约.日期);
    if (!this.上次渲染签名) return;
    // Taken before the panel opens, so one reservation opens the camera once.
    取走拍照预约();
    this.打开餐次(预约.餐次, 预约);
  }

  private 播放首次教学(): void {
    if (this.激活中 && !this.练习 && this.用户id && !拍照预约进行中()) this.邀请练习?.(this.shadow, this.用户id);
  }

  private 打开餐次(餐次: 餐次, 拍照?: { 拍完回宠物页: boolean }): void {
    const { 这一天, 没存完的 } = this;
    if (!这一天 || this.面板) return;
    const 这一餐 = `${这一天.日期} ${餐次}`;
    // A panel closed in mid-save is reused with its rows. Building a new one would lose sight of
    // what is still being stored.
    const 面板 = 没存完的.get(这一餐) ?? this.创建面板(这一天, 餐次);
    没存完的.delete(这一餐);
    面板.显示(这一天);
    this.面板 = 面板;
    if (!面板.打开()) this.面板 = null;
    else if (拍照) void 面板.餐照条.打开相机(拍照.拍完回宠物页);
  }

  /**
   * The callbacks use the date of the 这一天 passed in, so a panel left open keeps writing to its own
   * day after the page has moved on.
   */
  private 创建面板(这一天: 一天的餐, 餐次: 餐次): 餐次面板 {
    const 面板 = new 餐次面板({
      这一天,
      餐次,
      练习: this.练习,
      教学: this.教学,
      宿主: this.shadow,
      // Worked out at the time of asking: null when marks are unknown or the meal is already
      // marked, otherwise the action to offer.
      标没吃: () =>
        this.没吃标记 && !this.标着没吃(标记键('餐次', 这一天.日期, 餐次))
          ? () => void this.切换没吃(餐次, true, 这一天.日期)
          : null,
      去小窝: () => {
        结束全部交互层();
        requestAnimationFrame(() => this.导航.切换主栏('memory'));
      },
      读到了: (这一天) => {
        // A panel may still belong to a day the page has left; its reading must not replace the
        // one on screen.
        if (这一天.日期 !== this.日期) return;
        this.这一天 = 这一天;
        if (取出一餐(这一天, 餐次).记录组.length > 0) this.收回没吃(餐次, 这一天.日期);
        this.写过以后();
      },
      关闭后: () => {
        this.面板 = null;
        // Kept by day and meal, the same key 打开餐次 looks up.
        if (面板.正在保存()) this.没存完的.set(`${这一天.日期} ${餐次}`, 面板);
        this.焦点.还给();
      },
    });
    return 面板;
  }

  /** 三点刚过、巡看还没轮到时按下的，也记在新的一天。 */
  private async 点了餐次(餐次: 餐次, 直接拍照: boolean): Promise<void> {
    轻触反馈();
    if (this.教学 && !(await this.教学.操作前退场())) return;
    if (this.跟上今天()) {
      await this.加载并渲染();
      // 巡看刚好也来读了一遍的话，画出新的一天的是它。
      await this.最近的读取.catch(() => undefined);
    }
    // Checked again because the waits above may have ended in a failure view or with the page
    // inactive.
    if (this.上次渲染签名 && this.激活中) this.打开餐次(餐次, 直接拍照 ? { 拍完回宠物页: false } : undefined);
  }

  private 长按餐次(餐次: 餐次, 有食物: boolean): void {
    const 键 = 标记键('餐次', this.日期, 餐次);
    if (this.练习) {
      this.教学?.处理没吃长按(() => {
        // 没吃标记 is this same Set after a practice load, so adding here is enough for the redraw to
        // show it.
        this.练习?.没吃标记.add(键);
        this.渲染();
      });
    } else if (有食物) 显示短提示(双语('这一餐已经记过了', 'This meal is already logged'));
    else if (this.没吃标记) void this.切换没吃(餐次, !this.标着没吃(键));
    else if (当前网络不可用()) 显示短提示(翻译固定文案('没做需要联网'));
  }

  private 编辑身体数据(): void {
    if (!this.练习) 打开身体数据编辑(this.shadow, this.档案, async () => void (await this.加载并渲染()));
  }

  private 签名(): string {
    // Marks of other days would cause needless redraws. Sorting removes the insertion order of the
    // Set, which says nothing about content.
    const 标记们 = this.没吃标记 && [...this.没吃标记].filter((键) => 键.includes(this.日期)).sort();
    // The calendar mark and today are part of it because the day label and the forward arrow can
    // change while the data stays the same.
    return JSON.stringify([this.这一天, this.档案, 标记们, 当前日历标记(), 取用户业务日期()]);
  }

  private 获得状态页眉(): 页头配置 {
    const 标题 = 翻译固定文案('饮食记录');
    return { 标题, 副标题: 标题, 品牌标题: true, 日期行: 业务日期标签(this.日期) };
  }

  /** 换日子时页头和两个箭头留着，才能连着按。 */
  private 显示等待(): void {
    this.上次渲染签名 = '';
    const 文字 = 翻译项目词条('正在读取饮食记录');
    // The first load has no day to keep, so it gets the full loading view; later ones keep heading
    // and arrows.
    if (!this.这一天) return this.换成(创建加载中视图(文字, this.获得状态页眉()));
    const 转圈 = 创建元素('span', { className: 'kit-spinner' });
    this.换成(this.主列(创建元素('div', { className: 'kit-loading', role: 'status', children: [转圈, 文字] })));
  }

  /** 它自己隔一会儿再试；说的还是那句话，就不换掉。 */
  private 显示打不开(错误: unknown): void {
    const 视图 = 创建加载失败视图(错误, () => this.加载并渲染(), false, this.获得状态页眉());
    if (this.页面容器.textContent !== 视图.textContent) this.换成(视图);
  }

  private 渲染(入场 = false): void {
    const { 这一天, 档案, 练习 } = this;
    if (!这一天) return;
    const 目标 = this.每日目标();
    // Without a profile while offline, it is unknown what is missing, so no hint is shown.
    const 缺的 = 练习 || (!档案 && 当前网络不可用()) ? [] : 列出缺失档案项(档案);
    const 格们 = 餐次们.map((餐次) => {
      const 这一餐 = 取出一餐(这一天, 餐次);
      const 有食物 = 这一餐.记录组.length > 0;
      // Logged food outranks a mark, including one that is still pending.
      const 没吃 = !有食物 && this.标着没吃(标记键('餐次', 这一天.日期, 餐次));
      return 创建餐次格(
        { 餐次, ...这一餐, 没吃, 没读到: !!这一天.缺记录 },
        {
          打开: () => void this.点了餐次(餐次, false),
          拍照: () => void this.点了餐次(餐次, !练习),
          长按: () => this.长按餐次(餐次, 有食物),
        },
      );
    });
    const 知道的 = 这一天.缺记录 ? null : 这一天.记录组;
    const 主列 = this.主列([
      这一天.缺记录 && 创建没读到提示(),
      缺的.length > 0 && 创建资料提示(缺的, () => this.编辑身体数据()),
      创建卡片([创建热量卡(知道的, 目标, 要多吃些(档案)), 创建营养环(知道的, 目标)], {
        className: 'diet-summary',
        'data-enter': 1,
        'data-enter-kind': 'card',
      }),
      创建元素('div', {
        className: 'diet-meals',
        'data-enter': 2,
        'data-enter-kind': 'card',
        children: 格们.map(({ 根 }) => 根),
      }),
      !练习 &&
        创建装备入口(() => {
          this.去看架子 = true;
          this.导航.打开('gear');
        }),
      创建页脚(),
    ]);
    主列.dataset.date = 这一天.日期;
    准备页面主体(主列, 入场);
    this.换成(主列);
    this.上次渲染签名 = this.签名();
    const [早餐, 午餐] = 格们;
    // A getter, so the camera button is looked up when the teaching needs it.
    this.教学?.注册没吃入口(() => 午餐?.相机格 ?? null);
    if (早餐) this.教学?.注册首页(早餐.按钮);
  }

  private 主列(内容: 子内容): HTMLElement {
    return 创建元素('main', {
      className: 'diet-page',
      children: [
        创建标题(轻触再(() => this.编辑身体数据())),
        创建日期切换(this.日期, (偏移) => void this.切换日期(偏移)),
        内容,
      ],
    });
  }

  private 换成(内容: HTMLElement): void {
    this.页面容器.replaceChildren(内容);
    if (!this.面板) this.焦点.还给();
  }
}
