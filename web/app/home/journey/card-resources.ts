/*
 * Builds the pictures the share card needs: scenes composed on canvases, the mascot image and the
 * big day numbers. 加载分享卡资源 starts scenes, mascot and fonts together and draws the numbers after
 * they have arrived, because the numbers use the Fredoka font. Font loading is shared between
 * calls through one module-level promise.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 地平线, type 场景, 场景们, type 场景名, 场景宽高比 } from './scenes';

export type 图 = HTMLImageElement | HTMLCanvasElement;
export type 分享卡资源 = Record<场景名 | 'mascot' | `number${7 | 14 | 21}`, 图> & {
  beforePhoto: 图 | null;
  afterPhoto: 图 | null;
};

export async function 载入图片(src: string): Promise<HTMLImageElement> {
  const 图 = 创建元素('img', { src });
  // Waiting for the decode means the picture has its size and pixels by the time it is drawn.
  await 图.decode().catch(() => {
    throw new Error(双语('图片没有加载出来，请稍后重试。', 'A picture did not load. Please try again later.'));
  });
  return 图;
}

export function 取画笔(画布: HTMLCanvasElement): CanvasRenderingContext2D {
  const 笔 = 画布.getContext('2d');
  if (!笔) throw new Error(双语('这台设备画不了分享卡。', 'This device cannot draw the card.'));
  return 笔;
}

export function 竖渐变(笔: CanvasRenderingContext2D, 高: number, [上, 下]: readonly [string, string]): CanvasGradient {
  const 渐变 = 笔.createLinearGradient(0, 0, 0, 高);
  渐变.addColorStop(0, 上);
  渐变.addColorStop(1, 下);
  return 渐变;
}

async function 画场景({ 天, 地, 摆件们 }: 场景): Promise<图> {
  const [宽, 高] = [960, 960 / 场景宽高比];
  const 画布 = 创建元素('canvas', { width: 宽, height: 高 });
  const 笔 = 取画笔(画布);
  笔.fillStyle = 竖渐变(笔, 高 * 地平线, 天);
  笔.fillRect(0, 0, 宽, 高);
  笔.fillStyle = 地;
  笔.fillRect(0, 高 * 地平线, 宽, 高);
  // Loading runs in parallel but the results keep the list's order, so later pieces are painted
  // over earlier ones.
  const 各件 = await Promise.all(摆件们.map(async ([地址, ...位置]) => [await 载入图片(地址), ...位置] as const));
  for (const [图, x, y, 占宽] of 各件) {
    // x is the centre and y the bottom edge, both as fractions of the canvas. A width share of
    // 0.25 gives 240 px, so x = 0.5 puts the left edge at 360.
    const [w, h] = [宽 * 占宽, (宽 * 占宽 * 图.height) / 图.width];
    笔.drawImage(图, 宽 * x - w / 2, 高 * y - h, w, h);
  }
  return 画布;
}

/** 软软的大数字：一层比一层高、比一层亮。 */
function 画数字(天: number): 图 {
  const 画布 = 创建元素('canvas', { width: 640, height: 480 });
  const 笔 = Object.assign(取画笔(画布), { font: '650 520px Fredoka', textAlign: 'center' as const });
  // The darker copy sits 14 px lower and goes first, so it shows beneath the bright one as an
  // edge.
  笔.fillStyle = '#8d68c4';
  笔.fillText(String(天), 320, 438);
  笔.fillStyle = 竖渐变(笔, 480, ['#f6b9d2', '#b391e6']);
  笔.fillText(String(天), 320, 424);
  return 画布;
}

let 字体: Promise<unknown> | null = null;

async function 载入字体(): Promise<void> {
  const 两种 = [
    new FontFace('Fredoka', 'url(/fonts/fredoka.woff2)', { weight: '300 700' }),
    new FontFace('Kalam', 'url(/fonts/kalam.woff2)'),
  ];
  for (const 一种 of await Promise.all(两种.map((一种) => 一种.load()))) document.fonts.add(一种);
  await document.fonts.ready;
}

export async function 加载分享卡资源(): Promise<分享卡资源> {
  字体 ??= 载入字体().catch(() => {
    // Forgetting the failed promise lets the next call try again.
    字体 = null;
    throw new Error(双语('字体没有加载出来，请稍后重试。', 'The fonts did not load. Please try again later.'));
  });
  const [then, now, rest, breakfast, mascot] = await Promise.all([
    画场景(场景们.then),
    画场景(场景们.now),
    画场景(场景们.rest),
    画场景(场景们.breakfast),
    载入图片(素材地址('绒豆', '跳起')),
    字体,
  ]);
  return {
    then,
    now,
    rest,
    breakfast,
    mascot,
    number7: 画数字(7),
    number14: 画数字(14),
    number21: 画数字(21),
    beforePhoto: null,
    afterPhoto: null,
  };
}
