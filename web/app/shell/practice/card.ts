/*
 * Shows a teaching card beside a target, or over it when 内嵌 is set, and reports back through
 * events. Once mounted, 定位 runs on each animation frame, measures target and card, and writes
 * styles only when the result changed. 退场 ends that loop: it makes the bubble inert, which the
 * other methods read as retired, then fades and hides the layer. 卡片可操作状态, 允许操作 and 切换焦点 answer for
 * the interaction lock from the same state. Removing the element is left to its owner.
 */
import type { 伙伴动作 } from '../../../toolkit/assets/companion-frames';
import { 创建元素, 应用样式, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { 可聚焦的 } from '../../../toolkit/overlay/focus';
import { 模态对话框变化事件, 获得最上层模态对话框 } from '../../../toolkit/overlay/modal-registry';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建图标按钮, 创建按钮 } from '../kit/controls';
import { 创建线条图标 } from '../kit/line-icons';
import { 创建页面通用样式 } from '../kit/page-style';
import { 等待动画 } from '../layers/motion';
import { 轻触反馈 } from '../native/haptics';
import { 卡片样式 } from './card-style';
import { 取伙伴配置, 饮食像素伙伴 } from './companion';
import type { 卡片状态, 锁的卡片 } from './lock';
import { 目标可见, type 视口, 视口太矮, 计算卡片位置 } from './placement';
import { 包含, type 卡片操作, 有布局, 目标可操作, type 练习指引画面 } from './scene';
import { 翻译固定文案 } from './texts';

/**
 * The skip button sends the same operation as the main button, so skipping a '指引' also counts as
 * '继续'.
 */
const 主操作 = { 邀请: '开始', 指引: '继续', 完成: '结束' } as const;
const 默认行动 = { 邀请: '走，记一餐', 完成: '下次我自己来' } as const;

/**
 * 聚光加一张卡片，每一帧跟着目标。由挂它的人拿掉。
 * 发出 `操作`（“暂停”立刻，其余的在淡出以后）和 `目标离开`。
 */
export class 教学卡片 extends 组件基类 implements 锁的卡片 {
  readonly 画面: 练习指引画面;
  private readonly 层 = 创建元素('div', { className: 'teaching' });
  private readonly 聚光 = 创建元素('div', { className: 'spotlight' });
  private readonly 安全区探针 = 创建元素('div', { className: 'safe-probe' });
  private readonly 卡片 = 创建元素('section', { className: 'companion' });
  private readonly 文字 = 创建元素('div', { className: 'bubble' });
  private readonly 底行 = 创建元素('footer');
  private readonly 行动: HTMLButtonElement;
  private readonly 跳过: HTMLButtonElement;
  private readonly 暂停: HTMLButtonElement;
  private readonly 角色: 饮食像素伙伴;
  private 动画: Animation[] = [];
  private 退场中: Promise<void> | null = null;
  private 帧 = 0;
  private 上次位置 = '';
  private 目标位置键 = '';
  /**
   * Set once docking was needed; keeps the compact size until the target or the viewport moves.
   */
  private 沿用停靠 = false;

  static {
    组件基类.注册组件('vorbel-diet-teaching', 教学卡片);
  }

  constructor(画面?: 练习指引画面, 预览动效 = false) {
    super();
    this.画面 = 要求组件构造参数(画面, '教学卡片');
    const { 形式, 白绒豆名字, 可退出 } = this.画面;
    // '指引' has no default label, so without 行动 the main button stays hidden.
    const 行动 = this.画面.行动 ?? (形式 === '指引' ? '' : 翻译固定文案(默认行动[形式]));
    const onclick = () => {
      if (形式 !== '完成') 轻触反馈();
      void this.操作(主操作[形式]);
    };
    const 退出 = 翻译固定文案('退出教学');
    this.行动 = 创建按钮(行动, { 大小: 形式 === '邀请' ? '中' : '小', className: 'primary', hidden: !行动, onclick });
    this.跳过 = 创建按钮(翻译固定文案('跳过这一步'), {
      种类: '次要',
      大小: '小',
      className: 'skip',
      hidden: true,
      onclick,
    });
    this.暂停 = 创建图标按钮('close', 退出, {
      className: 'exit',
      title: 退出,
      hidden: 可退出 === false,
      onclick: () => this.派发事件('操作', '暂停'),
    });
    this.暂停.replaceChildren(创建线条图标('close', 12, 3));
    this.角色 = new 饮食像素伙伴(选动作(this.画面), 预览动效, 取伙伴配置(白绒豆名字));
    this.角色.classList.toggle('white-vorbel', !!白绒豆名字);
    this.更新内容();
  }

