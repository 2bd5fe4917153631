/*
 * Sorts a day's tasks into display groups and finds the weekly agreements to show as placeholders.
 * 每周约定 produces the texts that 排成组 puts into the 约定 group, which can therefore appear without a
 * single task.
 */
import {
  任务分组,
  type 任务组,
  任务组们,
  type 任务说明,
  type 协议任务项,
} from '../../../toolkit/contracts/plan-document';
import type { 约定, 说明书概要 } from '../guide-records';

export type 任务说明表 = Readonly<Record<string, 任务说明>>;

export type 一组任务 = { 组: 任务组; 任务们: 协议任务项[]; 占位们: readonly string[] };

/** 空着的组不出现；组内按步骤先后，同一步保持计划里的顺序。 */
export function 排成组(
  任务们: readonly 协议任务项[],
  元数据: 任务说明表,
  每周约定们: readonly string[] = [],
): 一组任务[] {
  // A task without details counts as step 0 and comes first in its group.
  const 步骤 = ({ id }: 协议任务项) => 元数据[id]?.step ?? 0;
  return 任务组们
    .map((组) => ({
      组,
      任务们: 任务们.filter(({ id }) => 任务分组(元数据[id]) === 组).sort((甲, 乙) => 步骤(甲) - 步骤(乙)),
      占位们: 组 === '约定' ? 每周约定们 : [],
    }))
    .filter(({ 任务们, 占位们 }) => 任务们.length + 占位们.length > 0);
}

/** 明说了每周几次，不管单位怎么写。 */
const 明说每周 = [/每周|每星期|每个?礼拜|一周[一两二三四五六\d]*次/, /\bweekly\b|\b(?:every|each|per|a) week\b/i];
/** 像是一周里的某一天；单位没写时才作数。 */
const 像是每周 = [
  /[这本]周|周[一二三四五六日天末]/,
  /\bthis week\b|\b(?:mon|tues|wednes|thurs|fri|satur|sun)days?\b|\bweekends?\b/i,
];

export function 是每周约定({ text, unit }: Pick<约定, 'text' | 'unit'>): boolean {
  if (明说每周.some((规则) => 规则.test(text))) return true;
  // A given unit decides alone; the looser weekday patterns are tried only without one.
  return unit ? unit === '每周' : 像是每周.some((规则) => 规则.test(text));
}

/** 第 7 天才来勾选的约定，平时先占个位置。任务对不上是哪条约定时，不猜。 */
export function 每周约定(
  { agreements }: 说明书概要,
  元数据: 任务说明表 | undefined,
  当天任务id们: readonly string[],
): string[] {
  if (!元数据) return [];
  const 约定任务们 = 当天任务id们.flatMap((id) => {
    const 说明 = 元数据[id];
    return 说明 && 任务分组(说明) === '约定' ? [说明] : [];
  });
  // One unmatched task could stand for any of the agreements, and a placeholder might then show it
  // twice.
  if (约定任务们.some(({ agreementId }) => !agreementId)) return [];
  const 已有 = new Set(约定任务们.map(({ agreementId }) => agreementId));
  return (agreements ?? []).filter((项) => 是每周约定(项) && !已有.has(项.id)).map(({ text }) => text);
}
