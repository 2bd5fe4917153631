/*
 * Runs the nest page: it builds the room, connects its drawers, panels, speech and 3D stage, and
 * routes clicks to them. Mounting starts a data sync and activation; from then on pet state
 * changes redraw everything through 刷新视图. Speech, tour, hints and popups share one bubble and one
 * room, so each asks whether the page is active, synced and uncovered before starting.
 * Deactivation closes what is open and pauses the stage, while removal also destroys the queues
 * and timers.
 */
import { 创建元素, 组件基类 } from '../../../toolkit/base';
import { type 装饰位项, 装饰放得下 } from '../../../toolkit/contracts/decorations';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 双语, 填入文案 } from '../../../toolkit/texts/pair';
import { 行动提示条 } from '../../companion/actions/hint-bar';
import { 取走喂食面板预约 } from '../../diet/hand-over';
import { 选定计划日 } from '../../protocol/page/handover';
import { 取走组件喝水请求 } from '../../shell/app/widget-links';
import { 填绒豆名字, 读取绒豆名字 } from '../../shell/data/mascot-name';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 创建品牌字标 } from '../../shell/kit/wordmark';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 监听组件喝水 } from '../../shell/session/signals';
import { 播放音效 } from '../../shell/sound/effects';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../../shell/storage-keys';
import { 团币层 } from '../decor/coins';
import { 装饰名称 } from '../decor/names';
import { 布置层 } from '../decor/placement';
import { 布置样式 } from '../decor/style';
import { 屏幕转设计坐标, 按设计坐标放置, 按设计矩形放置, 点中主角 } from '../design-units';
import { 小窝日记 } from '../diary/diary';
import { 日记样式 } from '../diary/style';
import { 创建光环层, 当前房间图, 闪家具光环 } from '../furniture';
import { 返回时先收起 } from '../panels/back';
import { 小窝面板控制 } from '../panels/controller';
import { 小抽屉样式 } from '../panels/drawer-style';
import { 面板样式 } from '../panels/style';
import { 宠物同步 } from '../pet/chain';
import { 取宠物场景, 可以补签, 能补的昨天, 补签花费 } from '../pet/rules';
import { 今日喝水总量, 取今日宠物状态, 取宠物状态, 喝水目标, 订阅宠物状态 } from '../pet/state';
import { 删除喝水记录, 摆放装饰, 添加喝水记录 } from '../pet/writes';
import { 装饰图标 } from '../pictures';
import { 主角矩形, type 家具名 } from '../room-layout';
import { 首次提示队列 } from '../speech/first-hints';
import { 小窝话队列, 档位 } from '../speech/speech-queue';
import { 说话样式 } from '../speech/style';
import { 小窝讲解 } from '../speech/tour';
import { 小窝睡觉罩, 房间效果层, 房间效果样式 } from '../stage/room-effects';
import { 看守小窝 } from '../stage/stage-keeper';
import { 舞台同步 } from '../stage/stage-sync';
import { 翻译固定文案 } from '../texts';
import { 喝水抽屉 } from '../water/drawer';
import { 喝水样式 } from '../water/style';
import { 家具点击图 } from './click-map';
import { 刷新气色 } from './complexion';
import { 喝水话键, 状态话键 } from './lines';
import { 显示补签弹窗, 补签 } from './make-up';
import { 同步失败条, 状态卡 } from './status-cards';
import { 小窝样式 } from './style';
import { 顶部抽屉 } from './top-drawer';

const 全部样式 = [小窝样式, 布置样式, 房间效果样式, 日记样式, 面板样式, 小抽屉样式, 喝水样式, 说话样式].join('');
const 组件请求保鲜毫秒 = 10_000;

