/*
 * Runs photo compression against the browser's own canvas and image decoder, with pictures drawn
 * on the spot instead of stored samples. A blank picture covers size, background and caching,
 * while noise forces the shrinking steps and also supplies the JPEG for the rotation case.
 */
import { expect, test } from 'vitest';
import { 压缩照片 } from './compress-photo';

async function 画一张(宽: number, 高: number, 画: (画笔: CanvasRenderingContext2D) => void): Promise<Blob> {
  const 画布 = new OffscreenCanvas(宽, 高);
  画(画布.getContext('2d') as unknown as CanvasRenderingContext2D);
  return 画布.convertToBlob({ type: 'image/png' });
}

/** 全是杂点的照片压不小，只能一再缩小尺寸。 */
function 杂点(画笔: CanvasRenderingContext2D): void {
  const 像素 = 画笔.createImageData(画笔.canvas.width, 画笔.canvas.height);
  let 种子 = 1;
  像素.data.forEach((_, 位) => {
    // The fixed seed gives the same noise on each run. The product stays far below 2^53, so the
    // arithmetic is exact.
    种子 = (种子 * 48271) % 2147483647;
    // Each fourth byte is alpha, held at 255 to keep the noise opaque.
    像素.data[位] = 位 % 4 === 3 ? 255 : 种子 & 255;
  });
  画笔.putImageData(像素, 0, 0);
}

test('小照片不放大，透明的地方变白；同一张只压一次', async () => {
  const 透明的 = await 画一张(500, 400, () => undefined);
  const 结果 = await 压缩照片(透明的, 'journey.jpg');
  const 位图 = await createImageBitmap(结果);
  expect([结果.name, 结果.type, 位图.width, 位图.height]).toEqual(['journey.jpg', 'image/jpeg', 500, 400]);
  const 画笔 = new OffscreenCanvas(1, 1).getContext('2d');
  画笔?.drawImage(位图, 0, 0);
  expect([...(画笔?.getImageData(0, 0, 1, 1).data ?? [])]).toEqual([255, 255, 255, 255]);
  // toBe compares identity: the second name is ignored and the first File comes back.
  await expect(压缩照片(透明的, '另一个名字.jpg')).resolves.toBe(结果);
  await expect(压缩照片(结果, 'journey.jpg')).resolves.toBe(结果);
});

test('压到用途的上限以内，宽高的比例不变', async () => {
  const 结果 = await 压缩照片(await 画一张(1024, 768, 杂点), 'food.jpg', 'recognition');
  const { width, height } = await createImageBitmap(结果);
  expect(结果.size).toBeLessThanOrEqual(280 * 1024);
  expect(width).toBeLessThan(1024);
  // Two digits leave room for rounding width and height to whole pixels.
  expect(width / height).toBeCloseTo(4 / 3, 2);
});

test('竖着拍的照片只在 EXIF 里记着方向，压完还是竖的', async () => {
  const 横的 = await 压缩照片(await 画一张(400, 300, 杂点), 'face.jpg');
  // 一段只有“方向 = 6”的 EXIF，插在 JPEG 的起始标记后面。
  const 方向 = 'ffe100224578696600004d4d002a00000008000101120003000000010006000000000000';
  const 字节 = Uint8Array.from(方向.match(/../g) ?? [], (两位) => Number.parseInt(两位, 16));
  const 竖的 = new Blob([横的.slice(0, 2), 字节, 横的.slice(2)], { type: 'image/jpeg' });
  const { width, height } = await createImageBitmap(await 压缩照片(竖的, 'face.jpg'));
  // Stored as 400 by 300, shown as 300 by 400 once the orientation is applied.
  expect([width, height]).toEqual([300, 400]);
});

test('不是照片就说清楚', async () => {
  await expect(压缩照片(new Blob([]), 'a.jpg')).rejects.toThrow('照片为空，请重新选择');
  // This blob is not empty, so it passes the size check and fails on loading.
  await expect(压缩照片(new Blob(['文字']), 'a.jpg')).rejects.toThrow('无法读取照片');
});
