/*
 * Checks how a newly entered last period date is treated, from the question asked about unlikely
 * dates to the operation sent to the database. The first part looks at the planned change and the
 * number of questions, the second at writes that may arrive late. The last test covers a saved
 * answer giving way to a newer one.
 */
import { expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import { 写下上次生理期 } from '../data/periods';
import { 旧回答让路 } from '../data/profiles';
import { 显示应用确认框 } from '../kit/sheets/confirm-dialog';
import { 每用户存储键, 用户键 } from '../storage-keys';
import { 问清上次生理期 } from './last-period';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../kit/sheets/confirm-dialog', () => ({ 显示应用确认框: vi.fn() }));
// Today is fixed, so 2026-12-31 is the day that has not come yet.
vi.mock('../session/business-day', () => ({ 取用户业务日期: () => '2026-12-30' }));

/**
 * Newest first and 28 days apart. Each id is the original date, which makes it easy to see which
 * record a change touches.
 */
const 三次 = ['2026-12-02', '2026-11-04', '2026-10-07'].map((startDate) => ({ _id: startDate, startDate }));
const 问 = (日期: string, 看着的 = 三次, 就是这天 = true) => {
  // The reset also clears the call count, so each case counts only its own questions.
  vi.mocked(显示应用确认框).mockReset().mockResolvedValue(就是这天);
  return 问清上次生理期({} as ShadowRoot, 日期, 看着的);
};

// The last two columns are the id being replaced and how many questions were asked; null means no
// change and '新的' a new record. Moving a lone 2026-12-02 to 2026-10-20 is 43 days, inside the
// 45-day limit, so nothing is asked.
test.each([
  ['没动过', '2026-12-02', 三次, null, 0],
  ['改早几天', '2026-11-29', 三次, '2026-12-02', 0],
  ['改晚几天', '2026-12-05', 三次, '2026-12-02', 0],
  ['年份填错了，先问一句，也只碰那一次', '2025-12-02', 三次, '2026-12-02', 1],
  ['只记过这一次，年份填错了', '2025-12-02', 三次.slice(0, 1), '2026-12-02', 1],
  ['只记过这一次，改早一个多月', '2026-10-20', 三次.slice(0, 1), '2026-12-02', 0],
  ['月份填错，正好是前一次那天：那一次会不见，也先问', '2026-11-04', 三次, '2026-12-02', 1],
  ['在别的时区记的明天，没动过', '2026-12-31', [{ _id: '明天', startDate: '2026-12-31' }, ...三次], null, 0],
  ['下一次来了，上一次留着', '2026-12-30', 三次, '新的', 0],
  ['头一回记', '2026-12-30', [], '新的', 0],
])('%s', async (_名, 日期, 看着的, 换掉, 问了几句) => {
  const 改动 = await 问(日期, 看着的);
  expect(改动 && (改动.原来 ? 改动._id : '新的')).toBe(换掉);
  expect(显示应用确认框).toHaveBeenCalledTimes(问了几句);
});

test('要再看看的、还没到的日子，什么也不改', async () => {
  await expect(问('2025-12-02', 三次, false)).rejects.toMatchObject({ name: 'AbortError' });
  await expect(问('2026-12-31')).rejects.toThrow('不能晚于今天');
});

const 改早 = { _id: '2026-12-02', startDate: '2026-11-29', 原来: '2026-12-02' };
// The columns after the change are the date stored now, whether the write is a late one, and the
// expected first operation, where undefined means no write. With no earlier date known, 2026-11-29
// against 2026-12-02 is 3 days apart and updates that record; against 2026-12-20 it is 21 days and
// adds one.
test.each([
  ['马上写', 改早, '2026-12-02', false, 'update'],
  ['晚到了，没人动过', 改早, '2026-12-02', true, 'update'],
  ['晚到了，后来又改过', 改早, '2026-12-03', true, undefined],
  ['晚到了，那一天有了别的，这一次也改过', { ...改早, startDate: '2026-11-04' }, '2026-12-03', true, undefined],
  ['正在填的人后到，以他为准', 改早, '2026-12-03', false, 'update'],
  ['新记的一次早就到了，后来又改过', { ...改早, 原来: null }, '2026-12-03', true, undefined],
  ['没看到以前的就填了，只差几天', { ...改早, _id: '新的', 原来: null }, '2026-12-02', true, 'update'],
  ['没看到以前的就填了，隔了很久', { ...改早, _id: '新的', 原来: null }, '2026-12-20', true, 'add'],
  ['收回自己加的那一次', { ...改早, startDate: null }, '2026-12-02', false, 'remove'],
  ['要收回的后来改过，就留着', { ...改早, startDate: null }, '2026-12-03', false, undefined],
])('%s', async (_名, 改动, 现在是, 补传, 写了) => {
  重来();
  登录('甲');
  const 记录们 = [{ _id: '2026-12-02', startDate: 现在是 }, ...三次.slice(1)];
  const 写的: unknown[] = [];
  // Writes are only noted down and do not alter the records. For reads, a missing id or date
  // filter falls back to the record's own value and so matches it.
  世界.路径表.set('database', ({ operation, documentId, filters }) => {
    if (operation !== 'get') {
      写的.push(operation);
      return 成功({ data: [], updated: 1, deleted: 1 });
    }
    const { startDate } = filters as { startDate?: string };
    const 选中 = 记录们.filter(
      (项) => (documentId ?? 项._id) === 项._id && (startDate ?? 项.startDate) === 项.startDate,
    );
    return 成功({ data: 选中 });
  });
  await 写下上次生理期(改动, undefined, 补传);
  expect(写的[0]).toBe(写了);
});

// Only the period is dropped from the waiting answer; the height given with it must stay.
test('首次引导里答过还没存上的日子，让给后来改的', () => {
  重来();
  const 键 = 用户键(每用户存储键.待存回答, '甲');
  const 回答 = {
    编号: '一',
    收回: [],
    字段: { height: 160 },
    经期: { _id: '新', startDate: '2026-12-30', 原来: null },
  };
  localStorage.setItem(键, JSON.stringify([回答]));
  旧回答让路('甲', { 经期: true });
  expect(JSON.parse(localStorage.getItem(键) ?? '')).toEqual([
    { 编号: '一', 收回: [], 字段: { height: 160 }, 并入: {} },
  ]);
});
