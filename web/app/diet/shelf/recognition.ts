/*
 * Sends product photos for recognition and returns typed answers. Both requests share one
 * preparation step, which obtains AI consent before it compresses the photo and adds the current
 * language. The photo-picking function on top reduces its outcome to read, not read or cancelled,
 * while request errors pass through to the caller.
 */
import type { 回答 } from '../../../toolkit/contracts/api/contract';
import { 成分表识别契约, 没认出产品, 装备识别契约 } from '../../../toolkit/contracts/api/products';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 信息提示 } from '../../../toolkit/overlay/toast';
import { 认定用户 } from '../../../toolkit/request/call';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts';
import { 确保AI同意 } from '../../shell/consent/ai-consent';
import { 压缩照片 } from '../../shell/data/compress-photo';
import { 选一张照片 } from '../../shell/data/uploads';

export type 装备识别结果 = 回答<typeof 装备识别契约>;
export type 成分表识别结果 = 回答<typeof 成分表识别契约>;

async function 备好表单(照片: File, 文件名: string) {
  await 确保AI同意('asset');
  return { files: await 压缩照片(照片, 文件名, 'recognition'), locale: 获得当前语言() };
}

export async function 请求装备识别(照片: File, 我 = 认定用户()): Promise<装备识别结果> {
  return 我.安静取得(装备识别契约, await 备好表单(照片, 'asset.jpg'));
}

export async function 读取成分表(照片: File, 我 = 认定用户()): Promise<成分表识别结果> {
  return 我.安静取得(成分表识别契约, await 备好表单(照片, 'ingredients.jpg'));
}

/** 给人看的那句话可能译过，或者换成了服务的详细说明，所以也看原因本身。 */
export const 是没认出产品 = (错误: unknown): boolean =>
  错误 instanceof Error &&
  [错误.message, 错误 instanceof 接口请求错误 ? JSON.stringify(错误.错误码) : ''].some((文) => 文.includes(没认出产品));

export async function 读取成分表照片(
  选好了?: () => void,
): Promise<{ 状态: '读到'; 成分: string[] } | { 状态: '没读到' | '取消' }> {
  // Taken before the picker opens, so the request uses the user from the start of the wait, not
  // whoever is signed in afterwards.
  const 我 = 认定用户();
  const 怎么拍 = 信息提示(
    双语('对准背面的成分表，字要清楚', 'Point at the ingredient list on the back and keep the text sharp'),
    4000,
  );
  const 照片 = await 选一张照片();
  // Closed before the null check, so the hint also goes away on cancel.
  怎么拍.关闭();
  if (!照片) return { 状态: '取消' };
  选好了?.();
  const { ingredients } = await 读取成分表(照片, 我);
  return ingredients.length > 0 ? { 状态: '读到', 成分: ingredients } : { 状态: '没读到' };
}
