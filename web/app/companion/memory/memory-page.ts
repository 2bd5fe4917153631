/*
 * Shows long-term memories as planets or as a list of thoughts, and handles adding, emphasising
 * and deleting them. 后台刷新 loads the data and numbers each load, so a late answer is dropped. 渲染
 * filters the list through 删除 and hands each area to 画, which rebuilds only those whose inputs
 * changed. Until there is data a waiting area stands in, and 显示 swaps it once for the main column.
 */
import { 创建元素, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts/pair';
import { 手动添加记忆, 读取上次的记忆, 读取记忆列表, 重点记住记忆, type 长期记忆 } from '../../shell/data/memories';
import { 读取用户档案 } from '../../shell/data/profiles';
import type { 页面生命周期 } from '../../shell/frame/page-element';
import { 新版页面样式 } from '../../shell/kit/card-page-style';
import { 创建顶栏 } from '../../shell/kit/controls';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 创建加载失败视图 } from '../../shell/kit/failure/load-error-view';
import { 焦点保管 } from '../../shell/kit/focus-keeper';
import { 创建加载中视图 } from '../../shell/kit/loading-view';
import { 页面基类 } from '../../shell/kit/page-base';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 减弱动效中, 等待动画 } from '../../shell/layers/motion';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 有人停在 } from '../actions/held-clock';
import { 订阅记忆变化 } from '../memory-changes';
import { 创建撤销提示, 创建记忆陪伴区, 创建记忆页眉, type 记忆视图, 设置记忆页布局 } from './blocks';
import { 记忆删除 } from './deletions';
import { 安装拖动删除, type 拖动删除 } from './drag-delete';
import { 打开记忆详情, 新增记忆表单 } from './forms';
import { 邀请记忆练习 } from './practice-invitation';
import { 记忆页样式 } from './style';
import { 翻译固定文案 } from './texts';
import { 创建思绪视图 } from './thoughts';
import { 创建记忆宇宙视图, type 记忆槽位 } from './universe';

const 头像最多等 = 500;

/** Mirvo 记得的事：看得到，也删得掉。 */
export class 记忆页 extends 页面基类 implements 页面生命周期 {
  private readonly 导航: 页面上下文;
  private readonly 用户id: string | undefined;
  private 视图: 记忆视图;
  /** 还没读到过，就是 undefined。 */
  private 记忆组: 长期记忆[] | undefined;
  private 头像地址: string | null | undefined;
  private 提示 = 有远端服务 ? '' : 双语('这个版本里还用不了记忆', 'Memories are not available in this version');
  /**
   * Raised by each load and on unload; a result carrying an older number is stale.
   */
  private 加载序号 = 0;
  private 页面激活 = true;

  private readonly 记忆槽位: 记忆槽位 = new Map();
  private readonly 新增表单 = new 新增记忆表单();
  private readonly 焦点 = new 焦点保管(this.shadow);
  private readonly 删除: 记忆删除;
  private 拖删: 拖动删除 | undefined;
  private readonly 等待处 = 创建元素('div', { className: 'memory-waiting' });
  private readonly 视图处 = 创建元素('div', { className: 'memory-view' });
  private readonly 陪伴处 = 创建元素('div');
  private readonly 提示处 = 创建元素('div', { className: 'memory-undo-slot' });
  /** 各处上次是照什么画的：没变就不动，正拖着的星球和焦点都还在。 */
  private readonly 画过的 = new Map<HTMLElement, string>();

  static {
    组件基类.注册组件('vorbel-memory-page', 记忆页);
  }

  constructor(导航?: 页面上下文, 视图: 记忆视图 = 'universe', 用户id?: string) {
    super();
    this.导航 = 要求组件构造参数(导航, '记忆页');
    this.视图 = 视图;
    this.用户id = 用户id;
    // Redraws even while the page is inactive, but answers true only when it is both attached and
    // active.
    const 变了 = () => {
      if (this.isConnected) this.渲染();
      return this.isConnected && this.页面激活;
    };
    this.删除 = new 记忆删除(用户id ?? '', 变了, () => 有人停在(this.提示处));
  }

  当页面激活(): void {
    this.页面激活 = true;
    for (const 动画 of this.星球的动画()) 动画.play();
  }

  当页面停用(): void {
    this.页面激活 = false;
    for (const 动画 of this.星球的动画()) 动画.pause();
  }

