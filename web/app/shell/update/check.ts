import { registerPlugin } from '@capacitor/core';
import * as z from 'zod';
import { 应用更新契约 } from '../../../toolkit/contracts/api/app-settings';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 环境变量 } from '../../../toolkit/contracts/settings';
import { type 应用信息, 应用版本模式 } from '../../../toolkit/request/app-info';
import { 安静调用 } from '../../../toolkit/request/call';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 在手机上, 有插件, 获得平台 } from '../native/plugins';

export type 更新信息 = { 版本: string; 下载地址: string | null; 渠道: string; 强制: boolean };

const 平台更新模式 = z.object({ version: 应用版本模式, downloadUrl: z.string().nullable(), forceUpdate: z.boolean() });
const 更新回答模式 = z.object({
  android: 平台更新模式.extend({ storeName: z.string() }),
  ios: 平台更新模式,
  harmony: 平台更新模式,
  electron: 平台更新模式,
});

const 渠道名: Record<Exclude<应用信息['平台'], 'web'>, (回答: z.infer<typeof 更新回答模式>) => string> = {
  android: ({ android }) => android.storeName,
  ios: () => 'App Store',
  harmony: () => '华为应用市场',
  electron: () => 翻译固定文案('官网'),
};

const 检查时限 = 8000;

/** 网页跟着网站更新；没有设更新服务的地址就不查。 */
export async function 检查应用更新(平台: 应用信息['平台'], 信号: AbortSignal): Promise<更新信息 | null> {
  const 远程地址前缀 = 环境变量.VORBEL_UPDATE_API_BASE_URL;
  if (平台 === 'web' || 远程地址前缀 === '') return null;
  const 响应 = await 安静调用(宽读(应用更新契约, 更新回答模式), {}, { 信号, 时限: 检查时限, 远程地址前缀 });
  if (响应.status !== 'success') throw new Error(翻译固定文案('检查更新失败，请稍后重试。'));
  const 回答 = 响应.data;
  const { version, downloadUrl, forceUpdate } = 回答[平台];
  return { 版本: version, 下载地址: downloadUrl, 渠道: 渠道名[平台](回答), 强制: forceUpdate };
}

const VorbelUpdate = registerPlugin<{ openUpdateUrl(选项: { url: string }): Promise<void> }>('VorbelUpdate');

export async function 前往更新地址(地址: string): Promise<void> {
  const url = z.url({ protocol: /^https$/ }).parse(地址);
  const { electronAPI } = globalThis as { electronAPI?: { 打开更新地址(地址: string): unknown } };
  if (electronAPI) await electronAPI.打开更新地址(url);
  else if (获得平台() === 'android' && 有插件('VorbelUpdate')) await VorbelUpdate.openUpdateUrl({ url });
  else if (在手机上()) await (await import('@capacitor/browser')).Browser.open({ url });
  else location.assign(url);
}
