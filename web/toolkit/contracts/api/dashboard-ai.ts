/*
 * Defines the admin calls for AI usage, recorded conversations, memory lock timings and vector
 * backfill. The usage and conversation calls go from wide to narrow: daily totals, then users,
 * then one user's turns or sessions, then a single turn or session by id. Everything is built with
 * 定后台契约, so a body naming a user gets the stricter retry rule from there, and only the backfill
 * calls replace that rule.
 */
import * as z from 'zod';
import { 或无 } from '../reading';
import type { 回答 } from './contract';
import { 也许空, 分页, 区间, 区间无效, 定后台契约, 或空表, 搜索词, 方向模式, 查看记录模式 } from './dashboard';

/** AI 用这个工具交出回复，参数是 {reply}。 */
export const 回复工具名 = 'submit_reply';

const 数 = z.number();
const 文 = z.string();
const 是否 = z.boolean();

/**
 * Spread into both the daily total and each user row, so a field added here becomes required in
 * both answers. `cacheHitRate` may be null but must be present.
 */
const 用量 = {
  turns: 数,
  cacheHitRate: 数.nullable(),
  estimatedCostCny: 数,
  turnTimeouts: 数,
  outputBlocked: 数,
  compressAttempts: 数,
  compressSuccess: 数,
  compressTimeout: 数,
  compressFailed: 数,
};

/**
 * The days carry four fields rather than the full 用量, so cost and compression counts exist for the
 * whole range only.
 */
export const AI每日契约 = 定后台契约('ai/daily', {
  正文: 区间,
  失败: 区间无效,
  成功: z.object({
    total: z.object({ ...用量, activeUsers: 数, avgRequestMs: 数.nullable() }),
    days: z.array(z.object({ date: 文, avgRequestMs: 数.nullable(), turnTimeouts: 数, outputBlocked: 数 })),
  }),
});
export type AI每日汇总 = 回答<typeof AI每日契约>;

// biome-ignore format: 清单按行读
export const AI排序字段 = z.enum([
  'turns', 'inputTokens', 'outputTokens', 'cacheHitRate', 'estimatedCostCny', 'turnTimeouts', 'outputBlocked',
  'compressAttempts',
]);

const AI用户行模式 = z.object({
  ...用量,
  inputTokens: 数,
  outputTokens: 数,
  userId: 文,
  nickname: 也许空,
  phone: 也许空,
  experienceImprovementEnabled: 是否,
});
export type AI用户行 = z.infer<typeof AI用户行模式>;

/**
 * `sortBy` falls back to `turns`, but `sortOrder` has no default and must be sent.
 */
export const AI用户契约 = 定后台契约('ai/users', {
  正文: 区间.extend({ ...分页, sortBy: AI排序字段.default('turns'), sortOrder: 方向模式, search: 搜索词.optional() }),
  失败: 区间无效,
  成功: z.object({ items: z.array(AI用户行模式), total: 数 }),
});

const 结束方式模式 = z.enum(['完成', '中断', '异常', '拦截', '未结束']);
export type 结束方式 = z.infer<typeof 结束方式模式>;

/**
 * An absent `userMessagePreview` reads as an empty string, but null is refused, because a zod
 * default only replaces undefined.
 */
const 轮次摘要模式 = z.object({
  eventGroupId: 文,
  startedAt: 文,
  endKind: 结束方式模式,
  userMessagePreview: 也许空,
  modelRequests: 数,
  inputTokens: 数,
  outputTokens: 数,
  durationMs: 数,
  hasCompression: 是否,
});
export type AI轮次摘要 = z.infer<typeof 轮次摘要模式>;

/**
 * `contentVisible` and `truncated` stand apart from the list, so an empty or short `turns` has to
 * be read together with them.
 */
export const AI轮次列表契约 = 定后台契约('ai/turns', {
  正文: 区间.extend({ userId: 文 }),
  失败: 区间无效,
  成功: z.object({ contentVisible: 是否, truncated: 是否, turns: z.array(轮次摘要模式) }),
});
export type AI轮次列表 = 回答<typeof AI轮次列表契约>;

/**
 * `content` may be null, but the key has to be there. A missing `toolCalls` reads as an empty list
 * and a missing `inactiveBranchCount` as 0, so readers need no check for either.
 */
