/*
 * Defines the shape of a seven-day plan and the pure functions that read and change it. Raw data
 * is parsed by 协议文档模式 first; readers then weigh each task's own completed flag against
 * completedMap. Setters leave their argument alone and hand back the result, sharing untouched
 * parts, so callers must keep what is returned. Day numbers run from 0 to 6, counted from
 * startDate.
 */
import * as z from 'zod';
import { 业务日期偏移, 计算日期字符串差 } from './business-date';
import { 是记录 } from './envelope';
import { 模型文字 } from './model-text';
import { 整个, 要紧 } from './reading';

/**
 * bedtime must be a two-digit 24-hour time: '07:30' passes, '7:30' and '24:00' do not.
 */
const 睡眠记录模式 = z.object({
  kind: z.literal('sleep'),
  bedtime: z.string().regex(/^([01]\d|2[0-3]):[0-5]\d$/),
  quality: z.enum(['good', 'ok', 'poor']),
  savedAt: z.number(),
});
const 运动记录模式 = z.object({
  kind: z.literal('exercise'),
  level: z.enum(['none', 'walk', 'under30', 'over30']),
  activities: z.array(z.enum(['run', 'yoga', 'strength', 'bike', 'stretch'])).default([]),
  savedAt: z.number(),
});
export const 记录值模式 = z.discriminatedUnion('kind', [睡眠记录模式, 运动记录模式]);
export type 记录值 = z.infer<typeof 记录值模式>;
/**
 * Keys each record type by its kind. 记录认法 must cover every key, so a new kind fails to compile
 * until it has an entry there.
 */
export type 各种记录 = { [值 in 记录值 as 值['kind']]: 值 };

/**
 * 要写下内容的任务怎么认：先看类别，它也是图标的名字；认不出时看内容里的字眼，先写的先认。
 * 饮食记在饮食页，计划里没有它的值。
 */
export const 记录认法 = {
  sleep: { 类别: '睡眠', 字眼: /睡|\bsleep|bedtime/ },
  exercise: { 类别: '运动', 字眼: /动|散步|\bwalk|exercise|workout/ },
  diet: { 类别: '饮食', 字眼: /饭|吃|餐|\b(?:meal|eat|food)/ },
} as const satisfies Record<keyof 各种记录 | 'diet', { 类别: string; 字眼: RegExp }>;
export type 记录类型 = keyof typeof 记录认法;

/** 最近一次记下的入睡时间；同时记下的以靠前的为准。 */
export function 最近入睡时间(记录们: readonly 记录值[]): string | null {
  const 睡眠们 = 记录们.filter((记录) => 记录.kind === 'sleep');
  // filter has already made a new array, so sorting in place leaves the caller's list alone. The
  // sort is stable, which keeps the earlier of two equal savedAt values in front.
  return 睡眠们.sort((甲, 乙) => 乙.savedAt - 甲.savedAt)[0]?.bedtime ?? null;
}

/** 服务没有值的字段应当不在；旧的回答里会是 null，读的时候两样都收。 */
export const 可缺 = <T extends z.ZodType>(模式: T) =>
  模式
    .nullable()
    .transform((值) => 值 ?? undefined)
    .optional();

export const 协议时段模式 = z.enum(['早', '晚', '全天']);
export const 协议装备动作模式 = z.enum(['建议使用', '今日禁用']);
/** 不认得的动作按最小心的读：要怎么做，任务的话里写着。 */
const 有字的 = z.string().min(1);
/**
 * The known actions are tried first, and other non-empty text becomes 今日禁用. An empty string fails
 * both branches, so lenient reading drops the field instead of turning it into a ban.
 */
const 读到的装备动作 = z.union([协议装备动作模式, 有字的.transform(() => '今日禁用' as const)]);

/**
 * looseObject keeps keys it does not know, so they survive when the setters copy a task.
 */
