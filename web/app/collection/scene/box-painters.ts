/*
 * Paints the canvas pictures for the blind box: paper grounds, clouds, ribbons, emblem, the two
 * front faces, sealing strip, tear, crack light and light beams. Small painters take a context and
 * a size, and the face painters call them from back to front, so call order is stacking order.
 * Random details come from seeded generators, which keeps a picture the same for a given seed and
 * size.
 */
import { 圆们, 填, 带影, 描, 星形, 渐变, 画小星, 画柔斑, type 画笔, 铺底 } from './brush';
import { 种子随机 } from './math';

/** 起、起 + 步、……，不到“止”为止。 */
const 每隔 = (起: number, 止: number, 步: number) =>
  Array.from({ length: Math.ceil((止 - 起) / 步) }, (_, 序) => 起 + 序 * 步);

export function 画金纸(笔: 画笔, w: number, h: number, 种子: number): void {
  // Every draw comes from this one sequence, so adding, removing or reordering a draw changes all
  // the details after it.
  const 随机 = 种子随机(种子);
  铺底(笔, w, h, '#eed497', '#dcb877');
  for (let i = 0; i < 9; i += 1) {
    const r = (0.12 + 0.2 * 随机()) * Math.max(w, h);
    画柔斑(笔, 随机() * w, 随机() * h, r, 0.7 * r, 随机() > 0.35 ? 'rgba(255,240,200,.24)' : 'rgba(170,125,50,.10)');
  }
  for (let i = 0; i < 2600; i += 1) {
    笔.fillStyle = 随机() > 0.5 ? 'rgba(255,250,232,.10)' : 'rgba(170,125,55,.07)';
    笔.fillRect(随机() * w, 随机() * h, 1.5, 1.5);
  }
  // The bands reach one full diagonal either way from the centre, so they still cover the corners
  // after the rotation.
  const L = Math.hypot(w, h);
  笔.save();
  笔.translate(w / 2, h / 2);
  笔.rotate(-0.5);
  for (const [中, 半宽, 亮] of [
    [-0.28, 0.1, 0.34],
    [0.08, 0.06, 0.26],
    [0.3, 0.12, 0.22],
  ] as const) {
    const 光 = [0, 亮, 0].map((a) => `rgba(255,250,232,${a})`);
    // The gradient runs exactly across the band and is clear at both edges. The first band goes
    // from -0.38 to -0.18 of the diagonal and is brightest at -0.28.
    笔.fillStyle = 渐变(笔.createLinearGradient(0, (中 - 半宽) * L, 0, (中 + 半宽) * L), ...光);
    笔.fillRect(-L, (中 - 半宽) * L, 2 * L, 2 * 半宽 * L);
  }
  笔.restore();
}

/**
 * Each entry is x offset, y offset and radius, in multiples of the cloud size.
 */
const 云团圆们 = [
  [-1.3, 0.1, 0.62],
  [-0.5, -0.25, 0.78],
  [0.4, -0.15, 0.82],
  [1.2, 0.08, 0.6],
  [0, 0.2, 0.9],
] as const;

export function 画云团(笔: 画笔, x: number, y: number, S: number, 浓: number): void {
  const 云 = (下移: number) =>
    圆们(...云团圆们.map(([dx, dy, r]) => [x + dx * S, y + (dy + 下移) * S, r * S] as const));
  // The darker copy sits 0.16 of the size lower and must come first, so that only its lower rim
  // shows as shade.
  填(笔, 云(0.16), `rgba(196,150,74,${0.28 * 浓})`);
  填(笔, 云(0), `rgba(253,244,222,${浓})`);
}

export function 画纸带(笔: 画笔, x: number, y: number, bw: number, bh: number, 横: boolean, 种子: number): void {
  const 随机 = 种子随机(种子);
  // From here on everything is drawn along the ribbon's length. The ribbon on the gold face is
  // 139.52 wide and 30 high and not horizontal, so its length is 30 and its thickness 139.52.
  const [长, 厚] = 横 ? [bw, bh] : [bh, bw];
  笔.save();
  // 竖的纸带就是把两根轴对调着画。
  if (横) 笔.translate(x, y);
  else 笔.transform(0, 1, 1, 0, x, y);
  // This inner save limits the clip to the blobs, which may run over the edge; the border below is
  // stroked after the clip is gone.
  笔.save();
  const 带 = new Path2D(`M0 0H${长}V${厚}H0Z`);
  笔.clip(带);
  const 底 = 笔.createLinearGradient(0, 0, 0, 厚);
  填(笔, 带, 渐变(底, '#eee0c2', [0.2, '#fbf4e6'], '#fffaf0', [0.8, '#fbf4e6'], '#eee0c2'));
  for (let i = 0; i < 16; i += 1) {
    const [沿, 跨, 半长] = [随机() * 长, (0.2 + 0.6 * 随机()) * 厚, (0.18 + 0.3 * 随机()) * Math.min(长, 3.2 * 厚)];
    画柔斑(笔, 沿, 跨, 半长, 0.5 * 厚, 随机() > 0.4 ? 'rgba(255,255,255,.55)' : 'rgba(214,190,140,.22)');
  }
  笔.restore();
  描(笔, new Path2D(`M0 .75H${长}V${厚 - 0.75}H0Z`), 'rgba(190,150,80,.3)', 1.5);
  笔.restore();
}

