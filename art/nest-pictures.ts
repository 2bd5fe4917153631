/*
 * Renders the nest's pictures and returns them as encoded image strings. Most come from clay
 * models that pass through 剪下 and are then framed by 装框, though the bucket pair keeps a fixed
 * origin instead. The jelly adds hand-drawn highlights and a face over its cutout, and the diary
 * is drawn entirely with 2D paths. 画装饰 also measures the finished canvas, so image and extent come
 * from the same pixels.
 */
import { type 装饰id, 装饰目录 } from '../web/toolkit/contracts/decorations';
import { 装饰们 } from './clay/decorations';
import { 食物俯角 } from './clay/foods';
import { 小窝物件们, 果冻, 餐次物件们 } from './clay/nest-things';
import { 剪下, 换笔, 涂方, 涂椭圆, 渐变, 装框, 量范围 } from './cutout';
import { 出图, 新画布, 查出框 } from './picture';

const 边长 = 192;
const 装饰边长 = 256;

export function 画装饰(id: 装饰id): { 图: string; 框: number[] } {
  // One matching category is enough to choose the straight-on view, so an item listed under 墙 and
  // something else still gets a pitch of 0 instead of 14.
  const 正对着 = 装饰目录[id].类别.some((类别) => 类别 === '墙' || 类别 === '地毯');
  const 笔 = 装框(剪下(id, 装饰们[id](), { 每单位: 150, 俯: 正对着 ? 0 : 14, 格数: 84 }), 装饰边长);
  return { 图: 出图(笔), 框: 量范围(笔) };
}

export const 画餐次 = (名: keyof typeof 餐次物件们) =>
  出图(装框(剪下(名, 餐次物件们[名](), { 每单位: 100, 俯: 食物俯角 }), 44 * 3));

function 画小物件(名: keyof typeof 小窝物件们): string {
  // At 192 / 2.3, about 83 pixels per unit, a model 2.3 units wide fills the picture before 装框
  // fits it. The three listed names are nearly flat-on at 6 degrees.
  const 剪纸 = 剪下(名, 小窝物件们[名](), {
    每单位: 边长 / 2.3,
    俯: ['团币', '气色', '拍照占位'].includes(名) ? 6 : 20,
  });
  if (名 === '空碗') return 出图(装框(剪纸, 边长, 0.92, 0.88));
  if (名 !== '桶关' && 名 !== '桶开') return 出图(装框(剪纸, 边长));
  // 开盖时桶身不能跳，所以两张都按原点放。
  const 笔 = 新画布(边长, 边长);
  // The model origin lands at (96, 97.92) whatever size each cutout has. 装框 would place the two
  // states by their own extents, so it is bypassed, and 查出框 has to catch an overflow instead.
  笔.drawImage(剪纸.图, 边长 / 2 - 剪纸.原点x, 边长 * 0.51 - 剪纸.原点y);
  return 出图(查出框(笔, 名));
}

/** 水线从 462 涨到 92，身体正好包住这一段。 */
function 画果冻(有水: boolean): string {
  const { 图 } = 剪下('果冻', 有水 ? 果冻('#b9defc', '#74b0f0') : 果冻('#fbf7ff', '#e6dcf6'), { 每单位: 240, 俯: 0 });
  const 笔 = 新画布(640, 560);
  // Stretching to exactly 480 by 380 puts the body between y 86 and 466 regardless of the model's
  // proportions. The face and bubbles below use fixed canvas coordinates and depend on this.
  笔.drawImage(图, 80, 86, 480, 380);
  // source-atop paints only where the body already has pixels, so highlights and bubbles cannot
  // spill onto the transparent background.
  换笔(笔, { globalCompositeOperation: 'source-atop' }, () => {
    换笔(笔, {}, () => {
      笔.translate(236, 176);
      笔.rotate(0.72);
      涂椭圆(笔, '#ffffffc0', 0, 0, 15, 46, 5);
    });
    if (有水)
      for (const [x, y, 大] of [
        [176, 340, 8],
        [452, 300, 10],
        [430, 250, 6],
        [372, 404, 7],
        [256, 414, 5],
        [356, 164, 7],
      ] as const)
        涂椭圆(笔, '#ffffff80', x, y, 大);
  });
  // Cheeks and eyes mirror around x 320, with eyes at 260 and 380. The white glints start from
  // 315, so both lean left as if lit from one side.
  for (const 边 of [-1, 1]) {
    涂椭圆(笔, '#f5a3b899', 320 + 边 * 104, 322, 27, 16, 7);
    涂椭圆(笔, '#4a2c3d', 320 + 边 * 60, 280, 17, 21);
    涂椭圆(笔, '#fff', 315 + 边 * 60, 272, 6);
  }
  换笔(笔, { strokeStyle: '#4a2c3d', lineWidth: 6, lineCap: 'round' }, () => {
    笔.arc(320, 302, 17, 0.5, Math.PI - 0.5);
    笔.stroke();
  });
  return 出图(笔);
}

