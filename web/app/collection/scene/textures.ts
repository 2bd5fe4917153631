/*
 * Turns canvas drawings into three.js textures, and loads card pictures through the same route
 * with rounded corners cut out.
 */
import { CanvasTexture, LinearFilter, SRGBColorSpace, type Texture } from 'three';
import { 创建元素 } from '../../../toolkit/base';

export type 画师 = (笔: CanvasRenderingContext2D, 宽: number, 高: number) => void;

export function 画贴图(宽: number, 高: number, 画: 画师): CanvasTexture {
  const 画布 = 创建元素('canvas', { width: 宽, height: 高 });
  const 笔 = 画布.getContext('2d');
  if (!笔) throw new Error('无法创建卡面画布');
  画(笔, 宽, 高);
  const 贴图 = new CanvasTexture(画布);
  贴图.colorSpace = SRGBColorSpace;
  贴图.anisotropy = 4;
  return 贴图;
}

export async function 加载卡面贴图(地址: string): Promise<CanvasTexture> {
  const 图 = new Image();
  // Drawing must wait for the load event; a failed load rejects with the address in its message.
  await new Promise((完成, 失败) => {
    图.onload = 完成;
    图.onerror = () => 失败(new Error(`卡面加载失败: ${地址}`));
    图.src = 地址;
  });
  const 贴图 = 画贴图(768, 1152, (笔, 宽, 高) => {
    // The 1.5-pixel inset keeps the outermost edge transparent.
    const [左, 上, 右, 下] = [1.5, 1.5, 宽 - 1.5, 高 - 1.5];
    笔.moveTo(宽 / 2, 上);
    笔.arcTo(右, 上, 右, 下, 44);
    笔.arcTo(右, 下, 左, 下, 44);
    笔.arcTo(左, 下, 左, 上, 44);
    笔.arcTo(左, 上, 右, 上, 44);
    笔.clip();
    笔.drawImage(图, 0, 0, 宽, 高);
  });
  贴图.generateMipmaps = false;
  // The default filter samples mipmaps, which are turned off above, so a plain one is needed.
  贴图.minFilter = LinearFilter;
  return 贴图;
}

/** 印刷品一半靠自己亮：只靠台上偏紫的灯，立着的那几面会发灰。 */
export const 印着 = (图: Texture) => ({ map: 图, color: 0xb0b0a8, emissiveMap: 图, emissive: 0xbcbcb8 });
