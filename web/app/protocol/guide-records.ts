/*
 * Reads stored guide data back into typed values and answers small questions about it. The zod
 * schemas fill in or tolerate fields that are absent, and the two reading functions pass raw data
 * through 读给人看 with a schema. 超出基础 uses the task notes read this way to pick out steps beyond
 * basic care, and the last constants map picture names to addresses.
 */
import * as z from 'zod';
import { 列出素材, type 素材名, 素材地址 } from '../../toolkit/assets';
import { type 说明书, 说明书读取模式 } from '../../toolkit/contracts/guide-document';
import { 模型文字 } from '../../toolkit/contracts/model-text';
import { 任务分组, 任务组们, type 任务说明, 协议时段模式, 可缺 } from '../../toolkit/contracts/plan-document';
import { 整个, 读给人看 } from '../../toolkit/contracts/reading';

/**
 * Null and undefined both become the default, while 0 and an empty string are kept. A value of the
 * wrong type still fails.
 */
const 缺了就是 = <T>(模式: z.ZodType<T>, 缺省: T) => 模式.nullish().transform((值) => 值 ?? 缺省);
const 文字们 = z.array(模型文字);

const 任务说明模式: z.ZodType<任务说明> = z.object({
  group: 可缺(z.enum(任务组们)),
  slot: 可缺(协议时段模式),
  step: 缺了就是(z.number(), 0),
  role: 缺了就是(z.string(), ''),
  goalIds: 缺了就是(文字们, []),
  missingGear: 可缺(z.boolean()),
  agreementId: 可缺(z.string()),
  /** 读不出注意事项，就连做法也不给。 */
  usage: 可缺(
    整个(
      z.object({
        requirement: 缺了就是(模型文字, ''),
        technique: 缺了就是(模型文字, ''),
        cautions: 缺了就是(文字们, []),
      }),
    ),
  ),
});

/** 计划页从说明书里要看的部分；其余原样带着。 */
export const 说明书概要模式 = z.looseObject({
  schemaVersion: 可缺(z.number()),
  periodNumber: 可缺(z.int().positive()),
  status: 可缺(z.enum(['draft', 'accepted'])),
  createdAt: 可缺(z.number()),
  acceptedAt: 可缺(z.number()),
  goals: 可缺(z.array(z.looseObject({ id: z.string(), text: 模型文字, measure: 缺了就是(模型文字, '') }))),
  periodTitle: 可缺(z.string()),
  periodStart: 可缺(z.string()),
  periodEnd: 可缺(z.string()),
  concerns: 可缺(文字们),
  agreements: 可缺(z.array(z.looseObject({ id: z.string(), text: 模型文字, unit: 可缺(z.enum(['每周', '每天'])) }))),
  taskMeta: 可缺(z.record(z.string(), 任务说明模式)),
});
export type 说明书概要 = z.infer<typeof 说明书概要模式>;
export type 约定 = NonNullable<说明书概要['agreements']>[number];

export const 读出说明书 = (文档: unknown): 说明书 | undefined => 读给人看('说明书', 说明书读取模式, 文档);

/**
 * Wraps the one field as a guide so that 说明书概要模式 can check it. Gives an empty object when nothing
 * comes back, so callers can look up ids directly.
 */
export const 读出任务说明 = (taskMeta: unknown): Record<string, 任务说明> =>
  读给人看('说明书', 说明书概要模式, { taskMeta })?.taskMeta ?? {};

/** 一期结束时写在周报 `review` 里的复盘，读回来只要这些。 */
export const 复盘摘要模式 = z.object({
  completedRatio: z.number(),
  goalSelfCheck: 可缺(z.record(z.string(), z.enum(['做到', '没做到', '变差']))),
  irritation: z.boolean(),
  summary: 模型文字,
  createdAt: z.number(),
  nextAdvice: 可缺(模型文字),
  agreementNotes: 可缺(z.array(z.object({ id: z.string(), keptDays: z.number(), note: 可缺(模型文字) }))),
});
export type 复盘摘要 = z.infer<typeof 复盘摘要模式>;

/** 安全确认里有一个答“是”，说明书就只安排这几样。 */
export const 基础护肤角色: ReadonlySet<string> = new Set(['洁面', '乳霜', '防晒']);

/** 说明书写好以后她才说“是”：早晚的这一步要先问医生。化了妆总得卸；补剂听护肤架的。 */
export function 超出基础({ mode, taskMeta }: 说明书概要, 任务id: string): boolean {
  const 说明 = taskMeta?.[任务id];
  // A task without notes gets an empty role, which is not on the list, so the decision falls to
  // its group.
  const 照做 = [...基础护肤角色, '卸妆', '补剂'].includes(说明?.role ?? '');
  return mode !== 'basic' && !照做 && ['早', '晚'].includes(任务分组(说明));
}

/**
 * Object.fromEntries loses the key names, so the cast restores them.
 */
const 图表 = <族 extends '计划类别' | '安全筛查'>(族: 族) =>
  Object.fromEntries(列出素材(族).map((名) => [名, 素材地址(族, 名)])) as Record<素材名<族>, string>;
export const 计划类别图标 = 图表('计划类别');
export const 安全筛查图标 = 图表('安全筛查');