  设置动效预览(开: boolean): void {
    this.角色.设置动效预览(开);
  }

  卡片可操作状态(): 卡片状态 {
    if (!this.isConnected || this.文字.inert) return '已退场';
    // 别人的对话框盖上来时，卡片还看得见，却点不到。
    const 最上层 = 获得最上层模态对话框();
    if (!有布局(this.层) || (最上层 && !包含(最上层, this))) return '卡片隐藏';
    const { top, bottom, left, right } = this.文字.getBoundingClientRect();
    // One visible pixel is enough, but touching an edge is not: a bottom of 0 counts as off
    // screen.
    return bottom > 0 && right > 0 && top < innerHeight && left < innerWidth ? '可操作' : '在屏幕外';
  }

  允许操作(路径: readonly EventTarget[], 类型: string): boolean {
    if (!this.isConnected || this.文字.inert) return false;
    // An embedded card is hidden while its target is out of view, and then nothing is restricted.
    if (this.层.hidden) return true;
    if (this.按钮们().some((按钮) => !按钮.hidden && 路径.includes(按钮))) return true;
    const { 目标, 只允许长按 } = this.画面;
    // When only a long press counts, the click is refused but the other event types on the target
    // still pass.
    return 路径.includes(目标) && 目标可操作(this.画面) && !(只允许长按 && 类型 === 'click');
  }

  切换焦点(向后: boolean): void {
    if (this.文字.inert) return;
    const 各站 = [...(目标可操作(this.画面) ? [this.画面.目标] : []), ...this.按钮们()].flatMap(可聚焦的);
    const 现在 = 各站.findLastIndex((站) => 站.matches(':focus'));
    // With three stations and none focused, 现在 is -1: forward gives 0, backward gives -1, which
    // at() reads as the last. From station 2 forward wraps to 0. With no stations at() finds
    // nothing and focus stays put.
    各站.at(向后 ? Math.max(现在, 0) - 1 : (现在 + 1) % 各站.length)?.focus();
  }

  /** 只算第一次。 */
  async 操作(操作: 卡片操作): Promise<void> {
    // 淡出 sets inert before it first waits, so a second press during the fade ends here.
    if (this.文字.inert) return;
    await this.退场();
    // The owner may have removed the card during the fade; then no operation is sent.
    if (this.isConnected) this.派发事件('操作', 操作);
  }

  /** 已经在退场，就等那一次。 */
  退场(): Promise<void> {
    this.退场中 ??= this.淡出();
    return this.退场中;
  }

  protected override 当加载时(): void {
    this.shadow.append(创建页面通用样式(), 创建元素('style', { textContent: 卡片样式 }), this.层);
    // Retired before it was mounted: no popover, timer or frame loop may start.
    if (this.文字.inert) return;
    // 进了顶层，才不受祖先的 transform 和裁切。
    if (typeof this.层.showPopover === 'function') {
      // 'manual' keeps Escape and outside taps from closing it. Without popover support the fixed
      // layer is used as it is.
      this.层.popover = 'manual';
      this.层.showPopover();
      window.dispatchEvent(new Event(模态对话框变化事件)); // 对人说的话要留在卡片之上
    }
    const { 兜底跳过毫秒 } = this.画面;
    const 给出跳过 = () => {
      this.跳过.hidden = this.底行.hidden = false;
    };
    const 跳过计时 = 兜底跳过毫秒 === undefined ? undefined : setTimeout(给出跳过, 兜底跳过毫秒);
    this.注册清理(() => {
      clearTimeout(跳过计时);
      cancelAnimationFrame(this.帧);
      this.清理动画();
    });
    // Position first, so the entrance starts from the right place; preventScroll keeps the focus
    // call from shifting the page just measured.
    this.定位();
    this.播放入场();
    this.行动.focus({ preventScroll: true });
  }

  /** 和目标一起被带走时，已经没有下一帧来发现它不在了。 */
  protected override 当卸载时(): void {
    // Moving the card to another parent also unmounts it, but by then it is connected again, so a
    // move is not mistaken for a loss.
    if (!this.isConnected && !this.文字.inert && !this.画面.目标.isConnected) this.派发事件('目标离开');
  }

