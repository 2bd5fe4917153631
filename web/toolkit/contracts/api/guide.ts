/*
 * Contracts for writing a guide and turning it into a plan: saving settings, starting, following
 * progress, accepting and editing. Starting a guide returns just a `taskId`; the `reportId`
 * arrives later in the `done` state of the watch contract, and accepting and editing take that id.
 * Several calls can answer with a refusal object in place of their success shape, joined by one
 * helper. Each watch contract uses one schema for its first answer and its pushes, so a single
 * handler can read both.
 */
import * as z from 'zod';
import { 判决模式, 护肤品类别模式, 计划类别模式, 说明书读取模式 } from '../guide-document';
import { 编号文本, 限长文本 } from '../limited-text';
import { 定函数契约, 定契约, 应用前缀, 认得才重问 } from './contract';

/**
 * The keys are free text and the values one of three outcomes. The record must be present once a
 * review is sent, though it may be empty.
 */
const 复盘回答模式 = z.object({
  goalSelfCheck: z.record(限长文本(500), z.enum(['做到', '没做到', '变差'])),
  irritation: z.boolean(),
});
const 生成入参模式 = z.object({ reason: 限长文本(2000).optional(), review: 复盘回答模式.optional() });
export type 生成入参 = z.infer<typeof 生成入参模式>;

/**
 * `success` decides which other field exists, so neither `reportId` nor `error` has to be
 * optional.
 */
const 生成结局模式 = z.union([
  z.object({ success: z.literal(true), reportId: z.string() }),
  z.object({ success: z.literal(false), error: z.string() }),
]);
/**
 * Each state carries just the fields that exist by then, and `done` may still hold a failed
 * outcome. A push without `入参` gets `{}`, which reads as a generation with no reason and no
 * review.
 */
const 说明书生成推送模式 = z.discriminatedUnion('状态', [
  z.object({ 状态: z.literal('idle') }),
  z.object({ 状态: z.literal('running'), 任务id: z.string(), 开始时间: z.number() }),
  z.object({ 状态: z.literal('done'), 任务id: z.string(), 结局: 生成结局模式, 入参: 生成入参模式.default({}) }),
]);
export type 生成结局 = z.infer<typeof 生成结局模式>;
export type 说明书生成推送 = z.infer<typeof 说明书生成推送模式>;

const 进度 = z.object({ 生成: 说明书生成推送模式 });

/** 回答的是此刻的状态；之后的变化从推送通道送来，字段一样。 */
export const 跟随说明书契约 = 定契约({
  路径: `${应用前缀}prescription/watch`,
  仅远端: true,
  正文: z.object({}),
  成功: 进度,
  推送: 进度,
});

/**
 * Unlike the guide's push, this is one flat object: `任务id` and `结局` may be missing in any state,
 * `done` included, so readers have to check for them.
 */
export const 协议生成推送模式 = z.object({
  /** 一次订阅只认一个；revision 在它名下只增不减。 */
  服务id: z.string(),
  revision: z.number(),
  状态: z.enum(['idle', 'running', 'done']),
  任务id: z.string().nullish(),
  结局: z.object({ success: z.boolean(), documentId: z.string().optional() }).optional(),
});
export type 协议生成推送 = z.infer<typeof 协议生成推送模式>;

const 协议进度 = z.object({ 协议: 协议生成推送模式 });

/** 服务自己重排计划的进度。 */
export const 跟随协议契约 = 定契约({
  路径: `${应用前缀}protocol/watch`,
  仅远端: true,
  正文: z.object({}),
  成功: 协议进度,
  推送: 协议进度,
});

export const 说明书过期码 = 'prescription_stale';
const 过期原因模式 = z.enum(['gear', 'other']);

/** 拒绝做这件事也是一个正常的回答：用 `'error' in 回答` 分辨。 */
export const 生成错误回答 = z.object({
  error: z.string(),
  pendingCount: z.number().optional(),
  staleReason: 过期原因模式.optional(),
  addedGear: z.array(z.string()).optional(),
  removedGear: z.array(z.string()).optional(),
});
export type 生成错误回答 = z.infer<typeof 生成错误回答>;

/**
 * The refusal comes first because a union returns the first option that parses. `{ success: true,
 * taskId: 't1' }` has no `error`, fails the first option and is read as a success; an answer with
 * an `error` string is read as a refusal, and its success fields are stripped.
 */
const 或拒绝 = <T extends z.ZodType>(成功: T) => z.union([生成错误回答, 成功]);

/**
 * All five answers are required, so a question left unanswered fails to parse instead of counting
 * as no.
 */
