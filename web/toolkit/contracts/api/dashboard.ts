/*
 * Builds the admin side of the interface: 定后台契约, the schema pieces that the other admin contracts
 * share, and the contracts for users, behaviour, funnels and usage. 定后台契约 puts its default retry
 * rule before the contract's own fields, so a contract may replace it, and sets the path, role and
 * 仅远端 after them, so those can't be changed. The default rule looks only at whether the body has a
 * `userId` or 用户id key.
 */
import * as z from 'zod';
import { 埋点事件种类组, 埋点平台模式, 组件种类模式, 通知权限模式 } from '../analytics-events';
import { 限长文本 } from '../limited-text';
import { 或无 } from '../reading';
import { type 回答, type 契约, 定契约, 应用前缀 } from './contract';

/** 看一个人的，服务每次都记下是谁看的：只是久了就再问一遍，会成了看过两次。 */
const 几时重问 = (体: object) => ('userId' in 体 || '用户id' in 体 ? '断了才问' : true);

/** 后台的每条路径都只给管理员，只有远端回答；除了写明的，都只是读。 */
export const 定后台契约 = <const 约 extends Pick<契约, '正文' | '成功' | '失败' | '时限' | '可重问'>>(
  名: string,
  约: 约,
) => 定契约({ 可重问: 几时重问, ...约, 路径: `${应用前缀}dashboard/${名}`, 身份: '管理员', 仅远端: true });

/** 日期照原样收下：空的、倒着的、太长的都答同一句话。 */
export const 区间 = z.object({ start: z.string(), end: z.string() });
export const 区间无效 = ['日期区间无效'] as const;
/**
 * 区间 doesn't enforce this: it accepts any two strings, and a range that is refused comes back as
 * 区间无效 instead of a parse error.
 */
export const 区间最长天数 = 366;
/**
 * A plain object of schemas, not a `z.object`, so it can be spread into a body or used one field
 * at a time, as with 分页.page. Pages start at 1, and 0 is refused.
 */
export const 分页 = { page: z.int().min(1).max(1_000_000), size: z.int().min(1).max(200) };
export const 搜索词 = 限长文本(200);
export const 方向模式 = z.enum(['asc', 'desc']);

const 数 = z.number();
const 文 = z.string();
/** 没有昵称、没绑手机号的人，也要列得出来。 */
export const 也许空 = 文.default('');
/**
 * Fills in 0 for an absent value only; null still fails.
 */
const 或零 = 数.default(0);
export const 或空表 = <模式 extends z.ZodType>(一项: 模式) => z.array(一项).default([]);
const 计数表 = z.record(文, 数);
const 某人区间 = 区间.extend({ userId: 文 });
/**
 * Spreads to `日期区间无效` and `用户不存在`; `as const` keeps both as exact texts for 失败文字.
 */
const 某人失败 = [...区间无效, '用户不存在'] as const;

/** 答之前先把新发生的数进去：统计重建以后头一次看，要从头数起。 */
const 先数完 = { 时限: 120_000 } as const;

/**
 * Sends and returns nothing, so the caller learns only whether the admin call was accepted.
 */
export const 后台会话契约 = 定后台契约('session', { 正文: z.object({}), 成功: z.object({}) });

/**
 * `newUsers` must be present, while the other three totals read as 0 when absent, so a 0 there can
 * also mean that the value wasn't sent.
 */
export const 区间统计契约 = 定后台契约('statistics', {
  ...先数完,
  正文: 区间,
  失败: 区间无效,
  成功: z.object({ totals: z.object({ newUsers: 数, users: 或零, activeUsers: 或零, opens: 或零 }) }),
});

// biome-ignore format: 清单按行读
export const 用户排序字段 = z.enum([
  'lastActive', 'createdAt', 'openCount', 'appSeconds', 'completeDietDays', 'completedTasks', 'voiceSeconds',
  'chatCount', 'assetCount',
]);

/**
 * Used for the rows of 用户列表契约 and for `user` in 用户概况契约, so a new required field has to be answered
 * by both.
 */
