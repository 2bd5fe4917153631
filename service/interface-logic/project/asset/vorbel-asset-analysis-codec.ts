/*
 * Packs a product's ingredients, with their analysis if there is one, into a single text column
 * and unpacks it again.
 */
import * as z from 'zod';
import { 装备内容指纹 } from '../../../model/project/vorbel-prescription/asset-analysis';
import { 属性分析逻辑版本, 归一化外用药步骤 } from '../../../model/project/vorbel-prescription/attribute-analysis-rule';
import { type 属性分析, 属性分析Schema } from '../../../model/project/vorbel-prescription/attribute-card';

const 成分们 = z.array(z.string());
const 带分析形式 = z.object({
  v: z.literal(2),
  ingredients: 成分们,
  analysis: 属性分析Schema,
  key: z.string(),
  logic: z.string(),
});
/**
 * The order matters: z.object drops unknown keys, so the last form placed earlier would also match
 * analysed values and lose the analysis. As the last resort it rescues the ingredients when the
 * stored analysis no longer fits its schema.
 */
const 存储形式 = z.union([
  成分们.transform((ingredients) => ({ ingredients })),
  带分析形式,
  z.object({ ingredients: 成分们 }),
]);

export const 编码成分列 = (ingredients: readonly string[], 分析: 属性分析 | null, key: string): string =>
  JSON.stringify(分析 ? { v: 2, ingredients, analysis: 分析, key, logic: 属性分析逻辑版本() } : ingredients);

/** 产品的内容或分析的规则变过，存着的分析就不算了；成分总在。 */
export function 解码成分列(
  文本: string | null,
  名称: string,
  品牌: string | null,
): { ingredients: string[]; analysis: 属性分析 | null } {
  if (文本 === null) return { ingredients: [], analysis: null };
  const 存储 = 存储形式.parse(JSON.parse(文本));
  // The analysis counts only if both the rule version and the fingerprint of name, brand and
  // ingredients still match.
  const 有效 =
    'analysis' in 存储 && 存储.logic === 属性分析逻辑版本() && 存储.key === 装备内容指纹(名称, 品牌, 存储.ingredients);
  return { ingredients: 存储.ingredients, analysis: 有效 ? 归一化外用药步骤(存储.analysis) : null };
}
