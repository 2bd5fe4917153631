import type { 契约, 正文 } from '../toolkit/contracts/api/contract';
import { 项目标识 } from '../toolkit/contracts/identity';
import { API管理器, type 请求选项 } from '../toolkit/request/api-manager';
import { 安静调用, 调用 } from '../toolkit/request/call';

const 存储键 = `${项目标识}-dashboard-token`;

/** 没有后台的令牌时不写这一项，请求就带应用自己的。 */
export function 获得后台请求选项(信号?: AbortSignal): 请求选项 {
  const 授权token = localStorage.getItem(存储键);
  return { ...(信号 && { 信号 }), ...(授权token && { 授权token }) };
}

export const 保存后台专用token = (token: string): void => localStorage.setItem(存储键, token);
export const 清除后台专用token = (): void => localStorage.removeItem(存储键);

export async function 退出后台登录(): Promise<void> {
  if (localStorage.getItem(存储键)) 清除后台专用token();
  else await API管理器.清除token();
}

export const 去登录页 = (): void => location.assign('/dashboard-login.html');

/** 服务一声不吭，页面和抽屉也不能一直等着。 */
const 一般时限 = 60_000;

/** 给出回答；失败时提示并抛出。 */
export const 后台调用 = <约 extends 契约>(约: 约, 体: NoInfer<正文<约>>, 信号?: AbortSignal) =>
  调用(约, 体, { ...获得后台请求选项(信号), 时限: 一般时限 });

/** 给出信封，不提示。 */
export const 后台安静调用 = <约 extends 契约>(约: 约, 体: NoInfer<正文<约>>, 时限 = 一般时限) =>
  安静调用(约, 体, { ...获得后台请求选项(), 时限 });
