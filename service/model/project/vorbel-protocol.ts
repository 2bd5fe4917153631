/*
 * Restricts protocol values to two actions and three times of day.
 */
import * as z from 'zod';

export const 协议装备动作模式 = z.enum(['建议使用', '今日禁用']);
export const 协议时段模式 = z.enum(['早', '晚', '全天']);
