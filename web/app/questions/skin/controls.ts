/*
 * Supplies the building blocks shared by the skin test pages: their styles, small text and button
 * helpers, the header, the progress bar and the waiting page. The helpers return plain elements
 * and leave the answers to the caller. The progress bar also returns a function that fills the
 * current segment and then continues, so a page can wait for the animation before it moves on.
 */
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建图标按钮, 创建按钮, 创建返回按钮, type 按钮选项 } from '../../shell/kit/controls';
import { 创建引导页框, 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 轻触再 } from '../../shell/native/haptics';
import { 播放音效 } from '../../shell/sound/effects';
import { 翻译固定文案 } from './texts';

/**
 * The side padding keeps the column at 440px on wide screens: at 1000px it is 500 - 220 = 280 on
 * each side. The tick of an unselected option is hidden with visibility, so it keeps its room and
 * the text does not shift when chosen.
 */
const 控件样式 = css`
  /* 记号 .skin-flow-close */
  .skin-fill {
    height: 100%;
  }
  .skin-flow-page {
    display: flex;
    flex-direction: column;
    gap: 16px;
    height: 100%;
    padding: calc(var(--安全区顶部) + 14px) max(20px, 50% - 220px) calc(var(--安全区底部) + 20px);
    overflow: hidden auto;
  }
  .skin-flow-page > * {
    flex-shrink: 0;
  }
  .skin-flow-header {
    display: flex;
    align-items: center;
    gap: 8px;
  }
  .skin-flow-header > div {
    flex: 1;
  }
  .skin-flow-header h1 {
    margin: 0;
    font-size: var(--字号-页题);
    font-weight: 800;
  }
  .skin-flow-header p {
    margin: 2px 0 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .skin-note {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    line-height: 1.6;
    text-align: center;
    text-wrap: balance;
  }
  .skin-save-error {
    align-self: center;
    margin: 0;
    color: var(--错误前景);
    font-size: var(--字号-小);
    text-align: center;
  }
  .skin-heading {
    margin: 0;
    font-size: var(--字号-标题);
    font-weight: 800;
    line-height: 1.35;
  }
  .skin-stack {
    display: grid;
    gap: 10px;
  }
  .skin-centre {
    display: grid;
    gap: 10px;
    place-items: center;
    margin-block: auto;
    text-align: center;
  }
  .skin-centre canvas {
    width: 100%;
    max-width: 260px;
  }
  .skin-progress {
    width: min(240px, 72%);
    margin: 0 auto;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-weight: 700;
    text-align: center;
  }
  .skin-progress > div {
    display: flex;
    gap: 4px;
    margin-bottom: 8px;
  }
  .skin-progress span {
    flex: 1;
    height: 4px;
    overflow: hidden;
    border-radius: 2px;
    background: var(--轨道颜色);
  }
  .skin-progress .skin-progress-gap {
    margin-left: 10px;
  }
  .skin-progress .skin-progress-now {
    background: var(--进度环起色);
  }
  .skin-progress i {
    display: block;
    height: 100%;
    background: linear-gradient(90deg, var(--进度环起色), var(--进度环终色));
    transform-origin: left;
  }
  .skin-option {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: 4px;
    width: 100%;
    min-height: 52px;
    padding: 6px 10px 6px 14px;
    border: 1.5px solid transparent;
    border-radius: 18px;
    background: var(--实色卡片背景);
    color: inherit;
    font-size: var(--字号-舒展);
    font-weight: 700;
    line-height: 1.25;
    text-align: left;
    transition:
      background-color 150ms,
      border-color 150ms;
  }
  .skin-option svg {
    color: var(--主色调);
  }
  .skin-option[aria-pressed="false"] svg {
    visibility: hidden;
  }
  .guided-card .skin-option {
    background: var(--次要背景颜色);
  }
  .skin-option.skin-option[aria-pressed="true"] {
    border-color: var(--主色调);
    background: var(--选中背景颜色);
  }
  .skin-previous {
    align-self: center;
  }
  @media (prefers-reduced-motion: no-preference) {
    .skin-option[aria-pressed="true"] {
      animation: skin-pop 0.3s;
    }
    .skin-progress-now {
      animation: skin-pulse 1400ms ease-in-out infinite;
    }
  }
  @keyframes skin-pop {
    50% {
      scale: 0.975;
    }
  }
  @keyframes skin-float {
    50% {
      translate: 0 -6px;
    }
  }
  @keyframes skin-pulse {
    0%,
    100% {
      opacity: 0.55;
    }
  }
`;

/** 放这些控件的根里要有它；根里还放哪些页面，就接上它们的样式。 */
export const 创建肤质流程样式 = (...更多: string[]): HTMLStyleElement =>
  创建元素('style', { textContent: 控件样式 + 更多.join('') });

export const 块 = (className: string, ...children: 子内容[]): HTMLElement => 创建元素('div', { className, children });
export const 小字 = (文字: string): HTMLElement => 创建元素('p', { className: 'skin-note', children: 文字 });
export const 小标题 = (文字: string): HTMLElement => 创建元素('h2', { className: 'skin-heading', children: 文字 });
export const 插图 = (src: string, alt = ''): HTMLImageElement => 创建元素('img', { src, alt, draggable: false });
/**
 * A button given a 种类 is medium, otherwise large. 选项 is spread last, so a size or onclick in it
 * replaces the one set here.
 */
export const 宽按钮 = (文字: string, 动作: () => unknown, 选项: 按钮选项 = {}): HTMLButtonElement =>
  创建按钮(文字, { 大小: 选项.种类 ? '中' : '大', 通栏: true, onclick: 轻触再(动作), ...选项 });

