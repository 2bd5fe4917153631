/*
 * Draws the pixel companions as grids of colour names, then enlarges the cells into RGBA atlases
 * and encodes them as PNG. 画一帧 turns a pose into a 格子纸, 贴上 applies a palette and cell size, and
 * 编成png wraps the bytes. Since a grid stores names instead of colours, the same poses serve
 * several palettes. The startup atlas works out its own layout and emits a frame table from it,
 * while the tutorial atlases take their positions from 伙伴图集.
 */
import { crc32, deflateSync } from 'node:zlib';
import { 取轮廓, 身体高 } from '../web/app/shell/three/outline.ts';
import { type 伙伴动作, 伙伴图集 } from '../web/toolkit/assets/companion-frames.ts';
import { 素材路径 } from '../web/toolkit/assets/index.ts';
import type { 产物 } from './easel.ts';

/** 脚底线下面留的图集像素。 */
const 脚下 = 3;
const 帧表文件 = '../web/toolkit/assets/startup-frames.ts';

type 色名 = '边' | '身' | '亮' | '暗' | '眼' | '白' | '红' | '嘴' | '汗' | '星' | '结';
type 色板 = Record<色名, readonly [number, number, number]>;
const 大绒豆色: 色板 = {
  边: [158, 112, 132],
  身: [252, 240, 231],
  亮: [255, 251, 246],
  暗: [240, 214, 212],
  眼: [67, 40, 58],
  白: [255, 255, 255],
  红: [247, 178, 190],
  嘴: [156, 74, 92],
  汗: [127, 190, 230],
  星: [246, 200, 110],
  结: [214, 110, 150],
};
/** 小伙伴是丁香色的。 */
const 小绒豆色: 色板 = {
  ...大绒豆色,
  边: [128, 106, 168],
  身: [221, 208, 245],
  亮: [236, 227, 252],
  暗: [197, 180, 232],
};

/** 五官小到只有几格，只能一格一格摆；空格隔开的是一行。 */
const 字母色: Record<string, 色名> = { X: '眼', o: '白', r: '红', m: '嘴', w: '汗', s: '星', k: '结' };
/**
 * A dot has no entry in 字母色, so the cell beneath it keeps its colour. Blank leading rows set the
 * height within the shared box: 闭 starts three rows down, in the lower part of the space 睁 fills.
 */
const 大五官 = {
  睁: '.... .XX. XoXX XXXX XXXX .XX.',
  上: '.... .XX. XXoX XXXX XXXX .XX.',
  闭: '.... .... .... X..X .XX.',
  弯: '.... .... .XX. X..X X..X',
  愁: '.... .XX. XoXX XXXX XXoX .ww.',
  笑: 'm..m .mm.',
  张: 'mmmm mrrm .mm.',
  圆: '.mm. .mm.',
  撇: '.mm. m..m',
  腮: 'rrrr rrrr',
};
/**
 * The small face replaces just these four patterns; the other expressions reuse the large ones at
 * the smaller spacing.
 */
const 小五官: typeof 大五官 = { ...大五官, 睁: '.. XX XX XX', 笑: 'mm', 张: 'mm rr', 腮: 'rr' };
const 汗滴 = '.w. .w. www wow .w.';

type 动态 = {
  /**
   * 1 faces right and -1 left. The face shifts that way and the horizontal hand offsets are
   * multiplied by it, so a positive x reaches forward in either direction.
   */
  朝: -1 | 1;
  /**
   * Height factor: below 1 is squashed and wider, above 1 is stretched and thinner.
   */
  压扁?: number;
  /**
   * Cells the feet are raised above the bottom row.
   */
  跳?: number;
  /** 两只手离静位的格数：先是朝前的一只。 */
  手?: [x: number, y: number, x2: number, y2: number];
  眼?: '睁' | '闭' | '上' | '愁' | '弯';
  嘴?: '笑' | '张' | '圆' | '撇';
  /** 汗滴滑下了几格。 */
  汗?: number;
};

/** 一格一格画绒豆；左上亮，右下暗，外面一圈软边。 */
class 格子纸 {
  readonly 格: (色名 | undefined)[];
  readonly 宽: number;
  readonly 高: number;

