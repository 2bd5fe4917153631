/*
 * Runs a bottom drawer with three stops: closed, logging a drink, and fully raised with today's
 * records. Buttons and drags both end in 去, which sets 当前档, starts the move and, when closing,
 * schedules 收尾关闭 to hide the elements afterwards. Positions are translateY offsets measured by 量档位
 * and applied by 放到, which also fades the backdrop and records. 刷新 copies pet state into the cup,
 * total and list; adding a drink is left to the owner's callback, followed by another 刷新.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 填入文案, 格式化数字 } from '../../../toolkit/texts';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 收起反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 返回时先收起 } from '../panels/back';
import { 停住毫秒, 夹在, 松手速度, type 样本, 点遮罩时, 缓出 } from '../panels/motion';
import { 今日喝水总量, 取今日宠物状态, 取宠物状态, 喝水目标, 当前时刻文字, 更新宠物状态 } from '../pet/state';
import { 删除喝水记录 } from '../pet/writes';
import { type 小窝词条键, 翻译固定文案 } from '../texts';
import { 喝水量滚轮 } from './amount-wheel';
import { 果冻杯 } from './jelly-cup';
import { 喝水记录列表 } from './record-list';
import { 松手去哪档, type 档位 } from './rules';
import { 补记时间选择 } from './time-picker';

export type 喝水抽屉依赖 = {
  挂载点: HTMLElement;
  记一份(毫升: number, 补记时间: string | null): void;
  开关变了(开: boolean): void;
};
/**
 * One pointer's gesture. 起始y is the panel's offset at the press, while 拖起来了 stays false until the
 * movement counts as a vertical drag.
 */
type 拖动 = { 指针: number; x: number; y: number; 起始y: number; 拖起来了: boolean; 样本们: 样本[] };

const 喝水换算文案: Record<number, 小窝词条键> = {
  50: '喝水换算50',
  100: '喝水换算100',
  250: '喝水换算250',
  500: '喝水换算500',
  800: '喝水换算800',
};

const 钮 = (类名: string, ...children: Node[]) => 创建元素('button', { className: 类名, children });

/** 记喝水的抽屉：第一档记一杯，再往上拉是今天的记录。 */
export class 喝水抽屉 {
  private readonly 依赖: 喝水抽屉依赖;
  private readonly 绒豆 = new 果冻杯();
  private readonly 滚轮 = new 喝水量滚轮(取宠物状态().上次喝水量, (毫升) => {
    // Saved as soon as the wheel reports it, so closing the drawer can't lose the choice.
    if (毫升 !== 取宠物状态().上次喝水量) 更新宠物状态({ 上次喝水量: 毫升 });
    this.刷新说明();
  });
  private readonly 列表 = new 喝水记录列表((id) => this.删(id));
  private readonly 时间 = new 补记时间选择((时间) => {
    this.补记时间 = 时间;
    this.刷新说明();
  });
  private readonly 遮罩 = 创建元素('div', { className: '水遮罩', hidden: true });
  private readonly 面板 = 创建元素('section', {
    className: '水抽屉',
    role: 'dialog',
    tabIndex: -1,
    hidden: true,
  });
  private readonly 把手 = 钮('水把手区', 块('水把手'));
  private readonly 大数 = 块('水大数');
  private readonly 小数 = 块('水小数');
  private readonly 减 = 钮('水减', 创建线条图标('minus', 20, 2.4));
  private readonly 加 = 钮('水加', 创建线条图标('plus', 26, 2.6));
  private readonly 说明 = 块('水说明');
  private readonly 时间字 = 创建元素('span');
  private readonly 时间钮 = 钮('水时间钮', this.时间字, 创建线条图标('chevron-up', 14, 2.4));
  private readonly 说明行 = 块('水说明行', this.说明, this.时间钮, this.时间.元素);
  private readonly 记录段 = 块('水记录段', 块('水记录标题', 翻译固定文案('喝水今天喝的')), this.列表.元素);
  private readonly 尺寸观察 = new ResizeObserver(() => this.尺寸变了());
  private 当前档: 档位 = '关';
  /**
   * Offsets downwards from the fully raised position, so 二 is 0 and 关 is the largest.
   */
  private 档位y: Record<档位, number> = { 关: 0, 一: 0, 二: 0 };
  private 当前y = 0;
  private 补记时间: string | null = null;
  private 显示毫升 = 0;
  /**
   * Replaced on every opening by the function 返回时先收起 returns, and called once the drawer starts to
   * close.
   */
  private 收好了 = () => {};
  private 数字帧 = 0;
  private 拖动: 拖动 | null = null;
  private 关闭计时: ReturnType<typeof setTimeout> | undefined;
  private 分钟计时: ReturnType<typeof setInterval> | undefined;

