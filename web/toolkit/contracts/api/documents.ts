import * as z from 'zod';
import { JSON对象模式 } from '../envelope';
import { 定契约, 宽读, 应用前缀 } from './contract';

export const 业务集合组 = [
  'diet_records',
  'events',
  'meal_photos',
  'user_assets',
  'user_chat_conversations',
  'user_feedback',
  'user_menstrual_cycles',
  'user_profiles',
  'user_protocols',
  'user_weekly_reports',
] as const;

const 标量 = z.union([z.string(), z.number(), z.boolean(), z.null()]);

export const 筛选条件 = z.union([标量, z.object({ operator: z.literal('in'), values: z.array(标量) })]);
export type 筛选条件 = z.infer<typeof 筛选条件>;

/** `data` 的值也可以是增量 {operator: 'increment', amount}；它是普通的 JSON 对象，更新时按样子认出。 */
export const 文档请求 = z.object({
  operation: z.enum(['get', 'add', 'set', 'update', 'remove']),
  collection: z.enum(业务集合组),
  documentId: z.string().optional(),
  filters: z.record(z.string(), 筛选条件).default({}),
  orderBy: z.object({ field: z.string(), direction: z.enum(['asc', 'desc']) }).optional(),
  limit: z.int().min(1).max(1000).default(100),
  skip: z.int().min(0).default(0),
  data: JSON对象模式.optional(),
  includeUsedUp: z.boolean().optional(),
});
export type 文档请求 = z.infer<typeof 文档请求>;

export const 文档结果 = z.object({
  data: z.array(JSON对象模式),
  id: z.string().optional(),
  updated: z.number().optional(),
  deleted: z.number().optional(),
});
export type 文档结果 = z.infer<typeof 文档结果>;

export const 文档契约 = 定契约({
  路径: `${应用前缀}database`,
  正文: 文档请求,
  失败: ['请求无效'],
  成功: 文档结果,
});

/** 写入只看成没成、改到了几份。 */
export const 文档写入契约 = 宽读(文档契约, z.looseObject({ updated: z.number().optional() }));
