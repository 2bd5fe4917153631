/*
 * Fetches the mascot's face layers as images and its symbols as canvas textures, and hands both
 * out in one shared promise. Face layers stay plain images keyed by name, while each symbol is
 * drawn to a square canvas first. One failed picture rejects the whole set.
 */
import { CanvasTexture, SRGBColorSpace, type Texture } from 'three';
import { 列出素材, type 素材名, 素材地址 } from '../../../toolkit/assets';

export type 表情名 = 素材名<'五官'>;
type 符号名 = 素材名<'符号'>;
export type 绒豆图片 = { 五官: Map<string, HTMLImageElement>; 符号: Record<符号名, Texture> };

const 符号边长 = 256;

async function 加载图片(地址: string): Promise<HTMLImageElement> {
  const 图 = new Image();
  图.src = 地址;
  await 图.decode();
  return 图;
}

async function 加载五官(): Promise<Map<string, HTMLImageElement>> {
  const 名们 = 列出素材('五官');
  return new Map(
    await Promise.all(
      名们.map(async (名) => {
        // A decode error doesn't tell which layer broke, so the name is added and the original
        // error kept as the cause.
        const 图 = await 加载图片(素材地址('五官', 名)).catch((错误: unknown) => {
          throw new Error(`五官层加载失败: ${名}`, { cause: 错误 });
        });
        return [名, 图] as const;
      }),
    ),
  );
}

/** 矢量图先画到画布上：不是每种浏览器都肯直接拿它当贴图。 */
async function 加载符号(名: 符号名): Promise<Texture> {
  const 图 = await 加载图片(素材地址('符号', 名));
  const 画布 = document.createElement('canvas');
  画布.width = 符号边长;
  画布.height = 符号边长;
  画布.getContext('2d')?.drawImage(图, 0, 0, 符号边长, 符号边长);
  const 贴图 = new CanvasTexture(画布);
  贴图.colorSpace = SRGBColorSpace;
  return 贴图;
}

let 加载中: Promise<绒豆图片> | undefined;

/** 每个页面只加载一次；失败了，下一次重来。 */
export function 加载绒豆图片(): Promise<绒豆图片> {
  // Results are unpacked by position: the order of the symbol names must match the destructuring
  // below.
  加载中 ??= Promise.all([加载五官(), ...(['睡眠', '怒气', '干裂', '嗝气'] as const).map(加载符号)]).then(
    ([五官, 睡眠, 怒气, 干裂, 嗝气]) => ({ 五官, 符号: { 睡眠, 怒气, 干裂, 嗝气 } as Record<符号名, Texture> }),
  );
  // Clearing the variable lets the next call start over, while present callers still see the
  // rejection.
  加载中.catch(() => {
    加载中 = undefined;
  });
  return 加载中;
}
