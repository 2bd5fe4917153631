/*
 * Draws today's drink records as rows whose content slides left over a delete button. 渲染 sorts the
 * records and builds each row; 创建行 wires the button and hands the content to 接上滑动, which turns
 * pointer events into a drag, a long press or a tap. All of these end in 只开, which keeps at most
 * one row open through 打开的行. Deleting is left to the callback given to the constructor, so a
 * removed record disappears for good when the owner calls 渲染 again.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 填入文案, 格式化数字 } from '../../../toolkit/texts';
import { 减弱动效中, 等待动画 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 夹在 } from '../panels/motion';
import type { 喝水记录项 } from '../pet/state';
import { 翻译固定文案 } from '../texts';
import { 排喝水记录 } from './rules';

/**
 * Far enough to uncover the 64px button and its 8px right margin, with 4px to spare.
 */
const 开着的位移 = -76;

/**
 * Reads the stored target, not the painted transform, so a press during the slide animation starts
 * from where the row is heading.
 */
const 取位移 = (内容: HTMLElement) => Number(内容.dataset.位移 ?? 0);

/**
 * Keeps the dataset and the transform in step, because the next drag starts from the dataset
 * value. A drag passes false so the row sticks to the finger without easing.
 */
function 挪到(内容: HTMLElement, 位移: number, 过渡: boolean): void {
  内容.dataset.位移 = String(位移);
  内容.style.transition = 过渡 ? 'transform .26s cubic-bezier(.2,.8,.2,1)' : 'none';
  内容.style.transform = `translateX(${位移}px)`;
}

/** 今天喝的；往左滑或长按一行，露出删除。 */
export class 喝水记录列表 {
  private readonly 卡 = 创建元素('div', { className: '记录卡' });
  readonly 元素 = 创建元素('div', { className: '记录区', children: this.卡 });
  private readonly 删除: (id: string) => void;
  private 打开的行: HTMLElement | null = null;

  constructor(删除: (id: string) => void) {
    this.删除 = 删除;
  }

  渲染(记录们: readonly 喝水记录项[]): void {
    // The old rows are about to be replaced, so a kept reference would make 只开 move an element
    // that has left the page.
    this.打开的行 = null;
    this.卡.replaceChildren(...排喝水记录(记录们).map((记录) => this.创建行(记录)));
    if (记录们.length === 0)
      this.卡.append(创建元素('p', { className: '记录空', children: 翻译固定文案('喝水空状态') }));
  }

  可滚动(): boolean {
    // One pixel of slack, since scrollHeight and clientHeight are rounded and may differ slightly
    // when everything fits.
    return this.元素.scrollHeight - this.元素.clientHeight > 1;
  }

  private 创建行({ id, 时间, 毫升 }: 喝水记录项): HTMLElement {
    const 内容 = 创建元素('div', {
      className: '记录内容',
      'data-位移': 0,
      children: [
        创建元素('span', { className: '记录时间', children: 时间 }),
        创建元素('span', { className: '记录量', children: `${格式化数字(毫升)} ml` }),
      ],
    });
    const 删除钮 = 创建元素('button', { className: '记录删除', children: 翻译固定文案('喝水删除') });
    const ariaLabel = 填入文案(翻译固定文案('喝水记录标签'), { t: 时间, ml: 毫升 });
    const 行 = 创建元素('div', { className: '记录行', role: 'group', ariaLabel, children: [删除钮, 内容] });
    // The button lies under the content, so keyboard focus has to slide the row open to make it
    // visible.
    删除钮.onfocus = () => this.只开(内容);
    删除钮.onclick = async (事件) => {
      事件.stopPropagation();
      轻触反馈();
      // Height cannot animate from auto, so the current pixel height is measured first. The
      // forwards fill keeps the row collapsed until the owner redraws.
      const 收拢 = { height: [`${行.offsetHeight}px`, '0px'], opacity: [1, 0] };
      if (!减弱动效中()) await 等待动画(行.animate(收拢, { duration: 220, easing: 'ease-out', fill: 'forwards' }));
      this.删除(id);
    };
    this.接上滑动(内容);
    return 行;
  }

  /**
   * Closes the previously open row before opening this one; null closes whatever is open.
   */
  private 只开(内容: HTMLElement | null): void {
    if (this.打开的行 && this.打开的行 !== 内容) 挪到(this.打开的行, 0, true);
    this.打开的行 = 内容;
    if (内容) 挪到(内容, 开着的位移, true);
  }

  private 接上滑动(内容: HTMLElement): void {
    let 按着: { 指针: number; x: number; y: number; 起始: number; 滑动中: boolean } | null = null;
    let 长按计时: ReturnType<typeof setTimeout> | undefined;
    // Set after a long press or a drag so that the click following the release does not close the
    // row that was just opened.
    let 吞掉点击 = false;
    const 不跟了 = () => {
      clearTimeout(长按计时);
      按着 = null;
    };
    内容.onpointerdown = ({ pointerId, clientX, clientY }) => {
      // A second finger is ignored while the first is still tracked.
      if (按着) return;
      吞掉点击 = false;
      按着 = { 指针: pointerId, x: clientX, y: clientY, 起始: 取位移(内容), 滑动中: false };
      长按计时 = setTimeout(() => {
        // Tracking ends before the row opens, so the later release finds no press and cannot
        // settle the row again.
        不跟了();
        吞掉点击 = true;
        轻触反馈();
        this.只开(内容);
      }, 480);
    };
    内容.onpointermove = (事件) => {
      if (按着?.指针 !== 事件.pointerId) return;
      const [dx, dy] = [事件.clientX - 按着.x, 事件.clientY - 按着.y];
      // A drag begins after more than 6px of mainly horizontal movement: dx = -8, dy = 3 starts
      // one, dx = -8, dy = 10 gives up the press instead.
      if (!按着.滑动中 && Math.abs(dx) > 6 && Math.abs(dx) > Math.abs(dy)) {
        按着.滑动中 = true;
        吞掉点击 = true;
        clearTimeout(长按计时);
        if (this.打开的行 !== 内容) this.只开(null);
        // Capture keeps the moves coming to this row after the finger leaves its 48px height.
        内容.setPointerCapture(事件.pointerId);
      }
      if (按着.滑动中) {
        // 滑歪了也不该把整个抽屉带走。
        事件.stopPropagation();
        // The limit of -90 lets the row be pulled 14px past its open position; on release it
        // settles at -76 or 0.
        挪到(内容, 夹在(按着.起始 + dx, -90, 0), false);
      } else if (Math.abs(dy) > 6) 不跟了();
    };
    const 松开 = ({ pointerId, clientX }: PointerEvent) => {
      if (按着?.指针 !== pointerId) return;
      const { 滑动中, x } = 按着;
      不跟了();
      if (!滑动中) return;
      const 位移 = 取位移(内容);
      // Marks this row as open even if it was closed, so that 只开(null) has something to slide back
      // to 0.
      this.打开的行 = 内容;
      // Past half of the 76px the row opens. A short pull also counts: from closed, 25px left
      // gives -25, which misses -38 but passes -20 and -12. From open, 40px right gives -36 and
      // closes.
      this.只开(位移 < -38 || (clientX - x < -20 && 位移 < -12) ? 内容 : null);
    };
    内容.onpointerup = 松开;
    内容.onpointercancel = 松开;
    // 抽屉把这根手指接过去了。
    内容.onpointerleave = 松开;
    内容.oncontextmenu = (事件) => 事件.preventDefault();
    内容.onclick = () => {
      if (!吞掉点击 && this.打开的行 === 内容) this.只开(null);
      吞掉点击 = false;
    };
  }
}
