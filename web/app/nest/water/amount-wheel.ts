/*
 * Draws a horizontal wheel of drink amounts and reports the one the user settles on. A click
 * selects at once through 滚到, while a drag is read from the scroll position after it has come to
 * rest. Both paths meet in 选, which ignores an unchanged index, so the owner's callback and the
 * haptic tap fire once per change. Scaling and fading are redrawn separately, at most once per
 * frame.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 格式化数字 } from '../../../toolkit/texts/pair';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 夹在 } from '../panels/motion';
import { 翻译固定文案 } from '../texts';
import { 喝水量列表 } from './rules';

const 项距 = 60;

export class 喝水量滚轮 {
  readonly 元素: HTMLElement;
  private readonly 初始毫升: number;
  private readonly 变了: (毫升: number) => void;
  private readonly 项们 = 喝水量列表.map((毫升, 序) =>
    创建元素('button', {
      className: '滚轮项',
      role: 'option',
      children: [
        创建元素('span', { className: '滚轮数', children: 格式化数字(毫升) }),
        创建元素('span', { className: '滚轮单位', children: 'ml' }),
      ],
      onclick: () => this.滚到(序, true),
    }),
  );
  private readonly 滚动 = 创建元素('div', { className: '滚轮滚动', role: 'listbox', children: this.项们 });
  private 选中序 = 0;
  private 停稳计时: ReturnType<typeof setTimeout> | undefined;
  private 帧 = 0;

  constructor(初始毫升: number, 变了: (毫升: number) => void) {
    this.初始毫升 = 初始毫升;
    this.变了 = 变了;
    const 水滴 = 创建元素('img', { className: '滚轮水滴', src: 素材地址('小窝', '水分'), alt: '', draggable: false });
    const children = [水滴, 创建元素('div', { className: '滚轮选块' }), this.滚动];
    this.元素 = 创建元素('div', { className: '滚轮', children });
    this.滚动.addEventListener('scroll', () => this.滚了(), { passive: true });
    this.刷新文案();
  }

  当前毫升(): number {
    // The initial amount is only a fallback for an index with no entry in the list.
    return 喝水量列表[this.选中序] ?? this.初始毫升;
  }

  /**
   * Places the wheel without calling 变了. The index is set before scrolling, so the settle check
   * that follows finds no change. An amount missing from the list selects the first item.
   */
  设置毫升(毫升: number): void {
    this.选中序 = Math.max(0, 喝水量列表.indexOf(毫升));
    // Snapping is switched off during the jump so that it can't pull the assigned position
    // elsewhere.
    this.滚动.style.scrollSnapType = 'none';
    this.滚动.scrollLeft = 项距 * this.选中序;
    this.滚动.style.scrollSnapType = '';
    this.重画();
  }

  滚到(序: number, 平滑: boolean): void {
    this.滚动.scrollTo({ left: 项距 * 序, behavior: 平滑 && !减弱动效中() ? 'smooth' : 'auto' });
    this.选(序);
  }

  刷新文案(): void {
    this.滚动.ariaLabel = 翻译固定文案('喝水选量');
  }

  private 选(序: number): void {
    if (序 === this.选中序) return;
    this.选中序 = 序;
    轻触反馈();
    this.变了(this.当前毫升());
  }

  private 滚了(): void {
    cancelAnimationFrame(this.帧);
    this.帧 = requestAnimationFrame(() => this.重画());
    clearTimeout(this.停稳计时);
    // 110 ms without a scroll event counts as settled. A scrollLeft of 130 is 130 / 60 ≈ 2.17, so
    // index 2 is chosen.
    this.停稳计时 = setTimeout(() => {
      // 抽屉已经藏起来的话，滚动位置读出来是 0，不是人选的。
      if (this.滚动.clientWidth > 0) this.选(夹在(Math.round(this.滚动.scrollLeft / 项距), 0, this.项们.length - 1));
    }, 110);
  }

  private 重画(): void {
    const 位置 = this.滚动.scrollLeft / 项距;
    this.项们.forEach((项, 序) => {
      const 远 = Math.abs(序 - 位置);
      const 近 = Math.max(0, 1 - 远);
      // The centred item gets 0.78 + 0.34 = 1.12, one item away gets 0.78, and from three items on
      // it stays at 0.68.
      项.style.transform = `scale(${(0.78 + 0.34 * 近 - 夹在(0.05 * (远 - 1), 0, 0.1)).toFixed(3)})`;
      项.style.opacity = Math.max(0.3, 1 - 0.28 * 远).toFixed(2);
      项.style.color = `rgb(${[122, 104, 200].map((值) => Math.round(值 + (255 - 值) * 近)).join(',')})`;
      项.ariaSelected = String(近 > 0.5);
    });
  }
}
