/*
 * Builds a speech bubble that shows a line beside a face and hides itself after a delay. The
 * closure keeps one timer for the whole bubble: 说 replaces the text, restarts the entrance and
 * starts the timer again, while 收起 ends it early. 清理 cancels the timer without hiding anything,
 * which suits a bubble that is being thrown away.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';

/** 高低由用它的页面来定。 */
export const 绒豆台词样式 = css`
  .绒豆台词 {
    position: absolute;
    left: 50%;
    z-index: 6;
    display: flex;
    align-items: center;
    gap: 8px;
    width: max-content;
    max-width: min(340px, calc(100% - 32px));
    padding: 6px 16px 6px 8px;
    border-radius: 26px;
    background: #fffaf7;
    color: #4a3040;
    box-shadow: 0 8px 24px rgba(30, 10, 50, 0.25);
    opacity: 0;
    visibility: hidden;
    transform: translateX(-50%);
    transition:
      opacity 0.24s,
      visibility 0.24s;
    pointer-events: none;
  }
  .绒豆台词.显示 {
    opacity: 1;
    visibility: visible;
    animation: 台词冒出 0.42s cubic-bezier(0.2, 1.3, 0.4, 1);
  }
  .绒豆台词 img {
    flex: none;
    width: 40px;
    height: 40px;
    object-fit: contain;
  }
  .绒豆台词.惊讶 img {
    animation: 台词一惊 0.5s 0.2s;
  }
  .绒豆台词 p {
    margin: 0;
    font-size: var(--字号-正文);
    font-weight: 600;
    line-height: var(--行高-紧凑);
  }
  @keyframes 台词冒出 {
    from {
      transform: translate(-50%, 10px) scale(0.9);
    }
  }
  @keyframes 台词一惊 {
    30% {
      transform: rotate(-10deg) scale(1.12);
    }
    65% {
      transform: rotate(8deg);
    }
  }
`;

export type 绒豆台词气泡 = {
  元素: HTMLElement;
  说(文字: string, 惊讶: boolean): void;
  收起(): void;
  清理(): void;
};

export function 绒豆台词气泡(显示毫秒 = 4200): 绒豆台词气泡 {
  const 脸 = 创建元素('img', { src: 素材地址('绒豆', '微笑'), alt: '', draggable: false });
  const 话 = 创建元素('p');
  // A polite live region lets screen readers announce new text without interrupting.
  const 元素 = 创建元素('div', { className: '绒豆台词', ariaLive: 'polite', children: [脸, 话] });
  let 计时: ReturnType<typeof setTimeout> | undefined;
  const 清理 = () => clearTimeout(计时);
  const 收起 = () => {
    清理();
    元素.classList.remove('显示', '惊讶');
  };
  const 说 = (文字: string, 惊讶: boolean) => {
    话.textContent = 文字;
    脸.src = 素材地址('绒豆', 惊讶 ? '惊讶' : '微笑');
    // Hiding first cancels the previous timer, so an older line's deadline cannot cut this one
    // short, and removes 显示 so that adding it back can replay the animation.
    收起();
    // 量一下，入场的动画才会从头再来。
    void 元素.offsetWidth;
    元素.classList.add('显示');
    元素.classList.toggle('惊讶', 惊讶);
    计时 = setTimeout(收起, 显示毫秒);
  };
  return { 元素, 说, 收起, 清理 };
}
