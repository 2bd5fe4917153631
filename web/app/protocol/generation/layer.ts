/*
 * Opens the full-screen layer in which the generation steps are drawn, and gives its caller the
 * handles to cancel, fade or close it. Steps draw into the inner container; two observers on that
 * container block taps just after a page is added and move focus to the new page's title.
 * Cancelling settles a promise that steps can race against, but leaves the layer on screen;
 * closing cancels first and then takes the layer down. A caller therefore has to close it even
 * after a cancel.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import { 模态对话框变化事件 } from '../../../toolkit/overlay/modal-registry';
import { 保留强制底层, 显示强制底层, 移除强制底层 } from '../../shell/frame/forced-layer';
import { 创建流程出口 } from '../../shell/kit/flow-page';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 等待动画 } from '../../shell/layers/motion';
import { 获得路由影子 } from '../../shell/navigation/router';
import { 流程样式 } from './style';
import { 翻译固定文案 } from './texts';

/** 一个步骤画在哪里，和人走了没有。 */
export type 步骤宿主 = { 容器: HTMLElement; 取消了: Promise<'cancel'> };
export type 生成流程层 = 步骤宿主 & {
  根: HTMLElement;
  还在(): boolean;
  取消(): void;
  关闭(): void;
  淡出关闭(): Promise<void>;
};

export const 层样式 = css`
  .flow-layer {
    position: fixed;
    inset: 0;
    z-index: 150;
    background: var(--引导页面背景);
    color: var(--文字颜色);
  }
  .flow-layer[data-guided] button {
    transition:
      background-color 150ms,
      border-color 150ms;
  }
  /* 标题在进度条下面；等着的那一页还没有页头，出口已经在它该在的地方。盖在上面的面板不算一页。 */
  .flow-layer:has(
      .flow-stage > [data-flow-waiting],
      .flow-stage > :last-of-type:not(dialog) header > [role="img"] + [data-flow-title]
    )
    > [data-flow-exit] {
    top: calc(var(--安全区顶部) + 38px) !important;
  }
  /* 没有页头的几页，右上角是绒豆说的话，底色也各不相同；自己有返回的，不用再给一个。 */
  .flow-layer:not(:has(.flow-stage > [data-flow-waiting], .flow-stage > :last-of-type:not(dialog) [data-flow-title]))
    > [data-flow-exit] {
    right: auto !important;
    left: max(12px, 50% - 228px);
    background: var(--实色卡片背景);
    box-shadow: var(--浅阴影);
  }
  .flow-layer:not(
      :has(.flow-stage > [data-flow-waiting], .flow-stage > :last-of-type:not(dialog) [data-flow-title])
    ):has(.flow-stage > :last-of-type:not(dialog) [data-focus="back"])
    > [data-flow-exit] {
    display: none;
  }
  .flow-stage {
    position: relative;
    max-width: 480px;
    height: 100%;
    margin: 0 auto;
    overflow: hidden;
  }
  .flow-stage[data-fresh] {
    pointer-events: none;
    user-select: none;
  }
`;

/** 各步的按钮都在同一个地方：连点两下，第二下会替人答了他还没看见的那一页。 */
export function 防连点(容器: HTMLElement): void {
  let 计时: ReturnType<typeof setTimeout> | undefined;
  const 换了页 = () => {
    // The data-fresh mark switches off pointer events through the style above. Another page
    // arriving within the 350 ms restarts the wait, so the last one gets its full time.
    容器.dataset.fresh = '';
    clearTimeout(计时);
    计时 = setTimeout(() => delete 容器.dataset.fresh, 350);
  };
  // 旧的一页走完了动画才拿掉，那时新的一页他已经看了一会儿，也许正按着。
  new MutationObserver((变化们) => {
    if (变化们.some(({ addedNodes }) => addedNodes.length > 0)) 换了页();
  }).observe(容器, { childList: true });
}

/** 从卡片中间的小标题读起，就错过了它前面的话。 */
function 在卡片开头(题目: Element): boolean {
  // Climbs to the direct child of the card that holds the heading, then walks back past progress
  // bars, hidden decoration and empty elements. Running out of siblings means nothing readable
  // comes before it.
  let 前面的 = 题目.closest('.guided-card > *')?.previousElementSibling;
  while (前面的 && (前面的.matches('[role="progressbar"], [aria-hidden]') || !前面的.textContent.trim()))
    前面的 = 前面的.previousElementSibling;
  return !前面的;
}