/**
 * With no action the button is still created, but hidden, so callers receive an element either
 * way.
 */
export const 创建上一题按钮 = (动作: (() => void) | null): HTMLButtonElement =>
  提示停在上面(
    创建按钮(翻译固定文案('上一题'), {
      种类: '次要',
      className: 'skin-previous',
      hidden: !动作,
      onclick: () => 动作?.(),
    }),
  );

/**
 * The pressed state is fixed when the button is made. A tap plays the sound and runs 动作, so
 * showing the new choice is up to the caller.
 */
export const 创建勾选项按钮 = (文字: string, 选中: boolean, 动作: () => void, 音高序号 = 0): HTMLButtonElement =>
  创建元素('button', {
    className: 'skin-option',
    ariaPressed: String(选中),
    children: [文字, 创建线条图标('check', 18, 3)],
    onclick: 轻触再(() => {
      播放音效('选项选中', { 音高序号 });
      动作();
    }),
  });

/** 给了 `返回` 就只有返回，没有关闭。 */
export function 创建测肤流程头(标题: string, 说明: string, 关闭: () => void, 返回?: () => void): HTMLElement {
  return 创建元素('header', {
    className: 'skin-flow-header',
    children: [
      返回 && 创建返回按钮(返回),
      创建元素('div', { children: [创建元素('h1', { children: 标题 }), 创建元素('p', { children: 说明 })] }),
      !返回 &&
        创建图标按钮('close', 翻译固定文案('关闭肤质测试'), {
          有底: true,
          className: 'skin-flow-close',
          onclick: 轻触再(关闭),
        }),
    ],
  });
}

export type 进度请求 = {
  对比总数: number;
  补充总数: number;
  /**
   * 序号 starts at 0 and counts within its own group, not across the whole test.
   */
  当前: { 组: '对比' | '补充'; 序号: number };
  完成文字?: string;
};

/**
 * With 4 comparisons, 3 follow-ups and the follow-up at 序号 1, 位置 is 4 + 1 = 5 of 7. Five segments
 * are full, the sixth pulses, and the text ends in 2/3.
 */
export function 创建测肤进度条({ 对比总数, 补充总数, 当前: { 组, 序号 }, 完成文字 }: 进度请求) {
  const 总数 = 对比总数 + 补充总数;
  const [位置, 组内总数, 组名] =
    组 === '对比'
      ? [序号, 对比总数, 双语('肤感对比', 'Skin feel comparison')]
      : [对比总数 + 序号, 补充总数, 双语('补充问题', 'Follow-up questions')];
  // 完成文字 takes over once the position reaches the total. Without it, Math.min stops the count at
  // the last question, so 序号 3 of 3 reads 3/3 and not 4/3.
  const 文字 = (总数 > 0 && 位置 >= 总数 && 完成文字) || `${组名} ${Math.min(序号 + 1, 组内总数)}/${组内总数}`;
  const 填充们 = Array.from({ length: 总数 }, (_, 序) =>
    创建元素('i', { style: { transform: `scaleX(${序 < 位置 ? 1 : 0})` } }),
  );
  const 段们 = 填充们.map((children) => 创建元素('span', { children }));
  // Past the last question there is no such segment, and nothing is marked.
  段们[位置]?.classList.add('skin-progress-now');
  // The gap goes before the first follow-up. With no comparisons that would be the very first
  // segment, which needs no gap.
  if (对比总数 > 0) 段们[对比总数]?.classList.add('skin-progress-gap');
  const 元素 = 创建元素('div', {
    className: 'skin-progress',
    role: 'progressbar',
    ariaLabel: 文字,
    ariaValueMin: '0',
    ariaValueMax: String(总数),
    ariaValueNow: String(位置),
    children: [创建元素('div', { children: 段们 }), 文字],
  });
  // A second tap during the animation must not move on twice, so the function works once per
  // progress bar.
  let 完成过 = false;
  /** 这一段填满了才往下走；那时页面已经不在，就不走了。 */
  const 完成当前题 = (之后: () => void) => {
    if (完成过) return;
    完成过 = true;
    段们[位置]?.classList.remove('skin-progress-now');
    const 填充 = 填充们[位置];
    const 收尾 = () => {
      // The animation does not hold its last frame. Without removing the inline scaleX(0), the
      // segment would jump back to empty.
      填充?.style.removeProperty('transform');
      元素.ariaValueNow = String(位置 + 1);
      if (元素.isConnected) 之后();
    };
    // With reduced motion or no segment to fill, 之后 runs at once, before this call returns.
    if (!填充 || 减弱动效中()) return 收尾();
    填充.animate(
      { transform: ['scaleX(0)', 'scaleX(1)'] },
      { duration: 320, easing: 'cubic-bezier(.3, 0, .2, 1)' },
    ).onfinish = 收尾;
  };
  return { 元素, 完成当前题 };
}

/** 结果算好了、正在存：和接下来的报告是同一个开头。 */
export const 创建整理中页 = (返回?: () => void): HTMLElement =>
  创建引导页框({
    步骤: 1,
    标题: 翻译固定文案('肤质报告'),
    姿势: 吉祥物姿势图.思考,
    气泡: 翻译固定文案('让我想一想……'),
    返回,
    卡内容: 创建元素('div', {
      className: 'kit-loading',
      role: 'status',
      children: [创建元素('span', { className: 'kit-spinner' }), 翻译固定文案('正在整理你的回答')],
    }),
  });
