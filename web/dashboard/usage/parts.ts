/*
 * Supplies the small building blocks shared by the usage pages: safe lookup of counts, ranked
 * distributions, daily chart panels and percentages. The daily panel gives its callback a lookup
 * bound to one day's values, and 百分之 produces a callback of just that shape, so the two plug
 * together.
 */
import type { 子内容 } from '../../toolkit/base';
import type { 使用详情答复 } from '../../toolkit/contracts/api/dashboard';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建待定提示, 创建数据面板, 创建横条, 创建横条列表, type 面板头 } from '../kit/blocks';
import { 创建按天柱图 } from '../kit/chart';
import { 占比文案, 合计, 计数文案 } from '../kit/formats';

type 计数表 = Record<string, number>;

export const 业务日口径 = () => 双语('按业务日（凌晨 3 点分界）', 'By business day (3 AM cut-off)');
export const 没有状态文案 = () => 双语('这个区间里没有每日状态上报', 'No daily state reported in this range');

/** 没报上来的数当作 0。 */
export const 取数 = (表: 计数表 | undefined) => (名: string) => 表?.[名] ?? 0;
/**
 * Object.entries makes a new array, so sorting does not reorder the answer.
 */
export const 从多到少 = (表: 计数表 = {}) => Object.entries(表).sort((甲, 乙) => 乙[1] - 甲[1]);

/**
 * By default the base is the sum, so the shares add up to the whole: { a: 3, b: 1 } gives 3/4 and
 * 1/4. Pass a number of people instead when one person can fall under several keys; with a base of
 * 10 the same table gives 3/10 and 1/10.
 */
export function 创建分布(表: 计数表 = {}, 取名: (键: string) => string, 基数 = 合计(Object.values(表))): 子内容 {
  // Also keeps the shares below from dividing by 0.
  if (基数 === 0) return 创建待定提示(双语('没有数据', 'No data'));
  return 创建横条列表(从多到少(表).map(([键, 数]) => 创建横条(取名(键), 数, 基数, 计数文案(数), 占比文案(数, 基数))));
}

/**
 * 取值 runs once per day; null stands for a day without a usable figure.
 */
export function 创建按天面板(
  头: 面板头,
  回答: 使用详情答复,
  取值: (数: (名: string) => number) => number | null,
  格式?: (值: number) => string,
  附加?: 子内容,
): HTMLElement {
  // A note from the header replaces only the second half; the business-day part stays in front.
  const 口径 = `${业务日口径()} · ${头.口径 ?? 双语('最高的一天已标出', 'The highest day is highlighted')}`;
  return 创建数据面板({ ...头, 口径 }, [创建按天柱图(回答, ({ values }) => 取值(取数(values)), 格式), 附加]);
}

/** 某个指标占另一个的百分之几；那天没有分母就是空的。 */
export const 百分之 = (分子: string, 分母: string) => (数: (名: string) => number) =>
  数(分母) > 0 ? (数(分子) / 数(分母)) * 100 : null;
/**
 * Expects a value already on the 0 to 100 scale, as 百分之 returns: 3 of 12 is 25, shown as "25%".
 */
export const 整百分数 = (值: number) => `${值.toFixed(0)}%`;
