/*
 * Gives one generic interface for reading and writing documents in a fixed set of collections.
 * 文档请求 describes all five operations, with `operation` choosing among them, and 文档结果 answers them
 * all. 文档写入契约 is the same interface for writes, with a looser answer and a wider retry rule.
 */
import * as z from 'zod';
import { JSON对象模式 } from '../envelope';
import { 限长文本 } from '../limited-text';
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

const 标量 = z.union([限长文本(1000), z.number(), z.boolean(), z.null()]);

/**
 * Either a bare value or an `in` list of up to 1000 bare values; lists can't be nested, and an
 * empty one still parses.
 */
export const 筛选条件 = z.union([标量, z.object({ operator: z.literal('in'), values: z.array(标量).max(1000) })]);
export type 筛选条件 = z.infer<typeof 筛选条件>;

/**
 * 每份文档都答 `revision`。写入时 `filters: { revision }` 说的是照着哪一个改的，null 是“还没有这一份”；
 * 对不上就什么也不写，答 `updated: 0`。`data.revision` 是写成以后的修订，不给就由服务定。
 * `data` 的值也可以是增量 {operator: 'increment', amount}；它是普通的 JSON 对象，更新时按样子认出。
 */
export const 文档请求 = z.object({
  operation: z.enum(['get', 'add', 'set', 'update', 'remove']),
  collection: z.enum(业务集合组),
  documentId: 限长文本(500).optional(),
  filters: z
    .record(限长文本(100), 筛选条件)
    .refine((条件们) => Object.keys(条件们).length <= 50, '条件太多')
    .default({}),
  orderBy: z.object({ field: 限长文本(100), direction: z.enum(['asc', 'desc']) }).optional(),
  limit: z.int().min(1).max(1000).default(100),
  skip: z.int().min(0).default(0),
  data: JSON对象模式.optional(),
  includeUsedUp: z.boolean().optional(),
});
export type 文档请求 = z.infer<typeof 文档请求>;

/**
 * `data` is a required list even when one document is asked for; the other fields are optional
 * because they depend on the operation.
 */
export const 文档结果 = z.object({
  data: z.array(JSON对象模式),
  id: z.string().optional(),
  updated: z.number().optional(),
  deleted: z.number().optional(),
});
export type 文档结果 = z.infer<typeof 文档结果>;

/** `set` 写的总是同一份；带着操作编号或修订的写入，认得重复的服务只算一次。 */
const 再来一遍也一样 = ({ operation, data = {} }: z.input<typeof 文档请求>, 认得重复: boolean): boolean =>
  operation === 'get' || operation === 'set' || (认得重复 && ('operationId' in data || 'revision' in data));

export const 文档契约 = 定契约({
  路径: `${应用前缀}database`,
  正文: 文档请求,
  失败: ['请求无效'],
  成功: 文档结果,
  可重问: 再来一遍也一样,
});

/** 写入只看成没成、写的是哪一份；删除也不看删到了几份，所以可以再删一遍。 */
export const 文档写入契约 = {
  ...宽读(文档契约, z.looseObject({ id: z.string().optional(), updated: z.number().optional() })),
  // `remove` gives true at once. An `add` whose `data` has neither `operationId` nor `revision`
  // gives false, and with one of them the answer depends on 认得重复. A `revision` found only in
  // `filters` doesn't count.
  可重问: (正文: z.input<typeof 文档请求>, 认得重复: boolean) =>
    正文.operation === 'remove' || 再来一遍也一样(正文, 认得重复),
};
