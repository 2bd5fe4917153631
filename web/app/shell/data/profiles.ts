import * as z from 'zod';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 写入集合, 读取集合 } from './document-store';
import { 同步绒豆名字 } from './mascot-name';
import { 离线读缓存读取 } from './read-cache';

const 文本 = z.string().nullish();
const 数字 = z.number().nullish();
const 开关 = z.boolean().nullish();
const 文本们 = z.array(z.string()).nullish();
const 任务开关 = z.boolean().default(false);

/** 每个用户一份，编号就是用户的编号。没填过的成员可能没有，也可能是空。 */
export const 用户档案模式 = z.looseObject({
  _id: z.string(),
  nickname: 文本,
  avatarUrl: 文本,
  gender: 文本,
  birthday: 文本,
  activityLevel: 文本,
  bedtime: 文本,
  wakeTime: 文本,
  allergies: 文本,
  phone: 文本,
  height: 数字,
  weight: 数字,
  baumannType: 文本,
  baumannLabel: 文本,
  baumannScores: z.object({ od: z.number(), sr: z.number(), pn: z.number(), wt: z.number() }).nullish(),
  baumannDescription: 文本,
  baumannAdvice: 文本们,
  baumannResultVersion: 文本,
  profileVersion: z.int().min(0).default(0),
  fieldUpdatedAt: z.record(z.string(), z.number()).default({}),
  profileDataChangedAt: 数字,
  skinConcerns: 文本们,
  healthConcerns: 文本们,
  onboardTasks: z.looseObject({ info: 任务开关, skinTest: 任务开关, menstrual: 任务开关, gear: 任务开关 }).nullish(),
  vorbelName: 文本,
  onboardingStages: z
    .looseObject({
      protocolPreferences: z.looseObject({ categories: z.array(z.string()), updatedAt: z.number() }).optional(),
      firstGenerationDone: z.boolean().optional(),
    })
    .nullish(),
  protocolPreferences: z.looseObject({ diet: 开关, exercise: 开关, supplement: 开关 }).nullish(),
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
});
export type 用户档案 = z.infer<typeof 用户档案模式>;

export function 读取用户档案(): Promise<用户档案 | null> {
  return 离线读缓存读取({
    接口: 'user_profiles',
    校验: 用户档案模式.nullable(),
    加载: async () => {
      const [档案 = null] = z.array(用户档案模式).parse(await 读取集合('user_profiles'));
      if (档案) 同步绒豆名字(档案._id, 档案.vorbelName);
      return 档案;
    },
    无缓存兜底: () => null,
  });
}

/**
 * 只改给出的字段；服务说还没有档案才新建。档案的编号就是用户的编号。
 * 本机读不到档案不等于没有档案，所以不要自己发 set：它会换掉整份。
 */
export async function 更新用户档案(档案id: string, 字段: JSON对象, token = API管理器.获得token()): Promise<void> {
  const 内容 = { documentId: 档案id, data: { ...字段, updatedAt: Date.now() } };
  const { updated } = await 写入集合('user_profiles', { operation: 'update', ...内容 }, token);
  if (updated === 0) await 写入集合('user_profiles', { operation: 'set', ...内容 }, token);
}
