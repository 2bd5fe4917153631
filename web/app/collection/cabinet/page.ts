/*
 * Puts the cabinet page together: it reads box status, plan state and memories, and hands the
 * results to the cabinet pictures, the 3D scene, the sliding row and the box bar. 应用状态 is where a
 * new status or plan state reaches the screen; changes to the order of cabinets wait there until
 * the row rests. 当前序号 points into 显示顺序, and a slide sets it through 切换到 before the scene follows
 * in 同步场景系列. Unboxing pauses the scene, and closing it leads to a fresh read and possibly to the
 * next replay.
 */
import { 创建元素, 块, 应用样式, 组件基类 } from '../../../toolkit/base';
import { 全部系列, type 系列目录 } from '../../../toolkit/contracts/collectibles';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语 } from '../../../toolkit/texts';
import { 读取记忆列表 } from '../../shell/data/memories';
import { 读取最近护肤计划 } from '../../shell/data/plans';
import type { 页面生命周期 } from '../../shell/frame/page-element';
import { 创建顶栏 } from '../../shell/kit/controls';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 减弱动效中 } from '../../shell/layers/motion';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 显示用到才教气泡 } from '../../shell/practice/tips';
import { 设置教程标记 } from '../../shell/session/mark-sync';
import { 打开拆盒层, type 拆盒参数, 拆盒后续, type 拆盒结局 } from '../boxes/chain';
import { 教学标记 } from '../boxes/home-questions';
import { 送盒层参数 } from '../boxes/layer-progress';
import { type 层视图, 当前盒层参数 } from '../boxes/reconcile';
import { 看过的绒豆 } from '../boxes/requests';
import { 上次的盲盒状态, 取可拆送盒数, 读取盲盒状态 } from '../boxes/status';
import { 翻译固定文案 } from '../boxes/texts';
import { 夹 } from '../scene/math';
import { 绒豆台词样式, 绒豆台词气泡 } from '../unbox/speech-bubble';
import { 展柜操作栏 } from './action-bar';
import { 气泡样式 } from './bubbles/bubbles';
import { 创建滑动指示 } from './indicator';
import { 正中画框, 计算布局 } from './layout';
import { 展柜动效 } from './motion';
import { 展柜没协议提示 } from './no-plan-hint';
import { 取展柜图层, 展厅图 } from './pictures';
import { 展柜三维 } from './scene-life';
import { 展柜系列同步器 } from './series-sync';
import { 找补播绒豆, 排显示顺序, 最新开出, 系列已收集, type 页面盲盒状态 } from './state';
import { 展柜样式 } from './style';
import { 展柜舞台视图 } from './view';

const 断签台词 = { 少了机会: '绒豆台词少了机会', 重新包回去: '绒豆台词重新包回去' } as const;

const 一层 = (类名: string) => 创建元素('div', { className: 类名 });

/** 一个系列一个柜子。柜子都是图；只有正中的那一个里面，玩偶是活的。 */
export class 展柜组件 extends 组件基类 implements 页面生命周期 {
  private readonly 导航: Pick<页面上下文, '返回' | '打开'>;
  private readonly 用户id: string;
  private readonly 减少动态 = 减弱动效中();
  private 已激活 = true;
  private 状态: 页面盲盒状态 = { 类型: 有远端服务 ? '读取中' : '没有服务' };
  /**
   * Goes up with each read, so an answer can tell whether a newer one has started.
   */
  private 状态序号 = 0;
  private 层视图: 层视图 | null = null;
  private 协议状态: '有' | '无' | undefined;
  private 协议状态序号 = 0;
  private 显示顺序: readonly 系列目录[] = 全部系列;
  private 当前序号 = 0;
  /**
   * Highest 最新开出 seen so far; a larger one brings the first cabinet forward.
   */
  private 已见最新开出 = 0;
  private 柜缩放 = 0.3;
  private 画布显示中 = false;
  /** 只看一眼就走的人，不必下载别的柜子的玩偶。 */
  private 翻过柜子 = false;
  private 拆盒中 = false;
  /** 关掉了的，等人离开过再回来才又演：没读全时隔几秒就重读，不能每次都弹出来。 */
  private 允许补播 = true;
  /**
   * Kept so that 后台刷新 can wait for the scene switch it caused.
   */
  private 换场景: Promise<void> | undefined;

