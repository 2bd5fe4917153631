/**
 * 手机壳里的页面和服务不同源。
 * 登录靠页面自己放进请求头的令牌，不靠 Cookie，所以允许任何来源不会借走别人的登录。
 */
export const Vorbel跨域头 = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST, OPTIONS',
  'Access-Control-Allow-Headers': 'authorization, content-type, accept-language, x-vorbel-app-version, ws-client-id',
} as const;
