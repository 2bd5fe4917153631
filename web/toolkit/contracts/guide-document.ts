/*
 * Describes the skin guide document in two forms built on one set of shared fields. The reading
 * form fills many missing lists and texts with empty values, so a page can show older or partial
 * documents. The complete form narrows loose strings to enums and requires most of those fields
 * from whoever writes the document. Types are taken from the reading form after its defaults are
 * applied, so code that uses them sees lists, not undefined.
 */
import * as z from 'zod';
import { 语言模式 } from './language';
import { 去掉标记, 模型文字 } from './model-text';
import { 可缺 } from './plan-document';
import { 整个, 要紧 } from './reading';

/** 皮肤说明书：周报的 `prescription`。页面用宽容的读取形式，写它的一方要满足完整形式。 */

export const 星期们 = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'] as const;
/**
 * Names a slot in the week schedule may take in the complete form, which also allows an empty
 * string; the reading form accepts other text.
 */
export const 排表格名们 = ['酸', '壬二酸', '烟酰胺', '封闭膏', '面膜', '维A', '祛痘', '抗氧化'] as const;
export const 计划类别模式 = z.enum(['护肤', '饮食', '运动', '睡眠', '补剂']);
export const 判决模式 = z.enum(['主力', '备用', '减频', '暂停', '不建议用']);
// biome-ignore format: 一行一个太长
export const 护肤品类别模式 = z.enum([
  '洁面', '卸妆', '面膜', '其他', '水', '精华', '乳霜', '防晒', '功效', '封闭', '未分类',
]);
export type 星期 = (typeof 星期们)[number];
export type 计划类别 = z.infer<typeof 计划类别模式>;
export type 判决 = z.infer<typeof 判决模式>;
export type 护肤品类别 = z.infer<typeof 护肤品类别模式>;

const 文字 = 模型文字;
const 文字们 = z.array(文字);
/**
 * Only a missing list becomes []; the default does not cover null or a malformed item.
 */
const 可空列表 = <T extends z.ZodType>(项: T) => z.array(项).default([]);

/** 新添的类别，老页面归到“其他”。 */
const 类别 = 护肤品类别模式.default('其他');
/**
 * One step of the morning or evening routine. Only role has a plain default; the fields through 可缺
 * carry no replacement value here.
 */
const 流程步骤模式 = z.object({
  /** 计划里任务的编号去掉“d几-”。 */
  id: 可缺(文字),
  role: 类别,
  assetId: 可缺(文字),
  assetName: 可缺(文字),
  /** 不知道只在哪几天用的，不能说成天天用。 */
  onlyOnDays: 可缺(整个(文字们, 要紧)),
});
/**
 * The verdict on one product. userOverride sits beside verdict instead of replacing it, so both
 * remain readable; use 有效判决 to get the one that counts.
 */
const 判决条目模式 = z.object({
  assetId: 文字.default(''),
  name: 文字.default(''),
  role: 类别,
  /** 不认得的判决，也许正是不让用。 */
  verdict: 判决模式.default('不建议用'),
  reason: 可缺(文字),
  imageUrl: 可缺(文字),
  userOverride: 可缺(z.object({ verdict: 判决模式.default('不建议用') })),
});
const 术语条目模式 = z.object({ term: 文字, explanation: 文字, relation: 可缺(文字), sections: 文字们 });
const 缺口模式 = z.object({ role: z.enum(['洁面', '乳霜', '防晒']), what: 文字 });
const 疑问模式 = z.object({ assetId: 文字, question: 文字 });
const 目标模式 = z.object({ id: 文字, text: 文字, measure: 文字 });
/**
 * day and slot are plain text here so that reading is lenient; the complete form narrows both with
 * extend.
 */
const 排表日模式 = z.object({ day: 文字, slot: 文字, assetId: 可缺(文字) });
const 补剂模式 = z.object({ assetId: 文字, name: 文字, timing: 文字, note: 文字 });
const 底本 = z.object({ coreId: 文字, coreVersion: z.number(), overlayIds: 文字们 });
const 约定单位 = 可缺(z.enum(['每周', '每天']));

/**
 * Spread first into both forms, so a key repeated after it wins, as base does in the complete
 * form. routine uses prefault because {} then still goes through the inner schema and gains empty
 * morning and evening lists; default would return the bare {}.
 */
const 两种形式共有 = {
  status: z.enum(['draft', 'accepted']),
  createdAt: z.number(),
  acceptedAt: 可缺(z.number()),
  periodStart: 可缺(文字),
  periodEnd: 可缺(文字),
  concerns: 可缺(文字们),
  base: 可缺(整个(底本)),
  mode: z.enum(['full', 'basic']).default('full'),
  categories: 可空列表(文字),
  situation: 文字.default(''),
  sources: 可空列表(z.object({ label: 文字, date: 文字 })),
  routine: z.object({ morning: 可空列表(流程步骤模式), evening: 可空列表(流程步骤模式) }).prefault({}),
  alternation: 文字.default(''),
  assetVerdicts: z.array(判决条目模式),
  /** 什么时候停用、什么时候看医生：缺了一句的说明书不能给人照着做。 */
  cautions: 整个(z.object({ emergency: 文字们, stop: 文字们, hospital: 文字们 })),
  expectations: 可空列表(文字),
  prerequisites: z.string(要紧).transform(去掉标记).default(''),
  changesFromLast: 可缺(文字们),
  taskMeta: 可缺(z.record(文字, z.unknown())),
  glossary: 可缺(z.array(术语条目模式)),
};