  constructor(宽: number, 高: number) {
    this.宽 = 宽;
    this.高 = 高;
    // Row-major cells. An entry left undefined stays transparent, because 贴上 skips it.
    this.格 = new Array(宽 * 高);
  }

  点(x: number, y: number, 色: 色名): void {
    const [列, 行] = [Math.round(x), Math.round(y)];
    // Cells outside the grid are dropped. Without the column check, a shape hanging over the right
    // edge would reappear on the next row.
    if (列 >= 0 && 行 >= 0 && 列 < this.宽 && 行 < this.高) this.格[行 * this.宽 + 列] = 色;
  }

  /** 中x 是图案的中线，顶y 是它的第一行。 */
  印(图案: string, 中x: number, 顶y: number): void {
    for (const [j, 行] of 图案.split(' ').entries())
      for (const [i, 字母] of [...行].entries()) {
        const 色 = 字母色[字母];
        // Half the pattern width is subtracted from the centre: a 4-wide pattern at 10 covers
        // columns 8 to 11. Odd widths need a half-cell centre to land on whole columns.
        if (色) this.点(中x - 行.length / 2 + i, 顶y + j, 色);
      }
  }

  /** 填一个形状并描边；在里面返回真。 */
  形(在里面: (x: number, y: number) => boolean, 取色: (x: number, y: number) => 色名): void {
    for (let y = 0; y < this.高; y += 1)
      for (let x = 0; x < this.宽; x += 1) {
        if (!在里面(x, y)) continue;
        // The outline takes the shape's own outermost cells and adds nothing around it. 在里面 is
        // also asked about cells one step outside the grid, so it must accept -1 and the full
        // width or height.
        const 边上 = !在里面(x - 1, y) || !在里面(x + 1, y) || !在里面(x, y - 1) || !在里面(x, y + 1);
        this.点(x, y, 边上 ? '边' : 取色(x, y));
      }
  }
}

function 画一帧(身高: number, { 朝, 压扁 = 1, 跳 = 0, 手 = [0, 0, 0, 0], 眼 = '睁', 嘴 = '笑', 汗 }: 动态): 格子纸 {
  const 比 = 身高 / 身体高;
  // Doubling after rounding up keeps the width even, so the centre falls between two cells. Height
  // 32 gives 52 by 41 cells, and 21 gives 34 by 27.
  const 纸 = new 格子纸(2 * Math.ceil(身高 * 0.8), Math.ceil(身高 * 1.28));
  const 中 = (纸.宽 - 1) / 2;
  const 底 = 纸.高 - 1 - 跳;
  // Width changes against height: squashing to 0.92 widens the body by about 4 percent.
  const 宽比 = 1 / Math.sqrt(压扁);
  const 半宽 = (y: number) => {
    const 高 = (底 - y + 0.5) / 比 / 压扁;
    // Above the head or below the feet the half width is 0, and the strict comparison in 纸.形 then
    // rejects the entire row. This also keeps 取轮廓 within its height range.
    if (高 < 0 || 高 > 身体高) return 0;
    const { 左, 右 } = 取轮廓(高);
    return ((右 - 左) / 2) * 比 * 宽比;
  };
  纸.形(
    (x, y) => Math.abs(x - 中) < 半宽(y),
    (x, y) => {
      // Both distances are measured from points up and left of centre and divided by body height,
      // so shading scales with size. They ignore 朝, so the light stays on the left when the
      // companion turns. The highlight is tested before the shadow.
      const 离光 = Math.hypot((x - 中 + 身高 * 0.16) / 宽比 / 1.15, (y - 底) / 压扁 + 身高 * 0.62) / 身高;
      const 离高光 = Math.hypot((x - 中 + 身高 * 0.14) / 1.5, (y - 底) / 压扁 + 身高 * 0.8) / 身高;
      return 离高光 < 0.1 ? '亮' : 离光 > 0.57 ? '暗' : '身';
    },
  );
  // 1 for the 32-cell body and about 0.66 for the 21-cell one. It scales feature spacing and,
  // below 1, selects the small patterns.
  const 大 = 身高 / 32;
  const 五官 = 大 < 1 ? 小五官 : 大五官;
  const [脸x, 脸y] = [纸.宽 / 2 + 朝 * Math.round(2 * 大), Math.round(底 - 身高 * 压扁 * 0.62)];
  const 嘴y = 脸y + Math.round(6 * 大);
  for (const 边 of [-1, 1]) {
    纸.印(五官[眼], 脸x + 边 * Math.round(6 * 大), 脸y);
    纸.印(五官.腮, 脸x + 边 * Math.round(9 * 大), 嘴y + (大 < 1 ? 0 : 1));
  }
  纸.印(五官[嘴], 脸x, 嘴y);
  const 手半径 = 大 < 1 ? 2.7 : 3.9;
  // The first pair of offsets belongs to the hand on the facing side. Hands are drawn after body
  // and face, so they cover both.
  for (const [边, dx, dy] of [
    [朝, 手[0], 手[1]],
    [-朝, 手[2], 手[3]],
  ] as const) {
    // Centring on a half cell makes the disc symmetrical over an even number of cells: 8 across
    // for radius 3.9 and 6 for 2.7.
    const x = Math.floor(中 + 边 * 17.5 * 大 * 宽比 + dx * 朝) + 0.5;
    const y = Math.floor(底 - 身高 * 0.27 + dy * 大) + 0.5;
    纸.形(
      (i, j) => Math.hypot(i - x, j - y) < 手半径,
      (_i, j) => (j > y + 手半径 * 0.3 ? '暗' : '亮'),
    );
  }
  // 0 is the drop's starting position, so the test is against undefined. The drop sits on the side
  // away from the face.
  if (汗 !== undefined) 纸.印(汗滴, 中 - 朝 * 8, 底 - 身高 + 6 + 汗);
  return 纸;
}

