/*
 * Checks the painted face by comparing pixels of two paintings. 画 paints one face on a fresh
 * canvas, and 找不同 returns the box around the pixels that differ, or an empty list when none do.
 * Table rows give two faces and the box expected to change.
 */
import { expect, test, vi } from 'vitest';
import { 画脸, 脸图边长, type 脸装饰 } from './face-painter';
import { 加载绒豆图片 } from './pictures';

type 样子 = [表情: string, 装饰?: Partial<脸装饰>];

async function 画(...[表情, 装饰]: 样子): Promise<Uint32Array> {
  const 画布 = Object.assign(document.createElement('canvas'), { width: 脸图边长, height: 脸图边长 });
  const 笔 = 画布.getContext('2d', { willReadFrequently: true }) as CanvasRenderingContext2D;
  画脸(笔, 表情, (await 加载绒豆图片()).五官.get(表情), { 痘痘数: 0, 干裂: false, ...装饰 });
  // One 32-bit number per pixel makes an array index a pixel position.
  return new Uint32Array(笔.getImageData(0, 0, 脸图边长, 脸图边长).data.buffer);
}

/** 两张脸看得出不同的地方：左、上、右、下。 */
function 找不同(甲: Uint32Array, 乙: Uint32Array): number[] {
  let 框: number[] = [];
  // On little-endian machines the second byte, green, sits in bits 8 to 15.
  const 绿 = (像素 = 0) => (像素 >> 8) & 255;
  for (let 序 = 0; 序 < 甲.length; 序 += 1) {
    if (Math.abs(绿(甲[序]) - 绿(乙[序])) < 4) continue;
    const [x, y] = [序 % 脸图边长, Math.floor(序 / 脸图边长)];
    // Pixels are scanned from the top row down, so the first difference fixes the top and the
    // latest one the bottom.
    const [左 = x, 上 = y, 右 = x] = 框;
    框 = [Math.min(左, x), 上, Math.max(右, x), y];
  }
  return 框;
}

// 放在最前：图片整个页面只加载一次。
test('五官图读不到时说出是哪一张，下一次重来', async () => {
  const 解码 = vi.spyOn(HTMLImageElement.prototype, 'decode').mockRejectedValueOnce(new Error('断网'));
  await expect(加载绒豆图片()).rejects.toThrow('五官层加载失败: default');
  解码.mockRestore();
  expect((await 加载绒豆图片()).五官.has('default')).toBe(true);
});

/**
 * A shift of -0.09 raises the face by about 102 pixels, from 535 to 433.
 */
const 躺着 = { 脸下移: -0.09, 脸竖压: 0.78 };

// 脸心在 (481, 535)，一个身体单位是 1138 像素。
test.for<[string, 样子, 样子, number[]]>([
  ['没有五官图就连痘痘也不画', ['没有'], ['没有', { 痘痘数: 6, 干裂: true }], []],
  ['五官和两边的腮红', ['没有'], ['happy'], [187, 459, 775, 684]],
  ['躺着时脸上移、压扁', ['没有'], ['happy', 躺着], [187, 373, 775, 563]],
  ['打嗝只换闭眼那张脸的嘴', ['blink'], ['blink', { 打嗝: true }], [434, 562, 528, 645]],
  ['睁着眼不打嗝', ['happy'], ['happy', { 打嗝: true }], []],
  ['两颗痘，躺着也不挪', ['happy', 躺着], ['happy', { ...躺着, 痘痘数: 2 }], [242, 386, 687, 717]],
  ['第三颗痘一出，前两颗也更红', ['happy', { 痘痘数: 2 }], ['happy', { 痘痘数: 3 }], [246, 346, 683, 713]],
  ['干裂，躺着也不挪', ['dry', 躺着], ['dry', { ...躺着, 干裂: true }], [138, 311, 790, 769]],
])('%s', async ([, 甲, 乙, 应该]) => {
  const 框 = 找不同(await 画(...甲), await 画(...乙));
  // Values within 8 pixels are replaced by the expected ones, so a failure shows just the edges
  // that are really off.
  expect(框.map((值, 序) => (Math.abs(值 - (应该[序] ?? 0)) <= 8 ? 应该[序] : 值))).toEqual(应该);
});

test('打嗝的嘴底下不留原来的嘴', async () => {
  const 原来的嘴角 = 574 * 脸图边长 + 444;
  const [空白, 闭眼, 打嗝] = await Promise.all([画('没有'), 画('blink'), 画('blink', { 打嗝: true })]);
  // This pixel must belong to the old mouth, or the next check would prove nothing.
  expect(闭眼[原来的嘴角]).not.toBe(空白[原来的嘴角]);
  expect(打嗝[原来的嘴角]).toBe(空白[原来的嘴角]);
});
