/*
 * Builds the stylesheet for the animated phone drawings in the widget guide. Small helpers turn
 * percentages and positions into keyframe maps, which are written out as CSS and added to the
 * static rules. The looping animations share a four-second cycle, so percentages must agree
 * between them: 'wgi-s2-dot' shrinks at 12% and 68%, and 'wgi-ring2' peaks just after, at 14% and
 * 70%. Moving one without the other puts the press and its ripple out of step.
 */
import { css } from '../../../toolkit/base';

/**
 * Keys are keyframe selectors and values are declarations. 圆环 with [10, 14, 30] and [67, 70, 92]
 * gives three entries: hidden and small at "0%, 10%, 67%", brightest at "14%, 70%", and spread out
 * and gone at "30%, 92%, 100%". One animation can therefore ripple twice in a cycle.
 */
type 帧们 = Record<string, string>;

/** 在这几个百分点上。 */
const 在 = (...几成: number[]) => 几成.map((数) => `${数}%`).join(', ');

/** 圆环在每个 `起` 收拢，到 `亮` 最亮，散到 `没` 就看不见了。 */
const 圆环 = (...几圈: [起: number, 亮: number, 没: number][]): 帧们 => ({
  [在(0, ...几圈.map(([起]) => 起))]: 'opacity: 0; transform: scale(0.4)',
  [在(...几圈.map(([, 亮]) => 亮))]: 'opacity: 0.95; transform: scale(0.5)',
  [在(...几圈.map(([, , 没]) => 没), 100)]: 'opacity: 0; transform: scale(1.9)',
});

/**
 * Hidden until the first point, fully shown from the second to the end. With 22 and 30 in a
 * four-second cycle, the element appears between 0.88 s and 1.2 s.
 */
const 出现 = (起: number, 止: number, 大小 = 1): 帧们 => ({
  [在(0, 起)]: `opacity: 0; transform: scale(${大小})`,
  [在(止, 100)]: 'opacity: 1; transform: none',
});

/**
 * Still until 40%, or 1.6 s, then swinging between plus and minus the angle every 5% and level
 * again at the end. A negative angle gives the mirrored swing, so neighbours move against each
 * other. It uses the rotate property, which leaves transform free.
 */
const 抖 = (角度: number): 帧们 => ({
  [在(0, 40, 100)]: 'rotate: 0deg',
  [在(45, 55, 65, 75, 85, 95)]: `rotate: ${角度}deg`,
  [在(50, 60, 70, 80, 90)]: `rotate: ${-角度}deg`,
});

/**
 * The translation comes before the scale, so the offset stays in plain pixels whatever the size:
 * (14, 19, 0.8) still lands at 14px, 19px.
 */
const 在某处 = (x: number, y: number, 大小 = 1, 浓 = 1) =>
  `opacity: ${浓}; transform: translate(${x}px, ${y}px) scale(${大小})`;

/** 每一幕四秒一轮，各段动画按同一个钟走。 */
const 动画们: Record<string, 帧们> = {
  'wgi-fade': { [在(0, 100)]: 'opacity: 0', [在(5, 95)]: 'opacity: 1' },
  'wgi-ring': 圆环([12, 16, 60]),
  'wgi-ring2': 圆环([10, 14, 30], [67, 70, 92]),
  'wgi-ring3': 圆环([72, 75, 93]),
  'wgi-s1-dot': {
    [在(0)]: 在某处(0, 0, 0.8, 0),
    [在(8)]: 在某处(0, 0, 1.4),
    [在(16, 90)]: 在某处(0, 0, 1.12),
    [在(97, 100)]: 在某处(0, 0, 1.12, 0),
  },
  'wgi-s2-dot': {
    [在(0)]: 在某处(14, 19, 1, 0),
    [在(6, 20, 45)]: 在某处(14, 19),
    [在(12)]: 在某处(14, 19, 0.8),
    [在(62)]: 在某处(104, 86),
    [在(68, 90)]: 在某处(104, 86, 0.8),
    [在(97, 100)]: 在某处(104, 86, 0.8, 0),
  },
  'wgi-s3-dot': {
    [在(0, 60)]: 在某处(59, 281, 1, 0),
    [在(72)]: 在某处(59, 240),
    [在(78, 90)]: 在某处(59, 240, 0.8),
    [在(97, 100)]: 在某处(59, 240, 0.8, 0),
  },
  'wgi-tap': {
    [在(0, 56)]: 在某处(0, 30, 1, 0),
    [在(70)]: 在某处(0, 0),
    [在(76, 90)]: 在某处(0, 0, 0.8),
    [在(97, 100)]: 在某处(0, 0, 0.8, 0),
  },
  'wgi-s2-menu': 出现(22, 30, 0.85),
  'wgi-s2-arrow': 出现(38, 48),
  'wgi-s2-pill': { [在(0, 22, 100)]: 'background: var(--wgi-tile)', [在(14)]: 'background: #c5c5cc' },
  'wgi-s3-type': {
    [在(0)]: 'width: 0',
    [在(6)]: 'width: 0; animation-timing-function: steps(4)',
    [在(28, 100)]: 'width: 52px',
  },
  'wgi-s3-card': 出现(32, 42, 0.9),
  'wgi-s3-btn': 出现(44, 52),
  'wgi-a3-drag': {
    [在(0, 24)]: 'transform: none',
    [在(32)]: 'transform: scale(1.1)',
    [在(64)]: 'transform: translate(-28px, -170px) scale(1.1)',
    [在(72, 100)]: 'transform: translate(-28px, -170px)',
  },
  'wgi-a3-sheet': { [在(0, 32)]: 'transform: none', [在(48, 100)]: 'transform: translateY(105%)' },
  'wgi-h2-row': { [在(0, 70)]: 'background: transparent', [在(76, 100)]: 'background: #e9dcfb' },
  'wgi-pop': {
    [在(0)]: 'opacity: 0; transform: scale(0.8)',
    [在(60)]: 'opacity: 1; transform: scale(1.06)',
    [在(100)]: 'transform: scale(1)',
  },
  'wgi-wig-a': 抖(4),
  'wgi-wig-b': 抖(-4),
};

const 写动画 = ([名, 帧们]: [string, 帧们]) =>
  `@keyframes ${名} { ${Object.entries(帧们)
    .map(([何时, 样子]) => `${何时} { ${样子} }`)
    .join(' ')} }`;

/** 画的是手机自己的桌面，所以颜色不跟应用的主题走。 */
const 插图样式 = css`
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
  .wgi [data-loop] {
    animation: var(--wgi-loop) 4s linear infinite;
  }
  @media (prefers-reduced-motion: reduce) {
    .wgi [data-loop]:not(.wgi-ring) {
      animation: var(--wgi-loop) 4s step-end infinite !important;
    }
  }
`;

/**
 * Elements with data-loop pick their animation through --wgi-loop, so its value has to match a key
 * of the map exactly. Under reduced motion these loops jump from frame to frame instead of
 * gliding, except for the rings.
 */
export const 组件引导插图样式 = 插图样式 + Object.entries(动画们).map(写动画).join('\n');