  constructor(依赖: 喝水抽屉依赖) {
    this.依赖 = 依赖;
    const { 面板 } = this;
    const 右栏 = 块('水右栏', 块('水数字', this.大数, this.小数), 块('水按钮行', this.减, this.加));
    面板.append(this.把手, 块('水首行', this.绒豆.元素, 右栏), this.滚轮.元素, this.说明行, this.记录段);
    面板.ariaLabel = 翻译固定文案('喝水抽屉标题');
    this.减.ariaLabel = 翻译固定文案('喝水撤销上一次');
    this.把手.ariaLabel = 翻译固定文案('喝水今天喝的');
    this.把手.onclick = () => this.是否打开() && this.去(this.当前档 === '一' ? '二' : '一');
    this.加.onclick = () => this.记一份();
    this.减.onclick = () => this.撤销();
    this.时间钮.onclick = () => {
      if (this.时间.是否打开()) this.时间.关闭();
      else this.时间.打开(this.补记时间);
      this.刷新说明();
    };
    面板.onpointerdown = (事件) => this.按下(事件);
    面板.onpointermove = (事件) => this.移动(事件);
    面板.onpointerup = (事件) => this.松开(事件);
    // A cancelled pointer ends the drag like a release, so the panel never stays between stops.
    面板.onpointercancel = 面板.onpointerup;
    面板.onkeydown = (事件) => {
      // Escape is consumed only while the time picker is open; otherwise the event passes on
      // untouched.
      if (事件.key !== 'Escape' || !this.时间.是否打开()) return;
      事件.preventDefault();
      this.关时间();
      this.时间钮.focus({ preventScroll: true });
    };
    点遮罩时(this.遮罩, () => this.关闭());
    依赖.挂载点.append(this.遮罩, 面板);
  }

  是否打开(): boolean {
    return this.当前档 !== '关';
  }

  /**
   * Finishing the previous close first cancels its timer, which could otherwise hide the panel
   * just opened. The panel must be visible before 刷新, which skips a hidden one, and filled before
   * 量档位, which needs its real layout.
   */
  打开(): void {
    if (this.是否打开()) return;
    // 上一次也许还没关完。
    this.收尾关闭();
    this.补记时间 = null;
    this.遮罩.hidden = false;
    this.面板.hidden = false;
    this.滚轮.设置毫升(取宠物状态().上次喝水量);
    this.刷新(true);
    this.量档位();
    this.放到(this.档位y.关);
    // Reading the layout commits the closed position, so the move to the first stop has a starting
    // point to animate from.
    this.面板.getBoundingClientRect();
    this.绒豆.开始();
    this.去('一');
    this.收好了 = 返回时先收起(this.面板, () => this.关闭(), this.遮罩);
    this.依赖.开关变了(true);
    轻触反馈();
    this.尺寸观察.observe(this.面板);
    this.分钟计时 = setInterval(() => this.刷新说明(), 15_000);
  }

  /**
   * 去 starts the slide and its timer; 立即 hides everything at once instead of waiting.
   */
  关闭(立即 = false): void {
    if (!this.是否打开()) return;
    this.去('关');
    if (立即) this.收尾关闭();
  }

  刷新(立即 = false): void {
    if (this.面板.hidden) return;
    const 状态 = 取今日宠物状态();
    const 总量 = 今日喝水总量(状态);
    this.小数.textContent = `/ ${格式化数字(喝水目标)} ml`;
    this.滚数字(总量, 立即);
    this.绒豆.设置(总量 / 喝水目标, 总量);
    this.列表.渲染(状态.今日喝水记录);
    this.减.disabled = 状态.今日喝水记录.length === 0;
    this.刷新说明();
    // Whether the list scrolls is measured a frame later, after the new rows are in place.
    requestAnimationFrame(() => {
      if (this.列表.可滚动()) this.列表.元素.dataset.滚动 = '1';
      else delete this.列表.元素.dataset.滚动;
    });
  }

