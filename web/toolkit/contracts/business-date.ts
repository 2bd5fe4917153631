/*
 * Converts moments into calendar dates and business dates for a time zone, and does arithmetic on
 * the resulting YYYY-MM-DD strings. Dates are handled as UTC midnights, where a day is exactly
 * 86,400,000 ms, so daylight saving cannot disturb sums. The zone matters only when a moment is
 * read through the cached formatters. Finding the start of a business day goes the other way, by
 * searching over moments.
 */
import * as z from 'zod';

/** 业务日从当地 03:00 开始：熬夜到凌晨两点，仍算前一天。 */
export const 业务日起始小时 = 3;
const 一天 = 86_400_000;

export type 时刻 = number | Date;

const 日历字段 = ['year', 'month', 'day', 'hour'] as const;
type 日历 = Record<(typeof 日历字段)[number], number>;

/** 建一个格式比用它慢得多，所以每个时区只建一次；只有校验过的时区会进来。 */
const 各时区格式 = new Map<string, Intl.DateTimeFormat>();

function 创建日历格式(时区: string): Intl.DateTimeFormat {
  // h23 makes midnight read as hour 0. If it read as 24, the hour after midnight would not be
  // below 3 and would land in the new business day.
  return new Intl.DateTimeFormat('en-US', {
    timeZone: 时区,
    hourCycle: 'h23',
    year: 'numeric',
    month: 'numeric',
    day: 'numeric',
    hour: 'numeric',
  });
}

function 时区可用(时区: string): boolean {
  if (各时区格式.has(时区)) return true;
  try {
    创建日历格式(时区).format(0);
    return true;
  } catch {
    return false;
  }
}

const 零点 = (日期: string) => Date.parse(`${日期}T00:00:00Z`);
const 日期部分 = (毫秒: number) => new Date(毫秒).toISOString().slice(0, 10);

/**
 * The length test comes first, so an empty or overlong string never reaches Intl.
 */
export const IANA时区Schema = z
  .string()
  .refine((值) => 值.length >= 1 && 值.length <= 100 && 时区可用(值), '无效的 IANA 时区');

export const 业务日期Schema = z.string().refine((值) => {
  const 毫秒 = /^\d{4}-\d{2}-\d{2}$/.test(值) ? 零点(值) : Number.NaN;
  // Date parsing may roll 2024-02-30 over into March, so the date must survive the round trip. NaN
  // is ruled out first because toISOString throws on it.
  return !Number.isNaN(毫秒) && 日期部分(毫秒) === 值;
}, '日期不合法');

function 读取日历(时刻: 时刻, 时区: string): 日历 {
  let 格式 = 各时区格式.get(时区);
  if (!格式) {
    // Validation runs only on a cache miss and throws before anything is stored.
    格式 = 创建日历格式(IANA时区Schema.parse(时区));
    各时区格式.set(时区, 格式);
  }
  const 各部分 = 格式.formatToParts(时刻);
  const 读取 = (字段: (typeof 日历字段)[number]) => {
    const 部分 = 各部分.find(({ type }) => type === 字段);
    if (!部分) throw new Error(`无法读取时区日历的${字段}`);
    return Number(部分.value);
  };
  return { year: 读取('year'), month: 读取('month'), day: 读取('day'), hour: 读取('hour') };
}

function 拼成日期({ year, month, day }: 日历): string {
  return [String(year).padStart(4, '0'), String(month).padStart(2, '0'), String(day).padStart(2, '0')].join('-');
}

export function 计算自然日期(时刻: 时刻, 时区: string): string {
  return 拼成日期(读取日历(时刻, 时区));
}

export function 计算用户业务日期(时刻: 时刻, 时区: string): string {
  const 日历 = 读取日历(时刻, 时区);
  const 日期 = 拼成日期(日历);
  return 日历.hour < 业务日起始小时 ? 业务日期偏移(日期, -1) : 日期;
}

export function 业务日期偏移(日期: string, 天数: number): string {
  业务日期Schema.parse(日期);
  if (!Number.isInteger(天数)) throw new Error('业务日期偏移天数必须是整数');
  return 日期部分(零点(日期) + 天数 * 一天);
}

/** 业务日期的 UTC 零点，毫秒；用来给日子排序和相减。 */
export function 计算业务日期序号(时刻: 时刻, 时区: string): number {
  return 零点(计算用户业务日期(时刻, 时区));
}

export function 计算业务日期差(从: 时刻, 到: 时刻, 时区: string): number {
  return Math.floor((计算业务日期序号(到, 时区) - 计算业务日期序号(从, 时区)) / 一天);
}

/**
 * 业务日期等于 `日期` 的最早时刻。换夏令时的夜里，当地 03:00 可能不存在，也可能出现两次，
 * 所以不按钟面推算，而是找出日期翻过去的那一毫秒。
 */
export function 计算用户业务日起始时间(日期: string, 时区: string): number {
  业务日期Schema.parse(日期);
  const 世界时三点 = 零点(日期) + 业务日起始小时 * 3_600_000;
  let 还没到 = 世界时三点 - 一天;
  let 已到 = 世界时三点 + 一天;
  // 还没到 stays before the turn and 已到 at or after it. The window reaches a day either side of 03:00
  // UTC, wider than any zone offset, and closes in about 28 halvings.
  while (已到 - 还没到 > 1) {
    const 中间 = Math.floor((还没到 + 已到) / 2);
    // Comparing as text works because the dates are zero-padded with the year first.
    if (计算用户业务日期(中间, 时区) < 日期) 还没到 = 中间;
    else 已到 = 中间;
  }
  return 已到;
}

export function 计算日期字符串差(从: string, 到: string): number {
  业务日期Schema.parse(从);
  业务日期Schema.parse(到);
  return Math.round((零点(到) - 零点(从)) / 一天);
}

/** 一周从星期一开始。 */
export function 计算日期所在周开始(日期: string): string {
  业务日期Schema.parse(日期);
  const 星期 = new Date(零点(日期)).getUTCDay();
  // Sunday is 0 and goes back six days; Saturday is 6 and goes back five, so 2026-03-14 gives
  // 2026-03-09.
  return 业务日期偏移(日期, 星期 === 0 ? -6 : 1 - 星期);
}
