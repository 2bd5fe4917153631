/*
 * Reads the account's asset document from the service, replaces the ingredients of items with the
 * role 功效 by Retinol, and writes the whole assets array back, so the untouched items have to be
 * carried along.
 */
import type { 装备 } from '../../web/toolkit/contracts/api/products.ts';
import type { 站点 } from '../site.ts';

/** 示例计划里功效那一步用的，换成一件含 A 醇的；星期五是第 4 天时，当晚正好排着它。 */
export async function 换成A醇(站: 站点, 令牌: string): Promise<void> {
  type 架子 = { data: { _id: string; assets: 装备[] }[] };
  const 读 = { operation: 'get', collection: 'user_assets', limit: 1 };
  const [文档] = (await 站.请求<架子>('database', 读, 令牌)).data.data;
  const assets = 文档?.assets.map((一件) => (一件.role === '功效' ? { ...一件, ingredients: ['Retinol'] } : 一件));
  const 写 = { operation: 'update', collection: 'user_assets', documentId: 文档?._id, data: { assets } };
  await 站.请求('database', 写, 令牌);
}
