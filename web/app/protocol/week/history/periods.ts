/*
 * Turns weekly reports into past periods and works out their order, status, date range and kept
 * agreement days. A period runs seven days from its start date unless a later accepted plan
 * replaces it, so both status and range need the full list of periods, not just the one shown.
 * Dates are compared and sorted as year-first strings.
 */
import { 业务日期偏移 } from '../../../../toolkit/contracts/business-date';
import type { 说明书 } from '../../../../toolkit/contracts/guide-document';
import { 记下失败 } from '../../../../toolkit/contracts/log';
import { type 协议文档, 协议文档模式 } from '../../../../toolkit/contracts/plan-document';
import { 读给人看 } from '../../../../toolkit/contracts/reading';
import { 读取集合 } from '../../../shell/data/document-store';
import type { 周报 } from '../../../shell/data/weekly-reports';
import { 取用户业务日期 } from '../../../shell/session/business-day';
import { 统计约定守住天数 } from '../../guide/lookups';
import type { 说明书状态 } from '../../guide/pieces';
import { type 复盘摘要, 复盘摘要模式, 读出说明书 } from '../../guide-records';
import { 写日期 } from '../../preview/texts';
import type { 约定守住项 } from '../review/content';

export type 往期 = { 报告id: string; 开始日期: string; 说明书: 说明书; 复盘: 复盘摘要 | undefined };

/** 没有说明书的、读不懂的周报不算一期。 */
export function 整理往期(周报们: readonly 周报[]): 往期[] {
  return 周报们.flatMap(({ _id, weekStart, prescription, review }) => {
    const 说明书 = 读出说明书(prescription);
    const 复盘 = review ? 读给人看('复盘', 复盘摘要模式, review) : undefined;
    return 说明书 ? [{ 报告id: _id, 开始日期: weekStart, 说明书, 复盘 }] : [];
  });
}

/** 同一天写过几份的，后写的在前。 */
export const 新的在前 = (甲: 往期, 乙: 往期): number =>
  乙.开始日期.localeCompare(甲.开始日期) || 乙.说明书.createdAt - 甲.说明书.createdAt;

/** 比它后采纳的：它没走完七天，也到此为止。 */
const 换掉它的 = ({ 说明书: { createdAt } }: 往期, 全部: readonly 往期[]) =>
  全部.filter(({ 说明书 }) => 说明书.status !== 'draft' && 说明书.createdAt > createdAt);

/** 七天没走完就重新生成过的，也已经过去了：只有最新采纳的那一期可能还在做。 */
export function 往期状态(这期: 往期, 全部: readonly 往期[], 今天 = 取用户业务日期()): 说明书状态 {
  if (这期.说明书.status === 'draft') return '草稿';
  // The offset of 6 gives the seventh day, which still counts as running: a start on 2026-12-01 is
  // over from 2026-12-08.
  const 过去了 = 换掉它的(这期, 全部).length > 0 || 今天 > 业务日期偏移(这期.开始日期, 6);
  return 过去了 || 这期.复盘 ? '已完成' : '执行中';
}

/** 到换上下一期的那天为止。不是今年开始的，带上年份。 */
export function 往期日期范围(这期: 往期, 全部: readonly 往期[], 今天 = 取用户业务日期()): string {
  const 开始 = 这期.开始日期;
  // The earliest date wins. A start on Dec 1 would end on Dec 7, but with replacements from Dec 5
  // and Dec 8 it ends on Dec 5.
  const [结束 = 开始] = [业务日期偏移(开始, 6), ...换掉它的(这期, 全部).map(({ 开始日期 }) => 开始日期)].sort();
  const 写 = (日期: string, 带年: boolean) =>
    写日期(日期, { month: 'short', day: 'numeric', ...(带年 && { year: 'numeric' }) });
  const 头一天 = 写(开始, 开始.slice(0, 4) !== 今天.slice(0, 4));
  // A plan replaced on its first day shows one date. So does one whose replacement carries an
  // earlier date, which happens when the user's local day moves back.
  return 结束 <= 开始 ? 头一天 : `${头一天}—${写(结束, false)}`;
}

export async function 读取往期计划(reportId: string): Promise<协议文档 | null> {
  const 条件 = { filters: { reportId }, orderBy: { field: 'generatedAt', direction: 'desc' } } as const;
  return (await 读取集合('user_protocols', 协议文档模式, 条件))[0] ?? null;
}

/** 复盘里写下的优先，其次是打卡里数出来的；两样都没有的约定不列。 */
export async function 计算约定守住天数({ 报告id, 说明书, 复盘 }: 往期, 读计划 = 读取往期计划): Promise<约定守住项[]> {
  const { agreements = [] } = 说明书;
  if (agreements.length === 0) return [];
  // A failed read leaves no counts, so agreements with a day count in the review are still listed.
  const 计划 = await 读计划(报告id).catch(记下失败('约定守住天数读取打卡失败'));
  const 数出的们 = 计划 ? 统计约定守住天数(说明书, 计划) : [];
  return agreements.flatMap(({ id, text, unit }) => {
    const 写下的 = 复盘?.agreementNotes?.find((项) => 项.id === id);
    const 数出的 = 数出的们.find((项) => 项.id === id);
    // A recorded 0 is kept, because ?? passes over only null and undefined.
    const keptDays = 写下的?.keptDays ?? 数出的?.keptDays;
    if (keptDays === undefined) return [];
    // The total comes from the check-ins even when the kept days come from the review: 1 noted day
    // and 3 counted days give 1/3. With no count it is 1 for a weekly agreement and 7 otherwise.
    return { id, text, keptDays, totalDays: 数出的?.totalDays ?? (unit === '每周' ? 1 : 7), note: 写下的?.note };
  });
}
