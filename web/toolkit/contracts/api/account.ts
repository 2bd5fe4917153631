/*
 * Describes the requests about a user's own account, from reading it and changing settings to
 * local login and deletion. A contract joins an address with a body schema and a success schema,
 * and 失败 lists its named refusals. Contracts marked 办一次 also give 同一样, a fixed name for the thing
 * they write.
 */
import * as z from 'zod';
import { 来源选项们, 每个开关, 账号偏好模式 } from '../account';
import { IANA时区Schema, 业务日期Schema } from '../business-date';
import { 语言模式 } from '../language';
import { 编号文本, 限长文本 } from '../limited-text';
import { 或无 } from '../reading';
import { 定函数契约, 定契约, 应用前缀, 认得才重问 } from './contract';

/** 没给的不动；`aiConsent` 给空的是收回同意；`fillOnly` 只填账号上还空着的。 */
export const 偏好修改Schema = z.strictObject({
  ...每个开关(() => z.boolean().exactOptional()),
  aiConsent: 账号偏好模式.shape.aiConsent.exactOptional(),
  fillOnly: z.boolean().exactOptional(),
});

export type 偏好修改 = z.infer<typeof 偏好修改Schema>;

/**
 * These ids are the only ones tutorialSeen and seen can carry in answers. 教程标识Schema takes them
 * over, so an id added here joins both sets, while one added only there shows up in seenMarks
 * alone.
 */
export const 旧教程标识Schema = z.enum([
  'home',
  'diet',
  'memory',
  'protocol',
  'blindbox-unbox',
  'blindbox-cabinet',
  'blindbox-makeup',
  'collection-honest',
  'diet-meals',
  'protocol-draft',
]);

export const 教程标识Schema = z.enum([
  ...旧教程标识Schema.options,
  'practice-chat',
  'practice-voice',
  'practice-gear',
  'practice-gear-result',
  'practice-gear-used',
  'practice-cabinet',
  'first-guide',
  'first-guide-stage-active',
  'first-guide-stage-draft-seen',
  'first-guide-stage-done',
  'diet-teaching-invited',
  'diet-teaching-started',
  'diet-teaching-done',
  'gift-box-bubble',
  'gift-box-cutscene',
]);

export type 教程标识 = z.infer<typeof 教程标识Schema>;

export const 已看集合Schema = z.object({ journeyHidden: z.array(z.string()) });

export type 已看集合 = z.infer<typeof 已看集合Schema>;

/**
 * Uploads are limited to 50 entries of at most 120 characters, none empty; the schema for reading
 * sets no such limits.
 */
export const 已看集合上传Schema = z.strictObject({
  journeyHidden: z.array(限长文本(120).min(1)).max(50).optional(),
});

export type 已看集合上传 = z.infer<typeof 已看集合上传Schema>;

export const 来源答案键Schema = z.enum(来源选项们);

/**
 * Trimming has to come before the anchored pattern: ' chn ' becomes CHN, while CN is refused for
 * having two letters.
 */
export const 店面国家Schema = z
  .string()
  .trim()
  .regex(/^[a-z]{3}$/i)
  .toUpperCase();

export const 其他原文最大长度 = 200;

/**
 * Not strict, so an unknown key is dropped instead of refusing the answer. otherText may be left
 * out whatever the option.
 */
export const 提交来源答案入参Schema = z.object({
  option: 来源答案键Schema,
  otherText: 限长文本(其他原文最大长度).optional(),
  language: 语言模式,
  storeCountry: 店面国家Schema.optional(),
});

export type 来源答案 = z.infer<typeof 提交来源答案入参Schema>;

/**
 * tutorialSeen is confined to the older ids, so seenMarks is the fuller record.
 */