const 八帧 = (做: (号: number) => 动态) => Array.from({ length: 8 }, (_, 号) => 做(号));
/**
 * Body height and jump repeat every four frames, while the hands swap over after frame 3, so eight
 * frames make one full stride of both sides.
 */
const 走 =
  (朝: -1 | 1) =>
  (号: number): 动态 => ({
    朝,
    压扁: [1, 0.92, 1.03, 1.05][号 % 4] ?? 1,
    跳: [0, 0, 2, 3][号 % 4] ?? 0,
    手: 号 < 4 ? [0, -2, 0, 1] : [0, 1, 0, -2],
    嘴: 号 % 4 > 1 ? '张' : '笑',
  });

/**
 * 四行：走路、等待、断路前、小伙伴走路。大家都往左走；断路时主角回头望着右边的伙伴。
 * 断路的场景最挤：主角收起手、退后几格才不挡着路障；格子再大，伙伴们就叠在一起。
 */
const 行们: { 身高: number; 格边: number; 色: 色板; 退几格?: number; 帧们: 动态[] }[] = [
  { 身高: 32, 格边: 4, 色: 大绒豆色, 帧们: 八帧(走(-1)) },
  {
    身高: 32,
    格边: 4,
    色: 大绒豆色,
    帧们: 八帧((号) => ({
      朝: -1,
      压扁: 号 % 2 ? 0.97 : 1,
      眼: 号 === 3 ? '闭' : 号 > 4 ? '上' : '睁',
      嘴: 号 > 4 ? '圆' : '笑',
      手: 号 > 4 ? [1, -6, 0, 0] : [0, 0, 0, 0],
    })),
  },
  {
    身高: 32,
    格边: 4,
    色: 大绒豆色,
    退几格: 4,
    帧们: 八帧((号) => ({
      朝: 1,
      压扁: 号 % 2 ? 0.95 : 0.98,
      眼: 号 === 6 ? '闭' : '愁',
      嘴: '撇',
      手: 号 % 4 > 1 ? [-6, -4, 5, 1] : [-6, -2, 5, 1],
      汗: 号 >> 1,
    })),
  },
  { 身高: 21, 格边: 4, 色: 小绒豆色, 帧们: 八帧(走(-1)) },
];

