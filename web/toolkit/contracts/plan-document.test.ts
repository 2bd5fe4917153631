/*
 * Exercises the weekly plan rules on a small fixture whose tasks all sit on day 0. It covers the
 * lookup order for completion, record values, offline changes, expiry and grouping, and then how
 * lenient reading repairs or drops parts of an answer. The week starts on 2026-12-26, so its dates
 * cross into the new year.
 */
import { expect, test } from 'vitest';
import { 打卡契约 } from './api/check-ins';
import { 肤质记录对比契约 } from './api/skin-log';
import {
  任务分组,
  协议文档模式,
  应用离线变更,
  最近入睡时间,
  计算日序号,
  type 记录值,
  设置任务完成,
  读取任务完成,
  读取协议到期,
} from './plan-document';
import { 尽量读出 } from './reading';

const 任务 = (id: string, 更多: object = {}) => ({ id, category: '护肤', content: id, ...更多 });
/**
 * 乙 carries completed: true itself while 甲 defaults to false, so a case shows by its result
 * whether the task's own flag was used.
 */
const 计划 = (completedMap?: Record<string, unknown>, 头一天 = [任务('甲'), 任务('乙', { completed: true })]) =>
  协议文档模式.parse({
    _id: 'p',
    userId: 'u',
    generatedAt: 1,
    reportId: null,
    weeklyProtocol: { startDate: '2026-12-26', generatedAt: 1, completedMap, days: [头一天, [], [], [], [], [], []] },
  });
const 睡眠: 记录值 = { kind: 'sleep', bedtime: '23:30', quality: 'good', savedAt: 1 };

test.each<[string, Record<string, unknown> | undefined, boolean, boolean]>([
  ['没有打卡记录', undefined, false, true],
  ['当天记录算数', { '2026-12-26': { 甲: true, 乙: false } }, true, false],
  ['当天记录里没有的看任务自己', { '2026-12-26': { 甲: true } }, true, true],
  ['旧式的键', { '0:甲': true, '0:乙': false }, true, false],
  ['当天不是记录就看旧式的', { '2026-12-26': true, '0:甲': true }, true, true],
  ['两种都有，当天的记录算数', { '2026-12-26': { 甲: false }, '0:甲': true }, false, true],
  ['旧式的键写的是别的日子，或者不是是非', { '1:甲': true, '0:乙': 'no' }, false, true],
  ['别的日子不相干', { '2026-12-27': { 甲: true } }, false, true],
])('%s', (_名, 记录, 甲, 乙) => {
  expect([读取任务完成(计划(记录), 0, '甲'), 读取任务完成(计划(记录), 0, '乙')]).toEqual([甲, 乙]);
});

test('取消勾选丢掉记录值，勾上而没有新值留着旧的', () => {
  const 原来 = 计划({ '0:甲': true }, [任务('甲', { value: 睡眠 })]);
  const 值 = (文档: typeof 原来) => 文档.weeklyProtocol?.days[0]?.[0]?.value;
  const 再勾 = 设置任务完成(原来, 0, '甲', true);
  const 取消 = 设置任务完成(再勾, 0, '甲', false);
  expect([值(再勾), 值(取消), 值(设置任务完成(取消, 0, '甲', true, 睡眠))]).toEqual([睡眠, undefined, 睡眠]);
  // 取消 reads false although '0:甲' is still true in its map, because the dated entry outranks the
  // old key. 原来 still reads true since the setters copy the document.
  expect([读取任务完成(取消, 0, '甲'), 读取任务完成(原来, 0, '甲')]).toEqual([false, true]);
});

test('最近的入睡时间；同时记下的以靠前的为准', () => {
  const 睡了 = (bedtime: string, savedAt: number) => ({ ...睡眠, bedtime, savedAt });
  // 23:00 and 21:00 share savedAt 2, so the one listed first wins.
  expect(最近入睡时间([睡了('22:00', 1), 睡了('23:00', 2), 睡了('21:00', 2)])).toBe('23:00');
});

test('离线的变更只落在自己的计划上', () => {
  const 变更 = { operationId: '1', itemId: '甲', businessDate: '2026-12-26', baseVersion: 1, baseCompleted: false };
  const 改过 = 应用离线变更(计划(), [
    { ...变更, protocolId: 'p', completed: true },
    { ...变更, protocolId: '别的', completed: false },
  ]);
  expect(读取任务完成(改过, 0, '甲')).toBe(true);
});

test('第七天还在走，第八天过完', () => {
  // Seven days from 2026-12-26 end on 2027-01-01; the plan counts as over from the day after.
  expect(读取协议到期(计划(), '2027-01-01')).toBeNull();
  expect(读取协议到期(计划(), '2027-01-02')).toEqual({
    已完成: 1,
    总数: 2,
    开始日期: '2026-12-26',
    结束日期: '2027-01-01',
  });
  // Six days before the start is held at 0, two days in gives 2, and 65 days in is held at 6.
  expect(['2026-12-20', '2026-12-28', '2027-03-01'].map((今天) => 计算日序号('2026-12-26', 今天))).toEqual([0, 2, 6]);
});

test('分组先看自己写明的，再看时段和角色', () => {
  const 底 = { step: 0, goalIds: [], role: '' };
  // The last entry has a trailing space in its role, which is enough to miss the exact match and
  // fall back to 记录.
  expect([
    任务分组(undefined),
    任务分组({ ...底, group: '约定', slot: '早' }),
    任务分组({ ...底, slot: '晚' }),
    任务分组({ ...底, slot: '全天', role: '补剂' }),
    任务分组({ ...底, slot: '全天', role: '补剂 ' }),
  ]).toEqual(['记录', '约定', '晚', '补剂', '记录']);
});

const 一天 = (任务: object) => [[任务], [], [], [], [], [], []];
/**
 * activities is left out and savedAt is ISO text, so the expected result proves both the default
 * list and the conversion to 1 millisecond.
 */
const 散步 = { kind: 'exercise', level: 'walk', savedAt: '1970-01-01T00:00:00.001Z' };
const 照片 = { kind: 'photo', photoUrl: '/a.jpg' };
test.each([
  [
    '没有产品的一步，动作写成空的：不当作今天不能用',
    协议文档模式,
    {
      ...{ _id: 'p', generatedAt: '1970-01-01T00:00:00.001Z' },
      weeklyProtocol: { startDate: '2026-12-26', days: 一天({ id: '甲', content: '洗脸', linkedAssetAction: '' }) },
    },
    {
      generatedAt: 1,
      weeklyProtocol: { days: 一天(expect.not.objectContaining({ linkedAssetAction: expect.anything() })) },
    },
  ],
  [
    '只走了走，没有别的项目：记录还在',
    打卡契约.成功,
    { completed: true, value: 散步 },
    { value: { ...散步, activities: [], savedAt: 1 } },
  ],
  ['记录读不懂：勾还是打上了', 打卡契约.成功, { completed: true, value: { kind: '冥想' } }, { completed: true }],
  ['第 1 天的记录读不懂：第 7 天的还在', 肤质记录对比契约.成功, { day1: {}, day7: 照片 }, { day1: null, day7: 照片 }],
])('%s', (_名, 模式, 回答, 值) => expect(尽量读出(模式, 回答)).toMatchObject({ 值 }));
