/*
 * Draws the files of each requested collectible, from its model to its cards, and writes a table
 * of costume radii as source text. Each model is sculpted first, then sent into the easel page,
 * where later calls work from it. The page keeps that model between calls, so the order of the
 * calls matters.
 */
import { 剪影路径, 卡片路径, 卡背路径, 模型路径, 装扮路径 } from '../../web/toolkit/assets/collectibles.ts';
import { 全部系列, 全部绒豆模型配置 } from '../../web/toolkit/contracts/collectibles.ts';
import type { 产物, 画架 } from '../easel.ts';
import { 捏玩偶, 量外壁 } from './assemble.ts';

const 大卡宽 = 768;
const 小卡宽 = 256;

/** 模型、装扮、卡片和剪影；可以按系列或按只挑。卡片拍的就是写好的那个模型。 */
export async function 画玩偶(架: 画架, 要: (名: string) => boolean): Promise<产物[]> {
  const 产物们: 产物[] = [];
  const 画 = async (路径: string, 函数: string, ...参数: unknown[]) =>
    产物们.push({ 路径, 内容: await 架.画图('collectibles/cards', 函数, ...参数) });
  for (const { id: 系列id, 绒豆 } of 全部系列) {
    for (const 条目 of 绒豆.filter(({ id }) => 要(系列id) || 要(id))) {
      const { 玩偶, 装扮 } = await 捏玩偶(条目.id);
      产物们.push({ 路径: 模型路径(系列id, 条目.id), 内容: 玩偶 });
      if (装扮) 产物们.push({ 路径: 装扮路径(系列id, 条目.id), 内容: 装扮 });
      // Base64 because arguments must be serialisable. The silhouette call after this passes no
      // id, so it depends on this one.
      await 架.调用('collectibles/cards', '拍玩偶', 条目.id, Buffer.from(玩偶).toString('base64'));
      await 画(剪影路径(系列id, 条目.id), '画剪影');
      for (const 英文 of [false, true])
        for (const 小 of [false, true])
          await 画(卡片路径(系列id, 条目, 英文, 小), '画卡', 系列id, 条目, 英文, 小 ? 小卡宽 : 大卡宽);
    }
    // Picking a single id leaves the card backs untouched.
    if (要(系列id)) for (const 英文 of [false, true]) await 画(卡背路径(系列id, 英文), '画卡背', 系列id, 英文);
  }
  return 产物们;
}

export function 写外壁表(): 产物[] {
  const 各行 = 全部绒豆模型配置.flatMap(({ 绒豆id }) => {
    const 半径们 = 量外壁(绒豆id);
    // An empty array makes flatMap drop the row.
    return 半径们 ? `  '${绒豆id}': [${半径们.join(', ')}],\n` : [];
  });
  const 内容 = `// 由 npm run art -- 装扮外壁 量出来，不要手改。
// biome-ignore-all lint/suspicious/noApproximativeNumericConstant: 量出来的数
/** 每件衣服从地面到口高、等距九处的外半径。 */
// biome-ignore format: 生成的
export const 装扮外壁: Readonly<Record<string, readonly number[]>> = {
${各行.join('')}};
`;
  return [{ 路径: '../web/toolkit/contracts/costume-walls.ts', 内容 }];
}
