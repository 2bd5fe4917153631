/*
 * Keeps the signed-in screen in step with the router's current record. Main-tab pages are built
 * once, hidden rather than removed, and share one scrolling element, so their positions are saved
 * on leaving and restored on return. Other pages are shown in a layer above, keyed by the record's
 * identifier. 当前缓存页面 is the shared switch: it names the main page in view and is null while a flow
 * page covers it, which decides what gets reread or asked about failure. An environment must be
 * set before rendering, and clearing the cache drops the built pages.
 */
import { 创建元素, 应用样式, type 样式 } from '../../../toolkit/base';
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 应用布局 } from '../frame/app-layout';
import type { 底部导航栏 } from '../frame/bottom-bar';
import { 流程页面过渡层 } from '../frame/flow-layer';
import type { 页面环境 } from '../frame/page-element';
import { 停用页面, 激活页面 } from '../frame/page-element';
import { 取错误文字 } from '../kit/error-text';
import { 说没读全 } from '../kit/failure/incomplete';
import { 显示短提示 } from '../kit/toasts/short-toast';
import { 结束全部交互层 } from '../layers/interaction-layer';
import { 减弱动效中 } from '../layers/motion';
import type { 渲染方向 } from '../navigation/history-manager';
import { 构造页面 } from '../navigation/page-context';
import { type 主栏页面, 是主栏页面, type 页面名 } from '../navigation/page-ids';
import { 保留页面集, 替换页面, 获得当前记录, 获得界面桥, 路由返回, 重置路由 } from '../navigation/router';
import { 想放背景音乐 } from '../sound/music';
import { 按需页面 } from './lazy-page';
import type { 页面表 } from './page-table';

const 主页面区域外观 = {
  position: 'relative',
  inset: '',
  minHeight: '100%',
  pointerEvents: 'auto',
  visibility: 'visible',
} satisfies 样式;

/** 登录后的屏幕：四个留着不拆的主页，和盖在它们上面的流程页。 */
export class 页面宿主 {
  当前页面: 页面名 = 'home';
  private readonly 框架: 应用布局;
  private readonly 底部导航: 底部导航栏;
  private readonly 页面表: 页面表;
  private readonly 流程页面过渡: 流程页面过渡层;
  private readonly 主页面区域 = 创建元素('div', { style: 主页面区域外观 });
  private readonly 页面区域 = 创建元素('div', {
    style: { position: 'relative', minHeight: '100%' },
    children: this.主页面区域,
  });
  private readonly 主页面缓存 = new Map<主栏页面, 按需页面>();
  private readonly 页面滚动位置 = new Map<主栏页面, number>();
  private 当前缓存页面: 主栏页面 | null = null;
  private 环境: 页面环境 | null = null;

  constructor(影子: ShadowRoot, 框架: 应用布局, 底部导航: 底部导航栏, 页面表: 页面表) {
    this.框架 = 框架;
    this.底部导航 = 底部导航;
    this.页面表 = 页面表;
    this.流程页面过渡 = new 流程页面过渡层(影子, 路由返回);
  }

  /** 没有人登录时什么页面也不显示。 */
  设置环境(环境: 页面环境 | null): void {
    // Pages already built keep the environment they were created with; only later builds and
    // refreshes use this one.
    this.环境 = 环境;
  }

  渲染页面(页面: 页面名, 方向: 渲染方向 = '替换'): void {
    if (!this.环境) return;
    const 记录 = 获得当前记录();
    // The router's record wins: a request for a different page is passed to it and draws nothing
    // in this call.
    if (记录.页面 !== 页面) return 替换页面(页面);
    this.当前页面 = 页面;
    想放背景音乐(页面 === 'guide');
    this.底部导航.设置展柜主题(页面 === 'cabinet');
    if (是主栏页面(页面)) {
      this.流程页面过渡.关闭();
      this.显示缓存页面(页面);
      return;
    }
    const 已有 = this.流程页面过渡.获得页面(记录.页面标识);
    if (已有) {
      this.显示流程页面(已有, 方向);
      // 显示流程页面 has already cleared 当前缓存页面, so this reread reaches the flow page and not the main
      // page beneath.
      this.重读眼前的().catch(() => 说没读全(已有));
    }
    this.流程页面过渡.保留(保留页面集(), 方向 === '返回');
    if (!已有) this.显示流程页面(this.建页面(页面), 方向);
  }

  /** 点底栏总是从头看起。 */
  导航回顶(页面: 主栏页面): void {
    // Storing 0 covers a page that is hidden now, since 显示缓存页面 applies the stored value when it
    // appears.
    this.页面滚动位置.set(页面, 0);
    if (页面 === this.当前缓存页面)
      this.框架.获得滚动元素().scrollTo({ top: 0, behavior: 减弱动效中() ? 'instant' : 'smooth' });
  }

