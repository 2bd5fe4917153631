/*
 * Opens, suspends and closes layers shown in modal dialogs. Opening wraps the layer if needed,
 * records it in the shared table and list, shows the dialog, and then registers with navigation
 * when that is connected. Closing marks the record, lets navigation refuse, plays the leaving
 * animation, and ends in one function that removes the record and runs the queued callbacks.
 * Suspending closes the dialog but keeps the record, so navigation can show it again.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 浮层管理器 } from '../../../toolkit/overlay/manager';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 播放交互层动画, 暂不模糊, 淡化 } from './layer-animation';
import { 交互层列表, type 交互层形式, 交互层接口, 交互层表, type 交互层记录, type 交互层钩子 } from './layer-records';
import { 全屏对话框外观, 关闭模态, 打开模态, 挡住连点, 接管关闭请求, 看得见 } from './modal';
import { 减弱动效中, 等待动画 } from './motion';

const 层规则 = css`
  .vorbel-interaction-layer::backdrop {
    background: rgba(0, 0, 0, 0.32);
    -webkit-backdrop-filter: none;
    backdrop-filter: none;
    animation: vorbel-backdrop-in 240ms ease-out;
  }
  .vorbel-interaction-layer:is([data-wrapped="true"], [data-interaction="detail"])::backdrop {
    background: transparent;
  }
  .vorbel-interaction-layer[data-closing="true"]::backdrop {
    animation: vorbel-backdrop-out 240ms ease-in forwards;
  }
  @keyframes vorbel-backdrop-in {
    from {
      opacity: 0;
    }
  }
  @keyframes vorbel-backdrop-out {
    to {
      opacity: 0;
    }
  }
  @media (prefers-reduced-motion: reduce) {
    .vorbel-interaction-layer::backdrop {
      animation: none !important;
    }
  }
`;

/** 有自己对话框的层直接用它，其余的包上一个铺满屏幕的。 */
function 取得对话框(层: HTMLElement, 内容: HTMLElement, 形式: 交互层形式): HTMLDialogElement {
  if (层 instanceof HTMLDialogElement) return 层;
  // 再打开同一层：上次包着它的还在，名字也在它那里。
  const 上次的 = 层.parentElement;
  if (上次的 instanceof HTMLDialogElement) return 上次的;
  const 名称 =
    层.ariaLabel ?? 内容.ariaLabel ?? (形式 === 'detail' ? 翻译固定文案('详情页面') : 双语('操作面板', 'Actions'));
  const 说明 = 层.getAttribute('aria-describedby') ?? 内容.getAttribute('aria-describedby');
  const 对话框 = 创建元素('dialog', {
    'aria-label': 名称,
    'aria-describedby': 说明,
    // 挑语言、庆祝也从中间冒出来，却不是警告。
    role: 形式 === 'confirm' && 说明 ? 'alertdialog' : null,
    'data-wrapped': 'true',
    // 里面固定住的元素也以它为界，而不是屏幕。
    style: { ...全屏对话框外观, contain: 'layout' },
    children: 层,
  });
  // 得到焦点的是外面这个：名字和说明都归它，里面的不再自称对话框。
  for (const 里面的 of [层, 内容]) {
    if (!里面的.getAttribute('role')?.endsWith('dialog')) continue;
    里面的.setAttribute('role', 'presentation');
    for (const 名 of ['aria-modal', 'aria-label', 'aria-describedby']) 里面的.removeAttribute(名);
  }
  return 对话框;
}

