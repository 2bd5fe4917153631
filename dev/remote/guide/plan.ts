/*
 * Expands a guide draft into seven days of tasks and the two documents saved once the guide is
 * accepted. 当天的步骤 builds one day's list from the routine, agreements, records and supplements; 排计划
 * calls it for each day, gives the tasks their final ids and fills taskMeta and completedMap along
 * the way. Both maps must be filled before the documents are assembled, since 存成文档 takes a
 * snapshot of them.
 */
import { 业务日期偏移 } from '../../../web/toolkit/contracts/business-date';
import type { JSON对象 } from '../../../web/toolkit/contracts/envelope';
import { 星期们 } from '../../../web/toolkit/contracts/guide-document';
import type { 任务组 } from '../../../web/toolkit/contracts/plan-document';
import { type 文本, 译出 } from '../seeds/content/bilingual';
import { 护肤步骤们, 歇一晚, type 用法, 第七天记录, 记录们 } from './steps';
import { 补剂们 } from './tables';
import { type 底稿, 认成分 } from './writer';

/** 一天里的一件事。 */
export type 步骤 = {
  id: string;
  组: 任务组;
  时段: '早' | '晚' | '全天';
  类别: string;
  内容: 文本 | string;
  角色?: string;
  产品?: string | undefined;
  今日禁用?: true;
  约定?: string;
  目标?: readonly string[];
  用法?: 用法 | undefined;
};

/**
 * The round trip through JSON drops keys whose value is undefined, such as missingGear,
 * linkedAssetId or value, so the stored documents hold no empty fields.
 */
export const 存成文档 = (值: object): JSON对象 => JSON.parse(JSON.stringify(值)) as JSON对象;

/** 星期日是 0，往前挪成星期一开头。 */
const 读取星期 = (日期: string): string => 星期们[(new Date(`${日期}T00:00:00Z`).getUTCDay() + 6) % 7] ?? '';

function 当天的步骤(底稿: 底稿, 天: number, 日期: string): 步骤[] {
  const 护肤 = (组: '早' | '晚') =>
    底稿.routine[组 === '早' ? 'morning' : 'evening'].flatMap(({ id = '', role, assetId, onlyOnDays }): 步骤[] => {
      // A routine entry with no matching row for its time of day and role is left out of the day.
      const 规则 = 护肤步骤们.find((项) => 项.组 === 组 && 项.角色 === role);
      if (!规则) return [];
      const 共有 = { 组, 时段: 组, 类别: '护肤', 角色: role, 产品: assetId };
      const 要用 = (哪天: string) => onlyOnDays?.includes(读取星期(哪天)) ?? true;
      if (!要用(日期)) {
        // A rest note follows a treatment night only. With treatment on 周二 and 周五, it shows on 周三
        // and 周六, and the other nights show nothing. Day 0 gets none, because the night before
        // lies outside the plan.
        const 歇着 = role === '功效' && 天 > 0 && 要用(业务日期偏移(日期, -1));
        return 歇着 ? [{ ...共有, id: 'pm-rest', 内容: 歇一晚, 今日禁用: true }] : [];
      }
      // 功效那一步说出成分：产品的名字里不一定有。
      const [成分] = role === '功效' ? 认成分(底稿.generatorRaw.依据.产品们.find((项) => 项.id === assetId)) : [];
      const 说法 = 译出(规则.内容, 底稿.language);
      // Replaces the words before the first comma, Chinese or Western: “功效产品，薄薄一层” becomes
      // “维A，薄薄一层”. The text has to be translated first, as the pattern works on one language.
      const 内容 = 成分 ? 说法.replace(/^[^，,]+/, 译出(成分.name, 底稿.language)) : 说法;
      return [{ ...共有, id, 内容, 目标: 规则.目标, 用法: 规则.用法 }];
    });
  const 最后一天 = 天 === 6;
  return [
    ...护肤('早'),
    ...护肤('晚'),
    ...底稿.agreements
      .filter(({ unit }) => unit !== '每周' || 最后一天)
      .map(({ id, text }): 步骤 => ({ id, 组: '约定', 时段: '全天', 类别: '护肤', 内容: text, 约定: id })),
    ...[
      ...记录们.filter(({ 类别 }) => 底稿.categories.includes(类别)),
      ...(最后一天 ? [{ id: 'skin-record', 类别: '肤质记录', 内容: 第七天记录 }] : []),
    ].map((记录): 步骤 => ({ ...记录, 组: '记录', 时段: '全天' })),
    ...底稿.supplements.map(({ assetId, name, timing }, 序号, 全部): 步骤 => {
      // Only the first supplement matching a kind gets its fixed id. Of two iron products the
      // first is iron and the second supplement- plus its assetId, so ids don't collide within a
      // day.
      const 种类 = 补剂们.find(({ 认 }) => 全部.findIndex((项) => 认.test(项.name)) === 序号);
      return {
        id: 种类?.id ?? `supplement-${assetId}`,
        组: '补剂',
        时段: timing === '早' ? '早' : '晚',
        类别: '补剂',
        角色: '补剂',
        内容: name,
        产品: assetId,
      };
    }),
  ];
}

