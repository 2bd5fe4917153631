import * as z from 'zod';
import { 限长文本 } from '../limited-text';
import { 定契约, 应用前缀 } from './contract';

export const 确认动作契约 = 定契约({
  路径: `${应用前缀}chat-action/confirm`,
  正文: z.object({ pendingId: 限长文本(100).min(1) }),
  失败: ['操作不存在或已过期'],
  成功: z.object({
    description: z.string(),
    result: z.string(),
    items: z.array(z.object({ description: z.string(), ok: z.boolean(), message: z.string() })),
  }),
});

export const 取消动作契约 = 定契约({
  路径: `${应用前缀}chat-action/cancel`,
  正文: z.object({ pendingId: 限长文本(100).min(1) }),
  失败: ['操作不存在或已过期'],
  成功: z.object({ description: z.string() }),
});

export const 撤销动作契约 = 定契约({
  路径: `${应用前缀}chat-action/undo`,
  正文: z.object({ operationId: 限长文本(100).min(1) }),
  失败: ['操作不存在或已过期'],
  成功: z.object({ description: z.string() }),
});
