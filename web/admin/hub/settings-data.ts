/*
 * Gives the settings cards typed reads and writes over the app-settings contracts. A read brings
 * all platforms or languages at once, while a save sends one entry under its own key.
 */
import {
  使用说明契约,
  保存使用说明契约,
  保存应用更新契约,
  应用更新契约,
} from '../../toolkit/contracts/api/app-settings';
import type { 回答, 正文 } from '../../toolkit/contracts/api/contract';
import { 调用 } from '../../toolkit/request/call';

/**
 * One type serves every platform, so storeName is optional for those without it.
 */
export type 更新渠道 = 回答<typeof 应用更新契约>['ios'] & { storeName?: string | undefined };
export type 更新平台 = keyof 回答<typeof 应用更新契约>;
export type 说明书语言 = keyof 回答<typeof 使用说明契约>;
export type 说明书 = 回答<typeof 使用说明契约>[说明书语言];

export const 读取更新设置 = (信号: AbortSignal): Promise<Record<更新平台, 更新渠道>> =>
  调用(应用更新契约, {}, { 信号 });

/**
 * A computed key of a union type loses its exact name for the compiler, hence the cast.
 */
export const 保存更新设置 = (平台: 更新平台, 渠道: 更新渠道) =>
  调用(保存应用更新契约, { [平台]: 渠道 } as 正文<typeof 保存应用更新契约>);

export const 读取说明书设置 = (信号: AbortSignal) => 调用(使用说明契约, {}, { 信号 });

export const 保存说明书设置 = (语言: 说明书语言, 内容: 说明书) => 调用(保存使用说明契约, { [语言]: 内容 });
