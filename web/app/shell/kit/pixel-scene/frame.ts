/*
 * Paints one frame of the pixel scene as a function of state, time and colours, keeping nothing
 * between calls. Scenery is made of coloured rectangles, painted back to front: clouds, hills,
 * ground, then the gap or the grass, then the signpost. Characters come last, cut from the sprite
 * image with the frame table.
 */
import { 启动帧表 } from '../../../../toolkit/assets/startup-frames';

export type 像素场景状态 = 'loading' | 'slow' | 'error';
export type 像素颜色 = Record<'云' | '远景' | '地面' | '路沿' | '路牌' | '木色', string>;
type 色名 = keyof 像素颜色;
type 块 = readonly [x: number, y: number, 宽: number, 高: number, 色: 色名];

export const 场景宽 = 360;
export const 场景高 = 216;

/** 脚踩的线，和图集里脚底下面留的空。 */
const 路面 = 171;
const 脚下 = 3;
const 小伙伴行 = 3;

/**
 * The lower blocks end on the line where feet stand: 137 + 34 and 143 + 28 are both 171.
 */
const 山们: readonly 块[] = [
  [18, 137, 50, 34, '远景'],
  [25, 128, 36, 9, '远景'],
  [267, 143, 71, 28, '远景'],
  [278, 134, 48, 9, '远景'],
];
const 路标: readonly 块[] = [
  [100, 92, 4, 79, '路牌'],
  [80, 100, 43, 18, '地面'],
  [80, 100, 43, 3, '路牌'],
  [120, 104, 8, 10, '地面'],
  [128, 107, 4, 4, '地面'],
  [94, 108, 17, 3, '路牌'],
  [94, 127, 46, 17, '远景'],
  [90, 131, 8, 9, '远景'],
  [86, 134, 4, 3, '远景'],
  [103, 134, 24, 3, '路牌'],
];
const 断口: readonly 块[] = [
  [193, 193, 38, 3, '路沿'],
  [201, 197, 24, 3, '路沿'],
  [207, 201, 12, 3, '路沿'],
  [179, 166, 8, 4, '路牌'],
  [231, 166, 8, 4, '路牌'],
  [169, 152, 4, 18, '木色'],
  [249, 152, 4, 18, '木色'],
  [166, 150, 10, 6, '地面'],
  [246, 150, 10, 6, '地面'],
];

type 角色 = readonly [行: number, 帧号: number, x: number, 大小: number];
const 三个 = (每个: (i: number) => 角色) => [0, 1, 2].map(每个);

/** 每种状态里站着谁，什么时候换下一帧。 */
const 角色们: Record<像素场景状态, (t: number) => readonly 角色[]> = {
  loading(t) {
    // The frame changes every 115 ms, so eight frames take 920 ms. Companions stand at 160, 207
    // and 254, each two frames ahead of the one before.
    const 步 = Math.floor(t / 115) % 8;
    return [[0, 步, 74, 64], ...三个((i) => [小伙伴行, (步 + 2 * i) % 8, 160 + 47 * i, 39])];
  },
  slow: (t) => [
    [1, Math.floor(t / 320) % 8, 141, 64],
    ...三个((i) => [小伙伴行, Math.floor(t / 900 + i) % 8, 213 + 35 * i, 32]),
  ],
  error: (t) => [[2, Math.floor(t / 420) % 8, 103, 68], ...三个((i) => [小伙伴行, (2 * i) % 8, 254 + 24 * i, 28])],
};

/** 路上的绒豆们：一边走一边等、停在路牌下等、路断了。 */
export function 绘制像素加载帧(
  画笔: CanvasRenderingContext2D,
  图集: HTMLImageElement,
  状态: 像素场景状态,
  t: number,
  颜色: 像素颜色,
): void {
  const 填 = (...[x, y, 宽, 高, 色]: 块) => {
    画笔.fillStyle = 颜色[色];
    画笔.fillRect(Math.round(x), Math.round(y), 宽, 高);
  };
  const 填们 = (块们: readonly 块[]) => {
    for (const 一块 of 块们) 填(...一块);
  };
  const 画云 = (x: number, y: number) => {
    填们([
      [x + 8, y, 28, 4, '云'],
      [x + 4, y + 4, 40, 8, '云'],
      [x, y + 12, 52, 4, '云'],
    ]);
  };
  const 画草 = (x: number) => {
    填们([
      [x, 162, 4, 8, '路沿'],
      [x + 4, 166, 4, 4, '路沿'],
      [x - 4, 166, 4, 4, '路沿'],
    ]);
  };
  画笔.clearRect(0, 0, 场景宽, 场景高);
  画笔.imageSmoothingEnabled = false;
  const 断了 = 状态 === 'error';
  // Only the loading state scrolls: after 1000 ms the ground has moved 28 px to the right.
  const 走过 = 状态 === 'loading' ? Math.floor(0.028 * t) % 104 : 0;
  // The position runs from -70 to just under 360, so a 52 px wide cloud enters and leaves fully
  // out of sight.
  画云(((0.008 * t) % 430) - 70, 38);
  画云(((0.004 * t + 220) % 430) - 70, 62);
  填们(山们);
  // Starting 104 px early keeps the left edge covered even at the largest shift of 103.
  for (let x = -104; x < 464; x += 8) {
    const 左 = x + 走过;
    // The tiles at 192 to 232 are left out, which opens a gap from 192 to 240.
    if (断了 && 左 >= 190 && 左 < 234) continue;
    填(左, 170, 8, 5, '路沿');
    填(左, 175, 8, 25, '地面');
    if ((x / 8) % 4 === 0) 填(左 + 1, 184, 3, 3, '远景');
  }
  if (断了) 填们(断口);
  else for (const x of [32, 277]) 画草((x + 走过) % 360);
  if (状态 === 'slow') 填们(路标);
  for (const 角色 of 角色们[状态](t)) 画角色(画笔, 图集, 角色);
}

function 画角色(画笔: CanvasRenderingContext2D, 图集: HTMLImageElement, [行号, 帧号, x, 大小]: 角色): void {
  // A failed image also counts as complete, so its width is checked too; scenery alone remains.
  if (!图集.complete || 图集.naturalWidth === 0) return;
  const 行 = 启动帧表[行号] ?? [];
  // Wraps negative numbers as well: -1 in a row of eight gives 7. An empty row yields no frame and
  // throws below.
  const 帧 = 行[((帧号 % 行.length) + 行.length) % 行.length];
  if (!帧) throw new Error('启动角色帧超出素材范围');
  const [左, 上, 宽, 高, 立足点] = 帧;
  const 比 = 大小 / (行号 === 小伙伴行 ? 125 : 160);
  // Puts the foothold at the middle of the character's slot. At size 64 the scale is 0.4, so the 3
  // spare source pixels reach 1.2 px below the line.
  画笔.drawImage(
    图集,
    左,
    上,
    宽,
    高,
    Math.round(x + 大小 / 2 + (左 - 立足点) * 比),
    路面 - (高 - 脚下) * 比,
    宽 * 比,
    高 * 比,
  );
}
