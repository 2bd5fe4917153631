/*
 * Exercises the home summary against a fake service: how it is counted, what is served offline,
 * and when work done ahead expires. A small in-memory document store answers the database path,
 * and each test fills it before reading. The clock starts at noon on 2 March 2026 and is moved by
 * hand to cross the day boundary. Several tests first read online so that a stored copy exists,
 * then break the service or cut the network, so the order of their steps is part of what they
 * check.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 走完, 重来 } from '../../../tests/fake-service';
import type { JSON对象 } from '../../toolkit/contracts/envelope';
import { 添加饮食记录, 读取饮食记录 } from '../shell/data/diet-records';
import { 空首页摘要 } from '../shell/frame/home-summary';
import { 通知数据已变 } from '../shell/session/signals';
import { 先问首页摘要, 取走留下的计划, 读取首页摘要, 读取首页摘要缓存 } from './summary';

vi.mock('../../toolkit/request/api-manager', () => import('../../../tests/fake-service'));
vi.mock('../../toolkit/request/network-state', () => import('../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../tests/fake-service'));

let 文档库: Record<string, JSON对象[]>;
beforeEach(() => {
  重来();
  登录('甲');
  文档库 = {};
  // Mimics a query with equality filters and a limit, and ignores any ordering. A request without
  // a limit would get nothing, since Number(undefined) is NaN and slice(0, NaN) is empty.
  世界.路径表.set('database', ({ collection, filters, limit }) => {
    const 合条件 = (文档: JSON对象) => Object.entries(filters as JSON对象).every(([键, 值]) => 文档[键] === 值);
    return 成功({ data: (文档库[String(collection)] ?? []).filter(合条件).slice(0, Number(limit)) });
  });
  世界.路径表.set('memory/count', () => 成功({ count: 3 }));
  // Fakes Date alone. Timers stay real because the summary waits on a setTimeout turn, which would
  // never fire under a frozen timer.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 2, 12) });
  // Vitest runs a function returned from beforeEach as cleanup, so real time is back after each
  // test.
  return () => vi.useRealTimers();
});

test('刚来的人什么都没有', async () => {
  await expect(读取首页摘要()).resolves.toEqual({ ...空首页摘要, 记忆数: 3 });
});

// The 1200 older dinners exceed the 1000-record limit, so the date filter must be applied by the
// query. Calories are rounded per record: 99.6 and 49.6 become 100 + 50 = 150, whereas rounding
// the sum of 149.2 would give 149. The asset without a status counts as on the shelf, making 2
// with the active one. Tags lose the repeated 痘痘 and stop at four, which drops 压力.
test('只数今天吃的和架上的，以前吃过多少顿都一样', async () => {
  const date = '2026-03-02';
  文档库 = {
    user_protocols: [{ _id: '一' }, { _id: '二' }],
    diet_records: [
      ...Array.from({ length: 1200 }, () => ({ date: '2026-03-01', meal: 'dinner', calories: 900 })),
      { date, meal: 'breakfast', calories: 99.6 },
      { date, meal: 'breakfast', calories: 49.6 },
      { date, meal: 'lunch' },
    ],
    meal_photos: [{ date, photos: ['图一', ''] }],
    user_assets: [{ assets: [{ status: 'active', imageUrl: '瓶' }, {}, { status: 'pending' }, { status: 'used_up' }] }],
    user_profiles: [
      {
        gender: 'male',
        baumannType: 'OSPW',
        onboardTasks: { info: true, gear: false },
        onboardingStages: { featureGuide: true },
        skinConcerns: ['痘痘', '出油', '痘痘'],
        healthConcerns: ['熬夜', '压力'],
      },
    ],
  };
  await expect(读取首页摘要()).resolves.toEqual({
    协议数: 1,
    饮食记录数: 3,
    记忆数: 3,
    装备数: 2,
    基本资料完成: true,
    肤质完成: true,
    生理期完成: true,
    性别: 'male',
    功能引导完成: true,
    装备选择完成: false,
    今日餐次数: 2,
    今日只拍了的餐: [],
    今日热量: 150,
    今日饮食照片: ['图一'],
    装备照片: ['瓶'],
    首页标签: ['男生', '痘痘', '出油', '熬夜'],
  });
});

// Snack has an empty photo list, so it does not count as photographed. Adding lunch offline moves
// it from the photo-only list to the counted meals, giving 2 meals and leaving just dinner.
test('拍了照、还没记食物的餐另外数；断着网补记了一样，就不再算它', async () => {
  const [date, 图] = ['2026-03-02', { photos: ['图'] }];
  文档库 = {
    diet_records: [{ _id: '一', foodName: '粥', date, meal: 'breakfast' }],
    meal_photos: [
      { date, meal: 'breakfast', ...图 },
      { date, meal: 'lunch', ...图 },
      { date, meal: 'dinner', ...图 },
      { date, meal: 'snack', photos: [] },
    ],
  };
  await expect(读取首页摘要缓存()).resolves.toMatchObject({ 今日餐次数: 1, 今日只拍了的餐: ['lunch', 'dinner'] });
  // The offline summary recounts from this day's diet records, so they are read once while the
  // network is still up; breakfast has to be among them later.
  await 读取饮食记录(date);
  世界.断网 = true;
  await 添加饮食记录({ 名称: '粥', 热量: 140, 克数: 200, 日期: date, 餐次: 'lunch' });
  await expect(读取首页摘要缓存()).resolves.toMatchObject({ 今日餐次数: 2, 今日只拍了的餐: ['dinner'] });
  vi.setSystemTime(new Date(2026, 2, 3, 8));
  await expect(读取首页摘要缓存()).resolves.toMatchObject({ 今日餐次数: 0, 今日只拍了的餐: [] });
});

test('数不到记忆用上次的，别的读不到就失败，断网答上次的全部', async () => {
  await 读取首页摘要缓存();
  世界.路径表.set('memory/count', () => 拒绝('坏了'));
  await expect(读取首页摘要()).resolves.toMatchObject({ 记忆数: 3 });
  // A service that answers with an error is not the same as being offline: the read fails even
  // though a stored summary exists.
  世界.路径表.set('database', () => 拒绝('坏了'));
  await expect(读取首页摘要缓存()).rejects.toThrow('坏了');
  世界.断网 = true;
  await expect(读取首页摘要缓存()).resolves.toEqual({ ...空首页摘要, 记忆数: 3 });
});

// The business day turns at 03:00, so at 02:59 on 3 March the dinner of 2 March still counts as
// today's.
test('断网过了 03:00：昨天吃的不算今天的，还没送到的一餐算', async () => {
  const date = '2026-03-02';
  文档库 = { diet_records: [{ date, meal: 'dinner', calories: 900 }], meal_photos: [{ date, photos: ['图一'] }] };
  await 读取首页摘要缓存();
  世界.断网 = true;
  vi.setSystemTime(new Date(2026, 2, 3, 2, 59));
  await expect(读取首页摘要缓存()).resolves.toMatchObject({ 今日热量: 900, 今日饮食照片: ['图一'] });
  vi.setSystemTime(new Date(2026, 2, 3, 8));
  await expect(读取首页摘要缓存()).resolves.toMatchObject({ 今日热量: 0, 今日餐次数: 0, 今日饮食照片: [] });
  await 添加饮食记录({ 名称: '粥', 热量: 140, 克数: 200, 日期: '2026-03-03', 餐次: 'breakfast' });
  await expect(读取首页摘要缓存()).resolves.toMatchObject({ 今日热量: 140, 今日餐次数: 1 });
});

test('数计划时读到的那份只给首页一次；写过数据、过了一天，都要重读', async () => {
  const 计划 = { _id: '一', userId: '甲', generatedAt: 1 };
  文档库 = { user_protocols: [计划] };
  await 读取首页摘要();
  // Both calls run before either promise settles, which shows that the first one empties the slot
  // at once.
  expect(await Promise.all([取走留下的计划(), 取走留下的计划()])).toEqual([计划, undefined]);
  await 读取首页摘要();
  通知数据已变();
  expect(取走留下的计划()).toBeUndefined();
  await 读取首页摘要();
  vi.setSystemTime(new Date(2026, 2, 3, 8));
  expect(取走留下的计划()).toBeUndefined();
});

/**
 * One summary read asks for user_profiles once, so this number equals the number of full reads
 * sent to the service.
 */
