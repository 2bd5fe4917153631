/*
 * Describes what the companion has done or proposes in a chat, and the requests that settle it. A
 * proposal's pendingId is used to confirm or cancel, and a finished action's operationId to undo.
 */
import * as z from 'zod';
import { 限长文本 } from '../limited-text';
import { 模型文字 } from '../model-text';
import { 整个 } from '../reading';
import { 定契约, 应用前缀, 认得才重问 } from './contract';

/** 服务至少让人反悔、让人点头这么久，从做了、提了的那一刻算起。 */
export const 可撤销毫秒 = 60_000;
/**
 * Ten minutes to agree, against one minute to undo.
 */
export const 待确认毫秒 = 600_000;

/**
 * The default keeps a missing text from spoiling its surroundings: an item that succeeded still
 * reads as done without its message.
 */
const 说明 = 模型文字.default('');

/** 伙伴已经做了的事；`operationId` 可以是空的，那就撤销不了。 */
export const 已执行动作模式 = z.object({
  operationId: z.string().default(''),
  description: 模型文字,
  undoable: z.boolean().default(false),
});
export type 已执行动作 = z.infer<typeof 已执行动作模式>;

/** 伙伴提议、等用户点头的事。`lines` 说的是会改掉什么：没读全，就不能让人点头。 */
export const 待确认动作模式 = z.object({
  pendingId: 限长文本(100).min(1),
  kind: z.string().default(''),
  title: 模型文字,
  lines: 整个(z.array(模型文字)),
  confirmLabel: 模型文字,
  description: 说明,
});
export type 待确认动作 = z.infer<typeof 待确认动作模式>;

/** 确认、取消、撤销各只办一次。认得重复的服务，照样再来答的是那一次的结局；别的答“不存在”。 */
export const 确认动作契约 = 定契约({
  路径: `${应用前缀}chat-action/confirm`,
  正文: z.object({ pendingId: 限长文本(100).min(1) }),
  失败: ['操作不存在或已过期'],
  成功: z.object({
    description: 说明,
    result: 说明,
    /** 漏了一项没成的，就会说成全都办好了。 */
    items: 整个(z.array(z.object({ description: 说明, ok: z.boolean(), message: 说明 }))),
  }),
  可重问: 认得才重问,
  /** 重新安排计划要一两分钟。 */
  时限: 240_000,
});

export const 取消动作契约 = 定契约({
  路径: `${应用前缀}chat-action/cancel`,
  正文: z.object({ pendingId: 限长文本(100).min(1) }),
  失败: ['操作不存在或已过期'],
  成功: z.object({ description: 说明 }),
  可重问: 认得才重问,
});

/**
 * min(1) refuses the empty operationId of an action that cannot be undone.
 */
export const 撤销动作契约 = 定契约({
  路径: `${应用前缀}chat-action/undo`,
  正文: z.object({ operationId: 限长文本(100).min(1) }),
  失败: ['操作不存在或已过期'],
  成功: z.object({ description: 说明 }),
  可重问: 认得才重问,
});