  private 按钮们(): HTMLButtonElement[] {
    return [this.行动, this.跳过, this.暂停];
  }

  private 更新内容(): void {
    const { 形式, 标题, 说明, 教学名称 } = this.画面;
    const 进度 = 创建进度(this.画面);
    this.层.dataset.kind = 形式;
    this.卡片.ariaLabel = 教学名称 ?? 翻译固定文案('Mirvo 的饮食记录教学');
    this.底行.append(进度, this.跳过, this.行动);
    // An empty footer would still take up its margin; 给出跳过 shows it again when the skip button
    // appears.
    this.底行.hidden = 进度.hidden && this.行动.hidden;
    this.文字.append(
      创建元素('h2', { children: 标题 }),
      创建元素('p', { role: 'status', children: 说明 }),
      this.底行,
      this.暂停,
    );
    this.卡片.append(this.角色, this.文字);
    this.层.append(this.聚光, this.安全区探针, this.卡片);
  }

  private 播放入场(): void {
    if (!this.角色.会动()) return;
    const 升起 = { opacity: [0, 1], transform: ['translateY(12px)', 'none'] };
    this.动画 = [
      this.聚光.animate({ opacity: [0, 1] }, 240),
      this.卡片.animate(升起, { duration: 320, easing: 'cubic-bezier(.22,1,.36,1)' }),
    ];
  }

  private async 淡出(): Promise<void> {
    this.清理动画();
    cancelAnimationFrame(this.帧);
    this.文字.inert = true;
    this.角色.停止();
    if (this.角色.会动() && this.isConnected) {
      const 动画 = this.层.animate({ opacity: [1, 0] }, 180);
      this.动画 = [动画];
      await 等待动画(动画);
    }
    // The fade does not hold its last value, so opacity returns to 1 when it ends; hiding the
    // layer keeps the card from flashing up before it is removed.
    this.层.hidden = true;
  }

  private 清理动画(): void {
    for (const 动画 of this.动画.splice(0)) 动画.cancel();
  }

  private 定位(): void {
    const { 目标, 内嵌 } = this.画面;
    if (!目标.isConnected) return void this.派发事件('目标离开');
    const 窗 = window.visualViewport;
    const 视口 = 窗
      ? { 顶: 窗.offsetTop, 左: 窗.offsetLeft, 宽: 窗.width, 高: 窗.height }
      : { 顶: 0, 左: 0, 宽: innerWidth, 高: innerHeight };
    // call() puts back this, which is lost when a method is picked by a condition.
    (内嵌 ? this.盖在目标上 : this.放在目标旁).call(this, 目标.getBoundingClientRect(), 视口);
    this.帧 = requestAnimationFrame(() => this.定位());
  }

  private 盖在目标上(框: DOMRect, 视口: 视口): void {
    // 留给卡片的空位起先可能没有高度。
    const 可见 = 目标可见(new DOMRect(框.x, 框.y, 框.width, 框.height || 1), 视口);
    // Equal values mean the state is the wrong way round. This must come before measuring, since a
    // hidden card measures 0.
    if (this.层.hidden === 可见) this.层.hidden = !可见;
    const { offsetWidth: 宽, offsetHeight: 高 } = this.卡片;
    // 框.height is left out because minHeight below changes it. A card 180px high makes the slot at
    // least 204px.
    const 位置 = [框.top, 框.left, 框.width, 宽, 高].join();
    if (!可见 || 位置 === this.上次位置) return;
    this.上次位置 = 位置;
    this.层.classList.add('quiet', 'no-spotlight');
    应用样式(this.卡片, { top: `${框.top}px`, left: `${框.left + (框.width - 宽) / 2}px` });
    this.画面.目标.style.minHeight = `${高 + 24}px`;
  }

