/*
 * Turns a business date into a short label: a word for today or yesterday, else the weekday,
 * followed by the date.
 */
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { 格式化日期, 翻译项目词条 } from '../../../toolkit/texts';
import { 取用户业务日期 } from './business-day';

/** “今天 · 12月26日”“周四 · 12月24日”；不是今年的带上年份。 */
export function 业务日期标签(日期: string, 今天 = 取用户业务日期()): string {
  // Parsed and formatted in UTC, so the device zone cannot shift the day.
  const 写成 = (选项: Intl.DateTimeFormatOptions) =>
    格式化日期(new Date(`${日期}T00:00:00Z`), { timeZone: 'UTC', ...选项 });
  // A difference of 0 picks 今天 and 1 picks 昨天; other values give undefined and fall back to the
  // weekday.
  const 近的 = (['今天', '昨天'] as const)[计算日期字符串差(日期, 今天)];
  const 同一年 = 日期.slice(0, 4) === 今天.slice(0, 4);
  const 月日 = 写成({ month: 'short', day: 'numeric', ...(!同一年 && { year: 'numeric' }) });
  return `${近的 ? 翻译项目词条(近的) : 写成({ weekday: 'short' })} · ${月日}`;
}
