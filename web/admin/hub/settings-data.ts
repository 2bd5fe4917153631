import * as z from 'zod';
import { API管理器 } from '../../toolkit/request/api-manager';

const 渠道模式 = z.object({
  version: z.string(),
  downloadUrl: z.string().nullable(),
  forceUpdate: z.boolean(),
  storeName: z.string().optional(),
});
const 更新模式 = z.object({ android: 渠道模式, ios: 渠道模式, harmony: 渠道模式, electron: 渠道模式 });

const 说明书模式 = z.object({ title: z.string(), url: z.string().nullable() });
const 各语言说明书模式 = z.object({ 'zh-CN': 说明书模式, 'en-US': 说明书模式 });

export type 更新渠道 = z.infer<typeof 渠道模式>;
export type 更新平台 = keyof z.infer<typeof 更新模式>;
export type 说明书 = z.infer<typeof 说明书模式>;
export type 说明书语言 = keyof z.infer<typeof 各语言说明书模式>;

const 路径 = '/api/project/vorbel/';

export const 读取更新设置 = async (信号: AbortSignal) =>
  更新模式.parse(await API管理器.请求postJson并处理错误(`${路径}app-update/get`, {}, { 信号 }));

export const 保存更新设置 = (平台: 更新平台, { storeName, ...其余 }: 更新渠道) =>
  API管理器.请求postJson并处理错误(`${路径}app-update/save`, {
    [平台]: storeName === undefined ? 其余 : { ...其余, storeName },
  });

export const 读取说明书设置 = async (信号: AbortSignal) =>
  各语言说明书模式.parse(await API管理器.请求postJson并处理错误(`${路径}app-manual/get`, {}, { 信号 }));

export const 保存说明书设置 = (语言: 说明书语言, 内容: 说明书) =>
  API管理器.请求postJson并处理错误(`${路径}app-manual/save`, { [语言]: 内容 });
