/*
 * Paints the share card onto a 2D context that the caller supplies, in absolute pixels. 画分享卡 fills
 * the background, adds the day line and title, hands over to the entry of 版式们 chosen by the
 * draft's template, and ends with the energy line and footer. The order matters because later
 * painting covers earlier painting. 写 fits text by measuring with the context's real fonts, so
 * fonts and pictures must have loaded before drawing starts.
 */
import type { 旅程内容, 旅程记录 } from '../../../toolkit/contracts/api/journey';
import { 双语, 格式化日期 } from '../../../toolkit/texts/pair';
import { 翻译固定文案 } from '../texts';
import { type 分享卡资源, type 图, 竖渐变 } from './card-resources';
import { 折行, 拆标题 } from './rules';

export const [卡宽, 卡高] = [1080, 1920];

type 画笔 = CanvasRenderingContext2D;
type 框 = readonly [x: number, y: number, 宽: number, 高: number];
export type 卡片内容 = { 起点: 旅程记录; 今天: 旅程记录; 草稿: 旅程内容; 时区: string; 资源: 分享卡资源 };

const [墨, 淡墨, 紫, 纸] = ['#29232c', '#76596b', '#a37bda', '#fffaf6'];
const 后备 = '"PingFang SC", "Microsoft YaHei", sans-serif';
const 圆体 = (字号: number) => `650 ${字号}px Fredoka, ${后备}`;
const 手写 = (字号: number) => `400 ${字号}px Kalam, ${后备}`;

/** 从起始字号往小试，直到折好的行放得进框里；量的是真正用上的字体。 */
function 写(
  笔: 画笔,
  文字: string,
  [x, y, 宽, 高]: 框,
  起始: number,
  颜色: string,
  字体 = 圆体,
  对齐: 'center' | 'left' = 'center',
): void {
  // The loop decrements before measuring, so the extra 1 makes the first try the requested size.
  // In a box 56 high with a start of 38, one line needs 42.94 and fits; text that wraps to two
  // lines needs 85.88, and two lines fit only from 24 down. At 12 the loop stops even if the text
  // still overflows.
  let 字号 = 起始 + 1;
  let 行们: string[];
  do {
    笔.font = 字体(--字号);
    行们 = 折行(文字, 宽, (段) => 笔.measureText(段).width);
  } while (字号 > 12 && 行们.length * 字号 * 1.13 > 高);
  Object.assign(笔, { fillStyle: 颜色, textAlign: 对齐, textBaseline: 'middle' });
  行们.forEach((行, 序) => {
    笔.fillText(行, 对齐 === 'center' ? x + 宽 / 2 : x, y + 高 / 2 + (序 - (行们.length - 1) / 2) * 字号 * 1.13);
  });
}

function 圆角(笔: 画笔, 框: 框, 半径: number, 颜色: string, 有影 = false): void {
  // The save and restore keep the shadow and fill from leaking into whatever is drawn next.
  笔.save();
  if (有影) Object.assign(笔, { shadowColor: 'rgba(91, 47, 72, 0.18)', shadowBlur: 50, shadowOffsetY: 18 });
  笔.beginPath();
  笔.roundRect(...框, 半径);
  笔.fillStyle = 颜色;
  笔.fill();
  笔.restore();
}

function 描(笔: 画笔, 路径: string, 颜色: string, 粗: number): void {
  Object.assign(笔, { strokeStyle: 颜色, lineWidth: 粗, lineCap: 'round', lineJoin: 'round' });
  笔.stroke(new Path2D(路径));
}

/** 铺满框，多出来的裁掉。 */
function 贴(笔: 画笔, 图: 图, [x, y, 宽, 高]: 框, 半径: number): void {
  // The larger ratio covers both sides. A 1000×500 picture in a 442×560 box scales by 1.12 to
  // 1120×560, so 339 px are cut off at left and right.
  const 倍数 = Math.max(宽 / 图.width, 高 / 图.height);
  笔.save();
  笔.beginPath();
  笔.roundRect(x, y, 宽, 高, 半径);
  笔.clip();
  笔.drawImage(图, x + (宽 - 图.width * 倍数) / 2, y + (高 - 图.height * 倍数) / 2, 图.width * 倍数, 图.height * 倍数);
  笔.restore();
}

