/*
 * Decides whether usage analytics may run for a user and sends its requests without prompts. 安静请求
 * throws on failure, leaving callers to retry or drop.
 */
import type { 回答, 契约, 正文 } from '../../../toolkit/contracts/api/contract';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静调用 } from '../../../toolkit/request/call';
import { 获得当前用户id } from '../session/current-user';
import { 读取本机偏好 } from '../session/preferences';

/** 更早的记录服务不再收。 */
export const 最长保留 = 89 * 86_400_000;

/** 设置里可以关掉；没选过就是开着，隐私政策也是这样说的。 */
export const 可用使用分析 = (用户id: string): boolean => 读取本机偏好(用户id).optionalAnalyticsEnabled !== false;

/** 使用分析的失败从不惊动人，所以不走会弹提示的请求。换了人就不送：一个人的记录不算到别人名下。 */
export async function 安静请求<约 extends 契约>(用户id: string, 约: 约, 体: NoInfer<正文<约>>): Promise<回答<约>> {
  // Checked before the token is read, since that token belongs to whoever is signed in now.
  if (获得当前用户id() !== 用户id) throw new Error('使用分析没有送出：已经换了人');
  const 响应 = await 安静调用(约, 体, { 授权token: API管理器.获得token() });
  if (响应.status !== 'success') throw new Error(`使用分析没有送到：${响应.status}`);
  return 响应.data;
}
