import type { JSON值, JSON对象 } from '../../../toolkit/contracts/envelope';
import { API管理器 } from '../../../toolkit/request/api-manager';

/** 服务收下请求却不答时，不让人一直等下去。 */
const 请求时限 = 20_000;

/** 失败不弹提示，抛出服务给的原因：怎么说由登录页决定。 */
export async function 登录请求(路径: string, 体: JSON值): Promise<JSON对象> {
  const 响应 = await API管理器.请求postJson(`/api/project/vorbel/auth/${路径}`, 体, {
    信号: AbortSignal.timeout(请求时限),
  });
  if (响应.status === 'success') return 响应.data;
  throw new Error(typeof 响应.data === 'string' ? 响应.data : JSON.stringify(响应.data));
}