/** 星星和小圆点，让开中间的徽记。 */
export function 画金面点缀(笔: 画笔, w: number, h: number, 星数: number, 点数: number, 种子: number): void {
  const 随机 = 种子随机(种子);
  for (let i = 0; i < 星数 + 点数; i += 1) {
    // Odd and even items take opposite sides, 0.2 to 0.43 of the width from the middle, which
    // leaves the central 40% free for item centres.
    const x = w * (0.5 + (i % 2 ? 1 : -1) * (0.2 + 0.23 * 随机()));
    // Stepping by 0.382 and wrapping spreads the heights without clusters: the first four land at
    // 0.18, 0.486, 0.791 and 0.297 of the height.
    const y = h * (0.18 + 0.8 * ((i * 0.382) % 1));
    if (i < 星数) 画小星(笔, x, y, 18 + 26 * 随机(), i % 3 ? 'rgba(255,252,240,.95)' : 'rgba(167,127,216,.8)');
    else 填(笔, 圆们([x, y, 4 + 4 * 随机()]), 'rgba(176,132,62,.5)');
  }
}

export function 画金面边饰(笔: 画笔, w: number, h: number, 粗: number): void {
  描(笔, new Path2D(`M44 ${h - 130}V76H${w - 44}V${h - 130}`), 'rgba(176,128,48,.5)', 粗 / 2);
  笔.lineCap = 'round';
  // Dashes of length zero with round caps become dots. At a thickness of 6 they are 6 wide and 18
  // apart. With butt caps nothing would show, hence the cap is set before and put back after.
  描(笔, new Path2D(`M62 ${h - 140}V94H${w - 62}V${h - 140}`), 'rgba(255,250,232,.85)', 粗, [0, 3 * 粗]);
  笔.lineCap = 'butt';
}

function 画金徽记(笔: 画笔, x: number, y: number): void {
  const [S, a] = [170, 32.3];
  const 四瓣 = (r: number) =>
    圆们(...[-0.5, 0.5].flatMap((dx) => [-0.5, 0.5].map((dy) => [x + dx * S, y + dy * S, r] as const)));
  带影(笔, 'rgba(150,100,30,.4)', 0.18 * S, 0.07 * S, () => 描(笔, 四瓣(95.2), '#c8962f', 2 * a));
  // The dark ring reaches radius 127.5 and this lighter one about 124.3, so a thin dark rim
  // remains outside. The face filled next hides the inner halves of both.
  描(笔, 四瓣(95.2 + 0.45 * a), '#f0c968', 0.9 * a);
  const 面 = 四瓣(95.2);
  面.addPath(圆们([x, y, 0.66 * S]));
  填(笔, 面, 渐变(笔.createRadialGradient(x, y - 0.2 * S, 0.1 * S, x, y, 1.1 * S), '#fff6dc', '#efd9a2'));
  const s = 0.62 * S;
  const 紫 = 渐变(笔.createLinearGradient(0, y - s, 0, y + s), '#c9a6ff', '#7c4fe0');
  带影(笔, 'rgba(140,90,240,.7)', 0.3 * S, 0, () => 填(笔, 星形(x, y, s), 紫));
  填(笔, 圆们([x - 0.08 * s, y - 0.12 * s, 0.045 * S]), 'rgba(255,255,255,.75)');
}

