/*
 * Defines the analysis shape handed to the page and builds it from an attribute card. 属性分析转分析视图
 * converts the card, sorting its actives into page categories, and 活性类型转排表格 narrows a category to
 * the few with a slot of their own, giving null for the rest.
 */
import * as z from 'zod';
import type { 冲突组模式, 属性分析, 活性 } from './attribute-card';
import { sha1 } from './sha1';

export const 分析步骤角色模式 = z.enum(['洁面', '卸妆', '水', '精华', '乳霜', '防晒', '功效', '封闭', '面膜', '其他']);
export const 活性类型模式 = z.enum(['酸类', '壬二酸', '维A类', '过氧化苯甲酰', '烟酰胺', '维C类', '其他活性']);
export const 酸种类模式 = z.enum(['水杨酸类', '果酸类', 'PHA', '杏仁酸', '乳酸', '其他酸']);

/** 产品文档带给页面的分析。 */
export const 装备分析Schema = z.object({
  version: z.literal(1),
  stepRole: 分析步骤角色模式,
  actives: z.array(
    z.object({
      type: 活性类型模式,
      ingredient: z.string(),
      concentration: z.string(),
      acidKind: 酸种类模式.optional(),
    }),
  ),
  hasActive: z.union([z.boolean(), z.literal('unknown')]),
  texture: z.string(),
  flags: z.array(z.string()),
  analyzedAt: z.number(),
});
export type 装备分析 = z.infer<typeof 装备分析Schema>;
export type 活性类型 = z.infer<typeof 活性类型模式>;

/** 名称、品牌和成分都没变，指纹就不变。 */
export const 装备内容指纹 = (名称: string, 品牌: string | null, 成分们: readonly string[]): string =>
  sha1(JSON.stringify([名称.trim(), 品牌?.trim() ?? '', 成分们.map((成分) => 成分.trim())])).slice(0, 16);

/**
 * Groups left out here (美白 and 无) fall through to the ingredient-name test in 取活性类型.
 */
const 各组类型: Partial<Record<z.infer<typeof 冲突组模式>, 活性类型>> = {
  去角质: '酸类',
  壬二酸: '壬二酸',
  维A: '维A类',
  过氧化苯甲酰: '过氧化苯甲酰',
  维C: '维C类',
};

const 取活性类型 = ({ 冲突组, 成分 }: 活性): 活性类型 =>
  各组类型[冲突组] ?? (/烟酰胺|niacinamide/i.test(成分) ? '烟酰胺' : '其他活性');

/**
 * An empty active list becomes false only when the ingredient list was usable and the product kind
 * is known; otherwise the answer is 'unknown', since nothing found is not proof of absence.
 */
export const 属性分析转分析视图 = (卡: 属性分析): 装备分析 => ({
  version: 1,
  stepRole: 卡.步骤,
  actives: 卡.活性.map((活性) => ({ type: 取活性类型(活性), ingredient: 活性.成分, concentration: 活性.浓度 })),
  hasActive: !卡.成分表可用 || 卡.护肤品 === '不确定' ? 'unknown' : 卡.活性.length > 0,
  texture: '',
  flags: 卡.风险,
  analyzedAt: 0,
});

const 排表格: Partial<Record<活性类型, '酸' | '壬二酸' | '烟酰胺'>> = {
  酸类: '酸',
  壬二酸: '壬二酸',
  烟酰胺: '烟酰胺',
};

export const 活性类型转排表格 = (类型: 活性类型): '酸' | '壬二酸' | '烟酰胺' | null => 排表格[类型] ?? null;