  private readonly 页面 = 一层('展柜页');
  private readonly 标题栏 = 创建元素('header', { className: '标题栏' });
  private readonly 系列名 = 创建元素('p', { className: '系列名', ariaLive: 'polite' });
  private readonly 展厅图 = 创建元素('img', { className: '展厅图', alt: '', draggable: false });
  private readonly 环境光 = 一层('铺满');
  private readonly 暗幕 = 一层('铺满 暗幕');
  private readonly 视口 = 一层('视口');
  private readonly 气泡层 = 一层('气泡层');
  private readonly 舞台视图组 = 全部系列.map((系列) => new 展柜舞台视图(系列));
  private readonly 顶灯组 = 全部系列.map(({ id }) =>
    块('顶灯', 创建元素('img', { src: 取展柜图层(id).灯光, alt: '', draggable: false })),
  );
  private readonly 台词 = 绒豆台词气泡();
  private readonly 指示 = 创建滑动指示(全部系列.length, (方向) => this.切换系列(this.当前序号 + 方向));
  private readonly 操作栏 = new 展柜操作栏({ 重试: () => void this.刷新状态(), 去拆盒: () => this.点击去拆盒() });
  private readonly 没协议提示 = new 展柜没协议提示(() => this.导航.打开('protocol'));
  private readonly 三维 = new 展柜三维({
    气泡层: this.气泡层,
    没协议提示: this.没协议提示,
    减少动态: this.减少动态,
    取柜缩放: () => this.柜缩放,
    平面了: (平面) => this.页面.toggleAttribute('data-平面', 平面),
    // 同步场景系列 does nothing without a scene, so the calls made before this point are made up for
    // here.
    起来了: (场景) => {
      场景.跳转.设置下一跳来源((系列id) => this.下一跳(系列id));
      场景.跳转.设置结束回调(() => this.同步场景系列());
      场景.监听低配变化((低配) => this.页面.toggleAttribute('data-低配', 低配));
      this.同步场景系列();
    },
  });
  private readonly 延后任务: 展柜系列同步器 = new 展柜系列同步器({
    取当前系列id: () => this.当前系列id(),
    已停稳: () => this.动效.已停稳,
    同步场景: () => this.同步场景系列(),
    无手势: () => !this.动效.滑动.按住中,
    预载相邻: () => this.预载相邻系列(),
  });
  private readonly 动效: 展柜动效 = new 展柜动效({
    视图组: this.舞台视图组,
    顶灯组: this.顶灯组,
    环境光: this.环境光,
    展厅图: this.展厅图,
    暗幕: this.暗幕,
    视口: this.视口,
    减少动态: this.减少动态,
    可运行: () => this.已激活 && this.isConnected,
    取显示顺序: () => this.显示顺序,
    取当前序号: () => this.当前序号,
    到达目标: (序号) => this.切换到(序号),
    稳定状态变了: () => {
      this.同步气泡层();
      if (this.动效.已停稳) this.延后任务.停稳了();
      else this.延后任务.开始动了();
    },
    开始拖动: () => this.台词.收起(),
    近页变了: (序号) => this.同步指示(序号),
    摆放没协议: (...位置) => this.没协议提示.摆放没协议(...位置),
  });

  static {
    组件基类.注册组件('vorbel-collection-cabinet', 展柜组件);
  }

  constructor(导航: Pick<页面上下文, '返回' | '打开'>, 用户id: string) {
    super();
    this.导航 = 导航;
    this.用户id = 用户id;
    this.组装页面();
  }

  当页面激活(): void {
    const 刚回来 = !this.已激活;
    this.已激活 = true;
    this.同步运行状态();
    // The first activation after construction is not a return, since 已激活 starts as true; 当加载时
    // plays that opening.
    if (刚回来) {
      this.允许补播 = true;
      this.动效.开始开场();
    }
    this.展柜教学();
  }

  当页面停用(): void {
    this.已激活 = false;
    this.同步运行状态();
  }

  async 后台刷新(): Promise<void> {
    await Promise.all([this.刷新状态(true), this.刷新记忆(), this.刷新协议状态(), this.三维.启动三维(this.渲染信号)]);
    await this.换场景;
  }

