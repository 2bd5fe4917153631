import * as z from 'zod';
import { 限长文本 } from '../limited-text';
import { 定契约, 应用前缀 } from './contract';

/** 伙伴已经做了的事；`operationId` 可以是空的，那就撤销不了。 */
export const 已执行动作模式 = z.object({ operationId: z.string(), description: z.string(), undoable: z.boolean() });
export type 已执行动作 = z.infer<typeof 已执行动作模式>;

/** 伙伴提议、等用户点头的事。 */
export const 待确认动作模式 = z.object({
  pendingId: 限长文本(100).min(1),
  kind: z.string(),
  title: z.string(),
  lines: z.array(z.string()),
  confirmLabel: z.string(),
  description: z.string(),
});
export type 待确认动作 = z.infer<typeof 待确认动作模式>;

/** 确认、取消、撤销各只办一次：照样再来，答的是那一次的结局。 */
export const 确认动作契约 = 定契约({
  路径: `${应用前缀}chat-action/confirm`,
  正文: z.object({ pendingId: 限长文本(100).min(1) }),
  失败: ['操作不存在或已过期'],
  成功: z.object({
    description: z.string(),
    result: z.string(),
    items: z.array(z.object({ description: z.string(), ok: z.boolean(), message: z.string() })),
  }),
  可重问: true,
  /** 重新安排计划要一两分钟。 */
  时限: 240_000,
});

export const 取消动作契约 = 定契约({
  路径: `${应用前缀}chat-action/cancel`,
  正文: z.object({ pendingId: 限长文本(100).min(1) }),
  失败: ['操作不存在或已过期'],
  成功: z.object({ description: z.string() }),
  可重问: true,
});

export const 撤销动作契约 = 定契约({
  路径: `${应用前缀}chat-action/undo`,
  正文: z.object({ operationId: 限长文本(100).min(1) }),
  失败: ['操作不存在或已过期'],
  成功: z.object({ description: z.string() }),
  可重问: true,
});
