/*
 * Asks the update service which release is offered for the running platform, and opens a download
 * address in the way that platform allows. 检查应用更新 returns null when there is nothing to check or
 * no published release, and throws when the call or its data fails, so a caller can tell the two
 * apart. Comparing versions is left to the caller, which later hands the address to 前往更新地址.
 */
import { registerPlugin } from '@capacitor/core';
import * as z from 'zod';
import { 应用更新契约 } from '../../../toolkit/contracts/api/app-settings';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 读给人看 } from '../../../toolkit/contracts/reading';
import { 有远端服务, 环境变量 } from '../../../toolkit/contracts/settings';
import { type 应用信息, 应用版本模式 } from '../../../toolkit/request/app-info';
import { 安静调用 } from '../../../toolkit/request/call';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 在手机上, 有插件, 获得平台 } from '../native/plugins';

export type 更新信息 = { 版本: string; 下载地址: string; 渠道: string; 强制: boolean };

/** 没有发布过的渠道，什么都是空的。 */
const 渠道模式 = z.object({
  version: 应用版本模式.nullish(),
  downloadUrl: z.string().nullish(),
  forceUpdate: z.boolean().nullish(),
  storeName: z.string().nullish(),
});

const 渠道名: Record<Exclude<应用信息['平台'], 'web'>, (商店: string) => string> = {
  android: (商店) => 商店,
  ios: () => 'App Store',
  harmony: () => '华为应用市场',
  electron: () => 翻译固定文案('官网'),
};

const 检查时限 = 8000;

/** 网页跟着网站更新。没设更新服务就问服务自己；设成空的，就不查。 */
export async function 检查应用更新(平台: 应用信息['平台'], 信号: AbortSignal): Promise<更新信息 | null> {
  const 更新服务 = 环境变量.VORBEL_UPDATE_API_BASE_URL;
  if (平台 === 'web' || !(更新服务 ?? 有远端服务)) return null;
  const 远程地址前缀 = 更新服务 ?? 环境变量.VORBEL_API_BASE_URL;
  const 契约 = 宽读(应用更新契约, z.record(z.string(), z.unknown()));
  const 响应 = await 安静调用(契约, {}, { 信号, 时限: 检查时限, 远程地址前缀 });
  // 别的渠道写成什么样，都不碍着这一个。
  const 渠道 = 响应.status === 'success' && 读给人看(契约.路径, 渠道模式, 响应.data[平台] ?? {});
  if (!渠道) throw new Error(翻译固定文案('检查更新失败，请稍后重试。'));
  const { version, downloadUrl, forceUpdate, storeName } = 渠道;
  if (!version || !downloadUrl) return null;
  return { 版本: version, 下载地址: downloadUrl, 渠道: 渠道名[平台](storeName ?? ''), 强制: forceUpdate === true };
}

const VorbelUpdate = registerPlugin<{ openUpdateUrl(选项: { url: string }): Promise<void> }>('VorbelUpdate');

export async function 前往更新地址(地址: string): Promise<void> {
  // Parsing throws before any opener runs, so an http or malformed address reaches none of the
  // four branches.
  const url = z.url({ protocol: /^https$/ }).parse(地址);
  const { electronAPI } = globalThis as { electronAPI?: { 打开更新地址(地址: string): unknown } };
  // The order matters: the Android plugin test must precede the general phone test, or Android
  // would use the in-app browser even with the plugin present.
  if (electronAPI) await electronAPI.打开更新地址(url);
  else if (获得平台() === 'android' && 有插件('VorbelUpdate')) await VorbelUpdate.openUpdateUrl({ url });
  else if (在手机上()) await (await import('@capacitor/browser')).Browser.open({ url });
  else location.assign(url);
}