export function 打开交互层(
  根: HTMLElement | ShadowRoot,
  层: HTMLElement,
  内容: HTMLElement,
  形式: 交互层形式,
  请求关闭: () => void = () => 关闭交互层(层),
  允许关闭: () => boolean = () => true,
): void {
  // 藏起来的主栏页面里开出的对话框看不见，却让整个屏幕都点不了。
  if (交互层表.has(层) || !看得见(根)) return;
  // Layers whose page has left the document are cleared first, so their records do not sit below
  // the new one.
  清扫交互层();
  const 对话框 = 取得对话框(层, 内容, 形式);
  对话框.classList.add('vorbel-interaction-layer');
  对话框.dataset.interaction = 形式;
  对话框.setAttribute('autofocus', '');
  对话框.tabIndex = -1;
  const 规则 = 创建元素('style', { textContent: 层规则 });
  对话框.append(规则);
  const 监听 = new AbortController();
  const 记录: 交互层记录 = {
    层,
    对话框,
    内容,
    形式,
    请求关闭,
    允许关闭,
    正在关闭: false,
    关闭后: [() => 监听.abort(), () => 规则.remove()],
    挂起: false,
    导航: null,
  };
  // Recorded before navigation is told: its hooks may end the layer during registration, and
  // ending works only on a recorded layer.
  交互层表.set(层, 记录);
  交互层列表.push(记录);
  交互层接口.可见观察者?.显示(层);
  const 取消 = () => {
    // With navigation connected, Escape becomes a step back there, and the hooks close the layer.
    // Otherwise the layer's own permission decides.
    if (记录.导航) 记录.导航.返回();
    else if (!记录.正在关闭 && 允许关闭()) 请它走(记录);
  };
  const 已关 = ({ target }: Event) => {
    // Suspending also closes the dialog, and a dialog may be open again by the time the event
    // arrives; neither counts as being closed by others. The target check ignores events from
    // elsewhere.
    if (target === 对话框 && !记录.挂起 && !对话框.open) 丢下交互层(记录);
  };
  const 按到 = (事件: MouseEvent) => 事件.target === 层 && 浮层管理器.按着提示(事件) && 事件.stopPropagation();
  对话框.addEventListener('click', 按到, { capture: true, signal: 监听.signal });
  接管关闭请求(对话框, 取消, 监听.signal);
  对话框.addEventListener('close', 已关, { signal: 监听.signal });
  根.append(对话框);
  打开模态(对话框);
  挡住连点(对话框);
  记录.导航 = 交互层接口.导航登记?.(层, 创建导航钩子(记录, 根)) ?? null;
  内容.style.animation = 'none';
  if (层 !== 内容 && !减弱动效中()) {
    淡化(层, false);
    暂不模糊(层, false);
  }
  播放交互层动画(内容, 形式, false);
}

/** 主人没有关，或者以为早就关了，也一定关上：留下的对话框会让整个屏幕都点不了。 */
function 请它走(记录: 交互层记录): void {
  if (!记录.正在关闭) 记录.请求关闭();
  // Compares the record, not just the layer: the owner may have closed this one and opened the
  // same element again with a new record.
  if (交互层表.get(记录.层) === 记录) 关闭交互层(记录.层);
}

export function 关闭交互层(层: HTMLElement, 立即 = false, 关闭后?: () => void, 作为完成 = false): void {
  const 记录 = 交互层表.get(层);
  if (!记录) {
    层.remove();
    关闭后?.();
    return;
  }
  // Queued even when the layer is already leaving, so a second caller is answered too.
  if (关闭后) 记录.关闭后.push(关闭后);
  if (记录.正在关闭 && !立即) return;
  const 已在关闭 = 记录.正在关闭;
  记录.正在关闭 = true;
  // Navigation is asked once per closing. If it answers false the flag is restored, and callbacks
  // already queued wait for a later close. Without navigation the result is undefined, which
  // passes.
  if (!已在关闭 && 记录.导航?.关闭(作为完成) === false) {
    记录.正在关闭 = false;
    return;
  }
  if (立即) 结束交互层(记录);
  else 播放离开(记录);
}

