/*
 * Validates a stored user profile and holds the body ranges that its own checks use. Most members
 * accept both null and absence. An unusable height, weight or birthday falls back to null, and an
 * unusable version to 0, so one bad value doesn't fail the whole profile.
 */
import * as z from 'zod';

const 文本 = z.string().nullish();
const 数字 = z.number().nullish();
const 开关 = z.boolean().nullish();
const 文本们 = z.array(z.string()).nullish();
/**
 * A missing flag reads as false, but null is refused, unlike with the helpers above.
 */
const 任务开关 = z.boolean().default(false);

/** 身体数据能填的范围：表单按它问，服务按它收。 */
export const 身体范围 = {
  height: { 最小: 100, 最大: 230, 单位: 'cm' },
  weight: { 最小: 20, 最大: 300, 单位: 'kg' },
} as const;
export const 最大年龄 = 120;
/**
 * Both ends are included: a height of 100 or 230 passes and 1.68 doesn't. NaN fails the
 * comparisons and so counts as unusable.
 */
export const 身体数值可用 = (字段: keyof typeof 身体范围, 值: number): boolean =>
  值 >= 身体范围[字段].最小 && 值 <= 身体范围[字段].最大;

/** 存着的超出范围（把 168 写成了 1.68），就当没填过：拿它算出来的会害人。 */
const 身体数值 = (字段: keyof typeof 身体范围) =>
  z
    .number()
    .refine((值) => 身体数值可用(字段, 值))
    .nullish()
    .catch(null);
const 一天 = 86_400_000;
const 生日 = z
  .string()
  .refine((值) => {
    // 时区差着，宽一天。
    const 天数 = (Date.now() - Date.parse(值)) / 一天;
    // The upper bound is 121 × 365.25 = 44195.25 days, which keeps people in until the year of
    // being 120 is over. A date that can't be parsed gives NaN, fails here and ends up as null.
    return 天数 > -1 && 天数 < (最大年龄 + 1) * 365.25;
  })
  .nullish()
  .catch(null);

/** `user_profiles`：每个用户一份，编号就是用户的编号。没填过的成员可能没有，也可能是空。 */
export const 用户档案模式 = z.object({
  _id: z.string(),
  nickname: 文本,
  avatarUrl: 文本,
  gender: 文本,
  birthday: 生日,
  activityLevel: 文本,
  bedtime: 文本,
  wakeTime: 文本,
  allergies: 文本,
  phone: 文本,
  height: 身体数值('height'),
  weight: 身体数值('weight'),
  baumannType: 文本,
  baumannLabel: 文本,
  baumannScores: z.object({ od: z.number(), sr: z.number(), pn: z.number(), wt: z.number() }).nullish(),
  baumannDescription: 文本,
  baumannAdvice: 文本们,
  baumannResultVersion: 文本,
  // 从前第一次写进去的，可能是“加一”那个对象。
  profileVersion: z.coerce.number<number>().int().min(0).catch(0),
  profileDataChangedAt: 数字,
  fieldUpdatedAt: z.record(z.string(), z.unknown()).nullish(),
  skinConcerns: 文本们,
  healthConcerns: 文本们,
  onboardTasks: z.looseObject({ info: 任务开关, skinTest: 任务开关, menstrual: 任务开关, gear: 任务开关 }).nullish(),
  vorbelName: 文本,
  onboardingStages: z
    .looseObject({
      protocolPreferences: z.looseObject({ categories: z.array(z.string()), updatedAt: z.number() }).optional(),
      safetyScreen: z.looseObject({}).optional().catch(undefined),
      firstGenerationDone: z.boolean().optional(),
    })
    .nullish(),
  menstrual: z
    .looseObject({
      enabled: 开关,
      cycleRegularity: 文本,
      averageCycleLength: 数字,
      averagePeriodDuration: 数字,
      dysmenorrheaLevel: 文本,
      moodFluctuationLevel: 文本,
      periodAcneLevel: 文本,
      helpPreferences: z.array(z.string()).default([]),
    })
    .nullish(),
  onboardingDecisions: z.looseObject({ gear: 文本, protocol: 文本 }).nullish(),
  createdAt: 数字,
  updatedAt: 数字,
});
export type 用户档案 = z.infer<typeof 用户档案模式>;
