import { Capacitor } from '@capacitor/core';
import * as z from 'zod';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { type 记录值, 记录值模式 } from '../../../toolkit/contracts/plan-document';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 双语 } from '../../../toolkit/texts/pair';

type 去掉时间<T> = T extends unknown ? Omit<T, 'savedAt'> : never;
/** 面板填好的内容；送出时才盖上时间。 */
export type 新记录 = 去掉时间<记录值>;

export const 打卡路径 = '/api/project/vorbel/protocol/toggle';

/** 信号差的地方请求会一直悬着：勾既没存下也没排队，正在保存的面板也关不掉。 */
export const 限时 = () => ({ 信号: AbortSignal.timeout(20_000) });

export const 打卡请求体 = (documentId: string, itemId: string, completed: boolean, 值?: 新记录): JSON对象 => ({
  documentId,
  itemId,
  completed,
  ...(completed && 值 && { value: { ...值, savedAt: Date.now() } }),
});

const 回答模式 = z.looseObject({ completed: z.boolean(), value: 记录值模式.nullish() });

/** 服务为这一项存着的记录。 */
export const 取出记录值 = (回答: unknown): 记录值 | undefined => 回答模式.parse(回答).value ?? undefined;

/** 浏览器里没有“离线”：请求照样送，失败就是失败。 */
export const 手机离线中 = (离线模式: boolean): boolean =>
  Capacitor.isNativePlatform() && (离线模式 || 当前网络不可用());

export const 记录需要联网 = (): string =>
  双语('现在没有网络，联网后再记录', 'You are offline. Record this once you are back online.');
