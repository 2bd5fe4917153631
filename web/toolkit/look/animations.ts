import { css } from '../base/css.ts';

/** 页面里的关键帧进不了影子树，所以页面样式表和每个影子根都带着这一份。 */
export const 共用动画 = css`
  @keyframes vorbel-page-in {
    from {
      opacity: 0;
      transform: translateY(8px);
    }
  }
  @keyframes vorbel-float {
    50% {
      transform: translateY(-8px);
    }
  }
  @keyframes vorbel-breathe {
    0%,
    100% {
      opacity: 0.18;
      transform: scale(0.96);
    }
    50% {
      opacity: 0.34;
      transform: scale(1.04);
    }
  }
  @keyframes vorbel-shimmer {
    from {
      background-position: 200% 0;
    }
    to {
      background-position: -200% 0;
    }
  }
`;