const 用户行模式 = z.object({
  id: 文,
  nickname: 也许空,
  phone: 也许空,
  timeZone: 也许空,
  createdAt: 也许空,
  lastActiveAt: 或无,
  regionLabel: 文,
  regionSource: 文,
  hasOnboarded: z.boolean(),
  appTracked: z.boolean(),
  openCount: 数,
  appSeconds: 数,
  completeDietDays: 数,
  dietDays: 数,
  completedTasks: 数,
  taskCount: 数,
  /** 通话多长、什么手机是使用统计：关了就没有。 */
  voiceSeconds: 数.nullable(),
  chatCount: 数,
  assetCount: 数,
  assetTotal: 数,
  brands: 或空表(文),
});
export type 用户行 = z.infer<typeof 用户行模式>;

/**
 * Unlike 模式 fields with defaults, `sortBy` and `sortOrder` must both be sent. The user filter is
 * `search`, not `userId`, so this counts as a plain read and may be asked again after a timeout.
 */
export const 用户列表契约 = 定后台契约('users', {
  ...先数完,
  正文: 区间.extend({
    ...分页,
    sortBy: 用户排序字段,
    sortOrder: 方向模式,
    search: 搜索词.optional(),
    region: 搜索词.optional(),
  }),
  失败: 区间无效,
  成功: z.object({ users: z.array(用户行模式), total: 数, regions: 或空表(文) }),
});

/**
 * Returns one person's number. The 用户id key makes the default rule answer `断了才问`, so slowness
 * alone doesn't cause a second recorded view.
 */
export const 手机号契约 = 定后台契约('user-phone', {
  正文: z.object({ 用户id: 文 }),
  失败: ['用户不存在'],
  成功: z.object({ 手机号: 或无 }),
});

/**
 * Has the long limit and a `userId` together: it waits up to 120 seconds and doesn't ask again
 * just because that ran out.
 */
export const 用户概况契约 = 定后台契约('user-summary', {
  ...先数完,
  正文: 某人区间,
  失败: 某人失败,
  成功: z.object({
    user: 用户行模式,
    analyticsEnabled: z.boolean(),
    experienceImprovementEnabled: z.boolean(),
    days: z.array(z.object({ date: 文, meals: 数, completedTasks: 数, taskCount: 数 })),
  }),
});

export const 用户时长契约 = 定后台契约('user-duration', {
  正文: 某人区间,
  失败: 某人失败,
  成功: z.object({
    analyticsEnabled: z.boolean(),
    days: z.array(z.object({ date: 文, opens: 数, foregroundMs: 数 })),
    pages: z.array(z.object({ page: 文, visits: 数, durationMs: 数 })),
  }),
});

/**
 * `widgets` is a partial record, so a day may report just some of the kinds; a plain record over
 * an enum would demand every key.
 */
const 每日状态模式 = z.object({
  recordedAt: 文,
  appVersion: 文,
  platform: 埋点平台模式,
  notificationPermission: 通知权限模式,
  toxicMode: z.boolean(),
  optionalAnalytics: z.boolean().optional(),
  widgets: z.partialRecord(组件种类模式, z.boolean()).optional(),
});
export type 每日状态 = z.infer<typeof 每日状态模式>;

/**
 * A missing `summary` is parsed as `{}` and becomes three zeros, and missing `days` become an
 * empty list. `state` and `costumeItemCount` may be null on any day, so check them row by row.
 */
export const 每日状态契约 = 定后台契约('user-behavior-state', {
  正文: 某人区间,
  失败: 某人失败,
  成功: z.object({
    analyticsEnabled: z.boolean(),
    timeZone: 也许空,
    summary: z.object({ activeDays: 或零, costumeChanges: 或零, toxicChanges: 或零 }).prefault({}),
    days: 或空表(
      z.object({ date: 文, hasActivity: z.boolean(), state: 每日状态模式.nullable(), costumeItemCount: 数.nullable() }),
    ),
  }),
});
export type 每日状态答复 = 回答<typeof 每日状态契约>;

const 事件种类 = z.enum(埋点事件种类组);
/**
 * Values are flat: text, number or boolean. A null or nested value makes the event fail to parse.
 */
const 事件字段 = z.record(文, z.union([文, 数, z.boolean()]));
const 一件事 = z.object({ eventId: 文, kind: 事件种类, occurredAt: 文, businessDate: 文, fields: 事件字段 });

/**
 * `events` may be null, which differs from an empty list, so check it before looping. `kindCounts`
 * and `truncated` have defaults and can be read directly.
 */
export const 行为时间线契约 = 定后台契约('user-behavior-timeline', {
  正文: 某人区间.extend({ kinds: z.array(事件种类).optional() }),
  失败: 某人失败,
  成功: z.object({
    analyticsEnabled: z.boolean(),
    kindCounts: 计数表.default({}),
    truncated: z.boolean().default(false),
    events: z.array(一件事).nullable(),
  }),
});
export type 行为时间线答复 = 回答<typeof 行为时间线契约>;

