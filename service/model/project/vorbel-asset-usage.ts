/*
 * Checks a nullable stored value against two usage states; any other text throws.
 */
import * as z from 'zod';

/** 刚开始用，还是一直在用。 */
export const 装备在用状态Schema = z.enum(['new', 'ongoing']);
export type 装备在用状态 = z.infer<typeof 装备在用状态Schema>;

export const 解析装备在用列 = (值: string | null): 装备在用状态 | null => 装备在用状态Schema.nullable().parse(值);