/** 绒豆住的屋子。屋里的每样东西各管各的，这里把它们接在一起。 */
export class 小窝组件 extends 组件基类 {
  private readonly 导航: 页面上下文;
  private readonly 用户id: string;
  /** 新建的页面就在眼前，外壳不会再来说一声。 */
  private 激活中 = true;
  /**
   * True between mounting and cleanup. Work that resumes after a wait checks it before touching
   * the page.
   */
  private 已加载 = false;
  /**
   * The sync started last; a booked feeding panel waits for it before opening.
   */
  private 当前同步: Promise<void> = Promise.resolve();
  private 同步序号 = 0;
  /**
   * Set once a sync has come back, even a failed one, and it stays set. Until then the mascot
   * doesn't comment on its state.
   */
  private 同步过 = false;
  /**
   * Kept after closing, so this page instance asks at most once; isConnected tells whether it
   * still shows.
   */
  private 补签弹窗: HTMLElement | null = null;
  /** 点了家具、还没动作的那一下：这期间屋里不再接受别的点击。 */
  private 家具计时: ReturnType<typeof setTimeout> | undefined;
  private 讲解计时: ReturnType<typeof setTimeout> | undefined;
  /**
   * Undoes the back handling registered on entering decoration mode; does nothing before that.
   */
  private 布置好了 = () => {};

  private readonly 页面 = 创建元素('main', { className: '页面' });
  private readonly 舞台层 = 创建元素('div', { className: '舞台', onclick: (事件: MouseEvent) => this.处理点击(事件) });
  private readonly 背景图 = 创建元素('img', {
    ...{ className: '背景图', alt: '', draggable: false, fetchPriority: 'high' },
    onload: () => this.背景图.setAttribute('data-到了', ''),
  });
  private readonly 主角钮 = 创建元素('button', { type: 'button', className: '主角钮' });
  private readonly 光环层 = 创建光环层((名) => this.点击家具(名));
  private readonly 气泡文字 = 创建元素('span', { className: '气泡文字' });
  private readonly 气泡 = 创建元素('div', { className: '气泡', ariaHidden: 'true', hidden: true });
  /** 气泡里的话念给读屏听；放在页面外面，开着面板时也念得到。 */
  private readonly 念的话 = 创建元素('div', { className: '念的话', role: 'status' });
  private readonly 副标题 = 创建元素('h1', { className: '副标题' });
  private readonly 状态行 = 创建元素('div', { className: '状态行' });
  private readonly 提示条区域 = 创建元素('div', { className: '提示条区域' });

  private readonly 点击图 = new 家具点击图();
  private readonly 房间效果 = new 房间效果层();
  private readonly 话 = new 小窝话队列(() => this.渲染气泡());
  private readonly 提示条 = new 行动提示条(this.提示条区域, 获得当前语言);
  private readonly 同步失败 = new 同步失败条(() => void this.同步数据(true));
  private readonly 日记 = new 小窝日记(this.shadow);
  /**
   * The callback redraws and looks for something to say, since both depend on what became of the
   * stage.
   */
  private readonly 看守 = 看守小窝(this.舞台层, () => {
    this.刷新视图();
    this.看看有没有事要说();
  });
  /**
   * The stage is passed as getters because it can be absent now and present later. That also lets
   * these functions mention 睡觉, which is initialised just below.
   */
  private readonly 舞台同步 = new 舞台同步(
    () => this.看守.舞台,
    () => this.睡觉.睡着中(),
    () => this.看守.没上场(),
  );
  private readonly 睡觉 = new 小窝睡觉罩({
    取舞台: () => this.看守.舞台,
    说话: (文本, 毫秒) => this.话.说(文本, 档位.回应, 毫秒),
  });
  private readonly 布置 = new 布置层({ 完成: () => this.退出布置(), 点位置: (位) => this.点装饰位(位) });
  private readonly 顶部抽屉 = new 顶部抽屉(this.页面, {
    商店: () => this.打开商店(),
    补签: () => void 补签(),
    补昨天: () => this.去补昨天(),
  });
  private readonly 团币掉落 = new 团币层({
    取舞台层: () => this.舞台层,
    取药丸: () => this.顶部抽屉.金币药丸,
    主角开心跳: () => this.看守.舞台?.主角开心跳(),
    团币出现了: () => this.提示.团币出现(双语('地上有团币，点一下捡起来', 'A coin! Tap it to pick it up')),
    说话: (文本) => this.话.说(文本, 档位.回应),
  });
  private readonly 面板控制 = new 小窝面板控制({
    取舞台: () => this.看守.舞台,
    取舞台层: () => this.舞台层,
    取页面: () => this.页面,
    取宿主: () => this.shadow,
    叫醒: () => this.叫醒(false),
    说话: (文本, 毫秒) => this.话.说(文本, 档位.回应, 毫秒),
    去饮食页: () => this.导航.切换主栏('diet'),
    喂食面板打开了: () => this.喂食面板打开了(),
  });
  private readonly 喝水 = new 喝水抽屉({
    挂载点: this.页面,
    // Drinks from the drawer aren't quick ones, so they get no undo bar and no card animation.
    记一份: (毫升, 补记时间) => this.记水(毫升, 补记时间, false),
    开关变了: (开) => {
      // The undo bar gives way at once when the drawer opens.
      if (开) this.提示条.收起(true);
    },
  });
  private readonly 状态卡 = new 状态卡(this.状态行, {
    打开喝水抽屉: () => this.喝水.打开(),
    快捷记水: () => this.快捷记水(),
    点饱腹: () => this.面板控制.打开喂食或选餐(),
    点气色去生成计划: () => this.导航.打开('protocol'),
    点气色去首页: () => this.导航.切换主栏('home'),
  });
  private readonly 讲解: 小窝讲解;
  private readonly 提示: 首次提示队列;

