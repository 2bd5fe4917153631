/*
 * Shows a short illustrated tour, one screen at a time, and records that it was finished. Moving
 * on enters an inner navigation node whose activation draws the next screen, so the back action
 * can step through them. Skipping and pressing the button on the last screen go through the same
 * closing path. That path saves to the service first when needed, then marks the device, plays the
 * exit animation, updates the user and tells the navigation it is done.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, 应用宿主样式, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 本机引导已完成, 记住本机引导完成, 记录功能引导完成 } from '../../shell/data/first-run';
import { 空首页摘要 } from '../../shell/frame/home-summary';
import type { 建页面, 页面环境 } from '../../shell/frame/page-element';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建按钮, 创建顶栏 } from '../../shell/kit/controls';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 播放单个入场动画 } from '../../shell/layers/entrance';
import { 减弱动效中, 等待动画 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 保存当前用户 } from '../../shell/session/current-user';
import { 翻译固定文案 } from './texts';

/**
 * The five grid rows match the five children of main in order, and the scene takes the space left
 * over. The translate of -50% centres each picture on its left and top percentages. The first
 * picture is the large one, so the picture order in the screen data matters.
 */
const 导览样式 = css`
  main {
    display: grid;
    grid-template-rows: auto minmax(0, 1fr) auto auto auto;
    gap: 16px;
    max-width: 480px;
    height: 100%;
    margin: 0 auto;
    padding: calc(8px + var(--安全区顶部)) 16px calc(24px + var(--安全区底部));
    color: var(--文字颜色);
    text-align: center;
  }
  main > .kit-button {
    margin: 0 12px;
  }
  .tour-scene {
    position: relative;
    place-self: center;
    width: min(300px, 44dvh);
    aspect-ratio: 1;
    border-radius: 50%;
    background: radial-gradient(closest-side, var(--首页聊天提示背景) 70%, transparent);
  }
  .tour-scene img {
    position: absolute;
    width: 27%;
    aspect-ratio: 1;
    object-fit: contain;
    translate: -50% -50%;
  }
  .tour-scene img:first-child {
    width: 62%;
  }
  .tour-words {
    min-height: 132px;
    padding: 0 16px;
  }
  .tour-words h2 {
    margin: 0 0 10px;
    font-size: var(--字号-页题);
    line-height: 1.3;
    text-wrap: balance;
  }
  .tour-words p {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-舒展);
    line-height: 1.6;
  }
  .tour-dots {
    display: flex;
    gap: 6px;
    justify-content: center;
  }
  .tour-dots span {
    width: 7px;
    height: 7px;
    border-radius: 999px;
    background: var(--轨道颜色);
    transition: width 200ms;
  }
  .tour-dots [data-current] {
    width: 20px;
    background: var(--主色调);
  }
`;

/** 绒豆在中间，三样小东西围着它；单位是百分比。 */
const 站位 = [
  [50, 56],
  [13, 34],
  [52, 12],
  [88, 38],
];

/**
 * Each screen lists four pictures in the same order as 站位: the central figure first, then the
 * three small objects. Only the first screen uses the name and the gender variant.
 */