  /** 读不到就留着已经显示的，并且抛出。头像来得慢就后到，不让记忆等它。 */
  async 后台刷新(): Promise<void> {
    // If load 1 is still waiting when load 2 starts, the counter reads 2, so load 1 finds 1 !== 2
    // and leaves the page alone.
    const 序号 = ++this.加载序号;
    const 头像到了 = 读取用户档案().then((档案) => {
      if (序号 === this.加载序号) this.头像地址 = 档案?.avatarUrl;
    });
    // The promise is awaited again at the end, but a failed list throws before that point. This
    // handler keeps an avatar failure from surfacing as an unhandled rejection then.
    头像到了.catch(() => undefined);
    try {
      const 记忆组 = 有远端服务 ? await 读取记忆列表() : [];
      // An avatar failure is ignored here so that it cannot hold back the memories.
      await 最多等(头像到了, 头像最多等).catch(() => undefined);
      if (序号 !== this.加载序号) return;
      this.记忆组 = 记忆组;
    } catch (错误) {
      // A stale failure ends quietly, because a newer load now decides what is shown.
      if (序号 !== this.加载序号) return;
      if (this.记忆组) void this.log.warn('记忆页刷新失败，保留已显示内容', 错误);
      // 人可能正按着失败画面上的按钮。
      else if (!this.等待处.querySelector('[role="alert"]')) {
        this.显示等待(创建加载失败视图(错误, () => this.后台刷新()));
      }
      throw 错误;
    }
    this.显示();
    // Rejects if the avatar failed, so callers hear of it although the memories are already on
    // screen.
    await 头像到了;
    if (序号 === this.加载序号) this.渲染();
  }

  protected override 当加载时(): void {
    this.shadow.append(创建页面通用样式(), 新版页面样式(), this.等待处, 记忆页样式());
    // Memories kept from last time appear at once, while the refresh at the end of this method is
    // still under way.
    this.记忆组 = 读取上次的记忆() ?? undefined;
    if (this.记忆组) this.显示();
    else this.显示等待(创建加载中视图(翻译固定文案('正在整理长期记忆')));
    this.注册清理(
      订阅记忆变化(() => {
        // Changes that arrive while the page is inactive or hidden start no refresh.
        if (this.页面激活 && this.style.visibility !== 'hidden') void this.刷新一下();
      }),
    );
    // 对话框关上时，打开它的那颗星球可能已经重画过了。
    const 观察器 = new MutationObserver(() => this.焦点.还给());
    // Without subtree, only direct children of the shadow root count, so redraws inside the main
    // column do not trigger it.
    观察器.observe(this.shadow, { childList: true });
    this.注册观察器(观察器);
    void this.刷新一下();
  }

  protected override 当卸载时(): void {
    // Makes loads still in flight stale, so they no longer touch the page.
    this.加载序号 += 1;
    this.拖删?.清理();
    this.删除.全部提交();
  }

  private 刷新一下(): Promise<void> {
    return this.后台刷新().catch(() => 说没读全(this));
  }

  private 星球的动画(): Animation[] {
    return this.视图处.firstElementChild?.getAnimations({ subtree: true }) ?? [];
  }

  private 显示等待(内容: HTMLElement): void {
    this.等待处.replaceChildren(创建顶栏({ 标题: 翻译固定文案('记忆'), 返回: () => this.导航.返回() }), 内容);
  }

  private 显示(): void {
    // The waiting area is connected only until 搭好主列 replaces it, so this also tells whether the
    // main column still has to be built.
    const 首次 = this.等待处.isConnected;
    if (首次) this.搭好主列();
    this.渲染();
    if (首次 && this.用户id && this.页面激活) 邀请记忆练习(this.shadow, this.用户id);
  }

  private 搭好主列(): void {
    const 主列 = this.准备页面();
    设置记忆页布局(主列);
    // Must be in place before the first 渲染: planets are bound through an optional call, which
    // would silently skip them if 拖删 were undefined.
    this.拖删 = 安装拖动删除(主列, ({ _id }) => this.删除.准备删除(_id));
    const 页眉 = 创建记忆页眉(
      this.视图,
      (视图) => void this.切换视图(视图),
      () => this.导航.打开('gear'),
      () => this.导航.返回(),
    );
    主列.append(页眉.页面, this.视图处, this.陪伴处, this.提示处);
    this.等待处.replaceWith(主列);
    // Forgets earlier signatures so that the next 渲染 fills all three areas.
    this.画过的.clear();
  }