export const 安全回答模式 = z.object({
  pregnancy: z.boolean(),
  acneMedication: z.boolean(),
  activeCondition: z.boolean(),
  recentProcedure: z.boolean(),
  severeLesion: z.boolean(),
});
export type 安全回答 = z.infer<typeof 安全回答模式>;

/** 连同人亲口确认的时刻，照服务的钟。 */
export const 安全确认模式 = 安全回答模式.extend({ confirmedAt: z.number() });

/** 身体的情况隔一天就可能变：更早确认的不算数，说明书和计划都不照它写。 */
export const 安全回答有效毫秒 = 86_400_000;
/** 说明书是看过回答才写的：写好不久就采纳，不用再问一遍。 */
export const 说明书刚写好毫秒 = 3_600_000;
export const 要确认安全码 = 'safety_confirmation_required';

export const 保存生成设置契约 = 定函数契约({
  函数名: 'saveGenerationSettings',
  /** 没说哪一刻确认的，从送到的那一刻算起。 */
  正文: z.object({
    categories: z.array(计划类别模式).max(100),
    safetyScreen: 安全确认模式.partial({ confirmedAt: true }),
  }),
  成功: 或拒绝(z.object({ success: z.boolean() })),
  可重问: true,
});

/** 装着的旧应用还在问；现在的页面自己看：`protocol/generation/precheck.ts`。 */
export const 生成预检契约 = 定函数契约({
  函数名: 'generationPrecheck',
  正文: z.object({}),
  成功: z.object({
    needsOnboarding: z.boolean(),
    generating: z.boolean(),
    /** 正在采纳的那份报告。 */
    accepting: z.string().nullable(),
    draft: z
      .object({
        reportId: z.string(),
        stale: z.boolean(),
        staleReason: 过期原因模式.optional(),
        addedGear: z.array(z.string()).default([]),
        removedGear: z.array(z.string()).default([]),
      })
      .nullable(),
    firstGenerationDone: z.boolean(),
    activeSkincare: z.number(),
    /** 其中还没有成分表的那几件的名字：它们先不排进计划。 */
    lackingIngredients: z.array(z.string()).optional(),
    pendingAssets: z.number(),
    lastCategories: z.array(计划类别模式).default([]),
    /** 给旧页面的；空着，它就从头问人。 */
    lastSafetyScreen: 安全回答模式.nullable().default(null).catch(null),
    /** 设备的钟可能不准：安全回答是哪一刻确认的，照它来记。 */
    serverTime: z.number().optional(),
  }),
  可重问: true,
});
export type 生成预检 = z.infer<typeof 生成预检契约.成功>;

/** 结果从 `跟随说明书契约` 来。 */
export const 生成说明书契约 = 定函数契约({
  函数名: 'generatePrescription',
  交给AI: 'protocol',
  正文: 生成入参模式,
  成功: 或拒绝(z.object({ taskId: z.string() })),
});

/** 说明书和安全回答都旧了就拒绝：手机睡过几天，断在半路的请求还会自己再送。 */
export const 采纳说明书契约 = 定函数契约({
  函数名: 'acceptPrescription',
  交给AI: 'protocol',
  正文: z.object({ reportId: 编号文本 }),
  成功: 或拒绝(z.object({ success: z.literal(true), protocolId: z.string() })),
  可重问: 认得才重问,
  时限: 300_000,
});

/**
 * Both edits answer with the whole guide after the change, so the page can replace its copy
 * instead of patching it.
 */
const 改过的说明书 = 或拒绝(z.object({ success: z.literal(true), prescription: 说明书读取模式 }));

export const 改判决契约 = 定函数契约({
  函数名: 'updateAssetVerdict',
  正文: z.object({ reportId: 编号文本, assetId: 编号文本, verdict: 判决模式, role: 护肤品类别模式.optional() }),
  成功: 改过的说明书,
  可重问: 认得才重问,
});

/** 已经没有的再删一次也算成功。 */
export const 删约定契约 = 定函数契约({
  函数名: 'removeAgreement',
  正文: z.object({ reportId: 编号文本, agreementId: 编号文本 }),
  成功: 改过的说明书,
  可重问: 认得才重问,
});

/** 不经过草稿，直接排一份计划；同一个 requestId 只排一次。 */
export const 生成协议契约 = 定函数契约({
  函数名: 'generateProtocol',
  交给AI: 'protocol',
  正文: z.object({ regenerate: z.boolean().optional(), requestId: 编号文本.optional() }),
  成功: z.object({
    success: z.boolean().optional(),
    documentId: z.string().optional(),
    warning: z.string().optional(),
    error: z.string().optional(),
    pendingCount: z.number().optional(),
  }),
  可重问: 认得才重问,
  时限: 300_000,
});