const 消息模式 = z.object({
  role: z.enum(['user', 'assistant', 'system', 'tool']),
  content: 文.nullable(),
  createdAt: 文,
  contentTruncated: 是否,
  contentLength: 数,
  isCompressionSummary: 是否,
  isInjection: 是否,
  injectionKind: 或无,
  toolCalls: 或空表(z.object({ name: 文, arguments: 文 })),
  inactiveBranchCount: 数.default(0),
});
export type AI消息 = z.infer<typeof 消息模式>;

/** 用户关了开关也看得到步骤，所以这里不放任何原文。 */
const 步骤模式 = z.object({
  kind: z.enum(['模型请求', '流程信息', '读取记忆', '自动压缩', '工具调用', '提交回复', '输出拦截']),
  title: 文,
  startedAt: 文,
  durationMs: 数,
  inputTokens: 数.optional(),
  outputTokens: 数.optional(),
  error: 文.optional(),
});
export type AI步骤 = z.infer<typeof 步骤模式>;

/**
 * `context` uses `prefault` so that a missing value is parsed as `{}` and the inner defaults run,
 * giving a null `systemPrompt`, `systemPromptTruncated` false and two empty lists. With
 * `default({})` the result would be a bare `{}` without those fields.
 */
const 单轮模式 = z.object({
  model: 或无,
  steps: z.array(步骤模式),
  userMessage: 消息模式.nullable(),
  toolCalls: 或空表(z.object({ name: 文, status: 也许空, durationMs: 数, arguments: 文, result: 文 })),
  blocked: z.object({ originalReply: 文, safeReplyWritten: 是否 }).nullable(),
  finalReply: 或无,
  startedAt: 文,
  endKind: 结束方式模式,
  endReason: 或无,
  context: z
    .object({
      systemPrompt: 或无.default(null),
      systemPromptTruncated: 是否.default(false),
      toolDefinitions: 或空表(z.object({ name: 文, description: 文 })),
      messages: 或空表(消息模式),
    })
    .prefault({}),
  injections: 或空表(z.object({ injectionKind: 或无, content: 文 })),
});
export type AI单轮记录 = z.infer<typeof 单轮模式>;

/**
 * `turn` can be null and `found` is a separate flag, so check both before reading the record.
 * Because the body has `userId`, a slow answer isn't asked for again.
 */
export const AI单轮契约 = 定后台契约('ai/turn', {
  正文: z.object({ userId: 文, eventGroupId: 文 }),
  成功: z.object({ found: 是否, contentVisible: 是否, turn: 单轮模式.nullable() }),
});

const 会话摘要模式 = z.object({
  id: 文,
  updatedAt: 文,
  messageCount: 数,
  title: 也许空,
  predecessorSessionId: 或无,
  derivedSessionIds: z.array(文),
});
export type AI会话摘要 = z.infer<typeof 会话摘要模式>;

export const AI会话列表契约 = 定后台契约('ai/sessions', {
  正文: z.object({ userId: 文 }),
  成功: z.object({ contentVisible: 是否, truncated: 是否, sessions: z.array(会话摘要模式) }),
});

export const AI会话契约 = 定后台契约('ai/session', {
  正文: z.object({ userId: 文, sessionId: 文 }),
  成功: z.object({ found: 是否, contentVisible: 是否, session: z.object({ messages: z.array(消息模式) }).nullable() }),
});

/**
 * `turns` and `tokens` may be null, which is not the same as 0; handle it before adding rows up.
 */
const 会话行模式 = z.object({
  userId: 文,
  nickname: 也许空,
  providerConversationId: 文,
  startedAt: 也许空,
  updatedAt: 也许空,
  turns: 数.nullable(),
  tokens: 数.nullable(),
});
export type 会话行 = z.infer<typeof 会话行模式>;

export const 全部会话契约 = 定后台契约('ai/all-conversations', {
  正文: 区间.extend({ ...分页, search: 搜索词.optional() }),
  失败: 区间无效,
  成功: z.object({ items: z.array(会话行模式), total: 数 }),
});

/**
 * Reuses 查看记录模式 with `kind` made optional, so a record without it still parses here, while 查看记录契约
 * requires it.
 */
