/*
 * Draws the little pictures used to explain how a desktop widget is added: one scalable widget
 * mock-up and a table of illustrations made from plain elements and inline SVG. 创建示意图 takes a key,
 * runs the matching builder in 示意图们 and returns a new element tree. The builders put blocks at
 * fixed pixel positions, while the mock-up inside them scales with the size it is given. Movement
 * is only marked here, through a data attribute and a custom property; class and animation names
 * are plain strings, so the type checker will not notice when one stops matching the stylesheet.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, type 子内容, type 样式 } from '../../../toolkit/base';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建图形 } from '../../shell/kit/svg';

const 铺满 = { position: 'absolute', inset: '0' } satisfies 样式;
/**
 * No left or top is included, so whoever spreads this style has to add its own position.
 */
const 粗白字 = { position: 'absolute', color: '#fff', lineHeight: '1', whiteSpace: 'nowrap' } satisfies 样式;

/** 每条路径写成“属性=值;属性=值”。 */
export const 创建路径图形 = (宽: number, 高: number, 路径们: string[]): SVGSVGElement =>
  创建图形(
    'svg',
    { width: 宽, height: 高, viewBox: `0 0 ${宽} ${高}`, style: 'display: block; overflow: visible; flex: none' },
    ...路径们.map((写法) => 创建图形('path', Object.fromEntries(写法.split(';').map((对) => 对.split('='))))),
  );

/**
 * 尺寸 is the side of the square in pixels. The texts are shown as they come, so they must already
 * be in the reader's language.
 */
type 样机 = { 尺寸: number; 天数文字: string; 天字: string; 文案?: string };

/**
 * All lengths except the thin text shadow are fractions of 尺寸, so the layout keeps its proportions
 * at 62, 68 or 96 pixels. An empty 文案 leaves its line out, just as a missing one does.
 */
export function 创建桌面组件样机({ 尺寸, 天数文字, 天字, 文案 }: 样机): HTMLElement {
  // At 尺寸 96, 份(0.5) gives 48px. A negative fraction pushes a picture past the edge, where the
  // square's hidden overflow cuts it off.
  const 份 = (比例: number) => `${比例 * 尺寸}px`;
  const 图 = (src: string, style: 样式) => 创建元素('img', { src, alt: '', style: { position: 'absolute', ...style } });
  return 创建元素('div', {
    style: {
      position: 'relative',
      width: 份(1),
      height: 份(1),
      overflow: 'hidden',
      borderRadius: 份(0.2),
      background: 'linear-gradient(170deg, #6f7fd6, #b79be0 60%, #f3c3d8)',
      boxShadow: `0 ${份(0.05)} ${份(0.14)} #5a6fd04d`,
    },
    children: [
      图(素材地址('绒豆', '捧星'), { right: 份(0.08), bottom: 份(-0.1), width: 份(0.74) }),
      图(素材地址('绒豆', '头像'), { left: 份(0.1), top: 份(0.055), height: 份(0.17) }),
      创建元素('div', {
        style: { ...粗白字, left: 份(0.31), top: 份(0.075) },
        children: [
          创建元素('span', {
            style: { fontSize: 份(0.2), fontWeight: '900', textShadow: '0 1px 3px #0003' },
            children: 天数文字,
          }),
          创建元素('span', { style: { fontSize: 份(0.12), fontWeight: '700', opacity: '0.92' }, children: ` ${天字}` }),
        ],
      }),
      文案 &&
        创建元素('div', {
          style: { ...粗白字, left: 份(0.1), top: 份(0.28), fontSize: 份(0.125), fontWeight: '800' },
          children: 文案,
        }),
    ],
  });
}

/**
 * The key is left out when there is no text instead of being set to undefined, which also
 * satisfies exact optional property types.
 */
export const 第一天样机 = (尺寸: number, 文案?: string): HTMLElement =>
  创建桌面组件样机({ 尺寸, 天数文字: '1', 天字: 双语('天', 'day'), ...(文案 ? { 文案 } : {}) });

/**
 * Returns the same element so calls can be nested while building. One element holds one animation
 * name: a second call would replace the first.
 */
function 循环(元素: HTMLElement, 动画: string): HTMLElement {
  元素.dataset.loop = '';
  元素.style.setProperty('--wgi-loop', 动画);
  return 元素;
}

/**
 * The dot and its ring loop separately, so each needs its own element and its own --wgi-loop. The
 * core inherits the property from the dot but carries no data-loop mark.
 */
export function 创建点按圆点(圆点动画: string, 圆环动画: string, { 左 = 0, 上 = 0 } = {}): HTMLElement {
  const children = [
    循环(创建元素('div', { className: 'wgi-ring' }), 圆环动画),
    创建元素('div', { className: 'wgi-core' }),
  ];
  return 循环(
    创建元素('div', { className: 'wgi-dot', style: { left: `${左}px`, top: `${上}px` }, children }),
    圆点动画,
  );
}

type 方框 = [左: number, 上: number, 宽: number, 高: number];
/**
 * 外观 is spread last, so it can override even the position and size taken from the box.
 */
