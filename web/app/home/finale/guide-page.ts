/*
 * Supplies the shared look and building blocks of the closing pages: a mascot with a speech bubble
 * above a card that holds a picture, a hint line and buttons. A caller builds its buttons, passes
 * them with the text and picture to get a page, then lays that page over the host. The page's
 * inner parts are returned too, so a multi-step guide can change text, picture and buttons in
 * place instead of stacking a new page for each step.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import { 创建按钮 } from '../../shell/kit/controls';
import { 播放入场动画 } from '../../shell/layers/entrance';
import { 轻触再 } from '../../shell/native/haptics';

/**
 * The spacer above the mascot is half the content height minus 341px, never below zero: 800px
 * gives 59px, while 682px or less gives none. The phone drawing is 337px tall and shrinks in steps
 * that match the container queries: 0.9 makes it about 303px, 0.78 about 263px, 0.66 about 222px
 * and 0.53 about 179px, just under the stage's 180px minimum. Changing the drawing's height means
 * recalculating these limits.
 */
const 引导页样式 = css`
  .finale-page {
    position: absolute;
    inset: 0;
    z-index: 60;
    display: flex;
    flex-direction: column;
    padding: var(--安全区顶部) 0 calc(8px + var(--安全区底部) / 5);
    overflow-y: auto;
    background: var(--引导页面背景);
    color: var(--文字颜色);
  }
  .finale-page::before {
    content: "";
    flex: 0 1 max(0px, 50% - 341px);
  }
  .finale-mascot {
    z-index: 1;
    display: flex;
    flex: none;
    align-items: center;
    margin: 0 16px -30px;
  }
  .finale-mascot img {
    width: 45%;
    max-width: 24dvh;
    aspect-ratio: 1;
    object-fit: contain;
  }
  .finale-bubble {
    position: relative;
    flex: 1;
    margin: 0 0 24px;
    padding: 16px 18px;
    border-radius: 24px;
    background: var(--实色卡片背景);
    box-shadow: var(--柔和卡片阴影);
    font-size: 17px;
    font-weight: 800;
    line-height: 1.5;
  }
  .finale-bubble::before {
    content: "";
    position: absolute;
    top: min(34px, 50% - 8px);
    left: -7px;
    width: 16px;
    height: 16px;
    background: inherit;
    transform: rotate(45deg);
  }
  .finale-bubble span {
    display: block;
    white-space: pre-line;
    text-wrap: balance;
  }
  .finale-card {
    position: relative;
    display: flex;
    flex: 0 1 500px;
    flex-direction: column;
    gap: 12px;
    min-height: min-content;
    margin: 0 16px;
    padding: 38px 20px 14px;
  }
  .finale-stage {
    position: relative;
    display: grid;
    flex: 1;
    min-height: 180px;
  }
  .finale-stage > * {
    display: grid;
    grid-area: 1 / 1;
    place-content: center;
    justify-items: center;
    gap: 14px;
    text-align: center;
  }
  /* 示意图多大都不撑开卡片，只跟着剩下的地方缩。 */
  .finale-stage > [aria-hidden] {
    position: absolute;
    inset: 0;
    container-type: size;
  }
  .finale-stage > div > img {
    width: auto;
    height: clamp(56px, 30dvh - 130px, 96px);
  }
  .finale-stage p {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    text-wrap: balance;
  }
  .finale-stage .wgi-phone {
    scale: 0.9;
    transition: scale 200ms;
  }
  @container (max-height: 302px) {
    .finale-stage .wgi-phone {
      scale: 0.78;
    }
  }
  @container (max-height: 262px) {
    .finale-stage .wgi-phone {
      scale: 0.66;
    }
  }
  @container (max-height: 222px) {
    .finale-stage .wgi-phone {
      scale: 0.53;
    }
  }
  .finale-buttons {
    display: grid;
    gap: 4px;
  }
  .finale-buttons .kit-primary {
    border-radius: 24px;
    font-weight: 800;
  }
  .finale-hint {
    margin: 0;
    font-size: var(--字号-说明);
    font-weight: 700;
    text-align: center;
    text-wrap: balance;
  }
  .finale-hint:empty {
    display: none;
  }
  .finale-notice {
    display: flex;
    align-items: center;
    gap: 12px;
    padding: 12px 14px;
    border-radius: 18px;
    background: var(--次要背景颜色);
    font-size: var(--字号-正文);
    text-align: left;
  }
  .finale-notice img {
    width: 40px;
    height: 40px;
    border-radius: 10px;
    background: var(--强调背景颜色);
  }
  .finale-notice b {
    display: block;
  }
`;

/**
 * The inner span is returned beside the bubble so later text goes into the same live region, and
 * role status lets screen readers announce the change.
 */
export function 创建可换字气泡(文字: string): { 气泡: HTMLElement; 文字节点: HTMLElement } {
  const 文字节点 = 创建元素('span', { children: 文字 });
  return {
    气泡: 创建元素('p', { className: 'finale-bubble', role: 'status', 'data-enter': '2', children: 文字节点 }),
    文字节点,
  };
}

export type 引导按钮 = [文字: string, 动作: () => void];

/** 没有副按钮时位置照留，主按钮不会上下跳。 */
export const 创建引导步骤按钮 = ([文字, 动作]: 引导按钮, 副?: 引导按钮): HTMLElement[] => [
  创建按钮(文字, {
    大小: '大',
    通栏: true,
    onclick: 轻触再(动作),
  }),
  创建按钮(副?.[0] ?? '', { 种类: '安静', onclick: () => 副?.[1](), style: { visibility: 副 ? 'visible' : 'hidden' } }),
];

/** 收尾的每一页盖在前一页上；下面的不再接键盘和读屏。 */
export function 盖上(宿主: HTMLElement, 页: HTMLElement): Promise<void> {
  // This runs before the append, so the new page is not made inert itself. Nothing here lifts the
  // flag or removes the older pages; that is left to the caller.
  for (const 旧 of 宿主.children) if (旧 instanceof HTMLElement) 旧.inert = true;
  宿主.append(页);
  // The entrance animation's promise is handed back, so a caller can hold its own effects until
  // the page has settled.
  return 播放入场动画(页);
}

/** 绒豆在上面说话，卡片里是图和按钮：通知和桌面组件的引导都是这个样子。 */
export function 创建引导页(文字: string, 图?: 子内容, 按钮们: HTMLElement[] = []) {
  const { 气泡, 文字节点 } = 创建可换字气泡(文字);
  // The extra div puts several picture elements into one grid cell. Without a picture the stage
  // starts empty, ready to be filled later.
  const 图区 = 创建元素('div', { className: 'finale-stage', children: 图 && 创建元素('div', { children: 图 }) });
  // While empty, this line is hidden by the :empty rule and takes no space; putting text in it is
  // enough to show it.
  const 提示行 = 创建元素('p', { className: 'finale-hint', role: 'status' });
  const 按钮区 = 创建元素('div', { className: 'finale-buttons', children: 按钮们 });
  const 绒豆 = 创建元素('img', { src: 素材地址('姿势', '握拳'), alt: '', 'data-enter': '2' });
  // The style element travels inside the page, so the rules also apply when the host sits in a
  // shadow root.
  const 页 = 创建元素('section', {
    className: 'finale-page',
    children: [
      创建元素('style', { textContent: 引导页样式 }),
      创建元素('div', { className: 'finale-mascot', children: [绒豆, 气泡] }),
      创建元素('div', { className: 'kit-card finale-card', 'data-enter': '4', children: [图区, 提示行, 按钮区] }),
    ],
  });
  return { 页, 文字节点, 图区, 提示行, 按钮区 };
}