const 放 = (笔: 画笔, 图: 图, x: number, y: number, 宽: number) =>
  笔.drawImage(图, x, y, 宽, (宽 * 图.height) / 图.width);

/**
 * Moves the origin to the card's corner and then turns, so 画 can use coordinates from 0,0; the
 * angle is in degrees.
 */
function 斜着(笔: 画笔, x: number, y: number, 角度: number, 画: () => void): void {
  笔.save();
  笔.translate(x, y);
  笔.rotate((角度 * Math.PI) / 180);
  画();
  笔.restore();
}

function 画标题(笔: 画笔, 标题: string): void {
  const [甲 = '', 乙] = 拆标题(标题);
  // Without a second part the title gets the full 285 px of height; otherwise two boxes of 142.5
  // split it, the second starting at 178 + 142.5 = 320.5.
  if (!乙) return 写(笔, 甲, [60, 178, 960, 285], 126, 墨);
  写(笔, 甲, [56, 178, 968, 142.5], 125, 墨);
  写(笔, 乙, [45, 320.5, 990, 142.5], 125, 紫);
}

function 画清单(笔: 画笔, 多: boolean, 各项: readonly string[]): void {
  圆角(笔, [0, 0, 740, 455], 50, 纸, true);
  圆角(笔, [260, 40, 220, 68], 34, 多 ? '#efd6fc' : '#fbdfe8');
  写(笔, 多 ? 'MORE' : 'LESS', [260, 40, 220, 68], 38, 墨);
  // Blanks are dropped before the cut, so they don't use up one of the three places. Rows start at
  // 137, 232 and 327, and the last rule at 404 stays inside the 455 px card.
  各项
    .filter(Boolean)
    .slice(0, 3)
    .forEach((项, 序) => {
      const y = 137 + 95 * 序;
      写(笔, 项, [50, y, 590, 76], 39, '#3f3045', 手写, 'left');
      描(笔, `M45 ${y + 77}H685`, '#e7d6e0', 2);
      if (多) 描(笔, `M651 ${y + 32}L668 ${y + 48}L695 ${y + 12}`, '#a779d7', 6);
      else 描(笔, `M651 ${y + 18}L678 ${y + 44}M678 ${y + 18}L651 ${y + 44}`, '#c688c1', 5);
    });
}

/** 那时和现在；没有允许公开的话就是空的。 */
function 两头({ 起点, 今天, 草稿, 时区 }: 卡片内容) {
  const 一头 = (名: string, 记录: 旅程记录) => ({
    名: 草稿.showDay
      ? `${名} · ${格式化日期(new Date(记录.createdAt), { month: 'short', day: 'numeric', timeZone: 时区 })}`
      : 名,
    话: 草稿.showWords ? 记录.content.words : '',
  });
  return [一头(翻译固定文案('当时'), 起点), 一头(翻译固定文案('现在'), 今天)] as const;
}