  private async 切换视图(视图: 记忆视图): Promise<void> {
    if (视图 === this.视图) return;
    this.视图 = 视图;
    // Cancelling turns an earlier fade 'idle', which tells the call still waiting on it to stop
    // before it draws.
    for (const 动画 of this.视图处.getAnimations()) 动画.cancel();
    if (减弱动效中()) return this.渲染();
    const 淡出 = this.视图处.animate({ opacity: [1, 0] }, { duration: 120, fill: 'forwards' });
    await 等待动画(淡出);
    if (淡出.playState === 'idle' || !this.isConnected) return;
    this.渲染();
    // The fade holds opacity 0 through its forwards fill; left uncancelled, it would hide the view
    // again once the fade-in ends.
    淡出.cancel();
    this.视图处.animate({ opacity: [0, 1], transform: ['scale(0.97)', 'none'] }, { duration: 230, easing: 'ease-out' });
  }

  private 渲染(): void {
    const { 视图, 头像地址, 提示, 删除 } = this;
    const 全部 = 删除.还在的(this.记忆组 ?? []);
    const 看得见的 = 删除.看得见的(全部);
    // Focus and scroll position are read before drawing, because replacing the children loses
    // both.
    const 原有焦点 = this.shadow.activeElement;
    const 滚到了 = this.视图处.firstElementChild?.scrollTop ?? 0;

    if (视图 === 'universe') {
      this.画(this.视图处, [视图, 看得见的, 头像地址, 提示], () => this.创建记忆宇宙(看得见的));
    } else {
      this.画(this.视图处, [视图, 全部, 头像地址], () => 创建思绪视图(全部, 头像地址, (记忆) => this.看详情(记忆)));
      this.视图处.firstElementChild?.scrollTo(0, 滚到了);
    }
    const 添加 = () => {
      if (!有远端服务) return 警告提示(提示);
      // Reads the list at click time: this area is redrawn only when the count changes, so a
      // captured list could be old.
      return this.新增表单.打开(this.shadow, 删除.看得见的(this.记忆组 ?? []), (内容, 分类) => this.记下(内容, 分类));
    };
    this.画(this.陪伴处, 看得见的.length, () => 创建记忆陪伴区(看得见的.length, 添加));
    this.画(this.提示处, [删除.提示, 删除.能撤销], () =>
      删除.提示 ? 创建撤销提示(删除.提示, 删除.能撤销, () => 删除.撤销()).页面 : '',
    );
    // Newly drawn planets start moving by themselves, so an inactive page has to pause them again.
    if (!this.页面激活) this.当页面停用();

    // Goes on only if the focused element was removed by the redraw. With nothing focused the
    // value is undefined, and with the element still there it is true; both return.
    if (原有焦点?.isConnected !== false) return;
    this.焦点.还给();
    if (this.shadow.activeElement) return;
    (this.提示处.querySelector('button') ?? this.视图处.querySelector<HTMLElement>('.memory-pan-zoom'))?.focus();
  }

  /**
   * Compares inputs by their JSON text, so a memory changed in place still counts as new. In an
   * array undefined is written as null, so the two avatar states without a picture look alike, and
   * they also draw alike.
   */
  private 画(处: HTMLElement, 依据: unknown, 创建: () => Node | string): void {
    const 签名 = JSON.stringify(依据);
    if (this.画过的.get(处) === 签名) return;
    this.画过的.set(处, 签名);
    // 不停的动画会拽着旧星球不放。
    if (处 === this.视图处) for (const 动画 of this.星球的动画()) 动画.cancel();
    处.replaceChildren(创建());
  }

  private 创建记忆宇宙(记忆组: 长期记忆[]): HTMLElement {
    const 重点记住 = async (记忆: 长期记忆) => {
      await this.重点记住(记忆);
      this.提示 = 翻译固定文案('已重点记住');
      this.渲染();
    };
    return 创建记忆宇宙视图(记忆组, this.提示, 重点记住, this.头像地址, this.记忆槽位, (星球, 记忆) =>
      this.拖删?.绑定(星球, 记忆),
    );
  }

  private async 记下(内容: string, 分类: string): Promise<void> {
    const { 记忆组 = [], 删除 } = this;
    await 删除.删完同一句(内容, 记忆组);
    // The visible list is worked out after the wait above, so it reflects the deletion state at
    // that moment.
    await 手动添加记忆(内容, 分类, 删除.看得见的(记忆组));
    // Not awaited, so a slow or failed reload does not make a finished save look unfinished.
    void this.刷新一下();
  }

  private 看详情(记忆: 长期记忆): void {
    打开记忆详情(this.shadow, 记忆, {
      重点记住: () => this.重点记住(记忆),
      删除: () => this.删除.立即删除(记忆._id),
    });
  }

  private async 重点记住(记忆: 长期记忆): Promise<void> {
    await 重点记住记忆(记忆);
    // Raised only after the request went through. A missing weight counts as 1 and becomes 2; the
    // changed object also alters the signature in 画.
    记忆.weight = (记忆.weight ?? 1) + 1;
    this.渲染();
  }
}
