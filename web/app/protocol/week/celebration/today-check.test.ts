/*
 * Checks the catch-up that runs after something was recorded away from the plan page, against a
 * fake service with scheduling replaced by a spy. Each test starts with user 甲 signed in on the
 * third day of a plan, three meals recorded for every date asked about, and nothing ticked. The
 * 前几天答了 gate holds back the answers for earlier dates, so a test can see what happens before they
 * arrive. Ticks are collected as user plus item id, which shows on whose behalf each was sent.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../../tests/fake-service';
import type { JSON对象 } from '../../../../toolkit/contracts/envelope';
import { 读取离线护肤计划 } from '../../../shell/data/plans';
import { 安排今日庆祝 } from './schedule';
import { 今日完成检查, type 应用壳引用 } from './today-check';

vi.mock('../../../../toolkit/request/api-manager', () => import('../../../../../tests/fake-service'));
vi.mock('../../../../toolkit/request/network-state', () => import('../../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../../tests/fake-service'));
// Only the call matters here, so the stub resolves at once and no idle wait or animation takes
// part.
vi.mock('./schedule', () => ({ 安排今日庆祝: vi.fn(async () => undefined) }));

const 今天 = '2026-03-03';
const 计划 = {
  _id: '计划',
  userId: '甲',
  generatedAt: 1,
  reportId: '说明书',
  weeklyProtocol: {
    startDate: '2026-03-01',
    generatedAt: 1,
    days: Array.from({ length: 7 }, (_, 天) => [{ id: `第${天 + 1}天`, category: '饮食', content: '三餐' }]),
    completedMap: {},
  },
};
/**
 * Only the first three days get metadata; the plan starts on 1 March, so 3 March is day index 2,
 * 第3天.
 */
const taskMeta = Object.fromEntries(['第1天', '第2天', '第3天'].map((id) => [id, { group: '记录' }]));
const 刷新页面 = vi.fn();
const 壳 = { 获得当前页面: () => 'home', 获得宿主: () => null, 刷新页面 } as unknown as 应用壳引用;

let 勾了的: unknown[];
/** 前几天吃了什么，到这时才答。 */
let 前几天答了: () => void;

beforeEach(() => {
  // Only Date is faked. Real timers keep running, which vi.waitFor needs for its polling.
  vi.useFakeTimers({ now: new Date(`${今天}T12:00:00Z`), toFake: ['Date'] });
  vi.clearAllMocks();
  重来();
  登录('甲');
  勾了的 = [];
  const 才答 = new Promise<void>((到了) => (前几天答了 = 到了));
  世界.路径表.set('database', async ({ collection, filters }) => {
    if (collection === 'user_protocols') return 成功({ data: [计划] });
    if (collection === 'user_weekly_reports') return 成功({ data: [{ _id: '说明书', prescription: { taskMeta } }] });
    const { date } = filters as JSON对象;
    if (collection !== 'diet_records' || !date) return 成功({ data: [] });
    // Today's meals are answered at once; earlier dates hang until the test opens the gate.
    if (date !== 今天) await 才答;
    return 成功({ data: ['breakfast', 'lunch', 'dinner'].map((meal) => ({ _id: meal, foodName: '粥', date, meal })) });
  });
  世界.路径表.set('collection/status', () => 成功({ marks: [] }));
  世界.路径表.set('protocol/toggle', ({ itemId }, 谁) => {
    勾了的.push(`${谁}${itemId}`);
    return 成功({ completed: true });
  });
  // Vitest runs a function returned from beforeEach as cleanup after the test.
  return () => vi.useRealTimers();
});

test('记下一餐：几天一起问，今天的勾不等前几天；哪个勾也不丢', async () => {
  const 看完 = 今日完成检查(壳, true);
  // The gate is still closed at this point, so today's tick cannot have waited for the earlier
  // days.
  await vi.waitFor(() => expect(勾了的).toEqual(['甲第3天']));
  前几天答了();
  await 看完;
  expect(勾了的.toSorted()).toEqual(['甲第1天', '甲第2天', '甲第3天']);
  expect(安排今日庆祝).toHaveBeenCalledTimes(1);
  expect(刷新页面).toHaveBeenCalledTimes(1);
  // The saved plan must hold all three ticks, so parallel catch-ups may not overwrite one another.
  expect(Object.keys(读取离线护肤计划('甲', null)?.weeklyProtocol?.completedMap ?? {})).toHaveLength(3);
});

test('补着前几天的时候换了人：勾的还是原来那个人的', async () => {
  前几天答了();
  世界.路径表.set('protocol/toggle', ({ itemId }, 谁) => {
    勾了的.push(`${谁}${itemId}`);
    // Switches accounts while a tick is being answered, in the middle of the catch-up.
    if (itemId === '第2天') 登录('乙');
    return 成功({ completed: true });
  });
  await 今日完成检查(壳, true);
  expect(勾了的.join()).not.toContain('乙');
});

test('有一天吃了什么读不到：今天照样勾上、庆祝', async () => {
  const 平常 = 世界.路径表.get('database');
  if (!平常) throw new Error('没有备好');
  世界.路径表.set('database', (体, ...其余) => {
    // Fails only the reads for the first day; all others go to the normal handler.
    const 读不到 = (体.filters as JSON对象 | undefined)?.date === '2026-03-01';
    return 读不到 ? { status: 'unexpected', data: 'TypeError: 断了' } : 平常(体, ...其余);
  });
  前几天答了();
  await 今日完成检查(壳, true);
  expect(勾了的.toSorted()).toEqual(['甲第2天', '甲第3天']);
  expect(安排今日庆祝).toHaveBeenCalledTimes(1);
});