const 列出各屏 = (称呼: string, 女生: boolean) => [
  {
    图: [素材地址('姿势', '招手'), 素材地址('说明书', '水滴'), 素材地址('说明书', '太阳'), 素材地址('清单', '睡眠')],
    标题: 双语(`${称呼}，我是 Mirvo`, `Hi ${称呼}, I’m Mirvo`),
    说明: 女生
      ? 双语(
          '皮肤、吃饭、睡觉和生理期，我陪你一天一天照顾好。',
          'Skin, meals, sleep and your cycle: we look after them one day at a time.',
        )
      : 双语(
          '皮肤、吃饭和睡觉，我陪你一天一天照顾好。',
          'Skin, meals and sleep: we look after them one day at a time.',
        ),
  },
  {
    图: [素材地址('绒豆', '记笔记'), 素材地址('说明书', '洁面'), 素材地址('说明书', '日历'), 素材地址('清单', '面霜')],
    标题: 双语('一份七天的护肤计划', 'A plan for seven days'),
    说明: 双语(
      '按你的肤质和手上的护肤品来排。做完一项打个勾，没做也可以如实记下。',
      'Made from your skin and the products you own. Check off what you did, and it’s fine to note what you skipped.',
    ),
  },
  {
    图: [素材地址('姿势', '比耶'), 素材地址('食物', 'salad'), 素材地址('清单', '相机'), 素材地址('食物', 'dumplings')],
    标题: 双语('拍一张，记一餐', 'One photo logs a meal'),
    说明: 双语(
      '写一句话也行。记下的饭菜，还能带回小窝喂绒豆。',
      'A sentence works too. What you log can be fed to Vorbel in the nest.',
    ),
  },
  {
    图: [素材地址('绒豆', '捧星'), 素材地址('食物', 'tea'), 素材地址('小窝', '日记本'), 素材地址('计划类别', '睡眠')],
    标题: 双语('想聊就聊，想打就打', 'Chat or call any time'),
    说明: 双语(
      '要紧的事我会记成一颗颗星球。你随时可以去看，也可以删掉。',
      'I keep what matters as little planets. You can look at them, or delete them, whenever you like.',
    ),
  },
  {
    图: [素材地址('绒豆', '抱盒'), 素材地址('小窝', '团币'), 素材地址('说明书', '靶子'), 素材地址('礼盒', '怀里')],
    标题: 双语('守住约定，拆开盲盒', 'Keep your promise, open a box'),
    说明: 双语(
      '每完成一天，撕开一层包装。里面住着一位新伙伴。',
      'Each finished day tears off one layer. A new friend is waiting inside.',
    ),
  },
];

/** 功能导览：五屏，返回键回到上一屏。重看的人什么也不记。 */
class 功能导览页 extends 组件基类 {
  private readonly 导航: 页面上下文;
  private readonly 环境: 页面环境;
  private readonly 各屏: ReturnType<typeof 列出各屏>;
  private readonly 画面 = 创建元素('div', { className: 'tour-scene' });
  private readonly 文字 = 创建元素('div', { className: 'tour-words', ariaLive: 'polite' });
  private readonly 圆点 = 创建元素('div', { className: 'tour-dots', role: 'img' });
  private readonly 按钮 = 创建按钮('', { 大小: '大', onclick: () => this.往下() });
  private 第几屏 = 0;

  /**
   * Runs when the class is evaluated, so the element is registered before the factory at the
   * bottom can construct one.
   */
  static {
    组件基类.注册组件('vorbel-feature-guide', 功能导览页);
  }

  /**
   * The parameters are optional in the signature, but both are checked at once, so creating the
   * element without them does not get past the constructor.
   */
  constructor(导航?: 页面上下文, 环境?: 页面环境) {
    super();
    this.导航 = 要求组件构造参数(导航, '功能导览页');
    this.环境 = 要求组件构造参数(环境, '功能导览页');
    const { 用户, 摘要 } = this.环境;
    // Uses || rather than ?? so that a nickname of only spaces, trimmed to an empty string, also
    // falls back to the default.
    this.各屏 = 列出各屏(用户.nickname?.trim() || 翻译固定文案('新朋友'), 摘要.性别 === 'female');
  }

  protected override 当加载时(): void {
    应用宿主样式(this.style, { display: 'block', height: '100dvh', background: 'var(--引导页面背景)' });
    const 跳过 = 创建按钮(翻译固定文案('跳过'), { 种类: '安静', 大小: '小', onclick: () => this.收尾(跳过) });
    const 顶栏 = 创建顶栏({ 标题: 翻译固定文案('功能导览'), 返回: () => this.导航.返回(), 右侧: 跳过 });
    this.圆点.replaceChildren(...this.各屏.map(() => 创建元素('span')));
    this.shadow.append(
      创建页面通用样式(),
      创建元素('style', { textContent: 导览样式 }),
      创建元素('main', { children: [顶栏, this.画面, this.文字, this.圆点, this.按钮] }),
    );
    // Registers a callback that draws the first screen again when the navigation restores this
    // page's own content; its return value is handed over for cleanup.
    this.注册清理(this.导航.恢复内容(() => this.显示(0)));
    this.显示(0);
  }

