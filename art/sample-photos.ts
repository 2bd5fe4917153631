/*
 * Writes two sample pictures as SVG text out of small string helpers. The helpers return fragments
 * for shapes, lines, text and gradients, and 一张 joins them into a document with a shared shadow
 * filter and background. Fragments refer to gradients by id, so the two lists given to 一张 must
 * agree.
 */
import { 素材路径 } from '../web/toolkit/assets/index.ts';
import type { 产物 } from './easel.ts';

/** 练习里代替真照片的两张：光从左上来，影子落在右下。 */
const 渐变 = (id: string, 亮: string, 暗: string) =>
  `<radialGradient id="${id}" cx=".32" cy=".26" r=".9"><stop stop-color="${亮}"/><stop offset="1" stop-color="${暗}"/></radialGradient>`;

/**
 * The viewBox is 120 units over 1200 pixels, so one unit is ten pixels. 渐变们 must include an id of
 * bg, which the background path uses. The filter area reaches beyond the shape so that the shadow
 * is not cut off.
 */
const 一张 = (渐变们: string[], 内容: string[]) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="1200" height="1200" viewBox="0 0 120 120"><defs>` +
  `<filter id="s" x="-30%" y="-30%" width="170%" height="170%" color-interpolation-filters="sRGB"><feDropShadow dx=".9" dy="1.3" stdDeviation="1.1" flood-color="#7a425f" flood-opacity=".26"/></filter>` +
  `${渐变们.join('')}</defs><path fill="url(#bg)" d="M0 0h120v120H0z"/>${内容.join('')}</svg>\n`;

/**
 * Filtering the group gives its contents one common shadow. Separately filtered parts, such as the
 * milk cup and its handle, would cast shadows on each other.
 */
const 带影子 = (内容: string) => `<g filter="url(#s)">${内容}</g>`;
const 圆 = (x: number, y: number, r: number, 色: string) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${色}"/>`;
const 形 = (d: string, 色: string) => `<path d="${d}" fill="${色}"/>`;
const 线 = (d: string, 色: string, 粗: number) =>
  `<path d="${d}" fill="none" stroke="${色}" stroke-width="${粗}" stroke-linecap="round"/>`;
/**
 * Text is centred on x 60, the middle of the picture. 文字 is inserted as it stands, so characters
 * such as & or < must already be written as entities.
 */
const 字 = (y: number, 大: number, 色: string, 文字: string, 粗 = 400) =>
  `<text x="60" y="${y}" font-size="${大}" font-weight="${粗}" fill="${色}" text-anchor="middle" font-family="system-ui,sans-serif">${文字}</text>`;

/**
 * Drawn around the origin, so the copy scaled to .86 shrinks towards the middle and leaves the
 * darker one showing as crust.
 */
const 吐司 = 'M-12-5c-5-2-5-12 4-13q8-2 16 0c9 1 9 11 4 13v17q0 3-3 3H-9q-3 0-3-3z';
const 麸皮 = [
  [-5, -10],
  [4, -12],
  [7, -4],
  [-1, -3],
  [-6, 3],
  [4, 5],
  [-2, 9],
] as const;

/**
 * Later fragments cover earlier ones: mat, plate, toast, egg white, then yolk. Moving an entry
 * changes what lies on top.
 */
const 早餐 = 一张(
  [
    渐变('bg', '#fdeee4', '#f3d3c6'),
    渐变('plate', '#fff', '#efe3f2'),
    渐变('toast', '#f3d5a4', '#dcae74'),
    渐变('yolk', '#ffd970', '#f2a43c'),
    渐变('milk', '#fff', '#f6ece2'),
    渐变('juice', '#ffcd78', '#f4983f'),
    渐变('banana', '#fde79a', '#f0c452'),
  ],
  [
    `<rect x="4" y="36" width="74" height="86" rx="5" fill="#e3d7f6" transform="rotate(-9 40 80)"/>`,
    带影子(圆(48, 69, 37, 'url(#plate)')),
    `<circle cx="48" cy="69" r="31" fill="none" stroke="#eadff0" stroke-width=".9"/>`,
    带影子(
      `<g transform="translate(37 64) rotate(-14)">${形(吐司, '#bd7f50')}<g transform="scale(.86)">${形(吐司, 'url(#toast)')}</g>` +
        `${麸皮.map(([x, y]) => 线(`M${x} ${y}l.9 .5`, '#b9854f', 0.8)).join('')}</g>`,
    ),
    带影子(形('M49 74c1-8 8-12 14-10s14 6 12 14-6 15-15 13-12-9-11-17z', '#fffdf9')),
    带影子(圆(62, 77, 6, 'url(#yolk)')),
    带影子(线('M40 15h7', '#a8cbef', 4.5) + 圆(30, 17, 12.5, '#b9d6f3')),
    圆(30, 17, 10, 'url(#milk)'),
    带影子(圆(92, 27, 15, '#fff8f1')),
    圆(92, 27, 12.4, 'url(#juice)'),
    带影子(线('M93 27l14-13', '#f0a9bd', 2.4)),
    带影子(
      线('M99 59l-1-5', '#a8834f', 2.8) +
        形('M97 58c9-1 15 17 11 31s-14 21-22 20c-3-1-2-3 0-5 10-9 14-24 11-46z', 'url(#banana)'),
    ),
    线('M101 63c5 14 2 31-12 42', '#e6b748', 0.7),
  ],
);

/**
 * The jar runs from y 42 to 100 and crosses the table edge at 88, so it appears to stand on the
 * table. The lid ends at 44, overlapping the jar by 2 so that no gap shows.
 */
const 保湿乳 = 一张(
  [渐变('bg', '#f8f0fb', '#dfd0f1'), 渐变('jar', '#fffdfb', '#eedfe0'), 渐变('lid', '#f8c6d4', '#dc88a3')],
  [
    形('M0 88h120v32H0z', '#f6e3e6'),
    带影子(`<rect x="24" y="42" width="72" height="58" rx="12" fill="url(#jar)"/>`),
    带影子(`<rect x="26" y="24" width="68" height="20" rx="6" fill="url(#lid)"/>`),
    `<rect x="31" y="53" width="58" height="38" rx="5" fill="#f4e9f8"/>`,
    形('M60 55.5c2 2.6 3 4 3 5.4a3 3 0 0 1-6 0c0-1.4 1-2.8 3-5.4z', '#a38bd0'),
    字(72, 6.6, '#5a3b50', '示例保湿乳', 700),
    字(79, 4, '#76596b', 'Sample Moisturizer', 600),
    字(86, 3.2, '#76596b', 'Ceramide · 50 ml'),
  ],
);

/**
 * Both pictures are built when the module loads; calling this just pairs them with their paths.
 */
export const 画示例照片 = (): 产物[] => [
  { 路径: 素材路径('示例照片', '早餐'), 内容: 早餐 },
  { 路径: 素材路径('示例照片', '保湿乳'), 内容: 保湿乳 },
];
