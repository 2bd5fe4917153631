/*
 * Plays a reveal in which a ball of light gathers, flashes and gives way to a floating card that
 * tilts with the pointer. 创建部件 makes the elements once, and 卡片揭示时间线 sets their styles from the
 * time t alone, apart from the tilt passed in, so any moment can be drawn directly. 创建卡片揭示 draws
 * the first state and then calls the timeline on each frame until the scene leaves the document.
 * The pointer handlers record a position, which the frame loop eases into the shared 倾.
 */
import { css, 创建元素, 应用样式 } from '../../../toolkit/base';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 块, 插图 } from './controls';
import { 夹, 缓入缓出, 缓出, 逐帧 } from './frames';

const { sin, cos } = Math;
const 卡边 = 208;
/** 光球炸开、卡片出来的那一刻，秒。 */
export const 揭示时刻 = 2.2;

/**
 * Direct children are centred with the `translate` property, which leaves `transform` free for the
 * timeline to overwrite. Card, rim and star use the longer `.reveal >` selectors because a single
 * class would lose to `.reveal > div` and its round corners.
 */
const 揭示样式 = css`
  .reveal {
    position: relative;
    flex: none;
    height: 250px;
    touch-action: pan-y;
  }
  .reveal > div {
    position: absolute;
    top: 48%;
    left: 50%;
    border-radius: 50%;
    translate: -50% -50%;
    will-change: transform, opacity;
  }
  .reveal-halo {
    width: 290px;
    height: 250px;
    background: radial-gradient(closest-side, #d9b8f5aa, #d9b8f500);
  }
  .reveal-glow {
    width: 150px;
    height: 150px;
    background: radial-gradient(closest-side, #f0a9bd, #bda7e300);
  }
  .reveal-core {
    width: 54px;
    height: 54px;
    background: radial-gradient(circle at 38% 32%, #fff, #fbdde4 55%, #bda7e3);
  }
  .reveal-flash {
    width: 290px;
    height: 290px;
    background: radial-gradient(closest-side, #fff 40%, #fff0);
  }
  .reveal-beam {
    width: 230px;
    height: 35px;
    margin-top: 108px;
    background: radial-gradient(closest-side, #fbd98a99, #fbd98a00);
  }
  .reveal-shadow {
    width: 150px;
    height: 16px;
    margin-top: 118px;
    background: radial-gradient(closest-side, #5a3b5055, #5a3b5000);
  }
  .reveal > .reveal-card {
    width: ${卡边}px;
    height: ${卡边}px;
    overflow: hidden;
    border: 3px solid #fff;
    border-radius: 32px;
    background: linear-gradient(160deg, #e9defa, #fde6ea 60%, #fff1dc);
  }
  .reveal > .reveal-rim {
    width: ${卡边}px;
    height: ${卡边}px;
    border-radius: 32px;
    box-shadow: 0 0 28px #f0a9bd;
  }
  .reveal-card > * {
    position: absolute;
    inset: 0;
    width: 100%;
    height: 100%;
  }
  .reveal-shine {
    background: radial-gradient(circle at 12% 6%, #fffa, #fff0 40%);
  }
  .reveal-gloss {
    background: linear-gradient(120deg, #fff0 36%, #fff9 50%, #fff0 64%) no-repeat;
  }
  .reveal-dot {
    width: 6px;
    height: 6px;
    background: #e9a9d4;
  }
  .reveal > .reveal-star {
    width: 20px;
    height: 20px;
    border-radius: 0;
    background: #f6c863;
    clip-path: polygon(50% 0, 62% 38%, 100% 50%, 62% 62%, 50% 100%, 38% 62%, 0 50%, 38% 38%);
  }
`;

function 创建部件(图片地址: string) {
  const [高光, 扫光] = [块('reveal-shine'), 块('reveal-gloss')];
  // Each entry is a horizontal offset, a vertical offset and a depth, which scales the star and
  // sets how it shifts as the card turns.
  const 星位们 = [
    [-130, -70, 1.1],
    [128, -88, 0.8],
    [136, 40, 1.2],
    [-126, 62, 0.7],
  ] as const;
  // The key order in 层 is the stacking order, because the scene appends these values in turn: halo
  // at the back, flash in front. The dots are spread by remainders instead of chance, so each run
  // looks alike: the first three radii are 78, 95 and 112.
  return {
    层: {
      光环: 块('reveal-halo'),
      光束: 块('reveal-beam'),
      影子: 块('reveal-shadow'),
      边光: 块('reveal-rim'),
      卡: 块('reveal-card', 插图(图片地址), 高光, 扫光),
      球晕: 块('reveal-glow'),
      球心: 块('reveal-core'),
      闪光: 块('reveal-flash'),
    },
    高光,
    扫光,
    精灵们: 星位们.map(([心x, 心y, 景深], 序号) => ({ 序号, 心x, 心y, 景深, 相位: 序号 * 1.7, 图: 块('reveal-star') })),
    光点们: Array.from({ length: 16 }, (_, 序) => ({
      半径: 78 + ((序 * 17) % 36),
      角: 序 * 2.4,
      速度: 0.7 + (序 % 4) * 0.2,
      相位: 序,
      大小: 0.6 + (序 % 3) * 0.3,
      点: 块('reveal-dot'),
    })),
  };
}

