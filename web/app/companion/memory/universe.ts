/*
 * Places each memory as a planet on a tilted ring around the avatar, inside a viewport that pans
 * and zooms. Ring radii are worked out from the whole list first, because positions need them, and
 * name widths in turn need all the positions. The slot map is owned by the caller and outlives a
 * rebuild: it carries the time the orbits began and the last viewpoint, so a new view picks up
 * where the old one was. Zoom changes come back through a callback that resizes or hides the
 * names.
 */
import { type 素材名, 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import type { 长期记忆 } from '../../shell/data/memories';
import { 打开交互层 } from '../../shell/layers/interaction-layer';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 创建星球记忆弹层 } from './dialogs';
import {
  倾角,
  分配记忆轨道位置,
  散列,
  计算记忆轨道半径,
  轨道上的点,
  type 轨道位置,
  轨道纵横比,
  首圈半径,
} from './orbits';
import { 创建平移缩放视口, type 视角 } from './pan-zoom';
import { 分类的星球, 创建中心头像 } from './pictures';
import { 取分类, 是重点, 记忆展示文本 } from './texts';

/** 重画以后人还在原来看的地方，星球也接着转。 */
export type 记忆槽位 = Map<'宇宙', { 起点: number; 视角?: 视角 }>;

/** 两行小字，最多这么大。 */
const 名牌 = { 宽: 96, 高: 30 };
/** 一圈的星球一起转，隔着的角度不变：转到最上面和最下面时，名牌之间还空着这么多。 */
const 名牌之间 = 8;

/**
 * A name may be as wide as the arc to the nearest neighbour on the same ring, less the gap, up to
 * 96. At radius 100 a neighbour 1 radian away allows 100 - 8 = 92; at 1.5 radians the arc gives
 * 142 and the cap of 96 holds. Angles are measured the short way round, and a difference of 0
 * skips the planet itself.
 */
function 名牌宽度({ 半径, 角度 }: 轨道位置, 位置们: readonly 轨道位置[]): number {
  const 隔着 = 位置们.flatMap((别的) => {
    const 差 = Math.abs(别的.角度 - 角度) % (2 * Math.PI);
    return 别的.半径 === 半径 && 差 > 0 ? 半径 * Math.min(差, 2 * Math.PI - 差) - 名牌之间 : [];
  });
  return Math.round(Math.min(名牌.宽, ...隔着));
}

