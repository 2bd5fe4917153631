/*
 * Defines which usage events are accepted and checks one unknown value against that catalogue. 事件
 * puts the data schema of a kind into a shared strict envelope, and 埋点事件模式 picks the envelope by
 * kind. 校验埋点事件 asks in order whether the kind is known, whether the fields fit and, if given a
 * clock, whether the time is acceptable; it answers with the event or a single reason.
 */
import * as z from 'zod';

/** 一次上传最多带多少条事件。 */
export const 最多事件数 = 200;

// biome-ignore format: 清单按行读
export const 埋点页面模式 = z.enum([
  'home', 'diet', 'memory', 'memory_book', 'cabinet', 'wardrobe', 'profile', 'chat', 'chat_history',
  'gear', 'gear_detail', 'gear_edit', 'protocol', 'skin_test', 'guide', 'journey', 'generation', 'onboarding',
  'nest', 'reports', 'report_detail', 'voice', 'settings', 'login', 'notice', 'collection', 'other',
]);
/**
 * Leaving a page may lead to any page or to the background, which is a destination but not a value
 * that page accepts.
 */
export const 埋点去向模式 = z.enum([...埋点页面模式.options, 'background']);
export const 埋点平台模式 = z.enum(['ios', 'android', 'harmony', 'web']);
export const 打开来源模式 = z.enum(['icon', 'widget', 'notification', 'share_link', 'other']);
export const 组件种类模式 = z.enum(['skincare', 'overview', 'water', 'calories', 'cycle', 'nest']);
// biome-ignore format: 清单按行读
export const 组件状态模式 = z.enum([
  's1', 's2', 's3', 's4', 's5', 's6', 's7', 's8', 's9', 's10', 's11', 's12', 's13', 's15', 's19', 's20', 's21',
  'n1', 'n2', 'n3', 'n4', 'n5', 'unknown',
]);
// biome-ignore format: 清单按行读
export const 通知种类模式 = z.enum([
  'daily_morning', 'daily_evening', 'streak_reminder', 'pet_skincare', 'pet_feed', 'remote_push', 'other',
]);
export const 通知权限模式 = z.enum(['granted', 'denied', 'not_asked']);

/** 2100-01-01T00:00:00Z。 */
const 时间上限 = 4_102_444_800_000;
const 时间 = z.int().min(0).max(时间上限);
/**
 * One day is the longest duration: 24 × 3_600_000 = 86_400_000 ms, in whole milliseconds.
 */
const 时长 = z.int().min(0).max(86_400_000);

const 会话 = { startedAt: 时间, foregroundMs: 时长 };

/**
 * app_session is split by source, so a widget or notification launch must bring its own details,
 * and the strict objects refuse those details elsewhere: an icon launch with widgetKind fails.
 */
const 各种类数据 = {
  app_session: z.discriminatedUnion('source', [
    z.strictObject({ ...会话, source: 打开来源模式.extract(['icon', 'share_link', 'other']) }),
    z.strictObject({ ...会话, source: z.literal('widget'), widgetKind: 组件种类模式, widgetState: 组件状态模式 }),
    z.strictObject({ ...会话, source: z.literal('notification'), notificationKind: 通知种类模式 }),
  ]),
  page_leave: z.strictObject({ durationMs: 时长, to: 埋点去向模式 }),
  costume_change: z.strictObject({ itemCount: z.int().min(0).max(50) }),
  toxic_mode_change: z.strictObject({ enabled: z.boolean() }),
  daily_state: z.strictObject({
    widgets: z.strictObject({
      skincare: z.boolean(),
      overview: z.boolean(),
      water: z.boolean(),
      calories: z.boolean(),
      cycle: z.boolean(),
      nest: z.boolean(),
    }),
    notificationPermission: 通知权限模式,
    toxicMode: z.boolean(),
    optionalAnalytics: z.boolean().optional(),
  }),
};

/**
 * The const type parameter keeps 种类 a literal type, which ties kind to the matching data in the
 * inferred event type.
 */
function 事件<const 种类 extends keyof typeof 各种类数据>(种类: 种类) {
  return z.strictObject({
    eventId: z.uuid(),
    occurredAt: 时间,
    sessionId: z.uuid(),
    page: 埋点页面模式,
    appVersion: z.string().regex(/^[\dA-Za-z.+-]{1,50}$/),
    platform: 埋点平台模式,
    deviceId: z.uuid(),
    kind: z.literal(种类),
    data: 各种类数据[种类],
  });
}

const 埋点事件模式 = z.discriminatedUnion('kind', [
  事件('app_session'),
  事件('page_leave'),
  事件('costume_change'),
  事件('toxic_mode_change'),
  事件('daily_state'),
]);
/**
 * Must name the same kinds as 埋点事件模式. A kind missing here is answered unknown_kind although its
 * schema exists; one named only here ends as invalid_fields.
 */
export const 埋点事件种类组 = [
  'app_session',
  'page_leave',
  'costume_change',
  'toxic_mode_change',
  'daily_state',
] as const;
const 埋点拒绝原因模式 = z.enum(['unknown_kind', 'invalid_fields', 'time_out_of_range']);

export type 埋点页面 = z.infer<typeof 埋点页面模式>;
export type 埋点去向 = z.infer<typeof 埋点去向模式>;
export type 埋点平台 = z.infer<typeof 埋点平台模式>;
export type 打开来源 = z.infer<typeof 打开来源模式>;
export type 组件种类 = z.infer<typeof 组件种类模式>;
export type 组件状态 = z.infer<typeof 组件状态模式>;
export type 通知种类 = z.infer<typeof 通知种类模式>;
export type 通知权限 = z.infer<typeof 通知权限模式>;
export type 埋点事件 = z.infer<typeof 埋点事件模式>;
export type 埋点事件种类 = 埋点事件['kind'];
export type 埋点拒绝原因 = z.infer<typeof 埋点拒绝原因模式>;
export type 埋点校验结果 = { 通过: true; 事件: 埋点事件 } | { 通过: false; 原因: 埋点拒绝原因 };

/**
 * Unit of the window below, whose ends both count: with 现在 at day 100, times from day 10 to day
 * 101 are accepted. Looking back 90 days leaves a day of slack beyond the 89 that records are
 * kept.
 */
const 一天 = 86_400_000;

/** 页面上的记录最多留 89 天；手机的钟走快了，最多容它一天。 */
export const 时刻可收 = (时刻: number, 现在: number): boolean => 时刻 >= 现在 - 90 * 一天 && 时刻 <= 现在 + 一天;

/**
 * Looks at kind alone and ignores other keys, so an unknown kind can be told apart from a known
 * kind with wrong fields.
 */
const 种类部分模式 = z.object({ kind: z.enum(埋点事件种类组) });

/** 目录之外的一概不收：没通过的事件直接丢掉，不会上传。只有服务才给 `现在`：页面的钟作不了准。 */
export function 校验埋点事件(值: unknown, 现在?: number): 埋点校验结果 {
  // A value that is not an object, or has no kind, also ends here.
  if (!种类部分模式.safeParse(值).success) return { 通过: false, 原因: 'unknown_kind' };
  const 结果 = 埋点事件模式.safeParse(值);
  if (!结果.success) return { 通过: false, 原因: 'invalid_fields' };
  // Without 现在 only the fixed range of 时间 applies, already checked by the schema.
  const 来得及 = 现在 === undefined || 时刻可收(结果.data.occurredAt, 现在);
  return 来得及 ? { 通过: true, 事件: 结果.data } : { 通过: false, 原因: 'time_out_of_range' };
}
