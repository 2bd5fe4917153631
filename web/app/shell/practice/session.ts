/*
 * Runs a scripted practice in a layer over the app: the script mounts a page and then awaits one
 * step after another, each a promise tied to a card. A step settles when the person does it,
 * presses the card's button, loses the target or leaves. One abort controller marks the end of the
 * session, and steps, listeners and late cleanups go by it. Leaving stops the guide, runs the
 * cleanups and emits the event that closes the layer. A script that fails while the session is
 * open leads to a failure page.
 */
import { css, 创建元素, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { 模态对话框变化事件, 获得最上层模态对话框 } from '../../../toolkit/overlay/modal-registry';
import { 滚动容器 } from '../../../toolkit/scroll-container';
import { 双语 } from '../../../toolkit/texts/pair';
import { 底部导航栏 } from '../frame/bottom-bar';
import { 创建卡片, 创建按钮 } from '../kit/controls';
import { 取错误文字 } from '../kit/error-text';
import { 输入框样式 } from '../kit/field-style';
import { 创建流程出口 } from '../kit/flow-page';
import { 安装长按手势 } from '../kit/long-press/gesture';
import { 创建页面通用样式 } from '../kit/page-style';
import { 创建等候绒豆 } from '../kit/waiting-mascot';
import { 播放单个入场动画 } from '../layers/entrance';
import { 关闭交互层, 打开交互层 } from '../layers/interaction-layer';
import { 交互层列表 } from '../layers/layer-records';
import { 教学们 } from '../layers/teaching';
import { 轻触再 } from '../native/haptics';
import type { 主栏页面 } from '../navigation/page-ids';
import { 练习指引 } from './guide';
import { 兜底跳过毫秒, 包含, type 练习指引画面 } from './scene';
import { 翻译固定文案 } from './texts';

export type 练习脚本 = (练习: 练习会话) => Promise<void>;

const 练习样式 = css`
  :host {
    position: relative;
    display: grid;
    grid-template: minmax(0, 1fr) auto / minmax(0, 1fr);
    height: 100dvh;
    background: var(--背景颜色);
    color: var(--文字颜色);
  }
  .practice-content {
    max-width: 480px;
    min-height: 100%;
    margin: 0 auto;
  }
  .practice-default {
    display: grid;
    align-content: start;
    gap: var(--间距-4);
    padding: calc(24px + var(--安全区顶部)) 20px calc(24px + var(--安全区底部));
  }
  ${输入框样式('.practice-default :is(input, textarea)')}
  .practice-note {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .practice-card {
    display: grid;
    gap: var(--间距-3);
    padding: 20px;
    border-radius: var(--圆角-大);
    background: var(--实色卡片背景);
  }
  .practice-card h2 {
    margin: 0;
    font-size: var(--字号-标题);
  }
  .practice-action {
    width: 100%;
    min-height: 48px;
  }
  /* 卡片一张接一张时，它不该在中间闪一下，也不该被多按的那一下碰到。 */
  [data-flow-exit] {
    margin: 4px 8px;
    animation: practice-exit 240ms 600ms backwards;
  }
  @keyframes practice-exit {
    from {
      opacity: 0;
      visibility: hidden;
    }
  }
  .practice-failure {
    margin-top: 28dvh;
    text-align: center;
  }
`;

const 已退出 = () => new Error('练习已退出');

/** 盖在应用上的一次练习；脚本用它摆出画面，再一步一步等人去做。结束时发出 `退出`。 */
export class 练习会话 extends 组件基类 {
  readonly 标题: string;
  /**
   * Scripts open their layers in here; being inside the session is what lets the exit follow them
   * and a failure close them.
   */
  readonly 宿主 = this.shadow;
  readonly 内容 = 创建元素('div', { className: 'practice-content practice-default' });
  readonly 指引: 练习指引;
  /**
   * Aborted once and never replaced, so a session that has ended cannot be started again.
   */
  readonly 中止 = new AbortController();
  /** 下一张自己没说步数的卡片用它。 */
  当前步数 = 0;
  private readonly 运行: 练习脚本;
  private readonly 导航 = new 底部导航栏();
  private readonly 导航区 = 创建元素('div', { inert: true, hidden: true });
  /** 没有卡片，或者卡片还在下面没滚到时，从这里走。 */
  private readonly 出口 = 创建流程出口(() => this.退出(), 翻译固定文案('退出教学'));
  private readonly 等候 = 创建等候绒豆(翻译固定文案('正在为你准备…'));
  private readonly 清理组: (() => void)[] = [];
  private 白绒豆名字 = '';
  private 可退出 = true;

  static {
    组件基类.注册组件('vorbel-practice-session', 练习会话);
  }

  constructor(标题 = '', 运行?: 练习脚本, 预览动效 = false) {
    super();
    this.标题 = 标题;
    this.运行 = 要求组件构造参数(运行, '练习会话');
    this.指引 = new 练习指引(
      this.shadow,
      () => this.退出(),
      预览动效,
      (画面) => {
        this.出口.hidden = 画面 !== null && !画面.内嵌;
      },
    );
  }

  页面(...元素们: HTMLElement[]): void {
    this.正式页面('practice-default', null, ...元素们);
  }

  正式页面(类名: string, 主栏: 主栏页面 | null, ...元素们: HTMLElement[]): void {
    this.等候.remove();
    this.内容.className = `practice-content ${类名}`;
    this.内容.style.setProperty('--主页面下内边距', '16px');
    this.导航区.hidden = !主栏;
    if (主栏) this.导航.设置当前页面(主栏);
    // 底栏一挂上就去问宠物的状态，所以用到才挂。
    if (主栏 && !this.导航.parentNode) this.导航区.append(this.导航);
    this.内容.replaceChildren(...元素们);
    for (const [序, 元素] of 元素们.entries()) {
      void 播放单个入场动画(元素, 元素 instanceof HTMLButtonElement ? 'btn' : 'card', 50 * 序);
    }
  }

  /** 不等人：卡片一直留到下一张，目标没了也不算出错。 */
  提示(画面: 练习指引画面): Promise<void> {
    return this.指引.展示(this.补全画面(画面));
  }

  /** 还没轮到的元素，先告诉读屏它们不能用。 */
  预锁(...元素们: HTMLElement[]): void {
    this.指引.预锁(元素们);
  }

  /** 目标原来的 onclick 被换掉，做完以后也不放回去。 */
  async 等操作(目标: HTMLElement, 标题: string, 说明: string, 步数 = 0, 卡片位置?: '上' | '下'): Promise<void> {
    this.当前步数 = 步数;
    await this.等一步({ 目标, 标题, 说明, 形式: '指引', 卡片位置 }, (做到了) => {
      目标.onclick = 做到了;
      return () => {
        目标.onclick = null;
      };
    });
  }

  async 讲解(
    目标: HTMLElement,
    标题: string,
    说明: string,
    行动 = 翻译固定文案('继续'),
    形式: 练习指引画面['形式'] = '指引',
    步数 = this.当前步数,
    其余: Partial<练习指引画面> = {},
  ): Promise<void> {
    this.当前步数 = 步数;
    // 其余 is spread last and can override what stands before it. A completion card goes out as step
    // 3 regardless of 步数.
    await this.等一步({ 目标, 标题, 说明, 行动, 形式, 允许目标操作: false, 步数: 形式 === '完成' ? 3 : 步数, ...其余 });
  }

  /** 跳过了答 false。 */
  等长按(目标: HTMLElement, 反馈元素: HTMLElement, 标题: string, 说明: string, 步数 = 0): Promise<boolean> {
    this.当前步数 = 步数;
    return this.等一步({ 目标, 标题, 说明, 形式: '指引', 只允许长按: true, 兜底跳过毫秒 }, (触发) => {
      // No cleanup is returned for the gesture. A trigger after the step has ended does nothing,
      // because 做完 ignores repeated calls.
      安装长按手势({ 元素: 目标, 反馈元素, 触发 });
    });
  }

  /** 选好了由脚本调用 `做到了`；跳过了答 false。 */
  等点选(
    目标: HTMLElement,
    标题: string,
    说明: string,
    步数: number,
    登记: (做到了: () => void) => void,
  ): Promise<boolean> {
    this.当前步数 = 步数;
    // void discards whatever 登记 returns, which would otherwise be run as the step's cleanup.
    return this.等一步({ 目标, 标题, 说明, 形式: '指引', 兜底跳过毫秒 }, (做到了) => void 登记(做到了));
  }

  漫画讲解(目标: HTMLElement, 标题: string, 说明: string, 行动: string): Promise<void> {
    return this.讲解(目标, 标题, 说明, 行动, '指引', this.当前步数, { 内嵌: true });
  }

  async 打字(输入框: HTMLInputElement | HTMLTextAreaElement, 文字: string): Promise<void> {
    const 等 = async (毫秒: number) => {
      // Throwing ends the script at this point, so it does not go on to later steps after the
      // guide has stopped waiting.
      if (!(await this.指引.等待(毫秒))) throw 已退出();
    };
    // Keeps the person's keys out while the text is written; assigning value still works. The
    // field stays read-only afterwards.
    输入框.readOnly = true;
    await 等(800);
    输入框.value = '';
    // Iterating a string gives whole code points, so an emoji is not split. Five characters take
    // 800 + 5 × 90 = 1250 ms; without motion the text arrives in one piece.
    for (const 一段 of this.指引.允许动效() ? 文字 : [文字]) {
      输入框.value += 一段;
      await 等(90);
    }
  }

  async 完成(目标: HTMLElement, 标题: string, 说明: string): Promise<void> {
    await this.讲解(目标, 标题, 说明, 翻译固定文案('我会了'), '完成');
    // Script code after this call still runs, but any further step is rejected at once.
    this.退出();
  }

  /** 已经结束了才登记的，当场就做。 */
  清理(动作: () => void): void {
    if (this.中止.signal.aborted) 动作();
    else this.清理组.push(动作);
  }

  退出(): void {
    // The exit button, the back key and a finished script can all end up here; the event goes out
    // only once.
    if (this.中止.signal.aborted) return;
    this.停止();
    this.派发事件('退出');
  }

  /** 只是卡片上没有退出按钮；返回键照样能走。 */
  禁止退出(): void {
    this.可退出 = false;
  }

  设置白绒豆讲解(名字: string): void {
    this.白绒豆名字 = 名字;
  }

  protected override 当加载时(): void {
    if (this.中止.signal.aborted) return;
    // If rendering ends without a call to 退出, the session still stops, but no 退出 event is sent.
    this.渲染信号.addEventListener('abort', () => this.停止());
    const 滚动区 = new 滚动容器();
    const 滚动元素 = 滚动区.获得滚动元素();
    滚动区.append(this.内容);
    this.shadow.append(
      创建页面通用样式(),
      创建元素('style', { textContent: 练习样式 }),
      滚动区,
      this.导航区,
      this.等候,
      this.出口,
    );
    const 观察器 = new ResizeObserver(() =>
      this.内容.style.setProperty('--主页面可用高度', `${滚动元素.clientHeight}px`),
    );
    观察器.observe(滚动元素);
    this.注册观察器(观察器);
    this.出口.classList.add('kit-raised');
    window.addEventListener(模态对话框变化事件, () => this.挪出口(), { signal: this.中止.signal });
    教学们.add(this);
    this.指引.激活();
    滚动区
      .等待初始化()
      .then(() => this.运行(this))
      .catch((错误: unknown) => this.显示失败(错误));
  }

  /** 脚本开的层会盖住它：跟到最上面的那一层去。 */
  private 挪出口(): void {
    const 最上层 = 获得最上层模态对话框();
    const 处 = 最上层 && 包含(this, 最上层) ? 最上层 : this.shadow;
    // Appending again, even in the same place, would restart the exit's fade-in and drop its
    // focus, so an unchanged parent is left alone.
    if (this.出口.parentNode !== 处) 处.append(this.出口);
  }

  private 停止(): void {
    // Aborting comes first, so a waiting step rejects with the exit error before the guide is
    // stopped, and cleanups registered from now on run at once.
    this.中止.abort();
    this.指引.停止();
    教学们.delete(this);
    // splice empties the list before the first cleanup runs, so a second stop repeats none of
    // them.
    for (const 动作 of this.清理组.splice(0)) void this.安全执行(动作);
  }

  private 显示失败(错误: unknown): void {
    // The exit error of an interrupted step arrives here too; the person has already left, so it
    // is dropped.
    if (this.中止.signal.aborted) return;
    void this.log.warn('练习没能走完', 错误);
    // Stops the cards but not the session: the signal stays open, so the return button below can
    // still go through 退出.
    this.指引.停止();
    // 脚本自己开的层不收掉，就正好盖着这一页。
    for (const { 层 } of 交互层列表.filter(({ 对话框 }) => 包含(this, 对话框)).reverse()) 关闭交互层(层, true);
    const 返回 = 创建按钮(翻译固定文案('返回教程列表'), {
      className: 'practice-action',
      onclick: 轻触再(() => this.退出()),
    });
    const 原因 = 取错误文字(错误, 翻译固定文案('请重新进入'));
    const 说明 = [
      创建元素('h2', { children: 翻译固定文案('练习暂时没打开') }),
      创建元素('p', { className: 'practice-note', role: 'alert', children: 原因 }),
    ];
    this.页面(创建卡片(说明, { className: 'practice-card practice-failure' }), 返回);
    返回.focus();
  }

  private 补全画面(画面: 练习指引画面): 练习指引画面 {
    const { 白绒豆名字: 名字, 标题, 可退出 } = this;
    const 教学名称 = 名字
      ? 双语(`${名字}的${标题}教学`, `${名字}'s tutorial`)
      : 双语(`Mirvo 的${标题}教学`, 'Mirvo tutorial');
    // The step's own values come last and win over these defaults, even where a field is given as
    // undefined.
    return { 步数: this.当前步数, 可退出, 白绒豆名字: 名字 || undefined, 教学名称, ...画面 };
  }

  /** 人做到了答 true，按了卡片上的按钮答 false。`接上` 可以交回一个收尾的动作。 */
  private 等一步(这一步: 练习指引画面, 接上?: (做到了: () => void) => (() => void) | undefined): Promise<boolean> {
    const { signal } = this.中止;
    // A listener added to an already aborted signal never fires, so without this check the step
    // would wait forever.
    if (signal.aborted) return Promise.reject(已退出());
    const 画面 = this.补全画面(这一步);
    // Serves both as the flag that the step is over and as the signal telling the guide that its
    // card is no longer needed.
    const 不再等 = new AbortController();
    let 收尾: (() => void) | undefined;
    let 结束了: () => void;
    return new Promise<boolean>((完成, 失败) => {
      const 做完 = (结果: boolean) => {
        if (不再等.signal.aborted) return;
        不再等.abort();
        // The script goes on only after the guide has taken the card back, so the next step does
        // not start while this one is still being cleared.
        this.指引.收回(画面).then(() => 完成(结果), 失败);
      };
      const 目标没了 = () => {
        // The action itself may remove the target, so its loss counts as a failure only while the
        // step is still open.
        if (!不再等.signal.aborted) 失败(new Error(双语('这一步要用的东西不在了', 'What this step needs is gone')));
      };
      结束了 = () => 失败(已退出());
      signal.addEventListener('abort', 结束了);
      // Runs before the card is shown. If 接上 reports success right here, 展示 receives a signal that
      // is already aborted.
      收尾 = 接上?.(() => 做完(true));
      this.指引.展示(画面, () => 做完(false), { 目标没了, 不必了: 不再等.signal }).catch(失败);
    }).finally(() => {
      // Reached on success, failure and exit alike, so that neither the abort listener nor the
      // step's handler outlives it.
      不再等.abort();
      signal.removeEventListener('abort', 结束了);
      收尾?.();
    });
  }
}

/** `标题` 在两种语言里都给中文。`根` 看不见时什么也不打开，`退出后` 照样运行。 */
export function 打开练习会话(
  根: HTMLElement | ShadowRoot,
  标题: string,
  脚本: 练习脚本,
  预览动效 = false,
  退出后?: () => void,
): 练习会话 {
  const 练习 = new 练习会话(标题, 脚本, 预览动效);
  练习.ariaLabel = 双语(`${标题}教学练习`, 'Mirvo practice');
  // 作为完成：脚本开在上面的层一起收掉。
  练习.监听发出事件('退出', () => 关闭交互层(练习, false, 退出后, true));
  // A close request on the layer goes through 退出, so the cleanups run before the layer is closed.
  打开交互层(根, 练习, 练习, 'fade', () => 练习.退出());
  // If the layer was not mounted, leaving at once sends the event to the listener above, which is
  // why that one is registered first.
  if (!练习.isConnected) 练习.退出();
  return 练习;
}
