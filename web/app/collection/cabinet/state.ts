/*
 * Derives display order, collected figures and replay candidates from the page's blind box state.
 * Unless that state is 正常 the figure list is empty, so callers need no separate loading or error
 * branch.
 */
import type { 盲盒状态, 绒豆记录 } from '../../../toolkit/contracts/api/collection';
import { 全部系列, type 系列目录 } from '../../../toolkit/contracts/collectibles';

export type 页面盲盒状态 =
  { 类型: '读取中' } | { 类型: '读取失败' } | { 类型: '没有服务' } | { 类型: '正常'; 状态: 盲盒状态 };

const 取绒豆们 = (状态: 页面盲盒状态): 绒豆记录[] => (状态.类型 === '正常' ? 状态.状态.figures : []);
/**
 * An unreadable date parses to NaN and becomes 0: it sorts as oldest but still counts as
 * collected.
 */
const 开出时间 = ({ obtainedAt }: 绒豆记录) => Date.parse(obtainedAt) || 0;

export const 系列已收集 = (状态: 页面盲盒状态, 系列id: string): string[] =>
  取绒豆们(状态)
    .filter(({ seriesId }) => seriesId === 系列id)
    .map(({ figureId }) => figureId);

/** 最近开出过玩偶的系列在前，一只也没有的照目录的次序排在后面。 */
export function 排显示顺序(状态: 页面盲盒状态): 系列目录[] {
  const 从新到旧 = 全部系列
    .flatMap((系列) => 取绒豆们(状态).flatMap((绒豆) => (绒豆.seriesId === 系列.id ? { 系列, 绒豆 } : [])))
    .sort((甲, 乙) => 开出时间(乙.绒豆) - 开出时间(甲.绒豆) || (乙.绒豆.boxNumber ?? 0) - (甲.绒豆.boxNumber ?? 0));
  // A Set keeps the first occurrence, so appending the whole catalogue adds just the series that
  // have no figures.
  return [...new Set([...从新到旧.map(({ 系列 }) => 系列), ...全部系列])];
}

/** 还没读到状态时是 −1。 */
export const 最新开出 = (状态: 页面盲盒状态): number =>
  状态.类型 === '正常' ? Math.max(0, ...取绒豆们(状态).map(开出时间)) : -1;

const 认得 = ({ seriesId, figureId }: 绒豆记录) =>
  全部系列.some((系列) => 系列.id === seriesId && 系列.绒豆.some(({ id }) => id === figureId));

/** 这个版本不认得的玩偶演不出来；刚看过的，读到的也许还写着没揭晓。 */
export const 找补播绒豆 = (状态: 页面盲盒状态, 看过的: ReadonlySet<string>): 绒豆记录 | undefined =>
  取绒豆们(状态).find((绒豆) => !绒豆.revealedAt && 认得(绒豆) && !看过的.has(绒豆.id));