export const AI查看记录契约 = 定后台契约('ai/view-log', {
  正文: z.object(分页),
  成功: z.object({ items: z.array(查看记录模式.partial({ kind: true })), total: 数 }),
});

const 锁用途 = z.object({ source: 文, operation: 文, access: 文 });
/**
 * Spread before any override: in `groups`, the nullable `holdMaxMs` has to come after 等待, or the
 * plain number would win and null would be refused.
 */
const 等待 = { count: 数, waitP50Ms: 数, waitP95Ms: 数, waitMaxMs: 数, holdMaxMs: 数 };

/**
 * `longestHold` is null when there is none to show. The one in the total also has `holdMs`,
 * `startedAt` and `succeeded`; the daily ones only name the source, operation and access.
 */
export const 记忆锁契约 = 定后台契约('memory/lock-telemetry', {
  正文: 区间,
  失败: 区间无效,
  成功: z.object({
    collection: z.object({ active: 是否, pending: 数, dropped: 数, writeFailed: 是否 }),
    total: z.object({
      ...等待,
      failures: 数,
      longestHold: 锁用途.extend({ holdMs: 数, startedAt: 数, succeeded: 是否 }).nullable(),
    }),
    days: z.array(
      z.object({
        ...等待,
        date: 文,
        longestHold: 锁用途.nullable(),
        groups: z.array(锁用途.extend({ ...等待, holdMaxMs: 数.nullable() })),
      }),
    ),
  }),
});
export type 记忆锁遥测 = 回答<typeof 记忆锁契约>;

/**
 * The body takes a page but no size, so the caller pages by the 总页数 in the answer.
 */
export const 向量用户契约 = 定后台契约('memory/vector-users', {
  正文: z.object({ page: 分页.page, search: 搜索词.optional() }),
  成功: z.object({
    用户: z.array(
      z.object({ 用户id: 文, 昵称: 也许空, 手机号: 也许空, 有记忆空间: 是否, 记忆数: 数, 线索数: 数, 缺失数: 数 }),
    ),
    总数: 数,
    总页数: 数,
    向量是否已配置: 是否,
  }),
});

/**
 * The body key is 用户id rather than `userId`; the retry rule in 定后台契约 knows both spellings.
 */
export const 向量详情契约 = 定后台契约('memory/vector-user-detail', {
  正文: z.object({ 用户id: 文 }),
  失败: ['用户不存在'],
  成功: z.object({
    向量是否已配置: 是否,
    有记忆空间: 是否,
    统计: z.object({ 缺失数: 数 }),
    记忆: z.array(z.object({ id: 文, 等级: 文, 创建时间: 文, 有向量: 是否, 关联缺失数: 数, 关联总数: 数 })),
    线索: z.array(z.object({ id: 文, 有向量: 是否, 使用次数: 数 })),
  }),
});

/** 每一次都要付费；服务的补算锁也只留这么久。 */
const 补算 = { 时限: 120_000, 可重问: () => false };

/**
 * Both ids are optional and the schema accepts them together; that combination is turned down by
 * the third failure text, not by parsing.
 */
export const 补算目标契约 = 定后台契约('memory/backfill-vector-target', {
  ...补算,
  正文: z.object({ 用户id: 文, 记忆id: 文.optional(), 线索id: 文.optional() }),
  失败: ['已有补算任务在运行', '用户不存在', '记忆id与线索id不能同时指定'],
  成功: z.object({ 向量是否已配置: 是否, 已补算数: 数, 失败数: 数, 剩余数: 数 }),
});

/**
 * Works through users in batches: 下一个起始用户id from one answer is the 起始用户id of the next call, and
 * null is accepted as a start. 用户数 is 1 to 200. A batch cut off halfway isn't repeated
 * automatically, since 补算 always answers false to 可重问.
 */
export const 补算一批契约 = 定后台契约('memory/backfill-vectors', {
  ...补算,
  正文: z.object({ 起始用户id: 文.nullable(), 用户数: 分页.size, 运行id: 搜索词.min(1) }),
  失败: ['已有补算任务在运行'],
  成功: z.object({
    下一个起始用户id: 或无,
    已处理用户数: 数,
    已补算向量数: 数,
    失败数: 数,
    仍有缺失的用户数: 数,
    向量是否已配置: 是否,
  }),
});
export type 补算一批结果 = 回答<typeof 补算一批契约>;
