import { API管理器 } from '../../../toolkit/request/api-manager';
import { 读取本机偏好 } from '../session/preferences';

/** 设置里可以关掉；没选过就是开着，隐私政策也是这样说的。 */
export const 可用使用分析 = (用户id: string): boolean => 读取本机偏好(用户id).optionalAnalyticsEnabled !== false;

/** 使用分析的失败从不惊动人，所以不走会弹提示的请求。 */
export async function 安静请求(路径: string, 体: Parameters<typeof API管理器.请求postJson>[1]) {
  const 响应 = await API管理器.请求postJson(路径, 体);
  if (响应.status !== 'success') throw new Error(`使用分析没有送到：${响应.status}`);
  return 响应.data;
}