/** 照应用里真正的先后：第一份计划确认了，首页才介绍自己。 */
// biome-ignore format: 清单按行读
export const 漏斗步骤键 = z.enum([
  'onboarded', 'profile_1', 'profile_2', 'profile_3', 'profile_4', 'profile_5', 'profile_6', 'profile_7',
  'generate_start', 'generate_done', 'verdict_opened', 'verdict_confirmed',
  'intro_0', 'intro_1', 'intro_2', 'intro_3', 'next_day',
]);
export type 漏斗步骤键 = z.infer<typeof 漏斗步骤键>;

/**
 * The `steps` key is a `z.custom` without a check, so any key passes at run time although the type
 * says 漏斗步骤键. A step in that list may therefore be missing, and one outside it may appear.
 */
const 平台漏斗模式 = z.object({
  cohort: 数,
  nextDayAll: 数,
  /** 哪几步、叫什么，由服务定。 */
  steps: z.record(z.custom<漏斗步骤键>(), 数),
  gen: z.object({ started: 或零, success: 数, failed: 或零 }),
  /** 走过护肤品那一步的人：添加了的、跳过了的，以及他们后来怎样。 */
  gear: z.object({ added: 数, addedConfirmed: 数, skipped: 数, skippedConfirmed: 数, skippedGenerated: 数 }).optional(),
});
export type 平台漏斗数据 = z.infer<typeof 平台漏斗模式>;

/**
 * All three platform entries are required and share one shape, so `all` can be shown by the same
 * code as `ios` or `android`.
 */
export const 新手漏斗契约 = 定后台契约('onboarding-funnel', {
  ...先数完,
  正文: 区间,
  失败: 区间无效,
  成功: z.object({
    platforms: z.object({ all: 平台漏斗模式, ios: 平台漏斗模式, android: 平台漏斗模式 }),
    minVersion: 文,
    updatedAt: 文,
  }),
});
export type 漏斗答复 = 回答<typeof 新手漏斗契约>;

/**
 * `all` is a filter value placed beside the real languages; 来源区间 requires it to be sent, as there
 * is no default.
 */
export const 回答语言模式 = z.enum(['all', 'zh-CN', 'en-US']);
const 来源区间 = 区间.extend({ language: 回答语言模式 });

export const 来源统计契约 = 定后台契约('user-source/summary', {
  正文: 来源区间,
  失败: 区间无效,
  成功: z.object({
    total: 数,
    skipped: 数,
    options: z.array(z.object({ option: 文, count: 数 })),
    countries: z.array(z.object({ country: 或无, count: 数 })),
  }),
});
export type 来源统计答复 = 回答<typeof 来源统计契约>;

/**
 * Takes the same range and language as 来源统计契约 plus paging, so the list can be opened with the
 * filters already chosen there.
 */
export const 其他原文契约 = 定后台契约('user-source/other-list', {
  正文: 来源区间.extend(分页),
  失败: 区间无效,
  成功: z.object({
    total: 数,
    items: z.array(z.object({ answeredAt: 文, language: 文, country: 或无, text: 文 })),
  }),
});
export type 其他原文答复 = 回答<typeof 其他原文契约>;

/**
 * Sends counts rather than rates, apart from `perUserDayMs`, which may be null. Whoever divides by
 * `stateUsers` or `planUsers` has to handle 0.
 */
export const 使用摘要契约 = 定后台契约('usage-summary', {
  ...先数完,
  正文: 区间,
  失败: 区间无效,
  成功: z.object({
    pages: z.object({ topPage: 或无, perUserDayMs: 数.nullable() }),
    streak: z.object({ date: 或无, checked: 数, planUsers: 数, broke: 数 }),
    widget: z.object({ installed: 数, stateUsers: 数 }),
    notify: z.object({ granted: 数, stateUsers: 数, opens: 数 }),
    toxic: z.object({ on: 数, stateUsers: 数, turnedOn: 数, turnedOff: 数 }),
  }),
});