  protected override 当加载时(): void {
    const 样式 = 创建元素('style', { textContent: 绒豆台词样式 + 气泡样式 + 展柜样式 });
    this.shadow.append(创建页面通用样式(), 样式, this.页面);
    const 换展厅 = () => {
      // An earlier picture may have failed and hidden the image, so each theme change shows it
      // again.
      this.展厅图.hidden = false;
      this.展厅图.src = 展厅图(document.documentElement.dataset.theme === 'dark');
    };
    换展厅();
    const 主题观察器 = new MutationObserver(换展厅);
    主题观察器.observe(document.documentElement, { attributeFilter: ['data-theme'] });
    this.注册观察器(主题观察器);
    const 尺寸观察器 = new ResizeObserver(() => this.更新布局());
    // The bar is watched too because its height goes into 计算布局.
    for (const 元素 of [this.页面, this.操作栏.元素]) 尺寸观察器.observe(元素);
    this.注册观察器(尺寸观察器);
    const 前后台变了 = () => {
      // Coming back from the background counts as a return, just like 当页面激活.
      this.允许补播 ||= !document.hidden;
      this.同步运行状态();
    };
    document.addEventListener('visibilitychange', 前后台变了, { signal: this.渲染信号 });
    this.注册清理(() => {
      this.延后任务.取消全部();
      this.三维.销毁场景();
      this.台词.清理();
      this.动效.停止帧();
    });
    // The layout has to be set before the opening starts, or the motion would begin with its
    // default sizes.
    this.更新布局();
    this.同步指示();
    this.动效.开始开场();
    // 不等它们：柜子先出来。
    void Promise.all([this.刷新状态(), this.三维.启动三维(this.渲染信号), this.刷新协议状态()])
      .then(() => this.刷新记忆())
      .then(() => this.展柜教学());
  }

  private 组装页面(): void {
    this.展厅图.addEventListener('error', () => {
      this.展厅图.hidden = true;
    });
    for (const 视图 of this.舞台视图组) {
      视图.设置剪影点击回调((文字) => this.台词.说(文字, false));
      this.视口.append(视图.根);
    }
    this.标题栏.append(创建顶栏({ 标题: 双语('展柜', 'Cabinet'), 返回: () => this.导航.返回() }), this.系列名);
    const 滑动提示 = 创建元素('p', { className: '滑动提示', children: 翻译固定文案('展柜滑动提示') });
    this.页面.append(
      创建元素('div', { className: '铺满', children: this.展厅图 }),
      this.环境光,
      this.暗幕,
      this.标题栏,
      this.视口,
      创建元素('div', { className: '铺满', children: this.顶灯组 }),
      this.气泡层,
      this.没协议提示.层,
      this.台词.元素,
      提示停在上面(创建元素('div', { className: '页脚', children: [this.指示.元素, 滑动提示, this.操作栏.元素] })),
    );
  }

  /**
   * Before the first answer 协议状态 is undefined and counts as having a plan, so the hints do not
   * flash up.
   */
  private 没有协议(): boolean {
    return this.协议状态 === '无';
  }

  private 当前系列id(): string {
    const 系列 = this.显示顺序[this.当前序号];
    if (!系列) throw new Error(`展柜系列序号无效: ${this.当前序号}`);
    return 系列.id;
  }

  private 系列视图(系列id: string): 展柜舞台视图 {
    return this.舞台视图组[全部系列.findIndex(({ id }) => id === 系列id)] as 展柜舞台视图;
  }

  private 展柜教学(): void {
    if (!有远端服务 || !this.已激活 || !this.isConnected) return;
    // 亲眼看见伙伴住在这里了，首页不用再说。
    if (最新开出(this.状态) > 0) 设置教程标记(this.用户id, 教学标记.展柜教学);
    const 标题 = 双语('伙伴们都住在这里', 'Your figures live here');
    const 说明 = 双语(
      '盲盒开出的伙伴会搬进自己系列的柜子。盖布揭开以后，点一点剪影，猜猜下一个是谁。',
      'Everyone you unbox moves in here. Once the cloth is off, tap a silhouette for a hint.',
    );
    显示用到才教气泡(this.shadow, [{ 功能: 'cabinet', 目标: this.教学目标(), 标题, 说明 }], { 排队: true });
  }

  private 教学目标(): HTMLElement {
    // 画布容器比柜子大出一圈，小屏上圈不下；圈它里面玩偶住的那一块。
    const { 玻璃 } = this.系列视图(this.当前系列id());
    return 玻璃.offsetWidth > 0 ? 玻璃 : this.视口;
  }

