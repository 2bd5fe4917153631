/*
 * Composes the memory universe and its planets as SVG text, without needing the easel. Each planet
 * combines a colour set and a surface pattern; the same builder serves the single planet files and
 * the picture that holds them all. Rings and the starry sky are built once on loading, and the
 * exported function pairs every drawing with its path.
 */
import { 列出素材, 素材路径 } from '../web/toolkit/assets/index.ts';
import { 思绪图, 思绪星球表, type 思绪星球键 } from '../web/toolkit/assets/thought-planets.ts';
import type { 产物 } from './easel.ts';

const 一张 = (框: string, 内容: string, 更多 = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${框}"${更多}>${内容}</svg>\n`;

/**
 * Patterns are drawn around (0, 0) and may run past radius 50, as this one does at x -55, because
 * the planet clips them.
 */
const 条纹 = (色: string) =>
  `<path d="M-55-22q28 14 55 2t55-8M-55 6q30 16 58 4t52-10M-50 32q28 12 54 2t46-10" fill="none" stroke="${色}" stroke-width="10" stroke-linecap="round"/>`;
const 圆点 = (色: string, 点们: number[][]) =>
  点们.map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${色}"/>`).join('');
// biome-ignore format: 一个坑三个数
const 小坑 = (色: string) => 圆点(色, [[-18, -14, 10], [20, 10, 13], [-12, 26, 7], [16, -27, 6], [-35, 9, 5]]);
const 云朵 = (色: string) =>
  `<path d="M-38-18h30M-26-8h34M8 18h34M-6 28h30" stroke="${色}" stroke-width="13" stroke-linecap="round"/>`;
const 大陆 = (色: string) =>
  `<path d="M-44-20c10-20 34-18 36-6s-12 12-12 24-18 14-26 2zM14 6c10-10 30-8 32 6s-14 30-28 24-12-22-4-30z" fill="${色}"/>`;

const 样子: Record<思绪星球键, [亮: string, 本色: string, 暗: string, 花纹: string]> = {
  丁香: ['#e6dbfb', '#b9a3ea', '#7d68bd', 条纹('#f3ecff')],
  玫瑰: ['#ffe0ea', '#f2a7c2', '#b96a91', 小坑('#c9749a')],
  薄荷: ['#dcf7ec', '#93d8c0', '#519a93', 大陆('#4fa58f')],
  杏子: ['#ffeacf', '#f7bf8e', '#c8826b', 条纹('#fff4e2')],
  天蓝: ['#deebff', '#9dbcf4', '#6178c4', 云朵('#ffffff')],
  奶油: ['#fffae6', '#f5e2a6', '#c2a273', 小坑('#cfae70')],
};
/**
 * The order here also numbers the gradient ids.
 */
const 键们 = Object.keys(样子) as 思绪星球键[];

/** 半径 50 的一颗，光从左上来；不用滤镜，六十颗一起缩放也画得快。 */
function 星球(键: 思绪星球键, 带环 = false): string {
  const [亮, 本色, 暗, 花纹] = 样子[键];
  // Several planets share one SVG, so each needs its own ids; with equal ones they would pick up
  // each other's colours and clip.
  const id = `p${键们.indexOf(键)}`;
  // The ring is two half arcs. Sweep 1 takes the upper half and is drawn before the body, sweep 0
  // the lower half and is drawn after, so the ring seems to pass round the planet.
  const 半环 = (朝: 0 | 1) =>
    带环
      ? `<path d="M-70 0a70 18 0 0 ${朝} 140 0" transform="rotate(-16)" fill="none" stroke="${亮}" stroke-width="6" stroke-linecap="round" opacity=".92"/>`
      : '';
  // The halo reaches radius 60 and starts to fade at 46.8, just under the body's edge, so no gap
  // shows between them. The pattern lies over the body, faint and slightly turned.
  return (
    `<radialGradient id="${id}" cx=".34" cy=".28" r=".85"><stop stop-color="${亮}"/><stop offset=".45" stop-color="${本色}"/><stop offset="1" stop-color="${暗}"/></radialGradient>` +
    `<radialGradient id="${id}g"><stop offset=".78" stop-color="${本色}" stop-opacity=".34"/><stop offset="1" stop-color="${本色}" stop-opacity="0"/></radialGradient>` +
    `<clipPath id="${id}c"><circle r="50"/></clipPath><circle r="60" fill="url(#${id}g)"/>${半环(1)}` +
    `<circle r="50" fill="url(#${id})"/><g clip-path="url(#${id}c)" opacity=".36"><g transform="rotate(-14)">${花纹}</g></g>${半环(0)}`
  );
}

/** 图会被拉到轨道那么大，线却不跟着变粗。 */
const 轨道环 = (线: string) =>
  一张(
    '0 0 1000 800',
    `<ellipse cx="500" cy="400" rx="498" ry="398" fill="none" vector-effect="non-scaling-stroke" stroke-linecap="round" ${线}/>`,
    ' preserveAspectRatio="none"',
  );

const 中心环 = 一张(
  '0 0 248 134',
  '<radialGradient id="g"><stop stop-color="#e7a4c0" stop-opacity=".42"/><stop offset="1" stop-color="#a38bd0" stop-opacity=".04"/></radialGradient>' +
    `<ellipse cx="124" cy="67" rx="121" ry="64" fill="url(#g)" stroke="#e3d3f7" stroke-opacity=".4"/>${圆点('#fbe8ef', [
      [38, 22, 2.4],
      [228, 99, 1.8],
    ])}`,
);

/** 低差异序列：看着随意，又不会挤成一团。 */
function 星空(): string {
  const 星星 = Array.from({ length: 70 }, (_, 序) => {
    // No random numbers, so the sky is the same on every run. Each step gives one fraction, nudged
    // by up to 0.07 and wrapped into 0 to 1; the first star gets x 0.754878, which lands at 315.
    const [x, y, 亮] = [0.754878, 0.56984, 0.37].map((步) => ((序 + 1) * 步 + Math.sin(序 * 序 * 步) * 0.07 + 1) % 1);
    const 位置 = `cx="${(4 + (x ?? 0) * 412).toFixed(0)}" cy="${(4 + (y ?? 0) * 512).toFixed(0)}"`;
    // Cubing keeps most radii close to 0.5, and only values near 1 approach 1.5.
    return `<circle ${位置} r="${(0.5 + (亮 ?? 0) ** 3).toFixed(1)}" opacity="${(0.2 + (亮 ?? 0) * 0.5).toFixed(2)}"/>`;
  });
  return 一张('0 0 420 520', `<g fill="#ece8ff">${星星.join('')}</g>`, ' width="420" height="520"');
}

const 思绪 = 键们.map((键) => {
  const { x, y, w, h } = 思绪星球表[键];
  // Subtracting 上沿 moves the planet into this picture's coordinates. A height of 61 gives a scale
  // of 0.5, which fits the halo's 120 units into 60. An entry wider than it is tall gets a ring.
  return `<g transform="translate(${x} ${y - 思绪图.上沿}) scale(${(h / 122).toFixed(3)})">${星球(键, w > h)}</g>`;
});

/**
 * Keys must match the names listed for 记忆宇宙, since the export looks drawings up by them.
 */
const 宇宙 = {
  中心环,
  内环: 轨道环('stroke="#c9bdf5" stroke-opacity=".55" stroke-width="1.4"'),
  二环: 轨道环('stroke="#b4bdf2" stroke-opacity=".55" stroke-width="1.2"'),
  外环: 轨道环('stroke="#c4ccf8" stroke-width="1.6" stroke-dasharray="1 7"'),
  星空: 星空(),
  思绪: 一张(`0 0 ${思绪图.宽} ${思绪图.高}`, 思绪.join(''), ' preserveAspectRatio="none"'),
};

/**
 * Single planets are drawn without a ring, in a 120-unit box that exactly holds the halo.
 */
export const 画记忆宇宙 = (): 产物[] => [
  ...列出素材('记忆宇宙').map((名) => ({ 路径: 素材路径('记忆宇宙', 名), 内容: 宇宙[名] })),
  ...键们.map((键) => ({ 路径: 素材路径('记忆星球', 键), 内容: 一张('-60 -60 120 120', 星球(键)) })),
];