const 块 = ([左, 上, 宽, 高]: 方框, 类名 = '', children?: 子内容, 外观: 样式 = {}) =>
  创建元素('div', {
    className: `wgi-abs ${类名}`,
    style: { left: `${左}px`, top: `${上}px`, width: `${宽}px`, height: `${高}px`, ...外观 },
    children,
  });

const 应用图标 = (左: number, 上: number, 边: number) =>
  块(
    [左, 上, 边, 边],
    '',
    创建元素('img', { src: 素材地址('绒豆', '头像'), alt: '', style: { ...铺满, width: '100%' } }),
    {
      borderRadius: '23%',
      overflow: 'hidden',
      background: '#f3c3d8',
    },
  );

/** 四列应用；`抖` 是长按之后的样子。 */
const 图标阵 = (上: number, 个数: number, 抖 = false, 左 = 10, 边 = 23, 间距 = 32) =>
  Array.from({ length: 个数 }, (_, 序) =>
    块(
      [左 + (序 % 4) * 间距, 上 + Math.floor(序 / 4) * (间距 + 2), 边, 边],
      `wgi-app ${抖 ? (序 % 2 ? 'wgi-wig-a' : 'wgi-wig-b') : ''}`,
    ),
  );

/**
 * This is appended to a path after a semicolon. Path data must therefore contain neither ";" nor
 * "=", because 创建路径图形 splits on both.
 */
const 灰线 = 'fill=none;stroke=#6a6a76;stroke-width=1.2;stroke-linecap=round;stroke-linejoin=round';
/**
 * Drawn on an 11 by 11 grid. In info the arc ends 0.01 beside its start, because an arc that
 * returns exactly to its start point draws nothing.
 */
const 菜单图标 = {
  share: 'M5.5 7V1M3.5 3l2-2 2 2M2 5.5V10h7V5.5',
  pin: 'M3.5 1h4l-.5 3.5 2 2H2l2-2zM5.5 6.5V10',
  grid: 'M1 1h3.5v3.5H1zM6.5 1H10v3.5H6.5zM1 6.5h3.5V10H1zM6.5 6.5H10V10H6.5z',
  info: 'M5.5 1a4.5 4.5 0 1 0 .01 0M5.5 5v3M5.5 3.2v.1',
};
type 图标名 = keyof typeof 菜单图标;
const 小图标 = (名: 图标名) => 创建路径图形(11, 11, [`d=${菜单图标[名]};${灰线}`]);

/** 有字的那一行是要点的。 */
const 菜单 = (左: number, 上: number, 宽: number, 行们: [图标名, string?][]) =>
  块(
    [左, 上, 宽, 行们.length * 22 + 8],
    'wgi-sheet',
    行们.map(([图标, 文字], 序) => {
      // Rows are 22 pixels apart with 4 to spare at each end: three rows start at 4, 26 and 48 in
      // a sheet 74 high.
      const 行 = 创建元素('div', {
        className: 'wgi-abs wgi-row',
        style: { top: `${4 + 序 * 22}px` },
        children: [小图标(图标), 文字 ?? 创建元素('i')],
      });
      return 文字 ? 循环(行, 'wgi-h2-row') : 行;
    }),
  );

/**
 * The four icons span 10 to 129 across and 292 to 315 down, which centres them in the bar: 5
 * pixels free at the sides, 6 above and below.
 */
const 底座 = () => [
  块([5, 286, 129, 35], '', null, { borderRadius: '16px', background: '#f0eef5' }),
  ...图标阵(292, 4),
];
const 紫按钮 = (框: 方框, 文字: string) =>
  块(框, 'wgi-pill', 文字, { borderRadius: '999px', background: '#8a5cd0', color: '#fff' });
/**
 * A function, not a constant, so the text is looked up when a picture is built and not when the
 * module loads.
 */
const 名字 = () => 翻译固定文案('绒豆协议');
const 加组件 = () => 双语('添加小组件', 'Add Widget');
const 手机 = (...内容: 子内容[]) =>
  创建元素('div', {
    className: 'wgi wgi-phone',
    children: 创建元素('div', { className: 'wgi-scene', children: 内容 }),
  });
const 局部 = (...内容: 子内容[]) => 创建元素('div', { className: 'wgi wgi-guide', children: 内容 });
/**
 * The first two calls fill only the right half, from 98 on. That leaves room for the 68 pixel
 * square that back and empty place at 17, 20, ending at 85, 88.
 */
const 旁边的图标 = () => [
  ...图标阵(20, 2, false, 98, 28, 38),
  ...图标阵(60, 2, false, 98, 28, 38),
  ...图标阵(108, 8, false, 17, 28, 39),
];

/**
 * The entries are functions so that only the requested picture gets built, and each request gets
 * its own nodes; a DOM node cannot sit in two places at once.
 */