  static {
    组件基类.注册组件('vorbel-nest', 小窝组件);
  }

  /**
   * Tour and hints are made here rather than in field initialisers, because those run before 用户id
   * is assigned. 摆好屋子 comes last, as it places elements owned by the tour.
   */
  constructor(导航: 页面上下文, 用户id: string) {
    super();
    this.导航 = 导航;
    this.用户id = 用户id;
    this.讲解 = new 小窝讲解({
      用户id,
      话: this.话,
      取舞台层: () => this.舞台层,
      取光环层: () => this.光环层,
      讲解脸: (开) => this.看守.舞台?.设置讲解脸(开),
      重画气泡: () => this.渲染气泡(),
      收掉头顶话: () => this.收掉头顶话(),
      // The tour points at things in the room, so it waits for the stage's outcome, a finished
      // sync, an uncovered room and an awake mascot.
      能开始讲: () => this.激活中 && this.看守.有结果 && this.同步过 && !this.屋子被挡着() && !this.睡觉.睡着中(),
      准备重看: () => {
        this.露出屋子();
        this.收掉头顶话();
        this.叫醒(false);
      },
      去: {
        去首页: () => 导航.切换主栏('home'),
        换衣服: () => 导航.打开('wardrobe'),
        展柜: () => 导航.打开('cabinet'),
        商店: () => this.打开商店(),
      },
    });
    this.提示 = new 首次提示队列({
      用户id,
      页面激活中: () => this.激活中,
      面板开着: () => this.面板控制.面板是否打开(),
      // Open panels don't block hints here, unlike for the tour: feeding hints are meant to be
      // spoken while the feeding panel is open.
      可以说话: () =>
        this.激活中 &&
        this.话.能马上说(档位.提示) &&
        !(this.讲解.提示要等() || this.讲解.卡片开着() || this.睡觉.睡着中() || this.看不见气泡()),
      说话: (文本, 毫秒) => this.话.说(文本, 档位.提示, 毫秒),
      亮餐桌光环: () => 闪家具光环(this.光环层, '餐桌', 3),
      晃垃圾桶: () => this.面板控制.晃垃圾桶(),
    });
    this.摆好屋子();
  }

  /**
   * Before mounting this just records the flag; 当加载时 calls it again once the page is ready.
   */
  当页面激活(): void {
    this.激活中 = true;
    if (!this.已加载) return;
    this.页面.removeAttribute('data-停用');
    this.睡觉.进页();
    this.看守.开始();
    void this.点击图.读取();
    this.刷新视图();
    // Coming back to the page may bring a state line again without waiting for the earlier
    // throttle.
    this.话.重置状态话节流();
    if (有远端服务) void this.讲解.刷新衣柜是否只有原味();
    this.稍后讲解(900);
    this.尝试说状态话();
    this.提示.预定进页提示(翻译固定文案('小窝首次提示进页'));
    this.处理喂食面板预约();
    this.处理组件喝水请求();
  }