/**
 * status, createdAt, periodNumber, assetVerdicts and cautions have no default, so a document
 * without one of them has nothing to fall back on. In ingredientNotes, a malformed relatedAssetIds
 * becomes [] so that the note itself is kept.
 */
export const 说明书读取模式 = z.object({
  ...两种形式共有,
  schemaVersion: z.number().default(1),
  language: 可缺(语言模式),
  periodNumber: z.number(),
  periodTitle: 可缺(文字),
  headline: 可缺(文字),
  mainline: 可缺(文字),
  causesSummary: 可缺(文字),
  situationExtra: 可空列表(文字),
  causes: 可空列表(z.object({ text: 文字, basis: 可缺(文字), title: 可缺(文字), illustration: 可缺(文字) })),
  goals: 可空列表(目标模式.extend({ target: 可缺(文字), illustration: 可缺(文字) })),
  weekSchedule: 可空列表(排表日模式),
  unknown: 可空列表(疑问模式),
  needs: 可空列表(缺口模式),
  missingSlots: 可空列表(z.object({ role: 类别, fallback: 文字 })),
  /** 有没有不能和它一起用的、怀孕不能用的，都写在这里。 */
  ingredientNotes: 整个(z.array(z.object({ name: 文字, note: 文字, relatedAssetIds: 文字们.catch([]) })), 要紧).default(
    [],
  ),
  agreements: 可空列表(
    z.object({ id: 文字, text: 文字, basis: 文字.default(''), category: 可缺(文字), unit: 约定单位 }),
  ),
  lifestyle: 可空列表(z.object({ category: 文字, text: 文字, basis: 可缺(文字), goalIds: 可空列表(文字) })),
  supplements: 可空列表(补剂模式),
});

/**
 * Shared by agreements, which also allow 护肤, and lifestyle, which does not; 补剂 belongs to neither,
 * as supplements have their own list.
 */
const 生活类别 = ['饮食', '运动', '睡眠'] as const;

/**
 * weekSchedule must have exactly seven rows, but nothing here checks that the days differ or run
 * in order. validationNotes, reviewCap, generatorRaw and scheduleBase exist only in this form, so
 * parsing with the reading form drops them; headline, mainline and missingSlots are dropped the
 * other way round.
 */
export const 说明书完整模式 = z.object({
  ...两种形式共有,
  base: 底本,
  schemaVersion: z.literal(1),
  language: 语言模式,
  periodNumber: z.int().positive(),
  situationExtra: 文字们.optional(),
  causes: z.array(z.object({ text: 文字, basis: 文字, title: 文字.optional() })),
  goals: z.array(目标模式),
  weekSchedule: z.array(排表日模式.extend({ day: z.enum(星期们), slot: z.enum(['', ...排表格名们]) })).length(7),
  unknown: z.array(疑问模式),
  needs: z.array(缺口模式),
  ingredientNotes: z.array(z.object({ name: 文字, note: 文字, relatedAssetIds: 文字们 })),
  agreements: z.array(
    z.object({ id: 文字, text: 文字, basis: 文字, category: z.enum(['护肤', ...生活类别]), unit: 约定单位 }),
  ),
  lifestyle: z.array(z.object({ category: z.enum(生活类别), text: 文字, goalIds: 文字们, basis: 文字.optional() })),
  supplements: z.array(补剂模式.extend({ timing: z.enum(['早', '晚', '睡前', '随餐']) })),
  validationNotes: 文字们.optional(),
  reviewCap: z.object({ maxNights: z.number(), note: 文字 }).nullish(),
  generatorRaw: z.unknown().optional(),
  scheduleBase: z
    .object({ schedule: z.array(z.object({ day: 文字, slot: 文字 })), fromReview: z.boolean() })
    .optional(),
});

/**
 * The output type, taken after defaults and transforms; the input type would still show fields
 * such as causes as optional.
 */
export type 说明书 = z.output<typeof 说明书读取模式>;
export type 流程步骤 = z.output<typeof 流程步骤模式>;
export type 判决条目 = z.output<typeof 判决条目模式>;
export type 术语条目 = z.output<typeof 术语条目模式>;

/**
 * The user's own verdict wins: 主力 with an override of 暂停 gives 暂停. An override object without a
 * verdict has already become 不建议用 during parsing, so it wins as well.
 */
export const 有效判决 = ({ verdict, userOverride }: 判决条目): 判决 => userOverride?.verdict ?? verdict;
