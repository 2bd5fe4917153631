/*
 * Holds the vocabulary and the card shape shared by the AI route and the ingredient list. Types
 * are inferred from the schemas, so runtime checks and compile-time types cannot drift apart.
 */
import * as z from 'zod';

export const 步骤模式 = z.enum(['卸妆', '洁面', '水', '精华', '功效', '乳霜', '封闭', '面膜', '防晒', '其他']);
/** 同组的不该叠在一起用。 */
export const 冲突组模式 = z.enum(['去角质', '维A', '过氧化苯甲酰', '维C', '壬二酸', '美白', '无']);
/**
 * 规整AI输出 drops a risk outside this set but keeps the others.
 */
export const 风险模式 = z.enum(['高位酒精', '香精', '精油', '物理磨砂']);
export const 作用模式 = z.enum(['去角质', '祛痘', '抗老', '美白', '抗氧化', '其他']);
export const 强度模式 = z.enum(['低', '中', '高']);
export const 时段模式 = z.enum(['只晚', '早晚都行', '只早']);
export const 孕期模式 = z.enum(['可以', '避开', '不确定']);
export const 护肤品模式 = z.enum(['是', '外用药', '否', '不确定']);

/**
 * These arrays expose the enum values in declaration order.
 */
export const 步骤组 = 步骤模式.options;
export const 冲突组组 = 冲突组模式.options;
export const 风险组 = 风险模式.options;
export const 作用组 = 作用模式.options;

export type 风险 = z.infer<typeof 风险模式>;

/**
 * Marks a missing percentage on both routes, so it must not be mistaken for a number.
 */
export const 未标浓度 = '未标';

/**
 * 来源 records which route supplied the entry: 名单识别 writes 名单 and 规整AI输出 writes AI.
 */
export const 活性Schema = z.object({
  成分: z.string(),
  浓度: z.string(),
  作用: 作用模式,
  冲突组: 冲突组模式,
  强度: 强度模式,
  时段: 时段模式,
  孕期: 孕期模式,
  来源: z.enum(['名单', 'AI']),
});
export type 活性 = z.infer<typeof 活性Schema>;

/** 一件产品的属性卡：是什么、放在哪一步、有哪些活性成分和风险。 */
export const 属性分析Schema = z.object({
  护肤品: 护肤品模式,
  非护肤用途: z.string().optional(),
  步骤: 步骤模式,
  洗掉型: z.boolean(),
  成分表可用: z.boolean(),
  活性: z.array(活性Schema),
  风险: z.array(风险模式),
  纯精油: z.boolean().optional(),
  精油拿不准: z.boolean().optional(),
  柑橘精油: z.boolean().optional(),
});
export type 属性分析 = z.infer<typeof 属性分析Schema>;

/** 规则眼里的一件产品。 */
export type 待分析产品 = { role: string; ingredients: readonly string[]; name: string; brand: string | null };