  /**
   * Plan and pet data load side by side. Each handles its own failure, so one going wrong doesn't
   * stop the other.
   */
  async 后台刷新(): Promise<void> {
    // 舞台的代码上回也许没有下载成。
    this.前后台变了();
    const 气色 = 刷新气色().catch((错误: unknown) => {
      void 获得网页日志().warn('宠物页读取护肤计划失败', 错误);
      说没读全(this);
    });
    await Promise.all([气色, this.同步数据()]);
  }

  /**
   * Clears the flag first, so callbacks set off by the closing below already find the page
   * inactive.
   */
  当页面停用(): void {
    this.激活中 = false;
    this.页面.setAttribute('data-停用', '');
    clearTimeout(this.家具计时);
    clearTimeout(this.讲解计时);
    // A cleared timer doesn't run its callback, so the field must be reset by hand; otherwise 不接点击
    // would refuse every click after returning.
    this.家具计时 = undefined;
    this.讲解.页面停用();
    this.收掉头顶话();
    this.露出屋子();
    this.看守.暂停();
  }

  /**
   * Fills the shadow root, then connects observers and subscriptions, each with a matching
   * cleanup, and starts loading last.
   */
  protected override 当加载时(): void {
    this.shadow.append(创建页面通用样式(), 创建元素('style', { textContent: 全部样式 }), this.页面, this.念的话);
    const 换房间图 = () => {
      this.背景图.src = 当前房间图();
    };
    换房间图();
    // The room picture depends on the theme, so it is chosen again whenever data-theme changes on
    // the root element.
    const 主题观察器 = new MutationObserver(换房间图);
    主题观察器.observe(document.documentElement, { attributeFilter: ['data-theme'] });
    this.注册观察器(主题观察器);
    const 尺寸观察器 = new ResizeObserver(() => this.看守.舞台?.设置尺寸(this.舞台层.clientWidth));
    尺寸观察器.observe(this.舞台层);
    this.注册观察器(尺寸观察器);

    this.注册清理(
      订阅宠物状态(() => {
        this.刷新视图();
        // 同步时正有东西在写，团币要到写完以后的那次重读才来。
        if (this.激活中 && this.同步过) this.团币掉落.显示待收();
      }),
    );
    this.注册清理(
      监听组件喝水(() => {
        if (this.激活中) this.处理组件喝水请求();
      }),
    );
    document.addEventListener('visibilitychange', () => this.前后台变了(), { signal: this.渲染信号 });
    // Asks every five seconds, because a popup or line held back by an open panel has no other
    // signal to retry on.
    const 状态话轮询 = setInterval(() => !document.hidden && this.看看有没有事要说(), 5000);
    // 当页面停用 may queue a microtask that puts the interrupted line back; it runs after this
    // function, finds 已加载 false and does nothing.
    this.注册清理(() => {
      this.当页面停用();
      this.已加载 = false;
      clearInterval(状态话轮询);
      this.话.销毁();
      this.提示.销毁();
      this.提示条.收起(true);
      this.看守.销毁();
    });
    // Must be set before the two calls below: activation returns early without it, and a sync
    // result would be dropped.
    this.已加载 = true;
    void this.后台刷新();
    if (this.激活中) this.当页面激活();
  }

