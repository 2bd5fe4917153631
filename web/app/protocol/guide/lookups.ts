/*
 * Reads the user's recent weekly reports and picks from them the newest draft, or the accepted
 * guide whose plan has run out and is still to be reviewed. Both choices go through 读取最近说明书, which
 * drops guides it can't read and keeps the database order. For a review, the plan on record
 * decides which accepted guide was really followed, and its daily tasks are then counted to show
 * how well the agreements were kept. A separate check decides from a finished preflight whether
 * its draft can be continued.
 */
import * as z from 'zod';
import type { 生成预检 } from '../../../toolkit/contracts/api/guide';
import type { 说明书 } from '../../../toolkit/contracts/guide-document';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { type 协议文档, 读取任务完成, 读取协议到期 } from '../../../toolkit/contracts/plan-document';
import { 尽量读出 } from '../../../toolkit/contracts/reading';
import { 读取集合, type 问法 } from '../../shell/data/document-store';
import { 读取最近护肤计划 } from '../../shell/data/plans';
import type { 用户档案 } from '../../shell/data/profiles';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 见到说明书 } from '../generation/safety-rule';
import { 说明书概要模式, 读出任务说明, 读出说明书 } from '../guide-records';

export type 说明书草稿 = { 报告id: string; 说明书: 说明书 };
/** 是哪一份：服务也许在同一份报告里重写，所以连写于何时一起认。没有草稿是空的。 */
export const 草稿标识 = (草稿?: 说明书草稿 | null) => (草稿 ? `${草稿.报告id} ${草稿.说明书.createdAt}` : '');
export type 上一期 = 说明书草稿 & { 已复盘: boolean };
export type 约定守住 = { id: string; text: string; keptDays: number; totalDays: number };

/**
 * Apart from _id the fields are unknown and optional, so one malformed guide doesn't make the
 * whole read fail; it is judged later, one report at a time.
 */
const 周报模式 = z.object({
  _id: z.string(),
  weekStart: z.unknown().optional(),
  prescription: z.unknown().optional(),
  review: z.unknown().optional(),
});

/** 最近的五份。同一天的几份是旧的在前，五份都是同一天的，那天最新的就还在后面。 */
async function 读取最近周报(问?: 问法) {
  const 读 = (limit: number) =>
    读取集合('user_weekly_reports', 周报模式, { orderBy: { field: 'weekStart', direction: 'desc' }, limit }, 问);
  const 五份 = await 读(5);
  const 那一天 = 五份[4]?.weekStart;
  // The list is sorted by day, newest first, so if the first and fifth share a day, all five do.
  // With fewer than five reports, or a fifth from an earlier day, nothing is hidden behind the
  // limit and the first read is enough.
  if (!那一天 || 那一天 !== 五份[0]?.weekStart) return 五份;
  // The second read can bring in older days as well; they are dropped so that the result covers
  // the newest day alone, up to 100 reports.
  return (await 读(100)).filter(({ weekStart }) => weekStart === 那一天);
}

/** 读不懂的跳过；她也许正照着它过，所以写于何时照样看。 */
export async function 读取最近说明书(问?: 问法): Promise<上一期[]> {
  const 周报们 = await 读取最近周报(问);
  // Uses the looser summary schema, so a creation time is still passed on for a guide the full
  // reader rejects below. An unreadable time counts as 0.
  见到说明书(...周报们.map(({ prescription }) => 尽量读出(说明书概要模式, prescription).值?.createdAt ?? 0));
  return 周报们.flatMap(({ _id, prescription, review }) => {
    const 说明书 = 读出说明书(prescription);
    return 说明书 ? [{ 报告id: _id, 说明书, 已复盘: review !== undefined && review !== null }] : [];
  });
}

/**
 * Sorts by creation time because the query order says nothing reliable within one day, where older
 * reports come first. The filter has already made a new array, so sorting in place doesn't reorder
 * the caller's list.
 */
