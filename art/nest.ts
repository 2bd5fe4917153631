/*
 * Turns pictures rendered through the 画架 into 产物 records, each holding a path and its content.
 * Data URLs are decoded to bytes, while the measurements that came back with them become
 * TypeScript source, so a table matches the images from the same run.
 */
import { 列出素材, type 素材名, 素材路径 } from '../web/toolkit/assets/index.ts';
import type { 产物, 画架 } from './easel.ts';

type 矩形 = { x: number; y: number; 宽: number; 高: number };
export type 房间成品 = Record<'浅色' | '深色' | '雪窗' | '点击图', string> & {
  /** 按家具表的次序。 */
  光环们: { 名: string; 矩形: 矩形; 图: string }[];
};

/**
 * Skips everything through the first comma: data:image/webp;base64,AAAA decodes just AAAA.
 */
const 字节 = (地址: string) => Buffer.from(地址.slice(地址.indexOf(',') + 1), 'base64');

/** 画的时候量出来的数，写成页面能引用的表。 */
const 量出的表 = (文件: string, 说明: string, 名: string, 行们: string[]): 产物 => ({
  路径: `../web/toolkit/assets/${文件}`,
  内容: `/** ${说明}由 npm run art 量出，不要手改。 */\nexport const ${名} = {\n${行们.map((行) => `  ${行},\n`).join('')}} as const;\n`,
});

export async function 画房间(架: 画架): Promise<产物[]> {
  // The position in 光环们 becomes the glow file's number, so reordering the list renames the files.
  const { 浅色, 深色, 雪窗, 点击图, 光环们 } = await 架.调用<房间成品>('room', '画房间');
  return [
    { 路径: 素材路径('小窝房间', '浅色'), 内容: 字节(浅色) },
    { 路径: 素材路径('小窝房间', '深色'), 内容: 字节(深色) },
    { 路径: 素材路径('小窝', '雪窗'), 内容: 字节(雪窗) },
    { 路径: 素材路径('小窝点击图', '家具'), 内容: 字节(点击图) },
    ...光环们.map(({ 图 }, 序) => ({ 路径: 素材路径('光环', `glow-${序}` as 素材名<'光环'>), 内容: 字节(图) })),
    量出的表(
      'room-halos.ts',
      '每件家具的光环在房间里的位置。',
      '光环矩形',
      光环们.map(({ 名, 矩形: { x, y, 宽, 高 } }) => `${名}: { x: ${x}, y: ${y}, 宽: ${宽}, 高: ${高} }`),
    ),
  ];
}

export async function 画装饰(架: 画架): Promise<产物[]> {
  const 产物们: 产物[] = [];
  const 行们: string[] = [];
  for (const id of 列出素材('装饰')) {
    const { 图, 框 } = await 架.调用<{ 图: string; 框: number[] }>('nest-pictures', '画装饰', id);
    产物们.push({ 路径: 素材路径('装饰', id), 内容: 字节(图) });
    // An id with a hyphen is not a valid bare object key, so it is quoted.
    行们.push(`${id.includes('-') ? `'${id}'` : id}: [${框.join(', ')}]`);
  }
  return [
    ...产物们,
    量出的表('decoration-frames.ts', '每件装饰在自己的图里占的范围 [x0, y0, x1, y1]。', '装饰框', 行们),
  ];
}
