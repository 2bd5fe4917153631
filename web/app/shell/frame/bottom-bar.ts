/*
 * Draws the bar for the main pages and slides a marker to the current one. A tap runs 点击回调 and
 * then the command given to the constructor; the highlight itself moves only through 设置当前页面.
 * Buttons are built in 当加载时, so a page set before that is remembered in 当前页面 and applied there.
 * With a remote service, the pet's attention calculator is loaded later and drives the red dot on
 * the memory button.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, 组件基类 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 双语, type 文案对 } from '../../../toolkit/texts/pair';
import { 减弱动效中 } from '../layers/motion';
import { 轻触再 } from '../native/haptics';
import { type 主栏页面, 主栏页面们, type 页面名 } from '../navigation/page-ids';
import { 等闲下来 } from '../session/user-tasks';

const 名称们: Record<主栏页面, 文案对> = {
  home: ['首页', 'Home'],
  diet: ['饮食', 'Food'],
  memory: ['小窝', 'Nest'],
  profile: ['我的', 'Me'],
};

/**
 * The four grid columns and the marker's 25% width have to match the number of main pages, and
 * 设置当前页面 positions the marker with the same 25% and --选中偏移. Changing one means changing the
 * others.
 */
const 底栏样式 = css`
  /* 记号 .名称 */
  :host {
    --选中偏移: 5px;
    display: block;
    position: relative;
    padding: 6px 16px calc(10px + var(--安全区底部));
    pointer-events: none;
  }
  nav {
    position: relative;
    display: grid;
    grid-template-columns: repeat(4, 1fr);
    width: 100%;
    max-width: 440px;
    height: 62px;
    margin: 0 auto;
    border: 1px solid var(--底部导航胶囊边);
    border-radius: 31px;
    background: var(--底部导航胶囊底);
    box-shadow: var(--底部导航胶囊影);
    pointer-events: auto;
  }
  :host([data-小窝]) nav {
    -webkit-backdrop-filter: blur(16px) saturate(1.3);
    backdrop-filter: blur(16px) saturate(1.3);
  }
  .选中标记 {
    position: absolute;
    top: 5px;
    bottom: 5px;
    left: var(--选中偏移);
    width: calc(25% - 2 * var(--选中偏移));
    border-radius: 26px;
    background: var(--底部导航选中块);
  }
  button {
    position: relative;
    display: grid;
    align-content: center;
    justify-items: center;
    gap: 1px;
    min-width: 0;
    padding: 0;
    border: 0;
    border-radius: 26px;
    background: none;
    color: var(--底部导航胶囊未选字);
    font: inherit;
    font-size: var(--字号-微);
    font-weight: 600;
    line-height: 15px;
    cursor: pointer;
  }
  button[aria-current] {
    color: var(--底部导航胶囊选中字);
  }
  .图标 {
    position: relative;
    display: grid;
    width: 26px;
    height: 26px;
    transition: transform 160ms ease;
  }
  button:active .图标 {
    transform: scale(0.88);
  }
  .图标 img {
    grid-area: 1 / 1;
    width: 26px;
    height: 26px;
    transition: opacity 160ms ease;
  }
  .未选中图标 {
    filter: var(--底部导航胶囊未选图标);
  }
  .选中图标 {
    filter: var(--底部导航胶囊选中图标);
    opacity: 0;
  }
  [aria-current] .未选中图标 {
    opacity: 0;
  }
  [aria-current] .选中图标 {
    opacity: 1;
  }
  .小红点 {
    position: absolute;
    top: 0;
    right: -3px;
    width: 9px;
    height: 9px;
    border: 2px solid var(--底部导航胶囊底);
    border-radius: 50%;
    background: var(--警示红);
  }
`;

/** 展柜里整条底栏换成深色。 */
const 展柜主题: Record<`--${string}`, string> = {
  '--底部导航胶囊底': 'rgba(45,34,56,.62)',
  '--底部导航胶囊边': 'rgba(255,255,255,.16)',
  '--底部导航选中块': 'rgba(120,92,150,.78)',
  '--底部导航胶囊未选字': '#bfb0c8',
  '--底部导航胶囊选中字': '#fff0fc',
  '--底部导航胶囊选中图标': 'brightness(0) invert(1)',
  '--底部导航胶囊未选图标': 'brightness(0) invert(.78)',
};

/**
 * A page that is not on the bar would give -1; it is raised to 0, so the marker rests in the first
 * cell although no button is marked as current.
 */
const 第几格 = (页面: 页面名) => Math.max(0, (主栏页面们 as readonly string[]).indexOf(页面));

/** 四个主页之间的切换。 */
export class 底部导航栏 extends 组件基类 {
  /** 切换之前调用；应用用它让那一页回到顶部。 */
  点击回调: ((页面: 主栏页面) => void) | null = null;
  private readonly 切换主栏命令: (页面: 主栏页面) => void;
  private 当前页面: 页面名 = 'home';
  private readonly 选中标记 = 创建元素('div', { className: '选中标记', 'aria-hidden': 'true' });
  private readonly 宠物小红点 = 创建元素('span', { className: '小红点', 'aria-hidden': 'true', hidden: true });
  /**
   * Null until the calculator has loaded and again after cleanup, so page changes in between
   * simply skip it.
   */
  private 宠物关注: { 重算(强制: boolean): void } | null = null;
  private 按钮组: { 页面: 主栏页面; 按钮: HTMLButtonElement }[] = [];

