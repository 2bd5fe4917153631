/*
 * Draws a modal panel that slides in from one edge of the screen. Two fields hold its state: the
 * overlay handle, kept from opening until cleanup, and a flag for the leaving animation; the
 * drawer counts as open only with a handle and no flag. Closing plays the exit, then drops the
 * handle and announces it. Leaving the document drops the handle at once, without an event.
 */
import { 创建元素, 应用样式, type 样式, 组件基类 } from './base';
import { type 浮层句柄, 浮层管理器 } from './overlay/manager';
import { 播放入场, 播放离场 } from './overlay/motion';
import { 创建标题栏按钮, 创建面板框 } from './overlay/panel-frame';
import { 双语 } from './texts/pair';

type 抽屉方向 = '右' | '左' | '底部';
export type 抽屉配置 = {
  标题?: string | undefined;
  可关闭?: boolean | undefined;
  方向?: 抽屉方向 | undefined;
  /** 两侧时是宽度，底部时是高度。 */
  尺寸?: string | undefined;
};

/** 作为原位弹出层显示时，浏览器给它的边框和尺寸都要去掉。 */
const 宿主样式: 样式 = {
  position: 'fixed',
  inset: '0',
  width: '100%',
  height: '100%',
  maxWidth: 'none',
  maxHeight: 'none',
  margin: '0',
  padding: '0',
  border: 'none',
  background: 'transparent',
  color: 'inherit',
  overflow: 'hidden',
};

const 遮罩样式: 样式 = { position: 'absolute', inset: '0', background: 'var(--遮罩颜色)' };

const 面板样式: 样式 = { position: 'absolute', background: 'var(--卡片背景颜色)' };

const 方向样式: Record<抽屉方向, (尺寸?: string) => 样式> = {
  // On a screen 400px wide the default comes to min(420px, 360px), so 40px of the page stays in
  // view.
  右: (尺寸 = 'min(420px, 90vw)') => ({ top: '0', right: '0', bottom: '0', width: 尺寸 }),
  左: (尺寸 = 'min(420px, 90vw)') => ({ top: '0', left: '0', bottom: '0', width: 尺寸 }),
  底部: (尺寸 = 'min(420px, 70vh)') => ({
    left: '0',
    right: '0',
    bottom: '0',
    width: '100%',
    height: 尺寸,
    borderRadius: 'var(--圆角-大) var(--圆角-大) 0 0',
  }),
};

const 隐藏变换: Record<抽屉方向, string> = {
  右: 'translateX(100%)',
  左: 'translateX(-100%)',
  底部: 'translateY(100%)',
};

/**
 * Gives each drawer's title an id of its own.
 */
let 实例序号 = 0;

/** 从屏幕一边滑出的模态面板。事件：打开、关闭。 */
export class 抽屉 extends 组件基类 {
  private readonly 配置: 抽屉配置;
  private readonly 遮罩 = 创建元素('div', { style: 遮罩样式 });
  private readonly 内容框 = 创建元素('div', { children: 创建元素('slot') });
  /** 浮层管理器一直认得这个面板，所以重新渲染时也不重造。 */
  private readonly 面板: HTMLElement;
  private 句柄: 浮层句柄 | undefined;
  private 正在离场 = false;

  static {
    组件基类.注册组件('tovk-drawer', 抽屉);
  }

  constructor(配置: 抽屉配置 = {}) {
    super();
    this.配置 = 配置;
    实例序号 += 1;
    const { 标题, 可关闭 = true, 尺寸 } = 配置;
    const 默认标题 = 双语('抽屉', 'Drawer');
    this.面板 = 创建面板框({
      标题: 标题 ?? 默认标题,
      标题标识: `tovk-drawer-title-${实例序号}`,
      按钮们: 可关闭 && 创建标题栏按钮('close', 双语('关闭抽屉', 'Close drawer'), () => this.关闭()),
      内容: this.内容框,
      外观: { ...面板样式, ...方向样式[this.方向](尺寸) },
      分隔线: true,
    });
  }

  protected override 当加载时(): void {
    // A drawer opened before it was attached already has a handle and must stay visible when it
    // renders.
    应用样式(this, { ...宿主样式, display: this.句柄 ? 'block' : 'none' });
    this.shadow.append(this.遮罩, this.面板);
  }

  /** 离开文档的抽屉不再占着页面，也不算用户关闭了它。 */
  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.放下();
  }

  设置内容(内容: HTMLElement): void {
    this.内容框.replaceChildren(内容);
  }

  打开(): void {
    // A drawer that is still leaving doesn't count as open, so it gets past this line. 收尾 then
    // ends the old round, and its 关闭 event comes before the new 打开.
    if (this.是否打开()) return;
    this.收尾(); // 上一次的离场动画可能还没放完
    const { 可关闭 = true } = this.配置;
    // Shown before the overlay opens, because an element with display none can't take the initial
    // focus.
    应用样式(this, { ...宿主样式, display: 'block' });
    this.句柄 = 浮层管理器.打开({
      根元素: this,
      内容元素: this.面板,
      // 搬进门户就等于离开了它所在的页面；只有还没放进页面的才需要门户。
      挂载方式: this.isConnected ? '原位弹出层' : '门户',
      模态: true,
      允许Escape关闭: 可关闭,
      外部关闭: 可关闭 ? '仅遮罩' : '不关闭',
      初始焦点: this.面板,
      请求关闭: () => this.关闭(),
    });
    播放入场(this.遮罩, {});
    播放入场(this.面板, { opacity: 1, transform: 隐藏变换[this.方向] });
    this.派发事件('打开');
  }

  async 关闭(): Promise<void> {
    if (!this.是否打开()) return;
    const 句柄 = this.句柄;
    this.正在离场 = true;
    await Promise.all([播放离场(this.遮罩, {}), 播放离场(this.面板, { opacity: 1, transform: 隐藏变换[this.方向] })]);
    // During the animation the drawer may have been reopened or taken out of the document. A
    // different or absent handle means this round is already over, and cleaning up would close the
    // new one.
    if (this.句柄 === 句柄) this.收尾();
  }

  是否打开(): boolean {
    return this.句柄 !== undefined && !this.正在离场;
  }

  private get 方向(): 抽屉方向 {
    return this.配置.方向 ?? '右';
  }

  private 收尾(): void {
    if (this.放下()) this.派发事件('关闭');
  }

  private 放下(): boolean {
    // The field is emptied before the handle is closed, so a close request arriving meanwhile
    // finds the drawer not open and returns.
    const 句柄 = this.句柄;
    this.句柄 = undefined;
    this.正在离场 = false;
    this.style.display = 'none';
    void 句柄?.关闭();
    // Tells 收尾 whether a round really ended, which keeps 关闭 to one event per opening.
    return 句柄 !== undefined;
  }
}