  /**
   * Reads the box status and shows it. The last known status fills the screen while the first read
   * runs; a failure never replaces a good status, and an outdated answer is used only as long as
   * no good one is shown.
   */
  private async 刷新状态(后台 = false): Promise<void> {
    if (!有远端服务) return this.应用状态();
    const 序号 = ++this.状态序号;
    const 上次的 = this.状态.类型 === '读取中' && 上次的盲盒状态();
    if (上次的) {
      this.状态 = 上次的;
      this.层视图 = 上次的.层视图;
      this.应用状态();
    }
    try {
      const { 层视图, ...状态 } = await 读取盲盒状态({ 安静: 后台 });
      // 断签只在对账的那一次有，哪怕这个回答已经过时。
      const 事件 = 层视图?.事件.类型 ?? '无';
      if (事件 !== '无' && this.isConnected) this.台词.说(翻译固定文案(断签台词[事件]), true);
      // 网慢的时候，这一次还没读完就又重读了：还什么都没有，先到的就先用。
      if (序号 !== this.状态序号 && this.状态.类型 === '正常') return;
      this.状态 = 状态;
      this.层视图 = 层视图;
    } catch (错误) {
      if (序号 !== this.状态序号) return;
      void this.log.warn('展柜状态读取失败', 错误);
      if (this.状态.类型 !== '正常') this.状态 = { 类型: '读取失败' };
      说没读全(this);
    }
    this.应用状态();
    this.检查补播();
  }

  private async 刷新协议状态(): Promise<void> {
    // 没有服务就做不了计划，也就不劝人去做。
    if (!有远端服务) return;
    const 序号 = ++this.协议状态序号;
    try {
      const 协议状态 = (await 读取最近护肤计划(1)).length > 0 ? '有' : '无';
      if (序号 !== this.协议状态序号 || 协议状态 === this.协议状态) return;
      this.协议状态 = 协议状态;
    } catch (错误) {
      void this.log.warn('展柜读取协议状态失败', 错误);
      return 说没读全(this);
    }
    this.应用状态();
  }

  /**
   * A failure leaves the earlier memories in place and is only logged, since a bubble can do
   * without them.
   */
  private async 刷新记忆(): Promise<void> {
    if (!有远端服务 || !this.isConnected) return;
    try {
      const 记忆们 = await 读取记忆列表();
      this.三维.设置记忆(记忆们.map(({ content, category }) => ({ 内容: content, 分类: category ?? '' })));
    } catch (错误) {
      void this.log.warn('展柜记忆气泡读取失败', 错误);
    }
  }

  /**
   * Brings the whole page in line with 状态 and 协议状态. Covers, bar and hints change at once; order,
   * indicator and scene wait until no finger is down and nothing slides.
   */
  private 应用状态(): void {
    if (!this.isConnected) return;
    const 没有协议 = this.没有协议();
    for (const { id } of 全部系列) {
      const [视图, 已收集] = [this.系列视图(id), 系列已收集(this.状态, id)];
      视图.设置已收集(已收集);
      // Without a plan every cabinet is covered. Otherwise only a good status can cover one, so
      // loading or a failed read does not look like an empty cabinet.
      视图.设置盖布(没有协议 || (this.状态.类型 === '正常' && 已收集.length === 0));
    }
    this.操作栏.更新(this.状态, this.层视图);
    this.操作栏.设置隐藏盲盒(没有协议);
    this.没协议提示.同步兜底(没有协议);
    this.页面.toggleAttribute('data-没协议', 没有协议);
    // Must follow 同步兜底: the repaint places the hints, and a hidden hint layer is skipped.
    this.更新布局();
    this.动效.不在滑时(() => {
      this.更新显示顺序();
      this.同步指示();
      this.同步场景系列();
    });
  }

  /** 有了新玩偶就去看它；不然还看着原来的柜子，不管它排到了第几个。 */
  private 更新显示顺序(): void {
    const [原来的, 最新] = [this.当前系列id(), 最新开出(this.状态)];
    this.显示顺序 = 排显示顺序(this.状态);
    this.当前序号 = 最新 > this.已见最新开出 ? 0 : this.显示顺序.findIndex(({ id }) => id === 原来的);
    // The maximum keeps an answer with fewer figures from making an old one count as new later.
    this.已见最新开出 = Math.max(this.已见最新开出, 最新);
    this.动效.直接落到(this.当前序号);
  }

