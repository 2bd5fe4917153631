/*
 * Keeps up to three painted faces as textures, so returning to a recent face needs no repainting.
 * When the store is full, 取 repaints the oldest texture, so an earlier result may later show
 * another face.
 */
import { CanvasTexture, SRGBColorSpace } from 'three';
import { 取绘制键, 画脸, 脸图边长, type 脸装饰 } from './face-painter';

/** 够放平时的脸和嚼东西时来回换的两张。 */
const 最多留几张 = 3;

function 创建贴图(): CanvasTexture {
  const 贴图 = new CanvasTexture(
    Object.assign(document.createElement('canvas'), { width: 脸图边长, height: 脸图边长 }),
  );
  贴图.colorSpace = SRGBColorSpace;
  贴图.anisotropy = 4;
  // 上传时翻转要把整张图多抄一遍；身体的贴图坐标已经是从上往下的。
  贴图.flipY = false;
  return 贴图;
}

/** 画一张脸再传给显卡抵得上几十帧，所以最近的几张留着：眨眼和咀嚼只是换一张贴图。 */
export class 脸贴图们 {
  private readonly 五官: ReadonlyMap<string, CanvasImageSource>;
  /** 按绘制键，最久没用的在最前。 */
  private readonly 画好的 = new Map<string, CanvasTexture>();

  constructor(五官: ReadonlyMap<string, CanvasImageSource>) {
    this.五官 = 五官;
  }

  取(表情: string, 装饰: 脸装饰): CanvasTexture {
    const 绘制键 = 取绘制键(表情, 装饰);
    let 贴图 = this.画好的.get(绘制键);
    if (!贴图) {
      贴图 = this.腾出一张();
      const 上下文 = 贴图.image.getContext('2d');
      if (!上下文) throw new Error('无法创建脸部画布');
      画脸(上下文, 表情, this.五官.get(表情), 装饰);
      贴图.needsUpdate = true;
    }
    // A Map keeps insertion order, so removing and adding again marks this face as the newest.
    this.画好的.delete(绘制键);
    this.画好的.set(绘制键, 贴图);
    return 贴图;
  }

  释放(): void {
    for (const 贴图 of this.画好的.values()) 贴图.dispose();
    this.画好的.clear();
  }

  private 腾出一张(): CanvasTexture {
    const [最旧] = this.画好的;
    if (!最旧 || this.画好的.size < 最多留几张) return 创建贴图();
    // The old key must go before repainting, or it would lead to the wrong face.
    this.画好的.delete(最旧[0]);
    return 最旧[1];
  }
}
