import * as z from 'zod';
import { 自定义插件 } from '../../../../service/framework/plugins';
import { Right } from '../../../../service/framework/result';

/** 登录的请求不写平台；设备号的来源和浏览器标识里看得出。 */
const 各平台的迹象 = { harmony: /oaid|harmony/i, android: /android/i, ios: /idfv|keychain|iphone|ipad/i };

type 客户端 = { 版本: string; 标识: string };

export const 客户端插件 = new 自定义插件<{ 客户端: 客户端 }, never>(
  z.never(),
  z.object({ 客户端: z.object({ 版本: z.string(), 标识: z.string() }) }),
  async ({ headers }) =>
    new Right({
      客户端: { 版本: String(headers['x-vorbel-app-version'] ?? ''), 标识: String(headers['user-agent'] ?? '') },
    }),
);

/** 只有手机上的应用才报版本。 */
export function 认出设备({ 版本, 标识 }: 客户端, 设备?: { source: string }): { platform: string; appVersion: string } {
  const 认出的 = Object.entries(各平台的迹象).find(([, 迹象]) => 迹象.test(`${设备?.source} ${标识}`));
  return { platform: (版本 && 认出的?.[0]) || 'web', appVersion: 版本.slice(0, 50) };
}