  清空页面缓存(): void {
    重置路由();
    // 登录页上按返回键，和在首页上一样是退出应用。
    this.当前页面 = 'home';
    想放背景音乐(false);
    结束全部交互层();
    this.流程页面过渡.清理();
    const 当前 = this.当前缓存页面 && this.主页面缓存.get(this.当前缓存页面);
    if (当前) 停用页面(当前);
    this.当前缓存页面 = null;
    this.主页面缓存.clear();
    this.页面滚动位置.clear();
    this.主页面区域.replaceChildren();
    应用样式(this.主页面区域, 主页面区域外观);
  }

  清理(): void {
    this.流程页面过渡.清理();
  }

  private 显示缓存页面(页面: 主栏页面): void {
    this.准备已登录页面区域();
    const 缓存的 = this.主页面缓存.get(页面);
    // The page is already in view, so it is only activated again, without a scroll jump or a
    // reread.
    if (缓存的 && 页面 === this.当前缓存页面) {
      获得界面桥().设置活动宿主(缓存的);
      激活页面(缓存的);
      return;
    }
    // Must come before the pages are swapped, while the shared scroller still holds the old page's
    // position.
    this.离开缓存页面();
    应用样式(this.主页面区域, 主页面区域外观);
    // 要显示的那一页一下也不能藏：刚还给它的焦点会丢。
    for (const 元素 of this.主页面缓存.values()) 元素.hidden = 元素 !== 缓存的;
    const 元素 = 缓存的 ?? this.建页面(页面);
    if (!缓存的) {
      this.主页面缓存.set(页面, 元素);
      this.主页面区域.append(元素);
    }
    获得界面桥().设置活动宿主(元素);
    this.当前缓存页面 = 页面;
    this.框架.显示底部导航(this.底部导航, 页面);
    // Waits for the next frame so the swapped page can be laid out first. After a quick second
    // switch the check fails, and the late callback leaves the newer page's scroll alone.
    requestAnimationFrame(() => {
      if (this.当前缓存页面 === 页面) this.框架.获得滚动元素().scrollTop = this.页面滚动位置.get(页面) ?? 0;
    });
    if (缓存的) {
      激活页面(缓存的);
      void this.刷新缓存页面(缓存的);
    }
  }

  /** 请正看着的那一页悄悄重读，不论是主页还是流程页；没读到就抛出。 */
  async 重读眼前的(): Promise<void> {
    if (this.环境) await this.眼前的()?.后台刷新(this.环境.用户);
  }

  /** 眼前的一页没打开，它自己在说为什么。 */
  没打开(): boolean {
    return this.眼前的()?.没打开 ?? false;
  }

  private 眼前的(): 按需页面 | null {
    const 页面 = this.当前缓存页面
      ? this.主页面缓存.get(this.当前缓存页面)
      : this.流程页面过渡.获得页面(获得当前记录().页面标识);
    return 页面 instanceof 按需页面 ? 页面 : null;
  }

  private async 刷新缓存页面(元素: 按需页面): Promise<void> {
    if (!this.环境) return;
    try {
      await 元素.后台刷新(this.环境.用户);
    } catch (错误) {
      if (!元素.isConnected || 是中止错误(错误)) return;
      显示短提示(取错误文字(错误, 翻译固定文案('页面刷新失败，请重试')));
      说没读全(元素);
    }
  }

  private 显示流程页面(元素: HTMLElement, 方向: 渲染方向): void {
    this.准备已登录页面区域();
    this.离开缓存页面();
    获得界面桥().设置活动宿主(元素);
    const 是聊天 = this.当前页面 === 'chat';
    const 标签 = 是聊天 ? 双语('与 Mirvo 聊天', 'Chat with Mirvo') : 翻译固定文案('详情页面');
    this.流程页面过渡.显示(元素, 标签, 获得当前记录().页面标识, 方向, 是聊天);
  }

  private 离开缓存页面(): void {
    // A second call in a row stops here, so moving from one flow page to another cannot overwrite
    // the saved position.
    if (this.当前缓存页面 === null) return;
    this.页面滚动位置.set(this.当前缓存页面, this.框架.获得滚动元素().scrollTop);
    const 元素 = this.主页面缓存.get(this.当前缓存页面);
    this.当前缓存页面 = null;
    if (元素) 停用页面(元素);
  }

  private 准备已登录页面区域(): void {
    const { 内容区域 } = this.框架;
    // Skipping the replacement when the area is already mounted avoids detaching its pages.
    if (this.页面区域.parentNode !== 内容区域) 内容区域.replaceChildren(this.页面区域);
  }

  private 建页面(页面: 页面名): 按需页面 {
    const { 环境 } = this;
    if (!环境) throw new Error('登录已失效');
    const { 种类, 载入 } = this.页面表[页面];
    return 构造页面({
      种类,
      // 载入 is called inside the function, so a retry in 按需页面 runs it again with the same context
      // and environment.
      创建内容: (上下文) => new 按需页面(async () => (await 载入())(上下文, 环境)),
    });
  }
}
