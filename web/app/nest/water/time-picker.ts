/*
 * Shows a popover with an hour and a minute column for logging a drink at an earlier time. The
 * scroll positions are the source of truth: touch, keys and code all scroll a column, each scroll
 * event repaints, and 120ms after the last one 停稳 checks the minute. A forbidden minute scrolls on
 * to the nearest allowed one, which runs the same path again; an allowed one is reported through
 * the callback if it changed. The callback receives null for the present moment, so the owner need
 * not pin a time.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 夹在 } from '../panels/motion';
import { 当前时刻文字 } from '../pet/state';
import { 翻译固定文案 } from '../texts';
import { 两位, 分钟转文字, 可补记时刻, 文字转分钟, 最近可补记时刻 } from './rules';

/**
 * Must equal the item height in style.ts, because scrollTop is divided by it to find the chosen
 * number.
 */
const 项距 = 36;

function 建时间列(个数: number, 名: string) {
  const 项们 = Array.from({ length: 个数 }, (_, 数) => 创建元素('div', { className: '时间项', children: 两位(数) }));
  const 滚动 = 创建元素('div', {
    className: '时间列滚动',
    role: 'spinbutton',
    ariaLabel: 名,
    ariaValueMin: '0',
    ariaValueMax: String(个数 - 1),
    tabIndex: 0,
    children: 项们,
    onkeydown: (事件: KeyboardEvent) => {
      // Up raises the value, as expected of a spinbutton. Other keys give undefined and keep their
      // normal behaviour.
      const 加 = { ArrowUp: 1, ArrowDown: -1 }[事件.key];
      if (!加) return;
      事件.preventDefault();
      // Setting scrollTop fires the scroll event, so keys pass through the same repaint and
      // settling as a finger. The browser limits values beyond either end.
      滚动.scrollTop = 项距 * (读取() + 加);
    },
  });
  // Rounds to the nearest item: scrollTop 100 is 2.78 items, so 3. The clamp covers elastic
  // overscroll past the ends.
  const 读取 = () => 夹在(Math.round(滚动.scrollTop / 项距), 0, 个数 - 1);
  const 列名 = 创建元素('div', { className: '时间列名', children: 名 });
  return {
    元素: 创建元素('div', { className: '时间列', children: [列名, 滚动] }),
    滚动,
    读取,
    重画(可选: (数: number) => boolean) {
      const 位置 = 滚动.scrollTop / 项距;
      滚动.ariaValueNow = String(读取());
      项们.forEach((项, 数) => {
        const 远 = Math.abs(数 - 位置);
        // Fades by distance from the middle: one item away is 0.70, two is 0.40, and from three on
        // the floor of 0.18 applies.
        项.style.opacity = Math.max(0.18, 1 - 0.3 * 远).toFixed(2);
        项.dataset.中 = String(远 < 0.5);
        项.dataset.晚 = String(!可选(数));
      });
    },
  };
}

/** 补记：选这个业务日里已经过去的一分钟。 */
export class 补记时间选择 {
  readonly 元素: HTMLElement;
  private readonly 选了: (时间: string | null) => void;
  private readonly 时 = 建时间列(24, 翻译固定文案('喝水时间时'));
  private readonly 分 = 建时间列(60, 翻译固定文案('喝水时间分'));
  /**
   * The last time shown on opening or reported since, as text. Comparing with it keeps the scroll
   * made by 打开 from being reported as a choice.
   */
  private 当前 = '';
  /**
   * Taken once in 打开, so the allowed range stays fixed while the popover is open.
   */
  private 现在分钟 = 0;
  private 停稳计时: ReturnType<typeof setTimeout> | undefined;

  constructor(选了: (时间: string | null) => void) {
    this.选了 = 选了;
    const 标题 = 翻译固定文案('喝水时间标题');
    const 冒号 = 创建元素('span', { className: '时间冒号', children: ':' });
    const 两列 = [创建元素('div', { className: '时间选带' }), this.时.元素, 冒号, this.分.元素];
    this.元素 = 创建元素('div', {
      className: '时间弹层',
      role: 'group',
      ariaLabel: 标题,
      hidden: true,
      children: [
        创建元素('div', { className: '时间标题', children: 标题 }),
        创建元素('div', { className: '时间两列', children: 两列 }),
        创建元素('button', {
          className: '时间回现在',
          children: 翻译固定文案('喝水时间回现在'),
          onclick: () => {
            this.关闭();
            选了(null);
          },
        }),
      ],
    });
    for (const { 滚动 } of [this.时, this.分]) 滚动.addEventListener('scroll', () => this.滚了(), { passive: true });
  }

  是否打开(): boolean {
    return !this.元素.hidden;
  }

  打开(时间: string | null): void {
    const 现在 = 当前时刻文字();
    this.现在分钟 = 文字转分钟(现在);
    this.当前 = 时间 ?? 现在;
    // Must come before scrolling: a hidden element has no layout box and would ignore scrollTo.
    this.元素.hidden = false;
    this.滚到(文字转分钟(this.当前), 'auto');
    // Painted directly because scrolling to the position a column already has fires no event.
    this.重画();
    if (减弱动效中()) return;
    this.元素.animate(
      { opacity: [0, 1], transform: ['translateY(8px) scale(.97)', 'none'] },
      { duration: 200, easing: 'cubic-bezier(.2,.8,.2,1)' },
    );
  }

  关闭(): void {
    // Without this a settle still waiting could report a time after the popover has closed.
    clearTimeout(this.停稳计时);
    this.元素.hidden = true;
  }

  读取(): number {
    return 60 * this.时.读取() + this.分.读取();
  }

  private 滚到(分钟: number, behavior: ScrollBehavior): void {
    this.时.滚动.scrollTo({ top: 项距 * Math.floor(分钟 / 60), behavior });
    this.分.滚动.scrollTo({ top: 项距 * (分钟 % 60), behavior });
  }

  private 滚了(): void {
    // Scroll events can arrive after closing; they must not start a new timer.
    if (!this.是否打开()) return;
    clearTimeout(this.停稳计时);
    this.停稳计时 = setTimeout(() => this.停稳(), 120);
    this.重画();
  }

  private 重画(): void {
    const 小时 = this.时.读取();
    // 能选的时段都从整点开始：整点不能选，这个小时就都不能选。
    this.时.重画((时) => 可补记时刻(60 * 时, this.现在分钟));
    // Minutes depend on the hour under the band: at 10:20, hour 10 strikes out 21 to 59, while
    // hour 9 leaves all sixty open.
    this.分.重画((分) => 可补记时刻(60 * 小时 + 分, this.现在分钟));
  }

  private 停稳(): void {
    const 分钟 = this.读取();
    if (!可补记时刻(分钟, this.现在分钟)) {
      // Returns without reporting. The scroll it starts brings 停稳 back with a minute that passes
      // the check.
      this.滚到(最近可补记时刻(分钟, this.现在分钟), 减弱动效中() ? 'auto' : 'smooth');
      return;
    }
    const 文字 = 分钟转文字(分钟);
    if (文字 === this.当前) return;
    this.当前 = 文字;
    轻触反馈();
    // The clock is read afresh here, so choosing the current minute means "now" even if the
    // popover was opened earlier.
    this.选了(文字 === 当前时刻文字() ? null : 文字);
  }
}