export const 协议任务项模式 = z.looseObject({
  id: z.string(),
  category: z.string().default(''),
  slot: 可缺(协议时段模式),
  content: 模型文字,
  optional: z.boolean().default(false),
  isNew: z.boolean().default(false),
  completed: z.boolean().default(false),
  value: 可缺(整个(记录值模式)),
  linkedAssetId: 可缺(z.string()),
  linkedAssetAction: 可缺(读到的装备动作),
  assetDataChanged: z.boolean().default(false),
});
export type 协议任务项 = z.infer<typeof 协议任务项模式>;

/** 第 7 天的肤质记录是这个类别的任务。 */
export const 肤质记录类别 = '肤质记录';

/** 没有它就是没有计划，所以读不懂时不能当作没有。 */
export const 周计划模式 = z.looseObject(
  {
    startDate: z.string(),
    generatedAt: z.number().default(0),
    days: z.array(z.array(协议任务项模式)).length(7),
    completedMap: 可缺(z.record(z.string(), z.unknown())),
  },
  要紧,
);
export type 周计划 = z.infer<typeof 周计划模式>;

/** `user_protocols` 的一个文档：一份七天的计划。 */
export const 协议文档模式 = z.looseObject({
  _id: z.string(),
  userId: z.string().default(''),
  version: 可缺(z.number().int()),
  reportId: 可缺(z.string()),
  source: 可缺(z.string()),
  generationSource: 可缺(z.string()),
  generatedAt: z.number(),
  createdAt: 可缺(z.number()),
  updatedAt: 可缺(z.number()),
  weeklyProtocol: 可缺(周计划模式),
});
export type 协议文档 = z.infer<typeof 协议文档模式>;

/** 断网时记下的一次打卡；`baseCompleted` 是改之前服务那边的状态。 */
export type 协议离线变更 = {
  operationId: string;
  protocolId: string;
  itemId: string;
  businessDate: string;
  baseVersion: number;
  baseCompleted: boolean;
  completed: boolean;
};

/** 页面上从早到晚的顺序。 */
export const 任务组们 = ['早', '晚', '约定', '记录', '补剂'] as const;
export type 任务组 = (typeof 任务组们)[number];
export type 任务说明 = {
  group?: 任务组 | undefined;
  slot?: '早' | '晚' | '全天' | undefined;
  step: number;
  role: string;
  goalIds: string[];
  missingGear?: boolean | undefined;
  agreementId?: string | undefined;
  usage?: { requirement: string; technique: string; cautions: string[] } | undefined;
};

/** 每画一次，每项任务都要问它是哪天的；一份计划的七天只算一回。 */
const 各计划的日子 = new WeakMap<周计划, string[]>();

/**
 * Dates are cached per week object, and the entry goes when the week does. Setters build a new
 * week and so start a new cache; changing startDate in place would leave stale dates behind.
 */
function 第几天的日期(周: 周计划, 日序号: number): string {
  const 日子们 = 各计划的日子.get(周) ?? [];
  各计划的日子.set(周, 日子们);
  日子们[日序号] ??= 业务日期偏移(周.startDate, 日序号);
  return 日子们[日序号];
}

export function 读取任务完成({ weeklyProtocol: 周 }: 协议文档, 日序号: number, 任务id: string): boolean {
  if (!周) return false;
  const 原样 = 周.days[日序号]?.find(({ id }) => id === 任务id)?.completed ?? false;
  const 当天 = 周.completedMap?.[第几天的日期(周, 日序号)];
  // A dated record settles the matter: a task missing from it falls back to its own flag, and the
  // old key is not consulted. The old key counts only when that date holds no record.
  if (是记录(当天)) return typeof 当天[任务id] === 'boolean' ? 当天[任务id] : 原样;
  // 早先的计划用“第几天:任务”记。
  const 旧式 = 周.completedMap?.[`${日序号}:${任务id}`];
  return typeof 旧式 === 'boolean' ? 旧式 : 原样;
}

/**
 * Copies the chosen day and the matching task, while the other days keep their arrays. An id
 * absent from that day changes no task.
 */