/** 手指把卡带歪了几度，和带动了几成。 */
type 倾斜 = { 偏航: number; 俯仰: number; 几成: number };

/** 第 t 秒的样子：蓄力，一闪，卡片弹出来，然后浮着。位置都从场景的中心量起。 */
export function 卡片揭示时间线(
  { 层, 高光, 扫光, 精灵们, 光点们 }: ReturnType<typeof 创建部件>,
  t: number,
  倾: 倾斜 = { 偏航: 0, 俯仰: 0, 几成: 0 },
): void {
  // Gives 0 before 起, 1 after 止 and a straight line between, so 段(1.5, 2.2) is 0.5 at t = 1.85.
  // Effects can therefore be combined without testing whether they have begun.
  const 段 = (起: number, 止: number) => 夹((t - 起) / (止 - 起));
  const 摆 = (元素: HTMLElement, opacity: number, transform = '') => 应用样式(元素, { opacity, transform });
  const [呼吸, 蓄力, 球] = [0.5 + 0.5 * sin(3.2 * t), 缓入缓出(段(1.5, 2.2)), 1 - 段(2.15, 2.3)];
  const 出来了 = t >= 揭示时刻;
  // The flash climbs until 2.35 and then fades until 3.3; both halves give 0.95 at the switch, so
  // there is no jump.
  摆(层.闪光, 0.95 * (t < 2.35 ? 缓入缓出(段(2.1, 2.35)) : 1 - 缓出(段(2.35, 3.3))));
  摆(层.球心, 球, `scale(${(0.92 + 0.08 * 呼吸) * (1 + 0.5 * 蓄力)})`);
  摆(层.球晕, 球 * (0.55 + 0.3 * 呼吸 + 0.4 * 蓄力), `scale(${1 + 0.25 * 呼吸 * (1 - 蓄力) + 0.3 * 蓄力})`);

  const 弹出 = 段(2.2, 3.4);
  // 差 runs from -1 to 0. In the scale below, -1 makes the bracket zero, so the card starts at
  // 0.15; near -0.41 it overshoots to about 1.08, and at 0 it settles on 1.
  const 差 = 缓出(夹(1.1 * 弹出)) - 1;
  const 浮 = 10 * sin(1.5 * (t - 2.2)) * 缓出(弹出);
  const 歪 = -14 * (1 - 缓出(弹出)) + 1.5 * sin(0.8 * (t - 3.4)) * 段(3, 3.6);
  // Blends the card's own sway with the pointer's angle: 5 and 14 degrees at 几成 0.5 give 9.5.
  // Before the reveal it is 0.
  const 听手指的 = (自己: number, 手指: number) => (出来了 ? 自己 + (手指 - 自己) * 倾.几成 : 0);
  const 偏航 = 听手指的(5 * sin(0.7 * (t - 2.2)), 倾.偏航);
  const 俯仰 = 听手指的(3 * cos(0.55 * (t - 2.2)), 倾.俯仰);
  const 姿态 = `perspective(1800px) translateY(${浮}px) rotateY(${偏航}deg) rotateX(${俯仰}deg) rotate(${歪}deg) scale(${0.15 + 0.85 * (1 + 2.6 * 差 ** 3 + 1.6 * 差 ** 2)})`;
  摆(层.卡, 段(2.18, 2.5), 姿态);
  摆(高光, 0.6 + 0.25 * sin(2 * t));
  // The gloss crosses in 1.1 seconds and repeats every 4. Values above 1 hide it, hence the 2
  // before it starts; at t = 2.95 it is 0.5, exactly centred.
  const 扫 = t < 2.4 ? 2 : ((t - 2.4) % 4) / 1.1;
  应用样式(扫光, {
    opacity: 扫 <= 1 ? 1 : 0,
    backgroundPosition: `${(2 * 扫 - 1) * 0.8 * 卡边}px ${(2 * 扫 - 1) * 0.5 * 卡边}px`,
  });

  const [落定, 铺开] = [缓出(段(2.2, 3)), 缓出(段(2.35, 3.4))];
  摆(层.影子, 落定 * (0.85 - 浮 / 40), `scale(${(1 - 浮 / 45) * (0.6 + 0.4 * 落定)})`);
  // Sharing 姿态 with the card keeps the rim attached to its edge through each movement.
  摆(层.边光, 缓出(段(2.2, 3.2)) * (0.85 + 0.15 * sin(1.6 * t)), 姿态);
  摆(层.光环, 出来了 ? (0.55 + 0.2 * 呼吸) * 落定 : 0.15 * 呼吸);
  摆(层.光束, 铺开 * (0.75 + 0.25 * sin(2 * t)), `scale(${(60 + 170 * 铺开) / 230}, ${(9 + 26 * 铺开) / 35})`);

  for (const { 序号, 心x, 心y, 景深, 相位, 图 } of 精灵们) {
    const 飞 = 缓出(段(2.5 + 0.07 * 序号, 3.5 + 0.07 * 序号));
    // Depth is measured from 1, so nearer and farther stars shift in opposite directions: at a yaw
    // of 5 degrees, depth 1.2 moves by -3px and 0.8 by 3px.
    const [x, y] = [心x * 飞 - 3 * (景深 - 1) * 偏航, (心y + 5 * sin(1.3 * t + 相位)) * 飞];
    摆(
      图,
      夹(1.6 * 飞),
      `translate(${x}px, ${y}px) rotate(${12 * sin(0.9 * t + 相位) * 飞}deg) scale(${(0.3 + 0.7 * 飞) * 景深})`,
    );
  }
  const 散开 = 缓出(段(2.25, 3.4));
  for (const { 半径, 角, 速度, 相位, 大小, 点 } of 光点们) {
    const 闪 = sin(3 * t + 相位) ** 2;
    // Before 2.25 the dots spiral inwards; afterwards they spread from 0.18 to 1.28 of their
    // radius. The angle 2.25 * 2.15 is where the first branch ends, as 0.35 + 1.8 is 2.15 at full
    // charge, so these numbers must change together or the dots would jump.
    const [远, 转, 浓] =
      t < 2.25
        ? [
            (1 - 0.82 * 蓄力) * (0.95 + 0.05 * sin(2 * t + 相位)),
            t * (0.35 + 1.8 * 蓄力),
            (0.35 + 0.5 * 闪) * 夹(t / 0.6),
          ]
        : [0.18 + 1.1 * 散开, 2.25 * 2.15 + 0.12 * (t - 2.25), (0.3 + 0.6 * 闪) * (1 - 0.35 * 散开)];
    const 向 = 角 + 转 * 速度;
    摆(点, 浓, `translate(${cos(向) * 半径 * 远}px, ${15 + 0.82 * sin(向) * 半径 * 远}px) scale(${大小})`);
  }
}