/** 立刻收掉一层；已经收掉的再收一次什么也不做。 */
export function 结束交互层(记录: 交互层记录): void {
  const { 层, 对话框, 内容 } = 记录;
  if (交互层表.get(层) !== 记录) return;
  交互层表.delete(层);
  交互层列表.splice(交互层列表.indexOf(记录), 1);
  // A layer that played its leaving animation was already reported hidden when that began.
  if (!对话框.dataset.closing) 交互层接口.可见观察者?.隐藏(层);
  // 同一层以后可能再打开，不留下离开时的样子。
  for (const 动画 of [...层.getAnimations(), ...内容.getAnimations()]) 动画.cancel();
  delete 对话框.dataset.closing;
  对话框.style.pointerEvents = '';
  关闭模态(对话框);
  对话框.remove();
  // Emptying the queue before running it keeps a callback from being run twice if it closes
  // something again.
  for (const 后续 of 记录.关闭后.splice(0)) 后续();
}

export function 清扫交互层(): void {
  // Suspended layers may be detached for a while and come back through 激活, so they are left alone.
  // Filtering first gives a separate array, since dropping a record changes the list.
  const 没了的 = 交互层列表.filter(({ 对话框, 挂起 }) => !对话框.isConnected && !挂起);
  for (const 记录 of 没了的.reverse()) 丢下交互层(记录);
}

/** 对话框被别人关了，或者跟着页面离开了文档：等着它的人也要得到答复。 */
function 丢下交互层(记录: 交互层记录): void {
  if (!记录.正在关闭) 记录.请求关闭();
  记录.导航?.关闭();
  结束交互层(记录);
}

function 播放离开(记录: 交互层记录): void {
  const { 层, 对话框, 内容, 形式 } = 记录;
  交互层接口.可见观察者?.隐藏(层);
  对话框.style.pointerEvents = 'none';
  对话框.dataset.closing = 'true';
  if (层 !== 内容 && !减弱动效中()) {
    淡化(层, true);
    暂不模糊(层, true);
  }
  const 动画 = 播放交互层动画(内容, 形式, true);
  // There is no animation to wait for under reduced motion, except for fade, so the layer ends in
  // the same call.
  if (动画) void 等待动画(动画).then(() => 结束交互层(记录));
  else 结束交互层(记录);
}

function 创建导航钩子(记录: 交互层记录, 根: HTMLElement | ShadowRoot): 交互层钩子 {
  const { 层, 对话框 } = 记录;
  let 暂停计时: ReturnType<typeof setTimeout> | undefined;
  const 收起 = () => {
    // Checked again because a delayed call could otherwise close a layer that is active again or
    // already leaving.
    if (记录.挂起 && !记录.正在关闭) 关闭模态(对话框);
  };
  return {
    激活() {
      if (记录.正在关闭) return;
      // The dialog may have been taken out of the document while suspended; it goes back only if
      // its root is still there, because showModal needs a connected element.
      if (!对话框.isConnected) {
        if (!根.isConnected) return;
        根.append(对话框);
      }
      if (记录.挂起) 交互层接口.可见观察者?.显示(层);
      记录.挂起 = false;
      clearTimeout(暂停计时);
      if (!对话框.open) 打开模态(对话框);
    },
    暂停() {
      if (记录.正在关闭 || 记录.挂起) return;
      记录.挂起 = true;
      交互层接口.可见观察者?.隐藏(层);
      const 延迟 = Number(层.dataset.pauseDelayMs ?? 0);
      if (延迟 > 0) 暂停计时 = setTimeout(收起, 延迟);
      else 收起();
    },
    结束: () => 请它走(记录),
    允许离开: () => !记录.正在关闭 && 记录.允许关闭(),
  };
}

/** 丢下整个页面时，从上到下收掉所有层，不等动画。 */
export function 结束全部交互层(): void {
  // Ending a layer splices the list, so a reversed copy is walked.
  for (const 记录 of [...交互层列表].reverse()) {
    if (!记录.正在关闭) 记录.请求关闭();
    结束交互层(记录);
  }
}
