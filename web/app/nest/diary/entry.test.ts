/*
 * Tests how the diary turns a day's facts into sentences, and how skincare and presence are judged
 * from plans and marks. The cases concentrate on the difference between something that was not
 * done and something that is not known, since the diary must stay silent about the latter. Plans
 * pass through 协议文档模式 first, so they have the shape the real code receives.
 */
import { expect, test } from 'vitest';
import { 协议文档模式 } from '../../../toolkit/contracts/plan-document';
import { type 一天的事, 写日记, 挑日记句, 看护肤, 看来过 } from './entry';
import { 日记句库 } from './lines';

test('种子里每个字的编码加起来，挑出那一句', () => {
  // The codes of a and b add up to 195, and 195 % 4 is 3; with an offset of 2, 197 % 4 is 1.
  expect(挑日记句(日记句库.开头, '中', 'ab', 0)).toBe(日记句库.开头.中[3]);
  expect(挑日记句(日记句库.开头, '英', 'ab', 2)).toBe(日记句库.开头.英[1]);
});

/**
 * Finds the group a finished sentence came from. Name and food are filled with their own
 * placeholders and so stay unchanged; only the cups need restoring, and 2000 ml makes 8.
 */
const 出自 = (句: string) =>
  Object.entries(日记句库).find(([, { 中 }]) => 中.some((原句) => 原句.replace('{cups}', '8') === 句))?.[0];

test.each<[Partial<一天的事>, string[]]>([
  [{ 是今天: true, 菜们: [], 水: { 毫升: 2000, 目标: 2100 }, 护肤: '没做' }, ['开头', '没拍饭', '水少', '没护肤']],
  [{ 是今天: true, 过完了: false, 菜们: [], 水: { 毫升: 0, 目标: 2100 }, 护肤: '没做' }, ['开头']],
  [{ 是今天: true, 过完了: false, 水: { 毫升: 2000, 目标: 2000 }, 护肤: '做了' }, ['开头', '拍了饭', '水够', '护肤了']],
  [{ status: '完成', 菜们: undefined, 护肤: '没做' }, ['开头']],
  [{ 护肤: undefined }, ['开头', '拍了饭']],
  [{ status: '没计划' }, ['开头', '拍了饭']],
  [{ 菜们: [], 来过: false }, ['没打卡', '没拍饭']],
  [{ 菜们: [], 来过: true }, ['开头', '没拍饭']],
  [{ 菜们: [] }, []],
  [{ 菜们: undefined, 来过: false }, []],
  [{ status: '没计划', 菜们: [], 来过: false }, []],
])('只写知道的事：%j', (事, 句组们) => {
  // The base is a finished past day with one dish and nothing known about water, skincare or
  // presence; each row overrides only what it tests.
  const 这天 = { 日期: '2026-12-26', 是今天: false, 过完了: true, status: '未完成', 菜们: ['{food}'], ...事 };
  expect(写日记(这天, '{name}', '中').map(出自)).toEqual(句组们);
});

test('早晚的每一步都勾了才算护肤了；约定、没有计划的日子和做了一些的都不算', () => {
  const 步 = (id: string, slot: string, completed: boolean) => ({ id, category: '护肤', slot, content: id, completed });
  const 约定 = 步('约定', '全天', false);
  const days = [
    [步('早', '早', true), 步('晚', '晚', true), 约定],
    [步('早', '早', true), 步('晚', '晚', false)],
    [步('早', '早', false), { ...约定, completed: true }],
    ...[[], [], [], []],
  ];
  const 周 = { startDate: '2026-12-21', generatedAt: 0, days };
  const 计划 = 协议文档模式.parse({ _id: 'p', userId: 'u', generatedAt: 0, weeklyProtocol: 周 });
  // Besides the planned days, this covers the day before the week starts and the day after it
  // ends, which must be unknown rather than missed.
  const 各天 = ['2026-12-20', '2026-12-21', '2026-12-22', '2026-12-23', '2026-12-24', '2026-12-28'];
  expect(各天.map((日期) => 看护肤([计划], 日期))).toEqual([
    undefined,
    '做了',
    undefined,
    '没做',
    undefined,
    undefined,
  ]);
});

test('勾过一项、说过哪一样没做、那天做的计划，都算来过；没有计划或没读到标记，就不知道', () => {
  const 步 = (completed: boolean) => ({ id: '晚', category: '护肤', slot: '晚', content: '晚', completed });
  const 做计划 = Date.parse('2026-12-21T20:00:00Z');
  const 周 = { startDate: '2026-12-21', generatedAt: 做计划, days: [0, 1, 0, 0, 0, 0, 0].map((勾) => [步(勾 === 1)]) };
  const 计划 = 协议文档模式.parse({ _id: 'p', userId: 'u', generatedAt: 做计划, weeklyProtocol: 周 });
  const 标记 = new Set(['餐次|2026-12-23|lunch']);
  // In order: before the plan, the day it was made, a day with a tick, a day with a mark, and a
  // day with none of these.
  const 各天 = ['2026-12-20', '2026-12-21', '2026-12-22', '2026-12-23', '2026-12-24'];
  const 算日期 = (时刻: number) => new Date(时刻).toISOString().slice(0, 10);
  expect(各天.map((日期) => 看来过([计划], 标记, 日期, 算日期))).toEqual([undefined, true, true, true, false]);
  expect([看来过([], 标记, '2026-12-23', 算日期), 看来过([计划], null, '2026-12-24', 算日期)]).toEqual([
    undefined,
    undefined,
  ]);
});

test('英文里句首大写，句中的菜名小写，一杯不用复数', () => {
  // Consecutive dates raise the character sum by one each, so four days go through all four
  // sentences of every group used.
  const 四天 = ['2026-12-23', '2026-12-24', '2026-12-25', '2026-12-26'].flatMap((日期) =>
    写日记(
      { 日期, 是今天: true, 过完了: true, status: '没计划', 菜们: ['Beef rice'], 水: { 毫升: 250, 目标: 2000 } },
      'my friend',
      '英',
    ),
  );
  expect(四天).toEqual(
    expect.arrayContaining([
      'My friend had beef rice today and I felt full too.',
      'Beef rice looked yummy, my friend ate so well.',
      'Only 1 cup today, I felt a bit dry.',
    ]),
  );
});
