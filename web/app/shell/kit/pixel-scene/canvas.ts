/*
 * Creates a canvas that animates the pixel loading scene by itself. A frame loop advances scene
 * time, reads the theme colours from CSS and passes both to the drawing function; the sprite image
 * is shared by all canvases.
 */
import { 素材地址 } from '../../../../toolkit/assets';
import { 创建元素 } from '../../../../toolkit/base';
import { 减弱动效中 } from '../../layers/motion';
import { type 像素场景状态, type 像素颜色, 场景宽, 场景高, 绘制像素加载帧 } from './frame';

/** 不在文档里这么多帧之后就不再画。 */
const 最多错过 = 120;
/** 卡顿之后不往前跳。 */
const 最长一帧 = 70;

let 图集: HTMLImageElement | undefined;

/** 各处的场景共用一张。 */
function 取得图集(): HTMLImageElement {
  图集 ??= 创建元素('img', { src: 素材地址('像素', '启动图集') });
  return 图集;
}

/** 每一帧都读，换了主题马上看得到。 */
function 读取颜色(画布: HTMLCanvasElement): 像素颜色 {
  const 样式 = getComputedStyle(画布);
  const 读 = (名: keyof 像素颜色) => 样式.getPropertyValue(`--像素${名}`).trim();
  return {
    云: 读('云'),
    远景: 读('远景'),
    地面: 读('地面'),
    路沿: 读('路沿'),
    路牌: 读('路牌'),
    木色: 读('木色'),
  };
}

/** 已经在动的画布；放进页面就行，离开页面自己会停。 */
export function 创建像素加载画布(状态: 像素场景状态): HTMLCanvasElement {
  const 画布 = 创建元素('canvas', {
    width: 场景宽,
    height: 场景高,
    'aria-hidden': 'true',
    style: { display: 'block', width: '100%', height: 'auto', imageRendering: 'pixelated' },
  });
  const 画笔 = 画布.getContext('2d');
  if (!画笔) return 画布;
  const 图 = 取得图集();
  let t = 0;
  let 上一帧: number | undefined;
  let 错过 = 0;
  const 画 = () => 绘制像素加载帧(画笔, 图, 状态, t, 读取颜色(画布));
  const 下一帧 = (现在: number) => {
    if (画布.isConnected) {
      错过 = 0;
      // The first frame adds 0 and a 500 ms stall adds only 70. Hidden or reduced-motion frames
      // add nothing but still update the last timestamp.
      if (!减弱动效中() && !document.hidden) t += Math.min(最长一帧, Math.max(0, 现在 - (上一帧 ?? 现在)));
      画();
    } else {
      错过 += 1;
      // The 121st missed frame in a row ends the loop for good; being attached earlier resets the
      // count.
      if (错过 > 最多错过) return;
    }
    上一帧 = 现在;
    requestAnimationFrame(下一帧);
  };
  requestAnimationFrame(下一帧);
  // Paints the characters as soon as the shared image arrives.
  if (!图.complete) 图.addEventListener('load', () => 画布.isConnected && 画(), { once: true });
  return 画布;
}