  private 摆好屋子(): void {
    const { 布置, 房间效果, 讲解, 顶部抽屉, 气泡 } = this;
    const 点绒豆 = (事件: Event) => {
      // The button and bubble sit inside the stage layer; without this the click would also reach
      // 处理点击 and count twice.
      事件.stopPropagation();
      this.点绒豆();
    };
    this.主角钮.onclick = 点绒豆;
    按设计矩形放置(this.主角钮, 主角矩形);
    气泡.onclick = 点绒豆;
    气泡.append(this.气泡文字, 讲解.气泡页码);
    按设计坐标放置(气泡, 主角矩形.x + 0.54 * 主角矩形.宽, 主角矩形.y - 0.07 * 主角矩形.高);
    // Children go in from back to front: background and halos first, decorations and room effects
    // next, then the mascot button, markers and bubble.
    this.舞台层.append(this.背景图, this.光环层, 布置.摆放层, 房间效果.冷罩元素, 房间效果.元素, this.睡觉.遮罩);
    this.舞台层.append(this.主角钮, 布置.标记层, 气泡);

    const 标题 = 创建元素('div', {
      className: '标题',
      children: [创建品牌字标(), this.副标题],
    });
    const 顶右 = 创建元素('div', { className: '顶右', children: [讲解.帮助钮, 有远端服务 && 顶部抽屉.金币药丸] });
    const 没有服务 = 双语(
      '喂食、喝水和团币在这个版本里还用不了',
      'Food, water and coins aren’t available in this version',
    );
    // Without a remote service there is nothing to sync, so a note replaces the streak and status
    // rows, and the coin pill is left out too.
    const 下面 = 有远端服务 ? [顶部抽屉.连续行, this.状态行] : [创建元素('p', { children: 没有服务 })];
    // Prepending keeps these ahead of whatever the drawers have already put into the page.
    this.页面.prepend(
      this.舞台层,
      创建元素('header', { className: '头部', children: [标题, 顶右, ...下面] }),
      布置.完成钮,
      this.提示条区域,
      this.同步失败.元素,
      讲解.点击层,
      讲解.家具卡.元素,
    );
  }

  /**
   * Visibility changes also arrive while another page is in front; the stage must stay paused
   * then.
   */
  private 前后台变了(): void {
    if (!this.激活中) return;
    if (document.hidden) this.看守.暂停();
    else this.看守.开始();
  }

  /**
   * Syncs the pet and shows or clears the failure bar. Without a remote service it counts as a
   * success right away. A thrown error is logged and leaves the result undefined, which is treated
   * like any other failure.
   */
  private 同步数据(另问 = false): Promise<void> {
    const 序号 = ++this.同步序号;
    const 同步 = async () => {
      const 结果 = await (有远端服务 ? 宠物同步(this.用户id, 另问) : Promise.resolve('成功')).catch((错误: unknown) => {
        void 获得网页日志().warn('宠物页同步失败', 错误);
      });
      // Of overlapping syncs just the newest may report, and none may after the page is removed.
      if (序号 !== this.同步序号 || !this.已加载) return;
      this.同步过 = true;
      // 断了网，应用底下已经有一条在说。
      if (结果 === '成功' || 当前网络不可用()) this.同步失败.收起();
      else this.同步失败.显示();
      if (结果 !== '成功') return 说没读全(this);
      this.团币掉落.显示待收();
      this.看看有没有事要说();
    };
    this.当前同步 = 同步();
    // 一直没有回音，也不让人对着空屋子干等。
    setTimeout(() => this.同步过 || 取宠物状态().已载入 || this.同步失败.显示(), 8000);
    return this.当前同步;
  }

  /**
   * Redraws the parts that depend on the pet state. It runs on state changes, activation and stage
   * news, so everything called here has to tolerate repeats.
   */
  private 刷新视图(): void {
    const 状态 = 取宠物状态();
    this.副标题.textContent = 填绒豆名字(翻译固定文案('小窝标题'));
    this.主角钮.ariaLabel = 读取绒豆名字(this.用户id);
    this.顶部抽屉.渲染连续行(状态);
    this.房间效果.应用(取宠物场景(状态));
    this.布置.渲染摆放(状态.已摆放);
    this.日记.重绘();
    this.状态卡.渲染(状态, this.睡觉.睡着中());
    this.面板控制.刷新();
    if (this.喝水.是否打开()) this.喝水.刷新();
    this.渲染气泡();
    this.舞台同步.同步();
  }

  private 处理喂食面板预约(): void {
    if (!取走喂食面板预约()) return;
    // 外壳紧接着就请这一页重读：要等的是那一次。
    void Promise.resolve()
      .then(() => this.当前同步)
      .then(() => {
        // The user may have left during the wait; opening the panel then would cover a page nobody
        // is looking at.
        if (!this.激活中) return;
        this.讲解.页面停用();
        this.面板控制.打开('喂食');
      });
  }