export type 排计划选项 = {
  计划编号: string;
  报告编号: string;
  开始日期: string;
  时间: number;
  /** 已经做过的：第一天是 0；记录连同记下的内容。 */
  做过?: (天: number, 步骤: 步骤) => { value?: JSON对象 | undefined } | null;
};

/** 从开始那天起的七天，和采纳之后的那份说明书。 */
export function 排计划(底稿: 底稿, { 计划编号, 报告编号, 开始日期, 时间, 做过 }: 排计划选项) {
  const taskMeta: Record<string, object> = {};
  const completedMap: Record<string, Record<string, true>> = {};
  const days = Array.from({ length: 7 }, (_, 天) => {
    const 日期 = 业务日期偏移(开始日期, 天);
    const 勾过的: Record<string, true> = {};
    // The map is stored while still empty and filled through the same reference below, so a day
    // with nothing done keeps its entry.
    completedMap[日期] = 勾过的;
    return 当天的步骤(底稿, 天, 日期).map((步骤, _序号, 全部) => {
      // The day prefix starts at 1 while 天 starts at 0: the third day's sleep record is d3-sleep.
      // 写复盘 strips this prefix again.
      const id = `d${天 + 1}-${步骤.id}`;
      const 做了 = 做过?.(天, 步骤);
      if (做了) 勾过的[id] = true;
      // step is the 1-based place within the task's own group. missingGear needs a role, so
      // agreements and records are not flagged for lacking a product.
      taskMeta[id] = {
        group: 步骤.组,
        slot: 步骤.时段,
        step: 全部.filter(({ 组 }) => 组 === 步骤.组).indexOf(步骤) + 1,
        role: 步骤.角色 ?? '',
        goalIds: (步骤.目标 ?? []).filter((目标) => 底稿.goals.some((项) => 项.id === 目标)),
        missingGear: 步骤.角色 && !步骤.产品 ? true : undefined,
        agreementId: 步骤.约定,
        usage: 步骤.用法 && 译出(步骤.用法, 底稿.language),
      };
      return {
        id,
        category: 步骤.类别,
        slot: 步骤.时段,
        content: 译出(步骤.内容, 底稿.language),
        optional: 步骤.组 === '补剂',
        isNew: 底稿.periodNumber === 1 && 天 === 0,
        completed: Boolean(做了),
        assetDataChanged: false,
        linkedAssetId: 步骤.产品,
        linkedAssetAction: 步骤.产品 && (步骤.今日禁用 ? '今日禁用' : '建议使用'),
        value: 做了?.value,
      };
    });
  });
  const 共有 = { generationSource: 'prescription', createdAt: 时间, updatedAt: 时间 };
  // Both ends are included, so the seventh day is the start plus 6.
  const 本期 = { acceptedAt: 时间, periodStart: 开始日期, periodEnd: 业务日期偏移(开始日期, 6) };
  return {
    计划: 存成文档({
      ...共有,
      _id: 计划编号,
      version: 1,
      reportId: 报告编号,
      source: 'prescription',
      generatedAt: 时间,
      weeklyProtocol: { startDate: 开始日期, generatedAt: 时间, days, completedMap },
    }),
    报告: 存成文档({
      ...共有,
      _id: 报告编号,
      weekStart: 开始日期,
      reportNumber: 底稿.periodNumber,
      protocolDecision: 'accepted',
      prescription: { ...底稿, ...本期, status: 'accepted', taskMeta },
    }),
  };
}
