/*
 * Catches pointer, key, touch and focus events on window in the capture phase and stops those the
 * current card does not allow. An event first passes the exits, then a fallback timer that opens
 * the lock when no card has been operable for the grace period, and only then the card's own
 * judgement. While active, the lock is also listed in the shared teaching set, so activation and
 * deactivation belong in pairs.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 记录漏斗事件 } from '../analytics/funnel';
import { 教学们 } from '../layers/teaching';
import { 获得当前用户id } from '../session/current-user';

export type 卡片状态 = '可操作' | '已退场' | '卡片隐藏' | '在屏幕外' | '无提示';
export type 锁的卡片 = {
  卡片可操作状态(): 卡片状态;
  允许操作(路径: readonly EventTarget[], 类型: string): boolean;
  切换焦点(向后: boolean): void;
};

const 交互事件 = [
  'pointerdown',
  'pointerup',
  'click',
  'dblclick',
  'auxclick',
  'contextmenu',
  'keydown',
  'keyup',
  'focusin',
  'touchstart',
];
/** 被拦下的手指还得能滚动页面；跟着来的点击另外拦。 */
const 滚动要用的 = new Set(['touchstart', 'pointerdown', 'pointerup']);

/** 后退、刷新和缩放是浏览器的事。 */
const 是浏览器快捷键 = ({ altKey, ctrlKey, metaKey, key }: KeyboardEvent) =>
  altKey || ctrlKey || metaKey || /^(F\d+|Browser\w+)$/.test(key);

/** 一段流程或练习自己的出口，和对人说的话，什么时候都按得动；真页面的底栏也是，练习里画的那条本来就按不到。 */
const 不归锁管 = (处: EventTarget) =>
  处 instanceof Element && 处.matches('[data-flow-exit], [data-notices], vorbel-bottom-bar');

/** 没有能用的卡片时，锁只拦一小会儿：谁也不会被关在里面。 */
export class 教学锁保底 {
  private readonly 宽限毫秒: number;
  private readonly 现在: () => number;
  private 开始看不见时间: number | null = null;
  private 已放行 = false;

  constructor(宽限毫秒 = 1500, 现在 = () => Date.now()) {
    this.宽限毫秒 = 宽限毫秒;
    this.现在 = 现在;
  }

  重置(): void {
    this.开始看不见时间 = null;
    this.已放行 = false;
  }

  判断(状态: 卡片状态): { 拦截: boolean; 刚放行原因: 卡片状态 | null } {
    const 现在 = this.现在();
    // The clock starts at the first event judged without an operable card, and an operable card
    // resets it. With 1500 ms, events at 0 and 1499 are blocked and one at 1500 passes.
    this.开始看不见时间 = 状态 === '可操作' ? null : (this.开始看不见时间 ?? 现在);
    if (this.开始看不见时间 === null || 现在 - this.开始看不见时间 < this.宽限毫秒) {
      return { 拦截: true, 刚放行原因: null };
    }
    // The reason is handed out once until 重置, so a run of released clicks is logged a single time.
    const 刚放行原因 = this.已放行 ? null : 状态;
    this.已放行 = true;
    return { 拦截: false, 刚放行原因 };
  }
}

/** 抢在所有人之前接住输入，只放过当前卡片允许的。 */
export class 教学交互锁 {
  private readonly 获得提示: () => 锁的卡片 | null;
  private readonly 保底: 教学锁保底;

  constructor(获得提示: () => 锁的卡片 | null, 保底 = new 教学锁保底()) {
    this.获得提示 = 获得提示;
    this.保底 = 保底;
  }

  激活(): void {
    this.保底.重置();
    教学们.add(this);
    for (const 类型 of 交互事件) window.addEventListener(类型, this.接住, { capture: true, passive: false });
  }

  停用(): void {
    教学们.delete(this);
    for (const 类型 of 交互事件) window.removeEventListener(类型, this.接住, true);
  }

  当前卡片状态(): 卡片状态 {
    return this.获得提示()?.卡片可操作状态() ?? '无提示';
  }

  /**
   * An arrow field keeps one identity per lock, which removeEventListener needs to find it again.
   */
  private readonly 接住 = (事件: Event): void => {
    const 路径 = 事件.composedPath();
    if (路径.some(不归锁管)) return;
    const { 拦截, 刚放行原因 } = this.保底.判断(this.当前卡片状态());
    if (刚放行原因) 记下放行(刚放行原因);
    if (!拦截) return;
    const 卡片 = this.获得提示();
    const 按键 = 事件 instanceof KeyboardEvent ? 事件 : null;
    // Tab and Escape skip the card's permission: Tab moves focus through 切换焦点, and Escape never
    // reaches the page.
    if (按键?.key !== 'Tab' && 按键?.key !== 'Escape' && 卡片?.允许操作(路径, 事件.type)) return;
    事件.stopImmediatePropagation();
    if (滚动要用的.has(事件.type) || (按键 && 是浏览器快捷键(按键))) return;
    事件.preventDefault();
    if (按键?.key === 'Tab' && 事件.type === 'keydown') 卡片?.切换焦点(按键.shiftKey);
    // focusin cannot be cancelled, so focus is taken away after the fact.
    if (事件.type === 'focusin' && 路径[0] instanceof HTMLElement) 路径[0].blur();
  };
}

function 记下放行(reason: 卡片状态): void {
  void 获得网页日志().warn(`教学交互锁：${reason}，已放行点击`);
  const 用户id = 获得当前用户id();
  if (用户id) void 记录漏斗事件(用户id, 'teaching_lock_released', { reason });
}