export function 画金盒面(笔: 画笔, w: number, h: number): void {
  画金纸(笔, w, h, 101);
  描(笔, new Path2D(`M0 32H${w}`), 'rgba(176,132,62,.2)', 3);
  描(笔, new Path2D(`M0 35H${w}`), 'rgba(255,248,226,.5)', 2);
  for (const x of 每隔(-20, w + 120, 150)) 画云团(笔, x, h - 22 + 16 * Math.sin(x), 62 + 8 * (x % 3), 0.78);
  for (const x of 每隔(70, w + 80, 210)) 画云团(笔, x, h + 6, 70, 0.7);
  // The reduced height keeps the dots above the clouds: on a canvas 780 high their centres lie
  // between about 113 and 617.
  画金面点缀(笔, w, h - 150, 11, 7, 93);
  画金徽记(笔, w / 2, 33 + 0.43 * (h - 33));
  画金面边饰(笔, w, h, 6);
  // The ribbon's centre is at 62% of the width, so half its own width is taken off to get the left
  // edge.
  画纸带(笔, (0.62 - 0.109 / 2) * w, 0, 0.109 * w, 30, false, 5);
}

export function 画云纹纸(笔: 画笔, w: number, h: number, 种子: number, 团数 = 26): void {
  const 随机 = 种子随机(种子);
  铺底(笔, w, h, '#d9c2f3', '#c4a2ea');
  for (let i = 0; i < 团数; i += 1) {
    // On a sheet 1280 wide, the cloud unit falls between 32 and 96 pixels.
    const [x, y, u] = [随机() * w, 随机() * h, (0.05 + 0.1 * 随机()) * Math.max(w, h) * 0.5];
    const 圆 = (k: number) =>
      [x + (k - 2) * 0.7 * u, y + Math.sin(1.7 * k) * 0.3 * u, u * (0.55 + 0.2 * Math.sin(2.1 * k + i))] as const;
    填(笔, 圆们(...[0, 1, 2, 3, 4].map(圆)), 随机() > 0.5 ? 'rgba(246,234,214,.42)' : 'rgba(236,222,252,.5)');
  }
}

const 问号云 = [
  [0, 120, 300, 200],
  [-190, 20, 120, 120],
  [190, 30, 112, 112],
  [-70, -90, 124, 124],
  [90, -110, 132, 132],
  [0, -30, 200, 170],
] as const;
/**
 * These are absolute pixel positions, which fit the 1280 by 780 canvas used for this face; they do
 * not follow a change of size.
 */
const 问号星们 = [
  [250, 270, 36, '#d8b66a'],
  [1040, 360, 30, '#d8b66a'],
  [190, 520, 20, '#d8b66a'],
  [1090, 220, 22, '#e5c88a'],
  [1000, 560, 18, '#e5c88a'],
] as const;

export function 画问号盒面(笔: 画笔, w: number, h: number): void {
  画云纹纸(笔, w, h, 11, 34);
  for (const x of 每隔(40, w + 80, 150)) 填(笔, 圆们([x, h - 6 + 14 * Math.sin(x), 104]), 'rgba(247,236,217,.92)');
  for (const x of 每隔(110, w + 80, 190)) 填(笔, 圆们([x, h + 30, 86]), 'rgba(236,222,252,.7)');
  const 凹角 = (dx: number, dy: number) => `a40 40 0 0 0 ${dx} ${dy}`;
  // The path returns to its starting point by itself. Each corner arc is centred on the outer
  // corner, so the corners are cut inwards.
  const 框 = `M114 58H${w - 114}${凹角(40, 40)}V${h - 92}${凹角(-40, 40)}H114${凹角(-40, -40)}V98${凹角(40, -40)}`;
  描(笔, new Path2D(框), '#c9a25c', 4);
  const 中 = w / 2;
  // The factor shrinks the radii but not the offsets, so the 0.96 copy leaves a rim of the base
  // colour.
  const 云 = (倍: number) => 圆们(...问号云.map(([dx, dy, rx, ry]) => [中 + dx, 470 + dy, rx * 倍, ry * 倍] as const));
  带影(笔, 'rgba(120,70,170,.38)', 34, 14, () => 填(笔, 云(1), '#f7ead2'));
  const 亮 = 笔.createRadialGradient(中, 430, 30, 中, 510, 340);
  填(笔, 云(0.96), 渐变(亮, 'rgba(255,250,238,.9)', 'rgba(247,234,210,0)'));
  // 问号画成线条，不靠机器上装了哪些字体。
  笔.lineCap = 'round';
  // The hook ends at y 556 and its round cap reaches 582; the dot starts at 603, which leaves a
  // gap of 21 pixels.
  描(笔, new Path2D(`M${中 - 64} 466c4-82 130-80 130-4c0 50-66 48-66 94`), '#a77fd8', 52);
  笔.lineCap = 'butt';
  填(笔, 圆们([中, 634, 31]), '#a77fd8');
  for (const [x, y, 大小, 色] of 问号星们) 画小星(笔, x, y, 大小, 色);
}