export const 账号契约 = 定契约({
  路径: `${应用前缀}me`,
  正文: z.strictObject({}),
  成功: z.object({
    id: z.string().min(1),
    nickname: 或无,
    avatarUrl: 或无,
    phone: 或无,
    hasOnboarded: z.boolean(),
    timeZone: z.string(),
    experienceImprovementEnabled: z.boolean(),
    privacyPolicyVersion: 或无,
    tutorialSeen: z.array(旧教程标识Schema),
    seenMarks: z.array(教程标识Schema),
    seenSets: 已看集合Schema,
    preferences: 账号偏好模式,
    signupSourceAnswered: z.boolean(),
    calendar: z.object({ businessDate: 业务日期Schema, weekStartDate: 业务日期Schema }),
    /** 带着同一个编号再来的写入只办一次，文档带修订。不说的服务，页面就不自己重发。 */
    safeRepeats: z.boolean().optional(),
  }),
  可重问: true,
});

/**
 * The dates come back with the zone because changing it can move the current day: at 20:00 UTC the
 * calendar in Asia/Shanghai already shows tomorrow.
 */
export const 时区契约 = 定契约({
  路径: `${应用前缀}me/time-zone`,
  正文: z.strictObject({ timeZone: IANA时区Schema }),
  成功: z.object({ timeZone: z.string(), businessDate: 业务日期Schema, weekStartDate: 业务日期Schema }),
  办一次: true,
  // Ignores the body, so each change of zone gets the same name whatever zone it sets.
  同一样: () => '时区',
});

export const 体验优化契约 = 定契约({
  路径: `${应用前缀}me/experience-improvement`,
  正文: z.strictObject({ enabled: z.boolean() }),
  成功: z.object({ enabled: z.boolean(), updatedAt: z.string().default('') }),
  办一次: true,
  同一样: () => '体验优化',
});

/**
 * The limit on seen follows the enum, now 10 + 15 = 25 ids. Left out, seen becomes an empty list,
 * so a request can carry seenSets alone.
 */
export const 已看契约 = 定契约({
  路径: `${应用前缀}me/tutorials`,
  正文: z.strictObject({
    seen: z.array(教程标识Schema).max(教程标识Schema.options.length).default([]),
    seenSets: 已看集合上传Schema.optional(),
  }),
  失败: ['档案不存在'],
  成功: z.object({
    seen: z.array(旧教程标识Schema),
    seenMarks: z.array(教程标识Schema),
    seenSets: 已看集合Schema,
  }),
  可重问: true,
});

export const 同意政策契约 = 定契约({
  路径: `${应用前缀}me/privacy-policy`,
  正文: z.strictObject({ version: 编号文本 }),
  失败: ['版本不是当前版本'],
  成功: z.object({ version: z.string(), agreedAt: z.string() }),
  可重问: true,
});

export const 来源问卷契约 = 定契约({
  路径: `${应用前缀}me/signup-source`,
  正文: 提交来源答案入参Schema,
  成功: z.object({ answered: z.literal(true) }),
  可重问: true,
});

/**
 * The body holds only the changes, but the answer holds the preferences in the account's full
 * shape.
 */
export const 偏好契约 = 定契约({
  路径: `${应用前缀}me/preferences`,
  正文: 偏好修改Schema,
  成功: z.object({ preferences: 账号偏好模式 }),
  办一次: true,
  同一样: () => '偏好',
});

export const 建档完成契约 = 定契约({
  路径: `${应用前缀}onboarding/complete`,
  正文: z.strictObject({}),
  成功: z.object({}),
  可重问: true,
});

/**
 * Public because the caller has no token yet; getting one is the purpose of this call.
 */
export const 应用本地登录契约 = 定契约({
  路径: `${应用前缀}auth/local-login`,
  身份: '公开',
  正文: z.strictObject({}),
  失败: ['未开启本地模式', '默认系统用户不存在'],
  成功: z.object({ token: z.string() }),
});

/**
 * Addressed by function name instead of a path, and given two minutes. A repeat is tied to 认得才重问
 * because it counts as success only where the service recognises it.
 */
export const 删除账号契约 = 定函数契约({
  函数名: 'deleteAccount',
  /** 删的是令牌的主人。认得重复的服务，账号没有了也照样答成功。 */
  正文: z.object({ userId: 编号文本.optional(), operationId: 编号文本.optional() }),
  成功: z.object({ success: z.boolean() }),
  可重问: 认得才重问,
  时限: 120_000,
});