  static {
    组件基类.注册组件('vorbel-bottom-bar', 底部导航栏);
  }

  constructor(切换主栏命令: (页面: 主栏页面) => void = () => undefined) {
    super();
    this.切换主栏命令 = 切换主栏命令;
  }

  设置当前页面(页面: 页面名): void {
    // This and the recalculation below need the previous page, so both come before 当前页面 is
    // overwritten. Going from cell 0 to cell 2 gives -2.
    const 差几格 = 第几格(this.当前页面) - 第几格(页面);
    // The recalculation is forced only when leaving memory for another page.
    this.宠物关注?.重算(this.当前页面 === 'memory' && 页面 !== 'memory');
    this.当前页面 = 页面;
    this.选中标记.style.left = `calc(${25 * 第几格(页面)}% + var(--选中偏移))`;
    // 位置直接到位，滑动交给 transform：新的一页正忙着画时也不卡。
    if (差几格 !== 0 && this.isConnected && !减弱动效中()) {
      // Percentages in translateX refer to the marker's own width, which is a cell minus two
      // offsets; adding those back makes exactly one cell. With -2 the marker starts two cells to
      // the left of its new place.
      const 起点 = `translateX(calc(${差几格} * (100% + 2 * var(--选中偏移))))`;
      this.选中标记.animate({ transform: [起点, 'none'] }, { duration: 320, easing: 'cubic-bezier(.3, 1.24, .5, 1)' });
    }
    // Null removes the aria-current attribute, which the styles use to choose the text colour and
    // the visible icon.
    for (const { 页面: 项, 按钮 } of this.按钮组) 按钮.ariaCurrent = 项 === 页面 ? 'page' : null;
  }

  设置小窝样式(开: boolean): void {
    this.toggleAttribute('data-小窝', 开);
  }

  设置展柜主题(开: boolean): void {
    // The variables are set on the host and inherited by everything in its shadow tree; removing
    // them lets the values from outside apply again.
    for (const [变量, 值] of Object.entries(展柜主题)) {
      if (开) this.style.setProperty(变量, 值);
      else this.style.removeProperty(变量);
    }
  }

  protected override 当加载时(): void {
    this.按钮组 = 主栏页面们.map((页面) => ({ 页面, 按钮: this.创建按钮(页面) }));
    this.shadow.append(
      创建元素('style', { textContent: 底栏样式 }),
      创建元素('nav', {
        ariaLabel: 翻译项目词条('主导航'),
        children: [this.选中标记, this.按钮组.map(({ 按钮 }) => 按钮)],
      }),
    );
    提示停在上面(this);
    // Applies a page chosen before loading, now that the buttons exist. The page does not differ
    // from 当前页面, so nothing slides.
    this.设置当前页面(this.当前页面);
    // Not awaited, so the bar is usable at once; if this fails, it is logged and the dot stays
    // hidden.
    if (有远端服务) this.关注宠物().catch((错误: unknown) => 获得网页日志().warn('底部导航读取失败', 错误));
  }

  /** 红点不急：宠物那一包和它要读的，都等第一页画好。 */
  private async 关注宠物(): Promise<void> {
    // Taken before the waits, so it is the signal of this load that is checked afterwards. If it
    // was aborted meanwhile, no calculator is created that would then keep running without a
    // cleanup.
    const { 渲染信号 } = this;
    await 等闲下来();
    const { 宠物关注计算器 } = await import('../../nest/pet/attention');
    if (渲染信号.aborted) return;
    const 计算器 = new 宠物关注计算器((要关注) => {
      this.宠物小红点.hidden = !要关注;
    });
    this.宠物关注 = 计算器;
    // Hidden before the start, so that from here on only the calculator's callback can show the
    // dot.
    this.宠物小红点.hidden = true;
    计算器.开始();
    // Clearing the field along with stopping keeps later page changes from calling a stopped
    // calculator.
    this.注册清理(() => {
      计算器.停止();
      this.宠物关注 = null;
    });
  }

  private 创建按钮(页面: 主栏页面): HTMLButtonElement {
    const [中文, 英文] = 名称们[页面];
    // Both versions of the icon sit in the same grid cell and only their opacity changes, so
    // switching pages needs no new image.
    const 图 = (选中: boolean) =>
      创建元素('img', {
        className: 选中 ? '选中图标' : '未选中图标',
        src: 素材地址('底栏', `${页面}-${选中 ? 'on' : 'off'}`),
        alt: '',
        'aria-hidden': 'true',
        draggable: false,
      });
    return 创建元素('button', {
      onclick: 轻触再(() => {
        this.点击回调?.(页面);
        this.切换主栏命令(页面);
      }),
      children: [
        创建元素('span', {
          className: '图标',
          children: [图(false), 图(true), 页面 === 'memory' && this.宠物小红点],
        }),
        创建元素('span', {
          className: '名称',
          children: 双语(中文, 英文),
        }),
      ],
    });
  }
}