/** 卡片开头问的那句话，不然是页名，再不然是绒豆说的话。 */
const 找题目们 = (页: Element) => {
  const 找 = (选择器: string) => [...页.querySelectorAll<HTMLElement>(选择器)];
  // The order is the order of preference. A heading may be listed twice, which costs no more than
  // a second attempt to focus it.
  return [...找('.guided-card h2').filter(在卡片开头), ...找('h1, h2, [role="heading"]'), ...找('[role="status"]')];
};

/** 换了一页，焦点就到它的题目上：按键和读屏从那里接着走。还是那一页，就回到他刚才的地方。 */
export function 焦点跟着页走(容器: HTMLElement, signal: AbortSignal): void {
  let 刚才: HTMLElement | null = null;
  const 对准 = () => {
    // Looks from the last child backwards, because new pages are appended after old ones. Dialogs,
    // inert pages and pages with no title are passed over.
    const 页 = [...容器.querySelectorAll(':scope > :not(dialog, [inert])')]
      .reverse()
      .find((页) => 找题目们(页).length > 0);
    if (!页) return;
    // Calling focus on a hidden element does nothing and throws nothing, so success is judged by
    // whether focus really landed inside the page.
    const 接得住 = (元素: HTMLElement) => {
      元素.focus({ preventScroll: true });
      return 页.matches(':focus-within');
    };
    if (页.matches(':focus-within') || (刚才 && 页.contains(刚才) && 接得住(刚才))) return;
    // 藏着的、下面垫着的接不住。
    找题目们(页).some((题目) => {
      // A heading takes focus from script once it has a tabIndex, and -1 keeps it out of the Tab
      // order.
      题目.tabIndex = -1;
      return 接得住(题目);
    });
  };
  const 观察 = new MutationObserver((变化们) => {
    // 有的页先藏着，或者先不让碰。
    for (const 页 of 变化们.flatMap(({ addedNodes }) => [...addedNodes]))
      观察.observe(页, { attributes: true, attributeFilter: ['inert', 'style'] });
    对准();
  });
  观察.observe(容器, { childList: true });
  容器.addEventListener('focusin', ({ target }) => {
    刚才 = target as HTMLElement;
  });
  // 盖在上面的对话框关了，或者这一层又回到眼前。
  window.addEventListener(模态对话框变化事件, 对准, { signal });
}

/** 开在应用的根上：流程里会打开别的页面，做完了要回首页，哪一页都装不下它。 */
export function 打开生成流程层(引导样式 = false): 生成流程层 {
  const 容器 = 创建元素('div', { className: 'flow-stage' });
  const 根 = 创建元素('div', {
    className: 'flow-layer',
    role: 'dialog',
    ariaLabel: 翻译固定文案('生成护肤计划'),
    children: [创建页面通用样式(), 创建元素('style', { textContent: 层样式 + 流程样式 }), 容器],
  });
  // 排在各页后面，才不会抢了它们的焦点。
  根.append(创建流程出口(() => 取消()));
  const 监听 = new AbortController();
  防连点(容器);
  焦点跟着页走(容器, 监听.signal);
  const 取消了 = 创建待定<'cancel'>();
  let 已取消 = false;
  // The exit button above reaches this through an arrow function, since the constant does not
  // exist yet when the button is built.
  const 取消 = () => {
    已取消 = true;
    取消了.完成('cancel');
  };
  const 关闭 = () => {
    // Cancelling comes first, so a step still racing against 取消了 is released before its page
    // disappears.
    取消();
    监听.abort();
    移除强制底层();
    关闭交互层(根, true, undefined, true);
  };
  if (引导样式) {
    显示强制底层(false);
    保留强制底层();
    Object.assign(根.dataset, { pauseDelayMs: '320', guided: '' });
  }
  // 被带着走的人本来就在等候的画面上：淡入看不出换了一层。
  打开交互层(获得路由影子(), 根, 根, 引导样式 ? 'fade' : 'detail', 取消);
  return {
    根,
    容器,
    取消了: 取消了.结果,
    取消,
    关闭,
    // The flag covers a cancel, which leaves the element in place; isConnected covers a layer that
    // was removed some other way.
    还在: () => !已取消 && 根.isConnected,
    async 淡出关闭() {
      根.style.pointerEvents = 'none';
      await 等待动画(根.animate({ opacity: [1, 0] }, { duration: 200, fill: 'forwards' }));
      关闭();
    },
  };
}
