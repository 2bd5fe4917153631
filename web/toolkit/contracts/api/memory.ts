/*
 * Contracts for adding, counting, listing, emphasising and deleting memories. Reading and deleting
 * may be asked again, while adding and emphasising are marked to be done once, since a repeat
 * would change the stored data a second time.
 */
import * as z from 'zod';
import { 限长文本 } from '../limited-text';
import { 模型文字 } from '../model-text';
import { 定远端契约 } from './contract';

/**
 * Content is trimmed before its minimum is checked, so spaces alone are refused.
 */
export const 添加记忆契约 = 定远端契约('memory/add', {
  正文: z.object({
    content: 限长文本(2000, z.string().trim()).min(1),
    category: 限长文本(50).min(1),
    categoryV2: 限长文本(50).min(1).optional(),
    source: 限长文本(50).min(1),
  }),
  成功: z.object({}),
  办一次: true,
});

export const 记忆数契约 = 定远端契约('memory/count', {
  正文: z.object({}),
  成功: z.object({ count: z.int() }),
  可重问: true,
});

/**
 * A row needs just `_id` and `content`; without `weight` it reads as 1, and without `categoryV2`
 * that field stays undefined.
 */
export const 记忆列表契约 = 定远端契约('memory/list', {
  正文: z.object({}),
  成功: z.object({
    memories: z.array(
      z.object({
        _id: z.string(),
        content: 模型文字,
        category: z.string().default(''),
        categoryV2: z.string().optional(),
        source: z.string().default(''),
        weight: z.number().default(1),
        createdAt: z.string().default(''),
        updatedAt: z.string().default(''),
      }),
    ),
  }),
  可重问: true,
});

/** 分量加一。 */
export const 重点记住契约 = 定远端契约('memory/emphasize', {
  正文: z.object({ id: 限长文本(100).min(1) }),
  失败: ['记忆不存在'],
  成功: z.object({}),
  办一次: true,
});

/** 已经没有的再删一次也算成功。 */
export const 删除记忆契约 = 定远端契约('memory/delete', {
  正文: z.object({ id: 限长文本(100).min(1) }),
  成功: z.object({}),
  可重问: true,
});
