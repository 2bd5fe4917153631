/*
 * Tests meal counting and the ticking and unticking that follow from it, against a fake service. 库
 * holds what the service would return and which sources fail; it is rebuilt before each test, and
 * the clock is fixed at noon UTC on 今天. Most cases go through 算, which flattens a result into the
 * meal count followed by the actions. The last two run the full sync and the catch-up, to check
 * how often a toggle is sent and what is kept.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 协议文档模式, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 添加饮食记录 } from '../../shell/data/diet-records';
import { 标记键 } from '../../shell/data/honest-marks';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 补勾饮食任务 } from './diet-catch-up';
import { 执行饮食打卡同步, 数过的三餐, 计算饮食打卡动作, 读取三餐进度 } from './diet-check';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 昨天 = '2026-03-02';
const 今天 = '2026-03-03';
const 元数据组 = { 吃: { group: '记录' as const, step: 0, role: '', goalIds: [] } };

/**
 * The plan starts on 昨天, so day 0 is yesterday, day 1 is today and day 2 is tomorrow.
 */
const 计划 = (完成的日子: string[] = []) =>
  协议文档模式.parse({
    _id: '计划',
    userId: '甲',
    generatedAt: 1,
    weeklyProtocol: {
      startDate: 昨天,
      generatedAt: 1,
      days: Array.from({ length: 7 }, () => [{ id: '吃', category: '饮食', content: '三餐' }]),
      completedMap: Object.fromEntries(完成的日子.map((日子) => [日子, { 吃: true }])),
    },
  });

/** 服务手里的东西，和问不到的集合。 */
let 库: { diet_records: JSON对象[]; meal_photos: JSON对象[]; marks: string[]; 坏了: string[] };

beforeEach(() => {
  // Only Date is faked; real timers keep running, so awaited work still finishes.
  vi.useFakeTimers({ now: new Date(`${今天}T12:00:00Z`), toFake: ['Date'] });
  重来();
  登录('甲');
  库 = { diet_records: [], meal_photos: [], marks: [], 坏了: [] };
  世界.路径表.set('database', ({ collection, filters, operation }) => {
    const 名 = collection as 'diet_records' | 'meal_photos';
    // Writes fail too, because the fake database answers nothing but a get.
    if (operation !== 'get' || 库.坏了.includes(名)) return { status: 'unexpected', data: '坏了' };
    return 成功({ data: 库[名].filter(({ date }) => date === (filters as JSON对象).date) });
  });
  世界.路径表.set('collection/status', () =>
    库.坏了.includes('marks')
      ? 拒绝('坏了')
      : 成功({ marks: 库.marks.map((targetId) => ({ kind: '餐次', businessDate: 今天, targetId })) }),
  );
  // Vitest runs a function returned from beforeEach as cleanup after the test.
  return () => vi.useRealTimers();
});

const 吃了 = (date: string, ...餐们: string[]) =>
  餐们.map((meal) => ({ _id: `${date}${meal}`, foodName: '粥', date, meal }));
/**
 * [2, 'uncheck'] means two meals counted and one untick proposed; null in front means no count was
 * made.
 */
const 算 = async (日序号: number, 完成: boolean, 标记: string[] = []) => {
  const 日期 = 日序号 === 0 ? 昨天 : 今天;
  const 集 = new Set(标记.map((餐) => 标记键('餐次', 日期, 餐)));
  const { 进度, 动作组 } = await 计算饮食打卡动作(计划(完成 ? [日期] : []), 日序号, 元数据组, 集);
  return [进度?.已记 ?? null, ...动作组.map(({ 动作 }) => 动作)];
};

test('吃的、拍的、如实说没吃的都算一顿；加餐和没有照片的餐照不算', async () => {
  expect(取用户业务日期()).toBe(今天);
  库.diet_records = 吃了(今天, 'breakfast', 'snack');
  库.meal_photos = [
    { _id: '1', date: 今天, meal: 'lunch', photos: ['/a.jpg'] },
    { _id: '2', date: 今天, meal: 'dinner', photos: [] },
  ];
  // Breakfast has a record and lunch a photo. The snack is not a main meal and the dinner entry
  // has no photos, which leaves 2.
  expect(await 算(1, false)).toEqual([2]);
  expect(await 算(1, false, ['dinner'])).toEqual([3, 'check']);
  // Tomorrow lies in the future, so nothing is counted.
  expect(await 算(2, false)).toEqual([null]);
});

