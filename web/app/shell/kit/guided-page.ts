/*
 * Lays out a guided step: flow header on top, then a scrolling middle with the mascot, its speech
 * bubble and the answer card, and a footer if there is a main button. 创建引导页框 takes everything from
 * one configuration object and keeps no state, so a changed step is drawn by building a new page.
 */
import { 列出素材, type 素材名, 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, 块, type 子内容 } from '../../../toolkit/base';
import { 创建流程页头, 创建流程页脚 } from './flow-page';

/**
 * Addresses are looked up once, when the module loads.
 */
export const 吉祥物姿势图 = Object.fromEntries(列出素材('姿势').map((名) => [名, 素材地址('姿势', 名)])) as Record<
  素材名<'姿势'>,
  string
>;

/** 一句话尽量在标点后面换行；一段比一行还长，才在里面断，标点也不会落到行首。没有标点的长句用 `\u200b` 指。 */
export const 可在标点后断行 = (文字: string): HTMLElement[] =>
  (文字.match(/[^，；。！？\u200b]*(?:[，；。！？]+[”）]?|\u200b|$)/g) ?? []).filter(Boolean).map((段) =>
    创建元素('span', {
      style: { display: 'inline-block', wordBreak: 'normal', textWrap: 'balance' },
      children: 段.replace('\u200b', ''),
    }),
  );

export type 引导页配置 = {
  步骤: number;
  标题: string;
  /**
   * An image address, such as an entry of 吉祥物姿势图, not the name of a pose.
   */
  姿势: string;
  /**
   * Split after punctuation for display: "好，走吧。" becomes the pieces "好，" and "走吧。", each kept on
   * one line if it fits.
   */
  气泡: string;
  卡内容: 子内容;
  /**
   * Without it the page has no footer, and 次按钮 is not shown either.
   */
  主按钮?: HTMLElement | undefined;
  /**
   * Its presence switches the footer to the two-row layout.
   */
  次按钮?: HTMLElement | undefined;
  返回?: (() => void) | null | undefined;
  /**
   * Gives the mascot more room: in a viewport 800px high the area is at least 416 - 170 = 246px
   * instead of 240 - 100 = 140px.
   */
  大Mirvo?: boolean;
  /**
   * Leaves the progress bar out, so 进度未开始 then makes no visible difference.
   */
  留空进度?: boolean;
  /**
   * Draws the progress at stage 0 whatever 步骤 says.
   */
  进度未开始?: boolean;
};

/**
 * The footer rule needs !important because 创建流程页脚 sets its rows and padding inline; it folds the
 * second row away while an alert placed there is empty. The mascot image is 18px taller than its
 * area and has a bottom margin of -18px, so its foot reaches behind the card without making the
 * area higher.
 */
const 页框样式 = css`
  .guided-page {
    display: flex;
    flex-direction: column;
    width: 100%;
    height: 100%;
    overflow: hidden;
    background: var(--引导页面背景);
    color: var(--文字颜色);
  }
  .guided-page > * {
    width: 100%;
    max-width: 480px;
    margin-inline: auto;
  }
  .guided-page > footer:has(> [role="alert"]:empty) {
    grid-template-rows: auto 0 !important;
    padding-bottom: calc(12px + var(--安全区底部)) !important;
  }
  .guided-main {
    display: flex;
    flex: 1;
    flex-direction: column;
    min-height: 0;
    overflow: hidden auto;
    overscroll-behavior: contain;
    scroll-padding: 24px;
  }
  .guided-host {
    --高: clamp(92px, 30dvh - 100px, 160px);
    display: flex;
    flex: none;
    align-items: center;
    gap: 4px;
    min-height: var(--高);
    padding: 0 20px;
  }
  .guided-host:not(.guided-large) img {
    max-width: 40%;
  }
  .guided-host.guided-large {
    --高: clamp(140px, 52dvh - 170px, 280px);
  }
  .guided-host img {
    flex: none;
    align-self: flex-end;
    width: calc(var(--高) * 1.05);
    max-width: 62%;
    height: calc(var(--高) + 18px);
    margin-bottom: -18px;
    object-fit: contain;
    object-position: bottom;
    user-select: none;
  }
  .guided-host p {
    margin: 0 0 8px;
    padding: 12px 16px;
    border-radius: 22px 22px 22px 6px;
    background: var(--实色卡片背景);
    box-shadow: var(--柔和卡片阴影);
    font-size: var(--字号-强调);
    font-weight: 800;
    line-height: 1.45;
    word-break: keep-all;
  }
  .guided-card {
    position: relative;
    display: flex;
    flex: 1 0 auto;
    flex-direction: column;
    gap: 16px;
    margin: 0 12px;
    padding: 22px 16px 28px;
    border-radius: 28px 28px 0 0;
    background: var(--实色卡片背景);
    box-shadow: var(--柔和卡片阴影);
  }
  @media (prefers-reduced-motion: no-preference) {
    .guided-card > * {
      animation: guided-in 0.36s cubic-bezier(0.2, 0.8, 0.2, 1) backwards;
    }
    .guided-host img {
      transform-origin: bottom;
      animation: guided-breathe 3.6s ease-in-out infinite;
    }
  }
  @keyframes guided-in {
    from {
      opacity: 0;
      translate: 0 10px;
    }
  }
  @keyframes guided-breathe {
    50% {
      scale: 1.015 1.03;
    }
  }
`;

/** 一页只问一件事：Mirvo 在上面说话，卡片里作答，按钮在底下。占满它的容器。 */
export function 创建引导页框(配置: 引导页配置): HTMLElement {
  const { 步骤, 标题, 姿势, 气泡, 卡内容, 主按钮, 次按钮, 返回, 大Mirvo, 留空进度, 进度未开始 } = 配置;
  // The style element travels inside the page, so the rules also apply when the page is placed in
  // a shadow root.
  return 块(
    'guided-page',
    创建元素('style', { textContent: 页框样式 }),
    创建流程页头(标题, 进度未开始 ? 0 : 步骤, 返回 ?? undefined, 留空进度),
    创建元素('main', {
      className: 'guided-main',
      tabIndex: 0,
      ariaLabel: 标题,
      children: [
        块(
          大Mirvo ? 'guided-host guided-large' : 'guided-host',
          创建元素('img', { src: 姿势, alt: '', draggable: false }),
          创建元素('p', { role: 'status', children: 可在标点后断行(气泡) }),
        ),
        创建元素('section', { className: 'guided-card', children: 卡内容 }),
      ],
    }),
    主按钮 && 创建流程页脚(主按钮, 次按钮, Boolean(次按钮)),
  );
}
