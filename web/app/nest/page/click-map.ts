/*
 * Finds which piece of furniture was clicked by looking up a colour in a small hidden picture. 读取
 * decodes it into pixels once, and 找家具 probes around the click until a colour matches. Until the
 * pixels are there, the halo rectangles decide instead.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { type 家具名, 家具表, 点击图倍数, type 矩形 } from '../room-layout';

const 步长 = 7;
const 色差 = 40;

/** 由近到远：点在家具边上一点点，也算点中。 */
const 探点们 = [0, 步长, 2 * 步长].flatMap((半径) => {
  // Radius 7 gives offsets -7, 0 and 7; radius 14 gives five per axis. Inner points repeat in the
  // wider rings, which costs time but doesn't change the result.
  const 偏移们 = Array.from({ length: (2 * 半径) / 步长 + 1 }, (_, 序) => 序 * 步长 - 半径);
  return 偏移们.flatMap((dy) => 偏移们.map((dx) => [dx, dy] as const));
});

const 在框里 = (框: 矩形, x: number, y: number) => x >= 框.x && x <= 框.x + 框.宽 && y >= 框.y && y <= 框.y + 框.高;

/** 一张每件家具涂着自己颜色的小图。 */
export class 家具点击图 {
  private 点击像素: ImageData | undefined;

  /** 读到过就不再读；没读到的，下次进页再试。 */
  async 读取(): Promise<void> {
    if (this.点击像素) return;
    try {
      const 图 = 创建元素('img', { src: 素材地址('小窝点击图', '家具') });
      await 图.decode();
      const { naturalWidth: width, naturalHeight: height } = 图;
      const 笔 = 创建元素('canvas', { width, height }).getContext('2d', { willReadFrequently: true });
      笔?.drawImage(图, 0, 0);
      this.点击像素 = 笔?.getImageData(0, 0, width, height);
    } catch (错误) {
      void 获得网页日志().warn('小窝点击图读取失败', 错误);
    }
  }

  找家具(x: number, y: number): 家具名 | null {
    // 还没读到、读不到的时候，按光环的方框认：屋子不能点了没反应。
    if (!this.点击像素) return 家具表.find(({ 光环 }) => 在框里(光环, x, y))?.名 ?? null;
    const { data, width, height } = this.点击像素;
    for (const [dx, dy] of 探点们) {
      const [列, 行] = [Math.floor((x + dx) / 点击图倍数), Math.floor((y + dy) / 点击图倍数)];
      // Without this check a column of -1 would read the end of the row above.
      if (列 < 0 || 行 < 0 || 列 >= width || 行 >= height) continue;
      const 起 = 4 * (行 * width + 列);
      // Each channel may differ by less than 40: a colour value of 200 accepts 161 to 239.
      const 家具 = 家具表.find(({ 颜色 }) => 颜色.every((值, 序) => Math.abs((data[起 + 序] ?? 0) - 值) < 色差));
      if (家具) return 家具.名;
    }
    return null;
  }
}