const 版式们: Record<旅程内容['template'], { 底: readonly [string, string]; 画(笔: 画笔, 内容: 卡片内容): void }> = {
  photo: {
    底: ['#fff4ec', '#f9e3ec'],
    画(笔, 内容) {
      const { 资源 } = 内容;
      两头(内容).forEach(({ 名, 话 }, 序) => {
        斜着(笔, 序 ? 570 : 26, 序 ? 700 : 560, 序 ? 3 : -2, () => {
          // Without words the photo grows by 160 px, and the name, placed relative to it, moves
          // down from 604 to 764 into the free space.
          const 照片高 = 话 ? 560 : 720;
          圆角(笔, [0, 0, 490, 850], 28, 纸, true);
          // A null photo falls back to the drawn scene.
          贴(笔, 序 ? (资源.afterPhoto ?? 资源.now) : (资源.beforePhoto ?? 资源.then), [24, 24, 442, 照片高], 16);
          写(笔, 名, [24, 照片高 + 44, 442, 56], 38, 紫);
          写(笔, 话, [序 ? 45 : 30, 665, 序 ? 400 : 370, 160], 36, 墨, 手写);
        });
      });
    },
  },
  story: {
    底: ['#f4eefc', '#fdeef2'],
    画(笔, 内容) {
      const { 资源, 草稿 } = 内容;
      const 现在的 = { skin: 资源.now, rest: 资源.rest, food: 资源.breakfast }[草稿.direction];
      两头(内容).forEach(({ 名, 话 }, 序) => {
        斜着(笔, 序 ? 190 : 70, 序 ? 1050 : 520, 序 ? 1.5 : -1.5, () => {
          圆角(笔, [0, 0, 820, 510], 44, 纸, true);
          贴(笔, 序 ? 现在的 : 资源.then, [20, 20, 780, 话 ? 350 : 470], 30);
          圆角(笔, [44, 44, 300, 60], 30, 纸);
          写(笔, 名, [60, 44, 268, 60], 32, 淡墨);
          写(笔, 话, [44, 382, 732, 112], 42, 墨, 手写);
        });
      });
    },
  },
  mood: {
    底: ['#fde4ee', '#e3d8fa'],
    画(笔, 内容) {
      const { 资源, 草稿, 今天 } = 内容;
      const 两句 = 两头(内容);
      // With no words the two bubbles at 1260 are not drawn, so the picture moves down into some
      // of that space.
      const 下移 = 草稿.showWords ? 0 : 170;
      圆角(笔, [180, 490 + 下移, 720, 720], 360, 'rgba(255, 255, 255, 0.55)');
      // The resources hold numbers for 7, 14 and 21 but none for 0, so the starting point shows a
      // larger mascot instead.
      if (草稿.showDay && 今天.milestone !== 0) {
        放(笔, 资源[`number${今天.milestone}`], 130, 580 + 下移, 600);
        放(笔, 资源.mascot, 560, 760 + 下移, 430);
      } else 放(笔, 资源.mascot, 230, 540 + 下移, 620);
      两句.forEach(({ 名, 话 }, 序) => {
        if (!话) return;
        const x = 序 ? 555 : 65;
        圆角(笔, [x, 1260, 460, 310], 44, 纸, true);
        写(笔, 名, [x + 30, 1284, 400, 50], 32, 紫);
        写(笔, 话, [x + 34, 1344, 392, 200], 40, 墨, 手写);
      });
    },
  },
  list: {
    底: ['#fdf3e9', '#f0e6fb'],
    画(笔, { 草稿, 资源 }) {
      斜着(笔, 60, 560, -4, () => 画清单(笔, false, 草稿.less));
      斜着(笔, 290, 1060, 3, () => 画清单(笔, true, 草稿.more));
      放(笔, 资源.mascot, 0, 1290, 310);
    },
  },
};

export function 画分享卡(笔: 画笔, 内容: 卡片内容): void {
  const { 草稿, 起点, 今天 } = 内容;
  const { 底, 画 } = 版式们[草稿.template];
  笔.fillStyle = 竖渐变(笔, 卡高, 底);
  笔.fillRect(0, 0, 卡宽, 卡高);
  if (草稿.showDay) 写(笔, 双语(`第 ${今天.milestone} 天`, `DAY ${今天.milestone}`), [60, 96, 960, 60], 42, 淡墨);
  画标题(笔, 草稿.title);
  画(笔, 内容);
  if (草稿.showEnergy) {
    const 变化 = `${起点.content.energy} → ${草稿.energy} / 5`;
    圆角(笔, [250, 1632, 580, 92], 46, 纸, true);
    写(笔, `${双语('自评精力', 'Self-rated energy')}  ${变化}`, [280, 1650, 520, 56], 38, 墨);
  }
  写(笔, 双语('绒豆协议 · 我的小小变化', 'Mirvo · My little shift'), [60, 1780, 960, 56], 36, 淡墨);
}