  private 放在目标旁(框: DOMRect, 视口: 视口): void {
    const { 画面, 卡片 } = this;
    const { paddingTop, paddingBottom } = getComputedStyle(this.安全区探针);
    const 视口底 = 视口.顶 + 视口.高;
    const 安全上 = 读像素(paddingTop);
    // 软键盘顶着的时候，底下的安全区和底栏都在它后面。
    const 安全下 = 视口底 >= innerHeight - 1 ? Math.max(读像素(paddingBottom), 读底部导航占高(画面.目标, 视口底)) : 0;
    // The geometry the placement rests on, apart from the card's own size. Any change frees 沿用停靠,
    // so the full-size card is tried again.
    const 键 = [框.left, 框.top, 框.width, 框.height, 视口.顶, 视口.左, 视口.宽, 视口.高, 安全上, 安全下].join();
    if (键 !== this.目标位置键) this.沿用停靠 = false;
    this.目标位置键 = 键;
    const 量了再放 = () => {
      const { 沿用停靠 } = this;
      // The class has to change before offsetWidth and offsetHeight are read, because compact
      // padding and fonts give another size.
      卡片.classList.toggle('compact', 沿用停靠 || 视口太矮(视口));
      const 意愿 = { 邀请: 画面.形式 === '邀请', 偏好: 画面.卡片位置, 停靠靠顶: 画面.卡片停靠靠顶, 沿用停靠 };
      return 计算卡片位置({ 目标: 框, 视口, 卡宽: 卡片.offsetWidth, 卡高: 卡片.offsetHeight, 安全上, 安全下, ...意愿 });
    };
    let 位置 = 量了再放();
    if (位置.停靠 && !this.沿用停靠) {
      // 紧凑以后也许又放得下了；不记住，它就会来回跳。
      this.沿用停靠 = true;
      位置 = 量了再放();
    }
    const 签名 = [键, 位置.卡顶, 位置.卡左, 位置.最大高度, 位置.紧凑].join();
    if (签名 === this.上次位置) return;
    this.上次位置 = 签名;
    this.层.classList.toggle('quiet', 位置.停靠 && !画面.停靠保留遮罩);
    this.层.classList.toggle('no-spotlight', !位置.显示聚光);
    应用样式(this.聚光, {
      left: `${框.left - 4}px`,
      top: `${框.top - 4}px`,
      width: `${框.width + 4}px`,
      height: `${框.height + 4}px`,
      borderRadius: `max(16px, ${getComputedStyle(画面.目标).borderTopLeftRadius})`,
    });
    // Needed twice: on the companion box and, as a variable, on the bubble, which is the part that
    // scrolls.
    const maxHeight = `${位置.最大高度}px`;
    应用样式(卡片, { left: `${位置.卡左}px`, top: `${位置.卡顶}px`, maxHeight, '--卡片最大高度': maxHeight });
  }
}

/**
 * Text without a leading number parses to NaN and counts as 0.
 */
const 读像素 = (文字: string) => Number.parseFloat(文字) || 0;

/** 从里往外找最近的底栏：练习有它自己的一条。 */
function 读底部导航占高(起点: Node, 视口底: number): number {
  const 根 = 起点.getRootNode() as Document | ShadowRoot;
  const 框 = 根.querySelector('vorbel-bottom-bar')?.getBoundingClientRect();
  // A viewport bottom of 800 and a bar top of 744 reserve 56. A bar without height ends the search
  // with 0 instead of going on outward.
  if (框) return 框.height > 0 ? Math.max(0, 视口底 - 框.top) : 0;
  return 根 instanceof ShadowRoot ? 读底部导航占高(根.host, 视口底) : 0;
}

/**
 * Asked once, in the constructor: a target that becomes operable later does not change the action.
 */
function 选动作(画面: 练习指引画面): 伙伴动作 {
  if (画面.形式 === '邀请') return '招手';
  if (画面.形式 === '完成') return '庆祝';
  if (画面.白绒豆名字) return 目标可操作(画面) ? '指引' : '招手';
  return 画面.步数 === 3 ? '庆祝' : '指引';
}

/**
 * Without 进度格 there are three dots and 步数 counts finished steps: 2 marks two of them done. With
 * neither, the trail is hidden.
 */
function 创建进度({ 进度格, 步数 }: 练习指引画面): HTMLElement {
  const { 总数, 当前 } = 进度格 ?? { 总数: 3, 当前: 步数 ?? 0 };
  return 创建元素('div', {
    className: 'trail',
    role: 'img',
    hidden: !进度格 && 步数 === undefined,
    ariaLabel: 进度格
      ? 双语(`第 ${当前} 步，共 ${总数} 步`, `Step ${当前} of ${总数}`)
      : 双语(`已完成 ${当前} / ${总数} 步`, `${当前} / ${总数} steps completed`),
    children: Array.from({ length: 总数 }, (_, 序) =>
      创建元素('i', { className: 序 < 当前 ? 'done' : '', title: String(序 + 1) }),
    ),
  });
}
