import * as z from 'zod';
import { 来源选项们, 账号偏好模式 } from '../../../web/toolkit/contracts/account';
import { 当前政策版本 } from '../../../web/toolkit/contracts/identity';
import { 语言模式 } from '../../../web/toolkit/contracts/language';

/** 账号上的选择、看过的提示和注册时的回答；页面和服务说的是同样的记录。 */

/** 没给的不动；`aiConsent` 给空的是收回同意；`fillOnly` 只填账号上还空着的。 */
export const 偏好修改Schema = z.strictObject({
  soundEnabled: z.boolean().optional(),
  hapticsEnabled: z.boolean().optional(),
  optionalAnalyticsEnabled: z.boolean().optional(),
  aiConsent: 账号偏好模式.shape.aiConsent.optional(),
  fillOnly: z.boolean().optional(),
});
export type 偏好修改 = z.infer<typeof 偏好修改Schema>;

export const 旧教程标识Schema = z.enum([
  'home',
  'diet',
  'memory',
  'protocol',
  'blindbox-unbox',
  'blindbox-cabinet',
  'blindbox-makeup',
  'collection-honest',
  'diet-meals',
  'protocol-draft',
]);

export const 教程标识Schema = z.enum([
  ...旧教程标识Schema.options,
  'practice-chat',
  'practice-voice',
  'practice-gear',
  'practice-gear-result',
  'practice-gear-used',
  'practice-cabinet',
  'first-guide',
  'first-guide-stage-active',
  'first-guide-stage-draft-seen',
  'first-guide-stage-done',
  'diet-teaching-invited',
  'diet-teaching-started',
  'diet-teaching-done',
  'gift-box-bubble',
  'gift-box-cutscene',
]);
export type 教程标识 = z.infer<typeof 教程标识Schema>;

/** 旧版本的应用遇到不认识的标识会出错。 */
export const 只留旧教程标识 = (标识们: readonly 教程标识[]) =>
  旧教程标识Schema.options.filter((标识) => 标识们.includes(标识));

export const 已看集合名Schema = z.enum(['journeyHidden']);
export const 已看集合Schema = z.object({ journeyHidden: z.array(z.string()) });
export type 已看集合 = z.infer<typeof 已看集合Schema>;
export const 已看集合上传Schema = z.strictObject({
  journeyHidden: z.array(z.string().min(1).max(120)).max(50).optional(),
});
export type 已看集合上传 = z.infer<typeof 已看集合上传Schema>;

export const 来源答案键Schema = z.enum(来源选项们);
export const 店面国家Schema = z
  .string()
  .trim()
  .regex(/^[a-z]{3}$/i)
  .toUpperCase();
export const 其他原文最大长度 = 200;

export const 提交来源答案入参Schema = z.object({
  option: 来源答案键Schema,
  otherText: z.string().max(其他原文最大长度).optional(),
  language: 语言模式,
  storeCountry: 店面国家Schema.optional(),
});
export type 来源答案 = z.infer<typeof 提交来源答案入参Schema>;

export const 政策版本需要重新同意 = (版本: string | null): boolean => 版本 !== 当前政策版本;