  private 处理组件喝水请求(): void {
    // Taking the request uses it up even if it is then ignored. One 12 seconds old is past the
    // 10,000 ms limit and dropped, so an old widget tap doesn't open the drawer later.
    const 时刻 = 取走组件喝水请求();
    if (时刻 === null || Date.now() - 时刻 > 组件请求保鲜毫秒 || this.喝水.是否打开()) return;
    this.讲解.页面停用();
    this.露出屋子();
    this.叫醒(false);
    this.喝水.打开();
  }

  /**
   * Covers the states in which speech would go unseen. Panels are left out on purpose of the hints
   * and added by 屋子被挡着.
   */
  private 看不见气泡(): boolean {
    const { 布置, 喝水, 顶部抽屉, 日记, 补签弹窗 } = this;
    return 布置.是否布置中() || 喝水.是否打开() || 顶部抽屉.是否打开() || 日记.是否打开() || !!补签弹窗?.isConnected;
  }

  private 屋子被挡着(): boolean {
    return this.面板控制.面板是否打开() || this.看不见气泡();
  }

  /**
   * Closes whatever may lie over the room: panels, water drawer, decoration mode, diary and top
   * drawer.
   */
  private 露出屋子(): void {
    void this.面板控制.收起();
    this.喝水.关闭(true);
    this.退出布置();
    this.日记.关闭();
    this.顶部抽屉.关闭();
  }

  private 渲染气泡(): void {
    // An open tour card takes the place of the bubble, so the queued text is hidden, not
    // discarded.
    const 文本 = this.讲解.卡片开着() ? '' : (this.话.当前文本() ?? '');
    // Writing just on a real change keeps frequent redraws from making a screen reader repeat
    // itself.
    if (this.气泡文字.textContent !== 文本) {
      this.气泡文字.textContent = 文本;
      // Set before the text, so a line said again is already marked silent when it lands.
      this.念的话.ariaLive = this.话.又说一遍 ? 'off' : 'polite';
      this.念的话.textContent = 文本;
    }
    this.气泡.hidden = 文本 === '';
    this.讲解.装饰气泡(this.气泡, 文本 !== '');
  }

  private 收掉头顶话(): void {
    // Read before clearing, since the interrupted hint is recognised by its text.
    const 正在说 = this.话.当前文本();
    this.话.清掉当前话();
    // 等打断它的那件事摆好了再排回去，不然它马上又开口。
    if (正在说) queueMicrotask(() => this.已加载 && this.提示.被打断(正在说));
  }

  private 稍后讲解(毫秒: number): void {
    clearTimeout(this.讲解计时);
    this.讲解计时 = setTimeout(() => this.讲解.尝试开始(), 毫秒);
  }

  private 尝试说状态话(): void {
    if (!this.激活中 || this.屋子被挡着() || this.讲解.卡片开着()) return;
    // The tour gets its chance ahead of the ordinary state line.
    this.讲解.尝试开始();
    const 状态 = 取宠物状态();
    // The state line needs loaded data, or the mascot would describe a state that isn't known yet.
    if (this.同步过 && 状态.已载入 && !this.睡觉.睡着中()) this.话.说状态话(翻译固定文案(状态话键(状态)));
  }

  /** 数据和舞台都有了结果以后。画不了三维的人也照样可以补签。 */
  private 可以开口(): boolean {
    return this.激活中 && !document.hidden && this.看守.有结果 && this.同步过;
  }

  /**
   * Order sets the priority: once the repair popup is up it covers the room, so the state line and
   * the celebration hold back until a later round.
   */
  private 看看有没有事要说(): void {
    const 可以 = this.可以开口();
    if (可以) this.检查补签();
    this.尝试说状态话();
    if (可以) this.检查刚恢复庆祝();
  }

  private 检查补签(): void {
    // 被挡着、讲解中都先不问，等空下来。
    if (this.补签弹窗 || this.屋子被挡着() || this.讲解.讲着()) return;
    const 状态 = 取宠物状态();
    // 不知道昨天能不能在计划里补上，就先不提团币。
    if (!可以补签(状态) || 状态.代币 < 补签花费(状态) || 状态.计划开始 === undefined) return;
    // Reached when the day can be repaired, the coins suffice and the plan's start has been read.
    this.补签弹窗 = 显示补签弹窗(this.shadow, () => this.去补昨天());
  }

