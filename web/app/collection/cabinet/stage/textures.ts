/*
 * Paints the stage's textures on 2D canvases: a soft contact shadow, a sleep letter and a panorama
 * for lighting. The panorama is built from a cabinet picture by averaging a few regions into a
 * vertical gradient and laying the picture over it. 预滤环境 then turns the panorama into a render
 * target and uses the panorama up, so it cannot be passed in twice.
 */
import {
  CanvasTexture,
  EquirectangularReflectionMapping,
  PMREMGenerator,
  SRGBColorSpace,
  type WebGLRenderer,
  type WebGLRenderTarget,
} from 'three';

function 新画笔(宽: number, 高: number, 用途: string): CanvasRenderingContext2D {
  const 笔 = Object.assign(document.createElement('canvas'), { width: 宽, height: 高 }).getContext('2d');
  if (!笔) throw new Error(`无法创建${用途}画布`);
  return 笔;
}

function 成纹理(笔: CanvasRenderingContext2D): CanvasTexture {
  const 纹理 = new CanvasTexture(笔.canvas);
  纹理.colorSpace = SRGBColorSpace;
  return 纹理;
}

export function 画接触阴影(): CanvasTexture {
  const 笔 = 新画笔(128, 128, '阴影');
  const 渐变 = 笔.createRadialGradient(64, 64, 0, 64, 64, 64);
  渐变.addColorStop(0, 'rgba(60,26,85,0.40)');
  渐变.addColorStop(0.5, 'rgba(60,26,85,0.20)');
  渐变.addColorStop(1, 'rgba(60,26,85,0)');
  笔.fillStyle = 渐变;
  笔.fillRect(0, 0, 128, 128);
  return 成纹理(笔);
}

export function 画睡觉符号(): CanvasTexture {
  const 笔 = 新画笔(64, 64, '睡觉符号');
  笔.font = '800 46px sans-serif';
  笔.textAlign = 'center';
  笔.textBaseline = 'middle';
  笔.lineJoin = 'round';
  笔.lineWidth = 7;
  笔.strokeStyle = 'rgba(120,70,200,.9)';
  笔.strokeText('Z', 32, 34);
  笔.fillStyle = '#fff';
  笔.fillText('Z', 32, 34);
  return 成纹理(笔);
}

type 区域 = readonly [x: number, y: number, 宽: number, 高: number];
type 颜色 = readonly [r: number, g: number, b: number];

const 顶带: 区域 = [250, 405, 650, 40];
const 中段: 区域 = [100, 440, 900, 330];
const 地带: 区域 = [250, 1000, 650, 120];
const 柜内: 区域 = [90, 400, 990, 735];

function 平均色(图: HTMLImageElement, 区域: 区域): 颜色 {
  const 笔 = 新画笔(16, 16, '环境采样');
  笔.drawImage(图, ...区域, 0, 0, 16, 16);
  const { data: 像素 } = 笔.getImageData(0, 0, 16, 16);
  // Sums one channel over the 1024 RGBA bytes and divides by the 256 pixels.
  const 均 = (通道: number) => 像素.reduce((和, 值, 序) => (序 % 4 === 通道 ? 和 + 值 : 和), 0) / 256;
  return [均(0), 均(1), 均(2)];
}

/** 只留一点点色相，玩偶才不会被柜子染了色。 */
function 调色(色: 颜色, 倍: number): string {
  // Mixes 15% of the colour with 85% of its luminance. For (200, 100, 100) the luminance is
  // 121.26, so a factor of 1.25 gives rgb(166,147,147).
  const 亮度 = 0.2126 * 色[0] + 0.7152 * 色[1] + 0.0722 * 色[2];
  return `rgb(${色.map((值) => Math.trunc(Math.min(255, (0.15 * 值 + 0.85 * 亮度) * 倍))).join()})`;
}

/** 把柜子的图铺成一圈全景，给玩偶当环境光。 */
export async function 画环境全景(图片地址: string): Promise<CanvasTexture> {
  const 图 = new Image();
  图.src = 图片地址;
  // Drawing before decoding is done would sample an empty picture; a picture that fails to load
  // rejects here.
  await 图.decode();
  const [顶, 中, 地] = [平均色(图, 顶带), 平均色(图, 中段), 平均色(图, 地带)];
  const 笔 = 新画笔(1024, 512, '环境');
  const 渐变 = 笔.createLinearGradient(0, 0, 0, 512);
  渐变.addColorStop(0, 调色(顶, 1.25));
  渐变.addColorStop(0.32, 调色(顶, 0.9));
  渐变.addColorStop(0.5, 调色(中, 1));
  渐变.addColorStop(0.7, 调色(地, 0.95));
  渐变.addColorStop(1, 调色(地, 0.8));
  笔.fillStyle = 渐变;
  笔.fillRect(0, 0, 1024, 512);
  笔.drawImage(图, ...柜内, 0, 140, 512, 232);
  笔.save();
  // Maps x to 1024 − x, so the same rectangle fills the right half mirrored. The same picture
  // columns then meet in the middle and where the panorama wraps round.
  笔.setTransform(-1, 0, 0, 1, 1024, 0);
  笔.globalAlpha = 0.55;
  笔.drawImage(图, ...柜内, 0, 140, 512, 232);
  笔.restore();
  笔.fillStyle = 'rgba(255,236,214,0.95)';
  for (const 处 of [0.66, 0.75, 0.84]) 笔.fillRect(1024 * 处 - 40, 40, 80, 22);
  const 全景 = 成纹理(笔);
  全景.mapping = EquirectangularReflectionMapping;
  return 全景;
}

/** 给出整个渲染目标：只释放它的纹理，显存是还不回去的。 */
export function 预滤环境(渲染器: WebGLRenderer, 全景: CanvasTexture): WebGLRenderTarget {
  const 生成器 = new PMREMGenerator(渲染器);
  try {
    return 生成器.fromEquirectangular(全景);
  } finally {
    // Runs on failure too. The returned target outlives the generator and is the caller's to
    // dispose.
    全景.dispose();
    生成器.dispose();
  }
}