const 示意图们 = {
  1: () => 手机(图标阵(30, 14, true), 底座(), 创建点按圆点('wgi-s1-dot', 'wgi-ring', { 左: 60, 上: 205 })),
  2: () =>
    手机(
      图标阵(52, 16, true),
      底座(),
      循环(块([8, 14, 34, 17], 'wgi-pill', 翻译固定文案('编辑'), { borderRadius: '9px' }), 'wgi-s2-pill'),
      循环(菜单(8, 58, 122, [['pin'], ['grid', 加组件()], ['info']]), 'wgi-s2-menu'),
      循环(
        块(
          [46, 20, 30, 34],
          '',
          创建路径图形(30, 34, [
            'd=M2 2Q24 4 24 30M18 24l6 7 5-8;fill=none;stroke=#a678e3;stroke-width=2;stroke-linecap=round;stroke-linejoin=round',
          ]),
        ),
        'wgi-s2-arrow',
      ),
      创建点按圆点('wgi-s2-dot', 'wgi-ring2'),
    ),
  3: () =>
    手机(
      块([10, 28, 119, 24], 'wgi-app'),
      块([16, 34, 11, 11], '', 创建路径图形(11, 11, [`d=M4.5 1a3.5 3.5 0 1 0 .01 0M7.2 7.2 10 10;${灰线}`])),
      循环(
        块([32, 28, 52, 24], '', 名字(), {
          overflow: 'hidden',
          whiteSpace: 'nowrap',
          font: '800 12px/24px var(--字体)',
        }),
        'wgi-s3-type',
      ),
      循环(块([22, 92, 96, 96], '', 第一天样机(96)), 'wgi-s3-card'),
      循环(紫按钮([14, 222, 111, 28], `+ ${加组件()}`), 'wgi-s3-btn'),
      创建点按圆点('wgi-s3-dot', 'wgi-ring3'),
    ),
  // The dot's top, 224, falls in the second menu row, the labelled one: 196 + 26 = 222. Moving the
  // menu means moving the dot too.
  a2: () =>
    手机(
      图标阵(30, 14),
      循环(菜单(14, 196, 111, [['pin'], ['grid', 双语('小组件', 'Widgets')], ['info']]), 'wgi-s2-menu'),
      底座(),
      创建点按圆点('wgi-tap', 'wgi-ring3', { 左: 96, 上: 224 }),
    ),
  // The dot is a child of the dragged block, so it travels with the card while running its own
  // loop.
  a3: () =>
    手机(
      图标阵(104, 8),
      底座(),
      循环(
        块([0, 160, 139, 170], 'wgi-sheet', [
          应用图标(10, 10, 16),
          块([31, 10, 60, 16], '', 名字(), { font: '800 11px/16px var(--字体)' }),
        ]),
        'wgi-a3-sheet',
      ),
      循环(
        块([38, 200, 62, 62], '', [第一天样机(62), 创建点按圆点('wgi-s1-dot', 'wgi-ring', { 左: 44, 上: 44 })]),
        'wgi-a3-drag',
      ),
    ),
  // The real icon covers one grid slot exactly. Slot 9 lies at 10 + 1 × 32 = 42 and 30 + 2 × 34 =
  // 98, so changing the grid's start or spacing means changing these numbers.
  h1: () =>
    手机(图标阵(30, 16), 应用图标(42, 98, 23), 底座(), 创建点按圆点('wgi-s1-dot', 'wgi-ring', { 左: 52, 上: 110 })),
  h2: () =>
    手机(
      图标阵(30, 16),
      应用图标(42, 98, 23),
      底座(),
      循环(
        菜单(10, 128, 119, [['share'], ['grid', 双语('服务卡片', 'Service Cards')], ['pin'], ['info']]),
        'wgi-s2-menu',
      ),
      创建点按圆点('wgi-tap', 'wgi-ring3', { 左: 106, 上: 160 }),
    ),
  h3: () =>
    手机(
      块([0, 46, 139, 20], 'wgi-pill', 名字(), { fontSize: '12px' }),
      循环(块([22, 92, 96, 96], '', 第一天样机(96)), 'wgi-s3-card'),
      循环(紫按钮([14, 222, 111, 28], 双语('添加到桌面', 'Add to Desktop')), 'wgi-s3-btn'),
      创建点按圆点('wgi-s3-dot', 'wgi-ring3'),
    ),
  // The animation is set directly instead of through 循环, so the card pops in once and then stays
  // still.
  back: () => 局部(旁边的图标(), 块([17, 20, 68, 68], '', 第一天样机(68), { animation: 'wgi-pop 600ms ease-out' })),
  empty: () =>
    局部(
      旁边的图标(),
      块([17, 20, 68, 68], 'wgi-pill', '?', {
        border: '2px dashed #b9aedb',
        borderRadius: '14px',
        color: '#7d6bb5',
        fontSize: '26px',
      }),
    ),
};

/**
 * The numbered steps are number keys: callers pass 1, not '1'.
 */
export type 示意图键 = keyof typeof 示意图们;
export const 创建示意图 = (键: 示意图键): HTMLElement => 示意图们[键]();
