/*
 * Describes a user's skincare and supplement items and the contracts that read them from photos.
 * The fields a photo or form can supply make a base schema; the stored item extends it with id,
 * status and version, and the recognition answer extends it with looser defaults and the saved
 * image. Reading an ingredient list keeps no photo and may be asked again, while recognising a
 * product stores one and is marked to be done once.
 */
import * as z from 'zod';
import { 语言模式 } from '../language';
import { 模型文字 } from '../model-text';
import { 可缺 } from '../plan-document';
import { 整个, 要紧 } from '../reading';
import { 定远端契约 } from './contract';
import { 上传编号, 照片太多了 } from './files';

const 装备类型模式 = z.enum(['skincare', 'supplement']);
export type 装备类型 = z.infer<typeof 装备类型模式>;
export type 使用阶段 = 'new' | 'ongoing';

/**
 * Null and missing both become '', so later code meets one kind of empty text.
 */
const 可空的文字 = 模型文字.nullish().transform((值) => 值 ?? '');
/** 漏了一样，搭配和孕期的提醒也就漏了：读不全就当还没有成分表。 */
const 成分们 = 整个(z.array(z.string()));

/** 照片里认得出、表单里改得了的那些。 */
const 装备资料模式 = z.object({
  type: 装备类型模式,
  name: 模型文字,
  brand: 可空的文字,
  role: 可空的文字,
  instructions: 可空的文字,
  ingredients: 成分们.default([]),
});
export type 装备资料 = z.infer<typeof 装备资料模式>;

/**
 * Missing and unknown differ here: an item without `status` reads as `active`, but a value outside
 * the list is an error.
 */
export const 装备模式 = 装备资料模式.extend({
  id: z.string(),
  usedToday: z.boolean().default(false),
  /** 不认得的状态，不能当作还在用。 */
  status: z.enum(['active', 'recognizing', 'pending', 'failed', 'used_up', 'deleted'], 要紧).default('active'),
  version: z.int().default(1),
  imageUrl: 可缺(z.string()),
  updatedAt: 可缺(z.number()),
  prohibitedToday: 可缺(z.boolean()),
  usage: 可缺(z.enum(['new', 'ongoing'])),
  usedUpAt: 可缺(z.number()),
  /** 服务记的，不写回去。 */
  createdAt: 可缺(z.number()),
});
export type 装备 = z.infer<typeof 装备模式>;

/** `user_assets` 的文档，每个用户一份。 */
export const 装备文档模式 = z.object({
  _id: z.string(),
  assets: z.array(装备模式),
  createdAt: 可缺(z.number()),
  updatedAt: 可缺(z.number()),
});
export type 装备文档 = z.infer<typeof 装备文档模式>;

export const 没认出产品 = '没有识别出有效的产品名称和品牌';

/** 认产品的正面；认出来了才存下照片。 */
export const 装备识别契约 = 定远端契约('asset/analyze', {
  交给AI: 'asset',
  正文: z.object({ locale: 语言模式, operationId: 上传编号 }),
  文件: ['files'],
  失败: ['请选择一张图片', '只支持 JPEG、PNG 或 WebP 图片', 照片太多了, 没认出产品],
  /** 没认出来的几样，人在表单里填。 */
  成功: 装备资料模式.extend({
    type: 装备类型模式.default('skincare'),
    name: 模型文字.default(''),
    image: z.object({ id: z.string(), url: z.string() }),
  }),
  办一次: true,
});

/** 读成分表，不存照片；什么也没读到就是空的。 */
export const 成分表识别契约 = 定远端契约('asset/analyze-ingredients', {
  交给AI: 'asset',
  正文: z.object({ locale: 语言模式 }),
  文件: ['files'],
  失败: ['请选择一张图片', '只支持 JPEG、PNG 或 WebP 图片'],
  成功: z.object({ ingredients: 成分们.default([]) }),
  可重问: true,
});
