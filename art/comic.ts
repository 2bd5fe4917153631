/*
 * Paints a four-panel comic strip on one tall canvas, with the wording taken from a table by
 * language. Small helpers draw boxes, text, bubbles, pictures and orbits on a shared context. Each
 * panel is a pair of background colours and an async drawing function, and a loop shifts the
 * origin so that every panel draws in its own coordinates. The panels must run one after another,
 * because they share the context's transform and clip.
 */
import { 素材地址 } from '../web/toolkit/assets';
import { 出图, 新画布, 读图 } from './picture';

/**
 * The numbers must agree: four panels of 510.75 and five margins of 24 make 2163.
 */
const [宽, 高, 边, 格高] = [727, 2163, 24, 510.75];
const [墨, 淡墨, 玫瑰, 雪] = ['#3a2432', '#a08c9a', '#9b516f', '#ffffff'];

const 台词 = {
  中文: {
    旁白: ['聊天时，你随口提起', '只留下值得记住的，不是每句都存', '它变成了一颗星球', '每颗星球，都藏着一条记忆'],
    说的: '我喜欢下班后散步',
    记下的: '喜欢下班后散步',
    闲话: ['哈哈，好的', '在吗？'],
    别的: ['怕辣', '周末爱做饭'],
  },
  英文: {
    旁白: [
      'You mention it in a chat',
      'Only what matters is kept',
      'It becomes a planet',
      'Each planet holds one memory',
    ],
    说的: 'I like a walk after work',
    记下的: 'Likes a walk after work',
    闲话: ['Haha, okay', 'You there?'],
    别的: ['No spicy food', 'Cooks on Sundays'],
  },
};

/** 四格：一句话怎样成了一颗星球。 */
export async function 画记忆漫画(语言: keyof typeof 台词): Promise<string> {
  const { 旁白, 说的, 记下的, 闲话, 别的 } = 台词[语言];
  const 笔 = 新画布(宽, 高);
  const 字体 = (大: number) => `700 ${大}px Nunito, "Noto Sans CJK SC", sans-serif`;
  Object.assign(笔, { textAlign: 'center', textBaseline: 'middle' });

  const 块 = (色: string | CanvasGradient, x: number, y: number, w: number, h: number, 圆角: number | number[]) => {
    笔.fillStyle = 色;
    笔.beginPath();
    笔.roundRect(x, y, w, h, 圆角);
    笔.fill();
  };
  const 写 = (字: string, x: number, y: number, 大: number, 色: string) => {
    Object.assign(笔, { font: 字体(大), fillStyle: 色 });
    笔.fillText(字, x, y);
  };
  const 气泡 = (字: string, x: number, y: number, 底: string, 色: string, 大 = 32) => {
    // The font has to be set before measuring, or the width would belong to the previous text. At
    // size 32 the bubble is 48 wider than its words and 70.4 high.
    笔.font = 字体(大);
    const w = 笔.measureText(字).width + 大 * 1.5;
    // Corners run clockwise from the top left, so the tight one is at the bottom right.
    块(底, x - w / 2, y - 大 * 1.1, w, 大 * 2.2, [大, 大, 8, 大]);
    写(字, x, y + 1, 大, 色);
  };
  const 放 = async (地址: string, x: number, y: number, w: number) => {
    const 图 = await 读图(地址);
    // Height follows the picture's own proportions; x and y mark its centre.
    const h = (w * 图.naturalHeight) / 图.naturalWidth;
    笔.drawImage(图, x - w / 2, y - h / 2, w, h);
  };
  const 轨道 = (x: number, y: number, 半径: number) => {
    Object.assign(笔, { strokeStyle: '#ffffff38', lineWidth: 3 });
    笔.beginPath();
    笔.ellipse(x, y, 半径, 半径 * 0.42, -0.2, 0, 2 * Math.PI);
    笔.stroke();
  };

  const 各格: [上: string, 下: string, 画: () => Promise<void>][] = [
    [
      '#fde9f0',
      '#fff6ec',
      async () => {
        气泡(说的, 440, 170, 玫瑰, 雪, 34);
        await 放(素材地址('运动强度', 'walk'), 540, 370, 200);
        await 放(素材地址('运动项目', 'run'), 410, 430, 120);
        await 放(素材地址('姿势', '歪头'), 200, 350, 320);
      },
    ],
    [
      '#efe8fb',
      '#fbf3f8',
      async () => {
        气泡(闲话[0] ?? '', 200, 150, '#ffffff99', 淡墨, 26);
        气泡(`✓ ${记下的}`, 290, 255, 雪, 玫瑰, 30);
        气泡(闲话[1] ?? '', 170, 360, '#ffffff99', 淡墨, 26);
        await 放(素材地址('绒豆', '记笔记'), 550, 375, 250);
      },
    ],
    [
      '#3d2c58',
      '#6b4a7c',
      async () => {
        // Drawn before the planet, so the planet covers the line.
        轨道(470, 250, 170);
        await 放(素材地址('记忆星球', '玫瑰'), 470, 240, 190);
        气泡(记下的, 480, 400, 雪, 墨, 26);
        await 放(素材地址('绒豆', '捧星'), 175, 365, 240);
      },
    ],
    [
      '#2a2044',
      '#4d3768',
      async () => {
        for (const 半径 of [170, 290]) 轨道(363, 300, 半径);
        await 放(素材地址('绒豆', '微笑'), 363, 290, 150);
        for (const [星球, 字, x, y] of [
          ['玫瑰', 记下的, 200, 375],
          ['薄荷', 别的[0], 210, 185],
          ['天蓝', 别的[1], 570, 290],
        ] as const) {
          await 放(素材地址('记忆星球', 星球), x, y, 96);
          写(字 ?? '', x, y + 68, 25, 雪);
        }
      },
    ],
  ];

  块('#fffdfe', 0, 0, 宽, 高, 0);
  for (const [第几格, [上, 下, 画]] of 各格.entries()) {
    const 是夜空 = 第几格 >= 2;
    笔.save();
    // The first panel starts at 24 and the second at 558.75.
    笔.translate(0, 边 + 第几格 * (格高 + 边));
    const 底 = 笔.createLinearGradient(0, 0, 0, 格高);
    底.addColorStop(0, 上);
    底.addColorStop(1, 下);
    块(底, 边, 0, 宽 - 2 * 边, 格高, 32);
    // Clips to the rounded box that was just filled, since filling leaves the path in place.
    // Drawing anything between the two would change the clip.
    笔.clip();
    // Multiplying and wrapping scatters the stars the same way on every run: star 4 lands at x
    // 117, y 81.25.
    for (let 星 = 1; 是夜空 && 星 < 40; 星 += 1) 块('#ffffff70', (星 * 211) % 宽, (星 * 星 * 37) % 格高, 4, 4, 2);
    写(旁白[第几格] ?? '', 宽 / 2, 58, 36, 是夜空 ? 雪 : 墨);
    // Awaited before restoring, because pictures load partway through and still need this panel's
    // origin and clip.
    await 画();
    笔.restore();
  }
  return 出图(笔, 0.8);
}
