/*
 * Decides which token dashboard requests carry and what happens when it stops working. One storage
 * key holds either the dashboard's own token or a sign-out mark that starts with "-"; with neither
 * in force, requests fall back to the app's token. Calls take their options from that state, and a
 * rejected login clears it and leads to the login page.
 */
import type { 契约, 正文 } from '../toolkit/contracts/api/contract';
import { 本机存储 } from '../toolkit/contracts/device-storage';
import type { 标准接口响应 } from '../toolkit/contracts/envelope';
import { 项目标识 } from '../toolkit/contracts/identity';
import { API管理器, type 请求选项 } from '../toolkit/request/api-manager';
import { 安静调用, 换了人码, type 调用结果 } from '../toolkit/request/call';
import { 等路上的 } from '../toolkit/request/exchange';
import { 令牌的用户id } from '../toolkit/request/token-user';

/**
 * Like 记号, this must be set before 后台的人, which already reads the stored token while the module
 * loads.
 */
const 存储键 = `${项目标识}-dashboard-token`;

/** 在后台退出过，应用当时的令牌就不能顶上：留下它的末尾作记号。应用重新登录过，记号就不作数。 */
const 记号 = (token: string): string => `-${token.slice(-12)}`;

/** null 是什么也不带；undefined 是后台没有自己的令牌，请求就带应用的。 */
function 读后台token(): string | null | undefined {
  const 存的 = 本机存储.读(存储键);
  // Anything without the leading "-" is a real token; an absent or empty value means the dashboard
  // has none of its own.
  if (!存的?.startsWith('-')) return 存的 || undefined;
  const 应用的 = API管理器.获得token();
  // The mark blocks only the app token it was made from. After a new app login the endings differ,
  // and undefined lets the new token stand in.
  return 应用的 !== null && 存的 === 记号(应用的) ? null : undefined;
}

// Worked out afresh on each call. A signed-out dashboard gives null, which counts as not following
// the app.
API管理器.跟着换人 = () => 读后台token() === undefined;

function 现在是谁(): string | null {
  // The default applies only to undefined. A null token stays null, so someone signed out here is
  // not taken for the app's user.
  const { 授权token = API管理器.获得token() } = 获得后台请求选项();
  return 令牌的用户id(授权token);
}
/** 打开这一页的人。 */
export const 后台的人 = 现在是谁();

/** 别的标签页里，后台换了人或者退出了：这一页摆着的不对了，再做什么也会算到后来的人名下。 */
export async function 换了人就重开(): Promise<void> {
  if (现在是谁() === 后台的人) return;
  // Hidden before the wait, so the previous person's data is not on screen while pending requests
  // finish.
  document.documentElement.hidden = true;
  await 等路上的();
  location.reload();
}

export function 获得后台请求选项(信号?: AbortSignal): 请求选项 {
  const 授权token = 读后台token();
  // The token key is left out when undefined but kept when null, since the two mean different
  // things to the request.
  return { ...(信号 && { 信号 }), ...(授权token !== undefined && { 授权token }) };
}

export const 保存后台专用token = (token: string): void => 本机存储.写(存储键, token);

export function 清除后台专用token(): void {
  const 应用的 = API管理器.获得token();
  // Overwrites the dashboard token with the mark, or with null when there is no app token to mark.
  本机存储.写(存储键, 应用的 && 记号(应用的));
}

export async function 退出后台登录(): Promise<void> {
  // When the dashboard runs on the app's token, signing out has to clear that token, which signs
  // the app out as well.
  if (读后台token() === undefined) API管理器.清除token();
  else 清除后台专用token();
}

/** 两页互相换掉，不留在历史里：退回来，不该又见到另一页。 */
export const 去登录页 = (): void => location.replace('/dashboard-login.html');
export const 进后台 = (): void => location.replace('/dashboard.html');

/** 维护中、答不上来，都不怪令牌。 */
export const 令牌不管用 = ({ status, data }: { status: string; data: unknown }): boolean =>
  status === 'fail' && (data === '未登录' || data === '非管理员');

/** 给出信封，不提示。登录过期了就去登录，不管是哪一页在问：重试也没有用。 */
export async function 后台安静调用<约 extends 契约>(
  约: 约,
  体: NoInfer<正文<约>>,
  信号?: AbortSignal,
): Promise<调用结果<约>> {
  const 结果 = await 安静调用(约, 体, 获得后台请求选项(信号));
  // If the rejected token was the app's, clearing also marks it, so it is not picked up again on
  // the login page. The envelope is still returned to the caller.
  if (令牌不管用(结果)) {
    清除后台专用token();
    去登录页();
  }
  return 结果;
}

/** 给出回答；失败时提示并抛出。 */
export async function 后台调用<约 extends 契约>(约: 约, 体: NoInfer<正文<约>>, 信号?: AbortSignal) {
  const 结果 = await 后台安静调用(约, 体, 信号);
  if (结果.status === 'success') return 结果.data;
  // Thrown as an AbortError, so callers see a cancelled request and not a failure to report: the
  // page is already leaving or belongs to someone else.
  if (令牌不管用(结果) || 结果.data === 换了人码) throw new DOMException(String(结果.data), 'AbortError');
  // Hands over the envelope already received, so the shared error handling runs without a second
  // request.
  return API管理器.通用请求并处理错误(约.路径, async () => 结果 as 标准接口响应) as Promise<never>;
}