  /**
   * Preselects yesterday when it can still be filled in; otherwise the plan page opens on its own
   * choice of day.
   */
  private 去补昨天(): void {
    const 昨天 = 能补的昨天(取宠物状态());
    if (昨天 !== null) 选定计划日(昨天);
    this.导航.打开('protocol');
  }

  private 检查刚恢复庆祝(): void {
    const { 刚恢复, 业务日 } = 取宠物状态();
    const 键 = 用户键(每用户存储键.小窝恢复已庆祝, this.用户id);
    // The stored value is the business day, so the celebration happens at most once per day and
    // user.
    if (!刚恢复 || this.睡觉.睡着中() || 读取存储(键) === 业务日) return;
    // 被补签弹窗挡着、讲解中说不出口，就留到下一回。
    if (this.屋子被挡着() || this.讲解.卡片开着()) return;
    if (!this.话.说(翻译固定文案('小窝刚恢复话'), 档位.庆祝, 3200)) return;
    // Written after the line was accepted; a refused line leaves the day open for another try.
    写入存储(键, 业务日);
    this.看守.舞台?.主角开心跳();
  }

  private 喂食面板打开了(): void {
    const { 今日已拍的菜: 菜们 } = 取宠物状态();
    const 变质的 = 菜们.filter(({ 变质 }) => 变质).length;
    // Two flags: is anything spoiled, and is anything still good. With 2 spoiled of 5 both hold;
    // with all 5 spoiled the feeding hint isn't asked for.
    this.提示.喂食面板打开(变质的 > 0, 菜们.length > 变质的, {
      变质: 双语('昨天的菜坏掉了，扔进垃圾桶吧', 'Yesterday’s food went bad. Throw it in the bin'),
      喂食: 双语('把菜拖到我嘴边，啊——', 'Drag a dish to my mouth. Aah!'),
    });
  }

  /**
   * Returns whether the mascot was actually asleep. The status card depends on sleep, so it is
   * redrawn then.
   */
  private 叫醒(说话: boolean): boolean {
    const 醒了 = this.睡觉.叫醒(说话);
    if (醒了) this.状态卡.渲染(取宠物状态());
    return 醒了;
  }

  private 不接点击(): boolean {
    return this.家具计时 !== undefined || this.布置.是否布置中();
  }

  private 处理点击({ clientX, clientY }: MouseEvent): void {
    const { x, y } = 屏幕转设计坐标(this.舞台层, clientX, clientY);
    // Furniture is tried before the mascot, so it wins where the two overlap.
    const 名 = this.点击图.找家具(x, y);
    if (名) this.点击家具(名);
    else if (点中主角(x, y)) this.点绒豆();
  }

  private 点击家具(名: 家具名): void {
    if (this.不接点击()) return;
    轻触反馈();
    // During the tour a tap on furniture may belong to the tour, which then swallows it.
    if (this.讲解.处理点击家具(名)) return;
    闪家具光环(this.光环层, 名);
    const 动作们: Record<家具名, () => void> = {
      记忆窗: () => this.导航.打开('memory-book'),
      展柜: () => this.导航.打开('cabinet'),
      衣柜: () => this.导航.打开('wardrobe'),
      餐桌: () => this.面板控制.打开('喂食'),
      商店: () => this.打开商店(),
      日记本: () => this.日记.打开(),
      收纳箱: () => this.进入布置(),
    };
    // The 220 ms let the halo flash before the room is covered. The field is cleared before the
    // action runs, so clicks work again even if the action throws.
    this.家具计时 = setTimeout(() => {
      this.家具计时 = undefined;
      动作们[名]();
    }, 220);
  }

  /**
   * One tap means different things, tried in order: wake the mascot, log water when it is dry,
   * offer food when it is hungry, otherwise a happy reply.
   */
  private 点绒豆(): void {
    if (this.不接点击() || this.面板控制.面板是否打开() || this.喝水.是否打开()) return;
    // Waking uses up the tap, and the tour waits 3.2 seconds so it doesn't talk over the waking
    // line.
    if (this.叫醒(true)) return this.稍后讲解(3200);
    const 场景 = 取宠物场景(取宠物状态());
    // Returns ahead of the haptic call below because 记水 gives its own.
    if (场景 === '干') return this.快捷记水();
    轻触反馈();
    if (场景 === '饿') return void this.面板控制.打开喂食或选餐();
    this.看守.舞台?.主角开心跳();
    this.话.说(翻译固定文案('小窝气泡开心'), 档位.回应, 2200);
  }

