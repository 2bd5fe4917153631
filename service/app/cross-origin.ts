/*
 * Decides which origins outside the service may read its answers. One function tells by path
 * whether a request concerns the application; the other compares the request's Origin with the
 * shell's origins and those the host adds, and builds the response headers.
 */
import { 应用前缀 } from '../../web/toolkit/contracts/api/contract';
import { 用户配置契约 } from '../../web/toolkit/contracts/api/session';
import type { 请求 } from '../framework/request';
import { 获得宿主 } from '../global/host';
import { 壳的来源们 } from './shell-origins';

/** 应用自己的接口；还有主题，每个页面一打开就问。 */
export const 应用会问 = (路径: string): boolean => 路径.startsWith(应用前缀) || 路径 === 用户配置契约.路径;

/**
 * 壳里的页面和服务不同源，所以准许它们读应用的回答；网页放在别处的，由宿主说出来源。
 * 别的网站不准：不登录就能问的也有不该让它们看到的，例如发给这台机器的验证码。
 */
export function Vorbel跨域头({ headers: { origin } }: Pick<请求, 'headers'>): Record<string, string> {
  const 来源 = [...壳的来源们, ...(获得宿主().页面来源们 ?? [])].find((项) => 项 === origin);
  // Vary goes out on a refusal too, so a cache doesn't reuse this answer for an origin that is
  // allowed.
  if (!来源) return { Vary: 'Origin' };
  return {
    Vary: 'Origin',
    'Access-Control-Allow-Origin': 来源,
    'Access-Control-Allow-Methods': 'GET, POST, OPTIONS',
    'Access-Control-Allow-Headers': 'authorization, content-type, accept-language, x-vorbel-app-version, ws-client-id',
  };
}
