/*
 * Defines how a recognised food is read and the two contracts that return such foods. One takes a
 * sentence or a photo as a data address and stores nothing; the other takes an uploaded file and
 * also answers with the saved picture. Both read foods through the same item schema, which fills
 * in a missing id, name or calorie count, so a caller uses the exported check afterwards to see
 * whether an item is complete.
 */
import * as z from 'zod';
import { 语言模式 } from '../language';
import { 限长文本 } from '../limited-text';
import { 模型文字 } from '../model-text';
import { 定函数契约, 定远端契约 } from './contract';
import { 上传编号, 照片太多了 } from './files';

/** 每 100 克里的；不可能的就当不知道。 */
const 克数 = z.number().min(0).max(100).exactOptional();

/**
 * 认出的一样食物；`per100g` 为真时，热量和三大营养都是每 100 克的。
 * 没有名字、没有热量的也留着，人才知道少了一样：见 `可以确认`。
 */
const 食物项模式 = z.object({
  id: z.string().default(''),
  name: 模型文字.default(''),
  calories: z.number().default(Number.NaN),
  protein: 克数,
  fat: 克数,
  carbs: 克数,
  /** 说了却读不出的是 NaN：不当成没说，也不替人猜。 */
  estimatedGrams: z.union([z.number(), z.nan()]).exactOptional(),
  per100g: z.boolean().exactOptional(),
});
export type 食物项 = z.infer<typeof 食物项模式>;
/**
 * Missing calories were defaulted to NaN, so they fail here while a real 0 passes. `{ name:
 * 'rice', calories: 116 }` is still refused, because an absent `per100g` is not `true`.
 */
export const 可以确认 = ({ name, calories, per100g }: 食物项): boolean =>
  per100g === true && name.trim() !== '' && !Number.isNaN(calories);

const 共有 = {
  locale: 语言模式.optional(),
  operationId: 上传编号,
};
/** 10 MB 的照片写成数据地址。 */
const 照片最长 = 14_000_000;

/** 读一句话，或再认一次照片（JPEG 的数据地址）；什么也不存。 */
export const 食物服务契约 = 定函数契约({
  函数名: 'foodService',
  交给AI: 'food',
  正文: z.discriminatedUnion('action', [
    z.object({ action: z.literal('parse'), text: 限长文本(2000), ...共有 }),
    z.object({ action: z.literal('recognize'), img: 限长文本(照片最长), ...共有 }),
  ]),
  成功: z.object({
    success: z.boolean().optional(),
    foods: z.array(食物项模式).optional(),
    error: z.string().optional(),
    detail: z.string().optional(),
  }),
  时限: 60_000,
  /** 认一遍要付一遍的钱：认得编号的服务，再来等的还是那一次；别的不因为慢就再问。 */
  可重问: (_: object, 认得重复: boolean) => 认得重复 || '断了才问',
  办一次: true,
});

/** 存下照片并认它；没认出来，照片也已经存下。 */
export const 餐照识别契约 = 定远端契约('diet/analyze', {
  交给AI: 'food',
  正文: z.object({ locale: 语言模式, operationId: 上传编号 }),
  文件: ['files'],
  失败: ['请选择一张图片', '只支持 JPEG、PNG 或 WebP 图片', 照片太多了],
  成功: z.object({
    图片: z.object({ id: z.string(), url: z.string(), mimeType: z.string(), size: z.number() }),
    食物组: z.array(食物项模式).default([]),
    识别错误: z.string().nullish(),
  }),
  办一次: true,
});