const 问了几次 = () => 世界.收到的.filter(({ 体 }) => 体.collection === 'user_profiles').length;

test('启动时先问的，轮到用时取同一份，再读就是新的；那以前什么也不存', async () => {
  先问首页摘要();
  await 走完();
  expect([问了几次(), Object.keys(localStorage)]).toEqual([1, []]);
  await 读取首页摘要缓存();
  expect(问了几次()).toBe(1);
  await 读取首页摘要缓存();
  expect(问了几次()).toBe(2);
});

// In each row the summary asked ahead must be thrown away, so a second full read is expected.
test.each<[string, () => void]>([
  ['换了人', () => 登录('乙')],
  ['又写过数据', 通知数据已变],
  ['过了一天', () => vi.setSystemTime(new Date(2026, 2, 3, 8))],
])('先问的作废：%s', async (_名, 之后) => {
  先问首页摘要();
  await 走完();
  之后();
  await 读取首页摘要缓存();
  expect(问了几次()).toBe(2);
});

test('只要存着的：从不去问', async () => {
  await 读取首页摘要缓存();
  // Forgets the requests of the first read, so the final check sees only what the stored-only call
  // sends.
  世界.收到的.length = 0;
  await expect(读取首页摘要缓存(undefined, true)).resolves.toMatchObject({ 记忆数: 3 });
  expect(世界.收到的).toEqual([]);
});