function 编成png(宽: number, 高: number, 像素: Uint8Array): Buffer {
  const 块 = (名: string, 体: Buffer) => {
    // The checksum covers the name and the body, but the length counts the body alone.
    const 带名 = Buffer.concat([Buffer.from(名), 体]);
    const [长, 校验] = [Buffer.alloc(4), Buffer.alloc(4)];
    长.writeUInt32BE(体.length);
    校验.writeUInt32BE(crc32(带名));
    return Buffer.concat([长, 带名, 校验]);
  };
  const 头 = Buffer.alloc(13);
  头.writeUInt32BE(宽, 0);
  头.writeUInt32BE(高, 4);
  // Eight bits per channel, RGBA, not interlaced; this must agree with the four bytes per pixel
  // used below.
  头.set([8, 6, 0, 0, 0], 8);
  const 行长 = 宽 * 4;
  // PNG rows start with a filter byte, left at 0 for unfiltered. A row of 2 pixels therefore takes
  // 9 bytes, and the copy below starts one byte in.
  const 原 = Buffer.alloc((行长 + 1) * 高);
  for (let y = 0; y < 高; y += 1) 原.set(像素.subarray(y * 行长, (y + 1) * 行长), y * (行长 + 1) + 1);
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    块('IHDR', 头),
    块('IDAT', deflateSync(原, { level: 9 })),
    块('IEND', Buffer.alloc(0)),
  ]);
}

function 贴上(像素: Uint8Array, 宽: number, 纸: 格子纸, 色: 色板, 格边: number, 左: number, 顶: number): void {
  for (const [号, 名] of 纸.格.entries()) {
    if (!名) continue;
    // Turns the flat index back into column and row: with width 52, index 105 is column 1, row 2.
    // There is no clipping here, so the caller must place the whole drawn figure inside the atlas.
    const [x0, y0] = [左 + (号 % 纸.宽) * 格边, 顶 + Math.floor(号 / 纸.宽) * 格边];
    for (let y = y0; y < y0 + 格边; y += 1)
      for (let x = x0; x < x0 + 格边; x += 1) 像素.set([...色[名], 255], (y * 宽 + x) * 4);
  }
}

const 白绒豆色: 色板 = {
  ...大绒豆色,
  边: [150, 128, 160],
  身: [255, 253, 252],
  亮: [255, 255, 255],
  暗: [232, 224, 238],
};
const 领结 = 'kk.....kk krkk.kkrk kkkkmkkkk kkkk.kkkk kk.....kk';
const [大星, 小星] = ['..s.. ..s.. ssoss ..s.. ..s..', '.s. sss .s.'];

/** 教学卡片在伙伴的右边，所以都朝右。第一帧也是不动时的样子。 */
const 伙伴帧们: Record<伙伴动作, (Omit<动态, '朝'> & { 星?: [图案: string, x: number, y: number][] })[]> = {
  招手: [
    { 手: [3, -15, 0, 0], 嘴: '张' },
    { 手: [-1, -19, 0, 0], 嘴: '张', 压扁: 0.98 },
    { 手: [2, -12, 0, 0] },
    { 手: [2, -12, 0, 0], 眼: '闭' },
  ],
  指引: [
    { 手: [3, -7, 1, 0], 嘴: '张' },
    { 手: [4, -8, 1, 0], 嘴: '张' },
    { 手: [4, -9, 1, 1], 压扁: 1.02 },
    { 手: [3, -7, 1, 0], 眼: '闭' },
  ],
  庆祝: [
    {
      手: [2, -16, -2, -16],
      眼: '弯',
      嘴: '张',
      星: [
        [大星, 8, 6],
        [小星, 44, 5],
      ],
    },
    {
      手: [2, -19, -2, -19],
      眼: '弯',
      嘴: '张',
      跳: 4,
      压扁: 1.04,
      星: [
        [小星, 7, 3],
        [大星, 46, 1],
      ],
    },
    {
      手: [3, -14, -3, -14],
      眼: '弯',
      嘴: '张',
      跳: 2,
      星: [
        [小星, 4, 7],
        [小星, 48, 6],
      ],
    },
    { 手: [1, -6, -1, -6], 眼: '弯', 压扁: 0.93 },
  ],
};