  private 显示(第几屏: number): void {
    const 屏 = this.各屏[第几屏];
    // An index outside the list changes nothing, so the current screen and its number stay in
    // step.
    if (!屏) return;
    this.第几屏 = 第几屏;
    const 图们 = 屏.图.map((src, 位置) => {
      const [左, 上] = 站位[位置] ?? [];
      return 创建元素('img', { src, alt: '', draggable: false, style: { left: `${左}%`, top: `${上}%` } });
    });
    this.画面.replaceChildren(...图们);
    // Pictures enter one after another, with delays of 0, 70, 140 and 210.
    for (const [位置, 图] of 图们.entries()) void 播放单个入场动画(图, 'card', 位置 * 70);
    this.文字.replaceChildren(创建元素('h2', { children: 屏.标题 }), 创建元素('p', { children: 屏.说明 }));
    for (const [位置, 点] of [...this.圆点.children].entries()) 点.toggleAttribute('data-current', 位置 === 第几屏);
    // The dots are exposed as a single image, so their position is given as text, such as "1 / 5"
    // on the first screen.
    this.圆点.ariaLabel = `${第几屏 + 1} / ${this.各屏.length}`;
    this.按钮.textContent = 第几屏 === this.各屏.length - 1 ? 双语('开始吧', 'Let’s begin') : 翻译固定文案('下一步');
  }

  private 往下(): void {
    轻触反馈();
    const 下一屏 = this.第几屏 + 1;
    // On the fifth screen the index is 4, so the next one, 5, equals the length and the tour
    // closes instead of advancing.
    if (下一屏 === this.各屏.length) this.收尾(this.按钮);
    else if (this.导航.有效())
      this.导航.内部节点('导览步骤', { 激活: () => this.显示(下一屏), 结束: () => undefined }).进入();
  }

  /** 没记上时请求已经提示过了；人留在这一屏，可以再按。 */
  private 收尾(按钮: HTMLButtonElement): void {
    const 没记上 = (错误: unknown) => void this.log.warn('记录功能引导完成失败', 错误);
    void 以忙碌状态执行(按钮, 按钮.textContent ?? '', () => this.完成(), 没记上);
  }

  private async 完成(): Promise<void> {
    const { 用户, 摘要 } = this.环境;
    // 欠着导览的人，是读到了概况才被带来的。
    const 看过 = 摘要 === 空首页摘要 || 摘要.功能引导完成 || 本机引导已完成(用户.id);
    // It is a repeat viewing only if the user is marked as onboarded and the tour counts as seen.
    // Comparing with 空首页摘要 is by identity: it matches the shared placeholder object, not a summary
    // that was read and happens to be empty.
    const 重看 = 用户.hasOnboarded && 看过;
    // Awaited before any local mark is made, so a failed save leaves the person on this screen
    // with nothing marked as done.
    if (!重看) await 记录功能引导完成(用户.id);
    // The page may have been left during the wait, so validity is checked after each long await
    // before going on.
    if (!this.导航.有效()) return;
    记住本机引导完成(用户.id);
    // With reduced motion the duration is 0 but the step still runs. Filling forwards keeps the
    // page invisible until it is removed.
    await 等待动画(
      this.animate({ opacity: [1, 0], scale: [1, 0.05] }, { duration: 减弱动效中() ? 0 : 450, fill: 'forwards' }),
    );
    if (!this.导航.有效()) return;
    // Object.assign changes the user object held by the environment itself, so other holders of
    // that object see the new mark too.
    if (!重看) 保存当前用户(Object.assign(用户, { hasOnboarded: true }));
    this.派发事件('完成', null);
    this.导航.完成();
  }
}

export const 创建功能导览页: 建页面 = (上下文, 环境) => new 功能导览页(上下文, 环境);