  private 更新布局(): void {
    const { clientWidth: 宽, clientHeight: 高 } = this.页面;
    // A page without size would give a meaningless scale, so the last layout stays.
    if (宽 === 0 || 高 === 0) return;
    const 布局 = 计算布局(宽, 高, this.标题栏.offsetTop, this.操作栏.元素.offsetHeight);
    this.柜缩放 = 布局.柜缩放;
    应用样式(this.页面, { '--舞台顶': `${布局.舞台顶}px`, '--缩放': 布局.缩放, '--柜缩放': 布局.柜缩放 });
    for (const 视图 of this.舞台视图组) 视图.设置排版缩放(布局.柜缩放);
    for (const 层 of [this.气泡层, this.没协议提示.层]) 应用样式(层, 正中画框(布局));
    应用样式(this.展厅图, { width: `${布局.背景宽}px`, height: `${高}px` });
    this.三维.场景?.设置画面比例(布局.柜缩放);
    this.动效.设置布局(布局);
    this.三维.气泡?.更新位置();
  }

  /** 拖着的时候指的是离得最近的柜子，不是当前的。 */
  private 同步指示(指示序号 = this.当前序号): void {
    const 系列 = this.显示顺序[指示序号];
    if (!系列) return;
    this.指示.指向(指示序号);
    for (const { id } of 全部系列) this.系列视图(id).根.ariaHidden = String(id !== 系列.id);
    const 已收集 = 系列已收集(this.状态, 系列.id);
    const 几只 = 系列.绒豆.filter(({ id }) => 已收集.includes(id)).length;
    const [名字, 进度] = [
      双语(系列.中文名, 系列.英文名),
      this.状态.类型 === '正常' ? `${几只} / ${系列.绒豆.length}` : '',
    ];
    // 系列名 is a polite live region, so rewriting the same text could make a screen reader repeat
    // it.
    if (this.系列名.textContent !== 名字 + 进度) this.系列名.replaceChildren(名字, 创建元素('b', { children: 进度 }));
  }

  private 切换系列(序号: number): void {
    this.动效.跳转(夹(序号, 0, this.显示顺序.length - 1));
  }

  private 切换到(序号: number): void {
    // Springing back to the same cabinet does not count as browsing, so no neighbours are loaded
    // for it.
    this.翻过柜子 ||= 序号 !== this.当前序号;
    this.当前序号 = 序号;
    this.同步指示();
    this.延后任务.目标定了();
    if (this.没有协议()) this.三维.场景?.跳转.请求();
  }

  /** 白绒豆从这个柜子朝当前的柜子再跳一个。 */
  private 下一跳(系列id: string) {
    const 在 = this.显示顺序.findIndex(({ id }) => id === 系列id);
    // Moves one place toward the target: from 0 with 当前序号 3 it names cabinet 1, then 2, then 3.
    // Arrived or unknown gives undefined.
    const 去 = 在 < 0 || 在 === this.当前序号 ? undefined : this.显示顺序[在 + Math.sign(this.当前序号 - 在)];
    return 去 && { 系列id: 去.id, 画布容器: this.系列视图(去.id).画布容器 };
  }

  /**
   * Brings the 3D scene to the cabinet in front, or takes its canvas away. It is called when the
   * scene appears, when a new status lands and after the white figure's hops, so it must stand
   * repeated calls for the same series.
   */
  private 同步场景系列(): void {
    const { 场景 } = this.三维;
    if (!场景) return;
    const id = this.当前系列id();
    const 已收集 = 系列已收集(this.状态, id);
    // 上一个柜子里的话不带过来。
    if (id !== this.延后任务.已同步系列id) this.三维.气泡?.暂停();
    // Set only after the comparison above, or a change of series would go unnoticed.
    this.延后任务.已同步(id);
    // The canvas is needed for collected figures; the first cabinet and the state without a plan
    // get it even when empty.
    this.画布显示中 = 已收集.length > 0 || this.当前序号 === 0 || this.没有协议();
    if (this.画布显示中) {
      场景.设置允许进柜(已收集.length > 0);
      场景.设置没有协议(this.没有协议());
      this.换场景 = 场景.准备后切换(id, 已收集, this.系列视图(id).画布容器).then(
        () => {
          if (this.三维.场景 !== 场景) return;
          if (场景.缺模型) 说没读全(this);
          this.同步气泡层();
          this.延后任务.安排预载();
        },
        (错误: unknown) => {
          void this.log.warn('展柜绒豆加载失败', 错误);
          说没读全(this);
        },
      );
    } else 场景.移除画布();
    this.同步气泡层();
    this.同步运行状态();
  }