export const 取最新草稿 = (说明书们: 上一期[]): 说明书草稿 | null =>
  说明书们
    .filter(({ 说明书 }) => 说明书.status === 'draft')
    .sort((甲, 乙) => 乙.说明书.createdAt - 甲.说明书.createdAt)[0] ?? null;

export const 读取最新说明书草稿 = async (问?: 问法): Promise<说明书草稿 | null> => 取最新草稿(await 读取最近说明书(问));

/**
 * Gives null when there is no accepted guide or plan, when the chosen guide was already reviewed,
 * or when the plan has not run out by today's business date. It doesn't go on to an older guide
 * after a reviewed one, so the user isn't asked about a period long past.
 */
export async function 读取待复盘上一期(): Promise<{ 上一期: 上一期; 约定守住: 约定守住[] } | null> {
  const 采纳过的 = (await 读取最近说明书()).filter(({ 说明书 }) => 说明书.status === 'accepted');
  if (采纳过的.length === 0) return null;
  const [计划] = await 读取最近护肤计划(1);
  // 同一天重新生成过，两份的 weekStart 一样：真正做过的是计划指着的那份。
  const 上一期 = 采纳过的.find(({ 报告id }) => 报告id === 计划?.reportId) ?? 采纳过的[0];
  if (!上一期 || 上一期.已复盘 || !计划 || !读取协议到期(计划, 取用户业务日期())) return null;
  return { 上一期, 约定守住: 统计约定守住天数(上一期.说明书, 计划) };
}

/**
 * Makes one task comparable across days: d0-water and d3-water both become water.
 */
export const 去掉日前缀 = (任务id: string): string => 任务id.replace(/^d\d+-/, '');

/**
 * Finds the task behind each agreement and counts the days it was done. A task present on 5 of 7
 * days and done on 3 gives 3 of 5; an agreement without a matching task gives 0 of 7. A plan
 * without days gives an empty list.
 */
export function 统计约定守住天数(
  { agreements = [], taskMeta }: { agreements?: { id: string; text: string }[] | undefined; taskMeta?: unknown },
  计划: 协议文档,
): 约定守住[] {
  const 各天 = 计划.weeklyProtocol?.days ?? [];
  if (各天.length === 0) return [];
  const 元数据 = 读出任务说明(taskMeta);
  // The group in the task notes takes precedence over the category stored on the task itself.
  const 首日的 = (各天[0] ?? []).filter(({ id, category }) => (元数据[id]?.group ?? category) === '约定');
  return agreements.map(({ id, text }, 位置) => {
    // Tries the surest link first: the agreement id in the task notes, then equal text on the
    // first day, then the same position among that day's agreements. The last one relies on both
    // lists being in the same order.
    const 任务id =
      Object.keys(元数据).find((键) => 元数据[键]?.agreementId === id) ??
      (首日的.find(({ content }) => content.trim() === text.trim()) ?? 首日的[位置])?.id;
    // Days without the task add nothing, so they don't count as missed. Completion is looked up
    // with that day's own task id, not the id found on the first day.
    const 做没做 = 各天.flatMap((任务们, 日序号) => {
      const 任务 = 任务id && 任务们.find((项) => 去掉日前缀(项.id) === 去掉日前缀(任务id));
      return 任务 ? [读取任务完成(计划, 日序号, 任务.id)] : [];
    });
    return { id, text, keptDays: 做没做.filter(Boolean).length, totalDays: 做没做.length || 各天.length };
  });
}

/** 连同它照着看的：流程不必再读一遍。 */
export type 预检结果 = 生成预检 & { 档案: 用户档案 | null; 草稿: 说明书草稿 | null };

/** 过期的、别的语言的，都不能接着用。 */
export const 读取可续接草稿 = (预检: Pick<预检结果, 'draft' | '草稿'>): 说明书草稿 | null =>
  预检.draft?.stale || (预检.草稿?.说明书.language ?? 获得当前语言()) !== 获得当前语言() ? null : 预检.草稿;