export function 画封条纸(笔: 画笔, w: number, h: number): void {
  铺底(笔, w, h, '#fffaf0', '#f4e6cc');
  笔.fillStyle = 'rgba(170,130,210,.25)';
  for (const y of [10, h - 18]) 笔.fillRect(0, y, w, 8);
  // On a strip 1024 wide this gives 11 stars, from x 40 to x 1000.
  for (const x of 每隔(40, w, 96)) 画小星(笔, x, h / 2, 16, 'rgba(190,150,80,.75)');
  描(笔, new Path2D(`M0 28H${w}M0 ${h - 28}H${w}`), 'rgba(150,110,170,.45)', 2, [10, 8]);
}

export function 画撕口(笔: 画笔, w: number, h: number): void {
  const 随机 = 种子随机(5);
  // Walks the top edge left to right and the bottom edge back, so the outline closes without
  // crossing itself.
  const 毛边带 = (端: number, 缩进: number, 参差: number) => {
    const 形 = new Path2D(`M0 ${端}`);
    for (let x = 0; x <= w; x += 8) 形.lineTo(x, 缩进 + 参差 * 随机());
    形.lineTo(w, h - 端);
    for (let x = w; x >= 0; x -= 8) 形.lineTo(x, h - 缩进 - 参差 * 随机());
    return 形;
  };
  笔.clearRect(0, 0, w, h);
  填(笔, 毛边带(4, 3, 5), 'rgba(244,232,214,.55)');
  // The dark opening is drawn last and is smaller: it starts 14 to 18 pixels in, the pale one 3 to
  // 8, so a torn paper fringe stays visible.
  填(笔, 毛边带(16, 14, 4), '#24163a');
}

export function 竖向淡出遮罩(笔: 画笔, w: number, h: number): void {
  const 遮罩 = 笔.createLinearGradient(0, 0, 0, h);
  for (const [位置, 浓] of [
    [0, 0],
    [0.3, 0.7],
    [0.39, 1],
  ] as const) {
    // Each stop is mirrored about the middle, so 0.3 is paired with 0.7 and 0.39 with 0.61.
    渐变(遮罩, [位置, `rgba(0,0,0,${浓})`], [1 - 位置, `rgba(0,0,0,${浓})`]);
  }
  // Keeps existing pixels only as far as the mask is opaque. The mode is left set, so this must be
  // the last step on the canvas.
  笔.globalCompositeOperation = 'destination-in';
  笔.fillStyle = 遮罩;
  笔.fillRect(0, 0, w, h);
}

/** 一条沿着横向重复的光带。 */
export const 画裂缝 =
  (...色们: string[]) =>
  (笔: 画笔, w: number, h: number): void => {
    // The first colour is repeated at the end so that neighbouring tiles join without a seam.
    笔.fillStyle = 渐变(笔.createLinearGradient(0, 0, w, 0), ...色们, 色们[0] ?? '#fff');
    笔.fillRect(0, 0, w, h);
    竖向淡出遮罩(笔, w, h);
  };

export function 画光斑(笔: 画笔, w: number, h: number): void {
  const 由浓到淡 = [1, 0.86, 0.55, 0.24, 0.06, 0].map((a) => `rgba(255,255,255,${a})`);
  笔.fillStyle = 渐变(笔.createRadialGradient(w / 2, h / 2, 0, w / 2, h / 2, w / 2), ...由浓到淡);
  笔.fillRect(0, 0, w, h);
}

/** 从底边正中散开的几道光。 */
export function 画光柱(笔: 画笔, w: number, h: number): void {
  for (const [歪, 粗, 浓] of [
    [0, 0.36, 0.8],
    [-0.13, 0.07, 0.45],
    [-0.05, 0.05, 0.4],
    [0.04, 0.07, 0.4],
    [0.12, 0.05, 0.45],
  ] as const) {
    笔.save();
    // Moves the origin to the beam's foot on the bottom edge and shears it outwards. A lean of
    // -0.13 puts the foot at 0.292 of the width and the top at 0.032.
    笔.transform(1, 0, (-2 * 歪 * w) / h, 1, w * (0.5 + 1.6 * 歪), h);
    画柔斑(笔, 0, 0, 粗 * w, h, `rgba(255,255,255,${浓})`);
    笔.restore();
  }
  笔.globalCompositeOperation = 'destination-in';
  // Fades the lowest 8% so the beams do not end in a hard line.
  笔.fillStyle = 渐变(笔.createLinearGradient(0, 0.92 * h, 0, h), '#000', 'rgba(0,0,0,0)');
  笔.fillRect(0, 0, w, h);
}
