/*
 * Turns raw numbers, durations, times and errors into the texts the dashboard shows, and works out
 * calendar dates in Beijing time. Most functions are pure and build on one another, such as shares
 * on percentages and user counts on plain counts. Missing numbers become a dash where null is
 * accepted. Time zone formatters are the one thing kept between calls.
 */
import { 业务日期偏移, 计算自然日期 } from '../../toolkit/contracts/business-date';
import { 双语, 格式化日期, 英文单复数 } from '../../toolkit/texts/pair';

export const 北京时区 = 'Asia/Shanghai';

export type 日期范围 = { 开始: string; 结束: string };
export const 请求区间 = ({ 开始, 结束 }: 日期范围) => ({ start: 开始, end: 结束 });
export const 区间文案 = ({ 开始, 结束 }: 日期范围): string => `${开始} ${双语('至', 'to')} ${结束}`;

/** 离今天几天的北京日期，不管这台设备在哪个时区。 */
export const 北京日期 = (偏移 = 0): string => 业务日期偏移(计算自然日期(Date.now(), 北京时区), 偏移);
export const 月日 = (日期: string): string => 日期.slice(5);
/**
 * A date-only string is parsed as midnight UTC, so the weekday must be formatted in UTC too; a
 * zone west of it would show the day before.
 */
export const 星期 = (日期: string): string => 格式化日期(new Date(日期), { weekday: 'short', timeZone: 'UTC' });

const 整数格式 = new Intl.NumberFormat('en-US');
/**
 * Null means no value and gives a dash, unlike 0. Digits are grouped in the en-US way for both
 * languages: 1234.5 becomes "1,235".
 */
export const 计数文案 = (数: number | null): string => (数 === null ? '—' : 整数格式.format(Math.round(数)));
/**
 * Keeps at most one decimal and drops a trailing zero: 33.333 gives "33.3%" and 25 gives "25%".
 */
export const 百分比文案 = (数: number | null): string => (数 === null ? '—' : `${Math.round(数 * 10) / 10}%`);
/**
 * An empty whole gives "0%" instead of dividing by zero. 创建进度行 also uses the result as a CSS
 * width.
 */
export const 占比文案 = (部分: number, 全部: number): string => 百分比文案(全部 > 0 ? (部分 / 全部) * 100 : 0);
export const 比率文案 = (比率: number | null): string => 百分比文案(比率 === null ? null : 比率 * 100);
/** 写在英文文案里：1 user，2 users。 */
export const 英文几个 = (数: number, 名: string): string => `${计数文案(数)} ${英文单复数(数, 名, `${名}s`)}`;
export const 人数单位 = (数: number): string => 双语('人', 英文单复数(数, 'user', 'users'));
export const 人数文案 = (数: number): string => 双语(`${计数文案(数)}人`, 英文几个(数, 'user'));
/** 一个人来一天，算一人次。 */
export const 人次文案 = (数: number): string => 双语(`${计数文案(数)} 人次`, 英文几个(数, 'user-day'));
/**
 * Amounts between 0 and 1 get four decimals so that small costs do not vanish: 0.0123 gives
 * "¥0.0123", 12.5 gives "¥12.50" and 0 gives "¥0.00".
 */
export const 金额文案 = (元: number): string => `¥${元.toFixed(元 > 0 && 元 < 1 ? 4 : 2)}`;
export const 合计 = (数们: Iterable<number>): number => [...数们].reduce((和, 数) => 和 + 数, 0);

/**
 * The limit is 999.5 because from there rounding would print "1000 ms"; such values read "1.0 s".
 * Below 10 one decimal is kept, and Number removes a trailing ".0".
 */
export const 毫秒文案 = (毫秒: number | null): string =>
  毫秒 === null
    ? '—'
    : 毫秒 < 999.5
      ? `${Number(毫秒.toFixed(毫秒 < 10 ? 1 : 0))} ms`
      : `${(毫秒 / 1000).toFixed(1)} s`;

export function 秒数时长文案(秒数: number): string {
  // Rounding must come before splitting into units: 59.6 becomes 60 and then 1 minute 0 seconds,
  // where splitting first could show 60 seconds.
  const 秒 = Math.round(秒数);
  const 分 = Math.floor(秒 / 60);
  if (分 < 60) return 双语(`${分} 分 ${秒 % 60} 秒`, `${分}m ${秒 % 60}s`);
  return 双语(`${Math.floor(分 / 60)} 小时 ${分 % 60} 分`, `${Math.floor(分 / 60)}h ${分 % 60}m`);
}

/**
 * Takes milliseconds. Unlike 秒数时长文案 it leaves out the minutes below one minute and pads the
 * seconds, so 125000 gives 2 minutes 05 seconds; from an hour up it hands over to that function.
 */
export function 格式化时长(毫秒: number): string {
  const 秒 = Math.round(毫秒 / 1000);
  if (秒 < 60) return 双语(`${秒} 秒`, `${秒}s`);
  if (秒 >= 3600) return 秒数时长文案(秒);
  const [分, 余] = [Math.floor(秒 / 60), String(秒 % 60).padStart(2, '0')];
  return 双语(`${分} 分 ${余} 秒`, `${分}m ${余}s`);
}

const 各时区格式 = new Map<string, Intl.DateTimeFormat>();
/**
 * Start and end positions within "YYYY-MM-DD HH:MM:SS": 11–16 is the hour and minute, 5–16 runs
 * from the month to the minute, and 0–19 is the whole text.
 */
const 各样式的一段 = { 时间: [11, 16], 日期时间: [5, 16], 完整: [0, 19] };

/** 短的样式从完整的里截：这个语言自己的短样式把日写在月前面。 */
export function 格式化时区时间(时刻: string | number, 时区: string, 样式: keyof typeof 各样式的一段 = '完整'): string {
  if (时刻 === '') return '—';
  // The sv-SE locale yields the year-first, 24-hour layout that the slice positions rely on. An
  // empty zone falls back to Beijing, and each formatter is reused because creating one is costly.
  const 格式 =
    各时区格式.get(时区) ??
    new Intl.DateTimeFormat('sv-SE', { timeZone: 时区 || 北京时区, dateStyle: 'short', timeStyle: 'medium' });
  各时区格式.set(时区, 格式);
  return 格式.format(new Date(时刻)).slice(...各样式的一段[样式]);
}

export const 完整时间 = (时刻: string | number): string => 格式化时区时间(时刻, 北京时区);
export const 短时间 = (时刻: string | number): string => 格式化时区时间(时刻, 北京时区, '日期时间');
/**
 * Results never exceed 28 characters: 19 from the start, the ellipsis and 8 from the end. Shorter
 * IDs stay whole.
 */
export const 缩短编号 = (编号: string): string => (编号.length > 28 ? `${编号.slice(0, 19)}…${编号.slice(-8)}` : 编号);

/**
 * Only a non-empty message of an Error instance is shown; other thrown values give the fallback
 * text.
 */
export const 错误文案 = (错误: unknown, 没有时 = 双语('读取失败', 'Failed to load')): string =>
  (错误 instanceof Error && 错误.message) || 没有时;