  private 刷新说明(): void {
    const { 补记时间, 时间钮 } = this;
    const ml = this.滚轮.当前毫升();
    const 换算 = 喝水换算文案[ml];
    const t = 补记时间 ?? 当前时刻文字();
    this.说明.textContent = 换算 ? 翻译固定文案(换算) : '';
    this.时间字.textContent = 填入文案(翻译固定文案(补记时间 ? '喝水时间今天' : '喝水时间现在'), { t });
    if (补记时间) 时间钮.dataset.补记 = '1';
    else delete 时间钮.dataset.补记;
    时间钮.ariaLabel = `${翻译固定文案('喝水时间标题')} ${this.时间字.textContent}`;
    时间钮.ariaExpanded = String(this.时间.是否打开());
    this.加.ariaLabel = 填入文案(翻译固定文案('喝水记一份'), { ml });
  }

  /**
   * Counts from the number now on screen, so a change in mid-count goes on without a jump. From
   * 500 to 750, an eased progress of 0.5 shows 625.
   */
  private 滚数字(目标: number, 立即: boolean): void {
    cancelAnimationFrame(this.数字帧);
    const [起点, 开始] = [this.显示毫升, performance.now()];
    const 不滚 = 立即 || 起点 === 目标 || 减弱动效中();
    const 一帧 = () => {
      const 进度 = 不滚 ? 1 : 缓出((performance.now() - 开始) / 650);
      this.显示毫升 = Math.round(起点 + (目标 - 起点) * 进度);
      this.大数.textContent = 取宠物状态().已载入 ? 格式化数字(this.显示毫升) : '–';
      if (进度 < 1) this.数字帧 = requestAnimationFrame(一帧);
    };
    一帧();
  }

  private 记一份(): void {
    轻触反馈();
    // The time is taken before it is cleared: it applies to this drink, and the next one counts as
    // now.
    const { 补记时间 } = this;
    this.补记时间 = null;
    this.关时间();
    this.依赖.记一份(this.滚轮.当前毫升(), 补记时间);
    this.刷新();
    this.绒豆.晃一下();
  }

  private 撤销(): void {
    // Sorts a copy, so the records in the state keep their order.
    const 最晚的 = [...取今日宠物状态().今日喝水记录].sort((甲, 乙) => 甲.时刻 - 乙.时刻).at(-1);
    if (!最晚的) return;
    轻触反馈();
    this.删(最晚的.id);
  }

  private 删(id: string): void {
    删除喝水记录(id);
    this.刷新();
    // 按的那个钮也许没了，焦点别掉到抽屉外面。
    if (this.减.disabled || !this.面板.matches(':focus-within')) this.面板.focus({ preventScroll: true });
  }

  private 关时间(): void {
    this.时间.关闭();
    this.时间钮.ariaExpanded = 'false';
  }

  private 量档位(): void {
    const { 面板, 说明行 } = this;
    const 露到 = 说明行.offsetTop + 说明行.offsetHeight + Number.parseFloat(getComputedStyle(面板).paddingBottom) - 2;
    // With a panel 600 px high and content shown down to 360, 一 is 240 and 关 is 636. The extra 36
    // px push the closed panel past its own height.
    this.档位y = { 二: 0, 一: Math.max(0, 面板.offsetHeight - 露到), 关: 面板.offsetHeight + 36 };
  }

  private 尺寸变了(): void {
    if (!this.是否打开()) return;
    const 原来 = this.档位y.一;
    this.量档位();
    // An observer also reports once right after observe(). With the first stop unchanged, this
    // return keeps the opening animation running.
    if (this.档位y.一 === 原来) return;
    this.清动画();
    this.放到(this.档位y[this.当前档]);
  }

  private 放到(y: number): void {
    const { 关, 一, 二 } = this.档位y;
    // Share of the way from one stop to another: between 636 and 240, y = 438 gives 198 / 396 =
    // 0.5. The minimum divisor of 1 covers two stops at the same height.
    const 走了几成 = (从: number, 到: number) => 夹在((从 - y) / Math.max(1, 从 - 到), 0, 1).toFixed(3);
    this.当前y = y;
    this.面板.style.transform = `translateY(${y.toFixed(1)}px)`;
    this.遮罩.style.opacity = 走了几成(关, 一);
    this.记录段.style.opacity = 走了几成(一, 二);
  }

  private 带动画放到(y: number): void {
    for (const 元素 of [this.面板, this.遮罩]) 元素.dataset.动画 = '1';
    this.放到(y);
  }