export function 创建卡片揭示(图片地址: string): HTMLElement {
  const 部件 = 创建部件(图片地址);
  const 场景 = 块(
    'reveal',
    创建元素('style', { textContent: 揭示样式 }),
    部件.光点们.map(({ 点 }) => 点),
    Object.values(部件.层),
    部件.精灵们.map(({ 图 }) => 图),
  );
  场景.ariaHidden = 'true';
  // With reduced motion the scene is drawn once at 4.3 seconds, when the entrances have finished
  // and the gloss is between sweeps. Otherwise it starts at 0.
  卡片揭示时间线(部件, 减弱动效中() ? 4.3 : 0);
  if (减弱动效中()) return 场景;
  const 倾: 倾斜 = { 偏航: 0, 俯仰: 0, 几成: 0 };
  let 指着: { x: number; y: number } | null = null;
  场景.addEventListener('pointermove', ({ clientX, clientY }) => {
    const { left, top, width, height } = 场景.getBoundingClientRect();
    // Measured from the centre, so each axis runs from -0.5 to 0.5 across the scene.
    指着 = { x: (clientX - left) / width - 0.5, y: (clientY - top) / height - 0.5 };
  });
  for (const 离开 of ['pointerleave', 'pointercancel']) 场景.addEventListener(离开, () => (指着 = null));
  void 逐帧(场景, (毫秒) => {
    // Each frame closes 12% of the gap, giving 0.12, then about 0.226. When the pointer leaves,
    // this fades to 0 while the last angles are kept, so the card eases back instead of snapping.
    倾.几成 += ((指着 ? 1 : 0) - 倾.几成) * 0.12;
    if (指着) {
      // The target reaches 14 degrees at the edge, 28 times 0.5; the vertical axis is negated for
      // its tilt.
      倾.偏航 += (28 * 指着.x - 倾.偏航) * 0.2;
      倾.俯仰 += (-28 * 指着.y - 倾.俯仰) * 0.2;
    }
    卡片揭示时间线(部件, 毫秒 / 1000, 倾);
    // The loop has no end of its own; removing the scene from the document is what stops it.
    return true;
  });
  return 场景;
}
