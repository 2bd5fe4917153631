/*
 * Paints the flat artwork for a round sticker, a ribbon and a wax seal onto a canvas supplied by
 * the caller. Each function works in fixed pixel positions and lays later strokes over earlier
 * ones, so the order of calls is part of the picture.
 */
import { 一圈, 圆们, 填, 带影, 徽记路径, 描, 渐变, type 画笔 } from '../brush';

/** 512 × 512 */
export function 画封口贴(笔: 画笔): void {
  const 圆 = (r: number) => 圆们([256, 256, r]);
  填(笔, 圆(254), 渐变(笔.createRadialGradient(204.8, 179.2, 20, 256, 256, 256), '#fff7e0', '#f0d08e'));
  描(笔, 圆(240), '#d3ac5f', 12);
  笔.lineCap = 'round';
  描(笔, 圆(210), 'rgba(211,172,95,.8)', 4, [2, 14]);
  for (let 瓣 = 0; 瓣 < 6; 瓣 += 1) {
    笔.save();
    // Moving the origin to the centre makes each turn of a sixth swing the petal around it; save
    // and restore stop the turns from adding up.
    笔.translate(256, 256);
    笔.rotate((瓣 * 一圈) / 6);
    填(笔, 圆们([0, -92, 44, 62]), 'rgba(255,196,224,.75)');
    笔.restore();
  }
  填(笔, 徽记路径(256, 256, 78), '#9a6fe0');
  填(笔, 徽记路径(230, 226, 20), 'rgba(255,255,255,.9)');
  const 光 = 笔.createLinearGradient(0, 0, 512, 512);
  填(笔, 圆(254), 渐变(光, [0.2, 'rgba(255,255,255,.35)'], [0.5, 'rgba(255,255,255,0)']));
}

/** 128 × 1024 */
export function 画丝带(笔: 画笔, w: number, h: number): void {
  笔.fillStyle = 渐变(笔.createLinearGradient(0, 0, w, 0), '#f3c4cf', '#f9dbd9', '#f3c4cf');
  笔.fillRect(0, 0, w, h);
  // Starts above the canvas because each stripe falls 76.8 while crossing, and the top right would
  // otherwise stay bare.
  for (let y = -128; y < h; y += 7) 描(笔, new Path2D(`M0 ${y}l128 76.8`), 'rgba(255,240,246,.28)', 2);
  for (const x of [6, 117]) {
    笔.fillStyle = '#e0b158';
    笔.fillRect(x, 0, 5, h);
    笔.fillStyle = 'rgba(255,236,170,.6)';
    笔.fillRect(x, 0, 2, h);
  }
}

/** 512 × 512：一摊压开的玫瑰色蜡，边上鼓起，中间凹下去，印着描金的徽记。 */
export function 画火漆印(笔: 画笔): void {
  const 蜡 = new Path2D();
  for (let 角 = 0; 角 < 一圈; 角 += 一圈 / 120) {
    // The three waves add at most 21, so the rim stays between 211 and 253 and fits the 256 half
    // size.
    const r = 232 + 9 * Math.sin(5 * 角 + 1) + 7 * Math.sin(8 * 角) + 5 * Math.sin(3 * 角);
    蜡.lineTo(256 + r * Math.cos(角), 256 + r * Math.sin(角));
  }
  蜡.closePath();
  const 斜光 = (...色们: string[]) => 渐变(笔.createLinearGradient(130, 60, 380, 450), ...色们);
  const 圆 = (r: number) => 圆们([256, 256, r]);
  填(笔, 蜡, 斜光('#d9587f', '#b93760', '#92244b'));
  // From here on all drawing stays inside the wax, so the 26 wide stroke shows only its inner
  // half. The clip is still set on return.
  笔.clip(蜡);
  描(笔, 蜡, 斜光('rgba(255,190,205,.5)', 'rgba(110,20,55,.4)', 'rgba(70,8,35,.7)'), 26);
  带影(笔, 'rgba(255,175,195,.7)', 26, 0, () => 描(笔, 圆(172), 斜光('#f08fa9', '#c9476f'), 20));
  填(笔, 圆(164), 斜光('#98264d', '#bd3d66'));
  描(笔, 圆(162), 斜光('#641232', '#8d2146', '#f29bb2'), 12);
  笔.lineCap = 'round';
  // Zero-length dashes with round caps become dots 8 wide. The circle is about 841.9 long, so a
  // step of 21.05 fits 40 of them without a visible seam.
  描(笔, 圆(134), '#e9c27d', 8, [0, 21.05]);
  带影(笔, 'rgba(70,8,35,.8)', 10, 7, () => 填(笔, 徽记路径(256, 256, 108), 斜光('#fff3cd', '#f0cb7d', '#b9842f')));
}