  private 清动画(): void {
    for (const 元素 of [this.面板, this.遮罩]) delete 元素.dataset.动画;
  }

  private 去(档: 档位): void {
    const 原来 = this.当前档;
    this.当前档 = 档;
    // Any move to a stop ends a running drag, so later pointer events can't pull the panel away
    // again.
    this.拖动 = null;
    this.面板.dataset.档 = 档;
    this.把手.ariaExpanded = String(档 === '二');
    // 看不见的记录不该点得到。
    this.记录段.inert = 档 !== '二';
    this.带动画放到(this.档位y[档]);
    if (档 === '二' && 原来 !== '二') 轻触反馈();
    if (档 !== '关') return;
    this.关时间();
    clearTimeout(this.关闭计时);
    this.关闭计时 = setTimeout(() => this.收尾关闭(), 480);
    // Closing when already closed skips the callbacks, so the owner hears of each closing once.
    if (原来 === '关') return;
    this.收好了();
    收起反馈();
    this.依赖.开关变了(false);
  }

  private 收尾关闭(): void {
    clearTimeout(this.关闭计时);
    // If the drawer was opened again in the meantime, it must stay visible.
    if (this.是否打开()) return;
    this.遮罩.hidden = true;
    this.面板.hidden = true;
    this.清动画();
    clearInterval(this.分钟计时);
    this.绒豆.停止();
    this.尺寸观察.disconnect();
  }

  /**
   * Prepares a drag but moves nothing yet. Presses in the time picker or in a scrollable list are
   * left to them, and a second finger can't take over once a drag is under way.
   */
  private 按下({ target, pointerId, clientX, clientY }: PointerEvent): void {
    const 按在 = (元素: HTMLElement) => 元素.contains(target as Node);
    if (!this.是否打开() || this.拖动?.拖起来了) return;
    this.拖动 = null;
    if (按在(this.时间.元素)) return;
    if (!按在(this.时间钮)) this.关时间();
    if (按在(this.列表.元素) && this.列表.可滚动()) return;
    // 也许是在滑到一半时抓住的。
    const 起始y = new DOMMatrix(getComputedStyle(this.面板).transform).f;
    this.拖动 = { 指针: pointerId, x: clientX, y: clientY, 起始y, 拖起来了: false, 样本们: [] };
    // 把手在最上边：鼠标一快，头一步就到了抽屉外面。
    if (按在(this.把手)) this.把手.setPointerCapture(pointerId);
  }

  private 移动({ pointerId, buttons, clientX, clientY, timeStamp }: PointerEvent): void {
    const { 拖动 } = this;
    if (拖动?.指针 !== pointerId || buttons === 0) return;
    const dy = clientY - 拖动.y;
    if (!拖动.拖起来了) {
      // Vertical movement must reach 6 px and 1.2 times the sideways movement: 30 px across needs
      // 36 px up or down. This leaves sideways swipes to the wheel and the record rows.
      if (Math.abs(dy) < Math.max(6, 1.2 * Math.abs(clientX - 拖动.x))) return;
      拖动.拖起来了 = true;
      this.面板.setPointerCapture(pointerId);
      this.清动画();
    }
    const { 二, 关 } = this.档位y;
    const 跟手 = 拖动.起始y + dy;
    // Above the top stop the panel follows at 0.22 of the finger, so 50 px too far moves it 11 px.
    // Downwards it stops at the closed position.
    this.放到(跟手 < 二 ? 二 + (跟手 - 二) * 0.22 : Math.min(跟手, 关));
    const { 样本们 } = 拖动;
    样本们.push({ 时间: timeStamp, 值: this.当前y });
    // Old samples are dropped so that the release speed reflects the latest movement, but two are
    // kept as a minimum.
    while (样本们.length > 2 && timeStamp - (样本们[0] as 样本).时间 > 停住毫秒) 样本们.shift();
  }

  private 松开({ pointerId, timeStamp }: PointerEvent): void {
    const { 拖动 } = this;
    if (拖动?.指针 !== pointerId) return;
    this.拖动 = null;
    // A press that never became a drag leaves the stop as it is, so plain clicks keep their own
    // effect.
    if (拖动.拖起来了) this.去(松手去哪档(this.档位y, this.当前y, 松手速度(拖动.样本们, timeStamp)));
  }
}
