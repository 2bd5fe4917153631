/*
 * Describes announcements as they are saved, managed and read in the app, and picks the language
 * to show. The save request is strict and refuses unknown keys, while the answers are plain
 * objects that drop them. Several schemas extend others, so a field added to a list schema also
 * reaches its detail.
 */
import * as z from 'zod';
import { 限长文本 } from './limited-text';
import { 或无 } from './reading';

export const 公告标题中文上限 = 50;
export const 公告正文中文上限 = 500;
export const 公告标题英文上限 = 100;
export const 公告正文英文上限 = 1000;

export const 公告状态模式 = z.enum(['draft', 'published', 'revoked']);
const 公告受众模式 = z.enum(['all', 'selected']);
export const 公告阅读筛选模式 = z.enum(['all', 'read', 'unread']);

/**
 * offset: true accepts a time with an offset such as +08:00 as well as one ending in Z.
 */
const 时间 = z.iso.datetime({ offset: true });
const 人数 = z.int().min(0);

const 公告文案模式 = z.strictObject({
  titleZh: 限长文本(公告标题中文上限),
  bodyZh: 限长文本(公告正文中文上限),
  titleEn: 限长文本(公告标题英文上限),
  bodyEn: 限长文本(公告正文英文上限),
});

/** 新公告的 id 是 null。 */
export const 公告保存请求模式 = z.strictObject({
  id: z.string().min(1).nullable(),
  copy: 公告文案模式,
  audience: 公告受众模式,
  userIds: z.array(z.string().min(1)).max(5000).optional(),
});

export const 公告列表项模式 = z.object({
  id: z.string(),
  titleZh: z.string(),
  titleEn: z.string(),
  status: 公告状态模式,
  audience: 公告受众模式,
  createdAt: 时间,
  updatedAt: 时间,
  publishedAt: 时间.nullable(),
  targetCount: 人数,
  readCount: 人数,
  unreadCount: 人数,
});

export const 公告详情模式 = 公告列表项模式.extend({
  bodyZh: z.string(),
  bodyEn: z.string(),
  revokedAt: 时间.nullable(),
  expectedCount: 人数,
});

/**
 * A missing phone gets the default, so a user without a number still reads.
 */
export const 公告候选用户模式 = z.object({
  userId: z.string(),
  nickname: 或无,
  phone: z.string().default(''),
});

export const 公告收件人模式 = 公告候选用户模式.extend({ readAt: 时间.nullable() });

/**
 * publishedAt cannot be null here, unlike in 公告列表项模式.
 */
export const 应用公告列表项模式 = z.object({
  id: z.string(),
  titleZh: z.string(),
  titleEn: z.string(),
  summaryZh: z.string(),
  summaryEn: z.string(),
  publishedAt: 时间,
  readAt: 时间.nullable(),
});

export const 应用公告详情模式 = 应用公告列表项模式
  .omit({ summaryZh: true, summaryEn: true })
  .extend({ bodyZh: z.string(), bodyEn: z.string() });

/** 各操作的 "fail" 答复只会是这些原文。 */
export const 公告保存错误模式 = z.enum([
  '公告不存在',
  '中文标题不能为空',
  '中文正文不能为空',
  '已发布的公告不能修改发送范围',
  '部分用户不存在',
]);
/**
 * One set serves both operations, whose rules mirror each other: deletion is for drafts only, and
 * revoking is refused for drafts.
 */
export const 公告删除撤回错误模式 = z.enum(['公告不存在', '只有草稿可以删除', '草稿不能撤回']);
/**
 * Having no chosen users is a refusal of publishing, not of saving, where userIds may be left out.
 */
export const 公告发布错误模式 = z.enum(['公告不存在', '中文标题不能为空', '中文正文不能为空', '指定用户不能为空']);

export type 公告状态 = z.infer<typeof 公告状态模式>;
export type 公告受众 = z.infer<typeof 公告受众模式>;
export type 公告阅读筛选 = z.infer<typeof 公告阅读筛选模式>;
export type 公告文案 = z.infer<typeof 公告文案模式>;
export type 公告列表项 = z.infer<typeof 公告列表项模式>;
export type 公告详情 = z.infer<typeof 公告详情模式>;
export type 公告候选用户 = z.infer<typeof 公告候选用户模式>;
export type 公告收件人 = z.infer<typeof 公告收件人模式>;
export type 应用公告列表项 = z.infer<typeof 应用公告列表项模式>;
export type 应用公告详情 = z.infer<typeof 应用公告详情模式>;

/** 英文可以不填，没有时用中文。 */
export function 选择公告文案(中文: string, 英文: string, 要英文: boolean): string {
  // Trimming only decides the choice; the English text itself is returned with its spaces.
  return 要英文 && 英文.trim() ? 英文 : 中文;
}