  private 打开商店(): void {
    // Buying and placing don't mix: the shop is also reachable from the decoration panel.
    this.退出布置();
    void this.面板控制.打开('商店');
  }

  private 进入布置(): void {
    void this.面板控制.收起();
    this.布置.进入();
    // Makes the back action leave decoration mode first; the returned function is kept for 退出布置.
    this.布置好了 = 返回时先收起(this.布置.标记层, () => this.退出布置());
    this.页面.setAttribute('data-布置', '1');
    this.看守.舞台?.设置基础表情('happy');
  }

  private 退出布置(): void {
    // Called from several closing paths, so outside decoration mode it must do nothing.
    if (!this.布置.是否布置中()) return;
    void this.面板控制.收起();
    this.布置.退出();
    this.页面.removeAttribute('data-布置');
    this.布置好了();
  }

  private 点装饰位({ id: 位id }: 装饰位项): void {
    const { 已拥有装饰, 已摆放 } = 取宠物状态();
    this.布置.设置选中(位id);
    void this.面板控制.打开布置({
      右上: 填入文案(翻译固定文案('小窝布置右上'), { n: 已拥有装饰.length }),
      项目: 已拥有装饰
        .filter((id) => 装饰放得下(id, 位id))
        .map((id) => ({ id, 图标: 装饰图标(id), 名称: 装饰名称(id) })),
      已摆: 位id in 已摆放,
      选中: (id) => void 摆放装饰(位id, id),
      收回: () => void 摆放装饰(位id, null),
      去商店: () => this.打开商店(),
    });
  }

  /**
   * Repeats the last amount drunk, without a back-dated time.
   */
  private 快捷记水(): void {
    this.记水(取宠物状态().上次喝水量, null, true);
  }

  /**
   * Logs a drink and answers at once, before the write is confirmed; a failed write takes the
   * words back through 收回前言.
   */
  private 记水(毫升: number, 补记时间: string | null, 快捷: boolean): void {
    this.叫醒(false);
    轻触反馈();
    播放音效('记水');
    // Read before adding, because the full-target line needs both sides: with a target of 2000,
    // going from 1800 to 2050 crosses it, going from 2050 to 2300 doesn't.
    const 之前 = 今日喝水总量(取今日宠物状态());
    // 没成的事有短提示来说；别再留着“记上了”“撤销了”。
    const 收回前言 = () => {
      this.提示条.收起(true);
      this.收掉头顶话();
    };
    const { id } = 添加喝水记录(毫升, 补记时间, 收回前言);
    // Read right after adding, so the total already has to include this drink.
    const 数 = { n: 毫升, ml: 今日喝水总量(), total: 喝水目标 };
    const { 已载入, 今日喝水记录 } = 取宠物状态();
    this.看守.舞台?.主角开心跳();
    // 还没读到今天喝过多少，就不说总数。
    const 话键 = 已载入 ? 喝水话键(之前, 数.ml, 喝水目标, 今日喝水记录.length) : '小窝气泡开心';
    this.话.说(填入文案(翻译固定文案(话键), 数), 档位.回应, 3000);
    if (!快捷) return;
    // The small bounce is skipped for people who asked for less motion.
    if (!减弱动效中()) {
      const transform = [1, 0.94, 1.03, 1].map((倍) => `scale(${倍})`);
      this.状态卡.取水分卡()?.animate({ transform }, { duration: 320, easing: 'ease-out' });
    }
    const 记上了 = 已载入 ? 填入文案(翻译固定文案('小窝记水提示'), 数) : `+${毫升} ml`;
    // Undo removes the record by its id, so drinks logged later stay untouched.
    this.提示条.显示可撤销文字(记上了, 翻译固定文案('已撤销'), () => 删除喝水记录(id, 收回前言));
  }
}
