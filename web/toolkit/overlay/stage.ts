/*
 * Puts notices on one shared stage and keeps it above dialogs and other layers. 上台 places an
 * element in the column for its position, records it in 台上, trims the crowd and starts its timer.
 * A dialog change runs 跟上, which moves the stage to the current portal root and shows it afresh,
 * then 摆底部 lifts the bottom notices clear of bars and the keyboard. An item stays in 台上 while it
 * fades out and leaves it in 移除.
 */
import { 创建元素, 应用样式, type 样式 } from '../base';
import { 包含元素 } from './focus';
import { 弹出层开着, 浮层管理器, 顶层外框 } from './manager';
import { 模态对话框变化事件, 获得最上层模态对话框 } from './modal-registry';
import { 播放入场, 播放离场 } from './motion';

/** “顶边”是短短的一句，别的在它下面。 */
export type 提示位置 = '顶边' | 'top' | 'center' | 'bottom';
export type 一句 = {
  文字: string;
  位置: 提示位置;
  /** 毫秒；0 表示一直留着，直到用句柄关闭。 */
  停留: number;
  /** 比如丢了东西：留得久些，后来的挤不走，面板上面也不藏起来。 */
  要紧?: boolean | undefined;
  /** 到时了、关掉了，或者给挤走了。 */
  走了?: (() => void) | undefined;
};
export type 提示句柄 = { 关闭: () => void; 看得见: () => boolean };
type 台上的 = 一句 & { 元素: HTMLElement; 关闭: () => void; 移除: () => void; 重新计时: () => void };

const 最多条数 = 3;
/** 能按的走了以后还挡一会儿：连点的第二下常常隔着三四百毫秒。 */
const 还挡着 = 260;

const 一列 = { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: '8px' } satisfies 样式;
/** 四列接着排：话再多、字再大，上面的和底部的也不叠在一起。 */
const 台面 = {
  ...顶层外框,
  ...一列,
  inset: 'calc(var(--安全区顶部) + 14px) 12px 16px',
  alignItems: 'stretch',
  width: 'auto',
  height: 'auto',
  zIndex: 'calc(var(--浮层起始层级) + 100)',
  // 对话框里的字居中，这里不跟着。
  textAlign: 'start',
  pointerEvents: 'none',
} satisfies 样式;
const 隐藏变换: Record<提示位置, string> = {
  顶边: 'translateY(-8px)',
  top: 'translateY(-14px)',
  center: 'scale(0.96)',
  bottom: 'translateY(14px)',
};

const 台上 = new Set<台上的>();
const 在 = (位置: 提示位置) => [...台上].filter((项) => 项.位置 === 位置);
const 露着的底栏 = new Set<HTMLElement>();
let 搭好的: ReturnType<typeof 搭台> | undefined;

/**
 * 对人说的话都站在这里：浏览器的顶层，最上面的对话框里。
 * 旧的网页视图没有顶层，靠层级。读屏听着的也只有这一处，所以搭起来就不再拆。
 * 用到才搭：请求和规矩也引用这里，引用时不该动页面。
 */
function 搭台() {
  // 空着也占一句的高度：下面的不跟着它跳。
  const 顶边 = 创建元素('div', { style: { ...一列, flexShrink: '0', minHeight: '38px' } });
  const top = 创建元素('div', { style: 一列 });
  const center = 创建元素('div', { style: { ...一列, order: '1', margin: 'auto 0' } });
  // Reversed, so the oldest notice stays nearest the bottom edge and later ones stack upwards.
  const bottom = 创建元素('div', { style: { ...一列, flexDirection: 'column-reverse' } });
  const 台 = 创建元素('div', {
    'data-notices': '',
    popover: 'manual',
    role: 'status',
    'aria-atomic': 'false',
    style: 台面,
    children: [顶边, top, center, bottom],
  });
  const 看底栏 = new ResizeObserver((变化们) => {
    for (const { target } of 变化们) {
      const 底栏 = target as HTMLElement;
      if (底栏.offsetHeight > 0) 露着的底栏.add(底栏);
      else 露着的底栏.delete(底栏);
    }
    // 到下一帧再改：在观察的回调里改被观察的尺寸，浏览器会报循环。
    requestAnimationFrame(摆底部);
  });
  // 连点的第二下还落在正走着的那句上：什么也不做，也不漏给底下的东西。
  台.addEventListener('click', (事件) => 在走(事件.target as Element) && 事件.stopPropagation(), true);
  window.addEventListener(模态对话框变化事件, 跟上);
  // 手机锁着、人在别的应用里：没人看，就不算时间；回来从头说。
  document.addEventListener('visibilitychange', () => {
    for (const 项 of 台上) 项.重新计时();
  });
  return { 台, 看底栏, 列们: { 顶边, top, center, bottom } satisfies Record<提示位置, HTMLElement> };
}

