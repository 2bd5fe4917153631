/*
 * Pins down the business day, which turns over at 03:00 local time, and the date arithmetic built
 * on it. Fixed examples cover ordinary nights, clock changes, month ends and bad input. A sweep
 * over the runtime's time zones then checks the computed start of day against the date function
 * itself, concentrating on days near offset changes, which a separate search finds.
 */
import { expect, test } from 'vitest';
import {
  IANA时区Schema,
  业务日期Schema,
  业务日期偏移,
  计算业务日期差,
  计算日期字符串差,
  计算日期所在周开始,
  计算用户业务日期,
  计算用户业务日起始时间,
  计算自然日期,
} from './business-date';

const 一小时 = 3_600_000;
const 一天 = 24 * 一小时;
const 上海 = 'Asia/Shanghai';

test('凌晨三点之前仍算前一天', () => {
  const 前一刻 = new Date('2026-03-10T02:59:59.999+08:00');
  const 三点 = new Date('2026-03-10T03:00:00+08:00');
  expect([前一刻, 三点].map((时刻) => 计算用户业务日期(时刻, 上海))).toEqual(['2026-03-09', '2026-03-10']);
  expect([前一刻, 三点].map((时刻) => 计算自然日期(时刻, 上海))).toEqual(['2026-03-10', '2026-03-10']);
  const 深夜 = new Date('2026-03-10T23:00:00+08:00');
  // Both moments fall on 10 March by the calendar, yet they are one business day apart, because
  // 02:59 still belongs to the 9th.
  expect(计算业务日期差(前一刻, 深夜, 上海)).toBe(1);
  expect(计算业务日期差(三点, 深夜, 上海)).toBe(0);
});

/** 用另一条路找出换时区偏移的日子：逐日比较固定时刻的偏移。 */
function 找换偏移的日子(时区: string, 从: number, 到: number): number[] {
  const 格式 = new Intl.DateTimeFormat('en-US', { timeZone: 时区, timeZoneName: 'longOffset' });
  const 偏移 = (时刻: number) => 格式.format(时刻).split('GMT')[1];
  const 找 = (左: number, 右: number): number[] => {
    // Down to a single day, the interval is reported by its left edge when the offsets at its two
    // ends differ.
    if (右 - 左 <= 一天) return 偏移(左) === 偏移(右) ? [] : [左];
    const 中 = 左 + Math.floor((右 - 左) / 一天 / 2) * 一天;
    // Both halves are searched without comparing their ends first, so a 20-day stretch is checked
    // day by day.
    return [...找(左, 中), ...找(中, 右)];
  };
  // 一个偏移至少维持几周，先按 20 天跳。
  const 段 = 20 * 一天;
  return Array.from({ length: Math.ceil((到 - 从) / 段) }, (_, 序) => 从 + 序 * 段).flatMap((左) =>
    偏移(左) === 偏移(左 + 段) ? [] : 找(左, 左 + 段),
  );
}

test('任何时区的任何一天，都从业务日期翻过去的那一毫秒开始', () => {
  const 从 = Date.UTC(2024, 0, 1);
  const 到 = Date.UTC(2027, 0, 1);
  const 不符: string[] = [];
  let 换过 = 0;
  for (const 时区 of [...Intl.supportedValuesOf('timeZone'), 'UTC']) {
    const 换偏移 = 找换偏移的日子(时区, 从, 到);
    换过 += 换偏移.length;
    // One day before to two days after each change, since the local date and the UTC day of the
    // change can differ.
    const 附近 = 换偏移.flatMap((日子) => [-1, 0, 1, 2].map((天) => 日子 + 天 * 一天));
    for (const 日子 of [从, 到 - 一天, ...附近]) {
      const 日期 = new Date(日子).toISOString().slice(0, 10);
      const 开始 = 计算用户业务日起始时间(日期, 时区);
      // The start is right only if the millisecond before it still reads as the previous date and
      // the start itself reads as this one.
      const 前后 = [计算用户业务日期(开始 - 1, 时区), 计算用户业务日期(开始, 时区)];
      if (前后[0] !== 业务日期偏移(日期, -1) || 前后[1] !== 日期) 不符.push(`${时区} ${日期} ${前后}`);
    }
  }
  expect(不符).toEqual([]);
  // Guards the sweep itself: if the search found no offset changes, the list of mismatches would
  // be empty for the wrong reason.
  expect(换过).toBeGreaterThan(500);
});

test('一天的开始落在预期的时刻', () => {
  const 开始 = (日期: string, 时区: string) => new Date(计算用户业务日起始时间(日期, 时区)).toISOString();
  // Shanghai is eight hours ahead, so its 03:00 is 19:00 UTC on the day before.
  expect(开始('2026-03-10', 上海)).toBe('2026-03-09T19:00:00.000Z');
  expect(开始('2026-03-10', 'UTC')).toBe('2026-03-10T03:00:00.000Z');
  // 赫尔辛基春天没有 03:00，秋天有两个。
  expect(开始('2026-03-29', 'Europe/Helsinki')).toBe('2026-03-29T01:00:00.000Z');
  expect(开始('2026-10-25', 'Europe/Helsinki')).toBe('2026-10-25T00:00:00.000Z');
  // 查塔姆群岛从 03:45 拨回 02:45，日期翻过去两次；算第一次。
  expect(开始('2026-04-05', 'Pacific/Chatham')).toBe('2026-04-04T13:15:00.000Z');
});

test('日期加减跨过月底、年底和闰日，一周从星期一开始', () => {
  expect(业务日期偏移('2025-12-31', 1)).toBe('2026-01-01');
  expect(业务日期偏移('2024-02-28', 1)).toBe('2024-02-29');
  expect(计算日期字符串差('2024-03-01', '2024-02-28')).toBe(-2);
  expect(['2026-03-08', '2026-03-09', '2026-03-14'].map(计算日期所在周开始)).toEqual([
    '2026-03-02',
    '2026-03-09',
    '2026-03-09',
  ]);
  expect(() => 业务日期偏移('2026-01-01', 0.5)).toThrow('业务日期偏移天数必须是整数');
});

test('不存在的日期和时区都不收', () => {
  const 日期们 = ['2024-02-29', '2023-02-29', '2024-02-30', '2024-13-01', '2024-1-1', '2024-01-01T00:00'];
  expect(日期们.filter((值) => 业务日期Schema.safeParse(值).success)).toEqual(['2024-02-29']);
  const 时区们 = [上海, '', '火星/奥林匹斯', 'A'.repeat(101)];
  expect(时区们.filter((值) => IANA时区Schema.safeParse(值).success)).toEqual([上海]);
  expect(() => 计算自然日期(0, '火星/奥林匹斯')).toThrow('无效的 IANA 时区');
});
