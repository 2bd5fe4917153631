/*
 * Re-exports 读出契约们 and gives a zod schema's internal definition a loose type, so nested schemas
 * can be reached.
 */
import type * as z from 'zod';

export { 读出契约们 } from '../dev/remote/control/contracts';

type 定义 = { type: string; shape?: object; options?: 模式[]; entries?: object; values?: unknown[] } & Partial<
  Record<'element' | 'innerType' | 'in' | 'keyType' | 'valueType', 模式>
>;
export type 模式 = z.core.$ZodType;

/** 看得见里面的模式。 */
export const 拆开模式 = (模式: 模式) => 模式._zod.def as unknown as 定义;