test('说了没吃的算交代过，不算吃了；后来又记了的，就是吃了', async () => {
  const 三顿没吃 = new Set(['breakfast', 'lunch', 'dinner'].map((餐) => 标记键('餐次', 今天, 餐)));
  expect(await 读取三餐进度(今天, 三顿没吃)).toMatchObject({ 已记: 3, 没吃: 3, 完成: true });
  库.diet_records = 吃了(今天, 'breakfast', 'lunch', 'snack');
  // Breakfast and lunch now have records, so their marks no longer count as skipped: 2 eaten + 1
  // skipped = 3.
  expect(await 读取三餐进度(今天, 三顿没吃)).toMatchObject({ 已记: 3, 没吃: 1, 完成: true });
});

test('只有今天、并且三样都刚刚问到，才自动取消', async () => {
  库.diet_records = [...吃了(昨天, 'lunch'), ...吃了(今天, 'breakfast', 'lunch')];
  // Only one meal was recorded yesterday, yet the tick stays because past days are not unticked.
  expect(await 算(0, true)).toEqual([1]);
  expect(await 算(1, true)).toEqual([2, 'uncheck']);
  库.坏了 = ['marks'];
  // With the marks unreadable the count is still 2, but the untick is withheld.
  expect(await 算(1, true)).toEqual([2]);
  for (const 坏的 of ['diet_records', 'meal_photos']) {
    // A failed meal source rejects the whole calculation instead of counting as an empty day.
    库.坏了 = [坏的];
    await expect(算(1, true), 坏的).rejects.toThrow('坏了');
  }
  // 页面打开以后才在饮食页说没吃晚饭：页面手里的标记是旧的。
  库.坏了 = [];
  库.marks = ['dinner'];
  // 算 passes an empty set of marks; the fresh read adds dinner, so 2 + 1 = 3 and the tick stays.
  expect(await 算(1, true)).toEqual([3]);
});

test('离线时记的晚饭还没送到，不能当作没吃', async () => {
  库.diet_records = 吃了(今天, 'breakfast', 'lunch');
  世界.断网 = true;
  await 添加饮食记录({ 名称: '面', 热量: 1, 克数: 1, 日期: 今天, 餐次: 'dinner' });
  世界.断网 = false;
  // Two meals come from the service and dinner from the queue on the device, so the day is
  // complete.
  expect(await 算(1, true)).toEqual([3]);
});

test('两次检查撞在一起只切换一次；换了人就不再动手', async () => {
  库.diet_records = 吃了(今天, 'breakfast', 'lunch', 'dinner');
  const 参数 = { 协议: 计划(), 日序号: 1, 元数据组, 没吃标记: null };
  const 切换 = vi.fn(async () => true);
  await Promise.all([执行饮食打卡同步(参数, 切换), 执行饮食打卡同步(参数, 切换)]);
  // Both calls shared one run. The false argument says the item was not ticked before the toggle.
  expect(切换.mock.calls).toEqual([[expect.objectContaining({ id: '吃' }), false, true]]);
  expect(数过的三餐(今天)).toMatchObject({ 已记: 3, 没吃: 0 });

  // The plan in 参数 is still unticked, so without the user check this run would toggle a second
  // time.
  const 迟到的 = 执行饮食打卡同步(参数, 切换);
  登录('乙');
  await 迟到的;
  expect(切换).toHaveBeenCalledTimes(1);
});

test('计划页没开着时只补勾：不取消，勾好的日子不问，服务不答应就原样还回来', async () => {
  const 做了 = async (完成的日子: string[]) =>
    读取任务完成(await 补勾饮食任务(计划(完成的日子), 1, 元数据组, null), 1, '吃');
  世界.路径表.set('protocol/toggle', () => 成功({ completed: true }));
  expect(await 做了([])).toBe(false);
  // Empties the request log so that the next check sees only what an already ticked day sends,
  // which must be nothing.
  世界.收到的.length = 0;
  expect(await 做了([今天])).toBe(true);
  expect(世界.收到的).toEqual([]);
  库.diet_records = 吃了(今天, 'breakfast', 'lunch', 'dinner');
  expect(await 做了([])).toBe(true);
  世界.路径表.set('protocol/toggle', () => 拒绝('协议不存在'));
  // The meals are complete but the toggle is refused, so the returned plan remains unticked.
  expect(await 做了([])).toBe(false);
});