  private 预载相邻系列(): void {
    if (!this.翻过柜子) return;
    const 离得 = (系列: 系列目录) => Math.abs(this.显示顺序.indexOf(系列) - this.当前序号);
    // The nearest is the current cabinet itself at distance 0, so slice(1) drops it.
    const 从近到远 = [...this.显示顺序].sort((甲, 乙) => 离得(甲) - 离得(乙)).slice(1);
    this.三维.场景?.预载(从近到远.map(({ id }) => [id, 系列已收集(this.状态, id)]));
  }

  private 同步运行状态(): void {
    // The scene runs only when it can be seen; the motion loop needs just an active page, because
    // the cabinets slide as pictures without a canvas too.
    const 运行 = this.已激活 && !this.拆盒中 && this.画布显示中 && !document.hidden;
    if (this.已激活) this.动效.请求帧();
    else this.动效.停止帧();
    this.三维.运行(运行, !this.没有协议());
  }

  /** 画布还留在上一个柜子里的时候，这里也没有人说话。 */
  private 气泡应隐藏(): boolean {
    // Without a scene the left side is undefined, so the bubbles stay hidden.
    const 画布在眼前 = this.三维.场景?.获得画布().parentElement === this.系列视图(this.当前系列id()).画布容器;
    return !画布在眼前 || !this.动效.已停稳 || this.动效.滑动.拖动中;
  }

  private 同步气泡层(): void {
    this.气泡层.hidden = this.气泡应隐藏();
    this.三维.气泡?.更新位置();
  }

  private 点击去拆盒(): void {
    if (this.状态.类型 !== '正常') return;
    // Gift boxes come before the numbered box and use 盒号 0.
    const 剩余 = 取可拆送盒数(this.状态.状态);
    if (剩余 > 0) void this.打开拆盒({ 盒号: 0, 层: 送盒层参数(), 送的盒子: { 剩余 } });
    else if (this.层视图)
      void this.打开拆盒({ 盒号: this.层视图.进度.盒号, 层: 当前盒层参数(this.用户id, this.层视图) });
  }

  /**
   * Opens the reveal of a figure not yet seen, unless the page is inactive, a box is open or the
   * user closed the last one.
   */
  private 检查补播(): void {
    const 绒豆 = this.允许补播 && this.已激活 && !this.拆盒中 && 找补播绒豆(this.状态, 看过的绒豆);
    if (!绒豆) return;
    this.允许补播 = false;
    void this.打开拆盒({ 盒号: 绒豆.boxNumber ?? 0, 补播绒豆: 绒豆 });
  }

  private async 打开拆盒(哪个: Pick<拆盒参数, '盒号'> & Partial<拆盒参数>): Promise<void> {
    if (this.拆盒中) return;
    // Set before the await, so a second tap in the meantime returns at once.
    this.设置拆盒中(true);
    const 参数 = { 用户id: this.用户id, 补播绒豆: null, 层: null, 送的盒子: null, ...哪个 };
    const 打开了 = await 打开拆盒层(this.shadow, 参数, (结局, 关上) => {
      // Finishing one allows the next to follow; closing blocks replays until the user comes back.
      this.允许补播 = 结局.类型 === '完成';
      关上(false, () => void this.拆盒关上了(结局).catch((错误: unknown) => this.log.warn('拆盒后刷新展柜失败', 错误)));
    });
    // When the layer did not open, the flag is released here so the scene can run again.
    if (!打开了) this.设置拆盒中(false);
  }

  private 设置拆盒中(拆盒中: boolean): void {
    this.拆盒中 = 拆盒中;
    this.同步运行状态();
  }

  private async 拆盒关上了(结局: 拆盒结局): Promise<void> {
    // Released before the read, because 检查补播 at its end refuses while a box is open.
    this.设置拆盒中(false);
    if (结局.类型 === '完成') {
      if (结局.穿上) this.导航.返回();
      拆盒后续();
    }
    await this.刷新状态();
    // Only after the read can 状态 hold the new figure, so the jump to the first cabinet comes last.
    if (结局.类型 === '完成') this.跳到最新绒豆的系列();
  }

  private 跳到最新绒豆的系列(): void {
    if (this.状态.类型 === '正常' && this.状态.状态.figures.length > 0 && this.当前序号 !== 0) this.切换系列(0);
  }
}
