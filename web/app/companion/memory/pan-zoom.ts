/*
 * Wraps content in a viewport that can be dragged, pinched, wheeled, moved by arrow keys and
 * driven by buttons. The state is a scale and an offset from the viewport centre, and each input
 * ends in 平移, the one place that writes the transform and reports the change. 动过 records that a
 * press became a drag, so the click after it can be swallowed.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建图标按钮 } from '../../shell/kit/controls';
import type { 线条图标名 } from '../../shell/kit/line-icons';
import { 轻触再 } from '../../shell/native/haptics';
import { 翻译固定文案 } from './texts';

type 点 = { x: number; y: number };
/** 内容里的这一点在视口正中。 */
export type 视角 = 点 & { 缩放: number };
export type 视口选项 = {
  /** 内容的半径；不给，内容最多被拖开一屏。 */
  半径?: number;
  缩放变化?: (缩放: number, 中心: 点) => void;
  显示控制?: boolean;
  就绪?: (操作: { 定位: (视角: 视角) => void; 全貌: () => void }) => void;
};

const 最大缩放 = 2.5;
const 方向键: Record<string, [x: number, y: number]> = {
  ArrowLeft: [60, 0],
  ArrowRight: [-60, 0],
  ArrowUp: [0, 60],
  ArrowDown: [0, -60],
};

const 夹住 = (值: number, 最小: number, 最大: number) => Math.min(最大, Math.max(最小, 值));
const 距离 = (甲: 点, 乙: 点) => Math.hypot(甲.x - 乙.x, 甲.y - 乙.y);

