import type { 契约, 正文 } from '../toolkit/contracts/api/contract';
import type { 标准接口响应 } from '../toolkit/contracts/envelope';
import { 项目标识 } from '../toolkit/contracts/identity';
import { API管理器, type 请求选项 } from '../toolkit/request/api-manager';
import { 安静调用, 调用 } from '../toolkit/request/call';

const 存储键 = `${项目标识}-dashboard-token`;

/** 没有后台的令牌时不写这一项，请求就带应用自己的；在后台退出过，就什么也不带。 */
export function 获得后台请求选项(信号?: AbortSignal): 请求选项 {
  const 存的 = localStorage.getItem(存储键);
  return { ...(信号 && { 信号 }), ...(存的 !== null && { 授权token: 存的 || null }) };
}

export const 保存后台专用token = (token: string): void => localStorage.setItem(存储键, token);

/** 应用自己的令牌也许同样进得来：留下一个空的，它就不会顶上。 */
export function 清除后台专用token(): void {
  if (!localStorage.getItem(存储键)) return;
  if (API管理器.已设置token()) localStorage.setItem(存储键, '');
  else localStorage.removeItem(存储键);
}

export async function 退出后台登录(): Promise<void> {
  if (localStorage.getItem(存储键)) 清除后台专用token();
  else await API管理器.清除token();
}

export const 去登录页 = (): void => location.assign('/dashboard-login.html');

/** 维护中、答不上来，都不怪令牌。 */
export const 令牌不管用 = ({ status, data }: Pick<标准接口响应, 'status' | 'data'>): boolean =>
  status === 'fail' && (data === '未登录' || data === '非管理员');

/** 给出回答；失败时提示并抛出。 */
export const 后台调用 = <约 extends 契约>(约: 约, 体: NoInfer<正文<约>>, 信号?: AbortSignal) =>
  调用(约, 体, 获得后台请求选项(信号));

/** 给出信封，不提示。 */
export const 后台安静调用 = <约 extends 契约>(约: 约, 体: NoInfer<正文<约>>) => 安静调用(约, 体, 获得后台请求选项());
