/*
 * Builds the body for a check-in request, and the text shown when a log cannot be sent offline.
 */
import type { 记录值 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';

/**
 * The conditional runs Omit on each union member separately, so their differing fields survive.
 */
type 去掉时间<T> = T extends unknown ? Omit<T, 'savedAt'> : never;
/** 面板填好的内容；送出时才盖上时间。 */
export type 新记录 = 去掉时间<记录值>;

/**
 * A cancel drops 值 even when one is passed.
 */
export const 打卡请求体 = (
  documentId: string,
  itemId: string,
  completed: boolean,
  值?: 新记录,
): { documentId: string; itemId: string; completed: boolean; value?: 记录值 } => ({
  documentId,
  itemId,
  completed,
  ...(completed && 值 && { value: { ...值, savedAt: Date.now() } }),
});

export const 记录需要联网 = (): string =>
  双语('现在没有网络，联网后再记录', 'You are offline. Record this once you are back online.');