const 最小字号 = 9;
/** 一个长长的词也放得下，不从中间断开；成分名长到字看不清了，才断。 */
function 最大字号(文字: string, 宽: number): number {
  // Measures the longest run of Latin letters and digits; text without any counts as 1, which
  // leaves the limit far above the zoom-based size. At width 96, a 12-letter word allows about
  // 14px, while 20 letters would give 8.4 and are held at 9.
  const 最长 = Math.max(1, ...(文字.match(/[\p{Script=Latin}\d'’-]+/gu) ?? []).map(({ length }) => length));
  return Math.max(最小字号, 宽 / (最长 * 0.57));
}
/** 再小就读不出字了。 */
const 看得清字的缩放 = 0.65;
/** 窄屏上整圈都缩小了，字放大一点补回来。 */
const 名牌字号 = (缩放: number) => Math.round(Math.min(14, Math.max(12, 11 / 缩放)));

/** 几千条记忆时，外面的圈不转，轨道也不是虚线：上千个动画和几十万个小点，会让页面停住半分钟。 */
const 近的几圈 = 12;

/**
 * The size of an ordinary planet comes from its id, so it stays the same from one rebuild to the
 * next.
 */
const 星球大小 = (记忆: 长期记忆) => (是重点(记忆) ? 50 : 36 + (散列(记忆._id) % 3) * 3);

export function 创建轨道环(半径们: readonly number[]): HTMLImageElement[] {
  const 环 = (名: 素材名<'记忆宇宙'>, 半径: number, 高: number, opacity: number) =>
    创建元素('img', {
      ...{ className: 'memory-orbit-ring', src: 素材地址('记忆宇宙', 名), alt: '', draggable: false },
      style: {
        width: `${2 * 半径}px`,
        height: `${高}px`,
        opacity,
        transform: `translate(-50%, -50%) rotate(${-倾角}rad)`,
      },
    });
  // Rings 0 and 1 have their own pictures, and 2 to 11 find no entry and fall back to 外环. From
  // ring 12 on the index is forced to 1, which picks 二环.
  const 各圈 = 半径们.map((半径, 圈) =>
    环(
      (['内环', '二环'] as const)[圈 < 近的几圈 ? 圈 : 1] ?? '外环',
      半径,
      2 * 半径 * 轨道纵横比,
      [0.9, 0.7][圈] ?? 0.4,
    ),
  );
  // Reversed so that smaller rings come later in the document and paint over the larger ones.
  return [环('中心环', 124, 134, 1), ...各圈.reverse()];
}

export function 播放轨道运行(星球: HTMLElement, { x, y, 半径, 角度, 方向 }: 轨道位置): Animation {
  // Frames 0 and 120 are a full turn apart and land on the same point, so the endless loop has no
  // jump. Offsets are relative to the resting place that `left` and `top` already give.
  const transform = Array.from({ length: 121 }, (_, 帧) => {
    const 点 = 轨道上的点(半径, 角度 + (帧 / 120) * 方向 * 2 * Math.PI);
    return `translate(${(点.x - x).toFixed(2)}px, ${(点.y - y).toFixed(2)}px)`;
  });
  // Larger rings turn more slowly: radius 100 takes 90 + 12 = 102 seconds.
  return 星球.animate({ transform }, { duration: (90 + 0.12 * 半径) * 1000, iterations: Number.POSITIVE_INFINITY });
}

export function 创建记忆宇宙视图(
  记忆组: readonly 长期记忆[],
  提示: string,
  重点记住: (记忆: 长期记忆) => Promise<unknown> | undefined,
  头像地址: string | null | undefined,
  槽位: 记忆槽位,
  当星球: (星球: HTMLElement, 记忆: 长期记忆) => void,
): HTMLElement {
  const 记着的 = 槽位.get('宇宙') ?? { 起点: performance.now() };
  槽位.set('宇宙', 记着的);
  const 半径们 = 计算记忆轨道半径(记忆组.map((记忆) => ({ w: 名牌.宽, h: 星球大小(记忆) + 名牌.高 })));

  function 打开(记忆: 长期记忆): void {
    轻触反馈();
    const 根 = 宇宙.getRootNode();
    const { 遮罩, 内容 } = 创建星球记忆弹层(记忆展示文本(记忆), [记忆], 重点记住);
    打开交互层(根 instanceof ShadowRoot ? 根 : document.body, 遮罩, 内容, 'confirm');
  }

  const 位置们 = 记忆组.map(({ _id }, 序) => 分配记忆轨道位置(序, 记忆组.length, _id, 半径们));
  const 星球们 = 位置们.map((位置, 序) => {
    const 记忆 = 记忆组[序] as 长期记忆;
    const [大小, 宽, 文字] = [星球大小(记忆), 名牌宽度(位置, 位置们), 记忆展示文本(记忆)];
    const src = 素材地址('记忆星球', 分类的星球(取分类(记忆)));
    const 星球 = 创建元素('button', {
      ...{ type: 'button', className: 'memory-planet', 'data-focus': 记忆._id, onclick: () => 打开(记忆) },
      'data-important': 是重点(记忆) ? '' : undefined,
      style: { left: `${位置.x - 宽 / 2}px`, top: `${位置.y - 大小 / 2}px`, width: `${宽}px` },
      children: [
        创建元素('img', { src, alt: '', width: 大小, height: 大小, draggable: false }),
        创建元素('span', { style: { '--最大字号': `${最大字号(文字, 宽)}px` }, children: 文字 }),
      ],
    });
    // With twelve rings or fewer there is no entry at this index, so the limit is infinite and no
    // ring is held still for its distance.
    const 会转 = 位置.半径 < (半径们[近的几圈] ?? Number.POSITIVE_INFINITY) && !减弱动效中();
    // Starts the animation as far in as the time since 起点, so a rebuilt planet does not jump back
    // to its starting angle.
    if (会转) 播放轨道运行(星球, 位置).currentTime = performance.now() - 记着的.起点;
    当星球(星球, 记忆);
    return 星球;
  });

  const 内容 = 创建元素('div', { children: [创建轨道环(半径们), 创建中心头像(头像地址), 星球们] });
  const 视口 = 创建平移缩放视口(内容, {
    半径: 半径们.at(-1) ?? 首圈半径,
    显示控制: 记忆组.length > 0,
    缩放变化(缩放, 中心) {
      // Written into the object that the slot map holds, so the next rebuild can read it back in
      // 就绪.
      记着的.视角 = { ...中心, 缩放 };
      内容.toggleAttribute('data-far', 缩放 < 看得清字的缩放);
      内容.style.setProperty('--名牌字号', `${名牌字号(缩放)}px`);
    },
    // 起初正好放得下最里面的一圈。
    就绪: ({ 定位 }) =>
      定位(记着的.视角 ?? { x: 0, y: 0, 缩放: Math.min(1, Math.min(innerWidth, 480) / (2 * 首圈半径 + 名牌.宽)) }),
  });
  const 宇宙 = 创建元素('div', {
    className: 'memory-universe',
    children: [视口, 创建元素('p', { className: 'memory-hint', role: 'status', children: 提示 })],
  });
  return 宇宙;
}