/** 带人练习的绒豆系着领结；白绒豆没有。 */
function 画伙伴图集(色: 色板, 系领结: boolean): Buffer {
  const { 宽, 高, 列中线, 行 } = 伙伴图集;
  const 格边 = 5;
  const 像素 = new Uint8Array(宽 * 高 * 4);
  for (const [动作, 帧们] of Object.entries(伙伴帧们)) {
    const { 脚, 右移 } = 行[动作 as 伙伴动作];
    for (const [列, { 星 = [], ...样子 }] of 帧们.entries()) {
      const 纸 = 画一帧(32, { 朝: 1, ...样子 });
      // The bow is 9 wide, so 26 + 2.5 - 4.5 starts it on column 24. Subtracting 跳 lifts it with
      // the body.
      if (系领结) 纸.印(领结, 纸.宽 / 2 + 2.5, 纸.高 - 8 - (样子.跳 ?? 0));
      // Stars are 5 or 3 cells wide, and the extra half makes them start on a whole column.
      for (const [图案, x, y] of 星) 纸.印(图案, x + 0.5, y);
      // Puts the sheet's centre on the column line plus 右移 and its bottom edge on 脚. A 52-cell
      // sheet is 260 pixels wide, so it starts 130 to the left.
      贴上(像素, 宽, 纸, 色, 格边, (列中线[列] ?? 0) + 右移 - (纸.宽 * 格边) / 2, 脚 - 纸.高 * 格边);
    }
  }
  return 编成png(宽, 高, 像素);
}

/** 图集和帧表出自同一处，永远对得上。 */
export function 画像素图集(): 产物[] {
  // Sheets are drawn before any pixels are allocated, because the atlas size depends on them.
  const 纸们 = 行们.map((行) => 行.帧们.map((帧) => 画一帧(行.身高, 帧)));
  // A large row takes 41 × 4 + 3 = 167 pixels and the small one 27 × 4 + 3 = 111, for 612 in
  // total.
  const 行高 = 行们.map((行, 序) => (纸们[序]?.[0]?.高 ?? 0) * 行.格边 + 脚下);
  const 宽 = Math.max(...行们.map((行, 序) => 8 * (纸们[序]?.[0]?.宽 ?? 0) * 行.格边));
  const 高 = 行高.reduce((和, 值) => 和 + 值, 0);
  const 像素 = new Uint8Array(宽 * 高 * 4);
  let 顶 = 0;
  const 帧表 = 行们.map(({ 格边, 色, 退几格 = 0 }, 序) => {
    const 帧们 = (纸们[序] ?? []).map((纸, 列) => {
      const 左 = 列 * 纸.宽 * 格边;
      贴上(像素, 宽, 纸, 色, 格边, 左, 顶);
      // 退几格 moves the recorded foothold, not the drawing: in the first column it is (26 + 4) × 4 =
      // 120 instead of 104.
      return [左, 顶, 纸.宽 * 格边, 行高[序] ?? 0, 左 + (纸.宽 / 2 + 退几格) * 格边];
    });
    // Advance after the row's frames are pasted, since they share this top.
    顶 += 行高[序] ?? 0;
    return 帧们;
  });
  const 表 = 帧表.map((行) => `  [\n${行.map((帧) => `    [${帧.join(', ')}],`).join('\n')}\n  ],`).join('\n');
  return [
    { 路径: 素材路径('像素', '启动图集'), 内容: 编成png(宽, 高, 像素) },
    { 路径: 素材路径('像素', '教学伙伴'), 内容: 画伙伴图集(大绒豆色, true) },
    { 路径: 素材路径('像素', '白绒豆伙伴'), 内容: 画伙伴图集(白绒豆色, false) },
    {
      路径: 帧表文件,
      内容: `/** 由 npm run art 和图集一起写出，不要手改。每行是一种动作，每帧是 [x, y, 宽, 高, 立足点 x]。 */\nexport const 启动帧表: readonly (readonly (readonly [number, number, number, number, number])[])[] = [\n${表}\n];\n`,
    },
  ];
}