function 取台(): ReturnType<typeof 搭台> {
  if (!搭好的) {
    // Must be assigned before 跟上, which calls 取台 again and would otherwise build stages without
    // end.
    搭好的 = 搭台();
    跟上();
  }
  return 搭好的;
}

const 在走 = (里面: Element): boolean => 里面.closest('[data-leaving]') !== null;
const 能按 = (元素: HTMLElement): boolean => 元素.matches('button, :has(button)');
const 有焦点 = (元素: HTMLElement): boolean => 元素.matches(':focus-within');

/** 重新显示一次，它就成了顶层里最新的，盖住先打开的。 */
function 跟上(): void {
  const { 台, 列们 } = 取台();
  const 门户 = 浮层管理器.获得门户根();
  if (弹出层开着(台)) 台.hidePopover?.();
  if (台.parentElement !== 门户) 门户.append(台);
  台.showPopover?.();
  // 面板和确认框的按钮在下面：底部的话这时站到顶上，离线提示干脆藏起来。
  const 开着面板 = ['sheet', 'confirm', 'fade'].includes(获得最上层模态对话框()?.dataset.interaction ?? '');
  // Order 0 puts the bottom column right after the top one, ahead of the centre; 2 puts it back at
  // the end.
  应用样式(列们.bottom, { order: 开着面板 ? '0' : '2' });
  for (const { 元素, 停留, 要紧 } of 台上)
    if (停留 === 0 && !要紧) 元素.style.visibility = 开着面板 ? 'hidden' : 'visible';
  摆底部();
}

/** 看完一句话的工夫：抬眼，再一个字一个字读；英文三个字母抵一个汉字。 */
function 读完要(文字: string, 要紧 = false): number {
  const 字母 = 文字.match(/[\u0020-\u024f]/g)?.length ?? 0;
  // 用完了 gives 1000 + 150 × 3 = 1450 ms. "Undo" counts as 4 − 8/3 characters and gives 1200.
  return (要紧 ? 3500 : 1000) + 150 * (文字.length - 字母 * (2 / 3));
}

/** 同一句话再说一遍，换掉前一条；里面有按钮的不换：一样的话，撤销的不是一件事。 */
export function 上台(元素: HTMLElement, 说的: 一句): 提示句柄 {
  const { 文字, 位置, 停留, 要紧, 走了 } = 说的;
  const 变换 = { transform: 隐藏变换[位置] };
  let 计时器: ReturnType<typeof setTimeout> | undefined;
  const 移除 = () => {
    clearTimeout(计时器);
    元素.remove();
    // The set decides whether this is the first removal, so 走了 runs once even if a delayed removal
    // follows a forced one.
    if (!台上.delete(项)) return;
    摆底部();
    走了?.();
  };
  const 关闭 = () => {
    // Repeated closing does nothing, whether the notice is still fading or already gone.
    if (在走(元素) || !台上.has(项)) return;
    元素.dataset.leaving = '';
    // Until 移除 runs the element keeps its place, and with a button it goes on catching clicks for
    // the extra 260 ms.
    void 播放离场(元素, 变换).then(() => (能按(元素) ? setTimeout(移除, 还挡着) : 移除()));
  };
  // 正要按“撤销”的人，等他按完。
  const 到时 = () => (有焦点(元素) ? 重新计时() : 关闭());
  const 重新计时 = () => {
    clearTimeout(计时器);
    // The longer of the requested stay and the reading time wins. A stay of 0 or a hidden page
    // starts no timer.
    if (停留 > 0 && !document.hidden) 计时器 = setTimeout(到时, Math.max(停留, 读完要(文字, 要紧)));
  };
  const 项: 台上的 = { ...说的, 元素, 关闭, 移除, 重新计时 };
  // A matching notice that is already fading goes at once, even if it has a button.
  在(位置)
    .find((旧的) => 旧的.文字 === 文字 && (在走(旧的.元素) || !能按(旧的.元素)))
    ?.移除();
  元素.dataset.notice ??= '';
  const { 台, 列们 } = 取台();
  列们[位置].append(元素);
  台上.add(项);
  // Must come after the item joins the set, because the limit spares the last one added.
  限制条数(位置);
  // A lasting notice needs the full pass even on an open stage, since its visibility is decided
  // there.
  if (!弹出层开着(台) || 停留 === 0) 跟上();
  else 摆底部();
  播放入场(元素, 变换);
  重新计时();
  return { 关闭, 看得见: () => 元素.isConnected && 元素.style.visibility !== 'hidden' };
}

