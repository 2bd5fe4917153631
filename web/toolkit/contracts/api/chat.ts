/*
 * Describes the calls and pushes that a chat turn goes through, with the zod schemas that read
 * them. A turn goes out through 聊天契约 under a `requestId`, and 聊天结果契约 asks for the outcome of that
 * same id, which may still be `running`. 跟随聊天进度契约 reports the steps and the partial text over a
 * push channel while a turn is going. 提取聊天记忆契约 is a separate call that works on a finished
 * transcript.
 */
import * as z from 'zod';
import { 语言模式 } from '../language';
import { 编号文本, 限长文本 } from '../limited-text';
import { 去掉写着的标记, 模型文字 } from '../model-text';
import { 整个, 要紧 } from '../reading';
import { 已执行动作模式, 待确认动作模式 } from './chat-actions';
import { 定函数契约, 定远端契约, 认得才重问 } from './contract';

export const 消息最长 = 2000;
/** 服务把一轮的结果至少留这么久。 */
export const 轮次保留毫秒 = 7_200_000;

/**
 * Both the accepted values and the size limit of `navigateTargets` come from this list: five names
 * now, so at most five entries.
 */
export const 可带路目标组 = ['diet_photo', 'profile', 'skin_test', 'gear', 'new_protocol'] as const;
export const 带路目标模式 = z.enum(可带路目标组);
export type 带路目标 = z.infer<typeof 带路目标模式>;

export const 语气接口值 = z.enum(['温柔', '毒舌']);
/**
 * Sets no minimum, so an empty `conversationId` passes; `requestId` adds `.min(1)` because a turn
 * can't be looked up without one.
 */
const 编号 = 限长文本(100);

export const 聊天回复结果模式 = z.object({
  /** “failed”是定局：同一个编号再问，还是这个结果。 */
  status: z.enum(['success', 'failed']),
  conversationId: z.string().default(''),
  attemptId: z.string().default(''),
  /** 一条一个气泡，都是纯文字。少了一条，剩下的也许就说反了；只办了事的没有话。 */
  messages: 整个(z.array(模型文字), 要紧).default([]),
  guideCard: 带路目标模式.optional(),
  actions: z.array(已执行动作模式).default([]),
  pendingActions: z.array(待确认动作模式).default([]),
  error: z.string().optional(),
});
export type 聊天回复结果 = z.infer<typeof 聊天回复结果模式>;

/** 页面走了，这一轮也要做完；同一个用户的同一个 `requestId` 只做一遍。 */
export const 聊天契约 = 定函数契约({
  函数名: 'chat',
  交给AI: 'chat',
  正文: z.object({
    /** 带路回来时是空的。 */
    message: 限长文本(消息最长),
    /** 空的就是还没有会话。 */
    conversationId: 编号,
    requestId: 编号.min(1),
    locale: 语言模式,
    tone: 语气接口值,
    navigateTargets: z.array(带路目标模式).max(可带路目标组.length),
    imageId: 编号.optional(),
    guideReturn: 带路目标模式.optional(),
  }),
  成功: 聊天回复结果模式,
  可重问: 认得才重问,
  时限: 180_000,
});

/**
 * The `status` values of the two branches must not overlap, since a discriminated union can't
 * choose between branches that share a value.
 */
export const 聊天结果契约 = 定函数契约({
  函数名: 'chatResult',
  正文: z.object({ requestId: 编号.min(1) }),
  /** “unknown”：服务手里没有这一轮。 */
  成功: z.discriminatedUnion('status', [聊天回复结果模式, z.object({ status: z.enum(['running', 'unknown']) })]),
  可重问: true,
});

/** 同一份文档、同一条末尾的，只整理一遍。 */
export const 提取聊天记忆契约 = 定函数契约({
  函数名: 'extractChatMemories',
  交给AI: 'memory',
  正文: z.object({
    transcript: 限长文本(50_000),
    conversationId: 编号文本,
    documentId: 编号文本,
    lastMessageId: 编号文本,
  }),
  成功: z.object({ success: z.literal(true), count: z.number() }),
  可重问: 认得才重问,
  时限: 60_000,
});

/**
 * A type only: 步骤模式 reads 种类 as any string, so code that branches on these names still needs a
 * case for the rest.
 */
export type 步骤种类 = '读档案' | '查计划' | '查饮食' | '查装备' | '查记忆' | '改数据' | '写回复';
/** 页面不认得的种类也收下。 */
const 步骤模式 = z.object({ 种类: z.string(), 状态: z.enum(['running', 'done', 'failed']).default('running') });
export type 聊天步骤 = z.infer<typeof 步骤模式>;

const 版本 = { 服务id: z.uuid(), revision: z.number() };
const 一轮 = { ...版本, 轮次id: z.string(), 开始时间: z.number(), 步骤: z.array(步骤模式).default([]) };
const 聊天进度状态模式 = z.discriminatedUnion('状态', [
  z.object({ 状态: z.literal('idle'), ...版本 }),
  z.object({ 状态: z.literal('running'), ...一轮, 正文: z.string().transform(去掉写着的标记).optional() }),
  z.object({ 状态: z.literal('done'), ...一轮, 结束时间: z.number(), 结局: z.string() }),
]);
export type 聊天进度状态 = z.infer<typeof 聊天进度状态模式>;
/**
 * `idle` has no 轮次id, 开始时间 or 步骤, so it is excluded here and those fields can be read without a
 * check.
 */
export type 轮次状态 = Exclude<聊天进度状态, { 状态: 'idle' }>;

const 进度 = z.object({ 进度: 聊天进度状态模式 });

/** 一条连接上只有一个 `服务id`，`revision` 只增不减；推送可能比回答先到。 */
export const 跟随聊天进度契约 = 定远端契约('chat/progress/watch', {
  正文: z.object({}),
  成功: 进度,
  推送: 进度,
});
