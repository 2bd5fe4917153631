/*
 * Builds a round button that signs only after being held until its ring is full. Pointer and key
 * events merely switch 按着; a frame loop moves 比例 between 0 and 1, paints it through a CSS variable
 * and calls 签好 at 1. Reaching 1 is final, since every later input is ignored.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 成功反馈, 轻触反馈 } from '../../shell/native/haptics';

const 按住样式 = css`
  .hold {
    position: relative;
    display: grid;
    flex: none;
    place-items: center;
    padding: 0;
    border: 0;
    border-radius: 50%;
    background: conic-gradient(var(--主色调) calc(var(--进度) * 1turn), var(--轨道颜色) 0);
    color: var(--主色调);
    touch-action: none;
    user-select: none;
    -webkit-touch-callout: none;
  }
  .hold > span {
    position: absolute;
    inset: 6px;
    display: grid;
    place-items: center;
    border: 5px solid var(--卡片背景颜色);
    border-radius: 50%;
    background: var(--强调背景颜色);
  }
  .hold svg {
    scale: calc(1 + var(--进度) * 0.15);
  }
`;

const 退回倍速 = 2.5;
const 震几下 = 6;

type 按住签署配置 = { 名称: string; 签好: () => void; 进度?: (比例: number) => void; 直径?: number; 时长?: number };

/** 按住走满一圈才算签下，半路松开就退回去。空格和回车按住也一样。 */
export function 创建按住签署({ 名称, 签好, 进度, 直径 = 132, 时长 = 1500 }: 按住签署配置): HTMLElement {
  let [比例, 按着, 上一刻, 帧] = [0, false, 0, 0];
  const 中间 = 创建元素('span', { children: 创建线条图标('fingerprint', Math.round(直径 * 0.46), 1.5) });

  function 走一步(): void {
    const 现在 = performance.now();
    const 之前 = 比例;
    // Progress follows elapsed time, not frame count. With 1500 ms, holding for 300 ms adds 0.2,
    // and letting go loses that in 120 ms because the way back runs 2.5 times faster.
    比例 = Math.min(1, Math.max(0, 比例 + ((现在 - 上一刻) / 时长) * (按着 ? 1 : -退回倍速)));
    上一刻 = 现在;
    按钮.style.setProperty('--进度', 比例.toFixed(3));
    进度?.(比例);
    if (比例 === 1) {
      中间.replaceChildren(创建线条图标('check', Math.round(直径 * 0.4), 2.5));
      成功反馈();
      签好();
      return;
    }
    // Ticks when progress crosses a sixth upwards, for example from 0.16 to 0.17; falling back
    // never ticks.
    if (Math.floor(比例 * 震几下) > Math.floor(之前 * 震几下)) 轻触反馈();
    // The loop ends by itself once the ring is back at 0 or the button has left the page.
    if (按钮.isConnected && (按着 || 比例 > 0)) 帧 = requestAnimationFrame(走一步);
  }

  function 设按着(值: boolean): void {
    // The equality check also absorbs repeated keydown events while a key stays down.
    if (比例 === 1 || 值 === 按着) return;
    按着 = 值;
    // Without this reset, the idle time since the last frame would count as holding.
    上一刻 = performance.now();
    cancelAnimationFrame(帧);
    帧 = requestAnimationFrame(走一步);
    if (值) 轻触反馈();
  }

  const 松开 = () => 设按着(false);
  // 读屏软件和开关的点按没有指针，也按不住。
  const 点一下 = ({ detail }: MouseEvent) => {
    // A pointer click has detail above 0 and must not sign; only clicks without a pointer get
    // through.
    if (detail > 0 || 比例 === 1) return;
    // An infinitely old last moment makes the elapsed time infinite, which is clamped to 1, so a
    // single step completes the signing.
    [按着, 上一刻] = [true, Number.NEGATIVE_INFINITY];
    cancelAnimationFrame(帧);
    走一步();
  };
  const 按键 = (事件: KeyboardEvent) => {
    if (事件.key !== ' ' && 事件.key !== 'Enter') return;
    事件.preventDefault();
    设按着(事件.type === 'keydown');
  };
  const 按钮: HTMLElement = 创建元素('button', {
    className: 'hold',
    ariaLabel: 名称,
    style: { width: `${直径}px`, height: `${直径}px`, '--进度': 0 },
    children: [创建元素('style', { textContent: 按住样式 }), 中间],
    onpointerdown: ({ button }: PointerEvent) => 设按着(button === 0),
    onclick: 点一下,
    ...{ onpointerup: 松开, onpointercancel: 松开, onpointerleave: 松开, onblur: 松开, onkeydown: 按键, onkeyup: 按键 },
    oncontextmenu: (事件: Event) => 事件.preventDefault(),
  });
  return 按钮;
}