/** 换了人：前一个人的“再存一次”“撤销”，后来的人不该按得到。 */
export function 收走能按的(): void {
  for (const 项 of 台上) if (能按(项.元素)) 项.关闭();
}

/** 要紧的、有焦点的谁也挤不走，刚说的那句也留着。 */
function 限制条数(位置: 提示位置): void {
  // 顶边 and top stand together and share one limit of three.
  const 几处 = 位置 === '顶边' || 位置 === 'top' ? ['顶边', 'top'] : [位置];
  const 一起的 = [...台上].filter((项) => 几处.includes(项.位置));
  const 挤得走的 = 一起的.filter(({ 要紧, 元素 }) => !要紧 && !有焦点(元素)).slice(0, -1);
  // Three urgent notices and a new one make four with none to remove, so the limit can be
  // exceeded. Those pushed out vanish without a fade.
  for (const 项 of 挤得走的.slice(0, Math.max(0, 一起的.length - 最多条数))) 项.移除();
}

/** 里面有人要看、要点的东西：它在眼前时，底部的提示停在它上面。 */
export function 提示停在上面<元 extends HTMLElement>(底栏: 元): 元 {
  取台().看底栏.observe(底栏);
  return 底栏;
}

export function 摆底部(): void {
  const 底下 = 在('bottom');
  const 常驻的 = 底下.filter(({ 停留, 元素 }) => 停留 === 0 && 元素.style.visibility !== 'hidden').length;
  const 对话框 = 获得最上层模态对话框();
  // 一直留着的不盖住底下的东西：最上面的那一页、那个面板多留这么高。
  const 全页 = (对话框 ?? document.documentElement).style;
  // Two lasting notices reserve 20 + 104 = 124 px.
  const 到这里 = 常驻的 > 0 ? `${20 + 52 * 常驻的}px` : '0px';
  if (全页.getPropertyValue('--常驻提示到') !== 到这里) 全页.setProperty('--常驻提示到', 到这里);
  // 没有要摆的，就不叫浏览器重算位置。
  if (底下.length === 0) return;
  const { 台, 列们 } = 取台();
  const 最低 = 'max(var(--安全区底部), var(--软键盘高度)) + 16px';
  // Put back to the lowest place before measuring; measured from an earlier lift, a bar further up
  // could count as being in the way.
  应用样式(台, { bottom: `calc(${最低})` });
  const 碍着的 = 列们.bottom.getBoundingClientRect().top;
  // With a dialog open, bars outside it are ignored.
  const 离底 = [...露着的底栏]
    .filter((底栏) => !对话框 || 包含元素(对话框, 底栏))
    .map((底栏) => 底栏.getBoundingClientRect())
    .map(({ top, bottom }) => (bottom > 碍着的 ? innerHeight - top + 12 : 0));
  应用样式(台, { bottom: `max(${最低}, ${Math.max(0, ...离底)}px)` });
}
