/*
 * Defines how plan items are ticked: one at a time through 打卡契约, or as a batch of changes through
 * 合并打卡契约. Both send the wanted `completed` value rather than a request to flip it.
 */
import * as z from 'zod';
import { 业务日期Schema } from '../business-date';
import { 编号文本, 限长文本 } from '../limited-text';
import { 记录值模式 } from '../plan-document';
import { 整个 } from '../reading';
import { 定契约, 定远端契约, 应用前缀 } from './contract';

export const 打卡契约 = 定契约({
  路径: `${应用前缀}protocol/toggle`,
  正文: z.object({
    documentId: 编号文本,
    itemId: 编号文本,
    completed: z.boolean(),
    value: 记录值模式.optional(),
  }),
  失败: ['协议不存在', '协议项目不存在', '未来日期不可打卡'],
  成功: z.object({ completed: z.boolean(), value: 整个(记录值模式).optional() }),
  可重问: true,
  办一次: true,
  // Leaves out `completed` and `value`, so ticking and unticking item `a` of document `p1` both
  // give `p1 a` and count as changes to the same thing.
  同一样: ({ documentId, itemId }: { documentId: string; itemId: string }) => `${documentId} ${itemId}`,
});

/**
 * Each change has its own `operationId`, and the answer sorts those ids into applied and
 * discarded.
 */
export const 合并打卡契约 = 定远端契约('protocol/merge-checkins', {
  正文: z.object({
    documentId: 编号文本,
    operationId: 编号文本.optional(),
    baseVersion: z.number(),
    changes: z
      .array(
        z.object({
          operationId: 限长文本(100).min(1),
          itemId: 编号文本,
          businessDate: 业务日期Schema,
          baseCompleted: z.boolean(),
          completed: z.boolean(),
        }),
      )
      .max(1000),
  }),
  失败: ['协议不存在'],
  成功: z.object({
    appliedOperationIds: z.array(z.string()),
    discardedOperations: z.array(z.object({ operationId: z.string() })),
  }),
  办一次: true,
});
