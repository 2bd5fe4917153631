import { css } from '../../../toolkit/base';

/** 画的是手机自己的桌面，所以颜色不跟应用的主题走。每一幕四秒一轮。 */
export const 组件引导插图样式 = css`
  .wgi {
    position: relative;
    flex: none;
    pointer-events: none;
    user-select: none;
    color: #2a1f33;
    --wgi-tile: #e3dff0;
  }
  .wgi-phone,
  .wgi-guide {
    position: relative;
    box-sizing: border-box;
    overflow: hidden;
    border-radius: 30px;
  }
  .wgi-phone {
    width: 149px;
    height: 337px;
    border: 5px solid #d3d3d8;
    background: #fafafa;
  }
  .wgi-guide {
    width: 182px;
    height: 211px;
    border: 3px solid #dcd7ec;
    background: linear-gradient(#f8f6fd, #f1eef9);
  }
  .wgi-scene {
    position: absolute;
    inset: 0;
    animation: wgi-fade 4s linear infinite;
  }
  .wgi-abs,
  .wgi-app,
  .wgi-dot,
  .wgi-core,
  .wgi-ring {
    position: absolute;
  }
  .wgi-app {
    border-radius: 7px;
    background: var(--wgi-tile);
  }
  .wgi-dot {
    top: 0;
    left: 0;
    width: 20px;
    height: 20px;
  }
  .wgi-core {
    inset: 0;
    border-radius: 50%;
    background: radial-gradient(#c7a4f1, #a678e3);
    box-shadow: 0 2px 8px #a678e399;
  }
  .wgi-ring {
    top: -21px;
    left: -21px;
    width: 62px;
    height: 62px;
    border-radius: 50%;
    background: radial-gradient(#f5a3c8cc, #f5a3c800 70%);
    opacity: 0;
  }
  .wgi-pill {
    display: grid;
    place-items: center;
    font-size: 9px;
    font-weight: 800;
    line-height: 1;
    white-space: nowrap;
  }
  .wgi-sheet {
    border-radius: 12px;
    background: #fff;
    box-shadow: 0 4px 14px #3c2a6626;
  }
  .wgi-row {
    display: flex;
    align-items: center;
    gap: 5px;
    right: 4px;
    left: 4px;
    height: 22px;
    padding: 0 5px;
    border-radius: 7px;
    font-size: 11px;
    font-weight: 800;
    white-space: nowrap;
  }
  .wgi-row i {
    width: 28px;
    height: 4px;
    border-radius: 2px;
    background: #d9d7e0;
  }
  .wgi-wig-a {
    animation: wgi-wig-a 4s linear infinite;
  }
  .wgi-wig-b {
    animation: wgi-wig-b 4s linear infinite;
  }
  @keyframes wgi-fade {
    0%,
    100% {
      opacity: 0;
    }
    5%,
    95% {
      opacity: 1;
    }
  }
  @keyframes wgi-ring {
    0%,
    12% {
      opacity: 0;
      transform: scale(0.4);
    }
    16% {
      opacity: 0.95;
      transform: scale(0.5);
    }
    60%,
    100% {
      opacity: 0;
      transform: scale(1.9);
    }
  }
  @keyframes wgi-ring2 {
    0%,
    10%,
    67% {
      opacity: 0;
      transform: scale(0.4);
    }
    14%,
    70% {
      opacity: 0.95;
      transform: scale(0.5);
    }
    30%,
    92%,
    100% {
      opacity: 0;
      transform: scale(1.9);
    }
  }
  @keyframes wgi-ring3 {
    0%,
    72% {
      opacity: 0;
      transform: scale(0.4);
    }
    75% {
      opacity: 0.95;
      transform: scale(0.5);
    }
    93%,
    100% {
      opacity: 0;
      transform: scale(1.9);
    }
  }
  @keyframes wgi-s1-dot {
    0% {
      opacity: 0;
      transform: scale(0.8);
    }
    8% {
      opacity: 1;
      transform: scale(1.4);
    }
    16%,
    90% {
      opacity: 1;
      transform: scale(1.12);
    }
    97%,
    100% {
      opacity: 0;
      transform: scale(1.12);
    }
  }
  @keyframes wgi-s2-dot {
    0% {
      opacity: 0;
      transform: translate(14px, 19px);
    }
    6%,
    20%,
    45% {
      opacity: 1;
      transform: translate(14px, 19px) scale(1);
    }
    12% {
      transform: translate(14px, 19px) scale(0.8);
    }
    62% {
      transform: translate(104px, 86px) scale(1);
    }
    68%,
    90% {
      opacity: 1;
      transform: translate(104px, 86px) scale(0.8);
    }
    97%,
    100% {
      opacity: 0;
      transform: translate(104px, 86px) scale(0.8);
    }
  }
  @keyframes wgi-s2-menu {
    0%,
    22% {
      opacity: 0;
      transform: scale(0.85);
    }
    30%,
    100% {
      opacity: 1;
      transform: scale(1);
    }
  }
  @keyframes wgi-s2-arrow {
    0%,
    38% {
      opacity: 0;
    }
    48%,
    100% {
      opacity: 1;
    }
  }
  @keyframes wgi-s2-pill {
    0%,
    22%,
    100% {
      background: var(--wgi-tile);
    }
    14% {
      background: #c5c5cc;
    }
  }
  @keyframes wgi-s3-type {
    0% {
      width: 0;
    }
    6% {
      width: 0;
      animation-timing-function: steps(4);
    }
    28%,
    100% {
      width: 52px;
    }
  }
  @keyframes wgi-s3-card {
    0%,
    32% {
      opacity: 0;
      transform: scale(0.9);
    }
    42%,
    100% {
      opacity: 1;
      transform: scale(1);
    }
  }
  @keyframes wgi-s3-btn {
    0%,
    44% {
      opacity: 0;
    }
    52%,
    100% {
      opacity: 1;
    }
  }
  @keyframes wgi-s3-dot {
    0%,
    60% {
      opacity: 0;
      transform: translate(59px, 281px);
    }
    72% {
      opacity: 1;
      transform: translate(59px, 240px) scale(1);
    }
    78%,
    90% {
      opacity: 1;
      transform: translate(59px, 240px) scale(0.8);
    }
    97%,
    100% {
      opacity: 0;
      transform: translate(59px, 240px) scale(0.8);
    }
  }
  @keyframes wgi-tap {
    0%,
    56% {
      opacity: 0;
      transform: translateY(30px);
    }
    70% {
      opacity: 1;
      transform: none;
    }
    76%,
    90% {
      opacity: 1;
      transform: scale(0.8);
    }
    97%,
    100% {
      opacity: 0;
      transform: scale(0.8);
    }
  }
  @keyframes wgi-a3-drag {
    0%,
    24% {
      transform: none;
    }
    32% {
      transform: scale(1.1);
    }
    64% {
      transform: translate(-28px, -170px) scale(1.1);
    }
    72%,
    100% {
      transform: translate(-28px, -170px);
    }
  }
  @keyframes wgi-a3-sheet {
    0%,
    32% {
      transform: none;
    }
    48%,
    100% {
      transform: translateY(105%);
    }
  }
  @keyframes wgi-h2-row {
    0%,
    70% {
      background: transparent;
    }
    76%,
    100% {
      background: #e9dcfb;
    }
  }
  @keyframes wgi-pop {
    0% {
      opacity: 0;
      transform: scale(0.8);
    }
    60% {
      opacity: 1;
      transform: scale(1.06);
    }
    100% {
      transform: scale(1);
    }
  }
  @keyframes wgi-wig-a {
    0%,
    40%,
    100% {
      rotate: 0deg;
    }
    45%,
    55%,
    65%,
    75%,
    85%,
    95% {
      rotate: 4deg;
    }
    50%,
    60%,
    70%,
    80%,
    90% {
      rotate: -4deg;
    }
  }
  @keyframes wgi-wig-b {
    0%,
    40%,
    100% {
      rotate: 0deg;
    }
    45%,
    55%,
    65%,
    75%,
    85%,
    95% {
      rotate: -4deg;
    }
    50%,
    60%,
    70%,
    80%,
    90% {
      rotate: 4deg;
    }
  }
  .wgi [data-loop] {
    animation: var(--wgi-loop) 4s linear infinite;
  }
  @media (prefers-reduced-motion: reduce) {
    .wgi [data-loop]:not(.wgi-ring) {
      animation: var(--wgi-loop) 4s step-end infinite !important;
    }
    .wgi .wgi-scene,
    .wgi .wgi-ring,
    .wgi-wig-a,
    .wgi-wig-b {
      animation: none;
    }
  }
`;