/** 摊开的本子；两页上都要写字，花样只留在边上。 */
function 画日记本(): string {
  const 笔 = 新画布(1200, 666);
  涂方(笔, 渐变(笔, [0, 0, 0, 666], '#e595ac', '#cf7390'), 6, 10, 1188, 642, 44);
  换笔(笔, { strokeStyle: '#fbdde4', lineWidth: 3, lineCap: 'round' }, () => {
    笔.setLineDash([12, 12]);
    笔.roundRect(21, 24, 1158, 614, 34);
    笔.stroke();
  });
  for (const 边 of [-1, 1])
    换笔(笔, {}, () => {
      // The page is described once with x growing outward from the spine at 600. A factor of -1
      // mirrors it, so x 524 lands at 1124 on the right and 76 on the left.
      笔.transform(边, 0, 0, 1, 600, 0);
      // The second sheet is 8 narrower and 6 shorter than the first, which leaves a rim of the
      // lower one showing.
      for (const [层, 色] of ['#e8d2c6', '#f4e5d9'].entries()) 涂方(笔, 色, 0, 28, 564 - 层 * 8, 604 - 层 * 6, 26);
      换笔(笔, { fillStyle: 渐变(笔, [0, 0, 110, 0], '#e7d0c4', '#fbf1e6', '#fffaf1', '#fffaf1') }, () => {
        笔.moveTo(0, 34);
        笔.bezierCurveTo(70, 4, 300, 18, 524, 20);
        笔.arcTo(548, 20, 548, 60, 24);
        笔.arcTo(548, 620, 500, 620, 24);
        笔.bezierCurveTo(300, 618, 70, 606, 0, 632);
        笔.fill();
      });
    });
  涂方(笔, '#c9a79c', 599, 34, 2, 598);
  换笔(笔, { fillStyle: '#bda7e3' }, () => {
    for (const [x, y] of [
      [606, 30],
      [624, 26],
      [630, 664],
      [617, 650],
      [604, 664],
    ] as const)
      笔.lineTo(x, y);
    笔.fill();
  });
  for (const [x, y, 色] of [
    [1104, 574, '#f5c0cd'],
    [1066, 592, '#d9c9f2'],
    [1112, 60, '#c4e8d4'],
  ] as const) {
    // 1.257 radians is a fifth of a turn, so the five petals sit evenly on a circle of radius 10,
    // starting at the top.
    for (let 瓣 = 0; 瓣 < 5; 瓣 += 1) 涂椭圆(笔, 色, x + 10 * Math.sin(瓣 * 1.257), y - 10 * Math.cos(瓣 * 1.257), 7);
    涂椭圆(笔, '#fbd98a', x, y, 5);
  }
  return 出图(笔);
}

export function 画小窝图(名: keyof typeof 小窝物件们 | '日记本' | '果冻空' | '果冻满'): string {
  if (名 === '日记本') return 画日记本();
  if (名 === '果冻空' || 名 === '果冻满') return 画果冻(名 === '果冻满');
  return 画小物件(名);
}
