/*
 * Builds one row of a waiting list: a picture or line icon, the text, and a tick or three pulsing
 * dots at the end. The state is read once while building, so showing a step as finished takes a
 * new row.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { 创建线条图标, type 线条图标名 } from './line-icons';

/**
 * 图片 wins when both are given, and with neither a default picture is used.
 */
export type 步骤行内容 = { 文字: () => string; 图片?: string; 图标?: 线条图标名 };

/**
 * The animations sit inside the reduced motion query, so people who ask for less motion see the
 * row and its dots at rest.
 */
const 步骤行样式 = css`
  .step-row {
    display: flex;
    align-items: center;
    gap: 12px;
    min-height: 60px;
    font-size: var(--字号-舒展);
    font-weight: 700;
    line-height: 1.4;
  }
  .step-row[data-divider] {
    border-top: 1px solid var(--边框颜色);
  }
  .step-row > img {
    flex: none;
    width: 40px;
    height: 40px;
    object-fit: contain;
  }
  .step-row > svg {
    flex: none;
    margin: 8px;
    color: var(--主色调);
  }
  .step-row-end {
    display: flex;
    flex: none;
    gap: 3px;
    margin-left: auto;
    color: var(--成功颜色);
  }
  .step-row-end i {
    width: 5px;
    height: 5px;
    border-radius: 50%;
    background: var(--主色调);
  }
  @media (prefers-reduced-motion: no-preference) {
    .step-row[data-enter] {
      animation: step-row-in 0.36s ease-out;
    }
    .step-row-end i {
      animation: step-row-pulse 1.2s ease-in-out infinite;
    }
  }
  @keyframes step-row-in {
    from {
      opacity: 0;
      translate: 0 10px;
    }
  }
  @keyframes step-row-pulse {
    50% {
      opacity: 0.25;
    }
  }
`;

/** 等待时一步一行：做完的打勾，正在做的跳三个点。 */
export function 创建步骤行(步: 步骤行内容, 状态: 'done' | 'now', 入场 = false, 分隔线 = true): HTMLElement {
  const 行 = 创建元素('div', {
    className: 'step-row',
    ariaCurrent: 状态 === 'now' ? 'step' : null,
    children: [
      创建元素('style', { textContent: 步骤行样式 }),
      步.图标 && !步.图片
        ? 创建线条图标(步.图标, 24)
        : 创建元素('img', { src: 步.图片 ?? 素材地址('等待步骤', 'default'), alt: '', draggable: false }),
      创建元素('span', { children: 步.文字() }),
      创建元素('span', {
        className: 'step-row-end',
        'aria-hidden': 'true',
        children:
          状态 === 'done'
            ? 创建线条图标('check', 18, 3)
            : [0, 160, 320].map((迟) => 创建元素('i', { style: { animationDelay: `${迟}ms` } })),
      }),
    ],
  });
  // The rules match on the attribute being present, whatever its value, so it has to be left off
  // entirely when false.
  行.toggleAttribute('data-enter', 入场);
  行.toggleAttribute('data-divider', 分隔线);
  return 行;
}