/** 里面的点都从视口的中心量起。 */
export function 创建平移缩放视口(内容: HTMLElement, { 半径, 缩放变化, 显示控制, 就绪 }: 视口选项 = {}): HTMLElement {
  let [缩放, x, y] = [1, 0, 0];
  let 动过 = false;
  const 指针们 = new Map<number, 点>();
  const 视口 = 创建元素('div', {
    className: 'memory-pan-zoom',
    role: 'group',
    ariaLabel: 翻译固定文案('拖动或双指缩放记忆宇宙'),
    tabIndex: 0,
    children: 内容,
  });
  内容.classList.add('memory-pan-content');
  // 手指按着时用按下那一刻量的：每动一下都量，就每动一下都要排版。
  let 按下时的框: DOMRect | undefined;
  const 量 = () => (指针们.size > 0 && 按下时的框) || 视口.getBoundingClientRect();

  function 取点({ clientX, clientY }: 点击位置): 点 {
    const { left, top, width, height } = 量();
    return { x: clientX - left - width / 2, y: clientY - top - height / 2 };
  }

  function 限制缩放(值: number): number {
    if (半径 === undefined) return 夹住(值, 0.65, 最大缩放);
    const { width, height } = 量();
    // The lower limit is 0.25 or less, shrinking for large content: a 1024 by 768 viewport with
    // radius 1000 allows 688 / 4300, about 0.16.
    return 夹住(值, Math.min(0.25, Math.max(1, Math.min(width - 24, height - 80)) / (4 * (半径 + 75))), 最大缩放);
  }

  function 平移(横: number, 纵: number): void {
    [x, y] = [x + 横, y + 纵];
    if (半径 === undefined) {
      const { width, height } = 量();
      [x, y] = [夹住(x, -width, width), 夹住(y, -height, height)];
    }
    内容.style.transform = `translate(${x}px, ${y}px) scale(${缩放})`;
    // Reports the content point at the viewport centre: with x = -100 and scale 2 that is 50.
    缩放变化?.(缩放, { x: -x / 缩放, y: -y / 缩放 });
  }

  // Keeps the content point under 围绕 in place. From x = 0, going from scale 1 to 2 around 50 gives
  // x = -50. The offsets must be computed before 缩放 changes, as they need the old scale.
  function 缩放到(目标: number, 围绕: 点 = { x: 0, y: 0 }): void {
    const 新的 = 限制缩放(目标);
    x = 围绕.x - ((围绕.x - x) * 新的) / 缩放;
    y = 围绕.y - ((围绕.y - y) * 新的) / 缩放;
    缩放 = 新的;
    平移(0, 0);
  }

  function 定位(视角: 视角): void {
    // The scale is limited first, because the offset has to match the scale really used.
    缩放 = 限制缩放(视角.缩放);
    [x, y] = [-视角.x * 缩放, -视角.y * 缩放];
    平移(0, 0);
  }

  function 全貌(): void {
    if (半径 === undefined) return;
    const { width, height } = 量();
    定位({ x: 0, y: 0, 缩放: Math.min(1, (width - 24) / (2 * (半径 + 60)), (height - 80) / (2 * (0.82 * 半径 + 60))) });
  }

  function 放开({ pointerId }: PointerEvent): void {
    指针们.delete(pointerId);
    if (指针们.size === 0) 内容.style.willChange = '';
  }

  视口.onpointerdown = (事件) => {
    if (事件.button !== 0) return;
    // 头一根手指落下时，上一回没等到抬起的都不算了。
    if (事件.isPrimary) 指针们.clear();
    // Must run before the pointer is stored: with none down it measures afresh, while a second
    // finger reuses the first one's box.
    按下时的框 = 量();
    // A second finger counts as movement at once, so a pinch never ends as a click.
    动过 = 指针们.size > 0;
    指针们.set(事件.pointerId, 取点(事件));
  };
  视口.onpointermove = (事件) => {
    const 旧 = 指针们.get(事件.pointerId);
    if (!旧) return;
    const 新 = 取点(事件);
    // The stored point is not updated here, so small steps add up from where the press began until
    // they reach 3 pixels.
    if (!动过 && 距离(旧, 新) < 3) return;
    动过 = true;
    内容.style.willChange = 'transform';
    // Captured only once a drag is under way, so a plain tap still clicks the element beneath.
    // Scripted events have no active pointer to capture.
    if (事件.isTrusted) 视口.setPointerCapture(事件.pointerId);
    const [, 另一根] = [...指针们].find(([id]) => id !== 事件.pointerId) ?? [];
    // Two fingers on the same spot give distance 0, which cannot be divided by; then only the pan
    // below applies.
    if (另一根 && 距离(旧, 另一根) > 0) {
      缩放到((缩放 * 距离(新, 另一根)) / 距离(旧, 另一根), { x: (旧.x + 另一根.x) / 2, y: (旧.y + 另一根.y) / 2 });
    }
    指针们.set(事件.pointerId, 新);
    // When one of two fingers moves, their midpoint moves half as far.
    const 份 = 另一根 ? 0.5 : 1;
    平移((新.x - 旧.x) * 份, (新.y - 旧.y) * 份);
  };
  视口.onpointerup = 放开;
  视口.onpointercancel = 放开;
  // This event bubbles, so a capture lost by an element inside must not release the viewport's
  // pointer.
  视口.addEventListener('lostpointercapture', (事件) => 事件.target === 视口 && 放开(事件));
  const 吞掉点击 = (事件: MouseEvent) => {
    if (!动过 || 事件.detail === 0) return;
    动过 = false;
    事件.preventDefault();
    事件.stopPropagation();
  };
  // Listens in the capture phase to stop the click before handlers on the content see it. Keyboard
  // clicks have detail 0 and pass.
  视口.addEventListener('click', 吞掉点击, true);
  const 滚轮 = (事件: WheelEvent) => {
    事件.preventDefault();
    // The exponential makes opposite turns cancel out: deltaY 100 gives about 0.82 and -100 about
    // 1.22.
    缩放到(缩放 * Math.exp(-0.002 * 事件.deltaY), 取点(事件));
  };
  // preventDefault has an effect only in a listener that is not passive.
  视口.addEventListener('wheel', 滚轮, { passive: false });
  视口.onkeydown = (事件) => {
    const 步 = 方向键[事件.key];
    if (!步) return;
    事件.preventDefault();
    平移(...步);
  };
  // Tab 走到了看不见的地方：把它移到中间来。浏览器自己会去滚动，那会让中心错位。
  内容.addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLElement) || !target.matches(':focus-visible')) return;
    视口.scrollTo(0, 0);
    const [框, { width, height }] = [target.getBoundingClientRect(), 量()];
    const 中心 = 取点({ clientX: 框.x + 框.width / 2, clientY: 框.y + 框.height / 2 });
    // True when the element sticks out on some side, measured from the centre; it is then moved to
    // the middle.
    if (2 * Math.abs(中心.x) + 框.width > width || 2 * Math.abs(中心.y) + 框.height > height) 平移(-中心.x, -中心.y);
  });
  视口.onscroll = () => 视口.scrollTo(0, 0);

  const 按钮 = (图标: 线条图标名, 名称: string, 做: () => void) => 创建图标按钮(图标, 名称, { onclick: 轻触再(做) });
  if (显示控制 !== false) {
    视口.prepend(
      提示停在上面(
        创建元素('div', {
          className: 'memory-zoom-controls',
          // Keeps a press on the controls from starting a drag, and clears 动过 so that a leftover
          // drag does not swallow the button's click.
          onpointerdown: (事件: Event) => {
            事件.stopPropagation();
            动过 = false;
          },
          children: [
            按钮('minus', 双语('缩小', 'Zoom out'), () => 缩放到(缩放 / 1.25)),
            按钮('target', 双语('回到中心', 'Recenter'), () => 定位({ x: 0, y: 0, 缩放: 1 })),
            半径 !== undefined && 按钮('globe', 双语('查看全貌', 'View all'), 全貌),
            按钮('plus', 双语('放大', 'Zoom in'), () => 缩放到(缩放 * 1.25)),
          ],
        }),
      ),
    );
  }
  // Runs before the viewport is returned, so it has no size yet; keep the operations for once it
  // is laid out.
  就绪?.({ 定位, 全貌 });
  return 视口;
}

type 点击位置 = Pick<MouseEvent, 'clientX' | 'clientY'>;