function 改任务(协议: 协议文档, 日序号: number, 任务id: string, 改: (任务: 协议任务项) => 协议任务项): 协议文档 {
  const 周 = 协议.weeklyProtocol;
  if (!周) return 协议;
  const days = 周.days.map((任务们, 位置) =>
    位置 === 日序号 ? 任务们.map((任务) => (任务.id === 任务id ? 改(任务) : 任务)) : 任务们,
  );
  return { ...协议, weeklyProtocol: { ...周, days } };
}

function 记完成(协议: 协议文档, 日期: string, 任务id: string, 完成: boolean): 协议文档 {
  const 周 = 协议.weeklyProtocol;
  if (!周) return 协议;
  const 当天 = 周.completedMap?.[日期];
  // Only the dated form is written, and it outranks an old index key for this task. Anything under
  // that date that is not a record is replaced.
  const completedMap = { ...周.completedMap, [日期]: { ...(是记录(当天) ? 当天 : {}), [任务id]: 完成 } };
  return { ...协议, weeklyProtocol: { ...周, completedMap } };
}

export function 设置任务记录值(协议: 协议文档, 日序号: number, 任务id: string, 值?: 记录值): 协议文档 {
  // Taking value out by destructuring means a call without 值 removes the field instead of storing
  // undefined.
  return 改任务(协议, 日序号, 任务id, ({ value: _旧, ...任务 }) => (值 ? { ...任务, value: 值 } : 任务));
}

/** 没做的任务不留记录值；勾上而没给新的，就留着旧的。 */
export function 设置任务完成(协议: 协议文档, 日序号: number, 任务id: string, 完成: boolean, 值?: 记录值): 协议文档 {
  if (!协议.weeklyProtocol) return 协议;
  const 记好 = 记完成(协议, 业务日期偏移(协议.weeklyProtocol.startDate, 日序号), 任务id, 完成);
  // Unticking passes undefined even if a value was supplied, so an undone task cannot keep one.
  return 完成 && !值 ? 记好 : 设置任务记录值(记好, 日序号, 任务id, 完成 ? 值 : undefined);
}

export function 应用离线变更(协议: 协议文档, 变更们: readonly 协议离线变更[]): 协议文档 {
  // Changes apply in list order, so the later of two for the same task and date wins. Record
  // values are left as they are.
  return 变更们
    .filter(({ protocolId }) => protocolId === 协议._id)
    .reduce((现在, { businessDate, itemId, completed }) => 记完成(现在, businessDate, itemId, completed), 协议);
}

export function 任务分组(说明: 任务说明 | undefined): 任务组 {
  if (!说明) return '记录';
  if (说明.group) return 说明.group;
  if (说明.slot === '早' || 说明.slot === '晚') return 说明.slot;
  // 全天 is not a group of its own, so such tasks are sorted by role here.
  return 说明.role === '补剂' ? '补剂' : '记录';
}

/** 还没开始的计划停在第一天，过完的停在最后一天。 */
export function 计算日序号(开始日期: string, 今天: string): number {
  return Math.min(6, Math.max(0, 计算日期字符串差(开始日期, 今天)));
}

export type 协议到期 = { 已完成: number; 总数: number; 开始日期: string; 结束日期: string };

/** 计划还没过完时答 null。 */
export function 读取协议到期(协议: 协议文档, 今天: string): 协议到期 | null {
  const 周 = 协议.weeklyProtocol;
  // Seven days after the start is the first day outside the plan. Comparing as strings follows the
  // calendar as long as both dates are YYYY-MM-DD.
  if (!周 || 业务日期偏移(周.startDate, 7) > 今天) return null;
  const 任务们 = 周.days.flatMap((当天, 日序号) => 当天.map(({ id }) => 读取任务完成(协议, 日序号, id)));
  return {
    已完成: 任务们.filter(Boolean).length,
    总数: 任务们.length,
    开始日期: 周.startDate,
    结束日期: 业务日期偏移(周.startDate, 6),
  };
}
