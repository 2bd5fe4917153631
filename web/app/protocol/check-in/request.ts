import * as z from 'zod';
import { 打卡契约 } from '../../../toolkit/contracts/api/check-ins';
import { type 回答, 宽读, type 正文 } from '../../../toolkit/contracts/api/contract';
import { type 记录值, 记录值模式 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';

type 去掉时间<T> = T extends unknown ? Omit<T, 'savedAt'> : never;
/** 面板填好的内容；送出时才盖上时间。 */
export type 新记录 = 去掉时间<记录值>;

/** 旧的回答里，没有记录是 null。 */
export const 打卡接口 = 宽读(打卡契约, z.object({ completed: z.boolean(), value: 记录值模式.nullish() }));

export const 打卡请求体 = (
  documentId: string,
  itemId: string,
  completed: boolean,
  值?: 新记录,
): 正文<typeof 打卡契约> => ({
  documentId,
  itemId,
  completed,
  ...(completed && 值 && { value: { ...值, savedAt: Date.now() } }),
});

/** 服务为这一项存着的记录。 */
export const 取出记录值 = ({ value }: 回答<typeof 打卡接口>): 记录值 | undefined => value ?? undefined;

export const 记录需要联网 = (): string =>
  双语('现在没有网络，联网后再记录', 'You are offline. Record this once you are back online.');