/** 指标按名字放；分了维度的指标，每天的值叫“名字.维度值”，区间合计在 `kindTotals` 里。 */
export const 使用详情契约 = 定后台契约('usage-detail', {
  ...先数完,
  正文: 区间,
  失败: 区间无效,
  成功: z.object({
    days: z.array(z.object({ date: 文, values: 计数表 })),
    latest: z.object({ date: 或无, values: 计数表, dims: z.record(文, 计数表) }),
    recentChanges: z.array(z.object({ user: z.object({ userId: 文, nickname: 文 }), enabled: z.boolean(), at: 文 })),
    totals: 计数表,
    kindTotals: z.record(文, 计数表),
  }),
});
export type 使用详情答复 = 回答<typeof 使用详情契约>;

// biome-ignore format: 清单按行读
const 分组字段模式 = z.enum([
  'page', 'platform', 'appVersion', 'source', 'widgetKind', 'widgetState', 'notificationKind', 'to', 'itemCount',
  'enabled', 'notificationPermission', 'toxicMode', 'optionalAnalytics',
]);
export type 分组字段 = z.infer<typeof 分组字段模式>;

/**
 * An answer of just `{ userAnalyticsOff: true, groupBy: null }` parses: `kind` becomes
 * `app_session`, the totals 0 and the lists empty. That looks like a query with no events, so read
 * `userAnalyticsOff` first. The retry rule tests whether the `userId` key exists, so `userId:
 * undefined` already counts as looking at one person; leave the key out for a general query.
 */
export const 事件查询契约 = 定后台契约('system-event-query', {
  ...先数完,
  正文: 区间.extend({
    kind: 事件种类,
    groupBy: 分组字段模式.optional(),
    platform: z.enum(['all', ...埋点平台模式.options]),
    userId: 搜索词.optional(),
  }),
  失败: 区间无效,
  成功: z.object({
    /** 他关了可选分析：别的都没有。 */
    userAnalyticsOff: z.boolean().default(false),
    kind: 事件种类.default('app_session'),
    groupBy: 分组字段模式.nullable(),
    groups: 或空表(z.object({ value: 文, count: 数 })),
    groupsOther: 或零,
    total: z.object({ count: 或零, users: 或零 }).prefault({}),
    days: 或空表(z.object({ date: 文, count: 数, groups: 计数表.default({}), other: 或零 })),
    recent: 或空表(
      z.object({ occurredAt: 文, userId: 也许空, nickname: 也许空, fields: 事件字段, appVersion: 文, platform: 文 }),
    ),
    catalog: 或空表(z.object({ kind: 文, count: 数, users: 数 })),
  }),
});
export type 事件查询答复 = 回答<typeof 事件查询契约>;

/**
 * `kind` is plain text here, not 事件种类, so a name outside that list can still be shown.
 */
export const 上报情况契约 = 定后台契约('tracking-health', {
  ...先数完,
  正文: 区间,
  失败: 区间无效,
  成功: z.object({
    users: z.object({ total: 数, reporting: 数, analyticsOff: 数 }),
    days: z.array(z.object({ date: 文, count: 数 })),
    kinds: z.array(z.object({ kind: 文, count: 数, users: 数, lastAt: 文 })),
    versions: z.array(z.object({ platform: 文, appVersion: 文, count: 数, users: 数, lastAt: 文 })),
  }),
});

/**
 * The filter in 查看记录契约 is built from these options plus `all`, so a kind added here can be
 * filtered on at once.
 */
export const 查看类型模式 = z.enum(['phone', 'content', 'behavior', 'vector']);
export type 查看类型 = z.infer<typeof 查看类型模式>;

export const 查看记录模式 = z.object({
  kind: 查看类型模式,
  viewedAt: 也许空,
  adminUserId: 也许空,
  adminName: 也许空,
  targetUserId: 文,
  targetNickname: 也许空,
  /** 看的是哪一页；一轮或一个会话的原文是 "turn" 或 "session"，编号在 `targetId`。 */
  targetKind: 文,
  targetId: 文,
});
export type 查看记录 = z.infer<typeof 查看记录模式>;

/**
 * The filter key is `adminUserId`, which the retry rule doesn't treat as looking at a person, so
 * this read may be repeated freely.
 */
export const 查看记录契约 = 定后台契约('system-view-log', {
  正文: 区间.extend({ ...分页, kind: z.enum(['all', ...查看类型模式.options]), adminUserId: 文.optional() }),
  失败: 区间无效,
  成功: z.object({ admins: z.array(z.object({ userId: 文, name: 也许空 })), items: z.array(查看记录模式), total: 数 }),
});
