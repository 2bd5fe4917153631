/*
 * Returns the data of a successful call; otherwise throws an Error carrying the reason, with data
 * that is not a string turned into JSON.
 */
import type { 回答, 契约, 正文 } from '../../../toolkit/contracts/api/contract';
import { 安静调用 } from '../../../toolkit/request/call';

/** 失败不弹提示，抛出服务给的原因：怎么说由登录页决定。 */
export async function 登录请求<约 extends 契约>(约: 约, 体: NoInfer<正文<约>>, 信号?: AbortSignal): Promise<回答<约>> {
  const 响应 = await 安静调用(约, 体, { 信号 });
  if (响应.status === 'success') return 响应.data;
  throw new Error(typeof 响应.data === 'string' ? 响应.data : JSON.stringify(响应.data));
}
